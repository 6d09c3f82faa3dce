/*
 * Turns times, bonuses and table ids into texts for the player. The time functions build a string
 * with plain unit letters first and localize the units as the last step. The functions for tanks
 * and upgrades return only a key, which the caller still has to look up. Bonuses are formatted by
 * their position in the array, so the order of attributes must be the same everywhere.
 */
#include "game/player/Labels.h"

#include "content/LT.h"
#include "data/LookInfo.h"
#include "data/rows/TankRows.h"
#include "game/player/GameTables.h"
#include "runtime/base/Strings.h"
#include "shell/DateText.h"
#include "shell/QXUtility.h"
#include "shell/Texts.h"

namespace {

// Negative values and NaN fail the comparison and become 0. The upper limit keeps the cast within
// the range of `int64_t`.
int64_t wholeMs(double ms) { return ms > 0 ? static_cast<int64_t>(std::min(ms, 1e18)) : 0; }

std::string bonusText(size_t attribute, double percent) {
    // Same order as the fields in `Labels::bonuses()`: armor, attack, movement, firespeed.
    static constexpr const char* Names[] = {"INFORMATION_ARMOR", "INFORMATION_ATTACK", "INFORMATION_MOVEMENT",
                                            "INFORMATION_FIRESPEED"};
    return "+" + LTNumber(percent) + "% " + LTString(Names[attribute]);
}

}  // namespace

std::string Labels::getShowTimeString(int64_t ms, int length) {
    return localizeTimeUnits(QXUtility::getShowTimeString(ms, length));
}

std::string Labels::getShowTimeHoursString(double ms) {
    std::string text;
    int64_t left = wholeMs(ms);
    for (const auto& [unit, letter] : {std::pair{3'600'000, 'h'}, {60'000, 'm'}, {1000, 's'}}) {
        if (!text.empty()) text += ' ';
        // Leading units that are zero are left out, but after the first written unit the smaller
        // ones follow even if they are zero: 65,000 ms gives "1m 5s". Less than one second gives
        // an empty text.
        if (!text.empty() || left >= unit) text += std::to_string(left / unit) + letter;
        left %= unit;
    }
    return localizeTimeUnits(text);
}

std::string Labels::getTimeString(int64_t msSince1970) {
    const int64_t seconds = msSince1970 / 1000;
    // The offset is looked up for this very moment, then added in seconds, since
    // `timeZoneMinutes()` counts in minutes.
    const std::string local = dateText(seconds + timeZoneMinutes(seconds) * 60);
    // If there is no slash, `npos` + 1 wraps to 0, which the next line takes as "no date".
    // Otherwise the 11 characters after the year are kept.
    const size_t month = local.find('/') + 1;
    return month ? local.substr(month, 11).replace(2, 1, "-") : std::string();
}

std::string Labels::getTimeStringByUint(uint32_t secondsSince1970) {
    // Widened before the multiplication, which would overflow 32 bits.
    return getTimeString(int64_t{secondsSince1970} * 1000);
}

std::string Labels::addZero(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

double Labels::getDurability(int64_t remnantMs, int64_t usefulLifeMinutes) {
    // An unlimited or unknown life counts as full. Otherwise 30 minutes left of 60 give 1,800,000
    // / 3,600,000 = 0.5.
    if (remnantMs < 0 || usefulLifeMinutes <= 0) return 1;
    return std::min(1.0, static_cast<double>(remnantMs) / (static_cast<double>(usefulLifeMinutes) * 60'000));
}

std::string Labels::getPatternDecalUsefulLife(const PatternDecalBaseInfo& info) {
    return info.usefullLife < 0 ? LTString("TANK_SKIN_PERMANENT")
                                : getComposedPatternUsefulLife(info.usefullLife);
}

std::string Labels::getTankNameByModelId(uint32_t model_id) {
    const Row<DB_TANK_MODEL> model = GameTables::tankModel(model_id);
    return model ? "TANK_NAME_" + upperCase(model->model_name) : "";
}

std::string Labels::getTankPackSaleByModelId(uint32_t model_id) {
    const std::string name = getTankNameByModelId(model_id);
    // The suffix is added only to a real key, so that an unknown model still gives an empty
    // string.
    return name.empty() ? name : name + "_PACK_SALE";
}

std::string Labels::getUpgradeNameByTypeId(uint32_t type) {
    static constexpr const char* Names[] = {"UPGRADE_TRACK", "UPGRADE_ENGINE", "UPGRADE_TURRET",
                                            "UPGRADE_GUN_BARREL", "UPGRADE_ARMOR_PLATE"};
    // Types start at 1, so type 1 is the track at index 0; 0 and values above 5 give an empty key.
    return type >= 1 && type <= std::size(Names) ? Names[type - 1] : "";
}

std::string Labels::firstBonus(const Bonuses& percents) {
    for (size_t i = 0; i < percents.size(); ++i) {
        if (percents[i] != 0) return bonusText(i, percents[i]);
    }
    // Without any bonus the result is still one character long. Callers that cut off the "+" with
    // `substr(1)` rely on this.
    return "+";
}

std::string Labels::allBonuses(const Bonuses& percents) {
    std::string text;
    for (size_t i = 0; i < percents.size(); ++i) {
        if (percents[i] != 0) text += bonusText(i, percents[i]) + (text.empty() ? "\n" : "");
    }
    return text;
}
