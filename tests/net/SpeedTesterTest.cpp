/*
 * Checks the ping times that the speed tester measures, its time limit, and that a list ends with
 * a single finished signal. The fixture's connect handler gives each fake server a behaviour
 * chosen by its port, and the finished handler writes the whole result into `results`. A test
 * starts a list, runs the loop for a known time and compares this text, so a signal that comes too
 * early or twice shows up as well.
 */
#include "net/SpeedTester.h"

#include <gtest/gtest.h>

#include "peers/hall/ServerProtocol.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/TestRuntime.h"

namespace {

struct SpeedTesterTest : testing::Test, Tracked {
    TestRuntime runtime;
    std::map<uint16_t, std::unique_ptr<ServerProtocol>> servers;
    std::string results;

    // The server's behaviour depends on its port: 1 answers, 2 closes the connection after two pings, 3
    // doesn't exist, 4 is silent, 5 sends an incomplete greeting.
    SpeedTesterTest() {
        runtime.network.accepting = false;
        runtime.network.onConnect = [this](FakePeer& peer) {
            if (peer.port == 3) return peer.fail("refused");
            peer.accept();
            if (peer.port == 4) return;
            if (peer.port == 5) return peer.send(Bytes{6, 0, 5, 0, 1, 2});
            servers[peer.port] = std::make_unique<ServerProtocol>([&peer](Span bytes) { peer.send(bytes); },
                                                                  ServerProtocol::Answer());
            // The counter lives in the handler, so it starts at 0 for each connection. Port 2
            // answers two pieces of data and closes on the third.
            peer.onData = [this, &peer, pings = 0](Span bytes) mutable {
                if (peer.port == 2 && pings++ == 2) return peer.close();
                // Moving the clock before the answer creates the measured time: 10 ms for port 1
                // and 20 ms for port 2.
                runtime.clock.advance(10 * peer.port);
                servers[peer.port]->receive(bytes);
            };
        };
        SpeedTester::signalFinished.add(this, [this](const Ref<XMO_PingResult>& result) {
            for (const auto& server : result->result_list) {
                results += std::to_string(server->port) + ":";
                for (const auto& ping : server->ping_list) results += " " + std::to_string(ping->ping_time);
                results += "; ";
            }
            results += "end";
        });
    }
    // The setting is shared by the whole program, so a limit tuned by one test must not reach the
    // next.
    ~SpeedTesterTest() override { Configuration::serverSetting = {}; }

    void start(std::initializer_list<uint32_t> ports) {
        XMO_PingList list;
        list.ping_count = 3;
        for (const uint32_t port : ports) {
            list.server_list.push_back(make<XMO_PingList_server_list_server_info>());
            list.server_list.back()->ip_address = "server";
            list.server_list.back()->port = port;
        }
        SpeedTester::start(list);
    }
};

TEST_F(SpeedTesterTest, TellsWhenTheLastServerIsDone) {
    start({1});
    runtime.loop.runFor(1000);
    EXPECT_EQ(std::exchange(results, ""), "1: 10 10 10; end");
    start({2});
    runtime.loop.runFor(1000);
    // A failed ping is listed as -1 and is the last for its server, so port 3 below shows one -1
    // and not three.
    EXPECT_EQ(std::exchange(results, ""), "2: 20 20 -1; end");
    start({3, 5});
    runtime.loop.runFor(1000);
    EXPECT_EQ(std::exchange(results, ""), "3: -1; 5: -1; end");
    // Runs past the default limit of 40 seconds, where a timer left over from a finished list
    // would signal again.
    runtime.loop.runFor(50'000);
    EXPECT_EQ(results, "");
}

TEST_F(SpeedTesterTest, StopsWhenTheTimeIsUp) {
    // Zero and negative limits fall back to 40 seconds, and fractions are cut off: 25.9 gives 25.
    for (const auto& [tuned, seconds] : {std::pair(0.0, 40), std::pair(-1.0, 40), std::pair(25.9, 25)}) {
        Configuration::serverSetting.limit_ping_task_time = tuned;
        start({4});
        runtime.loop.runFor(seconds * 1000 - 1);
        EXPECT_EQ(results, "");
        runtime.loop.runFor(1);
        // An unanswered ping is listed with the time waited until the limit, for example 40000.
        EXPECT_EQ(std::exchange(results, ""), "4: " + std::to_string(seconds * 1000) + "; end");
    }
    // The limit is still 25 seconds from the last row, so an empty list has to finish within that
    // time.
    start({});
    runtime.loop.runFor(25'000);
    EXPECT_EQ(results, "end");
}

TEST_F(SpeedTesterTest, OpensFewLinesHoweverManyServersTheListHas) {
    XMO_PingList list;
    for (uint32_t port = 100; port < 5000; ++port)
        list.server_list.push_back(
            make<XMO_PingList_server_list_server_info>(XMO_PingList_server_list_server_info{"server", port}));
    // Starts the list of 4900 servers twice: both starts together may open no more than MaxServers
    // connections.
    SpeedTester::start(list);
    SpeedTester::start(list);
    runtime.loop.runFor(1000);
    EXPECT_EQ(runtime.network.peers.size(), SpeedTester::MaxServers);
}

// The server never answers, so the fixture is torn down while the task is still running.
TEST_F(SpeedTesterTest, EndsWithTheProgram) { start({4}); }

}  // namespace
