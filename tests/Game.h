#pragma once
#include "peers/hall/Hall.h"
#include "peers/hands/Hands.h"
#include "runtime/display/Image.h"
#include "shell/State.h"
#include "tests/TestRuntime.h"

class Game;

struct GameSetup {
    hall::Role::Kind role = hall::Role::Veteran;
    DeviceKind device = DeviceKind::Desktop;
    std::string bundle = "com.yarrowingames.brakmoor";
    int width = 1024, height = 640;
    bool drawn = false;   // on a real card, so that picture() has something to show
    bool toLobby = true;  // false: returns when the game has been started
    bool shown = false;   // draws each frame as the program does; needed for differenceToRedraw()
    int64_t delayMs = 0;  // each way between the client and its servers
    std::function<void(Game&)> prepare;  // sets up the hall and the role, once, before the client starts
    std::function<void(TestRuntime&)> setUpDevice;  // sets up extensions, files and pages before each start
};

// The whole game in one process, on a clock that jumps: the real client with the files that it ships, the
// hall and the battle server.
//
//     Game game({.prepare = [](Game& game) { game.role().profile.money = 3; }});
//     game.press("fuel_button");  // Hands.h explains what a sign is
//     game.press("yes");
//     game.see("STORE_TITLE");
//     EXPECT_EQ(game.requestsOf<XMO_Energy_Buy>().size(), 1u);
//
// Everything that waits throws after `patienceMs` of the game's time, and says what was in the way. An
// uncaught error, a failed assertion, a missing file and a text key on the screen also throw, unless the test
// expects errors. No offer, gift or reminder opens a window by itself, unless the test asks for it
// (fixture/PopUps.h).
class Game {
public:
    explicit Game(GameSetup setup = {});
    ~Game();
    Game(const Game&) = delete;

    GameSetup setup;
    int64_t patienceMs = 30'000;

    hall::Hall& hall() { return *_hall; }
    hall::Role& role() { return *_hall->find(_roleId); }  // the player's role in the hall
    TestRuntime& runtime();
    StateType state() const;

    // --- The player's actions ---
    void press(const std::string& sign) { _hands.press(sign), finish(); }
    void pressAt(glm::dvec2 pixel) { _hands.pressAt(pixel), finish(); }
    void type(const std::string& text) { _hands.type(text), finish(); }
    void drag(const std::string& sign, glm::dvec2 pixels, int64_t holdMs = 0) {
        _hands.drag(sign, pixels, holdMs), finish(holdMs);
    }
    void wheel(const std::string& sign, int notches) { _hands.wheel(sign, notches), finish(); }
    void hold(uint32_t key, int64_t ms = 70) { _hands.hold(key, ms), finish(ms); }
    void key(uint32_t key, bool down);  // for pressing several at once
    void see(const std::string& sign) { _hands.see(sign), finish(); }
    void waitUntilGone(const std::string& sign) { _hands.waitUntilGone(sign), finish(); }
    bool sees(const std::string& sign) const { return Hands::sees(sign); }
    std::string text(const std::string& sign);  // of that view, or of the texts inside it
    std::string screen() const;                 // the visible views and their texts, one per line

    // --- Time ---
    void wait(int64_t ms);  // frame by frame
    void skip(int64_t ms);  // in leaps of 20 seconds: hours pass in a moment
    void until(const std::function<bool()>& done, const std::string& what = "the condition");
    void awaitState(StateType state);
    void settle();  // until no request, file, waiting sign or loading is pending, and half a second more

    // --- Looking ---
    Image image();
    void picture(const std::string& name);  // saves build/shots/NAME.png, if the game is drawn
    // The largest difference, from 0 to 255, between a pixel on the screen and the same pixel redrawn from
    // scratch. Only for a game that is `shown`.
    int differenceToRedraw();
    std::vector<std::string> flaws() const;  // labels wider than their box, controls outside the window

    // --- The hall's side ---
    template <class Request>
    std::vector<Ref<Request>> requestsOf() const {  // the oldest first
        std::vector<Ref<Request>> found;
        for (const auto& request : requests) {
            if (auto typed = std::dynamic_pointer_cast<Request>(request)) found.push_back(std::move(typed));
        }
        return found;
    }
    std::vector<Ref<XMO_Interface>> requests;                    // all requests that the hall has received
    std::vector<Ref<hall::ClientConnection>> battleConnections;  // all connections to the battle server

    // --- Ends and beginnings ---
    void restart();      // starts the client again on the same storage, as far as `setup` says
    void killServers();  // all lines break, and new ones are refused
    void openServers();  // starts them again from what the hall has saved

    bool expectsErrors = false;  // errors are handled as in the real program, and collected here
    std::vector<std::string> errors;
    std::vector<std::string> filesRead;  // only files that the client ships

private:
    struct Client;
    struct Wire;
    struct HallClock;

    void start(const std::map<std::string, Bytes>& storage);
    void makeHall(std::string_view saved);
    void connect(FakePeer& peer);
    void carry();
    void frame();
    void finish(int64_t longerMs = 0);
    void check();
    [[noreturn]] void fail(const std::string& why);

    const std::unique_ptr<HallClock> _clock;
    std::unique_ptr<hall::Hall> _hall;
    uint32_t _roleId = 0;
    bool _serving = true;
    std::vector<Ref<Wire>> _wires;
    std::unique_ptr<Client> _client;
    Hands _hands;
};
