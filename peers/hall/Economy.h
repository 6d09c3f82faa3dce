#pragma once
#include "data/BattleCodes.h"
#include "peers/hall/Hall.h"

struct DB_MERCHANDISE_INFO;

// Functions of the store, the offers and the goals: first those for other features, then those that only the
// economy's own files use.
namespace hall {

// --- For other features ---

struct FinishedBattle {
    BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE;
    bool won = false;
    uint32_t kills = 0, oneShotKills = 0, mineKills = 0, assists = 0, longestStreak = 0;
    uint32_t metres = 0, fund = 0;
};

// Other features get this object from hall.part<Economy>().
struct Economy {
    // Called after each battle that the player has not left early. Quests, achievements and events listen.
    Hook<Role&, const FinishedBattle&> onBattleFinished;
    Hook<Role&, const DB_MERCHANDISE_INFO&> onPaid;  // called when goods paid with real money were credited
    // If false, the hall pushes nothing that opens a window by itself: packages, gifts, reached achievements.
    bool popUps = true;
    std::string contentServer;  // address of the promotions' pages; empty if they have none
};

int64_t eliteSecondsLeft(Role& role);
// Returns the battle points that this battle earns in the week's challenges.
uint32_t challengePoints(const FinishedBattle& battle);
// Called when a payment server reports an order. Each order is credited only once.
void creditOrder(Hall& hall, const std::string& orderId);

// --- Shared by the economy's own files ---

constexpr uint32_t Hour = 3600, Day = 24 * Hour, Week = 7 * Day;

// Returns the number of the current day or week, which begins at the same time for all players.
inline uint32_t numberOf(uint32_t period, const Role& role) { return role.hall.now() / period; }
// Never returns 0, since the client would then ask again at once.
inline uint32_t secondsLeftOf(uint32_t period, const Role& role) { return period - role.hall.now() % period; }
// Returns true at the first call in each period, separately for each role and each `what`.
bool beginsAnew(uint32_t period, Role& role, const char* what);

constexpr uint32_t ScrapMetal = 11, PaintTin = 12;  // ids of the items that the exchange takes as payment

// `number` is in hours for elite time and for looks.
struct Goods {
    REWARD_TYPE type;
    uint32_t model, number;
};
std::vector<Ref<XMO_Reward>> rewardsOf(std::span<const Goods> goods);
Change give(Role& role, const Goods& goods);
std::vector<Change> give(Role& role, const std::vector<Ref<XMO_Reward>>& rewards);

// Adds `changes` (what the player has gained or paid) to a reply, and sends it.
template <class Reply>
void sendWith(Role& role, Reply reply, std::vector<Change> changes) {
    reply.resources_change_list = std::move(changes);
    if constexpr (requires { reply.level_up_bonus_list; }) reply.level_up_bonus_list = role.takeLevelUps();
    reply.role_message_id = role.serial();
    role.send(reply);
}

// Returns the entry with this id, or refuses the request if there is none.
template <class Entry>
Entry& requireEntry(const std::vector<Ref<Entry>>& list, uint32_t Entry::* key, uint32_t id) {
    const auto found = std::ranges::find(list, id, key);
    require(found != list.end());
    return **found;
}

// Calls `push` once after each sign-in, as soon as the profile has been sent.
void afterSignIn(Hall& hall, std::function<void(Role&)> push);

// How offers change what a payment buys. redeemOffers() also uses up the offers that apply. `keyword` is the
// offer that the client has named.
struct PaymentTerms {
    uint32_t percent = 100;    // percentage of the goods that is credited, above 100 with a bonus
    uint32_t freePackage = 0;  // flag bit of the package that is free, 0 for none
};
PaymentTerms redeemOffers(Role& role, const DB_MERCHANDISE_INFO& good, const std::string& keyword);

// The timed market's sale, description and group of boxes all have this id.
constexpr uint32_t TimedMarket = 1;

}  // namespace hall
