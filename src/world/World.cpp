/*
 * Keeps the camera and the visible objects in two groups, which enter and leave the shared scene
 * together. The map is built on request with a reference to this world, and dispose() drops it
 * together with the physics world and the particle atlases.
 */
#include "world/World.h"

#include "content/ResourceController.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Physics.h"
#include "world/Map.h"
#include "world/MapInfoManager.h"

World::World(Ref<Scene> scene, double fieldOfView)
    : _scene(std::move(scene)),
      _camera(make<Camera>(fieldOfView, 1, 2000)),
      _commonObject(make<Group>()),
      _displayObject(make<Group>()) {
    _commonObject->name = "commonGroup";
    _displayObject->name = "worldGroup";
    _commonObject->addChild(_camera);
}

// The subclass part is already destroyed here, so an override of removeFromScene() can't run.
World::~World() { World::removeFromScene(); }

void World::addToScene() {
    // Sets the flag and tests its old value, so a second call adds nothing.
    if (std::exchange(_isOnScene, true)) return;
    _scene->addChild(_commonObject).addChild(_displayObject);
}

void World::removeFromScene() {
    if (!std::exchange(_isOnScene, false)) return;
    _displayObject->setParent(nullptr);
    _commonObject->setParent(nullptr);
}

bool World::setMap(uint32_t mapID, bool enablePhysical) {
    const MapInfo* info = MapInfoManager::instance()->getMapInfo(mapID);
    if (!info) return false;
    if (_map && _map->mapInfo().id == mapID) return true;
    // Without this, the new map would be constructed while the old one still exists.
    _map.reset();
    _map = std::make_unique<Map>(*this, *info, enablePhysical);
    return true;
}

void World::dispose() {
    // Only releases the references: the resource library keeps the files, so the next world can use them
    // again.
    ParticleSettings::instance()->cpuAtlases = ParticleSettings::instance()->gpuAtlases = {};
    _scene->setPostProcessingEffect(nullptr);
    // The map goes before the physics world, the reverse of their creation.
    _map.reset();
    _physicalObject.reset();
}

void World::loadEffectAtlases() {
    const std::string root = ResourceController::RES_PATH;
    // For example, "effect" gives effect/effect.json and texture/effect/effect.atf below the root.
    const auto atlas = [&](const std::string& name) {
        return make<AtlasTextureResource>(root + "effect/" + name + ".json",
                                          root + "texture/effect/" + name + ".atf",
                                          engineSettings().defaultAlphaSamplerFormat, true);
    };
    const auto effects = atlas("effect"), skills = atlas("effect_skill"), patterns = atlas("composedpattern");
    ParticleSettings& particles = *ParticleSettings::instance();
    particles.premultipliedAlpha = true;
    particles.gpuAtlases = {effects, patterns};
    particles.cpuAtlases = {effects, skills, patterns};
}
