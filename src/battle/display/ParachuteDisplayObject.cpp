/*
 * Sets up the parachute model and its ground shadow once, then lowers the model in each update
 * until it rests at height 0. The shadow stays where the drop lands.
 */
#include "battle/display/ParachuteDisplayObject.h"

#include <numbers>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/Parachute.h"
#include "content/ResourceController.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

ParachuteDisplayObject::ParachuteDisplayObject(const Parachute& drop)
    : _drop(drop), _icon(drop, "ItemBuff.png") {
    const glm::dvec2 at = drop.position;
    _parachute.transform->setTo(at.x, PARACHUTE_START_HEIGHT, at.y);
    _parachute.apply("parachute", PARACHUTE_RADIUS);
    _shadow.transform->copyFormMatrix3D(ResourceController::instance()->createMesh("itemShadow")->transform);
    _shadow.transform->setTo(at.x, 0.1, at.y);
    _shadow.apply("itemShadow", PARACHUTE_RADIUS);

    // The fourth argument is the swing's axis: a random one lets parachutes that fall together
    // sway in different directions.
    const auto swing = make<QXAnimationShakeEx>();
    swing->setShakeParam(std::numbers::pi / 12, UINT32_MAX, uint32_t(Configuration::CLIENT_FRAME_RATE()),
                         rt().app.random() * 2 * std::numbers::pi, 1, true);
    _sway.add(swing);
}

void ParachuteDisplayObject::update(double dt) {
    Transform3D& place = *_parachute.transform;
    // A fall from 30 at 10 per second takes 3 seconds. The clamp keeps a long frame from pushing
    // the model underground.
    place.setY(std::max(0., place.y() - dt * PARACHUTE_VEL));
    if (place.y() > 0 && _sway.update(_drop.inFrustum())) _sway.updateTransform(place);
    if (const auto* local = _drop.world.localPlayer())
        _icon.updateIcon(_drop.inFrustum(), PARACHUTE_HEIGHT, local->displayPosition());
}
