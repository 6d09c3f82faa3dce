/*
 * Sets up the view that lies behind the loading bar and lets the back key offer to leave the game.
 * Subclasses pass lists of urls to the static helpers: preload() requests the files, and unload()
 * takes the same urls out of the ResourceLibrary.
 */
#include "screens/kit/LoadingBackgroundUI.h"

#include "content/ResourceController.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/ResourceLibrary.h"
#include "game/player/GameManager.h"
#include "game/player/ServerNews.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UIKeyBoardEvent.h"

LoadingBackgroundUI::LoadingBackgroundUI() {
    setName("background");
    isPop = true;
    // The layer of the loading bar; in a lower layer, the back key would not arrive here.
    setLayer(UIViewManager::LOAD_LAYER);
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &LoadingBackgroundUI::onBack);
}

void LoadingBackgroundUI::onBack(UIKeyBoardEvent& event) {
    // Until a GameManager exists, the back key does nothing here.
    if (event.isBack(this) && GameManager::instance()) ServerNews::OutGame();
}

void LoadingBackgroundUI::preload(const Urls& urls) {
    ResourceController& files = *ResourceController::instance();
    for (const std::string& url : urls) {
        if (url.ends_with(".atf"))
            files.loadTexture(url);
        else
            files.loadByteArray(url);
    }
}

void LoadingBackgroundUI::unload(const Urls& urls) {
    for (const std::string& url : urls) ResourceLibrary::instance()->removeItem(url);
}

// Only the text after the last dot is replaced: "ui/a.b.json" gives "ui/a.b.atf". Without a dot,
// ".atf" is appended.
void LoadingBackgroundUI::addAtlas(const std::string& json) {
    constexpr uint32_t BackgroundQuads = 50;
    addAtlasTextureRes(json, json.substr(0, json.rfind('.')) + ".atf", engineSettings().defaultSamplerFormat,
                       BackgroundQuads);
}
