#include "net/QXNetworkMonitor.h"

#include <gtest/gtest.h>

#include "net/DelaySyncAgent.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

struct QXNetworkMonitorTest : testing::Test {
    void ping(int64_t ms) {
        monitor.sendPing();
        clock.advance(ms);
        monitor.recvPing(2);
    }
    ManualClock clock;
    QXNetworkMonitor monitor{clock};
};

TEST_F(QXNetworkMonitorTest, SmoothsThePingInWholeMilliseconds) {
    monitor.init("10.0.0.1", 8200);
    EXPECT_EQ(
        monitor.toString(),
        "Address:10.0.0.1, Port:8200, curPing:0, avgPing:0, lag:0, maxPing:0, minPing:0, RTTS:0, RTTD:0, "
        "RTO:0, correctTimes:0, remoteQuickPlay:0");
    const std::pair<int64_t, const char*> samples[] = {{200,
                                                        "avgPing:200, lag:132, maxPing:200, minPing:200, "
                                                        "RTTS:200, RTTD:100, RTO:600"},
                                                       {100,
                                                        "avgPing:187, lag:132, maxPing:200, minPing:100, "
                                                        "RTTS:187, RTTD:96, RTO:571"},
                                                       {100,
                                                        "avgPing:176, lag:132, maxPing:200, minPing:100, "
                                                        "RTTS:176, RTTD:91, RTO:540"},
                                                       {400,
                                                        "avgPing:204, lag:132, maxPing:400, minPing:100, "
                                                        "RTTS:204, RTTD:117, RTO:672"}};
    for (const auto& [ms, expected] : samples) {
        ping(ms);
        EXPECT_NE(monitor.toString().find(expected), std::string::npos) << monitor.toString();
        EXPECT_EQ(monitor.halfPingFrame(), 2);
    }
}

TEST_F(QXNetworkMonitorTest, PairsEachAnswerWithTheOldestOpenPing) {
    monitor.sendPing();
    clock.advance(50);
    monitor.sendPing();
    clock.advance(50);
    monitor.recvPing();
    EXPECT_EQ(monitor.ping(), 100);
    monitor.recvPing();
    monitor.recvPing();  // an answer without a ping is ignored
    EXPECT_EQ(monitor.minPing(), 50);
}

TEST_F(QXNetworkMonitorTest, TurnsThePingIntoFramesAndALevel) {
    const struct {
        int64_t ms;
        int32_t frames, level;
    } cases[] = {{1, 1, 6},     {132, 1, 6},   {133, 2, 6},   {300, 3, 5},
                 {1500, 12, 1}, {3828, 29, 1}, {3829, 30, 1}, {9999, 30, 1}};
    EXPECT_EQ(monitor.halfPingFrame(), 0);
    for (const auto& [ms, frames, level] : cases) {
        monitor.clear();
        ping(ms);
        EXPECT_EQ(monitor.halfPingFrame(), frames) << ms;
        EXPECT_EQ(monitor.networkLevel(), level) << ms;
    }
    Configuration::serverSetting.SERVER_USER_CMD_BATCH_CNT = 3;
    EXPECT_EQ(monitor.remoteQuickFaultTolerantFrame(), 33);
    monitor.clear();
    EXPECT_EQ(monitor.localSlowFaultTolerantFrame(), 6);
    Configuration::serverSetting = {};
}

TEST(DelaySyncAgent, LetsTheReplayCatchUpAfterItsSteps) {
    DelaySyncAgent agent;
    agent.setDelaySync(15);
    for (int i = 0; i < 14; ++i) agent.updateDelaySync();
    agent.setDelaySync(15);  // has no effect, since this delay is already set
    EXPECT_FALSE(agent.isDelaySyncActive());
    agent.updateDelaySync();
    EXPECT_TRUE(agent.isDelaySyncActive());
    agent.resetDelaySync();
    EXPECT_FALSE(agent.isDelaySyncActive());
}

}  // namespace
