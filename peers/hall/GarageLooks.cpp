/*
 * Sells, grants, puts on and expires the looks of tanks. A tank has one list of entries for each
 * kind of look, and small templates find, give and wear entries in any of them, so that one entry
 * of a list is in use at a time. Patterns and decals are bought straight into the list, while
 * composed patterns and skins go through role.change and the grants registered in the feature.
 * Times are remaining seconds that updateGarageTimers reduces by calling ageLooks, so code that
 * reads or renews a timed entry has to call it first. An entry with id 0 stands for wearing
 * nothing.
 */
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/LookMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Garage.h"
#include "runtime/base/Numbers.h"

// The looks of tanks: patterns, decals, composed patterns and skins.
namespace hall {

namespace {

using enum REWARD_TYPE;
using Skin = XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info;

// The factors are multiples of 1/4 and the listed prices multiples of 4. So their product is a whole number,
// which matters because offers show it unrounded.
constexpr PriceClass LookPrices{0.25, 0.75};
// A look can be renewed at a reduced price in the last 30 percent of its life. buyLook calculates
// the reduction.
constexpr double RenewalsTime = 0.3, RenewalsDiscount = 0.8;
constexpr uint32_t FirstComposedTier = 2;
constexpr int32_t ForGood = -60;  // remaining seconds of a permanent look, whose useful_life is -1 minutes

// Skins keep their id in another field than the other looks. These two overloads let the templates
// below treat them alike.
uint32_t& idOf(Skin& entry) { return entry.skin_id; }
uint32_t& idOf(auto& entry) { return entry.model_id; }

template <class Entry>
Entry* find(const std::vector<Ref<Entry>>& entries, uint32_t id) {
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return idOf(*entry) == id; });
    return found == entries.end() ? nullptr : found->get();
}

void wear(const auto& entries, uint32_t id) {
    // Refuses an id that isn't in the list, so a look that the tank doesn't have can't be put on.
    require(find(entries, id) != nullptr);
    // Sets the flag on the chosen entry and clears it on the others in the same pass.
    for (const auto& entry : entries) entry->is_using = idOf(*entry) == id;
}

// Returns 0 both for the entry with id 0 and if nothing is in use.
uint32_t worn(const auto& entries) {
    const auto found = std::ranges::find_if(entries, [](const auto& entry) { return entry->is_using; });
    return found == entries.end() ? 0 : idOf(**found);
}

// Adds or renews a look and puts it on, as the client does.
template <class Entry>
void give(std::vector<Ref<Entry>>& entries, uint32_t id, [[maybe_unused]] int32_t seconds = ForGood) {
    Entry* entry = find(entries, id);
    if (!entry) entry = entries.emplace_back(make<Entry>()).get();
    idOf(*entry) = id;
    // Replaces the remaining time and doesn't add to it, so a caller that wants a sum passes the
    // sum. Skins have no such field and are kept for good.
    if constexpr (requires { entry->remnant_second; }) entry->remnant_second = seconds;
    wear(entries, id);
}

void age(auto& entries, int64_t seconds) {
    const auto expires = [&](const auto& entry) {
        // Negative seconds mark a permanent look, which doesn't age.
        if (entry->remnant_second < 0) return false;
        // Subtracts no more than what is left. Going below 0 would turn an expired look into a
        // permanent one.
        entry->remnant_second -= static_cast<int32_t>(std::min<int64_t>(seconds, entry->remnant_second));
        return entry->remnant_second == 0;
    };
    // If the look in use has expired, the tank goes back to the entry with id 0. setDefaultLooks
    // puts this entry into the list, and wear would refuse without it.
    if (std::erase_if(entries, expires) && !worn(entries)) wear(entries, 0);
}

template <class Model, class Id>
const Model& rowOf(const char* name, Id Model::* column, uint32_t id) {
    // An unknown id refuses the request, so callers can use the row without a check.
    const auto row = table<Model>(name).find(column, id);
    require(row != nullptr);
    return *row;
}

// --- Patterns and decals ---

struct Patterns {
    using Buy = XMO_Pattern_Buy;
    using Bought = XMO_Pattern_Buy_Succeed;
    using Use = XMO_Pattern_SetUse;
    using Used = XMO_Pattern_SetUse_Succeed;
    // Pointers to members, with which buyLook and useLook reach the right list and price factor
    // for the kind.
    static constexpr auto entries = &Tank::patterns;
    static constexpr auto factor = &DB_TANK_GROUP::pattern_group;
    static constexpr SALE_TYPE sale = SALE_TYPE::PATTERN;
    static const auto& row(uint32_t id) { return rowOf("pattern_model", &DB_PATTERN_MODEL::model_id, id); }
    static void name(auto& reply, uint32_t id) { reply.pattern_id = reply.model_id = id; }
};
// Has to offer the same names as Patterns, since the two templates are compiled for both.
struct Decals {
    using Buy = XMO_Decal_Buy;
    using Bought = XMO_Decal_Buy_Succeed;
    using Use = XMO_Decal_SetUse;
    using Used = XMO_Decal_SetUse_Succeed;
    static constexpr auto entries = &Tank::decals;
    static constexpr auto factor = &DB_TANK_GROUP::decal_group;
    static constexpr SALE_TYPE sale = SALE_TYPE::DECAL;
    static const auto& row(uint32_t id) { return rowOf("decal_model", &DB_DECAL_MODEL::model_id, id); }
    static void name(auto& reply, uint32_t id) { reply.decal_id = reply.model_id = id; }
};

template <class Kind>
void buyLook(Role& role, const typename Kind::Buy& request) {
    // Removes expired looks and updates the remaining time, on which the price of a renewal
    // depends.
    updateGarageTimers(role);
    Tank& tank = tankInUse(role);
    GarageTerms& terms = role.hall.part<GarageTerms>();
    const auto& model = Kind::row(request.model_id);
    // The row with id 0 isn't for sale. Here the cup can't be replaced by owning a tank, unlike in
    // buyTank.
    require(model.model_id && model.sale_in && !model.package_flag && isOpenTo(role, model));
    require(int64_t{role.profile.vip_level} >= model.vip_level);
    // A VIP look requires running elite time in addition to the level. Looks with vip_level 0 skip
    // this check.
    require(!model.vip_level || terms.eliteUntil(role) > role.hall.now(), "SERVER_ERROR_NO_VIP");

    const double listed = model.price_money ? model.price_money : model.price_fund;
    double price = toU32(listed * LookPrices.of(tierOf(tank).*Kind::factor));
    if (const auto* owned = find(tank.*Kind::entries, model.model_id)) {
        // A permanent look can't be bought a second time.
        require(owned->remnant_second >= 0);
        // The player pays for the used share of the life, less 20 percent. With a life of 60,000
        // seconds and 5,999 left, the factor is 0.8 * (1 - 6,000 / 60,000) = 0.72. The discount
        // begins below 18,000 seconds.
        const double life = model.useful_life * 60.0;
        // The client's clock may be a second ahead. So the discount begins a second earlier here, and the
        // player never pays more than the price that the client has shown.
        if (owned->remnant_second - 1 < life * RenewalsTime)
            price *= RenewalsDiscount * (1 - (owned->remnant_second + 1) / life);
    }
    typename Kind::Bought reply;
    // Comes before give, so a role that can't pay is refused while the tank is still unchanged.
    chargeInto(reply, role, model.price_money, discounted(role, Kind::sale, model.model_id, price));
    // Starts a full life again and drops the time that was left, which fits the renewal price
    // above. A useful_life of -1 becomes ForGood.
    give(tank.*Kind::entries, model.model_id, model.useful_life * 60);
    Kind::name(reply, model.model_id);
    role.send(reply);
    terms.onBought.tell(role, Kind::sale, model.model_id);
}

template <class Kind>
void useLook(Role& role, const typename Kind::Use& request) {
    // An expired look has to be gone before wear checks the list, or it could still be put on.
    updateGarageTimers(role);
    wear(tankInUse(role).*Kind::entries, request.model_id);
    typename Kind::Used reply;
    Kind::name(reply, request.model_id);
    role.send(reply);
}

// Gives a look to the tank in use. `change.number` is in minutes, which are added to the remaining time; 1
// stands for the look's whole life.
void grantTimed(Role& role, auto entries, XMO_Resources_Change& change, int32_t wholeLife) {
    // Settles first, since the time left is added below and an expired entry must not count as
    // owned.
    updateGarageTimers(role);
    Tank& tank = tankInUse(role);
    const auto* owned = find(tank.*entries, change.id);
    const int64_t minutes = change.number > 1 ? change.number : wholeLife;
    // 120 minutes for a look with 600 seconds left make 7,800 seconds.
    const int64_t seconds = minutes * 60 + (owned ? owned->remnant_second : 0);
    // A look whose whole life is negative becomes permanent whatever the number says. Otherwise
    // the sum is capped, because the entry holds 32 bits.
    change.remnant_second =
        wholeLife < 0 ? ForGood : static_cast<int32_t>(std::min<int64_t>(seconds, INT32_MAX));
    // The change goes back to the caller, and tells which tank got the look and how long it lasts.
    change.tank_model = tank.model_id;
    give(tank.*entries, change.id, change.remnant_second);
}

// --- Composed patterns ---

const auto& options() { return table<DB_COMPOSED_PATTERN_DATA>(); }

// Returns how far the parts are upgraded, in percent and rounded down. Level 1 counts as nothing:
// 4 parts with a limit of 11 have 40 steps, and 30 of them give 75.
uint32_t upgradeRate(const Tank& tank) {
    uint32_t count = 0;
    for (const auto& part : tank.upgrades) count += part->upgrade_level - 1;
    const size_t most = tank.upgrades.size() * (modelOf(tank.model_id).upgrade_limit - 1);
    // A model that can't be upgraded has no steps, and gives 0 instead of a division by zero.
    return most ? static_cast<uint32_t>(count * 100 / most) : 0;
}

bool isUnlocked(Role& role, const DB_COMPOSED_PATTERN_MODEL& model) {
    // Cups matter only for patterns that name neither a tank nor a tier.
    if (!model.tank_model_id_required && !model.tank_group_id_required)
        return hasCups(role, model.cup_required, model.cup_count);
    // One sufficiently upgraded tank is enough, and it doesn't have to be the one in use. A
    // required model takes precedence over a required tier.
    return std::ranges::any_of(role.profile.tanks, [&](const auto& tank) {
        const bool counts = model.tank_model_id_required
                                ? tank->model_id == model.tank_model_id_required
                                : tierOf(*tank).group_id == model.tank_group_id_required;
        return counts && upgradeRate(*tank) >= model.upgrade_rate_required;
    });
}

void buyComposed(Role& role, const XMO_Pattern_Composed_Buy& request) {
    const auto& model =
        rowOf("composed_pattern_model", &DB_COMPOSED_PATTERN_MODEL::model_id, request.model_id);
    // Searches by both ids, so an option of another pattern can't be combined with this one.
    const auto option = options().find(&DB_COMPOSED_PATTERN_DATA::data_id, request.data_id,
                                       &DB_COMPOSED_PATTERN_DATA::model_id, request.model_id);
    const DB_TANK_GROUP& tier = tierOf(tankInUse(role));
    require(option && tier.group_id >= FirstComposedTier && isUnlocked(role, model));
    // The tiers are a list separated by commas. The added commas make whole numbers match, so that
    // tier 1 isn't found in "10,12".
    require(("," + model.equip_tank_group + ",").find("," + std::to_string(tier.group_id) + ",") !=
            std::string::npos);

    // Two sales can apply, one for composed patterns in general and one for the currency. The
    // player gets the lower price, and the discounts don't add up.
    const auto price = [&](uint32_t listed, SALE_TYPE ownSale) {
        const uint32_t full = toU32(listed * LookPrices.of(tier.pattern_composed_group));
        return std::min(discounted(role, SALE_TYPE::COMPOSE_PATTERN_ALL, option->data_id, full),
                        discounted(role, ownSale, option->data_id, full));
    };
    const uint32_t pieces = price(option->price_piece_num, SALE_TYPE::COMPOSE_PATTERN_PICEC);
    // Checks the pieces before the list below charges the diamonds, which are paid first. A
    // shortage found later would come after the diamonds were spent.
    role.need(TANK_PIECE, option->price_piece_model_id, pieces);
    XMO_Pattern_Composed_Buy_Succeed reply;
    reply.resources_change_list = {
        charge(role, DIAMOND, price(option->price_diamond, SALE_TYPE::COMPOSE_PATTERN_DIAMOND)),
        role.pay(TANK_PIECE, option->price_piece_model_id, pieces)};

    uint32_t minutes = option->useful_life;
    // Remembers the patterns that the role has bought before. The first purchase of each lasts
    // extern_time minutes longer.
    auto& bought = role.savedRecord<XMO_Pattern_Composed_FBList>().pattern_composed_fb;
    if (!find(bought, model.model_id)) {
        bought.emplace_back(make<XMO_Pattern_Composed_FBList_pattern_composed_fb_pattern_composed_info>())
            ->model_id = model.model_id;
        minutes += model.extern_time;
    }
    // The grant adds these minutes to the time left and puts the pattern on. It also settles the
    // timers, so this handler doesn't.
    reply.resources_change_list.push_back(role.change(COMPOSED_PATTERN, model.model_id, minutes));
    reply.model_id = model.model_id;
    reply.role_message_id = role.serial();
    role.send(reply);
}

void useComposed(Role& role, const XMO_Pattern_Composed_SetUse& request) {
    updateGarageTimers(role);
    wear(tankInUse(role).composed_patterns, request.model_id);
    XMO_Pattern_Composed_SetUse_Succeed reply;
    reply.model_id = request.model_id;
    role.send(reply);
}

// --- Skins ---

const DB_TANK_SKIN& skinOf(uint32_t id) { return rowOf("tank_skin", &DB_TANK_SKIN::id, id); }

void buySkin(Role& role, const XMO_Buy_Tank_Skin& request) {
    const DB_TANK_SKIN& skin = skinOf(request.tank_skin_id);
    // The skin names its own tank, which needn't be the one in use.
    const Tank* tank = tankOf(role, skin.tank_model_id);
    require(tank && !find(tank->skins, skin.id));
    XMO_Buy_Tank_Skin_Succeed reply;
    // The payment stands before the grant, and a braced list is evaluated in this order.
    reply.resources_change_list = {
        skin.price_type == DIAMOND
            ? charge(role, DIAMOND, skin.price_number)
            : role.pay(TANK_SKIN_PIECE, rowOf("tank_skin_piece", &DB_TANK_SKIN_PIECE::skin_id, skin.id).id,
                       skin.price_number),
        role.change(TANK_SKIN, skin.id, 1)};
    reply.tank_skin_id = skin.id;
    reply.role_message_id = role.serial();
    role.send(reply);
}

void useSkin(Role& role, const XMO_Use_Tank_Skin& request) {
    const Tank* tank = tankOf(role, request.tank_model_id);
    require(tank != nullptr);
    // Skins have no remaining time, so the timers needn't be settled here.
    wear(tank->skins, request.tank_skin_id);
    XMO_Use_Tank_Skin_Succeed reply;
    reply.tank_skin_id = request.tank_skin_id;
    reply.tank_model_id = request.tank_model_id;
    role.send(reply);
}

void sellSkinPieces(Role& role, const XMO_Sell_Tank_Skin_Piece& request) {
    XMO_Sell_Tank_Skin_Piece_Succeed reply;
    // The request names the pieces by their own id, while buySkin finds them by the skin's.
    reply.resources_change_list = sell(
        role, TANK_SKIN_PIECE, rowOf("tank_skin_piece", &DB_TANK_SKIN_PIECE::id, request.id), request.number);
    reply.role_message_id = role.serial();
    role.send(reply);
}

void setShow(Role& role, const XMO_Set_Tank_Show& request) {
    const Tank* tank = tankOf(role, request.tank_model_id);
    require(tank != nullptr);
    const auto entry = std::ranges::find(tank->tank_shows, request.type, &XMO_Show_Info::type);
    require(entry != tank->tank_shows.end());
    XMO_Set_Tank_Show_Succeed reply;
    reply.type = request.type;
    // Stores 0 or 1 whatever nonzero number was sent. The look stays in use, and looksOf leaves it
    // out only when asked for the shown ones.
    reply.show = (*entry)->show = request.show != 0;
    reply.tank_model_id = request.tank_model_id;
    role.send(reply);
}

void giveInitialLooks(Role& role) {
    constexpr int32_t Day = 86'400;
    // Needs a tank in use, so this must run after giveInitialTanks.
    Tank& tank = tankInUse(role);
    if (role.kind == Role::Veteran) {
        give(tank.patterns, 3, Day);  // expires in a day, so that the player can renew the pattern
        // give also puts the look on, so the last one of each list is worn: pattern 5 and decal 6.
        give(tank.patterns, 5, 5 * Day);
        give(tank.decals, 400);
        give(tank.decals, 6, 4 * Day);
        // Gives from 78 of piece 1 down to 18 of piece 6.
        for (uint32_t piece = 1; piece <= 6; ++piece) role.change(TANK_PIECE, piece, 90 - 12 * piece);
        for (const auto& [piece, count] : {std::pair{1u, 15}, {2u, 35}, {3u, 95}, {5u, 10}})
            role.change(TANK_SKIN_PIECE, piece, count);
    } else if (role.kind == Role::Bot) {
        // Uses another seed than giveInitialTanks, so that the looks don't repeat the rolls for
        // the tank.
        Dice dice(role.id() * 31);
        if (dice.chance(75)) give(tank.patterns, dice.between(1, 11));
        if (dice.chance(60)) give(tank.decals, dice.between(1, 10));
        // The same lowest tier as for purchases in buyComposed.
        if (tierOf(tank).group_id >= FirstComposedTier && dice.chance(12))
            give(tank.composed_patterns, dice.between(1, 4));
    }
    // Starts the garage's clock, so that the looks given here begin to age now. The first call
    // only stores the time.
    if (role.kind != Role::Bot) updateGarageTimers(role);
}

void configure(Json& settings) {
    for (const std::string kind : {"pattern", "decal", "compose_pattern"}) {
        // All three kinds share one pair of numbers. A kind that gets its own prices needs its own
        // PriceClass too.
        settings.set(kind + "_price_mul", LookPrices.mul);
        settings.set(kind + "_price_add", LookPrices.add);
    }
    settings.set("renewals_time", RenewalsTime);
    settings.set("renewals_discount", RenewalsDiscount);
    settings.set("min_use_composed_pattern_tier", FirstComposedTier);
}

const Feature looks(21, [](Hall& hall) {
    hall.on<XMO_Pattern_Buy, XMO_Pattern_Buy_Failed>(buyLook<Patterns>);
    hall.on<XMO_Pattern_SetUse, XMO_Pattern_SetUse_Failed>(useLook<Patterns>);
    hall.on<XMO_Decal_Buy, XMO_Decal_Buy_Failed>(buyLook<Decals>);
    hall.on<XMO_Decal_SetUse, XMO_Decal_SetUse_Failed>(useLook<Decals>);
    hall.on<XMO_Pattern_Composed_Buy, XMO_Pattern_Composed_Buy_Failed>(buyComposed);
    hall.on<XMO_Pattern_Composed_SetUse, XMO_Pattern_Composed_SetUse_Failed>(useComposed);
    hall.on<XMO_Buy_Tank_Skin, XMO_Buy_Tank_Skin_Failed>(buySkin);
    hall.on<XMO_Use_Tank_Skin, XMO_Use_Tank_Skin_Failed>(useSkin);
    hall.on<XMO_Sell_Tank_Skin_Piece, XMO_Sell_Tank_Skin_Piece_Failed>(sellSkinPieces);
    hall.on<XMO_Set_Tank_Show, XMO_Set_Tank_Show_Failed>(setShow);

    hall.onCreated.add(giveInitialLooks);
    hall.onConfigure.add(configure);
    // Sends the patterns bought before, which decide whether a purchase still gets the extra time.
    hall.afterProfile.add([](Role& role) { role.send(role.savedRecord<XMO_Pattern_Composed_FBList>()); });

    hall.grants[PATTERN] = [](Role& role, XMO_Resources_Change& change) {
        // The row gives the life that a number of 1 stands for. It also refuses an unknown id
        // before the tank is touched.
        grantTimed(role, &Tank::patterns, change, Patterns::row(change.id).useful_life);
    };
    hall.grants[DECAL] = [](Role& role, XMO_Resources_Change& change) {
        grantTimed(role, &Tank::decals, change, Decals::row(change.id).useful_life);
    };
    hall.grants[COMPOSED_PATTERN] = [](Role& role, XMO_Resources_Change& change) {
        const auto shortest = options().find(&DB_COMPOSED_PATTERN_DATA::model_id, change.id);
        // A composed pattern that has no option row is granted for good.
        grantTimed(role, &Tank::composed_patterns, change,
                   shortest ? static_cast<int32_t>(shortest->useful_life) : -1);
    };
    hall.grants[TANK_SKIN] = [](Role& role, XMO_Resources_Change& change) {
        // Entered even if the role lacks the tank. In that case no skin is added.
        change.tank_model = skinOf(change.id).tank_model_id;
        if (Tank* tank = tankOf(role, change.tank_model)) give(tank->skins, change.id);
    };
});

}  // namespace

void setDefaultLooks(Tank& tank) {
    // These three entries are permanent and mean that nothing is worn. age falls back on them, so
    // they have to stay in the lists.
    give(tank.patterns, 0);
    give(tank.decals, 0);
    give(tank.composed_patterns, 0);
    // Needs the tank's model_id, so addTank sets that first.
    give(tank.skins, modelOf(tank.model_id).default_skin_id);
    // Type 0 gets no entry. setShow refuses types that aren't in this list.
    for (uint32_t type = 1; type < num(TANK_SHOW_TYPE::MAX); ++type) {
        XMO_Show_Info& entry = *tank.tank_shows.emplace_back(make<XMO_Show_Info>());
        entry.type = type;
        entry.show = 1;
    }
}

// Leaves out the skins, which don't expire.
void ageLooks(Tank& tank, int64_t seconds) {
    age(tank.patterns, seconds);
    age(tank.decals, seconds);
    age(tank.composed_patterns, seconds);
}

Looks looksOf(const Tank& tank, bool shownOnly) {
    const auto shows = [&](TANK_SHOW_TYPE type) {
        // A look counts as hidden only if an entry says so. A type without an entry is shown.
        return !shownOnly || std::ranges::none_of(tank.tank_shows, [&](const auto& entry) {
            return entry->type == type && !entry->show;
        });
    };
    // A hidden look gives 0, but a hidden skin gives the model's default skin.
    return {shows(TANK_SHOW_TYPE::PATTERN) ? worn(tank.patterns) : 0,
            shows(TANK_SHOW_TYPE::DECAL) ? worn(tank.decals) : 0,
            shows(TANK_SHOW_TYPE::COMPOSED_PATTERN) ? worn(tank.composed_patterns) : 0,
            shows(TANK_SHOW_TYPE::SKIN) ? worn(tank.skins) : modelOf(tank.model_id).default_skin_id};
}

}  // namespace hall
