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
    Ref<GameResultInfo> gameResultInfo;  // of that battle; null until it comes
    bool gameResultShowed = true;        // false until its counters, level and rank have been applied
    bool needHandlerGameResult = false;  // no page waits for the result: apply it when it arrives
    // The goods are not applied yet: the result page's bonus box does that.
    bool needHandlerGameResultChest = false;
    std::vector<uint32_t> new_battles;  // newly unlocked maps that have not been played yet
    bool ResultFirstWin = true, ResultFirstGetBox = true;  // the result page has yet to show that tip

    void gameResult(const Ref<XMO_GameResult_200>& result);  // called when the game hall pushes it

    // The result page applies a result in three steps: the counters, level and rank, the goods.
    void handlerGameResult(const GameResultInfo& info, bool playSound = false);
    void handlerGameResulRankAndExp(const GameResultInfo& info);
    void handlerGameResultChest(const XMO_GameResult_200& result, bool needShow, Callback<> callback = {});

    void update();                  // applies a result whose pages can't be reached any more
    void applyOutstandingResult();  // before the next battle: applies what is still outstanding

    static void finishGame();  // ends the battle at its next tick; does nothing outside a battle
    // Raised shortly before a loading screen, to load its pictures. The way back to the lobby waits for them.
    Signal<> signalPreloadLoading{"BattleResults.signalPreloadLoading"};
    void joinBattle();  // joins a battle of the tutorial

    bool isScopeUnlock() const;
    bool isN2oUnlock() const;
    // The names of unlocked maps that are not downloaded yet.
    std::vector<std::string> getNeedDownLoadMap() const;

private:
    void applyWhole(const GameResultInfo& info, bool needShow, bool playSound = false);
    uint32_t _resultOf = 0;  // the last battle whose result has come
    void onGameQuit();
    void onGameOver();
    void enterLobby();
};

inline BattleResults& battleResults() { return *BattleResults::instance(); }
