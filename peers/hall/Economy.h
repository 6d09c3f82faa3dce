#pragma once
#include "data/BattleCodes.h"
#include "peers/hall/Hall.h"

struct DB_MERCHANDISE_INFO;

// The store, the offers and the goals: what other features tell them, and what their own files share.
namespace hall {

// ---- For other features

struct Fought {
    BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE;
    bool won = false;
    uint32_t kills = 0, oneShotKills = 0, mineKills = 0, assists = 0, longestStreak = 0;
    uint32_t metres = 0, fund = 0;
};

// hall.part<Economy>()
struct Economy {
    // A battle has been fought to its end. Quests, achievements and events listen.
    Hook<Role&, const Fought&> onFought;
    Hook<Role&, const DB_MERCHANDISE_INFO&> onPaid;  // for real money, and credited just now
    // Off, nothing is pushed that opens a window by itself: packages, gifts, achievements reached.
    bool popUps = true;
    std::string contentServer;  // the address that has the promotions' pages; empty: they have none
};

int64_t eliteSecondsLeft(Role& role);
// What a store firm's server reports. An order is credited once, however often it is told.
void creditOrder(Hall& hall, const std::string& orderId);

// ---- Shared by their own files

constexpr uint32_t Hour = 3600, Day = 24 * Hour, Week = 7 * Day;

// Days and weeks begin at the same moment for everybody.
inline uint32_t numberOf(uint32_t period, const Role& role) { return role.hall.now() / period; }
// Never 0, at which the client would ask again at once.
inline uint32_t secondsLeftOf(uint32_t period, const Role& role) { return period - role.hall.now() % period; }
// True at the first call of each period.
bool beginsAnew(uint32_t period, Role& role, const char* what);

constexpr uint32_t ScrapMetal = 11, PaintTin = 12;  // items: what the exchange takes

// Elite time and the life of a look are in hours.
struct Goods {
    REWARD_TYPE type;
    uint32_t model, number;
};
std::vector<Ref<XMO_Reward>> rewardsOf(std::span<const Goods> goods);
Change give(Role& role, const Goods& goods);
std::vector<Change> give(Role& role, const std::vector<Ref<XMO_Reward>>& rewards);

// Fills in what a reply says about the wallet, and sends it.
template <class Reply>
void sendWith(Role& role, Reply reply, std::vector<Change> changes) {
    reply.resources_change_list = std::move(changes);
    if constexpr (requires { reply.level_up_bonus_list; }) reply.level_up_bonus_list = role.takeLevelUps();
    reply.role_message_id = role.serial();
    role.send(reply);
}

// The entry of a list that a request names; refuses if there is none.
template <class Entry>
Entry& named(const std::vector<Ref<Entry>>& list, uint32_t Entry::*key, uint32_t id) {
    const auto found = std::ranges::find(list, id, key);
    require(found != list.end());
    return **found;
}

// `push` runs after the first profile of each sign-in.
void afterSignIn(Hall& hall, std::function<void(Role&)> push);

// What the offers make of a payment that names `keyword`. Asking uses them up.
struct PaymentTerms {
    uint32_t percent = 100;    // of the goods
    uint32_t freePackage = 0;  // its bit
};
PaymentTerms redeemOffers(Role& role, const DB_MERCHANDISE_INFO& good, const std::string& keyword);

constexpr uint32_t TimedMarket = 1;  // the id of its sale and of its info, and its box group

}  // namespace hall
