/*
 * Gives a test a runtime, a viewport and short ways to the global window and view manager, which
 * the constructor fits to the viewport. Make a Screen before the views that are shown on it.
 */
#pragma once
#include "engine/resource/Viewport.h"
#include "tests/TestRuntime.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

// A window on a screen with the given number of pixels. It has 1024x640 layout units, unless the device or
// the screen's proportions require others.
struct Screen {
    // Keep the order of these members: they are built from top to bottom, and the viewport's
    // constructor takes the layer.
    TestRuntime runtime;
    Stage3D layer{[](const std::string&) { return std::make_unique<GpuDevice>(); }};
    Viewport viewport;

    explicit Screen(int width = 1024, int height = 640, DeviceKind device = DeviceKind::Desktop,
                    const std::string& notch = "0,0")
        : viewport(layer, width, height) {
        runtime.app.kind = device;
        runtime.tools->notchSize = notch;
        uiWindow().setResolution(viewport);
    }
    UIWindow& window() const { return uiWindow(); }
    UIViewManager& manager() const { return views(); }
    void frame(double seconds = 1.0 / 60) const { uiWindow().update(seconds); }
    // Returns a name instead of a view, so that a failed comparison prints something readable and
    // a miss needs no null check.
    std::string hit(double x, double y) const {
        const UIView* view = uiWindow().hitTest({x, y});
        return view ? view->name() : "nothing";
    }
};

template <class View = UIViewContainer2D>
Ref<View> makeView(const std::string& name, const Box& rect = {0, 0, 100, 100}, uint32_t layer = 2) {
    auto view = make<View>();
    view->setName(name);
    view->setAlignPointPosition({rect.x, rect.y});
    view->setWidth(rect.width);
    view->setHeight(rect.height);
    view->setLayer(layer);
    return view;
}
