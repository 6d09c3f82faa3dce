#pragma once
#include "content/LTOption.h"
#include "tests/content/Installed.h"
#include "tests/ui/Screen.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchProcessor.h"

// A finger on the screen that makes one step per frame.
class Finger {
public:
    explicit Finger(Screen& screen) : _screen(screen) {}
    void down(glm::dvec2 at) { step(UITouchPhase::BEGAN, at); }
    void move(glm::dvec2 way, int steps = 1) {
        for (int i = 0; i < steps; ++i) step(UITouchPhase::MOVED, _at + way);
    }
    void up() { step(UITouchPhase::ENDED, _at); }
    void tap(glm::dvec2 at) { down(at), up(); }
    void cancelTouches() { _touches.clearQueue(); }  // as when a dialog takes over the touches

private:
    void step(UITouchPhase phase, glm::dvec2 at) {
        _at = at;
        _touches.enqueue(0, phase, at);
        _touches.update(0);
        _screen.runtime.clock.advance(16);
        _screen.frame();
    }
    Screen& _screen;
    UITouchProcessor _touches;
    glm::dvec2 _at{0};
};

// The client's own files, and a screen that uses these files and the client's texts.
struct Shipped {
    std::map<std::string, Bytes> files = Installed().files.app;
};
struct ShippedScreen : Shipped, Screen {
    template <class... Args>
    explicit ShippedScreen(Args... args) : Screen(args...) {
        runtime.files.app = std::move(files);
        LTOption::init();
        LTOption::initLanguage();
        LTOption::setLanguage();
        runtime.loop.runFor(1);
    }
};

// A picture with a single colour.
inline Image picture(int width, int height, uint8_t value = 255) {
    Image image(width, height);
    std::fill_n(image.edit(), size_t{4} * width * height, value);
    return image;
}

template <class View = UIViewContainer2D>
Ref<View> viewFrom(const char* layout, Screen& screen, std::map<std::string, Image> pictures = {}) {
    const auto document = parseXml(layout);
    const auto view = make<View>();
    for (auto& [name, image] : pictures) view->addResource(name, image);
    UIViewFactory::instace()->loadFromXml(*view, document);
    view->addToParent(&screen.window());
    screen.frame();
    return view;
}
