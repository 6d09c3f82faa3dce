// Measures work that is done only once in a run, and the memory that a long run accumulates. The servers work
// in the same process, so the real program needs slightly less time and memory.
#include <malloc.h>
#include <unistd.h>

#include <future>

#include "bench/Bench.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/system/Worker.h"
#include "tests/app/Process.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/Hangar.h"
#include "tests/fixture/Tour.h"

namespace {

// Measures this thread's CPU time since construction: the total, and the most between two frames.
class Stopwatch {
public:
    double total() const { return threadCpuMs() - _start; }
    double longest = 0;

private:
    const double _start = threadCpuMs();
    double _last = _start;
    const Subscription _frames = rt().loop.onFrame([this] {
        const double now = threadCpuMs();
        longest = std::max(longest, now - std::exchange(_last, now));
    });
};

// Makes `Game` unpack and decode files on other threads, as the real program does. The clock of `Game` jumps,
// so these threads would finish too late. Therefore, every frame waits for them. This takes no CPU time, so
// it isn't measured.
class DecodingWorker {
public:
    DecodingWorker() { rt().worker = &_worker; }
    ~DecodingWorker() {
        catchUp();
        rt().worker = nullptr;
    }

private:
    void catchUp() {
        for (const Worker::Lane lane : {Worker::Files, Worker::Pictures}) {
            const auto done = make<std::promise<void>>();
            _worker.add([] {}, [done] { done->set_value(); }, lane);
            done->get_future().wait();
        }
    }
    Worker _worker;
    const Subscription _frames = rt().loop.onFrame([this] { catchUp(); });
};

double aboveBareWindow() {
    static const double bare = [] {
        Process window({"bench/bare-window"});
        window.await("here");
        return residentMB(window.pid());
    }();
    return residentMB(getpid()) - bare;
}

// Frees the records and the in-memory files of the test runtime, which the real game doesn't have.
void forgetRecords(Game& game) {
    game.requests.clear();
    game.filesRead.clear();
    game.battleConnections.clear();
    game.runtime().files.app.clear();
    std::erase_if(game.runtime().audio.voices, [](const auto& voice) { return !voice->playing; });
}

// Draws 450 frames, as the program would in 15 seconds. The painter removes a cached picture only after a
// number of drawn frames, and a test draws only the frames that it looks at.
void drawFifteenSeconds(Game& game) {
    for (int frame = 0; frame < 450; ++frame) doNotOptimize(game.image());
}

const GameSetup Drawn{.width = 1280, .height = 800, .drawn = true};

// Visits all screens ("stops") of the test tour that need no setup, in the same game.
void tour(Game& game, const std::function<void(const Stop&)>& visit) {
    for (const Stop* stop : Stop::all()) {
        if (!stop->plain) continue;
        if (!Stop::goHome(game)) game.restart();
        visit(*stop);
    }
}

void printWorst(const std::string& name, const std::multimap<double, std::string>& times) {
    std::string worst;
    for (auto at = times.rbegin(); at != times.rend() && std::distance(times.rbegin(), at) < 4; ++at)
        worst += ", " + at->second + " " + numberText(std::round(at->first));
    printResult(name, "%7.1f ms in the middle of %zu%s", std::next(times.begin(), times.size() / 2)->first,
                times.size(), worst.c_str());
}

const Bench openings("the tour's first openings", [](const Compare&) {
    Game game;
    for (const char* time : {"first", "second"}) {
        std::multimap<double, std::string> times;
        tour(game, [&](const Stop& stop) {
            const DecodingWorker asTheProgram;
            const Stopwatch watch;
            stop.visit(game);
            if (game.state() == StateType::ExhibitionState) times.emplace(watch.longest, stop.name);
        });
        printWorst(std::string("a stop's longest frame, the ") + time + " time", times);
    }
});

// The map's painting is the largest picture of the game, and must be uploaded to the GPU.
const Bench worldMap("the land war's map, drawn", [](const Compare&) {
    const FastSoftwareRendering asTheProgram;
    Game game(Drawn);
    const DecodingWorker decoder;
    for (int frame = 0; frame < 3; ++frame) doNotOptimize(game.image());
    const Stopwatch watch;
    lobby().enterLandWarUI();
    for (int frame = 0; frame < 60; ++frame) doNotOptimize(game.image());
    const double usual = watch.total() / 60;
    if (!game.sees("svg_MID")) throw Error("the map has not opened");
    printResult("the map's first opening", "%7.1f ms the longest frame, %.1f ms the usual", watch.longest,
                usual);
});

const Bench pictures("the tour's pictures, 1280 x 800, and its memory", [](const Compare&) {
    const FastSoftwareRendering asTheProgram;
    Game game(Drawn);
    std::multimap<double, std::string> times;
    tour(game, [&](const Stop& stop) {
        stop.visit(game);
        double best = INFINITY;
        for (int frame = 0; frame < 4; ++frame) {
            const auto start = std::chrono::steady_clock::now();
            doNotOptimize(game.image());
            best = std::min(best, (std::chrono::steady_clock::now() - start) /
                                      std::chrono::duration<double, std::milli>(1));
        }
        times.emplace(best, stop.name);
        forgetRecords(game);
    });
    printWorst("a stop's picture, drawn and read back", times);
    Stop::goHome(game);
    drawFifteenSeconds(game);
    printResult("memory after the tour", "%7.0f MB above a bare window", aboveBareWindow());
});

const Bench carousels("the carousels' next tank and next paint", [](const Compare&) {
    const FastSoftwareRendering asTheProgram;
    Game game(Drawn);
    const auto measure = [&](const std::string& name, const std::string& card) {
        hangar::choose(game, card);
        const UIView& strip = *Hands::view("scrollbar");
        double total = 0, longest = 0;
        for (int turn = 0; turn < 6; ++turn) {
            const std::string before = game.screen();
            const Stopwatch watch;
            game.pressAt(strip.absCenterPos() + glm::dvec2(strip.find(card)->width(), 0));
            game.settle();
            total = std::max(total, watch.total()), longest = std::max(longest, watch.longest);
            if (game.screen() == before) throw Error("the carousel has not turned");
        }
        printResult(name, "%7.1f ms at most, the longest frame %.1f ms", total, longest);
    };
    hangar::enterGarage(game);
    measure("the next tank, for the first time", "garage_button_01");
    Stop::goHome(game);
    hangar::enterExterior(game);
    measure("the next paint, for the first time", "pattern_button_02");
});

const Bench hitches("a battle's first times", [](const Compare&) {
    const FastSoftwareRendering asTheProgram;
    Game game(Drawn);
    std::optional<Fight> fight;
    const Stopwatch loading;
    fight.emplace(game, FightTerms{.skills = {{.id = arena::SkillId::CarpetStrike, .slot = 1},
                                              {.id = arena::SkillId::HardenedPlates, .slot = 2}},
                                   .calm = true});
    printResult("the way into the first battle", "%7.0f ms", loading.total());
    arena::Fighter& foe = fight->duel();
    for (int frame = 0; frame < 3; ++frame) doNotOptimize(game.image());
    const auto measure = [&](const std::string& name, const std::function<void()>& deed) {
        deed();
        const Stopwatch watch;
        for (int frame = 0; frame < 60; ++frame) {
            doNotOptimize(game.image());
            if (frame == 4) game.key(' ', false), game.key('1', false), game.key('2', false);
        }
        printResult(name, "%7.1f ms the longest frame, %.1f ms the usual", watch.longest, watch.total() / 60);
    };
    measure("while nothing happens", [] {});
    measure("the first shot", [&] { game.key(' ', true); });
    measure("the first explosion", [&] {
        fight->server().combat.hurt(foe, fight->fighter(), {arena::Hit::Shell, 99'999, foe.position()});
    });
    measure("the first bomber", [&] { game.key('1', true); });
    measure("the first shield", [&] { game.key('2', true); });
});

double heapMB() { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20); }

const Bench battles("memory in twenty battles, and in an hour", [](const Compare&) {
    const FastSoftwareRendering asTheProgram;
    Game game(Drawn);
    const auto measure = [&](const std::string& where) {
        drawFifteenSeconds(game);
        printResult(where + ", minute " + std::to_string(game.hall().ms() / 60'000),
                    "%7.0f MB above a bare window, %.1f MB of heap", aboveBareWindow(), heapMB());
    };
    for (int battle = 1; battle <= 20; ++battle) {
        // All measured battles are on the same map. The results still vary a little, since the tanks are
        // random and each model and skin takes memory.
        const bool measured = battle % 8 == 4;
        Fight fight(game, {.map = uint32_t(2 - battle % 2)});
        for (int part = 0; part < 4; ++part)
            forgetRecords(game), fight.play(34'000), doNotOptimize(game.image());
        if (measured) measure("in battle " + std::to_string(battle));
        fight.playOut();
        fight.leave();
        for (const char* page : {"garage", "store", "goals"}) {
            const auto stop = std::ranges::find(Stop::all(), page, &Stop::group);
            if (stop != Stop::all().end() && Stop::goHome(game))
                (*stop)->visit(game), doNotOptimize(game.image());
        }
        forgetRecords(game);
        if (measured && Stop::goHome(game)) measure("on the main page after it");
    }
});

}  // namespace
