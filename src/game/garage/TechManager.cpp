/*
 * Keeps the player's technologies in step with the game server: it sends the requests to research,
 * finish, collect and fit them, and applies the replies to two linked copies. The last full reply,
 * _dynamicTechInfo, says which tank carries which technology, and _techInfos has one entry for
 * each technology on sale. creatTankTechInfos rebuilds both from a full reply. After that, smaller
 * replies change levels through replaceInfo and fittings through refit, so a full reply has to
 * come first. The daily offer of parts and its hint have their own state and don't depend on the
 * list.
 */
#include "game/garage/TechManager.h"

#include "analytics/Trackers.h"
#include "content/LT.h"
#include "data/Tables.h"
#include "data/TechInfo.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "game/player/ServerClock.h"
#include "game/requests/Request.h"
#include "net/messages/SharedMessages.h"
#include "platform/ServerNotification.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewManager.h"

namespace {

using Record = XMO_Tech_Info_techs_tech_info;
using Fitted = XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info;
using TankTechs = XMO_Tech_Info_tank_techs_tank_tech_info;

constexpr std::string_view AnotherIsRunning = "SERVER_ERROR_TECH_UPGRADE_CDING";
// isFull asks for this many parts beyond the remaining costs. It is 64 bits wide, so the sum there
// is 64-bit too.
constexpr uint64_t SpareParts = 5;

}  // namespace

namespace ops {

struct GET_TECH_INFO : BackgroundOp<XMO_Get_Tech_Info, XMO_Tech_Info> {
    void apply(const Ref<Reply>& reply) override { techs().creatTankTechInfos(reply); }
};
struct TECH_UPGRADE : Op<XMO_Tech_Upgrade, XMO_Tech_Upgrade_Succeed, XMO_Tech_Upgrade_Failed> {
    // onTechUpgradeFailed answers these two keys with dialogs of its own.
    bool hidesRefusal(const std::string& key) const override {
        return key == AnotherIsRunning || key == NOT_ENOUGH_OF_MONEY;
    }
};
struct TECH_DELIVER : PurchaseOp<XMO_Tech_Deliver, XMO_Tech_Deliver_Succeed, XMO_Tech_Deliver_Failed> {};
struct TECH_OBTAIN : Op<XMO_Tech_Obtain, XMO_Tech_Obtain_Succeed, XMO_Tech_Obtain_Failed> {};
struct TECH_EQUIP : Op<XMO_Tech_Equip, XMO_Tech_Equip_Succeed, XMO_Tech_Equip_Failed> {};
struct TECH_UNLOAD : Op<XMO_Tech_Unload, XMO_Tech_Unload_Succeed, XMO_Tech_Unload_Failed> {};
struct TECH_CHANGE_TECH : Op<XMO_Tech_Exchange, XMO_Tech_Exchange_Succeed, XMO_Tech_Exchange_Failed> {};
struct TECH_GET_CAN_BUY_TECH_PART : BackgroundOp<XMO_Get_CanBuyTechPart, XMO_CanBuyTechPart> {
    void apply(const Ref<Reply>& offer) override { techs().setCanBuyTechPart(*offer); }
};
struct TECH_BUY_TECH_PART
    : PurchaseOp<XMO_Buy_TechPart, XMO_Buy_TechPart_Response, XMO_Buy_TechPart_Response> {};

}  // namespace ops

namespace {

// If the player already owns the level, the result describes the next level.
Ref<TechInfo> infoOf(const Record& record) {
    // The flag tells whether the level is still to be bought. A record that isn't obtained keeps
    // its own level, state and time. An obtained level 3 becomes level 4, and only the type and
    // level carry over, so no old left_time remains.
    if (record.state != TECH_STATE::TECH_UPGRADE_OBTAINED) return make<TechInfo>(make<Record>(record), false);
    const auto next = make<Record>();
    next->type = record.type;
    next->level = record.level + 1;
    return make<TechInfo>(next, true);
}

// Passing this to infoOf yields the level after `level`. Level 0 thus stands for a technology
// without any level yet, and is listed as level 1.
Record owned(uint32_t type, uint32_t level) {
    Record record;
    record.type = type;
    record.level = level;
    record.state = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
    return record;
}

// Returns how much of `type` was paid, or 0. If the reply lists several such costs, the last one counts.
uint32_t spentOf(REWARD_TYPE type, const std::vector<Ref<XMO_Resources_Change>>& changes) {
    uint32_t spent = 0;
    for (const auto& change : changes) {
        // A negative number is a cost, so -40 gives 40. The value is widened before it is negated,
        // because the lowest 32-bit value has no positive counterpart in 32 bits.
        if (change->type == type && change->number < 0)
            spent = static_cast<uint32_t>(-int64_t{change->number});
    }
    return spent;
}

}  // namespace

// --- Queries ---

const Rows<DB_TECH>& TechManager::TECH_TYPE() { return *table<DB_TECH>(); }
const Rows<DB_TECH_UPGRADE>& TechManager::TECH_UPGRADE() { return *table<DB_TECH_UPGRADE>(); }

const std::vector<Ref<TechInfo>>& TechManager::getTechnologyList() {
    // Sorts the member itself, so techInfos() has this order too until the next full reply
    // rebuilds the list. Equal serials keep their relative order.
    std::ranges::stable_sort(_techInfos, {}, &TechInfo::serial);
    return _techInfos;
}

Ref<TechInfo> TechManager::getThisTechnologyInfo(uint32_t type) const {
    // The result is null for a type that isn't in the list, for example one that is not on sale,
    // so callers check it.
    return findBy(_techInfos, &TechInfo::type, type);
}

// The pointer belongs to _dynamicTechInfo, so don't keep it: the next full reply replaces that
// object. It is null before the first full reply, and for a tank that has no entry.
TankTechs* TechManager::tankTechInfo(uint32_t tank_model_id) const {
    if (!_dynamicTechInfo) return nullptr;
    return findBy(_dynamicTechInfo->tank_techs, &TankTechs::tank_model_id, tank_model_id).get();
}

std::vector<uint32_t> TechManager::getTechnologyEquippedList() const {
    std::vector<uint32_t> types;
    if (const TankTechs* tank = tankTechInfo(OwnedTanks::defaultTankId())) {
        for (const auto& fitted : tank->techs) types.push_back(fitted->type);
    }
    return types;
}

bool TechManager::canBuyTech(uint32_t cost_type, uint32_t id, Amount amount) {
    // `id` matters only for parts, which are counted per technology. A cost type other than these
    // three counts as not affordable.
    if (cost_type == REWARD_TYPE::TECH_PART) return Amount(me().getTechPart(id)) >= amount;
    if (cost_type == REWARD_TYPE::FUND) return Amount(me().fund()) >= amount;
    return cost_type == REWARD_TYPE::DIAMOND && Amount(me().diamonds()) >= amount;
}

bool TechManager::isFull(const TechInfo& info) {
    // With canUpgrade set, level() itself is still to be paid. Otherwise it has been paid for, as
    // during development, and the costs start one level later. If levels 4 and 5 cost 30 and 40
    // parts, a player about to buy level 4 needs 30 + 40 + 5 = 75, and one who is developing level
    // 4 needs 40 + 5 = 45.
    const uint32_t firstUnpaid = info.canUpgrade && !info.isMaxLevel() ? info.level() : info.level() + 1;
    uint64_t needed = 0;
    for (const auto& row : TECH_UPGRADE().where(&DB_TECH_UPGRADE::tech_type, info.type())) {
        if (row->cost_type == REWARD_TYPE::TECH_PART && row->level >= firstUnpaid) needed += row->cost_value;
    }
    return me().getTechPart(info.type()) >= needed + SpareParts;
}

bool TechManager::isAllFull() const {
    // An empty list gives true, which is also the answer before the first full reply.
    return std::ranges::all_of(_techInfos, [](const auto& info) { return isFull(*info); });
}

// --- The list ---

void TechManager::requestDynamicTechInfo(Callback<> callback) {
    GameDataManager::requestData<ops::GET_TECH_INFO>({}, std::move(callback));
}

void TechManager::creatTankTechInfos(const Ref<XMO_Tech_Info>& xmo) {
    // The reply is kept, not copied, and refit later edits its tank entries in place.
    _dynamicTechInfo = xmo;
    _techInfos.clear();
    // The list follows the table and not the reply, so that technologies the game server doesn't
    // report are listed as well. A reported technology that is not on sale is left out, and
    // replaceInfo then ignores later changes to it.
    for (const auto& tech : TECH_TYPE()) {
        if (!SaleRules::onSale(tech->sale_in)) continue;
        const auto record = findBy(xmo->techs, &Record::type, tech->id);
        _techInfos.push_back(infoOf(record ? *record : owned(tech->id, 0)));
    }
    // Sorts the technologies of each tank by slot. Those that are fitted later are appended.
    for (const auto& tank : xmo->tank_techs) std::ranges::stable_sort(tank->techs, {}, &Fitted::index);
    // Has to come last: the new entries don't know yet what is fitted, and the flags are read from
    // the sorted reply.
    loadEquippedDataByTank(OwnedTanks::defaultTankId());
}

// Swaps the entry in place, so the order of the list stays. infoOf builds a new TechInfo that
// knows nothing about fittings, which is why `equipped` is carried over by hand. A type that isn't
// listed is ignored.
void TechManager::replaceInfo(const Record& record) {
    const auto place = std::ranges::find(_techInfos, record.type, &TechInfo::type);
    if (place == _techInfos.end()) return;
    const bool equipped = (*place)->equipped;
    *place = infoOf(record);
    (*place)->equipped = equipped;
}

void TechManager::updateInfo(const XMO_Tech_Update& xmo) {
    if (!_dynamicTechInfo) return;
    // owned() only fills in the type and level here, as the pushed state replaces its state. If
    // the pushed state is obtained, the list moves on to the next level.
    Record record = owned(xmo.type, xmo.level);
    record.left_time = xmo.left_time;
    record.state = xmo.state;
    record.is_assist = xmo.is_assist;
    replaceInfo(record);
}

void TechManager::setTechNotification() const {
    for (const auto& info : _techInfos) {
        if (info->techState() != TECH_INFO_STATE::TECH_STATE_DEVELOPING) continue;
        const std::string name = LTString("SKILL_NAME_" + std::to_string(info->type()));
        // The last argument is whole seconds from a time in milliseconds. 999 / 1000 would give 0,
        // so the minimum of 1 keeps it positive.
        ServerNotification::pushNotice(LTString("TECH_NOTIFICATION_TITLE"),
                                       replaceFirst(LTString("TECH_NOTIFICATION_CONTENT"), "#{name}", name),
                                       std::max<int64_t>(1, info->leftTime() / 1000));
    }
}

// --- Research ---

void TechManager::upgradeTech(uint32_t type, uint32_t level) {
    const auto refused = [=, this](const std::string& key) {
        // Looks the technology up when the refusal arrives, since its TechInfo may have been
        // replaced after the request was sent.
        if (const auto info = getThisTechnologyInfo(type))
            onTechUpgradeFailed(key, Rewards::getImageNumberTypeForRewardType(info->costType()),
                                info->costNumber());
    };
    GameDataManager::requestData<ops::TECH_UPGRADE>(
        {.type = type, .level = level}, {this, &TechManager::upgradeTechSucceed}, {this, refused});
}

void TechManager::upgradeTechSucceed(const XMO_Tech_Upgrade_Succeed& xmo) {
    views().playSound("buy_succeed");
    for (const auto& change : xmo.resources_change_list)
        me().setRoleNumberByRewardType(change->type, change->id, change->cur_number, xmo.role_message_id);
    // This is still the entry from before the purchase, so it tells whether the technology was
    // locked and how long the development takes. The Ref keeps it alive while replaceInfo swaps
    // the list's entry. The balances above are updated even if the type isn't listed.
    const auto paid = getThisTechnologyInfo(xmo.type);
    if (!paid) return;
    const uint32_t parts = spentOf(REWARD_TYPE::TECH_PART, xmo.resources_change_list);
    // An unlock is complete at once: unlocking level 1 leaves the record owned, and the list moves
    // on to level 2. An upgrade to level 3 has to be developed first, so the list shows level 3
    // itself with its full time left.
    Record record = owned(xmo.type, xmo.level);
    if (paid->isLock()) {
        Trackers::logTechnologyUnlock(parts, paid->name(), xmo.level);
    } else {
        Trackers::logTechnologyUpgrade(parts, paid->name(), xmo.level);
        record.state = num(TECH_STATE::TECH_UPGRADE_UNOBTAINED);
        record.left_time = paid->fullTime();
    }
    replaceInfo(record);
}

void TechManager::deliverTech(uint32_t type, uint32_t level) {
    const auto finished = [this](const XMO_Tech_Deliver_Succeed& xmo) {
        views().playSound("buy_succeed");
        // The tracker needs the time that was still left, so this must run before replaceInfo puts
        // in the entry for the next level.
        if (const auto info = getThisTechnologyInfo(xmo.type))
            Trackers::logTechnologyDeliver(xmo.cost_value, info->name(), xmo.level,
                                           static_cast<uint32_t>(info->leftTime() / 1000));
        me().setRoleNumberByRewardType(xmo.resource_type, 0, xmo.resource_value, xmo.role_message_id);
        replaceInfo(owned(xmo.type, xmo.level));
    };
    const auto refused = [=, this](const std::string& key) {
        // Only a lack of diamonds is handled here. The price comes from the current entry, and
        // nothing opens if the type is no longer listed.
        if (const auto info = getThisTechnologyInfo(type); info && key == ops::NOT_ENOUGH_OF_MONEY)
            purchases().showGarageNoMerchandiseDialog("number.diamond", info->diamonds());
    };
    GameDataManager::requestData<ops::TECH_DELIVER>({.type = type, .level = level}, {this, finished},
                                                    {this, refused});
}

void TechManager::obtainTech(uint32_t type, uint32_t level) {
    const auto collected = [this](const XMO_Tech_Obtain_Succeed& xmo) {
        // Marks the collected level as owned, so the list goes on to the level after it.
        replaceInfo(owned(xmo.type, xmo.level));
    };
    GameDataManager::requestData<ops::TECH_OBTAIN>({.type = type, .level = level}, {this, collected});
}

void TechManager::onTechUpgradeFailed(const std::string& key, const std::string& currency, uint32_t price) {
    // The two keys exclude each other: a lack of money opens the purchase dialog with the price,
    // and a running development leads to the alert below. Other keys do nothing here.
    if (key == ops::NOT_ENOUGH_OF_MONEY) purchases().showGarageNoMerchandiseDialog(currency, price);
    if (key != AnotherIsRunning) return;
    // A development that can be assisted counts as running too. If the list shows no running one,
    // there is nothing to point to and no alert appears.
    const auto running = std::ranges::find_if(_techInfos, [](const auto& info) {
        using enum TECH_INFO_STATE;
        return !info->isLock() &&
               (info->techState() == TECH_STATE_DEVELOPING || info->techState() == TECH_STATE_CAN_ASSIST);
    });
    if (running == _techInfos.end()) return;
    // Captures the type and not the entry, because the entry may be replaced while the alert is
    // open.
    alert(key, {this, [this, type = (*running)->type()] { signalShowDeveloping.execute(type); }});
}

// --- Fitting ---

void TechManager::loadEquippedDataByTank(uint32_t tank_model_id) {
    // A tank without an entry gives null, and then every flag is cleared. The loop writes all
    // flags, so none remain from the tank used before.
    const TankTechs* tank = tankTechInfo(tank_model_id);
    for (const auto& info : _techInfos)
        info->equipped = tank && std::ranges::count(tank->techs, info->type(), &Fitted::type);
}

void TechManager::equipTech(uint32_t type) {
    const auto fitted = [this](const XMO_Tech_Equip_Succeed& xmo) {
        // refit edits only an existing entry. For the first technology fitted to a tank, an empty
        // entry is therefore created beforehand.
        if (_dynamicTechInfo && !tankTechInfo(OwnedTanks::defaultTankId()))
            _dynamicTechInfo->tank_techs.emplace_back(make<TankTechs>())->tank_model_id =
                OwnedTanks::defaultTankId();
        // 0 stands for no technology, here on the side that is taken off.
        refit(0, xmo.type);
    };
    GameDataManager::requestData<ops::TECH_EQUIP>({.type = type}, {this, fitted});
}

void TechManager::unloadTech(uint32_t type) {
    const auto removed = [this](const XMO_Tech_Unload_Succeed& xmo) { refit(xmo.type, 0); };
    GameDataManager::requestData<ops::TECH_UNLOAD>({.type = type}, {this, removed});
}

void TechManager::changeTech(uint32_t lastType, uint32_t type) {
    const auto swapped = [this](const XMO_Tech_Exchange_Succeed& xmo) { refit(xmo.from_type, xmo.to_type); };
    GameDataManager::requestData<ops::TECH_CHANGE_TECH>({.from_type = lastType, .to_type = type},
                                                        {this, swapped});
}

// Applies a fitting, a removal or an exchange to the tank in use, with 0 for a side that doesn't
// apply. If types 3 and 7 are fitted, refit(3, 9) leaves 7 and 9.
void TechManager::refit(uint32_t off, uint32_t on) {
    const uint32_t model = OwnedTanks::defaultTankId();
    if (TankTechs* tank = tankTechInfo(model)) {
        // `on` is erased as well before it is appended, so a reply about an already fitted
        // technology can't list it twice.
        std::erase_if(tank->techs,
                      [&](const auto& fitted) { return fitted->type == off || fitted->type == on; });
        if (on) tank->techs.emplace_back(make<Fitted>())->type = on;
    }
    // The `equipped` flags are derived from the tank's entry, so they are recomputed after it has
    // changed.
    loadEquippedDataByTank(model);
}

// --- The daily offer ---

void TechManager::requestCanBuyTechPart(Callback<> callback) {
    GameDataManager::requestData<ops::TECH_GET_CAN_BUY_TECH_PART>({}, callback);
}

void TechManager::update() {
    // Without a stored offer nothing is requested, so the first offer has to be asked for
    // elsewhere. canRequestAgain holds back further requests while the expired offer is still in
    // place.
    if (_canBuyTechPartInfo && _canBuyTechPartInfo->leftSec <= 0 &&
        ops::canRequestAgain<ops::TECH_GET_CAN_BUY_TECH_PART>())
        requestCanBuyTechPart();
}

bool TechManager::isSendGetCanBuyTechPart() { return ops::pending<ops::TECH_GET_CAN_BUY_TECH_PART>(); }

void TechManager::setCanBuyTechPart(const XMO_CanBuyTechPart& offer) {
    // Must be stored before setTechPartHint runs, which hides the hint if there is no offer.
    _canBuyTechPartInfo = make<CanBuyTechPartInfo>(offer);
    // Tells whether the whole stock can still be bought. 20 of 20 counts as untouched, while 15 of
    // 20 and 0 of 0 don't.
    const bool untouched =
        offer.day_can_buy_tech_part && offer.day_can_buy_tech_part == offer.tech_part_stock;
    if (untouched) {
        setTechPartHint(true);
    } else {
        _showTechPartHint = false;
    }
}

bool TechManager::showTechPartHint() const { return _showTechPartHint && me().hasUnlockedTech(); }

// Pass true when a new offer has arrived, and false when the player has seen the hint.
void TechManager::setTechPartHint(bool refresh) {
    if (!_canBuyTechPartInfo) {
        _showTechPartHint = false;
        return;
    }
    if (!refresh) {
        _showTechPartHint = false;
        // Keeps the hint hidden for as long as the present offer lasts. Seen at 1000 with 600
        // seconds left, it stays hidden through 1600, and an untouched offer that arrives at 1601
        // shows it again.
        _showTechPartHintTime = ServerClock::nowDate() + _canBuyTechPartInfo->leftSec;
    } else if (ServerClock::nowDate() > _showTechPartHintTime) {
        _showTechPartHint = true;
    }
}

void TechManager::buyTechPart(uint32_t tech_type, uint32_t tech_part_number, uint32_t pay_type,
                              uint32_t pay_number) {
    const auto bought = [this](const XMO_Buy_TechPart_Response& reply) {
        // The reply brings the changed offer along. Once part of the stock is gone, this also
        // turns the hint off.
        for (const auto& offer : reply.can_buy_tech_part_list) setCanBuyTechPart(*offer);
        rewards().applyChanges(reply);
        Trackers::logBuyTechPart(spentOf(REWARD_TYPE::DIAMOND, reply.resources_change_list));
    };
    const auto refused = [this](const std::string& key) {
        // The dialog shows the currency and price of the stored offer, not the arguments of the
        // call.
        if (const auto* offer = canBuyTechPartInfo(); offer && key == ops::NOT_ENOUGH_OF_MONEY)
            purchases().showGarageNoMerchandiseDialog(
                Rewards::getImageNumberTypeForRewardType(offer->payType), offer->payNumber);
    };
    GameDataManager::requestData<ops::TECH_BUY_TECH_PART>({.tech_type = tech_type,
                                                           .tech_part_number = tech_part_number,
                                                           .pay_type = pay_type,
                                                           .pay_number = pay_number},
                                                          {this, bought}, {this, refused});
}
