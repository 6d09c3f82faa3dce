#include "runtime/system/Runtime.h"

#include "runtime/base/Error.h"

namespace {
Runtime* present = nullptr;
}

Runtime& rt() {
    if (!present) throw Error("[Runtime] asked for before main or a test has set one up");
    return *present;
}

RuntimeScope::RuntimeScope(Runtime& runtime) : _before(present) { present = &runtime; }
RuntimeScope::~RuntimeScope() { present = _before; }

void reportError(std::exception_ptr error) {
    if (present) {
        present->loop.report(std::move(error));
    } else {
        logLines(describe(error));
    }
}
