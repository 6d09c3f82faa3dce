/*
 * Keeps the client's copy of the player's legion in step with the game server. onMessageArrival
 * offers each message to handleNews first and then to the handlers for login, profile, record,
 * joining and leaving. Two values carry the state: _id tells whether the player is in a legion,
 * and info may still be null while _id is already set. Joining and leaving both go through
 * resetValues, so nothing of the former legion stays, and joining then asks for the new legion's
 * data.
 */
#include "game/legion/Corps.h"

#include <charconv>

#include "content/LT.h"
#include "data/LegionCodes.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionMedalManager.h"
#include "game/legion/MessageCast.h"
#include "game/matching/BattleActivityManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "net/Connection.h"
#include "net/ServerLog.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "shell/NotifyCenter.h"

namespace ops {

struct ArmySetAutoAuction
    : Op<XMO_Set_Army_Auto_Auction, XMO_Set_Army_Auto_Auction_Succeed, XMO_Set_Army_Auto_Auction_Failed> {
    void apply(const Ref<Reply>& reply) override {
        // Takes the value that the reply confirms, not the one that was sent. The legion may be
        // gone by the time the reply arrives, hence the check.
        if (const auto& info = corps().info) info->auto_auction = reply->is_auto;
    }
};

}  // namespace ops

namespace {

// Parses the number at the beginning of a text.
std::optional<uint32_t> leadingNumber(std::string_view text) {
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Text after the number is ignored, so "12abc" gives 12. An empty text, a leading space or
    // minus sign, and a number above 4,294,967,295 give no value.
    return error == std::errc() ? std::optional(number) : std::nullopt;
}

// Returns a copy, so that changeMode can later alter the legion's badge without touching the
// message it came from.
XMO_Army_Icon firstBadge(const std::vector<Ref<XMO_Army_Icon>>& badges) {
    return badges.empty() ? XMO_Army_Icon() : *badges.front();
}

// Call this only after _id is set, because armyInfoHandler drops records while it is 0. Nothing
// waits here: the answers arrive through onMessageArrival like any pushed message.
void askForOwnLegion() {
    ops::post(XMO_Army_ViewInfo());
    ops::post(XMO_LegionMsgList_Request());
    ops::post(XMO_Army_Assist_Chat_Msg_List_Req());
}

// Updates the schedule of battles, since some are open only to members of a legion.
void renewBattles() {
    if (auto* activities = BattleActivityManager::instance()) activities->rebuild();
}

}  // namespace

// The history starts as an empty object, since a change of the legion's name and pushed results
// write to it without a check for null.
Corps::Corps() : legion_history_messages(make<XMO_NewLegionTeamResultMsgList_Response>()) {}

void Corps::initiate(Connection& gamehall) {
    gamehall.signalMessageArrival.add(&create(), &Corps::onMessageArrival);
}

// --- Queries ---

Ref<Corps::Member> Corps::member(uint32_t role_id) const {
    return findBy(members, &Member::role_id, role_id);
}

// Reads the list at each call, so a change made by changeAccess counts at once. Until the members
// have arrived, the result is 0 even for a founder.
uint32_t Corps::ownAccess() const {
    const auto self = member(RoleManager::currentRoleID());
    return self ? self->access : 0;
}

bool Corps::isLegionFounder() { return instance()->ownAccess() == ARMY_ACCESS::FOUNDER; }
bool Corps::isLegionAuctioneer() { return instance()->ownAccess() == ARMY_ACCESS::AUCTIONEER; }

std::string Corps::getDutyString(uint32_t access) {
    static constexpr const char* keys[] = {"ARMY_FOUNDER", "ARMY_AUCTIONEER",    "ARMY_MANAGER",
                                           "ARMY_ADVISOR", "ARMY_SENIOR_MEMBER", "ARMY_MEMBER"};
    // The keys must stay in the order of access_vector. The search stops before the last element,
    // so an unknown value ends up there: 8 is at index 2 and gives "ARMY_MANAGER", while 7 gives
    // index 5, "ARMY_MEMBER".
    return LTString(
        keys[std::find(access_vector.begin(), access_vector.end() - 1, access) - access_vector.begin()]);
}

Ref<XMO_Legion_Medal_Info> Corps::getLegionMedals(uint32_t medalType) {
    const auto& info = instance()->info;
    return info ? LegionMedalManager::getLegionMedals(info->legion_medals, medalType) : nullptr;
}

Ref<XMO_Legion_Medal_Info> Corps::getLastLegionMedals(uint32_t medalType) {
    const auto& info = instance()->info;
    return info ? LegionMedalManager::getLegionMedals(info->legion_medals_last_season, medalType) : nullptr;
}

bool Corps::sortMembers(const Ref<Member>& a, const Ref<Member>& b) {
    // The comparison must stay strict, as sorting requires. Members with equal scores then keep
    // their order in a stable sort.
    return a->exploit_score > b->exploit_score;
}
bool Corps::sortMembersOfLegionVsLegionCup(const Ref<Member>& a, const Ref<Member>& b) {
    return a->lvl_cup > b->lvl_cup;
}

// --- Changes by other managers ---

void Corps::setMilitaryGlory(uint32_t glory) {
    // Both checks matter: after a profile has set _id, info is still null until the record
    // arrives.
    if (_id != 0 && info) info->military_glory = glory;
}

void Corps::setActivityMilitaryGlory(uint32_t glory) {
    if (_id != 0 && info) info->activity_military_glory = glory;
}

void Corps::setAutoAuction(uint32_t is_auto, Callback<> callbackWhenCompleted,
                           Callback<> callbackWhenFailed) {
    GameDataManager::requestData<ops::ArmySetAutoAuction>(
        {.is_auto = is_auto}, std::move(callbackWhenCompleted), std::move(callbackWhenFailed));
}

void Corps::userinfoChangeHandler(const std::string& nickname, const std::string& nationality) {
    const auto self = member(RoleManager::currentRoleID());
    if (!self) return;
    self->role_nickname = nickname;
    self->role_nationality = nationality;
}

// --- Messages of the game server ---

void Corps::onMessageArrival(Connection&, const Ref<XMO_Interface>& message) {
    // A message that handleNews accepts never reaches the handlers below, so one that both need
    // must be passed on explicitly.
    if (handleNews(message)) return;
    // Clears what was gathered outside a legion, such as notices of refused requests. A login
    // while _id is set, as after a reconnection, keeps the legion's data.
    if (as<XMO_Login_Succeed>(message) && _id == 0) return resetValues();
    if (const auto profile = as<XMO_Attribute_Info_200>(message)) return attributeInfoHandler(*profile);
    if (const auto record = as<XMO_Army_Info>(message)) return armyInfoHandler(*record);
    if (const auto founded = as<XMO_Army_Create_Succeed>(message)) return armyJoinSucceedHandler(*founded);
    if (const auto joined = as<XMO_Army_Join_Succeed>(message)) return armyJoinSucceedHandler(*joined);
    // Null means that the player left by himself, so there is neither a notice nor
    // signalKickedOut.
    if (as<XMO_Army_Part_Succeed>(message)) return armyLeaveSucceedHander(nullptr);
    if (const auto kickOut = as<XMO_Army_KickOut>(message)) return armyLeaveSucceedHander(kickOut.get());

    if (const auto result = as<XMO_GameResult_200>(message)) {
        const auto self = member(RoleManager::currentRoleID());
        if (!self) return;
        // The result carries the new rank itself but only the gain in exploit, so the first is
        // assigned and the second added.
        self->role_rank_level = result->rank_level_new;
        self->exploit_score += result->exploit;
    }

    // The messages below write into info without a check of their own.
    if (!info) return;
    if (const auto lands = as<XMO_Army_Land_War_Own_Land>(message)) {
        info->army_lands = lands->land_infos;
    } else if (const auto name = as<XMO_New_LegionName>(message)) {
        // The history has its own copy of the legion's name, so both are changed together.
        info->army_name = legion_history_messages->army_name = name->legion_name;
    } else if (const auto count = as<XMO_GlobalClash_Army_Member_Num>(message)) {
        info->total_member = count->member_num;
    }
}

// Clears all that belongs to one legion. current_msg_id keeps counting, so the ids of the client's
// own messages aren't used twice.
void Corps::resetValues() {
    _id = 0;
    info = nullptr;
    members.clear();
    messages.clear();
    legion_messages.clear();
    legion_history_messages = make<XMO_NewLegionTeamResultMsgList_Response>();
    isGetLegionHistory = false;
    if (auto* medals = LegionMedalManager::instance()) medals->reset();
}

void Corps::attributeInfoHandler(const XMO_Attribute_Info_200& profile) {
    // std::exchange returns the former id, so the legion's data is requested only on the step from
    // 0: going from 0 to 7 asks, a further profile with 7 doesn't. A profile without a legion is
    // ignored here, since leaving has its own messages.
    if (profile.army_id != 0 && std::exchange(_id, profile.army_id) == 0) askForOwnLegion();
}

void Corps::armyInfoHandler(const XMO_Army_Info& record) {
    // Drops records of other legions, and a late one that arrives after the player has left.
    if (_id == 0 || record.army_id != _id) return;
    info = make<ArmyInfo>();
    // Assigns just the part that comes from the message. The fields that ArmyInfo adds are filled
    // one by one below.
    static_cast<XMO_Army_Info&>(*info) = record;
    info->icon_info = firstBadge(record.new_army_icon);
    if (!record.army_land_color.empty()) info->army_color = record.army_land_color.front();
    // Moves the list out of the message part and leaves that empty, so there is only one list to
    // keep up to date. The members are treated the same way below.
    info->army_lands = std::exchange(info->land_infos, {});
    if (auto* medals = LegionMedalManager::instance()) medals->setMedalValue(info->legion_medals);
    members = std::exchange(info->members, {});
    std::ranges::stable_sort(members, sortMembers);
}

// Serves both founding and joining a legion, whose messages share the fields used here.
template <class Joined>
void Corps::armyJoinSucceedHandler(const Joined& joined) {
    // Must come first, because it would also clear the id and the record that are set next.
    resetValues();
    _id = joined.army_id;
    if (_id == 0) ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "armyJoinSucceedHandler");
    // A provisional record with the little that the message tells. It lets news be accepted at
    // once, as handleNews drops a legion message while info is null, and armyInfoHandler later
    // replaces it by the full one.
    info = make<ArmyInfo>();
    info->army_id = _id;
    info->army_name = joined.army_name;
    info->icon_info = firstBadge(joined.new_army_icon);
    info->has_legion_cup = joined.has_legion_cup;
    askForOwnLegion();

    me().joinArmyTime = static_cast<uint32_t>(joined.join_army_time);
    if (const auto& profile = me().xAttributeInfo()) {
        profile->army_id = _id;
        // The flag is only ever set here: a message without the bonus doesn't take back an earlier
        // one.
        if (joined.has_join_army_bonus) profile->has_join_army_bonus = 1;
    }
    renewBattles();
    // Comes last, so that listeners find the id, the provisional record and the profile already
    // changed.
    NotifyCenter::instance()->joinArmyEvent();
}

void Corps::armyLeaveSucceedHander(const XMO_Army_KickOut* kickOut) {
    if (auto* parts = LegionIconManager::instance()) parts->setDefault();
    if (auto* colors = LegionColorManager::instance()) colors->setDefault();
    // Has to run before the notice below is added, since it empties both lists of news.
    resetValues();
    if (const auto& profile = me().xAttributeInfo()) profile->army_id = 0;
    if (kickOut) {
        auto notice = make<XMO_LegionMsg>();
        notice->msg_type = num(LEGION_MSG_TYPE::KICK_OUT);
        // In a notice of this type the officer is the sender and the removed player is the oper.
        // armyMsgHandler reads these messages the same way.
        notice->sender_id = kickOut->oper_id;
        notice->sender_nickname = kickOut->oper_nickname;
        notice->sender_nationality = kickOut->oper_nationality;
        notice->sender_rank_level = kickOut->oper_rank_level;
        notice->oper_id = RoleManager::currentRoleID();
        notice->oper_nickname = PlayerProfile::currentNickName();
        notice->oper_time = kickOut->oper_time;
        notice->msg_time_stamp = kickOut->msg_time_stamp;
        pushOwnNotice(notice);
        renewBattles();
        signalKickedOut.execute();
    }
    NotifyCenter::instance()->quiteArmyEvent();
}

// --- Changes that come with the news ---

// The new member may be listed already, if the game server sent a record of the whole legion just before.
void Corps::addMember(const XMO_LegionMsg& joined, uint32_t online_state) {
    if (member(joined.sender_id)) return;
    auto& newcomer = *members.emplace_back(make<Member>());
    newcomer.role_id = joined.sender_id;
    newcomer.online_state = online_state;
    newcomer.role_nickname = joined.sender_nickname;
    newcomer.role_nationality = joined.sender_nationality;
    newcomer.role_rank_level = joined.sender_rank_level;
    newcomer.join_time = std::to_string(joined.msg_time_stamp);
    newcomer.access = num(ARMY_ACCESS::MEMBER);
    std::ranges::stable_sort(members, sortMembers);
    // Needs info, which handleNews has checked before it calls armyMsgHandler. The count is taken
    // from the list instead of being raised by one, so it can't drift away from it.
    info->total_member = static_cast<uint32_t>(members.size());
}

void Corps::removeMember(uint32_t role_id) {
    const auto leaving = member(role_id);
    if (!leaving) return;
    // A message about somebody who isn't listed has already returned, so the count changes only
    // along with the list.
    std::erase(members, leaving);
    info->total_member = static_cast<uint32_t>(members.size());
}

// `matter` contains five numbers: "mode,army_icon,shape,background,pattern".
bool Corps::changeMode(const std::string& matter) {
    std::vector<std::string> parts = split(matter, ',');
    // Pads missing numbers with empty texts, which are read as 0 below, and cuts off any beyond
    // the fifth. "2,14,3" thus gives mode 2, icon 14, shape 3, background 0 and pattern 0.
    parts.resize(5);
    // The mode and the icon are required. Checking them before the first write leaves the legion
    // unchanged when the text is unusable.
    if (!leadingNumber(parts[0]) || !leadingNumber(parts[1])) return false;
    XMO_Army_Icon& badge = info->icon_info;
    // The order of these pointers must match the order of the numbers in the text.
    uint32_t* const fields[] = {&info->army_mode, &badge.army_icon, &badge.shape, &badge.background,
                                &badge.pattern};
    for (size_t i = 0; i < parts.size(); ++i) *fields[i] = leadingNumber(parts[i]).value_or(0);
    return true;
}

bool Corps::changeAccess(const XMO_LegionMsg& message) {
    const auto level = leadingNumber(message.msg_matter);
    // False means that the level can't be read, and the caller then shows no notice. An unknown
    // member still returns true, so that notice appears although nothing else changes.
    if (!level) return false;
    const auto promoted = member(message.oper_id), officer = member(message.sender_id);
    if (!promoted) return true;
    // There is one founder: whoever hands over level 20 drops to 10, the auctioneer's. The officer
    // is changed first, so if both ids named the same member, the new level would win.
    if (officer && *level == ARMY_ACCESS::FOUNDER) officer->access = num(ARMY_ACCESS::AUCTIONEER);
    promoted->access = *level;
    std::ranges::stable_sort(members, sortMembers);
    return true;
}
