/*
 * Checks how an atlas learns its frames, from a JSON file that the loop delivers later or from
 * parsed JSON at once, and how it turns frame rectangles into texture coordinates. A second test
 * replaces an unusable stored description by the installed one, and a last one samples the fade
 * that createShowTime() gives a sprite.
 */
#include "engine/resource/AtlasTextureResource.h"

#include <gtest/gtest.h>

#include "engine/resource/ByteArrayLoader.h"
#include "engine/scene/AnimationController.h"
#include "engine/scene/Sprite2D.h"
#include "tests/TestRuntime.h"

TEST(AtlasTextureResource, KnowsItsPicturesOnceTheDescriptionHasCome) {
    TestRuntime runtime;
    constexpr std::string_view Description = R"({"meta": {"size": {"w": 512, "h": 256}}, "frames": {"star":
        {"frame": {"x": 64, "y": 32, "w": 128, "h": 64}, "sourceSize": {"w": 130, "h": 70}}}})";
    runtime.files.app["ui.json"] = Bytes(Description.begin(), Description.end());
    const AtlasTextureResource coming("ui.json", "ui.atf", 2), there(*Json::parse(Description), "ui.atf", 2);
    EXPECT_EQ(coming.textureResource(), there.textureResource());
    EXPECT_FALSE(coming.premultipliedAlpha());
    EXPECT_FALSE(coming.hasFrame("star"));
    runtime.loop.runFor(0);
    // Made after the loop has read ui.json, so it must know the frames without another run of the
    // loop.
    const AtlasTextureResource late("ui.json", "ui.png", 0);
    for (const auto* atlas : {&coming, &there, &late}) {
        ASSERT_TRUE(atlas->hasFrame("star"));
        EXPECT_EQ(atlas->getFrameWidth("star"), 130);
        // Scale and offset are fractions of the 512 by 256 sheet: u gets 128/512 = .25 and 64/512
        // = .125, v gets 64/256 = .25 and 32/256 = .125.
        EXPECT_EQ(atlas->getUMultipy("star"), glm::vec4(.25f, 0, .125f, 0));
        EXPECT_EQ(atlas->getVMultipy("star"), glm::vec4(0, .25f, .125f, 0));
        EXPECT_EQ(atlas->getUMultipy("moon"), glm::vec4(0));
    }
    runtime.loop.runFor(0);
}

TEST(AtlasTextureResource, ReadsTheInstalledDescriptionInPlaceOfADamagedOne) {
    TestRuntime runtime;
    constexpr std::string_view Description = R"({"frames": {"star": {}}})", Answer = R"({"error": "busy"})";
    runtime.files.app["ui.json"] = Bytes(Description.begin(), Description.end());
    // This answer is valid JSON but has no frames, so parsing alone can't reveal the damage.
    runtime.files.storage["ui.json"] = Bytes(Answer.begin(), Answer.end());
    const AtlasTextureResource first("ui.json", "ui.png", 0), second("ui.json", "ui.png", 0);
    runtime.loop.runFor(0);
    const AtlasTextureResource late("ui.json", "ui.png", 0);
    for (const auto* atlas : {&first, &second, &late}) EXPECT_TRUE(atlas->hasFrame("star"));
    EXPECT_FALSE(runtime.files.storage.contains("ui.json"));
    runtime.loop.runFor(0);
}

TEST(AtlasTextureResource, FadesASpriteAfterItsTime) {
    TestRuntime runtime;
    Sprite2D sprite(0, 0, 1, 1, {}, true);
    AtlasTextureResource::createShowTime(sprite, 2000);
    const auto controller = sprite.getControllersByType<AnimationController>().at(0);
    // The fade lasts 500 ms from 2000: at 2250 half of it is over, so alpha is 1 - 250/500 = .5,
    // and at 2500 the sprite is hidden as well.
    const std::tuple<int, double, bool> cases[] = {{1500, 1, true}, {2250, .5, true}, {2500, 0, false}};
    for (const auto& [ms, alpha, visible] : cases) {
        controller->seek(ms).play().stop();
        EXPECT_NEAR(sprite.alpha(), alpha, 1e-9) << ms;
        EXPECT_EQ(sprite.visible(), visible) << ms;
    }
}
