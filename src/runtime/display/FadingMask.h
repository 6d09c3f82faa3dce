#pragma once
#include "runtime/display/Shape.h"

// A rectangular mask that fades out towards two opposite sides. CairoPainter ignores the fading, since nobody
// scrolls an image.
class FadingMask : public Shape {
public:
    double start = 0, end = 0;        // lengths of the fades, in units
    double startGap = 0, endGap = 0;  // lengths beyond the fades where nothing is visible
    bool sideways = false;            // fades at the left and right, not at the top and bottom

    // Returns null if the mask doesn't fade.
    static const FadingMask* of(const Shape& mask) {
        const auto fading = dynamic_cast<const FadingMask*>(&mask);
        return fading && fading->start + fading->end + fading->startGap + fading->endGap > 0 ? fading
                                                                                             : nullptr;
    }
};
