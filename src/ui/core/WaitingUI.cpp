#include "ui/core/WaitingUI.h"

#include "engine/resource/ResourceLibrary.h"
#include "ui/core/UIViewManager.h"

WaitingUI::WaitingUI() {
    setName("waiting");
    isMolecule = true;
    setLayer(UIViewManager::WAITING_LAYER);
    setLayoutBorder(CENTER_BORDER);
    if (const auto spinner = Screens::current().spinner()) {
        const Box drawn = spinner->bounds();
        spinner->x = drawn.width / 2;
        spinner->y = drawn.height / 2;
        group2D()->add(spinner);
        initRect({0, 0, drawn.width, drawn.height});
    }
}

void WaitingUI::pushCallback(bool resourcesOnly, Callback<> callback) {
    _callbackList.push_back({resourcesOnly, std::move(callback)});
}

void WaitingUI::updatePrepared() {
    if (isPrepared()) update(0);
}

void WaitingUI::update(double dt) {
    UIViewContainer2D::update(dt);
    if (!isDisplayed() || !ResourceLibrary::instance()->isCompleted()) return;
    auto list = std::exchange(_callbackList, {});
    if (isPrepared()) UIViewManager::instance()->destoryWaiting();  // a callback may open the next
    std::vector<CallbackItem> kept;
    for (const CallbackItem& item : list) {
        if (item.resourcesOnly || isPrepared())
            item.callback();
        else
            kept.push_back(item);
    }
    _callbackList.insert(_callbackList.begin(), kept.begin(), kept.end());
}

void WaitingUI::dismiss() {
    _callbackList.clear();
    UIViewContainer2D::dismiss();
}
