/*
 * Keeps the texts logged so far in a set behind a mutex, so several threads may call it.
 */
#include "runtime/base/Unbuilt.h"

#include <mutex>
#include <set>

#include "runtime/base/Error.h"

void unbuilt(const char* what) {
    static std::mutex mutex;
    static std::set<std::string> said;
    const std::lock_guard lock(mutex);
    if (said.insert(what).second) logLine(std::string("not built yet: ") + what);
}
