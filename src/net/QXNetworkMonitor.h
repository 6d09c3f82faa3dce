#pragma once
#include <deque>
#include <limits>
#include <string>

#include "runtime/base/EventLoop.h"
#include "shell/Single.h"

// Measures the round-trip time to the battle server. The pings are the XMO_BC_FrameSync messages, which the
// server answers.
class QXNetworkMonitor : public Single<QXNetworkMonitor> {
public:
    static constexpr int32_t MAX_LEVEL = 6, MIN_LEVEL = 1, LEVEL_PING_UNIT = 300;
    static constexpr int32_t MAX_PING_FRAME = 60;
    static constexpr int32_t MAX_RTO = std::numeric_limits<int32_t>::max();

    explicit QXNetworkMonitor(const Clock& clock) : _clock(clock) {}
    static QXNetworkMonitor* instance();  // created on first use

    void init(std::string address, int32_t port);  // called at the start of a battle
    void clear();
    void sendPing();                 // notes the time; called just before a frame sync is sent
    void recvPing(int32_t lag = 0);  // called when the oldest ping has been answered

    int32_t ping() const { return _samples.RTTS; }  // ms, smoothed
    int32_t halfPingFrame() const;
    int32_t networkLevel() const;  // 6 the best, 1 the worst
    // A tank's simulation is corrected if it is off by more frames than this. localQuick applies if the
    // player's own tank is behind, localSlow if it is ahead, and remoteQuick if the other tanks are behind.
    int32_t localQuickFaultTolerantFrame() const { return 0; }
    int32_t localSlowFaultTolerantFrame() const;
    int32_t remoteQuickFaultTolerantFrame() const;

    int32_t minPing() const { return _samples.minPing; }
    int32_t maxPing() const { return _samples.maxPing; }
    int32_t correctTimes = 0;     // corrections of the tank's position by the server in this battle
    int32_t remoteQuickPlay = 0;  // always 0, but part of the statistics

    std::string toString() const;
    void sendStatistic(bool normalQuit) const;

private:
    const Clock& _clock;
    struct Samples {
        int32_t curPing = 0, avgPing = 0;
        int32_t maxPing = std::numeric_limits<int32_t>::min(), minPing = std::numeric_limits<int32_t>::max();
        int32_t lagFrames = 0;
        int32_t RTTS = 0, RTTD = 0, RTO = 0;  // ms, estimated as in TCP
        std::deque<int64_t> sendTicks;        // ms, when the unanswered pings were sent
    } _samples;
    std::string _address;
    int32_t _port = 0;
};
