/*
 * Tracks the current hub; current() returns a default Hub while none is set or after it is
 * destroyed.
 */
#include "data/Hub.h"

#include "shell/FrameClock.h"

namespace {
Hub* present = nullptr;
}

Hub::~Hub() {
    if (present == this) present = nullptr;
}

Hub& Hub::current() {
    static Hub nobody;
    return present ? *present : nobody;
}
void Hub::setCurrent(Hub* hub) { present = hub; }

int64_t Hub::now() const { return frameClock(); }
