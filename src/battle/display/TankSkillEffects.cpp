#include "battle/display/TankSkillEffects.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "engine/scene/Camera.h"
#include "sound/SoundController.h"
#include "world/EntityDisplayManager.h"

using enum SKILL_SPECIAL_EFFECT_TYPE;

namespace {

void keep(PoolSlot& slot, std::string_view pool, double radius = 10) {
    if (!slot) slot.apply(pool, radius);
}

}  // namespace

void TankSkillEffects::applySkillSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type) {
    PlayerSoundObject& sounds = _player.soundObject();
    auto& pools = *EntityDisplayManager::instance();
    const auto here = [this] { return make<Transform3D>(_show.displayTransform()); };
    switch (type) {
        case CRITICAL_STRIKE:
            _show.specEff_critical_strike = true;
            break;
        case HIGH_INJURY_FIRE:
            if (!std::exchange(_show.specEff_high_injury_fire, true)) sounds.playSkillFire(true);
            keep(_fire, "burning");
            break;
        case BOMBER_PREPARE:
            _bomberMarks.emplace_back(here()).apply("skill_boom_prepare", 2);
            break;
        case BOMBER:
            SoundController::playAtPosition("bomber." + std::to_string(_player.id), _player.position());
            pools.apply("skill_boom", 2, here());
            break;
        case HUNTER_MARK:
            sounds.playHunterMark();
            if (auto* plate = _show.plate()) plate->setHunterMarkVisible(true);
            keep(_hunterMark, "hunter_mark");
            break;
        case REPAIR_PACKAGE:
            sounds.playRepairPackage();
            setRepairing(true);
            break;
        case ELECTROMAGNETIC:
            sounds.playElectromagnetic();
            _isShielded = true;
            keep(_shield, "electromagnetic_shield");
            keep(_halo, "electromagnetic_halo");
            break;
        case RADAR_JAMMING:
            sounds.playRadarJamming();
            pools.apply("radar_jamming", 10, _pulse = here());
            break;
        case RADAR_JAMMING_RECEIVER:
            if (_player.isOwner) _player.world.hud().setMinimapAnimation();
            setJammed(true);
            keep(_receiver, "radar_jamming_receiver");
            break;
        case EXPLOSION_SEED_BOOM:
            pools.apply("explosion_seed_boom", 2, here());
            break;
    }
    update();
}

void TankSkillEffects::unapplySkillSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type) {
    switch (type) {
        case HIGH_INJURY_FIRE:
            if (std::exchange(_show.specEff_high_injury_fire, false))
                _player.soundObject().playSkillFire(false);
            _fire.release();
            break;
        case BOMBER_PREPARE:
            if (!_bomberMarks.empty()) _bomberMarks.pop_front();
            break;
        case HUNTER_MARK:
            if (auto* plate = _show.plate()) plate->setHunterMarkVisible(false);
            _hunterMark.release();
            break;
        case REPAIR_PACKAGE:
            setRepairing(false);
            break;
        case ELECTROMAGNETIC:
            _isShielded = false;
            _shield.release();
            _halo.release();
            break;
        case RADAR_JAMMING_RECEIVER:
            setJammed(false);
            _receiver.release();
            break;
        default:  // the others end by themselves
            break;
    }
}

void TankSkillEffects::showExplosionSeedRange(bool shown) {
    shown ? keep(_range, "explosion_seed_range", 25) : _range.release();
    update();
}

void TankSkillEffects::setRepairing(bool repairing) {
    _show.specEff_repair_package = repairing;
    if (_player.isOwner) return _player.world.hud().showHealthChange(repairing);
    _show.plate()->setRepairing(repairing);
}

// The jammed player loses sight of his foes' plates.
void TankSkillEffects::setJammed(bool jammed) {
    if (std::exchange(_isJammed, jammed) == jammed || !_player.isOwner) return;
    for (const auto& tank : _player.world.players()) {
        auto* plate = PlayerDisplayObject::of(*tank).plate();
        if (plate && !tank->isSameTeam(_player)) jammed ? plate->setDissolve() : plate->cancelDissolve();
    }
}

void TankSkillEffects::update() {
    const Transform3D& body = _show.displayTransform();
    const double scale = _show.isBushHidden() ? 0 : 1;
    if (_fire) {
        *_fire.transform = body;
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
    if (_shield) placeShield(_player.isOwner && _player.scopeMode() ? 0 : scale);
    if (_receiver) placeReceiver();
}

// The shield is brightest at its rim, so it always turns its face to the camera.
void TankSkillEffects::placeShield(double scale) {
    const Transform3D& body = _show.displayTransform();
    const vec3 eye = _player.world.camera()->position(),
               view = _player.world.cameraController().targetDirection();
    Transform3D& shield = *_shield.transform;
    shield.setTo(body.x(), 0, body.z());
    shield.setScale(scale, scale, scale);
    shield.setRotate(std::atan2(-view.y, std::hypot(view.x, view.z)),
                     std::atan2(body.x() - eye.x, body.z() - eye.z), 0);
}

// It floats before the turret, and shrinks near the camera.
void TankSkillEffects::placeReceiver() {
    const glm::dvec2 pivot = _show.getFireStartPoint();
    const dvec3 base(pivot.x, _show.gunPosition.y - 1, pivot.y),
        toEye = dvec3(_player.world.camera()->position()) - base;
    const double distance = glm::length(toEye), scale = std::min(distance / 20, 1.);
    const dvec3 at = distance > 0 ? base + toEye * (4 / distance) : base;
    _receiver.transform->setTo(at.x, at.y, at.z);
    _receiver.transform->setScale(scale, scale, scale);
}
