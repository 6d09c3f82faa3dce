#include "screens/store/ExchangeGoods.h"

#include "data/OfferInfo.h"
#include "data/rows/BattleRows.h"
#include "game/garage/ItemManager.h"
#include "game/player/Rewards.h"

Reward rewardOf(const ExchangeMechandiseInfo& good) {
    return {good.to_reward_type, good.to_reward_model, good.to_number, Reward::HOURS};
}

LTPieces priceIconOf(const ExchangeMechandiseInfo& good) {
    const std::string style =
        Rewards::getImageNumberTypeForRewardType(good.from_reward_type, good.from_reward_model);
    if (style.starts_with("number.")) return LT("", style, {"NUMBER_ICON_ONLY", "ALIGN_CENTER"});
    const auto item =
        good.from_reward_type == REWARD_TYPE::ITEM ? ItemManager::getItemDB(good.from_reward_model) : nullptr;
    return item ? LT("", style, {item->normal_icon, "NUMBER_ICON_ONLY", "ALIGN_CENTER"}) : LTPieces{};
}

std::string nameOf(const ExchangeMechandiseInfo& good) {
    return good.item_name.empty() ? rewardOf(good).name() : LTString(good.item_name);
}
