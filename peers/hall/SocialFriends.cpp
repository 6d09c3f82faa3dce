// Friends from a social network: which of them play, their ranking, and the fund that they give.
#include <charconv>

#include "data/rows/PlayerRows.h"
#include "net/messages/SocialMessages.h"
#include "peers/hall/Standings.h"

namespace hall {
namespace {

using Entry = XMO_Facebook_Friends_S2c_list_info;

// Both last a day but start differently: GiftSeconds with each collection, for that friend alone;
// PeriodSeconds with the first collection after the previous period, for the limit on the total.
constexpr uint32_t GiftSeconds = 86400, PeriodSeconds = 86400;
const char *const Collected = "fund from friends", *const PeriodEnd = "end of the friends' period",
                  *const AccountTaken = "social account taken";

std::string& socialId(Role& role) { return role.savedRecord<XMO_Facebook_CommitFriends>().facebook_id; }
auto& friendsOf(Role& role) { return role.savedRecord<XMO_Facebook_CommitFriends_S2c>().list; }
// The time from which the role may collect from this giver again. It is saved with the collecting
// role, so the opposite direction has a time of its own.
int64_t& nextGift(Role& role, const Role& giver) {
    return role.savedNumber("gift of " + std::to_string(giver.id()));
}

uint32_t secondsUntil(const Role& role, int64_t end) {
    return static_cast<uint32_t>(std::max<int64_t>(0, end - role.hall.now()));
}

DB_ROLE_LEVEL_MAP levelOf(const Role& role) {
    const auto row = table<DB_ROLE_LEVEL_MAP>().find(&DB_ROLE_LEVEL_MAP::level_value, role.profile.level);
    return row ? *row : DB_ROLE_LEVEL_MAP();
}

// Returns the role with this social id, or null. "friend-N" is the Nth bot; a player has the id sent with
// XMO_Facebook_CommitFriends.
Role* findBySocialId(Hall& hall, const std::string& id) {
    constexpr std::string_view Bot = "friend-";
    if (id.starts_with(Bot)) {
        // The size is an invalid place, which remains if no number follows the prefix, so that the
        // check below gives null. N counts all roles from 0, and the role at that place must be a
        // bot.
        size_t place = hall.roles().size();
        std::from_chars(id.data() + Bot.size(), id.data() + id.size(), place);
        return place < hall.roles().size() && hall.roles()[place]->kind == Role::Bot ? hall.roles()[place]
                                                                                     : nullptr;
    }
    for (Role* role : hall.roles()) {
        // An empty id must match nobody, since a role that has logged out of its social account
        // has an empty one too.
        if (role->kind != Role::Bot && !id.empty() && socialId(*role) == id) return role;
    }
    return nullptr;
}

// Returns the fund collected in this period, which begins with the first collection. At the limit of the
// role's level, nothing more can be collected until the period ends.
uint32_t collected(Role& role) {
    // No timer ends the period: the sum is reset when it is next read after the end. Call
    // collected() before adding to the saved number, or an expired sum would be carried on.
    if (!secondsUntil(role, role.savedNumber(PeriodEnd))) role.savedNumber(Collected) = 0;
    return static_cast<uint32_t>(role.savedNumber(Collected));
}
// Below the limit the wait is 0, however close the sum is, so the last gift may pass the limit:
// with a limit of 500, a sum of 450 still allows a gift of 100.
uint32_t ownCoolDown(Role& role) {
    return collected(role) < levelOf(role).max_can_obtain_fund
               ? 0
               : secondsUntil(role, role.savedNumber(PeriodEnd));
}

Ref<Entry> entryOf(Role& role, Role& other, const std::string& id) {
    const auto entry = make<Entry>();
    entry->facebook_id = id;
    entry->role_id = other.id();
    entry->nickname = other.profile.nickname;
    entry->rank_level = other.profile.rank_level;
    entry->online_tag = other.kind == Role::Bot ? Dice(other.id()).below(3) : other.online();
    entry->cd = secondsUntil(role, nextGift(role, other));
    entry->fund = levelOf(other).per_obtain_fund;
    return entry;
}

// Makes new entries on each call, so sendPage() can write scores into them. Friends whose role
// isn't found are left out.
std::vector<Ref<Entry>> entriesOf(Role& role) {
    std::vector<Ref<Entry>> entries;
    for (const auto& known : friendsOf(role)) {
        if (Role* other = role.hall.find(known->role_id))
            entries.push_back(entryOf(role, *other, known->facebook_id));
    }
    return entries;
}

void tellWaitingFund(Role& role) {
    XMO_Facebook_Friends_Has_Fund_S2c news;
    if (!ownCoolDown(role))
        for (const auto& entry : entriesOf(role)) news.has_fund += entry->fund && !entry->cd;
    role.send(news);
}

// Refuses the request if another role has taken over this role's social account (see commit()).
void requireOwnAccount(Role& role) { require(!role.savedNumber(AccountTaken), "FACEBOOK_ERR_CONFLICT"); }

void commit(Role& role, const XMO_Facebook_CommitFriends& package) {
    // An id has one holder. The former one loses it and is marked, so that requireOwnAccount()
    // refuses its requests until it commits an account again.
    if (Role* former = findBySocialId(role.hall, package.facebook_id); former && former != &role) {
        socialId(*former).clear();
        former->savedNumber(AccountTaken) = 1;
        former->send(XMO_Facebook_Friends_Elsewhere_Login_S2c());
    }
    // Set before the list is read, so that the role's own id in the list finds the role itself and
    // is skipped.
    socialId(role) = package.facebook_id;
    role.savedNumber(AccountTaken) = 0;

    auto& friends = friendsOf(role);
    // Mode 0 replaces the saved list, and other modes add to it. The reply has just the friends
    // added by this package.
    if (package.oper_mode == 0) friends.clear();
    XMO_Facebook_CommitFriends_S2c reply;
    for (const auto& named : package.list) {
        const Role* other = findBySocialId(role.hall, named->facebook_id);
        if (!other || other == &role) continue;
        friends.push_back(make<XMO_Facebook_CommitFriends_S2c_list_info>(named->facebook_id, other->id()));
        reply.list.push_back(friends.back());
    }
    reply.oper_mode = package.oper_mode;
    reply.cd = ownCoolDown(role);
    reply.obtain_fund = collected(role);
    role.send(reply);
    tellWaitingFund(role);
}

void sendPage(Role& role, const XMO_Facebook_Friends_C2s& request) {
    requireOwnAccount(role);
    const auto own = entryOf(role, role, socialId(role));
    auto entries = entriesOf(role);
    XMO_Facebook_Friends_S2c page;
    page.fri_num = static_cast<uint32_t>(entries.size());
    // Added after fri_num is taken, which counts the friends alone. As the last entry before a
    // stable sort, the role ranks behind friends with the same score.
    entries.push_back(own);
    const auto season = seasonStandings(role.hall);
    for (const auto& entry : entries) entry->exploit = season.scoreOf(role.hall.find(entry->role_id));
    std::ranges::stable_sort(entries, std::greater(), [](const auto& entry) { return entry->exploit; });
    // Goes through all places, so that rank is found even if the role isn't on the page. Places
    // count from 1 and both ends belong to the page: findex 3 and tindex 4 give entries[2] and
    // entries[3].
    for (uint32_t place = 1; place <= entries.size(); ++place) {
        if (entries[place - 1] == own) page.rank = place;
        if (place >= request.findex && place <= request.tindex) page.list.push_back(entries[place - 1]);
    }
    page.findex = request.findex;
    page.tindex = request.tindex;
    page.nickname = own->nickname;
    page.exploit = own->exploit;
    page.rank_level = own->rank_level;
    page.fund = own->fund;
    role.send(page);
}

void collect(Role& role, const XMO_Facebook_Friends_Obtain_C2s& request) {
    requireOwnAccount(role);
    const auto entries = entriesOf(role);
    const auto giver =
        std::ranges::find(entries, request.role_id, [](const auto& entry) { return entry->role_id; });
    require(giver != entries.end() && (*giver)->facebook_id == request.facebook_id);
    require(!(*giver)->cd && !ownCoolDown(role), "FRIEND_NOTHING_TO_COLLECT");

    // Must come before the addition, because a sum of 0 is the sign that a new period begins.
    if (!collected(role)) role.savedNumber(PeriodEnd) = role.hall.now() + PeriodSeconds;
    role.savedNumber(Collected) += (*giver)->fund;
    nextGift(role, *role.hall.find(request.role_id)) = role.hall.now() + GiftSeconds;
    XMO_Facebook_Friends_Fund_Add_S2c reply;
    role.change(REWARD_TYPE::FUND, 0, reply.add_money = (*giver)->fund);
    reply.cd = ownCoolDown(role);
    reply.obtain_fund = collected(role);
    reply.cur_money = role.profile.fund;
    reply.role_message_id = role.serial();
    role.send(reply);

    XMO_Facebook_Friends_Change_S2c change;
    change.role_id = request.role_id;
    change.cd = GiftSeconds;
    change.fund = reply.add_money;
    role.send(change);
    tellWaitingFund(role);
}

const Feature socialFriends(50, [](Hall& hall) {
    hall.onConfigure.add([](Json& settings) { settings.set("facebook_friend_fund_cd", GiftSeconds); });
    hall.on<XMO_Facebook_CommitFriends>(commit);
    hall.on<XMO_Facebook_Friends_C2s, XMO_Facebook_Friends_Err_S2c>(sendPage);
    hall.on<XMO_Facebook_Friends_Obtain_C2s, XMO_Facebook_Friends_Err_S2c>(collect);
    hall.ignore<XMO_Facebook_Friends_Heartbeat_C2s>();
    hall.onServed.add([](Role& role, const XMO_Interface& request) {
        // Frees the id but keeps the friends. AccountTaken isn't set, so logging out causes no
        // conflict.
        if (dynamic_cast<const XMO_Facebook_Logout*>(&request)) socialId(role).clear();
    });
});

}  // namespace
}  // namespace hall
