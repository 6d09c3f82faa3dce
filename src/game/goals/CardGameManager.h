#pragma once
#include <vector>

#include "data/GoalCodes.h"
#include "data/Rows.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct DB_CARD_GAME_ACTIVITY;
struct XMO_Card_Game_Cost_Info;
struct XMO_Card_Game_Get_Activity_Succeed;
struct XMO_Card_Game_Open_Card_Succeed;

// The card game. The game server deals cards with prizes. The player excludes some of them, and then pays to
// turn over the others.
class CardGameManager : public Single<CardGameManager>, public Tracked {
public:
    using Game = XMO_Card_Game_Get_Activity_Succeed;

    CardGameManager();

    const Ref<Rows<DB_CARD_GAME_ACTIVITY>> CARD_INFO;
    Row<DB_CARD_GAME_ACTIVITY> getCardDB(uint32_t id) const;

    // The card games received so far. Excluding or opening a card changes the game's record in place, so an
    // open window can keep the record.
    const std::vector<Ref<Game>>& cradgames() const { return _cradgames; }
    bool isExclude(uint32_t id) const;  // the player has excluded as many cards as the rules demand
    CARD_MODE_STATUS_TYPE mode(const Game& game) const;

    // Calls back with the game. Requests it from the game server if it is unknown, or if `isSplice` is true.
    void getCardInfo(uint32_t id, Callback<const Ref<Game>&> callback, bool isSplice = false);
    void getCardRemove(uint32_t id, const std::vector<uint32_t>& item_ids, uint32_t remove_num);
    void openCard(uint32_t id, uint32_t position);  // `position` counts from 1

    // True while the player is shown the reward of the card that he has just opened.
    bool isRewardShown() const { return _isRewardShown; }

private:
    Ref<Game> find(uint32_t id) const;
    void onOpened(const XMO_Card_Game_Open_Card_Succeed& reply);
    void onOpenRefused(const std::string& key, const XMO_Card_Game_Cost_Info* price);

    std::vector<Ref<Game>> _cradgames;
    bool _isRewardShown = false;
};

inline CardGameManager& cardGames() { return *CardGameManager::instance(); }
