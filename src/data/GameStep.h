#pragma once
#include <string_view>

#include "data/Code.h"

// The steps of the tutorials, as the game hall stores them. They are also the text keys of the instructions.
namespace GAMESTEP {
// before the first step
constexpr std::string_view START = "none";
constexpr std::string_view NONE = "";

// the rookie tutorial, in order
constexpr std::string_view NEW_WELCOME = "GAMESTEP_WELCOME_V6";
constexpr std::string_view NEW_NAME = "GAMESTEP_NAME_V6";
constexpr std::string_view NEW_NAME_FINISH = "GAMESTEP_NAME_FINISH_V6";
constexpr std::string_view NEW_FIRSTBATTLE_OVER = "GAMESTEP_FIRSTBATTLE_OVER_V6";
constexpr std::string_view NEW_AVATA = "GAMESTEP_AVATA_V6";
constexpr std::string_view NEW_GIVE_TANK = "GAMESTEP_GIVE_TANK_V6";
constexpr std::string_view NEW_TO_UPGRADE = "GAMESTEP_TO_UPGRADE_V6";
constexpr std::string_view NEW_UPGRADE_BUY = "GAMESTEP_UPGRADE_BUY_V6";
constexpr std::string_view NEW_UPGRADE_DELIVER = "GAMESTEP_UPGRADE_DELIVER_V6";
constexpr std::string_view NEW_UPGRADE_COMPLETE = "GAMESTEP_UPGRADE_COMPLETE_V6";
constexpr std::string_view NEW_TO_SECOND_BATTLE = "GAMESTEP_TO_SECOND_BATTLE_V6";
constexpr std::string_view NEW_SECONDBATTLE = "GAMESTEP_SECOND_BATTLE_V6";
constexpr std::string_view NEW_TO_THIRD_BATTLE = "GAMESTEP_TO_THIRD_BATTLE_V6";
constexpr std::string_view NEW_THIRD_BATTLE = "GAMESTEP_THIRD_BATTLE_V6";
constexpr std::string_view NEW_THIRD_BATTLE_FINISH = "GAMESTEP_THIRD_BATTLE_FINISH_V6";
constexpr std::string_view NEW_FINISHED = "GAMESTEP_FINISHED_V6";

// the technology tutorial, in order
constexpr std::string_view TECH_1 = "TUTORIAL_TECHNOLOGY_STEP_1_NEW";
constexpr std::string_view TECH_2 = "TUTORIAL_TECHNOLOGY_STEP_2";
constexpr std::string_view TECH_3 = "TUTORIAL_TECHNOLOGY_STEP_3";
constexpr std::string_view TECH_FINISHED = "TECH_FINISHED";

// stored by older versions of the client
constexpr std::string_view OLD_WELCOME_V1 = "GAMESTEP_WELCOME";
constexpr std::string_view OLD_GET_MONEY_V1 = "GAMESTEP_GET_MONEY";
constexpr std::string_view OLD_JOIN_BATTLE_V1 = "GAMESTEP_JOIN_BATTLE";
constexpr std::string_view OLD_INPUT_NAME_V1 = "GAMESTEP_INPUT_NAME";
constexpr std::string_view OLD_ENTER_UPGRADE_V1 = "GAMESTEP_ENTER_UPGRADE";
constexpr std::string_view OLD_DEVELOP_UPGRADE_V1 = "GAMESTEP_DEVELOP_UPGRADE";
constexpr std::string_view OLD_FINISH_UPGRADE_V1 = "GAMESTEP_FINISH_UPGRADE";
constexpr std::string_view OLD_COMPLETED_UPGRADE_V1 = "GAMESTEP_COMPLETED_UPGRADE";
constexpr std::string_view OLD_COMPLETE_V1 = "GAMESTEP_COMPLETE";

constexpr std::string_view OLD_WELCOME_V2 = "AVATAR_TUTORIAL_WELCOME";
constexpr std::string_view OLD_COMPLIMENT_V2 = "AVATAR_TUTORIAL_COMPLIMENT";
constexpr std::string_view OLD_NAME_V2 = "AVATAR_TUTORIAL_NAME";
constexpr std::string_view OLD_BUYTANK_V2 = "AVATAR_TUTORIAL_BUYTANK";
constexpr std::string_view OLD_SECONDBATTLE_V2 = "AVATAR_TUTORIAL_SECONDBATTLE";
constexpr std::string_view OLD_UPGRADE_V2 = "AVATAR_TUTORIAL_UPGRADE";
constexpr std::string_view OLD_UPGRADE_DIERBU_V2 = "AVATAR_TUTORIAL_UPGRADE_DIERBU";
constexpr std::string_view OLD_UPGRADE_DISANBU_V2 = "AVATAR_TUTORIAL_UPGRADE_DISANBU";
constexpr std::string_view OLD_TOBATTLE_V2 = "AVATAR_TUTORIAL_TOBATTLE";
constexpr std::string_view OLD_FIRSTBATTLE_V2 = "AVATAR_TUTORIAL_FIRSTBATTLE";
constexpr std::string_view OLD_FINISHED_V2 = "AVATAR_TUTORIAL_FINISHED";

constexpr std::string_view OLD_WELCOME_V3 = "NEW_AVATAR_TUTORIAL_WELCOME";
constexpr std::string_view OLD_FIRSTBATTLE_V3 = "NEW_AVATAR_TUTORIAL_FIRSTBATTLE";
constexpr std::string_view OLD_NAME_V3 = "NEW_AVATAR_TUTORIAL_NAME";
constexpr std::string_view OLD_TO_BUYTANK_V3 = "NEW_AVATAR_TUTORIAL_TO_BUYTANK";
constexpr std::string_view OLD_BUYTANK_V3 = "NEW_AVATAR_TUTORIAL_BUYTANK";
constexpr std::string_view OLD_UPGRADE_ENTER_V3 = "NEW_AVATAR_TUTORIAL_UPGRADE_ENTER";
constexpr std::string_view OLD_UPGRADE_BUY_V3 = "NEW_AVATAR_TUTORIAL_UPGRADE_BUY";
constexpr std::string_view OLD_UPGRADE_DELIVER_V3 = "NEW_AVATAR_TUTORIAL_UPGRADE_DELIVER";
constexpr std::string_view OLD_TO_BATTLE_V3 = "NEW_AVATAR_TUTORIAL_TO_BATTLE";
constexpr std::string_view OLD_BATTLE_V3 = "NEW_AVATAR_TUTORIAL_BATTLE";
constexpr std::string_view OLD_TO_TASK_V3 = "NEW_AVATAR_TUTORIAL_TO_TASK";
constexpr std::string_view OLD_TASK_V3 = "NEW_AVATAR_TUTORIAL_TASK";
constexpr std::string_view OLD_SECONDBATTLE_V3 = "NEW_AVATAR_TUTORIAL_SECONDBATTLE";
constexpr std::string_view OLD_FINISHED_V3 = "NEW_AVATAR_TUTORIAL_FINISHED";

constexpr std::string_view OLD_WELCOME_V4 = "NEW_GAMESTEP_WELCOME";
constexpr std::string_view OLD_FIRSTBATTLE_V4 = "NEW_GAMESTEP_FIRSTBATTLE";
constexpr std::string_view OLD_TO_BUYTANK_V4 = "NEW_GAMESTEP_TO_BUYTANK";
constexpr std::string_view OLD_BUYTANK_V4 = "NEW_GAMESTEP_BUYTANK";
constexpr std::string_view OLD_TO_BATTLE_V4 = "NEW_GAMESTEP_TO_BATTLE";
constexpr std::string_view OLD_BATTLE_V4 = "NEW_GAMESTEP_BATTLE";
constexpr std::string_view OLD_TO_TASK_V4 = "NEW_GAMESTEP_TO_TASK";
constexpr std::string_view OLD_TASK_V4 = "NEW_GAMESTEP_TASK";
constexpr std::string_view OLD_SECONDBATTLE_V4 = "NEW_GAMESTEP_SECONDBATTLE";
constexpr std::string_view OLD_UPGRADE_ENTER_V4 = "NEW_GAMESTEP_UPGRADE_ENTER";
constexpr std::string_view OLD_UPGRADE_BUY_V4 = "NEW_GAMESTEP_UPGRADE_BUY";
constexpr std::string_view OLD_UPGRADE_DELIVER_V4 = "NEW_GAMESTEP_UPGRADE_DELIVER";
constexpr std::string_view OLD_UPGRADE_COMPLETE_V4 = "NEW_GAMESTEP_UPGRADE_COMPLETE";
constexpr std::string_view OLD_NAME_V4 = "NEW_GAMESTEP_NAME";
constexpr std::string_view OLD_FINISHED_V4 = "NEW_GAMESTEP_FINISHED";

constexpr std::string_view OLD_WELCOME_V5 = "GAMESTEP_WELCOME_V5";
constexpr std::string_view OLD_FIRSTBATTLE_OVER_V5 = "GAMESTEP_FIRSTBATTLE_OVER_V5";
constexpr std::string_view OLD_AVATA_V5 = "GAMESTEP_AVATA_V5";
constexpr std::string_view OLD_GIVE_TANK_V5 = "GAMESTEP_GIVE_TANK_V5";
constexpr std::string_view OLD_TO_UPGRADE_V5 = "GAMESTEP_TO_UPGRADE_V5";
constexpr std::string_view OLD_UPGRADE_BUY_V5 = "GAMESTEP_UPGRADE_BUY_V5";
constexpr std::string_view OLD_UPGRADE_DELIVER_V5 = "GAMESTEP_UPGRADE_DELIVER_V5";
constexpr std::string_view OLD_UPGRADE_COMPLETE_V5 = "GAMESTEP_UPGRADE_COMPLETE_V5";
constexpr std::string_view OLD_TO_BATTLE_V5 = "GAMESTEP_TO_BATTLE_V5";
constexpr std::string_view OLD_SECONDBATTLE_V5 = "GAMESTEP_SECONDBATTLE_V5";
constexpr std::string_view OLD_TO_NAME_V5 = "GAMESTEP_TO_NAME_V5";
constexpr std::string_view OLD_NAME_V5 = "GAMESTEP_NAME_V5";
constexpr std::string_view OLD_FINISHED_V5 = "GAMESTEP_FINISHED_V5";
}  // namespace GAMESTEP

// Returns a step's position in its tutorial: 0 to 15 for the rookie tutorial, 1 to 4 for technology. Returns
// -1 for any other text.
int stepOrdinal(std::string_view step);

// Returns the step of the rookie tutorial at which a player continues if `stored` is the last stored step.
std::string_view resumedStep(std::string_view stored);

// Returns whether the game hall stores the step. Players who leave during another step continue from the last
// one that it has stored.
bool isSubmittedStep(std::string_view step);

// The lesson taught in the battle that belongs to a step. For a step of an older tutorial, it is FIRST.
enum class LESSON { NONE, FIRST, SECOND };
LESSON lessonOf(std::string_view step);

// The moments of the tutorial that are logged for statistics.
enum class GAME_STEP_LOG_STEP : uint32_t {
    // the first battle
    NAME_START = 1,
    NAME_FINISHED = 2,  // despite the name, only logged if the player skips entering a name
    HOW_TO_OPERATE = 3,
    CLOSE_OPERATE_COURSE = 4,
    ROCKER_APPEAR = 5,
    ROCKER_ANIMATION = 6,
    FIRE_BUTTON_APPEAR = 15,
    LOADING = 18,

    // a tank as a gift and its first upgrade
    TANK_STORE = 19,
    ADA_TALKS_GIVE_TANK = 20,
    HYDRUS_RECEIVED = 21,
    ADA_TALKS_TO_ARMORY = 23,
    LEAD_TO_ARMORY = 24,
    CLICK_ARMORY = 25,
    ADA_TALKS_UPGRADE = 26,
    ADA_TALKS_GIVE_DIAMOND = 28,
    LEAD_TO_CLICK_RECEIVE = 31,
    ADA_TALKS_TO_FIGHT = 33,

    // the second battle
    LEAD_TO_BACK = 34,
    CLICK_BACK = 35,
    LEAD_TO_FIGHT = 36,
    CLICK_BATTLE = 37,
    ADA_TALKS_FFA1 = 38,
    LEAD_TO_FFA1 = 39,
    COURSE2_BATTLE_START = 41,
    AIMING_GLASS_APPEAR = 42,
    LEAD_TO_AIM = 43,
    LEAD_TO_FIRE = 45,
    LEAD_TO_AIM_AND_FIRE = 47,
    LEAD_TO_CLOSE_AIM = 50,
    NITROGEN_BUTTON_APPEAR = 53,
    LOADING_AGAIN = 57,

    // the third battle
    BACK_TO_MAP_CHOICE = 58,
    LEAD_TO_FIGHT_AGAIN = 59,
    INTO_MAP_CHOICE2 = 60,
    ADA_TALKS_FFA2 = 61,
    LEAD_TO_FFA2 = 62,
    COURSE3_BATTLE_START = 64,
    BATTLE_REWARDS = 66,
    CLICK_CONTINUE = 67,
    COURSE_FINISHED = 68,
};
