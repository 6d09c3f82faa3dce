/*
 * Computes event values from the player's profile, the game's tables and the clock. The profile is
 * looked up anew at each call, so values follow its changes. Two methods keep a time in LocalData
 * and change it when called, so they aren't plain getters. Map names are found only for battles
 * that pushBattleInfo() has recorded before.
 */
#include "analytics/AnalyticsTools.h"

#include <cmath>

#include "data/GameQueries.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/LocalData.h"
#include "shell/Player.h"

namespace {

const XMO_Attribute_Info_200& profile() {
    // An empty record stands in for an unknown profile, so that the getters need no null check.
    static const XMO_Attribute_Info_200 nobody;
    const auto* known = GameQueries::current().xAttributeInfo();
    return known ? *known : nobody;
}

Row<DB_TANK_MODEL> tankModel(uint32_t model_id) {
    return table<DB_TANK_MODEL>()->find(&DB_TANK_MODEL::model_id, model_id);
}

}  // namespace

uint32_t AnalyticsTools::getRankLevel() { return profile().rank_level; }
uint32_t AnalyticsTools::getLevel() { return profile().level; }
uint32_t AnalyticsTools::getDiamond() { return profile().money; }
uint64_t AnalyticsTools::getFund() { return Amount(profile().fund).value(); }
uint32_t AnalyticsTools::daysSinceInstall() { return profile().exist_day; }
uint32_t AnalyticsTools::totalBattlesPlayed() { return profile().total_war_count; }
uint32_t AnalyticsTools::totalSession() { return profile().login_times; }

bool AnalyticsTools::iapMade() {
    // One bit of the flags: 18 = 16 + 2 counts as made, 15 doesn't.
    constexpr uint32_t IAP_MADE = 16;
    return profile().role_flags & IAP_MADE;
}

std::string AnalyticsTools::getWinRate() {
    // A fraction, not a percentage: 7 wins in 20 battles give "0.35". The check avoids a division
    // by zero.
    return totalBattlesPlayed() ? twoDecimals(double(profile().total_win_count) / totalBattlesPlayed()) : "0";
}

// --- Times ---

double AnalyticsTools::getCurrentGameplayTime() {
    const auto ms = Player::current().playTimeMs();
    return ms ? double(*ms) / 1000 : NAN;
}

std::string AnalyticsTools::getTimeMarkBySeconds(double seconds, std::string_view string_format) {
    static constexpr std::pair<std::string_view, uint32_t> units[] = {
        {"d", 86400}, {"h", 3600}, {"m", 60}, {"s", 1}};
    uint32_t left = toU32(seconds);
    // Handled first, because the loop at the end would skip every unit and return an empty text.
    if (left == 0) return string_format == "default" ? "0s" : "0";
    for (const auto& [letter, length] : units) {
        // A single unit covers the whole time: 93784 seconds are "26" in hours, but "1d 2h 3m 4s"
        // by default.
        if (string_format == letter) return std::to_string(left / length);
    }
    std::string text;
    for (const auto& [letter, length] : units) {
        // Skips only leading units. Zeros after the first unit stay, so 3605 seconds become "1h 0m
        // 5s".
        if (text.empty() && left < length) continue;
        text += (text.empty() ? "" : " ") + std::to_string(left / length) + std::string(letter);
        left %= length;
    }
    return text;
}

std::string AnalyticsTools::getTime(int64_t msSince1970) {
    const LocalDate date = localDate(msSince1970);
    // The factors leave two digits each for month and day, so month 3 and day 5 end in "0305".
    return std::to_string(date.year * 10000 + date.month * 100 + date.day);
}

uint32_t AnalyticsTools::refreshLastTankEventTime() {
    const double now = double(rt().clock.wallMs()) / 1000;
    const std::string stored = LocalData::loadString(LAST_TANK_EVENT_TIME);
    // Without a stored time the result is 0. The same goes for a clock that was set back, since
    // the difference must not be negative.
    const double last = stored.empty() ? now : toNumber(stored);
    LocalData::saveString(LAST_TANK_EVENT_TIME, numberText(now));
    return now > last ? toU32(now - last) : 0;
}

bool AnalyticsTools::needLogDayChallenge() {
    const std::string today = getTime(rt().clock.wallMs());
    if (LocalData::loadString(FIRST_DAILY_CHALLENGE_TIME) == today) return false;
    // The call itself uses up the day, so ask only when the event will really be logged.
    LocalData::saveString(FIRST_DAILY_CHALLENGE_TIME, today);
    return true;
}

// --- Names ---

void AnalyticsTools::pushBattleInfo(uint32_t battle_id, uint32_t map_id) {
    instance()->battleList.push_back({battle_id, map_id});
}

std::optional<std::string> AnalyticsTools::getBattleMapNameByBattleID(uint32_t battle_id) {
    const BattleMapInfo* battle = findBy(instance()->battleList, &BattleMapInfo::battle_id, battle_id);
    // The result is empty for a battle that wasn't recorded as well as for a map without a row.
    if (!battle) return {};
    const auto map = table<DB_MAP_INFO>()->find(&DB_MAP_INFO::map_id, battle->map_id);
    return map ? std::optional<std::string>(map->name) : std::nullopt;
}

std::string AnalyticsTools::getTankNameByModelID(uint32_t model_id) {
    const auto model = tankModel(model_id);
    return model ? std::string(model->model_name) : "";
}

uint32_t AnalyticsTools::defaultTankId() {
    for (const auto& tank : profile().tanks) {
        if (tank->is_default) return tank->model_id;
    }
    return 0;
}

std::string AnalyticsTools::bestTankName() {
    Row<DB_TANK_MODEL> best;
    for (const auto& tank : profile().tanks) {
        const auto model = tankModel(tank->model_id);
        // Tanks without a table row are skipped. With equal serial numbers the first one stays: of
        // 3, 7 and 7, the first 7 wins.
        if (model && (!best || model->serial_number > best->serial_number)) best = model;
    }
    return best ? std::string(best->model_name) : "";
}

uint32_t AnalyticsTools::getUpgradeOriginalPrice(uint32_t type_id, uint32_t level) {
    const auto row = table<DB_UPGRADE_MAP>()->find(&DB_UPGRADE_MAP::upgrade_type, type_id,
                                                   &DB_UPGRADE_MAP::upgrade_level, level);
    // A missing row looks the same as a price of 0.
    return row ? row->price_fund : 0;
}

std::string AnalyticsTools::upgradeTypeToName(uint32_t type) {
    static constexpr const char* names[] = {"", "Tracks", "Engine", "Turret", "Barrel", "Armor"};
    // The type is the index, so 4 gives "Barrel"; 0 and anything from 6 up give an empty name.
    return type < std::size(names) ? names[type] : "";
}
