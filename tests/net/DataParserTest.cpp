#include "net/DataParser.h"

#include <gtest/gtest.h>

#include "net/JSONEncoder.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "runtime/base/Error.h"
#include "tests/TestRuntime.h"
#include "tests/net/Frame.h"

namespace {

uint32_t idOf(std::string_view name) { return DataType::classTypeByName(name).value(); }

struct DataParserTest : testing::Test {
    template <class T>
    Ref<T> read(std::string_view json) {
        return std::dynamic_pointer_cast<T>(parser.getObject(jsonFrame(idOf(T::describe().name), json)));
    }
    DataParser parser{false};
};

TEST(JSONEncoder, WritesListsInColumns) {
    XMO_Client_UI_Events events;
    events.role_id = 12;
    for (const auto& [second, log] : {std::pair(3u, "tap"), std::pair(8u, "a\t/\x01\"é")}) {
        events.list.push_back(make<XMO_Client_UI_Events_list_events>());
        events.list.back()->event_time_sec = second;
        events.list.back()->event_log = log;
    }
    JSONEncoder encoder;
    EXPECT_EQ(encoder.getString(events, nullptr),
              R"({"role_id":12,"list":{"event_time_sec":[3,8],"event_log":["tap","a\t/\u0001\"é"]}})");
    EXPECT_EQ(encoder.getString(XMO_Client_UI_Events(), nullptr), R"({"role_id":0,"list":{}})");
    EXPECT_EQ(encoder.getString(XMO_Dot_Log_Battle_Start(), nullptr), "{}");

    XMO_Trade_Merchandise_List_merchandise_merchandise_info goods;
    goods.price = std::numeric_limits<double>::quiet_NaN();
    XMO_Trade_Merchandise_List list;
    list.merchandise.push_back(make<XMO_Trade_Merchandise_List_merchandise_merchandise_info>(goods));
    EXPECT_NE(encoder.getString(list, nullptr).find(R"("price":[null])"), std::string::npos);
}

TEST_F(DataParserTest, TurnsValuesIntoWhatTheFieldHolds) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"fund_current":18446744073709551615})", "fund_current: 18446744073709551615"},
        {R"({"fund_current":9007199254740993})", "fund_current: 9007199254740993"},
        {R"({"fund_current":"12"})", "fund_current: 12"},
        {R"({"fund_current":"9007199254740993"})", "fund_current: 9007199254740993"},
        {R"({"fund_current":-1})", "fund_current: 0"},
        {R"({"money_current":4294967299})", "money_current: 3"},
        {R"({"money_current":-1.5})", "money_current: 4294967295"},
        {R"({"money_current":"0x10"})", "money_current: 16"},
        {R"({"money_current":"many"})", "money_current: 0"},
        {R"({"has_double_pay":4294967295})", "has_double_pay: -1"},
        {R"({"nickname":1e21})", R"(nickname: "1e+21")"},
        {"{\"nickname\":\"Zo\xC3\"}", "nickname: \"Zo\uFFFD\""},  // cut within a character
        {R"({"nickname":"a\ud83d \ude00\ud83d\ude00\\ud83d"})", "nickname: \"a\uFFFD \uFFFD\U0001F600\\"},
        {R"({"nickname":100000000000000000000,"nationality":"\"100000000000000000000"})",
         R"(nickname: "100000000000000000000")"},
        {R"({"nickname":-1e999,"money_current":-9223372036854775809})", R"(nickname: "-1.797693134862315)"},
        {R"({"nickname":null,"nationality":true,"unknown":{"a":[1]},"total_number":[1]})",
         "total_number: 0"}};
    for (const auto& [json, expected] : cases) {
        const auto message = read<XMO_Trade_Merchandise_Buy_Succeed_200>(json);
        EXPECT_NE(show(*message).find(expected), std::string::npos) << json << "\n" << show(*message);
    }
}

TEST_F(DataParserTest, ReadsListsAsColumnsAndAsRecords) {
    const char* cases[] = {
        R"({"armies":{"army_id":[1,2],"new_army_icon":[{"shape":[3]},{"shape":[4,5]}]}})",
        R"({"armies":[{"army_id":1,"new_army_icon":[{"shape":3}]},
                      {"army_id":2,"new_army_icon":{"shape":[4,5]}}]})",
        // The columns have different lengths. The first one determines the number of elements, and missing
        // values are 0 or empty.
        R"({"armies":{"army_id":[1,2],"army_level":[],"new_army_icon":[{"shape":[3]},{"shape":[4,5]},{}]}})"};
    for (const char* json : cases) {
        const auto list = read<XMO_Army_List>(json);
        ASSERT_EQ(list->armies.size(), 2u) << json;
        EXPECT_EQ(list->armies[1]->army_id, 2u);
        ASSERT_EQ(list->armies[1]->new_army_icon.size(), 2u) << json;
        EXPECT_EQ(list->armies[0]->new_army_icon[0]->shape, 3u);
        EXPECT_EQ(list->armies[1]->new_army_icon[1]->shape, 5u);
    }
    EXPECT_TRUE(read<XMO_Army_List>(R"({"armies":{}})")->armies.empty());
    EXPECT_TRUE(read<XMO_Army_List>(R"({"armies":[]})")->armies.empty());
}

TEST(DataParser, TakesAPlainNameOnlyInsideColumns) {
    const uint32_t id = idOf("XMO_Client_UI_Events");
    const std::string list(DataType::classMemberToAlias(id)->at("list"));
    DataParser parser;
    const auto message = std::dynamic_pointer_cast<XMO_Client_UI_Events>(
        parser.getObject(jsonFrame(id, R"({"role_id":7,")" + list + R"(":{"event_time_sec":[3]}})")));
    EXPECT_EQ(message->role_id, 0u);
    ASSERT_EQ(message->list.size(), 1u);
    EXPECT_EQ(message->list[0]->event_time_sec, 3u);
}

TEST(DataParser, GoesOnAfterUnknownAndDamagedFrames) {
    TestRuntime runtime;
    DataParser parser;
    EXPECT_EQ(parser.getObject(jsonFrame(8000, "{}")), nullptr);
    const Bytes good = jsonFrame(idOf("XMO_Dot_Log_Battle_Start"), "{}");
    Bytes cut = good;
    cut.pop_back();
    const Bytes damaged[] = {{},
                             {3, 0, 1},
                             cut,
                             jsonFrame(idOf("XMO_PingList"), "{\"a\":"),
                             frame(0x8000 | idOf("XMO_PingList"), std::string("\x09\x00{}", 4)),
                             frame(0xE000 | idOf("XMO_Ping"), "abc")};
    for (const Bytes& bytes : damaged) EXPECT_THROW(parser.getObject(bytes), Error);
    EXPECT_TRUE(parser.getObject(good));
}

TEST(DataParser, SkipsTheFourBytesThatTheGatewayAdds) {
    DataParser parser(false);
    const std::string payload("\0\0\0\0\x0d\x00{\"ping_id\":7}", 19);
    EXPECT_EQ(show(*std::dynamic_pointer_cast<XMO_Pong>(
                  parser.getObject(frame(0x2000 | idOf("XMO_Pong"), payload)))),
              "XMO_Pong {ping_id: 7}");
}

}  // namespace
