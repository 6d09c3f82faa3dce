#pragma once
#include <cstdint>

// Counts the messages that have arrived since the player last read the channel.
struct NewMessages {
    static uint32_t getNewGlobeMessageCount();
    static uint32_t getNewLegionMessageCount();  // without the player's own chat messages
    static uint32_t getNewLegionEventMessageCount();
};
