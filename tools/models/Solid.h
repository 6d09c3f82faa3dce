#pragma once
#include <vector>

#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

// What a face is made of: its colour, and how much it shines. Camouflage lies on `painted`
// ones.
struct Paint {
    vec3 color;
    float gloss = 0.05f;
    bool painted = false;
};

// A piece of the texture, in metres, laid out flat. Faces that are copied show the same piece.
struct Chart {
    vec2 size;
};

struct Face {
    std::vector<vec3> points;  // counter-clockwise from outside
    std::vector<vec2> flat;    // where they lie on the chart
    Ref<Chart> chart;
    const Paint* paint;
    bool isRound = false;         // one of many round an axis, and however narrow, no edge
    std::vector<vec3> normals{};  // of its corners, if it is part of a smooth surface
    vec3 normal() const;
    float area() const;

    // The side that is nearest to a place on it.
    struct Rim {
        float length, along;  // from its middle
        float away;           // inwards
        vec3 out;
    };
    Rim rim(vec3 at) const;
};

// Faces put together by hand, as a smith would: x is forward, y to the left, z up, in metres.
class Solid {
public:
    using Side = std::vector<vec2>;
    struct Extent {
        float low, high;
        Extent(float a, float b) : low(std::min(a, b)), high(std::max(a, b)) {}
    };

    std::vector<Face> faces;

    void face(std::vector<vec3> points, const Paint& paint);
    // A skin over rings with equally many points, closed at both ends.
    void loft(const std::vector<std::vector<vec3>>& rings, const Paint& paint);
    void box(Extent x, Extent y, Extent z, const Paint& paint, float cut = 0.03f);
    // A convex side view (x, z), as thick as `y`, its edges cut.
    void slab(const Side& side, Extent y, const Paint& paint, float cut = 0.04f);
    // A side view (along, radius) turned round an axis (0 for x) through a point.
    Solid& turn(const Side& side, vec3 at, int axis, const Paint& paint, int corners = 12);
    // Takes the places on the texture of another one that has the same faces, in another form.
    Solid& wear(const Solid& other);
    // Its paint is so many times as sharp as that of other things.
    Solid& sharpen(float times);
    // Faces that meet at less than so many degrees are lit as one smooth surface, or only those between large
    // plates, which stay flat.
    Solid& smooth(float degrees = 37, bool keepsPlates = false);
    // Level ground round the middle, in cells.
    void sheet(vec2 half, float cell, const Paint& paint);
    Solid& put(const Solid& other, vec3 at = vec3(0), float yaw = 0, float size = 1, float pitch = 0);
    Solid& put(const Solid& other, const mat4& matrix);
};

inline vec3 rgb(uint32_t color) { return vec3(color >> 16, color >> 8 & 255, color & 255) / 255.f; }
