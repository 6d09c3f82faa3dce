#pragma once
#include <cstdint>
#include <deque>
#include <string>

// Records what new players tap. sendTelemetry() sends this to the game server, so that the developers can see
// where players have difficulties.
class ApplicationManager {
public:
    struct Event {
        uint32_t event_time_sec;  // the player's total play time in seconds
        std::string event_log;
    };
    static inline std::deque<Event> events;  // not sent yet; oldest first

    // `operation` is a text like " ParentName:shop,ButtonName:buy,Callback:onBuy".
    static void saveOperating(const std::string& operation);
};
