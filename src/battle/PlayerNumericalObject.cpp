/*
 * Keeps a tank's mine and boost counts, and turns changes of its numbers into sounds, the boost
 * display and HUD tips. update() watches the magazine of the local tank, while the overridden
 * hooks also run for other tanks and check the owner before they touch the HUD.
 */
#include "battle/PlayerNumericalObject.h"

#include <glm/geometric.hpp>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "game/player/BattleResults.h"
#include "shell/NotifyCenter.h"

using enum EFFECT_TYPE;
using enum SKILL_SPECIAL_EFFECT_TYPE;

namespace {

constexpr std::pair<EFFECT_TYPE, const char*> BuffTips[] = {
    {MEDICAL, "HUD_HP"},
    {COOLANT, "HUD_FIRE_SPEED"},
    {DAMAGE, "HUD_ATTACK"},
    {DAMAGE_SUPER, "TW_BATTLEFILED_SUPERBUFF_SIGN_ATK"},
    {MULTI_BATTLE_SCORE, "TW_BATTLEFILED_SUPERBUFF_SIGN_GEM"}};

// Called before a count changes, so an unknown type throws and leaves both counts as they were.
// After it, the callers can treat whatever isn't MINE as N2O.
void checkItem(uint32_t type) {
    if (type != BATTLE_ITEM_TYPE::MINE && type != BATTLE_ITEM_TYPE::N2O) throw Error("Unknown Item Type.");
}

}  // namespace

void PlayerNumericalObject::update() {
    if (!_player.isOwner) return;
    const glm::dvec2 velocity = _player.hull.body().velocity();
    // The dot product of the velocity with itself is the squared speed: (3, 4) gives 25, not 5.
    cool(glm::dot(velocity, velocity), _player.haveSpecialEffect(HIGH_INJURY_FIRE));
    // Stores the new number of shells and compares it with that of the last step. A rise from 2 to
    // 3 plays the sound; a shot, from 3 to 2, doesn't.
    if (const uint32_t before = std::exchange(_loaded, shells()); before < _loaded)
        _player.soundObject().reload();
}

int32_t PlayerNumericalObject::remoteFrame() const { return _player.world.frameSync.remoteGameFrame; }

void PlayerNumericalObject::onHealthChanged() { _player.endCriticalStrike(); }

void PlayerNumericalObject::onEffectStarted(const Start& effect) {
    const EFFECT_TYPE type = effect.type;
    const bool isRepaired = _player.haveSpecialEffect(REPAIR_PACKAGE);
    if (type == N2O && effect.leftFrames != 0) {
        _player.soundObject().N2O();
        _player.showBoost(true);
    } else if (type == ADD_HP && isRepaired) {
        repairTarget = effect.maxValue;
    } else if (type == ADD_HP_BY_BUFF && isRepaired) {
        // Here the target is a sum, so it needs the limit: 80 + 30 with a defaultHP of 100 gives
        // 100.
        repairTarget = std::min<double>(effect.maxValue + effect.value, defaultHP);
    }
    if (!_player.isOwner) return;
    for (const auto& [buff, key] : BuffTips) {
        if (type == buff) _player.world.hud().showTip(key, "COLOR_GREEN_3");
    }
}

void PlayerNumericalObject::onEffectEnded(EFFECT_TYPE type) {
    if (type == N2O) _player.showBoost(false);
}

void PlayerNumericalObject::showTip(const char* key, const char* colour) {
    if (BattleHud& hud = _player.world.hud(); hud.isOnScreen()) hud.showTip(key, colour);
}

void PlayerNumericalObject::applyItem(uint32_t type, int32_t count) {
    if (count <= 0) return;
    checkItem(type);
    const bool isMine = type == BATTLE_ITEM_TYPE::MINE;
    // The lock applies to boosts of the local tank. A locked boost isn't counted, but its tip is
    // still shown and the lesson still gets its event.
    const bool locked = !isMine && _player.isOwner && !battleResults().isN2oUnlock();
    if (!locked) PlayerStatisticObject::raise(isMine ? _haveMineCnt : _haveN2OCnt, count);
    if (!_player.isOwner) return;

    if (isMine) return showTip("HUD_MINE_TIPS", "COLOR_GREEN_3");
    locked ? showTip("HUD_N2O_EXP_LEVEL_LOCK", "COLOR_RED") : showTip("HUD_N2O", "COLOR_GREEN_3");
    if (_player.world.lesson()) NotifyCenter::instance()->addN2oEvent();
}

void PlayerNumericalObject::unapplyItem(uint32_t type, int32_t count) {
    if (count <= 0) return;
    checkItem(type);
    // `count` is positive here, so negating it can't overflow. The result isn't limited to 0;
    // haveMine() and haveN2O() treat a negative count as none.
    PlayerStatisticObject::raise(type == BATTLE_ITEM_TYPE::MINE ? _haveMineCnt : _haveN2OCnt, -count);
}
