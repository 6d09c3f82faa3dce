/*
 * Keeps the badge parts in one list per type and in a combined list. Both hold references to the
 * same objects, so a change made through one list shows in the other. setDefault() fills them from
 * the table, purchases then set can_use and the remaining time, and update() clears can_use once
 * that time has run out. Separately, the version of each part is compared with the one stored in
 * the player's profile to find parts that the player hasn't seen.
 */
#include "game/legion/LegionIconManager.h"

#include "data/LegionCodes.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/legion/Corps.h"
#include "game/legion/RoleFlags2Manager.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Numbers.h"

XMO_Army_Icon LegionIconManager::defaultBadge() {
    return {.army_icon = 1, .shape = 101, .background = 102, .pattern = 103};
}

void LegionIconManager::setDefault() {
    const auto rows = table<DB_NEW_ARMY_ICON>();
    _legion_icon_all_list.clear();
    int32_t type = LEGION_ICON_TYPE_SHAPE;
    // The type counts up with the lists, so their order here must match the constants: shape 1,
    // background 2, pattern 3.
    for (Parts* list : {&legion_icon_shape, &legion_icon_background, &legion_icon_pattern}) {
        list->clear();
        for (const auto& row : rows->where(&DB_NEW_ARMY_ICON::type, type++))
            _legion_icon_all_list.push_back(list->emplace_back(make<LegionIconInfo>(row)));
    }
}

void LegionIconManager::update() {
    for (const auto& part : _legion_icon_all_list) {
        // A part expires only if it has an end time and a useful life other than 0. With a useful
        // life of 0 it stays usable, whatever time the game server sent.
        if (part->endTime && part->info->useful_life != 0 && *part->endTime <= 0) part->can_use = false;
    }
}

const LegionIconManager::Parts& LegionIconManager::partsOfType(uint32_t type) const {
    // Static, because the function returns a reference that must outlive the call.
    static const Parts none;
    if (type == LEGION_ICON_TYPE_SHAPE) return legion_icon_shape;
    if (type == LEGION_ICON_TYPE_BACKGROUND) return legion_icon_background;
    return type == LEGION_ICON_TYPE_PATTERN ? legion_icon_pattern : none;
}

Ref<LegionIconInfo> LegionIconManager::getIconInfo(uint32_t id, const Parts& list) {
    return findBy(list, [](const auto& part) { return part->info->id; }, id);
}

void LegionIconManager::setLegionIconListCanUse(const XMO_Purchased_Army_Icon_Parts& purchased) {
    for (const auto& entry : purchased.army_icon_parts) {
        // The type picks the list before the id is looked up. An unknown type gives the empty
        // list, so such an entry is skipped like an unknown id.
        const auto part = getIconInfo(entry->id, partsOfType(entry->type));
        if (!part) continue;
        part->can_use = true;
        // Replaces an earlier remaining time instead of adding to it.
        part->endTime.emplace(entry->remnant);
    }
}

uint32_t LegionIconManager::versionOf(const LegionIconInfo& part) {
    return toU32(toNumber(part.info->client_version));
}

uint32_t LegionIconManager::new_ver() {
    // Without a profile, every part with a version above 0 counts as new.
    return me().xAttributeInfo() ? me().xAttributeInfo()->last_new_army_icon_version : 0;
}

void LegionIconManager::setLegionIconVer(uint32_t version) {
    // The stored version only rises here. With 5 stored, 5 or 4 does nothing, while 7 is stored
    // and sent.
    if (!me().xAttributeInfo() || version <= new_ver()) return;
    XMO_Set_Last_New_Army_Icon_Version seen;
    // The profile changes at once, so checkIconNew() doesn't have to wait for an answer.
    seen.client_version = me().xAttributeInfo()->last_new_army_icon_version = version;
    ops::post(seen);
}

bool LegionIconManager::checkIconNew() const {
    return std::ranges::any_of(_legion_icon_all_list,
                               [](const auto& part) { return versionOf(*part) > new_ver(); });
}

bool LegionIconManager::hasTips() {
    const auto medal = Corps::getLegionMedals(num(LEGION_MEDAL_TYPE::TERRITORY));
    return medal && medal->medal_level >= 1 &&
           !RoleFlags2Manager::hasFlag(RoleFlags2Manager::SHOW_LEGION_ICON_TIPS);
}
