/*
 * Sends the player's requests about tanks and brings local data in line with the replies. Buying,
 * building from shards and gifts meet in `addNewTank`, which creates the record; that method,
 * choosing and delivery use `putInUse` to switch tanks. Buying a part changes only the currencies
 * at first, and the fresh price list requested afterwards brings the new levels. The list of
 * coming sales is kept in `_saleTankXMO`, and `update` fetches it again once one of its sales has
 * started.
 */
#include "game/garage/TankManager.h"

#include <cmath>

#include "analytics/Trackers.h"
#include "data/Discount.h"
#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TechManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/SaleRules.h"
#include "game/player/ServerClock.h"
#include "game/player/SignCalendar.h"
#include "game/requests/Request.h"
#include "lobby/OpenStoreTab.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewManager.h"

namespace {

// The replies carry the new totals, not differences, so they replace the old values.
void setCounters(const auto& reply) {
    me().setDiamond(reply.money_current, reply.role_message_id);
    me().setFund(reply.fund_current, reply.role_message_id);
}

// A nonzero `price_money` makes it a diamond price; otherwise the fund price counts. The dialog
// gets the price after the tank's own sale.
void offerShortfall(uint32_t model_id) {
    const auto model = GameTables::tankModel(model_id);
    if (!model) return;
    purchases().showGarageNoMerchandiseDialog(
        model->price_money ? "number.diamond" : "number.fund",
        discounted(model->price_money ? model->price_money : model->price_fund,
                   sales().getSalesMessage(SALE_TYPE::TANK, model_id)));
}

// Without a row the entry keeps its default names.
void copyNames(auto& entry, const auto& row) {
    if (!row) return;
    entry.model_name = row->model_name;
    entry.resource_name = row->resource_name;
    entry.resource_url = row->resource_url;
}

template <class Entry>
Entry& addWorn(std::vector<Ref<Entry>>& entries) {
    // The reference is to the entry itself, not to its slot in the vector, so it stays valid when
    // the vector grows.
    Entry& entry = *entries.emplace_back(make<Entry>());
    entry.is_using = 1;
    return entry;
}

// Creates the same record that the game server has for a newly gained tank.
Ref<TankData::Entry> newEntry(const Row<DB_TANK_MODEL>& model, uint32_t haul_seconds, uint32_t haul_off) {
    // `model` must not be null, since its fields are read without a check.
    const auto tank = make<TankData::Entry>();
    tank->model_id = model->model_id;
    tank->haul_seconds = haul_seconds;
    tank->haul_off = haul_off;
    copyNames(*tank, model);

    // A new tank gets one worn entry in each list of looks, even though it has no decoration yet.
    // Row 0 supplies the names for the plain pattern and for the missing decal.
    copyNames(addWorn(tank->patterns), GameTables::PATTERN_MODEL().find(&DB_PATTERN_MODEL::model_id, 0));
    const auto noDecal = GameTables::DECAL_MODEL().find(&DB_DECAL_MODEL::model_id, 0);
    auto& decal = addWorn(tank->decals);
    copyNames(decal, noDecal);
    if (noDecal) decal.type_id = noDecal->decal_type;
    addWorn(tank->composed_patterns);
    addWorn(tank->skins).skin_id = model->default_skin_id;

    // Type 0 gets no entry, and MAX is only the end mark. Everything else starts out visible.
    for (uint32_t type = 1; type < num(TANK_SHOW_TYPE::MAX); ++type) {
        XMO_Show_Info& shown = *tank->tank_shows.emplace_back(make<XMO_Show_Info>());
        shown.type = type;
        shown.show = 1;
    }
    for (const auto& type : GameTables::UPGRADE_TYPE()) {
        auto& part = *tank->upgrades.emplace_back(make<UpgradeInfo::Entry>());
        part.upgrade_type_id = type->type_id;
        part.upgrade_level = 1;
        // A part starts at level 1, so its development time is that of the step to level 2. If the
        // table has no such row, the times keep their defaults.
        if (const auto second = GameTables::UPGRADE_MAP().find(&DB_UPGRADE_MAP::upgrade_type, type->type_id,
                                                               &DB_UPGRADE_MAP::upgrade_level, 2))
            part.full_time = part.finish_time = second->building_time_seconds;
    }
    return tank;
}

}  // namespace

namespace ops {

struct TANK_BUY_TYPE : PurchaseOp<XMO_Tank_Buy, XMO_Tank_Buy_Succeed, XMO_Tank_Buy_Failed> {
    void apply(const Ref<Reply>& reply) override {
        setCounters(*reply);
        // The sale has to be still listed at this point, because `onBuyTankSucceed` deletes it.
        const auto sale = sales().getSalesMessage(SALE_TYPE::TANK, reply->model_id);
        Trackers::logTankBuySucceed(*reply, sale.get());
    }
};
struct TANK_USE_TYPE : Op<XMO_Tank_SetDefault, XMO_Tank_SetDefault_Succeed, XMO_Tank_SetDefault_Failed> {};
struct BUY_TANK_HAUL_TYPE : Op<XMO_Tank_Haul, XMO_Tank_Haul_Succeed, XMO_Tank_Haul_Failed> {
    void apply(const Ref<Reply>& reply) override { setCounters(*reply); }
};
struct TankShow : Op<XMO_Set_Tank_Show, XMO_Set_Tank_Show_Succeed, XMO_Set_Tank_Show_Failed> {
    bool hidesRefusal(const std::string&) const override { return true; }
};
struct TankSaleListGet : BackgroundOp<XMO_Get_Tank_Sale_List, XMO_Tank_Sale_List> {};
struct RequestUpgradePrice : Op<XMO_Upgrade_GetPrice, XMO_Upgrade_Price> {
    void apply(const Ref<Reply>& parts) override {
        // The parts go to the tank that is in use when the reply arrives.
        if (const auto tank = OwnedTanks::defaultTank()) tank->setUpgradesByList(*parts);
        // The result is dropped; the call is made for its effect on `ownedTanks()` after the parts
        // have changed.
        ownedTanks().hasUpgrade();
    }
};
struct BuyUpgrade : Op<XMO_Upgrade_Buy, XMO_Upgrade_Buy_Succeed, XMO_Upgrade_Buy_Failed> {
    bool hidesRefusal(const std::string& key) const override {
        // `buyUpgrade` answers a shortage of money with its own dialog. The other key reaches the
        // caller through `failedCallback`.
        return key == NOT_ENOUGH_OF_MONEY || key == "SERVER_ERROR_LESS_UPGRADE_THREAD";
    }
};

}  // namespace ops

// --- Queries ---

TankData* TankManager::getTankData(uint32_t model_id) { return OwnedTanks::tankOfModel(model_id).get(); }
bool TankManager::hasTank(uint32_t model_id) { return OwnedTanks::hasTank(model_id); }

std::string TankManager::getTankName(uint32_t model_id) {
    return GameTables::tankModel(model_id) ? LTString(Labels::getTankNameByModelId(model_id)) : "";
}

bool TankManager::useSuperUpgrade(uint32_t model_id) {
    const auto model = GameTables::tankModel(model_id);
    return model && model->use_super_upgrade;
}

const Rows<DB_UPGRADE_MAP>& TankManager::getUpgradeMap() {
    return useSuperUpgrade(OwnedTanks::defaultTankId()) ? GameTables::SUPER_UPGRADE_MAP()
                                                        : GameTables::UPGRADE_MAP();
}

uint32_t TankManager::getUpgradeFund(uint32_t fund) {
    // Each factor is rounded up on its own. A fund of 101 with factors 1.1 and 1.5 gives 112 and
    // then 168, whereas rounding once would give 167. An unknown tank skips the first factor.
    if (const auto model = GameTables::tankModel(OwnedTanks::defaultTankId()))
        fund = toU32(std::ceil(fund * model->upgrade_fund_quotiety));
    fund = QXUtility::mRound(toU32(std::ceil(fund * SaleRules::getUpgrdeStartClassId())), 10);
    // The discount is taken last, so the discounted price doesn't go through `mRound` again.
    return discounted(fund, sales().getActiveMessage(SALE_TYPE::UPGRADE));
}

int64_t TankManager::getTankSaleTime(uint32_t model_id) const {
    if (!_saleTankXMO) return 0;
    for (const auto& sale : _saleTankXMO->tank_sale_list) {
        // `start_time` is in seconds and the clock in milliseconds. The cast comes before the
        // multiplication, which would overflow 32 bits for present-day times. A start at 1000 with
        // the clock at 990000 gives 10000; after the start the result is negative.
        if (sale->tank_model == model_id) return int64_t{sale->start_time} * 1000 - ServerClock::nowDate();
    }
    return 0;
}

// --- Buying and choosing ---

void TankManager::buyTank(uint32_t model_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    const auto bought = [=, this](const XMO_Tank_Buy_Succeed& reply) {
        onBuyTankSucceed(reply.model_id, reply.haul_seconds, reply.haul_off);
        callbackSucceed(reply.model_id);
    };
    const auto refused = [=](const std::string& key) {
        // The dialog uses the requested `model_id`, because a refusal brings only a text key.
        if (key == ops::NOT_ENOUGH_OF_MONEY) offerShortfall(model_id);
        callbackFailed(key);
    };
    GameDataManager::requestData<ops::TANK_BUY_TYPE>(
        {.model_id = model_id, .keyword = sales().getKeyword(SALE_TYPE::TANK, model_id)}, {this, bought},
        {this, refused});
}

void TankManager::onBuyTankSucceed(uint32_t model_id, uint32_t haul_seconds, uint32_t haul_off) {
    // The tank must be added first, so that the sign-in check below already finds it among the
    // player's tanks.
    addNewTank(model_id, haul_seconds, haul_off);
    // The tank is owned now, so its sale and the offers that link to it are withdrawn.
    sales().delSales(SALE_TYPE::TANK, model_id);
    sales().delActivesByTankLink(model_id);
    SignCalendar::checkSignIn();  // the calendar's rewards may depend on the player's tanks
}

void TankManager::useTank(uint32_t model_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    const auto chosen = [=, this](const XMO_Tank_SetDefault_Succeed& reply) {
        putInUse(reply.model_id);
        callbackSucceed(reply.model_id);
    };
    GameDataManager::requestData<ops::TANK_USE_TYPE>({.model_id = model_id}, {this, chosen}, callbackFailed);
}

void TankManager::haulTank(uint32_t model_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    const auto delivered = [=, this](const XMO_Tank_Haul_Succeed& reply) {
        // The record is touched only for an owned tank, since `getTankData` also returns tanks
        // without one and gives null for an unknown model.
        if (hasTank(reply.model_id)) {
            TankData::Entry& tank = *getTankData(reply.model_id)->xmo();
            // Marks the tank as delivered with no waiting time left, before it is put in use.
            tank.haul_off = 1;
            tank.haul_seconds = 0;
        }
        putInUse(reply.model_id);
        callbackSucceed(reply.model_id);
    };
    GameDataManager::requestData<ops::BUY_TANK_HAUL_TYPE>({.model_id = model_id}, {this, delivered},
                                                          callbackFailed);
}

// One pass sets the flag on the chosen tank and clears it on the others, so two tanks are never
// left flagged. The model must be an owned one: any other id would clear the flag everywhere.
void TankManager::putInUse(uint32_t model_id) {
    for (const auto& tank : ownedTanks().tanks) {
        if (tank->is_usable()) tank->xmo()->is_default = tank->model_id == model_id;
    }
    ownedTanks().hasUpgrade();
    // Has to follow the loop, so that the id of the new tank in use is taken and not that of the
    // former one.
    techs().loadEquippedDataByTank(OwnedTanks::defaultTankId());
}

void TankManager::addNewTank(uint32_t model_id, uint32_t haul_seconds, uint32_t haul_off, bool needEquip) {
    TankData* const tank = getTankData(model_id);
    if (!tank) return;
    // Only a tank without a record gets one. The same record goes into the profile's list and into
    // `TankData`, so later changes such as those in `haulTank` show in both.
    if (!tank->is_usable())
        tank->setXmo(
            me().xAttributeInfo()->tanks.emplace_back(newEntry(tank->model_db, haul_seconds, haul_off)));
    // A tank that is still on its way isn't put in use. With `haul_off` 0 the player keeps the
    // current tank until `haulTank` succeeds; with 1 the switch happens at once. This also applies
    // to a tank that was already owned.
    if (needEquip && tank->haul_off()) putInUse(model_id);
}

void TankManager::handlerXMOGotSuperTank(const Ref<XMO_Got_Super_Tank>& xmo) {
    // Passing false leaves the current tank in use, even if the new one is already delivered.
    addNewTank(xmo->model_id, xmo->haul_seconds, xmo->haul_off, false);
    notifications().pushNotification({Notification::GOLD_TANK, Notification::PRIORITY_VERY_HIGH, xmo});
}

void TankManager::setTankShow(TANK_SHOW_TYPE type, bool show, uint32_t model_id,
                              Callback<const XMO_Set_Tank_Show_Succeed&> callbackSucceed,
                              Refused callbackFailed) {
    const auto confirmed = [=](const XMO_Set_Tank_Show_Succeed& reply) {
        // The tank, type and visibility come from the reply, so local data follows what the server
        // confirmed.
        if (TankData* tank = getTankData(reply.tank_model_id))
            tank->setTankShow(TANK_SHOW_TYPE(reply.type), reply.show);
        callbackSucceed(reply);
    };
    GameDataManager::requestData<ops::TankShow>({.type = num(type), .show = show, .tank_model_id = model_id},
                                                {this, confirmed}, callbackFailed);
}

// --- Tanks that go on sale later ---

void TankManager::getTankSaleList(Callback<> callbackSucceed) {
    const auto arrived = [=, this](const Ref<XMO_Tank_Sale_List>& list) {
        _saleTankXMO = list;
        callbackSucceed();
    };
    GameDataManager::requestData<ops::TankSaleListGet>({}, {this, arrived});
}

void TankManager::update(double) {
    if (!_saleTankXMO) return;
    const auto started = [](const auto& sale) {
        return int64_t{sale->start_time} * 1000 <= ServerClock::nowDate();
    };
    // The old list stays in place until the reply arrives, so a started sale matches on each call.
    // `canRequestAgain` keeps that from sending a request every time.
    if (std::ranges::any_of(_saleTankXMO->tank_sale_list, started) &&
        ops::canRequestAgain<ops::TankSaleListGet>())
        getTankSaleList();
}

// --- Parts ---

void TankManager::requestUpgradePrice() { GameDataManager::requestData<ops::RequestUpgradePrice>(); }

void TankManager::buyUpgrade(uint32_t type_id, UPGRADE currency, uint32_t number, Callback<> succeedCallback,
                             Refused failedCallback) {
    // While a purchase or the price refresh after it is under way, the call does nothing and
    // neither callback runs. Otherwise a second purchase could be based on levels that are about
    // to change.
    if (ops::pending<ops::BuyUpgrade>() || ops::pending<ops::RequestUpgradePrice>()) return;
    const auto bought = [=, this](const XMO_Upgrade_Buy_Succeed& reply) {
        // Must be read before `requestUpgradePrice` brings new times. The value is in milliseconds
        // and is logged in whole seconds: 90500 becomes 90.
        const int64_t left = ownedTanks().getUpgradeRemainingTime(OwnedTanks::defaultTankId(), reply.type_id);
        Trackers::logUpgradeSucceed(reply, static_cast<uint32_t>(left / 1000));
        setCounters(reply);
        requestUpgradePrice();  // fetches the new level and development times
        succeedCallback();
    };
    const auto refused = [=](const std::string& key) {
        // `number` serves only this dialog; it isn't sent to the server, which gets just the part
        // and the currency.
        if (key == ops::NOT_ENOUGH_OF_MONEY)
            purchases().showGarageNoMerchandiseDialog(
                currency == UPGRADE::CURRENCY_MONEY ? "number.diamond" : "number.fund", number);
        failedCallback(key);
    };
    GameDataManager::requestData<ops::BuyUpgrade>({.type_id = type_id, .currency = num(currency)},
                                                  {this, bought}, {this, refused});
}

// --- Elite time ---

void TankManager::showCheckBuyVipTime(const std::string& text, Callback<> callback) {
    constexpr uint32_t CHECK_MODE = 10;  // a dialog with the buttons "yes" and "no"
    // Other dialogs fill the text's placeholder with a price. This one has no price.
    const auto question = LT(LTString(text), "Avatar", {"COLOR_LIGHTKHAKI"}, LTValues{{"value", {""}}});
    // The callback is handed over to the adviser and isn't run here. If no adviser is created, no
    // dialog opens.
    const auto adviser = views().createAvatar({text, question, CHECK_MODE, std::move(callback)});
    if (adviser) views().createThisDialog(adviser);
}

void TankManager::gotoStoreVipTime() { openStoreTab(STORE_UI_TYPE::VIPTIMEMODE); }
