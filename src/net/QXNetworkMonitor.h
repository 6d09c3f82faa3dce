#pragma once
#include <deque>
#include <limits>
#include <string>

#include "runtime/base/EventLoop.h"
#include "shell/Single.h"

// Measures the round-trip time to the battle server by the frame syncs.
class QXNetworkMonitor : public Single<QXNetworkMonitor> {
public:
    static constexpr int32_t MAX_LEVEL = 6, MIN_LEVEL = 1, LEVEL_PING_UNIT = 300;
    static constexpr int32_t MAX_PING_FRAME = 60;
    static constexpr int32_t MAX_RTO = std::numeric_limits<int32_t>::max();

    explicit QXNetworkMonitor(const Clock& clock) : _clock(clock) {}
    static QXNetworkMonitor* instance();  // made on first use

    void init(std::string address, int32_t port);  // for a new battle
    void clear();
    void sendPing();                 // called just before a frame sync is sent
    void recvPing(int32_t lag = 0);  // answers the oldest unanswered ping

    int32_t ping() const { return _samples.RTTS; }  // ms, smoothed
    int32_t halfPingFrame() const;
    int32_t networkLevel() const;  // 6 the best, 1 the worst
    // How many frames the local and the remote timeline may be off before they are corrected.
    int32_t localQuickFaultTolerantFrame() const { return 0; }
    int32_t localSlowFaultTolerantFrame() const;
    int32_t remoteQuickFaultTolerantFrame() const;

    int32_t minPing() const { return _samples.minPing; }
    int32_t maxPing() const { return _samples.maxPing; }
    int32_t correctTimes = 0;     // move corrections in this battle
    int32_t remoteQuickPlay = 0;  // catch-ups of the replay, for the statistics

    std::string toString() const;
    void sendStatistic(bool normalQuit) const;

private:
    const Clock& _clock;
    struct Samples {
        int32_t curPing = 0, avgPing = 0;
        int32_t maxPing = std::numeric_limits<int32_t>::min(), minPing = std::numeric_limits<int32_t>::max();
        int32_t lagFrames = 0;
        int32_t RTTS = 0, RTTD = 0, RTO = 0;  // estimated as in TCP
        std::deque<int64_t> sendTicks;        // of unanswered pings
    } _samples;
    std::string _address;
    int32_t _port = 0;
};
