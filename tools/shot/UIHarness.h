#pragma once
#include <functional>

#include "Shot.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Display.h"
#include "runtime/display/Stage.h"
#include "runtime/system/SystemRuntime.h"
#include "ui/core/UIWindow.h"

// Screens and widgets as the player sees them, with the shipped files:
//
//     UIHarness ui(shot);
//     ui.load(make<UIViewContainer2D>(), readLayout("widgets-native"));
//     ui.frame();
struct UIHarness {
    SystemRuntime system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    Stage input;
    Stage3D stage;
    Viewport viewport;
    const Ref<Scene> scene = make<Scene>();
    const Ref<ImageNode> background = make<ImageNode>();  // shows the rendered `scene`

    explicit UIHarness(Shot& shot);
    ~UIHarness();

    void addPictures(UIView& view, const std::vector<UIViewResource>& pictures);
    Image picture(const std::string& name);  // searches all folders of the assets
    // Builds a layout into the view, with the pictures that it names.
    void build(UIView& view, const XmlDocument& document);
    void load(const Ref<UIView>& view, const XmlDocument& document);  // builds the layout and shows the view
    void frame(double seconds = 1.0 / 60);
    void rest();  // waits until all files have loaded, then draws a frame
    // Flings the list at the position `finger` with a speed of `pace` pixels per frame, catches it and flings
    // it back. Calls `take` at several moments, with a name for the picture to be taken.
    void fling(glm::dvec2 finger, double pace, const std::function<void(const char*)>& take);
};

XmlDocument readLayout(const std::string& name);  // reads a layout from tools/shot/
