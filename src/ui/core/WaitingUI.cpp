#include "ui/core/WaitingUI.h"

#include "engine/resource/ResourceLibrary.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"

WaitingUI::WaitingUI() {
    setName("waiting");
    isMolecule = true;
    setLayer(UIViewManager::WAITING_LAYER);
    // The indicator is at the bottom of the splash screen, because the publisher's name is in its centre. On
    // other screens, it is in the centre.
    const auto* states = StateController::instance();
    const bool onSplash = states && states->currentType() == StateType::SplashState;
    setLayoutBorder(onSplash ? CENTER_BORDER | SOUTH_BORDER : CENTER_BORDER);
    if (const auto spinner = Screens::current().spinner(onSplash)) {
        const Box drawn = spinner->bounds();
        spinner->x = drawn.width / 2;
        spinner->y = drawn.height / 2;
        group2D()->add(spinner);
        initRect({0, 0, drawn.width, drawn.height * (onSplash ? 2 : 1)});
    }
}

void WaitingUI::pushCallback(bool resourcesOnly, Callback<> callback) {
    _callbackList.push_back({resourcesOnly, std::move(callback)});
}

void WaitingUI::updatePrepared() {
    if (isPrepared() && !views().isBuilding()) update(0);
}

void WaitingUI::update(double dt) {
    UIViewContainer2D::update(dt);
    if (!isDisplayed() || !ResourceLibrary::instance()->isCompleted()) return;
    std::vector<CallbackItem> last;
    // This indicator closes before the callbacks run, since they may create a new one.
    if (isPrepared()) {
        last.swap(_callbackList);
        views().destoryWaiting();
    }
    auto& list = isPrepared() ? last : _callbackList;
    for (size_t i = 0; i < list.size();) {
        if (!list[i].resourcesOnly && !isPrepared()) {
            ++i;
            continue;
        }
        const auto callback = std::move(list[i].callback);
        list.erase(list.begin() + static_cast<ptrdiff_t>(i));
        callback();
    }
}

void WaitingUI::dismiss() {
    _callbackList.clear();
    UIViewContainer2D::dismiss();
}
