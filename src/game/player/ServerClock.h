#pragma once
#include <cstdint>
#include <optional>

// The game server's time, and the player's total time in the game. Both continue when the game returns to the
// splash screen.
struct ServerClock {
    static std::optional<int64_t> nowTime();  // seconds since 1970, as last received
    static void setNowTime(int64_t seconds);
    // The current time in ms since 1970; the device's time until the game server has sent its own.
    static int64_t nowDate();

    static void setTotalOnlineTime(int64_t seconds);
    static std::optional<double> getCurrentGameplayTime();  // total seconds; nullopt before the first profile
};
