#pragma once
#include "shell/Provided.h"

// The managers' interface to the battle that is loading or running. The battle's world implements it; between
// battles the functions do nothing.
struct RunningBattle : Provided<RunningBattle> {
    virtual ~RunningBattle() = default;
    virtual void setFinishGame() {}  // the player has quit: the battle ends at its next tick
    virtual bool isOver() const { return false; }
    virtual void finishGame(bool /*isUnLink*/, bool /*isNetError*/) {}  // leaves the battle at once
    // These two functions do nothing outside tutorial battles.
    virtual void enterLessonStep() {}  // continues the tutorial after the player has chosen a name
    virtual void clearLesson() {}      // called before the return to the splash screen
};
