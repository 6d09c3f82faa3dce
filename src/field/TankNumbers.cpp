/*
 * Keeps a tank's fighting state. The magazine is a heat counter: fire() adds to it, cool() takes
 * away one per frame, and shells(), canFire() and coolingRing() are derived from it and the full
 * reload time. Timed effects lie in a table by type and causing tank; applyEffect() and
 * unapplyEffect() also change the factors that depend on them, and setCoolDown() rescales the heat
 * for the two coolants. The default values have to be set before reset2DefaultValue(), which
 * copies them and limits the hit points by defaultHP.
 */
#include "field/TankNumbers.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "field/TankInfo.h"
#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"

namespace {

using enum EFFECT_TYPE;

constexpr int32_t UntilEnded = -1;
constexpr uint32_t StartupEnd = TankNumbers::N2O_EFFECT_LAST_FRAMES - TankNumbers::N20_STARTUP_FRAMES;
constexpr double SlowestFireRate = 0.01;  // avoids a division by 0 if the server sends odd values

}  // namespace

TankNumbers::TankNumbers(int32_t id, const TankInfo& tank, bool endsOwnEffects)
    : _id(id),
      _ammo(std::max(tank.tankAmmo, 1u)),
      _maxHitAddition(tank.explosion_injury_ratio),
      _showRedExplosion(tank.show_red_explosion),
      _endsOwnEffects(endsOwnEffects) {
    // Entries are emptied later but not erased, so boostFrames() can rely on finding the tank's
    // own one.
    for (Effects& effects : _effectTable) effects[id] = {};
}

void TankNumbers::reset2DefaultValue(bool paid) {
    setHP(defaultHP);
    angAccFactor = defaultAngAccFactor;
    turretAccFactor = defaultTurretAccFactor;
    // After a paid return the boosts go on, so the values they changed stay. Ending SKILL_COOLANT
    // below recalculates the reload time from the coolants that are left.
    if (!paid) {
        fireCoolDownFrames = defaultFireCoolDownFrames;
        lineAccFactor = defaultLineAccFactor;
    }
    for (uint32_t type = 0; type < _effectTable.size(); ++type) {
        if (paid && type != SKILL_COOLANT && type != EXPLOSION_SEED) continue;
        for (const auto& [fromID, effect] : _effectTable[type]) unapplyEffect(type, remoteFrame(), fromID);
    }
    isInvincible = false;
    _fireOverheatingFrames = 0;
    _errorDegree = 0;
}

void TankNumbers::setHP(double value) {
    _HP = toU32(std::clamp<double>(value, 0, defaultHP));
    onHealthChanged();
}

void TankNumbers::hitted(double damage, int32_t attackerId, bool shock) {
    setHP(_HP - damage);
    hittedPlayerId = attackerId;
    if (shock) _errorDegree = maxErrorDegree();
}

double TankNumbers::getHitAddition(double distance, double halfLength) const {
    // With a half length of 2, a distance of 1 gives the rate 0.5 and the factor 0.5 / 0.9 + 0.5,
    // about 1.06. From 2 to 3 the factor is 0.5, beyond 3 the shot misses, and below 0.2 the
    // factor is _maxHitAddition.
    if (distance > LEN_LIMIT_FACTOR * halfLength) return 0;
    const double rate = (halfLength - std::min(distance, halfLength)) / halfLength;
    return rate > MAX_LIMIT ? _maxHitAddition : rate / MAX_LIMIT * AMPLIFY + MIN_HIT_ADDITION;
}

void TankNumbers::fire() {
    _fireOverheatingFrames = toI32(double(_fireOverheatingFrames) + getFireCoolDownFramesPerFire());
    _errorDegree = maxErrorDegree();
}

bool TankNumbers::canFire() const {
    // A shot needs room for its own heat: with 3 shells and 45 frames it adds 15, so 30 is the
    // most heat that still allows one.
    return _fireOverheatingFrames <= int64_t(fireCoolDownFrames) - getFireCoolDownFramesPerFire();
}

int32_t TankNumbers::getFireCoolDownFramesPerFire() const {
    return toI32(std::ceil(double(fireCoolDownFrames) / _ammo));
}

uint32_t TankNumbers::shells() const {
    if (!canFire()) return 0;
    if (_ammo == 1 || _fireOverheatingFrames == 0) return _ammo;
    const double frames = fireCoolDownFrames;
    return toU32(std::floor((frames - _fireOverheatingFrames) / (frames / _ammo)));
}

TankNumbers::Ring TankNumbers::coolingRing() const {
    if (shells() == _ammo || fireCoolDownFrames <= 0) return {1, 1};
    const auto mask = [](double filled) { return 0.677 + (0.826 - 0.677) * filled; };
    if (_ammo == 1) {
        const int32_t perShell = getFireCoolDownFramesPerFire();
        const double both = mask(1 - double(_fireOverheatingFrames % perShell) / perShell);
        return {both, both};
    }
    // The left arc stands for the first half of the magazine, the right one for the second. A heat
    // of 15 out of 45 frames leaves 2/3 loaded, so left is 1 and right is mask(1/3), about 0.727.
    const double loaded = 1 - double(_fireOverheatingFrames) / fireCoolDownFrames;
    return loaded < 0.5 ? Ring{mask(2 * loaded), 0} : Ring{1, mask(2 * (loaded - 0.5))};
}

void TankNumbers::cool(double speedSquare, bool unsteady) {
    if (_fireOverheatingFrames > 0) --_fireOverheatingFrames;
    const double change =
        speedSquare > ERROR_LIMIT_SPEED_SQUARE ? ERROR_DEGREE_INCREASE : -ERROR_DEGREE_DECREASE;
    // The maximum falls when scope mode begins, so the clamp then cuts an error of 2 to 1 in one
    // call. At low speed the error needs 14 frames from 2 down to 0.
    _errorDegree = unsteady ? maxErrorDegree() : std::clamp(_errorDegree + change, 0.0, maxErrorDegree());
}

void TankNumbers::applyEffect(uint32_t type, double value, double maxValue, int32_t frame, int32_t leftFrames,
                              int32_t totalFrames, int32_t fromID) {
    if (type >= _effectTable.size())
        throw Error("Type: " + std::to_string(type) + " is Unknown Effect Type.");
    if (!std::isfinite(value)) value = 0;
    EffectInfo& effect = _effectTable[type][fromID];
    // Stored as an unsigned number, -1 becomes 4294967295, so haveEffect() sees the effect as
    // running.
    if (type == SKILL_COOLANT || type == ADD_DAMAGE_UPGRADE_BASE_PERCENT) leftFrames = UntilEnded;
    switch (EFFECT_TYPE(type)) {
        case INVINCIBLE:
            if (leftFrames != 0) isInvincible = true;
            break;
        case MEDICAL:
            setHP(_HP + value * defaultHP);
            break;
        case ADD_HP:
        case ADD_HP_BY_BUFF:
            setHP(_HP + value);
            break;
        case COOLANT:
        case SKILL_COOLANT:
            // A repeated message for a coolant that is still running doesn't change the reload
            // time again.
            if (leftFrames != 0 && effect.left_frames == 0) {
                const int32_t lag = lateness(frame);
                if (type == COOLANT) leftFrames = toI32(double(leftFrames) - lag);
                // Has to be stored first, since fireRate() adds up the table. With 60 default
                // frames and a value of 0.5 the time becomes 60 / 1.5 = 40; the minimum keeps a
                // time that is already shorter.
                effect.fireRate = value;
                setCoolDown(std::min(fireCoolDownFrames, toI32(defaultFireCoolDownFrames / fireRate())), lag,
                            true);
            }
            break;
        case N2O:
            if (leftFrames != 0) lineAccFactor = std::max(lineAccFactor, (1 + value) * defaultLineAccFactor);
            break;
        default:
            break;
    }
    effect.left_frames = static_cast<uint32_t>(leftFrames);
    effect.total_frames = static_cast<uint32_t>(totalFrames);
    effect.value = value;
    onEffectStarted({EFFECT_TYPE(type), value, maxValue, leftFrames});
}

void TankNumbers::unapplyEffect(uint32_t type, int32_t frame, int32_t fromID) {
    if (type >= _effectTable.size()) throw Error("Unknown Effect Type.");
    const auto found = _effectTable[type].find(fromID);
    if (found == _effectTable[type].end()) return;
    // Emptied, not erased: reset2DefaultValue() and updateEffect() call this while they loop over
    // the map. It also takes the effect out of the sum in fireRate() below.
    const EffectInfo ended = std::exchange(found->second, {});
    if (type == INVINCIBLE) isInvincible = false;
    if (type == N2O) lineAccFactor = defaultLineAccFactor;
    if (ended.fireRate != 0)
        setCoolDown(toI32(defaultFireCoolDownFrames / fireRate()), lateness(frame), false);
    onEffectEnded(EFFECT_TYPE(type));
}

double TankNumbers::fireRate() const {
    double rate = 1;
    for (const EFFECT_TYPE type : {COOLANT, SKILL_COOLANT}) {
        for (const auto& [fromID, effect] : effects(type)) rate += effect.fireRate;
    }
    return std::max(rate, SlowestFireRate);
}

// Changes the time for a full reload, as if this had happened `lag` frames ago. The fraction that is still to
// be reloaded stays the same.
void TankNumbers::setCoolDown(int32_t frames, int32_t lag, bool faster) {
    // With 40 instead of 60 frames, a heat of 30 becomes 20. With a lag of 6, the heat at that
    // time, 36, is scaled to 24, and the 6 frames since then are taken off, which leaves 18.
    const double old = std::exchange(fireCoolDownFrames, frames), heat = _fireOverheatingFrames;
    const double scale = old != 0 ? frames / old : 0;
    _fireOverheatingFrames = toI32(lag > 0  ? std::max(0.0, scale * std::min(old, heat + lag) - lag)
                                   : faster ? std::min(heat, scale * heat)
                                            : std::max(heat, scale * heat));
}

int32_t TankNumbers::lateness(int32_t frame) const {
    return int32_t(std::clamp<int64_t>(int64_t(remoteFrame()) - frame, 0, INT32_MAX));
}

bool TankNumbers::haveEffect(EFFECT_TYPE type, int32_t fromID) const {
    const auto found = effects(type).find(fromID);
    return found != effects(type).end() && found->second.left_frames > 0;
}

bool TankNumbers::haveEffect(EFFECT_TYPE type) const {
    return std::ranges::any_of(effects(type), [](const auto& entry) { return entry.second.left_frames > 0; });
}

void TankNumbers::updateEffect() {
    for (uint32_t type = 0; type < _effectTable.size(); ++type) {
        if (type == SKILL_COOLANT) continue;
        for (auto& [fromID, effect] : _effectTable[type]) {
            // Without _endsOwnEffects the count stops at 0, but value and fireRate stay until
            // unapplyEffect() is called.
            if (effect.left_frames > 0 && --effect.left_frames == 0 && _endsOwnEffects)
                unapplyEffect(type, remoteFrame(), fromID);
        }
    }
}

void TankNumbers::n2o() {
    applyEffect(num(N2O), N20_EFFECT_VALUE, 0, 0, N2O_EFFECT_LAST_FRAMES, N2O_EFFECT_LAST_FRAMES, _id);
}

uint32_t TankNumbers::boostFrames() const { return effects(N2O).at(_id).left_frames; }

bool TankNumbers::isN2OStartup() const { return boostFrames() > StartupEnd; }

double TankNumbers::N2OStartupLineAcc() const {
    // From 150 frames down to 129 the ratio falls from 1 to 1/22. The full factor of 3 holds down
    // to 0.66 and then fades: at 139 frames, 0.5 / 0.66 * 3 gives about 2.27. Below 128 frames the
    // result is negative, so isN2OStartup() has to be checked first.
    const double ratio = (double(boostFrames()) - StartupEnd) / N20_STARTUP_FRAMES;
    return N20_STARTUP_ACC_FACTOR * defaultLineAccFactor * std::min(ratio / N20_FADING_RATIO, 1.0);
}
