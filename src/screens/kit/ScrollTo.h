#pragma once
#include <algorithm>

#include "ui/widgets/native/UIScrollBar2D.h"

// Scrolls a list at once to `pixels` from its top, but not beyond its end.
inline void scrollListTo(UIScrollBar2D& list, double pixels) {
    const double to = std::clamp(pixels, 0.0, std::max(0.0, list.scroller().maxVerticalScrollPosition()));
    list.scroller().resetPosition(0, to);
    list.content()->setY(-to);
}
