#include "peers/hall/Hall.h"

#include <gtest/gtest.h>

#include "net/Connection.h"
#include "net/messages/LoginMessages.h"
#include "peers/hall/HallScript.h"
#include "runtime/base/Error.h"
#include "runtime/system/Sockets.h"
#include "tests/TestRuntime.h"

namespace {

// Real time, with leaps.
struct LeapingClock : SystemClock {
    int64_t ahead = 0;
    int64_t ms() const override { return SystemClock::ms() + ahead; }
};

// As the test's runtime, but for the clock and the network, which are the system's.
struct HallTest : testing::Test, Tracked {
    TestRuntime runtime;
    LeapingClock clock;
    Sockets sockets{clock};
    EventLoop loop{clock, sockets};
    const std::unique_ptr<Network> network = sockets.network(loop);
    Runtime services{clock,         loop,          runtime.app,     *network,      runtime.http,
                     runtime.files, runtime.store, runtime.secrets, runtime.audio, runtime.extensions};
    const RuntimeScope scope{services};
    const HallScript script{"# what a player needs\n\nXMO_Login XMO_Login_Succeed {\"role_id\": 7}\n"};
    Hall hall{loop, 0, script};
    Connection connection{Connection::CONNECTION_TYPE_PRIMARY};

    // Until the connection tells something.
    void run() {
        const TimerId late = loop.after(20'000 + clock.ahead, [this] { loop.quit(1); });
        EXPECT_EQ(loop.run(), 0);
        loop.cancel(late);
    }
};

TEST_F(HallTest, GreetsRepliesAnswersPingsAndFallsSilent) {
    uint32_t role = 0;
    const auto done = [this](Connection&) { loop.quit(0); };
    connection.signalConnected.add(this, done);
    connection.signalTimeout.add(this, done);
    connection.signalMessageArrival.add(this, [&](Connection&, const Ref<XMO_Interface>& message) {
        role = dynamic_cast<const XMO_Login_Succeed&>(*message).role_id;
        loop.quit(0);
    });
    connection.connect("127.0.0.1", hall.port());
    run();
    EXPECT_TRUE(connection.isOnline());

    connection.sendMessage(XMO_Login());
    connection.flush();
    run();
    EXPECT_EQ(role, 7u);

    // A ping goes out after 30 s; its answer keeps the line for another 90.
    clock.ahead += 60'000;
    loop.after(1100, [this] { connection.flush(); });
    loop.runFor(1300);
    clock.ahead += 60'000;
    loop.runFor(1100);
    EXPECT_TRUE(connection.isOnline());

    hall.silent = true;
    clock.ahead += 91'000;
    run();
    EXPECT_EQ(connection.state(), Connection::STATE_CLOSED);
}

TEST(HallScript, RefusesWhatTheClientWouldNotUnderstand) {
    TestRuntime runtime;
    EXPECT_THROW(HallScript("XMO_Login XMO_Nothing {}"), Error);
    EXPECT_THROW(HallScript("XMO_Login XMO_Login_Succeed {role_id}"), Error);
}

}  // namespace
