/*
 * Puts the game server's replies about the player into the client's shared records, such as the
 * profile, the tanks, the fuel and the level rewards. Totals are passed to the setters of
 * PlayerProfile together with the reply's role_message_id, so that a late reply can't overwrite a
 * newer total. A name change takes one of two paths: a free one is written at once, while a paid
 * one only starts a purchase here and is written when Purchases handles the payment.
 */
#include "game/player/PlayerRequests.h"

#include "analytics/Trackers.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "game/garage/ItemManager.h"
#include "game/goals/AchievementManager.h"
#include "game/legion/Corps.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/ServerClock.h"
#include "game/player/SignIn.h"
#include "game/rankings/CupManager.h"
#include "game/store/IAPManager.h"
#include "net/ServerLog.h"
#include "platform/GameCenterIOS.h"
#include "shell/Configuration.h"

void ops::ATTRIBUTE_TYPE::apply(const Ref<Reply>& profile) {
    PlayerProfile& player = me();
    ItemManager::instance()->init(profile->items);
    ServerClock::setTotalOnlineTime(profile->online_time);
    player.setNickName(profile->nickname);
    player.setXAttributeInfo(profile);
    if (Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_TRELLAN) profile->nationality = "XB";
    vip().setVipInfo(profile->vip_level, profile->vip_exp, profile->vip_left_sec);
    ownedTanks().setTanks(*profile);
    GameCenterIOS::updateAchievements(1, profile->rank_level);
    rewards().setRankExpLevelUp(profile->level_up_bonus_list, profile->role_message_id);
    ServerClock::setNowTime(profile->now_time);
    achievements().achievementPoint = profile->achievement_point;
    for (const auto& package : *packages().PACKAGE_SHOW_INFO_212) {
        // package_flag is a set of bits. With a flag of 5, a package whose type_id is 4 gives 4
        // and its offers are withdrawn, while a type_id of 2 gives 0 and is skipped.
        if (!(profile->package_flag & package->type_id)) continue;
        sales().delSales(SALE_TYPE::PAKEAGE, package->type_id);
        sales().delActives(SALE_TYPE::PAKEAGE, package->type_id);
    }
    CupManager::instance()->setLandWarCupEndTime(profile->land_toplist_cup_left_sec);
}

void ops::STATE_REQUEST_TYPE::apply(const Ref<Reply>& statistics) {
    // A mismatch is logged but doesn't stop the reply, which is still completed below.
    if (statistics->role_id != sent.role_id) {
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "XMO_State_Data",
                           "XMO_State_Data error.Request role id:" + std::to_string(sent.role_id) +
                               ".Response role id:" + std::to_string(statistics->role_id) + ".");
    }
    if (Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_TRELLAN) statistics->nationality = "XB";
}

namespace {

// A player who hasn't chosen a name yet carries exactly this text as the name.
bool isUnnamed() { return PlayerProfile::currentNickName() == "NEW_NICKNAME"; }
// The flag means that the free change is used up: apply() marks it on a change that isn't the
// first name. An unnamed player doesn't pay, whatever the flag says.
bool renameIsPaid() {
    return !isUnnamed() && RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME);
}

Row<DB_MERCHANDISE_INFO> renameMerchandise() {
    return GameTables::MERCHANDISE_INFO().find(
        &DB_MERCHANDISE_INFO::merchandise_bundle, Purchases::getMerchandiseBundle(),
        &DB_MERCHANDISE_INFO::merchandise_type, num(MERCHANDISE_TYPE::CHANGE_NAME_TYPE));
}

}  // namespace

// If this edition doesn't sell name changes, a paid change counts as refused, even if the game server accepts
// it.
Request::Verdict ops::USERINFO_CHANGE_TYPE::judge(const XMO_Interface& message, std::string& key) const {
    const Verdict verdict = Op::judge(message, key);
    // This check also protects apply(), which dereferences renameMerchandise() without testing it.
    // In the other cases the verdict and the key of Op::judge stand.
    if (verdict != Verdict::SUCCEEDED || !renameIsPaid() || renameMerchandise()) return verdict;
    key = "SERVER_ERROR_REFUSED";
    return Verdict::REFUSED;
}

void ops::USERINFO_CHANGE_TYPE::apply(const Ref<Reply>& accepted) {
    // Nothing is stored for a paid change yet. rename() in Purchases.cpp writes the name once the
    // payment message is handled.
    if (renameIsPaid()) return IAPManager::instance()->buy(*renameMerchandise());
    // Must be read before setUserInfo(), which replaces the name that isUnnamed() compares.
    const bool firstName = isUnnamed();
    if (!firstName) RoleFlagsManager::setFreeChangeNickName();
    me().setUserInfo(*accepted);
    if (!firstName || GameStepManager::isOutOfGamestep()) return;
    Trackers::logNameCreated();
}

void ops::OFFLINE_MESSAGE_TYPE::apply(const Ref<Reply>& notices) {
    signIn().hasOfflineMessags = true;
    corps().takeOfflineMessages(*notices);
}

// The client asks for the next point of fuel ten seconds late, so that the game server has surely added it.
void ops::ENERGY_REQUEST_TYPE::apply(const Ref<Reply>& price) {
    fuel().energyPrice = price;
    // Seconds become milliseconds, in 64 bits because the product doesn't fit in 32: 1,700,000,000
    // becomes 1,700,000,010,000.
    fuel().energyResumeTime = (int64_t{price->next_resume_time} + 10) * 1000;
    me().setEnergy(price->energy_current, price->role_message_id);
}

void ops::ENERGY_BUY_TYPE::apply(const Ref<Reply>& refill) {
    PlayerProfile& player = me();
    player.setDiamond(refill->money_current, refill->role_message_id);
    player.setFund(refill->fund_current, refill->role_message_id);
    player.setEnergy(refill->energy_current, refill->role_message_id);
    // With full fuel there is no next point to wait for, so the time is cleared. A refill that
    // ends below the maximum keeps the earlier time.
    if (refill->energy_current == refill->energy_max) fuel().energyResumeTime.reset();
    fuel().signalEnergyHighLight.execute();
    Trackers::logEnergyFull(*refill);
}
