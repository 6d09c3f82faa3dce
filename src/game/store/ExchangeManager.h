#pragma once
#include <string>
#include <vector>

#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Exchange_Merchandise_Get_Succeed;
struct XMO_Exchange_Merchandise_Info;

// The store that sells shards, skin pieces, tech parts and items for tokens.
class ExchangeManager : public Single<ExchangeManager>, public Tracked {
public:
    using Goods = std::vector<Ref<ExchangeMechandiseInfo>>;
    struct Assets {
        std::string icon, nameKey;  // both empty for unknown goods
    };

    void getExchangeAllData();
    void renew();  // requests new goods when they are due
    // `number` is the total price, not the count. `bought` is called before the reply is applied.
    void buyItem(const ExchangeMechandiseInfo& good, uint32_t number, Callback<> bought = {});

    // Returns the goods in one tab of the store, sold-out ones last. They are the manager's own objects, not
    // copies.
    Goods getMerchandiseInfoByLabel(EXCHANGE_TYPE label = EXCHANGE_TYPE::TANK_TYPE) const;
    static Assets getAssetsByItemType(const XMO_Exchange_Merchandise_Info& record);
    static int32_t getItemHaveNumber(const ExchangeMechandiseInfo& good);  // how many the player has
    static double getItemNumByType(const ExchangeMechandiseInfo& good);    // how many tokens the player has
    int64_t storeEndTime() const { return _refresh; }                      // ms until there are new goods

private:
    void getExchangeDataSuccessed(const XMO_Exchange_Merchandise_Get_Succeed& reply);
    void changeBuyCount(uint32_t merchandise_id, uint32_t count);

    Goods merchandise_info;
    Countdown _refresh{0};
};
