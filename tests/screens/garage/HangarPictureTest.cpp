#include <gtest/gtest.h>

#include <algorithm>
#include <unordered_map>

#include "runtime/display/Image.h"
#include "tests/fixture/Tour.h"

namespace {

double shareOfOneColor(const Image& picture) {
    std::unordered_map<uint32_t, int> counts;
    int most = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) most = std::max(most, ++counts[picture.at(x, y)]);
    }
    return double(most) / picture.width() / picture.height();
}

// Phones once showed the tank on plain white, because the hangar's hall was drawn in the wrong order. In a
// picture of the hall, hardly any two pixels are the same, so no colour may cover much of the screen.
TEST(HangarPicture, HasTheHallBehindTheTankOnEveryDevice) {
    for (const char* name :
         {"garage", "garage-wide-phone", "exterior-notched-phone", "upgrades-notched-phone"}) {
        const auto stop = std::ranges::find(Stop::all(), name, &Stop::name);
        ASSERT_NE(stop, Stop::all().end()) << name;
        GameSetup setup = (*stop)->setupIn("en");
        setup.drawn = true;
        Game game(setup);
        (*stop)->visit(game);
        EXPECT_LT(shareOfOneColor(game.image()), .15) << name;
    }
}

}  // namespace
