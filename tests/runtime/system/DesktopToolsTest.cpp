/*
 * Checks how the desktop tools ask the player for consent and remember the answer. Each run()
 * makes new tools on the runtime of the fixture, so a later run finds what an earlier one has
 * stored. It returns the status reported and the exit code as one string.
 */
#include <gtest/gtest.h>

#include "runtime/base/Error.h"

#include "tests/TestRuntime.h"

namespace {

// Runs the program several times on the same device.
struct AgreementTest : testing::Test {
    TestRuntime runtime;
    int asked = 0;
    std::string run(const std::string& version, std::optional<bool> answer,
                    const std::string& byCommandLine = "") {
        const auto ask = [&](const std::string&, std::function<void(bool)> reply) {
            ++asked;
            // No answer stands for a question that cannot be shown. Otherwise the reply comes 5 s
            // later, from the event loop.
            if (!answer) throw Error("no display");
            runtime.loop.after(5000, [reply = std::move(reply), accepted = *answer] { reply(accepted); });
        };
        const auto tools = desktopTools({version, "text", byCommandLine}, ask);
        std::string story;
        tools->onStatus = [&](const std::string& code, const std::string& level) {
            story += code + " " + level;
        };
        // Code 99 shows that the program was still running after a minute. A refusal exits with 0
        // and a failed question with 1.
        runtime.loop.after(60'000, [&] { runtime.app.exit(99); });
        tools->GetUserAgreement();
        EXPECT_EQ(story, "");
        const int code = runtime.loop.run();
        return story + " exit " + std::to_string(code);
    }
};

TEST_F(AgreementTest, StartsNothingWithoutTheConsentOfThePlayer) {
    EXPECT_EQ(run("1", false), "GetUserAgreement 0 exit 0");
    EXPECT_EQ(run("1", std::nullopt), "GetUserAgreement 0 exit 1");
    // Consent on the command line counts for the version it names, so 1 does not cover version 2.
    EXPECT_EQ(run("2", std::nullopt, "1"), "GetUserAgreement 0 exit 1");
}

TEST_F(AgreementTest, AsksOnceForEachVersion) {
    EXPECT_EQ(run("1", true), "GetUserAgreement 1 exit 99");
    // The stored consent answers here. The `false` is not used, as the count of questions below
    // confirms.
    EXPECT_EQ(run("1", false), "GetUserAgreement 1 exit 99");
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(run("2", false), "GetUserAgreement 0 exit 0");
    EXPECT_EQ(run("2", std::nullopt, "2"), "GetUserAgreement 1 exit 99");
}

}  // namespace
