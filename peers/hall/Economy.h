#pragma once
#include "data/BattleCodes.h"
#include "peers/hall/Hall.h"

struct DB_MERCHANDISE_INFO;

// The store, the offers and the goals: their interface for other features, and what their own files share.
namespace hall {

// --- For other features ---

struct FinishedBattle {
    BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE;
    bool won = false;
    uint32_t kills = 0, oneShotKills = 0, mineKills = 0, assists = 0, longestStreak = 0;
    uint32_t metres = 0, fund = 0;
};

// hall.part<Economy>()
struct Economy {
    // Called after each battle that the player has not left early. Quests, achievements and events listen.
    Hook<Role&, const FinishedBattle&> onBattleFinished;
    Hook<Role&, const DB_MERCHANDISE_INFO&> onPaid;  // called when goods paid with real money were credited
    // If false, the hall pushes nothing that opens a window by itself: packages, gifts, reached achievements.
    bool popUps = true;
    std::string contentServer;  // address of the promotions' pages; empty if they have none
};

int64_t eliteSecondsLeft(Role& role);
// Called when a store firm's server reports an order. Each order is credited only once.
void creditOrder(Hall& hall, const std::string& orderId);

// --- Shared by the economy's own files ---

constexpr uint32_t Hour = 3600, Day = 24 * Hour, Week = 7 * Day;

// Returns the number of the current day or week, which begins at the same time for all players.
inline uint32_t numberOf(uint32_t period, const Role& role) { return role.hall.now() / period; }
// Never returns 0, since the client would then ask again at once.
inline uint32_t secondsLeftOf(uint32_t period, const Role& role) { return period - role.hall.now() % period; }
// Returns true at the first call in each period.
bool beginsAnew(uint32_t period, Role& role, const char* what);

constexpr uint32_t ScrapMetal = 11, PaintTin = 12;  // ids of the items that the exchange takes

// `number` is in hours for elite time and for looks.
struct Goods {
    REWARD_TYPE type;
    uint32_t model, number;
};
std::vector<Ref<XMO_Reward>> rewardsOf(std::span<const Goods> goods);
Change give(Role& role, const Goods& goods);
std::vector<Change> give(Role& role, const std::vector<Ref<XMO_Reward>>& rewards);

// Adds the changes of the wallet to a reply and sends it.
template <class Reply>
void sendWith(Role& role, Reply reply, std::vector<Change> changes) {
    reply.resources_change_list = std::move(changes);
    if constexpr (requires { reply.level_up_bonus_list; }) reply.level_up_bonus_list = role.takeLevelUps();
    reply.role_message_id = role.serial();
    role.send(reply);
}

// Returns the entry with this id, or refuses the request if there is none.
template <class Entry>
Entry& requireEntry(const std::vector<Ref<Entry>>& list, uint32_t Entry::*key, uint32_t id) {
    const auto found = std::ranges::find(list, id, key);
    require(found != list.end());
    return **found;
}

// Calls `push` after the first profile of each sign-in.
void afterSignIn(Hall& hall, std::function<void(Role&)> push);

// How the offers named by `keyword` change a payment. Calling redeemOffers() uses them up.
struct PaymentTerms {
    uint32_t percent = 100;    // share of the goods that is credited
    uint32_t freePackage = 0;  // its flag bit, 0 for none
};
PaymentTerms redeemOffers(Role& role, const DB_MERCHANDISE_INFO& good, const std::string& keyword);

constexpr uint32_t TimedMarket = 1;  // id of its sale and its info, and its box group

}  // namespace hall
