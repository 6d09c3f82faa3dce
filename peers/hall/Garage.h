#pragma once
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "peers/hall/Hall.h"

struct DB_TANK_GROUP;
struct DB_TANK_MODEL;
struct XMO_Simply_Tank_Info;
struct XMO_Tech_Info_techs_tech_info;
struct XMO_Tech_Update;

// The garage's interface for other features. The tanks are stored in the profile, in the form that the client
// gets.
namespace hall {

using Tank = XMO_Attribute_Info_200_tanks_tank_info;
using TankPart = XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;

constexpr uint32_t FirstTank = 8;  // the model that every player starts with

// Subtracts the time since the last call from the remaining seconds in the tanks' entries, and removes
// expired looks. Call it before reading or changing an entry.
void updateGarageTimers(Role& role);

Tank& tankInUse(Role& role);  // every role has one
Tank* tankOf(Role& role, uint32_t model_id);
// Adds a tank that is already delivered, or returns the role's existing tank of this model.
Tank& addTank(Role& role, uint32_t model_id);
const DB_TANK_MODEL& modelOf(uint32_t model_id);  // refuses the request if the model is unknown
TankPart& partOf(Tank& tank, uint32_t type);      // refuses the request if the tank has no such part
Ref<XMO_Simply_Tank_Info> timesOf(const Tank& tank);

// The model ids of a tank's looks, 0 for none. `shownOnly` leaves out those that the owner has hidden.
struct Looks {
    uint32_t pattern, decal, composed_pattern, skin;
};
Looks looksOf(const Tank& tank, bool shownOnly = false);

// A tank's battle values, with the bonuses of the role's level, the parts and the looks. The client
// calculates the same values.
struct Attributes {
    int32_t armor, attack, movement, firespeed, combat_effectiveness;
};
Attributes attributesOf(const Role& role, const Tank& tank);

struct FittedTech {
    uint32_t type, level;
};
std::vector<FittedTech> fittedTechs(Role& role);                   // on the tank in use
XMO_Tech_Info_techs_tech_info* techOf(Role& role, uint32_t type);  // null before its first level
XMO_Tech_Update progressOf(const XMO_Tech_Info_techs_tech_info& tech);

// How sales and elite time affect the garage: hall.part<GarageTerms>().
struct GarageTerms {
    // Returns the percentage of the price to pay. `model` is 0 for UPGRADE, and the `data_id` of
    // DB_COMPOSED_PATTERN_DATA for composed patterns.
    std::function<uint32_t(Role&, SALE_TYPE, uint32_t model)> discount = [](auto&&...) { return 100u; };
    Hook<Role&, SALE_TYPE, uint32_t> onBought;  // called for tanks, patterns and decals
    std::function<int64_t(Role&)> eliteUntil = [](Role&) { return 0; };  // seconds since 1970
};

// --- Shared by the garage's own files ---

// The factor by which a price depends on the tank's tier. The client gets `mul` and `add` as settings.
struct PriceClass {
    double mul, add;
    double of(int64_t factor) const { return mul * static_cast<double>(factor) + add; }
};
const DB_TANK_GROUP& tierOf(const Tank& tank);

uint32_t discounted(Role& role, SALE_TYPE type, uint32_t model, double price);
uint32_t finishPrice(Role& role, uint32_t secondsLeft);  // diamonds
Change charge(Role& role, REWARD_TYPE currency, uint32_t price);

// Charges the price, and enters it and both balances in the reply.
template <class Reply>
void chargeInto(Reply& reply, Role& role, bool diamonds, uint32_t price) {
    charge(role, diamonds ? REWARD_TYPE::DIAMOND : REWARD_TYPE::FUND, price);
    (diamonds ? reply.money_cost : reply.fund_cost) = price;
    reply.money_current = role.profile.money;
    reply.fund_current = role.profile.fund;
    reply.role_message_id = role.serial();
}

// Sells shards or skin pieces. Their table row sets the income, and the number that is sold at a time.
template <class Goods>
std::vector<Change> sell(Role& role, REWARD_TYPE type, const Goods& goods, uint32_t count) {
    require(count && goods.sell_unit_number > 0 && count % goods.sell_unit_number == 0);
    return {role.pay(type, goods.id, count),
            role.change(REWARD_TYPE(goods.income_reward_type), goods.income_reward_model,
                        int64_t{count} / goods.sell_unit_number * goods.income_number)};
}

// Return whether the role has the cups, level and rank that a tank, pattern or decal requires.
bool hasCups(const Role& role, uint32_t cup_type, uint32_t count = 1);
template <class Model>
bool isOpenTo(const Role& role, const Model& model, bool cupWaived = false) {
    return role.profile.level >= model.level_required && role.profile.rank_level >= model.rank_required &&
           (cupWaived || hasCups(role, model.cup_required));
}

void setDefaultLooks(Tank& tank);  // sets the looks of a new tank
void ageLooks(Tank& tank, int64_t seconds);
void advanceTechs(Role& role, uint32_t seconds);

}  // namespace hall
