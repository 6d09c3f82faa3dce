#include "runtime/display/PictureCache.h"

#include <gtest/gtest.h>

#include <set>

#include "runtime/base/Bytes.h"
#include "runtime/system/Window.h"

namespace {

struct PictureCacheTest : testing::Test {
    static void SetUpTestSuite() { setenv("SDL_VIDEODRIVER", "offscreen", 0); }
    Window window{"pages", 16, 16};
    PictureCache cache{[] {}};
    const Bytes pixels = Bytes(4 * 256 * 256);
    std::vector<PictureCache::Spot> spots{70};  // enough pictures to fill three pages
    std::set<Ref<PictureCache::Page>> made;

    // Shows every n-th picture for half a minute. Returns how often a picture had to be copied to a page.
    int show(size_t every) {
        int puts = 0;
        for (int frame = 0; frame < 900; ++frame) {
            cache.begin(window.context());
            for (size_t i = 0; i < spots.size(); i += every) {
                if (!spots[i].isValid()) ++puts, cache.put(spots[i], 256, 256, pixels.data());
                cache.markDrawn(spots[i]);
                made.insert(spots[i].page);
            }
        }
        return puts;
    }
    auto standing() const {
        return std::ranges::count_if(made, [](const auto& page) { return bool(page->texture); });
    }
};

TEST_F(PictureCacheTest, MovesThePicturesInUseToOnePageAndThenCopiesNoMore) {
    EXPECT_EQ(show(1), 70);
    EXPECT_EQ(standing(), 3);
    show(20);
    EXPECT_EQ(standing(), 1);
    EXPECT_EQ(show(20), 0);
}

}  // namespace
