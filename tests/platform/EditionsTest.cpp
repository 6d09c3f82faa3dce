/*
 * Plays a whole session of each store edition against a simulated firm and compares the recorded
 * calls to that firm with a written script. Each row of Scripts drives one run of EveryEdition:
 * start, sign-in, a purchase of 100 diamonds, exit. Values known only at run time stand in the
 * rows as placeholders, which filled replaces from the role as it was before the purchase.
 * GlobalEdition has no script: it pays on the phone's sheet and checks that a payment the hall
 * left unanswered is credited once over two restarts. Both tests search the captured standard
 * error for secrets.
 */
#include <gtest/gtest.h>

#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/player/ServerNews.h"
#include "net/Feature.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Strings.h"
#include "tests/platform/PlayedEdition.h"

namespace {

using namespace edition;

// What one edition is expected to do. The calls are compared as a whole list, so an additional,
// missing or swapped call fails just as a wrong argument does.
struct Script {
    const char* bundle;
    // Must equal the account_type of the login, and also goes into the type field of the info
    // placeholder. The numbers have gaps, so this is not an index into Scripts.
    uint32_t id;
    std::string accountInfo;
    Calls calls;
};
// GoogleTest finds this function by argument-dependent lookup and prints the edition's name for a
// parameter. Without it, the output would show the raw bytes of the struct.
void PrintTo(const Script& script, std::ostream* out) { *out << script.bundle; }

const std::string UsualAccount = R"({"open_id":"<open>","session_id":"<session>"})";
// Shared by farrowby and wendrel, whose rows differ only in bundle and id. This and UsualAccount
// must stay above Scripts, which copies them while globals are initialized in the order of their
// definition.
const Calls Farrowby{R"(FarrowbyInit ["KEY-app_key"])", "FarrowbyLogIn []",
                     R"(FarrowbyPay ["0",6,"100 DIAMONDS","<role>|100201|1"])", "ExitSDKHandle []"};

// Neighbouring literals without a comma between them form one call split over several lines, as in
// NemmertPay. A comma added there would turn it into two expected calls.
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
      R"(AmbrelOwnedPay ["<pay>/ambrel/owned_callback","<open>"])",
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
      R"(sorvathBeginGame ["<open>"])", R"(sorvathOwnedPay ["<pay>/sorvath/owned_callback",<role>])",
      R"(sorvathGetPlayerExtraInfo ["<open>"])",
      R"(sorvathPay ["<code>",<role>,"<pay>/sorvath/pay_callback"])", "sorvathFloatView [0]",
      R"(sorvathEndGame ["<open>"])",  // then the payment screen closes, and the game comes back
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

// Replaces placeholders like <role> by values that are known only when the game runs.
std::string filled(std::string text, const XMO_Attribute_Info_200& role, uint32_t edition) {
    using std::to_string;
    const Corps& legion = corps();
    // Counts from zero, so the first entry of access_vector is sent as "1" below. The result is
    // used only if the role has a legion.
    const auto place =
        std::ranges::find(Corps::access_vector, legion.ownAccess()) - Corps::access_vector.begin();
    // The order matters: the info value brings in the role and code placeholders, and the standing
    // value brings in the legion one, so both must come before the entries that resolve these. The
    // info value is JSON inside a JSON string, hence its backslashes. The standing value makes
    // five arguments: VIP level, legion id, legion name, rank and duty. Without a legion, the last
    // three are U+FFFD, 0 and U+FFFD.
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
        {"<open>", "alder-" + Feature::getMacAddress()},
        {"<session>", phone::Firm::Session}};
    for (const auto& [name, value] : values) text = replaceAll(text, name, value);
    return text;
}

class EveryEdition : public testing::TestWithParam<Script> {};

TEST_P(EveryEdition, SignsInPaysAndLeavesWithoutLosingASecret) {
    const Script& script = GetParam();
    // Capturing begins before Played is built, so that output from the start of the game is
    // searched too.
    testing::internal::CaptureStderr();
    Played played(script.bundle);
    Game& game = played.game;
    game.hall().onConfigure.add(
        [](Json& settings) { settings.set("android_cn_callback_url", "told.example"); });
    // The 777 comes back as the last argument of KestivSubmitExtendData, which shows that the
    // hall's answer reached the firm.
    game.hall().on<XMO_Pay_Get_Born_Sec_Request>([](hall::Role& role, const auto&) {
        XMO_Pay_Get_Born_Sec_Response reply;
        reply.born_sec = 777;
        role.send(reply);
    });
    played.signIn();
    // A copy, not a reference, because the purchase changes the profile. Both the expected
    // diamonds and the placeholders need the values from before it.
    const XMO_Attribute_Info_200 before = game.role().profile;
    const auto login = game.requestsOf<XMO_Login>().at(0);
    EXPECT_EQ(login->account_type, script.id);
    EXPECT_EQ(login->account_info, filled(script.accountInfo, before, script.id));

    played.buy();
    game.see("phone_yes");
    // While the firm's dialog is still open, only nemmert and corvana, with ids 1 and 2, count as
    // paying. Once the diamonds have arrived, no edition does.
    EXPECT_EQ(Platform::gamePaying(), script.id <= 2);
    game.press("phone_yes");
    game.until([&] { return me().diamonds() == before.money + 100; }, "the diamonds");
    EXPECT_FALSE(Platform::gamePaying());
    game.settle();

    ServerNews::OutGame();
    // The script of sorvath, id 13, has no exit call to the firm, so the player confirms in the
    // game's own dialog. The others confirm in the firm's.
    game.press(script.id == 13 ? "yes" : "phone_yes");
    game.until([&] { return played.ended; }, "the end of the program");
    Calls expected = script.calls;
    for (std::string& call : expected) call = filled(call, before, script.id);
    EXPECT_EQ(played.firm().calls, expected);
    played.expectNoSecret(testing::internal::GetCapturedStderr());
}

// GoogleTest numbers the runs by position in Scripts, not by id: nemmert, with id 1, is run 0. A
// row inserted in the middle renames the runs after it.
INSTANTIATE_TEST_SUITE_P(Store, EveryEdition, testing::ValuesIn(Scripts));

TEST(GlobalEdition, PaysOnThePhonesSheetOnceAndLosesNoSecret) {
    testing::internal::CaptureStderr();
    Played played{std::string(GameCenterIOS::BUNDLE_ROW)};
    Game& game = played.game;
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Login>().at(0)->account_info, "");
    const uint32_t before = me().diamonds();
    game.press("store_button");
    game.press("tab_button_03");
    // The first round declines the sheet and the second accepts it. The single payment counted
    // below thus proves that declining charges nothing.
    for (const char* answer : {"phone_no", "phone_yes"}) {
        game.waitUntilGone("mark");
        game.press("merchandise_button_01/buy_button");
        game.press(answer);
    }
    game.until([&] { return played.phone.store.payments == 1 && played.phone.store.unfinished.empty(); });
    game.settle();
    EXPECT_EQ(me().diamonds(), before + 100);
    // The tracker needs "0.99 USD", not "$0.99".
    EXPECT_EQ(std::ranges::count(played.phone.purchases->lines, Maker + "3.201 0.99 USD"), 1);

    // With the hall silent about the proof of payment, the second purchase is paid for but not
    // credited before the restarts.
    game.hall().fault<XMO_Trade_Merchandise_Paied>(hall::Hall::Fault::Silent);
    game.press("merchandise_button_01/buy_button");
    game.press("phone_yes");
    game.wait(500);
    // Reading the output also ends the capture, so the restarts below are not searched.
    played.expectNoSecret(testing::internal::GetCapturedStderr());
    game.setup.toLobby = true;
    for (int start = 0; start < 2; ++start) {  // the payment is still stored, but counts only once
        game.restart();
        // Both starts expect the same sum, 100 from each of the two purchases. From 500 diamonds
        // that is 700 after either start; crediting the stored payment again would give 800.
        EXPECT_EQ(me().diamonds(), before + 200);
    }
}

}  // namespace
