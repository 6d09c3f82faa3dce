/*
 * Connects the game to the phone's game service for sign-in, achievements and leaderboards.
 * Requests go out through ask(), and results come back as status codes to onStatus(), so listen()
 * has to run before a request whose answer matters. A sign-in that the game has asked for ends in
 * onAuthenticated(), which stores the success, tells the listeners and has the ranks reported as
 * achievements. Scores begin in refreshScores(), which fetches the statistics; they then wait in
 * scoreSubmitQueue and go out one at a time, each answer starting the next.
 */
#include "platform/GameCenterIOS.h"

#include <cmath>

#include "data/GameQueries.h"
#include "data/Tables.h"
#include "data/rows/PlayerRows.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/Player.h"
#include "shell/QXUtility.h"
#include "shell/ServiceKeys.h"

namespace {

struct LeaderboardStatistics : ops::BackgroundOp<XMO_State_Get_Data, XMO_State_Data> {};

template <class Question>
auto ask(const Question& question) {
    return rt().extensions.ask<GameServices>(question);
}

// Two Android editions have leaderboard ids of their own; elsewhere the id is the board's name with a prefix.
std::string leaderboardId(const std::string& board) {
    if (Configuration::isAndroidDevice()) {
        if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ)) return ServiceKeys::get("viz." + board);
        if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW)) return ServiceKeys::get("row." + board);
    }
    // Android editions without ids of their own arrive here too. The result has the form prefix,
    // dot, board, with the board's name unchanged at the end.
    const bool korea = Configuration::isApplicationKoreaLaunch();
    const std::string prefix(korea ? GameCenterIOS::BUNDLE_IOS_KOREA : GameCenterIOS::BUNDLE_IOS);
    return ServiceKeys::get(korea ? "leaderboards.korea" : "leaderboards.default", prefix) + "." + board;
}

// Starts from rank 1, so each call covers all ranks up to the current one and makes up for those
// reached while the player was signed out. Without a loaded profile nothing is reported.
void reportRanks() {
    if (const auto* profile = GameQueries::current().xAttributeInfo())
        GameCenterIOS::updateAchievements(1, profile->rank_level);
}

}  // namespace

// Replaces a stored "NaN" by "0". A NaN would make the comparison of times in afterGameHallLogin()
// false, and the sign-in there would not be tried.
void GameCenterIOS::preCallNative() {
    if (LocalData::loadString(LocalData::LAST_GAMECENTER_CANCEL) == "NaN")
        LocalData::saveString(LocalData::LAST_GAMECENTER_CANCEL, "0");
}

void GameCenterIOS::init() {
    const bool signIn = Configuration::isAndroidDevice() &&
                        LocalData::loadString(LocalData::GOOGLE_PLAY_AUTO_LOGIN) == "true";
    // The handler has to be in place before the launch call, whose sign-in may answer through it.
    // _authenticating stays false, which is how onStatus() recognises this automatic sign-in.
    instance()->listen();
    ask([&](GameServices& services) { services.startAtLaunch(signIn); });
}

bool GameCenterIOS::isSupport() {
    return Configuration::isMobileDevice() && rt().extensions.has<GameServices>();
}
std::string GameCenterIOS::bundleID() { return isSupport() ? Configuration::bundleId() : ""; }
// Only the device's id is converted to lower case, so the argument must be in lower case already.
// Without support the id is empty and matches none of the bundles.
bool GameCenterIOS::isBundle(std::string_view bundle) { return lowerCase(bundleID()) == bundle; }
std::string GameCenterIOS::buildModel() { return ask(&GameServices::getBuildModel); }
std::string GameCenterIOS::IDFA() { return Configuration::isIOSDevice() ? ask(&GameServices::IDFA) : ""; }
std::string GameCenterIOS::getVersionName() {
    return ask([](GameServices& services) { return std::to_string(services.versionName()); });
}

void GameCenterIOS::showLeaderboard() { ask(&GameServices::showStandardLeaderboard); }
void GameCenterIOS::showStandardAchievements() { ask(&GameServices::showStandardAchievements); }
bool GameCenterIOS::getCanShowRate() { return ask(&GameServices::getCanShowRate); }
void GameCenterIOS::showRate() { ask(&GameServices::showRate); }
void GameCenterIOS::reportAchievement(const std::string& id, double percent) {
    ask([&](GameServices& services) { services.reportAchievemnt(id, percent); });
}

// Reports the achievements for the ranks above oldRank up to and including newRank.
void GameCenterIOS::updateAchievements(uint32_t oldRank, uint32_t newRank) {
    const auto& delivered = instance()->gameCenterAchivevment;
    // Android passes at once, iOS only when the list of delivered achievements has been loaded.
    // Other platforms stop here.
    if (!Configuration::isAndroidDevice() && !(Configuration::isIOSDevice() && delivered)) return;

    using Row = DB_ACHIEVEMENTS;
    const bool korea = Configuration::isApplicationKoreaLaunch();
    const bool ios = korea || isBundle(BUNDLE_IOS) || isBundle(BUNDLE_IOS_MAKER);
    // Each edition has its own column of achievement codes. The Korean launch is tested first,
    // because it takes priority over the bundle; an unknown bundle gives no column and reports
    // nothing.
    const auto column = korea                    ? &Row::achievements_code_ios_korea
                        : ios                    ? &Row::achievements_code_ios
                        : isBundle(BUNDLE_VIZ)   ? &Row::achievements_code_viz
                        : isBundle(BUNDLE_ROW)   ? &Row::achievements_code_row
                        : isBundle(BUNDLE_DEBUG) ? &Row::achievements_code_debug
                                                 : nullptr;
    if (!column) return;
    const auto achievements = table<DB_ACHIEVEMENTS>();
    // A rank beyond the rank table is cut to the table's size.
    const size_t ranks = std::min<size_t>(newRank, table<DB_ROLE_RANK_MAP>()->size());
    // Rank 1 has no achievement, and rank 2 belongs to id 0, hence rank - 2 below. Going from rank
    // 3 to 5 reports the ids 2 and 3; an oldRank of 0 is treated like 1. Ids without a row are
    // skipped.
    for (uint32_t rank = std::max(oldRank, 1u) + 1; rank <= ranks; ++rank) {
        const auto row = achievements->find(&Row::achievements_id, rank - 2);
        if (!row) continue;
        const std::string code((*row).*column);
        const auto isComplete = [&](const auto& known) {
            // The service's percentage is a floating-point number, so it is rounded before the
            // comparison: 99.7 counts as complete.
            return known.id == code && std::round(known.value) == 100;
        };
        if (ios && delivered && std::ranges::any_of(*delivered, isComplete)) continue;
        reportAchievement(code, ios ? 100 : 0);
    }
}

// Assigns the service's one status handler, so repeated calls replace it and don't pile up. The
// second text of a status is dropped.
void GameCenterIOS::listen() {
    const Callback<const std::string&> told(this, &GameCenterIOS::onStatus);
    ask([&](GameServices& services) {
        services.onStatus = [told](const std::string& code, const std::string&) { told(code); };
    });
}

void GameCenterIOS::onStatus(const std::string& code) {
    const bool succeeded = code == "ON_SIGN_IN_SUCCESS";
    if (succeeded || code == "ON_SIGN_IN_FAIL") {
        // Reading the flag also clears it, so one request accounts for one answer. A failed
        // automatic sign-in ends here and isn't stored as a cancellation.
        if (!std::exchange(_authenticating, false)) {
            // The game hasn't asked, so this is Android's automatic sign-in at launch. It may finish too late
            // for afterGameHallLogin() to tell the listeners.
            if (succeeded && Configuration::isAndroidDevice()) tellLogined();
            return;
        }
        if (succeeded) return onAuthenticated();
        // afterGameHallLogin() measures its waiting time from this moment.
        LocalData::saveString(LocalData::LAST_GAMECENTER_CANCEL, std::to_string(rt().clock.wallMs()));
        signalCancel.execute();
    } else if (code.starts_with("ON_SUBMIT_SCORE_") && !scoreSubmitQueue.empty()) {
        // Only one score is under way at a time, so the answer belongs to the front entry. It is
        // removed after a failure as well, so a refused score isn't sent again and the queue moves
        // on.
        scoreSubmitQueue.pop_front();
        submitNext();
    }
}

// --- Signing in ---

bool GameCenterIOS::isLogin() {
    const bool signedIn =
        ask([](GameServices& services) { return services.getActivePlayerName() && services.isLogin(); });
    // This query also has a side effect: finding the player signed in clears the stored time of
    // the last cancellation.
    if (signedIn) LocalData::saveString(LocalData::LAST_GAMECENTER_CANCEL, "0");
    return signedIn;
}

std::string GameCenterIOS::getLocalPlayerID() {
    return ask(&GameServices::getActivePlayerName).value_or(GameServices::Player{}).ID;
}

std::string GameCenterIOS::getLocalPlayerNickname() {
    return ask(&GameServices::getActivePlayerName).value_or(GameServices::Player{}).name;
}

void GameCenterIOS::authenticateLocalPlayer() {
    instance()->listen();
    // If signIn returns false, the flag stays clear and a later status is treated as one that the
    // game hasn't asked for.
    instance()->_authenticating = ask(&GameServices::signIn);
}

void GameCenterIOS::afterGameHallLogin() {
    // Only the first call on iOS may start a sign-in, and only if the last cancellation is long
    // enough ago. A stored "0" means no cancellation: the difference is then the whole clock time,
    // far above the limit.
    if (Configuration::isIOSDevice() && instance()->totalAuthCount++ == 0) {
        const double cancelled = toNumber(LocalData::loadString(LocalData::LAST_GAMECENTER_CANCEL));
        if (double(rt().clock.wallMs()) - cancelled > QXUtility::DAYS_TO_MILLISECONDS)
            authenticateLocalPlayer();
    }
    // Covers a player who is signed in already. The result of a sign-in started above arrives
    // later, through onStatus().
    if (isLogin()) instance()->tellLogined();
}

void GameCenterIOS::tellLogined() { signalLogined.execute(getLocalPlayerID(), getLocalPlayerNickname()); }

void GameCenterIOS::onAuthenticated() {
    LocalData::saveString(LocalData::LAST_GAMECENTER_CANCEL, "0");
    tellLogined();
    if (Configuration::isIOSDevice()) {
        using List = std::optional<std::vector<GameServices::Achievement>>;
        const Callback<const List&> loaded(this, [this](const List& list) {
            if (!list) return;
            // Has to be stored before reportRanks(), because updateAchievements() returns early on
            // iOS without it. A failed load leaves an earlier list in place.
            gameCenterAchivevment = list;
            reportRanks();  // iOS accepts achievements only after this list has been loaded
        });
        ask([&](GameServices& services) { services.loadAchievements(loaded); });
    } else {
        // Makes init() sign the player in at the next launch, until logOut() sets it to "false".
        LocalData::saveString(LocalData::GOOGLE_PLAY_AUTO_LOGIN, "true");
        LocalData::saveString(LocalData::GOOGLE_PLAY_NICKNAME, getLocalPlayerNickname());
    }
    signalLoginChanged.execute();
    // Android needs no list, so the ranks can be reported at once.
    if (Configuration::isAndroidDevice()) reportRanks();
}

void GameCenterIOS::logOut() {
    if (!Configuration::isAndroidDevice() || !isSupport()) return;
    ask(&GameServices::signOut);
    LocalData::saveString(LocalData::GOOGLE_PLAY_AUTO_LOGIN, "false");
    instance()->signalLogOut.execute();
    instance()->signalLoginChanged.execute();
}

// --- Leaderboards ---

void GameCenterIOS::refreshScores(uint32_t exploit) {
    GameCenterIOS* self = instance();
    // Kept for submitStatistics(), since the rank board shows this value and not one from the
    // server's answer.
    self->_rankValue = exploit;
    if (!ops::online()) return;
    // Drops a request that is still pending, so that its answer doesn't submit the scores a second
    // time.
    Request::cancel(self->_statistics);
    self->_statistics = GameDataManager::requestData<LeaderboardStatistics>(
        {.role_id = Player::current().roleId()}, {self, &GameCenterIOS::submitStatistics});
}

void GameCenterIOS::submitStatistics(const XMO_State_Data& statistics) {
    submitScore("leaderboard_rank_level", _rankValue);
    submitScore("leaderboard_total_kills", statistics.total_killed);
    submitScore("leaderboard_assist_kills", statistics.help_killed);
    submitScore("leaderboard_head_kills", statistics.one_shot_killed);
    // The tests avoid a division by zero for a player who hasn't fired. The factor 10 keeps one
    // decimal place in a whole number: 150 / 4 = 37.5 is sent as 375, while an integer division
    // would give 370.
    if (statistics.hit_percent > 0 && statistics.fire_count > 0)
        submitScore("leaderboard_accuracy_avg",
                    toU32(double(statistics.score_count) / statistics.fire_count * 10));
    submitScore("leaderboard_total_driven", statistics.run_distance);
    submitScore("leaderboard_corps_contribution", statistics.total_army_exploit);
}

void GameCenterIOS::submitScore(const std::string& board, uint32_t value) {
    if (value == 0) return;
    scoreSubmitQueue.push_back({leaderboardId(board), static_cast<int32_t>(value)});
    // With a size of 1 nothing else is under way, so this score starts now. Otherwise the answer
    // to an earlier one will start it.
    if (scoreSubmitQueue.size() == 1) submitNext();
}

// A submission that can't be started will never be answered, so it is dropped and doesn't block the others.
void GameCenterIOS::submitNext() {
    listen();
    const auto start = [this](GameServices& services) {
        // The entry stays at the front while it is under way; onStatus() removes it when the
        // answer comes.
        services.reportScore(scoreSubmitQueue.front().leaderboardName,
                             scoreSubmitQueue.front().leaderboardValue);
    };
    while (!scoreSubmitQueue.empty() && !ask(start)) scoreSubmitQueue.pop_front();
}
