#pragma once
#include "ui/core/UIViewContainer2D.h"

// The sign that something is awaited: requests, which are counted, and files. It ends itself once nothing is
// left, and then lets go on whoever has waited.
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
        bool resourcesOnly;  // whatever requests are still awaited
        Callback<> callback;
    };
    int _needPreparedCnt = 0;
    std::vector<CallbackItem> _callbackList;
};
