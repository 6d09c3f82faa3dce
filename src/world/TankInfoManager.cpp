/*
 * Converts the rows of the static tables into maps by id, and lists or drops the resource files
 * that the entries name. Each table has a small converter that parses its number lists and puts
 * the folder before file names; catalogue runs it over the rows, and init stores the results. The
 * removal functions give the library the same path strings that the entries hold, so they reach
 * only files of tables read by init.
 */
#include "world/TankInfoManager.h"

#include <cmath>
#include <cstdlib>

#include "content/ResourceController.h"
#include "data/Tables.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "engine/resource/ResourceLibrary.h"
#include "field/NumberList.h"

namespace {

using Vector = TankModelInfo::Vector;

std::string texture(const std::string& file) { return ResourceController::TANK_TEXTURE_PATH + file; }

// An empty cell must become null here, since with the folder in front it would look like the path
// of a file.
std::optional<std::string> textureIfAny(const std::string& file) {
    return file.empty() ? std::nullopt : std::optional(texture(file));
}

// The fourth component is 1, so a matrix moves the point as well as turning it.
Vector point(std::string_view list) { return {numberAt(list, 0), numberAt(list, 1), numberAt(list, 2), 1}; }

Vector fourNumbers(std::string_view list) {
    return {numberAt(list, 0), numberAt(list, 1), numberAt(list, 2), numberAt(list, 3)};
}

// Returns one of a list of colours, each with red, green and blue up to 255 and alpha up to 1.
Vector color(std::string_view list, size_t place = 0) {
    // The fraction is cut off before the division: 127.9 gives 127 / 255, about 0.498. Each colour
    // takes four numbers, so place 2 starts at index 8.
    const auto channel = [&](size_t i) { return std::trunc(numberAt(list, 4 * place + i)) / 255; };
    return {channel(0), channel(1), channel(2), numberAt(list, 4 * place + 3)};
}

// Null depends on the list as a whole, so the three colours of a row are either all set or all
// null.
std::optional<Vector> colorIfAny(std::string_view list, size_t place) {
    return list.empty() ? std::nullopt : std::optional(color(list, place));
}

// Shifts RRGGBB up by one byte: "FF8000" becomes 0xFF800000. Text without hex digits gives 0, and
// of eight digits the first two are lost in the cast.
uint32_t patternColor(const std::string& hex) {
    return uint32_t(std::strtoull(hex.c_str(), nullptr, 16) << 8);
}

TankModelInfo modelInfo(const DB_TANK_MODEL& row) {
    TankModelInfo info{.name = row.name, .id = row.model_id};
    const double width = info.bodyWidth = leadingNumber(row.body_width);
    const double length = info.bodyLength = leadingNumber(row.body_length);
    // The gun's height also serves for the turret point. The x values in the table are not read:
    // apart from the track, the points below lie on the tank's middle line.
    const double height = numberAt(row.gun_position, 1), muzzle = numberAt(row.gun_position, 2);
    const double pivot = numberAt(row.turret_position, 2);
    info.gunMuzzlePoisiton = {0, height, muzzle, 1};
    info.turretPosition = {0, height, pivot, 1};
    // For example, width 4, length 8, gun height 2, muzzle 5 and pivot 1 put the track point at
    // (-1, 0.5, 2), the engine at (0, 1, 2) and the middle of the barrel at (0, 2, 3).
    info.trackPosition = {-width / 2 + 1, height / 4, length / 2 - 2, 1};
    info.enginePosition = {0, height / 2, length / 4, 1};
    info.gunBarrelPosition = {0, height, (muzzle + pivot) / 2, 1};
    info.armorPosition = {0, height / 2, 0, 1};
    info.specularColorSilver = colorIfAny(row.specular_color, 0);
    info.specularColorGold = colorIfAny(row.specular_color, 1);
    info.specularColorNormal = colorIfAny(row.specular_color, 2);
    info.diffuseColorSilver = colorIfAny(row.diffuse_color, 0);
    info.diffuseColorGold = colorIfAny(row.diffuse_color, 1);
    info.diffuseColorNormal = colorIfAny(row.diffuse_color, 2);
    info.explosion_injury_ratio = row.explosion_injury_ratio;
    info.show_red_explosion = row.show_red_explosion != 0;
    info.default_skin_id = row.default_skin_id;

    using Offsets = DB_COMPOSED_PATTERN_TANK_PARTICLE_INFO;
    // Tanks without a row in this table keep the six optional vectors empty.
    if (const auto offsets = table<Offsets>()->find(&Offsets::tank_model_id, row.model_id)) {
        info.composedPatternTurretPosition = point(offsets->turret_position);
        info.composedPatternTurretScale = point(offsets->turret_scale);
        info.composedPatternGunPosition = point(offsets->gun_position);
        info.composedPatternGunScale = point(offsets->gun_scale);
        info.composedPatternBodyPosition = point(offsets->body_position);
        info.composedPatternBodyScale = point(offsets->body_scale);
    }
    return info;
}

TankPatternInfo patternInfo(const DB_PATTERN_MODEL& row) {
    return {row.model_id,
            textureIfAny(row.texture),
            patternColor(row.color_r),
            patternColor(row.color_g),
            patternColor(row.color_b),
            patternColor(row.color_a)};
}

TankDecalInfo decalInfo(const DB_DECAL_MODEL& row) { return {row.model_id, textureIfAny(row.texture)}; }

TankComposedPatternInfo composedInfo(const DB_COMPOSED_PATTERN_MODEL& row) {
    return {row.model_id, row.turret_particlel_id, row.gun_particlel_id, row.body_particlel_id,
            row.texture_id};
}

TankComposedPatternParticleInfo particleInfo(const DB_COMPOSED_PATTERN_PARTICLE_INFO& row) {
    return {row.id, row.resource_name, ResourceController::RES_PATH + ("effect/" + row.resource_name_url)};
}

TankComposedPatternTextureInfo textureInfo(const DB_COMPOSED_PATTERN_TEXTURE_INFO& row) {
    Vector speedAndUVScale = fourNumbers(row.speedAndUVScale);
    // Only the third of the four numbers is made whole: 2.7 becomes 2.
    speedAndUVScale.z = std::trunc(speedAndUVScale.z);
    return {row.texture_id,  color(row.color), fourNumbers(row.borderScale),     fourNumbers(row.timeScale),
            speedAndUVScale, row.shader_type,  texture(row.texture_resource_url)};
}

TankSkinTextureInfo skinInfo(const DB_TANK_SKIN& row) {
    return {row.id,
            texture(row.texture_name),
            !row.normal_texture_name.empty(),
            texture(row.normal_texture_name),
            row.body_widget_id,
            row.turret_widget_id,
            row.tank_model_id};
}

TankWidgetModelInfo widgetInfo(const DB_TANK_WIDGET& row) {
    return {row.id, row.position, ResourceController::TANK_PATH + ("widget/" + row.model_name)};
}

template <class Info, class TableRow>
std::map<uint32_t, Info> catalogue(std::string_view name, Info (*infoOf)(const TableRow&)) {
    // If two rows share an id, the later one replaces the earlier.
    std::map<uint32_t, Info> entries;
    for (const auto& row : *table<TableRow>(name)) {
        const Info info = infoOf(*row);
        entries.insert_or_assign(info.id, info);
    }
    return entries;
}

}  // namespace

std::string TankModelInfo::tankTurretModel() const {
    return ResourceController::TANK_PATH + name + "/tank_turret.QXM";
}

std::string TankModelInfo::tankBodyModel() const {
    return ResourceController::TANK_PATH + name + "/tank_body.QXM";
}

// modelInfo also looks up the particle offsets of each tank, so that table must be loaded before
// this call, not just the eight named here.
void TankInfoManager::init() {
    _models = catalogue("tank_model", modelInfo);
    _patterns = catalogue("pattern_model", patternInfo);
    _decals = catalogue("decal_model", decalInfo);
    _composed = catalogue("composed_pattern_model", composedInfo);
    _particles = catalogue("composed_pattern_particle_info", particleInfo);
    _textures = catalogue("composed_pattern_texture_info", textureInfo);
    _skins = catalogue("tank_skin", skinInfo);
    _widgets = catalogue("tank_widget", widgetInfo);
}

std::vector<std::string> TankInfoManager::getTankUrlList(uint32_t tankId, uint32_t skinId, uint32_t patternId,
                                                         uint32_t decalId) const {
    std::vector<std::string> urls{ResourceController::TANK_SHADOW_TEXTURE_PATH};
    const TankModelInfo* model = getTankModelInfo(tankId);
    // For an unknown tank the list ends with the shadow, even if the skin, pattern and decal are
    // known.
    if (!model) return urls;
    urls.push_back(model->tankBodyModel());
    urls.push_back(model->tankTurretModel());
    if (const auto* skin = getTankSkinTextureInfo(skinId)) {
        urls.push_back(skin->map);
        if (skin->has_normal) urls.push_back(skin->normal_map);
    }
    if (const auto* decal = getTankDecalInfo(decalId); decal && decal->decalMap)
        urls.push_back(*decal->decalMap);
    if (const auto* pattern = getTankPatternInfo(patternId); pattern && pattern->patternMap)
        urls.push_back(*pattern->patternMap);
    return urls;
}

void TankInfoManager::removeAllTankModelCache(const std::vector<uint32_t>& excludeID) const {
    ResourceLibrary& library = *ResourceLibrary::instance();
    // Asking for a known model matters for the skins below: one whose tank_model_id matches no
    // model keeps its textures in the library.
    const auto goes = [&](uint32_t id) { return _models.contains(id) && !std::ranges::count(excludeID, id); };
    for (const auto& [id, model] : _models) {
        if (!goes(id)) continue;
        library.removeItem(model.tankBodyModel());
        library.removeItem(model.tankTurretModel());
    }
    for (const auto& [id, skin] : _skins) {
        if (!goes(skin.tank_model_id)) continue;
        library.removeItem(skin.map);
        if (skin.has_normal) library.removeItem(skin.normal_map);
    }
}

void TankInfoManager::removeAllTankPatternCache(const std::string& excludePatternMap) const {
    for (const auto& [id, pattern] : _patterns) {
        // The excluded name must be the full path as stored in patternMap, folder included; a bare
        // file name would match nothing and spare no pattern.
        if (pattern.patternMap && pattern.patternMap != excludePatternMap)
            ResourceLibrary::instance()->removeItem(*pattern.patternMap);
    }
}
