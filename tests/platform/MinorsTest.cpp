/*
 * Feeds the firms' answers about a player's age into a running game and checks which status is
 * reported and whether the player then counts as underage. The answers in a table run in order on
 * the same game, so the last row decides the state in which the test goes on. The tests also cover
 * the hall's time limit, the offer to register and sorvath's repeated query.
 */
#include <gtest/gtest.h>

#include "shell/LocalData.h"
#include "tests/platform/PlayedEdition.h"

namespace {

using namespace edition;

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
    // The last row must leave the player underage, since the time limit below depends on it.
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

    // With the same errno of 5, status 0 was reported as 0 above, but status 2 gives -1. The
    // program still runs here because the firm's exit dialog was declined.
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
    // Despite its name, the entry holds a time: the moment of the offer plus three days, 3 *
    // 86,400,000 ms.
    EXPECT_NEAR(std::stod(LocalData::loadString(LocalData::REALNAME_REG_POP_COUNT)) - rt().clock.wallMs(),
                259'200'000, 200);
    LocalData::saveString(LocalData::REALNAME_REG_POP_COUNT, "NaN");
    EXPECT_EQ(offers(), 0u);  // the registration is offered only once per run
    // The first and third rows both report 0, yet only the first makes the player underage, so the
    // two results need separate checks.
    expectAges(played, code,
               {{R"({"error_code":3})", 0, true},
                {R"({"error_code":0,"content":{"ret":[{"status":2}]}})", 2, false},
                {R"({"error_code":0,"content":{"ret":[]}})", 0, false},
                {R"({"error_code":0,"content":{"ret":[{"status":7}]}})", 7, false}});
    EXPECT_TRUE(played.tell("NEMMERT_REALNAME_STATUS", "").at(0).starts_with("NemmertAntiAddiction"));

    // The stored "NaN" does not hold back the first start. Its offer stores a new time three days
    // ahead, which silences the second.
    for (const size_t expected : {1, 0}) {
        played.game.restart();
        played.signIn();
        EXPECT_EQ(offers(), expected);
    }
}

TEST(Minors, SorvathAsksEveryQuarterOfAnHourAndHasItsOwnSignIn) {
    Played played("sorvath", [](phone::Firm& firm) { firm.deaf = {"sorvathUpdate"}; });
    Game& game = played.game;
    // The firm leaves sorvathUpdate unanswered, so the game stops after two calls and the test
    // gives the answers itself.
    game.until([&] { return played.firm().calls.size() == 2; }, "the check for an update");
    EXPECT_EQ(played.tell("SORVATH_SDK_UPDATE", "true"), Calls{});
    EXPECT_EQ(played.tell("SORVATH_SDK_LOGIN", R"({"errno":7018})").at(0), "sorvathInit [false]");
    played.tell("SORVATH_SDK_LOGIN", R"({"errno":7004})");
    game.press("登陆");
    played.signIn();

    played.firm().calls.clear();
    game.skip(14 * 60'000);
    EXPECT_EQ(played.firm().calls.size(), 0u);
    // Together with the 14 minutes this makes 901 s, just past the quarter of an hour.
    game.skip(61'000);
    EXPECT_EQ(played.firm().calls.size(), 1u);
    game.settle();
    expectAges(
        played, "SORVATH_SDK_GET_PLAYER_EXTRA_INFO",
        {{"{}", -1, false},
         {R"({"errno":0,"data":{"IsAdult":true}})", 0, true},
         {R"({"errno":7006})", 2, true},
         {R"({"errno":0,"data":{"IsRealName":true,"IsAdult":true,"PlayerDuration":3600}})", 2, false}});
    // This is the PlayerDuration of the last row above, so that row must stay last.
    EXPECT_EQ(game.requestsOf<XMO_Anti_Addiction>().back()->online_time, 3600u);
}

}  // namespace
