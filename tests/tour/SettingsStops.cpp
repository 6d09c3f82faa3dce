/*
 * Opens the tabs of the settings and several dialogs around them: fuel, rating and the download of
 * textures. What a page shows depends on the state of the role, the role manager or the
 * configuration, so the stops set that state before they open the page.
 */
#include "game/player/Fuel.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "lobby/DialogOpeners.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/SocialBonuses.h"
#include "tests/fixture/TankDownload.h"
#include "tests/fixture/Tour.h"

namespace {

void openTab(Game& game, const std::string& tab) {
    game.press("option_button");
    game.press("tab_buttons/" + tab);
}

void leaveLittleFuel(Game& game) { game.role().profile.energy = 2; }

}  // namespace

STOP(settings_sound) { openTab(game, "music"); }
STOP(settings_language) { openTab(game, "language"); }
STOP(settings_account) { openTab(game, "userinfo"); }
STOP(settings_news) { openTab(game, "news"); }
STOP(settings_about) { openTab(game, "others"); }

STOP(settings_account_with_other_roles, .device = DeviceKind::Android, .width = 1280, .height = 720) {
    // The current and the local account differ, G1 and G2, and there is a role for each choice.
    // The page reads these fields when it opens, so they come before openTab.
    roles().currentGameCenterID = "G1";
    roles().currentGameCenterNickName = "ash.hound";
    roles().localGameCenterID = "G2";
    roles().check_gc_account_count = 2;
    roles().gCRoleInfo = {7, "Marta", 18, 6, "G2", "marta.k", "no"};
    roles().originalRoleInfo = {8, "Kestrel", 3, 1, "", "", "se"};
    openTab(game, "userinfo");
    game.see("other_2");
}

// With the fuel already at its maximum, the request to fill it leads to the message that it is
// full.
STOP(fuel_full, .prepare = [](Game& game) { game.role().profile.energy = game.role().profile.energy_max; }) {
    fuel().fillEnergy();
    game.see("ENERGY_FULL_CONTENT");
}

STOP(fuel_refill, .prepare = leaveLittleFuel) { game.press("energybutton"); }

STOP(fuel_refill_and_invite, .prepare = leaveLittleFuel) {
    // The invitation needs both: the server must allow it and its bonus must not have been
    // received yet.
    Configuration::serverSetting.enable_facebook_invite = true;
    SocialAccount::instance()->isFacebookInviteBonusReceived = false;
    game.press("energybutton");
    game.see("fackbook");
}

STOP(rating) {
    serverNews().showStarRateDialog();
    game.see("AVATAR_RATE_BUTTON2");
}

STOP(texture_download, .device = DeviceKind::Android) {
    downloadOneTankOfTwo(game);
    enterTextureDownloadingUI();
}

STOP(settings_in_german, .toLobby = true) {
    openTab(game, "language");
    game.drag("content_group", {0, 200}, 300);  // scrolls up, since the list starts at the current language
    game.press("Deutsch");
    game.press("confirm");
    // The German word for "language" shows that the texts have changed before the list is scrolled
    // back.
    game.see("SPRACHE");
    game.drag("content_group", {0, -200}, 300);
}
