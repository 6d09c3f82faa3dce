/*
 * Plays the client against a simulated hall and checks signing in, recovering from lost
 * connections, the player's own requests, and messages that the hall pushes. Faults such as a
 * refusal, silence or hanging up are set on the hall before the request they should hit; those
 * that concern the first sign-in belong in the prepare callback, which runs before it. After a
 * failure, a test confirms the dialog and waits for a new sign-in. Results are mostly judged by
 * comparing the client's state with the hall's record of the same player.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/TankData.h"
#include "game/matching/TeamManager.h"
#include "game/player/BattleResults.h"
#include "game/player/Fuel.h"
#include "game/player/GameManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Purchases.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerClock.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/hall/Garage.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "ui/core/UIViewManager.h"
#include "world/ExhibitionWorld.h"

namespace {

using Fault = hall::Hall::Fault;

// Waiting until the text is gone ensures that a later search for the same text finds a new dialog
// and not this one.
void confirm(Game& game, const std::string& text) {
    game.see(text);
    game.press("dialog/yes");
    game.waitUntilGone(text);
}

void signInAgain(Game& game) {
    // The splash screen has to be awaited first. The game may still be in the lobby when this is
    // called, and waiting for the lobby alone would then succeed before anything has happened.
    game.awaitState(StateType::SplashState);
    game.awaitState(StateType::ExhibitionState);
    game.settle();
}

TEST(SignIn, FollowsARedirectAndThenSendsNoRequestTwice) {
    Game game({.prepare = [](Game& game) { game.hall().redirects = 1; }});
    // One redirect means two logins: one to the first server and one to the server it names. Both
    // must carry the same install key.
    ASSERT_EQ(game.requestsOf<XMO_Login>().size(), 2u);
    const XMO_Login& login = *game.requestsOf<XMO_Login>()[1];
    EXPECT_EQ(login.app_id, "UNKNOWN");
    EXPECT_EQ(login.client_pixel, "1024*640");
    EXPECT_EQ(login.gofront, 0);
    EXPECT_EQ(login.install_key, game.requestsOf<XMO_Login>()[0]->install_key);

    const XMO_Attribute_Info_200& kept = game.role().profile;
    EXPECT_EQ(RoleManager::currentRoleID(), kept.role_id);
    EXPECT_EQ(PlayerProfile::currentNickName(), kept.nickname);
    EXPECT_EQ(me().diamonds(), kept.money);
    EXPECT_EQ(me().fund(), kept.fund);
    EXPECT_EQ(fuel().energyPrice->energy_current, kept.energy);
    EXPECT_EQ(lobby().world()->lastTank(), hall::tankInUse(game.role()).model_id);
    EXPECT_NEAR(double(ServerClock::nowDate()), double(game.hall().nowMs()), 1100);
    EXPECT_EQ(game.hall().unanswered, std::vector<std::string>());

    game.requests.clear();
    game.wait(60'000);
    std::set<std::string_view> asked;
    // Inserting a name for the second time returns false, so any type of request sent twice within
    // this quiet minute fails the test.
    for (const auto& request : game.requests)
        EXPECT_TRUE(asked.insert(request->recordType().name).second) << request->recordType().name;
}

TEST(SignIn, GivesUpIfAServerRedirectsToItself) {
    Game game({.toLobby = false, .prepare = [](Game& game) { game.hall().redirects = 1000; }});
    game.see("NETWORK_ERROR_CONNECTION_TIMEOUT");
    game.wait(5'000);
    // The first login and five redirects make six. The wait before this line gives a further
    // attempt the chance to show itself.
    EXPECT_EQ(game.requestsOf<XMO_Login>().size(), 6u);
}

TEST(SignIn, TakesTheNextBackupServerEachTime) {
    Game game;
    std::vector<uint16_t> ports;
    // Notes the port of the newest connection at each login. The callback is added after the game
    // has reached the lobby, so the first sign-in is not counted.
    game.hall().onHeard.add([&](const Ref<XMO_Interface>& request) {
        if (dynamic_cast<XMO_Login*>(request.get()))
            ports.push_back(game.runtime().network.peers.back()->port);
    });
    game.hall().onAnyConnection<XMO_Login>(
        [&](const Ref<hall::ClientConnection>& connection, const XMO_Login&) {
            XMO_Login_Info gate;
            gate.login_ip = "10.0.0.1";
            gate.login_port = 9001;
            for (const uint32_t port : {9001, 9002, 9003})
                gate.server_list.push_back(make<XMO_Login_Info_server_list_server_info>(
                    XMO_Login_Info_server_list_server_info{gate.login_ip, port}));
            // The gate names port 9001 each time, so only the server list can lead the client on
            // to the other ports. No gate is sent once five ports are noted.
            if (ports.size() < 5) connection->send(gate);
        });
    GameManager::back2Root();
    game.until([&] { return ports.size() == 5; });
    // After the usual port, the client goes through the list in order and starts again at its
    // beginning.
    EXPECT_EQ(ports, (std::vector<uint16_t>{8103, 9001, 9002, 9003, 9001}));
}

TEST(SignIn, ShowsARefusalAndTriesAgain) {
    for (const auto& [key, told] : {std::pair{"SERVER_ERROR_ALREADY_LOGINED", "SERVER_ERROR_ALREADY_LOGINED"},
                                    {"", "SERVER_ERROR_REFUSED"}}) {
        Game game({.toLobby = false, .prepare = [&](Game& game) {
                       game.hall().fault<XMO_Login>(Fault::Refuse, 1, hall::Refusal(key));
                   }});
        confirm(game, told);
        game.awaitState(StateType::ExhibitionState);
    }
}

TEST(SignIn, ShowsARefusalEvenIfTheHallThenDisconnects) {
    bool refuses = true;
    Game game({.toLobby = false, .prepare = [&](Game& game) {
                   game.hall().onAnyConnection<XMO_Login>(
                       [&](const Ref<hall::ClientConnection>& connection, const XMO_Login&) {
                           // Only the first login is refused; later ones pass through this handler
                           // untouched.
                           if (!std::exchange(refuses, false)) return;
                           XMO_Login_Failed refusal;
                           refusal.failed_description = "SERVER_ERROR_ALREADY_LOGINED";
                           connection->send(refusal);
                           connection->hangUp();
                       });
               }});
    game.see("SERVER_ERROR_ALREADY_LOGINED");
    // Leaves time for the disconnection to be noticed. It must neither add a second dialog nor
    // replace the reason that the hall gave.
    game.wait(2000);
    EXPECT_EQ(views().dialogViews().size(), 1u);
    EXPECT_FALSE(game.sees("NETWORK_ERROR_DISCONNECTED"));
    confirm(game, "SERVER_ERROR_ALREADY_LOGINED");
    game.until([&] { return game.requestsOf<XMO_Login>().size() == 2; });
}

// When the player comes back on a slow connection, the hall may still have him in a team, and tell him about
// it before he has received his profile.
TEST(SignIn, AcceptsTeamMessagesBeforeTheProfile) {
    Game game({.toLobby = false, .delayMs = 1500, .prepare = [](Game& game) {
                   game.hall().onSignedIn.add([&game](hall::Role& role) {
                       // Keeps the id and looks the role up again when the time comes, instead of
                       // holding a reference for a second.
                       game.hall().after(1000, [&game, id = role.id()] {
                           XMO_Team_Base_Info team;
                           team.team_id = 3;
                           team.battle_type = team.map_id = team.team_status = team.has_self = 1;
                           game.hall().find(id)->send(team);
                       });
                   });
               }});
    game.awaitState(StateType::ExhibitionState);
    EXPECT_TRUE(teams().team);
}

TEST(SignIn, BeginsAgainWhenAStartUpRequestIsNeverAnswered) {
    Game game({.toLobby = false,
               .prepare = [](Game& game) { game.hall().fault<XMO_Energy_GetPrice>(Fault::Silent); }});
    // The client's own timeout has to run out before the dialog appears, so the test must be
    // willing to wait longer.
    game.patienceMs = 60'000;
    game.see("NETWORK_ERROR_CONNECTION_TIMEOUT");
    game.press("dialog/yes");
    EXPECT_FALSE(game.sees("NETWORK_ERROR_CONNECTION_TIMEOUT"));  // the dialog has closed immediately
    signInAgain(game);
    // The price can only come from the second sign-in, as the first request for it was never
    // answered.
    EXPECT_TRUE(fuel().energyPrice);
}

// Takes 7 units of fuel away at the hall, so that a refill is possible and has a price.
void spendFuel(Game& game) { game.role().change(REWARD_TYPE::FUEL, 0, -7); }

TEST(SignIn, RecoversFromAHallThatDiesUnderTheWaitingIndicator) {
    Game game({.prepare = spendFuel});
    // With no reply, the purchase keeps the waiting indicator on the screen, which is the
    // situation this test needs.
    game.hall().fault<XMO_Energy_Buy>(Fault::Silent);
    fuel().buyEnergy();
    game.wait(1000);
    ASSERT_TRUE(views().haveWaitingView());
    const size_t dialogs = views().dialogViews().size();
    game.killServers();
    game.see("NETWORK_ERROR_DISCONNECTED");
    game.wait(3000);
    // One lost connection must lead to exactly one new dialog, even though a request was also
    // pending. The wait before this line would reveal a second one.
    EXPECT_EQ(views().dialogViews().size(), dialogs + 1);

    // The servers must be back before the dialog is confirmed, because confirming starts the new
    // sign-in.
    game.openServers();
    game.press("dialog/yes");
    signInAgain(game);
    fuel().buyEnergy();
    game.settle();
    EXPECT_EQ(me().xAttributeInfo()->energy, game.role().profile.energy_max);
}

TEST(SignIn, ReconnectsSilentlyAfterADisconnectionInTheBackground) {
    Game game;
    rt().app.deactivate.tell();
    game.openServers();
    game.wait(5000);
    // While the program is in the background, the lobby stays as it is and nothing is shown. The
    // new sign-in begins only on return.
    EXPECT_EQ(game.state(), StateType::ExhibitionState);
    EXPECT_FALSE(game.sees("NETWORK_ERROR_DISCONNECTED"));
    rt().app.activate.tell();
    signInAgain(game);
    // This login is marked as a return to the foreground, whereas an ordinary first login sends 0.
    EXPECT_EQ(game.requestsOf<XMO_Login>().back()->gofront, 1);
}

TEST(SignIn, ReportsALostConnectionAtOnceWhenABattleIsLeft) {
    Game game;
    game.expectsErrors = true;
    Fight fight(game, {.frames = 200});
    fight.playOut();
    NotifyCenter::instance()->notifyGameOver();
    game.killServers();
    game.openServers();
    // The short patience is the actual check here: the dialog must come within five seconds. The
    // longer limit is set afterwards, for the sign-in.
    game.patienceMs = 5000;
    game.see("NETWORK_ERROR_DISCONNECTED");
    game.wait(2000);
    game.press("dialog/yes");
    game.patienceMs = 60'000;
    signInAgain(game);
}

TEST(LobbyLoader, OpensTheHangarWhenABattlesResultDoesNotCome) {
    Game game;
    const int64_t before = frameClock();
    StateController::instance()->replaceMainState(StateType::ExhibitionState,
                                                  LobbyEntry{.page = ExhibitionUI::ENTER_RESULT_UI});
    game.awaitState(StateType::ExhibitionState);
    // The setting is in seconds and the frame clock in milliseconds. The lobby must not open
    // before that time has passed.
    EXPECT_GE(frameClock() - before, Configuration::serverSetting.wait_gameresultinfo * 1000);
    EXPECT_TRUE(battleResults().needHandlerGameResult);
}

// --- The player's own requests ---

struct Ask : Tracked {
    int succeeded = 0, failed = 0;

    // Sends the request of one operation and counts which of its two callbacks is called. The
    // operation can't be deduced from the arguments, so callers have to write operator()<Op>.
    template <class Op>
    void operator()(typename Op::Sent message = {}) {
        GameDataManager::requestData<Op>(message, {this, [this] { ++succeeded; }},
                                         {this, [this] { ++failed; }});
    }
    void rename(const std::string& name) {
        XMO_UserInfo_Change change;
        change.role_nickname = name;
        change.nationality = "de";
        operator()<ops::USERINFO_CHANGE_TYPE>(change);
    }
};

template <class Op>
void refusedAndUnanswered(Game& game) {
    using Sent = typename Op::Sent;
    // Adds the name of the message to any failure, since one test runs this function for many
    // operations.
    SCOPED_TRACE(Sent::describe().name);
    Ask ask;
    // Operations that have no refusal go straight to the second half.
    if constexpr (!std::is_same_v<typename Op::Refusal, ops::NoRefusal>) {
        game.hall().fault<Sent>(Fault::Refuse);
        ask.operator()<Op>();
        confirm(game, "SERVER_ERROR_REFUSED");
        // The count is set back to zero here, so that the sum checked at the end covers only the
        // request that was never answered.
        EXPECT_EQ(std::exchange(ask.failed, 0), 1);
        EXPECT_FALSE(views().haveWaitingView());
    }
    game.hall().fault<Sent>(Fault::HangUp);
    ask.operator()<Op>();
    confirm(game, "NETWORK_ERROR_DISCONNECTED");
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    // A lost connection calls neither callback, because the whole session begins anew. The
    // operation must also no longer be pending, or it would still seem to be under way after the
    // new sign-in.
    EXPECT_EQ(ask.succeeded + ask.failed, 0);
    EXPECT_FALSE(ops::pending<Op>());
}

TEST(PlayerRequests, LeaveNoWaitingIndicatorWhenRefusedOrUnanswered) {
    // One game serves all the calls; each ends in the lobby after a new sign-in, where the next
    // can begin.
    Game game;
    refusedAndUnanswered<ops::ATTRIBUTE_TYPE>(game);
    refusedAndUnanswered<ops::STATE_REQUEST_TYPE>(game);
    refusedAndUnanswered<ops::USERINFO_CHANGE_TYPE>(game);
    refusedAndUnanswered<ops::CHANGE_SIGN_INFO>(game);
    refusedAndUnanswered<ops::OFFLINE_MESSAGE_TYPE>(game);
    refusedAndUnanswered<ops::ENERGY_REQUEST_TYPE>(game);
    refusedAndUnanswered<ops::ENERGY_BUY_TYPE>(game);
}

TEST(PlayerRequests, RenameOnceForFreeAndThenOnlyByAPurchase) {
    Game game;
    Ask ask;
    // A name that is already in use is refused, and this attempt must not consume the free change.
    ask.rename(game.hall().roles()[0]->profile.nickname);
    confirm(game, "SERVER_ERROR_NICKNAME_EXIST");
    ask.rename("Marten");
    game.settle();
    EXPECT_EQ(me().xAttributeInfo()->nickname, "Marten");
    EXPECT_EQ(me().xAttributeInfo()->nationality, "de");

    // After the restart, the flag can only have come from the hall, which shows that the used
    // change is remembered there.
    game.restart();
    EXPECT_TRUE(RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME));
    ask.rename("Stoat");
    game.wait(1000);
    // The second change has no effect: the name from the first one stays.
    EXPECT_EQ(PlayerProfile::currentNickName(), "Marten");
}

TEST(Fuel, IsRefilledAtTheShownPriceAndStaysSoAfterARestart) {
    Game game({.prepare = spendFuel});
    // Calculated before the purchase, because the refill changes the diamonds and can change the
    // price.
    const uint32_t left = me().diamonds() - fuel().refillPrice();
    // A price of zero would let the comparison of diamonds succeed without any payment.
    ASSERT_GT(fuel().refillPrice(), 0u);
    Ask refill;
    fuel().buyEnergy({&refill, [&] { ++refill.succeeded; }});
    game.settle();
    EXPECT_EQ(refill.succeeded, 1);
    EXPECT_EQ(me().diamonds(), left);
    EXPECT_FALSE(fuel().energyResumeTime);
    // The values after a restart come from the hall, so this shows that the purchase was recorded
    // there too.
    game.restart();
    EXPECT_EQ(me().diamonds(), left);
    EXPECT_EQ(me().xAttributeInfo()->energy, me().xAttributeInfo()->energy_max);
}

TEST(Fuel, IsNotRequestedWithTooFewDiamondsAndRefillsWithTime) {
    Game game({.prepare = spendFuel});
    const uint32_t left = me().xAttributeInfo()->energy;
    // One diamond too few, and only in the client's copy. The client has to notice this itself, as
    // no request may be sent.
    me().setDiamond(fuel().refillPrice() - 1);
    fuel().buyEnergy();
    game.see("SERVER_ERROR_NOT_ENOUGH_OF_MONEY");
    EXPECT_TRUE(game.requestsOf<XMO_Energy_Buy>().empty());

    // Passes two refill intervals and one minute to spare. With an interval of 10 minutes that
    // would be 21 minutes, enough for two units but not for three.
    game.skip(2 * Configuration::serverSetting.energyResumeMin * 60'000 + 60'000);
    EXPECT_EQ(me().xAttributeInfo()->energy, left + 2);
    // The request made at sign-in is one of the three.
    EXPECT_EQ(game.requestsOf<XMO_Energy_GetPrice>().size(), 3u);
}

TEST(Fuel, FillsALargerTankEvenIfTheReplyAboutItIsLost) {
    Game game;
    // The reply about the price is lost just when the tank grows to 12 units; the fuel must reach
    // 12 all the same.
    game.hall().fault<XMO_Energy_GetPrice>(hall::Hall::Fault::Silent);
    game.role().push({game.role().change(REWARD_TYPE::ENERGY_12, 0, 1)});
    Purchases::refetchProfile();
    game.skip(3 * Configuration::serverSetting.energyResumeMin * 60'000);
    EXPECT_EQ(me().xAttributeInfo()->energy, 12u);
}

// --- What the hall pushes ---

TEST(Router, IgnoresChangesThatArriveAfterNewerOnes) {
    Game game;
    XMO_Resources_Changes late;
    late.changes = {game.role().change(REWARD_TYPE::DIAMOND, 0, -100),
                    game.role().change(REWARD_TYPE::FUND, 0, -1)};
    // Takes its number before the next push, so the message is older than the push although it is
    // sent after it.
    late.role_message_id = game.role().serial();
    game.role().push({game.role().change(REWARD_TYPE::DIAMOND, 0, -50)});
    game.role().send(late);
    game.wait(200);
    // The hall has taken away 100 and then 50 diamonds, and the late message knows only of the
    // 100. The fund appears in no newer message, so its change must still be accepted.
    EXPECT_EQ(me().diamonds(), game.role().profile.money);
    EXPECT_EQ(me().fund(), game.role().profile.fund);
}

TEST(Router, KeepsTheSettingsWhenNewOnesAreDamaged) {
    Game game;
    XMO_Client_Config config;
    for (const char* text : {R"({"energyResumeMin": 77})", "{broken"}) {
        // The valid text arrives first and sets 77. The second can't be parsed and must leave that
        // value alone.
        config.client_config = text;
        game.role().send(config);
    }
    game.wait(200);
    EXPECT_EQ(Configuration::serverSetting.energyResumeMin, 77);
}

TEST(PlayerProfile, KnowsWhatTheNextLevelAndRankNeedAndReportsTheOldProgress) {
    Game game;
    hall::Role& role = game.role();
    // A copy, because the hall's profile is changed below and the old values are needed for
    // comparison.
    const XMO_Attribute_Info_200 before = role.profile;
    std::vector<ExpChange> told;
    Ask listener;
    me().signalExpChanged.add(&listener, [&](const ExpChange& change) { told.push_back(change); });

    role.setLevelAndRank(before.level + 2, before.rank_level + 1);
    me().setExp(role.profile.killed, role.profile.level, 100);
    me().setScore(role.profile.exploit, role.profile.rank_level, 100);
    // The last argument orders the updates: 99 is older than the 100 already applied, so this one
    // must be ignored.
    me().setExp(1, 1, 99);
    const XMO_Attribute_Info_200& now = *me().xAttributeInfo();
    EXPECT_EQ(now.level, before.level + 2);
    EXPECT_EQ(now.requirement, role.profile.requirement);
    EXPECT_EQ(now.exploit_next, role.profile.exploit_next);
    EXPECT_EQ(now.rank_name, role.profile.rank_name);
    // One change of experience gives one signal. Neither the score nor the outdated update may add
    // another.
    ASSERT_EQ(told.size(), 1u);
    // The signal carries the progress from before the change, not the new one.
    EXPECT_EQ(std::tie(told[0].killed, told[0].level), std::tie(before.killed, before.level));

    role.setLevelAndRank(1000, 1000);  // the highest level and rank
    me().setExp(role.profile.killed, role.profile.level, 101);
    me().setScore(role.profile.exploit, role.profile.rank_level, 101);
    // The reference still shows the client's current profile, so these are the values after the
    // second update. At the top, the client must agree with the hall on what comes next.
    EXPECT_EQ(std::tie(now.requirement, now.exploit_next, now.rank_name_next),
              std::tie(role.profile.requirement, role.profile.exploit_next, role.profile.rank_name_next));
}

// The client and the hall calculate a tank's attributes with separate code, so the results might differ.
TEST(OwnedTanks, HaveTheAttributesThatTheHallCalculates) {
    Game game;
    const hall::Attributes expected = hall::attributesOf(game.role(), hall::tankInUse(game.role()));
    int32_t attribute = 0;
    // The attributes are numbered from 0 in this order, so the list must not be rearranged.
    for (const int32_t total : {expected.armor, expected.attack, expected.movement, expected.firespeed})
        EXPECT_EQ(OwnedTanks::getRoughTotalAttribute(attribute++, -2), total) << attribute;
    EXPECT_EQ(OwnedTanks::getTotalAttribute(0, -1, -1, -2, -2, -2, -2, -2, -2, -2, -2, -2), 0);
    // With -2 the total equals the hall's; with -1 the armor must come out lower.
    EXPECT_LT(OwnedTanks::getRoughTotalAttribute(0, -1), expected.armor);
}

}  // namespace
