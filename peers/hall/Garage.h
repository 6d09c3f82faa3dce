#pragma once
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "peers/hall/Hall.h"

struct DB_TANK_GROUP;
struct DB_TANK_MODEL;
struct XMO_Simply_Tank_Info;
struct XMO_Tech_Info_techs_tech_info;
struct XMO_Tech_Update;

// What other features ask of the garage. The tanks live in the profile, as the client gets them.
namespace hall {

using Tank = XMO_Attribute_Info_200_tanks_tank_info;
using TankPart = XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;

constexpr uint32_t FirstTank = 8;  // the model that everybody begins with

// Entries hold the seconds that are left. This takes off what has passed since the last call, and with it the
// looks that have expired: call it before reading or changing one.
void settleGarage(Role& role);

Tank& tankInUse(Role& role);  // every role has one
Tank* tankOf(Role& role, uint32_t model_id);
Tank& addTank(Role& role, uint32_t model_id);     // delivered; one that he has stays as it is
const DB_TANK_MODEL& modelOf(uint32_t model_id);  // refuses an unknown one
TankPart& partOf(Tank& tank, uint32_t type);      // likewise
Ref<XMO_Simply_Tank_Info> timesOf(const Tank& tank);

// The models that a tank wears, 0 for none. `shownOnly` leaves out what its owner has hidden.
struct Looks {
    uint32_t pattern, decal, composed_pattern, skin;
};
Looks looksOf(const Tank& tank, bool shownOnly = false);

// With the role's level, the parts and the looks, as the client adds them up.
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

// What the features of sales and of elite time tell the garage: hall.part<GarageTerms>().
struct GarageTerms {
    // The percentage of a price that is paid now. UPGRADE is asked with model 0, composed patterns by option.
    std::function<uint32_t(Role&, SALE_TYPE, uint32_t model)> discount = [](auto&&...) { return 100u; };
    Hook<Role&, SALE_TYPE, uint32_t> onBought;                           // tanks, patterns and decals
    std::function<int64_t(Role&)> eliteUntil = [](Role&) { return 0; };  // seconds since 1970
};

// ---- Shared by the garage's own files

// A price factor, as the client is told it: mul x a factor of the tank's tier + add.
struct PriceClass {
    double mul, add;
    double of(int64_t factor) const { return mul * static_cast<double>(factor) + add; }
};
const DB_TANK_GROUP& tierOf(const Tank& tank);

uint32_t discounted(Role& role, SALE_TYPE type, uint32_t model, double price);
uint32_t finishPrice(Role& role, uint32_t secondsLeft);  // diamonds
Change charge(Role& role, REWARD_TYPE currency, uint32_t price);

// Takes the price of a reply that tells both counters.
template <class Reply>
void chargeInto(Reply& reply, Role& role, bool diamonds, uint32_t price) {
    charge(role, diamonds ? REWARD_TYPE::DIAMOND : REWARD_TYPE::FUND, price);
    (diamonds ? reply.money_cost : reply.fund_cost) = price;
    reply.money_current = role.profile.money;
    reply.fund_current = role.profile.fund;
    reply.role_message_id = role.serial();
}

// Sells shards or skin pieces, in the steps of their row, for its income.
template <class Goods>
std::vector<Change> sell(Role& role, REWARD_TYPE type, const Goods& goods, uint32_t count) {
    require(count && goods.sell_unit_number > 0 && count % goods.sell_unit_number == 0);
    return {role.pay(type, goods.id, count),
            role.change(REWARD_TYPE(goods.income_reward_type), goods.income_reward_model,
                        int64_t{count} / goods.sell_unit_number * goods.income_number)};
}

// Level, rank and cup, as tanks, patterns and decals ask for them.
bool hasCups(const Role& role, uint32_t cup_type, uint32_t count = 1);
template <class Model>
bool isOpenTo(const Role& role, const Model& model, bool cupWaived = false) {
    return role.profile.level >= model.level_required && role.profile.rank_level >= model.rank_required &&
           (cupWaived || hasCups(role, model.cup_required));
}

void dressPlainly(Tank& tank);  // the looks of a new tank
void ageLooks(Tank& tank, int64_t seconds);
void advanceTechs(Role& role, uint32_t seconds);

}  // namespace hall
