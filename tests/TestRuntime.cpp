/*
 * Stands in for network, files and sound with objects in memory that a test can steer. Received
 * data, HTTP answers and the end of a sound are posted to the event loop, so they reach the client
 * only when the test runs it. A connection is a FakeSocket for the client and a FakePeer for the
 * test; dropping the peer's callbacks ends it and silences what is still queued. Errors gather in
 * TestRuntime and become test failures in its destructor.
 */
#include "tests/TestRuntime.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/Single.h"

FakePeer::FakePeer(EventLoop& loop, std::string host, uint16_t port, TcpSocket::Events events)
    : host(std::move(host)), port(port), _loop(loop), _events(make<TcpSocket::Events>(std::move(events))) {}

// Calls `event` in a later turn of the event loop, unless the client has closed the connection by then.
void FakePeer::tell(std::function<void()> event) {
    // The peer owns the callbacks, so the lock also fails when the peer is gone, and `this` inside
    // `event` is not touched then. `present` keeps the callbacks alive while one of them runs,
    // even if it closes the socket.
    _loop.post([events = std::weak_ptr(_events), event = std::move(event)] {
        if (const auto present = events.lock()) event();
    });
}

void FakePeer::accept() {
    tell([this] {
        _connected = true;
        _events->connected();
    });
}
void FakePeer::send(Span bytes) {
    tell([this, bytes = Bytes(bytes.begin(), bytes.end())] { _events->data(bytes); });
}
void FakePeer::close() {
    tell([this] {
        _connected = false;
        std::exchange(_events, nullptr)->closed();
    });
}
void FakePeer::fail(const std::string& error) {
    tell([this, error] {
        _connected = false;
        std::exchange(_events, nullptr)->error(error);
    });
}

class FakeSocket : public TcpSocket {
public:
    explicit FakeSocket(FakeNetwork& network) : _network(network) {}
    ~FakeSocket() override { close(); }

    void connect(std::string host, uint16_t port, Events events) override {
        close();
        _peer = make<FakePeer>(_network._loop, std::move(host), port, std::move(events));
        _network.peers.push_back(_peer);
        // Queued before onConnect runs, so anything the test sends from there arrives after the
        // connected event.
        if (_network.accepting) _peer->accept();
        if (_network.onConnect) _network.onConnect(*_peer);
    }
    bool write(Span bytes) override {
        if (!connected()) return false;
        _gathered.insert(_gathered.end(), bytes.begin(), bytes.end());
        return true;
    }
    void flush() override {
        if (!connected() || _gathered.empty()) return;
        // Holds the peer itself, so flushed bytes still reach it if the client closes right after.
        // Two writes of "ab" and "cd" arrive as one "abcd".
        _network._loop.post([peer = _peer, bytes = std::exchange(_gathered, {})] {
            peer->received.insert(peer->received.end(), bytes.begin(), bytes.end());
            if (peer->onData) peer->onData(bytes);
        });
    }
    void close() override {
        _gathered.clear();
        if (!_peer) return;
        _peer->_events = nullptr;
        _peer->_connected = false;
        _peer = nullptr;
    }
    bool connected() const override { return _peer && _peer->connected(); }
    Endpoint local() const override { return connected() ? Endpoint{"127.0.0.1", 50000} : Endpoint{}; }
    Endpoint remote() const override { return connected() ? Endpoint{_peer->host, _peer->port} : Endpoint{}; }

private:
    FakeNetwork& _network;
    Ref<FakePeer> _peer;
    Bytes _gathered;
};

std::unique_ptr<TcpSocket> FakeNetwork::socket() { return std::make_unique<FakeSocket>(*this); }

HttpId FakeHttp::post(const std::string& url, const Fields& fields, Done done) {
    asked.push_back(url);
    waiting.push_back({++_last, url, fields, std::move(done)});
    // answer() only posts, so the request is still in `waiting` when this returns; postBody()
    // relies on that to add the body to the last entry.
    if (const auto page = pages.find(url); page != pages.end()) answer(url, page->second);
    return _last;
}
HttpId FakeHttp::postBody(const std::string& url, const std::string& body, Done done) {
    const HttpId request = post(url, {}, std::move(done));
    waiting.back().body = body;
    return request;
}
void FakeHttp::cancel(HttpId request) {
    std::erase_if(waiting, [&](const Request& r) { return r.id == request; });
}
void FakeHttp::answer(const std::string& url, HttpAnswer answer) {
    const auto asked = std::find_if(waiting.begin(), waiting.end(),
                                    [&](const Request& r) { return r.url == url && !r.answered; });
    if (asked == waiting.end()) throw Error("[FakeHttp] no request is waiting for " + url);
    asked->answered = true;
    // Looks the request up by its id later, since `waiting` may have shifted or lost it by then.
    _loop.post([this, id = asked->id, answer = std::move(answer)] {
        const auto request =
            std::find_if(waiting.begin(), waiting.end(), [&](const Request& r) { return r.id == id; });
        if (request == waiting.end()) return;  // the client has cancelled this request
        const Done done = std::move(request->done);
        // Removed before the call, because `done` may send a new request and so change `waiting`.
        waiting.erase(request);
        done(answer);
    });
}

std::optional<Bytes> MemoryFiles::read(Root root, const std::string& name) {
    if (!exists(root, name)) return {};
    return folder(root)[*safeName(name)];
}
bool MemoryFiles::write(Root root, const std::string& name, Span bytes) {
    const auto safe = safeName(name);
    // mayChange() comes last since it uses up one of changesLeft; a bad name or a full disk costs
    // none.
    if (!safe || full || !mayChange(root)) return false;
    storage[*safe].assign(bytes.begin(), bytes.end());
    return true;
}
bool MemoryFiles::exists(Root root, const std::string& name) {
    const auto safe = safeName(name);
    if (safe && root == Root::App && shipped && !app.contains(*safe)) {
        // Kept in `app`, where read() then finds it, so `shipped` is not asked for this file
        // again.
        if (auto file = shipped(*safe)) app[*safe] = std::move(*file);
    }
    return safe && folder(root).contains(*safe);
}
bool MemoryFiles::remove(Root root, const std::string& name) {
    const auto safe = safeName(name);
    if (!safe || !mayChange(root)) return false;
    storage.erase(*safe);
    return true;
}
bool MemoryFiles::removeTree(Root root, const std::string& tree) {
    const auto safe = safeName(tree);
    if (!safe || !mayChange(root)) return false;
    // The added slashes make the tree "a/b" cover "a/b" and "a/b/c" but not "a/bc".
    std::erase_if(storage, [&](const auto& file) { return (file.first + "/").starts_with(*safe + "/"); });
    return true;
}

FakeVoice::FakeVoice(std::string path, int64_t startMs, int loops, Task ended)
    : path(std::move(path)),
      startMs(startMs),
      loops(loops),
      ended(std::move(ended)),
      _began(rt().clock.ms()) {}
// Begun at 500, a voice is at 700 after 200 ms, and it goes on counting after a stop().
int64_t FakeVoice::positionMs() const { return startMs + rt().clock.ms() - _began; }

struct FakeSound : Sound {
    explicit FakeSound(std::string path) : path(std::move(path)) {}
    std::string path;
};

Ref<Sound> FakeAudio::load(const std::string& path) { return make<FakeSound>(path); }

Ref<Voice> FakeAudio::play(const Ref<Sound>& sound, int64_t startMs, int loops, Task ended) {
    const auto playing =
        std::count_if(voices.begin(), voices.end(), [](const auto& v) { return v->playing; });
    // Stopped voices stay in the list but take up no channel; with 64 playing, the next one gets
    // null.
    if (playing >= channels) return nullptr;
    const auto& path = static_cast<const FakeSound&>(*sound).path;
    return voices.emplace_back(make<FakeVoice>(path, startMs, loops, std::move(ended)));
}

void FakeAudio::finish(const Ref<FakeVoice>& voice) {
    rt().loop.post([voice] {
        // A second finish(), or a stop() before this turn, leaves `playing` false, so `ended` is
        // not called.
        if (std::exchange(voice->playing, false) && voice->ended) voice->ended();
    });
}

TestRuntime::TestRuntime() {
    app.seed(1);
    extensions.add(DeviceTools::Name, [this] { return tools; });
    loop.onError([this](std::exception_ptr error) { _errors.push_back(describe(error)); });
    QXUtility::onAssert([this](const std::string& report) { _errors.push_back(report); });
}
TestRuntime::~TestRuntime() {
    // Comes first, while rt() still works and errors are still collected. The assertion handler
    // holds `this`, so it is removed before the object goes.
    dropSingles();
    QXUtility::onAssert(nullptr);
    Configuration::reset();
    for (const auto& error : _errors) ADD_FAILURE() << "unexpected error: " << error;
}

void TestRuntime::answer(const Ref<Extension>& extension, const std::string& code, const std::string& level) {
    loop.post([extension, code, level] { extension->tell(code, level); });
}
