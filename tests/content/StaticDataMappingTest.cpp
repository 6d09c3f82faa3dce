/*
 * Checks how the game's tables are read from packed files, and who is told about it. Loads are
 * tasks of the shared asset loader and end when the loop runs. The tables are complete when no
 * load is open, even if some of them failed.
 */
#include "content/StaticDataMapping.h"

#include <gtest/gtest.h>

#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "runtime/base/Codecs.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "tests/TestRuntime.h"

namespace {

struct Game : Tracked {
    TestRuntime runtime;
    StaticDataMapping& tables = *StaticDataMapping::instance();
    std::vector<std::string> filed;

    void ship(const std::string& name, const std::string& text) {
        runtime.files.app["assets/db/" + name + ".db"] = lzma(span(text));
    }
    // Passes the fixture itself as the receiver, and notes the name when the table has arrived.
    void load(const std::string& name) {
        tables.loadMapping(name, {{this, [this, name] { filed.push_back(name); }}});
    }
};

TEST(StaticDataMapping, LoadsWhatTheGameNeedsToStart) {
    Game game;
    game.ship("item", R"({"name": "item", "field": ["id"], "data": [[7]]})");
    game.ship("zone_trellan", R"({"name": "zone", "field": ["zone_id"], "data": [[1]]})");
    // Fetched before the load, to show that such a reference sees the rows that arrive later.
    const auto items = table<DB_ITEM>();
    game.tables.loadAll();
    EXPECT_EQ(assetFiles().getCurrentTaskCount(), 58u);
    EXPECT_FALSE(game.tables.isComplete());
    game.runtime.loop.runFor(1);
    EXPECT_TRUE(game.tables.isComplete());
    EXPECT_TRUE(items->find(&DB_ITEM::id, 7));

    game.runtime.app.kind = DeviceKind::Android;
    game.runtime.app.bundle = "com.glimmerby.brakmoor";
    // The configuration must be made again to take in the new device and bundle, which change the
    // set of files.
    Configuration::reset();
    game.tables.removeAll();
    game.tables.loadAll();
    EXPECT_EQ(assetFiles().getCurrentTaskCount(), 62u);
    game.runtime.loop.runFor(1);
    // The rows come from zone_trellan.db, but the table is found as "zone".
    EXPECT_EQ(tables().getDataMapping("zone")->size(), 1u);
}

TEST(StaticDataMapping, NotifiesOnlyThoseWhoseTableHasArrived) {
    Game game;
    game.ship("string_en", R"({"name": "string_en", "field": [], "data": [[]]})");
    game.ship("string_de", "damaged");
    // Of the three files, one is good, one unpacks to text that isn't JSON, and one doesn't exist.
    // The last two finish without a notification.
    for (const char* name : {"string_en", "string_de", "string_fr"}) game.load(name);
    game.runtime.loop.runFor(1);
    EXPECT_TRUE(game.tables.isComplete());
    EXPECT_EQ(game.filed, std::vector<std::string>{"string_en"});

    game.load("string_en");
    // Removing the tables also drops the load that has just begun, so nothing stays open.
    game.tables.removeAll();
    EXPECT_TRUE(game.tables.isComplete());
    // The synchronous load needs no turn of the loop.
    game.tables.syncLoadMapping("string_en");
    EXPECT_EQ(tables().getDataMapping("string_en")->size(), 1u);
}

}  // namespace
