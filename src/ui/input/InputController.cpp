/*
 * Subscribes to a stage's input events and routes them in three ways. Pointer events are turned
 * into touch phases and queued in the touch processor, which handles them in update(). On Android,
 * a key release goes straight to a view, while on other platforms keys only change counters, which
 * update() copies for polling. Wheel events are dispatched at once.
 */
#include "ui/input/InputController.h"

#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/input/UIMouseWheelEvent.h"

InputController::InputController() { setMultitouchEnabled(true); }

bool InputController::multitouchEnabled() { return rt().stage->touchMode(); }
void InputController::setMultitouchEnabled(bool enabled) { rt().stage->setTouchMode(enabled); }

// Moves the subscriptions from the old stage to the new one; null only detaches.
void InputController::setStage(Stage* stage) {
    if (_stage) {
        _stage->onPointer.remove(this, &InputController::onPointer);
        _stage->onKey.remove(this, &InputController::onKey);
        _stage->onText.remove(this, &InputController::onText);
        _stage->onWheel.remove(this, &InputController::onWheel);
        _stage->onDeactivate.remove(this, &InputController::onDeactivate);
    }
    _stage = stage;
    if (!stage) return;
    stage->onPointer.add(this, &InputController::onPointer);
    stage->onKey.add(this, &InputController::onKey);
    stage->onText.add(this, &InputController::onText);
    stage->onWheel.add(this, &InputController::onWheel);
    stage->onDeactivate.add(this, &InputController::onDeactivate);
}

void InputController::update(double dt) {
    // The copy comes before the counters advance, so a new press is seen as 1 for one update, and
    // a release as a negative number for one update.
    _keyStates = _keyRuntimeStates;
    for (int32_t& count : _keyRuntimeStates) {
        // Counting stops just below the maximum, so a key held for very long can't overflow.
        if (count < 0)
            count = 0;
        else if (count > 0 && count < std::numeric_limits<int32_t>::max() - 1)
            ++count;
    }
    _touchProcessor.update(dt);
}

void InputController::onPointer(const PointerEvent& event) {
    using Phase = PointerEvent::Phase;
    const bool mouse = event.kind == PointerEvent::Kind::Mouse;
    // In touch mode mouse events are dropped, and otherwise all but mouse events.
    if (mouse == _stage->touchMode()) return;
    // Moves leave the flag alone, so a mouse move between Down and Up becomes MOVED, and any other
    // becomes HOVER.
    if (mouse && event.phase != Phase::Move) _mouseDown = event.phase == Phase::Down;
    const auto phase = event.phase == Phase::Down ? UITouchPhase::BEGAN
                       : event.phase == Phase::Up ? UITouchPhase::ENDED
                       : mouse && !_mouseDown     ? UITouchPhase::HOVER
                                                  : UITouchPhase::MOVED;
    _touchProcessor.enqueue(event.id, phase, {event.x, event.y});
    if (event.phase != Phase::Move) uiWindow().refreshSoon();
}

void InputController::onKey(KeyEvent& event) {
    _touchProcessor.guard().playerActed();
    // By default, the back key would leave the program.
    if (event.code == Key::Back) event.preventDefault = true;
    if (!Configuration::isAndroidDevice()) {
        if (event.code >= _keyRuntimeStates.size()) return;
        int32_t& count = _keyRuntimeStates[event.code];
        // A repeated Down keeps the count. A key released before any update goes from 1 to -1; one
        // that a single update has seen goes from 2 to -2.
        if (event.down)
            count = std::max(count, 1);
        else if (count > 0)
            count = -count;
        return;
    }
    if (event.down) return;
    const uint32_t code = event.code == Key::Back ? Key::Escape : event.code;
    if (code == Key::Escape && _stage->typing)
        return;  // the text field handles the key: it ends typing, and the screen stays open
    UIView* target = uiWindow().keyBoardTest();
    UIKeyBoardEvent tell({static_cast<int32_t>(code), target});
    if (target) target->dispatchEvent(tell);
    uiWindow().refreshSoon();
}

// Ends all touches and key presses, since no event reports their end while the program is inactive.
void InputController::onDeactivate() {
    // Zero instead of a negative count, so these keys are not reported as released.
    _keyRuntimeStates.fill(0);
    _mouseDown = false;
    clear();
}

void InputController::onWheel(const WheelEvent& event) {
    _touchProcessor.guard().playerActed();
    const glm::dvec2 pos(event.x, event.y);
    UIView* target = uiWindow().wheelTest(pos);
    UIMouseWheelEvent tell({pos, event.delta, target});
    if (target) target->dispatchEvent(tell);
    if (UIView* touched = uiWindow().hitTest(pos))
        touched->dispatchEventWith(UIMouseWheelEvent::SCROLL, true, int32_t{event.delta});
}
