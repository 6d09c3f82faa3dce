/*
 * Finds items in the item table and keeps the player's counts in a list of entries, from which
 * changeItem removes an item when its count drops to 0.
 */
#include "game/garage/ItemManager.h"

#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Find.h"

const Rows<DB_ITEM>& ItemManager::ITEM_INFO() { return *table<DB_ITEM>(); }
Row<DB_ITEM> ItemManager::getItemDB(uint32_t id) { return ITEM_INFO().find(&DB_ITEM::id, id); }
Row<DB_ITEM> ItemManager::getItemDBByLinkId(uint32_t link_id) {
    return ITEM_INFO().find(&DB_ITEM::link_id, link_id);
}

// An unknown id or size gives an empty string.
std::string ItemManager::getItemIcon(uint32_t id, std::string_view size) {
    const auto item = getItemDB(id);
    if (!item) return "";
    if (size == "NUMBER_MODE_SMALL") return item->small_icon;
    if (size == "NUMBER_MODE_NORMAL") return item->normal_icon;
    return size == "NUMBER_MODE_BIG" ? std::string(item->icon) : "";
}

Amount ItemManager::getItemNumber(uint32_t id) const {
    const auto held = findBy(item_datas, &XMO_Sub_Item::item_id, id);
    return held ? held->number : 0;
}

// `cur_number` is the new total, not a difference.
void ItemManager::changeItem(uint32_t id, Amount cur_number) {
    auto held = findBy(item_datas, &XMO_Sub_Item::item_id, id);
    if (cur_number == 0) {
        std::erase(item_datas, held);
        return;
    }
    // `held` and the list refer to the same new entry, so the assignment below fills the one in
    // the list.
    if (!held) held = item_datas.emplace_back(make<XMO_Sub_Item>());
    *held = {id, cur_number};
}
