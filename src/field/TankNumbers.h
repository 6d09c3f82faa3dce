#pragma once
#include <array>
#include <map>

#include "data/SkillCodes.h"

struct TankInfo;

// The numbers of one tank in battle: hit points, handling, magazine, aiming error and timed effects. Time is
// counted in frames of 1/15 s. Subclasses can override the on...() functions to show changes.
class TankNumbers {
public:
    static constexpr double MIN_HIT_ADDITION = 0.5, AMPLIFY = 1, MAX_LIMIT = 0.9, LEN_LIMIT_FACTOR = 1.5;
    static constexpr double NORMAL_MAX_ERROR_DEGREE = 2;
    static constexpr double SCOPE_MAX_ERROR_DEGREE = 1;
    static constexpr double ERROR_DEGREE_INCREASE = 0.75, ERROR_DEGREE_DECREASE = 0.15;
    static constexpr double ERROR_LIMIT_SPEED_SQUARE = 4;
    static constexpr uint32_t N2O_EFFECT_LAST_FRAMES = 150, N20_STARTUP_FRAMES = 22;
    static constexpr double N20_EFFECT_VALUE = 0.5, N20_STARTUP_ACC_FACTOR = 3, N20_FADING_RATIO = 0.66;

    struct EffectInfo {
        uint32_t left_frames = 0, total_frames = 0;
        double value = 0;
        double fireRate = 0;  // added to the tank's fire rate while the effect lasts
        // An effect with a value stays on until unapplyEffect() is called, even if no frames are left.
        bool isOn() const { return left_frames > 0 || value != 0; }
    };
    using Effects = std::map<int32_t, EffectInfo>;  // by the id of the tank that caused them
    // An effect that has just started. `leftFrames` counts from now, not from when the server sent the
    // message.
    struct Start {
        EFFECT_TYPE type;
        double value, maxValue;
        int32_t leftFrames;
    };

    // With `endsOwnEffects`, effects end when their frames have run out; otherwise only by unapplyEffect.
    TankNumbers(int32_t id, const TankInfo& tank, bool endsOwnEffects);
    virtual ~TankNumbers() = default;

    uint32_t defaultHP = 0, defaultFireDamage = 0, defaultSkillDamageBase = 0;
    double defaultLineAccFactor = 0, defaultAngAccFactor = 0, defaultTurretAccFactor = 0;
    int32_t defaultFireCoolDownFrames = 0;
    double lineAccFactor = 0, angAccFactor = 0, turretAccFactor = 0;
    int32_t fireCoolDownFrames = 0;  // to reload the whole magazine
    bool scopeMode = false;          // halves the aiming error; hull and turret have no minimum speed
    bool isInvincible = false;
    int32_t hittedPlayerId = -1;  // the last attacker
    bool havaeReduceHit = false;

    double defaultMaxLinearSpeed() const { return defaultLineAccFactor; }
    // `paid`: the player has paid to return to the battle at once, and keeps most effects.
    void reset2DefaultValue(bool paid = false);

    double HP() const { return _HP; }
    void setHP(double value);
    void hitted(double damage, int32_t attackerId, bool shock);
    // Returns the damage factor of a shot by this tank, or 0 for a miss. `distance` is from the line of fire
    // to the target's turret, `halfLength` is half the length of the target.
    double getHitAddition(double distance, double halfLength) const;
    double MAX_HIT_ADDITION() const { return _maxHitAddition; }
    bool showRedExplosion() const { return _showRedExplosion; }

    void fire();
    bool canFire() const;
    uint32_t tankAmmo() const { return _ammo; }  // shells in a full magazine, at least 1
    int32_t getFireCoolDownFramesPerFire() const;
    int32_t fireOverheatingFrames() const { return _fireOverheatingFrames; }
    uint32_t shells() const;
    struct Ring {
        double left, right;
    };
    Ring coolingRing() const;  // where the sight's two reloading arcs end, as fractions of a full circle
    double errorDegree() const { return _errorDegree; }
    // Reloads and steadies the gun for one frame. `unsteady` keeps the aiming error at its maximum.
    void cool(double speedSquare, bool unsteady);

    // applyEffect() and unapplyEffect() throw for an unknown type. `frame` is the frame number in the
    // server's message, and shows how late the message is.
    void applyEffect(uint32_t type, double value, double maxValue, int32_t frame, int32_t leftFrames,
                     int32_t totalFrames, int32_t fromID);
    void unapplyEffect(uint32_t type, int32_t frame, int32_t fromID);
    bool haveEffect(EFFECT_TYPE type, int32_t fromID) const;
    bool haveEffect(EFFECT_TYPE type) const;  // from any tank
    const Effects& effects(EFFECT_TYPE type) const { return _effectTable[num(type)]; }
    void updateEffect();

    void n2o();
    uint32_t boostFrames() const;  // remaining frames of the N2O boost that the tank itself started
    bool isN2OStartup() const;
    double N2OStartupLineAcc() const;

protected:
    virtual int32_t remoteFrame() const { return 0; }  // the server's current frame, to detect late messages
    virtual void onHealthChanged() {}
    // Called after the numbers and the table of effects have changed.
    virtual void onEffectStarted(const Start&) {}
    virtual void onEffectEnded(EFFECT_TYPE) {}

private:
    double maxErrorDegree() const { return scopeMode ? SCOPE_MAX_ERROR_DEGREE : NORMAL_MAX_ERROR_DEGREE; }
    int32_t lateness(int32_t frame) const;
    double fireRate() const;
    void setCoolDown(int32_t frames, int32_t lag, bool faster);

    int32_t _id;
    uint32_t _ammo;
    double _maxHitAddition;
    bool _showRedExplosion, _endsOwnEffects;
    uint32_t _HP = 0;
    int32_t _fireOverheatingFrames = 0;
    double _errorDegree = 0;
    std::array<Effects, num(EFFECT_TYPE::MAX_EFFECT_TYPE)> _effectTable;
};
