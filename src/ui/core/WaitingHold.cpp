#include "ui/core/WaitingHold.h"

#include "ui/core/UIViewManager.h"
#include "ui/core/WaitingUI.h"

// A destructor must not call any callbacks, so the indicator notices in its next frame.
WaitingHold::~WaitingHold() {
    if (_sign) _sign->releaseNeedPrepareCnt();
}

void WaitingHold::hold() {
    if (_sign) return;
    UIViewManager& manager = views();
    manager.createWaiting();
    _sign = manager._waitingView;
}

void WaitingHold::release() {
    if (std::exchange(_sign, nullptr)) views().setWaitingPrepared();
}
