/*
 * Pushes made-up SDL events into SDL's queue, lets a Window poll them into a Stage, and compares
 * what the stage then tells its listeners. The builder functions fill in the event fields that the
 * tests need, and a Witness turns each notification into one short word of a string, so that a
 * single comparison checks order, codes and coordinates. The window tests poll once before they
 * make a Witness, so that events from opening the window are not recorded. The last test opens no
 * window and checks only the arithmetic of the opening scale.
 */
#include "runtime/system/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <sstream>

#include "runtime/display/Stage.h"

namespace {

// Starts with an empty string, so a new Witness for each batch of events sees that batch alone.
struct Witness : Tracked {
    std::ostringstream seen;
    explicit Witness(Stage& stage) {
        stage.onKey.add(this, &Witness::key);
        stage.onPointer.add(this, &Witness::pointer);
        stage.onWheel.add(this, &Witness::wheel);
    }
    void key(KeyEvent& event) { seen << (event.down ? "+" : "-") << event.code << " "; }
    // The phase is not written, so a finger that goes down and up at one place gives the same word
    // twice.
    void pointer(const PointerEvent& event) {
        seen << (event.kind == PointerEvent::Kind::Touch ? "finger" : "mouse") << event.id << "@" << event.x
             << "," << event.y << " ";
    }
    void wheel(const WheelEvent& event) { seen << "wheel" << event.delta << " "; }
};

// SDL's keysym takes the place first and the character second, the reverse of the parameters here.
SDL_Event key(SDL_Keycode name, SDL_Scancode place, uint32_t type = SDL_KEYDOWN, uint16_t with = 0) {
    SDL_Event event{type};
    event.key.keysym = {place, name, with, 0};
    return event;
}

// SDL gives finger positions as fractions of the window: in a window of 200 by 100, x = 0.25 and y
// = 0.5 mean the point 50,50.
SDL_Event finger(SDL_FingerID id, uint32_t type, float x) {
    SDL_Event event{type};
    event.tfinger.fingerId = id;
    event.tfinger.x = x;
    event.tfinger.y = 0.5f;
    return event;
}

// Motion and button events are different members of SDL's union, so x must go into the one that
// matches the type.
SDL_Event mouse(uint32_t type, int x) {
    SDL_Event event{type};
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = x;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
    }
    return event;
}

SDL_Event wheel(float turned) {
    SDL_Event event{SDL_MOUSEWHEEL};
    event.wheel.preciseY = turned;
    return event;
}

TEST(Window, TellsKeysFingersAndTheWheelAsTheStageCountsThem) {
    // The last argument, 0, keeps a video driver that is already set in the environment.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    for (const bool hasCursor : {true, false}) {
        Window window("test", 200, 100);
        Stage stage(200, 100, 96, hasCursor);
        stage.setTouchMode(true);
        window.poll(stage);  // handles the events of the window's creation
        Witness witness(stage);
        SDL_Event events[]{
            key(SDLK_a, SDL_SCANCODE_A),
            key(SDLK_KP_1, SDL_SCANCODE_KP_1),
            key(0x444, SDL_SCANCODE_A),  // a Cyrillic letter
            key(0xE9, SDL_SCANCODE_2),   // an accented letter on a digit's key
            key(SDLK_LEFT, SDL_SCANCODE_LEFT),
            finger(1LL << 40, SDL_FINGERDOWN, 0.25f),
            finger(77, SDL_FINGERDOWN, 0.5f),
            finger(1LL << 40, SDL_FINGERUP, 0.25f),
            finger(78, SDL_FINGERDOWN, 0.75f),
            wheel(0.5f),
            wheel(0.75f),
            wheel(-2),
        };
        for (auto& event : events) SDL_PushEvent(&event);
        window.poll(stage);
        // With a cursor, only one finger at a time acts as the mouse: finger 77 goes down while
        // the first is still held and is not told. Without one, SDL's large ids become small
        // numbers, and 78 gets number 0 again because the first finger has left it, while 77 still
        // holds 1. The wheel gives nothing for 0.5, then 1 after the further 0.75.
        EXPECT_EQ(witness.seen.str(),
                  hasCursor ? "+65 +97 +65 +50 +37 mouse0@50,50 mouse0@50,50 mouse0@150,50 wheel1 wheel-2 "
                            : "+65 +97 +65 +50 +37 finger0@50,50 finger1@100,50 finger0@50,50 finger0@150,50 "
                              "wheel1 wheel-2 ");
    }
}

TEST(Window, FindsLettersInTheSamePlacesOnEveryKeyboardButShortcutsByTheirCharacter) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window("test", 200, 100);
    Stage stage(200, 100);
    window.poll(stage);
    EXPECT_EQ(stage.characterOn('W'), U'w');  // SDL's own keyboard is a US one
    const auto told = [&](std::initializer_list<SDL_Event> events) {
        Witness witness(stage);
        // The loop copies each event because the list's elements are const and SDL_PushEvent takes
        // a pointer to a mutable event.
        for (SDL_Event event : events) SDL_PushEvent(&event);
        window.poll(stage);
        return witness.seen.str();
    };

    struct Cap {
        char32_t character;
        SDL_Scancode place;
    };
    struct {
        const char* name;
        std::u32string_view letters;  // on the keys W, A, S, D and Q of a US keyboard
        Cap a, c, v;                  // the keys that are pressed with Ctrl to select, copy and paste
    } const keyboards[]{
        {"US", U"wasdq", {'a', SDL_SCANCODE_A}, {'c', SDL_SCANCODE_C}, {'v', SDL_SCANCODE_V}},
        {"French", U"zqsda", {'a', SDL_SCANCODE_Q}, {'c', SDL_SCANCODE_C}, {'v', SDL_SCANCODE_V}},
        {"Turkish F", U"guief", {'a', SDL_SCANCODE_F}, {'c', SDL_SCANCODE_V}, {'v', SDL_SCANCODE_C}},
        {"Dvorak", U",aoe'", {'a', SDL_SCANCODE_A}, {'c', SDL_SCANCODE_I}, {'v', SDL_SCANCODE_PERIOD}},
        {"Russian",
         U"\u0446\u0444\u044B\u0432\u0439",
         {U'\u0444', SDL_SCANCODE_A},
         {U'\u0441', SDL_SCANCODE_C},
         {U'\u043C', SDL_SCANCODE_V}},
    };
    for (const auto& [name, letters, a, c, v] : keyboards) {
        const auto forward = [&](uint32_t type, uint16_t with) {
            return key(letters[0], SDL_SCANCODE_W, type, with);
        };
        // Without Ctrl, the place decides: the French keyboard sends z, q, s, d and a from these
        // keys, yet the codes are still those of W, A, S, D and Q.
        EXPECT_EQ(
            told({forward(SDL_KEYDOWN, 0), key(letters[1], SDL_SCANCODE_A), key(letters[2], SDL_SCANCODE_S),
                  key(letters[3], SDL_SCANCODE_D), key(letters[4], SDL_SCANCODE_Q)}),
            "+87 +65 +83 +68 +81 ")
            << name;
        EXPECT_EQ(told({key(a.character, a.place, SDL_KEYDOWN, KMOD_LCTRL),
                        key(c.character, c.place, SDL_KEYDOWN, KMOD_RCTRL),
                        key(v.character, v.place, SDL_KEYDOWN, KMOD_LCTRL)}),
                  "+65 +67 +86 ")
            << name;
        // No key stays pressed if Ctrl is pressed or released before the key is released.
        EXPECT_EQ(told({key(a.character, a.place, SDL_KEYUP), forward(SDL_KEYDOWN, 0),
                        forward(SDL_KEYUP, KMOD_LCTRL)}),
                  "-65 +87 -87 ")
            << name;
    }
}

TEST(Window, MakesAFingerOfTheMouseWhereOnlyFingersCount) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window("test", 200, 100);
    Stage stage(200, 100, 96, false);
    stage.setTouchMode(true);
    window.poll(stage);
    Witness witness(stage);
    SDL_Event events[]{mouse(SDL_MOUSEMOTION, 1), mouse(SDL_MOUSEBUTTONDOWN, 2), mouse(SDL_MOUSEMOTION, 3),
                       mouse(SDL_MOUSEBUTTONUP, 4), mouse(SDL_MOUSEMOTION, 5)};
    for (auto& event : events) SDL_PushEvent(&event);
    window.poll(stage);
    // The moves to 1 and 5 happen while no button is held, so there is no finger that could report
    // them.
    EXPECT_EQ(witness.seen.str(), "finger0@2,0 finger0@3,0 finger0@4,0 ");
}

TEST(Window, KeepsTheStagesShapeAndCountsTheMouseFromItsCorner) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // The stage is the largest area of the given shape in the window of 200 by 100, and it is
    // centred. A shape of 1.6 leaves 20 free on the left, so the mouse at 60 is told as 40. A
    // shape of 4 leaves 25 free at the top, so a press at the window's upper edge has y = -25,
    // outside the stage.
    const std::tuple<double, int, int, const char*> cases[]{
        {2, 200, 100, "mouse0@60,0 "}, {1.6, 160, 100, "mouse0@40,0 "}, {4, 200, 50, "mouse0@60,-25 "}};
    for (const auto& [shape, width, height, seen] : cases) {
        Window window("test", 200, 100);
        Stage stage(200, 100);
        window.keepShape(shape);
        window.poll(stage);
        EXPECT_EQ(std::pair(stage.width(), stage.height()), std::pair(width, height));
        Witness witness(stage);
        SDL_Event press = mouse(SDL_MOUSEBUTTONDOWN, 60);
        SDL_PushEvent(&press);
        window.poll(stage);
        EXPECT_EQ(witness.seen.str(), seen);
    }
}

TEST(Window, OpensInASizeThatSuitsTheScreen) {
    const std::tuple<int, int, int, int> cases[]{
        {1366, 768, 1164, 728},  {1280, 800, 1216, 760},   {1920, 1080, 1280, 800},  {1920, 1048, 1280, 800},
        {3840, 1080, 1280, 800}, {2560, 1440, 1706, 1066}, {3840, 2160, 2560, 1600}, {1080, 1920, 1080, 675}};
    for (const auto& [screenWidth, screenHeight, width, height] : cases) {
        const double scale = Window::openingScale({1280, 800}, {screenWidth, screenHeight});
        // The products are cut to whole pixels, not rounded. A screen of 1366 by 768 gives 728 /
        // 800 = 0.91, which leaves 40 pixels of its height free, and 1280 * 0.91 = 1164.8 becomes
        // 1164. On the upright screen the width is the limit: 1080 / 1280 * 800 = 675.
        EXPECT_EQ(std::pair(int(1280 * scale), int(800 * scale)), std::pair(width, height));
    }
}

}  // namespace
