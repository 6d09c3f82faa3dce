#pragma once

// Switches off antialiasing on software renderers, where it costs more than the rest of a frame. This applies
// to windows and GPU devices that are created while an object of this class exists.
class FastSoftwareRendering {
public:
    FastSoftwareRendering() { ++_instances; }
    FastSoftwareRendering(const FastSoftwareRendering&) = delete;
    ~FastSoftwareRendering() { --_instances; }

    // True if an object of this class exists and the current GL context uses a software renderer.
    static bool applies();

private:
    static inline int _instances = 0;
};
