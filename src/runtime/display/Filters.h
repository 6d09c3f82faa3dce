#pragma once
#include <functional>
#include <variant>
#include <vector>

#include "runtime/display/Node.h"

typedef struct _cairo cairo_t;

// Filters for a text line. Lengths are in the line's units, so they scale with it.
struct Glow {
    uint32_t rgb = 0;
    double alpha = 1, blurX = 4, blurY = 4, strength = 1;
    friend bool operator==(const Glow&, const Glow&) = default;
};
struct Shadow {
    double distance = 4, angle = 45;  // the angle is in degrees, clockwise from the right
    uint32_t rgb = 0;
    double alpha = 1, blurX = 4, blurY = 4;
    friend bool operator==(const Shadow&, const Shadow&) = default;
};
struct Grey {
    friend bool operator==(const Grey&, const Grey&) = default;
};
using Filter = std::variant<Glow, Shadow, Grey>;

// Returns the area that a drawing covers once the filters are applied.
Box reach(const std::vector<Filter>& filters, const Box& ink);

// Calls `paint` and applies the filters to the drawing, each to the result of the one before.
void paintFiltered(cairo_t* canvas, const std::vector<Filter>& filters, const Box& area,
                   const std::function<void()>& paint);
