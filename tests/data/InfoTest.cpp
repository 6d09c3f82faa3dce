// Tests the smaller classes in src/data.
#include <gtest/gtest.h>

#include "data/AttributeSerialNumberInfo.h"
#include "data/BattleInfo.h"
#include "data/Discount.h"
#include "data/GameStep.h"
#include "data/GoalInfo.h"
#include "data/LandWarInfo.h"
#include "data/LegionCodes.h"
#include "data/LegionInfo.h"
#include "data/OfferInfo.h"
#include "data/RewardCodes.h"
#include "data/rows/LegionRows.h"
#include "data/rows/PlayerRows.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "tests/data/FakeGame.h"

namespace {

TEST(BattleActivityInfo, CyclesThroughItsMapsAndUsesTheServersClock) {
    FakeGame game;
    const auto activity = make<XMO_Battle_Activity_Data_activitys_activity>();
    // The 7 in this text comes out as 0 below, while the other digits stay: "1357" becomes "1350".
    activity->week_number = "1357";
    activity->day_begin_time = 3600;
    activity->interval = 1800;
    activity->duration = 600;
    activity->map_ids = "5,9,12";
    // The start of day 20,000 since the epoch plus day_begin_time, in ms; the activity itself
    // gives its times in seconds.
    const int64_t begin = 20'000 * 86'400'000ll + 3'600'000;
    std::vector<uint32_t> maps;
    for (int slot = 0; slot < 4; ++slot) {
        // Slots start 1,800 s apart, and the fourth wraps round to the first of the three maps.
        maps.push_back(BattleActivityInfo(activity, begin + slot * 1'800'000).map_id());
    }
    EXPECT_EQ(maps, (std::vector<uint32_t>{5, 9, 12, 5}));

    const BattleActivityInfo slot(activity, begin);
    EXPECT_EQ(slot.weekNumber, "1350");
    using enum BATTLE_ACTIVE_EVENT_TYPE;
    // While waiting, time() counts to the start; while going, to the end. The last ms still
    // belongs to the slot: at 600,000 it is GOING with 0 left. Afterwards the time since the start
    // is returned as a negative number.
    for (const auto& [since, state, time] : {std::tuple(-1, WAITING, 1),
                                             {0, GOING, 600'000},
                                             {600'000, GOING, 0},
                                             {600'001, WAITING, -600'001}}) {
        // Moves the server's time and leaves the frame clock alone, because the state follows the
        // former.
        game.serverTime = begin + since;
        EXPECT_EQ(slot.eventState(), state) << since;
        EXPECT_EQ(slot.time(), time) << since;
    }
}

TEST(AttributeSerialNumberInfo, RefusesChangesThatAreOlderThanTheLastOne) {
    const FakeGame game;
    // The second tech row has sale_in 0. For such a part no serial is kept, so 8 is accepted after
    // 9 and its serial reads 0.
    game.add(R"({"name": "tech", "field": ["id", "sale_in"], "data": [[1, 1], [2, 0]]})");
    game.add(R"({"name": "item", "field": ["id"], "data": [[12]]})");
    game.add(R"({"name": "tank_piece_model", "field": ["model_id"], "data": [[3]]})");
    game.add(R"({"name": "tank_element_model", "field": ["id"], "data": [[3]]})");
    AttributeSerialNumberInfo serials;
    using enum REWARD_TYPE;
    struct Change {
        REWARD_TYPE type;
        uint32_t model;
        std::optional<uint32_t> serial;
        bool accepted;
    };
    // A serial equal to the last one is accepted, since one message may carry several changes, and
    // so is a change without a serial. Each type and model counts separately: piece 3 takes 8
    // although element 3 is already at 9. Tanks keep no serial.
    for (const Change& c :
         {Change{DIAMOND, 0, 9, true}, Change{DIAMOND, 0, 7, false}, Change{DIAMOND, 0, 9, true},
          Change{DIAMOND, 0, {}, true}, Change{FUND, 0, 7, true}, Change{TANK_ELEMENT, 3, 9, true},
          Change{TANK_ELEMENT, 3, 8, false}, Change{TANK_PIECE, 3, 8, true}, Change{TECH_PART, 1, 9, true},
          Change{TECH_PART, 1, 8, false}, Change{TECH_PART, 2, 9, true}, Change{TECH_PART, 2, 8, true},
          Change{ITEM, 12, 9, true}, Change{ITEM, 12, 8, false}, Change{TANK, 0, 9, true},
          Change{TANK, 0, 8, true}}) {
        EXPECT_EQ(serials.accept(c.type, c.model, c.serial), c.accepted) << num(c.type) << " " << c.model;
    }
    // Setting a serial directly raises the bar just as an accepted change does, so 11 is refused
    // after 12.
    serials.setTankPieceSerial(3, 12);
    EXPECT_FALSE(serials.accept(TANK_PIECE, 3, 11));
    EXPECT_EQ(serials.getTankElementSerial(3), 9u);
    EXPECT_EQ(serials.getTechPartSerial(2), 0u);

    AttributeSerialNumberInfo fetched(50);  // the profile already includes all changes before number 50
    // The starting number holds for plain currencies and for single models alike; 50 itself passes
    // because equal serials do.
    EXPECT_FALSE(fetched.accept(FUND, 0, 49));
    EXPECT_FALSE(fetched.accept(TANK_ELEMENT, 3, 49));
    EXPECT_TRUE(fetched.accept(FUND, 0, 50));
}

TEST(GameStep, ContinuesAtTheStepThatTheHallHasStored) {
    using namespace GAMESTEP;
    // Both an empty step and "none" start the tutorial from its beginning.
    EXPECT_EQ(resumedStep("none"), NEW_WELCOME);
    EXPECT_EQ(resumedStep(""), NEW_WELCOME);
    EXPECT_EQ(resumedStep("GAMESTEP_COMPLETE"), NEW_FINISHED);
    EXPECT_EQ(resumedStep("GAMESTEP_FINISHED_V5"), NEW_FINISHED);
    // An unfinished step of an older tutorial is returned unchanged, and its lower ordinal below
    // places it before the new steps.
    EXPECT_EQ(resumedStep("GAMESTEP_WELCOME"), "GAMESTEP_WELCOME");
    EXPECT_LT(stepOrdinal("GAMESTEP_WELCOME"), stepOrdinal(NEW_WELCOME));
    EXPECT_EQ(stepOrdinal(NEW_FINISHED), 15);
    EXPECT_EQ(stepOrdinal(TECH_1), 1);
    EXPECT_TRUE(isSubmittedStep(NEW_NAME));
    EXPECT_TRUE(isSubmittedStep("GAMESTEP_WELCOME")) << "steps of older tutorials must be reported unchanged";
    EXPECT_FALSE(isSubmittedStep(NEW_SECONDBATTLE));
    EXPECT_FALSE(isSubmittedStep(TECH_2));
}

TEST(AchievementInfo, NamesItsTargetInTheText) {
    const FakeGame game;
    // The highest level is looked up within the type: 4 for type 1, whatever type 2 has.
    game.add(R"({"name": "new_achievement", "field": ["type", "level"], "data": [[1, 2], [1, 4], [2, 9]]})");
    for (const auto& [once, countInText, text] :
         {std::tuple(0, 0, "win 3, #{value} X"), {1, 0, "win 1, #{value} X"}, {1, 1, "win 3, #{value} X"}}) {
        DB_NEW_ACHIEVEMENT level;
        level.target_value = 3;
        level.sub_string = "X";
        DB_NEW_ACHIEVEMENT_TYPE type;
        type.type = 1;
        // Only the first #{value} is replaced, so the second must stay in the expected texts as it
        // is.
        type.type_content = "win #{value}, #{value} #{sub_string}";
        type.special_show_tag = once;
        type.special_show_not_in_text = countInText;
        const AchievementInfo info({.achievement_id = 7, .cur_value = 2}, level, type);
        EXPECT_EQ(info.typeContent, text);
        // A one-time achievement reports 0 as its progress, although cur_value is 2. Its text says
        // 1 unless special_show_not_in_text asks for the target, 3.
        EXPECT_EQ(info.value, once ? 0u : 2u);
        EXPECT_EQ(info.maxlevel, 4);
    }
}

TEST(SaleInfo, CountsDownFromTheFrameThatBroughtIt) {
    const FakeGame game;
    const auto offer = make<XMO_Sales_Promotion_List_sales_map_sales_info>();
    offer->end_seconds = 60;
    offer->lmt_act_max_count = 3;
    offer->lmt_act_cur_count = 1;
    setFrameClock(5'000);
    // The 60 s count from the frame clock at this moment, so the sale ends at 65,000. At 66,000
    // endTime is -1,000: it does not stop at 0.
    const SaleInfo sale(offer);
    EXPECT_EQ(sale.endTime, 60'000);
    setFrameClock(66'000);
    EXPECT_EQ(sale.endTime, -1'000);
    EXPECT_TRUE(sale.hasTimeLimit());
    // The number shown is what remains, 3 - 1 = 2, not what has been used.
    EXPECT_EQ(sale.timeNum() + " of " + sale.timeToal(), "2 of 3");
    // The sale shares the offer instead of copying it, so these later changes show through.
    offer->lmt_act_max_count = offer->lmt_act_cur_count = 0;
    offer->keyword = "mine";
    EXPECT_TRUE(sale.isPersonalSale());
    EXPECT_FALSE(sale.hasTimeLimit());
}

TEST(Discount, IsCalculatedAsInTheHallForEachKindOfGoods) {
    using enum SALE_TYPE;
    // As a double, 100 * 0.55 lies slightly above 55, and rounding up makes it 56. TANK and
    // COMPOSE_PATTERN_ALL come to 55 for the same input, yet TANK rounds up as well: 75 % of 999
    // is 749.25, paid as 750. A single formula for all kinds would therefore break some of these
    // cases.
    const std::tuple<SALE_TYPE, double, uint32_t, uint32_t> cases[]{
        {UPGRADE, 100, 55, 56},   {PATTERN, 100, 55, 56},
        {DECAL, 100, 55, 56},     {FULL_ENERGY, 100, 55, 56},
        {ENERGY, 100, 55, 56},    {TANK, 100, 55, 55},
        {TANK, 999, 75, 750},     {COMPOSE_PATTERN_ALL, 100, 55, 55},
        {UPGRADE, 3700, 80, 2960}};
    for (const auto& [type, price, percent, paid] : cases) {
        const auto sale = make<SaleInfo>(make<XMO_Sales_Promotion_List_sales_map_sales_info>());
        sale->info->sales_type = num(type);
        sale->info->discount = percent;
        EXPECT_EQ(discounted(price, sale), paid) << num(type) << ": " << price;
    }
}

TEST(LandWarStageInfo, ShowsTheNextStageOnceThePresentOneIsOver) {
    const FakeGame game;
    struct Case {
        LAND_WAR_STAGE_TYPE stage;
        uint32_t end;
        uint32_t shown;
        int64_t left;
    };
    using enum LAND_WAR_STAGE_TYPE;
    // A stage with time left shows itself, with seconds turned into ms. WAIT passes on to the next
    // stage even with 10 s left, while FREEZE shows 7 with 0 left although stage 3 is set to
    // follow.
    for (const Case& c : {Case{AUCTION, 10, 1, 10'000}, Case{AUCTION, 0, 3, 20'000},
                          Case{WAIT, 10, 3, 20'000}, Case{FREEZE, 0, 7, 0}}) {
        const auto stage = make<XMO_Land_War_Stage>(XMO_Land_War_Stage{
            .stage = num(c.stage), .stage_end_time = c.end, .next_stage = 3, .next_stage_start_time = 20});
        const auto shown = LandWarStageInfo(stage).shown();
        EXPECT_EQ(shown.stage, c.shown);
        EXPECT_EQ(shown.left, c.left);
    }
}

TEST(LegionColorInfo, IsUsableWhileItIsPaidFor) {
    const FakeGame game;
    game.add(R"({"name": "army_land_color_content", "field": ["color_id", "color"],
        "data": [[1, "ff8000"], [2, "ff"]]})");
    const auto color = make<DB_ARMY_LAND_COLOR>(DB_ARMY_LAND_COLOR{.id = 1, .sale_in = 1});
    const XMO_Army_Color_Info bought{.id = 1, .remnant_second = 5};
    // The 5 s that are paid for count from this frame. At exactly 5,000 ms the colour is no longer
    // usable.
    const LegionColorInfo info(color, &bought);
    EXPECT_EQ(info.rgb(), 0xff8000u);
    // A colour can be bought again while it is still in use.
    EXPECT_TRUE(info.canUse() && info.canBuy());
    setFrameClock(5'000);
    EXPECT_FALSE(info.canUse());
    EXPECT_FALSE(LegionColorInfo(color, nullptr).canUse());
    // A free colour needs no purchase and cannot be bought, even with sale_in set.
    const auto free = make<DB_ARMY_LAND_COLOR>(DB_ARMY_LAND_COLOR{.id = 9, .sale_in = 1, .is_free = 1});
    EXPECT_TRUE(LegionColorInfo(free, nullptr).canUse());
    EXPECT_FALSE(LegionColorInfo(free, nullptr).canBuy());
}

}  // namespace
