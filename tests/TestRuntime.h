#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/display/Stage.h"
#include "runtime/system/DeviceTools.h"
#include "runtime/system/Runtime.h"

// The remote end of a connection that the client has opened.
class FakePeer {
public:
    const std::string host;
    const uint16_t port;
    Bytes received;                    // all that the client has flushed so far
    std::function<void(Span)> onData;  // called as data arrives, for a peer that answers

    FakePeer(EventLoop& loop, std::string host, uint16_t port, TcpSocket::Events events);
    void accept();
    void send(Span bytes);
    void send(std::string_view text) { send(span(text)); }
    void close();
    void fail(const std::string& error);  // simulates a refused or broken connection
    bool connected() const { return _connected; }

private:
    friend class FakeSocket;
    void tell(std::function<void()> event);

    EventLoop& _loop;
    Ref<TcpSocket::Events> _events;  // null once the connection has ended
    bool _connected = false;
};

struct FakeNetwork : Network {
    explicit FakeNetwork(EventLoop& loop) : _loop(loop) {}
    std::unique_ptr<TcpSocket> socket() override;

    bool accepting = true;  // false: the test calls accept() or fail() itself
    std::function<void(FakePeer&)> onConnect;
    std::vector<Ref<FakePeer>> peers;  // all connections, in the order in which the client has opened them

private:
    friend class FakeSocket;
    EventLoop& _loop;
};

// Answers requests for an address in `pages`; all others wait for answer().
struct FakeHttp : Http {
    struct Request {
        HttpId id;
        std::string url;
        Fields fields;
        Done done;
        std::string body = {};
        bool answered = false;  // the answer is on its way
    };
    explicit FakeHttp(EventLoop& loop) : _loop(loop) {}
    HttpId get(const std::string& url, Done done) override { return post(url, {}, std::move(done)); }
    HttpId post(const std::string& url, const Fields& fields, Done done) override;
    HttpId postBody(const std::string& url, const std::string& body, Done done) override;
    void cancel(HttpId request) override;

    std::map<std::string, HttpAnswer> pages;
    std::vector<Request> waiting;
    std::vector<std::string> asked;                          // the addresses of all requests, in order
    void answer(const std::string& url, HttpAnswer answer);  // answers the oldest request for `url`

private:
    EventLoop& _loop;
    HttpId _last = 0;
};

struct MemoryFiles : Files {
    bool available() const override { return there; }
    std::optional<Bytes> read(Root root, const std::string& name) override;
    bool write(Root root, const std::string& name, Span bytes) override;
    bool exists(Root root, const std::string& name) override;
    bool remove(Root root, const std::string& name) override;
    bool removeTree(Root root, const std::string& folder) override;

    bool there = true;
    bool full = false;                          // if true, every write fails, as on a full disk
    size_t changesLeft = SIZE_MAX;              // later changes are lost, as if the program had been killed
    std::map<std::string, Bytes> app, storage;  // the cache is the storage folder, as on a desktop
    // Called for a file that is not in `app`. Returns its content, or nothing if there is no such file.
    std::function<std::optional<Bytes>(const std::string& name)> shipped;

private:
    bool mayChange(Root root) { return root != Root::App && changesLeft && changesLeft--; }
    std::map<std::string, Bytes>& folder(Root root) { return root == Root::App ? app : storage; }
};

struct FakeVoice : Voice {
    std::string path;
    int64_t startMs;
    int loops;
    Task ended;
    float volume = 1, pan = 0;
    bool playing = true;

    FakeVoice(std::string path, int64_t startMs, int loops, Task ended);
    void set(float newVolume, float newPan) override { volume = newVolume, pan = newPan; }
    int64_t positionMs() const override;
    void stop() override { playing = false; }

private:
    int64_t _began;
};

struct FakeAudio : Audio {
    Ref<Sound> load(const std::string& path) override;
    Ref<Voice> play(const Ref<Sound>& sound, int64_t startMs, int loops, Task ended) override;

    void finish(const Ref<FakeVoice>& voice);  // simulates that the sound has been played to its end
    int channels = 64;
    std::vector<Ref<FakeVoice>> voices;  // all voices that were ever played
};

struct FakeDeviceTools : DeviceTools {
    void GetUserAgreement() override { calls.push_back("GetUserAgreement"); }
    void GetNotchCount() override { calls.push_back("GetNotchCount"); }
    std::string GetNotchSize() override { return notchSize; }
    void NativeLog(const std::string& text) override { log.push_back(text); }
    std::string GetDevicesInfo() override { return "test"; }

    std::string notchSize = "0,0";
    std::vector<std::string> calls, log;
};

struct FakeApplication : Application {
    using Application::Application;
    std::string version() const override { return versionText; }
    std::string bundleId() const override { return bundle; }
    std::string language() const override { return languageCode; }
    DeviceKind device() const override { return kind; }
    void browse(const std::string& url) override { opened.push_back(url); }

    std::string versionText = "1.0.0", bundle = "com.yarrowingames.brakmoor", languageCode = "en";
    DeviceKind kind = DeviceKind::Desktop;
    std::vector<std::string> opened;
};

// Replaces everything that the operating system provides. While this object exists, rt() returns it. A test
// can let 90 seconds of silence pass in a millisecond:
//
//     TestRuntime runtime;
//     Connection connection(0);
//     connection.connect("hall", 8103);
//     runtime.loop.runFor(91'000);
//
// An error raised by a callback, or a failed assertion (QXUtility::Assert), fails the test, unless the test
// collects them with takeErrors().
struct TestRuntime {
    ManualClock clock;
    EventLoop loop{clock, clock};
    FakeApplication app{loop};
    FakeNetwork network{loop};
    FakeHttp http{loop};
    MemoryFiles files;
    DeviceSettings store{files};
    SecretStore secrets{loop};
    FakeAudio audio;
    Extensions extensions;
    const Ref<FakeDeviceTools> tools = make<FakeDeviceTools>();
    Stage stage;  // frames are drawn once the loop has a frame rate
    Runtime services{clock, loop, app, network, http, files, store, secrets, audio, extensions, &stage};

    TestRuntime();
    ~TestRuntime();  // destroys all singletons first
    // Sends an event of the device tools, or of another extension, to the client.
    void answer(const std::string& code, const std::string& level) { answer(tools, code, level); }
    void answer(const Ref<Extension>& extension, const std::string& code, const std::string& level);
    std::vector<std::string> takeErrors() { return std::exchange(_errors, {}); }

private:
    std::vector<std::string> _errors;
    const Subscription _frames = loop.onFrame([this] { stage.frame(); });
    const RuntimeScope _scope{services};
};
