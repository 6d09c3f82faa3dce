/*
 * Shows one tank either in the hangar or as a photo drawn into a texture. `setMode` handles what
 * every change of mode needs, and the two public mode setters then set the orbit's limits and the
 * render target, but only if the mode has changed. In each `update`, the orbit advances first,
 * because fitting the view and placing the tank both read it. The ids set last are remembered,
 * since the durability of patterns and decals is looked up for the current tank.
 */
#include "world/ExhibitionWorld.h"

#include <map>

#include "data/GameQueries.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/FlareShader.h"
#include "engine/render/FloorGleamShader.h"
#include "engine/render/LightConeShader.h"
#include "engine/render/RenderTarget.h"
#include "engine/resource/GraphicsController.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "shell/Configuration.h"
#include "world/EntityDisplayManager.h"
#include "world/ExhibitionCameraController.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankDisplayObject.h"
#include "world/TankEffect.h"
#include "world/TankInfoManager.h"

static constexpr dvec3 TankCentre{0, ExhibitionWorld::BASE_HEIGHT + ExhibitionWorld::TANK_HEIGHT, 0};

ExhibitionWorld::ExhibitionWorld(Ref<Scene> scene)
    : World(std::move(scene), Configuration::GARAGE_FOV),
      _cameraController(make<ExhibitionCameraController>()),
      _tank(make<TankDisplayObject>(true)) {
    setMap(Configuration::exhibitionMapID, false);
    // Must come after `setMap`, since it works on the map's meshes and does nothing without a map.
    setLights();
    displayObject()->addChild(_tank);
    camera()->addController(_cameraController);
}

// Sets the drawing order. The tank is drawn first, since it hides much of the floor and the walls; the lights
// are last. Weak and mobile devices draw the floor and the walls first: with their simple shader, some
// software renderers fail to draw them after a tank.
void ExhibitionWorld::setLights() {
    if (!map()) return;
    const auto set = [](Group& group, AbstractSceneNode&) {
        constexpr double HallLayer = 11.4;  // the layer after that of tanks
        // Static, so all meshes with the same name share one effect, which is created on the first
        // call.
        static const std::map<std::string_view, Ref<Effect>> lights{
            {"flare", make<Effect>(make<FlareShader>())},
            {"gleam", make<Effect>(make<FloorGleamShader>())},
            {"cone", make<Effect>(make<LightConeShader>())}};
        for (const auto& mesh : group.getDescendantsByType<Mesh>()) {
            Material& material = *mesh->material();
            material.setProperty(BasicProperties::DIFFUSE_MIPMAPPING,
                                 FastSoftwareRendering::applies() ? 1 : 2);
            // The mesh "bay" covers the middle of the mesh "floor", so it is drawn first.
            if (MapDisplayObject::hasHaze())
                material.setProperty(BasicProperties::LAYER,
                                     mesh->name == "bay" ? HallLayer - .05 : HallLayer);
            // Meshes with other names keep their effect. Lights are blended over the hall without
            // writing depth, so they can't hide each other, and their layer of 11.5 comes after
            // the hall's 11.4.
            const auto light = lights.find(mesh->name);
            if (light == lights.end()) continue;
            material.setEffect(light->second);
            material.setProperty(BasicProperties::BLENDING, GpuBlending::Premultiplied)
                .setProperty(BasicProperties::DEPTH_WRITE_ENABLED, false)
                .setProperty(BasicProperties::LAYER, HallLayer + .1);
        }
    };
    MapDisplayObject& hangar = map()->displayObject();
    set(hangar, hangar);  // some models may already be loaded
    // Models that arrive later go through the same function, so the order of loading doesn't
    // matter.
    hangar.descendantAdded.add(this, set);
}

void ExhibitionWorld::removeFromScene() {
    // Going back to Unvisible turns off the hangar's lighting, and lets the next call of
    // `setToExhibtionMode` or `setToPhotoMode` take full effect instead of returning early.
    if (isOnScene()) setMode(Mode::Unvisible);
    World::removeFromScene();
}

void ExhibitionWorld::update(double dt) {
    _cameraController->update(dt);
    frameTank(dt);
    if (isOnScene()) EntityDisplayManager::instance()->update(dt);
    placeTank();
    _tank->updateShader();
}

// Makes the whole tank fit into `freeArea` when the camera is as far away as possible. So the player can
// still zoom in.
void ExhibitionWorld::frameTank(double dt) {
    const TankModelInfo* model = _tank->modelInfo();
    // A photo uses the default frame, at once and without gliding, because the page's free area
    // has no meaning for the texture.
    if (_mode == Mode::Photo) return camera()->setFrame({});
    if (_mode != Mode::Exhibition || !model) return;
    const ExhibitionCameraController& orbit = *_cameraController;
    const bool isWhole = orbit.enableAutoRotate;  // if false, the camera looks at one part of the tank
    // For the whole tank, the view is computed from the greatest distance and not from the current
    // one. Otherwise the frame would cancel out the player's zoom.
    const mat4 view = glm::inverse(orbit.placeAt(isWhole ? orbit.maxDistance : orbit.distance));
    const Camera::Frame now = camera()->frame();
    const mat4& lens = camera()->projection();
    glm::dvec2 low(INFINITY), high(-INFINITY);
    const auto show = [&](vec3 point) {
        const vec4 seen = view * vec4(point, 1);
        // Projects a point to the window's coordinates. Dividing by the current frame's size takes
        // that scale out again, so the result doesn't depend on how far the frame has glided.
        const glm::dvec2 spot = glm::dvec2(lens[0][0] * seen.x, lens[1][1] * seen.y) / (seen.z * now.size);
        low = glm::min(low, spot), high = glm::max(high, spot);
    };
    const vec3 muzzle(model->gunMuzzlePoisiton);
    if (isWhole) {
        const float side = float(model->bodyWidth / 2), end = float(model->bodyLength / 2);
        // The corners of a box around the hull, on the ground and at 1.5 times the height of the
        // muzzle, which leaves room for the turret.
        for (const vec3 corner : {vec3(side, 0, end), {-side, 0, end}, {side, 0, -end}, {-side, 0, -end}})
            show(corner), show(corner + vec3(0, 1.5f * muzzle.y, 0));
        show(muzzle);
    } else {
        show(vec3(orbit.lookAt));
        // If the camera looks at the gun, adds the muzzle and its mirror image on the other side
        // of `lookAt`, so that the gun's mount stays near the middle: with the mount at z = 1 and
        // the muzzle at z = 5, the mirrored point is at z = -3.
        if (glm::dvec3(model->gunBarrelPosition) == orbit.lookAt)
            show(muzzle), show(2.f * vec3(orbit.lookAt) - muzzle);
    }
    // The minimum of 1e-3 avoids a division by 0 when just one point was shown; the size is then
    // 1, as it is never enlarged beyond that. Example: if the free area reaches from -1 to 0.2 and
    // the tank from -0.8 to 0.8, the size is 1.2 / 1.6 = 0.75 and the middle is -0.4.
    const glm::dvec2 free = (freeArea.high - freeArea.low) / glm::max(high - low, 1e-3);
    Camera::Frame wanted{.size = std::min({1., free.x, free.y})};
    wanted.middle = (freeArea.low + freeArea.high) / 2. - wanted.size * (low + high) / 2.;
    // Changes by at most 1.5 per second, so the view doesn't jump when a panel opens or another
    // tank is chosen.
    const auto glide = [&](auto now, auto to) { return now + glm::clamp(to - now, -1.5 * dt, 1.5 * dt); };
    camera()->setFrame({glide(now.middle, wanted.middle), glide(now.size, wanted.size)});
}

// The photo's camera doesn't move, so the tank itself is enlarged and turned: it shows its side, the gun
// points toward the viewer, and the tank leans back, as if seen from near. Called in each frame, since parts
// of the tank may just have been loaded.
void ExhibitionWorld::placeTank() {
    if (_mode != Mode::Photo) return _tank->place(mat4(1), mat4(1));
    const vec3 up(0, 1, 0), middle(TankCentre);
    const double yaw = _cameraController->yaw();
    // A horizontal axis at right angles to the camera's direction, so the tank leans along the
    // line of sight and not sideways.
    const vec3 aside = glm::cross(vec3(std::cos(yaw), 0, std::sin(yaw)), up);
    // Read from right to left: moves the tank's centre to the origin, turns it, and moves it back.
    // So the centre stays where the camera looks.
    const mat4 leant = glm::translate(
        glm::rotate(glm::translate(mat4(1), middle), glm::radians(PHOTO_LEAN), aside), -middle);
    const mat4 body = glm::rotate(glm::scale(leant, vec3(PHOTO_SCALE)), glm::radians(PHOTO_TURN), up);
    const vec3 ring(0, 1.5f, 0);
    // Builds on the body's transform, so the angles add up: 20 - 12 = 8 degrees around the
    // vertical axis. The shift by `ring` makes the tilt of a wreck turn around a point 1.5 above
    // the ground; the last step undoes the shift.
    const mat4 turret = glm::translate(glm::rotate(body, glm::radians(PHOTO_AIM), up), ring);
    _tank->place(
        body, glm::translate(glm::rotate(turret, glm::radians(_wrecked ? 5.f : 0.f), vec3(1, 0, 0)), -ring));
}

void ExhibitionWorld::dispose() {
    // Detaches the photo's target while the tank still exists.
    setPhotoTarget(nullptr);
    TankEffect::instance()->setHangarLighting(false);
    _tank->dispose();
    World::dispose();
}

void ExhibitionWorld::setTankModel(uint32_t id) { _tank->setTankModel(_lastTank = id); }
void ExhibitionWorld::setTankSkin(uint32_t id) { _tank->setSkin(id); }
void ExhibitionWorld::setComposedPattern(uint32_t id) {
    _tank->setComposedPattern(_lastComposedPattern = id);
}

void ExhibitionWorld::setPattern(uint32_t id) {
    _lastPattern = id;
    // Uses `_lastTank`, so a pattern set before its tank would get the durability for the previous
    // one.
    _tank->setPattern(id, GameQueries::current().getPatternDurability(_lastTank, id));
}

void ExhibitionWorld::setDecal(uint32_t id) {
    _lastDecal = id;
    _tank->setDecal(id, GameQueries::current().getDecalDurability(_lastTank, id));
}

void ExhibitionWorld::setOrbit(bool fixed, double minDistance, double maxDistance) {
    ExhibitionCameraController& orbit = *_cameraController;
    orbit.fixed = fixed;
    orbit.yawStep = orbit.pitchStep = 0.005;
    orbit.minDistance = minDistance;
    orbit.maxDistance = maxDistance;
    orbit.minPitch = 0.16;
    // At pi / 2 the camera is level with the point it looks at, so it can't sink below it.
    orbit.maxPitch = std::numbers::pi / 2;
}

void ExhibitionWorld::setPhotoTarget(Ref<RenderTarget> target) {
    _tank->setRenderTarget(_photoTarget = std::move(target));
}

bool ExhibitionWorld::setMode(Mode mode) {
    // Takes the lamp's colours and the soot out of the scene, so they don't carry over to the
    // hangar.
    if (_mode == Mode::Photo && mode != Mode::Photo) lightPhoto({});
    if (std::exchange(_mode, mode) == mode) return false;
    // Hides the hangar in photos, since the result page has its own background.
    if (map()) map()->displayObject().setVisible(mode != Mode::Photo);
    TankEffect::instance()->setHangarLighting(mode != Mode::Unvisible);
    return true;
}

void ExhibitionWorld::lightPhoto(const std::optional<PhotoLamp>& lamp) {
    _wrecked = lamp && lamp->wrecked;
    PropertySet& properties = scene().properties;
    properties.setProperty("soot", _wrecked ? Value(1) : Value());
    properties.setProperty("shadowFall", lamp ? Value(lamp->fall) : Value());
    properties.setProperty("lampColor", lamp ? Value(lamp->front) : Value());
    properties.setProperty("coolColor", lamp ? Value(lamp->back) : Value());
    properties.setProperty("rimColor", lamp ? Value(lamp->rim) : Value());
}

void ExhibitionWorld::setToExhibtionMode() {
    if (!setMode(Mode::Exhibition)) return;
    setOrbit(false, 11, 20);
    setPhotoTarget(nullptr);
}

// The camera's position matches the background of the result page, assets/backdrops/result.json.
void ExhibitionWorld::setToPhotoMode() {
    if (!setMode(Mode::Photo)) return;
    const TankModelInfo* model = _tank->modelInfo();
    // The length from the rear to the foremost point, which may be the muzzle or the hull. With a
    // muzzle at 5 and a hull of 6, it is 5 + 3 = 8, and the distance below is 18 + 0.5 * 8 = 22.
    // Without a model, the distance is 18.
    const double length =
        model ? std::max(model->gunMuzzlePoisiton.z, model->bodyLength / 2) + model->bodyLength / 2 : 0;
    const double distance = BASE_DISTANCE + SCALE_FACTOR * length;
    // Equal limits are enough to set the distance: the controller clamps it to them in the next
    // frame.
    setOrbit(true, distance, distance);
    ExhibitionCameraController& orbit = *_cameraController;
    orbit.enableAutoRotate = false;
    orbit.lookAt = TankCentre;
    orbit.setYaw(1.9468359645735958);
    orbit.pitch = 1.345;
    const Viewport* const window = GraphicsController::instance()->viewport();
    setPhotoTarget(make<RenderTarget>(PHOTO_SIZE, PHOTO_SIZE, make<TextureResource>(PHOTO_SIZE, PHOTO_SIZE),
                                      0u, window ? window->antiAliasing() : 0));
}

Ref<Sprite2D> ExhibitionWorld::getTankPhoto(double width, double height) const {
    return make<Sprite2D>(0, 0, width, height, _photoTarget ? _photoTarget->texture : nullptr, false,
                          PropertySet{{"diffuseFormat", 0}, {"layer", 70}});
}

void ExhibitionWorld::startCamera() {
    ExhibitionCameraController& orbit = *_cameraController;
    orbit.enableAutoRotate = true;
    // Later calls keep the yaw and glide from the current pose; the first call sets the pose
    // directly.
    if (std::exchange(_cameraStarted, true))
        return orbit.setTargetPosition({{orbit.yaw(), orbit.pitch, orbit.maxDistance, TankCentre}});
    orbit.resetAutoroatationLeftSec();
    // The speed fades by its own share of each frame, so this adds a turn of about 3 radians in
    // all, while the idle rotation sets in after 2 seconds.
    orbit.yawVel = 3;
    orbit.distance = orbit.maxDistance;
    orbit.setYaw(-std::numbers::pi / 4);
    // Lies between the limits, so `setOrbit` must have run before: with 0.16 and pi / 2, the pitch
    // is about 1.29.
    orbit.pitch = 0.8 * orbit.maxPitch + 0.2 * orbit.minPitch;
    orbit.lookAt = TankCentre;
}
