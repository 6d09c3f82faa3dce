#include <gtest/gtest.h>

#include "tests/Game.h"

// The lobby needs all of these.
TEST(StoredFiles, ThatCannotBeReadGiveWayToTheInstalledOnes) {
    Game game;
    const std::string answer = R"({"error": "service busy"})";
    const char* const names[]{"assets/ui2d/kit/Bar_Fill.png", "assets/ui/ExhibitionUI/loading_background.atf",
                              "assets/model/scene/hangar/hangar.QXM", "assets/ui/style/en.json",
                              "assets/db/vip_level.db"};
    for (const std::string name : names) game.runtime().files.storage[name] = {answer.begin(), answer.end()};
    game.restart();
    EXPECT_TRUE(game.sees("store_button"));
    for (const char* name : names) EXPECT_FALSE(game.runtime().files.storage.contains(name)) << name;
}
