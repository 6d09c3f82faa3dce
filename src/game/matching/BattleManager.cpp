/*
 * Carries the player from a join request to the loading of the battle, and later judges its
 * result. The reply to joinBattle() either names a battle server, which leads straight to
 * enterBattle(), or puts the player in the queue. The queue ends when a handler receives a found
 * battle, when the player leaves through leavelBattle(), or when update() sees that the event is
 * over. enterBattle() opens the waiting view and charges the fuel, and onLoadingUILoaded() then
 * switches to the gameplay state. onMatching tells all these paths whether the player is queued,
 * and enteringBattleId whether a battle has already been announced.
 */
#include "game/matching/BattleManager.h"

#include "analytics/Trackers.h"
#include "data/BattleKind.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleEntryCheck.h"
#include "game/matching/PlayableMaps.h"
#include "game/matching/TeamManager.h"
#include "game/player/BattleResults.h"
#include "game/player/Fuel.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace ops {

// Succeeds with the address of the battle server, or with a place in the queue.
struct JoinBattlefield : Op<XMO_Join_Battlefield, XMO_Interface, XMO_Join_Battlefield_Result> {
    // Two classes of message can answer this request, so the class decides first. A result with
    // error code 0 means a place in the queue; any other class is no answer to this request.
    Verdict judge(const XMO_Interface& message, std::string& key) const override {
        if (dynamic_cast<const XMO_Battlefield_BattleServerInfo*>(&message)) return Verdict::SUCCEEDED;
        const auto* result = dynamic_cast<const XMO_Join_Battlefield_Result*>(&message);
        if (!result) return Verdict::NOT_MINE;
        key = result->err_info;
        return result->err_code ? Verdict::REFUSED : Verdict::SUCCEEDED;
    }
    bool hidesRefusal(const std::string&) const override { return true; }
};
struct LeaveBattlefield : CodedOp<XMO_Leave_Battlefield, XMO_Leave_Battlefield_Result> {
    // leavelBattle() handles the refusal itself, because it treats one of the keys as success.
    bool hidesRefusal(const std::string&) const override { return true; }
};

}  // namespace ops

namespace {

// Tells the player why he can't join a battle. In the tutorial, the current step continues after the dialog.
void showJoinRefusal(const std::string& key) {
    if (GameStepManager::isOutOfGamestep()) return GameDataManager::errorHandling(key);
    const auto adviser = std::ranges::find(views().dialogViews(), "avatar", &UIView::name);
    // Passes a new Ref, not the list's own element, which may disappear while the dialog is being
    // removed.
    if (adviser != views().dialogViews().end()) views().destoryThisDialog(Ref<UIView>(*adviser));
    if (!key.empty()) alert(key, {GameStepManager::instance(), &GameStepManager::resume});
}

}  // namespace

// Returns true while a battle is loading or running. The game server may then announce that battle again.
static bool isInBattle() {
    const StateType state = StateController::instance()->currentType();
    return state == StateType::GameplayLoaderState || state == StateType::GameplayState;
}

bool BattleManager::checkInTeamAndOnMatch(Callback<> callback) {
    // The team comes first: a player who is both in a team and in the queue is asked only about
    // the team.
    if (teams().team) {
        teams().showQuitTeamDialog(std::move(callback));
        return true;
    }
    if (onMatching) showStopMatchDialog(std::move(callback));
    // The dialog has only been opened here, so a queued player is still in the queue and the
    // caller must stop. `callback` brings him back once he has left.
    return onMatching;
}

// --- Joining ---

void BattleManager::joinBattle(uint32_t battle_type, uint32_t map_id, uint32_t activity_id,
                               Callback<> callbackSucceed, Callback<> callbackFailed) {
    // Both handlers capture by value, as the reply comes after this method has returned. The state
    // is updated before callbackSucceed() runs, so the caller's code already sees the queue or the
    // battle.
    const auto joined = [=, this](const XMO_Interface& reply) {
        onJoinBattleSucceed(map_id, battle_type, activity_id, reply);
        callbackSucceed();
    };
    const auto refused = [=](const std::string& key) {
        showJoinRefusal(key);
        callbackFailed();
    };
    GameDataManager::requestData<ops::JoinBattlefield>({.battle_type = battle_type,
                                                        .map_id = map_id,
                                                        .activity_id = activity_id,
                                                        .map_ids = PlayableMaps::getCanPlayBattleMaps()},
                                                       {this, joined}, {this, refused});
}

bool BattleManager::isJoining() { return ops::pending<ops::JoinBattlefield>(); }

void BattleManager::onJoinBattleSucceed(uint32_t mapID, uint32_t battleType, uint32_t activityID,
                                        const XMO_Interface& reply) {
    if (const auto* queued = dynamic_cast<const XMO_Join_Battlefield_Result*>(&reply)) {
        setMatching(true, activityID);
        ref_match_time = queued->ref_match_time;
        return Trackers::logBattleStart();
    }
    // The cast is valid because JoinBattlefield::judge() accepts only two classes, and the other
    // one has been handled above.
    const BattleServerInfo battle(static_cast<const XMO_Battlefield_BattleServerInfo&>(reply), battleType);
    battleServerInfo = battle;
    enterBattle(mapID, battleType, activityID, battle);
    Trackers::logBattleStart();
    if (!GameStepManager::isFirstBattleComplete())
        Trackers::logFirstSession(FuseboxxMilestoneType::FIRST_ROUND_START);
    if (GameStepManager::isSecondBattle())
        Trackers::logFirstSession(FuseboxxMilestoneType::SECOND_ROUND_START);
}

void BattleManager::handlerXMOSingleBattleServerInfo(const XMO_Single_Battle_Server_Info& push) {
    enterBattle(push.map_id, push.battle_type, push.activity_id, BattleServerInfo(push));
    // Clearing the flag makes update() and leavelBattle() return at once, so no request to leave
    // is sent for a queue that has done its work.
    onMatching = false;
}

void BattleManager::handlerXMOTeamBattleServerInfo(const XMO_Team_Base_Battle_Server_Info& push) {
    using enum BATTLE_TYPE;
    const uint32_t type = push.battle_type;
    const bool onTeamsMap =
        type == TEAM_MULTI_PLAY_TYPE || type == LEGION_VS_LEGION_TYPE || type == DOMINATION;
    const auto team = teams().team;
    // For these types the map is read from the team, so without one the battle can't be entered.
    // Other types with teams go on with map 0, and types without teams are not entered from here.
    if (onTeamsMap && !team) {
        logLine("[BattleManager] ignored a battle for the player's team: the player is in no team");
    } else if (BattleKind::of(type).teams) {
        battleServerInfo = BattleServerInfo(push);
        enterBattle(onTeamsMap ? team->map_id : 0, type, push.activity_id, BattleServerInfo(push));
    }
    // This applies in every case above, even if the battle was ignored: the wait in the queue is
    // over.
    onMatching = false;
}

void BattleManager::setLegionArenaFightInfo(const Ref<XMO_Legion_Arena_Fight_Info>& push) {
    legionArenaFightInfo = push;
    needShowFightInfo = true;
}

// --- Entering ---

void BattleManager::enterBattle(uint32_t mapID, uint32_t battleType, uint32_t activityID,
                                const BattleServerInfo& battle) {
    if (isInBattle()) return;
    // The game server may announce a battle twice, which would cost the fuel twice.
    const uint32_t id = battle.role_battle_id;
    // The first announcement of battle 77 finds 0, stores 77 and goes on; the second finds 77 and
    // stops. An id of 0 is neither stored nor compared, so such battles are not filtered.
    if (id && std::exchange(enteringBattleId, id) == id) return;
    views().playSound("enter_battle");
    battleResults().battleID = battle.role_battle_id;
    if (const auto* lobby = ExhibitionUI::instance(); lobby && lobby->has(ExhibitionUI::BATTLE_UI_STR))
        std::erase(battleResults().new_battles, mapID);
    battleResults().signalPreloadLoading.execute();
    // The waiting view must exist before release() is called, which may happen later in this
    // method. release() looks for the view again, since it may be gone after the delay.
    views().createWaiting({this, [battle] { onLoadingUILoaded(battle); }});

    const auto release = [] {
        if (views().haveWaitingView()) views().setWaitingPrepared();
    };
    // Battles in the tutorial are free. Without a cost there is nothing to show, so the loading
    // goes on at once instead of after FuelShowMs.
    const uint32_t cost = GameStepManager::isOutOfGamestep() ? chargeFuel(battleType, activityID) : 0;
    if (!cost) return release();
    me().setEnergy();
    signalFuelSpent.execute(cost);
    rt().loop.after(FuelShowMs, Callback<>(this, release));
}

// Deducts the fuel for a battle, and returns the amount. The game server deducts the same, but sends no new
// total.
uint32_t BattleManager::chargeFuel(uint32_t battleType, uint32_t activityID) {
    const uint32_t cost = BattleEntryCheck{.battle_type = battleType, .activity_id = activityID}.fuelCost();
    if (!cost || !me().xAttributeInfo()) return 0;
    // The amounts are unsigned, so the deduction is limited to what is there: with 3 held and a
    // cost of 5, 0 is left, where a plain subtraction would wrap to more than four billion.
    const uint32_t held = me().xAttributeInfo()->energy, left = held - std::min(held, cost);
    me().setEnergy(left, {}, false, false);
    // Starts the countdown only if none is running, so a further battle doesn't delay the refill.
    // The setting is in minutes: 10 gives 600,000 ms.
    if (!fuel().energyResumeTime)
        fuel().energyResumeTime = int64_t{Configuration::serverSetting.energyResumeMin} * 60'000;
    // Applies if the rest doesn't pay for the same battle again, for example 12 held and a cost of
    // 10, which leaves 2. It drops the countdown that may have been set just above, so it has to
    // come after it.
    if (left < cost && !RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_ENERGY_GONE)) {
        RoleFlagsManager::setFreeEnergyCommingFlagsTrue();
        fuel().energyResumeTime.reset();
    }
    return cost;
}

void BattleManager::onLoadingUILoaded(const BattleServerInfo& battle) {
    // Loading takes time, so the state and the connection are checked again here. Offline, the
    // player gets an alert that leads back to the root instead of a battle.
    if (isInBattle()) return;
    if (ops::online())
        return StateController::instance()->enter(StateType::GameplayState,
                                                  BattleEntry{.server = make<BattleServerInfo>(battle)});
    alertOnTop("ACCOUNT_EXIST_DISCONNECTED_BATTLE", &GameManager::back2Root);
}

// --- The queue ---

void BattleManager::setMatching(bool queued, uint32_t activity_id) {
    onMatching = queued;
    // Outside the queue the id is 0, so that no old event remains attached to the next wait.
    onMatchingActivityID = queued ? activity_id : 0;
    onMatchingTime = 0;
}

// Leaves the queue. The refusal SERVER_ERROR_NOT_MATCHING means that the player has already left it: the game
// server has removed him, or it has found a battle, which it announces before this refusal. After any other
// refusal the player stays in the queue.
void BattleManager::leavelBattle(Callback<> callbackSucceed) {
    // Outside the queue nothing is sent, and `callbackSucceed` is not called either.
    if (!onMatching) return;
    const auto left = [=, this] {
        setMatching(false);
        // An id here means that a battle was found before the answer came. The player is entering
        // it, so whatever he wanted to do after leaving the queue must not start.
        if (!enteringBattleId) callbackSucceed();
    };
    const auto refused = [=, this](const std::string& key) {
        key == "SERVER_ERROR_NOT_MATCHING" ? left() : GameDataManager::errorHandling(key);
    };
    GameDataManager::requestData<ops::LeaveBattlefield>({}, {this, left}, {this, refused});
}

void BattleManager::showStopMatchDialog(Callback<> callback) {
    confirmWhile([this] { return onMatching; }, "CET_TITLE_CONFIRM_STOP_MATCH",
                 {this, [=, this] { stopTeamMatch(callback); }});
}

void BattleManager::stopTeamMatch(Callback<> callback) {
    // The callback runs before the signal, and both run only after the player has really left the
    // queue.
    leavelBattle({this, [=, this] {
                      callback();
                      signalStopMatch.execute();
                  }});
}

void BattleManager::update(double dt) {
    if (!onMatching) return;
    onMatchingTime += dt;
    // The slot is looked up each time and not kept, because rebuild() replaces the objects. If
    // there is none, as for a battle without an event, the wait simply goes on.
    const auto slot = BattleActivityManager::instance()->getBattleActivityInfo(onMatchingActivityID);
    if (!slot || BattleActivityManager::isOpen(*slot)) return;
    onMatching = false;  // no request is needed: the game server also removes the player from the queue
    signalStopMatch.execute();
}

// --- The outcome ---

BATTLE_RESULT_TYPE BattleManager::getWinner(const XMO_GameResult_200& result) const {
    using enum BATTLE_RESULT_TYPE;
    const BattleKind& kind = BattleKind::of(result.battle_type);
    // The order of these tests matters: an offline or unknown battle counts as lost whatever else
    // the result says, and person_winner is read only for kinds without teams.
    if (result.is_offline || !kind.isKnown()) return LOST;
    if (kind.isFindAndKeep()) return NULL_;
    if (!kind.teams) return result.person_winner ? WIN : LOST;
    const BATTLE_RESULT_TYPE outcome = getTeamWinner(result);
    // A draw in the tutorial is reported as no result; wins and losses stay as they are.
    return outcome == DRAW && !GameStepManager::isOutOfGamestep() ? NULL_ : outcome;
}

BATTLE_RESULT_TYPE BattleManager::getTeamWinner(const XMO_GameResult_200& result) const {
    using enum BATTLE_RESULT_TYPE;
    // The player's own team is compared first; only if it has not won does TEAM_NONE make the
    // difference between a draw and a loss.
    return result.winner == battleTeam ? WIN : result.winner == TEAM_TYPE::TEAM_NONE ? DRAW : LOST;
}
