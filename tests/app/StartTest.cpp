/*
 * Drives the finished game as a separate process, together with the content server and the hall
 * server, and judges it by the lines these programs print and by their exit codes. Play starts
 * both servers first, reads their addresses from their output and hands them to the game. The
 * tests then send orders such as press or see and wait for lines that show how far the game has
 * come. Proxy catches web requests that would leave the machine. Both helpers work through
 * environment variables, which a program inherits when it starts, so they must exist before the
 * game does.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>

#include <filesystem>
#include <fstream>

#include "runtime/system/Files.h"
#include "tests/app/Process.h"

namespace fs = std::filesystem;

namespace {

const std::string Lobby = "exhibition";

// Runs the real program with the real servers from peers/. Saves screenshots in the folder pictures/, which
// is beside the build.
struct Play {
    // The process id keeps two test runs at the same time out of each other's folder. Within one
    // run the path is the same each time, so a Play relies on the one before it having removed the
    // folder.
    const fs::path data = fs::path(testing::TempDir()) / ("brakmoor-play-" + std::to_string(getpid()));
    // Optional, because the servers start only once the constructor has set the environment.
    // Giving one of them a new value with emplace() destroys the old Process before it makes the
    // next.
    std::optional<Process> content, hall, game;
    std::string contentAt, hallAt, paymentsAt;

    Play() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        setenv("no_proxy", "127.0.0.1", 1);
        setenv("LANG", "en", 1);  // the tests expect English texts, whatever the machine's language is
        setenv("XDG_DATA_HOME", data.c_str(), 1);
        openContent();
        openHall("0");
    }
    ~Play() {
        game.reset();  // first, since it may still write to `data`
        fs::remove_all(data);
    }

    void openContent(std::vector<std::string> faults = {}) {
        std::vector<std::string> command{"peers/content/brakmoor-content", "0", appFolder().string()};
        command.insert(command.end(), faults.begin(), faults.end());
        content.emplace(command);
        contentAt = content->await("content at ").substr(11);
    }
    // Takes "0" for a first start and a real port to bring the hall back at an address that a
    // running game already knows.
    void openHall(const std::string& port) {
        hall.emplace(std::vector<std::string>{"peers/hall/brakmoor-hall", port, "veteran", "quiet",
                                              "--now=1773140400", "--battle-seconds=12"});
        const std::string line = hall->await("listening on ");
        hallAt = line.substr(line.rfind(' ') + 1);
        paymentsAt = hall->await("payments are taken at ").substr(22);
    }

    // Uses the addresses as they are at this moment, so a test that wants other servers or faults
    // must change them first. A second call replaces the running game but keeps `data`, which lets
    // a test look at a later start.
    Process& start(bool accepts = true) {
        std::vector<std::string> command{"brakmoor-hands", "--content=" + contentAt, "--hall=" + hallAt};
        if (accepts) command.push_back("--accept-agreement=1");
        game.emplace(command);
        return *game;
    }
    void startPhone(const std::string& device) {
        game.emplace(std::vector<std::string>{"brakmoor-phone", device, paymentsAt, "--hands",
                                              "--content=" + contentAt, "--hall=" + hallAt,
                                              "--accept-agreement=1"});
    }
    void see(const std::string& name, const std::string& picture) {
        const fs::path folder = appFolder().parent_path() / "pictures";
        fs::create_directories(folder);
        tell("see " + name);
        tell("picture " + (folder / (picture + ".png")).string());
    }
    // Only sends the order, unlike tell(). The tests wait for what the press leads to instead.
    void press(const std::string& name) { game->say("press " + name); }
    void tell(const std::string& order) {
        game->say(order);
        // Waits for the game to repeat the order, which keeps the next order from overtaking this
        // one.
        game->await(order);
    }
};

TEST(Start, TheShippedProgramTakesNoTestCommands) {
    Process game({"brakmoor", "--hands"});
    game.await("unknown option --hands");
    EXPECT_EQ(game.code(), 1);
}

TEST(Start, ShowsTheAgreementAndDownloadsTheContentOnlyOnce) {
    Play play;
    play.openContent({"renewed", ".png"});
    play.start(false);
    play.see("AGREEMENT_ACCEPT", "agreement");
    play.press("AGREEMENT_ACCEPT");
    play.see("splash", "splash");
    play.see("loading", "download");
    play.see(Lobby, "lobby");

    // The agreement is not pressed this time, so reaching the lobby also shows that the first
    // answer was kept.
    play.start(false).await("_state:2");
    // The client skips the states for downloads, since it has all files.
    EXPECT_NE(play.game->await("_state:").find("_state:5"), std::string::npos);
    play.see(Lobby, "lobby-again");
}

TEST(Start, LeadsFromTheFirstStartThroughABattleToItsResult) {
    Play play;
    play.start(false);
    play.press("AGREEMENT_ACCEPT");
    play.see(Lobby, "before-the-battle");
    for (const char* control : {"next_button", "battle_button", "MAP_SALTMERE"})
        play.tell(std::string("reach ") + control);
    play.see("SCORE_CONTINUE", "scoreboard");
    play.press("SCORE_CONTINUE");
    play.see("GAMERESULT_TOTAL_SPOILS", "result");
}

TEST(Start, TheHallKeepsASavedWorldThatItCannotRead) {
    const fs::path folder = fs::path(testing::TempDir()) / ("brakmoor-world-" + std::to_string(getpid()));
    const fs::path world = folder / "world.json";
    const auto answer = [&] {
        Process hall({"peers/hall/brakmoor-hall", "0", world.string()});
        const std::string line = hall.await("");
        EXPECT_NE(line.find(world.string()), std::string::npos) << line;
        // A hall that listens goes on running and has no exit code yet, so 0 stands for it.
        return line.find("listening") == std::string::npos ? hall.code() : 0;
    };
    fs::create_directories(world);  // a folder can't be read as a file
    EXPECT_EQ(answer(), 1);
    fs::remove(world);
    for (const std::string content : {"", R"({"roles":[{"kind":)", R"({"worlds":[]})"}) {
        SCOPED_TRACE(content);
        // The unnamed stream is closed at the end of the statement, so the hall finds the whole
        // content in the file.
        std::ofstream(world) << content;
        EXPECT_EQ(answer(), 1);
        std::stringstream now;
        now << std::ifstream(world).rdbuf();
        EXPECT_EQ(now.str(), content);
    }
    fs::remove_all(folder);
}

// Programs started while this object exists send it all their web requests, except those to 127.0.0.1.
class Proxy {
public:
    Proxy() {
        // The port stays 0, which lets the system choose a free one. getsockname() then writes the
        // chosen port into `at`, where the URL takes it from.
        sockaddr_in at{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof at;
        auto* const address = reinterpret_cast<sockaddr*>(&at);
        EXPECT_TRUE(!bind(_socket, address, size) && !listen(_socket, 16) &&
                    !getsockname(_socket, address, &size));
        const std::string url = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port));
        for (auto& [name, before] : _variables) {
            // An empty optional records that the variable was not set, so the destructor removes
            // it again instead of leaving it empty.
            if (const char* value = getenv(name)) before = value;
            setenv(name, url.c_str(), 1);
        }
    }
    ~Proxy() {
        for (const auto& [name, before] : _variables)
            before ? setenv(name, before->c_str(), 1) : unsetenv(name);
        close(_socket);
    }
    bool isCalled(int withinMs) const {
        // A waiting connection makes a listening socket readable. It is never accepted, so a later
        // call would still report it. With 0 the function answers at once.
        pollfd caller{_socket, POLLIN, 0};
        return poll(&caller, 1, withinMs) > 0;
    }

private:
    const int _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::pair<const char*, std::optional<std::string>> _variables[2]{{"http_proxy", {}}, {"https_proxy", {}}};
};

TEST(Start, ADesktopThatPlaysAgainstThisMachineSendsNothingElsewhere) {
    // Must come before the game starts, or the game would not inherit the proxy variables.
    const Proxy elsewhere;
    Play play;
    play.hall->end();  // usually, the client sends a report when it can't reach the hall
    play.start();
    for (int attempt = 0; attempt < 2; ++attempt) {
        play.game->await("NETWORK_ERROR_CONNECT_FAILED");
        play.press("yes");
    }
    EXPECT_FALSE(elsewhere.isCalled(0));

    // Only 127.0.0.1 counts as this machine, so with "localhost" the client does send its report.
    play.hallAt.replace(0, play.hallAt.find(':'), "localhost");
    play.start();
    EXPECT_TRUE(elsewhere.isCalled(120'000));
}

TEST(Start, ShowsTheAddressOfAPageThatNoBrowserOpens) {
    Play play;
    const fs::path folder = play.data / "bin";
    const std::string path = getenv("PATH");
    fs::create_directories(folder);
    // Stands for a browser that fails unless it inherits a socket. The test needs it to fail: an inherited
    // socket would keep the player online after the game's end.
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\nls -l /proc/$$/fd | grep -q socket: || exit 3\n";
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    // The folder goes in front, so its xdg-open is found before a real one. The game has its own
    // copy of the variable once it has started, so the old value can return right away.
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);
    play.start();
    setenv("PATH", path.c_str(), 1);
    for (const char* control : {"MAIN_OPTION", "others", "service_button"}) play.press(control);
    play.see("~/legal/terms", "no-browser");
}

TEST(Start, EndsWithoutTheAgreementAndAsksAgain) {
    Play play;
    for (int time = 0; time < 2; ++time) {
        play.start(false);
        play.game->say("press AGREEMENT_DECLINE");
        play.game->await("declined");
        EXPECT_EQ(play.game->code(), 0);
    }
}

TEST(Start, GoesOnWithoutAPictureButNotWithoutTheListsOrATable) {
    // `fault` is applied to `file`, `news` goes with "renewed", and `seen` is what the player must
    // end up with: an error with a way to retry, or the lobby.
    struct Case {
        std::string fault, file, news, seen;
    };
    const std::string unreachable = "Can't reach the game server. Check your connection and try again.";
    for (const auto& [fault, file, news, seen] : {Case{"missing", "version.inf", "", unreachable},
                                                  {"damaged", "list.inf", ".png", unreachable},
                                                  {"cut", "tank_model.db", ".db", unreachable},
                                                  {"cut", "ru.png", "ru.png", Lobby}}) {
        // A new Play for each case begins with an empty data folder, so files from the case before
        // can't hide the fault.
        Play play;
        play.openContent({fault, file, "renewed", news});
        play.start();
        play.see(seen, "content-without-" + file);
        if (seen == Lobby) continue;
        play.press("yes");
        play.game->await("_state:2");
    }
}

TEST(Start, ReportsAHallThatRefusesOrDiesAndStartsAgain) {
    Play play;
    play.hall->end();
    play.start();
    play.see("Can't reach the game server. Check your connection and try again.", "hall-refuses");
    // The running game retries the address it was started with, so the hall must return at the
    // same port.
    play.openHall(play.hallAt.substr(play.hallAt.rfind(':') + 1));
    play.press("yes");
    play.see(Lobby, "hall-answers");
    play.hall->end();
    play.see("The connection was lost. Try again.", "hall-dies");
    play.press("yes");
    play.game->await("_state:2");
}

// Some maps reach a phone only as packages, which come from the same folder that a desktop reads.
TEST(Start, APhonePlaysEveryMapOfTheBuiltFolder) {
    Play play;
    play.startPhone("android");
    play.see(Lobby, "phone-maps");
    play.tell("reach next_button");
    play.tell("reach battle_button");
    play.see("~New battlefields", "phone-download");
    play.press("yes");
    for (const std::string map : {"MAP_TARNBRIDGE", "MAP_HARROW", "MAP_SALTMERE"}) {
        if (map == "MAP_TARNBRIDGE") play.tell("drag -500 0 scrollbar");
        play.tell("miss ~Downloading");
        play.tell("press " + map);
        play.see("SCORE_CONTINUE", "phone-" + map);
        play.press("SCORE_CONTINUE");
        play.tell("see GAMERESULT_TOTAL_SPOILS");
        play.tell("reach continue_button");
        play.tell("reach battle_button");
    }
}

// This is the only test that sends receipts and payment notices to the hall over a real network connection.
TEST(Start, APhoneOnTheDeskBuysDiamonds) {
    for (const std::string device : {"android", "ios", "android:qe"}) {
        Play play;
        play.startPhone(device);
        // Without a colon find() gives npos, and npos + 1 is 0, so "android" stays whole, while
        // "android:qe" becomes "qe".
        const std::string name = "phone-" + device.substr(device.find(':') + 1);
        if (device != "android") {  // the phone's game service or the app store asks the player to sign in
            play.see("phone_yes", name + "-sign-in");
            // Refuses on "ios" and agrees on "android:qe", since the lobby must open either way.
            play.press(device == "ios" ? "phone_no" : "phone_yes");
        }
        play.see(Lobby, name);
        play.press("store_button");
        // Closes a tip about the season's end. In the edition "qe", this tip comes later.
        if (device != "android:qe") play.press("OK");
        play.press("tab_button_03");
        play.press("merchandise_button_01/buy_button");
        play.see("phone_yes", name + "-pay");
        play.press("phone_yes");
        play.hall->await("has paid");
    }
}

}  // namespace
