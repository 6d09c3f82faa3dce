#pragma once
#include "runtime/gpu/Gpu.h"
#include "shell/Signal.h"

class Stage;

// The part of the window in which the 3D scene is drawn. It requests the GPU context and raises `lostContext`
// when a lost context has been replaced.
class Viewport : public Tracked {
public:
    explicit Viewport(Stage3D& layer, int width = 0, int height = 0, int antiAliasing = 0);
    void follow(Stage& stage);  // follows the stage's size from now on

    uint32_t backgroundColor = 0xFFFFFFFF;  // 0xRRGGBBAA
    Signal<Viewport&, int, int> resized{"Viewport.resized"};
    Signal<Viewport&> lostContext{"Viewport.lostContext"};

    // Limited to the engine's maximum size, unlike the values passed to `resized`.
    int width() const { return _width; }
    int height() const { return _height; }
    void resize(int width, int height);
    int antiAliasing() const { return _antiAliasing; }
    bool visible() const { return _layer.visible; }
    bool ready() const { return _layer.context() && _width > 0 && _height > 0; }
    std::string driverInfo() const { return _layer.context() ? _layer.context()->driverInfo() : ""; }
    GpuContext& context3D() const { return *_layer.context(); }

private:
    void request(const char* profile);
    void created();
    void configureBackBuffer();

    Stage3D& _layer;
    int _width = 0, _height = 0;
    const int _antiAliasing;
    bool _constrained = false, _hadContext;
};
