#pragma once
#include <cstdint>

#include "runtime/Callback.h"
#include "runtime/Node.h"

struct PointerEvent {
    enum class Kind { Mouse, Touch } kind;
    enum class Phase { Down, Move, Up } phase;
    int id;  // the mouse is 0, fingers count from 0
    double x, y;
};

struct KeyEvent {
    uint32_t code;  // A-Z 65-90, 0-9 48-57, keypad 96-105, arrows 37-40, Enter 13, Escape 27, Space 32
    bool down;
    bool preventDefault = false;
};

struct WheelEvent {
    double x, y;
    int delta;  // positive away from the player
};

struct OrientationEvent {
    bool landscape;
    bool cancelled = false;
};

namespace Key {
constexpr uint32_t Left = 37, Up = 38, Right = 39, Down = 40, Enter = 13, Escape = 27, Space = 32;
constexpr uint32_t Menu = 16777234, Back = 16777238;
}  // namespace Key

// The window's drawable area and the 2D display list on it. Positions are pixels from the top left, the same
// for the 3D picture, the display list and the pointer. Between frames: input, timers, answers. At a frame:
// clips step, the listeners of onFrame run in order of adding, then the list is drawn over the 3D picture and
// both are shown.
class Stage : public Tracked {
public:
    Listeners<> onFrame, onResize, onActivate, onDeactivate;
    Listeners<OrientationEvent&> onOrientation;
    Listeners<const PointerEvent&> onPointer;
    Listeners<KeyEvent&> onKey;
    Listeners<const WheelEvent&> onWheel;

    const Ref<NodeGroup> root = make<NodeGroup>();

    int width() const { return _width; }
    int height() const { return _height; }
    double dpi() const { return _dpi; }
    bool hasCursor() const { return _hasCursor; }
    bool touchMode() const { return _touchMode; }
    void setTouchMode(bool on);  // refused where there is no touch screen

    // The ways in, for the window and for tests.
    void resize(int width, int height);
    void pointer(const PointerEvent& event);
    void key(KeyEvent event);
    void wheel(const WheelEvent& event);
    void text(const std::string& typed);  // what the keyboard or an input method has made of the keys
    void frame();                         // everything of a frame but the drawing

    int _width = 0, _height = 0;
    double _dpi = 96;
    bool _hasCursor = true, _hasTouch = false, _touchMode = false;
};
