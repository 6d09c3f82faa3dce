#pragma once
#include "runtime/base/EventLoop.h"
#include "runtime/display/Stage.h"

// The entry point: after the player has accepted the agreement, it creates and connects all parts of the
// program. The order matters.
class BrakmoorMain : public Tracked {
public:
    explicit BrakmoorMain(Task openWindow);  // `openWindow` must create the stage

    void postUserAgreement();

private:
    void waitForNotch();
    void init();

    const Task _openWindow;
};
