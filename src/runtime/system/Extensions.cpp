#include "runtime/system/Extensions.h"

#include "runtime/base/Error.h"

Extension* Extensions::start(const std::string& fullName) {
    const auto factory = _factories.find(fullName);
    if (factory == _factories.end()) return nullptr;
    const auto [entry, first] = _started.try_emplace(fullName);
    if (first) {
        try {
            entry->second = factory->second();
        } catch (...) {
            logLines("[Extensions] " + fullName + " does not start: " + describe(std::current_exception()));
        }
    }
    return entry->second.get();
}

// Omits the exception's message, which may contain keys, tokens and receipts.
void Extensions::logFailure(const std::string& fullName) {
    logLine("[Extensions] " + fullName + " has failed");
}
