#pragma once
#include <deque>
#include <optional>
#include <string>

#include "runtime/system/PhoneExtensions.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class Request;
struct XMO_State_Data;

// The game service of a phone, on Android as well as on iOS. Without one every question has its neutral
// answer and nothing happens. Its state lasts for the whole run.
class GameCenterIOS : public OnDemand<GameCenterIOS>, public Tracked {
public:
    // The bundles that are told apart, in lower case.
    static constexpr std::string_view BUNDLE_IOS = "com.pennaril.brakmoor",
                                      BUNDLE_IOS_MAKER = "com.yarrowingames.brakmoor",
                                      BUNDLE_IOS_KOREA = "com.pennaril.brakmoortanks",
                                      BUNDLE_VIZ = "com.pennaril.brakmoor.android.zirerare",
                                      BUNDLE_ROW = "com.pennaril.brakmoor.android.rovuruva",
                                      BUNDLE_DEBUG = "air.com.yarrowingames.brakmoor";

    static void preCallNative();
    static void init();  // on Android, whose service may sign the player in by itself
    static bool isSupport();
    static std::string bundleID();
    static bool isBundle(std::string_view bundle);  // whatever the case of its letters

    static std::string buildModel();
    static std::string getVersionName();  // of the operating system
    static std::string IDFA();

    static bool isLogin();
    static std::string getLocalPlayerID();
    static std::string getLocalPlayerNickname();
    static void authenticateLocalPlayer();  // the signals tell how it ends
    static void afterGameHallLogin();  // on iOS the first one asks the player to sign in, once a day at most
    static void logOut();              // Android only
    Signal<const std::string&, const std::string&> signalLogined{"GameCenterIOS.signalLogined"};  // id, name
    Signal<> signalCancel{"GameCenterIOS.signalCancel"}, signalLogOut{"GameCenterIOS.signalLogOut"};
    Signal<> signalLoginChanged{"GameCenterIOS.signalLoginChanged"};  // for the settings and the main page

    static void refreshScores(uint32_t exploit = 0);  // fills the leaderboards from the player's statistics
    bool isScoresReported = false;                    // the result page does it once a run
    static void updateAchievements(uint32_t oldRank, uint32_t newRank);  // those for the ranks in between
    static void reportAchievement(const std::string& id, double percent);
    std::optional<std::vector<GameServices::Achievement>> gameCenterAchivevment;  // iOS, after a sign-in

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
    std::deque<LeaderboardScore> scoreSubmitQueue;  // the first is in flight
};
