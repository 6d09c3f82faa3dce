/*
 * Creates an extension when it is first looked up, keeps it for later calls, and logs failures by
 * name.
 */
#include "runtime/system/Extensions.h"

#include "runtime/base/Error.h"

Extension* Extensions::start(const std::string& fullName) {
    const auto factory = _factories.find(fullName);
    if (factory == _factories.end()) return nullptr;
    // The entry exists before the factory runs, so a factory that throws leaves null there and is
    // not run again.
    const auto [entry, first] = _started.try_emplace(fullName);
    if (first) {
        try {
            entry->second = factory->second();
        } catch (...) {
            logLines("[Extensions] " + fullName +
                     " cannot be started: " + describe(std::current_exception()));
        }
    }
    return entry->second.get();
}

// Omits the exception's message, which may contain keys, tokens and receipts.
void Extensions::logFailure(const std::string& fullName) {
    logLine("[Extensions] a call to " + fullName + " has failed");
}
