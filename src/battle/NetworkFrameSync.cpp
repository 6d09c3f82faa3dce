/*
 * Moves the local and the remote timeline forward and measures the gap between them.
 * gameTotalFrames must be set before start(), which limits both timelines to it.
 */
#include "battle/NetworkFrameSync.h"

#include <algorithm>

#include "shell/QXUtility.h"

// Compared as unsigned, so a huge value becomes MAX_FRAME rather than a negative frame.
int32_t NetworkFrameSync::fromWire(uint32_t frame) { return std::min<uint32_t>(frame, MAX_FRAME); }

void NetworkFrameSync::start(uint32_t local, uint32_t remote) {
    localGameFrame = std::min(gameTotalFrames, fromWire(local));
    remoteGameFrame = std::min(gameTotalFrames, fromWire(remote));
    expectedCmdFame = fromWire(remote);
}

void NetworkFrameSync::updateTick() {
    localGameFrame += needUpdateLocal;
    remoteGameFrame += needUpdateRemote;
}

bool NetworkFrameSync::remoteNotFasterThanLocal() const {
    // The remote timeline may not pass the local one as it will be after this step, nor enter a
    // frame whose commands haven't arrived.
    return remoteGameFrame < localGameFrame + needUpdateLocal && remoteGameFrame != expectedCmdFame;
}

int32_t NetworkFrameSync::lag() const {
    if (localGameFrame < remoteGameFrame) QXUtility::ReleaseAssert(false, "get lag error! " + toString());
    return localGameFrame - remoteGameFrame;
}

std::string NetworkFrameSync::toString() const {
    return "localGameFrame:" + std::to_string(localGameFrame) +
           ", remoteGameFrame:" + std::to_string(remoteGameFrame) +
           ", gameTotalFrames:" + std::to_string(gameTotalFrames);
}
