#pragma once
#include "runtime/display/Stage.h"
#include "ui/core/UIView.h"

struct UIKeyBoard {
    int32_t keycode;  // Key::Escape for the device's back key
    Weak<UIView> target;
};

// Sent when a phone's key is released, to the topmost view that listens and then to its parents:
//
//     void MailUI::onKeyBoard(UIKeyBoardEvent& event) {
//         if (event.isBack(this)) ...
class UIKeyBoardEvent : public UIEvent {
public:
    static constexpr std::string_view KEYBOARD = "keyboard";

    explicit UIKeyBoardEvent(UIKeyBoard key) : UIEvent(KEYBOARD, true), _key(std::move(key)) {}
    // Returns null if the event was sent to a view outside `view`.
    const UIKeyBoard* getKeyBoard(const UIView* view) const {
        return view && view->contains(_key.target.get()) ? &_key : nullptr;
    }
    bool isBack(const UIView* view) const { return getKeyBoard(view) && _key.keycode == Key::Escape; }

private:
    const UIKeyBoard _key;
};
