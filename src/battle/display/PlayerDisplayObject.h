#pragma once
#include <list>

#include "battle/display/BulletLineDisplayObject.h"
#include "battle/display/HeadIcon3D.h"
#include "battle/display/SunShadow.h"
#include "battle/display/TankSkillEffects.h"
#include "ui/animation/QXAnimationAgent.h"

class PlayerIconDisplayObject;
class TankDisplayObject;

// Displays one tank, interpolated between the ticks, with its shadow, its shots and its wreck.
class PlayerDisplayObject : public TankShow {
public:
    static PlayerDisplayObject& of(const battle::Player& player);

    explicit PlayerDisplayObject(battle::Player& player);
    ~PlayerDisplayObject() override;

    mat4 displayTurretTransform() override { return _turret->matrix4x4(); }
    bool isDissolved() const override;

    void addToScene() override;
    void update(double dt) override;

    void fire() override;
    void explosion(dvec3 position, bool weakPoint) override;
    void tankShake(double localX, double localY) override;
    void showDamage(uint32_t damage, Hit hit, bool reduced) override;
    void showSkill(SKILL_SPECIAL_EFFECT_TYPE type, bool starts) override { _skills.apply(type, starts); }

    TankDisplayObject& tank() const { return *_tank; }
    PlayerIconDisplayObject* plate() const { return _plate.get(); }  // null for the local tank
    const Transform3D& displayTransform() const { return *_body; }
    glm::dvec2 getFireStartPoint() const;  // x and z of the turret's pivot
    bool isBushHidden() const;             // a bush hides the tank from the local player

private:
    bool throwsShadow() const;
    void showScope();
    void showLife();
    void showDismissal();
    void showInBush();
    void showMark(double dt);
    void updateLocalToWorld();
    void updateSunShadow();
    bool isPlainTarget() const;
    bool isInLens();
    void updateModel(double dt);
    void shake(double axis);
    void refreshDissolve();
    mat4 muzzle();

    battle::Player& _player;
    const Ref<TankDisplayObject> _tank;
    Ref<PlayerIconDisplayObject> _plate;
    const Ref<Transform3D> _body = make<Transform3D>(), _turret = make<Transform3D>();
    PoolSlot _shadow, _bodyCrush{_body}, _turretCrush{_turret}, _wreckFire;
    glm::dvec2 _shadowSize{0};
    std::unique_ptr<SunShadow> _sunShadow;
    HeadIcon3D _headIcon3D;
    TankSkillEffects _skills{_player, *this};
    std::list<BulletLineDisplayObject> _bulletLines;
    QXAnimationAgent _shakes;
    std::optional<bool> _isAlive;
    double _aimed = 0;    // 1 while the player aims at this tank, -1 while at another; changes the brightness
    double _outline = 0;  // width of the outline around the target, in pixels
    bool _isDissmissed = true, _inScope = false;
    // Set only for the local tank: the tank that its scope shows in detail.
    const battle::Player* _inLens = nullptr;
};
