/*
 * Turns the short names of battle resources into paths, and paths into loaders that shared
 * libraries keep by path, so that later requests find the same loader. A name missing from its
 * table is taken as a path itself. Models and effects go through loadScene(), textures through
 * loadTexture(), and interface pictures through getUIImageTexture(). Loading and fetching are
 * separate steps: getMesh() and getParticleEffect() start no load of a file and give null until
 * its loader has finished. Shadows and the bullet are built by ResourcePovider, which calls back
 * into loadTexture() for their pictures.
 */
#include "content/ResourceController.h"

#include "data/PlayerCodes.h"
#include "engine/model/QXParser.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/DataStream.h"
#include "engine/render/RimShader.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/ResourceNetLibrary.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"

namespace {

using Table = std::map<std::string, std::string>;

const Table& textures() {
    static const Table table{{"itemShadow", "assets/texture/item/ItemShadowA.atf"},
                             {"tankShadow", ResourceController::TANK_SHADOW_TEXTURE_PATH},
                             {"impactSpark", "assets/texture/effect/impact_spark.atf"}};
    return table;
}

const Table& meshes() {
    static const Table table{{"tankBodyCrush", "assets/model/tank/common/tank_body_crush.QXM"},
                             {"tankTurretCrush", "assets/model/tank/common/tank_turret_crush.QXM"},
                             {"attack", "assets/model/item/Attack.QXM"},
                             {"armor", "assets/model/item/Armor.QXM"},
                             {"coolDown", "assets/model/item/CoolDown.QXM"},
                             {"movement", "assets/model/item/Movement.QXM"},
                             {"parachute", "assets/model/item/Parachute.QXM"},
                             {"itemMine", "assets/model/item/ItemMine.QXM"},
                             {"diamond", "assets/model/item/Diamond.QXM"},
                             {"exploit", "assets/model/item/Score.QXM"},
                             {"fund", "assets/model/item/Fund.QXM"},
                             {"fuel", "assets/model/item/Fuel.QXM"},
                             {"mine", "assets/model/item/Mine.QXM"},
                             {"arrow", "assets/model/item/Arrow.QXM"},
                             {"hunter_mark", "assets/model/item/Hunter_Mark.QXM"},
                             {"electromagnetic_shield", "assets/model/item/Shield.QXM"},
                             {"electromagnetic_halo", "assets/model/item/Shield_Halo.QXM"},
                             {"global_clash_vote_prop", "assets/model/item/global_clash_vote_prop.QXM"},
                             {"gem", "assets/model/item/gem.QXM"},
                             {"superprop", "assets/model/item/superprop.QXM"},
                             {"collection", "assets/model/item/Collection.QXM"}};
    return table;
}

// "firing" is added later, since it depends on the device.
constexpr std::pair<const char*, const char*> Effects[]{
    {"exploding", "demo_baozha_01.eff"},
    {"hitting", "demo_mingzhong_01.eff"},
    {"burning", "demo_huo_01.eff"},
    {"wreck", "wreck.eff"},
    {"itemFx", "demo_item.eff"},
    {"iconFx", "demo_icon.eff"},
    {"accelerate", "speedline.eff"},
    {"dust", "demo_dust_01.eff"},
    {"rookie_target", "rookie_target.eff"},
    {"target_arrow", "target_arrow.eff"},
    {"skill_boom", "skill_boom.eff"},
    {"skill_boom_prepare", "skill_boom_prepare.eff"},
    {"repair_package", "repair_package.eff"},
    {"radar_jamming", "radar_jamming.eff"},
    {"radar_jamming_receiver", "radar_jamming_receiver.eff"},
    {"redhitting", "redhitting.eff"},
    {"light_body", "composedpattern/firespeed_light_body.eff"},
    {"light_borrel", "composedpattern/firespeed_light_barrel.eff"},
    {"light_turret", "composedpattern/firespeed_light_turret.eff"},
    {"explosion_seed_range", "skill_diquan_01.eff"},
    {"explosion_seed_boom", "skill_boom_02.eff"},
    {"zhandian_blue", "skill_zhandian_blue.eff"},
    {"zhandian_red", "skill_zhandian_red.eff"},
    {"zhandian_white", "skill_zhandian_white.eff"}};
constexpr const char* EffectPath = "assets/effect/";

// The result refers to the table's entry or to `name` itself, so a caller that keeps it must not
// pass a temporary string. "gem" gives "assets/model/item/gem.QXM", while a full path comes back
// unchanged.
const std::string& pathOf(const Table& table, const std::string& name) {
    const auto found = table.find(name);
    return found == table.end() ? name : found->second;
}

// Models and effects refer to their original pictures; the client ships these as ".atf" files.
std::string dependencyPathClosure(const std::string& path, bool) {
    // "a/body.png" becomes "a/body.atf". Without a dot, rfind() gives npos, so the whole path is
    // kept and ".atf" is added to it.
    return path.substr(0, path.rfind('.')) + ".atf";
}

}  // namespace

// The code becomes part of a path, so anything but two letters is turned away first. This also
// makes sure that both characters exist before they are read below.
std::string shippedFlag(const std::string& countryCode) {
    const bool isCode = countryCode.size() == 2 && std::ranges::all_of(countryCode, [](char c) {
                            return std::isalpha(static_cast<unsigned char>(c));
                        });
    if (!isCode) return "XB";
    // Setting bit 0x20 makes an ASCII capital small ('D' is 0x44, 'd' is 0x64) and leaves small
    // letters as they are. This works only for letters, which the check above ensures.
    const std::string small{char(countryCode[0] | 0x20), char(countryCode[1] | 0x20)};
    // For "DE", looks for "DE.png" and then "de.png". The spelling that was found is returned, not
    // the one asked for, since file names can be case-sensitive.
    for (const std::string& code : {countryCode, small}) {
        const std::string file = ResourceController::COUNTRY_FLAG_PATH + code + ".png";
        // A flag counts as present if it came with the app or is already in the cache.
        if (rt().files.exists(Root::App, file) || assetFiles().isCacheFileExist(file)) return code;
    }
    return "XB";
}

// This default ignores the role and the NPC flag and shows just the country's flag. `rurl` stays
// empty, as `url` is the flag already.
HeadImage HeadImages::headImageData(const std::string& countryCode, uint32_t, bool) const {
    const std::string code = shippedFlag(countryCode);
    return {code, ResourceController::COUNTRY_FLAG_PATH + code + ".png"};
}

// The lambda keeps `this` and runs only when a shadow or bullet is created, so the members that
// loadTexture() uses are ready by then. It passes no property, which selects "diffuseMap".
ResourceController::ResourceController()
    : _resourcePovider([this](const std::string& name, Mesh& mesh) { loadTexture(name, &mesh); }) {
    SceneLoader::registerParser(parserClass<QXParser>);
    _options.dependencyPathFunction = _particleOptions.dependencyPathFunction = dependencyPathClosure;
    _options.meshOptions.meshPropertics.setProperty("diffuseFormat", engineSettings().defaultSamplerFormat);
    _particleOptions.meshOptions.meshPropertics.setProperty("diffuseFormat",
                                                            engineSettings().defaultAlphaSamplerFormat);
    for (const auto& [name, file] : Effects) _particleTable.emplace(name, EffectPath + std::string(file));
    // Also needed for the first setup: it sets the parser for effects and adds "firing" to the
    // table.
    setLawPerformanceEffect(Configuration::isLowPerformanceDevice());
}

// Affects later requests only. An effect whose loader is already in the library keeps the parser
// it was loaded with. "firing" has a separate file for each setting, so its table entry is
// overwritten on each switch.
void ResourceController::setLawPerformanceEffect(bool on) {
    _isLawPerformanceEffect = on;
    _particleOptions.parser = on ? parserClass<ParticleXmlParser> : parserClass<ParticleCpuXmlParser>;
    _particleTable["firing"] = EffectPath + std::string(on ? "demo_kaihuo_02.eff" : "demo_kaihuo_04.eff");
}

// Returns the loader that already exists for a path, or null. Removes a failed one, so that the file is
// loaded again: it may have arrived since, for example with a package.
template <class T>
static Ref<T> knownLoader(const std::string& path) {
    // A loader that is still busy is returned like a finished one, so that two requests for a path
    // share one load.
    auto& library = *ResourceLibrary::instance();
    auto loader = library.getItem<T>(path);
    if (!loader || loader->state() != Loader::State::Failed) return loader;
    library.removeItem(path);
    return nullptr;
}

Ref<SceneLoader> ResourceController::loadScene(const std::string& path, Group* parent,
                                               const ParserOptions& options) {
    // Done even if there is a parent, because it also clears a failed loader out of the library
    // before the parent loads the path.
    auto loader = knownLoader<SceneLoader>(path);
    if (parent) return parent->load(path, options);
    // `options` matter only for a new loader here; a known one is returned with those it was made
    // with.
    if (!loader) ResourceLibrary::instance()->addItem(path, loader = make<SceneLoader>(options));
    return loader;
}

Ref<SceneLoader> ResourceController::loadMesh(
    const std::string& name, Group* parent, const std::optional<ParserMeshOptions>& meshOptions,
    const decltype(ParserOptions::dependencyPathFunction)& dependencyPath, std::optional<int> diffuseFormat) {
    // Works on a copy, so that one model's settings don't leak into the defaults for others.
    // `dependencyPath` and `diffuseFormat` have an effect only together with `meshOptions`.
    ParserOptions options = _options;
    if (meshOptions) {
        // Replaces the default mesh options as a whole, including the "diffuseFormat" set in the
        // constructor. That is why the format is filled in again below.
        options.meshOptions = *meshOptions;
        if (dependencyPath) options.dependencyPathFunction = dependencyPath;
        PropertySet& look = options.meshOptions.meshPropertics;
        // The caller's own property comes first, then the `diffuseFormat` argument, then the
        // engine's default.
        if (!look.propertyExists("diffuseFormat"))
            look.setProperty("diffuseFormat", diffuseFormat.value_or(engineSettings().defaultSamplerFormat));
        // Callers can turn mipmaps off with this property, for textures that are never drawn at a reduced
        // size.
        if (look.propertyExists(BasicProperties::DIFFUSE_MIPMAPPING))
            options.mipmapTextures = look.getProperty(BasicProperties::DIFFUSE_MIPMAPPING).number() != 0;
        // A rim shader needs normals and tangents, so both are computed for the model. numPasses()
        // is checked first, as an effect without passes has no shader to look at.
        const auto& effect = options.meshOptions.effect;
        if (effect && effect->numPasses() && dynamic_cast<RimShader*>(effect->getPass().get()))
            options.meshOptions.meshComputeNormals = options.meshOptions.meshComputeTangents = true;
        // Batching builds new meshes from the vertices and indices of others, so both streams must
        // stay readable.
        if (look.getProperty("batchingMaxMeshes").number())
            options.meshOptions.vertexStreamUsage = options.meshOptions.indexStreamUsage = StreamUsage::READ;
    }
    return loadScene(pathOf(meshes(), name), parent, options);
}

// `isCpuParticle` forces the CPU parser for this request. If it is false, the parser is the one
// that setLawPerformanceEffect() chose, which may be the CPU one too.
Ref<SceneLoader> ResourceController::loadParticleEffect(const std::string& name, Group* parent,
                                                        bool isCpuParticle) {
    ParserOptions options = _particleOptions;
    if (isCpuParticle) options.parser = parserClass<ParticleCpuXmlParser>;
    return loadScene(pathOf(_particleTable, name), parent, options);
}

Ref<TextureLoader> ResourceController::loadTexture(const std::string& name, Mesh* mesh, Name property,
                                                   bool mipmap) {
    const std::string& path = pathOf(textures(), name);
    auto loader = knownLoader<TextureLoader>(path);
    // With a mesh, the models' mipmap setting applies and `mipmap` is not used. Without one,
    // `property` has no use, since nothing is there to receive the texture.
    if (mesh) return mesh->load(path, property, _options.mipmapTextures);
    if (!loader) ResourceLibrary::instance()->addItem(path, loader = make<TextureLoader>(mipmap));
    return loader;
}

// Gives null if the path was never requested, is still loading, has failed or was removed from the
// library. The node is the loader's own, so a change to it shows for everyone who fetches it.
static Ref<AbstractSceneNode> loadedNode(const std::string& path) {
    const auto loader = ResourceLibrary::instance()->getItem<SceneLoader>(path);
    return loader && loader->state() == Loader::State::Loaded ? loader->data() : nullptr;
}

Ref<AbstractSceneNode> ResourceController::getMesh(const std::string& name) const {
    const auto made = createMesh(name);
    return made ? made : loadedNode(pathOf(meshes(), name));
}

// The tank shadow made by name has the default size, for a tank 4 wide and 8 long. For other
// sizes, call createTankShadow() with the measures.
Ref<AbstractSceneNode> ResourceController::createMesh(const std::string& name) const {
    if (name == "bullet") return _resourcePovider.createBullet();
    if (name == "itemShadow") return _resourcePovider.createItemShadow();
    if (name == "tankShadow") return _resourcePovider.createTankShadow();
    return nullptr;
}

// Uses the table as it is now: after setLawPerformanceEffect() has switched, "firing" means the
// other file and gives null until that one is loaded.
Ref<AbstractSceneNode> ResourceController::getParticleEffect(const std::string& name) const {
    return loadedNode(pathOf(_particleTable, name));
}

// `path` is relative to "assets/effect/". A second row with the same name replaces the first.
void ResourceController::addParticleEffect(const std::string& name, const std::string& path) {
    // A table row with the name of a built-in effect must not replace it in battles.
    if (std::ranges::none_of(Effects, [&](const auto& own) { return name == own.first; }))
        _particleTable.insert_or_assign(name, EffectPath + path);
}

Ref<BitmapDataLoader> ResourceController::getUIImageTexture(const std::string& path, Sprite2D* view,
                                                            bool bIcon) {
    auto& library = *ResourceLibrary::instance();
    // Icons have a library of their own, so the same path can have one loader in each. The cast
    // gives null if the path belongs to another kind of loader.
    auto loader = std::dynamic_pointer_cast<BitmapDataLoader>(
        bIcon ? ResourceNetLibrary::instance()->getItem(path) : library.getItem(path));
    if (!loader) {
        // The ending is compared exactly, so ".PNG" is refused. Returning here leaves `view`
        // untouched.
        if (!bIcon && !path.ends_with(".png")) return nullptr;
        loader = make<BitmapDataLoader>();
        if (bIcon) {
            ResourceNetLibrary::instance()->addItem(path, loader);
        } else {
            library.addItem(path, loader);
        }
    }
    // The view gets its texture resource at once, whatever the state of the loader, so callers
    // need not wait before showing it.
    if (view) {
        view->setDiffuseMap(loader->createTextureResource());
        view->material()->setProperty("diffuseFormat", 0);
    }
    return loader;
}

Ref<BitmapDataLoader> ResourceController::getCountryFlag(const std::string& countryCode, Sprite2D* view,
                                                         uint32_t role_id, bool isCountry, bool isNpc) {
    // Affects only requests for a country's flag, which then always show "XB"; a player's picture
    // still comes from HeadImages.
    const bool trellan = Configuration::PACKAGE_PLATFORM() == num(PLATFORM_SDK_TYPE::PF_TRELLAN);
    const std::string url = isCountry
                                ? COUNTRY_FLAG_PATH + (trellan ? "XB" : shippedFlag(countryCode)) + ".png"
                                : HeadImages::current().headImageData(countryCode, role_id, isNpc).url;
    // Loaded as an icon because a player's picture may be a web address. This also skips the check
    // for ".png".
    return getUIImageTexture(url, view, true);
}

Ref<BitmapDataLoader> ResourceController::getHOFFrame(const std::string& key, Sprite2D* view) {
    return getUIImageTexture(HOF_PATH + key + ".png", view, true);
}

// `excludeList` protects entries of the first library only; the list for the icons is empty.
// Afterwards getMesh() and getParticleEffect() give null for removed files until they are loaded
// again.
void ResourceController::removeAllCache(const std::vector<std::string>& excludeList) {
    ResourceLibrary::instance()->removeAllItems(excludeList);
    ResourceNetLibrary::instance()->removeAllItems({}, true);
}
