/*
 * Clears the pop-up layer, then enters the store page through the lobby.
 */
#include "lobby/OpenStoreTab.h"

#include "lobby/ExhibitionUI.h"
#include "ui/core/UIViewManager.h"

void openStoreTab(STORE_UI_TYPE tab) {
    auto* lobby = ExhibitionUI::instance();
    if (!lobby) return;
    // Loops over a copy, because destroying a dialog can change the list.
    for (const auto& window : std::vector(views().dialogViews())) {
        if (window->layer() == UIViewManager::POP_LAYER && views().haveThisDialog(window.get()))
            views().destoryThisDialog(window);
    }
    lobby->enterStoreUI(tab);
}
