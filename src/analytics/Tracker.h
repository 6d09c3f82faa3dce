#pragma once
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Single.h"

// What the three outside trackers share: one sends only if the edition has it and `init` has found its
// extension. Callers never ask; on a desktop every event is dropped.
template <class Self, class Service>
class Tracker : public OnDemand<Self> {
public:
    bool usable = false;
    bool isSupported() const { return _isSupported; }

protected:
    static bool sends() { return Self::instance()->usable && Self::instance()->_isSupported; }
    template <class Event>
    static bool tell(const Event& event) {
        return sends() && rt().extensions.ask<Service>(event);
    }
    bool _isSupported = false;
};
