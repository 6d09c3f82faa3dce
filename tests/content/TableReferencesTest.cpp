/*
 * Checks the game's data tables for consistency: references between rows, unique keys, files under
 * assets/, texts and number styles. A fixture loads the tables and the texts anew before each
 * test. Most checks are driven by constant lists that give tables and columns by name; the loops
 * read those cells as text through one helper, so a new reference needs a new entry in a list and
 * no new code. Checks with rules of their own use the typed rows instead. Nearly all expectations
 * are non-fatal, so one run reports many bad rows, while a wrong column name throws and ends its
 * test.
 */
#include <gtest/gtest.h>

#include <ranges>
#include <set>

#include "content/LTOption.h"
#include "content/StaticDataMapping.h"
#include "data/RewardCodes.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"
#include "tests/content/Installed.h"

namespace {

// Returns a cell of any table as text.
std::string cell(const RowList& rows, size_t row, std::string_view column) {
    // Looks the column up by name in the row type's field list, so this works for any table
    // without knowing its row struct. The kind then decides how the untyped pointer is read.
    const field::Field* field = rows.type().find(column);
    if (!field) throw Error("no column " + std::string(column) + " in " + std::string(rows.type().name));
    const void* value = field::at(*field, rows.at(row));
    switch (field->kind) {
        case field::Kind::u32:
            return std::to_string(*static_cast<const uint32_t*>(value));
        case field::Kind::i32:
            return std::to_string(*static_cast<const int32_t*>(value));
        case field::Kind::real:
            // std::to_string would turn the number 5 into 5.000000 here, which equals neither a
            // key of 5 nor, for zero, the "0" that the tests take to mean "none".
            return numberText(*static_cast<const double*>(value));
        default:
            // Every kind that has no case above is read as a std::string, so a new kind with other
            // storage needs its own case.
            return *static_cast<const std::string*>(value);
    }
}

using Keys = std::set<std::string>;
// Collects the column's values as text and reports each repeated one, since a reference to a
// repeated key would not say which row is meant. The set keeps one copy and the scan goes on, so a
// duplicate does not hide later ones.
Keys keys(std::string_view table, std::string_view column) {
    const auto rows = tables().getDataMapping(table);
    Keys keys;
    for (size_t i = 0; i < rows->size(); ++i) {
        const std::string key = cell(*rows, i, column);
        EXPECT_TRUE(keys.insert(key).second) << table << " has two rows whose " << column << " is " << key;
    }
    return keys;
}

std::vector<std::string> items(const std::string& list) {  // splits a list such as "1,2" or "1|2"
    // Starts with one empty item, so an empty list gives one empty string and "1,,2" gives "1", ""
    // and "2". The caller has to skip the empty ones.
    std::vector<std::string> items(1);
    for (const char c : list) {
        if (c == ',' || c == '|')
            items.emplace_back();
        else
            items.back() += c;
    }
    return items;
}

// Says that each value in table.column must occur in toTable.toColumn. The source cell may hold a
// list; the target column must have no repeated values, because it is read through keys.
struct Link {
    const char *table, *column, *toTable, *toColumn;
};
// Names must match the row types letter for letter, as in turret_particlel_id, because they are
// looked up at run time. A table may point to itself, as tank_model does with
// required_tank_model_id. The tables tank_model and composed_pattern_tank_particle_info are linked
// in both directions, so apart from 0 they must hold the same model ids.
constexpr Link Links[]{
    {"tank_model", "group_id", "tank_group", "group_id"},
    {"tank_model", "skill_id_1", "skill", "id"},
    {"tank_model", "skill_id_2", "skill", "id"},
    {"tank_model", "make_up_tank_element", "tank_element_model", "id"},
    {"tank_model", "required_tank_model_id", "tank_model", "model_id"},
    {"tank_model", "default_skin_id", "tank_skin", "id"},
    {"tank_element_model", "tank_model", "tank_model", "model_id"},
    {"tank_element_model", "income_reward_model", "item", "id"},
    {"tank_skin", "tank_model_id", "tank_model", "model_id"},
    {"tank_skin", "body_widget_id", "tank_widget", "id"},
    {"tank_skin", "turret_widget_id", "tank_widget", "id"},
    {"tank_skin_piece", "skin_id", "tank_skin", "id"},
    {"tank_skin_piece", "income_reward_model", "item", "id"},
    {"composed_pattern_model", "texture_id", "composed_pattern_texture_info", "texture_id"},
    {"composed_pattern_model", "turret_particlel_id", "composed_pattern_particle_info", "id"},
    {"composed_pattern_model", "gun_particlel_id", "composed_pattern_particle_info", "id"},
    {"composed_pattern_model", "body_particlel_id", "composed_pattern_particle_info", "id"},
    {"composed_pattern_model", "tank_model_id_required", "tank_model", "model_id"},
    {"composed_pattern_model", "tank_group_id_required", "tank_group", "group_id"},
    {"composed_pattern_model", "equip_tank_group", "tank_group", "group_id"},
    {"composed_pattern_data", "model_id", "composed_pattern_model", "model_id"},
    {"composed_pattern_data", "price_piece_model_id", "tank_piece_model", "model_id"},
    {"composed_pattern_tank_particle_info", "tank_model_id", "tank_model", "model_id"},
    {"tank_model", "model_id", "composed_pattern_tank_particle_info", "tank_model_id"},
    {"upgrade_map", "upgrade_type", "upgrade_type", "type_id"},
    {"super_upgrade_map", "upgrade_type", "upgrade_type", "type_id"},
    {"tech", "skill_id", "skill", "id"},
    {"tech", "income_reward_model", "item", "id"},
    {"tech_upgrade", "tech_type", "tech", "id"},
    {"skill_upgrade", "skill_id", "skill", "id"},
    {"item", "link_id", "item_tank_upgrade", "id"},
    {"package_content_info", "package_id", "package_show_info_212", "type_id"},
    {"package_show_info_212", "mutex", "package_show_info_212", "type_id"},
    {"package_show_info_212", "pre_buy_package", "package_show_info_212", "type_id"},
    {"coupon_content_info", "belong_coupon_id", "coupon_info_map", "coupon_id"},
    {"market_box_model_show", "box_id", "market_box_model", "id"},
    {"market_box_model_show_number", "box_id", "market_box_model", "id"},
    {"box_animation", "box_id", "market_box_model", "id"},
    {"new_achievement", "type", "new_achievement_type", "type"},
    {"nationality", "zone_id", "zone", "zone_id"},
    {"land_info", "zone_id", "land_zone", "zone_id"},
    {"land_info", "type_id", "land_type", "id"},
    {"land_info", "near_land", "land_info", "id"},
    {"land_type", "tank_group_limit", "tank_group", "group_id"},
    {"land_reward", "land_id", "land_info", "id"},
    {"land_reward_content", "reward_id", "land_reward", "id"},
    {"army_land_color_content", "color_id", "army_land_color", "id"},
    {"legion_medal", "medal_type", "legion_medal_type", "medal_type"},
    {"new_army_icon", "medal_required", "legion_medal", "id"},
};

// The table and column with the model of each kind of goods. Kinds that are missing here have no models.
const std::map<REWARD_TYPE, std::pair<const char*, const char*>> Models{
    {REWARD_TYPE::TANK, {"tank_model", "model_id"}},
    {REWARD_TYPE::PATTERN, {"pattern_model", "model_id"}},
    {REWARD_TYPE::DECAL, {"decal_model", "model_id"}},
    {REWARD_TYPE::TECH_PART, {"tech", "id"}},
    {REWARD_TYPE::CARD, {"coupon_info_map", "id"}},
    {REWARD_TYPE::COMPOSED_PATTERN, {"composed_pattern_model", "model_id"}},
    {REWARD_TYPE::TANK_PIECE, {"tank_piece_model", "model_id"}},
    {REWARD_TYPE::MARKET_BOX, {"market_box_model", "id"}},
    {REWARD_TYPE::TANK_ELEMENT, {"tank_element_model", "id"}},
    {REWARD_TYPE::TANK_SKIN, {"tank_skin", "id"}},
    {REWARD_TYPE::TANK_SKIN_PIECE, {"tank_skin_piece", "id"}},
    {REWARD_TYPE::ITEM, {"item", "id"}},
};
// Here the target table depends on the row: the cell in the type column picks an entry of Models,
// and the cell in the model column is the key to find there. A row with the type TANK and the
// model 12 needs a tank_model whose model_id is 12.
constexpr struct {
    const char *table, *type, *model;
} Rewards[]{{"package_content_info", "content_type", "content_model"},
            {"box_animation", "reward_type", "reward_model"},
            {"coupon_content_info", "reward_type", "reward_model"},
            {"card_game_activity", "target_type", "target_model"},
            {"legion_medal", "medal_level_reward_type", "medal_level_reward_model"}};

// The keys of the texts that each row needs: a prefix, then the row's cell. An empty cell needs no text.
constexpr struct {
    // An empty prefix means that the cell is the whole key. With "PATTERN_" and model_id 7 the key
    // is PATTERN_7. Only the cell is turned into upper case later, so a prefix has to be written
    // in upper case here.
    const char *table, *before, *column;
} Texts[]{{"tank_model", "TANK_NAME_", "model_name"},
          {"tank_model", "", "introduction"},
          {"tank_model", "", "skill_desc"},
          {"tank_model", "", "cup_desc"},
          {"tank_group", "", "group_name"},
          {"tank_element_model", "", "element_name"},
          {"tank_skin", "", "name"},
          {"tank_skin_piece", "", "name"},
          {"upgrade_map", "", "introduction"},
          {"pattern_model", "PATTERN_", "model_id"},
          {"pattern_model", "", "introduction"},
          {"decal_model", "DECAL_", "model_id"},
          {"composed_pattern_model", "COMPOSED_", "model_id"},
          {"tech", "SKILL_NAME_", "id"},
          {"tech", "SKILL_DES_SMALL_", "id"},
          {"tech", "SKILL_DES_VALUE_", "id"},
          {"skill", "", "show_type_1_str"},
          {"skill", "", "show_type_2_str"},
          {"item", "", "name"},
          {"map_info", "MAP_", "name"},
          {"role_rank_map", "RANK_", "rank_value"},
          {"role_rank_map", "RANK_FULL_", "rank_value"},
          {"product_info", "", "introduction"},
          {"package_show_info_212", "", "str"},
          {"card_game_activity", "", "topic_title"},
          {"card_game_activity", "", "introduction"},
          {"card_game_activity", "", "desc"},
          {"card_game_activity", "", "tips"},
          {"new_achievement", "", "sub_string"},
          {"new_achievement_type", "", "type_name"},
          {"new_achievement_type", "", "type_content"},
          {"report", "", "report_string"},
          {"nationality", "", "country_name"},
          {"zone", "", "zone_name"},
          {"new_army_icon", "", "lock_string"},
          {"land_info", "LAND_NAME_", "land_name"},
          {"land_zone", "ZONE_NAME_", "zone_name"},
          {"land_type", "LANDWAR_LANDRANK_", "id"},
          {"land_season_toplist_cup", "", "desc"}};

// Paths below assets/ of the files that a row needs. "{name}" stands for the row's cell in the column "name".
// There is no file if such a cell is empty or 0.
constexpr struct {
    // A path may use several cells or the same one twice, and one empty or 0 cell is enough to
    // drop the whole path. Cells are inserted as they are: resource_path of tank_skin stands
    // directly before "TankSkin_", so it must bring its own closing slash if it names a folder.
    const char *table, *file;
} NamedFiles[]{{"tank_model", "model/tank/{name}/tank.QXM"},
               {"tank_model", "model/tank/{name}/tank_body.QXM"},
               {"tank_model", "model/tank/{name}/tank_turret.QXM"},
               {"tank_model", "ui/icon/tank/TankPhoto_{model_id}.png"},
               {"tank_model", "ui/icon/tank/TankPhoto_{model_id}_Lock.png"},
               {"tank_model", "ui/icon/tank/{resource_conf}"},
               {"tank_skin", "texture/tank/{texture_name}"},
               {"tank_skin", "texture/tank/{normal_texture_name}"},
               {"tank_skin", "ui/icon/{resource_path}TankSkin_{id}.png"},
               {"tank_widget", "model/tank/widget/{model_name}"},
               {"tank_widget", "texture/tank/widget/{texture_name}"},
               {"pattern_model", "texture/tank/{texture}"},
               {"pattern_model", "ui/icon/pattern/{resource_conf}"},
               {"pattern_model", "ui/icon/pattern/Pattern_{model_id}.png"},
               {"decal_model", "texture/tank/{texture}"},
               {"decal_model", "ui/icon/decal/{resource_conf}"},
               {"decal_model", "ui/icon/decal/Decal_{model_id}.png"},
               {"composed_pattern_model", "ui/icon/composed_pattern/Composed_Pattern_{model_id}.png"},
               {"composed_pattern_texture_info", "texture/tank/{texture_resource_url}"},
               {"composed_pattern_particle_info", "effect/{resource_name_url}"},
               {"map_info", "model/scene/{name}/{name}.QXM"},
               {"map_info", "model/scene/{name}/{name}.xml"},
               {"map_info", "ui2d/level_up/map/{resource_conf}"},
               {"upgrade_map", "ui/upgradeicon/{resource_conf}"},
               {"super_upgrade_map", "ui/upgradeicon/{resource_conf}"},
               {"tech", "ui/icon/technology/Technology_{id}.png"},
               {"tech", "ui2d/icon/technology/TECH_PART_{id}_ICON_BIG.png"},
               {"tech", "ui2d/icon/technology/TECH_PART_{id}_ICON.png"},
               {"tech", "ui2d/icon/technology/TECH_PART_{id}_ICON_SMALL.png"},
               {"tech", "ui2d/icon/technology/skill_middle_{skill_id}.png"},
               {"tech", "ui2d/icon/technology/skill_big_{skill_id}.png"},
               {"item", "ui2d/icon/{icon}"},
               {"item", "ui2d/icon/{normal_icon}"},
               {"item", "ui2d/icon/{small_icon}"},
               {"tank_piece_model", "ui2d/icon/tank_piece/TANK_PIECE_{model_id}_ICON.png"},
               {"package_show_info_212", "ui2d/package/{resource_conf}"},
               {"new_army_icon", "ui/icon/legion_icon/{reward_icon}"},
               {"new_army_icon", "ui2d/legion/{look_icon}"},
               {"army_icon", "ui/legionflag/{icon_id}_50.png"},
               {"army_land_color", "ui2d/legion/landicon/Icon_{id}.png"},
               {"army_land_color", "ui2d/legion/landicon/Map_{id}.png"},
               {"legion_medal_type", "ui2d/legion/land/{icon}"},
               {"legion_medal_type", "ui2d/legion/land/{icon_bg}"},
               {"role_rank_map", "ui/rank/Rank_{rank_value}.png"},
               {"nationality", "ui/country/{code}.png"}};

// The folders of the product pictures, by the type of goods.
const std::map<std::string, std::string> ProductFolders{{"1", "ui/icon/fund/"},
                                                        {"2", "ui/icon/diamond/"},
                                                        {"7", "ui2d/icon/"},
                                                        {"8", "ui/icon/vip_time/"},
                                                        {"10", "ui2d/market/buy_voucher/"}};

// GoogleTest builds a new fixture object for each test, so the loading below runs before every one
// of them and no test relies on another having run.
struct ShippedTables : testing::Test {
    // As a member it is constructed before the constructor's body runs and destroyed after the
    // test, so it is there for all the loading calls and for the test itself.
    Installed runtime;
    ShippedTables() {
        StaticDataMapping::instance()->loadAll();
        // Loaded by name in addition to loadAll. AreAllThere makes the matching exception for this
        // table, and Links needs its rows for nationality.
        StaticDataMapping::instance()->loadMapping("zone");
        LTOption::init();
        LTOption::setLanguage();
        // Lets the loop run whatever the calls above may have left on it before a test body reads
        // the tables.
        runtime.loop.runFor(1000);
    }
};

TEST_F(ShippedTables, AreAllThere) {
    for (const RowType& type : rowTypes()) {
        // Tables that are not loaded at the start are skipped, since the fixture has not asked for
        // them; "zone" is the one it loads itself.
        if (!type.loadedAtStart && type.table != "zone") continue;
        EXPECT_GT(tables().getDataMapping(type.table)->size(), 0u) << type.table;
    }
    // Model 0 is the look of a tank without a pattern or decal, so it never expires.
    EXPECT_EQ(table<DB_PATTERN_MODEL>()->find(&DB_PATTERN_MODEL::model_id, 0)->useful_life, -1);
    EXPECT_EQ(table<DB_DECAL_MODEL>()->find(&DB_DECAL_MODEL::model_id, 0)->useful_life, -1);
}

// Checks what the garage's pages assume about the tables.
TEST_F(ShippedTables, FitTheGaragesPages) {
    for (const auto& tank : *table<DB_TANK_MODEL>()) {
        EXPECT_TRUE(tank->active_tech_num <= 1 && tank->unactive_tech_num <= 2) << tank->model_name;
        // The limit must be one more than a multiple of five: 26 passes because 26 % 5 is 1, while
        // 25 and 27 fail.
        EXPECT_EQ(tank->upgrade_limit % 5, 1u) << tank->model_name << " must end on a fifth star";
    }
    // The map orders the tanks by serial number whatever their order in the table, so its values
    // are the powers from the lowest serial to the highest. Equal neighbours pass: 100, 100, 120
    // is sorted, but 100, 120, 110 is not.
    std::map<uint32_t, int64_t> powers;
    for (const auto& tank : *table<DB_TANK_MODEL>()) powers[tank->serial_number] = tank->combat_effectiveness;
    EXPECT_TRUE(std::ranges::is_sorted(powers | std::views::values)) << "a better tank has less battle power";
    for (const auto& element : *table<DB_TANK_ELEMENT_MODEL>()) {
        // Counts on the element's tank_model being the id of an existing tank.
        // PointToRowsThatExist checks that link for ids other than 0.
        const auto tank = table<DB_TANK_MODEL>()->find(&DB_TANK_MODEL::model_id, element->tank_model);
        EXPECT_GT(tank->price_element, 0u) << tank->model_name << " must cost at least one shard";
    }
    const auto composed = table<DB_COMPOSED_PATTERN_MODEL>();
    // Model 0 must not only exist but also be the first row, so adding a row above it fails here.
    EXPECT_EQ((*composed)[0]->model_id, 0u);
    for (const auto& model : *composed) {
        // Each real model needs exactly two rows of data, neither more nor fewer, and model 0 must
        // have none.
        EXPECT_EQ(
            table<DB_COMPOSED_PATTERN_DATA>()->count(&DB_COMPOSED_PATTERN_DATA::model_id, model->model_id),
            model->model_id ? 2u : 0u);
    }
}

// Goes through three sources of references: the fixed links, the rewards whose type chooses the
// table, and the merchandise. All of them end in the same lookup.
TEST_F(ShippedTables, PointToRowsThatExist) {
    // Keeps the key set of each target table and column, as many links share a target such as
    // tank_model.model_id. The target is then read once, and its duplicates are reported once
    // instead of once per link.
    std::map<std::pair<std::string, std::string>, Keys> known;
    const auto expect = [&](const char* table, const char* column, const char* toTable, const char* toColumn,
                            const std::string& key) {
        // Adds an empty set if this target is new and otherwise returns the one already there.
        // Only a new entry is filled, so a target table without rows is not read again either.
        const auto [found, isNew] = known.try_emplace({toTable, toColumn});
        if (isNew) found->second = keys(toTable, toColumn);
        EXPECT_TRUE(found->second.contains(key))
            << table << "." << column << ": no " << toTable << " whose " << toColumn << " is " << key;
    };
    for (const Link& link : Links) {
        const auto rows = tables().getDataMapping(link.table);
        for (size_t i = 0; i < rows->size(); ++i) {
            for (const std::string& key : items(cell(*rows, i, link.column))) {
                // Both an empty item and 0 mean "no reference" in these columns, so "0" or "3,,5"
                // asks only for the real ids, here 3 and 5.
                if (key.empty() || key == "0") continue;
                expect(link.table, link.column, link.toTable, link.toColumn, key);
            }
        }
    }
    for (const auto& [table, type, model] : Rewards) {
        const auto rows = tables().getDataMapping(table);
        for (size_t i = 0; i < rows->size(); ++i) {
            // The cell must be a number, because std::stoi throws on other text and that ends the
            // test.
            const auto target = Models.find(REWARD_TYPE(std::stoi(cell(*rows, i, type))));
            // Unlike in the links, the cell is one key and not a list, and 0 is not skipped. For a
            // kind listed in Models, a model of 0 therefore needs a row with the key 0.
            const std::string key = cell(*rows, i, model);
            if (target != Models.end())
                expect(table, model, target->second.first, target->second.second, key);
            else
                EXPECT_EQ(key, "0") << table << ": goods of a kind without models must have the model 0";
        }
    }
    const auto goods = tables().getDataMapping("merchandise_info");
    for (size_t i = 0; i < goods->size(); ++i) {
        const std::string type = cell(*goods, i, "merchandise_type");
        if (type == "3" || type == "4") continue;  // new names for players and legions have no product
        // Type 5 is sold as a package and the other types as a product, so the same number leads
        // to different tables: model 30 is looked up as type_id 30 for type 5 and as product_id 30
        // otherwise.
        const bool package = type == "5";
        expect("merchandise_info", "merchandise_model", package ? "package_show_info_212" : "product_info",
               package ? "type_id" : "product_id", cell(*goods, i, "merchandise_model"));
    }
}

// The product code is all that identifies a paid purchase.
TEST_F(ShippedTables, GiveEachProductAUniqueCode) {
    // Each code is counted over the whole table, its own row included, so 1 means unique. Two rows
    // with empty codes would fail as well.
    const auto goods = table<DB_MERCHANDISE_INFO>();
    for (const auto& good : *goods)
        EXPECT_EQ(goods->count(&DB_MERCHANDISE_INFO::merchandise_code, good->merchandise_code), 1u);

    for (const auto& package : *table<DB_PACKAGE_SHOW_INFO_212>()) {
        // Rebuilds the package's joined code from the merchandise rows, one for each edition, to
        // compare it with the text stored in the package. Both the order and the separators must
        // agree.
        std::string codes;
        // The numbers of the game's editions, in the order of the product codes in
        // `package->merchandise_code`.
        for (const uint32_t bundle : {0, 1, 3, 2, 10, 5}) {
            // All three conditions must hold for one row: the edition, the type 5 for packages,
            // and the model that is this package's id.
            const auto good = goods->find(&DB_MERCHANDISE_INFO::merchandise_bundle, bundle,
                                          &DB_MERCHANDISE_INFO::merchandise_type, 5,
                                          &DB_MERCHANDISE_INFO::merchandise_model, package->type_id);
            // Fatal, unlike the other checks, because the next line reads the row. A missing
            // edition ends the test, so later packages are not checked until it is added.
            ASSERT_TRUE(good) << package->type_id;
            // The separator goes in front of every code but the first, which gives "a|b|c" with no
            // bar at either end.
            codes += (codes.empty() ? "" : "|") + good->merchandise_code;
        }
        EXPECT_EQ(package->merchandise_code, codes);
    }
}

// Expands the path patterns for each row, then handles two cases that do not fit a pattern:
// product pictures, whose folder depends on a second column, and map pictures, which are not
// separate files.
TEST_F(ShippedTables, HaveEveryFileTheyName) {
    const auto expectFile = [](const std::string& file) {
        EXPECT_TRUE(std::filesystem::exists(appFolder() / "assets" / file)) << file;
    };
    for (const auto& [table, pattern] : NamedFiles) {
        const auto rows = tables().getDataMapping(table);
        for (size_t i = 0; i < rows->size(); ++i) {
            std::string file = pattern;
            bool isNamed = true;
            // Replaces the first placeholder until none is left. In "ui/country/{code}.png" the
            // brace is at 11 and length is 5, so the column is the 4 characters from 12, and 6
            // characters are replaced by the cell. The search restarts at the front, so a cell
            // must not contain a brace itself.
            for (size_t open; (open = file.find('{')) != file.npos;) {
                const size_t length = file.find('}') - open;
                const std::string value = cell(*rows, i, file.substr(open + 1, length - 1));
                // Once false it stays false, but the loop still fills in the remaining
                // placeholders, which is what makes it end.
                isNamed = isNamed && !value.empty() && value != "0";
                file.replace(open, length + 1, value);
            }
            if (isNamed) expectFile(file);
        }
    }
    // The map's at() throws for a type without a folder, so a product with a new merchandise_type
    // needs an entry in ProductFolders first.
    const auto products = tables().getDataMapping("product_info");
    for (size_t i = 0; i < products->size(); ++i)
        expectFile(ProductFolders.at(cell(*products, i, "merchandise_type")) +
                   cell(*products, i, "resource_conf"));

    // The pictures of maps are in an atlas.
    std::ifstream atlas(appFolder() / "assets/ui/ExhibitionUI/map1.json", std::ios::binary);
    // The empty braces stand for the end-of-stream iterator, so this reads the whole file. It is
    // opened as binary because the content is compressed and newline conversion would change its
    // bytes.
    const Bytes packed(std::istreambuf_iterator<char>(atlas), {});
    // The atlas lists its pictures under "frames" by name. A map with an empty resource_conf needs
    // no picture; any other name must have an entry there.
    const auto cards = Json::parse(view(unlzma(packed).bytes));
    for (const auto& map : *table<DB_MAP_INFO>())
        EXPECT_TRUE(map->resource_conf.empty() || !(*cards)["frames"][map->resource_conf].isNull())
            << map->resource_conf;
}

TEST_F(ShippedTables, HaveEveryTextAndNumberStyleTheyName) {
    for (const auto& [table, before, column] : Texts) {
        const auto rows = tables().getDataMapping(table);
        for (size_t i = 0; i < rows->size(); ++i) {
            std::string key = cell(*rows, i, column);
            if (key.empty()) continue;
            // Text keys are looked up in upper case although the tables may spell them otherwise:
            // "abc_1" becomes "ABC_1" before the prefix is added.
            std::ranges::transform(key, key.begin(), [](char c) { return std::toupper(c); });
            // Getting the key itself back counts as a missing text, so a text that reads exactly
            // like its own key would fail too.
            EXPECT_NE(LTOption::getString(before + key), before + key)
                << "missing text in the table " << table;
        }
    }
    // Each part's id is turned into the name of its number style, and that style must exist.
    // Reading the ids through keys also reports repeated ones.
    for (const std::string& id : keys("tech", "id"))
        EXPECT_TRUE(LTOption::style(LTOption::getNumberTechPart(uint32_t(std::stoul(id))))) << id;
    for (const std::string& id : keys("tank_piece_model", "model_id"))
        EXPECT_TRUE(LTOption::style(LTOption::getNumberTankPiece(uint32_t(std::stoul(id))))) << id;
}

}  // namespace
