#include "battle/PlayerNumericalObject.h"

#include <glm/geometric.hpp>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/Joystick.h"
#include "game/player/GameManager.h"
#include "shell/NotifyCenter.h"

using enum EFFECT_TYPE;

namespace {

bool isSkillEffect(EFFECT_TYPE type) { return type == AOE_FIRE_COUNT || type == EXPLOSION_SEED; }

void checkItem(uint32_t type) {
    if (type != BATTLE_ITEM_TYPE::MINE && type != BATTLE_ITEM_TYPE::N2O) throw Error("Unknown Item Type.");
}

}  // namespace

void PlayerNumericalObject::update() {
    if (!_player.isOwner) return;
    const glm::dvec2 velocity = _player.hull.body().velocity();
    cool(glm::dot(velocity, velocity), _player.displayObject().specEff_high_injury_fire);

    BattleHud& hud = _player.world.hud();
    if (const uint32_t loaded = shells(); loaded != hud.curTankAmmo) {
        if (hud.curTankAmmo < loaded) hud.playReload();
        hud.curTankAmmo = loaded;
        hud.setCurrentAmmoCount(loaded);
    }
    const Ring ring = coolingRing();
    hud.setCoolingMasks(ring.left, ring.right);
}

int32_t PlayerNumericalObject::remoteFrame() const { return _player.world.frameSync.remoteGameFrame; }

void PlayerNumericalObject::onHealthChanged(double unclamped) {
    _player.displayObject().onHealthChanged(unclamped, defaultHP);
}

void PlayerNumericalObject::onHeatChanged() {
    if (_player.isOwner)
        _player.world.hud().playCoolDown(fireOverheadtingSecs(), fireCoolDownSecs(), tankAmmo());
}

void PlayerNumericalObject::onEffectStarted(const Start& effect) {
    const EFFECT_TYPE type = effect.type;
    const double left = effect.leftFrames * FRAME_SECONDS, total = effect.totalFrames * FRAME_SECONDS;
    TankShow& show = _player.displayObject();
    if (type == N2O && effect.leftFrames != 0) {
        _player.soundObject().N2O();
        _player.showBoost(true);
    } else if (type == ADD_HP) {
        showRepairTarget(effect.maxValue);
    } else if (type == ADD_HP_BY_BUFF) {
        showRepairTarget(std::min<double>(effect.maxValue + effect.value, defaultHP));
    } else if (type == EXPLOSION_SEED) {
        if (NamePlate* plate = show.playerIconDisplayObject(); plate && !_player.isOwner)
            plate->addBuff(num(type), left, total, effect.value, effect.fromID);
        show.applyEffect(num(type));
    }

    if (!_player.isOwner) return;
    if (type == N2O) {
        _player.joystick()->overlay().setN2OLastSec(left);
    } else if (isSkillEffect(type)) {
        _player.world.hud().setSkillEffectBuff(num(type), effect.value, left, total, effect.fromID);
    } else if (type != INVINCIBLE && type != SKILL_COOLANT && type != ADD_DAMAGE_UPGRADE_BASE_PERCENT) {
        _player.world.hud().addbuff(num(type), left, total, effect.value);
    }
}

void PlayerNumericalObject::onEffectEnded(EFFECT_TYPE type, int32_t fromID) {
    TankShow& show = _player.displayObject();
    if (type == N2O) {
        _player.showBoost(false);
    } else if (type == EXPLOSION_SEED) {
        if (NamePlate* plate = show.playerIconDisplayObject(); plate && !_player.isOwner)
            plate->delBuff(num(type), fromID);
        if (!haveEffect(type)) show.unapplyEffect(num(type));
    }

    if (!_player.isOwner) return;
    if (type == N2O) {
        _player.joystick()->overlay().setN2OLastSec(0);
    } else if (isSkillEffect(type)) {
        _player.world.hud().delSkillEffectBuff(num(type), fromID);
    } else if (type != INVINCIBLE) {
        _player.world.hud().removebuff(num(type));
    }
}

void PlayerNumericalObject::showRepairTarget(double hitPoints) {
    TankShow& show = _player.displayObject();
    if (!show.specEff_repair_package || defaultHP == 0) return;
    if (_player.isOwner) {
        _player.world.hud().setHealthChange(hitPoints / defaultHP);
    } else if (NamePlate* plate = show.playerIconDisplayObject()) {
        plate->setTargetHealth(hitPoints / defaultHP);
    }
}

void PlayerNumericalObject::showTip(const char* key, const char* colour) {
    if (BattleHud& hud = _player.world.hud(); hud.isOnScreen()) hud.showTip(key, colour);
}

void PlayerNumericalObject::applyItem(uint32_t type, int32_t count) {
    if (count <= 0) return;
    checkItem(type);
    const bool isMine = type == BATTLE_ITEM_TYPE::MINE;
    const bool locked = !isMine && _player.isOwner && !hub().isN2oUnlock();
    if (!locked) PlayerStatisticObject::raise(isMine ? _haveMineCnt : _haveN2OCnt, count);
    if (!_player.isOwner) return;

    BattleOverlay& overlay = _player.joystick()->overlay();
    if (isMine) {
        overlay.setMineKeyEnable(true);
        overlay.setMineCnt(_haveMineCnt);
        return showTip("HUD_MINE_TIPS", "COLOR_GREEN_3");
    }
    if (locked) {
        showTip("HUD_N2O_EXP_LEVEL_LOCK", "COLOR_RED");
    } else {
        overlay.setN2OKeyEnable(true);
        overlay.setN2OCnt(_haveN2OCnt);
        showTip("HUD_N2O", "COLOR_GREEN_3");
    }
    if (_player.world.lesson()) NotifyCenter::instance()->addN2oEvent();
}

void PlayerNumericalObject::unapplyItem(uint32_t type, int32_t count) {
    if (count <= 0) return;
    checkItem(type);
    const bool isMine = type == BATTLE_ITEM_TYPE::MINE;
    PlayerStatisticObject::raise(isMine ? _haveMineCnt : _haveN2OCnt, -count);
    if (!_player.isOwner) return;

    BattleOverlay& overlay = _player.joystick()->overlay();
    if (isMine) {
        overlay.setMineCnt(_haveMineCnt);
        if (_haveMineCnt == 0) overlay.setMineKeyEnable(false);
    } else {
        overlay.setN2OCnt(_haveN2OCnt);
        if (_haveN2OCnt == 0) overlay.setN2OKeyEnable(false);
    }
}
