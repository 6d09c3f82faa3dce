#pragma once
#include "ui/input/UITouch.h"

using Touches = std::vector<Ref<UITouch>>;

// Sent when a touch changes. It contains all current touches; a view selects its own:
//
//     void MailUI::onTouch(UITouchEvent& event) {
//         if (const auto touch = event.getTouch(this, UITouchPhase::ENDED)) ...
class UITouchEvent : public UIEvent {
public:
    static constexpr std::string_view TOUCH = "touch";

    UITouchEvent(std::string_view type, const Touches& touches, bool bubbles = true)
        : UIEvent(type, bubbles), _touches(touches) {}

    const Touches& touches() const { return _touches; }
    // Returns the touches of a view and its children. A press that doesn't count is hidden from its control,
    // but not from the lists around it, since it may be a swipe.
    Touches getTouches(const UIView* view, std::optional<UITouchPhase> phase = {}) const;
    Ref<UITouch> getTouch(const UIView* view, std::optional<UITouchPhase> phase = {}) const;

private:
    const Touches& _touches;
};
