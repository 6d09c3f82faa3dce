#pragma once
#include "shell/Provided.h"

// What the managers ask of the battle that is loading or being fought. Its world answers; between battles
// nothing happens.
struct RunningBattle : Provided<RunningBattle> {
    virtual ~RunningBattle() = default;
    virtual void setFinishGame() {}  // the player has quit: the battle ends at its next tick
    virtual bool isOver() const { return false; }
    virtual void finishGame(bool /*isUnLink*/, bool /*isNetError*/) {}  // takes the way out at once
    // Of a tutorial battle; nothing in any other.
    virtual void enterLessonStep() {}  // goes on after the naming
    virtual void clearLesson() {}      // before the return to the splash screen
};
