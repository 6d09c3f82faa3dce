#pragma once
#include "ui/core/UIViewContainer2D.h"

// The indicator that is shown while the game waits for requests or files. When nothing is left to wait for,
// it destroys itself and calls the callbacks.
class WaitingUI : public UIViewContainer2D {
public:
    WaitingUI();

    void pushCallback(bool resourcesOnly, Callback<> callback);
    void addNeedPreparedCnt() { ++_needPreparedCnt; }
    void releaseNeedPrepareCnt() { _needPreparedCnt -= _needPreparedCnt > 0; }
    bool isPrepared() const { return _needPreparedCnt == 0; }
    void updatePrepared();

    void update(double dt) override;
    void dismiss() override;

private:
    struct CallbackItem {
        bool resourcesOnly;  // if true, doesn't wait for unanswered requests
        Callback<> callback;
    };
    int _needPreparedCnt = 0;
    std::vector<CallbackItem> _callbackList;
};
