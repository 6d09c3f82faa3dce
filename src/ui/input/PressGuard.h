#pragma once
#include <optional>
#include <unordered_map>

#include "runtime/base/Ref.h"
#include "ui/input/UITouch.h"

// What the player has had time to see: in the lobby a press counts only for that. All controls in sight are
// looked at in each frame, so no page guards its own.
//
// - A control counts at once when he has called it up himself, by a press elsewhere, a key or the wheel.
// - What comes by itself counts a second later; what costs nothing sooner, unless it answers a question.
// - What comes up under the finger that has just pressed there counts a little later, and later still if
//   only now the tap would cost something.
// - A price in diamonds counts once he has had a second without taps to read it: he may tap about on a page
//   that loads. What comes up under a finger that taps on takes a longer pause.
class PressGuard {
public:
    void setOpen(bool open);  // in a battle every press counts
    void update(double dt);   // before the fingers of a frame are heard

    void acted();   // the player, with whatever he has; below the waiting sign he calls nothing up
    void glides();  // what he has thrown or sent on its way
    void pointsAt(UIView* control) { _pointedAt = control; }  // all that the tutorial lets him press, or null
    void unasked() { _sinceAct = Never; }                     // what opens now does so by itself

    bool counts(const UITouch& touch) const;  // one that begins
    void tapped(const UITouch& touch);        // wherever, and whether it counts or not
    void pressed(UITouch& touch);             // has begun
    // The price under a finger, since it lies there: he does not pay it.
    bool hasRisen(const UITouch& touch) const;
    void closed(const UITouch& touch);  // it has closed what it was on or beside
    void moved(const UITouch& touch);   // away from the last press: that was a swipe
    void screenChanged();               // no control is the one it was, not even the back arrow

private:
    static constexpr double Never = 1000;
    struct Control {
        Box place;
        uint64_t words = 0;  // without the numbers among them and their units, since clocks run
        Price price;
        double seconds = 0;  // that it has stood there as it is now
        double here = 0;     // seconds at this place, even if he has brought it there
        uint64_t frame = 0;  // in which it was last in sight
        double needed = 0;   // seconds until it counts, none if he has called it up
        bool paid = false;   // his last press there has cost something: it begins anew
        bool read = false;   // he has had a calm second for it
    };
    struct Press {
        Box area;  // where a second one means the same
        Weak<UIView> target, screen;
        uint64_t words = 0;
        Price price;
        double ago = 0;              // seconds since then
        bool screenChanged = false;  // since then
    };
    struct Taps {  // one after the other at one place, or on one control
        Box area;
        Weak<UIView> target;
        double since = 0;   // seconds since the first one
        double before = 0;  // and since the last one elsewhere
        double ago = 0;     // and since the last one
    };
    bool tapsOn(const UITouch& touch) const;
    double calm() const { return _taps ? _taps->ago : Never; }  // seconds without a tap
    bool isRead(const Control& control, const UITouch& touch) const;
    bool isAsked() const { return _sinceAct < 0.5; }
    void look(const UIView& view, uint32_t layer, double dt);
    void watch(const UIView& control, const UIView& face, double dt);

    bool _open = false;
    uint64_t _frame = 1;
    double _sinceAct = Never;     // seconds
    double _sinceOwnAct = Never;  // not counting what has glided on from it
    double _sinceReward = Never;
    double _sinceAnswer = Never;                      // to what he has waited for under the sign
    std::unordered_map<uint32_t, Control> _controls;  // by the ids of their views
    std::optional<Press> _last;                       // that has counted
    std::optional<Taps> _taps;                        // the latest, whether they have counted or not
    Press _bought;                                    // the last one that cost something
    Weak<UIView> _pointedAt;
};
