/*
 * Filters an event's touches down to those whose target lies within a view; a null view gets none.
 */
#include "ui/input/UITouchEvent.h"

Touches UITouchEvent::getTouches(const UIView* view, std::optional<UITouchPhase> phase) const {
    Touches own;
    for (const auto& touch : _touches) {
        const bool inside = view && view->contains(touch->target.get());
        if (!touch->counts && view && view->face() && touch->target == view) continue;
        // Without a given phase, the touch is compared with its own, so it matches.
        if (inside && touch->phase == phase.value_or(touch->phase)) own.push_back(touch);
    }
    return own;
}

Ref<UITouch> UITouchEvent::getTouch(const UIView* view, std::optional<UITouchPhase> phase) const {
    const Touches own = getTouches(view, phase);
    return own.empty() ? nullptr : own.front();
}
