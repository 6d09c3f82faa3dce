/*
 * Measures the connection's delay by pairing each answered ping with the oldest unanswered send
 * time. From these samples it keeps smoothed averages and a timeout, and derives a quality level
 * and the numbers of frames by which playback may deviate. `init` starts a new measurement for a
 * server, and `sendStatistic` logs the result if the server's settings ask for it.
 */
#include "net/QXNetworkMonitor.h"

#include <algorithm>
#include <cmath>

#include "net/ServerLog.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"

namespace {

constexpr int32_t FrameMs = 66;

int32_t serverBatch() { return static_cast<int32_t>(Configuration::serverSetting.SERVER_USER_CMD_BATCH_CNT); }

// Exponential smoothing in whole milliseconds, truncated at every step.
int32_t smooth(int32_t value, double gain, int32_t sample) {
    // Truncation swallows small rises: with gain 0.125, a value of 100 stays 100 after a sample of
    // 107 (100.875), but a sample of 108 gives 101.
    return static_cast<int32_t>((1 - gain) * value + gain * sample);
}

}  // namespace

QXNetworkMonitor* QXNetworkMonitor::instance() {
    if (!Single::instance()) create(rt().clock);
    return Single::instance();
}

void QXNetworkMonitor::init(std::string address, int32_t port) {
    clear();
    _address = std::move(address);
    _port = port;
}

void QXNetworkMonitor::clear() {
    // Also forgets pings still under way, so that their answers aren't matched with new ones.
    _samples = {};
    correctTimes = remoteQuickPlay = 0;
    _address.clear();
    _port = 0;
}

void QXNetworkMonitor::sendPing() { _samples.sendTicks.push_back(_clock.ms()); }

void QXNetworkMonitor::recvPing(int32_t lag) {
    auto& [curPing, avgPing, maxPing, minPing, lagFrames, RTTS, RTTD, RTO, sendTicks] = _samples;
    // An answer without a recorded send time, for instance after `clear`, is ignored.
    if (sendTicks.empty()) return;
    const int64_t took = _clock.ms() - sendTicks.front();
    sendTicks.pop_front();
    curPing = static_cast<int32_t>(std::clamp<int64_t>(took, 0, MAX_RTO));
    maxPing = std::max(maxPing, curPing);
    minPing = std::min(minPing, curPing);
    avgPing = avgPing <= 0 ? curPing : smooth(avgPing, 0.125, curPing);
    lagFrames = lag;
    // Zero means that there is no average yet, so the first sample is taken as it is.
    RTTS = RTTS <= 0 ? curPing : smooth(RTTS, 0.125, curPing);
    // Uses the RTTS just updated, so the order matters. A first ping of 80 gives RTTS 80, RTTD 40
    // and, below the limit, RTO 240. A second of 120 gives 85, 38 and 237.
    RTTD = RTTD <= 0 ? curPing / 2 : smooth(RTTD, 0.25, std::abs(RTTS - curPing));
    RTO = static_cast<int32_t>(std::min<int64_t>(RTTS + int64_t{4} * RTTD, MAX_RTO));
}

int32_t QXNetworkMonitor::halfPingFrame() const {
    return std::min<int32_t>(MAX_PING_FRAME / 2, QXUtility::getCeilingDivideValue(ping() * 0.5, FrameMs));
}

int32_t QXNetworkMonitor::networkLevel() const {
    // Each full LEVEL_PING_UNIT of average ping costs one level, down to MIN_LEVEL.
    return std::max(MIN_LEVEL, MAX_LEVEL - _samples.avgPing / LEVEL_PING_UNIT);
}

int32_t QXNetworkMonitor::localSlowFaultTolerantFrame() const {
    // Tolerates at least three frames more than the server's batch, even if the ping is low.
    return std::max(halfPingFrame(), 3 + serverBatch());
}

int32_t QXNetworkMonitor::remoteQuickFaultTolerantFrame() const { return halfPingFrame() + serverBatch(); }

std::string QXNetworkMonitor::toString() const {
    std::string line = "Address:" + _address;
    const auto add = [&](const char* name, int64_t value) {
        line.append(", ").append(name).append(":").append(std::to_string(value));
    };
    // After any sample the maximum is at least the minimum. If it isn't, neither has been
    // measured, and both are shown as 0.
    const bool sampled = _samples.maxPing >= _samples.minPing;
    add("Port", _port);
    add("curPing", _samples.curPing);
    add("avgPing", _samples.avgPing);
    add("lag", int64_t{_samples.lagFrames} * FrameMs);
    add("maxPing", sampled ? _samples.maxPing : 0);
    add("minPing", sampled ? _samples.minPing : 0);
    add("RTTS", _samples.RTTS);
    add("RTTD", _samples.RTTD);
    add("RTO", _samples.RTO);
    add("correctTimes", correctTimes);
    add("remoteQuickPlay", remoteQuickPlay);
    return line;
}

void QXNetworkMonitor::sendStatistic(bool normalQuit) const {
    if (!Configuration::serverSetting.send_stat) return;
    ServerLog::pushLog("BATTLE_STAT", "QXNetworkMonitor", toString(),
                       normalQuit ? "normalQuit" : "unnormalQuit");
}
