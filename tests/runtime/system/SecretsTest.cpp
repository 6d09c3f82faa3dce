/*
 * Checks that SecretStore still keeps a password for the current run when the keyring refuses or
 * does not answer. Both cases give the same sequence of requests, and the callbacks write a story
 * that shows their results and order.
 */
#include "runtime/system/Secrets.h"

#include <gtest/gtest.h>

#include <mutex>

#include "runtime/base/EventLoop.h"

namespace {

// A locked keyring, or one that never answers.
struct DeadKeyring : Keyring {
    // While the test holds this mutex, wait() blocks. Otherwise it reports failure at once.
    std::mutex silent;
    bool save(const std::string&, const Secret&) override { return wait(); }
    std::optional<Secret> load(const std::string&) override { return wait(), std::nullopt; }
    bool erase(const std::string&) override { return wait(); }
    bool wait() {
        const std::lock_guard lock(silent);
        return false;
    }
};

TEST(SecretStore, KeepsAPasswordForThisRunIfTheKeyringFails) {
    for (const bool silent : {false, true}) {
        ManualClock clock;
        EventLoop loop(clock, clock);
        const auto keyring = std::make_shared<DeadKeyring>();
        SecretStore store(loop, keyring);
        std::unique_lock hold(keyring->silent, std::defer_lock);
        // The thread that runs the loop holds the lock, so a keyring call made on this same thread
        // would hang the test. `hold` is destroyed before the store, which lets a blocked call
        // finish.
        if (silent) hold.lock();

        std::string story;
        const auto tell = [&](std::optional<Secret> secret) { story += secret ? secret->reveal() : "none"; };
        store.save("ACCOUNT_PASSWORD", Secret("abc"), [&](Persistence kept) {
            story += kept == Persistence::ThisRunOnly ? "kept " : "stored ";
        });
        store.load("ACCOUNT_PASSWORD", tell);
        store.save("ACCOUNT_PASSWORD", Secret(""), [&](Persistence) { story += " erased "; });
        store.load("ACCOUNT_PASSWORD", tell);
        EXPECT_EQ(story, "");
        // Allows 3 s for each of the four requests. The manual clock makes this time pass at once.
        loop.runFor(4 * 3000);
        // The first load finds the password in memory. Saving an empty secret erases it, so the
        // second load finds none.
        EXPECT_EQ(story, "kept abc erased none");
    }
}

}  // namespace
