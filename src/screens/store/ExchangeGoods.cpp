/*
 * Turns an exchange good into what the screens show: the reward it gives, the icon of its price,
 * and its name. The name is looked up in three steps: a skin's shards by their tank, then the
 * good's own item_name as a text key, then the name of the reward.
 */
#include "screens/store/ExchangeGoods.h"

#include "data/OfferInfo.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "runtime/base/Strings.h"

Good rewardOf(const ExchangeMechandiseInfo& good) {
    return {good.to_reward_type, good.to_reward_model, good.to_number, Good::HOURS};
}

LTPieces priceIconOf(const ExchangeMechandiseInfo& good) {
    return Good(good.from_reward_type, good.from_reward_model, good.from_number, Good::HOURS)
        .icon("ALIGN_CENTER");
}

// The shards of a skin are named after its tank.
std::string nameOf(const ExchangeMechandiseInfo& good) {
    const auto piece = good.to_reward_type == REWARD_TYPE::TANK_SKIN_PIECE
                           ? TankSkinPieceManager::getSkinPieceDB(good.to_reward_model)
                           : nullptr;
    // A missing piece or skin row isn't an error; the name then comes from the last line.
    if (const auto skin = piece ? TankSkinManager::getSkinDB(piece->skin_id) : nullptr)
        return replaceFirst(LTString("EXCHANGE_MERCHANDISE_SKIN_NAME"), "#{tank}",
                            TankManager::getTankName(skin->tank_model_id));
    return good.item_name.empty() ? rewardOf(good).name() : LTString(good.item_name);
}
