/*
 * Feeds JSON tables to the store behind tables() and reads them back as typed rows. The tests
 * cover the path from file to row for every row type, the conversion of values, lists that stay in
 * use while their table is refilled, and searching and sorting. A FakeGame in each test keeps the
 * tables of one from reaching the next.
 */
#include "data/Tables.h"

#include <gtest/gtest.h>

#include "data/rows/BattleRows.h"
#include "data/rows/StoreRows.h"
#include "runtime/base/Json.h"
#include "tests/data/FakeGame.h"

namespace {

// Returns a different value for each row and column, in two forms: as a table's file contains it, and as the
// text that a row shows.
std::pair<Json, std::string> sample(const field::Field& column, size_t row, size_t place) {
    // Row 1, column 2 gives 1003. The 1 added keeps the first value from being 0, which an
    // unfilled field would show too.
    const int number = static_cast<int>(row * 1000 + place + 1);
    switch (column.kind) {
        case field::Kind::u32:
            return {number, std::to_string(number)};
        case field::Kind::i32:
            // Negative, so that a signed column read as unsigned would be noticed.
            return {-number, std::to_string(-number)};
        case field::Kind::real:
            return {number + 0.5, std::to_string(number) + ".5"};
        default:
            return {"x" + std::to_string(number), "\"x" + std::to_string(number) + "\""};
    }
}

TEST(Tables, FillTheRowsOfEveryTypeFromAFile) {
    const FakeGame game;
    // Must be raised with each row type that is added; it also notices a type that was not
    // registered.
    EXPECT_EQ(rowTypes().size(), 64u);
    for (const RowType& type : rowTypes()) {
        const Ref<RowList> shape = type.makeList();
        const auto& columns = shape->type().fields;

        Json::Array names, rows(2);
        std::string expected[2];
        // The file lists its columns in reverse, so the rows come out right only if values are
        // matched by column name and not by position.
        for (size_t i = columns.size(); i-- > 0;) names.push_back(columns[i].name);
        for (size_t row = 0; row < 2; ++row) {
            Json::Array values;
            for (size_t i = columns.size(); i-- > 0;) {
                const auto [value, shown] = sample(columns[i], row, i);
                values.push_back(value);
                // Put in front because the loop runs backwards; the expected text thus follows the
                // order of the type.
                expected[row] = std::string(columns[i].name) + ": " + shown +
                                (expected[row].empty() ? "" : ", " + expected[row]);
            }
            rows[row] = std::move(values);
        }
        tables().addMapping(
            Json(Json::Object{{"data", std::move(rows)}, {"field", std::move(names)}, {"name", type.table}})
                .write());

        const Ref<RowList> list = tables().getDataMapping(type.table);
        ASSERT_EQ(list->size(), 2u) << type.table;
        for (size_t row = 0; row < 2; ++row) {
            EXPECT_EQ(field::show(list->type(), list->at(row)),
                      std::string(list->type().name) + " {" + expected[row] + "}");
        }
    }
}

TEST(Tables, ConvertValuesToTheTypeOfTheirColumn) {
    const FakeGame game;
    // Numbers are cut or wrapped to fit: -1 becomes 4294967295, 2.9 becomes 2 and 4294967296
    // becomes 0. Text is read as a number with its spaces ignored, and unreadable text gives 0.
    // The unknown column is skipped, and the short last row leaves its other fields at 0 or empty.
    game.add(R"({"name": "merchandise_info", "version": 7, "update": "today",
        "field": ["merchandise_id", "vip_exp", "price", "merchandise_name", "newer_column"],
        "data": [[-1, 2.9, 4.99, 12, 1], ["12", " -3 ", "1.5", 1.5, 1], ["", "x", "", "a", 1], [4294967296]]})");
    const auto rows = table<DB_MERCHANDISE_INFO>();
    const auto shown = [&](size_t i) {
        const auto& row = *(*rows)[i];
        return std::tuple(row.merchandise_id, row.vip_exp, row.price, row.merchandise_name);
    };
    EXPECT_EQ(shown(0), std::tuple(4294967295u, 2, 4.99, "12"));
    EXPECT_EQ(shown(1), std::tuple(12u, -3, 1.5, "1.5"));
    EXPECT_EQ(shown(2), std::tuple(0u, 0, 0.0, "a"));
    EXPECT_EQ(shown(3), std::tuple(0u, 0, 0.0, ""));
    EXPECT_EQ(tables().getDataVersion("merchandise_info"), "7");
    EXPECT_EQ(tables().getDataUpdateTime("merchandise_info"), "today");
    EXPECT_THROW(game.add(R"({"name": "no_such_table"})"), Error);
    EXPECT_THROW(game.add(R"({"name": "item")"), Error);
    // Asking for a table with the wrong row type throws instead of reinterpreting the rows.
    EXPECT_THROW(table<DB_ITEM>("merchandise_info"), Error);
}

TEST(Tables, FillAListThatIsAlreadyInUse) {
    const FakeGame game;
    // Taken before the file arrives; later files fill this same list.
    const auto items = table<DB_ITEM>();
    EXPECT_FALSE(items->find(&DB_ITEM::id, 1));
    game.add(R"({"name": "item", "field": ["id"], "data": [[1], [2], [3]]})");
    const Row<DB_ITEM> kept = items->find(&DB_ITEM::id, 1);
    game.add(R"({"name": "item", "field": ["id"], "data": [[4], [5]]})");
    ASSERT_EQ(items->size(), 3u);  // a shorter file leaves the other rows unchanged
    EXPECT_FALSE(items->find(&DB_ITEM::id, 1));
    EXPECT_TRUE(items->find(&DB_ITEM::id, 5));
    EXPECT_TRUE(items->find(&DB_ITEM::id, 3));

    tables().removeAll();
    EXPECT_EQ(items->size(), 3u);
    // The row object outlives both its replacement by the second file and the removal of the
    // tables, because `kept` still holds it.
    EXPECT_EQ(kept->id, 1);
    // After removeAll() a new, empty list is handed out, while the old one keeps its rows for its
    // holders.
    EXPECT_TRUE(table<DB_ITEM>()->empty());
}

TEST(Rows, FindTheFirstMatchInTheCurrentOrder) {
    const FakeGame game;
    game.add(R"({"name": "skill_upgrade", "field": ["id", "skill_id", "level", "range"], "data":
        [[1, 7, 2, 30], [2, 7, 1, 20], [3, 5, 1, 10], [4, 7, 2, 5]]})");
    const auto levels = table<DB_SKILL_UPGRADE>();
    // Rows 1 and 4 both match, so the result shows which of them comes first at the time of the
    // call.
    const auto secondOf7 = [&] {
        return levels->find(&DB_SKILL_UPGRADE::skill_id, 7, &DB_SKILL_UPGRADE::level, 2)->id;
    };
    EXPECT_EQ(secondOf7(), 1u);
    EXPECT_EQ(levels->count(&DB_SKILL_UPGRADE::skill_id, 7), 3u);
    EXPECT_FALSE(levels->find(&DB_SKILL_UPGRADE::skill_id, 5, &DB_SKILL_UPGRADE::level, 2));

    // Sorts the list that `levels` refers to as well. By level and then range the order is 3, 2,
    // 4, 1, so row 4 now comes before row 1.
    table<DB_SKILL_UPGRADE>()->sort(&DB_SKILL_UPGRADE::level, &DB_SKILL_UPGRADE::range);
    EXPECT_EQ(secondOf7(), 4u);
    std::vector<uint32_t> order;
    for (const auto& row : levels->where(&DB_SKILL_UPGRADE::skill_id, 7)) order.push_back(row->id);
    EXPECT_EQ(order, (std::vector<uint32_t>{2, 4, 1}));
}

}  // namespace
