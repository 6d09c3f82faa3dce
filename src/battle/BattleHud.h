#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Provided.h"

// The HUD reads what is so from the world and its tanks, once a frame. The battle tells it only what is gone
// a moment later. `hud/` answers; the defaults show nothing.

class GameplayWorld;
class Joystick;
class UIView;
struct XMO_BC_Event;
namespace battle {
class Player;
}

// The buttons on screen (KeyboardUI, JoystickUI). They press the joystick's buttons themselves.
struct BattleOverlay {
    virtual ~BattleOverlay() = default;
    virtual void removeOverlay() {}                      // the joystick ends
    virtual glm::dvec2 stick() const { return {0, 0}; }  // -30 to 30; left and up are positive
    virtual void prompt(int /*key*/) {}                  // the player has used it: Joystick::FIRE_KEY
    virtual void scoreButton() {}                        // was pressed
};

struct BattleHud {
    virtual ~BattleHud() = default;

    // The battle state adds it to the window, and removes and disposes it after the world.
    virtual Ref<UIView> view() { return nullptr; }
    virtual bool isOnScreen() const { return false; }
    virtual bool showsBoard() const { return false; }  // which covers the field
    virtual Ref<BattleOverlay> createOverlay(Joystick&, bool /*touch*/) { return make<BattleOverlay>(); }
    virtual void setGameOver() {}
    virtual void leaveWorld() {}  // its tanks are gone; it must not be asked any more

    // A tank's row of the scoreboard, from its entry into play to its end.
    virtual void addToScoreUI(battle::Player&) {}
    virtual void removePlayerScore(battle::Player&) {}  // also of a tank that never had one
    virtual void prepareDeadScoreDialog(Callback<> /*payToReborn*/, double /*rebornSecs*/, bool /*canPay*/) {}
    virtual void dismissScoreDialog() {}

    // For the lessons.
    virtual void setGameStepView() {}    // without top bar, clock, signal, quit button and tips
    virtual void setAimVisible(bool) {}  // the fire cursor and the front sight

    virtual void setMinimapAnimation() {}  // the radar is jammed
    virtual void showDamage() {}           // a number rises over a tank that the player has hit
    virtual void setScoreImageNumber(int32_t /*gain*/, const std::string& /*numberStyle*/) {}
    virtual void showTip(const std::string& /*textKey*/, const std::string& /*colour*/) {}  // "T40", centred
    virtual void showEvent(const XMO_BC_Event&) {}
    virtual void setSkillBuff(uint32_t /*skill*/, uint32_t /*level*/, int32_t /*playerId*/) {}
    virtual void delSkillBuff(uint32_t /*skill*/, int32_t /*playerId*/) {}
};

struct BattleHuds : Provided<BattleHuds> {
    enum class Kind { HUD, HUDFAK, HUDDM, HUDLanWar, HUDDomination };
    virtual ~BattleHuds() = default;
    virtual void preloadResource() {}  // of the HUD, the scoreboard and the overlays
    // The world has its map, its parameters, its battle type and its camera controller, and no tanks yet.
    virtual Ref<BattleHud> hud(GameplayWorld&, Kind) { return make<BattleHud>(); }
};
