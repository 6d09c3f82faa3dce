/*
 * Supplies what the game's scenes share: a pause while a dialog is open, and a cache purge that
 * spares the files needed next.
 */
#include "app/SceneState.h"

#include "content/ResourceController.h"
#include "content/UIImageNumber2D.h"
#include "data/TankData.h"
#include "game/player/GameStepManager.h"
#include "game/player/OwnedTanks.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "ui/widgets/native/UIImageNumber2DResources.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "world/TankInfoManager.h"

bool SceneState::mustPause() {
    // The exchange stores this frame's answer and returns the last one: if a dialog closes in
    // frame 5, that frame still pauses and frame 6 runs.
    const bool before = std::exchange(_hadDialog, views().haveDialog());
    return before || _hadDialog;
}

void SceneState::dropFiles(Files kept) {
    const auto keep = [&](const Files& more) { kept.insert(kept.end(), more.begin(), more.end()); };
    keep(GamePlayLoadingUI::resourcesURL());
    // Without a default tank, there are no tank files to add to the list.
    if (const Ref<TankData> tank = OwnedTanks::defaultTank()) {
        keep(tankInfos().getTankUrlList(tank->model_id, tank->defaultSkinID(), tank->defaultPatternID(),
                                        tank->defaultDecalID()));
    }
    keep(DialogUI::resourcesURL());
    keep(UILegionIcon::resourcesURL());
    keep(UIImageNumber2DResources::resourcesURL());
    if (!GameStepManager::isOutOfGamestep()) keep(GameRookieLoadingUI::resourcesURL());
    UIImageNumber2D::disposeAllImages();
    ResourceController::instance()->removeAllCache(kept);
}
