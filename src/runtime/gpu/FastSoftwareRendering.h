#pragma once

// With a software renderer, antialiasing costs more than the rest of a frame. Windows and GPU devices that
// are created while an object of this class exists do without it there.
class FastSoftwareRendering {
public:
    FastSoftwareRendering() { ++_standing; }
    FastSoftwareRendering(const FastSoftwareRendering&) = delete;
    ~FastSoftwareRendering() { --_standing; }

    static bool applies();  // true if one exists and the current GL context is a software renderer's

private:
    static inline int _standing = 0;
};
