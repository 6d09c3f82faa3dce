/*
 * Puts a map's models into the scene, gives their meshes layers and material settings, and hides
 * what is out of view. The constructor starts loading ground and sky; `place` runs when a model is
 * added and records its meshes as tiles, which `cull` tests against the view. Bushes follow in two
 * steps, since their points come from the layout: `loadBrushwood` requests the models,
 * `showBrushwood` adds copies of them. After `dispose` the map is gone, so methods that read its
 * layout can't be used any more.
 */
#include "world/MapDisplayObject.h"

#include "content/ResourceController.h"
#include "engine/render/BasicFogShader.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/BasicShader.h"
#include "engine/render/BrushwoodShader.h"
#include "engine/render/Geometry.h"
#include "engine/render/UnlitShader.h"
#include "engine/resource/EngineSettings.h"
#include "engine/scene/Mesh.h"
#include "shell/Configuration.h"
#include "world/Frustum2D.h"
#include "world/Map.h"

namespace {

const Name BrushwoodFactor = "brushwoodFactor";
// Lower layers are drawn first. Bushes come first, since they hide much of the rest. The floor follows after
// the tanks (11), but before their shadows.
constexpr int BushLayer = 4, GroundLayer = 5, SkyLayer = 15;
constexpr double FloorLayer = 11.2;
const PropertySet Leaves{{BasicProperties::ALPHA_THRESHOLD, .5},
                         {BasicProperties::BLENDING, GpuBlending::Coverage},
                         {"turnsToEye", 1},
                         {BasicProperties::DIFFUSE_MIPMAPPING, 1},
                         {BasicProperties::DIFFUSE_WRAPPING, 0}};

Ref<Effect> effectOf(bool hazy) {
    if (Configuration::FIX_QUESSA_CRASH()) return make<Effect>(make<UnlitShader>());
    if (hazy && MapDisplayObject::hasHaze()) return make<Effect>(make<BasicFogShader>());
    return make<Effect>(make<BasicShader>());
}

}  // namespace

bool MapDisplayObject::hasHaze() {
    using C = Configuration;
    return !C::isLowPerformanceDevice() && !C::isMobileDevice() && !C::FIX_QUESSA_CRASH();
}

MapDisplayObject::MapDisplayObject(const Map& map) : effect(effectOf(true)), _map(&map) {
    // Must be registered before the loads below, so that no model can enter the scene without
    // passing through `place`.
    descendantAdded.add(this, &MapDisplayObject::place);
    const MapInfo& info = map.mapInfo();
    const auto show = [this](const std::string& path, const Ref<Effect>& with, int layer) {
        ResourceController::instance()->loadMesh(
            path, this,
            // The sky needs no mipmaps: it is never shown smaller than its texture.
            ParserMeshOptions{
                .effect = with,
                .meshPropertics = {{"layer", layer},
                                   {"lightKinds", 1},
                                   {BasicProperties::DIFFUSE_MIPMAPPING, layer == SkyLayer ? 0 : 2}}});
    };
    // A map with the flags MAIN_MENU (4 | 8 = 12) gets its ground here but no sky, since SKY_MODEL
    // (2) isn't among them.
    if (info.flags & MapInfo::MODEL) show(info.mapModel(), effect, GroundLayer);
    if (info.flags & MapInfo::SKY_MODEL) show(info.mapSkyModel(), effectOf(false), SkyLayer);
}

void MapDisplayObject::place(Group&, AbstractSceneNode& model) {
    // The world matrix comes first, because the bounding spheres below are computed with it.
    // `model` must be a Group or a Mesh.
    SceneNodeUtils::setLocalToWorld(&model, model.transform);
    const auto* group = dynamic_cast<Group*>(&model);
    const auto single = std::dynamic_pointer_cast<Mesh>(model.shared_from_this());
    for (const Ref<Mesh>& mesh : group ? group->getDescendantsByType<Mesh>() : std::vector{single}) {
        // `effect` must be the one that the model uses. A model that was loaded for an earlier battle still
        // uses the effect of that battle.
        if (mesh->material()->getProperty("layer").number() == GroundLayer)
            effect = mesh->material()->effect();
        // This replaces layer 5 with 11.2, so it has to come after the test of the layer above.
        if (mesh->name == "ground")
            mesh->material()->setProperties({{"layer", FloorLayer}, {"ragged", .0007}});
        if (mesh->name == "things" || mesh->name == "plants") mesh->material()->setProperty("calm", .32);
        if (mesh->name.ends_with("plants")) mesh->material()->setProperties(Leaves);
        const auto [centre, radius] = mesh->geometry()->boundingSphere();
        // Takes the scale from the x axis alone, which suits models that are scaled evenly. A
        // radius of 4 at scale 2 gives 8, and a small tile then reaches 60 + 8 = 68, so it
        // disappears when its near side is about 60 away.
        const float size = radius * glm::length(mesh->localToWorld({1, 0, 0}, true));
        const bool isSmall = mesh->name.starts_with("small");
        _tiles.push_back({mesh, {mesh->localToWorld(centre), size}, isSmall ? 60 + size : INFINITY});
    }
}

void MapDisplayObject::cull(const Frustum2D& view, vec3 eye) {
    for (const auto& [mesh, bounds, reach] : _tiles)
        mesh->setVisible(view.testCircle(bounds.center, bounds.radius) &&
                         glm::distance(eye, bounds.center) < reach);
}

void MapDisplayObject::dispose() {
    _map = nullptr;
    _tiles.clear();
    _brushwoods.clear();
    _dominations.clear();
}

// Loads without a parent, so nothing is shown yet; `showBrushwood` fetches the models by the same
// paths.
void MapDisplayObject::loadBrushwood() {
    const ParserMeshOptions options{
        .effect = make<Effect>(make<BrushwoodShader>()),
        .meshPropertics = {{"layer", BushLayer},
                           {"triangleCulling", GpuFaces::Front},  // the models' triangles face inwards
                           {"diffuseFormat", engineSettings().defaultAlphaSamplerFormat},
                           {BrushwoodFactor, 1}}};
    for (const SpawnPoint& point : _map->layout().brushwoodPoints)
        ResourceController::instance()->loadMesh(_map->mapInfo().getBrushwood(point.name), nullptr, options);
}

void MapDisplayObject::showBrushwood() {
    for (const SpawnPoint& point : _map->layout().brushwoodPoints) {
        const auto model = ResourceController::instance()->getMesh(_map->mapInfo().getBrushwood(point.name));
        const auto bush = model ? std::dynamic_pointer_cast<Mesh>(model->clone()) : nullptr;
        if (!bush) continue;
        // Must be set before `addChild`, because `place` takes the world matrix from it. The
        // layout's y is the world's z.
        bush->transform = glm::translate(mat4(1), vec3(point.position.x, 0, point.position.y));
        bush->material()->setProperties(Leaves);
        addChild(bush);
        _brushwoods.push_back({point.name, bush});
    }
}

// Goes through all bushes, so that the one that was faded before gets its opaque look back. Points
// that share a name fade together.
void MapDisplayObject::setInBrushwood(std::string_view id) {
    for (const auto& [bush, node] : _brushwoods) {
        const bool faded = !id.empty() && bush == id;
        node->material()
            ->setProperty(BrushwoodFactor, faded ? 0.3 : 1)
            .setProperty(BasicProperties::BLENDING, faded ? GpuBlending::Alpha : GpuBlending::Coverage)
            .setProperty(BasicProperties::LAYER, faded ? FadedLayer : BushLayer);
    }
}

// Forgetting the owner lets the next `showDominationPoint` fill the new slots even if the owner is
// the same. A distance of 25 gives a scale of 0.044 * 25 = 1.1.
void MapDisplayObject::creatDominationPoint(double dominationDistance) {
    _dominations.clear();
    _owner = 0;
    const double size = 0.044 * dominationDistance;
    for (const SpawnPoint& point : _map->layout().dominationPoints) {
        // A PoolSlot can be neither copied nor moved. A deque can still grow at its end, as its
        // elements stay where they are.
        PoolSlot& ring = _dominations.emplace_back();
        ring.transform->setTo(point.position.x, 0.1, point.position.y);
        ring.transform->setScale(size, 1, size);
    }
}

void MapDisplayObject::showDominationPoint(uint32_t owner) {
    constexpr const char* Rings[]{"zhandian_red", "zhandian_blue", "zhandian_white"};
    // The exchange comes last, so an owner outside 1 to 3 leaves `_owner` as it is. NO_OWNER (3)
    // selects Rings[2], the white ring.
    if (owner < RED_OWNER || owner > NO_OWNER || std::exchange(_owner, owner) == owner) return;
    for (PoolSlot& ring : _dominations) ring.apply(Rings[owner - RED_OWNER], 25);
}
