/*
 * Shows how many tank packages have arrived and closes itself once none are unfinished. refresh
 * derives the numbers, while update checks for the end.
 */
#include "screens/settings/TextureDownloadingUI.h"

#include "content/packages/PackageController.h"
#include "data/rows/TankRows.h"
#include "game/player/GameTables.h"
#include "lobby/ExhibitionUI.h"
#include "screens/home/BottomUI.h"
#include "screens/kit/Kit.h"

const ScreenLayout TextureDownloadingUI::Layout{
    LayoutName{"texture_downloading"},
    {{"icon", &TextureDownloadingUI::_icon},
     {"progress_bar/mask", &TextureDownloadingUI::_bar},
     {"progress_text", &TextureDownloadingUI::_count},
     {"onBottomButtonClicked", &TextureDownloadingUI::onBottomButtonClicked}}};

TextureDownloadingUI::TextureDownloadingUI() { Layout.load(*this); }

void TextureDownloadingUI::update(double dt) {
    PopUI::update(dt);
    // The base class's update may have disposed of this window, hence the check after it.
    if (disposed() || ControllerTanks::instance()->getUnfinishSize() > 0) return;
    // Without the bottom bar the window stays open and tries again in the next update, so the
    // bar's animation is removed before closing.
    if (auto* hub = dynamic_cast<BottomUI*>(lobby().view(ExhibitionUI::BOTTOM_UI_STR))) {
        hub->removeDownloadingAnimation();
        closeUI();
    }
}

// The first tank is part of the application. It counts as downloaded, and is shown until a download begins.
void TextureDownloadingUI::refresh() {
    const ControllerTanks& packages = *ControllerTanks::instance();
    const auto running = packages.getDownloadingPackageList();
    const uint32_t all = packages.getTaskPackageTotalNumber() + 1;
    const bool begun = !running.empty() || packages.getTaskCompleteNumber() > 0;
    // With 9 packages, all is 10. Before the start this shows "1 / 10" with an empty bar; with 4
    // left, "6 / 10" and a bar at 0.6.
    const uint32_t left = begun ? packages.getTaskPackageNumber() : all - 1;
    _bar->setValue(begun ? 1 - double(left) / all : 0);
    _count->show(std::to_string(all - left) + " / " + std::to_string(all));
    if (running.empty()) return;
    if (const auto tank = GameTables::TANK_MODEL().find(&DB_TANK_MODEL::name, running.front()))
        _icon->setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(tank->model_id));
}
