/*
 * Checks that Extensions::ask() gives an empty answer when an extension is unknown, cannot be
 * created, throws during the call or is of another type. The error output is captured meanwhile,
 * to check what a failure writes to the log.
 */
#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "runtime/system/PhoneExtensions.h"

namespace {

TEST(Extensions, AnswerNothingWhenTheyAreMissingBrokenOrOfAnotherKindOrFail) {
    struct Store : StoreSdk {
        std::string call(const std::string& function, const Json::Array&) override {
            return function == "fail" ? throw Error("with the key s3cret") : "done";
        }
    };
    const auto store = make<Store>();
    Extensions extensions;
    extensions.add("store", [&] { return store; });
    extensions.add("broken", []() -> Ref<Extension> { throw Error("no context"); });

    testing::internal::CaptureStderr();
    struct Case {
        std::string name, function, answer;
    };
    for (const auto& [name, function, answer] :
         {Case{"store", "pay", "done"}, {"store", "fail", ""}, {"broken", "pay", ""}, {"other", "pay", ""}}) {
        const auto ask = [&](StoreSdk& sdk) { return sdk.call(function, {}); };
        const auto call = [&](StoreSdk& sdk) { sdk.call(function, {}); };
        // With a callable that returns a value, ask() gives that value or an empty one. With a
        // callable that returns nothing, it tells whether the call succeeded.
        EXPECT_EQ(extensions.ask<StoreSdk>(ask, name), answer) << name << function;
        EXPECT_EQ(extensions.ask<StoreSdk>(call, name), !answer.empty()) << name << function;
    }
    // The extension exists under this name but is a StoreSdk, so the callable must not run.
    EXPECT_FALSE(extensions.ask<Billing>([](Billing&) { return true; }, "store"));
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(log.find("store has failed"), log.npos);
    // The log names the extension that failed but must leave out the text of the error, which may
    // hold a secret.
    EXPECT_EQ(log.find("s3cret"), log.npos);
}

}  // namespace
