#pragma once
#include <vector>

#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

// The material of a face. Camouflage covers only faces whose material is `painted`.
struct Paint {
    vec3 color;
    float gloss = 0.05f;
    bool painted = false;
};

// A piece of the texture, with its size in metres. All copies of a face use the same piece.
struct Chart {
    vec2 size;
};

struct Face {
    std::vector<vec3> points;  // counter-clockwise from outside
    std::vector<vec2> flat;    // the same points on the chart
    Ref<Chart> chart;
    const Paint* paint;
    bool isRound = false;         // on a round surface; other narrow faces are painted as worn edges
    std::vector<vec3> normals{};  // normals of the corners, if the face is part of a smooth surface
    vec3 normal() const;
    float area() const;

    // The side of the face that is nearest to a place on it.
    struct Rim {
        float length, along;  // length of the side, and position along it, measured from its middle
        float away;           // distance of the place from the side
        vec3 out;
    };
    Rim rim(vec3 at) const;
};

// A model that is put together from faces. x is forward, y to the left, z up, in metres.
class Solid {
public:
    using Side = std::vector<vec2>;
    struct Extent {
        float low, high;
        Extent(float a, float b) : low(std::min(a, b)), high(std::max(a, b)) {}
    };

    std::vector<Face> faces;

    void face(std::vector<vec3> points, const Paint& paint);
    // Adds a skin over rings with the same number of points, closed at both ends.
    void loft(const std::vector<std::vector<vec3>>& rings, const Paint& paint);
    void box(Extent x, Extent y, Extent z, const Paint& paint, float cut = 0.03f);
    // Adds a plate: a convex side view (x, z), as thick as `y`, with bevelled edges.
    void slab(const Side& side, Extent y, const Paint& paint, float cut = 0.04f);
    // Adds a profile (along, radius) that is rotated about an axis (0 for x) through a point.
    Solid& turn(const Side& side, vec3 at, int axis, const Paint& paint, int corners = 12);
    // Makes each face use the chart of its counterpart in `other`, a solid that differs only in shape.
    Solid& useChartsOf(const Solid& other);
    // Gives the faces `times` the usual texture resolution.
    Solid& sharpen(float times);
    // Lights faces that meet at less than this angle as one smooth surface. `keepsPlates` leaves large plates
    // flat, and smooths only the faces between them.
    Solid& smooth(float degrees = 37, bool keepsPlates = false);
    // Adds level ground around the origin, divided into cells.
    void sheet(vec2 half, float cell, const Paint& paint);
    Solid& put(const Solid& other, vec3 at = vec3(0), float yaw = 0, float size = 1, float pitch = 0);
    Solid& put(const Solid& other, const mat4& matrix);
};

inline vec3 rgb(uint32_t color) { return vec3(color >> 16, color >> 8 & 255, color & 255) / 255.f; }
