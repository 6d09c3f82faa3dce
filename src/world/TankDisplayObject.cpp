/*
 * Builds a tank from a body and a turret model and dresses it with textures, numbers, widgets, an
 * outline and particles. `setTankModel` requests both models, and when the second one arrives,
 * `meshLoadCompleteHandler` applies the looks, sets the light and adds the parts to the scene. The
 * setters of the looks store an id and pass a file to `wear`, which reaches just the parts that
 * exist; so they also work before the models are there. Fades and flags only change fields, and
 * `updateShader` has to run to carry them to the materials.
 */
#include "world/TankDisplayObject.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "content/ResourceController.h"
#include "engine/render/BasicMapProperties.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/OutlineShader.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Mesh.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "shell/FrameClock.h"
#include "shell/StateController.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"
#include "world/MapDisplayObject.h"
#include "world/TankEffect.h"
#include "world/TankInfoManager.h"
#include "world/TankNumber.h"
#include "world/TankWidgetDisplayObject.h"

namespace {

using Maps = BasicMapProperties;

bool inLobby() {
    const auto* states = StateController::instance();
    return states && (states->currentType() == StateType::ExhibitionState ||
                      states->currentType() == StateType::ExhibitionLoaderState);
}

vec4 rgb(int r, int g, int b) { return vec4(r, g, b, 255) / 255.f; }

// Returns the path of a file for near or distant tanks. Models, skins and patterns have a smaller "_far" file
// beside the normal one.
std::string fileFor(bool far, std::string path) {
    // Inserts before the last dot: "a/b.atf" becomes "a/b_far.atf". An empty path stays empty,
    // which the callers take as no file.
    if (const size_t ending = path.rfind('.'); far && ending != path.npos) path.insert(ending, "_far");
    return path;
}

// The positions of a composed pattern's particles on the tank, in the order of `_particles`.
struct Anchor {
    std::optional<TankModelInfo::Vector> TankModelInfo::*position, TankModelInfo::*scale;
    uint32_t TankComposedPatternInfo::* particle;
};
// The order must also match the values of Body, Turret and Gun, because
// `addComposedPattenParticle` uses these as indices here and in `_particles`.
constexpr Anchor Anchors[]{
    {&TankModelInfo::composedPatternBodyPosition, &TankModelInfo::composedPatternBodyScale,
     &TankComposedPatternInfo::body_particlel_id},
    {&TankModelInfo::composedPatternTurretPosition, &TankModelInfo::composedPatternTurretScale,
     &TankComposedPatternInfo::turret_particlel_id},
    {&TankModelInfo::composedPatternGunPosition, &TankModelInfo::composedPatternGunScale,
     &TankComposedPatternInfo::gun_particlel_id}};

}  // namespace

// The root makes the effect fade slowly at first: a durability of .25 still gives .5, if the
// limits allow it. Negative values count as 0, since their root would not be a number.
double TankDisplayObject::getDurabilityEffect(double durability) {
    return std::clamp(std::sqrt(std::max(0., durability)), MIN_DURABILITY_EFFECT, MAX_DURABILITY_EFFECT);
}

// Without a shadow, `_shadow` stays null for good, and `addComposedPattenParticle` then leaves out
// the gun's particle. The shadow stays hidden until `setTankModel` finds a known tank.
TankDisplayObject::TankDisplayObject(bool loadShadow) {
    if (!loadShadow) return;
    _shadow = std::static_pointer_cast<Mesh>(ResourceController::instance()->createMesh("tankShadow"));
    _shadow->setVisible(false);
    addChild(_shadow);
}

void TankDisplayObject::dispose() {
    removeComposedPattenParticle();
    stopFade(_showTankTween);
    stopFade(_hideTankTween);
    // The waiting callbacks capture `this`, so none of them may run after this point.
    for (LoaderWait* file : {&_parts[Body].file, &_parts[Turret].file, &_skinFile, &_normalFile,
                             &_patternFile, &_decalFile, &_composedPatternFile})
        file->cancel();
    setRenderTarget(nullptr);
    setParent(nullptr);
}

// Does nothing if the id is unchanged, and then doesn't keep the callback either. Otherwise the
// old parts go at once, and an unknown id leaves the tank empty with its shadow hidden. Widgets
// stay, since they belong to the skin.
void TankDisplayObject::setTankModel(uint32_t id, std::function<void()> callback) {
    if (std::exchange(_tankId, id) == id) return;
    _loadTankCallBack = std::move(callback);
    _otherFiles.clear();
    for (Part& part : _parts) {
        part.file.cancel();
        for (Ref<Mesh>* mesh : {&part.model, &part.number, &part.outline}) {
            if (*mesh) std::exchange(*mesh, nullptr)->setParent(nullptr);
        }
    }
    _tankModelInfo = tankInfos().getTankModelInfo(id);
    if (_shadow) _shadow->setVisible(_tankModelInfo);
    if (!_tankModelInfo) return;
    const TankModelInfo& info = *_tankModelInfo;

    if (_shadow) {
        // The quarter turn about x lays the shadow flat, so its y scale becomes the length on the
        // ground. A tank 2 wide and 3 long gets a shadow of 3 by 3.6.
        SceneNodeUtils::setLocalToWorld(_shadow.get(),
                                        compose({.translate = {0, 0.1, 0},
                                                 .rotate = {std::numbers::pi / 2, 0, 0},
                                                 .scale = {info.bodyWidth * 1.5, info.bodyLength * 1.2, 1}}));
    }
    // These places are relative to the tank. `updateLocalToWorld` replaces them with places in the
    // world.
    for (size_t i = 0; i < _particles.size(); ++i) {
        Transform3D& place = *_particles[i].transform;
        if (const auto& at = info.*Anchors[i].position) place.setTo(at->x, at->y, at->z);
        if (const auto& size = info.*Anchors[i].scale) place.setScale(size->x, size->y, size->z);
    }
    for (const int part : {Body, Turret}) {
        const auto file = modelFile(part, far);
        _parts[part].file.await(file, [this, file] { meshLoadCompleteHandler(file->data()); });
    }
}

Ref<SceneLoader> TankDisplayObject::modelFile(int part, bool isFar) const {
    const TankModelInfo& info = *_tankModelInfo;
    return ResourceController::instance()->loadMesh(
        fileFor(isFar, part == Body ? info.tankBodyModel() : info.tankTurretModel()), nullptr,
        TankEffect::instance()->meshOptions());
}

// Switches between near and distant files without a gap. The first call requests the files of the
// other kind, and later calls switch when all are loaded, so it has to be called again until `far`
// has changed. Until then the tank keeps its present parts.
void TankDisplayObject::setFar(bool isFar) {
    if (far == isFar || !_tankModelInfo) return;
    if (_otherFiles.empty()) {
        for (const int part : {Body, Turret}) _otherFiles.push_back(modelFile(part, isFar));
        for (const std::string& path : {skinFile(isFar), patternFile(isFar)}) {
            if (!path.empty())
                _otherFiles.push_back(
                    ResourceController::instance()->loadTexture(path, nullptr, Maps::DIFFUSE_MAP, true));
        }
    }
    const auto isThere = [](const Ref<Loader>& file) { return file->state() == Loader::State::Loaded; };
    if (!std::ranges::all_of(_otherFiles, isThere)) return;
    far = isFar;
    // `far` must be set before this, since it selects the file names. Emptying `_tankId` makes
    // `setTankModel` accept the same id again.
    setTankModel(*std::exchange(_tankId, std::nullopt));
}

bool TankDisplayObject::showsDetail() {
    return !Configuration::isLowPerformanceDevice() && !Configuration::FIX_QUESSA_CRASH();
}

// Prepares the lens effect for a tank that is still distant, so that this needn't wait until it
// comes near. `onlyNear` adds the bump map to the part's own bindings, since the properties that
// are present decide on the program.
void TankDisplayObject::prepareLens() const {
    if (!far || !showsDetail()) return;
    static const PropertySet onlyNear{{Maps::BUMP_MAP, 1}};
    for (const Part& part : _parts) {
        if (!part.model) continue;
        BindingSet looks;
        looks.add(onlyNear);
        looks.add(part.model->bindings());
        ResourceLibrary::instance()->prepare(*TankEffect::instance()->lensEffect(), looks);
    }
}

// Runs once for each of the two files, in either order, and goes on only when both parts are
// there. If one file brings no model, the tank isn't shown. The mesh is cloned because the loaded
// one serves other tanks too, and its name decides which part it is.
void TankDisplayObject::meshLoadCompleteHandler(const Ref<AbstractSceneNode>& loaded) {
    if (!loaded) return;
    const auto mesh = std::dynamic_pointer_cast<Mesh>(loaded->clone());
    if (!mesh || (mesh->name != "tank_body" && mesh->name != "tank_turret")) throw Error("load tank failed!");
    _parts[mesh->name == "tank_body" ? Body : Turret].model = mesh;
    if (!bodyModel() || !turretModel()) return;

    // Sets the textures before the parts are added to the scene, so that they get the right shader program at
    // once.
    applySkin();
    applyPattern();
    applyDecal();
    applyComposedPattern();
    TankEffect::instance()->setTarget(_renderTarget);
    // With software rendering, tanks take most of the time, and simpler mipmapping isn't visible on them.
    set({{BasicProperties::DIFFUSE_MIPMAPPING, FastSoftwareRendering::applies() ? 1 : 2}});
    // Three cases: tanks in the lobby get fixed sky and ground colours, near tanks of a player get
    // the lens effect, and the rest get the cheaper light below.
    if (inLobby()) {
        set({{"skyColor", rgb(7, 28, 62)}, {"groundColor", rgb(233, 225, 207)}});
        // The floor reflects only the lowest half metre of the tank, so the turret needs no reflection.
        turretModel()->material()->setProperty("aboveMirror", true);
    } else if (playerId && !far) {
        for (const Part& part : _parts)
            part.model->material()->setEffect(TankEffect::instance()->lensEffect());
    } else {
        // Uses an average gloss, since the surface's details are only visible from near. Shaded sides get
        // some sunlight too, so that players can tell friends from enemies. Near tanks have an extra light,
        // because players mostly see the shaded back of their own tank.
        set({{"skyColor", vec4(far ? .9 : 1.1)},
             {"groundColor", vec4(far ? 1.55 : 1.3)},
             {"evenGloss", far ? .08 : .18},
             {"leastSun", far ? .37 : .5},
             {"fillColor", far ? vec3(0) : vec3(.7, .9, 1)}});
        if (!far) set({{"edgeColor", vec4(1, .92, .76, .9)}});
    }
    // Sets visibility, alpha and layer before the parts are added, so that they are right from the
    // first frame. The numbers are created later and get theirs at the next call.
    updateShader();
    // Children are drawn in this order: the turret first, since it hides much of the hull.
    for (const int part : {Turret, Body}) addChild(_parts[part].model);
    if (playerId) {
        _parts[Turret].number = turretNumber(playerId, *_tankModelInfo);
        _parts[Body].number = hullNumber(playerId, *_tankModelInfo);
    }
    for (const Part& part : _parts) {
        if (!part.number) continue;
        // The near skin already has a painted number there, so this number is drawn opaque and covers it.
        if (!far) part.number->material()->removeProperty(BasicProperties::ALPHA_THRESHOLD);
        addChild(part.number);
    }
    // Emptied before the call, so that it runs once and may itself call `setTankModel` with a new
    // callback.
    if (const auto loaded = std::exchange(_loadTankCallBack, nullptr)) loaded();
}

void TankDisplayObject::set(const PropertySet& properties) {
    for (const Part& part : _parts) {
        if (part.model) part.model->material()->setProperties(properties);
    }
}

// Gives both parts the texture `map` as soon as its file is loaded; until then they keep the old
// one. An empty path removes the texture at once and doesn't call `alongside`. Otherwise
// `alongside` runs just before the texture is set, so that colours and factors change together
// with it.
void TankDisplayObject::wear(LoaderWait& file, Name map, const std::optional<std::string>& path, bool mipmap,
                             std::function<void()> alongside) {
    const auto show = [this, map](const Ref<TextureResource>& texture) {
        bool otherProgram = false;
        for (const Part& part : _parts) {
            if (!part.model) continue;
            Material& material = *part.model->material();
            // A part needs another program if it gains or loses this map, but not if one texture
            // replaces another. Parts outside the scene don't count, as they get their program
            // when they are added.
            otherProgram |= material.propertyExists(map) != bool(texture) && part.model->scene();
            material.setProperty(map, texture);
        }
        // In battle, meshes keep their shader program. Without this call, the textures of players who join
        // late would never be visible.
        if (otherProgram && !engineSettings().enableChangeEffect) TankEffect::instance()->setPassesChanged();
    };
    // Otherwise an earlier file that loads slowly could replace the newer choice.
    file.cancel();
    if (!path || path->empty()) return show(nullptr);
    const auto loader = ResourceController::instance()->loadTexture(*path, nullptr, map, mipmap);
    file.await(loader, [show, loader, alongside = std::move(alongside)] {
        if (alongside) alongside();
        show(loader->textureResource());
    });
}

// The widgets change at once, without waiting for the skin's texture. An unknown skin removes them
// and the textures.
void TankDisplayObject::setSkin(uint32_t id) {
    if (std::exchange(_skinId, id) == id) return;
    applySkin();
    const auto* skin = tankInfos().getTankSkinTextureInfo(id);
    setWidgetModel(_parts[Turret], skin ? skin->turret_widget_id : 0);
    setWidgetModel(_parts[Body], skin ? skin->body_widget_id : 0);
}

std::string TankDisplayObject::skinFile(bool isFar) const {
    const auto* skin = _skinId ? tankInfos().getTankSkinTextureInfo(*_skinId) : nullptr;
    return skin ? fileFor(isFar, skin->map) : "";
}

// Also called when the models arrive, since `wear` can't reach parts that don't exist yet. The
// normal map has no file for distant tanks.
void TankDisplayObject::applySkin() {
    const auto* skin = _skinId ? tankInfos().getTankSkinTextureInfo(*_skinId) : nullptr;
    wear(_skinFile, Maps::DIFFUSE_MAP, skinFile(far), true);
    wear(_normalFile, Maps::NORMAL_MAP, skin && skin->has_normal ? skin->normal_map : "", true);
}

void TankDisplayObject::setWidgetModel(Part& part, int32_t id) {
    if (part.widget) std::exchange(part.widget, nullptr)->setParent(nullptr);
    if (!id) return;
    part.widget = make<TankWidgetDisplayObject>();
    part.widget->setTankWidgetModel(id);
    addChild(part.widget);
}

// Returns whether the id or the durability has changed. Ignores tiny changes of the durability, since the
// hangar calls this in each frame.
bool TankDisplayObject::Worn::take(uint32_t newId, double newDurability) {
    // Compares thousandths: .5001 and .5004 both round to 500 and count as equal, while .5006
    // gives 501. The old value is kept if they are equal, so slow changes add up until they count.
    if (id == newId && std::round(durability * 1000) == std::round(newDurability * 1000)) return false;
    *this = {newId, newDurability};
    return true;
}

void TankDisplayObject::setPattern(uint32_t id, double durability) {
    if (_pattern.take(id, durability)) applyPattern();
}

std::string TankDisplayObject::patternFile(bool isFar) const {
    const auto* pattern = _pattern.id ? tankInfos().getTankPatternInfo(*_pattern.id) : nullptr;
    return pattern ? fileFor(isFar, pattern->patternMap.value_or("")) : "";
}

void TankDisplayObject::applyPattern() {
    const auto* pattern = _pattern.id ? tankInfos().getTankPatternInfo(*_pattern.id) : nullptr;
    // `pattern` can be null here, but then the path is empty and the function isn't called. It
    // reads the durability when the texture is loaded, so the newest value counts.
    wear(_patternFile, Maps::PATTERN_MAP, patternFile(far), true, [this, pattern] {
        set({{"patternColorR", pattern->patternColorR},
             {"patternColorG", pattern->patternColorG},
             {"patternColorB", pattern->patternColorB},
             {"patternColorA", pattern->patternColorA},
             {"patternFactor", getDurabilityEffect(_pattern.durability)}});
    });
}

void TankDisplayObject::setDecal(uint32_t id, double durability) {
    if (_decal.take(id, durability)) applyDecal();
}

void TankDisplayObject::applyDecal() {
    const auto* decal = _decal.id ? tankInfos().getTankDecalInfo(*_decal.id) : nullptr;
    wear(_decalFile, Maps::DECAL_MAP, decal ? decal->decalMap : "", true,
         [this] { set({{"decalFactor", getDurabilityEffect(_decal.durability)}}); });
}

// On weak devices the id isn't even stored, so neither the glow nor its particles can appear
// later.
void TankDisplayObject::setComposedPattern(uint32_t id) {
    if (Configuration::isLowPerformanceDevice() || std::exchange(_composedPatternId, id) == id) return;
    applyComposedPattern();
}

void TankDisplayObject::applyComposedPattern() {
    const auto* look =
        _composedPatternId ? tankInfos().getTankComposedPatternInfo(*_composedPatternId) : nullptr;
    const auto* glow =
        look && look->texture_id ? tankInfos().getTankComposedPatternTextureInfo(look->texture_id) : nullptr;
    // The old particles end at once; the new ones start together with the glow's texture.
    removeComposedPattenParticle();
    // With a z of 3, shader type 1 leaves the colour as it is, and the other types multiply it by
    // 9. Its alpha stays unchanged.
    wear(_composedPatternFile, Maps::EMISSIVE_MAP, glow ? glow->map : "", false, [this, glow] {
        // Shader type 1 applies the intensity itself. For the other types, the colour is multiplied by the
        // square of the intensity.
        const double intensity = glow->shader_type == 1 ? 1 : std::pow(glow->speedAndUVScale.z, 2);
        set({{"enable_composed_pattern_sharde", glow->shader_type},
             {"uvkkScale", vec4(glow->speedAndUVScale)},
             {"emissionColor", vec4(glow->color * glm::dvec4(dvec3(intensity), 1))},
             {"borderScale", vec4(glow->borderScale)}});
        _timeScaleComposeTex = glow->timeScale;
        // A dead tank gets its particles later, from `setAlive`.
        if (_alive) addComposedPattenParticle();
    });
}

void TankDisplayObject::addComposedPattenParticle() {
    const auto* look =
        _composedPatternId ? tankInfos().getTankComposedPatternInfo(*_composedPatternId) : nullptr;
    if (!look) return;
    for (const int part : {Gun, Body, Turret}) {
        const auto* effect = tankInfos().getTankComposedPatternParticleInfo(look->*Anchors[part].particle);
        if (effect && (part != Gun || _shadow)) _particles[part].apply(effect->particle, 10);
    }
}

void TankDisplayObject::removeComposedPattenParticle() {
    for (PoolSlot& slot : _particles) slot.release();
}

void TankDisplayObject::updateLocalToWorld(glm::dvec2 position, double turretAngle, double bodyAngle,
                                           bool inBrushwood) {
    for (size_t i = 0; _tankModelInfo && i < _particles.size(); ++i) {
        const auto& offset = _tankModelInfo->*Anchors[i].position;
        if (!offset) continue;
        // In a bush, the particles shrink to nothing instead of being released, so they are back
        // as soon as the tank leaves it.
        const dvec3 size =
            inBrushwood ? dvec3(0) : dvec3((_tankModelInfo->*Anchors[i].scale).value_or(glm::dvec4(1)));
        Transform3D& place = *_particles[i].transform;
        place.setTo(position.x + offset->x, offset->y, position.y + offset->z);
        place.setScale(size.x, size.y, size.z);
        place.setRotateY(i == Gun ? turretAngle : bodyAngle);
    }
}

// Lets the next setters take effect even with the same ids. What is shown stays as it is until
// then, and the skin's id is kept.
void TankDisplayObject::clearTankPattenDecalID() {
    _tankId = _pattern.id = _decal.id = _composedPatternId = std::nullopt;
}

void TankDisplayObject::setRenderTarget(Ref<RenderTarget> target) {
    if (std::exchange(_renderTarget, target) != target) TankEffect::instance()->setTarget(target);
}

// Takes complete world matrices, so the turret doesn't depend on the body's. The number and the
// outline lie exactly on their part.
void TankDisplayObject::place(const mat4& body, const mat4& turret) {
    for (const int index : {Body, Turret}) {
        const Part& part = _parts[index];
        const mat4& matrix = index == Body ? body : turret;
        SceneNodeUtils::setLocalToWorld(part.model.get(), matrix);
        for (const auto& mesh : {part.number, part.outline}) {
            if (mesh) SceneNodeUtils::setLocalToWorld(mesh.get(), matrix);
        }
        // The widget's own transform is applied first, as its place on the part. There is no model
        // to move while it isn't loaded.
        if (Mesh* widget = part.widget ? part.widget->model() : nullptr)
            SceneNodeUtils::setLocalToWorld(widget, matrix * widget->transform);
    }
}

void TankDisplayObject::setAlive(bool alive) {
    // Also compares `visible()`, since the node's visibility can differ from `_alive`.
    if (_alive == alive && visible() == alive) return;
    _alive = alive;
    setVisible(alive);
    removeComposedPattenParticle();
    if (alive) addComposedPattenParticle();
    // A tank that was faded out before comes back opaque.
    tankAlpha = 1;
}

void TankDisplayObject::updateShader() {
    static const Name TimeScale = "timeScale", Alpha = "alpha", SideColor = "sideColor";
    // Only the fraction matters, and it is taken while the product is still a double: a float
    // would lose its small steps as the clock grows. 12500 * .0003 = 3.75 gives .75.
    const vec4 phase(glm::fract(double(frameClock()) * _timeScaleComposeTex));
    constexpr double FlickerMs = 400;
    double alpha = tankAlpha;
    // The factor swings between 1 and .7: it is 1 at 0 ms, .7 at 200 ms and 1 again at 400 ms.
    // Below 1 the tank counts as translucent, so it is blended and drawn on the later layer.
    if (isInvincible)
        alpha *= 0.85 + 0.15 * std::cos(2 * std::numbers::pi * double(frameClock()) / FlickerMs);
    const bool opaque = alpha == 1;
    for (const Part& part : _parts) {
        if (part.model && sideColor) {
            // The turret gets the full tint, the hull less, and even less if the tank is near.
            const float share = &part != &_parts[Body] ? 1 : far ? .75f : .45f;
            part.model->material()->setProperty(SideColor, *sideColor * vec4(1, 1, 1, share));
        }
        for (Mesh* mesh :
             {part.model.get(), part.number.get(), part.widget ? part.widget->model() : nullptr}) {
            if (!mesh) continue;
            // A fully transparent tank must be hidden: it would still hide what is drawn after it.
            mesh->setVisible(inView && tankAlpha > 0);
            // Opaque tanks are on layer 10, after the map's ground models (5) and before its floor
            // (11.2).
            mesh->material()
                ->setProperty(TimeScale, phase)
                .setProperty(Alpha, alpha)
                .setProperty(BasicProperties::BLENDING, !opaque                     ? GpuBlending::Alpha
                                                        : mesh == part.number.get() ? GpuBlending::Coverage
                                                                                    : GpuBlending::Normal)
                .setProperty(BasicProperties::LAYER, opaque ? 10 : MapDisplayObject::FadedLayer);
        }
    }
}

// Creates an outline when it is first needed and afterwards only shows or hides it. It shares the
// geometry of its part, so `setTankModel` has to remove both together. Translucent, flickering and
// unseen tanks have none.
void TankDisplayObject::setOutline(double width) {
    static const Ref<Effect> effect = make<Effect>(make<OutlineShader>());
    static const Name Width = "width";
    const bool seen = width > 0 && tankAlpha == 1 && !isInvincible && inView;
    for (Part& part : _parts) {
        if (!part.outline) {
            if (!seen || !part.model) continue;
            part.outline = make<Mesh>(part.model->geometry(), make<Material>(effect), "tankOutline");
            part.outline->material()->setProperties(
                {{"color", vec4(1, .82, .45, 1)}, {"middle", vec3(0, 1, 0)}});
            // `place` may have run before the outline existed, so it takes over the present matrix
            // of its part.
            SceneNodeUtils::setLocalToWorld(part.outline.get(), part.model->getLocalToWorldTransform());
            addChild(part.outline);
        }
        part.outline->setVisible(seen);
        part.outline->material()->setProperty(Width, width);
    }
}

// Gives tweens access to `tankAlpha`. Other names get an empty result.
TweenTarget::Number TankDisplayObject::number(std::string_view property) {
    if (property != "tankAlpha") return {};
    return {[this] { return tankAlpha; }, [this](double alpha) { tankAlpha = alpha; }};
}

// `tween` must be a field of this object, because the callback keeps a reference to it. The shadow
// isn't faded: it goes when fading out starts and returns when fading in starts.
void TankDisplayObject::fade(Ref<Tween>& tween, double alpha) {
    if (_shadow) _shadow->setVisible(alpha == 1);
    tween = juggler().tween(this, 0.5, {{"tankAlpha", alpha}});
    // Sets the exact end value, since other methods compare `tankAlpha` with 1. Emptying the field
    // allows the next fade.
    tween->onComplete = Callback<>(this, [this, &tween, alpha] {
        tankAlpha = alpha;
        tween = nullptr;
    });
}

void TankDisplayObject::stopFade(Ref<Tween>& tween) {
    // `tankAlpha` stays where the fade was stopped, so the opposite fade continues from there.
    if (tween && UIWindow::instance()) juggler().remove(tween);
    tween = nullptr;
}

void TankDisplayObject::playShowTank() {
    // Repeated calls don't restart a fade that is under way.
    if (tankAlpha == 1 || _showTankTween) return;
    stopFade(_hideTankTween);
    fade(_showTankTween, 1);
}

void TankDisplayObject::playHideTank(double alpha) {
    if (tankAlpha == alpha) return;
    stopFade(_showTankTween);
    // While the tank is fading out, a call with another alpha doesn't change the goal. It takes
    // effect if it is repeated after the end.
    if (!_hideTankTween) fade(_hideTankTween, alpha);
}
