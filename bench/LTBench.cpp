/*
 * Compares 10,000 calls of LT(), which gets its size, colour and alignment by name, with building
 * the pieces directly from ready values.
 */
#include "bench/Bench.h"
#include "content/LT.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"

namespace {

// Texts like those that a battle writes every second. Baseline: creating the same LTPieces without LT().
const Bench texts("10,000 texts of the HUD, not laid out", [](const Compare& compare) {
    const SystemRuntime system({.version = "bench", .bundleId = "bench", .folder = "brakmoor-bench"});
    LTOption::init();
    LTOption::setLanguage();
    // Lets the event loop run after the language is set and before anything is measured.
    rt().loop.runFor(100);
    compare(
        [] {
            for (int i = 0; i < 10'000; ++i) {
                const TextFormat format{.size = 24, .rgb = 0xD0CABD};
                doNotOptimize(LTPieces{TextRun{"ENDS IN", format}, TextRun{" 2:05", format}, "left"});
            }
        },
        [] {
            for (int i = 0; i < 10'000; ++i)
                doNotOptimize(LT("ENDS IN 2:05", "T24", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"}));
        });
    // Comes before the end of the scope, while the runtime still exists.
    dropSingles();
});

}  // namespace
