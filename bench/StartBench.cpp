/*
 * Times the loading of the start's tables through StaticDataMapping against bare work on their
 * files, which are read, unpacked with LZMA and parsed as JSON one after another.
 */
#include "bench/Bench.h"
#include "content/StaticDataMapping.h"
#include "data/Tables.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/JsonView.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"

namespace {

void loadAll() {
    // Drops the tables of the previous round, since each round must load them anew.
    StaticDataMapping::instance()->removeAll();
    StaticDataMapping::instance()->loadAll();
    while (!StaticDataMapping::instance()->isComplete()) rt().loop.runFor(0);
}

std::vector<std::string> loaded() {
    std::vector<std::string> files;
    for (const RowType& type : rowTypes()) {
        // A table named "tank" gives "assets/db/tank.db".
        if (type.loadedAtStart) files.push_back("assets/db/" + type.table + ".db");
    }
    return files;
}

// Baseline: reading, unpacking and parsing the files of these tables.
const Bench start("all tables of the start", [](const Compare& compare) {
    const SystemRuntime system({.version = "1", .folder = "brakmoor-bench"});
    loadAll();
    const std::vector<std::string> files = loaded();
    JsonReader reader;
    compare(
        [&] {
            for (const std::string& file : files) {
                doNotOptimize(reader.read(view(unlzma(*rt().files.read(Root::App, file)).bytes)));
            }
        },
        loadAll);
    // The singletons are dropped while `system` still exists.
    dropSingles();
});

}  // namespace
