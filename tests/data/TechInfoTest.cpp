/*
 * Checks a technology's state, level and countdown, and the texts of the skills, against small
 * fake tables. The tests wrap a message in a TechInfo with tech(); what it reports also depends on
 * the tables, the player's rank, the legion flag and the frame clock, which the tests change
 * between calls.
 */
#include "data/TechInfo.h"

#include <gtest/gtest.h>

#include "net/messages/TechMessages.h"
#include "tests/data/FakeGame.h"

namespace {

struct Technology : testing::Test {
    FakeGame game;
    Technology() {
        game.profile->rank_level = 4;
        game.add(
            R"({"name": "tech", "field": ["id", "skill_id", "unlock_rank_level"], "data": [[1, 7, 4]]})");
        // Level 2 takes 3600 seconds and level 3 one second less, which puts them on either side
        // of the shortest research that the legion can help with.
        game.add(
            R"({"name": "tech_upgrade", "field": ["tech_type", "level", "building_time_seconds", "is_lock"],
            "data": [[1, 1, 0, 1], [1, 2, 3600, 0], [1, 3, 3599, 0], [1, 4, 0, 1]]})");
        game.add(R"({"name": "skill",
            "field": ["id", "value_type", "effect_type_1", "show_type_1", "show_type_2", "show_type_1_str"],
            "data": [[7, 4, 0, 2, 1, "POWER"], [8, 1, 5, 2, 3, ""], [9, 1, 0, 2, 0, ""]]})");
        game.add(R"({"name": "skill_upgrade",
            "field": ["skill_id", "level", "skill_cd", "value_number", "trigger_probability"],
            "data": [[7, 1, 2000, 20, 0], [7, 2, 1500, 30, 0], [8, 1, 0, 12.5, 2500], [9, 1, 0, 3, 0]]})");
    }
    // The message is filled by position in the order id, level, left, state, is_assist, which
    // differs from the order of these parameters. They are plain numbers, so a mix-up would still
    // compile.
    TechInfo tech(uint32_t level, uint32_t state, bool canUpgrade, uint32_t left = 0,
                  uint32_t is_assist = 0) {
        return {make<XMO_Tech_Info_techs_tech_info>(
                    XMO_Tech_Info_techs_tech_info{1, level, left, state, is_assist}),
                canUpgrade};
    }
};

TEST_F(Technology, TellsWhatCanBeDone) {
    using enum TECH_INFO_STATE;
    EXPECT_EQ(tech(1, 0, true).techState(), TECH_STATE_NOT_HAVE);
    EXPECT_EQ(tech(4, 0, true).techState(), TECH_STATE_CAN_UNLOCK);
    EXPECT_EQ(tech(2, 0, true).techState(), TECH_STATE_CAN_UPGRADE);
    EXPECT_EQ(tech(2, 1, false).techState(), TECH_STATE_IS_UPGRADE);
    EXPECT_EQ(tech(2, 0, false).techState(), TECH_STATE_CAN_OBTAIN);
    EXPECT_EQ(tech(2, 0, false, 60).techState(), TECH_STATE_DEVELOPING);
    game.legion = true;
    EXPECT_EQ(tech(2, 0, false, 60).techState(), TECH_STATE_CAN_ASSIST);
    EXPECT_EQ(tech(2, 0, false, 60, 1).techState(), TECH_STATE_DEVELOPING);
    // This research is too short to ask the legion for help.
    EXPECT_EQ(tech(3, 0, false, 60).techState(), TECH_STATE_DEVELOPING);
    game.profile->rank_level = 3;
    // The rank goes first: the same arguments gave TECH_STATE_CAN_OBTAIN while the rank was 4.
    EXPECT_EQ(tech(2, 0, false).techState(), TECH_STATE_RANK_LOCK);
}

TEST_F(Technology, HasNoStepAfterTheLastLevel) {
    // The message's level is the step to be reached, so 5 lies one past the table's last level and
    // 4 is the one obtained.
    const TechInfo last = tech(5, 0, true);
    EXPECT_EQ(last.level(), 4u);
    EXPECT_TRUE(last.isMaxLevel());
    EXPECT_TRUE(last.canEquip());
    EXPECT_FALSE(tech(1, 0, true).canEquip());
}

TEST_F(Technology, DevelopsAtTheRateOfEliteTime) {
    game.rate = 1.5;
    TechInfo developing = tech(2, 0, false, 3600);
    EXPECT_EQ(developing.upgradePercent(), 0);
    setFrameClock(1'000);
    EXPECT_EQ(developing.leftTime(), 3'598'500);
    // The second already spent at rate 1.5 must stay counted: 3,598,500 - 1,000 = 3,597,500.
    // Applying the new rate to both seconds would give 3,598,000.
    developing.setTechUpgradeRate(1);
    setFrameClock(2'000);
    EXPECT_EQ(developing.leftTime(), 3'597'500);
    setFrameClock(3'599'500);
    EXPECT_TRUE(developing.complete());
    EXPECT_EQ(developing.upgradePercent(), 1);
}

TEST_F(Technology, ShowsTheNumbersOfItsSkill) {
    const auto shown = [](const std::vector<SkillNumericalInfo>& numbers) {
        std::string all;
        for (const auto& n : numbers)
            all += n.string + " " + n.value + " " + n.inText + "=" + n.inTextValue + "; ";
        return all;
    };
    const SkillInfo power(7, 2, 4);
    EXPECT_EQ(shown(power.targetNumericals()), "POWER 30% #{SHOW_1}=370;  1.5s #{SHOW_2}=1.5s; ");
    EXPECT_EQ(shown(power.currentNumericals()), "POWER 20% #{SHOW_1}=247;  2s #{SHOW_2}=2s; ");
    // Level 9 lies beyond the table, so the current numbers stay at the last level, 2; at level 1
    // there is no previous level and nothing is shown.
    EXPECT_EQ(shown(SkillInfo(7, 9, 2).currentNumericals()), shown(power.targetNumericals()));
    EXPECT_EQ(shown(SkillInfo(7, 1, 2).currentNumericals()), "");
    EXPECT_EQ(shown(SkillInfo(8, 1, 2).targetNumericals()), " 12.5% #{SHOW_1}=12.5%;  25% #{SHOW_2}=25%; ");
    EXPECT_EQ(shown(SkillInfo(9, 1, 2).targetNumericals()), " 3 #{SHOW_1}=3; ");
}

}  // namespace
