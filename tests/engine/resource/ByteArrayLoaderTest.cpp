#include <gtest/gtest.h>

#include "tests/Game.h"

TEST(BitmapDataLoader, AStoredPictureThatCannotBeReadGivesWayToTheInstalledOne) {
    Game game;
    const std::string name = "assets/ui2d/kit/Bar_Fill.png", page = "<html>";  // the lobby needs it
    game.runtime().files.storage[name] = {page.begin(), page.end()};
    game.restart();
    EXPECT_TRUE(game.sees("store_button"));
    EXPECT_FALSE(game.runtime().files.storage.contains(name));
}
