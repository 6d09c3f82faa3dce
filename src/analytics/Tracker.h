#pragma once
#include "shell/Single.h"

// What the three outside trackers share: one sends only if the edition has it and `init` has found its
// extension. Callers never ask; on a desktop every event is dropped.
template <class Self, class Service>
class Tracker : public OnDemand<Self> {
public:
    bool usable = false;
    bool isSupported() const { return analytics != nullptr; }

protected:
    static Service* sender() { return Self::instance()->usable ? Self::instance()->analytics : nullptr; }
    Service* analytics = nullptr;  // the runtime keeps it
};
