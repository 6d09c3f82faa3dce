/*
 * Keeps the last times received from the game server and extends them with the frame clock. Each
 * setter stores a value in seconds with the frame time of its arrival, and the getters add the
 * milliseconds that have passed since then.
 */
#include "game/player/ServerClock.h"

#include "runtime/system/Runtime.h"
#include "shell/FrameClock.h"
#include "shell/Single.h"

namespace {

struct Readings : OnDemand<Readings> {
    std::optional<int64_t> nowTime, totalOnlineTime;  // seconds
    int64_t nowTimeStamp = 0, onlineTimeStamp = 0;    // the frame clock when these values arrived
};

}  // namespace

std::optional<int64_t> ServerClock::nowTime() { return Readings::instance()->nowTime; }

void ServerClock::setNowTime(int64_t seconds) {
    Readings::instance()->nowTime = seconds;
    Readings::instance()->nowTimeStamp = frameClock();
}

int64_t ServerClock::nowDate() {
    const Readings& last = *Readings::instance();
    // With 100 s received at frame time 5000, a call at 7500 returns 102500.
    return last.nowTime ? *last.nowTime * 1000 + frameClock() - last.nowTimeStamp : rt().clock.wallMs();
}

void ServerClock::setTotalOnlineTime(int64_t seconds) {
    Readings::instance()->totalOnlineTime = seconds;
    Readings::instance()->onlineTimeStamp = frameClock();
}

std::optional<double> ServerClock::getCurrentGameplayTime() {
    const Readings& last = *Readings::instance();
    if (!last.totalOnlineTime) return {};
    // Adds in whole milliseconds and divides last, which keeps the fraction: 3600 s plus 500 ms
    // gives 3600.5.
    return static_cast<double>(*last.totalOnlineTime * 1000 + frameClock() - last.onlineTimeStamp) / 1000;
}
