// The day's quests with their boxes, and the week's challenges with theirs.
#include "data/GoalCodes.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Schedule.h"

namespace hall {
namespace {

using enum REWARD_TYPE;
using Task = MISSION_JUMP_TYPE;

// Both lists of boxes use this type. `target` is compared with the active points for a daily box
// and with the week's total score for a challenge box.
struct Box {
    uint32_t target;
    Goods rewards[2];
};

// --- Daily quests ---

struct Quest {
    Task task;
    const char* title;
    uint32_t target;
    Goods rewards[2];
    uint32_t veteran = 0;  // a veteran's initial progress
};
// The position in this table gives the quest its id, and beginAsVeteran() relies on the same
// order. Targets use the units of the steps that are counted: metres for driving, seconds for time
// online. All quests together give 120 active points, so the last box, at 100, can be reached
// without finishing every quest.
constexpr Quest Quests[] = {
    {Task::LOGIN, "QUEST_LOGIN", 1, {{ACTIVE_POINT, 0, 10}, {FUND, 0, 1'000}}},
    {Task::FINISH_WAR, "QUEST_FIGHT", 3, {{ACTIVE_POINT, 0, 20}, {FUND, 0, 3'000}}, 2},
    {Task::WIN, "QUEST_WIN", 1, {{ACTIVE_POINT, 0, 20}, {DIAMOND, 0, 10}}},
    {Task::KILL_TANK, "QUEST_DESTROY", 10, {{ACTIVE_POINT, 0, 20}, {SCORE, 0, 60}}, 6},
    {Task::Travel_meter, "QUEST_DRIVE", 3'000, {{ACTIVE_POINT, 0, 10}, {FUEL, 0, 2}}, 1'150},
    {Task::ONLINE_THIRTY_MINUTES, "QUEST_ONLINE", 1'800, {{ACTIVE_POINT, 0, 10}, {VOUCHER, 0, 2}}, 420},
    {Task::UPDATE_TANK, "QUEST_UPGRADE", 1, {{ACTIVE_POINT, 0, 10}, {FUND, 0, 2'000}}},
    {Task::PAY_MONEY, "QUEST_SPEND_FUND", 10'000, {{ACTIVE_POINT, 0, 10}, {DIAMOND, 0, 5}}, 2'500},
    {Task::PAY_DIAMOND, "QUEST_SPEND_DIAMONDS", 50, {{ACTIVE_POINT, 0, 10}, {VOUCHER, 0, 3}}},
};
constexpr Box ActivenessBoxes[] = {
    {20, {{FUND, 0, 2'000}, {FUEL, 0, 2}}},      {40, {{FUND, 0, 4'000}, {VOUCHER, 0, 2}}},
    {60, {{DIAMOND, 0, 10}, {TECH_PART, 8, 2}}}, {80, {{FUND, 0, 8'000}, {VOUCHER, 0, 4}}},
    {100, {{DIAMOND, 0, 25}, {VIP_TIME, 0, 2}}},
};

// The saved number under this key is the moment up to which time online has been added to the
// quest. Each count moves it forward, so no stretch is counted twice.
const char* const CountedUntil = "time online counted until";

// Returns the saved quests after bringing them up to date: it starts a new day if one has begun
// and adds the time online since the last call. Code that reads or changes the quests must get
// them here, or it may work on yesterday's list.
XMO_Daily_Quest_Info& today(Role& role) {
    auto& day = role.savedRecord<XMO_Daily_Quest_Info>();
    const int64_t now = role.hall.now();
    int64_t since = std::exchange(role.savedNumber(CountedUntil), now);
    if (beginsAnew(Day, role, "quest day")) {
        // Only time since the start of the day belongs to the new list. If the last count was ten
        // minutes before that moment and it is now five minutes after it, five minutes count.
        since = std::max(since, now - now % Day);
        // Active points last for one day, so the whole total is taken away. It is made signed
        // before the minus, since an unsigned number would wrap around.
        role.change(ACTIVE_POINT, 0, -static_cast<int64_t>(role.total(ACTIVE_POINT)));
        day = {};
        for (const Quest& quest : Quests) {
            const auto id = static_cast<uint32_t>(day.quest_list.size() + 1);
            // The login quest starts out complete, as no event advances it later.
            day.quest_list.push_back(make<XMO_Daily_Quest>(id, uint32_t{quest.task == Task::LOGIN},
                                                           quest.target, id, quest.title, "", num(quest.task),
                                                           rewardsOf(quest.rewards)));
        }
        for (const Box& box : ActivenessBoxes) {
            const auto id = static_cast<uint32_t>(day.active_list.size() + 1);
            day.active_list.push_back(
                make<XMO_Daily_Quest_Active>(id, 0u, box.target, rewardsOf(box.rewards)));
        }
    }
    for (const auto& quest : day.quest_list) {
        // The progress stops at the target: 1'700 seconds plus 200 give 1'800. If the quest has
        // been claimed, it is no longer in the list and nothing is counted.
        if (quest->type == Task::ONLINE_THIRTY_MINUTES && since < now)
            quest->progress =
                static_cast<uint32_t>(std::min<int64_t>(quest->progress + now - since, quest->target));
    }
    day.cur_active_point = static_cast<uint32_t>(role.total(ACTIVE_POINT));
    day.expire_sec = secondsLeftOf(Day, role);
    return day;
}

// Adds each step to the open quests of its task and sends the client only those that moved. Steps
// of 0 and finished quests are passed over, so there may be nothing to send.
void advance(Role& role, std::initializer_list<std::pair<Task, uint32_t>> steps) {
    // For a role that is offline, the mark is moved to now first, or today() would count the
    // absence as time online.
    if (!role.online()) role.savedNumber(CountedUntil) = role.hall.now();
    XMO_Daily_Quest_Progress push;
    for (const auto& quest : today(role).quest_list) {
        for (const auto& [task, step] : steps) {
            if (quest->type != task || step == 0 || quest->progress >= quest->target) continue;
            // A quest at 2 of 3 gains 1 from a step of 4. Comparing with the remainder also keeps
            // a large step from overflowing the sum.
            quest->progress += std::min(step, quest->target - quest->progress);
            push.quest_list.push_back(quest);
        }
    }
    if (!push.quest_list.empty()) role.send(push);
}

void claimQuest(Role& role, const XMO_Daily_Quest_Get_Reward& request) {
    auto& open = today(role).quest_list;
    // This is a copy because the entry is erased before its rewards are given. The erased quest
    // can't be found by a second request, so it pays only once.
    const XMO_Daily_Quest quest = requireEntry(open, &XMO_Daily_Quest::quest_id, request.quest_id);
    require(quest.progress >= quest.target);
    std::erase_if(open, [&](const auto& other) { return other->quest_id == quest.quest_id; });
    XMO_Daily_Quest_Get_Reward_Succeed reply;
    reply.quest_id = quest.quest_id;
    sendWith(role, reply, give(role, quest.reward_list));
}

void claimActivenessBox(Role& role, const XMO_Daily_Quest_Active_Get_Reward& request) {
    auto& box = requireEntry(today(role).active_list, &XMO_Daily_Quest_Active::active_id, request.active_id);
    // The points are only compared, not spent, so opening the box at 20 leaves the one at 40
    // within reach.
    require(box.state == 0 && role.total(ACTIVE_POINT) >= box.target);
    box.state = 1;
    XMO_Daily_Quest_Active_Get_Reward_Succeed reply;
    reply.active_id = box.active_id;
    sendWith(role, reply, give(role, box.reward_list));
}

// --- Challenges ---

struct Challenge {
    BATTLE_TYPE battle;
    Activity activity_id;
    const char* text;  // prefix of the challenge's text keys, followed by _TITLE and _TEXT
    uint32_t veteran;
};
// The order matters: score() uses a challenge's position here as its index in the week's list.
constexpr Challenge Challenges[] = {
    {BATTLE_TYPE::FREE_FAK_FUND_TYPE, FundHunt, "CHALLENGE_HUNT", 70},
    {BATTLE_TYPE::TANK_SEASON, TankSeason, "CHALLENGE_CHAMPIONSHIP", 45},
    {BATTLE_TYPE::DOMINATION, Stronghold, "CHALLENGE_DOMINATION", 20},
};
constexpr Box ChallengeBoxes[] = {
    {50, {{FUND, 0, 5'000}, {FUEL, 0, 3}}},         {120, {{DIAMOND, 0, 20}, {VOUCHER, 0, 3}}},
    {200, {{FUND, 0, 15'000}, {TECH_PART, 13, 4}}}, {320, {{DIAMOND, 0, 50}, {VOUCHER, 0, 6}}},
    {500, {{DIAMOND, 0, 100}, {VIP_TIME, 0, 24}}},
};

// Works like today(), but for the week: the lists are rebuilt when a new week begins, and the
// seconds left are calculated on each call.
XMO_Challenge_Quest_List& thisWeek(Role& role) {
    auto& week = role.savedRecord<XMO_Challenge_Quest_List>();
    if (beginsAnew(Week, role, "challenge week")) {
        week = {};
        for (const Challenge& challenge : Challenges) {
            const auto id = static_cast<uint32_t>(week.quest_list.size() + 1);
            const std::string text = challenge.text;
            week.quest_list.push_back(make<XMO_Challenge_Quest>(id, text + "_TEXT", id, text + "_TITLE", 0u,
                                                                challenge.activity_id));
        }
        for (const Box& box : ChallengeBoxes) {
            const auto id = static_cast<uint32_t>(week.box_list.size() + 1);
            week.box_list.push_back(
                make<XMO_Challenge_Quest_Box>(id, box.target, 0u, rewardsOf(box.rewards)));
        }
    }
    week.end_time = secondsLeftOf(Week, role);
    return week;
}

// `challenge` must be an element of Challenges itself, not a copy, because its address gives the
// index: the third element is at distance 2.
void score(Role& role, const Challenge& challenge, uint32_t points) {
    XMO_Challenge_Quest_List& week = thisWeek(role);
    XMO_Challenge_Quest& quest = *week.quest_list[&challenge - Challenges];
    XMO_Challenge_Quest_Score push;
    push.quest_id = quest.id;
    // The points are added first, and the message then gets the new sum: 45 and 20 give 65 in both
    // places.
    push.score = quest.score += points;
    push.total_score = week.total_score += points;
    role.send(push);
}

void claimChallengeBox(Role& role, const XMO_Challenge_Quest_Box_Obtain& request) {
    const XMO_Challenge_Quest_List& week = thisWeek(role);
    auto& box = requireEntry(week.box_list, &XMO_Challenge_Quest_Box::id, request.id);
    // The score of all challenges counts together, and opening a box doesn't reduce it.
    require(!box.has_gave && week.total_score >= box.target);
    box.has_gave = 1;
    XMO_Challenge_Quest_Box_Obtain_Succeed reply;
    reply.id = box.id;
    sendWith(role, reply, give(role, box.reward_list));
}

void countBattle(Role& role, const FinishedBattle& battle) {
    // `won` becomes a step of 1 or 0, and advance() passes over the 0 of a lost battle.
    advance(role, {{Task::FINISH_WAR, 1},
                   {Task::WIN, battle.won},
                   {Task::KILL_TANK, battle.kills},
                   {Task::Travel_meter, battle.metres}});
    for (const Challenge& challenge : Challenges) {
        if (challenge.battle == battle.type) score(role, challenge, challengePoints(battle));
    }
}

// Sets a veteran's progress so that each list has something to claim and something to finish.
void beginAsVeteran(Role& role) {
    // The mark must be set before today() builds the first list, or the time since the start of
    // the day would count as time online.
    role.savedNumber(CountedUntil) = role.hall.now();
    XMO_Daily_Quest_Info& day = today(role);
    // The list was just built and nothing has been claimed, so its positions still match the
    // table. Adding keeps the login quest at 1, which leaves it ready to claim.
    for (size_t i = 0; i < std::size(Quests); ++i) day.quest_list[i]->progress += Quests[i].veteran;
    // This must follow today(), which clears the points for a new day. With 45 points the boxes at
    // 20 and 40 are reached, and since the first is marked as opened, the second is left to claim.
    role.change(ACTIVE_POINT, 0, 45);
    day.active_list.front()->state = 1;
    // The scores of 70, 45 and 20 add up to 135, enough for the boxes at 50 and 120. The first is
    // marked as taken below.
    for (const Challenge& challenge : Challenges) score(role, challenge, challenge.veteran);
    thisWeek(role).box_list.front()->has_gave = 1;
}

const Feature quests(44, [](Hall& hall) {
    hall.on<XMO_Daily_Quest_Info_Get>([](Role& role, const auto&) { role.send(today(role)); });
    hall.on<XMO_Daily_Quest_Get_Reward, XMO_Daily_Quest_Get_Reward_Failed>(claimQuest);
    hall.on<XMO_Daily_Quest_Active_Get_Reward, XMO_Daily_Quest_Active_Get_Reward_Failed>(claimActivenessBox);
    hall.on<XMO_Challenge_Quest_List_Get>([](Role& role, const auto&) { role.send(thisWeek(role)); });
    hall.on<XMO_Challenge_Quest_Box_Obtain, XMO_Challenge_Quest_Box_Obtain_Failed>(claimChallengeBox);

    hall.onCreated.add([](Role& role) {
        if (role.kind == Role::Veteran) beginAsVeteran(role);
    });
    // The count restarts at sign-in, which leaves out the time away.
    hall.onSignedIn.add([](Role& role) { role.savedNumber(CountedUntil) = role.hall.now(); });
    // The call is made for its side effect: it adds the last stretch online before the role
    // leaves.
    hall.onSignedOut.add([](Role& role) { today(role); });
    hall.part<Economy>().onBattleFinished.add(countBattle);
    hall.onServed.add([](Role& role, const XMO_Interface& request) {
        if (dynamic_cast<const XMO_Upgrade_Buy*>(&request)) advance(role, {{Task::UPDATE_TANK, 1}});
    });
    // Spending appears as a negative change, so -300 fund advances its quest by 300. The number is
    // widened before the minus, because the lowest 32-bit value has no positive counterpart.
    hall.onChanged.add([](Role& role, const XMO_Resources_Change& change) {
        if (change.number >= 0 || !role.online() || (change.type != FUND && change.type != DIAMOND)) return;
        const auto spent = static_cast<uint32_t>(-int64_t{change.number});
        advance(role, {{change.type == FUND ? Task::PAY_MONEY : Task::PAY_DIAMOND, spent}});
    });
});

}  // namespace

// A win with 3 kills gives 23 points and a defeat with 3 kills gives 13. A battle of a type that
// no challenge names gives 0, whatever the kills.
uint32_t challengePoints(const FinishedBattle& battle) {
    const bool counts = std::ranges::count(Challenges, battle.type, &Challenge::battle) > 0;
    return counts ? (battle.won ? 20 : 10) + battle.kills : 0;
}

}  // namespace hall
