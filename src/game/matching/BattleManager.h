#pragma once
#include <optional>

#include "data/BattleInfo.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Interface;
struct XMO_Legion_Arena_Fight_Info;

// Takes the player from the lobby into a battle, at once or through the game server's queue.
class BattleManager : public Single<BattleManager>, public Tracked {
public:
    // How long the top bar shows the fuel cost before the battle loads.
    static constexpr int64_t FuelShowMs = 500;

    Signal<uint32_t> signalFuelSpent{"BattleManager.signalFuelSpent"};
    // Raised when the player has left the queue, or when the event for which he queued has ended.
    Signal<> signalStopMatch{"BattleManager.signalStopMatch"};

    bool onMatching = false;    // in the queue, alone or with a team
    double onMatchingTime = 0;  // seconds
    uint32_t onMatchingActivityID = 0;
    int32_t ref_match_time = 0;  // seconds that the server expects the player to wait
    std::optional<BattleServerInfo> battleServerInfo;
    Ref<XMO_Legion_Arena_Fight_Info> legionArenaFightInfo;
    bool needShowFightInfo = false;
    uint32_t battleTeam = 0;
    // The role_battle_id of the battle that the player is entering; 0 again when the lobby opens.
    uint32_t enteringBattleId = 0;

    // Returns true if the player is in a team or in the queue. The player is then asked to leave, and
    // `callback` is called after that.
    bool checkInTeamAndOnMatch(Callback<> callback);

    void joinBattle(uint32_t battle_type, uint32_t map_id, uint32_t activity_id,
                    Callback<> callbackSucceed = {}, Callback<> callbackFailed = {});
    static bool isJoining();  // the server has not answered yet
    void enterBattle(uint32_t mapID, uint32_t battleType, uint32_t activityID,
                     const BattleServerInfo& battle);
    void leavelBattle(Callback<> callbackSucceed = {});
    void showStopMatchDialog(Callback<> callback);
    void stopTeamMatch(Callback<> callback);
    void setMatching(bool queued, uint32_t activity_id = 0);  // also resets the waiting time

    // Called when the game server has found a battle for the waiting player or team.
    void handlerXMOSingleBattleServerInfo(const XMO_Single_Battle_Server_Info& push);
    void handlerXMOTeamBattleServerInfo(const XMO_Team_Base_Battle_Server_Info& push);
    void setLegionArenaFightInfo(const Ref<XMO_Legion_Arena_Fight_Info>& push);

    BATTLE_RESULT_TYPE getWinner(const XMO_GameResult_200& result) const;
    BATTLE_RESULT_TYPE getTeamWinner(const XMO_GameResult_200& result) const;

    void update(double dt);

private:
    void onJoinBattleSucceed(uint32_t mapID, uint32_t battleType, uint32_t activityID,
                             const XMO_Interface& reply);
    static uint32_t chargeFuel(uint32_t battleType, uint32_t activityID);
    static void onLoadingUILoaded(const BattleServerInfo& battle);
};

inline BattleManager& battles() { return *BattleManager::instance(); }
