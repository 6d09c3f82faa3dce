#pragma once
#include <deque>

#include "ui/input/UITouchEvent.h"

// Keeps what the player's fingers do until the next update, and then tells the views in that order.
class UITouchProcessor {
public:
    void enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos);
    void update();
    void clearQueue();  // takes every touch away from its view

    // In the lobby a press changes pages, and the second half of a double-click would press what has come up
    // there. So whoever presses again where something else lies since a moment is taken to mean what was
    // there before, and nobody hears it.
    bool forgivesDoubleClicks = false;
    bool isTooSoon(glm::dvec2 pos);
    void forgetLastPress() { _lastPress.reset(); }  // what follows is meant

private:
    struct Record {
        int32_t id;
        UITouchPhase phase;
        glm::dvec2 pos;
    };
    struct Press {
        glm::dvec2 pos;
        Weak<UIView> target, now;  // the control that it has hit, and what lies there now
        int64_t at, changedAt;
    };
    void watchLastPress();
    bool isAtLastPress(glm::dvec2 pos) const;
    void pass();
    Ref<UITouch> getCurrentTouch(int32_t id) const;
    bool isProcessed(int32_t id) const;
    void process(const Record& record);
    static void aim(UITouch& touch);
    static void tell(const UITouch& touch, const Touches& touches);

    std::deque<Record> _queue;  // the oldest first
    Touches _currentTouches;
    std::vector<int32_t> _processedTouchIDs;  // of the pass under way
    std::optional<Press> _lastPress;
};
