#include "analytics/FlurryImp.h"

#include "data/LookInfo.h"
#include "data/OfferInfo.h"
#include "data/rows/StoreRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/OfferMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServiceKeys.h"

namespace {

using Tools = AnalyticsTools;
using Parameters = Json::Object;

void send(const std::string& name, Parameters parameters = {}) {
    FlurryImp::submitLog(name, parameters.empty() ? Json() : Json(std::move(parameters)));
}

void sendRanked(const std::string& name, Parameters parameters = {}) {
    parameters.insert(parameters.begin(), {"Current_rank", Tools::getRankLevel()});
    send(name, std::move(parameters));
}

void sendClick(const std::string& name, Parameters parameters = {}) {
    const uint32_t role = Player::current().roleId();
    if (!role) return;
    parameters.insert(parameters.begin(), {"UserID", role});
    send(name, std::move(parameters));
}

Parameters withCosts(Parameters parameters, uint32_t diamonds, uint32_t fund) {
    if (diamonds > 0) parameters.emplace_back("Gems_spent", diamonds);
    if (fund > 0) parameters.emplace_back("Cash_spent", fund);
    return parameters;
}

Json::Member tankInUse() { return {"Tank_name", Tools::currentTankName()}; }

Json::Member played(std::string_view format) {
    return {"Cumulated_gameplay", Tools::getTimeMarkBySeconds(Tools::getCurrentGameplayTime(), format)};
}

Json::Member sinceLastTankEvent(std::string_view format) {
    return {"Event_duration", Tools::getTimeMarkBySeconds(Tools::refreshLastTankEventTime(), format)};
}

Json::Member nameOf(const PatternDecalBaseInfo& look) {
    return {look.type() == REWARD_TYPE::PATTERN ? "Pattern_name" : "Decal_name", look.modelName};
}

Json::Member mapOf(const XMO_GameResult_200& result) {
    const auto name = Tools::getBattleMapNameByBattleID(result.role_battle_id);
    return {"Map_name", name ? Json(*name) : Json()};
}

std::string saleEvent(const SaleInfo& sale) {
    return sale.info->keyword.empty() ? "Global_Sales_Promotion_Succeed" : "Personal_Sales_Promotion_Succeed";
}

void sendPayment(const char* prefix, const DB_MERCHANDISE_INFO& merchandise) {
    const std::string name(merchandise.merchandise_analyse_name);
    sendRanked(prefix + name, {{"Text", name}});
}

std::string outcome(const std::string& event, bool cancelled) {
    return event + (cancelled ? "_Cancel" : "_Succeed");
}

const char* keyName() {
    if (!GameCenterIOS::isSupport()) return "flurry.default";
    if (Configuration::isAndroidDevice()) return "flurry.android";
    const bool own = GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS_KOREA) ||
                     GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS_MAKER);
    return own ? "flurry.ios" : "flurry.default";
}

}  // namespace

void FlurryImp::init() {
    if (!Configuration::isMobileDevice()) return;
    instance()->_isSupported = rt().extensions.has<EventAnalytics>();
    rt().extensions.ask<EventAnalytics>([](EventAnalytics& tracker) {
        tracker.start(ServiceKeys::get(keyName()), Configuration::clientVersion());
    });
}

void FlurryImp::submitLog(const std::string& name, const Json& parameters) {
    tell([&](EventAnalytics& tracker) { tracker.logEvent(name, parameters); });
}

void FlurryImp::onLoadingStart() { instance()->secLoadingStartTime = rt().clock.ms(); }

void FlurryImp::onLoadingComplete() {
    const auto start = std::exchange(instance()->secLoadingStartTime, {});
    if (!start || rt().clock.ms() <= *start) return;
    send("loading_time", {{"Event_duration", std::to_string((rt().clock.ms() - *start) / 1000)}});
}

// --- Currencies and payments ---

void FlurryImp::logDiamondEarned(uint32_t amount, const std::string& item) {
    send("Gems_earned", {{"Gems_earned", amount}, {"Item_ID_breakdown", item}});
}

void FlurryImp::logDiamondSpent(uint32_t amount, const std::string& item) {
    send("Gems_spent", {{"Gems_spent", amount}, {"Item_ID_breakdown", item}});
}

void FlurryImp::logFundEarned(uint32_t amount, const std::string& item) {
    send("Cash_earned", {{"Cash_earned", amount}, {"Item_ID_breakdown", item}});
}

void FlurryImp::logFundSpentByUpgrade(uint32_t fund, uint32_t type, uint32_t level) {
    send("Cash_spent", {{"Cash_spent", fund},
                        {"Upgrade_type_breakdown", Tools::upgradeTypeToName(type)},
                        {"Upgrade_level_breakdown", level},
                        {"Item_ID_breakdown", Tools::currentTankName()}});
}

void FlurryImp::logEnergyFull(uint32_t diamonds, uint32_t energyBefore) {
    sendRanked("FullCharge", {{"Current_Energy", energyBefore}, {"Gems_spent", diamonds}});
}

void FlurryImp::logDiamondPurchased(uint32_t number) {
    send("Gems_purchased", {{"Amount_received", number}});
}
void FlurryImp::logFundPurchased(uint32_t number) { send("Cash_purchased", {{"Amount_received", number}}); }

void FlurryImp::logInAppPurchase(const std::string& price, const std::string& currency,
                                 const std::string& product_id, const std::string& transaction_id,
                                 const std::string& receipt) {
    send("in_app_purchase", {{"price", price},
                             {"currency", currency},
                             {"product_id", product_id},
                             {"transaction_id", transaction_id},
                             {"receipt", receipt}});
}

void FlurryImp::logIapComplete() { sendRanked("IapComplete_Any"); }

void FlurryImp::logIapDiamondFundSucceed(const DB_MERCHANDISE_INFO& merchandise) {
    if (merchandise.merchandise_type == MERCHANDISE_TYPE::DIAMOND_TYPE)
        sendPayment("IapComplete_Gems_", merchandise);
    if (merchandise.merchandise_type == MERCHANDISE_TYPE::FUND_TYPE)
        sendPayment("IapComplete_Cashes_", merchandise);
}

void FlurryImp::logIapVipPackageSucceed(const DB_MERCHANDISE_INFO& merchandise) {
    sendPayment("IapComplete_Packs_", merchandise);
}

// --- Tanks, looks and upgrades ---

void FlurryImp::logTankBuySucceed(uint32_t model_id, uint32_t diamonds, uint32_t fund) {
    sendRanked("Tank_" + Tools::getTankNameByModelID(model_id),
               {{"Gems_spent", diamonds}, {"Cash_spent", fund}, sinceLastTankEvent("m")});
}

void FlurryImp::logTankPurchase(uint32_t model_id, uint32_t diamonds, uint32_t fund) {
    const std::string name = Tools::getTankNameByModelID(model_id);
    sendRanked("Tank_" + name + "_purchase", withCosts({{"Tank_name", name}, played("h")}, diamonds, fund));
}

void FlurryImp::logTankBuySucceedBySale(const SaleInfo& sale, uint32_t model_id, uint32_t diamonds,
                                        uint32_t fund) {
    Parameters tank{{"Type", "Tank"},
                    {"Model", Tools::getTankNameByModelID(model_id)},
                    {"Discount", sale.info->discount}};
    sendRanked(saleEvent(sale), withCosts(std::move(tank), diamonds, fund));
}

void FlurryImp::logPatternDecalBuySucceed(const PatternDecalBaseInfo& look, uint32_t diamonds) {
    sendRanked("Tank_" + Tools::currentTankName(),
               {{"Gems_spent", diamonds}, nameOf(look), sinceLastTankEvent("m")});
}

void FlurryImp::logPatternDeaclBuySucceedByFirst(const PatternDecalBaseInfo& look, uint32_t diamonds) {
    sendRanked("Pattern",
               {tankInUse(), {"Gems_spent", diamonds}, {"Trade_mode", "First purchase"}, nameOf(look)});
}

void FlurryImp::logPatternBuySucceedByRenewal(const PatternDecalBaseInfo& look, uint32_t diamonds) {
    const std::string hours = Tools::getTimeMarkBySeconds(double(look.remnantMillisecond()) / 1000, "h");
    sendRanked("Pattern", {tankInUse(),
                           {"Gems_spent", diamonds},
                           {"Trade_mode", "Renewal"},
                           {"Remaining_Time", hours},
                           nameOf(look)});
}

void FlurryImp::logPatternDeaclBuySucceedBySale(const PatternDecalBaseInfo& look, uint32_t diamonds,
                                                const SaleInfo& sale) {
    sendRanked(saleEvent(sale),
               {tankInUse(),
                nameOf(look),
                {"Discount", sale.info->discount},
                {"Gems_spent", diamonds},
                {"Trade_mode", look.remnantMillisecond() > 0 ? "Renewal" : "First purchase"}});
}

void FlurryImp::logUpgradeSucceed(uint32_t type, uint32_t level, uint32_t fund, uint32_t diamonds) {
    Parameters parameters{tankInUse(), {"Cash_spent", fund}, {"Gems_spent", diamonds}};
    if (const std::string part = Tools::upgradeTypeToName(type); !part.empty())
        parameters.emplace_back(part + "_upgrade", "L" + std::to_string(level));
    parameters.push_back(sinceLastTankEvent("default"));
    sendRanked("Tank_" + Tools::currentTankName(), std::move(parameters));
}

void FlurryImp::logUpgradeDeliverSucceed(uint32_t type, uint32_t level, double remainingSeconds,
                                         uint32_t diamonds) {
    sendRanked("Deliver_Now", {tankInUse(),
                               {"Gems_spent", diamonds},
                               {"Upgrade_Type", Tools::upgradeTypeToName(type)},
                               {"Upgrade_Stage", "L" + std::to_string(level)},
                               {"Remaining_Time", Tools::getTimeMarkBySeconds(remainingSeconds, "m")}});
}

void FlurryImp::logUpgradeObtainSucceed(uint32_t type, uint32_t level, uint32_t diamonds) {
    Tools::refreshLastTankEventTime();  // it is a tank event too, though it does not tell the time
    const uint32_t below = level > 0 ? level - 1 : 0;
    send("Upgrade_delivered", {{"Cash_spent", Tools::getUpgradeOriginalPrice(type, below)},
                               {"Speedup_conversion", diamonds > 0 ? "Speed-up" : "no speed-up"},
                               {"Upgrade_level", below},
                               {"Upgrade_ID", Tools::upgradeTypeToName(type)},
                               {"Tank_ID", Tools::currentTankName()}});
}

// --- Battles and progress ---

void FlurryImp::logBattleTotalCount(uint32_t count) {
    static constexpr uint32_t marks[] = {15,  20,  30,  40,  50,   100,  150,  200,  300,  400,  500,
                                         600, 700, 800, 900, 1000, 1500, 2000, 3000, 4000, 5000, 10000};
    if ((count >= 1 && count <= 10) || std::ranges::binary_search(marks, count))
        send(std::to_string(count) + "_matches_played");
}

void FlurryImp::logBattleGameDebrief(const XMO_GameResult_200& result) {
    sendRanked("Game_Debrief", {{"Battle_Type", result.battle_type},
                                {"Kills", result.killed},
                                {"Deaths", result.dead},
                                {"Hits_taken", result.be_hit_times},
                                mapOf(result)});
}

void FlurryImp::logBattlGameEarning(const XMO_GameResult_200& result) {
    sendRanked("Game_Earning", {{"Battle_Type", result.battle_type},
                                {"Score_Earned", result.exploit},
                                {"Gems_earned", result.money},
                                {"Cash_earned", result.fund},
                                {"XP_earned", result.EXP},
                                {"Energy_Loot", result.energy},
                                {"Gems_Loot", result.pick_money},
                                {"Cash_Loot", result.pick_fund},
                                mapOf(result)});
}

void FlurryImp::logRankUp(uint32_t rank, uint32_t secondsTaken) {
    send("Rank_" + std::to_string(rank),
         {{"Cash_balance", std::to_string(Tools::getFund())},
          {"Gem_balance", Tools::getDiamond()},
          {"Games", Tools::totalBattlesPlayed()},
          {"Event_duration", Tools::getTimeMarkBySeconds(secondsTaken, "d")}});
}

void FlurryImp::logQuitBattle() { sendRanked("Quit_Game"); }
void FlurryImp::logRevive(uint32_t diamonds) {
    sendRanked("Revive", {tankInUse(), played("h"), {"Gems_spent", diamonds}});
}
void FlurryImp::logNewbieGuide() { send("Newbie_Guide", {played("m")}); }
void FlurryImp::logDayChallenge() { sendRanked("Daily_Challenge"); }

void FlurryImp::logComboDaily(uint32_t day) {
    if (day == 1) return sendRanked("Combo_Daily_First");
    if (day >= 2 && day <= 6) return sendRanked("Combo_Daily_" + std::to_string(day - 1));
    sendRanked("Combo_Daily_n", {{"Combo_Days", day > 0 ? day - 1 : 0}});
}

// --- The rest ---

void FlurryImp::logFacebookLogin() { sendRanked("Facebook_Login"); }
void FlurryImp::logFacebookInvited(bool cancelled) { sendRanked(outcome("Facebook_Invite", cancelled)); }
void FlurryImp::logFacebookPost(bool cancelled) { sendRanked(outcome("Facebook_Post", cancelled)); }
void FlurryImp::logFacebookLikePage(bool cancelled) { sendRanked(outcome("Facebook_LikePage", cancelled)); }
void FlurryImp::logLegionCreated() { sendRanked("Legion_Created"); }
void FlurryImp::logLegionJoined() { sendRanked("Legion_Joined"); }

void FlurryImp::logRoleCreated() { send("Role Created"); }
void FlurryImp::logNameCreated() { send("Name Created"); }
void FlurryImp::logServerNotice() { send("Push_note_sent"); }
void FlurryImp::logAppRaise() { sendRanked("Goto_Rate"); }
void FlurryImp::logPushNoteAppStar() { send("Push_note_app_starts"); }

void FlurryImp::logSale(const SaleInfo& sale, uint32_t price) {
    const auto& offer = *sale.info;
    sendRanked("Personal_Sales_Promotion", {{"Type", offer.sales_type},
                                            {"Model", offer.sales_model_id},
                                            {"Discount", offer.discount},
                                            {"Gems_Price", price}});
}

void FlurryImp::logClickFacebookTournaments() { sendClick("UI_Click_FacebookTournaments"); }
void FlurryImp::logClickDailyChallenges() { sendClick("UI_Click_DailyChallenges"); }
void FlurryImp::logClickMainMenuTournaments() { sendClick("UI_Click_MainMenuTournaments"); }
void FlurryImp::logClickMainMenuStats() { sendClick("UI_Click_MainMenuStats"); }
void FlurryImp::logClickMainMenuShowroom() { sendClick("UI_Click_MainMenuShowroom"); }
void FlurryImp::logClickActivityClose(uint32_t imagesNotLoaded) {
    sendClick("UI_Click_Activity", {{"ImageAllShow", imagesNotLoaded == 0 ? "YES" : "NO"}});
}
