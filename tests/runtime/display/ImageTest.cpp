/*
 * Checks how pictures are read from files: in the background, only when their pixels are needed,
 * with their density, and with limits on size and work. Later decoding hands its results to
 * callbacks that run in the runtime's loop, so a test asks first, then runs the loop and only then
 * looks at what arrived. Damaged input yields an empty optional.
 */
#include "runtime/display/Image.h"

#include <gtest/gtest.h>

#include <future>

#include "runtime/display/LazyImageDecoding.h"
#include "runtime/system/Worker.h"
#include "tests/TestRuntime.h"

namespace {

TEST(Image, DecodesLaterInTheOrderOfAsking) {
    TestRuntime runtime;
    Worker worker;
    // The second round has no worker to decode on, but must give the same results in the same
    // order.
    for (Worker* decoder : {&worker, static_cast<Worker*>(nullptr)}) {
        runtime.services.worker = decoder;
        std::vector<int> widths;
        const auto ask = [&](Bytes file) {
            Image::decodeLater(std::move(file), true, [&widths](const std::optional<Image>& image) {
                widths.push_back(image ? image->width() : 0);
            });
        };
        Bytes damaged = Image(300, 300).png();
        damaged.resize(damaged.size() / 2);
        // The large picture takes longest to decode, so the tiny one at the end would overtake it
        // if results were delivered as they become ready.
        ask(Image(900, 900).png());
        ask(damaged);
        ask({});
        ask(Image(1, 1).png());
        std::promise<void> decoded;
        // This job is queued behind the pictures. Waiting for it shows that finished results still
        // stay back until the loop runs.
        worker.add([] {}, [&] { decoded.set_value(); }, Worker::Pictures);
        decoded.get_future().wait();
        EXPECT_TRUE(widths.empty());
        runtime.loop.runFor(0);
        EXPECT_EQ(widths, (std::vector{900, 0, 0, 1}));
    }
}

TEST(Image, HasItsPixelsWhenSomebodyLooksAtAnUnseenOne) {
    TestRuntime runtime;
    const LazyImageDecoding lazyDecoding;
    Image seen(2, 1);
    seen.setDensity(2);
    // Only the first of the two pixels is filled. Colours are stored multiplied by alpha, so white
    // at half alpha is 0x80 in all four bytes.
    std::fill_n(seen.edit(), 4, 0x80);  // half transparent white
    std::vector<std::optional<Image>> images;
    Bytes damaged = seen.png();
    // So little is left that even the picture's size is missing, and the failure is noticed
    // without decoding pixels.
    damaged.resize(12);
    for (const Bytes& file : {seen.png(), seen.png(), damaged})
        Image::decodeLater(file, true, [&](const auto& image) { images.push_back(image); });
    runtime.loop.runFor(0);
    ASSERT_EQ(images.size(), 3u);
    EXPECT_EQ(images[0]->units(), (Box{0, 0, 1, .5}));
    EXPECT_EQ(images[0]->at(0, 0), 0x80808080);
    EXPECT_EQ(images[1]->png(), seen.png());
    EXPECT_FALSE(images[2]);
}

TEST(Image, KeepsItsSizeInUnitsThroughAFile) {
    Image fine(30, 20);
    fine.setDensity(2);
    const auto again = Image::decode(fine.png());
    ASSERT_TRUE(again);
    EXPECT_EQ(again->width(), 30);
    EXPECT_EQ(again->units(), (Box{0, 0, 15, 10}));
}

// A progressive greyscale JPEG of 128 x 128 or 16,000 x 16,000 pixels.
Bytes jpeg(bool huge, int scans) {
    Bytes file{0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0};
    const auto add = [&](std::initializer_list<uint8_t> bytes) { file.insert(file.end(), bytes); };
    file.resize(file.size() + 64, 1);
    // The high byte of both sides: 0x3E80 is 16,000 and 0x0080 is 128.
    const uint8_t high = huge ? 0x3E : 0;
    add({0xFF, 0xC2, 0, 11, 8, high, 0x80, high, 0x80, 1, 1, 0x11, 0});
    add({0xFF, 0xC4, 0, 20, 0, 1});
    file.resize(file.size() + 16);
    for (; scans > 0; --scans) add({0xFF, 0xDA, 0, 8, 1, 1, 0, 0, 0, 0});
    add({0xFF, 0xD9});
    return file;
}

TEST(Image, RefusesAFileOfAFewBytesThatPromisesHugePixelsOrEndlessWork) {
    EXPECT_TRUE(Image::decode(jpeg(false, 1)));
    EXPECT_FALSE(Image::decode(jpeg(true, 1)));
    // Fifty scans are still accepted and 500 are not, though the picture is equally small.
    EXPECT_TRUE(Image::decode(jpeg(false, 50)));
    EXPECT_FALSE(Image::decode(jpeg(false, 500)));
}

}  // namespace
