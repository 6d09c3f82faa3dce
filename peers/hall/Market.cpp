// The market's boxes, and the exchange.
#include "data/rows/StoreRows.h"
#include "net/messages/MarketMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "peers/hall/WarClock.h"

namespace hall {
namespace {

using enum REWARD_TYPE;

// --- Boxes ---

constexpr uint32_t GuideGift = 20, MaxAtOnce = 10;
constexpr uint32_t FreeBoxEvery = 8 * Hour, MaxFreeBoxes = 2;
constexpr uint32_t Season = 30 * Day;
// A flag in the profile's `role_flags`, which the client also sets in its copy.
constexpr uint32_t HasOpenedABox = 32768;

const auto& boxes() { return table<DB_MARKET_BOX_MODEL>(); }

// Returns the player's super boxes of this group; the regular market has group 0.
XMO_Sub_Market_Box& superBoxOf(Role& role, int32_t group) {
    const uint32_t id = boxes()
                            .find(&DB_MARKET_BOX_MODEL::box_group, group, &DB_MARKET_BOX_MODEL::box_type,
                                  num(MARKET_BOX_TYPE::SUPER_BOX))
                            ->id;
    auto& all = role.savedRecord<XMO_Market_Box>().sub_market_boxs;
    const auto found = std::ranges::find(all, id, &XMO_Sub_Market_Box::super_market_box_id);
    return found != all.end() ? **found : *all.emplace_back(make<XMO_Sub_Market_Box>(id, 0u, 0u));
}

// Refills on access: when a new period of eight hours has begun, one box is added, up to two. Read
// the count through this function, or a box that is due will be missing.
uint32_t& freeBoxes(Role& role) {
    uint32_t& held = role.savedRecord<XMO_Market_Box>().free_market_box_count;
    if (beginsAnew(FreeBoxEvery, role, "free box")) held = std::min(held + 1, MaxFreeBoxes);
    return held;
}

void tellMarket(Role& role, const XMO_Market_Box_Get&) {
    XMO_Market_Box state;
    const XMO_Sub_Market_Box regular = superBoxOf(role, 0);
    state.super_market_box_count = regular.super_market_box_count;
    state.super_market_box_progress = regular.super_market_box_progress;
    state.free_market_box_count = freeBoxes(role);
    // The market's quest is simply to wait: its target is the number of seconds until the next
    // free box.
    state.market_box_quest_type = num(MARKET_BOX_TARTKET_TYPE::TIMER);
    state.market_box_quest_target = secondsLeftOf(FreeBoxEvery, role);
    state.market_box_activity_end = secondsLeftOf(Season, role);
    state.sub_market_boxs = {make<XMO_Sub_Market_Box>(superBoxOf(role, TimedMarket))};
    state.market_box_static_infos = {make<XMO_Market_Box_Static_Info>(
        TimedMarket, "MARKET_DRACO_TITLE", "Banner_1", TimedMarket, 9u, "MARKET_DRACO_ACTIVITY")};
    role.send(state);
}

// The client shows the tutorial about the first box only during a season. This is the market's own season if
// the client has requested it (tellSeason()), and otherwise the season of the land war.
bool seasonRuns(Role& role) {
    return role.savedNumber("market season") ||
           role.hall.part<WarClock>().stage() != LAND_WAR_STAGE_TYPE::FREEZE;
}

// Draws a prize with the odds that the box's page shows. Leaves out prizes that the page's reel can't show,
// and tanks that the player owns.
Change draw(Role& role, uint32_t box_id) {
    // Grouping by type allows two steps: the odds choose a type, then one of its prizes is picked.
    // A type whose prizes are all left out gets no entry here.
    std::map<int32_t, std::vector<Row<DB_BOX_ANIMATION>>> prizes;  // by type
    for (const auto& prize : table<DB_BOX_ANIMATION>().where(&DB_BOX_ANIMATION::box_id, box_id)) {
        if (prize->reward_type != TANK || !tankOf(role, prize->reward_model))
            prizes[prize->reward_type].push_back(prize);
    }
    auto odds = table<DB_MARKET_BOX_MODEL_SHOW>().where(&DB_MARKET_BOX_MODEL_SHOW::box_id,
                                                        static_cast<int32_t>(box_id));
    // Types without a prize lose their odds, and the sum below covers just the rest, whose chances
    // rise in proportion. With rates of 50, 30 and 20, if the last type drops out, the sum is 80
    // and the first type's chance goes from 50% to 62.5%.
    std::erase_if(odds, [&](const auto& each) { return !prizes.contains(each->reward_type); });
    uint32_t all = 0;
    for (const auto& each : odds) all += static_cast<uint32_t>(each->reward_rate);

    Dice& dice = role.hall.dice;
    // The roll is signed because the search subtracts each rate until the result is negative. With
    // rates of 50 and 30, a roll of 60 becomes 10 and then -20, which selects the second type. At
    // least one type with a positive rate must remain, as the result is dereferenced.
    int64_t roll = dice.below(all);
    const auto drawn =
        std::ranges::find_if(odds, [&](const auto& each) { return (roll -= each->reward_rate) < 0; });
    const DB_BOX_ANIMATION& prize = *dice.pick(prizes.at((*drawn)->reward_type));
    return give(role, {REWARD_TYPE(prize.reward_type), static_cast<uint32_t>(prize.reward_model),
                       dice.between(prize.reward_min, prize.reward_max)});
}

// A super box is paid for from the stock of its group. Any other box costs vouchers or a free box,
// and adds to the progress towards the group's next super box.
void openBoxes(Role& role, const XMO_Market_Box_Use& request) {
    const auto box = boxes().find(&DB_MARKET_BOX_MODEL::id, request.model_id);
    require(box && request.count >= 1 && request.count <= MaxAtOnce);
    XMO_Sub_Market_Box& super = superBoxOf(role, box->box_group);

    std::vector<Change> changes;
    if (box->box_type == MARKET_BOX_TYPE::SUPER_BOX) {
        require(super.super_market_box_count >= request.count);
        super.super_market_box_count -= request.count;
    } else {
        if (!request.is_free) {
            // Regular free boxes apply once the player has opened a box, or while no season runs
            // and thus no tutorial is shown.
            changes.push_back(charge(role, VOUCHER, box->price_coin * request.count));
        } else if (role.profile.role_flags & HasOpenedABox || !seasonRuns(role)) {
            require(box->is_free && freeBoxes(role) >= request.count);
            freeBoxes(role) -= request.count;
        } else {
            // The first box belongs to the tutorial. It is free, but doesn't use up any of the regular free
            // boxes.
            require(box->is_free && request.count == 1);
        }
        // One request can earn several super boxes, and the remainder is kept. If the total were
        // 100, a progress of 64 and four boxes worth 10 each would make 104: one super box, and a
        // progress of 4.
        const uint32_t full =
            boxes().find(&DB_MARKET_BOX_MODEL::id, super.super_market_box_id)->progress_total;
        super.super_market_box_progress += box->progress_one * request.count;
        super.super_market_box_count += super.super_market_box_progress / full;
        super.super_market_box_progress %= full;
    }
    // Must come after the test for the tutorial's box, which reads this flag. Outside a season the
    // flag isn't set, so the player still gets the free first box when a season runs.
    if (seasonRuns(role)) role.profile.role_flags |= HasOpenedABox;
    // Each draw gives its prize before the next one starts, so a later draw takes account of a
    // tank that an earlier one has just given.
    for (uint32_t i = 0; i < request.count; ++i) changes.push_back(draw(role, box->id));

    XMO_Market_Box_Use_Succeed reply;
    reply.super_market_box_id = super.super_market_box_id;
    reply.super_market_box_count = super.super_market_box_count;
    reply.super_market_box_progress = super.super_market_box_progress;
    reply.free_market_box_count = freeBoxes(role);
    sendWith(role, reply, std::move(changes));
}

// Gives a gift once. The client sends this request at every visit until the player has opened a box.
void giveGuideGift(Role& role, const XMO_Market_Box_Guide&) {
    std::vector<Change> gift;
    // The counter rises with every request, but only the first finds it at 0. Later requests get
    // the same reply without a gift.
    if (role.savedNumber("market gift")++ == 0) gift = {role.change(VOUCHER, 0, GuideGift)};
    sendWith(role, XMO_Market_Box_Guide_Result(), std::move(gift));
}

void tellSeason(Role& role, const XMO_Market_Box_Normal_Info_Get&) {
    // Has to be read before beginsAnew(), which works with the same saved number.
    const bool firstEver = role.savedNumber("market season") == 0;
    // A new season wipes the regular market's super boxes and progress, but not those of the timed
    // market. The first visit ever wipes nothing, because the player may have opened boxes before
    // the client asked for the season.
    if (beginsAnew(Season, role, "market season") && !firstEver) {
        XMO_Sub_Market_Box& regular = superBoxOf(role, 0);
        regular.super_market_box_count = regular.super_market_box_progress = 0;
    }
    XMO_Market_Box_Normal_Info season;
    season.left_sec = secondsLeftOf(Season, role);
    // Cycles through 1 to 12: season number 11 gives 12, and number 12 gives 1 again.
    season.month = numberOf(Season, role) % 12 + 1;
    role.send(season);
}

// --- The exchange ---

struct Trade {
    // Also decides the currency; see token().
    EXCHANGE_TYPE tab;
    uint32_t price;  // number of items of the kind token()
    Goods goods;
    // Counts trades, not items: a limit of 4 on lots of 5 allows 20 items a day.
    uint32_t limit;  // per day

    uint32_t token() const { return tab == EXCHANGE_TYPE::SKIN_TYPE ? PaintTin : ScrapMetal; }
};
// A trade's position determines its id, and the players' saved counts refer to that id. Inserting
// or reordering entries would assign today's counts to other offers, so add new ones at the end.
// The large lots of skin pieces are cheaper: ten pieces of model 1 cost 65 at once, but 75 in five
// lots of two.
constexpr Trade Trades[] = {
    {EXCHANGE_TYPE::TANK_TYPE, 40, {TANK_ELEMENT, 2, 5}, 4},
    {EXCHANGE_TYPE::TANK_TYPE, 50, {TANK_ELEMENT, 3, 5}, 4},
    {EXCHANGE_TYPE::TANK_TYPE, 75, {TANK_ELEMENT, 5, 5}, 2},
    {EXCHANGE_TYPE::TANK_TYPE, 90, {TANK_ELEMENT, 6, 5}, 2},
    {EXCHANGE_TYPE::TANK_TYPE, 12, {TECH_PART, 8, 3}, 5},
    {EXCHANGE_TYPE::TANK_TYPE, 20, {ITEM, 2, 1}, 3},
    {EXCHANGE_TYPE::SKIN_TYPE, 15, {TANK_SKIN_PIECE, 1, 2}, 5},
    {EXCHANGE_TYPE::SKIN_TYPE, 15, {TANK_SKIN_PIECE, 2, 2}, 5},
    {EXCHANGE_TYPE::SKIN_TYPE, 20, {TANK_SKIN_PIECE, 3, 2}, 3},
    {EXCHANGE_TYPE::SKIN_TYPE, 25, {TANK_SKIN_PIECE, 5, 2}, 3},
    {EXCHANGE_TYPE::TANK_TYPE, 60, {TANK_ELEMENT, 4, 5}, 3},
    {EXCHANGE_TYPE::TANK_TYPE, 12, {TECH_PART, 2, 3}, 5},
    {EXCHANGE_TYPE::TANK_TYPE, 18, {TECH_PART, 16, 3}, 5},
    {EXCHANGE_TYPE::TANK_TYPE, 5, {ITEM, 1, 2}, 10},
    {EXCHANGE_TYPE::TANK_TYPE, 120, {ITEM, 3, 1}, 1},
    {EXCHANGE_TYPE::TANK_TYPE, 30, {TANK_ELEMENT, 1, 5}, 4},
    {EXCHANGE_TYPE::SKIN_TYPE, 20, {TANK_SKIN_PIECE, 4, 2}, 3},
    {EXCHANGE_TYPE::SKIN_TYPE, 65, {TANK_SKIN_PIECE, 1, 10}, 1},
    {EXCHANGE_TYPE::SKIN_TYPE, 65, {TANK_SKIN_PIECE, 2, 10}, 1},
    {EXCHANGE_TYPE::SKIN_TYPE, 90, {TANK_SKIN_PIECE, 3, 10}, 1},
    {EXCHANGE_TYPE::SKIN_TYPE, 90, {TANK_SKIN_PIECE, 4, 10}, 1},
    {EXCHANGE_TYPE::SKIN_TYPE, 110, {TANK_SKIN_PIECE, 5, 10}, 1},
};

// Returns one record for each trade; its id is the trade's index + 1.
auto& tradedToday(Role& role) {
    auto& records = role.savedRecord<XMO_Exchange_Merchandise_Get_Succeed>().records;
    if (beginsAnew(Day, role, "exchange day")) records.clear();
    // Fills the list after the daily clearing, and also extends a saved list that is shorter than
    // the table.
    while (records.size() < std::size(Trades))
        records.push_back(
            make<XMO_Exchange_Merchandise_Record>(static_cast<uint32_t>(records.size() + 1), 0u));
    return records;
}

void tellExchange(Role& role, const XMO_Exchange_Merchandise_Get&) {
    XMO_Exchange_Merchandise_Get_Succeed list;
    list.refresh_sec = secondsLeftOf(Day, role);
    list.records = tradedToday(role);
    uint32_t id = 0;
    for (const Trade& trade : Trades) {
        ++id;
        const Goods& goods = trade.goods;
        list.exchange_merchandise_info.push_back(
            make<XMO_Exchange_Merchandise_Info>(id, num(ITEM), trade.token(), trade.price, num(goods.type),
                                                goods.model, goods.number, num(trade.tab), id, trade.limit));
    }
    role.send(list);
}

void trade(Role& role, const XMO_Exchange_Merchandise_Buy& request) {
    uint32_t& bought = requireEntry(tradedToday(role), &XMO_Exchange_Merchandise_Record::merchandise_id,
                                    request.merchandise_id)
                           .merchandise_count;
    // The id has a record, as requireEntry() has just checked, and ids start at 1.
    const Trade& offer = Trades[request.merchandise_id - 1];
    const uint32_t count = request.number / offer.price;  // the request contains the total price
    // At a price of 40, a number of 120 means three trades, while 100 is refused for its remainder
    // of 20. So is 0, which would buy nothing.
    require(count > 0 && request.number % offer.price == 0);
    // `bought` grows only by counts that passed this test, so it doesn't exceed the limit and the
    // unsigned subtraction doesn't wrap. With a limit of 4 and 3 bought, one more trade is
    // possible.
    require(count <= offer.limit - bought, "SERVER_ERROR_SOLD_OUT");
    // Payment comes before the count is raised, so that a refusal here leaves the day's count
    // unchanged.
    const Change paid = role.pay(ITEM, offer.token(), request.number);

    XMO_Exchange_Merchandise_Buy_Succeed reply;
    reply.merchandise_id = request.merchandise_id;
    // `bought` refers to the saved record, so this both stores the new count and reports it.
    reply.merchandise_count = bought += count;
    sendWith(role, reply,
             {paid, give(role, {offer.goods.type, offer.goods.model, offer.goods.number * count})});
}

const Feature market(43, [](Hall& hall) {
    hall.on<XMO_Market_Box_Get>(tellMarket);
    hall.on<XMO_Market_Box_Use, XMO_Market_Box_Use_Failed>(openBoxes);
    hall.on<XMO_Market_Box_Guide>(giveGuideGift);
    hall.on<XMO_Market_Box_Normal_Info_Get>(tellSeason);
    hall.on<XMO_Exchange_Merchandise_Get>(tellExchange);
    hall.on<XMO_Exchange_Merchandise_Buy, XMO_Exchange_Merchandise_Buy_Failed>(trade);

    // The client is told the same constants that openBoxes() and giveGuideGift() use, which keeps
    // the two sides in step.
    hall.onConfigure.add([](Json& settings) {
        settings.set("market_box_guide_voucher", GuideGift);
        settings.set("market_box_use_max", MaxAtOnce);
    });
    hall.onCreated.add([](Role& role) {
        if (role.kind != Role::Veteran) return;
        role.change(VOUCHER, 0, 160);
        // With this flag a veteran skips the tutorial's box, and free boxes come out of the
        // regular count from the start.
        role.profile.role_flags |= HasOpenedABox;
        superBoxOf(role, 0).super_market_box_progress = 64;
        superBoxOf(role, TimedMarket).super_market_box_progress = 20;
    });
});

}  // namespace
}  // namespace hall
