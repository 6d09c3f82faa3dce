#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "runtime/display/Node.h"

struct PointerEvent {
    enum class Kind { Mouse, Touch } kind;
    enum class Phase { Down, Move, Up } phase;
    int id;  // 0 for the mouse; 0, 1, 2 … for the fingers
    double x, y;
};

struct KeyEvent {
    // A Key, or A-Z 65-90, 0-9 48-57, keypad 0-9 96-105, F1-F12 112-123. A letter is the one that a US
    // keyboard has on this key. With Ctrl, it is the one that the player's own keyboard has there.
    uint32_t code;
    bool down;
    bool shift = false, control = false;
    bool preventDefault = false;
};

struct TextEvent {
    std::string text;
    bool composing = false;  // an input method is still composing it; the next event replaces it
};

struct WheelEvent {
    double x, y;
    int delta;  // notches; positive if the wheel is turned away from the player
};

struct OrientationEvent {
    bool landscape;
    bool cancelled = false;
};

namespace Key {
constexpr uint32_t Backspace = 8, Tab = 9, Enter = 13, Shift = 16, Control = 17, Alt = 18, Escape = 27,
                   Space = 32, PageUp = 33, PageDown = 34, End = 35, Home = 36, Left = 37, Up = 38,
                   Right = 39, Down = 40, Delete = 46, Keypad0 = 96, F1 = 112;
constexpr uint32_t Menu = 16777234, Back = 16777238;
}  // namespace Key

// The clipboard. This base class only works within the client; the window replaces it by the system's
// clipboard.
struct Clipboard {
    virtual ~Clipboard() = default;
    virtual std::string read() { return _text; }
    virtual void write(const std::string& text) { _text = text; }

private:
    std::string _text;
};

// The window's drawable area and the 2D display list on it. Positions are pixels from the top left, the same
// for the 3D picture, the display list and the pointer. In each frame, animated clips advance, the listeners
// of onFrame are called in the order of adding, and then the display list is drawn over the 3D picture.
// Input, timers and replies are handled between frames.
class Stage : public Tracked {
public:
    Listeners<> onFrame, onResize, onActivate, onDeactivate;
    Listeners<OrientationEvent&> onOrientation;
    Listeners<const PointerEvent&> onPointer;
    Listeners<KeyEvent&> onKey;
    Listeners<const TextEvent&> onText;  // text from the keyboard or an input method
    Listeners<const WheelEvent&> onWheel;

    const Ref<NodeGroup> root = make<NodeGroup>();
    // The area of the text field in use, in pixels. The system places its keyboard and its suggestions near
    // it.
    std::optional<Box> typing;
    Ref<Clipboard> clipboard = make<Clipboard>();
    // Returns the character of the player's keyboard on the key that has this letter on a US keyboard.
    std::function<char32_t(char letter)> characterOn = [](char letter) { return char32_t(letter); };

    explicit Stage(int width = 1280, int height = 720, double dpi = 96, bool hasCursor = true);

    int width() const { return _width; }
    int height() const { return _height; }
    double dpi() const { return _dpi; }
    bool active() const { return _active; }        // neither minimised nor hidden
    bool hasCursor() const { return _hasCursor; }  // false if there is only touch input
    // If on, each finger has its own events. Otherwise the first finger acts as the mouse, and the others are
    // ignored. Always off if there is a cursor.
    bool touchMode() const { return _touchMode; }
    void setTouchMode(bool on) { _touchMode = on && !_hasCursor; }
    bool holds(const Node& node) const;
    Node* clickTargetAt(double x, double y) const;  // the node that takes a press there, or null

    // The functions below pass on input from the window or from tests.
    void resize(int width, int height);
    void activate(bool active);
    bool turn(bool landscape);  // the device was turned; returns false if the picture must not turn with it
    void pointer(const PointerEvent& event);
    void key(KeyEvent event) { onKey.tell(event); }
    void text(const TextEvent& event) { onText.tell(event); }
    void wheel(const WheelEvent& event) { onWheel.tell(event); }
    void frame();  // does everything in a frame except the drawing

private:
    void click(Node& target);

    int _width, _height;
    double _dpi;
    bool _hasCursor, _touchMode = false, _active = true;
    Weak<Node> _pressed;
    std::vector<Ref<Node>> _steps;
};
