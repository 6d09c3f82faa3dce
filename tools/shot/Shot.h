#pragma once
#include <string>
#include <vector>

#include "runtime/display/ScreenPainter.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Window.h"

// A picture to look at: `./dev shot NAME` renders it, headless, into build/shots/NAME.png.
//
//     SHOT(masks) { shot.root->add(...); }
//
// Any source file of this folder may define such pictures. What is in `root` at the end is saved
// automatically; call save() for further pictures before that.
class Shot {
public:
    using Draw = void (*)(Shot& shot);
    struct Entry {  // created by the macro SHOT
        Entry(std::string name, Draw draw);
        std::string name;  // "widgets-native" for SHOT(widgets_native)
        Draw draw;
    };

    static std::vector<const Entry*>& entries();

    const int width, height;
    std::vector<std::string> words;  // the arguments after the name, except for sizes
    const Ref<NodeGroup> root = make<NodeGroup>();
    Window window;
    GpuContext gpu;  // its 3D picture is drawn behind `root`

    Shot(std::string name, int width, int height);
    void save(const std::string& name);
    void save() { save(_name); }

private:
    std::string _name;
    ScreenPainter _painter;
};

#define SHOT(NAME)                                             \
    static void shot_##NAME(Shot& shot);                       \
    static const Shot::Entry entry_##NAME(#NAME, shot_##NAME); \
    static void shot_##NAME([[maybe_unused]] Shot& shot)
