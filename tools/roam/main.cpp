// Plays the game with random actions, to find crashes and errors. tests/README.md explains the arguments:
// ./dev roam [asan] SEED ACTIONS [newcomer] [android|ios|firm] [hostile] [shown] [pressed]
#include <sys/time.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <set>

#include "platform/GameCenterIOS.h"
#include "tests/fixture/DeskPhone.h"
#include "tests/fixture/RandomPlayer.h"

namespace {

constexpr unsigned HangSeconds = 60;  // greatest CPU time of one action

// Lets reportCrash() print the actions so far. It is null until main() has created the player, so
// an earlier crash is reported without a story.
const RandomPlayer* playing = nullptr;

// Calls functions that are not allowed in a signal handler. This doesn't matter, since the program has failed
// anyway.
void reportCrash(int signal) {
    std::printf("FAILED: %s\n%s\n%s", signal == SIGVTALRM ? "an action takes too long" : strsignal(signal),
                CallStack::here().text().c_str(), playing ? playing->story().c_str() : "");
    // _exit() doesn't flush the output, so this must. It also skips the destructors, which could
    // fail again in a broken program.
    std::fflush(stdout);
    _exit(2);
}

void restartHangTimer() {
    // The zero interval makes the timer fire once. It counts only CPU time spent in the program's
    // own code, so waiting doesn't use it up, and each call replaces the time that was left.
    const itimerval timer{{}, {HangSeconds, 0}};
    setitimer(ITIMER_VIRTUAL, &timer, nullptr);
}

void list(const std::map<std::string, int>& counts) {
    for (const auto& [name, count] : counts) std::printf("%6d %s\n", count, name.c_str());
}

}  // namespace

// The sanitizers call these functions at the start. Aborting on an error raises SIGABRT, so their
// findings reach reportCrash() too and come with the story.
extern "C" const char* __asan_default_options() { return "abort_on_error=1:hard_rss_limit_mb=4000"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1:print_stacktrace=1"; }

int main(int argc, char** argv) {
    if (argc < 3)
        return std::puts("SEED ACTIONS [newcomer] [android|ios|firm] [hostile] [shown] [pressed]"), 1;
    const std::set<std::string> words(argv + 3, argv + argc);
    const int actions = std::atoi(argv[2]);
    for (const int signal : {SIGABRT, SIGVTALRM}) std::signal(signal, reportCrash);
#if !__has_feature(address_sanitizer)
    // With the address sanitizer these signals stay with its own handler, which prints a more
    // precise report and then aborts.
    for (const int signal : {SIGSEGV, SIGFPE, SIGILL}) std::signal(signal, reportCrash);
#endif

    DeskPhone phone;
    GameSetup setup;
    // Each of these replaces the whole setup, so the last match wins: "firm" beats "ios", which
    // beats "android". The role and `shown` must be set afterwards, or they would be lost.
    if (words.contains("android"))
        setup = phone.setup(DeviceKind::Android, std::string(GameCenterIOS::BUNDLE_ROW));
    if (words.contains("ios")) setup = phone.setup(DeviceKind::IOS, std::string(GameCenterIOS::BUNDLE_IOS));
    if (words.contains("firm")) setup = phone.setup(DeviceKind::Android, "com.yarrowingames.brakmoor.qe");
    if (words.contains("newcomer")) setup.role = hall::Role::Newcomer;
    setup.shown = words.contains("shown");

    RandomPlayer player(std::strtoull(argv[1], nullptr, 10), setup, words.contains("hostile"));
    playing = &player;
    try {
        // Plays one action at a time, so that each gets the full HangSeconds.
        for (int i = 0; i < actions; ++i) restartHangTimer(), player.play(1);
    } catch (...) {
        std::printf("FAILED: %s\n%s", describe(std::current_exception()).c_str(), player.story().c_str());
        return 1;
    }
    if (words.contains("pressed")) list(player.pressed);
    list(player.uncaught);
    std::printf("Nothing found in %d actions, with %d battles and %zu different controls.\n", actions,
                player.battles, player.pressed.size());
}
