#pragma once
#include <unordered_map>

#include "ui/input/UITouch.h"

// In the lobby a press counts only for what the player has had time to see:
//
// - What he has called up by a press elsewhere counts at once.
// - Whatever else comes up counts after half a second; a price, and the answer to a question, after one.
// - A price does not hear who taps at its place more than twice a second, so a double-click pays once.
//
// All controls in sight are looked at in each frame: no page guards its own.
class PressGuard {
public:
    void setOpen(bool open) { _open = open, _controls.clear(); }  // in a battle every press counts
    void update(double dt);                                       // before the fingers of a frame are heard

    void acted();                       // the player: what comes up now is his doing
    void unasked() { _acted = Never; }  // what opens now does so by itself
    void screenChanged() { _controls.clear(), _page = fresh({}); }  // not even the back arrow is what it was
    // What lay over a page in sight has gone: the page counts at once, even where he has just pressed.
    void uncovered() { _acted = _now, _tap = Nowhere; }

    bool counts(const UITouch& touch) const;  // one that begins
    void began(UITouch& touch);
    void ended(UITouch& touch) const;  // he does not pay what has changed under his finger

private:
    static constexpr double Never = -1000;  // seconds
    static constexpr glm::dvec2 Nowhere{-1000};
    struct Sight {
        double since = Never;  // it has stood there as it is
        bool asked = false;    // he has called it up
        Box place;
        double price = 0;
        uint64_t words = 0;  // without the numbers among them and their units, since clocks run
        uint64_t frame = 0;  // in which it was last in sight
    };
    bool isAsked() const;
    Sight fresh(const Box& place) const;
    const Sight* seen(const UITouch& touch) const;  // null: it has come up in this very frame
    void look(const UIView& view, uint32_t layer);
    void watch(const UIView& control, const UIView& face);

    bool _open = false;
    double _now = 0, _acted = Never, _tapped = Never, _paid = Never;
    uint64_t _frame = 0;
    glm::dvec2 _tap = Nowhere;                      // where he has last tapped
    Sight _page;                                    // all that is no control
    std::unordered_map<uint32_t, Sight> _controls;  // by the ids of their views
};
