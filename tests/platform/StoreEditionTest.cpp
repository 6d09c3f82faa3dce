/*
 * Plays the Android editions for firms with their own app store on a simulated phone, whose firm
 * records the SDK calls it receives and answers them, unless a test lists a call as deaf or
 * failing. A typical test builds a Played, signs in through the firm's dialog, and then compares
 * what the SDK, the hall or the player gets next. The order tests check the texts that an order
 * takes from its product and the values that a payment call carries. The offer wall test needs no
 * game: it sets up a phone and a runtime for each case.
 */
#include <gtest/gtest.h>

#include "game/legion/Corps.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/RoleManager.h"
#include "game/player/SignIn.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Offers.h"
#include "platform/Order.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/PopUps.h"
#include "tests/fixture/StoreEdition.h"
#include "tests/platform/PlayedEdition.h"

namespace {

using namespace edition;

// --- Accounts ---

TEST(StoreEdition, BuysInYuanSwitchesTheAccountAndQuits) {
    // The short name doesn't start with "com.", so Played puts Maker in front of it.
    Played played("qe");
    Game& game = played.game;
    played.signIn();
    const uint32_t first = RoleManager::currentRoleID(), before = me().diamonds();
    game.press("store_button");
    game.press("tab_button_03");
    // The first purchase is refused and the second one paid, so the balance may rise by one
    // package of 100 diamonds only. The refusal comes first to prove that the same button still
    // works after it.
    for (const char* answer : {"phone_no", "phone_yes"}) {
        game.waitUntilGone("mark");
        game.press("merchandise_button_01/¥ 6");
        game.press(answer);
    }
    game.until([&] { return me().diamonds() == before + 100; }, "the diamonds");
    game.press("highlight");
    game.settle();

    game.hall().newRoleKind = hall::Role::Veteran;
    game.hold(Key::Back);
    // The first account must lead to another role than the one at the start, and the second back
    // to that role.
    for (const char* account : {"phone_no", "phone_yes"}) {
        for (const char* sign : {"option_button", "tab_buttons/userinfo", "china_platform_button"})
            game.press(sign);
        played.signIn(account);
        // The conversion to std::string makes this compare the texts. Two const char pointers
        // would be compared by address.
        EXPECT_EQ(RoleManager::currentRoleID() == first, account == std::string("phone_yes"));
    }
    for (const char* answer : {"phone_no", "phone_yes"}) {
        // Checked before each answer, so the second round proves that refusing to quit has left
        // the game running.
        EXPECT_FALSE(played.ended);
        game.hold(Key::Back);
        game.press(answer);
        game.wait(200);
    }
    EXPECT_TRUE(played.ended);
}

TEST(StoreEdition, SignsInAgainAfterALostLineAndAfterEachFirmsWayOfSwitching) {
    // A null call stands for the lost line. The other two editions switch the account through the
    // SDK call named here.
    const std::pair<const char*, const char*> switches[] = {{"com.brakmoor.am", nullptr},
                                                            {"farrowby", "FarrowbySwitchAccount []"},
                                                            {"vossik", "VossikLogout []"}};
    for (const auto& [bundle, call] : switches) {
        Played played(bundle);
        played.signIn();
        played.firm().calls.clear();
        if (call) {
            RoleManager::changeAccountOfChinaAndroid();
        } else {
            // The hall drops the line, and the player has to confirm the message before the
            // sign-in opens again.
            played.game.hall().hangUpAll();
            played.game.press("yes");
        }
        played.game.see("phone_yes");
        // The one login is that of the first sign-in. A second one at this point would have gone
        // out before the player chose an account.
        EXPECT_EQ(played.game.requestsOf<XMO_Login>().size(), 1u)
            << "the game has signed in with the old account";
        if (call) EXPECT_EQ(played.firm().calls.front(), call);
        played.signIn();
    }
}

TEST(StoreEdition, FollowsWhatThePlayerDoesInTheFirmsOwnScreens) {
    // The wendrel edition receives Farrowby's codes and makes Farrowby's calls, so its row differs
    // from its bundle name. Where the SDK is initialised anew, that has to come before its sign-in
    // call.
    const struct {
        const char *bundle, *code, *info;
        Calls calls;  // calls that the SDK receives until its sign-in opens
        bool backToTheSplash;
    } cases[] = {{"nemmert", "NEMMERT_BACK_SWITCH_ACCOUNT_STATUS", "", {"NemmertSwitchAccount [true]"}, true},
                 {"corvana",
                  "CORVANA_LOGOUT_STATUS",
                  "",
                  {R"(CorvanaInit [7654321,"KEY-app_key",0,1])", "CorvanaLogIn []"},
                  true},
                 {"vossik",
                  "VOSSIK_LOGIN_STATUS",
                  R"({"errno":9})",
                  {"VossikLogout []", R"(VossikInit ["KEY-app_id","KEY-app_key"])", "VossikLogIn []"},
                  true},
                 {"kestiv", "KESTIV_SWITCHACCOUNT_STATUS", R"({"errno":0})", {"KestivLogIn []"}, false},
                 {"wendrel",
                  "FARROWBY_LOGOUT_STATUS",
                  "",
                  {R"(FarrowbyInit ["KEY-app_key"])", "FarrowbyLogIn []"},
                  true}};
    for (const auto& each : cases) {
        Played played(each.bundle);
        played.signIn();
        // Drops the calls of the first sign-in, so that the comparison below begins with the
        // player's action.
        played.firm().calls.clear();
        played.firm().tell(each.code, each.info);
        played.game.see("phone_yes");
        EXPECT_EQ(played.firm().calls, each.calls);
        played.game.wait(100);
        EXPECT_EQ(played.game.state() == StateType::SplashState, each.backToTheSplash) << each.bundle;
        // An edition that stays off the splash screen has no more to prove here; only the others
        // go on to a second sign-in.
        if (!each.backToTheSplash) continue;
        played.game.wait(5000);  // the sign-in dialog must not open a second time meanwhile
        played.signIn();
        EXPECT_FALSE(played.game.sees("phone_yes")) << each.bundle;
        // One login for each signIn above. A third would mean that the return to the splash screen
        // had started a sign-in of its own.
        EXPECT_EQ(played.game.requestsOf<XMO_Login>().size(), 2u) << each.bundle;
    }
}

TEST(StoreEdition, TellsNemmertOfANewRoleAndOfItsRise) {
    Played played("nemmert");
    Game& game = played.game;
    game.role().mac_address = "another device";
    game.hall().newRoleKind = hall::Role::Veteran;
    played.signIn();
    // The report of the new role must be the third call that the SDK receives.
    EXPECT_TRUE(played.firm().calls.at(2).starts_with(R"(NemmertUploadUserinfo ["createRole")"));

    // Leaves the legion before the rise, so that the report checked at the end is made for a
    // player without one.
    openLegion(game);
    game.press("legion_quit_button");
    game.press("yes");
    game.settle();
    hall::Role& role = *game.hall().find(RoleManager::currentRoleID());
    XMO_216_RookieGuide_LevelUp rise;
    // The score changes first, so that the level-ups taken from the role afterwards are those that
    // the message has to carry.
    role.change(REWARD_TYPE::SCORE, 0, 20'000);
    rise.level_up_bonus_list = role.takeLevelUps();
    rise.role_msg_id = role.serial();
    role.send(rise);
    game.wait(500);
    const std::string told = played.firm().calls.back();
    EXPECT_TRUE(told.starts_with(R"(NemmertUploadUserinfo ["levelUp")")) << told;
    EXPECT_TRUE(told.ends_with("\"0\",\"\uFFFD\",\"0\",\"\uFFFD\"]")) << told;
}

TEST(StoreEdition, ReadsEverySignInAnswer) {
    // The SDK stays silent on the sign-in call, so that the test can send each answer itself.
    Played played("qe", [](phone::Firm& firm) { firm.deaf = {"quessa_function_login"}; });
    Game& game = played.game;
    game.until([&] { return played.firm().calls.size() == 2; }, "the sign-in");
    const Calls again{"quessa_function_login [1]"};
    // Each of these makes the game call the sign-in again. The text "0" and a missing errno are
    // refused like any other number here, so neither passes for the number 0.
    for (const char* refusal :
         {R"({"errno":-1})", R"({"errno":1})", R"({"errno":5})", R"({"errno":"0"})", "{}"})
        EXPECT_EQ(played.tell("QuessaLogin", refusal), again) << refusal;
    // A code that isn't the sign-in's has no effect, even with an answer that would mean success.
    EXPECT_EQ(played.tell("QuessaOther", R"({"errno":0})"), Calls{});
    // An answer that isn't JSON doesn't lead to a new call by itself. The dialog comes first, and
    // the SDK is called again only when the player presses the button.
    EXPECT_EQ(played.tell("QuessaLogin", "<html>"), Calls{});
    game.see("STORE_SDK_LOGIN_FAILED");
    game.press("yes");
    EXPECT_EQ(played.firm().calls, again);
    EXPECT_FALSE(Platform::LoginSuccess());

    // An error_code of 0 is enough to sign in, although errno is 9. The quote inside the open_id
    // proves that the account info is escaped again when it is written.
    played.tell("QuessaLogin", R"({"errno":9,"error_code":0,"data":{"open_id":"a\"b"}})");
    game.awaitState(StateType::ExhibitionState);
    EXPECT_EQ(game.requestsOf<XMO_Login>().at(0)->account_info, R"({"open_id":"a\"b","session_id":"a\"b"})");
    // Once the player is signed in, a late refusal neither opens the sign-in again nor takes back
    // the success.
    EXPECT_EQ(played.tell("QuessaLogin", R"({"errno":5})"), Calls{});
    EXPECT_TRUE(Platform::LoginSuccess());

    // If the player switches the account on the firm's screens, the game signs in without calling the SDK.
    played.tell("QuessaLogin", R"({"errno":0,"data":{"open_id":"c"}})");
    game.until([&] { return game.requestsOf<XMO_Login>().size() == 2; }, "the second sign-in");
    // Only open_id changes. The session_id still holds the value that the first sign-in gave it.
    EXPECT_EQ(game.requestsOf<XMO_Login>()[1]->account_info, R"({"open_id":"c","session_id":"a\"b"})");
    EXPECT_EQ(played.firm().calls, Calls{});
}

TEST(StoreEdition, ReportsAMissingOrBrokenSdk) {
    {
        // This game runs without a DeskPhone and its firm. The second round proves that a retry
        // reports the failure again rather than ending in silence.
        Game game({.device = DeviceKind::Android, .bundle = Maker + "corvana", .toLobby = false});
        for (int attempt = 0; attempt < 2; ++attempt) {
            game.see("STORE_SDK_UNAVAILABLE");
            game.press("yes");
            game.waitUntilGone("STORE_SDK_UNAVAILABLE");
        }
    }
    // Starts before the game does, so that output from the SDK's initialisation is searched for
    // keys as well.
    testing::internal::CaptureStderr();
    Played played("corvana", [](phone::Firm& firm) { firm.failing = {"CorvanaInit", "CorvanaPay"}; });
    Game& game = played.game;
    game.see("STORE_SDK_UNAVAILABLE");
    // Only the initialisation is repaired. CorvanaPay still fails, which the purchase below relies
    // on.
    played.firm().failing.erase("CorvanaInit");
    game.press("yes");
    played.signIn();

    played.buy();
    game.see("STORE_MERCHANDISE_ALERT");
    game.press("yes");  // shows that the game still takes input
    // A payment call that fails must also end the purchase, or the flag would stay set.
    EXPECT_FALSE(purchases().onIAPing);
    played.expectNoSecret(testing::internal::GetCapturedStderr());

    // This SDK doesn't send the game to the background for a payment.
    played.firm().failing.clear();
    // The silent SDK keeps the payment open until the test sends the status itself. The second
    // round proves that the first has left nothing behind that blocks a new purchase.
    played.firm().deaf = {"CorvanaPay"};
    for (int purchase = 0; purchase < 2; ++purchase) {
        played.buy();
        game.until(Platform::gamePaying, "the payment screen");
        played.tell("CORVANA_PAY_STATUS", "");
        EXPECT_FALSE(Platform::gamePaying() || purchases().onIAPing);
    }
    // Without a product list the game can't find the product for the merchandise and has to refuse
    // the purchase.
    IAP::state().productList.clear();
    played.buy();
    game.see("ILLEGAL_PRODUCT");
}

TEST(StoreEdition, NeverWaitsForeverForAnAnswer) {
    Played played("qe", [](phone::Firm& firm) { firm.deaf = {"quessa_function_init"}; });
    Game& game = played.game;
    // The initialisation gets no answer, so only the passing of time can bring up the message.
    game.skip(30'000);
    game.see("STORE_SDK_UNAVAILABLE");
    played.firm().deaf.clear();
    game.press("yes");
    played.signIn();
    // The same time passes after a successful sign-in and must open nothing, so no earlier wait
    // may still be running.
    game.skip(30'000);
    EXPECT_FALSE(views().haveDialog());

    game.hall().fault<XMO_Trade_Google_GetUid>(hall::Hall::Fault::Silent);
    played.buy();
    game.skip(15'000);
    game.see("NETWORK_ERROR_CONNECTING_TIMEOUT");
    EXPECT_FALSE(purchases().onIAPing);
    game.press("yes");
    // A new purchase gets as far as the firm's payment dialog, so the timeout has released the
    // first one.
    played.buy();
    game.see("phone_yes");
}

TEST(StoreEdition, StopsOfferingAPackageOnceItsPaymentHasBegun) {
    static constexpr uint32_t CorvusPack = 105'008, Bit = 8;
    Played played("qe", [](phone::Firm& firm) { firm.failing = {"quessa_function_pay"}; });
    Game& game = played.game;
    played.signIn();
    // Starts with no package marked, so that the bit checked below can only come from this
    // payment.
    me().xAttributeInfo()->package_flag = 0;
    const auto buy = [] {
        IAPManager::instance()->buyMerchandise(
            *GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, CorvusPack));
    };
    buy();
    game.see("STORE_MERCHANDISE_ALERT");
    // The payment call has failed, so the package must stay on offer.
    EXPECT_EQ(me().xAttributeInfo()->package_flag, 0u);
    game.press("yes");
    played.firm().failing.clear();
    buy();
    game.see("phone_yes");
    // The dialog is still unanswered: the bit is set when the payment begins, not when it
    // succeeds.
    EXPECT_EQ(me().xAttributeInfo()->package_flag, Bit);
}

TEST(StoreEdition, OffersItsPackagesForMoney) {
    GameSetup setup = storeEdition(1280, 720);
    setup.prepare = withPopUps;
    Game game(setup);
    game.press("phone_yes");
    game.see("sale/close");
}

// --- Orders ---

TEST(Order, TellsSalesPackagesAndTestAmounts) {
    Played played("glimmerby");
    played.signIn();
    const auto order = [](const char* good, const char* id = "7@8") {
        return Order(id, *IAP::getProductInfo(Maker + "10." + good));
    };
    EXPECT_EQ(order("203").description, "1725 DIAMONDS");  // 150 % of 1150
    EXPECT_NE(order("203").saleKeyword, "");
    EXPECT_EQ(order("101").description, "10000 FUNDS");
    EXPECT_EQ(order("301").description, "New name");
    // An id without "@" counts wholly as the head and leaves the tail empty.
    EXPECT_EQ(order("201", "78").head() + "|" + order("201", "78").tail(), "78|");

    // Set before the order is made and paid, and the payment then carries 100 as its first value.
    Configuration::serverSetting.lumbrake_test_price = 1;
    const Order package = order("5004");
    // The text has to be longer than 20 characters, or the cut checked below would prove nothing.
    ASSERT_GT(package.description.size(), 20u);
    played.firm().deaf = {"TrellanPay"};
    Platform::pay(package);
    // A recorded call is its name, a space and a JSON array, so the name is cut off before
    // parsing.
    const Json sent = *Json::parse(played.firm().calls.back().substr(strlen("TrellanPay ")));
    // A plain 0 could also be read as a null pointer, and so as a text key, hence the size_t.
    EXPECT_EQ(sent[size_t{0}].number(), 100);
    EXPECT_EQ(sent[3].text(), package.description.substr(0, 20));
}

// --- The offer wall ---

TEST(Offers, ShowOnlyWhereTheyAreAllowedAndThePhoneCanBearThem) {
    // Two cores can bear a width of 2048 but not 2560, which takes four here. The last two rows
    // fail for other reasons: the server forbids the wall, or the bundle isn't one that has it.
    const struct {
        const char* bundle;
        int cores, width;
        bool allowed, shown;
    } cases[] = {{"com.pennaril.a", 2, 2048, true, true},
                 {"com.pennaril.a", 2, 2560, true, false},
                 {"com.pennaril.a", 4, 2560, true, true},
                 {"com.pennaril.a", 4, 1280, false, false},
                 {"com.brakmoor.qe", 4, 1280, true, false}};
    for (const auto& each : cases) {
        phone::Phone phone("");
        TestRuntime runtime;
        runtime.app.kind = DeviceKind::Android;
        runtime.app.bundle = each.bundle;
        runtime.stage.resize(each.width, 1440);
        // The configuration is shared by all cases, so the permission of the case before must go
        // first. The reset after the loop does the same for later tests.
        Configuration::reset();
        Configuration::serverSetting.Offers.isAllow = each.allowed;
        phone.services->cores = each.cores;
        phone.equip();
        Offers::show();
        EXPECT_EQ(phone.wall->lines, (each.shown ? Calls{"offers open", "offers show"} : Calls{}));
    }
    Configuration::reset();
}

}  // namespace
