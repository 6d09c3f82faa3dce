/*
 * Checks that a Worker finishes a file task while picture tasks are still blocked, and that
 * picture tasks report in the order in which they were added.
 */
#include "runtime/system/Worker.h"

#include <gtest/gtest.h>

#include <future>

namespace {

TEST(Worker, NoFileWaitsBehindPicturesAndNoPictureOvertakesAnother) {
    std::promise<void> release, unpacked, decoded;
    const std::shared_future<void> released = release.get_future();
    std::vector<int> order;
    Worker worker;
    // Every second task waits for `release`. These tasks block all of the worker's threads for pictures.
    for (int i = 0; i < 10; ++i) {
        worker.add([=] { i % 2 ? void() : released.wait(); }, [&, i] { order.push_back(i); },
                   Worker::Pictures);
    }
    worker.add([] {}, [&] { decoded.set_value(); }, Worker::Pictures);
    worker.add([] {}, [&] { unpacked.set_value(); }, Worker::Files);
    // The time limit turns a file that is stuck behind the pictures into a failure instead of a
    // hang.
    EXPECT_EQ(unpacked.get_future().wait_for(std::chrono::minutes(1)), std::future_status::ready);
    release.set_value();
    // This picture was added last, so its report means that the ten others have reported.
    decoded.get_future().wait();
    EXPECT_EQ(order, (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
}

}  // namespace
