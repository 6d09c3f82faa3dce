/*
 * Declares a tracker that sends named events with a JSON value to `Attribution`.
 */
#pragma once
#include <string>

#include "analytics/Tracker.h"

class Json;
struct Attribution;

// Tracks installs and revenue.
class KochavaImp : public Tracker<KochavaImp, Attribution> {
public:
    static void init();
    static void logEvent(const std::string& name, const Json& value);
};
