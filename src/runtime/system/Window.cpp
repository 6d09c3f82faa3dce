/*
 * Opens an SDL window with an OpenGL ES 3 context and turns SDL's events into calls on a Stage.
 * poll() empties SDL's queue, passes input through Inside::tell() to the stage, and then gives the
 * stage its size and SDL the place of the text being typed. Mouse and finger positions are
 * converted to pixels and then shifted by the corner of stageArea(), so the stage counts from its
 * own corner. A new context goes through adopt(), which first marks the old one as gone. When a
 * context replaces a lost one, onNewContext is told only after that, so its listeners can already
 * use the new context.
 */
#include "runtime/system/Window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "runtime/base/Error.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/FastSoftwareRendering.h"

namespace {

constexpr double UsualDpi = 96;
constexpr double LongestStage = 4096;  // pixels; not every GPU can draw a larger picture

// Converts SDL's key code to ours. For the A key, SDL has 97 (a lowercase letter), and we have 65.
uint32_t codeOf(SDL_Keycode name) {
    if (name >= SDLK_a && name <= SDLK_z) return static_cast<uint32_t>(name - SDLK_a + 'A');
    if (name >= SDLK_0 && name <= SDLK_9) return static_cast<uint32_t>(name);
    // SDL numbers the keypad from 1 to 9 and puts 0 after 9, so this range leaves out 0 and the
    // switch handles it.
    if (name >= SDLK_KP_1 && name <= SDLK_KP_9)
        return Key::Keypad0 + 1 + static_cast<uint32_t>(name - SDLK_KP_1);
    if (name >= SDLK_F1 && name <= SDLK_F12) return Key::F1 + static_cast<uint32_t>(name - SDLK_F1);
    switch (name) {
        case SDLK_KP_0:
            return Key::Keypad0;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_UP:
            return Key::Up;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_ESCAPE:
            return Key::Escape;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_PAGEUP:
            return Key::PageUp;
        case SDLK_PAGEDOWN:
            return Key::PageDown;
        case SDLK_LSHIFT:
        case SDLK_RSHIFT:
            return Key::Shift;
        case SDLK_LCTRL:
        case SDLK_RCTRL:
            return Key::Control;
        case SDLK_LALT:
        case SDLK_RALT:
            return Key::Alt;
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_MENU:
            return Key::Menu;
        // 0 means that we have no code. The overload below then tries the key's position, and
        // tell() reports no key event for a 0.
        default:
            return 0;
    }
}

// Letters count by the key's position on a US keyboard, so that the same four keys drive on every keyboard.
// For other keys, and for shortcuts such as Ctrl+C, the character on the key counts. If we have no code for
// it, such as for a Cyrillic letter, the position counts there, too.
uint32_t codeOf(const SDL_Keysym& key) {
    const auto isLetter = [](uint32_t code) { return code >= 'A' && code <= 'Z'; };
    const uint32_t character = codeOf(key.sym),
                   position = codeOf(SDL_GetKeyFromName(SDL_GetScancodeName(key.scancode)));
    // On a French keyboard, the key right of Tab types A but sits where a US keyboard has Q. Alone
    // it gives Q (81), with Ctrl it gives A (65).
    if (!(key.mod & KMOD_CTRL) && (isLetter(character) || isLetter(position))) return position;
    return character ? character : position;
}

// The reverse of the lookup by position: takes a capital letter of the US keyboard and returns
// what the player's layout has on that key. On a French keyboard, 'Q' gives 'a'. Other input than
// 'A' to 'Z' would select an unrelated scancode.
char32_t characterOn(char letter) {
    return static_cast<char32_t>(SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + letter - 'A')));
}

struct SystemClipboard : Clipboard {
    std::string read() override {
        // SDL hands over the memory of this text, which must be released with SDL_free. That
        // happens after the returned string has been copied from it.
        const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        return text.get();
    }
    void write(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
};

// Returns the size in which the window opens.
SDL_Point openingSize(int width, int height) {
    // Needs SDL's video subsystem to be running, since SDL has no driver name before that. Without
    // a real screen, or if its size is unknown, the wanted size is used unchanged.
    SDL_Rect usable;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver == "offscreen" || driver == "dummy" || SDL_GetDisplayUsableBounds(0, &usable) != 0)
        return {width, height};
    const double scale = Window::openingScale({width, height}, {usable.w, usable.h});
    return {int(width * scale), int(height * scale)};
}

}  // namespace

struct Window::Inside {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    // Shared with the holders of context(). Each context gets a flag of its own, so the flag of a
    // lost context stays false even when a new context exists.
    Ref<bool> contextExists;
    // Null if the driver doesn't offer this function; check() then can't ask for a reset.
    unsigned (*resetStatus)() = nullptr;

    void adopt(SDL_GLContext fresh) {
        // This comes before the test for failure, so that names of the old context count as
        // invalid even if there is no new one and adopt() throws.
        if (contextExists) *contextExists = false;
        context = fresh;
        if (!context)
            throw Error(std::string("[Window] cannot create an OpenGL ES 3 context: ") + SDL_GetError());
        contextExists = make<bool>(true);
        ++redrawRequests;
        SDL_GL_SetSwapInterval(0);  // no vsync: the event loop sets the frame rate
        resetStatus = reinterpret_cast<unsigned (*)()>(SDL_GL_GetProcAddress("glGetGraphicsResetStatusKHR"));
    }

    // Maps SDL's finger ids, which are arbitrary 64-bit numbers, to 0, 1, 2 …
    int finger(SDL_FingerID id, bool lifted) {
        // A finger keeps its number until it is lifted, and a new finger takes the lowest free
        // one. If fingers 0 and 1 are down and 0 is lifted, the next finger becomes 0 while the
        // other remains 1.
        auto place = std::find(fingers.begin(), fingers.end(), id);
        if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), std::nullopt);
        if (place == fingers.end()) place = fingers.insert(place, std::nullopt);
        *place = lifted ? std::nullopt : std::optional(id);
        return static_cast<int>(place - fingers.begin());
    }
    void tell(Stage& stage, const SDL_Event& event);
    glm::dvec2 pixelsPerUnit() const;  // converts SDL's coordinates of mouse events to pixels
    Box stageArea() const;
    glm::dvec2 onStage(glm::dvec2 pixel) const;
    void mouse(Stage& stage, PointerEvent::Phase phase, int x, int y);
    void touch(Stage& stage, PointerEvent::Phase phase, const SDL_TouchFingerEvent& event);
    void showKeyboard(const std::optional<Box>& typing);

    const Ref<Clipboard> clipboard = make<SystemClipboard>();
    std::vector<std::optional<SDL_FingerID>> fingers;
    std::array<uint32_t, SDL_NUM_SCANCODES> pressed{};  // the code with which each key was pressed
    // The area last reported to SDL, in the stage's pixels; empty while text input is off.
    std::optional<Box> typing;
    std::optional<double> shape;  // the stage's aspect ratio
    bool mouseDown = false;
    uint32_t redrawRequests = 0;
    double wheel = 0;  // fraction of a notch that was turned, but not reported yet
};

// On a high-density screen, a window of 800 units can have 1,600 pixels; the result is then 2 for
// that direction.
glm::dvec2 Window::Inside::pixelsPerUnit() const {
    glm::ivec2 units{1, 1}, pixels{1, 1};
    SDL_GetWindowSize(window, &units.x, &units.y);
    SDL_GL_GetDrawableSize(window, &pixels.x, &pixels.y);
    return glm::dvec2(pixels) / glm::dvec2(units);
}

Box Window::Inside::stageArea() const {
    glm::ivec2 pixels{0, 0};
    SDL_GL_GetDrawableSize(window, &pixels.x, &pixels.y);
    const glm::dvec2 whole = pixels, room = glm::min(whole, glm::dvec2(LongestStage));
    // One of the two computed sides fits exactly, and the other is cut to the room. For 1920 ×
    // 1080 pixels and a shape of 4:3, this computes 1440 × 1440 and cuts it to 1440 × 1080; the
    // corner is then at (240, 0).
    const glm::dvec2 size =
        shape ? glm::min(room, glm::round(glm::dvec2(room.y * *shape, room.x / *shape))) : room;
    const glm::dvec2 corner = glm::floor((whole - size) / 2.0);
    return {corner.x, corner.y, size.x, size.y};
}

glm::dvec2 Window::Inside::onStage(glm::dvec2 pixel) const {
    const Box area = stageArea();
    // Positions on the black bars aren't clamped: they come out negative or beyond the stage's
    // size.
    return pixel - glm::dvec2(area.x, area.y);
}

void Window::Inside::mouse(Stage& stage, PointerEvent::Phase phase, int x, int y) {
    const glm::dvec2 at = onStage(glm::dvec2(x, y) * pixelsPerUnit());
    if (!stage.touchMode()) return stage.pointer({PointerEvent::Kind::Mouse, phase, 0, at.x, at.y});
    // In touch mode the mouse acts as a finger, so moves without a pressed button are ignored.
    if (phase != PointerEvent::Phase::Move) mouseDown = phase == PointerEvent::Phase::Down;
    // On Up, mouseDown is already false, so the release needs its own test. Without it the stage
    // would never learn that the finger was lifted.
    if (mouseDown || phase == PointerEvent::Phase::Up)
        stage.pointer({PointerEvent::Kind::Touch, phase, 0, at.x, at.y});
}

void Window::Inside::touch(Stage& stage, PointerEvent::Phase phase, const SDL_TouchFingerEvent& event) {
    // Runs before the test below, so that fingers which are then ignored still get a number and
    // free it when lifted.
    const int id = finger(event.fingerId, phase == PointerEvent::Phase::Up);
    // Without touch mode the finger with number 0 acts as the mouse. Others are dropped, since
    // there is only one mouse.
    if (!stage.touchMode() && id > 0) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    // SDL gives finger positions as fractions of the window, from 0 to 1, so they are multiplied
    // by the size in pixels and need no pixelsPerUnit(). For example, 0.5 in a width of 1,920 is
    // pixel 960.
    const glm::dvec2 at = onStage({double(event.x) * width, double(event.y) * height});
    stage.pointer(
        {stage.touchMode() ? PointerEvent::Kind::Touch : PointerEvent::Kind::Mouse, phase, id, at.x, at.y});
}

void Window::Inside::showKeyboard(const std::optional<Box>& wanted) {
    // poll() calls this each time, so SDL hears only about changes.
    if (wanted == typing) return;
    if (!wanted) SDL_StopTextInput();
    if (wanted) {
        const glm::dvec2 unit = pixelsPerUnit();
        const Box area = stageArea();
        // The way back from the stage's pixels to SDL's units. With 2 pixels per unit and the
        // stage's corner at 240, an x of 100 becomes (240 + 100) / 2 = 170.
        const SDL_Rect place{
            static_cast<int>((area.x + wanted->x) / unit.x), static_cast<int>((area.y + wanted->y) / unit.y),
            static_cast<int>(wanted->width / unit.x), static_cast<int>(wanted->height / unit.y)};
        SDL_SetTextInputRect(&place);
        if (!typing) SDL_StartTextInput();
    }
    typing = wanted;
}

void Window::Inside::tell(Stage& stage, const SDL_Event& event) {
    using Phase = PointerEvent::Phase;
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            mouse(stage, event.type == SDL_MOUSEBUTTONDOWN ? Phase::Down : Phase::Up, event.button.x,
                  event.button.y);
            break;
        case SDL_MOUSEMOTION:
            mouse(stage, Phase::Move, event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEWHEEL: {
            // With reversed scrolling, SDL marks the event as flipped; the factor -1 restores the
            // direction in which the wheel was turned.
            const double turned =
                event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1);
            // Fine wheels report parts of a notch, which add up here: three turns of 0.4 make 1.2,
            // so one notch is reported and 0.2 remains. A turn the other way drops the remainder,
            // so that it takes effect without first cancelling old movement.
            wheel = (wheel * turned < 0 ? 0 : wheel) + turned;
            const int notches = static_cast<int>(wheel);
            if (notches == 0) break;
            wheel -= notches;
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            const glm::dvec2 at = onStage(glm::dvec2(x, y) * pixelsPerUnit());
            stage.wheel({at.x, at.y, notches});
            break;
        }
        case SDL_FINGERDOWN:
            touch(stage, Phase::Down, event.tfinger);
            break;
        case SDL_FINGERMOTION:
            touch(stage, Phase::Move, event.tfinger);
            break;
        case SDL_FINGERUP:
            touch(stage, Phase::Up, event.tfinger);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const SDL_Keysym& key = event.key.keysym;
            const bool down = event.type == SDL_KEYDOWN;
            // A key is released with the code of its press, even if Ctrl has changed in between.
            uint32_t& code = pressed[key.scancode];
            // Repeats also keep the code of the first press, so that the stage sees one and the
            // same key from press to release.
            if (down && !event.key.repeat) code = codeOf(key);
            if (code) stage.key({code, down, (key.mod & KMOD_SHIFT) != 0, (key.mod & KMOD_CTRL) != 0});
            break;
        }
        case SDL_TEXTINPUT:
            stage.text({event.text.text});
            break;
        case SDL_TEXTEDITING:
            stage.text({event.edit.text, true});
            break;
        case SDL_TEXTEDITING_EXT:
            stage.text({event.editExt.text, true});
            // SDL allocates the text of this kind of event and leaves it to the receiver to free
            // it. The stage must have been told before that.
            SDL_free(event.editExt.text);
            break;
        case SDL_DISPLAYEVENT:
            if (event.display.event != SDL_DISPLAYEVENT_ORIENTATION) break;
            // If turn() returns false, SDL is asked to allow only the two landscape orientations.
            if (!stage.turn(event.display.data1 == SDL_ORIENTATION_LANDSCAPE ||
                            event.display.data1 == SDL_ORIENTATION_LANDSCAPE_FLIPPED)) {
                SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
            }
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            ++redrawRequests;
            break;
        case SDL_WINDOWEVENT:
            // Counts for each window event, whatever its kind: an unneeded redraw costs little,
            // while a missed one would leave old contents on the screen.
            ++redrawRequests;
            switch (event.window.event) {
                case SDL_WINDOWEVENT_MINIMIZED:
                case SDL_WINDOWEVENT_HIDDEN:
                    stage.activate(false);
                    break;
                case SDL_WINDOWEVENT_RESTORED:
                case SDL_WINDOWEVENT_SHOWN:
                case SDL_WINDOWEVENT_MAXIMIZED:
                    stage.activate(true);
                    break;
            }
            break;
    }
}

void Window::poll(Stage& stage) {
    // Set on each call, because the stage is a parameter and could be another one than last time.
    stage.clipboard = _inside->clipboard;
    stage.characterOn = characterOn;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) {
            if (onClose) onClose();
        } else if (event.type == SDL_RENDER_DEVICE_RESET) {
            _inside->adopt(SDL_GL_GetCurrentContext());  // SDL has already created the new context
            onNewContext.tell();
        } else {
            _inside->tell(stage, event);
        }
    }
    // Done on each poll rather than on a resize event, since keepShape() also changes the area and
    // causes no event.
    const Box area = stageArea();
    stage.resize(static_cast<int>(area.width), static_cast<int>(area.height));
    // Comes after the events, so that a tap which starts typing brings up the keyboard in the same
    // poll.
    _inside->showKeyboard(stage.typing);
}

Window::Window(const std::string& title, int width, int height) : _inside(new Inside) {
    // Without these two hints, SDL would report each tap also as a click, and each click also as a tap.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // Without this hint, long texts that are being composed would be cut off.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw Error(std::string("[Window] cannot connect to a display: ") + SDL_GetError());
    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before open() runs.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // Asks for a context that reports a reset of the GPU, which check() finds out through
    // resetStatus.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Point size = openingSize(width, height);
    // Returns false if there is no window with this sample count, so that the caller can try
    // another. If only the context fails, adopt() throws instead. The window starts hidden, so
    // that one which is replaced below never appears.
    const auto open = [&](int samples) {
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        _inside->window = SDL_CreateWindow(
            title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
        if (_inside->window) _inside->adopt(SDL_GL_CreateContext(_inside->window));
        return _inside->window != nullptr;
    };
    // Only a GL context tells whether a software renderer draws, and by then the window's sample count is
    // fixed. So the window is opened again.
    bool opened = open(4) || open(0);
    if (opened && FastSoftwareRendering::applies()) {
        constexpr double Largest = 1.5;  // a processor draws a larger window too slowly
        // A wanted size of 1000 × 600 that was enlarged to 2000 × 1200 is limited to 1500 × 900
        // here; smaller sizes stay as they are.
        size = {std::min(size.x, int(width * Largest)), std::min(size.y, int(height * Largest))};
        SDL_GL_DeleteContext(_inside->context);
        SDL_DestroyWindow(_inside->window);
        opened = open(0);
    }
    if (!opened) throw Error(std::string("[Window] cannot open a window: ") + SDL_GetError());
    SDL_ShowWindow(_inside->window);
    SDL_StopTextInput();  // on a desktop, SDL starts with text input switched on
}

Window::~Window() {
    *_inside->contextExists = false;
    // The flag was cleared first, so that GL names which outlive the window can tell that their
    // context is gone. The context goes before its window, and both before the video subsystem.
    SDL_GL_DeleteContext(_inside->context);
    SDL_DestroyWindow(_inside->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

double Window::openingScale(glm::dvec2 window, glm::dvec2 screen) {
    constexpr double TitleBar = 40, UsualScreenHeight = 1080;
    // A 1000 × 600 window on a 2560 × 1440 screen could grow by min(2.56, 1400 / 600 = 2.33), but
    // gets only 1440 / 1080 = 1.33. On 800 × 480 the limit is min(0.8, 440 / 600) = 0.73, so it
    // shrinks. The inner max() keeps the scale positive on a screen lower than the title bar.
    const double largest = std::min(screen.x / window.x, std::max(1.0, screen.y - TitleBar) / window.y);
    return std::min(largest, std::max(1.0, screen.y / UsualScreenHeight));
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

// Only stores the ratio. stageArea() follows at once, but the stage itself is resized by the next
// poll().
void Window::keepShape(double widthByHeight) { _inside->shape = widthByHeight; }

Box Window::stageArea() const { return _inside->stageArea(); }

double Window::dpi() const {
    float dpi = 0;
    const int display = SDL_GetWindowDisplayIndex(_inside->window);
    return display >= 0 && SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 && dpi > 0 ? dpi
                                                                                              : UsualDpi;
}

// Judged by the platform alone, so a mouse connected to a phone makes no difference.
bool Window::hasCursor() const {
    const std::string system = SDL_GetPlatform();
    return system != "Android" && system != "iOS";
}

uint32_t Window::redrawRequests() const { return _inside->redrawRequests; }

// The result belongs to the present context only; after onNewContext, callers must ask again.
GlContext Window::context() const { return _inside->contextExists; }

void Window::swap() {
    SDL_GL_SwapWindow(_inside->window);
    check();
}

void Window::check() {
    // The context is null if an earlier replacement failed and threw; the next check then tries
    // again. A status of 0 means that no reset has happened.
    if (!_inside->context || (_inside->resetStatus && _inside->resetStatus() != 0)) loseContext();
}

void Window::loseContext() {
    // The pointer is cleared along with the deletion, so no deleted context remains if creating
    // the next one fails. In that case adopt() throws and the listeners aren't told.
    SDL_GL_DeleteContext(std::exchange(_inside->context, nullptr));
    _inside->adopt(SDL_GL_CreateContext(_inside->window));
    onNewContext.tell();
}
