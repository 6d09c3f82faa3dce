/*
 * Plays the game against a simulated phone, hall and social network to check the life of a social
 * account, from sign-in, like, invitations, shares and fund collecting to sign-out, including
 * answers that fail, come late or get lost. A test acts through the screen, then compares what the
 * player sees with the requests the hall received and the lines the phone logged. The fixture's
 * phone exists before the game and outlives its restarts, so answers can be prepared early and the
 * network still knows the player afterwards. Requests and log lines add up during a test, so an
 * expected number includes earlier steps unless the list is cleared.
 */
#include <gtest/gtest.h>

#include "content/LT.h"
#include "game/player/PlayerProfile.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SocialMessages.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/ServiceKeys.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/ResultPage.h"
#include "tests/fixture/SocialWays.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"

namespace {

using Fault = hall::Hall::Fault;

// Matches only the beginning of a line, so callers can leave out its variable end. The blank at
// the end of "social get me " matters, because it keeps a path such as me/friends out of the
// count.
size_t count(const phone::InvocationLog& log, std::string_view start) {
    return size_t(
        std::ranges::count_if(log.lines, [&](const auto& line) { return line.starts_with(start); }));
}

// Joins the names of the visible buttons in a fixed order. A comparison with "login" therefore
// also proves that like and invite are hidden, and an empty result means that nothing is offered.
std::string offered(const Game& game) {
    std::string buttons;
    for (const std::string name : {"login", "like", "invite"})
        if (game.sees("fackbook_" + name + "_button")) buttons += name;
    return buttons;
}

// The phone is declared before the game, so it is destroyed after the game that was built on it.
// The optional lets a test set the phone's answers before a game exists.
struct Socially : testing::Test {
    DeskPhone phone;
    std::optional<Game> started;

    // A second call destroys the running game before the new one is built in its place, so
    // references from an earlier call must not be used after it.
    Game& start(GameSetup setup = {}, DeviceKind device = DeviceKind::Android) {
        return started.emplace(withNetwork(phone, std::move(setup), device));
    }
    // The order is fixed by the main page, which offers the like only after the sign-in. Opening
    // the list already sends one XMO_Facebook_Friends_C2s, so tests that count these requests
    // start from one.
    Game& startAtFriends() {
        Game& game = start();
        signInSocially(game);
        likeThePage(game);
        openFriends(game);
        return game;
    }
};

struct OnEachPhone : Socially, testing::WithParamInterface<DeviceKind> {};

TEST_P(OnEachPhone, APlayerGetsEachBonusOnceCollectsSharesAndSignsOut) {
    Game& game = start({.prepare = [](Game& game) { game.role().profile.energy = 5; }}, GetParam());
    if (GetParam() == DeviceKind::IOS) game.press("phone_no");  // declines the phone's game service
    const uint32_t diamonds = me().diamonds();
    EXPECT_EQ(offered(game), "login");
    EXPECT_TRUE(game.sees("=30"));
    signInSocially(game);
    EXPECT_EQ(offered(game), "like");
    EXPECT_EQ(me().diamonds(), diamonds + 30);
    likeThePage(game);
    // Another return to the app must neither report the like a second time nor pay for it again.
    // The total of 50 below is 30 for the sign-in and 20 for the like.
    game.runtime().app.activate.tell();
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Like>().size(), 1u);
    EXPECT_EQ(offered(game), "invite");
    EXPECT_EQ(me().diamonds(), diamonds + 50);

    // The refused invitation leaves the fuel at 5 and the first accepted one raises it to 7. The
    // second accepted one still reaches the hall, which makes two requests, but adds no fuel.
    for (const auto& [answer, fuel] : {std::pair{"phone_no", 5u}, {"phone_yes", 7u}, {"phone_yes", 7u}}) {
        openFriends(game);
        game.press("facebook_invite");
        game.press(answer);
        game.wait(4000);
        EXPECT_EQ(me().xAttributeInfo()->energy, fuel);
        EXPECT_FALSE(game.sees("FRIEND_WEEKLY_TOURNAMENT"));
        game.pressAt({350, 450});  // outside the overlay, which has stayed open
        game.waitUntilGone("friend_button");
    }
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Invited>().size(), 2u);

    const Amount fund = game.role().profile.fund;
    // Collecting from one friend lowers this number from 12 to 11 and raises the fund by 100. The
    // text "100/" is the amount obtained so far, followed by the limit.
    EXPECT_EQ(socialBonuses().noRewardFund(), 12u);
    openFriends(game);
    game.press("friend/fund_button");
    game.see("time_bar");
    game.see("~100/");
    game.wait(4000);
    EXPECT_EQ(me().xAttributeInfo()->fund, fund + 100);
    EXPECT_EQ(socialBonuses().noRewardFund(), 11u);
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Friends_C2s>().size(), 4u);  // one for each opening of the list
    game.press("friend/close");

    winABattle(game, BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, withoutRankList);
    // A refused share must leave the button usable, or the second pass could not press it. Only
    // the accepted share disables it.
    for (const char* answer : {"phone_no", "phone_yes"}) {
        game.press("share_button");
        game.press(answer);
    }
    EXPECT_TRUE(static_cast<UIButton2D*>(Hands::view("share_button"))->isDisabled());
    const char* device = GetParam() == DeviceKind::IOS ? "Apple" : "Android";
    EXPECT_EQ(
        phone.network->lines.back(),
        std::string("social post Fresh from a battle in Brakmoor. Join me on your ") + device + " device!");

    game.restart();  // the social network remembers the sign-in
    openFriends(game);
    game.see("~100/");
    game.press("facebook_logout");
    game.press("yes");
    game.settle();
    EXPECT_EQ(offered(game), "login");
    EXPECT_TRUE(game.sees("MAIN_SOCIAL_CONNECT"));
    EXPECT_FALSE(phone.network->isLogin());
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Logout>().size(), 1u);
    // The hall's saved amounts still add up to the 30 and 20 diamonds that were paid, so signing
    // out does not erase what the player has already received.
    EXPECT_EQ(game.role().savedNumber("social sign-in") + game.role().savedNumber("social like"), 50);
    EXPECT_TRUE(game.hall().unanswered.empty());
}

INSTANTIATE_TEST_SUITE_P(Social, OnEachPhone, testing::Values(DeviceKind::Android, DeviceKind::IOS));

TEST(Social, ADesktopOffersNothingAndAsksNothing) {
    // A plain Game is built without withNetwork, so no phone and no social network are attached to
    // it.
    Game game;
    EXPECT_EQ(offered(game), "");
    openChat(game, "globle");
    game.press("friend_button");
    game.see("DIALOG_NOT_LOGIN_FACEBOOK");
    // A minute passes so that a request sent by a timer would be noticed too, not only one caused
    // by the presses above.
    game.skip(60'000);
    EXPECT_FALSE(game.sees("facebook_invite") || game.sees("facebook_logout") || game.sees("my_fund"));
    for (const auto& request : game.requests)
        EXPECT_FALSE(request->recordType().name.starts_with("XMO_Facebook"));
}

// Tries three ways to end without an account: the player refuses, the network answers with an
// error, and the network leaves the question open. None of them may send a sign-in to the hall.
TEST_F(Socially, OnlyAnAnswerWithAnIdIsAnAccount) {
    Game& game = start();
    game.press("fackbook_login_button");
    game.press("yes");
    game.press("phone_no");
    game.see("DIALOG_FACEBOOK_LOGIN_FAILED");
    game.press("yes");

    // Here the player agrees on the network's page, but the reply to "me" has no id, so the game
    // must go on offering the sign-in, even after a restart.
    phone.network->answers["me"] = Json::parse(R"({"error": {"code": 190}})");
    game.press("fackbook_login_button");
    game.press("yes");
    game.press("phone_yes");
    game.settle();
    EXPECT_EQ(offered(game), "login");
    game.restart();  // now the main page offers the sign-in
    game.settle();
    EXPECT_EQ(offered(game), "login");

    // Emptying the entry differs from removing it, which would bring back the usual answer. The
    // sign-in stays undecided, so after 45 seconds there is still no offer, and the login button
    // returns only when the game gives up waiting.
    phone.network->answers["me"].reset();
    game.restart();
    game.wait(45'000);
    EXPECT_EQ(offered(game), "");
    game.see("fackbook_login_button");
    EXPECT_EQ(count(*phone.network, "social get me "), 3u);
    EXPECT_TRUE(game.requestsOf<XMO_Facebook_Sign>().empty());
}

TEST_F(Socially, TheOfferCanBeRefusedAndATemporaryErrorIsIgnored) {
    // This must be set before the start, so that the first request for the friends already meets
    // the error.
    phone.network->answers["me/friends"] = Json::parse(R"({"error": {"code": 2, "is_transient": true}})");
    Game& game = start();
    for (const bool byKey : {true, false}) {
        game.press("fackbook_login_button");
        game.see("DIALOG_FACEBOOK_CONTENT");
        game.wait(1000);
        // The back key and a press away from the dialog's buttons both count as a refusal. Neither
        // may lead on to the network's own page, which would show phone_yes.
        byKey ? game.hold(Key::Back) : game.pressAt({40, 500});
        game.waitUntilGone("DIALOG_FACEBOOK_CONTENT");
        EXPECT_FALSE(game.sees("phone_yes"));
    }
    signInSocially(game);
    EXPECT_TRUE(game.requestsOf<XMO_Facebook_CommitFriends>().empty());
    // From here on the network gives its usual answers. Going one page on and back makes the game
    // try the friends again, without a new sign-in, and this time they reach the hall.
    phone.network->answers.clear();
    game.press("next_button");
    game.settle();
    game.press("back_button");
    game.settle();
    EXPECT_FALSE(game.requestsOf<XMO_Facebook_CommitFriends>().empty());
}

TEST_F(Socially, ALevelAndARankHavePostsOfTheirOwn) {
    Game& game = start();
    signInSocially(game);
    for (const auto& [post, text] : {std::pair{&Social::postMessage_levelUp, "FACEBOOK_LEVELUP_DESCRIPTION"},
                                     {&Social::postMessage_rankLevelUp, "FACEBOOK_RANKUP_DESCRIPTION"}}) {
        int posted = 0;
        for (const char* answer : {"phone_no", "phone_yes"}) {
            // The function passed along runs only when the post was made. Of the two answers just
            // the second calls it, so posted ends at 1.
            post({ExhibitionUI::instance(), [&] { ++posted; }});
            game.press(answer);
            game.settle();
        }
        EXPECT_EQ(posted, 1);
        EXPECT_EQ(phone.network->lines.back(), "social post " + LTString(text));
    }
    // Two kinds of post, each refused once and accepted once, give two events of either sort.
    EXPECT_EQ(count(*phone.events, "Facebook_Post_Cancel"), 2u);
    EXPECT_EQ(count(*phone.events, "Facebook_Post_Succeed"), 2u);
}

TEST_F(Socially, FriendsGoToTheHallInPackages) {
    Game& game = start();
    signInSocially(game);
    struct Case {
        size_t friends;
        ServerSetting::FriendList limits;
        const char* packages;  // each package as "mode:size"; mode 1 continues the list
    };
    // The limits are a switch, the size of a package and the greatest number of friends sent. 250
    // friends are cut to 200 and go as 100 and 100, while 150 go as 100 and 50. A package size of
    // 0 means no division, so 150 friends are cut to 120 and sent at once. With no friends, or
    // with the switch off, one empty package is still sent.
    for (const Case& one : {Case{250, {true, 100, 200}, "0:100 1:100 "},
                            {150, {true, 100, 200}, "0:100 1:50 "},
                            {0, {true, 100, 200}, "0:0 "},
                            {150, {false, 100, 200}, "0:0 "},
                            {150, {true, 0, 120}, "0:120 "}}) {
        Configuration::serverSetting.facebook.friend_list = one.limits;
        // Drops the packages of the sign-in and of the previous case, which would otherwise be
        // counted here.
        game.requests.clear();
        // All ids are equal, and the sizes still count each of them, so the list is not searched
        // for duplicates.
        Implementor::commitFriendListToGameServer(std::vector<std::string>(one.friends, "stranger"));
        game.settle();
        std::string packages;
        for (const auto& package : game.requestsOf<XMO_Facebook_CommitFriends>())
            packages += std::to_string(package->oper_mode) + ":" + std::to_string(package->list.size()) + " ";
        EXPECT_EQ(packages, one.packages);
    }
}

TEST_F(Socially, ThePageIsSortedAndAnIdFromTheHallIsEscapedInAddresses) {
    Game& game = startAtFriends();
    game.hall().on<XMO_Facebook_Friends_C2s>([](hall::Role& role, const auto&) {
        using Entry = XMO_Facebook_Friends_S2c_list_info;
        XMO_Facebook_Friends_S2c page;
        // The values arrive unsorted as 10, 30 and 20. Sorted from the highest down, role 6 is
        // first, the player second and role 5 third, hence the text "13" and the own rank 2 below.
        page.list = {make<Entry>("../x?y=#\xC3\xA9", 5u, "Low", 10u), make<Entry>("b", 6u, "High", 30u),
                     make<Entry>("me", role.id(), "Own", 20u)};
        role.send(page);
    });
    game.role().send(XMO_Facebook_Friends_S2c());  // the hall sends this without a request
    game.see("Low");
    game.settle();
    // One request comes from opening the list and one from the hall's message. That message was
    // empty, so the names on the screen come from the answer to the second request.
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Friends_C2s>().size(), 2u);
    EXPECT_EQ(game.text("friend_6/rank_text") + game.text("friend_5/rank_text"), "13");
    EXPECT_EQ(Implementor::friendsPage()->rank, 2u);
    EXPECT_FALSE(game.sees("friend/fund_button") || game.sees("my_information"));
    // Dots, slash, question mark and hash are all escaped, so the id stays one segment of the
    // path. Unescaped, it could name another path or begin a query. The accented letter is two
    // bytes in UTF-8 and becomes %C3%A9.
    const char* address = "https://graph.brakmoor.example/%2E%2E%2Fx%3Fy%3D%23%C3%A9/picture";
    game.until([&] { return std::ranges::count(game.runtime().http.asked, address) > 0; }, address);
    game.press("friend_6/friend_button1");
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_State_Get_Data>().back()->role_id, 6u);
}

TEST_F(Socially, CoolDownsKeepTimeAndTheirEndBeginsANewPeriod) {
    Game& game = startAtFriends();
    const uint32_t giver = game.hall().roles().at(7)->id();
    XMO_Facebook_CommitFriends_S2c period;
    period.cd = 90;
    period.obtain_fund = 7000;
    Implementor::addFriendList(period);
    XMO_Facebook_Friends_Change_S2c change;
    change.role_id = giver;
    change.cd = 95;
    change.fund = 100;
    game.role().send(change);

    // At 89.5 seconds the period of 90 is still running and nothing can be collected. At 91.5 a
    // new period has begun with 0 obtained, but the giver rests until 95, which leaves 11. At 96.5
    // the giver is ready too, which makes 12.
    game.wait(89'500);
    EXPECT_TRUE(game.sees("my_cd"));
    EXPECT_FALSE(game.sees("friend/fund_button"));
    EXPECT_EQ(socialBonuses().noRewardFund(), 0u);
    game.wait(2000);
    EXPECT_EQ(game.text("fund_text"), "0/" + LTNumber(Implementor::max_can_obtain_fund()));
    EXPECT_EQ(socialBonuses().noRewardFund(), 11u);
    game.wait(5000);
    EXPECT_EQ(socialBonuses().noRewardFund(), 12u);
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Friends_Heartbeat_C2s>().size(), 3u);
}

TEST_F(Socially, ARefusalAsksForThePageAgainAndAConflictSignsOut) {
    Game& game = startAtFriends();
    Scroller& list = lobby().find<UIScrollBar2D>("friend/list")->scroller();
    list.setVerticalScrollPosition(150);
    game.wait(100);
    game.hall().fault<XMO_Facebook_Friends_Obtain_C2s>(Fault::Refuse);
    game.press("friend/fund_button[3]");
    game.see("SERVER_ERROR_REFUSED");
    game.press("yes");
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Friends_C2s>().size(), 2u);
    // Loading the page again must not throw the player back to the top of the list.
    EXPECT_EQ(list.verticalScrollPosition(), 150);

    // The panel closes before the answer arrives. The player still gets the fund, and no waiting sign stays.
    game.hall().fault<XMO_Facebook_Friends_Obtain_C2s>(Fault::Late);
    const Amount fund = me().xAttributeInfo()->fund;
    game.press("friend/fund_button");
    Hands::view("exclamation")->removeFromParent(true);
    game.settle();
    EXPECT_EQ(me().xAttributeInfo()->fund, fund + 100);
    game.wait(4000);

    // A conflict can arrive as a message, as a refused page or as a refused collection. Any
    // refusal of the page counts as one, but a refused collection does so only with
    // FACEBOOK_ERR_CONFLICT, since the plain refusal above merely loaded the page again.
    const std::function<void()> conflicts[]{
        [&] { openFriends(game), game.role().send(XMO_Facebook_Friends_Elsewhere_Login_S2c()); },
        [&] { game.hall().fault<XMO_Facebook_Friends_C2s>(Fault::Refuse), openFriends(game); },
        [&] {
            openFriends(game);
            game.hall().fault<XMO_Facebook_Friends_Obtain_C2s>(Fault::Refuse, 1,
                                                               hall::Refusal("FACEBOOK_ERR_CONFLICT"));
            game.press("friend/fund_button");
        }};
    for (const auto& conflict : conflicts) {
        conflict();
        game.see("FACEBOOK_ERR_CONFLICT");
        game.press("yes");
        game.waitUntilGone("FRIEND_WEEKLY_TOURNAMENT");
        EXPECT_EQ(SocialBonuses::localFacebookID(), "");
        // Signs in again, so that the next conflict finds an account to sign out.
        game.press("fackbook_login_button");
        game.press("yes");
        game.press("phone_yes");
    }
}

TEST_F(Socially, AfterACutLineTheFriendsAreSentAnewAndThePanelListensAgain) {
    Game& game = startAtFriends();
    game.hall().hangUpAll();
    game.press("yes");
    // The splash is awaited first because the game was in the lobby before the line was cut.
    // Waiting for ExhibitionState alone could succeed at once, before the new connection.
    game.awaitState(StateType::SplashState);
    game.awaitState(StateType::ExhibitionState);
    openFriends(game);
    // One list was sent at the sign-in and one over the new connection.
    EXPECT_EQ(game.requestsOf<XMO_Facebook_CommitFriends>().size(), 2u);
    game.press("friend/fund_button");
    game.see("time_bar");
}

// The system closes the connection while the player is on the pages of the social network.
TEST_F(Socially, ALikeAndAnInvitationSurviveALineThatWasCutMeanwhile) {
    Game& game = start({.prepare = [](Game& game) { game.role().profile.energy = 5; }});
    signInSocially(game);
    const uint32_t diamonds = me().diamonds();
    const auto returnLate = [&] {
        game.see("phone_yes");
        game.runtime().app.deactivate.tell();
        // The clock jumps while the app is inactive, which costs the connection. The player
        // answers before the app is active again, so the game must keep that answer until it has
        // passed the splash and reached the lobby.
        game.runtime().clock.advance(100'000);
        game.press("phone_yes");
        game.runtime().app.activate.tell();
        game.awaitState(StateType::SplashState);
        game.awaitState(StateType::ExhibitionState);
    };
    game.press("fackbook_like_button");
    returnLate();
    game.see("fackbook_invite_button");
    EXPECT_EQ(me().diamonds(), diamonds + 20);

    openFriends(game);
    game.press("facebook_invite");
    returnLate();
    game.settle();
    EXPECT_EQ(me().xAttributeInfo()->energy, 7u);
}

TEST_F(Socially, TheFuelDialogInvitesAndNoSecretGetsOut) {
    // Capturing begins before the game exists, so the messages of its start are searched too.
    testing::internal::CaptureStderr();
    phone.network->answers["me"] =
        Json::parse(R"({"id": "77", "name": "Ash", "access_token": "SECRET-token"})");
    Game& game = start({.prepare =
                            [](Game& game) {
                                game.role().profile.energy = 2;
                                game.hall().onConfigure.add(
                                    [](Json& all) { all.set("enable_facebook_invite", true); });
                            },
                        .setUpDevice =
                            [](TestRuntime& runtime) {
                                const std::string keys = R"({"social.app_id": "SECRET-app"})";
                                runtime.files.app[ServiceKeys::FILE_NAME] = Bytes(keys.begin(), keys.end());
                            }});
    for (const uint32_t fuel : {2u, 4u}) {  // the first time, the button only signs the player in
        game.press("energybutton");
        game.press("fackbook");
        game.press("phone_yes");
        game.wait(4000);
        EXPECT_EQ(me().xAttributeInfo()->energy, fuel);
    }
    EXPECT_EQ(count(*phone.events, "Facebook_Invite_Succeed"), 1u);

    // Collects the places where a secret could end up: error output, stored files, the phone's
    // logs, requests to the hall and requested addresses. One search then covers both planted
    // values, the token and the app id.
    std::string seen = testing::internal::GetCapturedStderr();
    for (const auto& [name, bytes] : game.runtime().files.storage) seen += view(bytes);
    for (const phone::InvocationLog* log : phone.invocationLogs())
        for (const std::string& line : log->lines) seen += line;
    for (const auto& request : game.requests)
        seen += hall::toJson(request->recordType(), request.get()).write();
    for (const std::string& address : game.runtime().http.asked) seen += address;
    // Proves that the key file was really read. Otherwise the search below would succeed simply
    // because the app id never entered the game.
    EXPECT_EQ(phone.network->appId, "SECRET-app");
    EXPECT_EQ(seen.find("SECRET"), seen.npos);
}

}  // namespace
