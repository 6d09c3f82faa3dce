#pragma once
#include <deque>

#include "ui/input/UITouchEvent.h"

// Keeps what the player's fingers do until the next update, and then tells the views in that order.
class UITouchProcessor {
public:
    void enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos);
    void update(double dt);
    void clearQueue();  // takes every touch away from its view

    // In the lobby a press changes what is on the screen. So for a moment whoever presses there again means
    // what he has pressed before, and nobody else hears it, unless it turns out to be a swipe.
    bool forgivesDoubleClicks = false;
    bool isSecondHalf(glm::dvec2 pos) const;  // of a double-click whose first half was for another
    void screenChanged();                     // no control is the one it was before, not even the back arrow
    void rowsMoved(const Box& area);          // by themselves
    void forgetLastPress() { _lastPress.reset(); }  // what follows is meant

private:
    struct Record {
        int32_t id;
        UITouchPhase phase;
        glm::dvec2 pos;
    };
    struct Press {
        Box area;
        Weak<UIView> target;
        double left = 0.3;    // seconds: until then a press there is the second half of a double-click
        bool missed = false;  // it has hit no control, so the next may be better aimed
    };
    bool isAtLastPress(glm::dvec2 pos) const { return _lastPress && _lastPress->area.contains(pos); }
    void pass();
    Ref<UITouch> getCurrentTouch(int32_t id) const;
    bool isProcessed(int32_t id) const;
    void process(Record record);
    static void aim(UITouch& touch);
    static void tell(const UITouch& touch, const Touches& touches);

    std::deque<Record> _queue;  // the oldest first
    Touches _currentTouches;
    std::vector<int32_t> _processedTouchIDs;  // of the pass under way
    std::optional<Press> _lastPress;
    std::optional<Record> _heldBack;  // the beginning of a second half, in case it is a swipe
};
