#pragma once
#include <unordered_map>

#include "ui/input/UITouch.h"

// Ignores presses in the lobby on controls that the player has not had time to see:
//
// - What the player has opened by pressing elsewhere accepts presses at once.
// - A page that the player has opened accepts a tap at the same place after a quarter of a second.
// - Anything else that appears accepts them after half a second; prices, and answers to questions, after one.
// - A price ignores taps at the same place more than twice a second, so that a double-click pays once.
//
// It checks all visible controls in each frame, so pages need no guards of their own.
class PressGuard {
public:
    // Pass false for battles, where every press counts.
    void setOpen(bool open) { _open = open, _controls.clear(); }
    // Call before a frame's touches are processed.
    void update(double dt);

    void playerActed();  // call for any input: what appears now was caused by the player
    void appearedByItself() { _acted = Never; }  // what appears now was not caused by the player
    // Every control counts as new, even the back arrow.
    void screenChanged() { _controls.clear(), _page = newState({}); }
    // Call when a visible page is uncovered: it accepts presses at once, even at the place of the last one.
    void uncovered() { _acted = _now, _tap = Nowhere; }
    // Call when a page replaces another one, not for a dialog or a reward.
    void pageOpened() { _pageOpened = isCausedByPlayer() ? _now : Never; }

    bool counts(const UITouch& touch) const;  // for a touch that begins
    void began(UITouch& touch);
    void ended(UITouch& touch) const;  // the press doesn't pay a price that has changed meanwhile

private:
    static constexpr double Never = -1000;  // seconds
    static constexpr glm::dvec2 Nowhere{-1000};
    struct ControlState {
        double since = Never;         // seconds; unchanged since then
        bool causedByPlayer = false;  // the player caused it to appear
        Box place;
        double price = 0;
        uint64_t words = 0;  // a hash of its text, without words that contain digits, since clocks run
        uint64_t frame = 0;  // the last one in which it was visible
    };
    bool isCausedByPlayer() const;
    ControlState newState(const Box& place) const;
    const ControlState* stateOf(const UITouch& touch) const;  // null if it has appeared in this frame
    void look(const UIView& view, uint32_t layer);
    void watch(const UIView& control, const UIView& face);

    bool _open = false;
    double _now = 0, _acted = Never, _tapped = Never, _paid = Never, _pageOpened = Never;
    uint64_t _frame = 0;
    glm::dvec2 _tap = Nowhere;                             // the last tap
    ControlState _page;                                    // everything that is not a control
    std::unordered_map<uint32_t, ControlState> _controls;  // by view id
};
