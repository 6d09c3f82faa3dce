#pragma once
#include <glm/vec4.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "shell/Single.h"

// Size, anchor points and files of one tank model. A point has y up and z forward.
struct TankModelInfo {
    static constexpr uint32_t TURRET_MODEL = 1, BODY_MODEL = 2, ALL = 3;
    using Vector = glm::dvec4;

    std::string name;  // also the folder of its files
    uint32_t id = 0;
    uint32_t flags = ALL;
    double bodyWidth = 0, bodyLength = 0;
    Vector gunMuzzlePoisiton{}, turretPosition{};
    Vector trackPosition{}, enginePosition{}, gunBarrelPosition{}, armorPosition{};
    std::optional<Vector> specularColorSilver, specularColorGold, specularColorNormal;
    std::optional<Vector> diffuseColorSilver, diffuseColorGold, diffuseColorNormal;
    double explosion_injury_ratio = 0;
    bool show_red_explosion = false;
    uint32_t default_skin_id = 0;
    std::optional<Vector> composedPatternTurretPosition, composedPatternTurretScale;
    std::optional<Vector> composedPatternGunPosition, composedPatternGunScale;
    std::optional<Vector> composedPatternBodyPosition, composedPatternBodyScale;

    std::string tankTurretModel() const;
    std::string tankBodyModel() const;
};

struct TankPatternInfo {
    uint32_t id;
    std::optional<std::string> patternMap;
    // The colours for the channels of patternMap, each stored as 0xRRGGBB00.
    uint32_t patternColorR, patternColorG, patternColorB, patternColorA;
};

struct TankDecalInfo {
    uint32_t id;
    std::optional<std::string> decalMap;
};

struct TankComposedPatternInfo {
    uint32_t id;
    uint32_t turret_particlel_id, gun_particlel_id, body_particlel_id;
    uint32_t texture_id;
};

struct TankComposedPatternParticleInfo {
    uint32_t id;
    std::string particle, particle_url;
};

struct TankComposedPatternTextureInfo {
    uint32_t id;
    glm::dvec4 color, borderScale, timeScale, speedAndUVScale;
    uint32_t shader_type;
    std::string map;
};

struct TankSkinTextureInfo {
    uint32_t id;
    std::string map;
    bool has_normal;
    std::string normal_map;
    int32_t body_widget_id, turret_widget_id;  // 0: none
    int32_t tank_model_id;
};

struct TankWidgetModelInfo {
    int32_t id;
    std::string position, model;
};

// All tank models, skins, patterns and decals from the static tables. The get functions return null for an
// unknown id.
class TankInfoManager : public OnDemand<TankInfoManager> {
public:
    void init();  // call when the tables are loaded; invalidates earlier results

    const TankModelInfo* getTankModelInfo(uint32_t id) const { return find(_models, id); }
    const TankPatternInfo* getTankPatternInfo(uint32_t id) const { return find(_patterns, id); }
    const TankDecalInfo* getTankDecalInfo(uint32_t id) const { return find(_decals, id); }
    const TankComposedPatternInfo* getTankComposedPatternInfo(uint32_t id) const {
        return find(_composed, id);
    }
    const TankComposedPatternParticleInfo* getTankComposedPatternParticleInfo(uint32_t id) const {
        return find(_particles, id);
    }
    const TankComposedPatternTextureInfo* getTankComposedPatternTextureInfo(uint32_t id) const {
        return find(_textures, id);
    }
    const TankSkinTextureInfo* getTankSkinTextureInfo(uint32_t id) const { return find(_skins, id); }
    const TankWidgetModelInfo* getTankWidgetModelInfo(uint32_t id) const { return find(_widgets, id); }
    size_t tankModelInfosCnt() const { return _models.size(); }

    // The files of a tank with this skin, pattern and decal, which must be kept when the resource library is
    // cleared.
    std::vector<std::string> getTankUrlList(uint32_t tankId, uint32_t skinId, uint32_t patternId,
                                            uint32_t decalId) const;
    void removeAllTankModelCache(const std::vector<uint32_t>& excludeID) const;
    void removeAllTankPatternCache(const std::string& excludePatternMap) const;

private:
    template <class T>
    using ById = std::map<uint32_t, T>;
    template <class T>
    static const T* find(const ById<T>& entries, uint32_t id) {
        const auto found = entries.find(id);
        return found == entries.end() ? nullptr : &found->second;
    }

    ById<TankModelInfo> _models;
    ById<TankPatternInfo> _patterns;
    ById<TankDecalInfo> _decals;
    ById<TankComposedPatternInfo> _composed;
    ById<TankComposedPatternParticleInfo> _particles;
    ById<TankComposedPatternTextureInfo> _textures;
    ById<TankSkinTextureInfo> _skins;
    ById<TankWidgetModelInfo> _widgets;
};

inline TankInfoManager& tankInfos() { return *TankInfoManager::instance(); }
