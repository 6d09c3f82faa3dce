#pragma once
#include <list>

#include "battle/display/BulletLineDisplayObject.h"
#include "battle/display/HeadIcon3D.h"
#include "battle/display/TankSkillEffects.h"
#include "ui/animation/QXAnimationAgent.h"

class PlayerIconDisplayObject;

// One tank as it is seen: between the ticks, with its shadow, its shots and at last its wreck.
class PlayerDisplayObject : public TankShow {
public:
    static PlayerDisplayObject& of(const battle::Player& player);

    explicit PlayerDisplayObject(battle::Player& player);
    ~PlayerDisplayObject() override;

    TankDisplayObject* tank() override { return _tank.get(); }
    NamePlate* playerIconDisplayObject() override;
    HeadMark* headIcon3D() override { return &_headIcon3D; }
    mat4 displayTurretTransform() override { return _turret->matrix4x4(); }
    bool visible() const override { return _visible; }
    void setVisible(bool visible) override { _visible = visible; }

    void addToScene() override;
    void update(double dt) override;
    void updatePlayIcon() override;

    void fire() override;
    void explosion(dvec3 position) override;
    void tankShake(double localX, double localY) override;
    void setAlive(bool alive) override;
    void setBurning(bool burning) override;
    void setDissmissed(bool isDissmissed) override;
    void onHealthChanged(double unclampedHP, double defaultHP) override;
    void handle3DHeadIconChanged(int32_t value, HEAD_ICON_TYPE mode) override;
    void applyEffect(uint32_t type) override;
    void unapplyEffect(uint32_t type) override;

    TankSkillEffects& skills() { return _skills; }
    PlayerIconDisplayObject* plate() const { return _plate.get(); }  // the local tank has none
    const Transform3D& displayTransform() const { return *_body; }
    glm::dvec2 getFireStartPoint() const;  // the turret's pivot, on the ground
    bool isBushHidden() const;             // from the local player

private:
    void updateLocalToWorld();
    void updateModel();
    void shake(double axis);
    void refreshDissolve();
    mat4 muzzle();

    battle::Player& _player;
    const Ref<TankDisplayObject> _tank;
    Ref<PlayerIconDisplayObject> _plate;
    const Ref<Transform3D> _body = make<Transform3D>(), _turret = make<Transform3D>();
    PoolSlot _shadow, _burning{_body}, _bodyCrush{_body}, _turretCrush{_turret};
    glm::dvec2 _shadowSize{0};
    HeadIcon3D _headIcon3D;
    TankSkillEffects _skills{_player, *this};
    std::list<BulletLineDisplayObject> _bulletLines;
    QXAnimationAgent _shakes;
    uint32_t _lastHealth = 0;
    bool _visible = false;
};
