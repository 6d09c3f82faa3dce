/*
 * Looks up medal levels in the tables and tracks a legion's progress towards them. The state lives
 * in three places: Corps holds the medals, the player's profile holds today's reward counts, and
 * readMedalValue holds what the progress bars showed. A reply to sendGetLegionMedal() updates the
 * first two and leaves readMedalValue alone. That map must be filled by setMedalValue() before
 * setReadMedalValue() has any effect.
 */
#include "game/legion/LegionMedalManager.h"

#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Find.h"

namespace ops {

struct LegionMedalGet : Op<XMO_Army_Medal_Get, XMO_Army_Medal_Info> {
    void apply(const Ref<Reply>& reply) override {
        // Without a legion the whole reply is dropped, including the player's own counts for
        // today.
        if (!corps().info) return;
        for (const auto& medal : reply->legion_medals) {
            // Copies the values into the medal that Corps already holds, so other references to it
            // see them too. A type that Corps doesn't have is skipped, not added.
            if (const auto own = Corps::getLegionMedals(medal->medal_type)) *own = *medal;
        }
        for (const auto& today : reply->role_medal_day_limits)
            LegionMedalManager::setLegionMedalDayCount(today->role_medal_type, today->role_day_count);
    }
};

}  // namespace ops

namespace {

using DayCount = XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit;

Ref<Rows<DB_LEGION_MEDAL>> levels() { return table<DB_LEGION_MEDAL>(); }

}  // namespace

std::vector<Row<DB_LEGION_MEDAL>> LegionMedalManager::getLegionMedal(uint32_t type) {
    auto rows = levels()->where(&DB_LEGION_MEDAL::medal_type, type);
    // Callers can rely on ascending levels, whatever the order of the table.
    std::ranges::stable_sort(rows, {}, &DB_LEGION_MEDAL::medal_level);
    return rows;
}

Row<DB_LEGION_MEDAL> LegionMedalManager::getLegionMedalLevel(uint32_t type, uint32_t level) {
    return levels()->find(&DB_LEGION_MEDAL::medal_type, type, &DB_LEGION_MEDAL::medal_level, level);
}

Row<DB_LEGION_MEDAL> LegionMedalManager::getLegionMedalByLevelId(uint32_t id) {
    return levels()->find(&DB_LEGION_MEDAL::id, id);
}

Row<DB_LEGION_MEDAL_TYPE> LegionMedalManager::getLegionMedalType(uint32_t type) {
    return table<DB_LEGION_MEDAL_TYPE>()->find(&DB_LEGION_MEDAL_TYPE::medal_type, type);
}

Ref<XMO_Legion_Medal_Info> LegionMedalManager::getLegionMedals(const Medals& medals, uint32_t type) {
    return findBy(medals, &XMO_Legion_Medal_Info::medal_type, type);
}

bool LegionMedalManager::hasLegionMedalByMedalId(uint32_t id) {
    const auto level = getLegionMedalByLevelId(id);
    // An unknown level id or a player without a legion gives null here, and so false below.
    const auto medal = level && Corps::id() != 0 ? Corps::getLegionMedals(level->medal_type) : nullptr;
    // Higher levels include the lower ones: with the medal at level 3, the id of its level 2 gives
    // true, and that of level 4 gives false.
    return medal && medal->medal_level >= level->medal_level;
}

uint32_t LegionMedalManager::getLegionMedalDayCount(uint32_t type) {
    const auto& profile = me().xAttributeInfo();
    const auto today = profile ? findBy(profile->medal_type_limits, &DayCount::medal_type, type) : nullptr;
    return today ? today->day_count : 0;
}

void LegionMedalManager::setLegionMedalDayCount(uint32_t type, uint32_t count) {
    const auto& profile = me().xAttributeInfo();
    // The counts live in the profile, so a count that arrives before it is lost.
    if (!profile) return;
    auto today = findBy(profile->medal_type_limits, &DayCount::medal_type, type);
    if (!today) today = profile->medal_type_limits.emplace_back(make<DayCount>());
    // Needed for an entry that was just added. An entry that was found already has this type.
    today->medal_type = type;
    today->day_count = count;
}

void LegionMedalManager::setMedalValue(const Medals& medals) {
    // Only the first list with medals in it counts. Later calls change nothing until reset(), so
    // the bars keep their old starting point and can show the progress since then.
    if (!readMedalValue.empty()) return;
    for (const auto& medal : medals) readMedalValue.emplace(medal->medal_type, medal->medal_target);
}

uint32_t LegionMedalManager::getReadMedalValue(uint32_t type) const {
    return readMedalValue.contains(type) ? readMedalValue.at(type) : 0;
}

void LegionMedalManager::setReadMedalValue(uint32_t type, uint32_t value) {
    // Updates known types only. If the map holds 40 for type 1, setting type 1 to 55 stores 55,
    // but setting type 2 does nothing and getReadMedalValue(2) stays 0.
    if (readMedalValue.contains(type)) readMedalValue[type] = value;
}

void LegionMedalManager::sendGetLegionMedal(Callback<const XMO_Army_Medal_Info&> callback) {
    const auto answered = [callback](const XMO_Army_Medal_Info& medals) { callback(medals); };
    GameDataManager::requestData<ops::LegionMedalGet>({}, {this, answered});
}
