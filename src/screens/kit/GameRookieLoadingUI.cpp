/*
 * Shows a loading background for one of two lessons, chosen by the mode given to the constructor.
 * The constructor requests the atlas descriptions of both lessons and the layout's small pictures.
 * onloadResourcesCompleted then registers the atlases, builds the layout and hides the parts that
 * don't belong to the mode. resourcesURL lists the same files plus the atlas textures, for
 * preloading and unloading.
 */
#include "screens/kit/GameRookieLoadingUI.h"

#include "content/LT.h"
#include "game/player/GameStepManager.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIText.h"

namespace {

constexpr const char *Scope = "assets/ui/ExhibitionUI/loading_rookie_background_1",
                     *Joystick = "assets/ui/ExhibitionUI/loading_rookie_background_2";

}  // namespace

const ScreenLayout GameRookieLoadingUI::Layout{
    LayoutName{"game_rookie_loading"},
    {
        {"background_scope", &GameRookieLoadingUI::_scope},
        {"background_joystick", &GameRookieLoadingUI::_joystick},
        {"tips_text", &GameRookieLoadingUI::_tip},
        {"touch", &GameRookieLoadingUI::_touch},
        {"keys", &GameRookieLoadingUI::_keys},
    },
    pictures("ui2d/battletips/", {"JoyStick_BG", "FireNormal", "Key_Space"})};

GameRookieLoadingUI::GameRookieLoadingUI(uint32_t mode) : _mode(mode) {
    // This is a copy, because the atlas descriptions are added to it while the shared layout stays
    // unchanged.
    auto files = Layout.pictures;
    for (const std::string name : {Scope, Joystick}) files.push_back({name + ".json", name + ".json"});
    loadResources(files);
}

LoadingBackgroundUI::Urls GameRookieLoadingUI::resourcesURL() {
    Urls urls;
    for (const std::string name : {Scope, Joystick}) {
        urls.push_back(name + ".json");
        urls.push_back(name + ".atf");
    }
    for (const UIViewResource& picture : Layout.pictures) urls.push_back(picture.url);
    return urls;
}

void GameRookieLoadingUI::onloadResourcesCompleted() {
    // The atlases are registered under the names they were loaded with, and before the build, so
    // that the layout's images can use them.
    for (const std::string name : {Scope, Joystick}) addAtlas(name + ".json");
    Layout.build(*this);
    _scope->setVisible(_mode == SCOPE_MODE);
    _joystick->setVisible(_mode == JOYSTICK_MODE);
    const bool touch = Configuration::controllerType() == Configuration::TOUCH;
    // In joystick mode exactly one of the two control pictures is visible; in scope mode both are
    // hidden.
    _touch->setVisible(_mode == JOYSTICK_MODE && touch);
    _keys->setVisible(_mode == JOYSTICK_MODE && !touch);
    // The text wraps 80 short of the window's width, so a window 1280 wide gives lines of up to
    // 1200.
    _tip->setComposeWidth(uiWindow().windowSize().x - 80);
    _tip->setWordWrap(true);
    _tip->setText(LT(LTString(_mode == SCOPE_MODE ? "TUTORIAL_ONESHOT_LOADING" : "TUTORIAL_CONTROL_LOADING"),
                     "T26", "COLOR_LIGHTKHAKI"));
    LoadingBackgroundUI::onloadResourcesCompleted();

    // Only these two tutorial steps are logged; at another step the screen sends nothing.
    const std::string step = Player::current().tutorialStep();
    if (step == GAMESTEP::NEW_FIRSTBATTLE_OVER) GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::LOADING);
    if (step == GAMESTEP::NEW_TO_THIRD_BATTLE)
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::LOADING_AGAIN);
}
