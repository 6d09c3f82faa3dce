#pragma once
#include "ui/input/UITouch.h"

using Touches = std::vector<Ref<UITouch>>;

// A touch has changed. It carries all that are down; a view asks for its own:
//
//     void MailUI::onTouch(UITouchEvent& event) {
//         if (const auto touch = event.getTouch(this, UITouchPhase::ENDED)) ...
class UITouchEvent : public UIEvent {
public:
    static constexpr std::string_view TOUCH = "touch";

    UITouchEvent(std::string_view type, const Touches& touches, bool bubbles = true)
        : UIEvent(type, bubbles), _touches(touches) {}

    const Touches& touches() const { return _touches; }
    // Of the view and all it holds. A press that does not count is told to the lists round its control alone,
    // since it may be a swipe.
    Touches getTouches(const UIView* view, std::optional<UITouchPhase> phase = {}) const;
    Ref<UITouch> getTouch(const UIView* view, std::optional<UITouchPhase> phase = {}) const;

private:
    const Touches& _touches;
};
