#pragma once
#include <cstdint>
#include <optional>

// The game hall's time and the player's time in the game. They run on through a return to the splash screen.
struct ServerClock {
    static std::optional<int64_t> nowTime();  // seconds since 1970, as last received
    static void setNowTime(int64_t seconds);
    static int64_t nowDate();  // ms since 1970, running on; the device's own time until the hall has told its

    static void setTotalOnlineTime(int64_t seconds);
    static std::optional<double> getCurrentGameplayTime();  // seconds in all, once a profile has told them
};
