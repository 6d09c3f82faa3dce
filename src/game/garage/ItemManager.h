#pragma once
#include "content/LT.h"
#include "data/Rows.h"
#include "shell/Single.h"

struct DB_ITEM;
struct XMO_Sub_Item;

// The table of items, and how many of each item the player has.
class ItemManager : public Single<ItemManager> {
public:
    static const Rows<DB_ITEM>& ITEM_INFO();
    static Row<DB_ITEM> getItemDB(uint32_t id);
    static Row<DB_ITEM> getItemDBByLinkId(uint32_t link_id);
    // `size` is "NUMBER_MODE_SMALL", "NUMBER_MODE_NORMAL" or "NUMBER_MODE_BIG".
    static std::string getItemIcon(uint32_t id, std::string_view size);

    std::vector<Ref<XMO_Sub_Item>> item_datas;

    void init(std::vector<Ref<XMO_Sub_Item>> items) { item_datas = std::move(items); }
    Amount getItemNumber(uint32_t id) const;
    void changeItem(uint32_t id, Amount cur_number);
};
