#pragma once
#include "runtime/display/Shape.h"

// An upright rectangle as a mask that lets less and less through towards two of its ends. In an image, which
// has nobody to scroll it, all is seen.
class FadingMask : public Shape {
public:
    double start = 0, end = 0;        // over so many units
    double startGap = 0, endGap = 0;  // and beyond them nothing is seen for so many
    bool sideways = false;            // left and right, not top and bottom

    // Null: nothing fades.
    static const FadingMask* of(const Shape& mask) {
        const auto fading = dynamic_cast<const FadingMask*>(&mask);
        return fading && fading->start + fading->end + fading->startGap + fading->endGap > 0 ? fading
                                                                                             : nullptr;
    }
};
