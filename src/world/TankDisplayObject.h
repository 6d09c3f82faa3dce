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

// A tank in 3D. Its skin, pattern and decal can be set in any order, before or after the model is loaded. The
// owner must call `updateShader` in each frame, and `place` to move the tank from the origin.
class TankDisplayObject : public Group, public TweenTarget {
public:
    static constexpr double MIN_DURABILITY_EFFECT = 0.3, MAX_DURABILITY_EFFECT = 1;
    static double getDurabilityEffect(double durability);  // returns the opacity of a pattern or decal

    // `loadShadow` is for the hangar: it adds a shadow below the tank, and the composed pattern's particles
    // at the gun.
    explicit TankDisplayObject(bool loadShadow = false);
    void dispose();

    // If true, the tank has a simpler model, smaller textures and simpler lighting. Used for distant tanks.
    bool far = false;
    // Switches between the near and the far model, but only if the files are loaded; otherwise requests them,
    // so call this function repeatedly. Call `place` after the switch.
    void setFar(bool isFar);
    // False on weak devices: in battle, they show no SunShadow of tanks, and no near models in the scope.
    static bool showsDetail();
    // Prepares the shader programs for the scope view. Call when the tank's files are loaded, before the
    // battle: during the battle, this would delay a frame.
    void prepareLens() const;
    std::optional<vec4> sideColor;  // the tint of other players' tanks in battle
    uint32_t playerId = 0;          // selects the number painted on the tank; 0: the number in the skin

    // Calls `callback` when hull and turret are loaded, possibly immediately. Does nothing if the id is the
    // same.
    void setTankModel(uint32_t id, std::function<void()> callback = {});
    void setSkin(uint32_t id);
    void setPattern(uint32_t id, double durability);
    void setDecal(uint32_t id, double durability);
    void setComposedPattern(uint32_t id);
    void clearTankPattenDecalID();  // the next ids are applied even if unchanged, except the skin's
    void setRenderTarget(Ref<RenderTarget> target);

    void addComposedPattenParticle();
    void removeComposedPattenParticle();
    // Moves the composed pattern's particles with the tank in battle. Both angles are in world space.
    void updateLocalToWorld(glm::dvec2 position, double turretAngle, double bodyAngle, bool inBrushwood);

    void place(const mat4& body, const mat4& turret);  // also moves numbers, outlines and widgets
    bool inView = true;                                // if false, the tank is hidden

    void setAlive(bool alive);
    double tankAlpha = 1;
    // Draws a light outline, `width` pixels wide; 0 for none. Translucent tanks have no outline.
    void setOutline(double width);
    void playShowTank();
    void playHideTank(double alpha);
    bool isInvincible = false;  // if true, the tank can't be damaged, and flickers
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
    void set(const PropertySet& properties);  // sets material properties of hull and turret
    // Loads a texture, calls `alongside` and sets the texture on hull and turret. Without a path, removes the
    // texture.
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
    std::vector<Ref<Loader>> _otherFiles;  // the files for which `setFar` waits
    std::function<void()> _loadTankCallBack;
    LoaderWait _skinFile, _normalFile, _patternFile, _decalFile, _composedPatternFile;
    std::array<PoolSlot, 3> _particles;
    glm::dvec4 _timeScaleComposeTex{0, 0, 0, 1};
    Ref<Mesh> _shadow;
    Ref<RenderTarget> _renderTarget;
    bool _alive = true;
    Ref<Tween> _showTankTween, _hideTankTween;
};
