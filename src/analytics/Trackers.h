/*
 * Declares the labels and calls through which the program reports purchases, battles, account
 * changes and clicks to external trackers. The event types hold fixed labels, and some are built
 * from an item's name by a helper. A caller passes such a label to functions like
 * logDiamondEarned() or logFirstSession(), and game data as server replies or plain values. All
 * functions are static and the structs hold no data per object, so callers need no instance.
 */
#pragma once
#include <cstdint>
#include <string>

// These types are used here only by reference or pointer, so naming them is enough and their
// headers needn't be included. A caller that builds or reads one must include its definition.
class PatternDecalBaseInfo;
struct DB_MERCHANDISE_INFO;
struct SaleInfo;
struct XMO_Energy_Buy_Succeed;
struct XMO_GameResult_200;
struct XMO_Level_Up_Bonus_200;
struct XMO_MonthSignIn_Succeed_200;
struct XMO_Tank_Buy_Succeed;
struct XMO_Upgrade_Buy_Succeed;

// How the player got diamonds, or what they were spent on.
struct DiamondEventType {
    // These are plain character pointers: comparing two of them with == compares addresses, not
    // text. Each name needs its own asterisk, since in such a list the asterisk belongs to the
    // single name and not to the type.
    static constexpr const char *FUEL_REFILL = "Fuel refill", *FACEBOOK_LOGIN = "Facebook login",
                                *FACEBOOK_LIKE = "Facebook like", *DAILY_BONUS = "Daily bonus",
                                *GOTO_RATE_APP_STARTS = "Goto rate app starts", *DELIVER_NOW = "Deliver now",
                                *GAME_LOOT = "Game loot", *RANK_UP = "Rank up", *LEVEL_UP = "Level up",
                                *REVIVE = "Revive";
    // Only the tank label has an underscore: for the name "A1" the three helpers give "Tank_A1",
    // "PatternA1" and "DecalA1". An empty name leaves just the prefix.
    static std::string getTankType(std::string_view name) { return "Tank_" + std::string(name); }
    static std::string getPatternType(std::string_view name) { return "Pattern" + std::string(name); }
    static std::string getDecalType(std::string_view name) { return "Decal" + std::string(name); }
};

struct FundEventType {
    static constexpr const char *DAILY_BONUS = "Daily bonus", *GAME_LOOT = "Game loot",
                                *END_OF_GAME_REWARD = "End of game reward";
};

// What new players achieve in their first session.
struct FuseboxxMilestoneType {
    static constexpr const char *NAME_CREATE = "Name Create", *SESSION_START = "Session Start",
                                *PRIVACY_POLICY = "Privacy Policy",
                                *FIRST_ROUND_COMPLETE = "First Round Complete",
                                *SECOND_ROUND_ENDED = "Second Round Ended", *FIRST_KILL = "First Kill",
                                *ZADOD_PURCHASED = "Zadod Purchased",
                                *FIRST_ROUND_START = "First Round Start",
                                *SECOND_ROUND_START = "Second Round Start";
};

// One function per occasion, which sends the right events to each external tracker.
struct Trackers {
    // --- Purchases in the game; `sale` is the current sale of the bought item, or null ---
    static void logTankBuySucceed(const XMO_Tank_Buy_Succeed& reply, const SaleInfo* sale);
    static void logPatternDecalBuySucceed(const PatternDecalBaseInfo& look, uint32_t diamonds,
                                          const SaleInfo* sale);  // call before the player gets the look
    static void logUpgradeSucceed(const XMO_Upgrade_Buy_Succeed& reply, uint32_t secondsLeft);
    // Unlock and upgrade take the same parameters, so the compiler won't notice if one is called
    // in place of the other.
    static void logTechnologyUnlock(uint32_t parts, std::string_view name, uint32_t level);
    static void logTechnologyUpgrade(uint32_t parts, std::string_view name, uint32_t level);
    // Here the first number is diamonds, where the two functions above take parts. `level` and
    // `secondsLeft` have the same type, so a call that swaps them still compiles.
    static void logTechnologyDeliver(uint32_t diamonds, std::string_view name, uint32_t level,
                                     uint32_t secondsLeft);
    static void logBuyTechPart(uint32_t diamonds);
    static void logEnergyFull(const XMO_Energy_Buy_Succeed& refill);
    static void logRevive(uint32_t diamonds);

    // --- Payments ---
    static void logInAppPurchase(const std::string& price, const std::string& currency,
                                 const std::string& product_id, const std::string& transaction_id,
                                 const std::string& receipt);
    static void logIapComplete(const DB_MERCHANDISE_INFO& merchandise, uint32_t number);

    // --- Battles and progress ---
    static void logBattleStart();
    static void logGameOver(const XMO_GameResult_200& result);
    static void logQuitBattle();
    static void logNewPlayerLevelRankUp(const XMO_Level_Up_Bonus_200& bonus);
    // Takes a character pointer, so a std::string can't be passed directly, as it can to
    // logDiamondEarned().
    static void logFirstSession(const char* milestone);  // a value of FuseboxxMilestoneType
    static void logGameStepFinish();
    static void logDayChallenge();  // sent once per local day
    static void logComboDaily(const XMO_MonthSignIn_Succeed_200& reply);
    static void logDiamondEarned(uint32_t amount, const std::string& item);  // a value of DiamondEventType

    // --- The account, notices and sales ---
    static void logRoleCreated();
    static void logNameCreated();
    static void logLegionCreated();
    static void logLegionJoined();
    static void logServerNotice();
    static void logAppRaise(uint32_t diamonds);
    static void logRatingsPrompt(bool answer);
    static void logSale(const SaleInfo& sale, uint32_t price);

    // --- The social network ---
    static void logFacebookLogin();
    static void logConnectToFacebook();
    static void logNewConnectToFacebook(bool linked);
    // Without an argument the call reports an invitation that wasn't cancelled; the other case
    // must be passed explicitly.
    static void logFacebookInvited(bool cancelled = false);
    static void logFacebookPost(bool cancelled = false);
    static void logFacebookLikePage();

    // --- Clicks ---
    static void logClickFacebookTournaments();
    static void logClickDailyChallenges();
    static void logClickMainMenuTournaments();
    static void logClickMainMenuStats();
    static void logClickMainMenuShowroom();
    static void logClickActivityClose(uint32_t imagesNotLoaded);
};
