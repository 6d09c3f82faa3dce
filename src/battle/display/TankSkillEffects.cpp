/*
 * Keeps the pooled skill effects of one tank in step with its state. Short effects start in
 * apply() when an event arrives and then play by themselves. Lasting ones are polled: update()
 * compares each slot with what the player currently has, fills or releases it, and then writes the
 * new place into the transform that the slot holds. The shield and its halo share one transform,
 * so placing the shield places both.
 */
#include "battle/display/TankSkillEffects.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "engine/scene/Camera.h"
#include "world/EntityDisplayManager.h"

using enum SKILL_SPECIAL_EFFECT_TYPE;

// Effects with a slot last until the server ends them; the others end with their animation.
struct TankSkillEffects::EffectStyle {
    SKILL_SPECIAL_EFFECT_TYPE type;
    const char* pool;
    double radius;
    PoolSlot TankSkillEffects::* slot = nullptr;
};
// A row without a slot is played by apply(), and a row with a slot is left to update(). A type may
// have several rows, as ELECTROMAGNETIC does.
const TankSkillEffects::EffectStyle TankSkillEffects::EffectStyles[] = {
    {HIGH_INJURY_FIRE, "burning", 10, &TankSkillEffects::_fire},
    {BOMBER, "skill_boom", 2},
    {HUNTER_MARK, "hunter_mark", 10, &TankSkillEffects::_hunterMark},
    {ELECTROMAGNETIC, "electromagnetic_shield", 10, &TankSkillEffects::_shield},
    {ELECTROMAGNETIC, "electromagnetic_halo", 10, &TankSkillEffects::_halo},
    {RADAR_JAMMING, "radar_jamming", 10},
    {RADAR_JAMMING_RECEIVER, "radar_jamming_receiver", 10, &TankSkillEffects::_receiver},
    {EXPLOSION_SEED_BOOM, "explosion_seed_boom", 2}};

// A new transform is made for each call, so an effect stays where the tank was at that moment. The
// exception is the jamming pulse: `_pulse` shares its transform, and update() goes on moving it. A
// second pulse takes over `_pulse`, and the first one then stops following.
void TankSkillEffects::apply(SKILL_SPECIAL_EFFECT_TYPE type, bool starts) {
    const auto here = make<Transform3D>(_show.displayTransform());
    if (type == BOMBER_PREPARE) {
        if (starts) {
            _bomberMarks.emplace_back(here).apply("skill_boom_prepare", 2);
        } else if (!_bomberMarks.empty()) {
            // An end event doesn't say which mark it means, so the oldest one goes. An end without
            // a mark is ignored.
            _bomberMarks.pop_front();
        }
    }
    for (const EffectStyle& style : EffectStyles) {
        if (style.type == type && !style.slot && starts)
            EntityDisplayManager::instance()->apply(style.pool, style.radius, here);
    }
    if (type == RADAR_JAMMING && starts) _pulse = here;
}

// While the player's radar is jammed, the plates of enemies are hidden.
void TankSkillEffects::setJammed(bool jammed) {
    // The new state is stored before the owner is checked. Plates change only when the state
    // flips, not on each update.
    if (std::exchange(_isJammed, jammed) == jammed || !_player.isOwner) return;
    for (const auto& tank : _player.world.players()) {
        auto* plate = PlayerDisplayObject::of(*tank).plate();
        if (plate && !tank->isSameTeam(_player)) jammed ? plate->setDissolve() : plate->cancelDissolve();
    }
}

void TankSkillEffects::update() {
    const auto show = [](PoolSlot& slot, const char* pool, double radius, bool isOn) {
        // Acts only on a difference, so a running effect isn't started again in each frame.
        if (bool(slot) != isOn) isOn ? slot.apply(pool, radius) : slot.release();
    };
    for (const EffectStyle& style : EffectStyles) {
        if (style.slot)
            show(this->*style.slot, style.pool, style.radius, _player.haveSpecialEffect(style.type));
    }
    show(_range, "explosion_seed_range", 25, _player.numericalObject.haveEffect(EFFECT_TYPE::EXPLOSION_SEED));
    setJammed(_player.haveSpecialEffect(RADAR_JAMMING_RECEIVER));

    const Transform3D& body = _show.displayTransform();
    // A tank hidden in a bush keeps its slots, but its fire and shield shrink to nothing. They
    // reappear without a restart.
    const double scale = _show.isBushHidden() ? 0 : 1;
    if (_fire) {
        *_fire.transform = body;
        // Must follow the assignment of the whole transform, which would otherwise replace the
        // scale.
        _fire.transform->setScale(scale, scale, scale);
    }
    if (_hunterMark) {
        const glm::dvec2 pivot = _show.getFireStartPoint();
        _hunterMark.transform->setTo(pivot.x, 0.1, pivot.y);
    }
    if (_pulse) {
        *_pulse = body;
        _pulse->setY(0.1);
    }
    if (_range) {
        _range.transform->setTo(body.x(), 0.1, body.z());
        _range.transform->setScale(1.1, 1.1, 1.1);
    }
    // The owner's shield is also hidden in the scope, where it would cover the view.
    if (_shield) placeShield(_player.isOwner && _player.scopeMode() ? 0 : scale);
    if (_receiver) placeReceiver();
}

// The shield always faces the camera, so that its bright rim surrounds the tank.
void TankSkillEffects::placeShield(double scale) {
    const Transform3D& body = _show.displayTransform();
    const vec3 eye = _player.world.camera()->position(),
               view = _player.world.cameraController().targetDirection();
    Transform3D& shield = *_shield.transform;
    shield.setTo(body.x(), 0, body.z());
    shield.setScale(scale, scale, scale);
    // The pitch comes from the viewing direction and the yaw from the line between camera and
    // tank. A camera looking 30° down gives a pitch of +30°, and a tank straight along +x from the
    // camera a yaw of 90°.
    shield.setRotate(std::atan2(-view.y, std::hypot(view.x, view.z)),
                     std::atan2(body.x() - eye.x, body.z() - eye.z), 0);
}

// Places the mark of a tank whose radar is jammed: in front of the turret, and smaller near the camera.
void TankSkillEffects::placeReceiver() {
    const glm::dvec2 pivot = _show.getFireStartPoint();
    const dvec3 base(pivot.x, _show.gunPosition.y - 1, pivot.y),
        toEye = dvec3(_player.world.camera()->position()) - base;
    // At 10 m from the camera the scale is 0.5, and from 20 m on it stays 1.
    const double distance = glm::length(toEye), scale = std::min(distance / 20, 1.);
    // Moves the mark 4 m towards the camera. The check avoids a division by zero when the camera
    // is exactly at the base.
    const dvec3 at = distance > 0 ? base + toEye * (4 / distance) : base;
    _receiver.transform->setTo(at.x, at.y, at.z);
    _receiver.transform->setScale(scale, scale, scale);
}
