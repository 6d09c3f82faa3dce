#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/player/GameManager.h"
#include "game/player/RoleManager.h"
#include "game/store/IAPManager.h"
#include "net/Feature.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Offers.h"
#include "platform/Order.h"
#include "platform/Platform.h"
#include "platform/ServiceKeys.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"
#include "tests/fixture/DeskPhone.h"
#include "ui/core/UIViewManager.h"

namespace {

using Status = StoreEdition::Status;
using Calls = std::vector<std::string>;

constexpr uint32_t Diamonds100 = 100'201;
const std::string Maker = "com.yarrowingames.brakmoor.";

// Every key of every firm, each marked so that it is found wherever it leaks.
void giveKeys(TestRuntime& runtime) {
    Json keys;
    for (uint32_t id = 1; id < 20; ++id) {
        for (const std::string name : {"app_id", "app_key", "app_secret", "api_key", "cpid", "private_key"}) {
            if (const auto* edition = StoreEdition::of(id))
                keys.set(edition->word() + "." + name, "KEY-" + name);
        }
    }
    keys.set("corvana.app_id", "7654321");
    keys.set("kestiv.game_id", "654321");
    for (const char* name :
         {"billing_key_row", "push.row", "flurry.android", "fuse.android", "kochava.row", "social.app_id"})
        keys.set(name, "KEY-global");
    const std::string text = keys.write();
    runtime.files.app[ServiceKeys::FILE_NAME] = Bytes(text.begin(), text.end());
}

// An edition on the phone, as far as the firm's sign-in sheet.
struct Played : Tracked {
    DeskPhone phone;
    Game game;
    bool ended = false;

    explicit Played(const std::string& bundle, std::function<void(phone::Firm&)> befall = {})
        : game(phone.setup(DeviceKind::Android, bundle.starts_with("com.") ? bundle : Maker + bundle,
                           {.toLobby = false, .equip = [this, befall](TestRuntime& runtime) {
                                giveKeys(runtime);
                                if (befall) befall(*phone.firm);
                            }})) {
        rt().app.exiting.add(this, [this] { ended = true; });
    }
    phone::Firm& firm() { return *phone.firm; }

    void signIn(const char* account = "phone_yes") {
        game.press(account);
        game.awaitState(StateType::ExhibitionState);
        game.settle();
    }
    void buy() {
        IAPManager::instance()->buyMerchandise(
            *GameManager::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, Diamonds100));
    }
    // What the SDK is asked after it has said this.
    Calls tell(const char* code, const std::string& info) {
        firm().calls.clear();
        firm().tell(code, info);
        game.wait(100);
        return firm().calls;
    }
    // The status that the hall is told of; -1 for none.
    int reported(const char* code, const std::string& info) {
        const size_t before = game.heard<XMO_Anti_Addiction>().size();
        tell(code, info);
        const auto reports = game.heard<XMO_Anti_Addiction>();
        return reports.size() > before ? static_cast<int>(reports.back()->player_status) : -1;
    }
    bool isUnderage() {
        XMO_Anti_Addiction overTime;
        overTime.anti_status = 1;
        game.role().send(overTime);
        game.wait(500);
        const bool told = game.sees("ANTI_ADDICTION_OVER_TIME_LIMIT");
        UIViewManager::instance()->clear();
        return told;
    }

    void expectNoSecret(const std::string& log) {
        std::vector<std::string> seen = game.runtime().tools->log;
        seen.push_back(log);
        for (const auto& [name, bytes] : game.runtime().files.storage) seen.emplace_back(view(bytes));
        for (const phone::Diary* diary : phone.diaries())
            seen.insert(seen.end(), diary->lines.begin(), diary->lines.end());
        for (const auto& report : game.heard<XMO_Log_Runtime_216>())
            seen.push_back(hall::toJson(report->describe(), report.get()).write());
        for (const auto& request : game.runtime().http.waiting) {
            seen.push_back(request.url + request.body);
            for (const auto& field : request.fields) seen.push_back(field.second);
        }
        for (const std::string& text : seen) {
            for (const char* secret : {"KEY-", "654321", phone::Firm::Session, "token of the"})
                EXPECT_EQ(text.find(secret), text.npos) << text;
        }
    }
};

// ---- Every edition, from the sign-in to the exit

struct Script {
    const char* bundle;
    uint32_t id;
    std::string accountInfo;
    Calls calls;
};
void PrintTo(const Script& script, std::ostream* out) { *out << script.bundle; }

const std::string UsualAccount = R"({"open_id":"<open>","session_id":"<session>"})";
const Calls Farrowby{R"(FarrowbyInit ["KEY-app_key"])", "FarrowbyLogIn []",
                     R"(FarrowbyPay ["0",6,"100 DIAMONDS","<role>|100201|1"])", "ExitSDKHandle []"};

const Script Scripts[] = {
    {"nemmert",
     1,
     "<open>",
     {"NemmertInit [true]", "NemmertLogIn [true]",
      R"(NemmertUploadUserinfo ["enterServer","<role>","<name>","<level>","<level>00",<standing>])",
      R"(NemmertAntiAddiction ["nemmert-<role>","token of the hall"])",
      R"(NemmertPay [true,"token of the hall",<info>,"","com.yarrowingames.brakmoor.nemmert","<role>@1",)"
      R"("nemmert-<role>","Player <role>","10",600,"<pay>/nemmert/pay_callback","<code>","100 DIAMONDS",)"
      R"("nemmert-<role>"])",
      "NemmertExitGame [true]",
      R"(NemmertUploadUserinfo ["exitServer","<role>","<name>","<level>","<level>00",<standing>])"}},
    {"corvana",
     2,
     UsualAccount,
     {R"(CorvanaInit [7654321,"KEY-app_key",0,1])", "CorvanaLogIn []", "CorvanaFloatViewSet [1]",
      "CorvanaAddiction []",
      R"(CorvanaPay [600,10,"100 DIAMONDS","<role>1",<info>,"<pay>/corvana/pay_callback","<open>"])",
      "ExitSDKHandle []"}},
    {"qe",
     3,
     UsualAccount,
     {R"(quessa_function_init ["KEY-app_id","KEY-app_key",true])", "quessa_function_login [1]",
      R"(quessa_function_pay [[<info>,"6","<diamonds>","vipLv","<level>","<legion>","<name>","<role>",)"
      R"("android_quessa","<role>@1"]])",
      "quessa_function_exit [0]"}},
    {"vossik",
     5,
     R"({"devID":"device","cptoken":"<open>","requestUrl":"none"})",
     {R"(VossikInit ["KEY-app_id","KEY-app_key"])", "VossikLogIn []", "VossikFloatViewSet [3]",
      R"(submitExtendData [<role>,"<name>",<level>,1,"全区全服"])",
      R"(VossikPay ["0",600,"100DIAMONDS","<role>_<code>","KEY-app_key"])", "VossikFloatViewSet [1]",
      "ExitSDKHandle []"}},
    {"kestiv",
     6,
     "<open>",
     {"KestivInit [654321,0]", "KestivLogIn []",
      R"(KestivSubmitExtendData [<role>,"<name>",<level>,1,"全区全服",777])",
      R"(KestivPay ["6.00","<role>","<name>",<info>,"<pay>/kestiv/pay_callback","<role>","signed for <role>"])",
      "ExitSDKHandle []"}},
    {"glimmerby",
     7,
     UsualAccount,
     {R"(TrellanInit ["KEY-app_key","KEY-app_secret"])", "TrellanLogin []",
      R"(TrellanExtendInfoSubmit [<role>,"<name>",<level>,"1","全区全服"])", "TrellanGetVerifiedInfo []",
      R"(TrellanPay [600,"<role>@1",<info>,"100 DIAMONDS","100 DIAMONDS","<pay>/trellan/pay_callback",1])",
      "ExitSDKHandle []"}},
    {"ambrel",
     9,
     UsualAccount,
     {R"(AmbrelInit ["KEY-app_id","KEY-app_key","KEY-cpid"])", "AmbrelLogIn []",
      R"(AmbrelOwnedPay ["<untold>/ambrel/owned_callback","<open>"])",
      R"(AmbrelSubmitExtendData [<role>,"<name>",<level>,1,"全区全服","KEY-app_id"])", "AmbrelAddiction []",
      R"(AmbrelPay [600,"100DIAMONDS","100DIAMONDS","<code>","KEY-app_id","KEY-cpid","<open>","KEY-app_key",)"
      R"("<pay>/ambrel/pay_callback","<role>@1"])",
      R"(AmbrelFinishPay ["<role>@1"])", "ExitSDKHandle []"}},
    {"com.brakmoor.am",
     11,
     UsualAccount,
     {R"(TolvaineInit ["KEY-api_key"])", "TolvaineLogIn []",
      R"(TolvainePay ["KEY-api_key","<open>",6,"100 DIAMONDS","<role>1","<pay>/tolvaine/pay_callback",)"
      R"("<pay>/tolvaine/createOrder",<info>])",
      "ExitSDKHandle []"}},
    {"sorvath",
     13,
     R"({"playerId":"<open>","playerLevel":"1","playerSSign":"<session>","ts":"0"})",
     {"sorvathInit [false]", "sorvathUpdate []", "sorvathLogIn []", "sorvathFloatView [1]",
      R"(sorvathBeginGame ["<open>"])", R"(sorvathOwnedPay ["<untold>/sorvath/owned_callback",<role>])",
      R"(sorvathGetPlayerExtraInfo ["<open>"])",
      R"(sorvathPay ["<code>",<role>,"<pay>/sorvath/pay_callback"])", "sorvathFloatView [0]",
      R"(sorvathEndGame ["<open>"])",  // to the background, and back
      "sorvathFloatView [0]", R"(sorvathEndGame ["<open>"])", "sorvathFloatView [1]",
      R"(sorvathBeginGame ["<open>"])", R"(sorvathDeliverProduct ["<role>@1"])", "sorvathFloatView [0]",
      R"(sorvathEndGame ["<open>"])"}},
    {"pelliston",
     14,
     UsualAccount,
     {R"(PellistonInit ["KEY-app_id"])", R"(PellistonLogIn ["KEY-app_id"])",
      R"(PellistonAddiction ["<session>"])",
      R"(PellistonPay ["KEY-app_id","KEY-private_key",6,)"
      R"("http://pay.brakmoor.example:8080/nemmertpay/pelliston/createOrder","<role>|<code>",201,"<session>"])",
      "ExitSDKHandle []"}},
    {"farrowby", 16, UsualAccount, Farrowby},
    {"dunmarrow",
     18,
     UsualAccount,
     {R"(DunmarrowInit ["KEY-app_id","KEY-app_key"])", "DunmarrowLogIn []",
      R"(DunmarrowPay ["KEY-app_id","KEY-app_secret","<pay>/dunmarrow/pay_callback","<open>","<role>@1",600,)"
      R"("<code>","100 DIAMONDS","100 DIAMONDS"])",
      "ExitSDKHandle [0]"}},
    {"wendrel", 19, UsualAccount, Farrowby},
};

// Puts into a script what only a played game knows.
std::string filled(std::string text, const XMO_Attribute_Info_200& role, uint32_t edition) {
    using std::to_string;
    const Corps& legion = *Corps::instance();
    const auto place =
        std::ranges::find(Corps::access_vector, legion.ownAccess()) - Corps::access_vector.begin();
    const std::pair<const char*, std::string> values[] = {
        {"<info>", R"("{\"roleId\":\"<role>\",\"code\":\"<code>\",\"type\":\")" + to_string(edition) +
                       R"(\",\"server\":0}")"},
        {"<standing>", '"' + to_string(role.vip_level) + R"(","<legion>",")" +
                           (legion.info ? legion.info->army_name + "\",\"" + to_string(place + 1) + "\",\"" +
                                              Corps::getDutyString(legion.ownAccess())
                                        : "\uFFFD\",\"0\",\"\uFFFD") +
                           '"'},
        {"<role>", to_string(role.role_id)},
        {"<name>", role.nickname},
        {"<level>", to_string(role.level)},
        {"<legion>", to_string(role.army_id)},
        {"<diamonds>", to_string(role.money)},
        {"<code>", Maker + "10.201"},
        {"<pay>", "http://told.example:8080/nemmertpay"},
        {"<untold>", "http://{server}:8080/nemmertpay"},  // the hall's settings come after its sign-in
        {"<open>", "alder-" + Feature::getMacAddress()},
        {"<session>", phone::Firm::Session}};
    for (const auto& [name, value] : values) text = replaceAll(text, name, value);
    return text;
}

class EveryEdition : public testing::TestWithParam<Script> {};

TEST_P(EveryEdition, SignsInPaysAndLeavesWithoutLosingASecret) {
    const Script& script = GetParam();
    testing::internal::CaptureStderr();
    Played played(script.bundle);
    Game& game = played.game;
    game.hall().onConfigure.add(
        [](Json& settings) { settings.set("android_cn_callback_url", "told.example"); });
    game.hall().on<XMO_Pay_Get_Born_Sec_Request>([](hall::Role& role, const auto&) {
        XMO_Pay_Get_Born_Sec_Response reply;
        reply.born_sec = 777;
        role.send(reply);
    });
    played.signIn();
    const XMO_Attribute_Info_200 before = game.role().profile;
    const auto login = game.heard<XMO_Login>().at(0);
    EXPECT_EQ(login->account_type, script.id);
    EXPECT_EQ(login->account_info, filled(script.accountInfo, before, script.id));

    played.buy();
    game.see("phone_yes");
    EXPECT_EQ(Platform::gamePaying(), script.id <= 2);
    game.press("phone_yes");
    game.until([&] { return hub().diamonds() == before.money + 100; }, "the diamonds");
    EXPECT_FALSE(Platform::gamePaying());
    game.settle();

    GameManager::OutGame();
    game.press(script.id == 13 ? "yes" : "phone_yes");
    game.until([&] { return played.ended; }, "the end of the program");
    Calls expected = script.calls;
    for (std::string& call : expected) call = filled(call, before, script.id);
    EXPECT_EQ(played.firm().calls, expected);
    played.expectNoSecret(testing::internal::GetCapturedStderr());
}

INSTANTIATE_TEST_SUITE_P(Store, EveryEdition, testing::ValuesIn(Scripts));

TEST(GlobalEdition, PaysOnThePhonesSheetOnceAndLosesNoSecret) {
    testing::internal::CaptureStderr();
    Played played{std::string(GameCenterIOS::BUNDLE_ROW)};
    Game& game = played.game;
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    EXPECT_EQ(game.heard<XMO_Login>().at(0)->account_info, "");
    const uint32_t before = hub().diamonds();
    game.press("store_button");
    game.press("tab_button_03");
    for (const char* answer : {"phone_no", "phone_yes"}) {
        game.miss("mark");
        game.press("merchandise_button_01/buy_button");
        game.press(answer);
    }
    game.until([&] { return played.phone.store.payments == 1 && played.phone.store.unfinished.empty(); });
    game.settle();
    EXPECT_EQ(hub().diamonds(), before + 100);
    EXPECT_EQ(std::ranges::count(played.phone.purchases->lines, Maker + "3.201 0.99 USD"), 1);  // not "$0.99"

    game.hall().fault<XMO_Trade_Merchandise_Paied>(hall::Hall::Fault::Silent);
    game.press("merchandise_button_01/buy_button");
    game.press("phone_yes");
    game.wait(500);
    played.expectNoSecret(testing::internal::GetCapturedStderr());
    game.setup.toLobby = true;
    for (int start = 0; start < 2; ++start) {  // the payment waits in the phone's file
        game.restart();
        EXPECT_EQ(hub().diamonds(), before + 200);
    }
}

// ---- Accounts

TEST(StoreEdition, BuysInYuanSwitchesTheAccountAndQuits) {
    Played played("qe");
    Game& game = played.game;
    played.signIn();
    const uint32_t first = RoleManager::currentRoleID(), before = hub().diamonds();
    game.press("store_button");
    game.press("tab_button_03");
    for (const char* answer : {"phone_no", "phone_yes"}) {
        game.miss("mark");
        game.press("merchandise_button_01/¥ 6");
        game.press(answer);
    }
    game.until([&] { return hub().diamonds() == before + 100; }, "the diamonds");
    game.settle();

    game.hall().strangers = hall::Role::Veteran;
    game.hold(Key::Back);
    for (const char* account : {"phone_no", "phone_yes"}) {
        for (const char* sign : {"option_button", "tab_buttons/userinfo", "china_platform_button"})
            game.press(sign);
        played.signIn(account);
        EXPECT_EQ(RoleManager::currentRoleID() == first, account == std::string("phone_yes"));
    }
    for (const char* answer : {"phone_no", "phone_yes"}) {
        EXPECT_FALSE(played.ended);
        game.hold(Key::Back);
        game.press(answer);
        game.wait(200);
    }
    EXPECT_TRUE(played.ended);
}

TEST(StoreEdition, SignsInAgainAfterALostLineAndAfterEachFirmsWayOfSwitching) {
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
            played.game.hall().hangUpAll();
            played.game.press("yes");
        }
        played.game.see("phone_yes");
        EXPECT_EQ(played.game.heard<XMO_Login>().size(), 1u) << "it went on with the old account";
        if (call) EXPECT_EQ(played.firm().calls.front(), call);
        played.signIn();
    }
}

TEST(StoreEdition, FollowsWhatThePlayerDoesInTheFirmsOwnScreens) {
    const struct {
        const char *bundle, *code, *info;
        Calls calls;  // until the sign-in sheet is open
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
                 {"wendrel", "FARROWBY_LOGOUT_STATUS", "", {"FarrowbyLogIn []"}, true}};
    for (const auto& each : cases) {
        Played played(each.bundle);
        played.signIn();
        played.firm().calls.clear();
        played.firm().tell(each.code, each.info);
        played.game.see("phone_yes");
        EXPECT_EQ(played.firm().calls, each.calls);
        played.game.wait(100);
        EXPECT_EQ(played.game.state() == StateType::SplashState, each.backToTheSplash) << each.bundle;
    }
}

TEST(StoreEdition, TellsNemmertOfANewRoleAndOfItsRise) {
    Played played("nemmert");
    Game& game = played.game;
    game.role().mac_address = "another device";
    game.hall().strangers = hall::Role::Veteran;
    played.signIn();
    EXPECT_TRUE(played.firm().calls.at(2).starts_with(R"(NemmertUploadUserinfo ["createRole")"));

    hub().xAttributeInfo()->army_id = 0;
    hall::Role& role = *game.hall().find(RoleManager::currentRoleID());
    XMO_216_RookieGuide_LevelUp rise;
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
    Played played("qe", [](phone::Firm& firm) { firm.deaf = {"quessa_function_login"}; });
    Game& game = played.game;
    game.until([&] { return played.firm().calls.size() == 2; }, "the sign-in");
    const Calls again{"quessa_function_login [1]"};
    for (const char* refusal :
         {R"({"errno":-1})", R"({"errno":1})", R"({"errno":5})", R"({"errno":"0"})", "{}"})
        EXPECT_EQ(played.tell("QuessaLogin", refusal), again) << refusal;
    EXPECT_EQ(played.tell("QuessaOther", R"({"errno":0})"), Calls{});
    EXPECT_EQ(played.tell("QuessaLogin", "<html>"), Calls{});
    game.see("STORE_SDK_LOGIN_FAILED");
    game.press("yes");
    EXPECT_EQ(played.firm().calls, again);
    EXPECT_FALSE(Platform::LoginSuccess());

    played.tell("QuessaLogin", R"({"errno":9,"error_code":0,"data":{"open_id":"a\"b"}})");
    game.awaitState(StateType::ExhibitionState);
    EXPECT_EQ(game.heard<XMO_Login>().at(0)->account_info, R"({"open_id":"a\"b","session_id":"a\"b"})");
    EXPECT_EQ(played.tell("QuessaLogin", R"({"errno":5})"), Calls{});
    EXPECT_TRUE(Platform::LoginSuccess());

    // Another account, chosen in the firm's own screens: the game begins anew, and does not ask again.
    played.tell("QuessaLogin", R"({"errno":0,"data":{"open_id":"c"}})");
    game.until([&] { return game.heard<XMO_Login>().size() == 2; }, "the second sign-in");
    EXPECT_EQ(game.heard<XMO_Login>()[1]->account_info, R"({"open_id":"c","session_id":"a\"b"})");
    EXPECT_EQ(played.firm().calls, Calls{});
}

TEST(StoreEdition, SaysSoWhenItsSdkIsMissingOrBroken) {
    {
        Game game({.device = DeviceKind::Android, .bundle = Maker + "corvana", .toLobby = false});
        for (int attempt = 0; attempt < 2; ++attempt) {
            game.see("STORE_SDK_UNAVAILABLE");
            game.press("yes");
            game.miss("STORE_SDK_UNAVAILABLE");
        }
    }
    testing::internal::CaptureStderr();
    Played played("corvana", [](phone::Firm& firm) { firm.failing = {"CorvanaInit", "CorvanaPay"}; });
    Game& game = played.game;
    game.see("STORE_SDK_UNAVAILABLE");
    played.firm().failing.erase("CorvanaInit");
    game.press("yes");
    played.signIn();

    played.buy();
    game.see("STORE_MERCHANDISE_ALERT");
    game.press("yes");  // so the picture has not frozen
    EXPECT_FALSE(hub().onIAPing);
    played.expectNoSecret(testing::internal::GetCapturedStderr());

    // An SDK that pays without sending the game to the background.
    played.firm().failing.clear();
    played.firm().deaf = {"CorvanaPay"};
    for (int purchase = 0; purchase < 2; ++purchase) {
        played.buy();
        game.until(Platform::gamePaying, "the payment screen");
        played.tell("CORVANA_PAY_STATUS", "");
        EXPECT_FALSE(Platform::gamePaying() || hub().onIAPing);
    }
    IAP::state().productList.clear();
    played.buy();
    game.see("ILLEGAL_PRODUCT");
}

// ---- Orders

TEST(Order, TellsSalesPackagesAndTestAmounts) {
    Played played("glimmerby");
    played.signIn();
    const auto order = [](const char* good, const char* id = "7@8") {
        return Order(id, *IAP::getProductInfo(Maker + "10." + good));
    };
    EXPECT_EQ(order("203").description, "1725 DIAMONDS");  // 150 % of 1150
    EXPECT_NE(order("203").saleKeyword, "");
    EXPECT_EQ(order("101").description, "10000 FUND");
    EXPECT_EQ(order("301").description, "New name");
    EXPECT_EQ(order("201", "78").head() + "|" + order("201", "78").tail(), "78|");

    Configuration::serverSetting.lumbrake_test_price = 1;
    const Order package = order("5004");
    ASSERT_GT(package.description.size(), 20u);
    played.firm().deaf = {"TrellanPay"};
    Platform::pay(package);
    const Json sent = *Json::parse(played.firm().calls.back().substr(strlen("TrellanPay ")));
    EXPECT_EQ(sent[size_t{0}].number(), 100);
    EXPECT_EQ(sent[3].text(), package.description.substr(0, 20));
}

// ---- Minors

struct AgeAnswer {
    const char* info;
    int reported;
    bool underage;
};

void expectAges(Played& played, const char* code, std::initializer_list<AgeAnswer> answers) {
    for (const auto& [info, reported, underage] : answers) {
        EXPECT_EQ(played.reported(code, info), reported) << info;
        EXPECT_EQ(played.isUnderage(), underage) << info;
    }
}

TEST(Minors, MostFirmsAnswerInOneFormAndTheHallEndsAMinorsDay) {
    Played played("ambrel");
    Game& game = played.game;
    played.signIn("phone_no");
    expectAges(played, "AMBREL_ADDICTION_STATUS",
               {{R"({"errno":0})", 2, false},
                {"torn", -1, false},
                {R"({"errno":5,"status":0})", 0, true},
                {R"({"errno":0,"status":1})", 2, false},
                {R"({"errno":0,"status":0})", 1, true}});
    game.hall().advance(90 * 60'000);
    Platform::doAddictionQuery();
    game.see("ANTI_ADDICTION_OVER_TIME_LIMIT");
    game.press("yes");
    game.press("phone_no");
    EXPECT_EQ(played.firm().calls.back(), "ExitSDKHandle []");

    EXPECT_EQ(played.reported("AMBREL_ADDICTION_STATUS", R"({"errno":5,"status":2})"), -1);
    EXPECT_FALSE(played.ended);
    game.press("yes");
    game.until([&] { return played.ended; }, "the end of the program");
}

TEST(Minors, NemmertOffersTheRegistrationOnceInThreeDays) {
    Played played("nemmert");
    const char *code = "NEMMERT_ANTI_STATUS",
               *unknown = R"({"error_code":"0","content":{"ret":[{"status":"0"}]}})";
    const auto offers = [&] { return played.tell(code, unknown).size(); };
    played.signIn();
    EXPECT_EQ(offers(), 1u);
    EXPECT_NEAR(std::stod(LocalData::loadString(LocalData::REALNAME_REG_POP_COUNT)) - rt().clock.wallMs(),
                259'200'000, 200);
    LocalData::saveString(LocalData::REALNAME_REG_POP_COUNT, "NaN");
    EXPECT_EQ(offers(), 0u);  // once a run
    expectAges(played, code,
               {{R"({"error_code":3})", 0, true},
                {R"({"error_code":0,"content":{"ret":[{"status":2}]}})", 2, false},
                {R"({"error_code":0,"content":{"ret":[]}})", 0, false},
                {R"({"error_code":0,"content":{"ret":[{"status":7}]}})", 7, false}});
    EXPECT_TRUE(played.tell("NEMMERT_REALNAME_STATUS", "").at(0).starts_with("NemmertAntiAddiction"));

    for (const size_t expected : {1, 0}) {
        played.game.restart();
        played.signIn();
        EXPECT_EQ(offers(), expected);
    }
}

TEST(Minors, SorvathAsksEveryQuarterOfAnHourAndHasItsOwnSignIn) {
    Played played("sorvath", [](phone::Firm& firm) { firm.deaf = {"sorvathUpdate"}; });
    Game& game = played.game;
    game.until([&] { return played.firm().calls.size() == 2; }, "the check for an update");
    EXPECT_EQ(played.tell("SORVATH_SDK_UPDATE", "true"), Calls{});
    EXPECT_EQ(played.tell("SORVATH_SDK_LOGIN", R"({"errno":7018})").at(0), "sorvathInit [false]");
    played.tell("SORVATH_SDK_LOGIN", R"({"errno":7004})");
    game.press("登陆");
    played.signIn();

    played.firm().calls.clear();
    game.skip(14 * 60'000);
    EXPECT_EQ(played.firm().calls.size(), 0u);
    game.skip(61'000);
    EXPECT_EQ(played.firm().calls.size(), 1u);
    game.settle();
    expectAges(
        played, "SORVATH_SDK_GET_PLAYER_EXTRA_INFO",
        {{"{}", -1, false},
         {R"({"errno":0,"data":{"IsAdult":true}})", 0, true},
         {R"({"errno":7006})", 2, true},
         {R"({"errno":0,"data":{"IsRealName":true,"IsAdult":true,"PlayerDuration":3600}})", 2, false}});
    EXPECT_EQ(game.heard<XMO_Anti_Addiction>().back()->online_time, 3600u);
}

// ---- The wall of offers

TEST(Offers, ShowOnlyWhereTheyAreAllowedAndThePhoneCanBearThem) {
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
