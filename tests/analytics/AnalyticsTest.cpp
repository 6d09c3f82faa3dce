/*
 * Checks what the client reports about the player: records sent to the hall, and event lines
 * passed to the trackers on the phone. Most tests start a Game, press signs by name or call Log
 * and Trackers directly, let the game settle, and then compare what arrived. Records for the hall
 * are read from the game's list of requests, while the recording phone keeps tracker lines in
 * separate logs for events and purchases. These lists grow until someone empties them, so a test
 * that looks at one step has to clear them before that step.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "analytics/AnalyticsTools.h"
#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "game/player/BattleResults.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "shell/ServiceKeys.h"
#include "tests/fixture/DeskPhone.h"
#include "tests/fixture/Hangar.h"
#include "tests/fixture/RecordingPhone.h"

namespace {

// The walk through the lobby recognises this entry by its address, not by its text. A row that
// means the back key must therefore use this constant and not a string with the same words.
const char* const Back = "the back key";

// Returns the names of a tracker's events, without their values.
std::string names(const phone::InvocationLog& log) {
    // A line such as "Cash_earned {...}" is cut before " {" and becomes "Cash_earned; ". Without "
    // {" find returns npos, so substr keeps the whole line, as with "2000_matches_played null".
    std::string all;
    for (const std::string& line : log.lines) all += line.substr(0, line.find(" {")) + "; ";
    return all;
}

TEST(AnalyticsTools, WriteTimeMarks) {
    // The formats "s", "m", "h" and "d" give the whole time in one unit, rounded down: 93,784 s is
    // 1563 full minutes, and 3599 s is 0 hours. The default format splits the same number into
    // 86,400 + 7200 + 180 + 4, which is 1d 2h 3m 4s, and drops leading units that are zero. NaN
    // counts as zero.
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
    // Asking changes the answer: the first call of a day returns true and uses that day up, so the
    // second returns false.
    EXPECT_TRUE(AnalyticsTools::needLogDayChallenge());
    EXPECT_FALSE(AnalyticsTools::needLogDayChallenge());
    // One day and 700 ms later, the time is reported in full seconds, so the 700 ms vanish and
    // 86,400 remains. The new day also makes the challenge due again.
    runtime.clock.advance(86'400'700);
    EXPECT_EQ(AnalyticsTools::refreshLastTankEventTime(), 86'400u);
    EXPECT_TRUE(AnalyticsTools::needLogDayChallenge());
}

TEST(Log, SendsStoredRecordsAndTheLengthOfAVisitToTheStore) {
    Game game;
    game.wait(16'000);
    ASSERT_EQ(game.requestsOf<XMO_Activation>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Activation>()[0]->first_activation, 1u);

    // The loading time is reported twice on purpose; the hall must receive one record.
    Log::dispatchLoadingTimeEvent();
    Log::dispatchLoadingTimeEvent();
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_SALE_BUTTON);
    // The visit lasts 3500 ms and is reported as 3 full seconds. The wait has to stand between
    // entering and leaving, because it is the length being measured.
    game.wait(3500);
    Log::dispatchLeaveShowPackageEvent();
    // Opening and leaving the package view again after the visit has been closed must not produce
    // a second closing record.
    Log::dispatchShowPackageEvent();
    Log::dispatchLeaveShowPackageEvent();
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Loading_Info>().size(), 1u);
    const auto closed = game.requestsOf<XMO_Click_Close_Info>();
    ASSERT_EQ(closed.size(), 1u);
    // The closing record carries the id of the entry record, which is how the two are matched.
    EXPECT_EQ(closed[0]->id, game.requestsOf<XMO_Click_Store>().at(0)->id);
    EXPECT_EQ(closed[0]->retention_time, 3u);
}

TEST(Log, TellsWhatAPaymentHasCost) {
    // The amount is expected in hundredths of the price. In double arithmetic 19.99 * 100 lies
    // slightly below 1999, so cutting off the fraction would give 1998; the conversion has to
    // round.
    for (const auto& [price, amount] : {std::pair{19.99, 1999u}, {1299.99, 129'999u}}) {
        // The phone is declared before the game so that it outlives the game that uses it.
        DeskPhone phone;
        phone.store.priceOfAll = price;
        Game game(phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_ROW)));
        for (const char* sign :
             {"store_button", "tab_button_03", "merchandise_button_01/buy_button", "phone_yes"})
            game.press(sign);
        game.settle();
        const auto paid = game.requestsOf<XMO_Pay_Price_Info>();
        ASSERT_EQ(paid.size(), 1u);
        EXPECT_EQ(paid[0]->product_id, game.requestsOf<XMO_Click_Goods>().at(0)->product_id);
        EXPECT_EQ(paid[0]->price_unit, "USD");
        EXPECT_EQ(paid[0]->amount, amount);
        EXPECT_EQ(names(*phone.origins), "purchase; ");
    }
}

// Returns the clicks that the client has reported to the hall since the last call.
std::string clicks(Game& game) {
    // Settling first lets reports that the last press has triggered reach the list before it is
    // emptied.
    game.settle();
    std::string told;
    // Taking the list out and leaving an empty one is what limits the result to the requests since
    // the last call. The loop keeps the list that was taken alive until it ends.
    for (const auto& request : std::exchange(game.requests, {})) {
        const XMO_Interface* record = request.get();
        // Requests of other types match none of the casts and add nothing, so ordinary traffic
        // does not disturb the comparison.
        if (const auto* click = dynamic_cast<const XMO_Client_Click*>(record)) {
            // For a home_ad, the field `currency` contains a web address, which is left out.
            const bool detailed = !click->currency.empty() && click->category != "home_ad";
            // The category "subhome_battle_info" with the currency "1" becomes
            // "subhome_battle_info:1 ", and a click without a currency is just its category.
            told += click->category + (detailed ? ":" + click->currency : "") + " ";
        }
        if (const auto* entry = dynamic_cast<const XMO_Click_Store*>(record))
            told += "enter:" + std::to_string(entry->store) + " ";
        if (const auto* tab = dynamic_cast<const XMO_Click_Tag_Page*>(record))
            told += "tab:" + std::to_string(tab->tag) + " ";
        if (dynamic_cast<const XMO_Click_Goods*>(record)) told += "goods ";
        if (dynamic_cast<const XMO_Click_Store_Back*>(record)) told += "leave ";
    }
    return told;
}

TEST(Log, CountsClicksAllOverTheLobby) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_ROW)));
    // All rows share one game, and each starts on the screen where the previous one ended, so
    // their order matters. For instance, "store_button" pressed in the lobby gives "home_store
    // enter:1 ", but pressed again inside the store it gives only "enter:1 ".
    const struct {
        std::vector<const char*> signs;
        const char *toTheHall, *toTheTracker = "";
    } walk[] = {
        {{"week_button", "top/back_button"}, "", "UI_Click_MainMenuTournaments; "},
        {{"showroom_button", "top/back_button"}, "", "UI_Click_MainMenuShowroom; "},
        {{"top_user_button", "top/back_button"}, "", "UI_Click_MainMenuStats; "},
        {{"GCT2_TITLE", "about_button", "ranking_button", "back_button"},
         "home_battle:champions_tournament subhome_battle_info:1 "},
        {{"tank_season_entrance/LANDWAR_BATTLE_INFO_TYPE", "button_rank", Back},
         "home_battle:armyland subhome_battle_info:2 "},
        {{"billboard/go_button", Back}, "home_ad ", "UI_Click_Activity; "},
        {{"exclamation_button", "chat_warning/ok_button", "friend_button"},
         "",
         "UI_Click_FacebookTournaments; "},
        {{Back, "store_button"}, "home_store enter:1 "},
        {{"store_button"}, "enter:1 "},
        {{"tab_button_02"}, "tab:2 "},
        {{"tab_button_01", "jump_buy"}, "subhome_merchandise:voucher tab:1 voucher_pay "},
        {{"voucher_item_2/buy_button", "yes", Back}, "subhome_pay:voucher "},
        {{"tab_button_04", "merchandise_button_01/buy_button", "yes"},
         "subhome_merchandise:fund tab:4 goods subhome_pay:fund "},
        {{"tab_button_05", "tab_button_06", "tab_button_07", "top/back_button"},
         "subhome_merchandise:elitescore tab:5 subhome_merchandise:eliteactive tab:6 "
         "subhome_merchandise:exchange tab:7 leave "},
        {{"fund_button", "top/back_button"}, "home_store enter:2 leave "},
        {{"energybutton", Back}, "fuel "},
        {{"next_button", "task_button", Back}, "home_start ", "UI_Click_DailyChallenges; "},
        {{"battle_button", "tank"}, "subhome_battle battle_item:1 "},
        {{"button_Facade", "button_parts", "button_Tank"}, "prepare_item:2 prepare_item:3 prepare_item:1 "}};
    for (const auto& [signs, toTheHall, toTheTracker] : walk) {
        // Only the tracker's lines need clearing here, since clicks() empties the list of requests
        // itself.
        phone.events->lines.clear();
        for (const char* sign : signs) {
            sign == Back ? game.hold(Key::Back) : game.press(sign);
            game.settle();
        }
        EXPECT_EQ(clicks(game), toTheHall) << signs.front();
        EXPECT_EQ(names(*phone.events), toTheTracker) << signs.front();
    }
}

TEST(Trackers, HearOfWhatIsBoughtForDiamondsAndFund) {
    // The game starts with an energy of 2, so that there is something to refill.
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_ROW),
                          {.prepare = [](Game& game) { game.role().profile.energy = 2; }}));
    // Runs one purchase and returns the names of its events, a bar, and the names of its purchase
    // lines. Both logs are cleared first, so whatever happened on the way to the purchase does not
    // count.
    const auto after = [&](const std::function<void()>& purchase) {
        phone.events->lines.clear();
        phone.purchases->lines.clear();
        purchase();
        game.settle();
        return names(*phone.events) + "| " + names(*phone.purchases);
    };
    const std::string tank = "Tank_" + AnalyticsTools::defaultTankName() + "; ";
    EXPECT_EQ(after([&] { game.press("energybutton"), game.press("yes"); }),
              "FullCharge; Gems_spent; | Refill Lives; ");
    EXPECT_EQ(after([&] { hangar::startTurret(game); }),
              tank + "Cash_spent; | Buy Upgrade Component (Cash); Purchase Tank Component; ");

    // This step stays outside after(), so its own events are cleared before the delivery is
    // measured.
    hangar::askLegion(game);
    EXPECT_EQ(after([&] { game.press("buy_button"), game.press("speed_up/buy_button"); }),
              "Deliver_Now; Gems_spent; Upgrade_delivered; | Deliver Upgrade Component (Diamond); "
              "Deliver Tank Component; ");
    // The first event is Deliver_Now, which must report the time that was still left when the
    // player paid, and not zero.
    EXPECT_EQ(phone.events->lines.at(0).find(R"("Remaining_Time":"0")"), std::string::npos);

    game.restart();
    hangar::enterExterior(game);
    hangar::choose(game, "pattern_button_03");
    EXPECT_EQ(after([&] { game.press("buy_button"), game.press("yes"); }),
              tank + "Pattern; Gems_spent; | Buy Pattern (Diamond); ");

    game.restart();
    hangar::enterGarage(game);  // the garage opens with the tank that is on offer
    // The names contain the tank that happens to be on offer, so only their fixed parts are looked
    // for.
    const std::string told = after([&] { game.press("buy_button"); });
    for (const char* part : {"_purchase; ", "_Sales_Promotion_Succeed; ", "| Buy Tank ("})
        EXPECT_NE(told.find(part), told.npos) << told;
}

TEST(Trackers, HearOfABattleUnderTheEditionsKey) {
    RecordingPhone phone;
    // Both a default key and an Android key are put into the device's files before the game
    // starts. On this Android phone the more specific one must win.
    const auto keys = [](TestRuntime& device) {
        const std::string_view text = R"({"flurry.default": "OTHER", "flurry.android": "MARKED"})";
        device.files.app[ServiceKeys::FILE_NAME].assign(text.begin(), text.end());
    };
    Game game(
        phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_VIZ), {.setUpDevice = keys}));
    EXPECT_EQ(phone.events->key, "MARKED");

    phone.events->lines.clear();
    phone.purchases->lines.clear();
    XMO_GameResult_200 result;
    result.role_battle_id = 5;
    result.total_battle_count = 2000;
    result.killed = 3;
    result.fund = 100;
    result.pick_fund = 30;
    // The result is handed straight to the client's handler, without a battle or a message from
    // the hall.
    battleResults().gameResult(make<XMO_GameResult_200>(result));
    const auto& events = phone.events->lines;
    // Stops the test here if the count is wrong, because the lines below use fixed positions.
    ASSERT_EQ(events.size(), 5u);
    EXPECT_EQ(events[0], "2000_matches_played null");
    EXPECT_EQ(
        events[1],
        R"(Game_Debrief {"Current_rank":12,"Battle_Type":0,"Kills":3,"Deaths":0,"Hits_taken":0,"Map_name":null})");
    // Picked-up fund is not counted as a reward for the battle: 100 - 30 = 70.
    EXPECT_EQ(events[4], R"(Cash_earned {"Cash_earned":70,"Item_ID_breakdown":"End of game reward"})");
    // The text contains a parenthesis followed by a quote, which would end a plain raw string;
    // hence the delimiter x.
    EXPECT_TRUE(phone.purchases->lines.at(1).starts_with(
        R"x(Player Rank Up {"Play Battlle (Battle Number)":1500})x"));
}

TEST(Trackers, StaySilentInAnEditionWithoutThem) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, "com.yarrowingames.brakmoor"));
    // The calls are made directly, so the silence does not merely come from a screen that was
    // never opened.
    Trackers::logQuitBattle();
    Trackers::logInAppPurchase("0.99", "USD", "gems", "receipt", "1");
    EXPECT_TRUE(phone.events->lines.empty());
    EXPECT_TRUE(phone.purchases->lines.empty());
}

}  // namespace
