/*
 * Works out which packages the player can buy now and describes what they contain. Ownership is a
 * bit mask in the player's profile, and nearly every check reads it through hasPackage().
 * canBuyPackage() joins three conditions: the package is on sale, its time is right and the player
 * has the right to buy it. addPackage() sets the bits after a purchase, which at once changes the
 * results of these checks. The content methods look up rows by package id and reward type and turn
 * them into numbers or text.
 */
#include "game/offers/PackageManager.h"

#include "data/LookInfo.h"
#include "data/Tables.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Strings.h"

// Combines a list of bits: "4|8" is 12.
static uint32_t bitsOf(const std::string& list) {
    uint32_t bits = 0;
    // An entry that can't be read as a decimal number adds no bits.
    for (const auto& entry : split(list, '|')) bits |= Amount::decimal(entry).value_or(0).toU32();
    return bits;
}

PackageManager::PackageManager()
    : PACKAGE_SHOW_INFO_212(table<Package>()), PACKAGE_CONTENT_INFO(table<DB_PACKAGE_CONTENT_INFO>()) {
    // Sorting here gives getPackageType() its meaning of "first", since it walks the table in
    // order.
    PACKAGE_SHOW_INFO_212->sort(&Package::serial_number);
}

bool PackageManager::hasPackage(uint32_t bits) const {
    const auto& profile = me().xAttributeInfo();
    // One shared bit is enough: a flag of 5 matches 12 because both contain 4. Without a profile
    // the player counts as owning nothing.
    return profile && (profile->package_flag & bits);
}

bool PackageManager::canBuyPackage(const Package& package) const {
    return onSalePackage(package) && isCanBuyTime(package) && hasPackageBuyRight(package);
}

bool PackageManager::onSalePackage(const Package& package) const {
    // This part ignores whether the player already owns the package and whether a tank promotion
    // is running; canBuyPackage() adds both.
    return SaleRules::onSale(package.sale_in) && hasPrePackage(package) && !hasMutexPackage(package);
}

bool PackageManager::hasPackageBuyRight(const Package& package) const {
    // A package marked `can_double_pay` never has the buy right here, owned or not.
    return !package.can_double_pay && !hasPackage(package.type_id);
}

bool PackageManager::hasPrePackage(const Package& package) const {
    // No listed package means no condition. With "4|8", owning either 4 or 8 is enough, not both.
    return package.pre_buy_package.empty() || hasPackage(bitsOf(package.pre_buy_package));
}

bool PackageManager::hasMutexPackage(const Package& package) const {
    // Owning any one of the listed packages blocks this one.
    return hasPackage(bitsOf(package.mutex));
}

bool PackageManager::isCanBuyTime(const Package& package) const {
    // Only tank packages depend on a running tank promotion; other types are not limited in time
    // here.
    return package.model_type != PACKAGE_TYPE::IAP_TANK_TYPE ||
           !sales().showTankActiveMessageOfPromotions().empty();
}

bool PackageManager::inPackage(uint32_t type_id) const {
    const auto package = PACKAGE_SHOW_INFO_212->find(&Package::type_id, type_id);
    // Zero isn't a valid package id, so it is refused even if a row carries it.
    return type_id != 0 && package && canBuyPackage(*package);
}

uint32_t PackageManager::getPackageType(uint32_t bits) const {
    for (const auto& package : *PACKAGE_SHOW_INFO_212) {
        // With `bits` 12, the packages 4 and 8 are candidates, and the one with the lower serial
        // number wins if it can be bought.
        if ((package->type_id & bits) && canBuyPackage(*package)) return package->type_id;
    }
    return 0;
}

bool PackageManager::canBuyOneOf(PACKAGE_TYPE type) const {
    return std::ranges::any_of(*PACKAGE_SHOW_INFO_212, [&](const Row<Package>& package) {
        return package->model_type == type && canBuyPackage(*package);
    });
}

bool PackageManager::hasTimeLimitPackage(uint32_t type_id) const {
    const auto package = PACKAGE_SHOW_INFO_212->find(&Package::type_id, type_id);
    // Unlike inPackage(), this doesn't ask for the buy right or a running promotion, so it can be
    // true while the time left is 0.
    return type_id != 0 && package && package->model_type == PACKAGE_TYPE::IAP_TANK_TYPE &&
           onSalePackage(*package);
}

int64_t PackageManager::getTimeLimitByPackage(uint32_t type_id) const {
    return hasTimeLimitPackage(type_id) ? getTaurusRemainingTime() : 0;
}

int64_t PackageManager::getTaurusRemainingTime() const {
    const auto& shows = sales().showTankActiveMessageOfPromotions();
    // If several tank promotions run, the first in the list sets the time.
    return shows.empty() ? 0 : int64_t(shows.front()->endTime);
}

void PackageManager::addPackage(uint32_t bits) {
    // The sale entry goes away even without a profile; the ownership bits are set only if there is
    // one. The store flag is raised only while the lobby exists.
    sales().delPackageSaleActive(bits);
    if (const auto& profile = me().xAttributeInfo()) profile->package_flag |= bits;
    if (ExhibitionUI::instance()) purchases().needEnterStore = true;
}

void PackageManager::pushPackageBuyInfoByCode(const std::string& code) {
    const auto good = GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_code, code);
    // A purchase code leads to merchandise, and its model number is the package's `type_id`. Other
    // merchandise is ignored, and so are packages marked `can_double_pay`, which never set an
    // ownership bit here.
    if (!good || good->merchandise_type != MERCHANDISE_TYPE::PACKAGE_TYPE) return;
    const auto package = PACKAGE_SHOW_INFO_212->find(&Package::type_id, good->merchandise_model);
    if (package && !package->can_double_pay) addPackage(package->type_id);
}

Row<DB_PACKAGE_CONTENT_INFO> PackageManager::getPackageReward(uint32_t id, REWARD_TYPE type) const {
    return PACKAGE_CONTENT_INFO->find(&DB_PACKAGE_CONTENT_INFO::package_id, id,
                                      &DB_PACKAGE_CONTENT_INFO::content_type, num(type));
}

uint32_t PackageManager::getPackageContentNumber(uint32_t id, REWARD_TYPE type) const {
    const auto content = getPackageReward(id, type);
    // Content that the package lacks counts as 0, so callers such as getPackageVipHour() need no
    // check of their own.
    return content ? content->content_number : 0;
}

std::string PackageManager::getPackageTankName(uint32_t id) const {
    const auto tank = getPackageReward(id, REWARD_TYPE::TANK);
    const std::string key = tank ? Labels::getTankNameByModelId(tank->content_model) : "";
    // A localised name can contain a line break; the first one becomes a space so the name fits on
    // one line. Without a tank the result is empty.
    return key.empty() ? key : LTCapitals(replaceFirst(LTString(key), "\n", " "));
}

uint32_t PackageManager::getPackageVipHour(uint32_t id) const {
    return getPackageContentNumber(id, REWARD_TYPE::VIP_TIME);
}

std::string PackageManager::getVipTextByPackageID(uint32_t id, bool localise) const {
    return Rewards::getVipText(getPackageVipHour(id), localise);
}

std::vector<Row<DB_PACKAGE_CONTENT_INFO>> PackageManager::getLooks(uint32_t id) const {
    auto contents = PACKAGE_CONTENT_INFO->where(&DB_PACKAGE_CONTENT_INFO::package_id, id);
    // The filter works on the list of matching rows, so the content table itself keeps them all.
    std::erase_if(contents, [](const auto& row) {
        return row->content_type != REWARD_TYPE::PATTERN && row->content_type != REWARD_TYPE::DECAL;
    });
    return contents;
}

LTPieces PackageManager::getPackageDecalPatternText(uint32_t id, const std::string& style) const {
    const auto looks = getLooks(id);
    return looks.empty() ? LTPieces{} : getLookText(*looks.front(), style);
}

LTPieces PackageManager::getLookText(const DB_PACKAGE_CONTENT_INFO& content, const std::string& style,
                                     bool newline) {
    const auto kind = Rewards::rewardTypeToGarageType(content.content_type);
    const auto look = rewards().getPatternDecalInfoByTypeAndID(num(kind), content.content_model);
    // No text is built if the look isn't found, so callers must expect an empty result.
    if (!look) return {};

    const LTOptions bracket{"FONT_EN", "COLOR_LIGHTKHAKI", "ALIGN_CENTER"};
    // Puts the look's text first and its lifetime in brackets after it; `newline` moves the
    // bracket to the next line.
    return joined({LT(Labels::getPatternDecalStrByInfo(*look), style, {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}),
                   LT(newline ? "\n(" : " (", style, bracket),
                   LT(Labels::getPatternDecalUsefulLife(*look), style, {"FONT_EN", "COLOR_LIGHTKHAKI"}),
                   LT(")", style, bracket)});
}
