#pragma once
#include <cstdint>

// How many messages have come since the player last looked at their channel.
struct NewMessages {
    static uint32_t getNewGlobeMessageCount();
    static uint32_t getNewLegionMessageCount();  // his own lines do not count
    static uint32_t getNewLegionEventMessageCount();
};
