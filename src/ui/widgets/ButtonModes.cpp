/*
 * Turns touches into button modes, and modes into visible pictures. onTouch() changes the mode and
 * calls the hooks for a press. updateMode() compares the mode with the one it showed last and then
 * switches the children, so several changes between two calls cost one pass.
 */
#include "ui/widgets/ButtonModes.h"

#include "ui/input/UITouchEvent.h"

void ButtonModes::updateMode(bool force) {
    if (_mode == _lastMode && !force) return;
    _lastMode = _mode;
    const UIViews children = _button.children();
    const bool hasDisabledPicture = std::ranges::any_of(
        children, [this](const auto& child) { return isPicture(*child) && child->info == "disabled"; });
    for (const auto& child : children) {
        if (!isPicture(*child)) {
            child->setDisable(isDisabled());  // texts turn grey
            continue;
        }
        if (!child->effective()) continue;
        if (showsNormal && child->info == "normal") child->setVisible(true);
        // A disabled button that has no picture for this mode keeps its default picture instead of
        // losing it.
        if (child->info == "default") child->setVisible(isDefault() || (isDisabled() && !hasDisabledPicture));
        if (child->info == "pressed") child->setVisible(isPressed());
        if (child->info == "disabled") child->setVisible(isDisabled());
        if (child->info == "focused") child->setVisible(isFocused());
    }
    modeChanged();
}

void ButtonModes::onTouch(UITouchEvent& event) {
    if (isDisabled()) return;
    const auto touch = event.getTouch(&_button);
    if (!touch || !_button.visible()) return setDefault();
    if (touch->phase == UITouchPhase::BEGAN && !isPressed()) {
        setPressed();
        touchBegan();
    } else if (!isPressed()) {
        // A press that was cancelled by moving away stays cancelled: its later moves and its
        // release end here, so returning to the button doesn't click it.
        return;
    } else if (touch->phase == UITouchPhase::MOVED) {
        touchMoved(*touch);
    } else if (touch->phase == UITouchPhase::ENDED) {
        // The mode is reset first, so that a mode set by touchEnded(), such as disabled, remains.
        setDefault();
        touchEnded();
    } else if (touch->phase == UITouchPhase::DEACTIVED) {
        setDefault();
    }
}

void ButtonModes::touchMoved(const UITouch& touch) {
    const Box area = heldArea();
    const double mx = _button.getAdaptX(MAX_DRAG_DIST), my = _button.getAdaptY(MAX_DRAG_DIST);
    const auto [x, y] = std::pair(touch.pos().x, touch.pos().y);
    if (x < area.x - mx || y < area.y - my || x > area.x + area.width + mx || y > area.y + area.height + my)
        setDefault();
}
