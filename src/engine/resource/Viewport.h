#pragma once
#include "runtime/Gpu.h"
#include "shell/Signal.h"

// The part of the stage in which the 3D scene is drawn.
class Viewport : public Tracked {
public:
    explicit Viewport(Stage3D& layer, int width, int height) : _layer(layer) { resize(width, height); }

    uint32_t backgroundColor = 0xFFFFFFFF;  // 0xRRGGBBAA
    Signal<Viewport&, int, int> resized{"Viewport.resized"};
    Signal<Viewport&> lostContext{"Viewport.lostContext"};

    int width() const { return _width; }
    int height() const { return _height; }
    void resize(int width, int height);
    bool visible() const { return _layer.visible; }
    bool ready() const { return _layer.context() && _width > 0 && _height > 0; }
    GpuContext& context3D() const { return *_layer.context(); }

private:
    Stage3D& _layer;
    int _width = 0, _height = 0;
};
