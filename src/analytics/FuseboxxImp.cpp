#include "analytics/FuseboxxImp.h"

#include "net/messages/BattleResultMessages.h"
#include "net/messages/SharedMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Amount.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServiceKeys.h"

namespace {

using Tools = AnalyticsTools;
using Variables = Json::Object;

// Each event has one parameter, which says what it is about, and variables, which measure it.
void send(const std::string& name, Json::Member parameter, Variables variables = {}) {
    FuseboxxImp::logEvent(name, Json::Object{std::move(parameter)},
                          variables.empty() ? Json() : Json(std::move(variables)));
}

Variables operator+(Variables first, const Variables& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

Json::Member days() { return {"Days Since Install", Tools::daysSinceInstall()}; }
Json::Member battles() { return {"Total Battles Played", Tools::totalBattlesPlayed()}; }
Json::Member paid(const char* name) { return {name, uint32_t{Tools::iapMade()}}; }
Json::Member diamondsPaid(uint32_t diamonds) { return {"Diamond Transaction Amount", diamonds}; }
Json::Member fundPaid(uint32_t fund) { return {"Cash Transaction Amount", fund}; }
Json::Member tankName(uint32_t model_id = Tools::currentTankModel()) {
    return {"Tank name", Tools::getTankNameByModelID(model_id)};
}
Json::Member component(std::string_view name, uint32_t level) {
    return {"Component ID", std::string(name) + "_" + std::to_string(level)};
}
Json::Member tankComponent(uint32_t type, uint32_t level) {
    return component(Tools::currentTankName() + "_" + Tools::upgradeTypeToName(type), level);
}

Variables career() { return {days(), battles(), {"Total Sessions", Tools::totalSession()}}; }

Variables playTime() {
    return {{"Total Mins Play time", Tools::getTimeMarkBySeconds(Tools::getCurrentGameplayTime(), "m")},
            {"Total Session Count", Tools::totalSession()}};
}

// Of a level-up or a battle's result.
template <class Record>
Variables totals(const Record& record) {
    Variables all{{"Total Funds spent on Tanks", record.fund_on_tank},
                  {"Total Funds spent on Tank Components", record.fund_on_tank_component},
                  {"Total Funds Spent on Technology", record.fund_on_tech},
                  {"Total Funds Earned from Battle", record.fund_from_battle},
                  {"Total Funds Purchased", record.fund_from_purchase}};
    if constexpr (std::is_same_v<Record, XMO_Level_Up_Bonus_200>) {
        all.emplace_back("Total Blueprint Boxes Opened", record.box_open_count);
        all.emplace_back("Total Mystery Boxes opened", record.mystery_open_count);
    }
    return all +
           Variables{{"Total Diamonds Spent on Tanks", record.diamond_on_tank},
                     {"Total Diamonds Spent Delivering Tank Components", record.diamond_on_tank_component},
                     {"Total Diamonds Spent on Revive", record.diamond_on_revive},
                     {"Total Diamonds Spent on Fuel", record.diamond_on_fuel},
                     {"Total Diamonds Spent on Medals", record.diamond_on_vip},
                     {"Total Diamonds Spent on Technology", record.diamond_on_tech},
                     {"Total Diamonds Spent on Patterns", record.diamond_on_patterns},
                     {"Total Diamonds Spent on Decals", record.diamond_on_decals},
                     {"Total Diamonds Collected in Battle", record.diamond_from_battle},
                     {"Total Diamonds Earned from Daily Challenges", record.diamond_from_daily_challenge},
                     {"Total Diamonds Earned From Legion", record.diamond_from_legion},
                     {"Total Diamonds Purchased", record.diamond_from_purchase}};
}

const char* appIdName() {
    if (!GameCenterIOS::isSupport()) return "fuse.default";
    const std::string bundle = lowerCase(GameCenterIOS::bundleID());
    const bool makers = bundle.find("com.yarrowingames") != bundle.npos;
    if (Configuration::isIOSDevice()) return makers ? "fuse.ios.maker" : "fuse.ios";
    if (makers) return "fuse.android.maker";
    return bundle.find(GameCenterIOS::BUNDLE_VIZ) != bundle.npos ? "fuse.android.viz" : "fuse.android";
}

void inAppPurchaseResponse(int state, const std::string& transaction_id) {
    const char* verdict = state == 1    ? "In-App Purchase successfully validated! "
                          : state == -1 ? "In-App Purchase no validated [no attempt made] "
                          : state == 0  ? "In-App Purchase failed!"
                                        : "In-App Purchase unknown state:";
    logLine(verdict + std::to_string(state) + ", tx_id = " + transaction_id);
}

}  // namespace

void FuseboxxImp::init() {
    if (!Configuration::isMobileDevice()) return;
    instance()->_isSupported = rt().extensions.has<PurchaseAnalytics>();
    if (!instance()->_isSupported) return logLine("[FuseboxxIOS] Fuseboxx does not supported!");
    const auto start = [](PurchaseAnalytics& tracker) { tracker.start(ServiceKeys::get(appIdName())); };
    if (!rt().extensions.ask<PurchaseAnalytics>(start)) logLine("[FuseboxxIOS] Initialize Fuseboxx failed!");
}

void FuseboxxImp::logEvent(const std::string& name, const Json& parameters, const Json& variables) {
    const auto event = [&](PurchaseAnalytics& tracker) { tracker.logEvent(name, parameters, variables); };
    if (tell(event)) logLine("[Fuseboxx] event name: " + name);
}

// --- Battles and progress ---

void FuseboxxImp::logFirstSession(const std::string& milestone) {
    send("First Session", {"Milestone", milestone}, {paid("IAP Made")});
}

void FuseboxxImp::logRoleCreated() {
    logFirstSession(FuseboxxMilestoneType::SESSION_START);
    logFirstSession(FuseboxxMilestoneType::PRIVACY_POLICY);
}

void FuseboxxImp::logBattleStart() { send("Battle Start", {"Tank Used", Tools::currentTankName()}); }

void FuseboxxImp::logPVPBattleFinish(const XMO_GameResult_200& result) {
    send("PvP Battle Finish", {"Player Level", Tools::getLevel()},
         {{"Experienced Gained", result.EXP},
          {"Kills in battle", result.killed},
          {"Deaths in battle", result.dead},
          {"Cash Earned", result.fund},
          {"Diamonds Earned", result.money}});
}

// Like logBuyTechPart and logRatingsPrompt it goes under another event's name, which the reports are built
// on.
void FuseboxxImp::logGameOver(const XMO_GameResult_200& result) {
    send("Player Rank Up", {"Play Battlle (Battle Number)", std::min(result.total_battle_count, 1500u)},
         totals(result) + playTime());
}

void FuseboxxImp::logRevive(uint32_t diamonds) {
    send("Revive Tank", tankName(), {{"Diamond_Amount", diamonds}});
}

void FuseboxxImp::logPlayerLevelUp(const XMO_Level_Up_Bonus_200& bonus) {
    send("Player Level Up", {"Player Level", Tools::getLevel()},
         {{"Total Diamonds Spent", bonus.expenses_diamond},
          {"Total Diamonds Earned", bonus.income_diamond},
          {"Total Cash Spent", Amount(bonus.expenses_fund).text()},
          {"Total Cash Earned", Amount(bonus.income_fund).text()},
          {"Current Cash Balance", std::to_string(Tools::getFund())},
          {"Current Diamond Balance", Tools::getDiamond()},
          {"Total Amount of  Sessions Played", Tools::totalSession()},
          paid("Total IAPs Made"),
          paid("Spender"),
          days(),
          battles()});
}

void FuseboxxImp::logNewPlayerLevelRankUp(const XMO_Level_Up_Bonus_200& bonus) {
    const bool rank = bonus.level_up_type == RANK_LEVEL_UP_TYPE::RANK;
    if (!rank && bonus.level_up_type != RANK_LEVEL_UP_TYPE::LEVEL) return;
    send(rank ? "Player Rank Up" : "Player Level Up",
         {rank ? "Rank Number" : "Level Number", bonus.bonus_level},
         totals(bonus) + Variables{battles()} + playTime());
}

// --- What is bought in the game ---

void FuseboxxImp::logEventRefill(uint32_t diamonds) {
    send("Refill Lives", {"Tank Name (Best Tank)", Tools::bestTankName()}, {{"Diamond_Amount", diamonds}});
}

void FuseboxxImp::logComboDaily(uint32_t day) {
    send("Collect Daily Bonus", {"Daily Reward Number", day}, career());
}

void FuseboxxImp::logCollectDailyAward() {
    send("Collect Daily Award", {"Player Max Tank", Tools::bestTankName()}, career());
}

void FuseboxxImp::logPatternBuySucceed(std::string_view modelName, uint32_t diamonds) {
    send("Buy Pattern (Diamond)", {"Pattern name", modelName}, {diamondsPaid(diamonds)});
}

void FuseboxxImp::logDeaclBuySucceed(std::string_view modelName, uint32_t diamonds) {
    send("Buy Decal (Diamond)", {"Decal name", modelName}, {diamondsPaid(diamonds)});
}

void FuseboxxImp::logBuyTankDiamond(uint32_t model_id, uint32_t diamonds) {
    send("Buy Tank (Diamond)", tankName(model_id),
         {diamondsPaid(diamonds), days(), battles(), paid("Paying User")});
}

void FuseboxxImp::logBuyTankFund(uint32_t model_id, uint32_t fund) {
    send("Buy Tank (Cash)", tankName(model_id), {fundPaid(fund), days(), battles(), paid("Paying User")});
}

void FuseboxxImp::logUpgradeFund(uint32_t fund) {
    send("Buy Upgrade Component (Cash)", tankName(), {fundPaid(fund)});
}

void FuseboxxImp::logUpgrade(uint32_t type, uint32_t level, uint32_t fund) {
    send("Purchase Tank Component", tankComponent(type, level), {fundPaid(fund)});
}

void FuseboxxImp::logUpgradeDeliverDiamond(uint32_t diamonds) {
    send("Deliver Upgrade Component (Diamond)", tankName(), {diamondsPaid(diamonds)});
}

void FuseboxxImp::logUpgradeDeliver(uint32_t type, uint32_t level, uint32_t diamonds,
                                    double remainingSeconds) {
    send("Deliver Tank Component", tankComponent(type, level),
         {diamondsPaid(diamonds), {"Time remaining", Tools::getTimeMarkBySeconds(remainingSeconds, "m")}});
}

void FuseboxxImp::logTechnologyUnlock(uint32_t parts, std::string_view name, uint32_t level) {
    send("Unlock Technology Stage", component(name, level), {{"Blueprint Amount", parts}});
}

void FuseboxxImp::logTechnologyUpgrade(uint32_t parts, std::string_view name, uint32_t level) {
    send("Purchase Technology Upgrade", component(name, level), {{"Blueprint Amount", parts}});
}

void FuseboxxImp::logTechnologyDeliver(uint32_t diamonds, std::string_view name, uint32_t level,
                                       double remainingSeconds) {
    send("Deliver Technology Upgrade", component(name, level),
         {diamondsPaid(diamonds), {"Time remaining", toU32(remainingSeconds)}});
}

void FuseboxxImp::logBuyTechPart(uint32_t diamonds) {
    send("Purchase Technology Upgrade", {"Daily Blue Print Number", 0u},
         Variables{diamondsPaid(diamonds), battles()} + playTime());
}

// --- Payments ---

void FuseboxxImp::logInAppPurchase(const std::string& price, const std::string& currency,
                                   const std::string& product_id, const std::string& receipt,
                                   const std::string& transaction_id) {
    tell([&](PurchaseAnalytics& tracker) {
        tracker.logPurchase(&inAppPurchaseResponse, price, currency, product_id, transaction_id, receipt);
    });
}

void FuseboxxImp::logIapAny(std::string_view pack) { send("Buy IAP", {"IAP Pack", pack}, career()); }
void FuseboxxImp::logIapBundleName(std::string_view pack) {
    send("IAP Bundle any", {"IAP Bundel name", pack});
}
void FuseboxxImp::logFirstTimeIAP(std::string_view pack) {
    send("First Time Purchase IAP", {"IAP Pack", pack}, career());
}

// --- The social network and the rating ---

void FuseboxxImp::logConnectToFacebook() {
    send("Connect to Facebook", {"Player Level", Tools::getLevel()}, career());
}

void FuseboxxImp::logNewConnectToFacebook(bool linked) {
    const Variables player{{"Rate <yes/no>", uint32_t{linked}},
                           {"Win Rate", Tools::getWinRate()},
                           {"Player Level", Tools::getLevel()},
                           {"Player Rank", Tools::getRankLevel()},
                           days()};
    send("Connect to Facebook", battles(), player + playTime());
}

void FuseboxxImp::logRatingsPrompt(bool answer) { logNewConnectToFacebook(answer); }
