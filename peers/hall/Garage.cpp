/*
 * Runs the garage: tanks are bought, delivered, built from shards and upgraded here, and their
 * battle values and prices are calculated. A request goes to its handler, which checks it with
 * require, charges the price, changes the tank entries in the profile and sends a reply.
 * Deliveries and upgrades are stored as remaining seconds and not as end times, so the handlers
 * that use these seconds call updateGarageTimers first. A timer that reaches 0 completes nothing
 * by itself: the client has to ask for the delivery or the new level, which then costs nothing.
 * The functions after the unnamed namespace also serve the looks and other features.
 */
#include "peers/hall/Garage.h"

#include <cmath>

#include "data/Discount.h"
#include "data/SkillCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Economy.h"
#include "runtime/base/Numbers.h"
#include "shell/QXUtility.h"

namespace hall {

namespace {

using enum REWARD_TYPE;

// In both classes the two numbers add up to 1, so upgrade_group 1 leaves a price as it is. Group 3
// makes starting 1.2 times and finishing 1.5 times as expensive.
constexpr PriceClass StartPrices{0.1, 0.9}, FinishPrices{0.25, 0.75};
// The price of finishing an upgrade, research or a delivery at once: of the minutes left, those above
// FinishThresholds[i] cost one diamond for every MinutesForADiamond[i].
constexpr double FinishThresholds[] = {0, 60, 360}, MinutesForADiamond[] = {2, 5, 10};

const Rows<DB_TANK_MODEL>& models() { return table<DB_TANK_MODEL>(); }

// Returns null above the model's limit. The callers take this as "no further level".
Row<DB_UPGRADE_MAP> levelOf(const DB_TANK_MODEL& model, uint32_t type, uint32_t level) {
    if (level > model.upgrade_limit) return nullptr;
    return table<DB_UPGRADE_MAP>(model.use_super_upgrade ? "super_upgrade_map" : "upgrade_map")
        .find(&DB_UPGRADE_MAP::upgrade_type, type, &DB_UPGRADE_MAP::upgrade_level, level);
}

// Sets a part to a level that is complete, and clears an upgrade in progress.
void setLevel(const Tank& tank, TankPart& part, uint32_t level) {
    // full_time belongs to the next level: a part at level 5 stores the building time of level 6,
    // and a part at the limit stores 0. buyUpgrade relies on this when it starts the timer.
    const auto next = levelOf(modelOf(tank.model_id), part.upgrade_type_id, level + 1);
    part.upgrade_level = level;
    part.full_time = next ? next->building_time_seconds : 0;
    part.finish_time = part.is_started = part.is_assisted = 0;
}

void putInUse(Role& role, const Tank& chosen) {
    // Compares addresses, so `chosen` must be an entry of this role's own list. A copy would leave
    // the role without a tank in use, and tankInUse would refuse from then on.
    for (const auto& tank : role.profile.tanks) tank->is_default = tank.get() == &chosen;
}

Tank& ownedTank(Role& role, uint32_t model_id) {
    Tank* const tank = tankOf(role, model_id);
    require(tank != nullptr);
    return *tank;
}

// Returns the speed of upgrades and research during elite time, in percent of the normal speed.
int64_t eliteSpeed(const Role& role) {
    // Without a row for the VIP level, elite time brings no gain. A rate of 50 gives 150.
    const auto row = table<DB_VIP_LEVEL>().find(&DB_VIP_LEVEL::level, role.profile.vip_level);
    return 100 + (row ? row->upgrade_increase_rate : 0);
}

void subtractClamped(uint32_t& left, uint64_t seconds) {
    // Stops at 0, since the unsigned value would wrap. 30 seconds left minus 100 gives 0.
    left -= static_cast<uint32_t>(std::min<uint64_t>(left, seconds));
}

// --- Initial tanks ---

Tank& addUpgraded(Role& role, uint32_t model_id, uint32_t percent, Dice& dice) {
    Tank& tank = addTank(role, model_id);
    const DB_TANK_MODEL& model = modelOf(model_id);
    for (const auto& part : tank.upgrades) {
        // Goes the given percentage of the way from level 1 to the limit, and adds a small roll.
        // With a limit of 21, 60 percent gives 1 + 20 * 60 / 100 = 13 before the roll.
        uint32_t level =
            std::min(model.upgrade_limit, 1 + (model.upgrade_limit - 1) * percent / 100 + dice.below(3));
        // Steps down to a level that the role's own level permits. Level 1 is accepted without
        // this check.
        while (level > 1 &&
               levelOf(model, part->upgrade_type_id, level)->role_level_required > role.profile.level)
            --level;
        setLevel(tank, *part, level);
    }
    return tank;
}

void giveInitialTanks(Role& role) {
    // The role's id is the seed, so the rolls follow from the id.
    Dice dice(role.id());
    if (role.kind == Role::Newcomer) return putInUse(role, addTank(role, FirstTank));
    if (role.kind == Role::Bot) {
        // A new tier begins every 14 levels, and the roll blurs the border. Level 30 with a roll
        // of 5 gives 1 + 35 / 14 = 3. Tier 4 is the highest.
        const uint32_t tier = std::min(4u, 1 + (role.profile.level + dice.below(8)) / 14);
        const uint32_t model = dice.pick(models().where(&DB_TANK_MODEL::group_id, tier))->model_id;
        return putInUse(role, addUpgraded(role, model, dice.between(10, 80), dice));
    }
    // The veteran still has tanks to buy with each currency, and enough shards to build one.
    addUpgraded(role, FirstTank, 100, dice);
    addUpgraded(role, 2, 60, dice);
    addUpgraded(role, 3, 85, dice);
    putInUse(role, addUpgraded(role, 6, 55, dice));
    for (const auto& [element, count] : {std::pair{2u, 45}, {3u, 135}, {4u, 30}, {5u, 80}})
        role.change(TANK_ELEMENT, element, count);
    for (const auto& [item, count] :
         {std::pair{1u, 24}, {2u, 6}, {3u, 1}, {ScrapMetal, 340}, {PaintTin, 120}})
        role.change(ITEM, item, count);
}

// --- Tanks ---

void buyTank(Role& role, const XMO_Tank_Buy& request) {
    // Settles the time before the tank is added. Otherwise the time before the purchase would be
    // subtracted from the new tank's delivery.
    updateGarageTimers(role);
    const DB_TANK_MODEL& model = modelOf(request.model_id);
    require(!tankOf(role, model.model_id) && model.sale_in && !model.only_tank_element);
    // Owning the required tank replaces the cup, but not the level and the rank.
    require(isOpenTo(role, model, tankOf(role, model.required_tank_model_id)));
    XMO_Tank_Buy_Succeed reply;
    // A model with a price in diamonds is sold for diamonds, even if it also has a price in the
    // other currency.
    const uint32_t price = model.price_money ? model.price_money : model.price_fund;
    chargeInto(reply, role, model.price_money, discounted(role, SALE_TYPE::TANK, model.model_id, price));

    // addTank returns a delivered tank, so the delivery is entered afterwards.
    Tank& tank = addTank(role, model.model_id);
    reply.tank_id = reply.model_id = model.model_id;
    reply.haul_seconds = tank.haul_seconds = model.haul_seconds;
    // A model without a delivery time is delivered at once and put in use. Any other stays
    // unusable until haulTank.
    reply.haul_off = tank.haul_off = !model.haul_seconds;
    if (tank.haul_off) putInUse(role, tank);
    role.send(reply);
    role.hall.part<GarageTerms>().onBought.tell(role, SALE_TYPE::TANK, model.model_id);
}

void haulTank(Role& role, const XMO_Tank_Haul& request) {
    updateGarageTimers(role);
    Tank& tank = ownedTank(role, request.model_id);
    require(!tank.haul_off);
    XMO_Tank_Haul_Succeed reply;
    // The price falls with the time left and reaches 0, so the same request also collects a tank
    // whose delivery time has run out.
    chargeInto(reply, role, true, finishPrice(role, tank.haul_seconds));
    reply.tank_id = reply.model_id = tank.model_id;
    tank.haul_seconds = 0;
    reply.haul_off = tank.haul_off = 1;
    putInUse(role, tank);
    role.send(reply);
}

void useTank(Role& role, const XMO_Tank_SetDefault& request) {
    // Doesn't settle the timers, because haul_off doesn't depend on them: updateGarageTimers
    // leaves it unchanged.
    const Tank& tank = ownedTank(role, request.model_id);
    require(tank.haul_off);
    putInUse(role, tank);
    XMO_Tank_SetDefault_Succeed reply;
    reply.tank_id = reply.model_id = tank.model_id;
    role.send(reply);
}

// --- Parts ---

uint32_t startPrice(Role& role, const Tank& tank, const DB_UPGRADE_MAP& level) {
    // Rounds up after each factor, so merging the two steps could change the price. 101 * 1.5
    // becomes 152, and group 3 makes it 182.4, so 183 goes into mRound.
    const uint32_t forModel =
        toU32(std::ceil(level.price_fund * modelOf(tank.model_id).upgrade_fund_quotiety));
    const uint32_t rounded =
        QXUtility::mRound(toU32(std::ceil(forModel * StartPrices.of(tierOf(tank).upgrade_group))), 10);
    return discounted(role, SALE_TYPE::UPGRADE, 0, rounded);
}

// Serves both ends of an upgrade. A request with CURRENCY_MONEY finishes the one that is under
// way, and any other currency starts one.
void buyUpgrade(Role& role, const XMO_Upgrade_Buy& request) {
    updateGarageTimers(role);
    Tank& tank = tankInUse(role);
    TankPart& part = partOf(tank, request.type_id);
    const DB_TANK_MODEL& model = modelOf(tank.model_id);
    XMO_Upgrade_Buy_Succeed reply;
    reply.type_id = request.type_id;
    // Calculated before setLevel changes the part.
    reply.target_level = part.upgrade_level + 1;
    if (request.currency == UPGRADE::CURRENCY_MONEY) {
        require(part.is_started);
        // Costs 0 once the time has run out, which is how a finished upgrade is collected.
        chargeInto(reply, role, true, finishPrice(role, part.finish_time));
        setLevel(tank, part, reply.target_level);
    } else {
        // Null if the part is already at the model's limit.
        const auto next = levelOf(model, request.type_id, reply.target_level);
        require(next && role.profile.level >= next->role_level_required);
        // One part of a tank can be upgraded at a time. An upgrade whose time has run out still
        // blocks the others until it is collected, since is_started stays set.
        require(std::ranges::none_of(tank.upgrades, &TankPart::is_started),
                "SERVER_ERROR_LESS_UPGRADE_THREAD");
        chargeInto(reply, role, false, startPrice(role, tank, *next));
        part.is_started = 1;
        // full_time keeps the time from the table, and only the running timer is scaled. 600
        // seconds with a factor of 1.5 start at 900.
        part.finish_time = toU32(part.full_time * model.upgrade_time_quotiety);
    }
    // After finishing, these already describe the next level: its building time, and no running
    // timer.
    reply.full_time = part.full_time;
    reply.finish_time = part.finish_time;
    role.send(reply);
}

void tellParts(Role& role, const XMO_Upgrade_GetPrice&) {
    updateGarageTimers(role);
    XMO_Upgrade_Price reply;
    for (const auto& part : tankInUse(role).upgrades) {
        auto& told = *reply.list.emplace_back(make<XMO_Upgrade_Price_list_info>());
        told.type_id = part->upgrade_type_id;
        told.current_component_level = part->upgrade_level;
        told.full_time = part->full_time;
        told.finish_time = part->finish_time;
        told.is_started = part->is_started;
        told.is_assisted = part->is_assisted;
    }
    role.send(reply);
}

void speedUp(Role& role, const XMO_Upgrade_Item_Use& request) {
    updateGarageTimers(role);
    Tank& tank = ownedTank(role, request.tank_id);
    TankPart& part = partOf(tank, request.type_id);
    const auto item = table<DB_ITEM>().find(&DB_ITEM::id, request.item_id);
    // A part without remaining time is refused, so that no items are spent on it.
    require(item && item->type == ITEM_TYPE::UPGRADE_ITEM && request.number && part.finish_time);
    const auto kind = table<DB_ITEM_TANK_UPGRADE>().find(&DB_ITEM_TANK_UPGRADE::id, item->link_id);
    require(kind != nullptr);

    XMO_Upgrade_Item_Use_Succeed reply;
    reply.resource_changes = {role.pay(ITEM, request.item_id, request.number)};
    // Elite time also makes the items stronger. 2 items of 30 minutes at a speed of 150 take off
    // 5400 seconds instead of 3600. The 64-bit product keeps large numbers of items from
    // overflowing.
    const bool elite = role.hall.part<GarageTerms>().eliteUntil(role) > role.hall.now();
    subtractClamped(part.finish_time,
                    uint64_t{request.number} * kind->minute * 60 * (elite ? eliteSpeed(role) : 100) / 100);
    reply.item_id = request.item_id;
    reply.type_id = request.type_id;
    reply.role_message_id = role.serial();
    // Built after the subtraction, so that the client gets the new times.
    reply.simple_tank_info = {timesOf(tank)};
    role.send(reply);
}

// --- Shards ---

const DB_TANK_ELEMENT_MODEL& elementOf(uint32_t id) {
    const auto row = table<DB_TANK_ELEMENT_MODEL>().find(&DB_TANK_ELEMENT_MODEL::id, id);
    require(row != nullptr);
    return *row;
}

void buildTank(Role& role, const XMO_Tank_Element_Use& request) {
    // The request carries the id of the shards. Their row leads to the tank's model.
    const DB_TANK_MODEL& model = modelOf(elementOf(request.model_id).tank_model);
    require(!tankOf(role, model.model_id) && model.price_element);
    require(role.profile.rank_level >= model.rank_required);
    // Either the cup or the required tank is enough. The role's level plays no part here.
    require(hasCups(role, model.cup_required) || tankOf(role, model.required_tank_model_id));
    XMO_Tank_Element_Use_Succeed reply;
    // A braced list is evaluated from left to right, so the shards are paid before the tank is
    // granted.
    reply.resources_change_list = {role.pay(TANK_ELEMENT, request.model_id, model.price_element),
                                   role.change(TANK, model.model_id, 1)};
    // Looks the tank up again, because the grant that adds it doesn't return it.
    putInUse(role, ownedTank(role, model.model_id));
    reply.role_message_id = role.serial();
    role.send(reply);
}

void sellShards(Role& role, const XMO_Tank_Element_Sale& request) {
    XMO_Tank_Element_Sale_Succeed reply;
    // elementOf refuses unknown shards before anything is paid.
    reply.resources_change_list = sell(role, TANK_ELEMENT, elementOf(request.model_id), request.count);
    reply.role_message_id = role.serial();
    role.send(reply);
}

void configure(Json& settings) {
    const auto list = [](const auto& numbers) { return Json::Array(std::begin(numbers), std::end(numbers)); };
    // Sends the numbers that the handlers above calculate with, so that both sides get the same
    // prices.
    settings.set("upgrade_start_price_mul", StartPrices.mul);
    settings.set("upgrade_start_rice_add", StartPrices.add);
    settings.set("upgrade_collect_price_mul", FinishPrices.mul);
    settings.set("upgrade_collect_rice_add", FinishPrices.add);
    settings.set("k_upgrade_interval", list(FinishThresholds));
    settings.set("k_tech_upgrade_interval", list(FinishThresholds));
    settings.set("k_upgrade_cost", list(MinutesForADiamond));
    settings.set("k_tech_upgrade_cost", list(MinutesForADiamond));
    settings.set("rookie_tank_model_id_android", FirstTank);
    settings.set("rookie_tank_model_id_ios", FirstTank);
    settings.set("rookie_tanks", Json::Array{FirstTank, 1, 4});
    settings.set(
        "max_property",
        Json::Object{
            {"max_armor", 3200}, {"max_attack", 1000}, {"max_movement", 900}, {"max_firespeed", 170}});
}

const Feature garage(20, [](Hall& hall) {
    hall.on<XMO_Tank_Buy, XMO_Tank_Buy_Failed>(buyTank);
    hall.on<XMO_Tank_Haul, XMO_Tank_Haul_Failed>(haulTank);
    hall.on<XMO_Tank_SetDefault, XMO_Tank_SetDefault_Failed>(useTank);
    hall.on<XMO_Get_Tank_Sale_List>([](Role& role, const auto&) {
        // A reference to the saved record, so the sales removed here stay removed.
        auto& coming = role.hall.savedRecord<XMO_Tank_Sale_List>();
        std::erase_if(coming.tank_sale_list,
                      [&](const auto& sale) { return sale->start_time <= role.hall.now(); });
        role.send(coming);
    });
    hall.on<XMO_Upgrade_Buy, XMO_Upgrade_Buy_Failed>(buyUpgrade);
    hall.on<XMO_Upgrade_GetPrice>(tellParts);
    hall.on<XMO_Upgrade_Item_Use, XMO_Upgrade_Item_Use_Failed>(speedUp);
    hall.on<XMO_Tank_Element_Use, XMO_Tank_Element_Use_Failed>(buildTank);
    hall.on<XMO_Tank_Element_Sale, XMO_Tank_Element_Sale_Failed>(sellShards);

    hall.onCreated.add(giveInitialTanks);
    hall.onConfigure.add(configure);
    hall.beforeProfile.add([](Role& role) {
        // Has to come before attributesOf, since an expired look must no longer add its bonus.
        updateGarageTimers(role);
        const Attributes total = attributesOf(role, tankInUse(role));
        role.profile.total_armor = total.armor;
        role.profile.total_attack = total.attack;
        role.profile.total_movement = total.movement;
        role.profile.total_firespeed = total.firespeed;
    });
    hall.onChanged.add([](Role& role, const XMO_Resources_Change& change) {
        // Settles at the moment of the change, so that the time so far counts at the old speed and
        // the new speed applies from here on.
        if (change.type == VIP_TIME || change.type == VIP_EXP) updateGarageTimers(role);
    });
    // A granted tank skips the delivery. If the role already has the model, addTank leaves that
    // tank as it is.
    hall.grants[TANK] = [](Role& role, XMO_Resources_Change& change) {
        addTank(role, change.id);
        change.haul_off = 1;
    };
});

}  // namespace

// --- Time ---

// Each role has its own clock for upgrades, research and deliveries, which runs faster during elite time. It
// keeps fractions of seconds, so that frequent calls don't lose time.
void updateGarageTimers(Role& role) {
    const int64_t now = role.hall.nowMs();
    // `clock` counts milliseconds times the speed in percent, so 100,000 units are one second of
    // development.
    int64_t &last = role.savedNumber("garage: settled at"),
            &clock = role.savedNumber("garage: development clock");
    // These two hold the terms as they were at the last call, and apply to the time since then.
    int64_t &eliteUntil = role.savedNumber("garage: elite until"),
            &speed = role.savedNumber("garage: elite speed");
    // The first call, or one after the clock was set back, subtracts nothing and only stores the
    // new starting point.
    if (last && now > last) {
        // The part of the interval that lies in elite time. It is 0 if elite time had ended before
        // `last`, and the whole interval if it still runs.
        const int64_t elite = std::clamp(eliteUntil, last, now) - last, before = clock;
        // Of 10 seconds, 4 in elite time at a speed of 150 give 4000 * 150 + 6000 * 100 =
        // 1,200,000 units, which is 12 seconds.
        clock += elite * speed + (now - last - elite) * 100;
        // Subtracts whole totals instead of dividing the difference, which carries the fraction
        // over. From 50,000 units, another 60,000 reach 110,000 and yield 1 second, though neither
        // amount does alone.
        const int64_t developed = clock / 100'000 - before / 100'000;
        for (const auto& tank : role.profile.tanks) {
            subtractClamped(tank->haul_seconds, developed);
            for (const auto& part : tank->upgrades) subtractClamped(part->finish_time, developed);
            // Looks age in real time. Elite time doesn't make them expire sooner.
            ageLooks(*tank, now / 1000 - last / 1000);
        }
        advanceTechs(role, static_cast<uint32_t>(std::min<int64_t>(developed, UINT32_MAX)));
    }
    last = now;
    // Stored last, after the old terms have been used above. The terms are in seconds, this clock
    // in milliseconds.
    eliteUntil = role.hall.part<GarageTerms>().eliteUntil(role) * 1000;
    speed = eliteSpeed(role);
}

// --- Tanks ---

Tank& tankInUse(Role& role) {
    const auto found =
        std::ranges::find_if(role.profile.tanks, [](const auto& tank) { return tank->is_default; });
    require(found != role.profile.tanks.end());
    return **found;
}

Tank* tankOf(Role& role, uint32_t model_id) {
    const auto found = std::ranges::find(role.profile.tanks, model_id, &Tank::model_id);
    return found == role.profile.tanks.end() ? nullptr : found->get();
}

Tank& addTank(Role& role, uint32_t model_id) {
    // Keeps the levels and looks of a tank that the role already has, and prevents a second entry
    // for the model.
    if (Tank* owned = tankOf(role, model_id)) return *owned;
    const DB_TANK_MODEL& model = modelOf(model_id);
    Tank& tank = *role.profile.tanks.emplace_back(make<Tank>());
    // Both ids are the same number, which lets speedUp look a tank up by its tank_id.
    tank.tank_id = tank.model_id = model_id;
    tank.model_name = model.model_name;
    tank.haul_off = 1;
    for (const auto& type : table<DB_UPGRADE_TYPE>()) {
        TankPart& part = *tank.upgrades.emplace_back(make<TankPart>());
        // The type and the tank's model_id must be set before setLevel, which uses both to find
        // the building time.
        part.upgrade_type_id = type->type_id;
        setLevel(tank, part, 1);
    }
    setDefaultLooks(tank);
    return tank;
}

const DB_TANK_MODEL& modelOf(uint32_t model_id) {
    const auto row = models().find(&DB_TANK_MODEL::model_id, model_id);
    require(row != nullptr);
    return *row;
}

TankPart& partOf(Tank& tank, uint32_t type) {
    const auto found = std::ranges::find(tank.upgrades, type, &TankPart::upgrade_type_id);
    require(found != tank.upgrades.end());
    return **found;
}

// Returns a list with this one tank, so that a reply can update its timers without the whole
// profile.
Ref<XMO_Simply_Tank_Info> timesOf(const Tank& tank) {
    const auto times = make<XMO_Simply_Tank_Info>();
    auto& told = *times->tanks.emplace_back(make<XMO_Simply_Sub_Tank_Info>());
    told.tank_id = tank.model_id;
    told.haul_seconds = tank.haul_seconds;
    told.haul_off = tank.haul_off;
    for (const auto& part : tank.upgrades) {
        auto& upgrade = *told.upgrades.emplace_back(make<XMO_Simply_Sub_Tank_Upgrade>());
        upgrade.upgrade_type_id = part->upgrade_type_id;
        upgrade.upgrade_level = part->upgrade_level;
        upgrade.full_time = part->full_time;
        upgrade.finish_time = part->finish_time;
        upgrade.is_started = part->is_started;
        upgrade.is_assisted = part->is_assisted;
    }
    return times;
}

Attributes attributesOf(const Role& role, const Tank& tank) {
    const DB_TANK_MODEL& model = modelOf(tank.model_id);
    Attributes total{0, 0, 0, 0, model.combat_effectiveness};
    // Converts each contribution to a whole number before adding it. Adding the fractions first
    // could give a total that differs from the client's.
    const auto add = [&](double armor, double attack, double movement, double firespeed) {
        total.armor += toI32(armor);
        total.attack += toI32(attack);
        total.movement += toI32(movement);
        total.firespeed += toI32(firespeed);
    };
    const auto addPlain = [&](const auto* row) {
        if (row) add(row->armor, row->attack, row->movement, row->firespeed);
    };
    const auto addPercent = [&](const auto& row) {
        // Rounds to the nearest whole number: 5 percent of 250 is 12.5 and gives 13. The base is
        // the model's own value, so percentages don't build on each other or on the parts.
        const auto share = [](uint32_t base, uint32_t percent) { return (base * percent + 50) / 100; };
        // A look without a row, such as one with id 0, adds nothing.
        if (!row) return;
        add(share(model.armor, row->armor), share(model.attack, row->attack),
            share(model.movement, row->movement), share(model.firespeed, row->firespeed));
    };
    addPlain(&model);
    addPlain(table<DB_ROLE_LEVEL_MAP>().find(&DB_ROLE_LEVEL_MAP::level_value, role.profile.level).get());
    for (const auto& part : tank.upgrades) {
        const auto level = levelOf(model, part->upgrade_type_id, part->upgrade_level);
        if (!level) continue;
        add(level->total_increase_armor * model.armor_quotiety,
            level->total_increase_attack * model.attack_quotiety,
            level->total_increase_movement * model.movement_quotiety,
            level->total_increase_firespeed * model.firespeed_quotiety);
        // Besides the model's own value, only the parts count here. The role's level and the looks
        // leave it unchanged.
        total.combat_effectiveness += toI32(level->combat_effectiveness * model.combat_quotiety);
    }
    // Looks that the owner has hidden keep their bonus, since shownOnly is left at false.
    const Looks worn = looksOf(tank);
    addPercent(table<DB_PATTERN_MODEL>().find(&DB_PATTERN_MODEL::model_id, worn.pattern));
    addPercent(table<DB_DECAL_MODEL>().find(&DB_DECAL_MODEL::model_id, worn.decal));
    addPercent(
        table<DB_COMPOSED_PATTERN_MODEL>().find(&DB_COMPOSED_PATTERN_MODEL::model_id, worn.composed_pattern));
    // A skin's bonus counts as soon as the skin is owned, even if it isn't worn.
    for (const auto& skin : tank.skins)
        addPercent(table<DB_TANK_SKIN>().find(&DB_TANK_SKIN::id, skin->skin_id));
    return total;
}

// --- Prices ---

const DB_TANK_GROUP& tierOf(const Tank& tank) {
    const auto tier = table<DB_TANK_GROUP>().find(&DB_TANK_GROUP::group_id, modelOf(tank.model_id).group_id);
    require(tier != nullptr);
    return *tier;
}

uint32_t discounted(Role& role, SALE_TYPE type, uint32_t model, double price) {
    // The :: is needed to reach the global function, which this one would otherwise hide.
    return ::discounted(price, role.hall.part<GarageTerms>().discount(role, type, model), type);
}

// The client rounds the remaining time down to whole seconds. Subtracts a second, so that the price is never
// higher than the one that the client has shown.
uint32_t finishPrice(Role& role, uint32_t secondsLeft) {
    // The factor comes from the tank in use, also when another tank's delivery is being finished.
    const double factor = FinishPrices.of(tierOf(tankInUse(role)).upgrade_group);
    double minutes = std::ceil((secondsLeft ? secondsLeft - 1 : 0) / 60.0), price = 0;
    // Takes the minutes from the highest threshold down. 100 minutes at a factor of 1 cost 40 / 5
    // = 8 for those above 60, then 60 / 2 = 30 for the rest, so 38. Each share is rounded up on
    // its own.
    for (size_t i = std::size(FinishThresholds); i-- > 0;) {
        if (minutes <= FinishThresholds[i]) continue;
        price += std::ceil((minutes - FinishThresholds[i]) / MinutesForADiamond[i] * factor);
        minutes = FinishThresholds[i];
    }
    return toU32(price);
}

// Uses this error key for every currency, since the garage page offers to open the store only for this key.
Change charge(Role& role, REWARD_TYPE currency, uint32_t price) {
    require(role.total(currency) >= price, "SERVER_ERROR_NOT_ENOUGH_OF_MONEY");
    return role.pay(currency, price);
}

bool hasCups(const Role& role, uint32_t cup_type, uint32_t count) {
    constexpr REWARD_TYPE cups[] = {PERSON_CUP, LEGION_CUP, DIAMOND_CUP, TANK_SEASON_CUP, LAND_WAR_CUP};
    // cup_type counts from 1 in this list, so 3 is DIAMOND_CUP. 0 requires nothing, and neither
    // does a number beyond the list.
    return !cup_type || cup_type > std::size(cups) || role.total(cups[cup_type - 1]) >= count;
}

}  // namespace hall
