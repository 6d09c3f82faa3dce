/*
 * Keeps one record for each card game that the game server has dealt and works out from the card
 * states which step the player has reached. A new deal replaces the record, while the replies to
 * excluding and opening change its fields. Those replies look the game up by id and leave the list
 * alone if it is unknown, so getCardInfo() has to deliver a game before they can change it.
 * Opening a card also hands the resource changes to rewards() and keeps a flag raised until the
 * reward's callback lowers it.
 */
#include "game/goals/CardGameManager.h"

#include "data/Tables.h"
#include "data/rows/StoreRows.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/EventMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"

namespace ops {
struct GetCardInfo
    : Op<XMO_Card_Game_Get_Activity, XMO_Card_Game_Get_Activity_Succeed, XMO_Card_Game_Get_Activity_Failed> {
};
struct CardGameRemove
    : Op<XMO_Card_Game_Remove_Card, XMO_Card_Game_Remove_Card_Succeed, XMO_Card_Game_Remove_Card_Failed> {};
struct CardGameOpen
    : PurchaseOp<XMO_Card_Game_Open_Card, XMO_Card_Game_Open_Card_Succeed, XMO_Card_Game_Open_Card_Failed> {};
}  // namespace ops

static int64_t countCards(const std::vector<Ref<XMO_Card_Game_Card_Info>>& cards,
                          CARD_ITEM_STATUS_TYPE status) {
    return std::ranges::count(cards, num(status), &XMO_Card_Game_Card_Info::item_status);
}

CardGameManager::CardGameManager() : CARD_INFO(table<DB_CARD_GAME_ACTIVITY>()) {}

Row<DB_CARD_GAME_ACTIVITY> CardGameManager::getCardDB(uint32_t id) const {
    return CARD_INFO->find(&DB_CARD_GAME_ACTIVITY::id, id);
}

Ref<CardGameManager::Game> CardGameManager::find(uint32_t id) const {
    return findBy(_cradgames, &Game::card_game_id, id);
}

// An id without a table row gives false. A game that has not been received counts as zero excluded
// cards, so it passes if the rules demand none. The counts must be equal: with a remove_num of 3,
// two excluded cards give false and three give true.
bool CardGameManager::isExclude(uint32_t id) const {
    const auto rules = getCardDB(id);
    const auto game = find(id);
    return rules &&
           (game ? countCards(game->card_box, CARD_ITEM_STATUS_TYPE::EXCLUDE) : 0) == rules->remove_num;
}

// Exclusion has priority: cards in DEFAULT do not matter until isExclude() is true. After that, a
// single DEFAULT card is enough for MODE_OPEN, and MODE_CONTINUE means that none is left.
// isExclude() looks up the held record by id, but the DEFAULT cards are counted in `game`, so pass
// the record that this manager holds.
CARD_MODE_STATUS_TYPE CardGameManager::mode(const Game& game) const {
    using enum CARD_MODE_STATUS_TYPE;
    if (!isExclude(game.card_game_id)) return MODE_EXCLUDE;
    return countCards(game.card_box, CARD_ITEM_STATUS_TYPE::DEFAULT) ? MODE_OPEN : MODE_CONTINUE;
}

void CardGameManager::getCardInfo(uint32_t id, Callback<const Ref<Game>&> callback, bool isSplice) {
    // A known game is passed on before this call returns, so the caller must be ready for its
    // callback at once.
    if (const auto known = find(id); known && !isSplice) return callback(known);
    const auto dealt = [this, callback](const Ref<Game>& game) {
        std::ranges::stable_sort(game->card_box, {}, &XMO_Card_Game_Card_Info::item_serial);
        // A repeated deal replaces the older record, which leaves one record per id for find().
        // Whoever still holds the older record does not see the new cards and has to take the one
        // passed to the callback.
        std::erase(_cradgames, find(game->card_game_id));
        _cradgames.push_back(game);
        callback(game);
    };
    GameDataManager::requestData<ops::GetCardInfo>({.card_game_id = id}, {this, dealt});
}

void CardGameManager::getCardRemove(uint32_t id, const std::vector<uint32_t>& item_ids, uint32_t remove_num) {
    // A selection of the wrong size is dropped silently: no request goes out and no error is
    // shown.
    if (item_ids.size() != remove_num) return;
    XMO_Card_Game_Remove_Card exclusion;
    exclusion.card_game_id = id;
    for (const uint32_t item_id : item_ids)
        exclusion.remove_items.push_back(make<XMO_Card_Game_Remove_Card_remove_items_item_info>(item_id));
    const auto excluded = [this](const XMO_Card_Game_Remove_Card_Succeed& reply) {
        if (const auto game = find(reply.card_game_id)) game->card_box = reply.card_box;
    };
    GameDataManager::requestData<ops::CardGameRemove>(exclusion, {this, excluded});
}

void CardGameManager::openCard(uint32_t id, uint32_t position) {
    const auto game = find(id);
    // The price is fixed when the request is sent, and the refusal handler holds its own reference
    // to it. A later reply may therefore replace cost_list without affecting the price that the
    // dialog names. It is null for an unknown game or an empty list.
    const auto price = game && !game->cost_list.empty() ? game->cost_list.front() : nullptr;
    const auto refused = [this, price](const std::string& key) { onOpenRefused(key, price.get()); };
    GameDataManager::requestData<ops::CardGameOpen>({.card_game_id = id, .item_serial = position},
                                                    {this, &CardGameManager::onOpened}, {this, refused});
}

void CardGameManager::onOpened(const XMO_Card_Game_Open_Card_Succeed& reply) {
    // Raised before rewards() gets the callback that lowers it. If it were raised afterwards, a
    // callback that had already run would leave it stuck at true.
    _isRewardShown = true;
    if (const auto game = find(reply.card_game_id)) {
        game->card_box = reply.card_box;
        game->cost_list = reply.cost_list;
    }
    const Callback<> unlock(this, [this] { _isRewardShown = false; });
    bool gained = false;
    // Gains go through setbonus() with the unlock callback, and the rest is applied directly. For
    // changes of -50 and +1, the -50 goes to applyChanges() and the +1 to setbonus(). Several
    // gains share the same callback, so the first one to finish lowers the flag.
    for (const auto& change : reply.resources_change_list) {
        if (change->number > 0) {
            gained = true;
            rewards().setbonus(*change, reply.role_message_id, true, unlock);
        } else {
            rewards().applyChanges({change}, reply.role_message_id);
        }
    }
    // Without a gain, nothing else holds the callback, and the flag would stay raised.
    if (!gained) unlock();
}

// Handles just the refusal for lack of money and ignores other keys. The currency decides what
// opens: a FUND price of 500 leads to the dialog with "number.fund" and 500, and a voucher price
// leads to the voucher market. With no known price, or another currency, the key goes to the
// general error handling.
void CardGameManager::onOpenRefused(const std::string& key, const XMO_Card_Game_Cost_Info* price) {
    if (key != ops::NOT_ENOUGH_OF_MONEY) return;
    if (!price) return GameDataManager::errorHandling(key);
    switch (const auto currency = REWARD_TYPE(price->cost_type)) {
        case REWARD_TYPE::DIAMOND:
        case REWARD_TYPE::FUND:
            return purchases().showGarageNoMerchandiseDialog(
                currency == REWARD_TYPE::FUND ? "number.fund" : "number.diamond", price->cost_number);
        case REWARD_TYPE::VOUCHER:
            enterMarketBuyVoucherUI();
            return;
        default:
            return GameDataManager::errorHandling(key);
    }
}
