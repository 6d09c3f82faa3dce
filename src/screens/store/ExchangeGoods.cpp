#include "screens/store/ExchangeGoods.h"

#include "data/OfferInfo.h"

Good rewardOf(const ExchangeMechandiseInfo& good) {
    return {good.to_reward_type, good.to_reward_model, good.to_number, Good::HOURS};
}

LTPieces priceIconOf(const ExchangeMechandiseInfo& good) {
    return Good(good.from_reward_type, good.from_reward_model, good.from_number, Good::HOURS)
        .icon("ALIGN_CENTER");
}

std::string nameOf(const ExchangeMechandiseInfo& good) {
    return good.item_name.empty() ? rewardOf(good).name() : LTString(good.item_name);
}
