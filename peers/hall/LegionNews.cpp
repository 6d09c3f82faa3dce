// A legion's chat, its team battles, and the help that its members give each other.
#include "data/BattleCodes.h"
#include "data/rows/BattleRows.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/TankMessages.h"
#include "net/messages/TechMessages.h"
#include "peers/hall/Chat.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Legions.h"
#include "shell/DateText.h"

// clang-format off
#include "shell/DescribeRecords.h"
// Keeps a saved diary for each legion and runs the traffic around it. Requests from players arrive
// through the handlers registered at the end of the anonymous namespace; they change the diary and
// the player's saved counts, then answer the player or tell the whole legion. A request for help
// is posted by ask(), looked up by openTo(), carried out by help() and removed by close() when
// enough members have helped. Bots use the same functions, either on a timer after a player has
// asked or when small talk lets one act. Chat and battle lists drop their oldest entry when they
// are full.
RECORD(LegionDiary,
    (u32, army_id),
    (list<XMO_LegionMsg>, news),
    (list<XMO_Army_Assist_Chat_Msg>, assists),  // open requests for help
    (list<XMO_NewLegionTeamResultMsg>, battles));
RECORD(LegionDiaries, (list<LegionDiary>, diaries));
// clang-format on

namespace hall {

namespace {

using News = LEGION_MSG_TYPE;
using Assist = XMO_Army_Assist_Chat_Msg;

// MaxKept limits the news and battle lists through append(). MaxOpenAssists is enforced in ask(),
// which closes the oldest request to make room.
constexpr size_t MaxKept = 50, MaxOpenAssists = 8;
constexpr uint32_t TechParts = 1, TankPartWork = 2, TechWork = 3;  // kinds of help
constexpr uint32_t PartsAsked = 5, HelpersAsked = 5, FundForHelp = 500;
// A period is 8 hours, or 28800 seconds. The two maxima apply to one player within one period.
constexpr uint32_t AssistPeriod = 8 * 3600, MaxRequests = 2, MaxRewards = 10;
constexpr uint32_t Won = 8, Lost = 9, Drawn = 10;

Legions& legionsOf(const Role& role) { return role.hall.part<Legions>(); }

// Finds the diary or creates an empty one, so callers never have to handle a missing diary. The
// search is linear over all diaries.
LegionDiary& diaryOf(Hall& hall, uint32_t army_id) {
    auto& diaries = hall.savedRecord<LegionDiaries>().diaries;
    const auto found = std::ranges::find(diaries, army_id, &LegionDiary::army_id);
    if (found != diaries.end()) return **found;
    diaries.emplace_back(make<LegionDiary>())->army_id = army_id;
    return *diaries.back();
}

template <class Item>
void append(std::vector<Ref<Item>>& list, Ref<Item> item) {
    // One item is added per call, so removing one is enough to stay at 50. The front is the oldest
    // entry only as long as callers append in order of time.
    list.push_back(std::move(item));
    if (list.size() > MaxKept) list.erase(list.begin());
}

// Returns null if no bot matches. Passing 0 as army_id picks among the bots that belong to no
// legion, which is how letBotAct() finds recruits.
Role* anyBot(Hall& hall, Dice& dice, uint32_t army_id) {
    std::vector<Role*> bots = hall.roles();
    std::erase_if(bots,
                  [&](Role* role) { return role->kind != Role::Bot || role->profile.army_id != army_id; });
    return bots.empty() ? nullptr : dice.pick(bots);
}

// --- History ---

std::vector<Ref<XMO_LegionTeamMemberMsg>> teamOf(Hall& hall, const Legion& legion, Dice& dice) {
    std::vector<Ref<XMO_LegionTeamMemberMsg>> team;
    const auto roles = hall.part<Legions>().rolesOf(legion);
    // Takes up to three neighbours from a random start and wraps around at the end, so nobody
    // appears twice. With 5 roles and a start of 4, the team is 4, 0, 1.
    const size_t first = dice.below(static_cast<uint32_t>(roles.size()));
    for (size_t i = 0; i < std::min<size_t>(3, roles.size()); ++i) {
        Role& role = *roles[(first + i) % roles.size()];
        team.push_back(
            make<XMO_LegionTeamMemberMsg>(role.profile.nickname, role.id(), tankInUse(role).model_id));
    }
    return team;
}

// Returns the legion's past battles. At the first call, invents a dozen for a legion that was created
// together with the world.
std::vector<Ref<XMO_NewLegionTeamResultMsg>>& battlesOf(Hall& hall, const Legion& legion) {
    auto& battles = diaryOf(hall, legion.army_id).battles;
    // Only an empty list is filled, and only for ids up to Seeded; a legion founded later starts
    // with no battles.
    if (!battles.empty() || legion.army_id > Legions::Seeded) return battles;
    // Seeding with the legion's id gives each legion its own sequence of draws.
    Dice dice(legion.army_id);
    const auto cups = [&](bool won) { return won ? dice.between(7, 12) : dice.between(1, 5); };
    // Runs 12 times, from 84 hours ago down to 7. A step that draws the legion itself as its
    // opponent is skipped, so the list can end up shorter.
    for (uint32_t hoursAgo = 84; hoursAgo > 0; hoursAgo -= 7) {
        const Legion& other = *dice.pick(hall.part<Legions>().all());
        if (&other == &legion) continue;
        auto& battle = *battles.emplace_back(make<XMO_NewLegionTeamResultMsg>());
        // The legion's own score, cups and team are stored in the battle itself; armys holds only
        // the opponent.
        auto& rival = *battle.armys.emplace_back(make<XMO_NewLegionTeamResultMsgElement>());
        battle.msg_id = static_cast<int32_t>(++hall.savedNumber("legion news"));
        // The random part is less than an hour and the steps are 7 hours apart, so the battles
        // stay in order, oldest first, and all lie in the past. append() relies on that order when
        // it drops the front.
        battle.msg_time_stamp = hall.now() - hoursAgo * 3600 + dice.below(3600);
        battle.battle_type = num(BATTLE_TYPE::LEGION_VS_LEGION_TYPE);
        battle.member = teamOf(hall, legion, dice);
        battle.score = dice.between(4, 12);
        rival.score = dice.between(3, 11);
        // The result is seen from this legion's side: 9 to 6 is Won, 6 to 9 is Lost and 6 to 6 is
        // Drawn.
        battle.msg_type = battle.score > rival.score ? Won : battle.score < rival.score ? Lost : Drawn;
        battle.lvl_cup = cups(battle.msg_type == Won);
        // A win draws from 7 to 12 cups and anything else from 1 to 5. After a draw the rival
        // copies this legion's number instead of rolling its own, so both sides get the same.
        rival.lvl_cup = battle.msg_type == Drawn ? battle.lvl_cup : cups(battle.msg_type == Lost);
        rival.army_id = other.army_id;
        rival.army_name = other.army_name;
        rival.new_match_army_icon = other.new_army_icon;
        rival.match_member = teamOf(hall, other, dice);
    }
    return battles;
}

// An army_id of 0 in the request stands for the player's own legion. If no legion is found, the
// reply is still sent, without battles.
void sendHistory(Role& role, const XMO_LegionTeamResultMsgList_Request& request) {
    XMO_NewLegionTeamResultMsgList_Response reply;
    if (const Legion* legion =
            legionsOf(role).find(request.army_id ? request.army_id : role.profile.army_id)) {
        reply.army_id = legion->army_id;
        reply.army_name = legion->army_name;
        reply.new_army_icon = legion->new_army_icon;
        reply.msg_list = battlesOf(role.hall, *legion);
    }
    role.send(reply);
}

// --- Help ---

XMO_Army_Assist_Info_Notice& countsOf(Role& role) {
    auto& counts = role.savedRecord<XMO_Army_Assist_Info_Notice>();
    const uint32_t now = role.hall.now();
    // The number of the current period is stored at each call, and a change since the last call
    // clears the counts. The reset therefore happens on first use in a new period, even if the
    // player was away when it began. Call this function rather than reading the saved record
    // directly, or the counts may belong to an old period.
    if (std::exchange(role.savedNumber("assist period"), now / AssistPeriod) != now / AssistPeriod)
        counts = {};
    // Written at every call because the reset above clears the maxima along with the counts.
    counts.max_request_blue_print_count = MaxRequests;
    counts.max_reward_blue_print_count = MaxRewards;
    // Periods start at multiples of 28800 seconds for all players alike. At now = 100000 the
    // period is 3 and 15200 seconds remain; exactly on a boundary the result is a full 28800,
    // never 0.
    counts.next_assist_fresh_time_val = AssistPeriod - now % AssistPeriod;
    return counts;
}

// Removes the request from the diary and tells the legion to drop it. The guid is passed by value
// because ask() reads it from the very request that is erased here.
void close(Hall& hall, const Legion& legion, uint32_t guid) {
    std::erase_if(diaryOf(hall, legion.army_id).assists,
                  [&](const auto& open) { return open->msg_Guid == guid; });
    XMO_Army_Assist_Chat_Remove_Notice removal;
    removal.msg_guid = guid;
    hall.part<Legions>().tell(legion, removal);
}

// Finds a request that this helper may still serve. It is refused if it is no longer open, if it
// is the helper's own, or if the helper is already in its donater_list; all three give the same
// error. The handle is returned by value, not as a reference into the list, because help() may
// erase the list entry through close().
Ref<Assist> openTo(Role& helper, uint32_t guid) {
    const auto& assists = diaryOf(helper.hall, legionsOf(helper).own(helper).army_id).assists;
    const auto found = std::ranges::find(assists, guid, &Assist::msg_Guid);
    require(found != assists.end() && (*found)->sender_role_id != helper.id() &&
                std::ranges::count((*found)->donater_list, helper.id(),
                                   &XMO_Army_Assist_Donater_ID::player_id) == 0,
            "SERVER_ERROR_ASSIST_DONE");
    return *found;
}

// Helps the member who has asked: adds one part of a technology, or shortens the remaining time of an upgrade
// or of research by 5 %.
void help(Role& helper, const Ref<Assist>& request) {
    Role& asker = *helper.hall.find(request->sender_role_id);
    // Whole-number division: 3600 seconds become 3420, the next help makes it 3249, and five helps
    // leave 2787. Below 20 seconds nothing is taken off.
    const auto shorten = [](uint32_t& seconds) { seconds -= seconds / 20; };
    // Must come before shorten(), so that the 5 % is taken from the time that is left now.
    updateGarageTimers(asker);
    if (request->msg_type == TechParts) {
        asker.push({asker.change(REWARD_TYPE::TECH_PART, request->blue_print_type, 1)});
    } else if (request->msg_type == TechWork) {
        // If the technology or the tank cannot be found, nothing is shortened, but the help is
        // still recorded below and counts towards closing the request.
        if (auto* tech = techOf(asker, request->upgrade_type)) {
            shorten(tech->left_time);
            asker.send(progressOf(*tech));
        }
    } else if (Tank* tank = tankOf(asker, request->tank_model)) {
        shorten(partOf(*tank, request->upgrade_type).finish_time);
        asker.send(*timesOf(*tank));
    }
    // This entry is what makes openTo() refuse a second help from the same member.
    request->donater_list.push_back(make<XMO_Army_Assist_Donater_ID>(helper.id()));
    const Legion& legion = legionsOf(helper).own(helper);
    // The help that reaches the maximum closes the request, and the legion gets only the removal
    // notice. Before that, the legion gets the request again with its new count.
    if (++request->loading_show_cur >= request->loading_show_max)
        return close(helper.hall, legion, request->msg_Guid);
    legionsOf(helper).tell(legion, *request);
}

// Posts a request for help. If a player asks, two bots help.
Assist& ask(Role& role, Assist request) {
    Hall& hall = role.hall;
    const Legion& legion = legionsOf(role).own(role);
    // Draws from the same saved counter as the ids of the invented battles, so the two never share
    // a number.
    request.msg_Guid = static_cast<uint32_t>(++hall.savedNumber("legion news"));
    request.msg_create_time_stamp = hall.now();
    request.sender_role_id = role.id();
    request.sender_role_name = role.profile.nickname;
    request.sender_nation_flag = role.profile.nationality;
    request.loading_show_max = request.msg_type == TechParts ? PartsAsked : HelpersAsked;
    auto& open = diaryOf(hall, legion.army_id).assists;
    // Keeps at most 8 requests open per legion. The oldest one is closed even if it still lacks
    // helpers, and the legion is told.
    if (open.size() >= MaxOpenAssists) close(hall, legion, open.front()->msg_Guid);
    legionsOf(role).tell(legion, request);
    // The second bot answers after twice the delay of the first. Requests by bots get no such
    // answer.
    for (int hand = 1; hand <= 2 && role.kind != Role::Bot; ++hand) {
        // The timer keeps the guid and the legion's id instead of the request, which may be closed
        // by the time it fires; openTo() then looks it up afresh.
        hall.after(hand * legionsOf(role).answerMs,
                   [&hall, guid = request.msg_Guid, id = legion.army_id, hand] {
                       // Gives each pair of request and hand its own seed: guid 7 yields 15 and
                       // 16, guid 8 yields 17 and 18. Both hands can still pick the same bot, in
                       // which case the second is refused and the player gets one help only.
                       Dice dice(guid * 2 + hand);
                       try {
                           if (Role* bot = anyBot(hall, dice, id)) help(*bot, openTo(*bot, guid));
                       } catch (const Refusal&) {  // the request is closed, or the bot has already helped
                       }
                   });
    }
    // Returns the stored request, not the parameter, so that seedNews() can change its time and
    // count afterwards.
    return *open.emplace_back(make<Assist>(request));
}

// Describes the upgrade of a tank part. The level sent is the one being built, so a part at level
// 4 is announced as 5. Whether an upgrade is running is not checked here; askForTankWork() does
// that first.
Assist workOn(const Tank& tank, const TankPart& part) {
    Assist request;
    request.msg_type = TankPartWork;
    request.tank_model = tank.model_id;
    request.upgrade_type = part.upgrade_type_id;
    request.upgrade_level = part.upgrade_level + 1;
    return request;
}

void askForTankWork(Role& role, const XMO_Army_Assist_Upgrade_Request& request) {
    // Timers are updated before the check, so that an upgrade whose time has run out is not taken
    // for a running one.
    updateGarageTimers(role);
    Tank* tank = tankOf(role, request.tank_model_id);
    require(tank);
    TankPart& part = partOf(*tank, request.upgrate_type);
    require(part.is_started && !part.is_assisted);
    ask(role, workOn(*tank, part));
    // Allows one request per upgrade. It is set only after ask() has returned, so a refusal there
    // leaves the player free to ask again.
    part.is_assisted = 1;
    role.send(XMO_Army_Assist_Upgrade_Response());
}

void askForTechWork(Role& role, const XMO_Army_Assist_Upgrade_Tech_Request& request) {
    updateGarageTimers(role);
    auto* tech = techOf(role, request.tech_id);
    // Research counts as running while left_time is above 0, and it can be announced once only.
    require(tech && tech->left_time > 0 && !tech->is_assist);
    Assist work;
    work.msg_type = TechWork;
    // help() finds the technology through upgrade_type, so that field must be filled as well as
    // the blue_print one.
    work.upgrade_type = work.blue_print_upgrade_type = tech->type;
    work.upgrade_level = work.blue_print_upgrade_level = tech->level;
    ask(role, work);
    tech->is_assist = 1;
    role.send(XMO_Army_Assist_Upgrade_Response());
}

void askForParts(Role& role, const XMO_Army_Assist_BluePrint_Request& request) {
    auto& counts = countsOf(role);
    // Checked before posting and counted after it, so a request that is refused, for example for
    // an unknown technology, does not use up one of the two.
    require(counts.cur_request_blue_print_count < MaxRequests);
    legionsOf(role).askForParts(role, request.request_blue_print_type);
    ++counts.cur_request_blue_print_count;
    XMO_Army_Assist_BluePrint_Response reply;
    reply.fresh_notice = {make<XMO_Army_Assist_Info_Notice>(counts)};
    role.send(reply);
}

// Moves one part from the giver to the asker: pay() takes it here and help() credits it there.
// Both checks come before the payment, so a closed request or one of another kind costs the giver
// nothing.
void giveParts(Role& role, const XMO_Army_Assist_BluePrint_Donate_Req& gift) {
    const auto request = openTo(role, gift.donate_msg_guid);
    require(request->msg_type == TechParts);
    XMO_Army_Assist_BluePrint_Donate_Rsp reply;
    reply.resource_change = {role.pay(REWARD_TYPE::TECH_PART, request->blue_print_type, 1)};
    auto& counts = countsOf(role);
    // After 10 rewards in a period a member can still give parts, but receives no more fund for
    // it. The rewards of one period thus add up to at most 5000.
    if (counts.cur_reward_blue_print_count < MaxRewards) {
        ++counts.cur_reward_blue_print_count;
        reply.resource_change.push_back(role.change(REWARD_TYPE::FUND, 0, FundForHelp));
    }
    ++Legions::memberOf(legionsOf(role).own(role), role.id())->bp_donate_count;
    help(role, request);
    reply.notice_info = {make<XMO_Army_Assist_Info_Notice>(counts)};
    reply.role_msg_id = role.serial();
    role.send(reply);
}

void helpWithUpgrade(Role& role, const XMO_Army_Assist_Upgrade_Donate_Request& hand) {
    const auto request = openTo(role, hand.msg_guid_id);
    // Parts have to go through giveParts(), which takes one from the giver; without this check
    // help() would hand out a part that nobody paid for.
    require(request->msg_type != TechParts);
    help(role, request);
    XMO_Army_Assist_Upgrade_Donate_Response reply;
    // This reward is not counted in cur_reward_blue_print_count, which covers gifts of parts only.
    reply.resource_change = {role.change(REWARD_TYPE::FUND, 0, FundForHelp)};
    reply.role_msg_id = role.serial();
    role.send(reply);
}

// --- Bots ---

constexpr const char* Lines[] = {"Anyone up for a team battle?",
                                 "Thanks for the parts, that finished my Repair kit.",
                                 "Don't take the bridge head on. Go round by the fords.",
                                 "Back in ten minutes, out of fuel.",
                                 "Good games tonight, all of you.",
                                 "Who bids for us in the next auction?",
                                 "New barrel is done. Let them come.",
                                 "We are close to the next medal, keep it up."};

// Lets one bot do something in the legion. Of ten equally likely deeds, one brings in a stranger,
// one asks for parts, one asks for help with a tank and seven are chat. A legion without bots
// always tries to bring in a stranger.
void letBotAct(Hall& hall, Legion& legion, Dice& dice) {
    Legions& legions = hall.part<Legions>();
    Role* bot = anyBot(hall, dice, legion.army_id);
    const uint32_t deed = dice.below(10);
    if (deed == 0 || !bot) {
        Role* stranger = anyBot(hall, dice, 0);
        // With a limit of 30, a legion of 27 still takes a bot and one of 28 does not, so bots
        // leave at least two places free.
        if (!stranger || legion.members.size() + 2 >= legion.limit_member) return;  // leaves room for players
        if (legion.army_mode == Legions::Open) legions.admit(legion, *stranger);
        // In any mode other than these two the stranger does nothing.
        if (legion.army_mode == Legions::OnRequest) legions.askToJoin(legion, *stranger);
    } else if (deed == 1) {
        // The numbers drawn must be ids in the DB_TECH table, since askForParts() refuses any
        // other.
        legions.askForParts(*bot, dice.between(1, 8));
    } else if (deed == 2) {
        ask(*bot, workOn(tankInUse(*bot), partOf(tankInUse(*bot), dice.between(1, 5))));
    } else {
        legions.post(legion, News::CHITCHAT, *bot, dice.pick(Lines));
    }
}

// Connects the functions above to a hall: counts are sent after the profile and at each new
// period, small talk may wake a bot, and each request type gets its handler.
const Feature news(30, [](Hall& hall) {
    hall.afterProfile.add([](Role& role) { role.send(countsOf(role)); });
    // Clients never ask how much help they may still request, so all online players are told when a new
    // period resets the counts.
    hall.onUpdate.add([&hall, told = hall.now() / AssistPeriod]() mutable {
        // The lambda is mutable because told has to survive from one update to the next. It starts
        // at the current period, so nothing is sent until the first change, and then once per
        // period.
        const uint32_t period = hall.now() / AssistPeriod;
        if (std::exchange(told, period) == period) return;
        for (Role* role : hall.online()) role->send(countsOf(*role));
    });
    hall.part<Chat>().onSmallTalk.add([&hall](Role& player, Dice& dice) {
        Legion* legion = hall.part<Legions>().of(player);
        if (legion && dice.chance(40)) letBotAct(hall, *legion, dice);
    });

    hall.on<XMO_LegionMsg>([](Role& role, const XMO_LegionMsg& line) {
        Legion* legion = legionsOf(role).of(role);
        // Clients may post chat only. Other kinds of news, such as REQUEST_JOIN, come from the
        // server's own calls, and the sender is taken from the role rather than from the message.
        if (legion && line.msg_type == News::CHITCHAT)
            legionsOf(role).post(*legion, News::CHITCHAT, role, line.msg_matter);
    });
    hall.on<XMO_LegionMsgList_Request>([](Role& role, const auto&) {
        XMO_LegionMsgList_Response reply;
        // A player without a legion has army_id 0 and gets the list of the diary under that id,
        // which diaryOf() creates if needed.
        reply.msg_list = diaryOf(role.hall, role.profile.army_id).news;
        role.send(reply);
    });
    hall.on<XMO_Army_Assist_Chat_Msg_List_Req>([](Role& role, const auto&) {
        XMO_Army_Assist_Chat_Msg_List reply;
        reply.chat_list = diaryOf(role.hall, role.profile.army_id).assists;
        role.send(reply);
    });
    hall.on<XMO_LegionTeamResultMsgList_Request>(sendHistory);
    hall.on<XMO_Army_Assist_Upgrade_Request, XMO_Army_Assist_Upgrade_Response>(askForTankWork);
    hall.on<XMO_Army_Assist_Upgrade_Tech_Request, XMO_Army_Assist_Upgrade_Response>(askForTechWork);
    hall.on<XMO_Army_Assist_BluePrint_Request, XMO_Army_Assist_BluePrint_Response>(askForParts);
    hall.on<XMO_Army_Assist_BluePrint_Donate_Req, XMO_Army_Assist_BluePrint_Donate_Rsp>(giveParts);
    hall.on<XMO_Army_Assist_Upgrade_Donate_Request, XMO_Army_Assist_Upgrade_Donate_Response>(helpWithUpgrade);
});

}  // namespace

std::vector<Ref<XMO_LegionMsg>>& Legions::newsOf(const Legion& legion) {
    return diaryOf(_hall, legion.army_id).news;
}

// Stores a news item, then sends it to the legion. The oper fields name the member the news is
// about; without a concerned role they repeat the sender. The item is returned so that seedNews()
// can set an earlier time on it.
Ref<XMO_LegionMsg> Legions::post(Legion& legion, News type, const Role& sender, const std::string& matter,
                                 const Role* concerned) {
    auto item = make<XMO_LegionMsg>();
    item->msg_id = nextId();
    item->msg_type = num(type);
    item->msg_matter = matter;
    item->oper_time = dateText(item->msg_time_stamp = _hall.now());
    item->sender_id = sender.id();
    item->sender_nickname = sender.profile.nickname;
    item->sender_nationality = sender.profile.nationality;
    item->sender_rank_level = sender.profile.rank_level;
    item->oper_id = (concerned ? *concerned : sender).id();
    item->oper_nickname = (concerned ? *concerned : sender).profile.nickname;
    append(newsOf(legion), item);
    tell(legion, *item);
    _hall.touch();
    return item;
}

// Each team has a single news item, which is updated. Only the players concerned are told that somebody has
// joined or declined, so the other members keep seeing the invitation.
void Legions::post(Legion& legion, XMO_LegionTeamMsg& item) {
    constexpr uint32_t Joined = 3, Declined = 5;
    // Refers to the id last sent to the whole legion for this team. Joined and Declined reuse it,
    // so they update the existing item instead of adding one.
    int32_t& newest = _teamItems[item.team_id];
    if (item.msg_type == Declined) {
        item.msg_id = newest;
        return _hall.find(item.sender_id)->send(item);
    }
    if (item.msg_type == Joined) {  // names the team's leader as the sender
        // The leader is the first entry of members, so the list must not be empty here; at()
        // throws if it is.
        const Role& leader = *_hall.find(item.members.at(0)->role_id);
        item.msg_id = newest;
        item.sender_id = leader.id();
        item.sender_nickname = leader.profile.nickname;
        item.sender_nationality = leader.profile.nationality;
        for (const auto& member : item.members) _hall.find(member->role_id)->send(item);
        return;
    }
    item.msg_id = nextId();
    // Tells clients which item the new one replaces: if the last id was 41 and the new one is 57,
    // the item goes out with msg_id 57 and old_msg_id 41. Team items are not added to the diary.
    item.old_msg_id = std::exchange(newest, item.msg_id);
    tell(legion, item);
}

void Legions::post(Legion& legion, XMO_NewLegionTeamResultMsg result) {
    result.msg_id = nextId();
    result.msg_time_stamp = _hall.now();
    tell(legion, result);
    // Goes through battlesOf() and not diaryOf(), because the invented history is only created
    // while the list is empty. Storing a real result first would leave a seeded legion without its
    // past. The move comes last, after tell() has used the result.
    append(battlesOf(_hall, legion), make<XMO_NewLegionTeamResultMsg>(std::move(result)));
}

// Refuses a technology that is not in the table. The limit per period is not checked here but in
// the handler of the same name, so bots and seedNews() are not bound by it.
Assist& Legions::askForParts(Role& role, uint32_t tech) {
    require(table<DB_TECH>().find(&DB_TECH::id, tech) != nullptr);
    Assist request;
    request.msg_type = TechParts;
    request.blue_print_type = tech;
    return ask(role, request);
}

// Invents the legion's last hour: some chat, two requests for help and one to join.
void seedNews(Hall& hall, Legion& legion) {
    Legions& legions = hall.part<Legions>();
    const std::vector<Role*> members = legions.rolesOf(legion);
    const auto ago = [&](uint32_t minutes) { return hall.now() - minutes * 60; };
    // Each entry gives the speaker's index in members, the index in Lines and the age in minutes,
    // oldest first. {3, 4, 58} makes member 3 say "Good games tonight, all of you." 58 minutes
    // ago. The legion needs at least nine members, and reordering Lines changes this talk.
    const struct {
        size_t member, line;
        uint32_t minutesAgo;
    } talk[] = {{3, 4, 58}, {6, 1, 31}, {6, 6, 30}, {1, 7, 12}, {8, 0, 4}};
    for (const auto& said : talk)
        legions.post(legion, News::CHITCHAT, *members[said.member], Lines[said.line])->msg_time_stamp =
            ago(said.minutesAgo);

    Assist& parts = legions.askForParts(*members[4], 8);
    parts.msg_create_time_stamp = ago(22);
    // Shows the request as if two of the five parts had been given. No donors are listed, so any
    // other member can still help, and three more parts close it.
    parts.loading_show_cur = 2;
    Tank& tank = tankInUse(*members[5]);
    ask(*members[5], workOn(tank, partOf(tank, 4))).msg_create_time_stamp = ago(9);
    legions.post(legion, News::REQUEST_JOIN, *hall.roles().back())->msg_time_stamp = ago(2);
}

}  // namespace hall
