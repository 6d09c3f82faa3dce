#pragma once
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct GameResultInfo;
struct XMO_GameResult_200;

// Handles the end of a battle: returns to the lobby, and applies the result.
class BattleResults : public Single<BattleResults>, public Tracked {
public:
    BattleResults();

    uint32_t battleID = 0;               // the role_battle_id of the battle entered last
    Ref<GameResultInfo> gameResultInfo;  // the result of battle `battleID`; null until it arrives
    bool gameResultShowed = true;        // false until the result's money, fuel, level and rank are applied
    bool needHandlerGameResult = false;  // no page waits for the result: apply it when it arrives
    // True until the goods of the result are applied, which happens when the player opens the bonus box.
    bool needHandlerGameResultChest = false;
    std::vector<uint32_t> new_battles;  // newly unlocked maps that have not been played yet
    // False once the result page has shown the tip about the first victory, or about the first bonus box.
    bool ResultFirstWin = true, ResultFirstGetBox = true;

    void gameResult(const Ref<XMO_GameResult_200>& result);  // called when the game server pushes it

    // The result page applies a result in three steps: money and fuel; level and rank; the goods.
    void handlerGameResult(const GameResultInfo& info, bool playSound = false);
    void handlerGameResulRankAndExp(const GameResultInfo& info);
    void handlerGameResultChest(const XMO_GameResult_200& result, bool needShow, Callback<> callback = {});

    void update();                  // applies a result whose pages can't be reached any more
    void applyOutstandingResult();  // called before the next battle

    static void finishGame();  // ends the battle at its next tick; does nothing outside a battle
    // Raised shortly before a loading screen opens, so that its pictures can be loaded. The return to the
    // lobby waits until they are.
    Signal<> signalPreloadLoading{"BattleResults.signalPreloadLoading"};
    void joinBattle();  // joins a battle of the tutorial

    bool isScopeUnlock() const;
    bool isN2oUnlock() const;
    // The names of unlocked maps that are not downloaded yet.
    std::vector<std::string> getNeedDownLoadMap() const;

private:
    void applyWhole(const GameResultInfo& info, bool needShow, bool playSound = false);
    uint32_t _resultOf = 0;  // the last battle whose result has arrived
    void onGameQuit();
    void onGameOver();
    void enterLobby();
};

inline BattleResults& battleResults() { return *BattleResults::instance(); }
