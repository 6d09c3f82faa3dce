#pragma once

// Where the processor does the drawing, smooth edges cost more than all the rest of a frame. Windows and
// cards that are opened while one of these stands do without them there.
class PreferSpeed {
public:
    PreferSpeed() { ++_standing; }
    PreferSpeed(const PreferSpeed&) = delete;
    ~PreferSpeed() { --_standing; }

    static bool applies();  // one stands, and the present GL context has no graphics card behind it

private:
    static inline int _standing = 0;
};
