#include "engine/resource/Viewport.h"

void Viewport::resize(int width, int height) {
    if (width == _width && height == _height) return;
    _width = width;
    _height = height;
    resized.execute(*this, width, height);
}
