/*
 * Keeps the flags that must outlast the lobby's memory in an object of their own, and checks the
 * age of the season lists. The check only raises a request flag; it neither sends anything nor
 * lowers the flag.
 */
#include "game/player/LobbyMemory.h"

#include "net/messages/SeasonMessages.h"
#include "shell/FrameClock.h"
#include "shell/Single.h"

namespace {

struct LastingFlags : OnDemand<LastingFlags> {
    bool needUpdatePurchase = true, bLumbrakeRandomName = false;
};

}  // namespace

bool& LobbyMemory::needUpdatePurchase() { return LastingFlags::instance()->needUpdatePurchase; }
bool& LobbyMemory::bLumbrakeRandomName() { return LastingFlags::instance()->bLumbrakeRandomName; }

void LobbyMemory::updateServerSeasonlist() {
    // Without a list there is nothing that could be outdated.
    if (!mainSeasonList) return;
    const auto outdated = [](const auto& page) { return page->update_time <= frameClock(); };
    if (std::ranges::any_of(mainSeasonList->individual_list, outdated) ||
        std::ranges::any_of(mainSeasonList->legion_list, outdated))
        needSendMainSeasonList = true;
}
