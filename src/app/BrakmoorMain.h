#pragma once
#include "runtime/base/EventLoop.h"
#include "runtime/display/Stage.h"

// The entry: once the player has agreed, everybody is made and introduced to everybody, in an order that
// matters.
class BrakmoorMain : public Tracked {
public:
    explicit BrakmoorMain(Task openWindow);  // after which there is a stage

    void postUserAgreement();

private:
    void waitForNotch();
    void init();

    const Task _openWindow;
};
