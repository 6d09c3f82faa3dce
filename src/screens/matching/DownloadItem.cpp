/*
 * Mirrors the download state of one map in a mask and in a text line that the card hands over.
 * Each refresh reads the state again from the map and the package controller, so the badge keeps
 * no progress of its own.
 */
#include "screens/matching/DownloadItem.h"

#include "content/packages/PackageController.h"
#include "game/matching/PlayableMaps.h"
#include "screens/kit/Kit.h"
#include "world/MapInfoManager.h"

const ScreenLayout DownloadItem::Layout{LayoutName{"battle_list_item"}.row("MapDownLoad"),
                                        {{"arrow", &DownloadItem::_arrow},
                                         {"progress/mask", &DownloadItem::_progress},
                                         {"onClicked", &DownloadItem::onClicked}}};

DownloadItem::DownloadItem(Ref<UIText> line, uint32_t map_id) : _line(std::move(line)), _map_id(map_id) {
    Layout.build(*this);
    _arrow->playAlphaAnimation();
}

bool DownloadItem::isDownloadingComplete() const {
    const MapInfo& map = *MapInfoManager::instance()->getMapInfo(_map_id);
    return map.isDownLoadComplete() && !map.isFailed();
}

void DownloadItem::refresh() {
    const MapInfo& map = *MapInfoManager::instance()->getMapInfo(_map_id);
    // The cast drops the fraction, so 99.9 is shown as 99%. The mask takes a share of 1: 45
    // percent becomes 0.45.
    const int percent = static_cast<int>(map.getDownLoadPercentage());
    _progress->setValue(percent / 100.0);
    if (map.isFailed())
        _line->show(LTString("DOWNLOADING_FAILED"));
    else if (ControllerMaps::instance()->canDownLoad())
        _line->show(LTString("DOWNLOADING") + " " + std::to_string(percent) + "%");
    else
        _line->show(LTString("MENU_DOWNLOAD_LATER_TIPS"));
}

void DownloadItem::onClicked() {
    ControllerMaps::instance()->tryAgain();
    // Asked after the retry, so the permission dialog appears only if downloading is still not
    // allowed.
    if (!ControllerMaps::instance()->canDownLoad()) PlayableMaps::show3GDialog();
}
