#pragma once
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Single.h"

// Base class of the three external trackers. Events are sent only if the edition has the tracker and `init`
// has found its extension; otherwise, as on a desktop, they are dropped.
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
