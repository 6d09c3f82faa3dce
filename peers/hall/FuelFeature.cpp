// Players regain a point of fuel every few minutes. They can also fill up at once: for diamonds, and once as
// a gift.
#include "peers/hall/FuelFeature.h"

#include "data/rows/TankRows.h"
#include "net/messages/PurchaseMessages.h"
#include "peers/hall/Garage.h"

namespace hall {

namespace {

// Names the saved time, in seconds, from which the next point is counted. 0 means that counting
// hasn't begun.
const char* const LastPoint = "last fuel point";
constexpr int MinutesForAPoint = 6;
constexpr int64_t SecondsForAPoint = MinutesForAPoint * 60;
constexpr uint32_t RefillPrice = 10;
constexpr double PriceForATier = 0.25, PriceForARank = 0.0625;

void configure(Json& settings) {
    settings.set("energyResumeMin", MinutesForAPoint);
    settings.set("energy_price_mul", PriceForATier);
    settings.set("energy_price_add", 1 - PriceForATier);
    settings.set("energy_rank_price_mul", PriceForARank);
    settings.set("energy_rank_price_add", 1);
    settings.set("energy_cost_mul", 0);  // a battle costs the same for every tank
    settings.set("energy_cost_add", int{FuelForABattle});
    settings.set("land_war_energy_cost", int{FuelForALandBattle});
}

uint32_t refillPrice(Role& role) {
    const auto tier =
        table<DB_TANK_GROUP>().find(&DB_TANK_GROUP::group_id, modelOf(tankInUse(role).model_id).group_id);
    // The tier's factor is 1 for group 1, which also stands in for a missing row. Group 3 at rank
    // level 8 gives 1.5 * 1.5, so 22.5 diamonds go into the discount.
    const double byTier = PriceForATier * (tier ? tier->energy_fill_group : 1) + 1 - PriceForATier;
    const double byRank = PriceForARank * role.profile.rank_level + 1;
    return discounted(role, SALE_TYPE::FULL_ENERGY, 0, RefillPrice * byTier * byRank);
}

void sendPrice(Role& role, const XMO_Energy_GetPrice&) {
    addRegainedFuel(role);
    XMO_Energy_Price reply;
    reply.energy_current = role.profile.energy;
    reply.energy_max = role.profile.energy_max;
    // addRegainedFuel has left the saved time less than one interval behind, so the difference
    // isn't negative when it is cast.
    reply.next_resume_time =
        static_cast<uint32_t>(role.savedNumber(LastPoint) + SecondsForAPoint - role.hall.now());
    reply.price_money = RefillPrice;
    reply.role_message_id = role.serial();
    role.send(reply);
}

void refill(Role& role, const XMO_Energy_Buy&) {
    addRegainedFuel(role);
    const XMO_Attribute_Info_200& profile = role.profile;
    // Refuses a role with full fuel, which would otherwise pay for 0 points.
    require(profile.energy < profile.energy_max);
    XMO_Energy_Buy_Succeed reply;
    reply.money_cost = refillPrice(role);
    role.pay(REWARD_TYPE::DIAMOND, reply.money_cost);
    reply.energy_income = fillUpFuel(role);
    reply.money_current = profile.money;
    reply.fund_current = profile.fund;
    reply.energy_current = profile.energy;
    reply.energy_max = profile.energy_max;
    reply.role_message_id = role.serial();
    role.send(reply);
}

const Feature fuel(10, [](Hall& hall) {
    hall.onConfigure.add(configure);
    hall.beforeProfile.add(addRegainedFuel);
    hall.onChanged.add([](Role& role, const XMO_Resources_Change& change) {
        // The balance already includes the change, so subtracting it gives the fuel before. Going
        // from 50 of 50 to 49 starts the countdown now, and the time spent full doesn't count.
        const bool wasFull = int64_t{role.profile.energy} - change.number >= role.profile.energy_max;
        if (change.type == REWARD_TYPE::FUEL && wasFull) role.savedNumber(LastPoint) = role.hall.now();
    });
    hall.on<XMO_Energy_GetPrice>(sendPrice);
    hall.on<XMO_Energy_Buy, XMO_Energy_Buy_Failed>(refill);
});

}  // namespace

uint32_t fillUpFuel(Role& role) {
    // Fuel may exceed the maximum. Then min makes the missing amount 0, where a plain unsigned
    // subtraction would wrap.
    const uint32_t missing = role.profile.energy_max - std::min(role.profile.energy, role.profile.energy_max);
    if (missing) role.change(REWARD_TYPE::FUEL, 0, missing);
    return missing;
}

void addRegainedFuel(Role& role) {
    XMO_Attribute_Info_200& profile = role.profile;
    const int64_t now = role.hall.now();
    int64_t& last = role.savedNumber(LastPoint);
    // Starts counting at the first call, and anew if the clock was set back.
    if (last == 0 || last > now) last = now;
    // Moves the saved time by whole intervals and not to now, so that the rest counts towards the
    // next point: after 800 seconds, 2 points are added and 80 seconds are kept.
    for (; profile.energy < profile.energy_max && now - last >= SecondsForAPoint; last += SecondsForAPoint)
        ++profile.energy;
    // No time is saved up while the fuel is full.
    if (profile.energy >= profile.energy_max) last = now;
}

}  // namespace hall
