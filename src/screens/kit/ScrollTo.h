#pragma once
#include <algorithm>

#include "ui/widgets/native/UIScrollBar2D.h"

// Puts a list so many pixels down at once, but not beyond its ends.
inline void scrollListTo(UIScrollBar2D& list, double pixels) {
    const double to = std::clamp(pixels, 0.0, std::max(0.0, list.scroller().maxVerticalScrollPosition()));
    list.scroller().resetPosition(0, to);
    list.content()->setY(-to);
}
