#pragma once
#include <cstdint>
#include <string>

// The battle's two timelines: on one, the local tank is simulated ahead of the server; on the other, all
// other tanks are replayed.
struct NetworkFrameSync {
    static constexpr double FRAME_SYNC_INTERVAL_SECS = 1;
    static constexpr int32_t REMOTE_DELAY_SYNC_FRAMES = 15;
    // Limits the server's values, so that sums of frames can't overflow.
    static constexpr int32_t MAX_FRAME = 1 << 29;

    int32_t gameTotalFrames = 0;
    int32_t localGameFrame = 0, remoteGameFrame = 0;  // the next frame to simulate on each timeline
    int32_t expectedCmdFame = 0;                      // the first frame without received commands
    // Whether the local and the remote timeline advance in the current step.
    bool needUpdateLocal = true, needUpdateRemote = true;
    bool isOver = false;

    static int32_t fromWire(uint32_t frame);
    void start(uint32_t local, uint32_t remote);
    void updateTick();
    bool remoteNotFasterThanLocal() const;
    // How many frames the remote timeline is behind the local one; throws if it is ahead.
    int32_t lag() const;
    int32_t gameLeftFrames() const { return gameTotalFrames - localGameFrame; }
    double gameElapsedSecs() const { return localGameFrame / 15.0; }
    double gameLeftTime() const { return isOver ? 0 : gameLeftFrames() / 15.0; }
    std::string toString() const;
};
