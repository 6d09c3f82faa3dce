#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Provided.h"

// The battle's interface to the HUD, implemented in `hud/`; the defaults show nothing. The HUD reads the
// state of the world and its tanks once a frame, so that only momentary events are reported to it.

class GameplayWorld;
class Joystick;
class UIView;
struct XMO_BC_Event;
namespace battle {
class Player;
}

// The controls on screen (KeyboardUI, JoystickUI). They call Joystick::press() themselves.
struct BattleOverlay {
    virtual ~BattleOverlay() = default;
    virtual void removeOverlay() {}                      // called by the joystick's destructor
    virtual glm::dvec2 stick() const { return {0, 0}; }  // -30 to 30; left and up are positive
    virtual void prompt(int /*key*/) {}  // called when the player uses a control, such as Joystick::FIRE_KEY
    virtual void scoreButton() {}        // called when the scoreboard's key is pressed
};

struct BattleHud {
    virtual ~BattleHud() = default;

    // The HUD's view. GameplayState adds it to the window, and GameplayWorld::disposeWithHud() removes it.
    virtual Ref<UIView> view() { return nullptr; }
    virtual bool isOnScreen() const { return false; }
    virtual bool showsBoard() const { return false; }  // whether the scoreboard covers the field
    virtual Ref<BattleOverlay> createOverlay(Joystick&, bool /*touch*/) { return make<BattleOverlay>(); }
    virtual void setGameOver() {}
    virtual void leaveWorld() {}  // the tanks are gone; the world must not be used any more

    // A tank's row in the scoreboard: added when the tank enters play, removed by the tank's destructor.
    virtual void addToScoreUI(battle::Player&) {}
    virtual void removePlayerScore(battle::Player&) {}  // also called for a tank without a row
    virtual void prepareDeadScoreDialog(Callback<> /*payToReborn*/, double /*rebornSecs*/, bool /*canPay*/) {}
    virtual void dismissScoreDialog() {}

    // Used by the lessons, which show less of the HUD.
    virtual void setGameStepView() {}    // hides top bar, clock, signal, quit button and tips
    virtual void setAimVisible(bool) {}  // shows or hides the fire cursor and the front sight

    virtual void setMinimapAnimation() {}  // called when the radar is jammed
    virtual void showDamage() {}  // called when a damage number appears over a tank that the player has hit
    virtual void setScoreImageNumber(int32_t /*gain*/, const std::string& /*numberStyle*/) {}
    // Shows a text in the middle of the screen, in the style "T40".
    virtual void showTip(const std::string& /*textKey*/, const std::string& /*colour*/) {}
    virtual void showEvent(const XMO_BC_Event&) {}
    virtual void setSkillBuff(uint32_t /*skill*/, uint32_t /*level*/, int32_t /*playerId*/) {}
    virtual void delSkillBuff(uint32_t /*skill*/, int32_t /*playerId*/) {}
};

struct BattleHudFactory : Provided<BattleHudFactory> {
    enum class Kind { HUD, HUDFAK, HUDDM, HUDLanWar, HUDDomination };
    virtual ~BattleHudFactory() = default;
    virtual void preloadResource() {}  // loads the files for the HUD, the scoreboard and the overlays
    // Called when the world has its map, parameters, battle type and camera controller, but no tanks yet.
    virtual Ref<BattleHud> hud(GameplayWorld&, Kind) { return make<BattleHud>(); }
};
