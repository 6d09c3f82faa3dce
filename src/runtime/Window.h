#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

union SDL_Event;

// The window with its OpenGL ES 3 context; headless with SDL_VIDEODRIVER=offscreen.
class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    int width() const;  // of the drawable area, in pixels
    int height() const;
    void swap();
    void* handle() const;  // the SDL_Window

    // Ends the GL context and makes a new one, as a phone does when it runs short of memory. All GL names are
    // dead after it; `generation` tells one context from the next.
    void loseContext();
    uint32_t generation() const;

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
