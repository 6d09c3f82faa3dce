#pragma once
#include <glm/vec2.hpp>
#include <memory>

#include "data/GameStep.h"
#include "shell/Provided.h"

class GameplayWorld;
struct XMO_BC_PlayerGettingShot;

// The battle's interface to the script of a tutorial battle, implemented in `lessons/`.
struct BattleLesson {
    virtual ~BattleLesson() = default;

    static void gameOverHandler(bool isUnLink);  // advances the tutorial; called at the end of every battle
    static bool needShowGameOverDialog();

    virtual void setController() {}  // called when the local tank and its controls exist
    virtual void enterStep() {}      // enters the current step again
    virtual void update(double /*dt*/) {}
    virtual void updateDisplay(double /*dt*/) {}
    virtual void showArrow(glm::dvec2 /*target*/) {}  // `target`: the position of a tank or prop
    virtual void handleLightBowRemove() {}
    virtual void onPlayHited(const XMO_BC_PlayerGettingShot&) {}
    virtual void setPlayDead(const XMO_BC_PlayerGettingShot&) {}
    virtual void clear() {}  // called before the return to the splash screen
};

struct BattleLessonFactory : Provided<BattleLessonFactory> {
    virtual ~BattleLessonFactory() = default;
    virtual void preloadResource() {}  // loads the files for the tips and the instructor
    // Called when the world has its HUD, but no tanks yet.
    virtual std::unique_ptr<BattleLesson> lesson(GameplayWorld&, LESSON) {
        return std::make_unique<BattleLesson>();
    }
};
