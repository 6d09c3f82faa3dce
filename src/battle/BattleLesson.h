#pragma once
#include <glm/vec2.hpp>
#include <memory>

#include "data/GameStep.h"
#include "shell/Provided.h"

class GameplayWorld;
struct XMO_BC_PlayerGettingShot;

// The script of a tutorial battle, as the battle sees it. `lessons/` answers.
struct BattleLesson {
    virtual ~BattleLesson() = default;

    static void gameOverHandler(bool isUnLink);  // moves the rookie's step on, at the end of any battle
    static bool needShowGameOverDialog();

    virtual void setController() {}  // the local tank has its overlay
    virtual void enterStep() {}      // the current one, again
    virtual void update(double /*dt*/) {}
    virtual void updateDisplay(double /*dt*/) {}
    virtual void showArrow(glm::dvec2 /*target*/) {}  // a target, a tank or a prop to go to
    virtual void handleLightBowRemove() {}
    virtual void onPlayHited(const XMO_BC_PlayerGettingShot&) {}
    virtual void setPlayDead(const XMO_BC_PlayerGettingShot&) {}
    virtual void clear() {}  // before the return to the splash screen
};

struct BattleLessons : Provided<BattleLessons> {
    virtual ~BattleLessons() = default;
    virtual void preloadResource() {}  // the tips and the instructor
    // The world has its HUD, and no tanks yet.
    virtual std::unique_ptr<BattleLesson> lesson(GameplayWorld&, LESSON) {
        return std::make_unique<BattleLesson>();
    }
};
