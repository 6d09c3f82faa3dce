// Shows what only a phone has: the system's own dialogs over the game, and the pages that open them.
#include "platform/Platform.h"
#include "tests/fixture/SocialWays.h"
#include "tests/fixture/StoreEdition.h"
#include "tests/fixture/Tour.h"

namespace {

// The phone is 1280 by 720, and a DeskPhone plays its system dialogs, whose buttons answer to
// phone_yes and phone_no. toLobby tells whether a body starts in the lobby or while the game is
// still starting.
GameSetup onAPhone(DeviceKind device, std::string_view bundle, bool toLobby) {
    const auto phone = make<DeskPhone>();
    return phone->setup(
        device, std::string(bundle),
        {.width = 1280, .height = 720, .toLobby = toLobby, .setUpDevice = [phone](TestRuntime&) {
         }});  // the lambda keeps the phone alive
}
GameSetup android() { return onAPhone(DeviceKind::Android, GameCenterIOS::BUNDLE_ROW, true); }

// Ends at the system's payment dialog and leaves it unanswered, so nothing is bought yet.
void buyDiamonds(Game& game) {
    for (const char* sign : {"store_button", "tab_button_03", "merchandise_button_01/buy_button"})
        game.press(sign);
    game.see("phone_yes");
}

// Agrees first in the game and then in the system's dialog, and ends when a window names the
// account. That window is left open for the caller to answer.
void signInToTheGameService(Game& game) {
    for (const char* sign : {"google_login_button", "yes", "phone_yes", "next_button"}) game.press(sign);
    game.see("dialog/~Desk Commander");
}

}  // namespace

STOP(phone_game_service_offer, android()) { game.press("google_login_button"); }
// The sheet comes up by itself at the start, so the body doesn't press for it.
STOP(phone_game_service_sheet, onAPhone(DeviceKind::IOS, GameCenterIOS::BUNDLE_IOS, false)) {
    game.awaitState(StateType::ExhibitionState);
    game.see("phone_yes");
}
STOP(phone_binding, android()) { signInToTheGameService(game); }
STOP(phone_account, android()) {
    for (const char* sign : {"option_button", "userinfo"}) game.press(sign);
}
STOP(phone_achievements, android()) {
    signInToTheGameService(game);
    game.press("yes");
    game.settle();
    // The account has been accepted by now; after the restart the game shows the service's icon,
    // which leads to the achievements.
    game.restart();
    for (const char* sign : {"google_icon_button", "google_achievement_button"}) game.press(sign);
    game.see("phone_yes");
}
STOP(phone_payment, android()) { buyDiamonds(game); }
STOP(phone_leaving, android()) { game.hold(Key::Back), game.see("EXIT_GAME"); }
STOP(phone_browser, android()) {
    signInSocially(game);
    game.press("fackbook_like_button");
    game.see("phone_yes");
}

STOP(firm_sign_in, storeEdition(1280, 720)) { game.see("phone_yes"); }
STOP(firm_main_page, storeEdition(1280, 720)) { signInAtTheFirm(game); }
STOP(firm_payment, storeEdition(1280, 720)) { signInAtTheFirm(game), buyDiamonds(game); }
STOP(firm_ends_a_minors_day, onAPhone(DeviceKind::Android, "com.yarrowingames.brakmoor.ambrel", false)) {
    game.press("phone_no");
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    // Ninety minutes, 5,400,000 in milliseconds, pass in the hall. The query below then makes the
    // game check the time played.
    game.hall().advance(90 * 60'000);
    game.settle();
    Platform::doAddictionQuery();
    game.see("ANTI_ADDICTION_OVER_TIME_LIMIT");
}
