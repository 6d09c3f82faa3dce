/*
 * Picks the picture for a tank: its skin, the plain photo, or the photo with a pattern painted on
 * it. showTank() tries the skin first, then the pattern, then falls back to the plain photo.
 * Painting needs three images, so it runs in a callback after they load, and the result is stored
 * in the widget under a name made of the tank's and pattern's ids. showTankOf() takes the same
 * path for the player's own tank.
 */
#include "screens/kit/TankPhoto.h"

#include <algorithm>

#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "engine/render/Space.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/RoleManager.h"
#include "ui/widgets/native/UIImage2D.h"
#include "world/TankInfoManager.h"

namespace {

// Pixels are stored blue first, so byte 2 becomes x. The result is red, green, blue from 0 to 1.
vec3 colorAt(const uint8_t* pixel) { return vec3(pixel[2], pixel[1], pixel[0]) / 255.f; }
vec3 colorOf(uint32_t rgba) { return vec3(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255) / 255.f; }

// Paints a pattern on a photo. For each pixel, the upper half of `map` stores which point of the pattern is
// shown and how much it covers the photo. The lower half stores the light: a factor from 0 to 3 for the
// pattern's colour.
void paint(Image& photo, const Image& map, const Image& motif, const TankPatternInfo& pattern) {
    const int width = photo.width(), height = photo.height();
    // The loop reads two map pixels per photo pixel, so a map of another size would be read out of
    // bounds. The photo then stays unpainted.
    if (map.width() != width || map.height() != 2 * height || motif.empty()) return;
    const vec3 colors[]{colorOf(pattern.patternColorR), colorOf(pattern.patternColorG),
                        colorOf(pattern.patternColorB)};
    uint8_t* pixel = photo.edit();
    const uint8_t *place = map.pixels(), *light = place + size_t(width) * height * 4;
    for (int i = 0; i < width * height; ++i, pixel += 4, place += 4, light += 4) {
        const vec3 spot = colorAt(place);  // u, v and the coverage
        if (!pixel[3] || spot.z == 0) continue;
        // A byte of 255 gives exactly 1, which is one past the end: 1 * 256 is 256, but the last
        // index is 255.
        const int x = std::min(int(spot.x * motif.width()), motif.width() - 1),
                  y = std::min(int(spot.y * motif.height()), motif.height() - 1);
        const vec3 shares = colorAt(motif.pixels() + (size_t(y) * motif.width() + x) * 4);
        // The motif's channels are shares of the three pattern colours. Coverage 0.8 with shares
        // 0.5, 0.25 and 0 covers 0.6 of the photo.
        const float covered = std::min(1.f, spot.z * (shares.x + shares.y + shares.z));
        const vec3 color = shares.x * colors[0] + shares.y * colors[1] + shares.z * colors[2];
        // A light byte of 85 gives the factor 1 and 255 gives 3, capped at full brightness.
        // Scaling by alpha keeps translucent edges from becoming too bright.
        const vec3 seen = glm::min(3.f * colorAt(light) * color, 1.f) * float(pixel[3]);
        for (int k = 0; k < 3; ++k)
            pixel[k] = static_cast<uint8_t>(glm::mix(float(pixel[k]), seen[2 - k], covered));
    }
}

}  // namespace

void showTank(UIImage2D& photo, const TankData& tank) {
    const std::string id = std::to_string(tank.model_id), plain = "/ui/icon/tank/TankPhoto_" + id;
    const uint32_t skin = tank.getTankShow(TANK_SHOW_TYPE::SKIN) ? tank.defaultSkinID() : 0;
    // The model's default skin falls through, so that a pattern can still show.
    if (skin && std::cmp_not_equal(skin, tank.model_db->default_skin_id)) {
        const std::string url = TankSkinManager::getTankSkinUrl(skin);
        return photo.loadImage(url, url);
    }
    const uint32_t worn = tank.getTankShow(TANK_SHOW_TYPE::PATTERN) ? tank.defaultPatternID() : 0;
    const TankPatternInfo* pattern = worn ? tankInfos().getTankPatternInfo(worn) : nullptr;
    if (!pattern) return photo.setFileName(plain);

    const std::string name = "TankPhoto_" + id + " in " + std::to_string(worn);
    // The name identifies both tank and pattern, so a photo that already shows it needn't be
    // painted again.
    if (photo.imagename() == name) return;
    const std::string map = "TankMap_" + id, motif = "Motif_" + std::to_string(worn);
    photo.loadResources({{.key = plain, .url = pictureUrl(plain)},
                         {.key = map, .url = pictureUrl("/ui/icon/tank/" + map)},
                         {.key = motif, .url = pictureUrl("/ui/icon/pattern/" + motif)}},
                        Callback<>(&photo, [=, &photo] {
                            Image painted = photo.getBitmapDataResource(plain);
                            paint(painted, photo.getBitmapDataResource(map),
                                  photo.getBitmapDataResource(motif), *pattern);
                            photo.addResource(name, painted);
                            photo.setFileName(name);
                        }));
}

void showTankOf(UIImage2D& photo, uint32_t model_id, uint32_t role_id) {
    // A role id of 0 never counts as the player, even if currentRoleID() is 0 too.
    const bool isOwn = role_id && role_id == RoleManager::currentRoleID();
    if (const auto tank = isOwn ? OwnedTanks::tankOfModel(model_id) : nullptr)
        showTank(photo, *tank);
    else
        photo.setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(model_id));
}

void lightBay(UIView& card, uint32_t tankModel) {
    card.find<UIImage2D>("bay")->setFileName("kit/Bay_" +
                                             std::to_string(TankGroupManager::getTankGroupID(tankModel)));
}
