/*
 * Compares what the hall and the crates give with what the client's tables promise. For each test,
 * the Goods fixture starts a game and fills four Prizes maps: crates from a table, and
 * championship, events and seasons from the hall's replies to seven requests. Each map keeps the
 * largest single amount per type and model. The tests then look up the goods that the tables name
 * in the map that belongs to their way, and compare prices in cups with the largest cup prize.
 */
#include <gtest/gtest.h>

#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/goods/GoodKind.h"
#include "game/requests/Request.h"
#include "net/messages/EventMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SeasonMessages.h"
#include "tests/Game.h"

namespace {

using enum REWARD_TYPE;

// The largest amount of each good in a single prize, by type and model.
struct Prizes : std::map<std::pair<uint32_t, uint32_t>, uint32_t> {
    // A good that is not among the prizes gives 0, so callers can also use the result as a yes or
    // no. The default model 0 serves the cups, which are looked up by type alone.
    uint32_t most(REWARD_TYPE type, uint32_t model = 0) const {
        const auto found = find({num(type), model});
        return found == end() ? 0 : found->second;
    }
    void add(uint32_t type, uint32_t model, uint32_t number) {
        // The lookup creates a missing entry with 0. Adding 5 and then 3 keeps 5, and a new pair
        // makes the map grow even if its number is 0, which ask() relies on.
        uint32_t& known = (*this)[{type, model}];
        known = std::max(known, number);
    }
    // Adds the reward that a record describes, and those of the records in its lists.
    void addAllIn(const field::Type& type, const void* record) {
        // Returns the first of the named fields that the record has, or 0 if it has none. The
        // value is read as a uint32_t without a check, so the names must belong to fields of that
        // type. Several names are needed for the amount, which is called reward_num in some
        // records and reward_number in others.
        const auto read = [&](std::initializer_list<std::string_view> names) {
            for (const auto name : names) {
                if (const field::Field* field = type.find(name))
                    return *static_cast<const uint32_t*>(field::at(*field, record));
            }
            return 0u;
        };
        if (type.find("reward_type"))
            add(read({"reward_type"}), read({"reward_model"}), read({"reward_num", "reward_number"}));
        for (const field::Field& field : type.fields) {
            // The list functions take a pointer that isn't const, although the record is merely
            // read here.
            void* const list = const_cast<void*>(field::at(field, record));
            // A field without `access` is not a list and is skipped. The elements of a list are
            // searched in the same way, so rewards are found at any depth.
            for (size_t i = 0; field.access && i < field.access->size(list); ++i)
                addAllIn(field.element(), field.access->at(list, i));
        }
    }
};

// The contents of the crates, and the prizes that the hall announces.
struct Goods : testing::Test {
    Game game;
    Prizes crates, championship, events, seasons;

    Goods() {
        // Uses the upper end of the amount, since the maps hold the most that a single prize can
        // bring.
        for (const auto& prize : *table<DB_BOX_ANIMATION>())
            crates.add(prize->reward_type, prize->reward_model, prize->reward_max);
        ask<XMO_Tank_Toplist>(XMO_Tank_Toplist_Get(), championship);
        ask<XMO_Daily_Quest_Info>(XMO_Daily_Quest_Info_Get(), events);
        ask<XMO_Challenge_Quest_List>(XMO_Challenge_Quest_List_Get(), events);
        ask<XMO_Pickup_Active_Quest>(XMO_Get_Pickup_Active_Quest(), events);
        ask<XMO_Personal_Season_TopList>(XMO_Personal_Season_TopList_Request(), seasons);
        ask<XMO_Legion_Season_TopList>(XMO_Legion_Season_TopList_Request(), seasons);
        ask<XMO_Land_War_Legion_Toplist>(XMO_Land_War_Legion_Toplist_Get({.toplist_type = 1000}), seasons);
    }
    template <class Reply>
    void ask(const XMO_Interface& request, Prizes& prizes) {
        const size_t before = prizes.size();
        // The hook serves as a listening post here: it returns nullptr, so the client still gets
        // the reply unchanged, while the rewards in it are collected.
        game.hall().distort = [&](const XMO_Interface& told) -> Ref<XMO_Interface> {
            if (const auto* reply = dynamic_cast<const Reply*>(&told))
                prizes.addAllIn(Reply::describe(), reply);
            return nullptr;
        };
        ops::post(request);
        game.settle();
        // Without this, a later reply of the same type would still be added to these prizes.
        game.hall().distort = {};
        // A reply has to bring at least one pair of type and model that the map didn't have yet;
        // larger amounts of known goods are not enough. Because `events` is filled by three
        // requests, the second and third must each add something new.
        EXPECT_GT(prizes.size(), before) << Reply::describe().name;
    }
};

TEST_F(Goods, ThatAreGivenHaveAPictureAndWords) {
    for (const Prizes* prizes : {&crates, &championship, &events, &seasons}) {
        for (const auto& [good, most] : *prizes)
            EXPECT_TRUE(GoodKind::of(REWARD_TYPE(good.first))) << "no row for type " << good.first;
    }
}

// The game must not send the player somewhere for goods that are not available there, or ask for more cups
// than he can ever have.
TEST_F(Goods, CanBeGotInTheWayThatTheirTablesTell) {
    const auto tankShards = table<DB_TANK_ELEMENT_MODEL>();
    for (const auto& shard : *tankShards)
        EXPECT_TRUE(crates.most(TANK_ELEMENT, shard->id)) << shard->element_name;
    for (const auto& shard : *table<DB_TANK_SKIN_PIECE>()) {
        using enum MARKET_LIBRARY_SHOW_TYPE;
        // Two ways are told apart by name, and any other value counts as the championship.
        const Prizes& way = shard->get_way == JUMP_STOREUI          ? crates
                            : shard->get_way == JUMP_ACTIVITYREWARD ? events
                                                                    : championship;
        EXPECT_TRUE(way.most(TANK_SKIN_PIECE, shard->id)) << shard->name << ", by way " << shard->get_way;
    }
    for (const auto& item : *table<DB_ITEM>()) {
        // An item from sales must be the income of some tank shard. Any other item must name the
        // events as its way and be among their prizes, so an unknown way fails too.
        if (item->get_way == "ITEM_WAY_SALE")
            EXPECT_TRUE(tankShards->count(&DB_TANK_ELEMENT_MODEL::income_reward_model, item->id))
                << item->name;
        else
            EXPECT_TRUE(item->get_way == "ITEM_WAY_EVENTS" && events.most(ITEM, item->id)) << item->name;
    }
    for (const auto& price : *table<DB_COMPOSED_PATTERN_DATA>())
        EXPECT_TRUE(events.most(TANK_PIECE, price->price_piece_model_id)) << price->price_piece_model_id;

    // Cups are removed when the season ends, so a player never has more than one season brings.
    const auto expectCups = [&](const auto& row, const std::string& name) {
        // cup_required counts from 1, with 0 for a row that needs no cups: 1 means PERSON_CUP and
        // 4 means TANK_SEASON_CUP. The order of this array must therefore match the numbers in the
        // tables.
        constexpr REWARD_TYPE Cups[]{PERSON_CUP, LEGION_CUP, DIAMOND_CUP, TANK_SEASON_CUP, LAND_WAR_CUP};
        if (row.cup_required == 0) return;
        const REWARD_TYPE cup = Cups[row.cup_required - 1];
        // If the largest prize is 30 cups, a price of 30 passes and one of 31 fails. The tank
        // season's cups come from the championship list, the others from the season lists.
        EXPECT_LE(row.cup_count, (cup == TANK_SEASON_CUP ? championship : seasons).most(cup)) << name;
    };
    for (const auto& row : *table<DB_TANK_MODEL>()) expectCups(*row, row->model_name);
    for (const auto& row : *table<DB_PATTERN_MODEL>()) expectCups(*row, row->model_name);
    for (const auto& row : *table<DB_DECAL_MODEL>()) expectCups(*row, row->model_name);
    for (const auto& row : *table<DB_COMPOSED_PATTERN_MODEL>()) expectCups(*row, row->model_name);
}

}  // namespace
