#include "net/ServerLog.h"

#include <gtest/gtest.h>

#include "net/Feature.h"
#include "runtime/base/Json.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/TestRuntime.h"
#include "tests/shell/FakeGameServices.h"

namespace {

std::string value(const FakeHttp::Request& request, std::string_view field) {
    for (const auto& [name, value] : request.fields) {
        if (name == field) return value;
    }
    return "none";
}

TEST(ServerLog, PostsTheOldestFirstToWhereTheServerWantsIt) {
    TestRuntime runtime;
    runtime.clock.setWall(1'765'288'985'000);
    ServerLog::pushLog("WRONG", "Module", "first \"é\"", "remark");
    ServerLog::pushLog("INFO", "Module", "second");
    ServerLog::ErrorLog("ERROR", "UncaughtError", "at once");
    ServerLog::execNext();
    Configuration::serverSetting.ClientReportURL = "https://elsewhere/report";
    ServerLog::execNext();
    ServerLog::execNext();
    Configuration::serverSetting = {};

    auto& posted = runtime.http.waiting;
    ASSERT_EQ(posted.size(), 3u);
    EXPECT_TRUE(posted[1].url.starts_with("https://") && posted[1].url.ends_with("/report.asp"));
    EXPECT_EQ(posted[2].url, "https://elsewhere/report");
    EXPECT_EQ(value(posted[1], "report_type"), "RUNTIME_LOG");
    EXPECT_EQ(value(posted[1], "platform"), "Unknown");
    EXPECT_EQ(value(posted[1], "post_time"), "Tue Dec 9 14:03:05 2025 UTC");
    std::string texts;
    for (const auto& request : posted) {
        const Json log = Json::parse(value(request, "json_string")).value();
        texts += log["type"].text() + " " + log["description"].text() + "; ";
    }
    EXPECT_EQ(texts, "ERROR at once; WRONG first \"é\"; INFO second; ");
}

TEST(ServerLog, KeepsOnlyTheFirstOfAFloodOfReports) {
    TestRuntime runtime;
    for (int i = 0; i < 5000; ++i) ServerLog::pushRunTimeLog("WRONG", "Module", std::to_string(i));
    EXPECT_EQ(ServerLog::findNext()->description, "0");
    int left = 0;
    while (ServerLog::findNext()) ++left;
    EXPECT_LT(left, 1000);
}

TEST(Feature, IdentifiesADesktopByAStoredAddress) {
    TestRuntime runtime;
    const std::string address = Feature::getMacAddress();
    EXPECT_EQ(address.size(), 12u);
    EXPECT_TRUE(address.starts_with("0F0F"));
    EXPECT_EQ(address.find_first_not_of("0123456789", 4), std::string::npos);
    EXPECT_EQ(Feature::getMacAddress(), address);
    runtime.files.storage.clear();
    EXPECT_EQ(Feature::getMacAddress(), address)
        << "the device's address must not change while the program runs";
    EXPECT_EQ(Feature::getAccountNumber(), "");
    EXPECT_FALSE(Feature::isNetworkWifi());
}

TEST(Feature, IdentifiesAPhoneByItsOwnAddress) {
    TestRuntime runtime;
    const auto phone = make<FakeGameServices>();
    phone->mac = "A0:b1-C2:d3:e4:f5";
    phone->device = "device";
    phone->network = 2;
    runtime.extensions.add(GameServices::Name, [phone] { return phone; });
    EXPECT_EQ(Feature::getMacAddress(), "A0b1C2d3e4f5");
    EXPECT_EQ(Feature::getMacAddress(true), phone->mac);
    EXPECT_EQ(Feature::getAccountNumber(), "device");
    EXPECT_TRUE(Feature::isNetworkWifi());
    phone->network = 1;
    EXPECT_EQ(Feature::getCurrentNetworkType(), "ReachableViaWWAN");
    phone->mac = "";
    EXPECT_TRUE(Feature::getMacAddress().starts_with("0F0F"));
}

}  // namespace
