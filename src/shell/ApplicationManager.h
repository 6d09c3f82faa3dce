#pragma once
#include <cstdint>
#include <deque>
#include <string>

// Records what new players tap, so that the developers can see how they find their way.
class ApplicationManager {
public:
    struct Event {
        uint32_t event_time_sec;  // seconds of play time
        std::string event_log;
    };
    static inline std::deque<Event> events;  // sent to the game hall, oldest first

    // " ParentName:shop,ButtonName:buy,Callback:onBuy"
    static void saveOperating(const std::string& operation);
};
