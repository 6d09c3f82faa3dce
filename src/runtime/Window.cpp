/*
 * Owns an SDL window and the GL context in use. Each context enters through adopt(), whether
 * created here or made current elsewhere: the flag of the previous one turns false, a new flag is
 * made and the generation rises. Where a context is replaced, onNewContext is told last, when the
 * new one is ready for use.
 */
#include "runtime/Window.h"

#include <SDL.h>

#include "runtime/Error.h"

struct Window::Inside {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    Ref<bool> standing;
    // The first context gets 1, so a user that starts from 0, as ScreenPainter does, matches no
    // context until it has seen one.
    uint32_t generation = 0;
    unsigned (*resetStatus)() = nullptr;

    void adopt(SDL_GLContext fresh) {
        if (standing) *standing = false;
        context = fresh;
        if (!context) throw Error(std::string("[Window] no OpenGL ES 3 context: ") + SDL_GetError());
        standing = make<bool>(true);
        ++generation;
        SDL_GL_SetSwapInterval(0);  // the loop paces the frames
        resetStatus = reinterpret_cast<unsigned (*)()>(SDL_GL_GetProcAddress("glGetGraphicsResetStatusKHR"));
    }
};

Window::Window(const std::string& title, int width, int height) : _inside(new Inside) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw Error(std::string("[Window] no display: ") + SDL_GetError());
    // The attributes must be set before the window is created, since its pixel format is chosen
    // from them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, 4);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    _inside->window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_inside->window) throw Error(std::string("[Window] no window: ") + SDL_GetError());
    _inside->adopt(SDL_GL_CreateContext(_inside->window));
}

Window::~Window() {
    *_inside->standing = false;
    SDL_GL_DeleteContext(_inside->context);
    SDL_DestroyWindow(_inside->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(_inside->window, &width, nullptr);
    return width;
}

int Window::height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(_inside->window, nullptr, &height);
    return height;
}

void* Window::handle() const { return _inside->window; }
GlContext Window::context() const { return _inside->standing; }
uint32_t Window::generation() const { return _inside->generation; }

void Window::swap() {
    SDL_GL_SwapWindow(_inside->window);
    // A status other than 0 means that the driver has reset the context. The context is null if an
    // earlier replacement failed and threw, so the next swap tries again.
    if (!_inside->context || (_inside->resetStatus && _inside->resetStatus() != 0)) loseContext();
}

void Window::loseContext() {
    SDL_GL_DeleteContext(std::exchange(_inside->context, nullptr));
    _inside->adopt(SDL_GL_CreateContext(_inside->window));
    onNewContext.tell();
}

// Creates and deletes nothing: the context to adopt must already be current on this thread, and
// adopt() throws if there is none.
void Window::adoptContext() {
    _inside->adopt(SDL_GL_GetCurrentContext());
    onNewContext.tell();
}
