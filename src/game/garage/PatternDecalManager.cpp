/*
 * Buys and puts on patterns and decals for the tank in use. The public methods choose Patterns or
 * Decals as the template argument, and the shared templates buy, use and gain do the work with the
 * types and member pointers found there. Nothing changes locally when a request is sent: the
 * success handlers update balances, sales and tank, then call the caller's callback. Refused
 * purchases can lead to a dialog before the caller hears of them.
 */
#include "game/garage/PatternDecalManager.h"

#include "analytics/Trackers.h"
#include "data/TankData.h"
#include "game/offers/SaleManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/requests/Request.h"
#include "net/messages/LookMessages.h"
#include "runtime/base/Find.h"

namespace {

constexpr std::string_view NoEliteTime = "SERVER_ERROR_NO_VIP";

template <class Sent, class Reply, class Refusal>
struct LookPurchase : ops::Op<Sent, Reply, Refusal> {
    // These two refusals are hidden because buy answers them with dialogs of its own.
    bool hidesRefusal(const std::string& key) const override {
        return key == ops::NOT_ENOUGH_OF_MONEY || key == NoEliteTime;
    }
};

}  // namespace

namespace ops {
namespace {
struct PATTERN_BUY_TYPE : LookPurchase<XMO_Pattern_Buy, XMO_Pattern_Buy_Succeed, XMO_Pattern_Buy_Failed> {};
// Putting on a look has no dialogs of its own, so this operation builds directly on Op and hides
// nothing extra.
struct PATTERN_USE_TYPE : Op<XMO_Pattern_SetUse, XMO_Pattern_SetUse_Succeed, XMO_Pattern_SetUse_Failed> {};
struct DECAL_BUY_TYPE : LookPurchase<XMO_Decal_Buy, XMO_Decal_Buy_Succeed, XMO_Decal_Buy_Failed> {};
struct DECAL_USE_TYPE : Op<XMO_Decal_SetUse, XMO_Decal_SetUse_Succeed, XMO_Decal_SetUse_Failed> {};
}  // namespace
}  // namespace ops

namespace {

// What differs between patterns and decals; the code below serves both.
struct Patterns {
    using Buy = ops::PATTERN_BUY_TYPE;
    using Use = ops::PATTERN_USE_TYPE;
    static constexpr SALE_TYPE sale = SALE_TYPE::PATTERN;
    // These are pointers to members of TankData. The templates apply them to a tank with .* or
    // ->*, so the same code reaches either kind of list.
    static constexpr auto looks = &TankData::patterns;
    static constexpr auto add = &TankData::addNewPattern;
    static constexpr auto wear = &TankData::usePattern;
    // Passes 0 in the place where decals pass their decalType, so the pattern itself isn't needed.
    static void withdrawOffer(const Buy::Reply& reply, const PatternInfo&) {
        sales().delPersonalSales(sale, 0, reply.pattern_id);
    }
};

struct Decals {
    using Buy = ops::DECAL_BUY_TYPE;
    using Use = ops::DECAL_USE_TYPE;
    static constexpr SALE_TYPE sale = SALE_TYPE::DECAL;
    static constexpr auto looks = &TankData::decals;
    static constexpr auto add = &TankData::addNewDecal;
    static constexpr auto wear = &TankData::useDecal;
    // The sale is identified by the decal's type as well as its id, which is why buy calls this
    // only after it has found the decal.
    static void withdrawOffer(const Buy::Reply& reply, const DecalInfo& decal) {
        sales().delPersonalSales(sale, decal.decalType, reply.model_id);
    }
};

// Returns the pattern or decal of the tank in use, or null if the tank doesn't have this model.
template <class Kind>
auto lookOf(uint32_t model_id) {
    const auto tank = OwnedTanks::defaultTank();
    return tank ? findBy(((*tank).*Kind::looks)(), &LookInfo::modelID, model_id) : nullptr;
}

// Does nothing if there is no data for the tank. An empty `minutes` is passed on as it is.
template <class Kind>
void gain(uint32_t tank_model_id, uint32_t model_id, std::optional<int32_t> minutes) {
    if (TankData* tank = TankManager::getTankData(tank_model_id)) (tank->*Kind::add)(model_id, minutes);
}

// Opens the dialog for a lack of money with the price that applies now. The renewal price is used
// only if the look is still usable, isn't permanent (-1) and may be renewed with the time that is
// left; otherwise it is the normal price. The time left is read once, so that the test and the
// price refer to the same moment.
void offerShortfall(const PatternDecalBaseInfo& look) {
    const int64_t left = look.remnantMillisecond();
    const bool renewal = look.isUsable() && look.usefullLife != -1 && look.getCanRenewals(left);
    const PriceInfo price = renewal ? look.getRenewalsNowPriceInfo(left) : look.nowPriceInfo();
    purchases().showGarageNoMerchandiseDialog(price.type, price.number);
}

template <class Kind>
void buy(Tracked* manager, uint32_t model_id, const Callback<uint32_t>& succeeded, const Refused& failed) {
    // Captures copies, since the handler may run after buy has returned and its reference
    // parameters are gone.
    const auto bought = [=](const typename Kind::Buy::Reply& reply) {
        const auto look = lookOf<Kind>(reply.model_id);
        // The sale has to be fetched and logged before withdrawOffer deletes the personal offer,
        // or the purchase could be logged without it.
        const auto sale = sales().getSalesMessage(Kind::sale, reply.model_id);
        if (look) Trackers::logPatternDecalBuySucceed(*look, reply.money_cost, sale.get());
        // The reply contains the new balances, so they are set and not reduced by the price.
        me().setDiamond(reply.money_current, reply.role_message_id);
        me().setFund(reply.fund_current, reply.role_message_id);
        if (look) Kind::withdrawOffer(reply, *look);
        gain<Kind>(OwnedTanks::defaultTankId(), reply.model_id, {});
        // Comes last, so that the callback already finds the new balances and the look on the
        // tank.
        succeeded(reply.model_id);
    };
    const auto refused = [=](const std::string& key) {
        // The dialog needs the look for its price, so it is left out if the tank in use doesn't
        // have this model.
        if (const auto look = lookOf<Kind>(model_id); look && key == ops::NOT_ENOUGH_OF_MONEY)
            offerShortfall(*look);
        if (key == NoEliteTime)
            TankManager::showCheckBuyVipTime("WARNING_UNLOCKFLAG_CONFIRM", &TankManager::gotoStoreVipTime);
        // The caller gets the key in every case, even after a dialog has been opened.
        failed(key);
    };
    GameDataManager::requestData<typename Kind::Buy>(
        {.model_id = model_id, .keyword = sales().getKeyword(Kind::sale, model_id)}, {manager, bought},
        {manager, refused});
}

// The tank changes its look only when the success reply arrives, so a refusal leaves it as it was.
// The refusal goes straight to the caller's handler.
template <class Kind>
void use(Tracked* manager, uint32_t model_id, const Callback<uint32_t>& succeeded, const Refused& failed) {
    const auto worn = [=](const typename Kind::Use::Reply& reply) {
        if (const auto tank = OwnedTanks::defaultTank()) ((*tank).*Kind::wear)(reply.model_id);
        succeeded(reply.model_id);
    };
    GameDataManager::requestData<typename Kind::Use>({.model_id = model_id}, {manager, worn}, failed);
}

}  // namespace

void PatternManager::buyPattern(uint32_t model_id, Callback<uint32_t> callbackSucceed,
                                Refused callbackFailed) {
    // `this` goes along as the Tracked object for the callbacks that buy creates.
    buy<Patterns>(this, model_id, callbackSucceed, callbackFailed);
}
void PatternManager::usePattern(uint32_t model_id, Callback<uint32_t> callbackSucceed,
                                Refused callbackFailed) {
    use<Patterns>(this, model_id, callbackSucceed, callbackFailed);
}
void PatternManager::addNewPattern(uint32_t tank_model_id, uint32_t model_id,
                                   std::optional<int32_t> remnant_minutes) {
    gain<Patterns>(tank_model_id, model_id, remnant_minutes);
}

void DecalManager::buyDecal(uint32_t model_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    buy<Decals>(this, model_id, callbackSucceed, callbackFailed);
}
void DecalManager::useDecal(uint32_t model_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    use<Decals>(this, model_id, callbackSucceed, callbackFailed);
}
// Sends no request; it only records the decal on the given tank, which needn't be the one in use.
void DecalManager::addNewDecal(uint32_t tank_model_id, uint32_t model_id,
                               std::optional<int32_t> remnant_minutes) {
    gain<Decals>(tank_model_id, model_id, remnant_minutes);
}
