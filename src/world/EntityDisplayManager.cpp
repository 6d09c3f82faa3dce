/*
 * Keeps a pool of scene nodes for each kind of model or effect, found by its name. Building the
 * pools takes two steps: preloadAll() or preloadUIEntity() drops the old pools and requests the
 * resources, then loadAll() or loadUIEntity() fetches these and creates the pools. After that,
 * apply() shows an item and returns a handle, release() takes the handle back, and update()
 * advances the pools. The name lists below decide what is loaded and which names apply() accepts
 * without an error.
 */
#include "world/EntityDisplayManager.h"

#include "content/ResourceController.h"
#include "data/GameStep.h"
#include "data/Tables.h"
#include "data/rows/LookRows.h"
#include "engine/render/AlphaShader.h"
#include "engine/render/BasicShader.h"
#include "engine/render/BrushwoodShader.h"
#include "engine/render/ShieldShader.h"
#include "engine/resource/EngineSettings.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/QXUtility.h"
#include "world/TankEffect.h"
#include "world/World.h"

namespace {

struct Pool {
    std::string name;
    int nodes;  // created at the start; more are created when needed
};
using Pools = std::vector<Pool>;

// preloadAll() creates these meshes directly and makes their pools at once, so loadAll() doesn't
// handle them.
const Pools STATIC_ITEM{{"itemShadow", 3}, {"tankShadow", 4}, {"bullet", 2}};
const Pools POOL_ITEM{{"armor", 2},
                      {"movement", 2},
                      {"coolDown", 2},
                      {"attack", 2},
                      {"itemMine", 2},
                      {"diamond", 2},
                      {"fund", 2},
                      {"fuel", 2},
                      {"exploit", 2},
                      {"mine", 2},
                      {"parachute", 3},
                      {"arrow", 1},
                      {"hunter_mark", 1},
                      {"electromagnetic_shield", 1},
                      {"electromagnetic_halo", 1},
                      {"tankBodyCrush", 2},
                      {"tankTurretCrush", 2}};
const Pools AFTER_LESSONS{{"gem", 2}, {"superprop", 2}, {"collection", 2}};
// These effects are loaded with isCpuParticle = false, and those of the next two lists with true.
// A name in the wrong list would be loaded as the wrong kind.
const Pools PARTICLE_LIST{{"exploding", 2},  {"firing", 3},  {"burning", 2},    {"itemFx", 4},
                          {"iconFx", 2},     {"hitting", 3}, {"accelerate", 1}, {"dust", 4},
                          {"redhitting", 3}, {"wreck", 2}};
const Pools CPU_PARTICLE_LIST{{"skill_boom", 1},    {"skill_boom_prepare", 1},     {"repair_package", 1},
                              {"radar_jamming", 1}, {"radar_jamming_receiver", 1}, {"rookie_target", 1},
                              {"target_arrow", 1},  {"explosion_seed_range", 1},   {"explosion_seed_boom", 1},
                              {"zhandian_blue", 1}, {"zhandian_red", 1},           {"zhandian_white", 1}};
const Pools COMPOSED_PATTERN_LIST{{"light_body", 1}, {"light_borrel", 1}, {"light_turret", 1}};

// Returns true for an item that tanks can pick up, its glow, and the icon above the tank that carries it.
bool isPickup(std::string_view name) {
    constexpr std::string_view Pickups[]{"armor",     "movement",   "coolDown", "attack",  "itemMine",
                                         "diamond",   "fund",       "fuel",     "exploit", "gem",
                                         "superprop", "collection", "itemFx",   "iconFx"};
    return std::ranges::count(Pickups, name) > 0;
}

// Returns true for items whose icon is shown above the tank that carries them. This icon stays visible in the
// scope view.
bool isCarried(std::string_view name) { return name == "diamond" || name == "fund" || name == "gem"; }

Pools models() {
    Pools pools = POOL_ITEM;
    // The comparison is strict, so a player who is still at this step doesn't get the additional
    // models.
    if (stepOrdinal(Player::current().tutorialStep()) > stepOrdinal("GAMESTEP_SECOND_BATTLE_V6"))
        pools.insert(pools.end(), AFTER_LESSONS.begin(), AFTER_LESSONS.end());
    return pools;
}

// Returns the pools for the effects of composed patterns, and registers their files with the
// ResourceController.
Pools composedPatterns() {
    Pools pools = COMPOSED_PATTERN_LIST;
    for (const auto& row : *table<DB_COMPOSED_PATTERN_PARTICLE_INFO>()) {
        // The file must be registered before loadEffects() asks for the effect by its name. Each
        // call of this function registers the files again.
        ResourceController::instance()->addParticleEffect(row->resource_name, row->resource_name_url);
        pools.push_back({row->resource_name, 1});
    }
    return pools;
}

// Wrecks have the same sunlight as tanks, but no gloss. Their fire lights them from above, in orange.
ParserMeshOptions wreckOptions() {
    // Starts from the options of the tanks, so that only the properties that differ for wrecks are
    // listed here.
    ParserMeshOptions options = TankEffect::instance()->meshOptions();
    options.meshPropertics.setProperties({{"blending", GpuBlending::Normal},
                                          {"skyColor", vec4(1.25, .85, .56, 1)},
                                          {"groundColor", vec4(.3, .33, .38, 1)},
                                          {"evenGloss", 0}});
    return options;
}

// Shields and marks are translucent, and the arrow that guides beginners is drawn over everything. Pickups
// are drawn over smoke and dust, but below flashes.
std::optional<ParserMeshOptions> optionsOf(const std::string& model) {
    if (model == "arrow")
        return ParserMeshOptions{.effect = make<Effect>(make<BasicShader>()),
                                 .meshPropertics = {{"depthTest", GpuCompare::Always}, {"layer", 45}}};
    if (model == "tankBodyCrush" || model == "tankTurretCrush") return wreckOptions();
    if (isPickup(model))
        return ParserMeshOptions{.effect = make<Effect>(make<BrushwoodShader>()),
                                 .meshPropertics = {{"brushwoodFactor", 1}, {"layer", 40.6}}};
    Ref<Shader> shader;
    if (model == "electromagnetic_shield") shader = make<ShieldShader>();
    if (model == "electromagnetic_halo" || model == "hunter_mark") shader = make<AlphaShader>();
    // Other models, such as "mine" or "parachute", have no options of their own, and loadMesh()
    // receives an empty optional for them.
    if (!shader) return {};
    // Translucent surfaces don't write depth, because otherwise they would hide things behind them
    // that are drawn later. Layer 40 puts them below the pickups at 40.6 and the arrow at 45.
    return ParserMeshOptions{
        .effect = make<Effect>(shader),
        .meshPropertics = {{"blending", GpuBlending::Alpha},
                           {"depthWriteEnabled", false},
                           {"layer", 40},
                           {"diffuseFormat", engineSettings().defaultAlphaSamplerFormat}},
        .meshComputeNormals = true};
}

// Checks the complete lists, not just what this player or device has loaded. So "gem" is a known
// name even while models() leaves it out for a beginner.
bool isPool(std::string_view name) {
    const auto holds = [&](const Pools& pools) { return std::ranges::count(pools, name, &Pool::name) > 0; };
    return holds(STATIC_ITEM) || holds(POOL_ITEM) || holds(AFTER_LESSONS) || holds(PARTICLE_LIST) ||
           holds(CPU_PARTICLE_LIST) || holds(composedPatterns());
}

void loadEffects(const Pools& pools, bool isCpuParticle) {
    for (const Pool& pool : pools)
        ResourceController::instance()->loadParticleEffect(pool.name, nullptr, isCpuParticle);
}

}  // namespace

void EntityDisplayManager::addPool(const std::string& name, const Ref<AbstractSceneNode>& protoNode,
                                   const World& world, int nodes) {
    // A missing resource is logged but doesn't stop the others from loading. The name then has no
    // pool, and apply() returns 0 for it.
    if (!protoNode) return logLine("[EntityDisplayManager] no model or effect has been loaded for " + name);
    // try_emplace keeps an existing pool of this name, so a name that comes up twice is harmless,
    // but old pools must be cleared before a new world fills the map. Only pickups receive the
    // camera.
    _pools.try_emplace(name, world.displayObject(), protoNode, world.frustum(), nodes,
                       isPickup(name) ? world.camera() : nullptr, isCarried(name) ? 0.3 : 0.1);
}

void EntityDisplayManager::preloadAll(const World& battle) {
    // The pools were built with the display object and frustum of the previous world. If they
    // stayed, addPool() would keep them instead of making new ones for this battle.
    releaseAll();
    auto& resources = *ResourceController::instance();
    for (const auto& [name, nodes] : STATIC_ITEM) addPool(name, resources.createMesh(name), battle, nodes);
    for (const Pool& pool : models()) resources.loadMesh(pool.name, nullptr, optionsOf(pool.name));
    loadEffects(PARTICLE_LIST, false);
    loadEffects(CPU_PARTICLE_LIST, true);
    // loadAll() tests the same condition. The two must agree, or it would look for effects that
    // were not requested here.
    if (!Configuration::isLowPerformanceDevice()) loadEffects(composedPatterns(), true);
}

void EntityDisplayManager::loadAll(const World& battle) {
    const auto& resources = *ResourceController::instance();
    // Each name here must have been requested by preloadAll(), since getMesh() is only asked for
    // the result.
    for (const auto& [name, nodes] : models()) addPool(name, resources.getMesh(name), battle, nodes);
    for (const Pools* effects : {&PARTICLE_LIST, &CPU_PARTICLE_LIST}) {
        for (const auto& [name, nodes] : *effects)
            addPool(name, resources.getParticleEffect(name), battle, nodes);
    }
    if (!Configuration::isLowPerformanceDevice()) loadUIEntity(battle);
}

// For the hangar, which needs only the composed patterns. It also drops the pools of a battle, so
// it can't be used to add effects to a running one.
void EntityDisplayManager::preloadUIEntity() {
    releaseAll();
    loadEffects(composedPatterns(), true);
}

void EntityDisplayManager::loadUIEntity(const World& hangar) {
    for (const auto& [name, nodes] : composedPatterns())
        addPool(name, ResourceController::instance()->getParticleEffect(name), hangar, nodes);
}

void EntityDisplayManager::releaseAll() { _pools.clear(); }

uint32_t EntityDisplayManager::apply(std::string_view name, double radius, Ref<Transform3D> transform,
                                     double alpha) {
    const auto pool = _pools.find(name);
    if (pool == _pools.end()) {
        // isPool() builds the list of composed patterns again, so it runs only when no pool was
        // found, and not for each item shown.
        if (!isPool(name))
            QXUtility::Assert(false, "[EntityDisplayManager] unknown pool " + std::string(name));
        // If the name is known, this is no error: some pools don't exist for beginners, on weak devices, and
        // when a world ends.
        return 0;
    }
    // One counter serves all pools, so a handle identifies an item without the name of its pool.
    // If the counter is at 7, this item gets 8, whichever pool it comes from.
    pool->second.apply(++_handles, radius, std::move(transform), alpha);
    return _handles;
}

void EntityDisplayManager::release(uint32_t handle) {
    // The handle doesn't tell which pool it belongs to, so they are asked in turn until one
    // recognises it.
    for (auto& [name, pool] : _pools) {
        if (pool.release(handle)) return;
    }
}

void EntityDisplayManager::update(double dt) {
    for (auto& [name, pool] : _pools) pool.update(dt);
}

size_t EntityDisplayManager::numItems(std::string_view name) const {
    const auto pool = _pools.find(name);
    // A pool that doesn't exist counts as empty, so callers needn't know what was loaded for this
    // player or device.
    return pool == _pools.end() ? 0 : pool->second.numItems();
}
