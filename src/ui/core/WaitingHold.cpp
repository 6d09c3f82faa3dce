#include "ui/core/WaitingHold.h"

#include "ui/core/UIViewManager.h"
#include "ui/core/WaitingUI.h"

// A destructor must not call any callbacks, so the indicator notices in its next frame.
WaitingHold::~WaitingHold() {
    if (_indicator) _indicator->releaseNeedPrepareCnt();
}

void WaitingHold::hold() {
    if (_indicator) return;
    UIViewManager& manager = views();
    manager.createWaiting();
    _indicator = manager._waitingView;
}

void WaitingHold::release() {
    if (std::exchange(_indicator, nullptr)) views().setWaitingPrepared();
}
