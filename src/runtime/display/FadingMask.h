#pragma once
#include "runtime/display/Shape.h"

// A rectangular mask that fades out towards two opposite sides. The fading shows that a list can be scrolled,
// so CairoPainter, which draws still images, ignores it.
class FadingMask : public Shape {
public:
    double start = 0, end = 0;        // lengths of the fades, in layout units
    double startGap = 0, endGap = 0;  // invisible lengths between the mask's edges and the fades
    bool sideways = false;            // fades at the left and right, not at the top and bottom

    // Returns null if the mask doesn't fade.
    static const FadingMask* of(const Shape& mask) {
        const auto fading = dynamic_cast<const FadingMask*>(&mask);
        return fading && fading->start + fading->end + fading->startGap + fading->endGap > 0 ? fading
                                                                                             : nullptr;
    }
};
