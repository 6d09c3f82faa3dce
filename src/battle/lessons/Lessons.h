#pragma once
#include "battle/BattleLesson.h"

// The scripts of the tutorial's two battles.
struct Lessons : BattleLessonFactory {
    Lessons() { setCurrent(this); }
    void preloadResource() override;
    std::unique_ptr<BattleLesson> lesson(GameplayWorld& world, LESSON lesson) override;
};
