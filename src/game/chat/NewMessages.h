#pragma once
#include <cstdint>

// The number of messages since the player last looked at their channel.
struct NewMessages {
    static uint32_t getNewGlobeMessageCount();
    static uint32_t getNewLegionMessageCount();  // without the player's own chat messages
    static uint32_t getNewLegionEventMessageCount();
};
