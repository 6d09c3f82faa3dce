#pragma once
#include "engine/render/PropertySet.h"

class GpuContext;

// What shaders read of the scene, in the one block that all programs share. A property has its place there
// from the first shader on that asks for it.
struct SceneConstants {
    static constexpr int Registers = 64;
    static int place(Name name, int floats);  // the first of its registers
    static void send(GpuContext& context, const BindingSet& scene);
};
