// Measures the whole client with its servers. Baseline: a program that only opens a window.
#include <chrono>
#include <filesystem>

#include "bench/Bench.h"
#include "runtime/system/Files.h"
#include "tests/app/Process.h"

namespace {

// Both servers are started before either address is awaited, so they start up side by side. The
// order of the members matters: each address is the last word of a line that its server prints.
struct GameServers {
    const std::filesystem::path data = std::filesystem::temp_directory_path() / "brakmoor-bench";
    Process content{{"peers/content/brakmoor-content", "0", appFolder().string()}};
    Process hall{{"peers/hall/brakmoor-hall", "0", "veteran", "quiet", "--battle-seconds=4"}};
    const std::string contentAt = lastWord(content.await("content at")),
                      hallAt = lastWord(hall.await("listening"));

    // Runs after the servers have been started, so these variables reach only programs started
    // later. A video driver that is already set is kept; the other two are replaced, so that the
    // client connects without a proxy and stores its data in the temporary folder.
    GameServers() {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("no_proxy", "127.0.0.1", 1);
        setenv("XDG_DATA_HOME", data.c_str(), 1);
    }
    // The folder's name is fixed, so the next bench would otherwise find what this one's clients
    // stored.
    ~GameServers() { std::filesystem::remove_all(data); }
    // Without a space, rfind returns npos, and npos + 1 is 0, so the whole line is returned.
    static std::string lastWord(const std::string& line) { return line.substr(line.rfind(' ') + 1); }

    std::vector<std::string> client() const {
        return {"brakmoor-hands", "--accept-agreement=1", "--content=" + contentAt, "--hall=" + hallAt};
    }
    // Blocks until the game prints the same line, so orders are carried out one after another.
    static void order(Process& game, const std::string& line) { game.say(line), game.await(line); }
    static void see(Process& game, const std::string& name) { order(game, "see " + name); }
};

// The process is a temporary, destroyed at the end of the statement, so its end is measured too,
// like that of the game.
void openWindow() { Process({"bench/bare-window"}).await("here"); }

const Bench splash("from the start to the splash", [](const Compare& compare) {
    const GameServers servers;
    compare(openWindow, [&] {
        Process game(servers.client());
        GameServers::see(game, "splash");
    });
});

const Bench greeting("from the start to the greeting's answer", [](const Compare& compare) {
    GameServers servers;
    compare(openWindow, [&] {
        const Process game(servers.client());
        // Watches the output of the hall server, not that of the client.
        servers.hall.await("a player is here");
    });
});

const Bench memory("resident memory at the sign-in", [](const Compare&) {
    const GameServers servers;
    Process window({"bench/bare-window"}), game(servers.client());
    window.await("here");
    GameServers::see(game, "exhibition");
    printResult("resident memory at the sign-in", "%7.0f MB   baseline %7.0f MB", residentMB(game.pid()),
                residentMB(window.pid()));
});

// Stops after eight battles, since the test player then has no fuel left.
const Bench battles("the real program in eight battles", [](const Compare&) {
    const GameServers servers;
    Process window({"bench/bare-window"}), game(servers.client());
    window.await("here");
    GameServers::order(game, "reach next_button");
    for (int battle = 1; battle <= 8; ++battle) {
        GameServers::order(game, "reach battle_button");
        GameServers::order(game, "reach MAP_SALTMERE");
        // Waits for the loading screen, which appears after the spent fuel has been shown.
        GameServers::see(game, "loading");
        const auto start = std::chrono::steady_clock::now();
        GameServers::see(game, "out_button");
        // Taken before the wait below, which therefore doesn't count as loading.
        const std::chrono::duration<double, std::milli> way = std::chrono::steady_clock::now() - start;
        GameServers::order(game, "wait 2500");
        printResult("battle " + std::to_string(battle), "%7.0f ms of loading, %.0f MB above a bare window",
                    way.count(), residentMB(game.pid()) - residentMB(window.pid()));
        GameServers::order(game, "press SCORE_CONTINUE");
        // Each round must end where battle_button can be reached again.
        GameServers::order(game, "reach top/back_button");
    }
});

}  // namespace
