/*
 * Registers the option screen and the texture download screen under the functions that open them.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/settings/OptionUI.h"
#include "screens/settings/TextureDownloadingUI.h"

void addSettingsPages(Pages& pages) {
    pages.add<OptionUI>(OptionPage);
    pages.add<TextureDownloadingUI>(enterTextureDownloadingUI);
}
