#include "battle/display/PlayerDisplayObject.h"

#include <numbers>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/PlayerFollowCameraController.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "battle/hud/HudParts.h"
#include "engine/scene/Scene.h"
#include "shell/Configuration.h"
#include "world/EntityDisplayManager.h"
#include "world/TankDisplayObject.h"
#include "world/TankInfoManager.h"

namespace {

using glm::dvec2;
using enum SKILL_SPECIAL_EFFECT_TYPE;
using std::numbers::pi;

constexpr double ShieldRadius = 5;

dvec2 onGround(dvec3 point) { return {point.x, point.z}; }

// Returns by how much the shield around `centre` shortens a shot, or 0 if the shot doesn't hit it.
double shieldCut(dvec2 start, dvec2 hit, dvec2 centre) {
    const double length = glm::distance(start, hit);
    if (length == 0) return 0;
    const dvec2 toCentre = centre - hit;
    const double along = glm::dot(toCentre, hit - start) / length,
                 halfChord2 = ShieldRadius * ShieldRadius - (glm::dot(toCentre, toCentre) - along * along);
    return halfChord2 > 0 ? std::max(0., std::sqrt(halfChord2) - along) : 0;
}

// Returns the tint of a tank, with its strength as alpha. Friends are green and enemies red, like their names
// and bars. Brightness varies, and enemies have two shades of red, so that each tank can be recognised in a
// crowd. Bought patterns are tinted less. The player's own tank has no tint: it looks as in the garage.
std::optional<vec4> tintOf(const battle::Player& tank, bool inLens) {
    if (tank.isOwner) return std::nullopt;
    constexpr vec3 Moss(.44, .64, .25), FarMoss(.52, .8, .33), Crimson(1.6, .1, .12), Rust(1.5, .15, .1),
        Steel(.5, .85, 1.6);
    const bool hasPattern = tank.tankInfo.tankPatternID;
    const float tone = .7f + .2f * (tank.id % 3);
    vec3 color;
    float share;
    if (tank.flag == FLAG_TYPE::BLUE_FLAG) {
        // Near friends don't need a bright colour to be found.
        const battle::Player* local = tank.world.localPlayer();
        const double away = local ? glm::distance(tank.displayPosition(), local->displayPosition()) : 0;
        color = tone * glm::mix(Moss, FarMoss, float(glm::smoothstep(15., 30., away)));
        share = hasPattern ? .6f : .85f;
    } else {
        color = hud::colourOf(tank) == hud::Blue ? Steel : tank.id % 2 ? Crimson : Rust;
        // Brightens enemies that have a pattern: most patterns are dark, and a brown enemy would look like a
        // wreck.
        color *= hasPattern ? 1.25f * tone : tone;
        share = hasPattern ? .85f : 1;
    }
    // The scope draws tanks with another shader, which needs a brighter but more transparent tint.
    return inLens ? vec4(glm::pow(color, vec3(.65f)), .78f * share) : vec4(color, share);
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
    if (!player.isOwner) _tank->playerId = player.role_id ? player.role_id : player.id;
    _tank->sideColor = tintOf(player, false);  // set before the model, which may be displayed at once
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
        if (TankDisplayObject::showsDetail()) _sunShadow = std::make_unique<SunShadow>(*model);
    }
    if (player.isOwner) return;
    _plate = make<PlayerIconDisplayObject>(player);
    _plate->join(player.world);
}

PlayerDisplayObject::~PlayerDisplayObject() {
    _tank->dispose();
    if (_plate && !_plate->disposed()) _plate->removeFromParent(true);
}

bool PlayerDisplayObject::isDissolved() const { return _plate && _plate->alpha() == 0; }

void PlayerDisplayObject::addToScene() {
    _player.world.displayObject()->addChild(_tank);
    if (_sunShadow) _sunShadow->addTo(*_player.world.displayObject());
}

// --- Each frame ---

void PlayerDisplayObject::update(double dt) {
    showScope();
    showLife();
    showDismissal();
    if (!_isDissmissed || _player.isOwner) {  // a player who rejoins as a wreck still needs a camera position
        showInBush();
        updateLocalToWorld();
        if (_player.isAlive()) updateModel(dt);
        if (_player.isOwner)
            static_cast<PlayerFollowCameraController&>(_player.world.cameraController()).update(dt);
    }
    _skills.update();
    updateSunShadow();
    showMark(dt);
    std::erase_if(_bulletLines, [dt](BulletLineDisplayObject& line) { return !line.update(dt); });
}

void PlayerDisplayObject::showScope() {
    const bool inScope = _player.isOwner && _player.scopeMode();
    if (std::exchange(_inScope, inScope) == inScope) return;
    _inLens = nullptr;
    _tank->setVisible(!inScope);
    _tank->removeComposedPattenParticle();
    if (!inScope) _tank->addComposedPattenParticle();
}

void PlayerDisplayObject::showLife() {
    const bool isAlive = _player.isAlive();
    if (_isAlive == isAlive) return;
    _isAlive = isAlive;
    _shakes.reset();
    _tank->setAlive(isAlive);
    if (isAlive) {
        for (PoolSlot* item : {&_bodyCrush, &_turretCrush, &_wreckFire}) item->release();
        refreshDissolve();
    } else if (!_player.isDissmissed()) {
        updateLocalToWorld();
        _bodyCrush.apply("tankBodyCrush", radius);
        _turretCrush.apply("tankTurretCrush", radius);
        // The large radius starts the smoke before the wreck comes into view. So the player sees smoke that
        // has already risen.
        _wreckFire.apply("wreck", 30);
        showOnce("exploding", 10, _body->matrix4x4());
    }
}

void PlayerDisplayObject::showDismissal() {
    const bool isDissmissed = _player.isDissmissed();
    if (std::exchange(_isDissmissed, isDissmissed) == isDissmissed) return;
    if (!isDissmissed) return _shadow.apply("tankShadow", radius);
    for (PoolSlot* item : {&_shadow, &_bodyCrush, &_turretCrush, &_wreckFire}) item->release();
}

// In a bush, the player's own tank is transparent, and an enemy is invisible.
void PlayerDisplayObject::showInBush() {
    const battle::Player* local = _player.world.localPlayer();
    if (!local || !_player.isAlive() || (!_player.isOwner && _player.isSameTeam(*local))) return;
    if (!_player.isOwner) _tank->setVisible(!_player.isHidden);
    const double alpha = _player.isOwner    ? _player.isInBrushwoodHideTank().empty() ? 1 : 0.5
                         : _player.isHidden ? 0
                                            : 1;
    alpha == 1 ? _tank->playShowTank() : _tank->playHideTank(alpha);
}

// Hides the icon together with its tank, or it would look like a pickup.
void PlayerDisplayObject::showMark(double dt) {
    const HEAD_ICON_TYPE mode = _player.headIcon();
    if (mode == HEAD_ICON_TYPE::NULL_ || _isDissmissed || _player.isHidden)
        return _headIcon3D.removeHeadIcon();
    const double lift = mode == HEAD_ICON_TYPE::ARROW ? HeadIcon3D::PLAYER_ARROW_HEIGHT : 0;
    _headIcon3D.createHeadIcon(_player.isOwner, mode, _body, gunPosition.y + lift);
    _headIcon3D.updateHeadIcon(dt);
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
    if (_player.isOwner)
        _player.world.scene().properties.setProperty("ownTank",
                                                     vec4(at, onGround(dvec3(_body->direction2D()))));

    // The turret's model has its origin at the tank's centre, but must turn about the turret's pivot.
    _turret->setRotateY(aim);
    const dvec2 origin = getFireStartPoint() - onGround(_turret->direction2D()) * _player.pivot;
    _turret->setTo(origin.x, 0, origin.y);

    // Sets only the position, so that the wind has the same direction at every wreck.
    _wreckFire.transform->setTo(at.x, 0, at.y);

    Transform3D& shadow = *_shadow.transform;
    shadow.setTo(at.x, 0.1, at.y);
    shadow.setRotate(pi / 2, heading, 0);
    throwsShadow() ? shadow.setScale(_shadowSize.x, _shadowSize.y, 1) : shadow.setScale(0, 0, 0);
    _tank->updateLocalToWorld(at, aim, heading, hidden);
}

// There is no shadow in a bush: it would reveal an enemy, and show through the player's own tank, which is
// transparent there.
bool PlayerDisplayObject::throwsShadow() const {
    return !isBushHidden() && !(_player.isOwner && !_player.isInBrushwoodHideTank().empty());
}

void PlayerDisplayObject::updateSunShadow() {
    if (!_sunShadow) return;
    const auto* fall = _player.world.scene().properties.getProperty("shadowFall").get<vec4>();
    if (!fall || _isDissmissed || _player.isHidden || !throwsShadow()) return _sunShadow->hide();
    const auto part = [](const dvec2 at, const Transform3D& place) {
        return SunShadow::Part{at, onGround(dvec3(place.direction2D()))};
    };
    _sunShadow->place(part(onGround(_body->translate()), *_body), part(getFireStartPoint(), *_turret),
                      {fall->x, fall->y});
}

// Returns whether the player aims at this tank and no wall hides it. Its outline must not be seen through a
// wall, unlike the sight and the name plate.
bool PlayerDisplayObject::isPlainTarget() const {
    return _player.world.aimedPlayer() == &_player &&
           _player.world.detectTargetVisible(_player.displayPosition());
}

// Returns whether the scope shows this tank in detail. Only the tank that the player aimed at last is
// detailed, since more would take too long to draw. Slow devices, which have no shadows, show none in detail.
bool PlayerDisplayObject::isInLens() {
    const battle::Player* local = _player.world.localPlayer();
    if (!_sunShadow || !local || !local->scopeMode()) return false;
    const battle::Player*& inLens = of(*local)._inLens;
    if (isPlainTarget()) inLens = &_player;
    return inLens == &_player;
}

void PlayerDisplayObject::updateModel(double dt) {
    constexpr double Seconds = .15;  // until the highlight of the target is complete
    if (!_player.isOwner) _tank->setFar(!isInLens());
    // The scope's view shakes with the turret, although the tank itself isn't drawn then.
    if (_shakes.update(_player.inFrustum() || _player.isOwner)) {
        _shakes.updateTransform(*_turret);
        _shakes.updateTransform(*_body);
    }
    _tank->inView = _player.inFrustum();
    _tank->isInvincible = _player.numericalObject.isInvincible;
    _tank->place(_body->matrix4x4(), _turret->matrix4x4());
    const battle::Player* target = _player.world.aimedPlayer();
    const double goal = !target ? 0 : target == &_player ? 1 : -1;
    _aimed += std::clamp(goal - _aimed, -dt / Seconds, dt / Seconds);
    _tank->sideColor = tintOf(_player, !_tank->far);
    if (_tank->far) {
        // In the scope, the target is darkened instead of brightened: it is so near that its shape matters
        // more than a bright colour.
        const battle::Player* local = _player.world.localPlayer();
        const double gain = _aimed < 0 ? .4 : local && local->scopeMode() ? -.4 : .15;
        *_tank->sideColor *= vec4(vec3(1 + gain * _aimed), 1);
    }
    _tank->updateShader();
    if (_player.isOwner) return;
    constexpr double Width = 2;
    _outline = isPlainTarget() ? std::min(_outline + dt * Width / Seconds, Width) : 0;
    _tank->setOutline(_outline);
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
        target && target->haveSpecialEffect(ELECTROMAGNETIC))
        length -= shieldCut(shot.startPoint, shot.point, target->displayPosition());
    if (length > 0) _bulletLines.emplace_back(vec3(flash[3]), glm::normalize(vec3(way.x, 0, way.y)), length);
    showOnce("firing", 2, flash);
}

void PlayerDisplayObject::explosion(dvec3 position, bool weakPoint) {
    const dvec2 start = _player.getFireStartPoint();
    dvec2 hit = onGround(position);
    for (const auto& tank : _player.world.players()) {
        int32_t& attacker = tank->numericalObject.hittedPlayerId;
        if (attacker != _player.id || !tank->haveSpecialEffect(ELECTROMAGNETIC)) continue;
        const double cut = shieldCut(start, hit, tank->displayPosition());
        if (cut == 0 || glm::distance(onGround(dvec3(muzzle()[3])), tank->displayPosition()) <= ShieldRadius)
            continue;
        hit -= glm::normalize(hit - start) * cut;
        attacker = -1;
        break;
    }
    showOnce(weakPoint ? "redhitting" : "hitting", radius,
             glm::translate(mat4(1), vec3(hit.x, position.y, hit.y)));
}

// While the player's radar is jammed, an enemy's plate appears only for a moment after firing or rebirth.
void PlayerDisplayObject::refreshDissolve() {
    const battle::Player* local = _player.world.localPlayer();
    if (!local || _player.isSameTeam(*local) || !local->haveSpecialEffect(RADAR_JAMMING_RECEIVER)) return;
    _plate->cancelDissolve();
    _plate->setDissolve();
}

void PlayerDisplayObject::showDamage(uint32_t damage, Hit hit, bool reduced) {
    if (_plate) _plate->showDamage(damage, hit, reduced);
}
