#pragma once
#include <string>
#include <vector>

#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Exchange_Merchandise_Get_Succeed;
struct XMO_Exchange_Merchandise_Info;

// The store in which tokens buy shards, skin pieces, tech parts and items.
class ExchangeManager : public Single<ExchangeManager>, public Tracked {
public:
    using Goods = std::vector<Ref<ExchangeMechandiseInfo>>;
    struct Assets {
        std::string icon, nameKey;  // both empty for goods that are not known
    };

    void getExchangeAllData();
    void renew();  // asks for new goods when it is time
    // `number` is the total price, not the count. `bought` comes before anything is applied.
    void buyItem(const ExchangeMechandiseInfo& good, uint32_t number, Callback<> bought = {});

    // What is sold out comes last. The entries are the manager's own.
    Goods getMerchandiseInfoByLabel(EXCHANGE_TYPE label = EXCHANGE_TYPE::TANK_TYPE) const;
    static Assets getAssetsByItemType(const XMO_Exchange_Merchandise_Info& record);
    static int32_t getItemHaveNumber(const ExchangeMechandiseInfo& good);  // of the goods
    static double getItemNumByType(const ExchangeMechandiseInfo& good);    // of the tokens that pay for them
    int64_t storeEndTime() const { return _refresh; }                      // ms until there are new goods

private:
    void getExchangeDataSuccessed(const XMO_Exchange_Merchandise_Get_Succeed& reply);
    void changeBuyCount(uint32_t merchandise_id, uint32_t count);

    Goods merchandise_info;
    Countdown _refresh{0};
};
