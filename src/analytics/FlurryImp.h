#pragma once
#include "analytics/AnalyticsTools.h"
#include "analytics/Tracker.h"

class Json;
class PatternDecalBaseInfo;
struct DB_MERCHANDISE_INFO;
struct EventAnalytics;
struct SaleInfo;

// The tracker of what players do. An event fetches by itself whatever AnalyticsTools knows: the rank, the
// role id, the tank in use, the time played and the time since the last tank event. Callers pass only the
// rest.
class FlurryImp : public Tracker<FlurryImp, EventAnalytics> {
public:
    static void init();

    static void onLoadingStart();
    static void onLoadingComplete();

    // Currencies. `item` is a label of DiamondEventType or FundEventType.
    static void logDiamondEarned(uint32_t amount, const std::string& item);
    static void logDiamondSpent(uint32_t amount, const std::string& item);
    static void logFundEarned(uint32_t amount, const std::string& item);
    static void logFundSpentByUpgrade(uint32_t fund, uint32_t type, uint32_t level);
    static void logEnergyFull(uint32_t diamonds, uint32_t energyBefore);
    static void logDiamondPurchased(uint32_t number);
    static void logFundPurchased(uint32_t number);

    // Payments
    static void logInAppPurchase(const std::string& price, const std::string& currency,
                                 const std::string& product_id, const std::string& transaction_id,
                                 const std::string& receipt);
    static void logIapComplete();
    static void logIapDiamondFundSucceed(const DB_MERCHANDISE_INFO& merchandise);
    static void logIapVipPackageSucceed(const DB_MERCHANDISE_INFO& merchandise);

    // Tanks, looks and upgrades. The events of a look come before the purchase is applied to it.
    static void logTankBuySucceed(uint32_t model_id, uint32_t diamonds, uint32_t fund);
    static void logTankPurchase(uint32_t model_id, uint32_t diamonds, uint32_t fund);
    static void logTankBuySucceedBySale(const SaleInfo& sale, uint32_t model_id, uint32_t diamonds,
                                        uint32_t fund);
    static void logPatternDecalBuySucceed(const PatternDecalBaseInfo& look, uint32_t diamonds);
    static void logPatternDeaclBuySucceedByFirst(const PatternDecalBaseInfo& look, uint32_t diamonds);
    static void logPatternBuySucceedByRenewal(const PatternDecalBaseInfo& look, uint32_t diamonds);
    static void logPatternDeaclBuySucceedBySale(const PatternDecalBaseInfo& look, uint32_t diamonds,
                                                const SaleInfo& sale);
    static void logUpgradeSucceed(uint32_t type, uint32_t level, uint32_t fund, uint32_t diamonds);
    static void logUpgradeDeliverSucceed(uint32_t type, uint32_t level, double remainingSeconds,
                                         uint32_t diamonds);
    static void logUpgradeObtainSucceed(uint32_t type, uint32_t level, uint32_t diamonds);

    // Battles and progress
    static void logBattleTotalCount(uint32_t count);
    static void logBattleGameDebrief(const XMO_GameResult_200& result);
    static void logBattlGameEarning(const XMO_GameResult_200& result);
    static void logRankUp(uint32_t rank, uint32_t secondsTaken);
    static void logQuitBattle();
    static void logRevive(uint32_t diamonds);
    static void logNewbieGuide();
    static void logDayChallenge();
    static void logComboDaily(uint32_t day);

    // The social network and the legion
    static void logFacebookLogin();
    static void logFacebookInvited(bool cancelled = false);
    static void logFacebookPost(bool cancelled = false);
    static void logFacebookLikePage(bool cancelled = false);
    static void logLegionCreated();
    static void logLegionJoined();

    // The account, notices and sales
    static void logRoleCreated();
    static void logNameCreated();
    static void logServerNotice();
    static void logAppRaise();
    static void logPushNoteAppStar();
    static void logSale(const SaleInfo& sale, uint32_t price);

    // Clicks
    static void logClickFacebookTournaments();
    static void logClickDailyChallenges();
    static void logClickMainMenuTournaments();
    static void logClickMainMenuStats();
    static void logClickMainMenuShowroom();
    static void logClickActivityClose(uint32_t imagesNotLoaded);

    static void submitLog(const std::string& name, const Json& parameters);  // an object, or null

private:
    std::optional<int64_t> secLoadingStartTime;  // ms
};
