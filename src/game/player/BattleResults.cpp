/*
 * Leads the player from the end of a battle back to the lobby and books the server's result.
 * gameResult() keeps the result of the current battle and hands others to MissedBattleResults. A
 * kept result is booked in two parts, first balances, level and rank, then the goods in the bonus
 * box. `gameResultShowed` and `needHandlerGameResultChest` record what is done, so that
 * applyWhole() adds only the rest. update() and applyOutstandingResult() use it to catch up on
 * what the result pages left open.
 */
#include "game/player/BattleResults.h"

#include "analytics/Trackers.h"
#include "data/BattleInfo.h"
#include "data/BattleKind.h"
#include "data/rows/BattleRows.h"
#include "data/rows/PlayerRows.h"
#include "game/legion/LegionMedalManager.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/MissedBattleResults.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/player/RunningBattle.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "net/SessionManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "platform/GameCenterIOS.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"
#include "world/MapInfoManager.h"

namespace {

void logResult(const XMO_GameResult_200& result) {
    Trackers::logGameOver(result);
    // The tutorial's progress, not a count of battles, tells which round has ended. Later battles
    // log neither of these milestones.
    if (!GameStepManager::isGiveTankComplete()) {
        Trackers::logFirstSession(FuseboxxMilestoneType::FIRST_ROUND_COMPLETE);
    } else if (!GameStepManager::isToThirdBattle()) {
        Trackers::logFirstSession(FuseboxxMilestoneType::SECOND_ROUND_ENDED);
    }
    if (!GameStepManager::isOutOfGamestep() && result.killed > 0)
        Trackers::logFirstSession(FuseboxxMilestoneType::FIRST_KILL);
}

void closeBattleConnection() {
    if (auto* sessions = SessionManager::instance()) sessions->gameplaySession.safeCloseConnection();
}

bool unlockedAt(uint32_t level) {
    // The attributes are tested before the level is read. Until they have arrived, a locked
    // feature stays locked.
    return !Configuration::USE_LOCK || (me().xAttributeInfo() && me().playerLevel() >= level);
}

bool needsDownload(const DB_MAP_INFO& map, uint32_t unlockLevel) {
    // Null if there is no record of the map's files. Such a map, like one that is not delivered in
    // packages, counts as needing no download.
    const MapInfo* files = MapInfoManager::instance()->getMapInfo(map.map_id);
    return SaleRules::onSale(map.sale_in) && files && files->inPackages && !files->isDownLoadComplete() &&
           me().playerLevel() >= unlockLevel;
}

}  // namespace

// --- Leaving the battle ---

BattleResults::BattleResults() {
    NotifyCenter& battle = *NotifyCenter::instance();
    battle.gameQuit.add(this, &BattleResults::onGameQuit);
    battle.gameOver.add(this, &BattleResults::onGameOver);
}

void BattleResults::finishGame() { RunningBattle::current().setFinishGame(); }

void BattleResults::onGameQuit() {
    sessions().gameplaySession.sendMessage(XMO_BC_Quit());
    finishGame();
}

void BattleResults::onGameOver() {
    closeBattleConnection();
    // With a loading view already on screen, the lobby can be entered directly. Otherwise
    // enterLobby() is passed on as the callback of the waiting view.
    if (views().haveLoadingView()) return enterLobby();
    signalPreloadLoading.execute();
    views().createWaitingResource({this, &BattleResults::enterLobby});
}

void BattleResults::enterLobby() {
    if (!ops::online()) return;  // a loading screen would hide the dialog about the lost connection
    StateController& states = *StateController::instance();
    uint32_t page = ExhibitionUI::ENTER_MAIN_UI;
    // The later test wins: during the tutorial's early battles the bottom page replaces a result
    // page chosen here.
    if (GameStepManager::isThirdBattleFinishComplete()) page = ExhibitionUI::ENTER_RESULT_UI;
    if (GameStepManager::isFirstBattleOver() || GameStepManager::isToThirdBattle())
        page = ExhibitionUI::ENTER_BOTTOM_UI;

    // The first battle follows directly after the sign-in, so the lobby is not on the state stack.
    const bool lobbyBelow = std::ranges::count(states.stateStack(), StateType::ExhibitionState) > 0;
    const LobbyEntry entry{.page = page};
    // Going back returns to the lobby that is already on the stack; a second one on top of it
    // would be wrong, so the state is replaced only if there is none.
    lobbyBelow ? states.back(entry) : states.replaceMainState(StateType::ExhibitionState, entry);
}

void BattleResults::joinBattle() {
    // The tutorial uses the second row, index 1, so the table needs at least two.
    if (GameTables::MAP_INFO().size() < 2)
        throw Error("[BattleResults] the table map_info has no map for the tutorial's battles");
    battles().joinBattle(num(BATTLE_TYPE::ROOKIE_TYPE), GameTables::MAP_INFO()[1]->map_id, 0);
}

// --- The result ---

void BattleResults::gameResult(const Ref<XMO_GameResult_200>& result) {
    const uint32_t id = result->role_battle_id;
    // The exchange stores the id and returns the previous one: if 7 arrives twice, the second call
    // gets 7 back and stops. An id of 0 is never taken for a repetition.
    if (id && std::exchange(_resultOf, id) == id) return;  // the server sends each result twice
    me().syncAttributeInfo(result->total_battle_count, result->total_win_count);
    logResult(*result);
    if (result->role_battle_id == battleID) {
        // The result and both flags must be in place before applyWhole() runs, because it reads
        // the flags to decide what to book.
        const auto info = gameResultInfo = make<GameResultInfo>(GameResultInfo{result});
        gameResultShowed = false;
        needHandlerGameResultChest = true;
        // The flag means that the result was asked for before it arrived. It is then booked at
        // once, with sound but without showing the goods, and the flag is cleared.
        if (std::exchange(needHandlerGameResult, false)) applyWhole(*info, false, true);
    } else {
        MissedBattleResults::instance()->add(result);
    }
    if (result->rank_level_new > result->rank_level_old)
        GameCenterIOS::updateAchievements(1, result->rank_level_new);
}

// Sets the balances to the server's totals and does not add to them. With 500 diamonds of which 50
// are for the level-up, 450 are set here; the min keeps the difference from going below 0 if the
// bonus is larger than the total.
void BattleResults::handlerGameResult(const GameResultInfo& info, bool playSound) {
    PlayerProfile& player = me();
    const XMO_GameResult_200& result = *info.gameResultPackage;
    const uint32_t serial = result.role_message_id;
    // Leaves out the diamonds for a level-up, which are added later with its other rewards.
    player.setDiamond(result.current_money - std::min(result.level_up_money, result.current_money), serial,
                      playSound);
    player.setEnergy(result.current_energy, serial, playSound);
    player.setFund(result.current_fund, serial, playSound);
    player.setVoucher(result.current_voucher, serial);
    player.setCollection(result.battle_collection, serial);
    player.setRoleNumberByRewardType(num(REWARD_TYPE::ITEM), result.domination_item_id,
                                     result.domination_item_cur_num, serial);

    if (BattleKind::of(result.battle_type).isEveryday)
        LegionMedalManager::instance()->setLegionMedalDayCount(2, result.medal_day_count);
}

void BattleResults::handlerGameResulRankAndExp(const GameResultInfo& info) {
    PlayerProfile& player = me();
    const XMO_GameResult_200& result = *info.gameResultPackage;
    // Must run before setExp() and setScore(), since the player's old level and rank are compared
    // with the new ones. A map that requires level 5 is noted when the player goes from 4 to 5,
    // provided that the rank suffices, too.
    for (const auto& map : GameTables::MAP_INFO()) {
        const auto openAt = [&](uint32_t level, uint32_t rank) {
            return level >= map->level_required && rank >= map->rank_required;
        };
        if (!openAt(player.playerLevel(), player.rankLevel()) &&
            openAt(result.role_level_new, result.rank_level_new))
            new_battles.push_back(map->map_id);
    }
    rewards().setRankExpLevelUp(result.level_up_bonus_list, result.role_message_id);
    player.setExp(result.current_exp, result.role_level_new, result.role_message_id);
    player.setScore(result.current_exploit, result.rank_level_new, result.role_message_id);
}

void BattleResults::handlerGameResultChest(const XMO_GameResult_200& result, bool needShow,
                                           Callback<> callback) {
    // Cleared before any goods are handed out, so that neither the callback nor update() starts
    // the same booking again.
    needHandlerGameResultChest = false;
    const auto goods = result.resources_change_list;  // copied, since the callback may destroy the result
    const uint32_t serial = result.role_message_id;
    // The caller relies on the callback to go on, so it runs even if the box is empty.
    if (goods.empty()) return callback();
    // Only the last good carries the callback, which therefore is passed on once. The comparison
    // is by address, so an equal good earlier in the list is not mistaken for the last.
    for (const auto& good : goods)
        rewards().setbonus(*good, serial, needShow, &good == &goods.back() ? callback : Callback<>());
}

// Applies what the result page has not applied. When the page opens, it applies money, fuel, level and rank.
void BattleResults::applyWhole(const GameResultInfo& info, bool needShow, bool playSound) {
    // A reference of its own keeps the result alive while the handlers run.
    const auto result = info.gameResultPackage;
    if (!std::exchange(gameResultShowed, true)) {
        handlerGameResult(info, playSound);
        handlerGameResulRankAndExp(info);
    }
    // Tested separately, because the box may still be unopened when the balances have long been
    // booked.
    if (needHandlerGameResultChest) handlerGameResultChest(*result, needShow);
}

// Applies the rewards in the bonus box if the player can't open it any more: he has left the result pages,
// or they never opened because the battle failed to load.
void BattleResults::update() {
    const auto* lobby = ExhibitionUI::instance();
    // The box is left alone during the tutorial and outside the lobby state.
    if (!needHandlerGameResultChest || !gameResultInfo || !lobby || !GameStepManager::isOutOfGamestep() ||
        StateController::instance()->currentType() != StateType::ExhibitionState)
        return;
    for (const std::string_view page :
         {ExhibitionUI::GAMERESULTFRAME_UI_STR, ExhibitionUI::GAME_RESULT_TAB_STR}) {
        // A result page in the back list counts as open, since the player can still return to it
        // and open the box himself.
        if (lobby->has(page) || std::ranges::count(lobby->backList(), page, &BackInfo::uiName)) return;
    }
    applyWhole(*gameResultInfo, true);
}

void BattleResults::applyOutstandingResult() {
    // Taken out before the tests, so the stored result is gone afterwards even if it could not be
    // booked. A second call then finds nothing.
    const auto info = std::exchange(gameResultInfo, nullptr);
    if (info && me().xAttributeInfo() && GameStepManager::isOutOfGamestep()) applyWhole(*info, false);
    needHandlerGameResult = false;
}

// --- Unlocked features and maps ---

bool BattleResults::isScopeUnlock() const {
    return unlockedAt(Configuration::serverSetting.unlock_scope_exp_level);
}
bool BattleResults::isN2oUnlock() const {
    return unlockedAt(Configuration::serverSetting.unlock_N2O_exp_level);
}

std::vector<std::string> BattleResults::getNeedDownLoadMap() const {
    std::vector<std::string> names;
    if (me().playerLevel() < Configuration::ENALBE_DOWNLOAD_LEVEL) return names;
    for (const auto& map : GameTables::MAP_INFO()) {
        // Here the map's own level decides; for activities below it is the level needed to join,
        // so a map can be listed through an activity although its own level is not reached.
        if (needsDownload(*map, map->level_required)) names.emplace_back(map->name);
    }
    for (const auto& slot : BattleActivityManager::instance()->battleActivitys()) {
        const auto map = GameTables::MAP_INFO().find(&DB_MAP_INFO::map_id, slot->map_id());
        // The map may be missing from the table, or its name may already be listed by the first
        // loop or another activity; each name is added once here.
        if (map && slot->date->battle_type != BATTLE_TYPE::TANK_SEASON &&
            needsDownload(*map, slot->date->min_join_level) && std::ranges::count(names, map->name) == 0)
            names.emplace_back(map->name);
    }
    return names;
}
