/*
 * Lets a role research technologies, fit them to its tank and buy parts for them, by answering the
 * requests that `technology` registers. A level goes from research, which starts its timer,
 * through advanceTechs, which counts it down, to finish or collect, which make it owned; a level
 * marked is_lock is owned at once. Fitting depends on this, since refit accepts only a technology
 * with an owned level. All of them work on the role's saved XMO_Tech_Info. fittedTechs joins
 * fitting and ownership into a list of types and levels, and derives such a list for bots.
 */
#include "data/BattleCodes.h"
#include "data/SkillCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/TechMessages.h"
#include "peers/hall/Garage.h"

// Technologies: research, fitting, and the daily offer of their parts.
namespace hall {

namespace {

using enum REWARD_TYPE;
using Tech = XMO_Tech_Info_techs_tech_info;
using Fitted = XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info;

constexpr uint32_t Owned = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
constexpr uint32_t FirstRank = 3;
// Three purchases of 5 parts make 15 parts a day, and the price rises by 15 diamonds each time:
// 15, 30, then 45.
constexpr uint32_t Day = 86'400, PartsAPurchase = 5, PurchasesADay = 3, DiamondsAPurchase = 15;

const auto& techs() { return table<DB_TECH>(); }
const auto& levels() { return table<DB_TECH_UPGRADE>(); }

// An unknown technology, or one whose skill has no row, counts as not active and so takes up one
// of the unactive places in refit.
bool isActive(uint32_t type) {
    const auto tech = techs().find(&DB_TECH::id, type);
    const auto skill = tech ? table<DB_SKILL>().find(&DB_SKILL::id, tech->skill_id) : nullptr;
    return skill && skill->trigger_mode == SKILL_TRIGGER_MODE_TYPE::TECH_TYPE_SKILL_ACTIVE;
}

// During research the record already holds the level being researched, so the owned one is one
// lower: level 4 in research gives 3, and level 1 in research gives 0, the same as a technology
// not held.
uint32_t ownedLevel(Role& role, uint32_t type) {
    const Tech* tech = techOf(role, type);
    return !tech ? 0 : tech->state == Owned ? tech->level : tech->level - 1;
}

Tech& setOwned(Role& role, uint32_t type, uint32_t level) {
    Tech* tech = techOf(role, type);
    if (!tech) tech = role.savedRecord<XMO_Tech_Info>().techs.emplace_back(make<Tech>()).get();
    *tech = {};
    tech->type = type;
    tech->level = level;
    tech->state = Owned;
    return *tech;
}

template <class Reply>
Reply answerTo(const auto& request) {
    Reply reply;
    reply.type = request.type;
    // The test is made at compile time, so messages without a level can use this template too.
    if constexpr (requires { request.level; }) reply.level = request.level;
    return reply;
}

// --- Research ---

void research(Role& role, const XMO_Tech_Upgrade& request) {
    // Must come first, since the checks below read left_time.
    updateGarageTimers(role);
    const auto tech = techs().find(&DB_TECH::id, request.type);
    const auto level =
        levels().find(&DB_TECH_UPGRADE::tech_type, request.type, &DB_TECH_UPGRADE::level, request.level);
    // The checks stand before the payment and before any change to the record, so a refused
    // request costs nothing.
    require(tech && level && int64_t{role.profile.rank_level} >= tech->unlock_rank_level);
    const Tech* held = techOf(role, request.type);
    // Levels go up one at a time: with level 2 owned only level 3 is accepted, and a technology
    // not held must start at 1. One still in research is refused.
    require(held ? held->state == Owned && held->level + 1 == request.level : request.level == 1);
    // One timed research runs at a time, and any left_time above 0 counts as running. A research
    // that has reached 0 but is not collected does not block another technology, and a level
    // marked is_lock skips the check because it starts no timer.
    require(level->is_lock || std::ranges::none_of(role.savedRecord<XMO_Tech_Info>().techs, &Tech::left_time),
            "SERVER_ERROR_TECH_UPGRADE_CDING");

    auto reply = answerTo<XMO_Tech_Upgrade_Succeed>(request);
    // Parts are taken from the stock of this very technology, while other cost types are charged
    // as a general resource.
    reply.resources_change_list = {level->cost_type == TECH_PART
                                       ? role.pay(TECH_PART, request.type, level->cost_value)
                                       : charge(role, REWARD_TYPE(level->cost_type), level->cost_value)};
    // Written as owned first, then turned back into a running research when the level takes time.
    // The record keeps the new level in both cases, which ownedLevel relies on.
    Tech& started = setOwned(role, request.type, request.level);
    if (!level->is_lock) {
        started.state = num(TECH_STATE::TECH_UPGRADE_UNOBTAINED);
        started.left_time = level->building_time_seconds;
    }
    reply.role_message_id = role.serial();
    role.send(reply);
}

// Both ways to end a research pass through here. The level must match the one in research, so a
// request for an earlier or later level is refused.
uint32_t priceToFinish(Role& role, const auto& request) {
    updateGarageTimers(role);
    const Tech* tech = techOf(role, request.type);
    require(tech && tech->state != Owned && tech->level == request.level);
    return finishPrice(role, tech->left_time);
}

void finish(Role& role, const XMO_Tech_Deliver& request) {
    auto reply = answerTo<XMO_Tech_Deliver_Succeed>(request);
    reply.cost_value = priceToFinish(role, request);
    reply.resource_type = num(DIAMOND);
    reply.resource_value = charge(role, DIAMOND, reply.cost_value)->cur_number;
    reply.role_message_id = role.serial();
    // Comes after the charge, so the research goes on unchanged if the charge throws.
    setOwned(role, request.type, request.level);
    role.send(reply);
}

void collect(Role& role, const XMO_Tech_Obtain& request) {
    // A price of 0 is what marks the research as free to collect; with any other price the client
    // has to use finish.
    require(priceToFinish(role, request) == 0);
    setOwned(role, request.type, request.level);
    role.send(answerTo<XMO_Tech_Obtain_Succeed>(request));
}

// --- Fitting ---

std::vector<Ref<Fitted>>& fittedOn(Role& role) {
    using Entry = XMO_Tech_Info_tank_techs_tank_tech_info;
    // Fittings are kept per tank model, so changing tanks changes the list in use. A model seen
    // for the first time gets an empty entry.
    auto& tanks = role.savedRecord<XMO_Tech_Info>().tank_techs;
    const uint32_t model = tankInUse(role).model_id;
    const auto found = std::ranges::find(tanks, model, &Entry::tank_model_id);
    Entry& entry = found == tanks.end() ? *tanks.emplace_back(make<Entry>()) : **found;
    entry.tank_model_id = model;
    return entry.techs;
}

// Removes the technology `off` from the tank in use, and fits `on`. Each may be 0 for none.
void refit(Role& role, uint32_t off, uint32_t on) {
    // Works on a copy of the list, so a refusal further down leaves the saved one as it was, even
    // after `off` has been taken out of the copy.
    auto fitted = fittedOn(role);
    // Nothing erased means that `off` was not fitted, which is refused.
    require(!off || std::erase_if(fitted, [&](const auto& tech) { return tech->type == off; }));
    if (on) {
        const DB_TANK_MODEL& model = modelOf(tankInUse(role).model_id);
        // Counted after the removal, so an exchange works on a full tank: with 2 active places
        // taken, removing one leaves 1, and 1 < 2 lets the new active one in.
        const auto ofItsKind =
            std::ranges::count(fitted, isActive(on), [](const auto& tech) { return isActive(tech->type); });
        require(ownedLevel(role, on) && !std::ranges::count(fitted, on, &Fitted::type));
        require(ofItsKind < (isActive(on) ? model.active_tech_num : model.unactive_tech_num));
        fitted.emplace_back(make<Fitted>())->type = on;
    }
    // Closes the gaps that a removal leaves: with indexes 0, 1 and 2, removing the middle one
    // turns 2 into 1. The records are changed only here, after the last check.
    for (uint32_t i = 0; i < fitted.size(); ++i) fitted[i]->index = i;
    fittedOn(role) = std::move(fitted);
}

// --- The daily offer ---

int64_t& purchasesToday(Role& role) {
    int64_t& purchases = role.savedNumber("tech offer: purchases");
    const int64_t today = role.hall.now() / Day;
    // Stores today's number and compares the one it replaces, so the first call on a new day
    // resets the count. Read the count through this function, or yesterday's purchases still
    // apply.
    if (std::exchange(role.savedNumber("tech offer: day"), today) != today) purchases = 0;
    return purchases;
}

Ref<XMO_CanBuyTechPart> offerFor(Role& role) {
    const auto offer = make<XMO_CanBuyTechPart>();
    offer->already_buy_times = static_cast<uint32_t>(purchasesToday(role));
    // The seed depends only on the role and the day, so the offer needs no storage: role 1001 on
    // day 20 has the seed 21001 at every call, and 22001 the day after.
    offer->tech_type = Dice(role.id() + uint64_t{role.hall.now() / Day} * 1000).pick(techs().all())->id;
    offer->tech_part_number = PartsAPurchase;
    offer->pay_type = num(DIAMOND);
    offer->pay_number = DiamondsAPurchase * (1 + offer->already_buy_times);
    // Runs from 86400 at the start of a day down to 1, and never reaches 0.
    offer->left_time = Day - role.hall.now() % Day;
    offer->day_can_buy_tech_part = PartsAPurchase * PurchasesADay;
    // Goes 15, 10, 5, 0 as purchases are made. The subtraction is unsigned, so the count must not
    // pass 3; buyParts ensures this by refusing when can_buy is false.
    offer->tech_part_stock = PartsAPurchase * (PurchasesADay - offer->already_buy_times);
    offer->can_buy = offer->tech_part_stock > 0;
    return offer;
}

void buyParts(Role& role, const XMO_Buy_TechPart& request) {
    const auto offer = offerFor(role);
    // The client must name the present technology and price. A second request sent with the old
    // price of 15 is refused once the price is 30, rather than charged at the new one.
    require(offer->can_buy && request.tech_type == offer->tech_type &&
            request.pay_number == offer->pay_number);
    XMO_Buy_TechPart_Response reply;
    // The elements of a braced list are evaluated in order, so the diamonds are charged before the
    // parts are added.
    reply.resources_change_list = {charge(role, DIAMOND, offer->pay_number),
                                   role.change(TECH_PART, offer->tech_type, offer->tech_part_number)};
    ++purchasesToday(role);
    // Built again after the count has gone up, so the client gets the next price and the remaining
    // stock.
    reply.can_buy_tech_part_list = {offerFor(role)};
    reply.role_message_id = role.serial();
    role.send(reply);
}

// --- Initial technologies ---

void giveInitialTechs(Role& role) {
    // Bots store nothing here, because fittedTechs works out theirs on request.
    if (role.kind == Role::Bot) return;
    Dice dice(role.id() * 17);
    // The client counts only the kinds of parts that the profile lists, so all are listed, even with 0 parts.
    for (const auto& tech : techs()) {
        // Takes the cost from the first row found for the technology, so each technology needs at
        // least one row in the level table.
        const uint32_t firstLevel = levels().find(&DB_TECH_UPGRADE::tech_type, tech->id)->cost_value;
        const bool veteran = role.kind == Role::Veteran;
        // A veteran gets 0 to 39 parts on top of that cost, drawn from dice seeded by the role's
        // id.
        role.change(TECH_PART, tech->id,
                    veteran         ? firstLevel + dice.below(40)
                    : tech->is_free ? firstLevel
                                    : 0);
    }
    if (role.kind != Role::Veteran) return;
    for (const auto& [type, level] : {std::pair{1u, 3u},
                                      {2u, 2u},
                                      {3u, 1u},
                                      {4u, 2u},
                                      {7u, 5u},
                                      {8u, 4u},
                                      {9u, 3u},
                                      {10u, 2u},
                                      {11u, 1u},
                                      {13u, 3u},
                                      {17u, 1u}})
        setOwned(role, type, level);
    // Has to follow the loop above, since refit refuses a technology that is not owned. It also
    // needs a tank in use with enough places of each kind.
    for (const uint32_t type : {8, 1, 9}) refit(role, 0, type);
}

// The number sets when this runs among the features: Hall calls them in ascending order.
const Feature technology(22, [](Hall& hall) {
    hall.on<XMO_Get_Tech_Info>([](Role& role, const auto&) {
        updateGarageTimers(role);
        role.send(role.savedRecord<XMO_Tech_Info>());
    });
    // The second message type is the answer to a refused request; Hall fills it in from the
    // refusal and the request.
    hall.on<XMO_Tech_Upgrade, XMO_Tech_Upgrade_Failed>(research);
    hall.on<XMO_Tech_Deliver, XMO_Tech_Deliver_Failed>(finish);
    hall.on<XMO_Tech_Obtain, XMO_Tech_Obtain_Failed>(collect);
    hall.on<XMO_Tech_Equip, XMO_Tech_Equip_Failed>([](Role& role, const XMO_Tech_Equip& request) {
        // A refusal leaves the handler here, so the success message is sent only after the change
        // is made.
        refit(role, 0, request.type);
        role.send(answerTo<XMO_Tech_Equip_Succeed>(request));
    });
    hall.on<XMO_Tech_Unload, XMO_Tech_Unload_Failed>([](Role& role, const XMO_Tech_Unload& request) {
        refit(role, request.type, 0);
        role.send(answerTo<XMO_Tech_Unload_Succeed>(request));
    });
    hall.on<XMO_Tech_Exchange, XMO_Tech_Exchange_Failed>([](Role& role, const XMO_Tech_Exchange& request) {
        // Both steps happen in one refit, so the old technology stays fitted if the new one is
        // refused.
        refit(role, request.from_type, request.to_type);
        XMO_Tech_Exchange_Succeed reply;
        reply.from_type = request.from_type;
        reply.to_type = request.to_type;
        role.send(reply);
    });
    hall.on<XMO_Get_CanBuyTechPart>([](Role& role, const auto&) { role.send(*offerFor(role)); });
    // Success and refusal share one message type here.
    hall.on<XMO_Buy_TechPart, XMO_Buy_TechPart_Response>(buyParts);

    hall.onCreated.add(giveInitialTechs);
    hall.onConfigure.add([](Json& settings) {
        settings.set("min_tech_rank", FirstRank);
        settings.set("can_use_tech_battle_flag", num(BATTLE_TYPE_FLAG::FREE_MULTI_PLAY_TYPE) |
                                                     num(BATTLE_TYPE_FLAG::TEAM_MULTI_PLAY_TYPE) |
                                                     num(BATTLE_TYPE_FLAG::LEGION_ENCOUNTER_TYPE));
        settings.set("can_use_tech_in_battle_event", true);
    });
});

}  // namespace

// Returns the saved record itself, so writing through the pointer changes the role's data. Null
// means the technology was never started.
Tech* techOf(Role& role, uint32_t type) {
    const auto& held = role.savedRecord<XMO_Tech_Info>().techs;
    const auto found = std::ranges::find(held, type, &Tech::type);
    return found == held.end() ? nullptr : found->get();
}

XMO_Tech_Update progressOf(const Tech& tech) {
    auto progress = answerTo<XMO_Tech_Update>(tech);
    progress.left_time = tech.left_time;
    progress.state = tech.state;
    progress.is_assist = tech.is_assist;
    return progress;
}

void advanceTechs(Role& role, uint32_t seconds) {
    // Stops at 0 instead of wrapping round: 30 seconds left and 45 passed gives 0. The state is
    // left alone, so the level still has to be collected.
    for (const auto& tech : role.savedRecord<XMO_Tech_Info>().techs)
        tech->left_time -= std::min(tech->left_time, seconds);
}

// A bot's technologies are not stored, but derived from its id, so they are the same at every call.
std::vector<FittedTech> fittedTechs(Role& role) {
    std::vector<FittedTech> fitted;
    if (role.kind != Role::Bot) {
        // The level is looked up at each call, so an upgrade counts without fitting again, and a
        // technology being raised from 3 to 4 goes on counting as 3.
        for (const auto& tech : fittedOn(role)) fitted.push_back({tech->type, ownedLevel(role, tech->type)});
    } else if (role.profile.rank_level >= FirstRank) {
        Dice dice(role.id() * 17);
        // A bot gets at most one active and one other technology. The order of the two draws
        // matters, since both come from the same dice.
        for (const bool active : {true, false}) {
            std::vector<uint32_t> open;
            for (const auto& tech : techs()) {
                if (isActive(tech->id) == active &&
                    tech->unlock_rank_level <= int64_t{role.profile.rank_level})
                    open.push_back(tech->id);
            }
            // The level grows by one every 12 profile levels up to 5: level 30 gives 1 + 2 = 3,
            // and level 48 or more gives 5.
            if (!open.empty()) fitted.push_back({dice.pick(open), std::min(5u, 1 + role.profile.level / 12)});
        }
    }
    return fitted;
}

}  // namespace hall
