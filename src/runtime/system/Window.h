#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "runtime/base/Callback.h"
#include "runtime/gpu/GlName.h"

class Stage;
struct Box;

// The window with its OpenGL ES 3 context; headless with SDL_VIDEODRIVER=offscreen.
class Window {
public:
    std::function<void()> onClose;  // the player wants to leave

    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    int width() const;  // of the drawable area, in pixels
    int height() const;
    double dpi() const;          // 96 where nobody knows
    bool hasCursor() const;      // else fingers alone
    void swap();                 // shows what was drawn; replaces the GL context if the driver has lost it
    void check();                // the same without showing anything
    uint32_t exposures() const;  // grows whenever the system may want all of it drawn again

    // The stage fills the window, up to 4,096 pixels. After keepShape it is the largest area of that shape,
    // in the middle and with black beside it, so that nothing on it is ever stretched.
    void keepShape(double widthByHeight);
    Box stageArea() const;  // in whole pixels

    // Tells the stage what the player and the system have done since the last call.
    void poll(Stage& stage);

    // All GL names die with their context: GlName knows which one they belong to.
    GlContext context() const;
    Listeners<> onNewContext;  // in place of a lost one
    void loseContext();        // as a phone does when it runs short of memory

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
