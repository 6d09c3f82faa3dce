#pragma once
#include <array>

#include "shell/Single.h"
#include "ui/input/UITouchProcessor.h"

class Stage;
struct KeyEvent;
struct PointerEvent;
struct TextEvent;
struct WheelEvent;

// Passes the player's input to the views and the battle. Touches are queued until the next update; the wheel
// and a phone's keys are sent to the views at once; other keys are polled.
class InputController : public OnDemand<InputController>, public Tracked {
public:
    InputController();

    static bool multitouchEnabled();  // if true, each finger is reported separately
    static void setMultitouchEnabled(bool enabled);

    void setStage(Stage* stage);
    void update(double dt);
    void clear() { _touchProcessor.clearQueue(); }  // cancels all touches
    UITouchProcessor& touches() { return _touchProcessor; }

    // These return the state of a key at the last update. `code` is a KeyEvent::code.
    bool isKeyDown(uint32_t code) const { return state(code) > 0; }
    // True only in the first update after the press.
    bool isKeyPressed(uint32_t code) const { return state(code) == 1; }
    bool isKeyReleased(uint32_t code) const { return state(code) < 0; }
    // Also true if the key was pressed and released between two updates.
    bool isKeyHaveDown(uint32_t code) const { return state(code) == -1 || state(code) > 0; }

private:
    // 0: the key is up. Positive: it is down; 1 at the first update, 2 at the second, and so on. Negative: it
    // was released since the last update; -1 if it was also pressed since then.
    using KeyStates = std::array<int32_t, 256>;
    int32_t state(uint32_t code) const { return code < _keyStates.size() ? _keyStates[code] : 0; }

    void onPointer(const PointerEvent& event);
    void onKey(KeyEvent& event);
    void onText(const TextEvent&) { _touchProcessor.guard().playerActed(); }
    void onWheel(const WheelEvent& event);
    void onDeactivate();

    Weak<Stage> _stage;
    UITouchProcessor _touchProcessor;
    bool _mouseDown = false;
    KeyStates _keyRuntimeStates{}, _keyStates{};  // the current states, and those at the last update
};
