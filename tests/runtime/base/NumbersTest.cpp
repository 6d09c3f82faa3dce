/*
 * Checks the number, amount and JSON types at their edges: how doubles are written and read, how
 * they wrap into 32 bits, and where whole numbers must stay exact or fail.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "runtime/base/Amount.h"
#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"

namespace {

TEST(Numbers, AreWrittenAsTheServersWriteThem) {
    // The texts match those of JavaScript: 1e20 is written in full, 1e21 with an exponent, and
    // minus zero loses its sign.
    const std::pair<double, const char*> cases[] = {{0, "0"},
                                                    {-0.0, "0"},
                                                    {5, "5"},
                                                    {-12.5, "-12.5"},
                                                    {0.1, "0.1"},
                                                    {1e20, "100000000000000000000"},
                                                    {1e21, "1e+21"},
                                                    {1.5e-7, "1.5e-7"},
                                                    {0.000001, "0.000001"},
                                                    {123456789.125, "123456789.125"},
                                                    {4294967295.0, "4294967295"},
                                                    {std::nan(""), "NaN"},
                                                    {-INFINITY, "-Infinity"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(numberText(value), text);
}

TEST(Numbers, AreReadFromTexts) {
    // An empty text counts as 0 and spaces at the ends are ignored. Values beyond the range of a
    // double become infinity or 0.
    const std::pair<const char*, double> cases[] = {{"", 0},      {" 12 ", 12},        {"-0.5e2", -50},
                                                    {"0x1F", 31}, {"+3", 3},           {".5", 0.5},
                                                    {"5.", 5},    {"1e400", INFINITY}, {"-1e-400", 0}};
    for (const auto& [text, value] : cases) EXPECT_EQ(toNumber(text), value) << text;
    EXPECT_EQ(toNumber("0." + std::string(400, '0') + "1"), 0);
    // The whole text has to be a number, so a valid start as in "12px" isn't enough.
    for (const char* text : {"12px", "inf", "--1", "0x", "0xg", "1 2"})
        EXPECT_TRUE(std::isnan(toNumber(text))) << text;
}

TEST(Numbers, WrapIntoThirtyTwoBits) {
    // The fraction is dropped before wrapping: 2^32 + 7.9 leaves 7, and -1.5 becomes -1, which is
    // 4294967295 unsigned.
    EXPECT_EQ(toU32(4294967296.0 + 7.9), 7u);
    EXPECT_EQ(toU32(-1.5), 4294967295u);
    EXPECT_EQ(toI32(4294967295.0), -1);
    EXPECT_EQ(toU32(std::nan("")), 0u);
}

TEST(Amount, FailsRatherThanWraps) {
    const Amount largest = std::numeric_limits<uint64_t>::max();
    EXPECT_EQ(Amount::decimal("18446744073709551615"), largest);
    // One more than the largest value gives no amount, rather than wrapping to 0.
    EXPECT_EQ(Amount::decimal("18446744073709551616"), std::nullopt);
    EXPECT_EQ(Amount::hex("0xff"), Amount(255));
    EXPECT_EQ((Amount(7) - 3).text(), "4");
    EXPECT_THROW(largest + 1, Error);
    EXPECT_THROW(Amount(1) - 2, Error);
    // Unlike the sums above, a double that is too large ends at the largest amount and doesn't
    // throw.
    EXPECT_EQ(Amount::fromDouble(1e30), largest);
}

TEST(Json, KeepsMembersInOrderAndWholeNumbersExact) {
    // The fund is 2^64 - 1, which a double can't hold: it would become 18446744073709551616. The
    // members are out of alphabetical order, so sorting them would show.
    const std::string text =
        R"({"z":[1,-2,0.5],"a":{"fund":18446744073709551615,"none":null,"yes":true},"text":"a\tb\u0001/é\""})";
    const auto json = Json::parse(text);
    ASSERT_TRUE(json);
    EXPECT_EQ(json->write(), text);
    EXPECT_EQ((*json)["z"][1].number(), -2);
    // A missing member reads as null, and so does anything looked up inside it, so a chain needs
    // no checks in between.
    EXPECT_TRUE((*json)["missing"][3]["deeper"].isNull());
}

TEST(Json, RefusesWhatIsDamagedOrNestedTooDeep) {
    // The last text is well formed, so only its depth of 80 can be the reason for the refusal. A
    // depth of 50 passes below.
    for (const std::string& text : {std::string("{\"a\":"), std::string(""), std::string("[1,]"),
                                    std::string(80, '[') + std::string(80, ']')}) {
        EXPECT_FALSE(Json::parse(text)) << text;
    }
    EXPECT_TRUE(Json::parse(std::string(50, '[') + std::string(50, ']')));
}

}  // namespace
