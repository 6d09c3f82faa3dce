/*
 * Checks how a texture resource turns a picture or compressed data into a texture on the graphics
 * card. The fake card writes what it is asked to do into a shared record, so the tests can tell a
 * new texture from a mere upload and from no work at all. Setting content does not show up there
 * by itself; the work is seen when getTexture is called.
 */
#include "engine/resource/TextureResource.h"

#include <gtest/gtest.h>

#include "engine/resource/EngineSettings.h"
#include "tests/TestGpu.h"

namespace {

struct TextureResourceTest : testing::Test {
    TestRuntime runtime;
    // The fake card writes into this record, so it must be declared before the context and thereby
    // outlive it.
    GpuRecord record;
    GpuContext gpu{std::make_unique<FakeGpu>(record)};

    std::vector<std::string> request(TextureResource& texture) {
        texture.getTexture(gpu);
        // Taking the list leaves an empty one behind, so each call returns just the events since
        // the one before.
        return std::exchange(record.events, {});
    }
};

using Events = std::vector<std::string>;

TEST_F(TextureResourceTest, HasSidesOfPowersOfTwo) {
    // Sides are rounded up to powers of two, then both are halved together until they fit into
    // 4096. So 5000 x 1000 becomes 8192 x 1024 and then 4096 x 512, and 3 x 5000 becomes 4 x 8192
    // and then 2 x 4096. Down-sampling halves both sides once: 512 x 256 gives 256 x 128.
    const struct {
        int width, height;
        bool downSample;
        int expectedWidth, expectedHeight;
    } cases[] = {{300, 200, false, 512, 256},
                 {300, 200, true, 256, 128},
                 {64, 1, false, 64, 1},
                 {5000, 1000, false, 4096, 512},
                 {3, 5000, false, 2, 4096}};
    for (const auto& [width, height, downSample, expectedWidth, expectedHeight] : cases) {
        TextureResource texture;
        texture.setContentFromBitmapData(Image(width, height), false, downSample);
        EXPECT_EQ(texture.width(), expectedWidth) << width;
        EXPECT_EQ(texture.height(), expectedHeight) << height;
        EXPECT_LE(texture.getTexture(gpu)->width, expectedWidth);
    }
    // Explicit sides are not rounded: 100 is no power of two, so the constructor throws.
    EXPECT_THROW(TextureResource(100, 64), Error);
}

TEST_F(TextureResourceTest, GoesToTheCardWhenItHasChanged) {
    TextureResource texture;
    texture.setContentFromBitmapData(Image(4, 4), false);
    EXPECT_EQ(request(texture), (Events{"make texture", "upload texture"}));
    EXPECT_EQ(request(texture), Events{});
    // The same size and the same flag let the existing texture be filled again. The next call
    // changes the flag, which needs a new texture.
    texture.setContentFromBitmapData(Image(4, 4), false);
    EXPECT_EQ(request(texture), Events{"upload texture"});
    texture.setContentFromBitmapData(Image(4, 4), true);
    EXPECT_EQ(request(texture), (Events{"make texture", "upload texture"}));

    // A block of 4 x 4 pixels takes 8 bytes.
    Bytes compressed{'A', 'T', 'F', 0, 0, 0, 3, 2, 2, 1, 8, 0, 0, 0, 1, 2, 3, 4, 5, 6, 7, 8};
    EXPECT_TRUE(texture.setContentFromATF(compressed));
    EXPECT_EQ(texture.samplerFormat(), 1);
    EXPECT_EQ(request(texture), (Events{"make texture", "upload texture"}));
    // With its last byte gone the data is too short. The call reports that by its result instead
    // of throwing, and the width stays as it was.
    compressed.pop_back();
    EXPECT_FALSE(texture.setContentFromATF(compressed));
    EXPECT_EQ(texture.width(), 4);
}

TEST_F(TextureResourceTest, IsMissingWhileTheGraphicsCardRefusesIt) {
    TextureResource empty, large;
    const auto grey = empty.getTexture(gpu);
    large.setContentFromBitmapData(Image(4, 4), false);
    large.texURL = "assets/texture/skin.png";
    record.refusing = true;
    EXPECT_EQ(large.getTexture(gpu), grey);
    record.refusing = false;
    runtime.clock.advance(1000);
    EXPECT_NE(large.getTexture(gpu), grey);
}

}  // namespace
