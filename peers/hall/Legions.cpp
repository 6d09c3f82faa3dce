// Legions: finding, founding, joining and leaving one, and what its officers do.
#include "peers/hall/Legions.h"

#include "data/StoreCodes.h"
#include "data/rows/LegionRows.h"
#include "data/rows/StoreRows.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/LandWarMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Standings.h"
#include "runtime/base/Strings.h"
#include "runtime/base/Unicode.h"
#include "shell/DateText.h"

// clang-format off
#include "shell/DescribeRecords.h"
// The legions are kept in ascending order of army_id: newLegion() appends with a rising number,
// and discharge() only removes. find() searches by halves and depends on this, so sort or filter a
// copy of the list, as list() does, and not the list itself.
RECORD(LegionRoll, (list<XMO_Army_Info>, legions));
// clang-format on

namespace hall {

namespace {

using enum ARMY_ACCESS;
using News = LEGION_MSG_TYPE;

constexpr const char *NoSuchLegion = "SERVER_ERROR_ARMY_NOT_EXIST",
                     *LowAccess = "SERVER_ERROR_ARMY_LOW_ACCESS", *InALegion = "SERVER_ERROR_ALREADY_IN_ARMY",
                     *Full = "SERVER_ERROR_ARMY_FULL";
constexpr uint32_t MaxMembers = 50, FirstLegionDiamonds = 50, MinRankToFound = 3;
// Values of msg_sub_type in the notices that leaveNotice() stores for absent players.
constexpr int32_t WasRefused = 1, WasKickedOut = 2, AccessChanged = 3;

// The role must be a member of this legion, since memberOf() returns null for others and the
// result is used unchecked. kick() and setAccess() therefore compare of(member) with the legion
// before they call this.
uint32_t accessOf(const Legion& legion, const Role& role) {
    return Legions::memberOf(legion, role.id())->access;
}
bool hasRoom(const Legion& legion) { return legion.members.size() < legion.limit_member; }

// Needs at least one member. Among members with equal access the first in the list wins, which is
// the one enrolled earliest, because enrol() appends.
Member& highestOf(const Legion& legion) {
    return **std::ranges::max_element(legion.members, {}, &Member::access);
}

// Fills the fields that the replies to founding and joining share.
template <class Reply>
Reply welcome(Role& role, const Legion& legion) {
    // Call this after enrol(), which sets the join time that is read here, and before
    // payFirstLegionBonus(), so that the reply shows the money as it was before the bonus.
    Reply reply;
    reply.army_id = legion.army_id;
    reply.army_name = legion.army_name;
    reply.army_icon = 1;
    reply.new_army_icon = legion.new_army_icon;
    reply.has_legion_cup = legion.has_legion_cup;
    reply.join_army_time = role.profile.join_army_time;
    reply.has_join_army_bonus = 1;
    reply.money_current = role.profile.money;
    reply.role_message_id = role.serial();
    return reply;
}

void payFirstLegionBonus(Role& role) {
    // The exchange comes first in the condition, so the flag is set for bots too, though they get
    // nothing. Whoever leaves and joins again finds the flag set and is not paid twice.
    if (std::exchange(role.profile.has_join_army_bonus, 1) || role.kind == Role::Bot) return;
    role.push({role.change(REWARD_TYPE::DIAMOND, 0, FirstLegionDiamonds)});
}

}  // namespace

std::vector<Ref<Legion>>& Legions::all() { return _hall.savedRecord<LegionRoll>().legions; }

Legion* Legions::find(uint32_t id) {
    // The search gives the first legion whose id is not below the wanted one, so the id must still
    // be compared. With legions 1, 2 and 4, a search for 3 stops at 4 and returns null, and a
    // search for 9 reaches the end.
    const auto found = std::ranges::lower_bound(all(), id, {}, &Legion::army_id);
    return found != all().end() && (*found)->army_id == id ? found->get() : nullptr;
}

Legion& Legions::own(const Role& role, ARMY_ACCESS least) {
    Legion* legion = of(role);
    require(legion, NoSuchLegion);
    // Levels are compared as numbers, so a right that needs ADDONLY is also open to every level
    // with a higher value.
    require(accessOf(*legion, role) >= num(least), LowAccess);
    return *legion;
}

Member* Legions::memberOf(const Legion& legion, uint32_t role_id) {
    const auto found = std::ranges::find(legion.members, role_id, &Member::role_id);
    return found != legion.members.end() ? found->get() : nullptr;
}

std::vector<Role*> Legions::rolesOf(const Legion& legion) {
    // Keeps the order of the member list. The team battles rely on this when they take the first
    // four roles as the defenders of a legion.
    std::vector<Role*> roles;
    for (const auto& member : legion.members) roles.push_back(_hall.find(member->role_id));
    return roles;
}

void Legions::tell(const Legion& legion, const XMO_Interface& message) {
    for (const Role* role : rolesOf(legion)) role->send(message);
}

XMO_Army_Info Legions::recordOf(const Legion& legion) {
    // Nickname, rank, online state and founder are filled in at each call from the roles as they
    // are now, so a changed nickname appears without any update to the legion.
    XMO_Army_Info record = copyOf(legion);
    for (const auto& member : record.members) {
        const Role& role = *_hall.find(member->role_id);
        member->role_nickname = role.profile.nickname;
        member->role_nationality = role.profile.nationality;
        member->role_rank_level = role.profile.rank_level;
        // A bot's state is drawn from a dice seeded with its id and the current quarter of an
        // hour, so it stays the same between two requests and changes later. For bot 7, the times
        // 1800 to 2699 give the seed 7 + 2 = 9, and from 2700 on the seed is 10.
        member->online_state =
            role.kind == Role::Bot ? Dice(role.id() + _hall.now() / 900).below(3) : role.online();
        member->is_founder = member->access == FOUNDER;
        if (member->is_founder) record.founder_name = role.profile.nickname;
    }
    // Listeners get the record last, when the members' fields are complete, and what they add goes
    // to the caller with it.
    onRecord.tell(record);
    return record;
}

// --- Joining and leaving ---

void Legions::enrol(Legion& legion, Role& role, ARMY_ACCESS access) {
    // Membership is held in two places, the member list and the profile's army_id, and both must
    // change together here and in discharge(). Nothing is checked: the caller has to make sure
    // that there is room and that the role is in no other legion.
    Member& member = *legion.members.emplace_back(make<Member>());
    member.role_id = role.id();
    member.access = num(access);
    member.join_time = dateText(_hall.now());
    legion.total_member = static_cast<uint32_t>(legion.members.size());
    role.profile.army_id = legion.army_id;
    role.profile.join_army_time = static_cast<int32_t>(_hall.now());
    _hall.touch();
}

// Removes the role from the legion, and deletes the legion if nobody is left. If the founder leaves, the
// member with the highest access takes over.
void Legions::discharge(Legion& legion, Role& role) {
    // Listeners are told while the role is still in the member list and its profile still names
    // the legion. The team battles use this to take the role out of its team.
    onLeaving.tell(role);
    std::erase_if(legion.members, [&](const auto& member) { return member->role_id == role.id(); });
    legion.total_member = static_cast<uint32_t>(legion.members.size());
    role.profile.army_id = 0;
    _hall.touch();
    if (legion.members.empty()) {
        // The id is copied into the lambda because the legion may be destroyed while the rest of
        // the list is still being searched. After this line the caller's reference to the legion
        // must not be used.
        std::erase_if(all(), [id = legion.army_id](const auto& each) { return each->army_id == id; });
    } else if (Member& heir = highestOf(legion); heir.access != FOUNDER) {
        // Keeps the rule that a legion with members has a founder. If a founder leaves a manager
        // and two members with ADDONLY behind, the manager is promoted. When someone else leaves,
        // the founder is still the highest and nothing happens.
        heir.access = num(FOUNDER);
        post(legion, News::ACCESS_CHANGED, role, std::to_string(heir.access), _hall.find(heir.role_id));
    }
}

void Legions::welcomeMember(Legion& legion, Role& role) {
    // Enrols first, since welcome() reads the new join time from the profile. The bonus follows
    // the reply, so the client knows of its legion before the diamonds arrive.
    enrol(legion, role);
    role.send(welcome<XMO_Army_Join_Succeed>(role, legion));
    payFirstLegionBonus(role);
    if (!kickAfterMs || role.kind == Role::Bot) return;
    // The timer keeps the id and not a reference to the legion, which may be deleted in the
    // meantime. The role itself is held by reference and must outlive the timer.
    _hall.after(*kickAfterMs, [this, &role, id = legion.army_id] {
        // A role that still has this army_id is still a member, so the legion exists and find()
        // below cannot return null. Leaving and rejoining the same legion does not stop the
        // earlier timer.
        if (role.profile.army_id != id) return;
        Role& founder = *_hall.find(highestOf(*find(id)).role_id);
        if (founder.kind == Role::Bot) kick(founder, role);
    });
}

void Legions::admit(Legion& legion, Role& role) {
    post(legion, News::JOIN, role);
    welcomeMember(legion, role);
}

void Legions::askToJoin(Legion& legion, Role& applicant) {
    const auto isFromApplicant = [&](const auto& item) {
        return item->msg_type == News::REQUEST_JOIN && item->sender_id == applicant.id();
    };
    // A second request is dropped while the first is unanswered. An answered one has another
    // msg_type and no longer blocks, so a refused player can ask again.
    if (std::ranges::any_of(newsOf(legion), isFromApplicant)) return;
    const int32_t request = post(legion, News::REQUEST_JOIN, applicant)->msg_id;
    // Only a founder who is a bot answers by itself; with a human founder the request waits for an
    // officer. Both the legion and its founder are looked up when the time is over, as either may
    // have changed by then.
    _hall.after(answerMs, [this, request, id = legion.army_id] {
        Role* founder = find(id) ? _hall.find(highestOf(*find(id)).role_id) : nullptr;
        try {
            if (founder && founder->kind == Role::Bot) settleRequest(*founder, request, botsAccept);
        } catch (const Refusal&) {  // already answered, or the applicant has joined another legion
        }
    });
}

void Legions::settleRequest(Role& officer, int32_t msg_id, bool accepted) {
    Legion& legion = own(officer, ADDONLY);
    auto& news = newsOf(legion);
    const auto found = std::ranges::find(news, msg_id, &XMO_LegionMsg::msg_id);
    // An answer changes the type of the message in place, so a second officer who answers the same
    // request is refused here.
    require(found != news.end() && (*found)->msg_type == News::REQUEST_JOIN);
    // Holds on to the message, because news.erase() below removes the list's own reference while
    // tell() still needs the contents.
    const Ref<XMO_LegionMsg> request = *found;
    Role& applicant = *_hall.find(request->sender_id);
    // The applicant may have found a legion since asking. The request is then withdrawn and the
    // members are told, and the exception keeps the officer from getting the reply for success.
    if (applicant.profile.army_id != 0) {
        news.erase(found);
        request->msg_type = num(News::PLAYER_JOINED_ARMY);
        tell(legion, *request);
        throw Refusal("SERVER_ERROR_ARMY_APPLICANT_GONE");
    }
    // Room is checked again, because others may have joined since the request was made. A refusal
    // is possible even in a full legion. If this check fails, the request is still unchanged and
    // can be answered later.
    require(!accepted || hasRoom(legion), Full);

    request->msg_type = num(accepted ? News::RESPONSED_JOIN : News::REFUSE_JOIN);
    request->oper_id = officer.id();
    request->oper_nickname = officer.profile.nickname;
    request->online_state = applicant.online() || applicant.kind == Role::Bot;
    tell(legion, *request);
    // Calls welcomeMember() and not admit(), which would post separate news of the joining: the
    // members have just been told by the changed request.
    if (accepted) return welcomeMember(legion, applicant);
    XMO_Army_Join_Failed refusal;
    refusal.army_id = legion.army_id;
    refusal.failed_description = "SERVER_ERROR_ARMY_REJECTED";
    refusal.oper_id = officer.id();
    refusal.oper_nickname = officer.profile.nickname;
    refusal.oper_time = dateText(_hall.now());
    applicant.send(refusal);
    leaveNotice(applicant, WasRefused, officer);
}

void Legions::leave(Role& role) {
    Legion& legion = own(role);
    XMO_Army_Part_Succeed reply;
    // The id is saved before discharge(), which deletes the legion if this was its last member.
    // The second find() then returns null, and no news is posted.
    reply.army_id = legion.army_id;
    discharge(legion, role);
    if (Legion* rest = find(reply.army_id)) post(*rest, News::PART, role);
    role.send(reply);
    // Sends the role's badge parts and colours again, since the client forgets them when it leaves a legion.
    pushPurchases(role);
}

void Legions::kick(Role& officer, Role& member) {
    Legion& legion = own(officer, KICKADD);
    // The access must be strictly lower, so nobody can kick an equal, the founder or themselves.
    // The member is compared with the legion first, since accessOf() fails for a role that is not
    // in it.
    require(of(member) == &legion && accessOf(legion, member) < accessOf(legion, officer), LowAccess);
    discharge(legion, member);
    // The legion is still valid after discharge(), unlike in leave(), because the officer remains
    // in it.
    post(legion, News::KICK_OUT, officer, "", &member);
    XMO_Army_KickOut notice;
    notice.army_id = legion.army_id;
    notice.oper_id = officer.id();
    notice.oper_nickname = officer.profile.nickname;
    notice.oper_nationality = officer.profile.nationality;
    notice.oper_rank_level = officer.profile.rank_level;
    notice.oper_time = dateText(notice.msg_time_stamp = _hall.now());
    member.send(notice);
    pushPurchases(member);
    leaveNotice(member, WasKickedOut, officer);
}

// Officers can only grant a lower access than their own, except the founder, who can hand over the legion.
void Legions::setAccess(Role& officer, Role& member, uint32_t access) {
    Legion& legion = own(officer, KICKADD);
    const uint32_t own = accessOf(legion, officer);
    // An officer with KICKADD can change only members below KICKADD, and cannot raise them to
    // KICKADD itself. Founders cannot change their own access, as it is not lower than itself;
    // they give up the post by granting FOUNDER to someone else.
    require(of(member) == &legion && accessOf(legion, member) < own && (access < own || own == FOUNDER),
            LowAccess);
    const ARMY_ACCESS levels[] = {FOUNDER, AUCTIONEER, MANAGER, KICKADD, ADDONLY, MEMBER};
    // The number comes straight from the request. One that lies between two levels would pass the
    // comparison above, so it must also be equal to a named level.
    require(std::ranges::count(levels, ARMY_ACCESS(access)) == 1);

    // Sends the notice only to the role whose access changes. The old level is read and replaced
    // in one step, so org_access is right for both roles when the legion is handed over.
    const auto change = [&](Role& role, uint32_t level) {
        XMO_Army_Access_Changed notice;
        notice.army_id = legion.army_id;
        notice.role_id = role.id();
        notice.oper_id = officer.id();
        notice.org_access = std::exchange(memberOf(legion, role.id())->access, level);
        notice.cur_access = level;
        role.send(notice);
    };
    // The old founder steps down before the new one is appointed, so that there are never two.
    // Afterwards the officer has AUCTIONEER and the member FOUNDER.
    if (access == FOUNDER) change(officer, num(AUCTIONEER));
    change(member, access);
    post(legion, News::ACCESS_CHANGED, officer, std::to_string(access), &member);
    leaveNotice(member, AccessChanged, officer, std::to_string(access));
}

void Legions::leaveNotice(Role& role, int32_t sub_type, const Role& officer, const std::string& matter) {
    // Players who are online have already got a message from the caller, so only absent ones need
    // a stored notice. Bots get none.
    if (role.online() || role.kind == Role::Bot) return;
    auto& notice = *role.savedRecord<XMO_Offline_Message>().messages.emplace_back(
        make<XMO_Offline_Message_messages_info>());
    notice.msg_id = nextId();
    notice.msg_type = 1;
    notice.msg_sub_type = sub_type;
    notice.msg_time = dateText(_hall.now());
    notice.matter_string = matter;
    notice.role_id = static_cast<int32_t>(officer.id());
    notice.role_nickname = officer.profile.nickname;
    notice.role_nationality = officer.profile.nationality;
    notice.role_rank = static_cast<int32_t>(officer.profile.rank_level);
}

uint32_t Legions::addMedalPoints(Legion& legion, LEGION_MEDAL_TYPE type, uint32_t points) {
    // The legion must already have a medal of this type, as the result of the search is used
    // unchecked. newLegion() creates those for TERRITORY and VICTORY.
    XMO_Legion_Medal_Info& medal =
        **std::ranges::find(legion.legion_medals, num(type), &XMO_Legion_Medal_Info::medal_type);
    medal.medal_target += points;
    // Looks at every level and keeps the highest one reached, so the order of the rows does not
    // matter, several levels can be gained at once, and the level never falls. If the targets were
    // 100, 300 and 600, then 290 points plus 10 would reach level 2.
    for (const auto& level : table<DB_LEGION_MEDAL>().where(&DB_LEGION_MEDAL::medal_type, num(type))) {
        if (medal.medal_target >= level->medal_level_target)
            medal.medal_level = std::max(medal.medal_level, level->medal_level);
    }
    return medal.medal_level;
}

uint32_t Legions::territoryBonus(const Legion& legion) {
    const uint32_t type = num(LEGION_MEDAL_TYPE::TERRITORY);
    const auto& medal = **std::ranges::find(legion.legion_medals, type, &XMO_Legion_Medal_Info::medal_type);
    const auto level = table<DB_LEGION_MEDAL>().find(&DB_LEGION_MEDAL::medal_type, type,
                                                     &DB_LEGION_MEDAL::medal_level, medal.medal_level);
    // A medal whose level has no row in the table gives no bonus.
    return level ? level->medal_level_reward_number : 0;
}

namespace {

Legions& legionsOf(const Role& role) { return role.hall.part<Legions>(); }

Legion& newLegion(Hall& hall, const std::string& name, uint32_t mode) {
    Legion& legion = *hall.part<Legions>().all().emplace_back(make<Legion>());
    // The counter is saved and only rises, so the number of a deleted legion is not given out
    // again. A timer that still holds an old id finds nothing rather than another legion.
    legion.army_id = static_cast<uint32_t>(++hall.savedNumber("legions"));
    legion.army_name = name;
    legion.army_mode = mode;
    legion.army_level = legion.army_icon = 1;
    legion.limit_member = MaxMembers;
    legion.create_time = dateText(hall.now());
    // Both medals must exist from the start, since addMedalPoints() and territoryBonus() expect to
    // find them.
    for (const auto type : {LEGION_MEDAL_TYPE::TERRITORY, LEGION_MEDAL_TYPE::VICTORY})
        legion.legion_medals.emplace_back(make<XMO_Legion_Medal_Info>())->medal_type = num(type);
    return legion;
}

// --- Seeded legions ---

Ref<XMO_Army_Icon> anyBadge(Dice& dice) {
    const auto part = [&](int32_t type) {
        return dice.pick(table<DB_NEW_ARMY_ICON>().where(&DB_NEW_ARMY_ICON::type, type))->id;
    };
    auto badge = make<XMO_Army_Icon>();
    badge->army_icon = 1;
    badge->shape = part(1);
    badge->background = part(2);
    badge->pattern = part(3);
    return badge;
}

void giveAPast(Hall& hall, Legion& legion, Member& member, Dice& dice) {
    // Call this after enrol(), whose join times it replaces with earlier ones. The member's
    // exploit is a fraction of the role's own and is added to the legion's total as well: 1200
    // divided by 4 gives 300 to both.
    const uint32_t days = dice.between(2, 160);
    Role& role = *hall.find(member.role_id);
    // Marks the bonus as paid, so that a role with an invented past gets no diamonds when it later
    // joins another legion.
    role.profile.has_join_army_bonus = 1;
    role.profile.join_army_time = static_cast<int32_t>(hall.now() - days * Day);
    member.join_time = dateText(role.profile.join_army_time);
    member.exploit_score = role.profile.exploit / dice.between(2, 6);
    member.lvl_cup = dice.below(90);
    member.bp_donate_count = dice.below(60);
    member.primary_land_win_point = static_cast<int32_t>(dice.below(400));
    member.middle_land_win_point = static_cast<int32_t>(dice.below(250));
    member.high_land_win_point = static_cast<int32_t>(dice.below(120));
    legion.total_exploit = legion.total_exploit + member.exploit_score;
    legion.lvl_cup += member.lvl_cup;
}

void seed(Hall& hall) {
    // The lengths of the two lists have no common factor, so that no name occurs twice.
    static constexpr const char* Kinds[] = {"Iron",  "Moor",   "Night", "Ember", "Granite", "North",
                                            "Thorn", "Copper", "Dawn",  "Marsh", "Winter"};
    static constexpr const char* Bands[] = {"Wolves", "Guard",  "Lancers", "Hounds",
                                            "Watch",  "Riders", "Rams"};
    static constexpr const char* Notices[] = {"Team battles every evening. Ask for parts, and give some.",
                                              "All welcome. Keep your engine warm and your temper cool.",
                                              "We go for land this season. Keep tanks free for knockouts.",
                                              ""};
    static constexpr ARMY_ACCESS Posts[] = {FOUNDER, MANAGER, KICKADD, ADDONLY, ADDONLY};
    Legions& legions = hall.part<Legions>();
    // Runs on through all legions without going back, so no role is put into two of them. The hall
    // needs at least as many roles as all the sizes below add up to.
    auto bot = hall.roles().begin();
    for (uint32_t i = 0; i < Legions::Seeded; ++i) {
        // The seed depends only on the position, so the same legion gets the same draws each time.
        // An additional draw in the middle would change all the values drawn after it.
        Dice dice(7000 + i);
        // Number 0 is "Iron Wolves" and number 11 is "Iron Watch". With 11 and 7 words the names
        // start to repeat at number 77, so Seeded must not be greater than that.
        const std::string name = std::string(Kinds[i % std::size(Kinds)]) + " " + Bands[i % std::size(Bands)];
        Legion& legion = newLegion(
            hall, name, std::array{Legions::OnRequest, Legions::Open, Legions::Open, Legions::Closed}[i % 4]);
        legion.create_time = dateText(hall.now() - dice.between(170, 600) * Day);
        legion.army_notice = Notices[i % std::size(Notices)];
        legion.new_army_icon = {anyBadge(dice)};
        legion.army_land_color.emplace_back(make<XMO_Army_Color_Info>())->id =
            i == 0 ? 2 : dice.pick(table<DB_ARMY_LAND_COLOR>().all())->id;
        // The first twenty legions take 21 + 4 * 11 + 15 * 5 = 140 roles, and each further one
        // takes 3.
        const uint32_t size = i == 0   ? 21
                              : i < 5  ? 11
                              : i < 20 ? 5   // enough for a full team in the land war
                                       : 3;  // leaves some bots without a legion
        for (uint32_t place = 0; place < size; ++place) {
            // The first five places get the posts in order, so a legion of three has no ADDONLY,
            // and one of five has no plain members.
            legions.enrol(legion, **bot++, place < std::size(Posts) ? Posts[place] : MEMBER);
            giveAPast(hall, legion, *legion.members.back(), dice);
        }
        legion.has_legion_cup = i < 3;
        // Whole-number division makes equal groups. If there were 30 legions, numbers 0 to 5 would
        // get 1, number 6 would get 1 + 30 / 30 = 2, and number 29 would get 1 + 145 / 30 = 5.
        legion.group_type = 1 + i * 5 / Legions::Seeded;  // five leagues, the largest legions in the highest
        legion.military_glory = size * dice.between(150, 300);
        legion.activity_military_glory = size * dice.between(20, 60);
        legions.addMedalPoints(legion, LEGION_MEDAL_TYPE::TERRITORY, size * dice.between(3, 5));
        legions.addMedalPoints(legion, LEGION_MEDAL_TYPE::VICTORY, size * dice.between(160, 300));
        // Taken before this season's victories are added below. It goes through copyOf() because a
        // copy of the vector alone would share the medals, and later points would then also change
        // last season's.
        legion.legion_medals_last_season = copyOf(legion).legion_medals;
        uint32_t victories = 0;  // land points that the members have won this season
        for (const auto& member : legion.members)
            victories += landPointsOf(*member, num(LAND_WAR_TOPLIST_TYPE::TOTAL));
        legions.addMedalPoints(legion, LEGION_MEDAL_TYPE::VICTORY, victories);
    }
    seedNews(hall, *legions.find(Legions::VeteransLegion));
}

// The first veteran leads the first legion; further ones are its managers.
void enrolVeteran(Role& role) {
    Legions& legions = legionsOf(role);
    Legion* legion = role.kind == Role::Veteran ? legions.find(Legions::VeteransLegion) : nullptr;
    // If the legion is full or no longer exists, the veteran simply starts without one.
    if (!legion || !hasRoom(*legion)) return;
    Member& founder = highestOf(*legion);
    // The first veteran finds a bot as founder and replaces it, and the bot becomes AUCTIONEER.
    // The next one finds a veteran there and is enrolled as MANAGER. The bot is demoted before the
    // enrolment so that there is only one founder.
    const bool leads = role.hall.find(founder.role_id)->kind == Role::Bot;
    if (leads) founder.access = num(AUCTIONEER);
    if (leads) grantBadge(role, *legion);
    legions.enrol(*legion, role, leads ? FOUNDER : MANAGER);
    Dice dice(role.id());
    giveAPast(role.hall, *legion, *legion->members.back(), dice);
    // This flag means that the client has already shown the introduction to legions.
    role.profile.role_flags |= 1;
}

// --- Requests ---

void list(Role& role, const XMO_Army_GetList& request) {
    // Works on a copy of the list, because the sorting below would destroy the order by id that
    // find() needs.
    std::vector<Ref<Legion>> found = legionsOf(role).all();
    std::erase_if(found, [&](const auto& legion) {
        return lowerCase(legion->army_name).find(lowerCase(request.keyword)) == std::string::npos;
    });
    std::ranges::stable_sort(found, std::greater(), &Legion::total_exploit);
    // The smaller number is taken because resize() would otherwise fill up the list with empty
    // references: 3 legions found for a count of 10 stay 3.
    found.resize(std::min<size_t>(found.size(), request.count));
    XMO_Army_List reply;
    for (const auto& legion : found) {
        auto& line = *reply.armies.emplace_back(make<XMO_Army_List_armies_info>());
        line.army_id = legion->army_id;
        line.army_name = legion->army_name;
        line.army_level = legion->army_level;
        line.army_icon = legion->army_icon;
        line.army_mode = legion->army_mode;
        line.limit_member = legion->limit_member;
        line.total_member = legion->total_member;
        line.create_time = legion->create_time;
        line.founder_name = role.hall.find(highestOf(*legion).role_id)->profile.nickname;
        line.total_exploit = legion->total_exploit;
        line.new_army_icon = legion->new_army_icon;
    }
    role.send(reply);
}

void view(Role& role, const XMO_Army_ViewInfo& request) {
    // An army_id of 0 in the request stands for the role's own legion. If the role has none
    // either, the search is for 0 and the request is refused.
    const Legion* legion = legionsOf(role).find(request.army_id ? request.army_id : role.profile.army_id);
    require(legion, NoSuchLegion);
    role.send(legionsOf(role).recordOf(*legion));
}

void checkName(Role& role, const std::string& name) {
    // Counts UTF-16 units, not bytes: an accented letter such as "é" in composed form counts as
    // one, and a character outside the basic plane as two.
    const size_t length = toUtf16(name).size();
    require(length >= 2 && length <= 16);
    require(std::ranges::count(legionsOf(role).all(), name, &Legion::army_name) == 0,
            "SERVER_ERROR_ARMY_NAME_EXIST");
}

void checkMode(uint32_t mode) { require(mode >= Legions::Closed && mode <= Legions::Open); }

void found(Role& role, const XMO_Army_Create& request) {
    // All checks come before newLegion(), which adds the legion to the saved list at once. A
    // refusal after that would leave a legion without members, for which highestOf() does not
    // work.
    require(role.profile.army_id == 0, InALegion);
    require(role.profile.rank_level >= MinRankToFound);
    checkName(role, request.army_name);
    checkMode(request.army_mode);
    checkBadge(role, request.new_army_icon);
    const auto color = checkedColor(role, request.army_color);
    Legion& legion = newLegion(role.hall, request.army_name, request.army_mode);
    legion.new_army_icon = request.new_army_icon;
    legion.army_land_color = {color};
    legionsOf(role).enrol(legion, role, FOUNDER);
    auto reply = welcome<XMO_Army_Create_Succeed>(role, legion);
    reply.army_mode = legion.army_mode;
    reply.army_color = legion.army_land_color;
    role.send(reply);
    payFirstLegionBonus(role);
}

void join(Role& role, const XMO_Army_Join& request) {
    Legion* legion = legionsOf(role).find(request.army_id);
    require(role.profile.army_id == 0, InALegion);
    require(legion, NoSuchLegion);
    require(legion->army_mode != Legions::Closed, "SERVER_ERROR_ARMY_CLOSED");
    require(hasRoom(*legion), Full);
    // In an open legion, welcomeMember() sends the reply. Otherwise the player is told to wait,
    // even if askToJoin() has dropped the request as a repeated one.
    if (legion->army_mode == Legions::Open) return legionsOf(role).admit(*legion, role);
    legionsOf(role).askToJoin(*legion, role);
    XMO_Army_Join_WaittingResponse reply;
    reply.army_id = legion->army_id;
    role.send(reply);
}

void setMode(Role& role, const XMO_Army_SetMode& request) {
    Legions& legions = legionsOf(role);
    Legion& legion = legions.own(role, FOUNDER);
    checkMode(request.army_mode);
    checkBadge(role, request.new_army_icon);
    // The colour is checked before anything is assigned, so a refused request leaves the legion as
    // it was.
    legion.army_land_color = {checkedColor(role, request.army_land_color)};
    legion.new_army_icon = request.new_army_icon;
    legion.army_mode = request.army_mode;

    const XMO_Army_Icon& badge = *legion.new_army_icon.front();
    // The mode and the four parts of the badge are joined by commas, for example "2,1,5,9,12" for
    // mode 2 and the parts 1, 5, 9 and 12.
    std::string matter = std::to_string(legion.army_mode);
    for (const uint32_t part : {badge.army_icon, badge.shape, badge.background, badge.pattern})
        matter += "," + std::to_string(part);
    legions.post(legion, News::MODE_CHANGED, role, matter);
    // Also sends the whole record of the legion, since only the record contains the colour.
    legions.tell(legion, legions.recordOf(legion));
    XMO_Army_SetMode_Succeed reply;
    reply.army_id = legion.army_id;
    reply.army_mode = legion.army_mode;
    reply.army_icon = badge.army_icon;
    reply.new_army_icon = legion.new_army_icon;
    reply.army_land_color = legion.army_land_color;
    role.send(reply);
}

void setNotice(Role& role, const XMO_Army_Notice_Change& request) {
    Legions& legions = legionsOf(role);
    Legion& legion = legions.own(role, MANAGER);
    legion.army_notice = request.army_notice;
    legions.post(legion, News::LEGION_ANC_CHANGED, role);
    legions.tell(legion, legions.recordOf(legion));
    role.send(XMO_Army_Notice_Change_Succeed());
}

// Only checks and stores the new name. The legion gets it when the player has bought the change as
// merchandise.
void wishName(Role& role, const XMO_LegionName_Change& request) {
    // Called only for its check that the role is the founder; the legion itself is not needed yet.
    legionsOf(role).own(role, FOUNDER);
    checkName(role, request.legion_name);
    role.send(role.savedRecord<XMO_LegionName_Change>() = request);
}

void takePaidName(Role& role, const DB_MERCHANDISE_INFO& good) {
    Legion* legion = legionsOf(role).of(role);
    // This runs after every purchase, so other merchandise has to be passed over.
    if (!legion || good.merchandise_type != MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE) return;
    XMO_New_LegionName name;
    // Takes the stored name and clears it in one step, so that one wish is used for one purchase
    // only. Without a stored name the legion keeps its old one.
    name.legion_name = std::exchange(role.savedRecord<XMO_LegionName_Change>().legion_name, {});
    if (name.legion_name.empty()) return;
    legion->army_name = name.legion_name;
    legionsOf(role).tell(*legion, name);
    legionsOf(role).post(*legion, News::LEGION_NAME_CHANGED, role, name.legion_name);
}

Role& roleNumbered(const Role& asker, uint32_t role_id) {
    Role* role = asker.hall.find(role_id);
    require(role);
    return *role;
}

void sendMedals(Role& role, const XMO_Army_Medal_Get&) {
    role.hall.beforeProfile.tell(role);  // resets the counts if a new day has begun
    XMO_Army_Medal_Info reply;
    if (const Legion* legion = legionsOf(role).of(role)) reply.legion_medals = legion->legion_medals;
    for (const auto& today : role.profile.medal_type_limits) {
        auto& count = *reply.role_medal_day_limits.emplace_back(
            make<XMO_Army_Medal_Info_role_medal_day_limits_role_medal_day_limit_info>());
        count.role_medal_type = today->medal_type;
        count.role_day_count = today->day_count;
    }
    role.send(reply);
}

// Returns a function that credits glory to the legion of the role.
auto gloryInto(uint32_t Legion::* purse) {
    // The purse is captured by value because the returned function outlives this call.
    return [purse](Role& role, XMO_Resources_Change& change) {
        Legion* legion = legionsOf(role).of(role);
        if (!legion) return;
        // Calculates with 64 signed bits, since the change can be negative and an unsigned purse
        // would wrap around. A purse of 30 and a change of -50 give 0.
        legion->*purse = static_cast<uint32_t>(std::max<int64_t>(0, int64_t{legion->*purse} + change.number));
        change.cur_number = legion->*purse;
    };
}

const Feature legions(30, [](Hall& hall) {
    hall.onPopulated.add([&hall] { seed(hall); });
    hall.onCreated.add(enrolVeteran);
    hall.part<Economy>().onPaid.add(takePaidName);
    hall.grants[REWARD_TYPE::MILITARY_GLORY] = gloryInto(&Legion::military_glory);
    hall.grants[REWARD_TYPE::ACTIVE_MILITARY_GLORY] = gloryInto(&Legion::activity_military_glory);

    hall.on<XMO_Army_GetList>(list);
    hall.on<XMO_Army_ViewInfo, XMO_Army_ViewInfo_Failed>(view);
    hall.on<XMO_Army_Create, XMO_Army_Create_Failed>(found);
    hall.on<XMO_Army_Join, XMO_Army_Join_Failed>(join);
    hall.on<XMO_Army_Part, XMO_Army_Part_Failed>(
        [](Role& role, const auto&) { legionsOf(role).leave(role); });
    hall.on<XMO_Army_Join_Accept, XMO_Army_Join_Accept_Failed>([](Role& role, const auto& request) {
        // A refusal leaves settleRequest() as an exception, so the line after it is reached only
        // on success. The handlers below for refusing, kicking and setting the access work the
        // same way.
        legionsOf(role).settleRequest(role, request.msg_id, true);
        role.send(XMO_Army_Join_Accept_Succeed());
    });
    hall.on<XMO_Army_Join_Refuse, XMO_Army_Join_Refuse_Failed>([](Role& role, const auto& request) {
        legionsOf(role).settleRequest(role, request.msg_id, false);
        role.send(XMO_Army_Join_Refuse_Succeed());
    });
    hall.on<XMO_Army_Kick, XMO_Army_Kick_Failed>([](Role& role, const auto& request) {
        legionsOf(role).kick(role, roleNumbered(role, request.role_id));
        role.send(XMO_Army_Kick_Succeed());
    });
    hall.on<XMO_Army_SetAccess, XMO_Army_SetAccess_Failed>([](Role& role, const auto& request) {
        legionsOf(role).setAccess(role, roleNumbered(role, request.role_id), request.access_value);
        role.send(XMO_Army_SetAccess_Succeed());
    });
    hall.on<XMO_Army_SetMode, XMO_Army_Set_Mode_Failed>(setMode);
    hall.on<XMO_Army_Notice_Change, XMO_Army_Notice_Change_Failed>(setNotice);
    hall.on<XMO_LegionName_Change, XMO_LegionName_Change_Failed>(wishName);
    hall.on<XMO_Set_Army_Auto_Auction, XMO_Set_Army_Auto_Auction_Failed>([](Role& role, const auto& request) {
        XMO_Set_Army_Auto_Auction_Succeed reply;
        // own() refuses a role with too little access before anything is stored. The chained
        // assignment then puts the same value into the legion and the reply.
        reply.is_auto = legionsOf(role).own(role, AUCTIONEER).auto_auction = request.is_auto;
        role.send(reply);
    });
    hall.on<XMO_Army_Medal_Get>(sendMedals);
    hall.on<XMO_Update_Flags2>([](Role& role, const auto& word) { role.profile.role_flags2 = word.flags; });
});

}  // namespace

}  // namespace hall
