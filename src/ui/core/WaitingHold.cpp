#include "ui/core/WaitingHold.h"

#include "ui/core/UIViewManager.h"
#include "ui/core/WaitingUI.h"

// Only tells the waiting indicator that this object no longer needs it. The indicator closes in a later
// frame, because a destructor must not call the indicator's callbacks.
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
