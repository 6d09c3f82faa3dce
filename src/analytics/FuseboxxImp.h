#pragma once
#include "analytics/AnalyticsTools.h"
#include "analytics/Tracker.h"

class Json;
struct PurchaseAnalytics;

// What a newcomer reaches in the first session.
struct FuseboxxMilestoneType {
    static constexpr const char *NAME_CREATE = "Name Create", *SESSION_START = "Session Start",
                                *PRIVACY_POLICY = "Privacy Policy",
                                *FIRST_ROUND_COMPLETE = "First Round Complete",
                                *SECOND_ROUND_ENDED = "Second Round Ended", *FIRST_KILL = "First Kill",
                                *ZADOD_PURCHASED = "Zadod Purchased",
                                *FIRST_ROUND_START = "First Round Start",
                                *SECOND_ROUND_START = "Second Round Start";
};

// The tracker of what players buy. An event fetches by itself whatever AnalyticsTools knows: level, totals,
// the tank in use, the best tank, whether the player has paid before. Callers pass only the rest.
class FuseboxxImp : public Tracker<FuseboxxImp, PurchaseAnalytics> {
public:
    static void init();

    static void logFirstSession(const std::string& milestone);
    static void logBattleMilestone(const std::string& milestone) { logFirstSession(milestone); }
    static void logRoleCreated();
    static void logNameCreated() { logFirstSession(FuseboxxMilestoneType::NAME_CREATE); }

    static void logBattleStart();
    static void logPVPBattleFinish(const XMO_GameResult_200& result);
    static void logGameOver(const XMO_GameResult_200& result);
    static void logRevive(uint32_t diamonds);
    static void logPlayerLevelUp(const XMO_Level_Up_Bonus_200& bonus);
    static void logNewPlayerLevelRankUp(const XMO_Level_Up_Bonus_200& bonus);

    static void logEventRefill(uint32_t diamonds);
    static void logComboDaily(uint32_t day);
    static void logCollectDailyAward();
    static void logPatternBuySucceed(std::string_view modelName, uint32_t diamonds);
    static void logDeaclBuySucceed(std::string_view modelName, uint32_t diamonds);
    static void logBuyTankDiamond(uint32_t model_id, uint32_t diamonds);
    static void logBuyTankFund(uint32_t model_id, uint32_t fund);
    static void logUpgradeFund(uint32_t fund);
    static void logUpgrade(uint32_t type, uint32_t level, uint32_t fund);
    static void logUpgradeDeliverDiamond(uint32_t diamonds);
    static void logUpgradeDeliver(uint32_t type, uint32_t level, uint32_t diamonds, double remainingSeconds);
    static void logTechnologyUnlock(uint32_t parts, std::string_view name, uint32_t level);
    static void logTechnologyUpgrade(uint32_t parts, std::string_view name, uint32_t level);
    static void logTechnologyDeliver(uint32_t diamonds, std::string_view name, uint32_t level,
                                     double remainingSeconds);
    static void logBuyTechPart(uint32_t diamonds);

    // Registers a payment, which the service checks.
    static void logInAppPurchase(const std::string& price, const std::string& currency,
                                 const std::string& product_id, const std::string& receipt,
                                 const std::string& transaction_id);
    static void logIapAny(std::string_view pack);
    static void logIapBundleName(std::string_view pack);
    static void logFirstTimeIAP(std::string_view pack);

    static void logConnectToFacebook();
    static void logNewConnectToFacebook(bool linked);
    static void logRatingsPrompt(bool answer);

    static void logEvent(const std::string& name, const Json& parameters,
                         const Json& variables);  // objects, or null
};
