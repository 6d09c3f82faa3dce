#pragma once
#include <cstdint>
#include <string>

// The battle's two timelines: the local tank runs ahead on the one, all others are replayed on the other.
struct NetworkFrameSync {
    static constexpr double FRAME_SYNC_INTERVAL_SECS = 1;
    static constexpr int32_t REMOTE_DELAY_SYNC_FRAMES = 15;
    static constexpr int32_t MAX_FRAME = 1 << 29;  // whatever a server says, sums of frames stay in range

    int32_t gameTotalFrames = 0;
    int32_t localGameFrame = 0, remoteGameFrame = 0;       // the next one that each simulates
    int32_t expectedCmdFame = 0;                           // the first for which no commands have come
    bool needUpdateLocal = true, needUpdateRemote = true;  // it advances in the current step
    bool isOver = false;

    static int32_t fromWire(uint32_t frame);
    void start(uint32_t local, uint32_t remote);
    void updateTick();
    bool remoteNotFasterThanLocal() const;
    int32_t lag() const;  // throws when the remote side is ahead
    int32_t gameLeftFrames() const { return gameTotalFrames - localGameFrame; }
    double gameElapsedSecs() const { return localGameFrame / 15.0; }
    double gameLeftTime() const { return isOver ? 0 : gameLeftFrames() / 15.0; }
    std::string toString() const;
};
