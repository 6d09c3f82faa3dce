#pragma once
#include <deque>

#include "ui/input/PressGuard.h"
#include "ui/input/UITouchEvent.h"

// Queues touches until the next update, and then sends them to the views in the order in which they came.
class UITouchProcessor {
public:
    void enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos);
    void update(double dt);
    void clearQueue();  // cancels all touches

    PressGuard& guard() { return _guard; }

private:
    struct Record {
        int32_t id;
        UITouchPhase phase;
        glm::dvec2 pos;
    };
    void pass();
    Ref<UITouch> getCurrentTouch(int32_t id) const;
    bool isProcessed(int32_t id) const;
    void process(const Record& record);
    static void aim(UITouch& touch);
    static void tell(const UITouch& touch, const Touches& touches);

    std::deque<Record> _queue;  // oldest first
    Touches _currentTouches;
    std::vector<int32_t> _processedTouchIDs;  // ids of the touches that the current pass has processed
    PressGuard _guard;
};
