/*
 * Lets a client update its files from a ContentServer over a real local connection, and checks
 * that it ends with usable content even if it is killed or the server misbehaves. Play sets up the
 * folders: the server has new texts, and the app has old ones with a matching version and list.
 * Play::start() runs one synchronization in a runtime of its own and calls the test back while the
 * files can still be read. What the client downloads goes to the cache folder, so deleting that
 * folder returns it to the installed state.
 */
#include "peers/content/ContentServer.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>

#include "content/SynchroRemoteData.h"
#include "peers/content/ContentIndex.h"
#include "runtime/base/Codecs.h"
#include "runtime/system/Sockets.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "tests/TestRuntime.h"

namespace fs = std::filesystem;

namespace {

using Fault = ContentServer::Fault;

constexpr int Files = 20;

// A client that downloads real files from a real server. Client and server have separate folders.
struct Play {
    // The process id keeps test runs that happen at the same time apart. The path is set before
    // any fork, so a child process works in its parent's folder.
    const fs::path folder = fs::path(testing::TempDir()) / ("brakmoor-content-" + std::to_string(getpid()));
    DiskFiles server{{}, folder / "server", {}}, app{{}, folder / "app", {}};

    Play() {
        // A proxy set in the environment must not get the requests to the local server.
        setenv("no_proxy", "127.0.0.1", 1);
        for (int i = 0; i < Files; ++i) {
            app.write(Root::Storage, "assets/" + name(i), lzma(span(text("old", i))));
            server.write(Root::Storage, "assets/" + name(i), lzma(span(text("new", i))));
        }
        // The version is the time of the last change, and two files written shortly after each other may have
        // the same time.
        fs::last_write_time(folder / "server/assets",
                            fs::file_time_type::clock::now() + std::chrono::seconds(1));
        // The version and the list are calculated from the old files themselves, so the client
        // starts as a correct installation that is merely out of date.
        const ContentIndex installed = contentIndex(folder / "app/assets", "");
        app.write(Root::Storage, "version.inf", lzma(span(installed.version)));
        app.write(Root::Storage, "list.inf", lzma(span(installed.list)));
    }
    ~Play() { fs::remove_all(folder); }

    // Spreads the files over three folders: file 7 becomes "1/7.eff".
    static std::string name(int i) { return std::to_string(i % 3) + "/" + std::to_string(i) + ".eff"; }
    static std::string text(const std::string& age, int i) {
        std::string text;
        for (int line = 0; line < 5000; ++line) text += age + std::to_string(i * line) + "\n";
        return text;
    }

    // Everything that the Runtime refers to is declared before it and so outlives it. The address
    // must be set before the synchronization starts.
    void start(const std::string& address, const std::function<void()>& then) const {
        TestRuntime fakes;
        SystemClock clock;
        Sockets sockets(clock);
        EventLoop loop(clock, sockets);
        const auto http = openHttp(loop);
        DiskFiles files(folder / "app", folder / "cache", folder / "cache");
        DeviceSettings store(files);
        Runtime runtime{clock, loop,  fakes.app,     fakes.network, *http,
                        files, store, fakes.secrets, fakes.audio,   fakes.extensions};
        const RuntimeScope scope(runtime);
        Configuration::resourceServer() = address;
        auto& sync = *SynchroRemoteData::instance();
        sync.startSynchronization();
        loop.every(1, [&] {
            // Looks every millisecond whether the client has finished, and passes the outcome on
            // as the result of run(), where 0 means success.
            if (sync.isCompleted()) loop.quit(sync.isSucceed() ? 0 : 1);
        });
        EXPECT_EQ(loop.run(), 0);
        // The callback reads files through the current runtime, so it must run before the scope
        // ends and before the singletons are dropped. Dropping them makes the next start() begin
        // like a newly started client.
        then();
        dropSingles();
    }
    // Returns how many files have the server's new content when the client reads them. All others must have
    // the installed content.
    static int fresh() {
        int count = 0;
        for (int i = 0; i < Files; ++i) {
            // A file that can't be read counts as empty. It then matches neither text, and the
            // test fails.
            const auto file = assetFiles().syncLoadFile("assets/" + name(i)).value_or(Bytes());
            if (view(file) == text("new", i)) {
                ++count;
            } else {
                EXPECT_EQ(view(file), text("old", i));
            }
        }
        return count;
    }
};

TEST(ContentServer, BringsAClientUpToDateThatIsKilledAgainAndAgain) {
    const Play play;
    // In each round the client is killed at a later request, from the first to the twentieth, and
    // always starts without a cache.
    for (int point = 1; point <= 20; ++point) {
        fs::remove_all(play.folder / "cache");
        // The client process is created before the server has an address, so it waits at this pipe
        // until the address is sent.
        int line[2];
        ASSERT_EQ(pipe(line), 0);
        const pid_t client = fork();  // must come before the server starts its thread
        if (client == 0) {
            char address[64]{};
            if (read(line[0], address, sizeof address) > 0) play.start(address, [] {});
            // Leaves at once without running destructors. Otherwise the child would delete the
            // folder that its parent still needs and go on with the tests.
            _exit(0);
        }
        // The server counts on its own thread, therefore the counter is atomic.
        std::atomic<int> requests = 0;
        const ContentServer server(play.folder / "server", [&](const std::string&) {
            if (++requests == point) kill(client, SIGKILL);
            return Fault::None;
        });
        EXPECT_GT(write(line[1], server.address().data(), server.address().size()), 0);
        int status = 0;
        waitpid(client, &status, 0);
        close(line[0]);
        close(line[1]);
        // If the client had finished before the kill, it would have left by _exit(0), and this
        // round would have tested nothing.
        ASSERT_TRUE(WIFSIGNALED(status)) << point;

        // The next requests count on from 100 and can't equal a point, which is 20 at most. Thus
        // no signal is sent to the old process id, which may by now belong to another process.
        requests = 100;
        play.start(server.address(), [] { EXPECT_EQ(Play::fresh(), Files); });
        // After a complete update, no record of an unfinished one may be left.
        ASSERT_FALSE(fs::exists(play.folder / "cache/update.inf")) << point;
        requests = 100;
        play.start(server.address(), [] {});
        EXPECT_EQ(requests, 101);  // the client has only asked for the version
    }
}

TEST(ContentServer, MakesTheFaultsThatAClientHasToSurvive) {
    const Play play;
    for (const Fault fault : {Fault::Missing, Fault::Error, Fault::Cut, Fault::Damaged}) {
        fs::remove_all(play.folder / "cache");
        const ContentServer bad(play.folder / "server", [&](const std::string& path) {
            // Only file 7 is affected, and all other requests are answered normally.
            return path.ends_with(Play::name(7)) ? fault : Fault::None;
        });
        // start() also expects the synchronization to succeed, so one bad file must not stop the
        // other 19. fresh() checks that file 7 still has its installed text.
        play.start(bad.address(), [] { EXPECT_EQ(Play::fresh(), Files - 1); });
    }
}

}  // namespace
