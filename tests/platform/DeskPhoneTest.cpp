// Tests what only a phone does, on the simulated phone of `./dev run android` and `./dev run ios`.
#include "tests/fixture/DeskPhone.h"

#include <gtest/gtest.h>

#include "game/player/GameManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Error.h"
#include "runtime/system/LoopbackHttp.h"
#include "tests/fixture/ResultPage.h"
#include "ui/core/UIView.h"

namespace {

using Lines = std::vector<std::string>;
const std::string Android(GameCenterIOS::BUNDLE_ROW), IOS(GameCenterIOS::BUNDLE_IOS);

// Answers the question about signing in to the game service, which iOS asks as soon as the hall has let the
// player in.
void start(Game& game, const char* answer) {
    game.press(answer);
    game.awaitState(StateType::ExhibitionState);
    game.settle();
}

// The hall asks for a rating. The client waits for the end of the next battle before it shows this.
void beAskedForARating(Game& game) {
    XMO_Server_Notice wish;
    wish.type_id = ServerNotice::TYPE_APP_GOTO_RATE;
    game.role().send(wish);
    game.wait(1500);
    winABattle(game, BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, withoutRankList);
    game.press("continue_button");
}

TEST(Desktop, ReportsItsStartAndAVisitToTheStoreAndHasNothingOfAPhone) {
    Game game;
    for (const char* button :
         {"fackbook_login_button", "fackbook_invite_button", "fackbook_like_button", "google_login_button"})
        EXPECT_FALSE(game.sees(button)) << button;
    for (const char* sign : {"store_button", "tab_button_03", "merchandise_button_01/STORE_BUY"})
        game.press(sign);
    game.see("STORE_MERCHANDISE_ALERT");
    game.wait(16'000);  // records from before the sign-in are sent after this time
    EXPECT_EQ(game.requestsOf<XMO_Activation>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Loading_Info>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Click_Store>().size(), 1u);
}

TEST(DeskPhone, AsksNoServerOutsideThisMachine) {
    TestRuntime runtime;
    LoopbackHttp http(runtime.http);
    for (const char* url : {"https://graph.brakmoor.example/7/picture", "http://127.0.0.1:80@evil.example/",
                            "http://127.0.0.1.evil.example/", "http://evil.example/http://127.0.0.1:80/"}) {
        http.get(url, {});
        http.post(url, {}, {});
        http.postBody(url, "", {});
    }
    EXPECT_EQ(runtime.http.asked, Lines(12, LoopbackHttp::Nowhere));
    http.get("http://127.0.0.1:8080/a@b", {});
    EXPECT_EQ(runtime.http.asked.back(), "http://127.0.0.1:8080/a@b");
}

TEST(Android, IsSilentInTheBackgroundStaysInLandscapeAndLeavesByTheBackKey) {
    DeskPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android));
    struct : Tracked {
        bool ended = false;
    } program;
    rt().app.exiting.add(&program, [&] { program.ended = true; });
    const auto isAudible = [&] {
        return std::ranges::any_of(game.runtime().audio.voices,
                                   [](const auto& voice) { return voice->playing && voice->volume > 0; });
    };
    ASSERT_TRUE(isAudible());
    for (const bool inFront : {false, true}) {
        rt().stage->activate(inFront);
        game.wait(1000);
        EXPECT_EQ(isAudible(), inFront);
    }
    GameManager::back2Root();
    game.awaitState(StateType::SplashState);
    rt().stage->activate(false);
    game.wait(6000);  // meanwhile, a new session starts in the background
    rt().stage->activate(true);
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    EXPECT_TRUE(isAudible());
    EXPECT_FALSE(rt().stage->turn(false));
    EXPECT_TRUE(rt().stage->turn(true));

    for (const char* answer : {"no", "yes"}) {
        EXPECT_FALSE(program.ended);
        game.hold(Key::Back);
        game.see("EXIT_GAME");
        game.press(answer);
        game.wait(1000);
    }
    EXPECT_TRUE(program.ended);
}

TEST(Android, SignsInToTheGameServiceFromTheMainPageAndIsPaidForARating) {
    DeskPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android));
    for (const char* sign : {"google_login_button", "yes"}) game.press(sign);
    game.see("phone_yes");
    // The press must not reach the button, since the phone's dialog covers it.
    game.pressAt(Hands::view("next_button")->absCenterPos());
    game.wait(500);
    EXPECT_TRUE(game.sees("google_login_button"));
    game.press("phone_yes");
    game.press("next_button");  // the client offers to bind the account only in the garage hub
    game.see("dialog/~Desk Commander");
    game.press("yes");
    game.until([] { return roles().hasGameCenterAccount(); }, "the binding");
    game.restart();  // from now on, the sign-in is automatic
    for (const char* sign : {"google_icon_button", "google_achievement_button", "phone_yes"})
        game.press(sign);

    beAskedForARating(game);
    game.press("AVATAR_RATE_BUTTON2");
    game.see("phone_yes");
    const uint32_t diamonds = me().diamonds();
    game.press("phone_yes");  // returns to the game from the store's page
    game.until([&] { return me().diamonds() > diamonds; }, "the bonus");
}

// Whatever fails on a phone, the player must get into the game. Only a purchase fails, and the player is
// told.
struct BrokenServices : phone::Services {
    void startAtLaunch(bool) override { throw Error("services"); }
    bool isLogin() override { throw Error("services"); }
    std::string getDeviceID() override { throw Error("services"); }
    std::string getMacAddress() override { throw Error("services"); }
    std::string getBuildModel() override { throw Error("services"); }
    int getCPUNumber() override { throw Error("services"); }
    int getNetWorkType() override { throw Error("services"); }
    int versionName() override { throw Error("services"); }
};
struct BrokenNotices : phone::Notices {
    void registerDevice(const std::string&) override { throw Error("notices"); }
};
struct BrokenEvents : phone::Events {
    void logEvent(const std::string&, const Json&) override { throw Error("events"); }
};
struct BrokenPurchases : phone::Purchases {
    void logEvent(const std::string&, const Json&, const Json&) override { throw Error("purchases"); }
};
struct BrokenPermission : StoragePermission {
    std::string status() override { throw Error("permission"); }
};
struct BrokenStore : Billing {
    void start(const std::string&) override { throw Error("store"); }
    bool paymentsAllowed() override { return true; }
    void findProducts(const std::vector<std::string>& ids, Products done) override {
        std::vector<Product> found;
        for (const std::string& id : ids) found.push_back({.id = id, .priceText = "$1"});
        rt().loop.post([=] { done(found, {}); });
    }
    void buy(const std::string&, const std::string&) override { throw Error("store"); }
    bool finish(const Transaction&) override { throw Error("store"); }
    void restore() override { throw Error("store"); }
};

TEST(Android, LetsThePlayerInWhateverOfItFails) {
    DeskPhone phone;
    const auto equip = [](TestRuntime& runtime) {
        const auto add = [&]<class T>(const Ref<T>& broken) {
            runtime.extensions.add(T::Name, [broken] { return broken; });
        };
        add(make<BrokenServices>());
        add(make<BrokenNotices>());
        add(make<BrokenEvents>());
        add(make<BrokenPurchases>());
        add(make<BrokenPermission>());
        add(make<BrokenStore>());
    };
    Game game(phone.setup(DeviceKind::Android, Android, {.setUpDevice = equip}));
    for (const char* sign : {"store_button", "tab_button_03", "merchandise_button_01/buy_button"})
        game.press(sign);
    game.see("STORE_MERCHANDISE_ALERT");
    EXPECT_EQ(game.requestsOf<XMO_Login>().size(), 1u);
}

TEST(Android, APaymentThatTheHallRefusesIsFinishedAndLoggedAsRefused) {
    DeskPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android));
    game.hall().on<XMO_Trade_Merchandise_Paied>([](hall::Role& role, const auto& proof) {
        XMO_Trade_Merchandise_Buy_Failed refusal;
        refusal.iap_transaction_id = proof.trade_code;
        role.send(refusal);
    });
    for (const char* sign :
         {"store_button", "tab_button_03", "merchandise_button_01/buy_button", "phone_yes"})
        game.press(sign);
    const auto refuses = [](const auto& line) {
        return line->description.find("Payment refused") != std::string::npos;
    };
    game.wait(60'000);  // the log is sent line by line, each after the hall has been silent for 2 s
    game.until([&] { return std::ranges::any_of(game.requestsOf<XMO_Log_Runtime_216>(), refuses); },
               "the log");
    EXPECT_TRUE(phone.store.unfinished.empty());
}

TEST(IOS, BindsItsAccountFillsTheLeaderboardsAndRatesOnItsOwnSheet) {
    DeskPhone phone;
    phone.services->brokenBoard = IOS + ".leaderboard_total_kills";
    Game game(phone.setup(DeviceKind::IOS, IOS, {.toLobby = false}));
    game.awaitState(StateType::ExhibitionState);  // the player answers iOS's question only in the lobby
    start(game, "phone_yes");
    game.press("next_button");  // the client offers to bind the account only in the garage hub
    game.see("dialog/~Desk Commander");
    game.press("yes");
    game.until([&] { return game.role().profile.role_account.starts_with("G:"); }, "the binding");
    game.settle();
    EXPECT_FALSE(phone.services->achievements.empty());

    beAskedForARating(game);
    game.press("phone_yes");
    EXPECT_EQ(phone.wall->lines, (Lines{"offers open", "offers show", "offers hide"}));
    const auto& scores = phone.services->scores;  // the client must go on after one leaderboard has failed
    ASSERT_GE(scores.size(), 2u);
    EXPECT_TRUE(scores[0].starts_with(IOS + ".leaderboard_rank_level "));
}

TEST(IOS, AsksForItsAccountOnceADay) {
    DeskPhone phone;
    Game game(phone.setup(DeviceKind::IOS, IOS, {.toLobby = false}));
    start(game, "phone_no");
    game.setup.toLobby = true;
    game.restart();
    EXPECT_FALSE(game.sees("phone_yes"));
    game.runtime().clock.advance(86'400'001);
    game.restart();
    EXPECT_TRUE(game.sees("phone_yes"));
}

}  // namespace
