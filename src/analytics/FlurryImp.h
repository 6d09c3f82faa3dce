#pragma once
#include <optional>
#include <string>

#include "analytics/Tracker.h"

class Json;
struct EventAnalytics;

// Tracks what players do.
class FlurryImp : public Tracker<FlurryImp, EventAnalytics> {
public:
    static void init();
    // `parameters`: an object, or null.
    static void submitLog(const std::string& name, const Json& parameters);

    static void onLoadingStart();
    static void onLoadingComplete();

private:
    std::optional<int64_t> secLoadingStartTime;  // in ms, despite its name
};
