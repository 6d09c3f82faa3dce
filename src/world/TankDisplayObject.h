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

// A tank in 3D with all its looks. They may be set in any order, before or after the model is loaded. The
// owner calls `place`, without which the tank is at the origin, and `updateShader` in each frame.
class TankDisplayObject : public Group, public TweenTarget {
public:
    static constexpr double MIN_DURABILITY_EFFECT = 0.3, MAX_DURABILITY_EFFECT = 1;
    static double getDurabilityEffect(double durability);  // how visible a look of that durability is

    // Only the tank on display in the hangar has its own shadow, and the glow on its gun.
    explicit TankDisplayObject(bool loadShadow = false);
    void dispose();

    // Uses the model with half the triangles, skins and patterns of half the size, and lighting per vertex.
    bool far = false;
    // Switches between the near and the far model as soon as the files are loaded, so call it repeatedly. The
    // files are requested only once: if one is missing, nothing changes. Call `place` after the switch.
    void setFar(bool isFar);
    static bool showsDetail();  // shadows, and near skins in the scope's lens; false on weak devices
    // Prepares the shader programs for the scope's lens, once the tank's files are loaded. During a battle it
    // would take too long.
    void prepareLens() const;
    std::optional<vec4> sideColor;
    uint32_t playerId = 0;  // selects its painted number; 0 for that of its type, only on near skins

    // The callback is called when hull and turret are loaded, maybe at once. The same id again does nothing.
    void setTankModel(uint32_t id, std::function<void()> callback = {});
    void setSkin(uint32_t id);
    void setPattern(uint32_t id, double durability);
    void setDecal(uint32_t id, double durability);
    void setComposedPattern(uint32_t id);
    void clearTankPattenDecalID();  // the next ids are applied even if they are the same, except the skin's
    void setRenderTarget(Ref<RenderTarget> target);

    void addComposedPattenParticle();
    void removeComposedPattenParticle();
    // Moves those particles along with a tank in battle; both angles are in world space.
    void updateLocalToWorld(glm::dvec2 position, double turretAngle, double bodyAngle, bool inBrushwood);

    void place(const mat4& body, const mat4& turret);  // also moves their numbers, outlines and widgets
    bool inView = true;                                // false hides the tank

    void setAlive(bool alive);
    double tankAlpha = 1;
    // Draws a light outline, `width` pixels wide; 0 for none. Translucent tanks have no outline.
    void setOutline(double width);
    void playShowTank();
    void playHideTank(double alpha);
    bool isInvincible = false;  // it flickers while it can't be damaged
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
        bool take(uint32_t newId, double newDurability);  // returns whether anything has changed
    };

    Ref<SceneLoader> modelFile(int part, bool isFar) const;
    std::string skinFile(bool isFar) const;
    std::string patternFile(bool isFar) const;
    void meshLoadCompleteHandler(const Ref<AbstractSceneNode>& loaded);
    void setWidgetModel(Part& part, int32_t id);
    void set(const PropertySet& properties);  // on hull and turret
    // Applies a texture to both when it is loaded, after calling `alongside`. Without a path, removes it.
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
