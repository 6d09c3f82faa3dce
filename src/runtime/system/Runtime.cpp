/*
 * Keeps the current Runtime in one pointer. Each scope puts back the one before it, so scopes must
 * end in reverse order.
 */
#include "runtime/system/Runtime.h"

#include "runtime/base/Error.h"

namespace {
Runtime* present = nullptr;
}

Runtime& rt() {
    if (!present) throw Error("[Runtime] rt() was called without a RuntimeScope");
    return *present;
}

RuntimeScope::RuntimeScope(Runtime& runtime) : _before(present) { present = &runtime; }
RuntimeScope::~RuntimeScope() { present = _before; }

void reportError(std::exception_ptr error) {
    if (present) {
        present->loop.report(std::move(error));
    } else {
        // Without a loop, the error can only be logged.
        logLines(describe(error));
    }
}
