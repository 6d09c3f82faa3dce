#include <gtest/gtest.h>

#include "tests/Game.h"

TEST(SignIn, Reaches) {
    Game game;
    game.wait(3000);
}
