/*
 * Binds each results page class to its page key, so that Pages can build the page for that key.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/results/GameResultTabUI.h"
#include "screens/results/GameResultUI.h"
#include "screens/results/LevelUpUI.h"

void addResultsPages(Pages& pages) {
    pages.add<GameResultUI>(GameResultPage);
    pages.add<GameResultTabUI>(GameResultTabPage);
    pages.add<LevelUpUI>(enterLevelUpUI);
}
