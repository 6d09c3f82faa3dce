#include "data/GameStep.h"

#include <algorithm>
#include <array>

using namespace GAMESTEP;

namespace {

constexpr std::array rookieSteps{NEW_WELCOME,
                                 NEW_NAME,
                                 NEW_NAME_FINISH,
                                 NEW_FIRSTBATTLE_OVER,
                                 NEW_AVATA,
                                 NEW_GIVE_TANK,
                                 NEW_TO_UPGRADE,
                                 NEW_UPGRADE_BUY,
                                 NEW_UPGRADE_DELIVER,
                                 NEW_UPGRADE_COMPLETE,
                                 NEW_TO_SECOND_BATTLE,
                                 NEW_SECONDBATTLE,
                                 NEW_TO_THIRD_BATTLE,
                                 NEW_THIRD_BATTLE,
                                 NEW_THIRD_BATTLE_FINISH,
                                 NEW_FINISHED};
constexpr std::array techSteps{TECH_1, TECH_2, TECH_3, TECH_FINISHED};
constexpr std::array localSteps{NEW_NAME_FINISH, NEW_FIRSTBATTLE_OVER, NEW_UPGRADE_DELIVER, NEW_SECONDBATTLE,
                                NEW_TO_THIRD_BATTLE};
constexpr std::array oldFinishedSteps{OLD_COMPLETE_V1, OLD_FINISHED_V2, OLD_FINISHED_V3, OLD_FINISHED_V4,
                                      OLD_FINISHED_V5};

int place(const auto& steps, std::string_view step) {
    const auto found = std::find(steps.begin(), steps.end(), step);
    return found == steps.end() ? -1 : static_cast<int>(found - steps.begin());
}

}  // namespace

int stepOrdinal(std::string_view step) {
    const int tech = place(techSteps, step);
    return tech < 0 ? place(rookieSteps, step) : tech + 1;
}

std::string_view resumedStep(std::string_view stored) {
    if (stored == NONE || stored == START) return NEW_WELCOME;
    return place(oldFinishedSteps, stored) < 0 ? stored : NEW_FINISHED;
}

bool isSubmittedStep(std::string_view step) {
    return step != NONE && place(techSteps, step) < 0 && place(localSteps, step) < 0;
}
