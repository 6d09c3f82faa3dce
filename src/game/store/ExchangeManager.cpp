/*
 * Keeps the goods that can be exchanged and the countdown to the next list, both replaced by each
 * reply to ExchangeGet. renew() asks for a new list once the countdown is over, while a purchase
 * only changes the bought count of a good in the present list. Callers read the goods through
 * getMerchandiseInfoByLabel(), and the static functions look up icons, names and owned amounts in
 * the managers of the different kinds of goods.
 */
#include "game/store/ExchangeManager.h"

#include "content/ResourceController.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ItemManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "net/messages/MarketMessages.h"

namespace ops {
struct ExchangeGet : BackgroundOp<XMO_Exchange_Merchandise_Get, XMO_Exchange_Merchandise_Get_Succeed> {};
struct ExchangeMerchandiseBuy : Op<XMO_Exchange_Merchandise_Buy, XMO_Exchange_Merchandise_Buy_Succeed,
                                   XMO_Exchange_Merchandise_Buy_Failed> {};
}  // namespace ops

void ExchangeManager::getExchangeAllData() {
    GameDataManager::requestData<ops::ExchangeGet>({}, {this, &ExchangeManager::getExchangeDataSuccessed});
}

void ExchangeManager::renew() {
    // The countdown starts at 0, so the first call also loads the first list.
    if (storeEndTime() <= 0 && ops::canRequestAgain<ops::ExchangeGet>()) getExchangeAllData();
}

void ExchangeManager::getExchangeDataSuccessed(const XMO_Exchange_Merchandise_Get_Succeed& reply) {
    _refresh = Countdown(reply.refresh_sec);
    // Callers may still hold goods from the old list. Those objects stay alive, but they get no
    // more buy counts, so the goods have to be fetched again after a reply.
    merchandise_info.clear();
    for (const auto& offer : reply.exchange_merchandise_info) {
        const Assets assets = getAssetsByItemType(*offer);
        merchandise_info.push_back(make<ExchangeMechandiseInfo>(ExchangeMechandiseInfo{
            .merchandise_id = offer->id,
            .from_reward_type = offer->from_reward_type,
            .from_reward_model = offer->from_reward_model,
            .from_number = offer->from_number,
            .to_reward_type = offer->to_reward_type,
            .to_reward_model = offer->to_reward_model,
            .to_number = offer->to_number,
            .label = offer->label,
            .serial = offer->serial,
            .upper_limit = offer->upper_limit,
            .icon_name = assets.icon,
            .item_name = assets.nameKey,
        }));
    }
    // This has to follow the loop above, because changeBuyCount() searches merchandise_info and
    // ignores an id that it doesn't find.
    for (const auto& bought : reply.records)
        changeBuyCount(bought->merchandise_id, bought->merchandise_count);
}

// `count` is the new total and not an increase: if 2 were bought before and `count` is 3, the good
// ends up with 3, not 5.
void ExchangeManager::changeBuyCount(uint32_t merchandise_id, uint32_t count) {
    for (const auto& good : merchandise_info) {
        if (good->merchandise_id == merchandise_id) good->have_buy_count = count;
    }
}

ExchangeManager::Goods ExchangeManager::getMerchandiseInfoByLabel(EXCHANGE_TYPE label) const {
    // Only the list of references is copied, so erasing and sorting leave the manager's own order
    // alone.
    Goods goods = merchandise_info;
    std::erase_if(goods, [&](const auto& good) { return good->label != label; });
    // false sorts before true, so a good with serial 5 that can still be bought comes before a
    // sold-out one with serial 1. Within each group the lower serial comes first, and equal
    // serials keep the order of the reply.
    std::ranges::stable_sort(
        goods, {}, [](const auto& good) { return std::pair(good->can_buy_count() == 0, good->serial); });
    return goods;
}

ExchangeManager::Assets ExchangeManager::getAssetsByItemType(const XMO_Exchange_Merchandise_Info& record) {
    const std::string root = ResourceController::RES_PATH;
    const uint32_t model = record.to_reward_model;
    // The meaning of `model` depends on the type: for a tech part it is a piece of the file name,
    // for the others the id of a row. If that row is missing, both texts stay empty, but the good
    // is still listed.
    switch (REWARD_TYPE(record.to_reward_type)) {
        case REWARD_TYPE::TECH_PART:
            // All tech parts share one name key; only the icon differs.
            return {root + "ui2d/icon/technology/TECH_PART_" + std::to_string(model) + "_ICON.png",
                    "ITEM_BLUEPRINT"};
        case REWARD_TYPE::TANK_ELEMENT:
            if (const auto shard = TankElementManager::getTankElementDB(model)) {
                return {root + "ui/icon/tank/TankPhoto_" + std::to_string(shard->tank_model) + ".png",
                        shard->element_name};
            }
            return {};
        case REWARD_TYPE::TANK_SKIN_PIECE:
            if (const auto piece = TankSkinPieceManager::getSkinPieceDB(model))
                return {TankSkinManager::getTankSkinUrl(piece->skin_id), piece->name};
            return {};
        case REWARD_TYPE::ITEM:
            if (const auto item = ItemManager::getItemDB(model))
                return {root + "ui2d/icon/" + item->icon, item->name};
            return {};
        default:
            return {};
    }
}

// Looks at what the good gives (`to_reward_*`), whereas getItemNumByType() looks at what it costs
// (`from_reward_*`).
int32_t ExchangeManager::getItemHaveNumber(const ExchangeMechandiseInfo& good) {
    if (good.to_reward_type == REWARD_TYPE::TANK_ELEMENT)
        return static_cast<int32_t>(TankElementManager::getTankElement(good.to_reward_model));
    if (good.to_reward_type == REWARD_TYPE::TANK_SKIN_PIECE)
        return static_cast<int32_t>(TankSkinPieceManager::getSkinPieceNumber(good.to_reward_model));
    if (good.to_reward_type == REWARD_TYPE::TECH_PART)
        return static_cast<int32_t>(me().getTechPart(good.to_reward_model));
    if (good.to_reward_type == REWARD_TYPE::ITEM)
        return static_cast<int32_t>(ItemManager::instance()->getItemNumber(good.to_reward_model).toU32());
    return 0;
}

double ExchangeManager::getItemNumByType(const ExchangeMechandiseInfo& good) {
    // For a price that isn't paid in items, 0 means "not counted here", not that the player has
    // none.
    if (good.from_reward_type != REWARD_TYPE::ITEM) return 0;
    return ItemManager::instance()->getItemNumber(good.from_reward_model).toDouble();
}

void ExchangeManager::buyItem(const ExchangeMechandiseInfo& good, uint32_t number, Callback<> bought) {
    const auto apply = [this, bought](const XMO_Exchange_Merchandise_Buy_Succeed& reply) {
        // At this point the good still has its old buy count and the rewards are not yet applied,
        // so a callback that reads them sees the state before the purchase.
        bought();
        changeBuyCount(reply.merchandise_id, reply.merchandise_count);
        rewards().applyChanges(reply);
    };
    // Without a callback for failure, a refusal goes to GameDataManager::errorHandling(), and the
    // buy count stays as it was.
    GameDataManager::requestData<ops::ExchangeMerchandiseBuy>(
        {.merchandise_id = good.merchandise_id, .number = number}, {this, apply});
}
