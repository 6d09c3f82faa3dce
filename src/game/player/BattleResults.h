#pragma once
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct GameResultInfo;
struct XMO_GameResult_200;

// The player's side of a battle's end: the way back to the lobby, and what the battle has brought.
class BattleResults : public Single<BattleResults>, public Tracked {
public:
    BattleResults();

    uint32_t battleID = 0;               // the role_battle_id of the battle entered last
    Ref<GameResultInfo> gameResultInfo;  // of that battle; null until it comes
    bool gameResultShowed = true;        // false until its counters, level and rank have been applied
    bool needHandlerGameResult = false;  // nobody waits for the result any more: it is applied as it comes
    bool needHandlerGameResultChest = false;  // its goods wait for the result page's bonus box
    std::vector<uint32_t> new_battles;        // maps that have become playable and were not played since
    bool ResultFirstWin = true, ResultFirstGetBox = true;  // the result page has yet to show that tip

    void gameResult(const Ref<XMO_GameResult_200>& result);  // as the game hall pushes it

    // The result page applies a result in three steps: the counters, level and rank, the goods.
    void handlerGameResult(const GameResultInfo& info, bool playSound = false);
    void handlerGameResulRankAndExp(const GameResultInfo& info);
    void handlerGameResultChest(const XMO_GameResult_200& result, bool needShow, Callback<> callback = {});

    void update();       // applies a result to whose pages no way leads any more
    void leaveResult();  // before the next battle, whatever has been shown of it

    static void finishGame();  // the battle ends with its next test; nothing outside a battle
    // The pictures behind the loading bar are about to be needed: the way to the lobby waits for what loads
    // now.
    Signal<> signalPreloadLoading{"BattleResults.signalPreloadLoading"};
    void joinBattle();  // one of the tutorial

    bool isScopeUnlock() const;
    bool isN2oUnlock() const;
    // The names of the open maps that lack their package.
    std::vector<std::string> getNeedDownLoadMap() const;

private:
    void applyWhole(const GameResultInfo& info, bool needShow, bool playSound = false);
    uint32_t _resultOf = 0;  // the last battle whose result has come
    void onGameQuit();
    void onGameOver();
    void enterLobby();
};

inline BattleResults& battleResults() { return *BattleResults::instance(); }
