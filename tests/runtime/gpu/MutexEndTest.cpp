#include <dlfcn.h>
#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <thread>

// The software renderer destroys a mutex while another thread is still unlocking it. The system's function
// would then fail with EBUSY, so the program replaces it by one that waits.
TEST(MutexEnd, WaitsForAThreadThatIsAboutToLeave) {
    const auto destroy =
        reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_DEFAULT, "pthread_mutex_destroy"));
    for (int round = 0; round < 20; ++round) {
        pthread_mutex_t mutex = PTHREAD_MUTEX_INITIALIZER;
        std::atomic<int> step = 0;
        std::thread leaving([&] {
            pthread_mutex_lock(&mutex);
            for (step = 1; step != 2;) std::this_thread::yield();
            std::this_thread::yield();
            pthread_mutex_unlock(&mutex);
        });
        while (step != 1) std::this_thread::yield();
        step = 2;
        EXPECT_EQ(destroy(&mutex), 0);
        leaving.join();
    }
}
