/*
 * Works out what battles and refills cost, counts down to the next point of fuel, and buys a full
 * tank. A purchase goes from the check for a free refill through a dialog, the team check and the
 * diamond check to the server request. The caller's callback waits in `_afterRefill` until the
 * answer arrives.
 */
#include "game/player/Fuel.h"

#include "analytics/Log.h"
#include "data/BattleKind.h"
#include "data/Discount.h"
#include "game/garage/TankGroupManager.h"
#include "game/matching/BattleManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/SaleRules.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/OpenStoreTab.h"
#include "net/messages/OfferMessages.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewManager.h"

namespace {

const ServerSetting& setting = Configuration::serverSetting;

void offerDiamonds() {
    openStoreTab(STORE_UI_TYPE::DIAMOND);
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_NO_MONEY_BUTTON);
}

void leaveChatForDiamonds() {
    auto* lobby = ExhibitionUI::instance();
    if (UIView* chat = lobby ? lobby->view("ExclamationUI") : nullptr) chat->removeFromParent(true);
    openStoreTab(STORE_UI_TYPE::DIAMOND);
}

}  // namespace

uint32_t Fuel::battleTypeToBattleFlagType(uint32_t battleType) {
    return BattleKind::of(battleType).energySale;
}

uint32_t Fuel::energyCost(uint32_t battleType) const {
    // Land battles have a fixed cost that no sale lowers. For others the cost depends on the
    // default tank's group: with a multiplier of 2, group 3 and an addition of 4 it is 10 before
    // the sale.
    if (BattleKind::of(battleType).goal == BattleKind::LAND) return setting.land_war_energy_cost;
    const int32_t group = TankGroupManager::getTankEnergyCostGroupByModelId(OwnedTanks::defaultTankId());
    const auto sale = sales().getEnergyActiveMessage(battleTypeToBattleFlagType(battleType));
    return discounted(setting.energy_cost_mul * group + setting.energy_cost_add, sale);
}

uint32_t Fuel::refillPrice() const {
    // 0 here means that the price is not known yet.
    if (!energyPrice) return 0;
    return discounted(
        energyPrice->price_money * SaleRules::getEnergyClassId() * SaleRules::getEnergyRankLevel(),
        sales().getActiveMessage(SALE_TYPE::FULL_ENERGY));
}

void Fuel::updateEnergyResume(int32_t ms) {
    if (!energyPrice || energyPrice->energy_current >= energyPrice->energy_max || !energyResumeTime) return;
    if (*energyResumeTime > 0) *energyResumeTime -= ms;
    // When the time runs out offline, it stays at or below 0, so the request goes out with the
    // first call after the connection is back.
    if (*energyResumeTime > 0 || !ops::online()) return;
    // Restarted before the answer arrives, or the next call would send the request again. A
    // setting of 5 minutes gives 300,000 ms.
    energyResumeTime = int64_t{setting.energyResumeMin} * 60'000;
    GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>();
    signalEnergyHighLight.execute();
}

void Fuel::fillEnergy(Callback<> callback) {
    if (RoleFlagsManager::checkGettingFreeEnergy(callback)) return;
    views().createDialog("ENERGY_CLICK_CONTENT", DialogModes::ENERGY_MODE, "ENERGY_CLICK_TITLE",
                         "ENERGY_CLICK_CONTENT",
                         {.callback1 = {this, [this, callback] { buyEnergy(callback); }}});
}

void Fuel::buyEnergy(Callback<> callback) {
    if (!me().xAttributeInfo()) return;
    // When this check takes over, the attempt ends here. The retry starts from the top, because
    // the diamonds or the price may have changed by then.
    if (battles().checkInTeamAndOnMatch({this, [this, callback] { buyEnergy(callback); }})) return;
    if (me().diamonds() < refillPrice()) {
        alertByAdviser(ops::NOT_ENOUGH_OF_MONEY, &offerDiamonds);
        return;
    }
    XMO_Energy_Buy refill;
    refill.total = me().xAttributeInfo()->energy_max;
    if (refill.total == 0) return GameDataManager::errorHandling("Illegal ID.");
    // An empty callback does not displace one that is already waiting.
    if (callback) _afterRefill = std::move(callback);
    GameDataManager::requestData<ops::ENERGY_BUY_TYPE>(
        refill, {this, [this] { onBuyEnergySucceed(); }},
        {this, [this](const std::string& key) { onBuyEnergyFailed(key); }});
}

void Fuel::onBuyEnergySucceed() {
    views().playSound("energy_fill");
    // Emptied before the call, so that a callback which starts another refill can store its own
    // successor.
    std::exchange(_afterRefill, {})();
}

void Fuel::onBuyEnergyFailed(const std::string& key) {
    // Dropped, or a later successful refill would run the action of this failed one.
    _afterRefill = {};
    if (key == ops::NOT_ENOUGH_OF_MONEY) confirm(key, &leaveChatForDiamonds, DialogModes::DIALOG_YES_MODE);
}
