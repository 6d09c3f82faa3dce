// The collection event, whose points are picked up in battles. Its four stages repeat every two weeks; in a
// new world it is already running.
#include "data/GoalCodes.h"
#include "net/messages/EventMessages.h"
#include "net/messages/RankingMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Mail.h"

namespace hall {
namespace {

using enum REWARD_TYPE;
using Stage = PICKUP_EVENT_STAGE;

// The lengths must add up to Round (1 + 9 + 2 + 2 = 14 days). With a smaller sum, stageOf() would
// fall off the end of the table and its remaining time would wrap around; with a larger one, the
// last stage would be cut short.
constexpr std::pair<Stage, uint32_t> Stages[] = {
    {Stage::NEXT, Day}, {Stage::START, 9 * Day}, {Stage::END, 2 * Day}, {Stage::CLOSE, 2 * Day}};
constexpr uint32_t Round = 14 * Day;
const char* const FirstRound = "collection: first round";

struct Goal {
    uint32_t target;
    Goods rewards[4];
};
constexpr Goal Goals[] = {
    {20, {{FUND, 0, 5'000}, {VOUCHER, 0, 2}, {ITEM, 1, 4}, {TANK_PIECE, 1, 4}}},
    {60, {{DIAMOND, 0, 20}, {TECH_PART, 8, 5}, {ITEM, 2, 1}, {TANK_PIECE, 2, 4}}},
    {120, {{FUND, 0, 15'000}, {VOUCHER, 0, 5}, {ITEM, PaintTin, 15}, {TANK_PIECE, 3, 4}}},
    {200, {{VIP_TIME, 0, 24}, {TANK_ELEMENT, 2, 10}, {ITEM, 3, 1}, {TANK_PIECE, 4, 4}}},
    {320, {{DIAMOND, 0, 80}, {TANK_ELEMENT, 3, 15}, {TANK_SKIN_PIECE, 4, 15}, {TANK_PIECE, 5, 6}}},
    {500, {{DIAMOND, 0, 150}, {TANK_ELEMENT, 5, 25}, {ITEM, 4, 1}, {TANK_PIECE, 6, 6}}},
};
// The index is the number of boxes already bought today, so the first box of each day costs
// nothing.
constexpr uint32_t BoxPrices[] = {0, 30, 60}, PointsInABox = 15;  // prices of a day's three boxes, in order
constexpr uint32_t PriceOfAGoal = 120, PercentToPay = 60;

struct Prize {
    uint32_t from, to;
    Goods rewards[4];
};
constexpr Prize Prizes[] = {
    {1, 3, {{DIAMOND, 0, 1'000}, {TANK_ELEMENT, 6, 60}, {VOUCHER, 0, 60}, {FUND, 0, 200'000}}},
    {4, 10, {{DIAMOND, 0, 600}, {TANK_ELEMENT, 6, 30}, {VOUCHER, 0, 30}, {FUND, 0, 100'000}}},
    {11, 25, {{DIAMOND, 0, 300}, {TANK_ELEMENT, 6, 15}, {VOUCHER, 0, 20}, {FUND, 0, 75'000}}},
    {26, 50, {{DIAMOND, 0, 100}, {TANK_ELEMENT, 6, 5}, {VOUCHER, 0, 10}, {FUND, 0, 50'000}}},
};

uint32_t sinceFirstRound(Hall& hall) {
    return hall.now() - static_cast<uint32_t>(hall.savedNumber(FirstRound));
}

// Walks through the stages, taking off the length of each one that is over. With 4 days passed,
// NEXT leaves 3 days, which is less than the 9 of START, so the result is START with 6 days to go.
XMO_Pickup_Active_Stage stageOf(Hall& hall) {
    XMO_Pickup_Active_Stage now;
    uint32_t passed = sinceFirstRound(hall) % Round;
    for (const auto& [stage, length] : Stages) {
        now.active_stage = num(stage);
        now.active_time = length - passed;
        if (passed < length) break;
        passed -= length;
    }
    return now;
}

bool isIn(Stage stage, Role& role) { return stageOf(role.hall).active_stage == stage; }

// Brings the player's saved event data up to date and returns it. No timer renews it, so code that
// reads the goals, the box or the round number has to come through here first. Rounds count from
// 1, so that a saved number of 0 differs even from the first round.
XMO_Pickup_Active_Quest& questsOf(Role& role) {
    auto& quests = role.savedRecord<XMO_Pickup_Active_Quest>();
    const int64_t round = sinceFirstRound(role.hall) / Round + 1;
    if (std::exchange(role.savedNumber("collection: round"), round) != round) {
        // Points belong to one round, so they are dropped together with the old goals.
        role.profile.battle_collection = 0;
        quests = {};
        for (const Goal& goal : Goals) {
            const auto id = static_cast<uint32_t>(quests.active_quest.size() + 1);
            quests.active_quest.push_back(
                make<XMO_Pickup_Active_Quest_Info>(id, goal.target, 0u, id, rewardsOf(goal.rewards)));
        }
    }
    // Puts goals whose reward was taken (stage 1) behind the open ones, each group in its original
    // order. A position in the list is therefore no id.
    std::ranges::stable_sort(quests.active_quest, {},
                             [](const auto& quest) { return std::pair(quest->quest_stage, quest->serial); });
    if (beginsAnew(Day, role, "collection: box day")) quests.box_count = 0;
    quests.box_max = std::size(BoxPrices);
    quests.box_collection = PointsInABox;
    // After the third box the count is 3, past the end of the table, so the index is held at 2 and
    // the price shown stays 60.
    quests.box_cost_diamond = BoxPrices[std::min(quests.box_count, quests.box_max - 1)];
    quests.box_end_time = isIn(Stage::START, role) ? secondsLeftOf(Day, role) : 0;
    const auto open = std::ranges::count(quests.active_quest, 0u, &XMO_Pickup_Active_Quest_Info::quest_stage);
    // The price is above 0 only in the END stage and while goals are open; buyTheRest() relies on
    // that as its only check. Four open goals cost 4 * 120 = 480, reduced to 288.
    quests.buy_original_price = isIn(Stage::END, role) ? static_cast<uint32_t>(open) * PriceOfAGoal : 0;
    quests.buy_price = quests.buy_original_price * PercentToPay / 100;
    return quests;
}

// Rewards can be claimed only in the START stage. In the END stage the remaining ones have to be
// bought, whatever the points.
void claim(Role& role, const XMO_Get_Pickup_Active_Reward& request) {
    auto& quest =
        requireEntry(questsOf(role).active_quest, &XMO_Pickup_Active_Quest_Info::quest_id, request.quest_id);
    require(isIn(Stage::START, role) && !quest.quest_stage && role.total(COLLECTION) >= quest.quest_target);
    quest.quest_stage = 1;
    XMO_Get_Pickup_Active_Reward_Succeed reply;
    reply.quest_id = quest.quest_id;
    sendWith(role, reply, give(role, quest.reward_list));
}

void buyTheRest(Role& role, const XMO_Get_Pickup_Active_Buy&) {
    // The record is const here, but its entries are held by reference, so their stages can still
    // be changed below.
    const XMO_Pickup_Active_Quest& quests = questsOf(role);
    require(quests.buy_price > 0);
    std::vector<Change> changes{role.pay(DIAMOND, quests.buy_price)};
    for (const auto& quest : quests.active_quest) {
        // Marks the goal as taken and skips it if it already was, so that no reward is given
        // twice.
        if (std::exchange(quest->quest_stage, 1)) continue;
        std::ranges::copy(give(role, quest->reward_list), std::back_inserter(changes));
    }
    sendWith(role, XMO_Get_Pickup_Active_Buy_Succeed(), std::move(changes));
}

void buyBox(Role& role, const XMO_Get_Pickup_Active_Box_Buy&) {
    XMO_Pickup_Active_Quest& quests = questsOf(role);
    require(isIn(Stage::START, role));
    require(quests.box_count < quests.box_max, "SERVER_ERROR_SOLD_OUT");
    const Change paid = role.pay(DIAMOND, quests.box_cost_diamond);
    ++quests.box_count;
    XMO_Get_Pickup_Active_Box_Buy_Succeed reply;
    // The second call works out the price of the next box from the raised count: after the free
    // first box it is 30.
    reply.box_cost_diamond = questsOf(role).box_cost_diamond;
    reply.box_max = quests.box_max;
    reply.box_count = quests.box_count;
    reply.box_end_time = quests.box_end_time;
    sendWith(role, reply, {paid, role.change(COLLECTION, 0, PointsInABox)});
}

// Ranks all roles of the hall by their points, and returns the top places along with the player's
// own line.
XMO_PickUp_Active_Toplist rankingFor(Role& role) {
    using Line = XMO_PickUp_Active_Toplist_Element;
    XMO_PickUp_Active_Toplist list;
    for (Role* other : role.hall.roles()) {
        // Clears points left over from an earlier round, which a player who has not been back
        // since would otherwise still be ranked with.
        if (other->kind != Role::Bot) questsOf(*other);
        const XMO_Attribute_Info_200& who = other->profile;
        // A bot's points are not stored. The dice are seeded with its id, so each call gives the
        // same number while its level stays the same: 0 to 119 at level 10.
        const uint32_t points =
            other->kind == Role::Bot ? Dice(other->id()).below(12 * who.level) : who.battle_collection;
        list.toplist.push_back(
            make<Line>(who.role_id, who.nickname, who.nationality, who.rank_level, 0u, points));
    }
    std::ranges::stable_sort(list.toplist, std::greater{}, &Line::collection);
    for (size_t i = 0; i < list.toplist.size(); ++i) list.toplist[i]->serial = static_cast<uint32_t>(i + 1);
    // Has to be done before the list is cut to 50 lines, so that a player further down still
    // learns their place.
    const Line& own = requireEntry(list.toplist, &Line::role_id, role.id());
    list.cur_serial = own.serial;
    list.cur_nickname = own.nickname;
    list.cur_nationality = own.nationality;
    list.cur_rank_level = own.rank_level;
    list.cur_collection = own.collection;
    list.toplist.resize(std::min<size_t>(list.toplist.size(), std::rbegin(Prizes)->to));
    return list;
}

// Mails the player's prize for the ranking once, after the collecting has ended.
void mailPrize(Role& role) {
    // Updates the saved round number that is read below.
    questsOf(role);
    const bool over = isIn(Stage::END, role) || isIn(Stage::CLOSE, role);
    const int64_t round = role.savedNumber("collection: round");
    // While the collecting still runs, `!over` ends the test before the exchange, so the round is
    // not marked as paid too early. Afterwards it is marked even if the player's place earns
    // nothing.
    if (!over || std::exchange(role.savedNumber("collection: paid round"), round) == round) return;
    const uint32_t place = rankingFor(role).cur_serial;
    for (const Prize& prize : Prizes) {
        // The ranges do not overlap, so at most one letter is sent, and none beyond place 50.
        if (place < prize.from || place > prize.to) continue;
        Letter letter;
        letter.title = "EVENT_PICKUP_PRIZE_MAIL_TITLE";
        letter.text = "EVENT_PICKUP_PRIZE_MAIL";
        for (const Goods& goods : prize.rewards) letter.attach(num(goods.type), goods.model, goods.number);
        sendMail(role, letter);
    }
}

void tellPrizes(Role& role, const XMO_Get_PickUp_Active_Toplist_Reward&) {
    XMO_PickUp_Active_Toplist_Reward list;
    for (const Prize& prize : Prizes) {
        const auto id = static_cast<uint32_t>(list.rewards.size() + 1);
        // The client gets ranges and goods as two flat lists, joined by this id. The serial runs
        // on across the ranges: 1 to 4 for the first prize, 5 to 8 for the second.
        list.rewards.push_back(make<XMO_Reward_Range>(prize.from, prize.to, id, id));
        for (const Goods& goods : prize.rewards) {
            const auto serial = static_cast<uint32_t>(list.details.size() + 1);
            list.details.push_back(
                make<XMO_Reward_Detail>(id, num(goods.type), goods.model, goods.number, serial));
        }
    }
    role.send(list);
}

const Feature collection(46, [](Hall& hall) {
    hall.on<XMO_Get_Pickup_Active_Stage>([](Role& role, const auto&) {
        // Asking for the stage is also what triggers the prize letter; a player who does not ask
        // before the next round begins gets none for this one.
        role.send(stageOf(role.hall));
        mailPrize(role);
    });
    hall.on<XMO_Get_Pickup_Active_Quest>([](Role& role, const auto&) { role.send(questsOf(role)); });
    hall.on<XMO_Get_Pickup_Active_Reward, XMO_Get_Pickup_Active_Reward_Failed>(claim);
    hall.on<XMO_Get_Pickup_Active_Buy, XMO_Get_Pickup_Active_Buy_Failed>(buyTheRest);
    hall.on<XMO_Get_Pickup_Active_Box_Buy, XMO_Get_Pickup_Active_Box_Buy_Failed>(buyBox);
    hall.on<XMO_Get_PickUp_Active_Toplist>([](Role& role, const auto&) { role.send(rankingFor(role)); });
    hall.on<XMO_Get_PickUp_Active_Toplist_Reward>(tellPrizes);

    // Dates the first round back to four days before the start of the current day. A world created
    // at 06:00 is thus 3 days and 6 hours into START, with 5 days and 18 hours left.
    hall.onPopulated.add([&hall] { hall.savedNumber(FirstRound) = hall.now() - hall.now() % Day - 4 * Day; });
    hall.onCreated.add([](Role& role) {
        if (role.kind != Role::Veteran) return;
        // questsOf() must run before the points are added, since its first call in a round resets
        // them. With the first goal taken, 95 points leave the goal of 60 ready to claim and the
        // one of 120 still ahead.
        questsOf(role).active_quest.front()->quest_stage = 1;
        role.change(COLLECTION, 0, 95);
    });
    // Without this, the profile could carry the points of a finished round.
    hall.beforeProfile.add([](Role& role) { questsOf(role); });
});

}  // namespace
}  // namespace hall
