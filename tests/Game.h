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
    bool drawn = false;   // draws with the real graphics card, which picture() needs
    bool toLobby = true;  // if true, the constructor waits until the lobby is open
    bool shown = false;   // in each frame, redraws only what has changed; needed for differenceToRedraw()
    int64_t delayMs = 0;  // how long a message takes from the client to its servers, or back
    std::function<void(Game&)> prepare;  // sets up the hall and the role, once, before the client starts
    std::function<void(TestRuntime&)> setUpDevice;  // called before each start of the client
};

// The whole game in one process: the real client with its own files, the hall and the battle server. Its
// clock jumps, so a test needn't wait.
//
//     Game game({.prepare = [](Game& game) { game.role().profile.money = 3; }});
//     game.press("fuel_button");  // the name of a view, or a text; see Hands.h
//     game.press("yes");
//     game.see("STORE_TITLE");
//     EXPECT_EQ(game.requestsOf<XMO_Energy_Buy>().size(), 1u);
//
// Functions that wait for something throw after `patienceMs` of the game's time, and say what was in the way.
// An uncaught error, a failed assertion, a missing file and a text key on the screen also throw, unless the
// test expects errors. No offer, gift or reminder opens a window by itself, unless the test asks for it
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
    void key(uint32_t key, bool down);  // presses or releases a key; used to hold several keys at once
    void see(const std::string& sign) { _hands.see(sign), finish(); }
    void waitUntilGone(const std::string& sign) { _hands.waitUntilGone(sign), finish(); }
    bool sees(const std::string& sign) const { return Hands::sees(sign); }
    std::string text(const std::string& sign);  // returns the text of this view, or of the texts inside it
    std::string screen() const;                 // the visible views and their texts, one per line

    // --- Time ---
    void wait(int64_t ms);  // runs the game frame by frame
    void skip(int64_t ms);  // jumps ahead in steps of 20 seconds, so that hours pass in a moment
    void until(const std::function<bool()>& done, const std::string& what = "the condition");
    void awaitState(StateType state);
    // Waits until no request, file, waiting sign or loading is pending, and half a second more.
    void settle();

    // --- Looking ---
    Image image();
    void picture(const std::string& name);  // saves build/shots/NAME.png, if the game is drawn
    // The largest difference, from 0 to 255, between a pixel on the screen and the same pixel redrawn from
    // scratch. Only for a game that is `shown`.
    int differenceToRedraw();
    // Returns errors in the layout, such as labels wider than their box, or controls outside the window.
    std::vector<std::string> flaws() const;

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

    // --- Start and end ---
    void restart();      // starts the client again with the same stored files; `toLobby` applies again
    void killServers();  // breaks all connections, and refuses new ones
    void openServers();  // starts the servers again with what the hall has saved

    // If true, errors are handled as in the real program, and collected in `errors`.
    bool expectsErrors = false;
    std::vector<std::string> errors;
    // Files that the client has read, except those that it has downloaded or saved.
    std::vector<std::string> filesRead;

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
