// The friends who also play the game, their ranking, and the fund that can be collected from them.
#include "data/Countdown.h"
#include "data/GameQueries.h"
#include "data/Tables.h"
#include "data/rows/PlayerRows.h"
#include "net/ServerLog.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SocialMessages.h"
#include "runtime/base/Find.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "social/FacebookImp.h"
#include "social/Implementor.h"
#include "social/SocialBonuses.h"

namespace {

// The first package of a list carries RenewList and the following ones AppendToList, so the
// receiver can tell a new list from the next part of the same one.
constexpr uint32_t RenewList = 0, AppendToList = 1;

// Sends one package. An empty span is valid and gives a package without friends. The answer comes
// back later through addFriendList().
void commit(uint32_t oper_mode, std::span<const std::string> socialIds) {
    XMO_Facebook_CommitFriends package;
    package.role_id = Player::current().roleId();
    package.facebook_id = SocialBonuses::localFacebookID();
    package.oper_mode = oper_mode;
    for (const std::string& id : socialIds)
        package.list.push_back(make<XMO_Facebook_CommitFriends_list_info>(id));
    socialBonuses().onFacebookCommitFriends(package);
}

// Rounds up, so that nothing is offered before the game server allows it.
uint32_t secondsLeft(const Countdown& countdown) {
    // The countdown is in milliseconds: 1 and 1000 both give 1 second, 1001 gives 2. A negative
    // rest is raised to 0 first, since the cast to unsigned would turn it into a huge number.
    return static_cast<uint32_t>((std::max<int64_t>(countdown, 0) + 999) / 1000);
}

}  // namespace

// --- Friends who play ---

void Implementor::commitFriendListToGameServer(const std::vector<std::string>& socialIds) {
    const auto& limits = Configuration::serverSetting.facebook.friend_list;
    // addFriendList() appends, so without this clearing a second commit would add its friends to
    // those of the first.
    if (limits.allow_commit) instance()->_friendList.clear();
    // An empty package still has a use: its answer sets the player's period and marks the role as
    // synced.
    if (!limits.allow_commit || socialIds.empty()) return commit(RenewList, {});

    // A limit_per_commit of 0 means one undivided package. When size equals total, the loop below
    // runs once, or not at all if total is 0, so a step of 0 can't make it endless.
    const size_t total = std::min<size_t>(socialIds.size(), limits.limit_total_commit),
                 size = limits.limit_per_commit ? limits.limit_per_commit : total;
    // With 120 friends, a total limit of 100 and 40 per package, this sends 40, 40 and 20. The
    // remaining 20 friends are only reported in the log.
    for (size_t sent = 0; sent < total; sent += size)
        commit(sent ? AppendToList : RenewList,
               std::span(socialIds).subspan(sent, std::min(size, total - sent)));
    if (total < socialIds.size()) {
        ServerLog::pushLog(
            ServerLog::TYPE_WRONG, "FackbookIOS",
            "[CommitFriendsList] Friends number is through to limit count, client did not send "
            "full list to server. (" +
                std::to_string(total) + "/" + std::to_string(socialIds.size()) + ")");
    }
}

// Appends instead of replacing, because a list sent in several packages can get several answers.
void Implementor::addFriendList(const XMO_Facebook_CommitFriends_S2c& answer) {
    Implementor& self = *instance();
    self._syncedRole = Player::current().roleId();
    self.setPeriod(answer.cd, answer.obtain_fund);
    for (const auto& known : answer.list) self._friendList.push_back({known->facebook_id, known->role_id});
}

// Role id 0 stands for "nothing synced". Comparing with the current role makes the state lapse by
// itself when the player changes roles.
bool Implementor::isServerInSync() {
    const uint32_t role = instance()->_syncedRole;
    return role && role == Player::current().roleId();
}

// Counts a refusal as a finished sync, although no list was sent. It holds until the role changes
// or the hall is lost.
void Implementor::onFriendsRefused() { instance()->_syncedRole = Player::current().roleId(); }

// Makes isServerInSync() false until the next commit answer or refusal.
void Implementor::onHallLost() {
    instance()->_syncedRole = 0;
    FacebookImp::instance()->forgetUserInfo();
}

// The player's own role isn't looked up in the list but answered from the account, so it gives an
// empty text when signed out. Other roles come from the last commit's answers or, once a page has
// arrived, from that page alone.
std::string Implementor::findFriendUid(uint32_t role_id) {
    if (!isSupported()) return {};
    if (role_id == Player::current().roleId()) return SocialBonuses::localFacebookID();
    const Friend* found = findBy(instance()->_friendList, &Friend::role_id, role_id);
    return found ? found->facebook_id : "";
}

// --- Their ranking ---

void Implementor::queryFriendsByPage(uint32_t findex, uint32_t tindex,
                                     Callback<const std::string&> answered) {
    if (!isSupported()) return;
    // There is one slot for the callback, so a new query replaces the callback of an unanswered
    // one.
    instance()->_queryFriendsCallback = std::move(answered);
    socialBonuses().onFacebookQueryFriendsByPage(findex, tindex);
}

void Implementor::addFriendPageList(const Ref<XMO_Facebook_Friends_S2c>& page,
                                    const Ref<XMO_Facebook_Friends_Err_S2c>& refusal) {
    Implementor& self = *instance();
    // The slot is emptied before the callback runs, so the callback may start the next query
    // without losing its own callback.
    const auto answered = std::exchange(self._queryFriendsCallback, {});
    if (!answered) return;  // the panel has been closed in the meantime
    dropFriendsPage();
    // A refusal comes with a null page. The old page has been dropped by then, so friendsPage() is
    // null afterwards.
    if ((self._friendsPage = page)) {
        // Friends with an equal exploit keep the order in which the server sent them.
        std::ranges::stable_sort(page->list, std::greater(),
                                 [](const auto& entry) { return entry->exploit; });
        // From here on findFriendUid() searches this page instead of the committed list.
        self._friendList.clear();
        for (const auto& entry : page->list) {
            self._friendList.push_back({entry->facebook_id, entry->role_id});
            self._friendCountdowns.insert_or_assign(entry->role_id, Countdown(entry->cd));
            // The entry has just been added, so the size is its position counted from 1: the
            // player in second place gets rank 2.
            if (entry->role_id == Player::current().roleId())
                page->rank = static_cast<uint32_t>(self._friendList.size());
        }
    }
    answered(refusal ? refusal->error_str : "");
}

// Page and countdowns go together, since updateObtainFriendList() expects a countdown for each
// entry of the page.
void Implementor::dropFriendsPage() {
    instance()->_friendsPage = nullptr;
    instance()->_friendCountdowns.clear();
}

void Implementor::syncFriendPage(const XMO_Facebook_Friends_Change_S2c& change) {
    const auto& page = friendsPage();
    if (!page) return;
    for (const auto& entry : page->list) {
        if (entry->role_id != change.role_id) continue;
        entry->cd = change.cd;
        entry->fund = change.fund;
        // The countdown must be replaced too, because updateObtainFriendList() recomputes
        // entry->cd from it and would otherwise bring back the old value.
        instance()->_friendCountdowns.insert_or_assign(change.role_id, Countdown(change.cd));
    }
    if (change.role_id == Player::current().roleId()) page->fund = change.fund;
}

// --- Their fund ---

void Implementor::obtainFriendMoney(uint32_t roleid, Callback<uint32_t, const std::string&> answered) {
    if (!isSupported()) return;
    instance()->_obtainCallback = std::move(answered);
    socialBonuses().onFacebookObtainFriendMoney(roleid);
}

void Implementor::handleObtainFinish(const Ref<XMO_Facebook_Friends_Fund_Add_S2c>& gift,
                                     const Ref<XMO_Facebook_Friends_Err_S2c>& refusal) {
    // A refusal leaves the period as it was. A gift of 0 still updates it, but not the fund's
    // total.
    if (gift) instance()->setPeriod(gift->cd, gift->obtain_fund);
    const uint32_t added = gift ? gift->add_money : 0;
    if (added) SocialGains::current().setFund(gift->cur_money, gift->role_message_id);
    std::exchange(instance()->_obtainCallback, {})(added, refusal ? refusal->error_str : "");
}

// _myCd is greater than 0 only after this has filled _myCountdown, which is why
// updateObtainFriendList() may dereference the optional without a test.
void Implementor::setPeriod(uint32_t cd, uint32_t obtain_fund) {
    _myCd = cd;
    _myCountdown = Countdown(cd);
    _obtain_fund = obtain_fund;
}

// Gives 0 while there is no profile and for a level without a row in the table.
uint32_t Implementor::max_can_obtain_fund() {
    const auto* profile = GameQueries::current().xAttributeInfo();
    if (!profile) return 0;
    const auto level = table<DB_ROLE_LEVEL_MAP>()->find(&DB_ROLE_LEVEL_MAP::level_value, profile->level);
    return level ? level->max_can_obtain_fund : 0;
}

void Implementor::updateObtainFriendList() {
    Implementor& self = *instance();
    if (FacebookImp::instance()->userInfoTimedOut()) return self.offerOnlySignIn();
    if (self._myCd > 0) {
        self._myCd = secondsLeft(*self._myCountdown);
        // The waiting time has run out, so a new period begins with nothing collected.
        if (self._myCd == 0) self._obtain_fund = 0;
    }
    if (!self._friendsPage || self._friendsPage->list.empty()) return;
    uint32_t ready = 0;
    for (const auto& entry : self._friendsPage->list) {
        entry->cd = secondsLeft(self._friendCountdowns.at(entry->role_id));
        // Adds 1 for a friend with fund whose waiting time is over, and 0 otherwise. The player's
        // own entry is on the page too but doesn't count, and while the player must wait, the sum
        // stays 0.
        ready += !self._myCd && !entry->cd && entry->fund && entry->role_id != Player::current().roleId();
    }
    socialBonuses().setNoRewardFund(ready);
}
