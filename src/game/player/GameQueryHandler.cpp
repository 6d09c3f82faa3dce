/*
 * Forwards each question or change to the manager that holds the data and keeps no state of its
 * own, so an answer is as current as that manager. Where PlayerProfile, VipManager or SaleManager
 * is fetched through instance(), a missing one gives a neutral answer: null or a rate of 1. The
 * calls through me(), fuel(), ownedTanks() and sales() have no such fallback.
 */
#include "game/player/GameQueryHandler.h"

#include "game/garage/ComposedPatternManager.h"
#include "game/legion/Corps.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Fuel.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/player/SaleRules.h"
#include "game/player/ServerClock.h"
#include "game/store/IAPManager.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "social/Implementor.h"
#include "social/Social.h"

// Uses the player's picture from the social network, if there is one. Until it has loaded, shows a flag.
HeadImage GameQueryHandler::headImageData(const std::string& countryCode, uint32_t role_id,
                                          bool isNpc) const {
    const HeadImage flag = HeadImages::headImageData(countryCode, role_id, isNpc);
    // Id 0 stands for the signed-in player, except for an NPC, which keeps its 0. The flag above
    // is chosen with the id as it was passed in.
    if (role_id == 0 && !isNpc) role_id = RoleManager::currentRoleID();
    // The uid only decides whether there is a picture to use. It stays empty where the social
    // network is unsupported, and then the flag alone is returned.
    const std::string uid = Implementor::isSupported() ? Implementor::findFriendUid(role_id) : "";
    if (uid.empty()) return flag;
    // The picture's address also serves as its key. The network's user id is no safe key: it comes from the
    // game server and could be read as a file path.
    const std::string address = Social::findFriendPicture(role_id);
    return {address, address, flag.url};
}

void GameQueryHandler::setDiamond(uint32_t total, uint32_t serial) { me().setDiamond(total, serial); }
void GameQueryHandler::setFund(const Amount& total, uint32_t serial) {
    me().setFund(total, serial, false, false);
}
// Takes an increase, not a total, and caps the sum: with energy 95, more 10 and a maximum of 100,
// the result is 100. The maximum from the energy price wins over the one in the profile. The
// profile must already be there.
void GameQueryHandler::gainEnergy(uint32_t more, uint32_t serial) {
    const XMO_Attribute_Info_200& profile = *me().xAttributeInfo();
    const uint32_t most = fuel().energyPrice ? fuel().energyPrice->energy_max : profile.energy_max;
    me().setEnergy(std::min(profile.energy + more, most), serial);
}

int64_t GameQueryHandler::nowDate() const { return ServerClock::nowDate(); }
bool GameQueryHandler::onSale(uint32_t sale_in) const { return SaleRules::onSale(sale_in); }
// The pointer is borrowed from the profile's Ref, so use it at once and test it for null.
const XMO_Attribute_Info_200* GameQueryHandler::xAttributeInfo() const {
    const auto* player = PlayerProfile::instance();
    return player ? player->xAttributeInfo().get() : nullptr;
}
bool GameQueryHandler::inLegion() const { return Corps::id() != 0; }
double GameQueryHandler::getUpgradeRate() const {
    const auto* elite = VipManager::instance();
    return elite ? elite->getUpgradeRate() : 1;
}
uint32_t GameQueryHandler::getTechDiamonds(int64_t seconds) const {
    return SaleRules::getTechDiamonds(seconds);
}
uint32_t GameQueryHandler::getTankUpgradeRate(uint32_t tankModel) const {
    return ComposedPatternManager::getTankUpgradeRate(tankModel);
}
uint32_t GameQueryHandler::getTankTireUpgradeRate(uint32_t tankGroup) const {
    return ComposedPatternManager::getTankTireUpgradeRate(tankGroup);
}

int32_t GameQueryHandler::getTotalAttribute(ATTR_TYPE attribute, const Contributions& parts) const {
    // std::apply spreads the tuple into separate arguments after the attribute: parts (a, b)
    // become getTotalAttribute(attribute, a, b). The order and number of elements in Contributions
    // must therefore fit that function's parameters.
    return std::apply(
        [&](auto... part) { return OwnedTanks::getTotalAttribute(static_cast<int32_t>(attribute), part...); },
        parts);
}

Ref<TankData> GameQueryHandler::defaultTank() const { return OwnedTanks::defaultTank(); }
double GameQueryHandler::getPatternDurability(uint32_t tankModel, uint32_t pattern) const {
    return ownedTanks().getPatternDurability(tankModel, pattern);
}
double GameQueryHandler::getDecalDurability(uint32_t tankModel, uint32_t decal) const {
    return ownedTanks().getDecalDurability(tankModel, decal);
}
double GameQueryHandler::getPatternClassId() const { return SaleRules::getPatternClassId(); }
double GameQueryHandler::getDecalClassId() const { return SaleRules::getDecalClassId(); }
// Null can mean that there is no SaleManager yet, as well as whatever null means to the manager
// itself.
Ref<SaleInfo> GameQueryHandler::getSalesMessage(SALE_TYPE type, uint32_t model) const {
    const auto* sales = SaleManager::instance();
    return sales ? sales->getSalesMessage(type, model) : nullptr;
}
Ref<SaleInfo> GameQueryHandler::getSaleLinksMessage(SALE_TYPE type) const {
    return sales().getSaleLinksMessage(type);
}
std::string GameQueryHandler::getMerchandiseKeywrodByCode(const std::string& code) const {
    return IAPManager::keywordOf(code);
}
