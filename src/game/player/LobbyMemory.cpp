#include "game/player/LobbyMemory.h"

#include "data/PlayerCodes.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SeasonMessages.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/Single.h"

namespace {

struct LastingFlags : OnDemand<LastingFlags> {
    bool needUpdatePurchase = true, bLumbrakeRandomName = false;
};

}  // namespace

bool& LobbyMemory::needUpdatePurchase() { return LastingFlags::instance()->needUpdatePurchase; }
bool& LobbyMemory::bLumbrakeRandomName() { return LastingFlags::instance()->bLumbrakeRandomName; }

void LobbyMemory::setStateData(Ref<XMO_State_Data> data) {
    _stateData = std::move(data);
    _stateDataTimeStamp = frameClock();
    if (_stateData && Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_TRELLAN)
        _stateData->nationality = "XB";
}

void LobbyMemory::setMainSeasonList(const Ref<XMO_Thumbnail_List>& list) {
    mainSeasonList = list;
    signalMainSeasonList.execute();
}

void LobbyMemory::updateServerSeasonlist() {
    if (!mainSeasonList) return;
    const auto outdated = [](const auto& page) { return page->update_time <= frameClock(); };
    if (std::ranges::any_of(mainSeasonList->individual_list, outdated) ||
        std::ranges::any_of(mainSeasonList->legion_list, outdated))
        needSendMainSeasonList = true;
}
