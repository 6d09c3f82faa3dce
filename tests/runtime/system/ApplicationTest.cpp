/*
 * Checks that openUrl() passes on http and https addresses and drops local files, scripts, text
 * that begins like an option, empty text and the similar scheme httpx.
 */
#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

namespace {

TEST(Application, OpensWebAddressesAndNothingElse) {
    TestRuntime runtime;
    for (const char* url : {"https://a.example/x", "file:///etc/passwd", "http://b.example",
                            "javascript:alert(1)", "-https://c.example", "", "httpx://d.example"}) {
        runtime.app.openUrl(url);
    }
    EXPECT_EQ(runtime.app.opened, (std::vector<std::string>{"https://a.example/x", "http://b.example"}));
}

}  // namespace
