#include <gtest/gtest.h>

#include <cmath>

#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "analytics/Log.h"
#include "game/player/GameManager.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/ServiceKeys.h"
#include "tests/fixture/RecordingPhone.h"

namespace {

TEST(AnalyticsTools, WriteTimeMarks) {
    const struct {
        double seconds;
        const char *format, *text;
    } cases[] = {{0, "default", "0s"},  {0, "m", "0"},      {NAN, "default", "0s"},
                 {90.9, "s", "90"},     {3599, "h", "0"},   {3600, "default", "1h 0m 0s"},
                 {93'784, "m", "1563"}, {93'784, "d", "1"}, {93'784, "default", "1d 2h 3m 4s"}};
    for (const auto& [seconds, format, text] : cases)
        EXPECT_EQ(AnalyticsTools::getTimeMarkBySeconds(seconds, format), text);
}

TEST(AnalyticsTools, RememberTheLastTankEventAndTheDay) {
    TestRuntime runtime;
    EXPECT_EQ(AnalyticsTools::refreshLastTankEventTime(), 0u);
    EXPECT_TRUE(AnalyticsTools::needLogDayChallenge());
    EXPECT_FALSE(AnalyticsTools::needLogDayChallenge());
    runtime.clock.advance(86'400'700);
    EXPECT_EQ(AnalyticsTools::refreshLastTankEventTime(), 86'400u);
    EXPECT_TRUE(AnalyticsTools::needLogDayChallenge());
}

TEST(Log, SendsWhatWaitedAndFollowsAVisitToTheStore) {
    Game game;
    game.wait(16'000);
    ASSERT_EQ(game.heard<XMO_Activation>().size(), 1u);
    EXPECT_EQ(game.heard<XMO_Activation>()[0]->first_activation, 1u);

    Log::dispatchLoadingTimeEvent();
    Log::dispatchLoadingTimeEvent();
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_SALE_BUTTON);
    game.wait(3500);
    Log::dispatchLeaveShowPackageEvent();
    Log::dispatchShowPackageEvent();
    Log::dispatchLeaveShowPackageEvent();
    Log::dispatchIAPEvent("gems", "USD", 19.99);
    game.settle();
    EXPECT_EQ(game.heard<XMO_Loading_Info>().size(), 1u);
    const auto closed = game.heard<XMO_Click_Close_Info>();
    ASSERT_EQ(closed.size(), 1u);
    EXPECT_EQ(closed[0]->id, game.heard<XMO_Click_Store>().at(0)->id);
    EXPECT_EQ(closed[0]->retention_time, 3u);
    EXPECT_EQ(game.heard<XMO_Pay_Price_Info>().at(0)->amount, 1999u);
}

TEST(Trackers, HearOfABattleUnderTheEditionsKey) {
    RecordingPhone phone;
    const auto keys = [](TestRuntime& device) {
        const std::string_view text = R"({"flurry.default": "OTHER", "flurry.android": "MARKED"})";
        device.files.app[ServiceKeys::FILE_NAME].assign(text.begin(), text.end());
    };
    Game game(phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_VIZ), {.equip = keys}));
    EXPECT_EQ(phone.events->key, "MARKED");

    phone.events->lines.clear();
    phone.purchases->lines.clear();
    XMO_GameResult_200 result;
    result.role_battle_id = 5;
    result.total_battle_count = 2000;
    result.killed = 3;
    result.fund = 100;
    result.pick_fund = 30;
    hub().gameResult(make<XMO_GameResult_200>(result));
    const auto& events = phone.events->lines;
    ASSERT_EQ(events.size(), 5u);
    EXPECT_EQ(events[0], "2000_matches_played null");
    EXPECT_EQ(
        events[1],
        R"(Game_Debrief {"Current_rank":12,"Battle_Type":0,"Kills":3,"Deaths":0,"Hits_taken":0,"Map_name":null})");
    EXPECT_EQ(events[4], R"(Cash_earned {"Cash_earned":70,"Item_ID_breakdown":"End of game reward"})");
    EXPECT_TRUE(phone.purchases->lines.at(1).starts_with(
        R"x(Player Rank Up {"Play Battlle (Battle Number)":1500})x"));
}

TEST(Trackers, StaySilentInAnEditionWithoutThem) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, "com.yarrowingames.brakmoor"));
    FlurryImp::logQuitBattle();
    FuseboxxImp::logInAppPurchase("0.99", "USD", "gems", "receipt", "1");
    EXPECT_TRUE(phone.events->lines.empty());
    EXPECT_TRUE(phone.purchases->lines.empty());
}

}  // namespace
