#pragma once
#include <cstdint>
#include <glm/fwd.hpp>
#include <memory>
#include <string>

#include "runtime/base/Callback.h"
#include "runtime/gpu/GlName.h"

class Stage;
struct Box;

// The window with its OpenGL ES 3 context; headless with SDL_VIDEODRIVER=offscreen.
class Window {
public:
    std::function<void()> onClose;  // called when the player closes the window

    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    // How much larger than wanted the window opens on a screen of this size. On a smaller screen it shrinks,
    // so that all of it is visible below its title bar. On one with more than the usual 1,080 rows it grows
    // in proportion, since the pixels there are smaller.
    static double openingScale(glm::dvec2 window, glm::dvec2 screen);

    int width() const;  // width of the drawable area, in pixels
    int height() const;
    double dpi() const;      // 96 if unknown
    bool hasCursor() const;  // false on a phone, which has only touch input
    void swap();             // shows what was drawn; replaces the GL context if the driver has lost it
    void check();            // only replaces a lost GL context
    uint32_t redrawRequests() const;  // increases when the whole window may need a redraw

    // The stage fills the window, up to 4,096 pixels. After keepShape() it is the largest centred area with
    // that aspect ratio, between black bars, so that nothing on it is ever stretched.
    void keepShape(double widthByHeight);
    Box stageArea() const;  // in whole pixels

    // Passes to the stage all events of the player and the system since the last call.
    void poll(Stage& stage);

    // GL names become invalid with their context; GlName remembers which context it belongs to.
    GlContext context() const;
    Listeners<> onNewContext;  // called after a lost context was replaced
    void loseContext();        // loses and replaces the context, as when a phone runs low on memory

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
