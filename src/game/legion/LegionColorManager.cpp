/*
 * Builds the list of land colours from the table and rebuilds it whenever the game server reports
 * which colours are owned. A purchase reply and the separate list of purchased colours both end in
 * rebuild(), which replaces the whole list, so each must carry the full set and not just the
 * newest colour. Lookups by id read the result of the last rebuild, not the table.
 */
#include "game/legion/LegionColorManager.h"

#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/legion/RoleFlags2Manager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"

namespace ops {

struct LEGION_COLOR_BUY_TYPE
    : PurchaseOp<XMO_Buy_Army_Color, XMO_Buy_Army_Color_Succeed, XMO_Buy_Army_Color_Failed> {
    void apply(const Ref<Reply>& reply) override {
        LegionColorManager::instance()->setLegionColorListCanUse(reply->army_color);
        for (const auto& cost : reply->resources_change_list) {
            // Entries with a positive number are skipped. For the others, cur_number is passed on
            // and not the change: number -50 with cur_number 150 passes 150.
            if (cost->number <= 0)
                me().setRoleNumberByRewardType(cost->type, cost->id, cost->cur_number,
                                               reply->role_message_id);
        }
    }
};

}  // namespace ops

void LegionColorManager::rebuild(const Bought* bought) {
    auto rows = table<DB_ARMY_LAND_COLOR>()->all();
    // Rows with equal serial numbers keep their order from the table.
    std::ranges::stable_sort(rows, {}, &DB_ARMY_LAND_COLOR::serial_number);
    _color_infos.clear();
    for (const auto& row : rows) {
        const XMO_Army_Color_Info* purchase = nullptr;
        if (bought) {
            purchase = findBy(*bought, &XMO_Army_Color_Info::id, row->id).get();
            // An owned colour stays in the list even when it is no longer on sale. Without this
            // order of checks, the legion's own colour could vanish.
            if (!purchase && !SaleRules::onSale(static_cast<uint32_t>(row->sale_in))) continue;
        }
        _color_infos.push_back(make<LegionColorInfo>(row, purchase));
    }
}

uint32_t LegionColorManager::getColorbyid(uint32_t id) const {
    const auto color = findBy(_color_infos, [](const auto& info) { return info->color_db->id; }, id);
    // Black would also be 0, so the result can't tell it from a missing colour. A colour that
    // rebuild() left out gives 0 too, although the table has it.
    return color ? color->rgb() : 0;
}

void LegionColorManager::buyLegionColor(uint32_t id, Callback<> callbackSucceed,
                                        Callback<const std::string&> callbackFailed) {
    GameDataManager::requestData<ops::LEGION_COLOR_BUY_TYPE>({.id = id}, std::move(callbackSucceed),
                                                             std::move(callbackFailed));
}

bool LegionColorManager::hasTips() {
    return !RoleFlags2Manager::hasFlag(RoleFlags2Manager::SHOW_LEGION_LAND_COLOR_TIPS);
}
