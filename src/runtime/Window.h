#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

class Stage;

// The window with its OpenGL ES 3 context; headless with SDL_VIDEODRIVER=offscreen.
class Window {
public:
    std::function<void()> onClose;  // the player wants to leave

    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    int width() const;  // of the drawable area, in pixels
    int height() const;
    double dpi() const;      // 96 where nobody knows
    bool hasCursor() const;  // else fingers alone
    void swap();
    void* handle() const;  // the SDL_Window

    // Tells the stage what the player and the system have done since the last call.
    void poll(Stage& stage);

    // Ends the GL context and makes a new one, as a phone does when it runs short of memory. All GL names are
    // dead after it; `generation` tells one context from the next.
    void loseContext();
    uint32_t generation() const;

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
