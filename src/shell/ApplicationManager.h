#pragma once
#include <cstdint>
#include <deque>
#include <string>

// Writes down what a new player touches, so that the game's makers see how he finds his way.
class ApplicationManager {
public:
    struct Event {
        uint32_t event_time_sec;  // of play time
        std::string event_log;
    };
    static inline std::deque<Event> events;  // the game-hall connection takes them from the front

    // " ParentName:shop,ButtonName:buy,Callback:onBuy"
    static void saveOperating(const std::string& operation);
};
