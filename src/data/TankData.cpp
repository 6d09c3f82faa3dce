/*
 * Keeps the state of a tank by joining rows of the static tables with the entry that the server
 * sent for it. setXmo() has to come first: it builds the parts and the looks, and without an entry
 * the lists are empty and the functions that add looks or take in upgrades do nothing. The parts
 * hold the same entry objects as `_xmo`, so a change to one reaches both. Patterns, decals,
 * composed patterns and skins share the templates that join, find and wear them. Later,
 * setUpgradesByList() brings in new upgrade times and update() drops the looks that have expired.
 */
#include "data/TankData.h"

#include "data/Tables.h"
#include "data/TankCodes.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "runtime/base/Find.h"

// --- Part upgrades ---

bool UpgradeInfo::is_started() const { return xmo && xmo->is_started; }
// A part without a server entry counts as level 1.
uint32_t UpgradeInfo::level() const { return xmo ? xmo->upgrade_level : 1; }

// Both times of the entry are in seconds, and `finish_time` is the time left, not a moment. A
// `full_time` of 600 with a `quotiety` of 0.5 gives a maximum of 300000 ms; the factor isn't
// applied to the time left.
void UpgradeInfo::setRemnant(double quotiety) {
    if (!xmo) return;
    const int64_t left = int64_t{xmo->finish_time} * 1000;
    if (upgrade_remnant) {
        upgrade_remnant->setRemnantMillisecond(left);
    } else {
        upgrade_remnant.emplace(left);
    }
    _max = static_cast<int64_t>(xmo->full_time * quotiety * 1000);
}

// --- Looks: patterns, decals and skins ---

namespace {

template <class Info>
Ref<Info> worn(const std::vector<Ref<Info>>& looks) {
    return findBy(looks, &Info::isUsing, true);
}

template <class Info>
uint32_t wornID(const std::vector<Ref<Info>>& looks, uint32_t none = 0) {
    const auto look = worn(looks);
    return look ? look->modelID : none;
}

template <class Info>
bool isWorn(const std::vector<Ref<Info>>& looks, uint32_t id) {
    return std::any_of(looks.begin(), looks.end(),
                       [&](const auto& look) { return look->modelID == id && look->isUsing(); });
}

// Also takes off every look with another id, so an id that matches none leaves the tank without a
// look of this kind.
template <class Info>
void wear(const std::vector<Ref<Info>>& looks, uint32_t id) {
    for (const auto& look : looks) look->use(look->modelID == id);
}

// Skin entries keep their id in another field. This exact overload is preferred to the generic one
// below.
uint32_t idOf(const XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info& entry) { return entry.skin_id; }
uint32_t idOf(const auto& entry) { return entry.model_id; }

template <class Entry>
Ref<Entry> entryOf(const std::vector<Ref<Entry>>& entries, uint32_t id) {
    return findBy(entries, [](const auto& entry) { return idOf(*entry); }, id);
}

// Creates an object for each table row, and marks it as owned if the server has sent an entry for it.
template <class Info, class T, class Entry>
std::vector<Ref<Info>> joined(const std::vector<Row<T>>& rows, const std::vector<Ref<Entry>>& entries) {
    std::vector<Ref<Info>> looks;
    looks.reserve(rows.size());
    for (const Row<T>& row : rows) {
        looks.push_back(make<Info>(row));
        // The loop follows the table, so an entry whose id has no row gets no object.
        if (const auto entry = entryOf(entries, looks.back()->modelID)) looks.back()->own(entry);
    }
    return looks;
}

std::optional<int32_t> toSeconds(std::optional<int32_t> minutes) {
    // No value stays no value, so that give() can still fall back on the table row.
    if (minutes) *minutes *= 60;
    return minutes;
}

// Adds the pattern or decal `id`, or renews it, and makes the tank wear it. Without `seconds`, it lasts as
// long as its table row says.
template <class Info, class Entry>
void give(const std::vector<Ref<Info>>& looks, std::vector<Ref<Entry>>& entries, uint32_t id,
          std::optional<int32_t> seconds) {
    for (const auto& look : looks) {
        if (look->modelID != id) continue;
        auto entry = entryOf(entries, id);
        if (!entry) {
            entry = entries.emplace_back(make<Entry>());
            entry->model_id = id;
            if constexpr (requires { look->decalType; }) entry->type_id = look->decalType;
        }
        // The table row counts in minutes: a `usefullLife` of 1440 becomes 86400 seconds. For a
        // look type without this field the caller must pass `seconds`, because the next line reads
        // it unchecked.
        if constexpr (requires { look->usefullLife; }) seconds = seconds.value_or(look->usefullLife * 60);
        entry->remnant_second = *seconds;
        // Comes after the new time has been written, since the look is handed the entry here, on a
        // renewal too.
        look->own(entry);
        break;
    }
    // Runs even if no look has this id, and then the tank wears none of the kind.
    wear(looks, id);
}

// Removes expired looks. If the tank was wearing one of them, it wears none of that kind afterwards.
template <class Info, class Entry>
void expire(const std::vector<Ref<Info>>& looks, std::vector<Ref<Entry>>& entries) {
    bool any = false;
    for (const auto& look : looks) {
        if (!look->expired()) continue;
        look->lose();
        // `entry` is a copy of the pointer, so it stays valid while std::erase() compares with it
        // and removes the one in the list.
        if (const auto entry = entryOf(entries, look->modelID)) std::erase(entries, entry);
        any = true;
    }
    // A look that is still worn stays on when only others have expired.
    if (any && !worn(looks)) wear(looks, 0);
}

}  // namespace

Ref<PatternInfo> TankData::defaultPattern() const { return worn(_patterns); }
Ref<DecalInfo> TankData::defaultDecal() const { return worn(_decals); }
Ref<ComposedPatternInfo> TankData::defaultComposedPattern() const { return worn(_composepatterns); }
Ref<TankSkinInfo> TankData::defaultSkin() const { return worn(_tank_skins); }
uint32_t TankData::defaultPatternID() const { return wornID(_patterns); }
uint32_t TankData::defaultDecalID() const { return wornID(_decals); }
uint32_t TankData::defaultComposedPatternID() const { return wornID(_composepatterns); }
uint32_t TankData::defaultSkinID() const {
    return wornID(_tank_skins, static_cast<uint32_t>(model_db->default_skin_id));
}
// True only if the tank wears the look; owning it isn't enough. The same holds for the next two
// functions.
bool TankData::hasPattern(uint32_t model_id) const { return isWorn(_patterns, model_id); }
bool TankData::hasDecal(uint32_t model_id) const { return isWorn(_decals, model_id); }
bool TankData::hasComposePattern(uint32_t model_id) const { return isWorn(_composepatterns, model_id); }
void TankData::usePattern(uint32_t model_id) { wear(_patterns, model_id); }
void TankData::useDecal(uint32_t model_id) { wear(_decals, model_id); }
void TankData::useComposedPattern(uint32_t model_id) { wear(_composepatterns, model_id); }
void TankData::setSkinUse(uint32_t skin_id) { wear(_tank_skins, skin_id); }

void TankData::addNewPattern(uint32_t model_id, std::optional<int32_t> minutes) {
    if (_xmo) give(_patterns, _xmo->patterns, model_id, toSeconds(minutes));
}
void TankData::addNewDecal(uint32_t model_id, std::optional<int32_t> minutes) {
    if (_xmo) give(_decals, _xmo->decals, model_id, toSeconds(minutes));
}
// Takes seconds, unlike the two functions above, and always needs a duration.
void TankData::addNewComposePattern(uint32_t model_id, int32_t seconds) {
    if (_xmo) give(_composepatterns, _xmo->composed_patterns, model_id, seconds);
}
void TankData::addNewSkin(uint32_t skin_id) {
    if (!_xmo) return;
    const auto& entry =
        _xmo->skins.emplace_back(make<XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info>());
    entry->skin_id = skin_id;
    for (const auto& skin : _tank_skins) {
        if (skin->modelID == skin_id) skin->own(entry);
    }
    setSkinUse(skin_id);
}

// --- The tank ---

TankData::TankData(const Row<DB_TANK_MODEL>& row)
    : model_id(row->model_id),
      model_db(row),
      _levels(table<DB_UPGRADE_MAP>(row->use_super_upgrade ? "super_upgrade_map" : "upgrade_map")) {}

void TankData::setXmo(Ref<Entry> entry) {
    // `entry` is empty after the move, so the code below has to read `_xmo`.
    _xmo = std::move(entry);
    _upgrades.clear();
    _patterns.clear();
    _decals.clear();
    _composepatterns.clear();
    _tank_skins.clear();
    if (!_xmo) return;

    // A delivery countdown that exists already runs on when a newer entry arrives, and a delivered
    // tank gets none.
    if (!remnant && !_xmo->haul_off) remnant.emplace(int64_t{_xmo->haul_seconds} * 1000);
    for (const auto& row : *table<DB_UPGRADE_TYPE>()) {
        const auto& upgrade = _upgrades.emplace_back(make<UpgradeInfo>(row->type_id));
        // A part that finds no entry here keeps a null `xmo`, and with it level 1 and no
        // countdown.
        for (const auto& entry : _xmo->upgrades) {
            if (entry->upgrade_type_id != upgrade->type) continue;
            upgrade->xmo = entry;
            upgrade->setRemnant(model_db->upgrade_time_quotiety);
            break;
        }
    }
    _patterns = joined<PatternInfo>(table<DB_PATTERN_MODEL>()->all(), _xmo->patterns);
    _decals = joined<DecalInfo>(table<DB_DECAL_MODEL>()->all(), _xmo->decals);
    _composepatterns =
        joined<ComposedPatternInfo>(table<DB_COMPOSED_PATTERN_MODEL>()->all(), _xmo->composed_patterns);
    // Only the skins are filtered by tank model; the three lists above take every row of their
    // tables.
    _tank_skins = joined<TankSkinInfo>(table<DB_TANK_SKIN>()->where(&DB_TANK_SKIN::tank_model_id, model_id),
                                       _xmo->skins);
}

bool TankData::is_default() const { return _xmo && _xmo->is_default; }
bool TankData::haul_off() const { return _xmo && _xmo->haul_off; }

std::string TankData::tankName() const {
    // Only a to z are raised, whatever the locale: the model name t34 gives TANK_NAME_T34.
    std::string name = "TANK_NAME_" + model_db->model_name;
    std::transform(name.begin(), name.end(), name.begin(),
                   [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; });
    return name;
}

bool TankData::getTankShow(TANK_SHOW_TYPE type) const {
    if (!_xmo) return false;
    const auto entry = findBy(_xmo->tank_shows, &XMO_Show_Info::type, num(type));
    // Without a stored choice, the look is shown.
    return !entry || entry->show;
}
void TankData::setTankShow(TANK_SHOW_TYPE type, bool show) {
    if (!_xmo) return;
    auto entry = findBy(_xmo->tank_shows, &XMO_Show_Info::type, num(type));
    if (!entry) entry = _xmo->tank_shows.emplace_back(make<XMO_Show_Info>());
    *entry = {num(type), show};
}

// Parts that the reply doesn't list keep their state.
void TankData::setUpgradesByList(const XMO_Upgrade_Price& reply) {
    if (!_xmo) return;
    for (const auto& upgrade : _upgrades) {
        const auto found = std::find_if(reply.list.begin(), reply.list.end(),
                                        [&](const auto& part) { return part->type_id == upgrade->type; });
        if (found == reply.list.end()) continue;
        const auto& part = **found;
        if (!upgrade->xmo) {
            // The part and `_xmo` hold the same new entry, so the values written below reach both.
            upgrade->xmo = _xmo->upgrades.emplace_back(make<UpgradeInfo::Entry>());
            upgrade->xmo->upgrade_type_id = upgrade->type;
        }
        // Deletes the part's old countdown when a new upgrade starts. Otherwise setRemnant() wouldn't restart
        // it if both upgrades take the same time.
        if (part.is_started && !upgrade->is_started()) upgrade->upgrade_remnant.reset();
        // Must follow the check above, which compares the old `is_started` with the new one.
        upgrade->xmo->upgrade_level = part.current_component_level;
        upgrade->xmo->full_time = part.full_time;
        upgrade->xmo->finish_time = part.finish_time;
        upgrade->xmo->is_started = part.is_started;
        upgrade->xmo->is_assisted = part.is_assisted;
        // Reads the times that have just been written, so it comes last.
        upgrade->setRemnant(model_db->upgrade_time_quotiety);
    }
}

uint32_t TankData::getUpgradesCount(uint32_t type) const {
    // With 12 rows for the part and an `upgrade_limit` of 10, the result is 10.
    return std::min(static_cast<uint32_t>(_levels->count(&DB_UPGRADE_MAP::upgrade_type, type)),
                    model_db->upgrade_limit);
}

UpgradePercentInfo TankData::getTankUpgradeValues() const {
    // Starts as true and is cleared by the first part below its highest level, so it stays true if
    // there are no parts.
    UpgradePercentInfo values{.allMax = true};
    double percent = 0;
    for (const auto& upgrade : _upgrades) {
        if (upgrade->level() != getUpgradesCount(upgrade->type)) values.allMax = false;
        if (!upgrade->is_started()) continue;
        const auto left = static_cast<double>(upgrade->remnantMillisecond());
        // With 600000 ms in all and 150000 left, 450000 / 600000 gives 750 tenths of a percent, so
        // 75.
        const auto whole = static_cast<double>(upgrade->maxMillisecond());
        if (left <= 0) {
            ++values.upgradeCompletedCount;
            // A finished upgrade gives 100 only while nothing else has been found. A running one
            // after it overwrites the 100, and of several running ones the last counts.
            if (percent == 0) percent = 100;
        } else {
            // At least 0.1, because 0 means that no running upgrade has been found yet.
            percent = whole > left ? std::max(0.1, std::floor((whole - left) / whole * 1000) / 10) : 0.1;
        }
    }
    // Cuts the fraction, so 0.1 becomes 0 and 99.9 becomes 99. A result of 100 therefore means
    // that an upgrade is finished and none is still running.
    values.percent = static_cast<uint32_t>(percent);
    return values;
}

// Changes only countdowns that exist; the whole durations from maxMillisecond() stay as they are.
void TankData::setUpgradeRate(double rate, int64_t agoMs) {
    if (remnant) remnant->setUpgradeRate(rate, agoMs);
    for (const auto& upgrade : _upgrades) {
        if (upgrade->upgrade_remnant) upgrade->upgrade_remnant->setUpgradeRate(rate, agoMs);
    }
}

// Skins aren't checked, as addNewSkin() gives them no duration.
void TankData::update() {
    if (!_xmo) return;
    expire(_patterns, _xmo->patterns);
    expire(_decals, _xmo->decals);
    expire(_composepatterns, _xmo->composed_patterns);
}
