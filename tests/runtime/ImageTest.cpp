/*
 * Checks that images decoded in the background are handed back by the event loop in the order of
 * asking, with a worker and without one.
 */
#include "runtime/Image.h"

#include <gtest/gtest.h>

#include <future>

#include "runtime/Worker.h"
#include "tests/TestRuntime.h"

namespace {

TEST(Image, DecodesLaterInTheOrderOfAsking) {
    TestRuntime runtime;
    Worker worker;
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
        ask(Image(900, 900).png());
        // Damaged and empty files still get their callback, in their turn, with no image.
        ask(damaged);
        ask({});
        ask(Image(1, 1).png());
        std::promise<void> decoded;
        // Queued behind the decoding, so the wait ends once that is done. The callbacks still wait
        // for the loop.
        worker.add([&] { decoded.set_value(); });
        decoded.get_future().wait();
        EXPECT_TRUE(widths.empty());
        runtime.loop.runFor(0);
        EXPECT_EQ(widths, (std::vector{900, 0, 0, 1}));
    }
}

}  // namespace
