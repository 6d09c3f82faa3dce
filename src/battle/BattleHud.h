#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Provided.h"

// All that the battle tells its HUD. `hud/` answers; the defaults show nothing. What the HUD wants to know
// besides, it reads from the world or hears from NotifyCenter.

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
    virtual void removeOverlay() {}  // the joystick ends

    virtual glm::dvec2 stick() const { return {0, 0}; }  // -30 to 30; left and up are positive
    // Whether the button of a skill (1 to 3, as below) is visible and touchable.
    virtual bool isSkillReady(int /*number*/) const { return true; }

    virtual void prompt(int /*key*/) {}  // the player has used it: Joystick::FIRE_KEY
    virtual void setEnable(bool) {}      // the touch overlay alone is told
    virtual void setMineKeyEnable(bool) {}
    virtual void setMineCnt(int32_t) {}
    virtual void setN2OKeyEnable(bool) {}
    virtual void setN2OCnt(int32_t) {}
    virtual void setN2OLastSec(double) {}
    virtual void setScopeButton(bool) {}
    virtual void setScoreButton(bool) {}                      // in every tick: whether it was pressed
    virtual void setSkill(int /*number*/, bool /*ready*/) {}  // false starts the display of its cool-down
};

struct BattleHud {
    virtual ~BattleHud() = default;

    bool hasLaser = false;
    uint32_t curTankAmmo = 0;  // shells shown
    int64_t roleDiamond = 0;   // shown beside the price of a rebirth

    // The battle state adds it to the window, and removes and disposes it after the world.
    virtual Ref<UIView> view() { return nullptr; }
    virtual bool isOnScreen() const { return false; }
    virtual Ref<BattleOverlay> createOverlay(Joystick&, bool /*touch*/) { return make<BattleOverlay>(); }
    virtual void createMiniMap() {}        // of the battles that have one
    virtual void updateMiniMap() {}        // after each step of the physics
    virtual void setMinimapAnimation() {}  // the radar is jammed
    virtual void createScoreDialog() {}    // hidden, unless it is there
    virtual void fisrtTimeUpdate() {}      // the world has its `localPlayerSkills`
    virtual void setGameOver() {}
    virtual void leaveWorld() {}  // its tanks are gone; it must not be asked any more

    // A tank's row of the scoreboard, from its entry into play to its end.
    virtual void addToScoreUI(battle::Player&) {}
    virtual void removePlayerScore(battle::Player&) {}  // also of a tank that never had one
    virtual void prepareDeadScoreDialog(Callback<> /*payToReborn*/, double /*rebornSecs*/, bool /*canPay*/) {}
    virtual void dismissScoreDialog() {}

    // The sight. `x` and `y` are pixels.
    virtual void setFrontSight(double /*x*/, double /*y*/, double /*errorDegree*/, double /*hitAddition*/,
                               double /*hitSide*/, bool /*needUpdate*/) {}
    virtual void resetFrontSight(double /*errorDegree*/) {}
    virtual void disvisibleFrontSight() {}
    virtual void setScope(bool) {}

    // For the lessons.
    virtual void setGameStepView() {}    // without top bar, clock, signal, quit button and tips
    virtual void setAimVisible(bool) {}  // the fire cursor and the front sight

    // The magazine.
    virtual void setTankAmmoNumber(uint32_t) {}
    virtual void setCurrentAmmoCount(uint32_t) {}
    virtual void playReload() {}
    virtual void playCoolDown(double /*overheatSecs*/, double /*coolDownSecs*/, uint32_t /*tankAmmo*/) {}
    virtual void setCoolingMasks(double /*left*/, double /*right*/) {}  // in every tick
    virtual void showFullCooldown() {}

    // Health, as shares of the whole. The first comes from the tank's show.
    virtual void setHealthShare(double) {}
    virtual void setHealthChange(double) {}  // where a repair leads
    virtual void showHealthChange(bool) {}   // that bar, empty at first

    // The local tank's gains. Each may be 0 or less.
    virtual void addExploit(int32_t) {}
    virtual void addFund(int32_t) {}
    virtual void addDiamond(int32_t) {}
    virtual void updateFindAndKeepText(int32_t) {}
    virtual void addPickedBattleScore(int32_t) {}
    virtual void setScoreImageNumber(int32_t /*value*/, const std::string& /*numberStyle*/) {}

    virtual void showTip(const std::string& /*textKey*/, const std::string& /*colour*/) {}  // "T40", centred
    virtual void showEvent(const XMO_BC_Event&) {}
    virtual void castSkillFailed(uint32_t /*number*/) {}
    virtual void addbuff(uint32_t /*type*/, double /*leftSecs*/, double /*totalSecs*/, double /*value*/) {}
    virtual void removebuff(uint32_t /*type*/) {}
    virtual void setSkillBuff(uint32_t /*skill*/, uint32_t /*level*/, int32_t /*playerId*/) {}
    virtual void delSkillBuff(uint32_t /*skill*/, int32_t /*playerId*/) {}
    virtual void setSkillEffectBuff(uint32_t /*type*/, double /*value*/, double /*leftSecs*/,
                                    double /*totalSecs*/, int32_t /*fromID*/) {}
    virtual void delSkillEffectBuff(uint32_t /*type*/, int32_t /*fromID*/) {}
};

struct BattleHuds : Provided<BattleHuds> {
    enum class Kind { HUD, HUDFAK, HUDDM, HUDLanWar, HUDDomination };
    virtual ~BattleHuds() = default;
    virtual void preloadResource() {}  // of the HUD, the scoreboard and the overlays
    // The world has its map, its parameters, its battle type and its camera controller, and no tanks yet.
    virtual Ref<BattleHud> hud(GameplayWorld&, Kind) { return make<BattleHud>(); }
};
