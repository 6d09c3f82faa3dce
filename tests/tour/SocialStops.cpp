/*
 * Walks through the social pages: signing in, liking the page, the list of friends, collecting
 * fund from them and signing out. onAPhone builds a setup with a simulated phone and network,
 * which a stop can alter before the game starts. Without that setup, the first stop shows what a
 * device with no network offers.
 */
#include "data/rows/PlayerRows.h"
#include "lobby/Pages.h"
#include "tests/fixture/SocialWays.h"
#include "tests/fixture/Tour.h"

namespace {

GameSetup onAPhone(std::function<void(phone::Network&)> befall = {},
                   std::function<void(Game&)> prepare = {}) {
    const auto phone = make<DeskPhone>();
    // Both parameters may be left empty, and calling an empty std::function would throw, hence the
    // check.
    if (befall) befall(*phone->network);
    // The lambda keeps the phone alive. Some friends have a picture, the others only their country's flag.
    return withNetwork(*phone,
                       {.width = 1280,
                        .height = 720,
                        .prepare = std::move(prepare),
                        .setUpDevice = [phone](TestRuntime& runtime) {
                            const auto face = runtime.files.read(Root::App, "assets/ui2d/dialog/Girl.png");
                            for (const std::string id : {"friend-7", "friend-21", "friend-35", "friend-49"})
                                runtime.http.pages["https://graph.brakmoor.example/" + id + "/picture"] = {
                                    face.value_or(Bytes()), 200};
                        }});
}

// The order matters: the friends are offered only to a player who has signed in, and the like
// comes before the list opens.
void reachFriends(Game& game) {
    signInSocially(game);
    likeThePage(game);
    openFriends(game);
}

void collect(Game& game) {
    game.press("friend/fund_button");
    game.see("time_bar");
    game.wait(4000);
}

void aboutToReachTheLimit(Game& game) {
    // The period must still be running, or the amount saved below would no longer count towards
    // its limit.
    game.role().savedNumber("end of the friends' period") = game.hall().now() + 7500;
    const auto level =
        hall::table<DB_ROLE_LEVEL_MAP>().find(&DB_ROLE_LEVEL_MAP::level_value, game.role().profile.level);
    // One below the limit of the role's level, so a single collection is enough to reach it. The
    // level must be in the table, since the result of find is used unchecked.
    game.role().savedNumber("fund from friends") = level->max_can_obtain_fund - 1;
}

}  // namespace

STOP(friends_without_network) {
    lobby().enterExclamationUI(ExclamationOverlay::FRIEND_MODE);
    game.see("DIALOG_NOT_LOGIN_FACEBOOK");
}

STOP(friends_signed_out, onAPhone()) {
    lobby().enterExclamationUI(ExclamationOverlay::FRIEND_MODE);
    game.see("facebook_invite/DIALOG_GOOGLE_TITLE");  // offers to sign in, not yet to invite friends
}

STOP(social_sign_in_offer, onAPhone()) { game.see("fackbook_login_button"); }
STOP(social_like_offer, onAPhone()) { signInSocially(game); }

STOP(friends, onAPhone()) {
    reachFriends(game);
    collect(game);
}

STOP(friends_all_collected, onAPhone({}, aboutToReachTheLimit)) {
    reachFriends(game);
    collect(game);
    game.drag("friend/list", {0, -300}, 300);
}

STOP(friends_none, onAPhone([](phone::Network& network) { network.friends.clear(); })) { reachFriends(game); }

STOP(social_signed_out, onAPhone()) {
    reachFriends(game);
    game.press("facebook_logout");
    game.press("yes");
    game.see("MAIN_SOCIAL_CONNECT");
}
