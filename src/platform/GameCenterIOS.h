#pragma once
#include <deque>
#include <optional>
#include <string>

#include "runtime/system/PhoneExtensions.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class Request;
struct XMO_State_Data;

// The phone's game service, on Android as well as iOS. If there is none, queries return neutral values
// and commands do nothing. The object lives until the program ends.
class GameCenterIOS : public OnDemand<GameCenterIOS>, public Tracked {
public:
    // Bundle ids (in lower case) that the code treats specially.
    static constexpr std::string_view BUNDLE_IOS = "com.pennaril.brakmoor",
                                      BUNDLE_IOS_MAKER = "com.yarrowingames.brakmoor",
                                      BUNDLE_IOS_KOREA = "com.pennaril.brakmoortanks",
                                      BUNDLE_VIZ = "com.pennaril.brakmoor.android.zirerare",
                                      BUNDLE_ROW = "com.pennaril.brakmoor.android.rovuruva",
                                      BUNDLE_DEBUG = "air.com.yarrowingames.brakmoor";

    static void preCallNative();
    static void init();  // only for Android: may sign the player in at the program's start
    static bool isSupport();
    static std::string bundleID();
    static bool isBundle(std::string_view bundle);  // ignores upper and lower case

    static std::string buildModel();
    static std::string getVersionName();  // version of the operating system
    static std::string IDFA();

    static bool isLogin();
    static std::string getLocalPlayerID();
    static std::string getLocalPlayerNickname();
    static void authenticateLocalPlayer();  // the signals report the result
    // On iOS, the first call asks the player to sign in, unless this was cancelled within the last day.
    static void afterGameHallLogin();
    static void logOut();  // Android only
    // The parameters are the player's id and name.
    Signal<const std::string&, const std::string&> signalLogined{"GameCenterIOS.signalLogined"};
    Signal<> signalCancel{"GameCenterIOS.signalCancel"}, signalLogOut{"GameCenterIOS.signalLogOut"};
    // Sent when the player has signed in or out.
    Signal<> signalLoginChanged{"GameCenterIOS.signalLoginChanged"};

    static void refreshScores(uint32_t exploit = 0);  // submits the player's statistics to the leaderboards
    bool isScoresReported = false;  // true after the first battle; later ones don't refresh the scores
    // Reports the achievements of the ranks after `oldRank` up to `newRank`.
    static void updateAchievements(uint32_t oldRank, uint32_t newRank);
    static void reportAchievement(const std::string& id, double percent);
    // The player's achievements, loaded after each sign-in. Only on iOS.
    std::optional<std::vector<GameServices::Achievement>> gameCenterAchivevment;

    static void showLeaderboard();
    static void showStandardAchievements();
    static bool getCanShowRate();
    static void showRate();

private:
    struct LeaderboardScore {
        std::string leaderboardName;
        int32_t leaderboardValue;
    };

    void listen();
    void onStatus(const std::string& code);
    void onAuthenticated();
    void tellLogined();
    void submitStatistics(const XMO_State_Data& statistics);
    void submitScore(const std::string& board, uint32_t value);
    void submitNext();

    uint32_t totalAuthCount = 0;
    bool _authenticating = false;
    uint32_t _rankValue = 0;
    std::weak_ptr<Request> _statistics;
    std::deque<LeaderboardScore> scoreSubmitQueue;  // the first one is being submitted
};
