#pragma once
#include <unordered_map>

#include "ui/input/UITouch.h"

// Ignores presses in the lobby on controls that the player has not had time to see:
//
// - If a press has opened a control at another place, that control accepts presses at once.
// - A page that the player has opened accepts a tap at the same place after a quarter of a second.
// - Anything else that appears accepts them after half a second; prices, and answers to questions, after one.
// - A price ignores a tap at the place of the last one for half a second, or for a second after a payment. So
//   a double-click pays once.
//
// It checks all visible controls in each frame, so pages need no guards of their own.
class PressGuard {
public:
    // Switches the guard on or off. In battles it is off, so that no press is ignored.
    void setOpen(bool open) { _open = open, _controls.clear(); }
    // Call before a frame's touches are processed.
    void update(double dt);

    void playerActed();  // call for any input; what appears soon afterwards counts as caused by the player
    // Call in every frame while something that the player has set in motion goes on, such as a gliding list.
    void actionContinues() { _acted = isCausedByPlayer() ? _now : Never; }
    // Call when something appears that was not caused by the player.
    void appearedByItself() { _acted = Never; }
    // Call when another screen is shown. All its controls count as new, even a back arrow at the same place
    // as before.
    void screenChanged() { _controls.clear(), _page = newState({}); }
    // Call when a view that covered a visible page has closed. The page then accepts presses at once, even at
    // the place of the last one.
    void uncovered() { _acted = _now, _tap = Nowhere; }
    // Call when a page replaces another one, not for a dialog or a reward.
    void pageOpened() { _pageOpened = isCausedByPlayer() ? _now : Never; }

    bool counts(const UITouch& touch) const;  // call when a touch begins: false if the press must be ignored
    void began(UITouch& touch);
    // Call when a touch ends: ignores it if the price has changed since it began.
    void ended(UITouch& touch) const;

private:
    static constexpr double Never = -1000;  // a time long ago, in seconds
    static constexpr glm::dvec2 Nowhere{-1000};
    struct ControlState {
        double since = Never;         // when the control appeared or changed, in seconds
        bool causedByPlayer = false;  // the player caused it to appear
        Box place;
        double price = 0;
        // A hash of the control's text; without words that contain digits, since clocks change them.
        uint64_t words = 0;
        uint64_t frame = 0;  // the last frame in which the control was visible
    };
    bool isCausedByPlayer() const;
    ControlState newState(const Box& place) const;
    // Returns null if the control has appeared in this frame.
    const ControlState* stateOf(const UITouch& touch) const;
    void look(const UIView& view, uint32_t layer);
    void watch(const UIView& control, const UIView& face);

    bool _open = false;
    double _now = 0, _acted = Never, _tapped = Never, _paid = Never, _pageOpened = Never;
    uint64_t _frame = 0;
    glm::dvec2 _tap = Nowhere;                             // the last tap
    ControlState _page;                                    // the state of everything that is not a control
    std::unordered_map<uint32_t, ControlState> _controls;  // the keys are view ids
};
