#include <gtest/gtest.h>

#include "runtime/display/Image.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"

namespace {

// Whatever lights, lines, shadows or dust a tank has, none of it may be visible on a hidden one.
TEST(Hiding, LeavesNoTraceInThePicture) {
    Game game({.drawn = true});
    Fight fight(game, {.calm = true});
    const auto foes = fight.foes();
    // Puts the enemies off screen.
    for (size_t i = 0; i < foes.size(); ++i) fight.put(*foes[i], {88 - 8. * double(i), -112});
    fight.put(fight.fighter(), {14, -88});
    const auto bush = [&] {
        game.wait(3000);
        const Image picture = game.image();
        std::vector<uint32_t> pixels;
        for (int y = 244; y < 372; ++y) {
            for (int x = 400; x < 680; ++x) pixels.push_back(picture.at(x, y));
        }
        return pixels;
    };
    const auto empty = bush();
    arena::Fighter& foe = *foes[0];
    fight.put(foe, {16, -55}, 2);
    game.until([&] { return Fight::tank(foe).isHidden; }, "the bush");
    EXPECT_TRUE(bush() == empty);
    fight.put(foe, {16, -63}, 2);
    EXPECT_FALSE(bush() == empty) << "an enemy in front of the bush must be visible";
}

}  // namespace
