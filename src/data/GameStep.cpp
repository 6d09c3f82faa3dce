/*
 * Answers questions about the named steps of the tutorial: their order, where to resume, whether
 * to submit them and which lesson they belong to. The answers come from constant tables searched
 * by name, and each function has its own rule for names that aren't found.
 */
#include "data/GameStep.h"

#include <algorithm>
#include <array>
#include <functional>

using namespace GAMESTEP;

namespace {

// The position in this table is the step's ordinal, so inserting or moving a row changes the
// result of stepOrdinal() for the rows after it.
constexpr struct RookieStep {
    std::string_view name;
    bool isReported = true;
    LESSON lesson = LESSON::NONE;
} rookieSteps[] = {
    {NEW_WELCOME, true, LESSON::FIRST},
    {NEW_NAME, true, LESSON::FIRST},
    {NEW_NAME_FINISH, false, LESSON::FIRST},
    {NEW_FIRSTBATTLE_OVER, false},
    {NEW_AVATA},
    {NEW_GIVE_TANK},
    {NEW_TO_UPGRADE},
    {NEW_UPGRADE_BUY},
    {NEW_UPGRADE_DELIVER, false},
    {NEW_UPGRADE_COMPLETE},
    {NEW_TO_SECOND_BATTLE},
    {NEW_SECONDBATTLE, false, LESSON::SECOND},
    {NEW_TO_THIRD_BATTLE, false},
    {NEW_THIRD_BATTLE},
    {NEW_THIRD_BATTLE_FINISH},
    {NEW_FINISHED},
};
constexpr std::array techSteps{TECH_1, TECH_2, TECH_3, TECH_FINISHED};
constexpr std::array oldFinishedSteps{OLD_COMPLETE_V1, OLD_FINISHED_V2, OLD_FINISHED_V3, OLD_FINISHED_V4,
                                      OLD_FINISHED_V5};

template <class Steps, class Name = std::identity>
int place(const Steps& steps, std::string_view step, Name name = {}) {
    const auto found = std::ranges::find(steps, step, name);
    return found == std::end(steps) ? -1 : static_cast<int>(found - std::begin(steps));
}

const RookieStep* rookieStep(std::string_view step) {
    const int ordinal = place(rookieSteps, step, &RookieStep::name);
    return ordinal < 0 ? nullptr : &rookieSteps[ordinal];
}

}  // namespace

// Technology steps count from 1, the others from 0, and the ranges overlap: TECH_1 and NEW_NAME
// both give 1. Compare ordinals only within one sequence. An unknown step gives -1.
int stepOrdinal(std::string_view step) {
    const int tech = place(techSteps, step);
    return tech < 0 ? place(rookieSteps, step, &RookieStep::name) : tech + 1;
}

std::string_view resumedStep(std::string_view stored) {
    if (stored == NONE || stored == START) return NEW_WELCOME;
    // An unknown name is returned as it is. The result then points into the caller's string, which
    // must outlive it.
    return place(oldFinishedSteps, stored) < 0 ? stored : NEW_FINISHED;
}

bool isSubmittedStep(std::string_view step) {
    const RookieStep* known = rookieStep(step);
    // Unknown names are submitted too, except NONE and the technology steps.
    return known ? known->isReported : step != NONE && place(techSteps, step) < 0;
}

LESSON lessonOf(std::string_view step) {
    const RookieStep* known = rookieStep(step);
    // Technology steps aren't in the table either, so they get the first lesson like unknown
    // names.
    return known ? known->lesson : step == NONE ? LESSON::NONE : LESSON::FIRST;
}
