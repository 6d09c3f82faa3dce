#pragma once
#include "engine/render/PropertySet.h"

class GpuContext;

// The scene properties that shaders read, in one uniform block shared by all programs. A property gets its
// place when the first shader asks for it.
struct SceneConstants {
    static constexpr int Registers = 64;
    static int place(Name name, int floats);  // returns its first register
    static void send(GpuContext& context, const BindingSet& scene);
};
