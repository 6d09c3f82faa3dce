/*
 * Checks which error keys and hook calls follow from the ways a connection can fail, and which
 * waiting operation receives a reply from the hall. The fixture installs recording hooks and a
 * player, creates the manager, and lets hooks.calls collect both the hook calls and the keys from
 * the two error signals in the order in which they happen. Failures are provoked through the fake
 * peer of a connection. Replies skip the network: a test executes the hall session's arrival
 * signal, and the manager's dispatch hands the message on.
 */
#include "net/SessionManager.h"

#include <gtest/gtest.h>

#include "net/messages/LoginMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "shell/Player.h"
#include "shell/StateController.h"
#include "tests/TestRuntime.h"

namespace {

struct SessionManagerTest : testing::Test, Tracked {
    struct Hooks : SessionHooks {
        std::string calls;
        void initiate(Connection&) override { calls += "initiate "; }
        void terminate() override { calls += "terminate "; }
        void onPlayerLogoff(const std::string&) override { calls += "logoff "; }
        void pushNetErrorLog() override { calls += "log "; }
        void pushBattleNetErrorLog() override { calls += "battle log "; }
    };
    struct Tutorial : Player {
        std::string step;
        std::string tutorialStep() const override { return step; }
    };
    TestRuntime runtime;
    Hooks hooks;
    Tutorial player;
    SessionManager* sessions;

    SessionManagerTest() {
        // Creating the manager already calls the hooks, so they must be in place before
        // createInstance().
        SessionHooks::setCurrent(&hooks);
        Player::setCurrent(&player);
        SessionManager::createInstance();
        sessions = SessionManager::instance();
        const auto note = [this](const std::string& key) { hooks.calls += key + " "; };
        sessions->gamehallNetError.add(this, note);
        sessions->gameplayNetError.add(this, note);
        // Drops what the creation itself recorded, such as "initiate ", so that a test starts with
        // an empty record.
        hooks.calls.clear();
    }
    ~SessionManagerTest() override { SessionManager::dispose(); }

    // Connects, lets the peer greet if asked, provokes the failure that `how` names, and returns
    // the record. The exchange leaves the record empty, so consecutive calls don't mix.
    std::string fail(Connection& connection, bool greeted, const std::string& how) {
        connection.connect("server", 1);
        // The newest peer belongs to the connection just made, because peers of earlier calls stay
        // in the list.
        FakePeer& peer = *runtime.network.peers.back();
        if (greeted) peer.send(Bytes(10));
        runtime.loop.runFor(0);
        if (how == "closed") peer.close();
        if (how == "error") peer.fail("broken");
        // 91 seconds outlast both the timeout while connecting and the one after a greeting. The
        // other failures need no time, only a turn of the loop.
        runtime.loop.runFor(how == "silence" ? 91'000 : 0);
        return std::exchange(hooks.calls, "");
    }
};

struct Loader : State {};

TEST_F(SessionManagerTest, TellsEachFailureByOneKey) {
    struct Case {
        bool greeted;
        std::string how, key;
    };
    const Case cases[] = {{true, "closed", "NETWORK_ERROR_DISCONNECTED"},
                          {true, "error", "NETWORK_ERROR_DISCONNECTED"},
                          {false, "error", "NETWORK_ERROR_CONNECT_FAILED"},
                          {true, "silence", "NETWORK_ERROR_CONNECTION_TIMEOUT"},
                          {false, "silence", "NETWORK_ERROR_CONNECTING_TIMEOUT"}};
    for (const auto& [greeted, how, key] : cases) {
        // The row {false, "error"}, for example, expects "logoff NETWORK_ERROR_CONNECT_FAILED log
        // " from the hall. The battle connection adds _BATTLE to the key, uses its own log and
        // must not log the player off.
        EXPECT_EQ(fail(sessions->gamehallSession, greeted, how), "logoff " + key + " log ");
        EXPECT_EQ(fail(sessions->gameplaySession, greeted, how), key + "_BATTLE battle log ");
    }
    // The five cases on two connections make ten failures, yet this log may hold just two entries.
    EXPECT_EQ(runtime.tools->log.size(), 2u);

    auto& states = StateController::create();
    states.add<Loader>(StateType::GameplayLoaderState);
    // From here on the same battle failures must carry the suffix _BATTLE_LOADING, because the key
    // depends on the current state.
    states.enter(StateType::GameplayLoaderState);
    for (const auto& [greeted, how, key] : cases) {
        EXPECT_EQ(fail(sessions->gameplaySession, greeted, how), key + "_BATTLE_LOADING battle log ");
    }
    // The loader state is still active, so this also shows that the tutorial's key takes
    // precedence over the loading one.
    player.step = "GAMESTEP_WELCOME_V6";
    EXPECT_EQ(fail(sessions->gameplaySession, true, "closed"), "TUTORIAL_BATTLEERROR_WARNING battle log ");
}

// Creating the manager again must end the old one before the new one starts. Neither an error key
// nor a log call may appear in the record, since closing on purpose is not a failure.
TEST_F(SessionManagerTest, ClosesItsConnectionsWithoutADialog) {
    sessions->gamehallSession.connect("hall", 1);
    runtime.loop.runFor(0);
    SessionManager::createInstance();
    EXPECT_FALSE(runtime.network.peers[0]->connected());
    EXPECT_EQ(hooks.calls, "terminate initiate ");
}

// Accepts replies of type `Reply`, and counts them in `taken`.
template <class Reply>
struct Op : PendingOp {
    // The counter belongs to the test and must outlive the operation.
    int& taken;
    explicit Op(int& taken) : taken(taken) {}
    bool onServerResponsed(const Ref<XMO_Interface>& message) override {
        // A reply of another type gives a null pointer, so the count stays as it is and the reply
        // is refused.
        return dynamic_cast<const Reply*>(message.get()) && ++taken;
    }
};

TEST_F(SessionManagerTest, GivesAReplyToTheOldestThatWaitsForIt) {
    MessageOpDispatch& waiting = *sessions->messageOpDispatch;
    Connection& hall = sessions->gamehallSession;
    const auto arrive = [&](const Ref<XMO_Interface>& message) {
        hall.signalMessageArrival.execute(hall, message);
    };
    int first = 0, second = 0, other = 0;
    using Login = Op<XMO_Login_Succeed>;
    using Failed = Op<XMO_Login_Failed>;
    const auto oldest = make<Login>(first);
    // This one waits longest but refuses login successes, so the dispatch has to pass over it and
    // still keep it.
    waiting.addOp(make<Failed>(other));
    waiting.addOp(oldest);
    waiting.addOp(make<Login>(second));
    // The temporary is a different object, so the search must go by class and not by identity.
    EXPECT_EQ(waiting.hasOp(Login(other)), oldest.get());
    EXPECT_EQ(waiting.hasOpByClass<Login>(), oldest.get());

    arrive(make<XMO_Login_Succeed>());
    arrive(make<XMO_Dot_Log_Battle_Start>());
    // Each counter has its own decimal digit: 100 means that the first took one reply and the
    // others none. The battle log message fits nobody and must change nothing.
    EXPECT_EQ(first * 100 + second * 10 + other, 100);
    arrive(make<XMO_Login_Succeed>());
    EXPECT_EQ(first * 100 + second * 10 + other, 110);
    EXPECT_FALSE(waiting.hasOpByClass<Login>());
    EXPECT_TRUE(waiting.hasOpByClass<Failed>());

    // A lost connection must drop the waiting operations without giving them a reply, which is why
    // `other` is still 0 at the end.
    for (const char* how : {"closed", "error", "silence"}) {
        waiting.addOp(make<Failed>(other));
        fail(hall, true, how);
        EXPECT_FALSE(waiting.hasOpByClass<Failed>()) << how;
    }
    EXPECT_EQ(other, 0);
}

TEST_F(SessionManagerTest, GivesTheNextReplyToTheNextAfterAnError) {
    struct Broken : PendingOp {
        bool onServerResponsed(const Ref<XMO_Interface>&) override { throw Error("broken"); }
    };
    int taken = 0;
    sessions->messageOpDispatch->addOp(make<Broken>());
    sessions->messageOpDispatch->addOp(make<Op<XMO_Login_Succeed>>(taken));
    // The first reply goes to the operation that throws, so nothing is counted. That operation
    // must be gone afterwards, or the second reply would reach it again instead of the next one.
    for (const int expected : {0, 1}) {
        sessions->gamehallSession.signalMessageArrival.execute(sessions->gamehallSession,
                                                               make<XMO_Login_Succeed>());
        EXPECT_EQ(taken, expected);
    }
    EXPECT_EQ(runtime.takeErrors().size(), 1u);
}

TEST_F(SessionManagerTest, EndsWhileAReplyIsGivenOut) {
    struct Ending : PendingOp {
        bool onServerResponsed(const Ref<XMO_Interface>&) override {
            // Replaces the manager while its own dispatch is still in the middle of handing out
            // this reply.
            SessionManager::createInstance();
            return true;
        }
    };
    sessions->messageOpDispatch->addOp(make<Ending>());
    sessions->gamehallSession.signalMessageArrival.execute(sessions->gamehallSession,
                                                           make<XMO_Login_Succeed>());
    // The instance is fetched anew because `sessions` still points to the manager that was
    // replaced.
    EXPECT_FALSE(SessionManager::instance()->messageOpDispatch->hasOpByClass<Ending>());
}

}  // namespace
