#include "battle/display/PlayerDisplayObject.h"

#include <numbers>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/PlayerFollowCameraController.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "runtime/base/Numbers.h"
#include "shell/Configuration.h"
#include "world/EntityDisplayManager.h"
#include "world/TankDisplayObject.h"
#include "world/TankInfoManager.h"

namespace {

using glm::dvec2;
using std::numbers::pi;

constexpr double ShieldRadius = 5;

dvec2 onGround(dvec3 point) { return {point.x, point.z}; }

// How much sooner a shot ends that meets the shield round `centre`; 0 where it does not.
double shieldCut(dvec2 start, dvec2 hit, dvec2 centre) {
    const double length = glm::distance(start, hit);
    if (length == 0) return 0;
    const dvec2 toCentre = centre - hit;
    const double along = glm::dot(toCentre, hit - start) / length,
                 halfChord2 = ShieldRadius * ShieldRadius - (glm::dot(toCentre, toCentre) - along * along);
    return halfChord2 > 0 ? std::max(0., std::sqrt(halfChord2) - along) : 0;
}

void showOnce(std::string_view pool, double radius, const mat4& place) {
    const auto transform = make<Transform3D>();
    transform->copyFormMatrix3D(place);
    EntityDisplayManager::instance()->apply(pool, radius, transform);
}

}  // namespace

PlayerDisplayObject& PlayerDisplayObject::of(const battle::Player& player) {
    return static_cast<PlayerDisplayObject&>(player.displayObject());
}

PlayerDisplayObject::PlayerDisplayObject(battle::Player& player)
    : _player(player), _tank(make<TankDisplayObject>()) {
    const TankInfo& looks = player.tankInfo;
    _tank->setVisible(false);
    _tank->far = !player.isOwner;
    _tank->setTankModel(looks.tankModelID);
    _tank->setSkin(looks.tankSkinID);
    _tank->setPattern(looks.tankPatternID, looks.tankPatternDurability);
    _tank->setDecal(looks.tankDecalID, looks.tankDecalDurability);
    _tank->setComposedPattern(looks.tankComposedPatternID);
    if (const TankModelInfo* model = _tank->modelInfo()) {
        gunPosition = model->gunMuzzlePoisiton;
        radius = std::max(std::hypot(model->bodyLength, model->bodyWidth) / 2,
                          glm::length(dvec3(model->turretPosition)) + gunPosition.z) +
                 0.5;
        _shadowSize = {model->bodyWidth * 1.5, model->bodyLength * 1.2};
    }
    if (player.isOwner) return;
    _plate = make<PlayerIconDisplayObject>(player);
    _plate->join(player.world);
}

PlayerDisplayObject::~PlayerDisplayObject() {
    _tank->dispose();
    if (_plate && !_plate->disposed()) _plate->removeFromParent(true);
}

NamePlate* PlayerDisplayObject::playerIconDisplayObject() { return _plate.get(); }

void PlayerDisplayObject::addToScene() { _player.world.displayObject()->addChild(_tank); }

void PlayerDisplayObject::setDissmissed(bool isDissmissed) {
    _visible = !isDissmissed;
    if (_plate) _plate->setVisible(_visible);
    _headIcon3D.setVisible(!isDissmissed);  // it would look like a treasure that lies there
    if (!isDissmissed) return _shadow.apply("tankShadow", radius);
    for (PoolSlot* item : {&_shadow, &_bodyCrush, &_turretCrush}) item->release();
    _bulletLines.clear();  // nobody moves them any more
}

// --- Each frame ---

void PlayerDisplayObject::update(double dt) {
    updateLocalToWorld();
    if (_player.isAlive()) updateModel();
    if (_player.isOwner)
        static_cast<PlayerFollowCameraController&>(_player.world.cameraController()).update(dt);
    _skills.update();
    _headIcon3D.updateHeadIcon(dt);
    std::erase_if(_bulletLines, [dt](BulletLineDisplayObject& line) { return !line.update(dt); });
}

bool PlayerDisplayObject::isBushHidden() const {
    const battle::Player* local = _player.world.localPlayer();
    return local && !_player.isSameTeam(*local) && !_player.isInBrushwoodHideTank().empty();
}

dvec2 PlayerDisplayObject::getFireStartPoint() const {
    return onGround(_body->translate() + dvec3(_body->direction2D()) * _player.pivot);
}

void PlayerDisplayObject::updateLocalToWorld() {
    const dvec2 at = _player.displayPosition();
    const double heading = _player.displayAngle(), aim = heading + _player.turretDisplayAngle();
    const bool hidden = isBushHidden();
    _body->setTo(at.x, 0, at.y);
    _body->setRotateY(heading);

    // The turret's model has the tank's origin, but turns about its pivot.
    _turret->setRotateY(aim);
    const dvec2 origin = getFireStartPoint() - onGround(_turret->direction2D()) * _player.pivot;
    _turret->setTo(origin.x, 0, origin.y);

    Transform3D& shadow = *_shadow.transform;
    shadow.setTo(at.x, 0.1, at.y);
    shadow.setRotate(pi / 2, heading, 0);
    hidden ? shadow.setScale(0, 0, 0) : shadow.setScale(_shadowSize.x, _shadowSize.y, 1);
    _tank->updateLocalToWorld(at, aim, heading, hidden);
}

void PlayerDisplayObject::updateModel() {
    // The scope's view shakes with the turret, though the tank itself is not drawn then.
    if (_shakes.update(_player.inFrustum() || _player.isOwner)) {
        _shakes.updateTransform(*_turret);
        _shakes.updateTransform(*_body);
    }
    _tank->inView = _player.inFrustum();
    _tank->place(_body->matrix4x4(), _turret->matrix4x4());
    _tank->updateShader();
}

void PlayerDisplayObject::updatePlayIcon() {
    screenPoint = _player.world.getScreenPosition(vec3(_body->x(), gunPosition.y + 1, _body->z()));
    const double near = 1 - (std::clamp<double>(screenPoint.z, 40, 80) - 40) / 40;
    const battle::Player* local = _player.world.localPlayer();
    const double scale = local && local->scopeMode() ? 1 + 0.5 * near : 0.6 + 0.4 * near;
    // A tank beside the camera touches the view while its middle is behind the lens.
    if (screenPoint.z <= 0) return _plate->setVisible(false);
    _plate->showIcon(glm::floor(dvec2(screenPoint.x, screenPoint.y - _plate->getAdaptY(20)) + 0.5), scale);
}

// --- Shots ---

void PlayerDisplayObject::shake(double axis) {
    const auto swing = make<QXAnimationShakeEx>();
    swing->setShakeParam(pi / 270, 1, uint32_t(8 * Configuration::CLIENT_FRAME_RATE() / 60), axis, 1. / 3,
                         true);
    _shakes.add(swing);
}

void PlayerDisplayObject::tankShake(double localX, double localY) {
    if (localX != 0 || localY != 0) shake(std::atan2(localY, localX) - pi / 2 - _player.displayAngle());
}

mat4 PlayerDisplayObject::muzzle() { return glm::translate(_turret->matrix4x4(), vec3(gunPosition)); }

void PlayerDisplayObject::fire() {
    shake(-_player.displayAngle() - _player.turretDisplayAngle());
    refreshDissolve();
    if ((_player.isOwner && _player.scopeMode()) || Configuration::isLowPerformanceDevice()) return;

    const Aiming::Shot shot = _player.world.aiming().detectFireCollision(_player);
    const mat4 flash = muzzle();
    const dvec2 way = shot.point - onGround(dvec3(flash[3]));
    double length = glm::length(way);
    if (const auto* target = static_cast<battle::Player*>(shot.targetPlayer);
        target && of(*target)._skills.specEff_electromagnetic())
        length -= shieldCut(shot.startPoint, shot.point, target->displayPosition());
    if (length > 0) _bulletLines.emplace_back(vec3(flash[3]), glm::normalize(vec3(way.x, 0, way.y)), length);
    showOnce("firing", 2, flash);
}

void PlayerDisplayObject::explosion(dvec3 position) {
    const dvec2 start = _player.getFireStartPoint();
    dvec2 hit = onGround(position);
    for (const auto& tank : _player.world.players()) {
        int32_t& attacker = tank->numericalObject.hittedPlayerId;
        if (attacker != _player.id || !of(*tank)._skills.specEff_electromagnetic()) continue;
        const double cut = shieldCut(start, hit, tank->displayPosition());
        if (cut == 0 || glm::distance(onGround(dvec3(muzzle()[3])), tank->displayPosition()) <= ShieldRadius)
            continue;
        hit -= glm::normalize(hit - start) * cut;
        attacker = -1;
        break;
    }
    showOnce(std::exchange(show_red_point_explosion, false) ? "redhitting" : "hitting", radius,
             glm::translate(mat4(1), vec3(hit.x, position.y, hit.y)));
}

// Under a jammed radar, a foe shows his plate for a moment when he fires or comes back.
void PlayerDisplayObject::refreshDissolve() {
    const battle::Player* local = _player.world.localPlayer();
    if (!local || _player.isSameTeam(*local) || !of(*local)._skills.specEff_radar_jamming_receiver()) return;
    _plate->cancelDissolve();
    _plate->setDissolve();
}

// --- Life and death ---

void PlayerDisplayObject::setAlive(bool alive) {
    _shakes.reset();
    updateLocalToWorld();
    _tank->setAlive(alive);
    if (alive) {
        _bodyCrush.release();
        _turretCrush.release();
        _tank->place(_body->matrix4x4(), _turret->matrix4x4());
        refreshDissolve();
    } else if (!_player.isDissmissed()) {
        _bodyCrush.apply("tankBodyCrush", radius);
        _turretCrush.apply("tankTurretCrush", radius);
        showOnce("exploding", 10, _body->matrix4x4());
    }
}

void PlayerDisplayObject::setBurning(bool burning) {
    if (burning != bool(_burning)) burning ? _burning.apply("burning", 10) : _burning.release();
}

void PlayerDisplayObject::onHealthChanged(double unclampedHP, double defaultHP) {
    using Hit = PlayerIconDisplayObject::Hit;
    const double hp = std::trunc(unclampedHP);
    const uint32_t health = toU32(std::max(0., std::min(hp, defaultHP)));
    const double share = defaultHP > 0 ? health / defaultHP : 0;
    if (_plate) {
        _plate->setHealth(share);
        const Hit hit = specEff_critical_strike ? Hit::Critical
                        : show_red_point_text   ? Hit::WeakPoint
                                                : Hit::Plain;
        if (_player.numericalObject.hittedByMe && _lastHealth > health)
            _plate->showDamage(toU32(_lastHealth - hp), hit, show_reduce_hit);
    }
    _lastHealth = health;
    specEff_critical_strike = show_red_point_text = show_reduce_hit = false;
    if (_player.isOwner) _player.world.hud().setHealthShare(share);
}

void PlayerDisplayObject::handle3DHeadIconChanged(int32_t value, HEAD_ICON_TYPE mode) {
    if (!value) return _headIcon3D.removeHeadIcon();
    const double lift = mode == HEAD_ICON_TYPE::ARROW ? HeadIcon3D::PLAYER_ARROW_HEIGHT : 0;
    _headIcon3D.createHeadIcon(_player.isOwner, mode, _body, gunPosition.y + lift);
    if (_player.isDissmissed()) _headIcon3D.setVisible(false);
}

void PlayerDisplayObject::applyEffect(uint32_t type) {
    if (type == EFFECT_TYPE::EXPLOSION_SEED) _skills.showExplosionSeedRange(true);
}

void PlayerDisplayObject::unapplyEffect(uint32_t type) {
    if (type == EFFECT_TYPE::EXPLOSION_SEED) _skills.showExplosionSeedRange(false);
}
