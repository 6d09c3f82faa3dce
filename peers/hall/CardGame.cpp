// The card game: the cards are shown, some are removed, and the rest are turned one by one.
#include "data/GoalCodes.h"
#include "data/rows/StoreRows.h"
#include "net/messages/EventMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "shell/DescribeRecords.h"

// A role's saved record holds these deals, at most one for each game. A card keeps its item_id for
// good, while item_serial is the place where the player sees it: known at first, 0 once the cards
// are shuffled, and set again when the card is turned.
RECORD(CardDeal, (u32, game_id), (list<XMO_Card_Game_Card_Info>, cards));
RECORD(CardDeals, (list<CardDeal>, deals));

namespace hall {
namespace {

using enum REWARD_TYPE;
using Card = XMO_Card_Game_Card_Info;
using Status = CARD_ITEM_STATUS_TYPE;

// Rewards of the ordinary cards. Three more cards contain pieces of the game's main prize.
constexpr Goods Cards[] = {{FUND, 0, 8'000},   {DIAMOND, 0, 40},  {TECH_PART, 8, 6},
                           {VIP_TIME, 0, 12},  {FUND, 0, 20'000}, {VOUCHER, 0, 8},
                           {TECH_PART, 17, 4}, {DIAMOND, 0, 90},  {FUND, 0, 45'000}};
constexpr uint32_t PrizePieces[] = {3, 5, 10};

// Refuses the request if the game's id is unknown, so callers need no test of their own.
const DB_CARD_GAME_ACTIVITY& rulesOf(uint32_t id) {
    const auto rules = table<DB_CARD_GAME_ACTIVITY>().find(&DB_CARD_GAME_ACTIVITY::id, id);
    require(rules != nullptr);
    return *rules;
}

uint32_t countOf(const CardDeal& deal, Status status) {
    return static_cast<uint32_t>(std::ranges::count(deal.cards, num(status), &Card::item_status));
}

// Each card costs three vouchers more than the one before.
Ref<XMO_Card_Game_Cost_Info> nextPrice(const CardDeal& deal) {
    // Only turned cards count, not removed ones: the first costs 3 vouchers, the second 6, the
    // fifth 15.
    const uint32_t turn = countOf(deal, Status::OPEN) + 1;
    return make<XMO_Card_Game_Cost_Info>(num(VOUCHER), 0u, turn * 3, 0u, turn);
}

Ref<CardDeal> dealAnew(uint32_t id, Dice& dice) {
    const DB_CARD_GAME_ACTIVITY& rules = rulesOf(id);
    std::vector<Goods> goods;
    for (const uint32_t pieces : PrizePieces)
        goods.push_back({REWARD_TYPE(rules.target_type), static_cast<uint32_t>(rules.target_model), pieces});
    // The list starts over when it runs out: with 15 cards, 3 hold prize pieces, the 9 ordinary
    // ones come once and the first 3 of them again.
    for (size_t i = 0; std::ssize(goods) < rules.card_num; ++i) goods.push_back(Cards[i % std::size(Cards)]);

    const auto deal = make<CardDeal>();
    deal->game_id = id;
    // Drawing without putting back gives each reward exactly one place. Places start at 1, as 0
    // later means unknown.
    for (uint32_t place = 1; !goods.empty(); ++place) {
        const auto drawn = goods.begin() + dice.below(static_cast<uint32_t>(goods.size()));
        deal->cards.push_back(make<Card>(place, num(drawn->type), drawn->model, drawn->number, place, 0u));
        goods.erase(drawn);
    }
    return deal;
}

void tellDeal(Role& role, const XMO_Card_Game_Get_Activity& request) {
    auto& deals = role.savedRecord<CardDeals>().deals;
    // A deal is over when each card has been turned or removed. It is dropped here, so that the
    // next look at the game deals anew; an unfinished deal is continued.
    std::erase_if(deals, [](const auto& deal) { return countOf(*deal, Status::DEFAULT) == 0; });
    if (std::ranges::count(deals, request.card_game_id, &CardDeal::game_id) == 0)
        deals.push_back(dealAnew(request.card_game_id, role.hall.dice));
    const CardDeal& deal = requireEntry(deals, &CardDeal::game_id, request.card_game_id);
    XMO_Card_Game_Get_Activity_Succeed reply;
    reply.card_game_id = deal.game_id;
    reply.card_box = deal.cards;
    reply.cost_list = {nextPrice(deal)};
    role.send(reply);
}

void exclude(Role& role, const XMO_Card_Game_Remove_Card& request) {
    const CardDeal& deal =
        requireEntry(role.savedRecord<CardDeals>().deals, &CardDeal::game_id, request.card_game_id);
    const auto chosen = [&](const Ref<Card>& card) {
        return std::ranges::any_of(request.remove_items,
                                   [&](const auto& item) { return item->item_id == card->item_id; });
    };
    // Counting cards instead of requested ids makes duplicates and unknown ids fail: with 3 to
    // remove, {2, 2, 5} matches just two cards.
    require(countOf(deal, Status::EXCLUDE) == 0 &&
            std::ranges::count_if(deal.cards, chosen) == rulesOf(deal.game_id).remove_num);
    // The list is const, but its elements refer to the saved cards, so the changes stay in the
    // deal.
    for (const auto& card : deal.cards) {
        if (chosen(card)) {
            card->item_status = num(Status::EXCLUDE);
        } else {
            card->item_serial = 0;  // the place is unknown: the card lies face down and shuffled
        }
    }
    XMO_Card_Game_Remove_Card_Succeed reply;
    reply.card_game_id = deal.game_id;
    reply.card_box = deal.cards;
    role.send(reply);
}

void turn(Role& role, const XMO_Card_Game_Open_Card& request) {
    const CardDeal& deal =
        requireEntry(role.savedRecord<CardDeals>().deals, &CardDeal::game_id, request.card_game_id);
    // The place must be empty. Before the removal all places are taken, so nothing can be turned
    // yet; afterwards removed and turned cards keep theirs. An empty place also means that a
    // face-down card is left for the draw below.
    require(request.item_serial >= 1 && request.item_serial <= deal.cards.size() &&
            std::ranges::count(deal.cards, request.item_serial, &Card::item_serial) == 0);
    const auto price = nextPrice(deal);
    const Change paid = charge(role, REWARD_TYPE(price->cost_type), price->cost_number);

    auto faceDown = deal.cards;
    std::erase_if(faceDown, [](const auto& card) { return card->item_status != Status::DEFAULT; });
    // The card is drawn only now, so the place chosen by the player has no influence on the
    // reward.
    Card& card = *role.hall.dice.pick(faceDown);
    card.item_status = num(Status::OPEN);
    card.item_serial = request.item_serial;

    XMO_Card_Game_Open_Card_Succeed reply;
    reply.card_game_id = deal.game_id;
    reply.item_id = card.item_id;
    reply.card_box = deal.cards;
    reply.cost_list = {nextPrice(deal)};
    sendWith(role, reply,
             {paid, give(role, {REWARD_TYPE(card.item_type), card.item_model, card.item_number})});
}

const Feature cardGame(47, [](Hall& hall) {
    hall.on<XMO_Card_Game_Get_Activity, XMO_Card_Game_Get_Activity_Failed>(tellDeal);
    hall.on<XMO_Card_Game_Remove_Card, XMO_Card_Game_Remove_Card_Failed>(exclude);
    hall.on<XMO_Card_Game_Open_Card, XMO_Card_Game_Open_Card_Failed>(turn);
});

}  // namespace
}  // namespace hall
