#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/render/PropertySet.h"
#include "engine/scene/Group.h"
#include "ui/animation/TweenTarget.h"
#include "world/LoaderWait.h"
#include "world/PoolSlot.h"

class TankWidgetDisplayObject;
class Loader;
class SceneLoader;
class Tween;
struct RenderTarget;
struct TankModelInfo;

// A tank in 3D with all that it wears. Looks may be set in any order, before or after the model has come.
// It stands at the origin until its owner places it, who also calls `updateShader` in each frame.
class TankDisplayObject : public Group, public TweenTarget {
public:
    static constexpr double MIN_DURABILITY_EFFECT = 0.3, MAX_DURABILITY_EFFECT = 1;
    static double getDurabilityEffect(double durability);  // how strong a worn look still is

    // Only a tank that is shown off has a shadow of its own, and the glow on its gun.
    explicit TankDisplayObject(bool loadShadow = false);
    void dispose();

    // Takes the model with half the triangles, skins and patterns of half the size, and the light of its
    // corners.
    bool far = false;
    // Has it seen from near or from far as soon as those files are there, for which it may be called again
    // and again. They are only asked for once: where one is missing, it stays as it is. It has to be placed
    // anew.
    void setFar(bool isFar);
    static bool showsDetail();  // with a shadow, and near skins in the scope's lens; a weak device does not
    // Makes the programs that show it in the scope's lens, once its own files are there: a battle has no time
    // for it.
    void prepareLens() const;
    std::optional<vec4> sideColor;
    uint32_t playerId = 0;  // whose number it bears; 0 for that of its type, which only near skins have

    // The callback comes when hull and turret are there, maybe at once. The same id again does nothing.
    void setTankModel(uint32_t id, std::function<void()> callback = {});
    void setSkin(uint32_t id);
    void setPattern(uint32_t id, double durability);
    void setDecal(uint32_t id, double durability);
    void setComposedPattern(uint32_t id);
    void clearTankPattenDecalID();  // all but the skin is applied anew when it is next set
    void setRenderTarget(Ref<RenderTarget> target);

    void addComposedPattenParticle();
    void removeComposedPattenParticle();
    // Moves those particles along with a tank in battle; both angles are the world's.
    void updateLocalToWorld(glm::dvec2 position, double turretAngle, double bodyAngle, bool inBrushwood);

    void place(const mat4& body, const mat4& turret);  // each with what it carries
    bool inView = true;                                // else it is not drawn

    void setAlive(bool alive);
    double tankAlpha = 1;
    // A light line round it, so many pixels wide; 0 for none. None is seen on a tank that one looks through.
    void setOutline(double width);
    void playShowTank();
    void playHideTank(double alpha);
    bool isInvincible = false;  // it flickers: nothing can harm it
    void updateShader();

    const TankModelInfo* modelInfo() const { return _tankModelInfo; }
    Mesh* bodyModel() const { return _parts[Body].model.get(); }  // null until it is loaded
    Mesh* turretModel() const { return _parts[Turret].model.get(); }
    TankWidgetDisplayObject* turretWidgetModel() const { return _parts[Turret].widget.get(); }

    Number number(std::string_view name) override;

private:
    enum { Body, Turret, Gun };
    struct Part {
        Ref<Mesh> model, number, outline;
        Ref<TankWidgetDisplayObject> widget;
        LoaderWait file;
    };
    struct Worn {
        std::optional<uint32_t> id;
        double durability = 0;
        bool take(uint32_t newId, double newDurability);  // whether that changes anything
    };

    Ref<SceneLoader> modelFile(int part, bool isFar) const;
    std::string skinFile(bool isFar) const;
    std::string patternFile(bool isFar) const;
    void meshLoadCompleteHandler(const Ref<AbstractSceneNode>& loaded);
    void setWidgetModel(Part& part, int32_t id);
    void set(const PropertySet& properties);  // on hull and turret
    // Puts a texture on both once it has come, after `alongside`; without a path takes it off.
    void wear(LoaderWait& file, Name map, const std::optional<std::string>& path, bool mipmap,
              std::function<void()> alongside = {});
    void applySkin();
    void applyPattern();
    void applyDecal();
    void applyComposedPattern();
    void fade(Ref<Tween>& tween, double alpha);
    void stopFade(Ref<Tween>& tween);

    std::optional<uint32_t> _tankId, _skinId, _composedPatternId;
    Worn _pattern, _decal;
    const TankModelInfo* _tankModelInfo = nullptr;
    std::array<Part, 2> _parts;
    std::vector<Ref<Loader>> _otherFiles;  // of the model that `setFar` waits for
    std::function<void()> _loadTankCallBack;
    LoaderWait _skinFile, _normalFile, _patternFile, _decalFile, _composedPatternFile;
    std::array<PoolSlot, 3> _particles;
    glm::dvec4 _timeScaleComposeTex{0, 0, 0, 1};
    Ref<Mesh> _shadow;
    Ref<RenderTarget> _renderTarget;
    bool _alive = true;
    Ref<Tween> _showTankTween, _hideTankTween;
};
