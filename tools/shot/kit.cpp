/*
 * Takes pictures of the common screens: splash screens, loading screens, dialogs, the waiting sign
 * and the age notice. Kit adds the screens to a UIHarness, and its save() waits for files before
 * each picture. loading() and dialogs() each create something through views(), save it and take it
 * down again before the next. Battle and Beginner supply the game state that some loading screens
 * read, so they have to outlive the call that uses them.
 */
#include "UIHarness.h"
#include "data/BattleCodes.h"
#include "data/GameQueries.h"
#include "game/matching/BattleManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/KitScreens.h"
#include "screens/kit/LoadingAgeUI.h"
#include "screens/kit/PennarilSplashUI.h"
#include "screens/kit/SplashUI.h"
#include "ui/core/UIViewManager.h"

namespace {

struct Kit : UIHarness {
    Shot& shot;
    // Created after the harness and destroyed before it, so the screens can rely on the runtime
    // throughout.
    KitScreens screens;

    explicit Kit(Shot& shot) : UIHarness(shot), shot(shot) {}
    void save(const std::string& name) {
        // Waits for the files that the screen has just asked for and draws a frame, so the picture
        // isn't of an earlier state. In a window of 1024 x 768, "alert" is saved as
        // "kit-1024x768-alert".
        rest();
        shot.save("kit-" + std::to_string(shot.width) + "x" + std::to_string(shot.height) + "-" + name);
    }
};

// Long enough to wrap over several lines, to show how a dialog grows with its text.
const char* const Long =
    "You are about to leave your legion. Its land, its cup and your place in its ranks stay with the others. "
    "For "
    "two days no other legion can take you in, and what you have given to its treasury is not paid back. "
    "Your tanks "
    "stay with you. Do you really want to go?";

void dialogs(Kit& kit) {
    const struct {
        const char* name;
        uint32_t mode;
        const char *title, *text;
        // Only some cases change the style, the labels of the buttons or the object; `{}` keeps
        // the defaults.
        DialogContent::More more;
    } cases[]{{"alert", DialogUI::ALERT_MODE, "", "The tank is in your garage.", {}},
              {"alert-plain",
               DialogUI::ALERT_MODE,
               "",
               "NETWORK_ERROR_CONNECT_FAILED",
               {.style = DialogUI::STYLE_NONE}},
              {"yes", DialogUI::DIALOG_YES_MODE, "", "GARAGE_HAS_BETTER_TANK", {}},
              {"no", DialogUI::DIALOG_NO_MODE, "LEAVE LEGION", Long, {}},
              {"four",
               DialogUI::DIALOG_YES_MODE,
               "A TITLE OF SOME LENGTH",
               "One line.\nAnother one.\nAnd a third.\nThe fourth makes it higher.",
               {.style = DialogUI::STYLE_NONE, .yesText = "BUY FOR 2,400", .noText = "NOT NOW"}},
              {"bonus",
               DialogUI::SERVER_BONUS_MODE,
               "A GIFT",
               "Thank you for your patience. Take 500 diamonds.",
               {}},
              {"account",
               DialogUI::CHANGE_ACCOUNT_MODE,
               "",
               "Go on as #{nick}, #{level}?",
               {.obj = DialogUI::Account{"Ironfox", 24}}}};
    for (const auto& one : cases) {
        const auto dialog = views().createDialog(one.name, one.mode, one.title, one.text, one.more);
        kit.save(one.name);
        // Each dialog goes before the next is created, or they would pile up in the pictures.
        views().destoryThisDialog(dialog);
    }
}

void loading(Kit& kit, const std::string& name, LoadingBackground background, uint32_t mode,
             uint32_t tutorial = 0) {
    views().createLoading(background, mode, tutorial);
    double at = 0;
    for (const int percent : {3, 40, 100}) {
        // The bar is given the increase, not the total: 3, then 37, then 60. The exchange returns
        // the old value while it stores the new one.
        views().playLoadingBar(percent - std::exchange(at, percent));
        // Advances the window by 400 / 60, or about 6.7 seconds, so that the bar has time to move
        // before the picture is taken. Nothing is rendered here; save() does that.
        for (int i = 0; i < 400; ++i) uiWindow().update(1.0 / 60);
        kit.save(name + "-" + std::to_string(percent));
    }
    views().destoryLoading();
}

// The battle that a loading screen leads to. The seed determines what the screen chooses at random.
struct Battle : BattleManager {
    explicit Battle(BATTLE_TYPE type, uint64_t seed = 0) {
        battleServerInfo.emplace(XMO_Battlefield_BattleServerInfo(), num(type));
        // Without a fixed seed, the same screen could differ from one run to the next.
        rt().app.seed(seed);
    }
};

struct Beginner : GameQueries {
    // Makes this object the one that queries go to, so that the loading screen finds a profile
    // without a player who has logged in.
    Beginner() { setCurrent(this); }
    const XMO_Attribute_Info_200* xAttributeInfo() const override { return &profile; }
    XMO_Attribute_Info_200 profile;
};

}  // namespace

// The common screens. A size on the command line, such as 1024x768, is that of the window.
SHOT(kit) {
    Kit kit(shot);
    {
        const auto splash = make<SplashUI>();
        splash->display();
        kit.save("splash");
        splash->dispose();
        const auto publisher = make<PennarilSplashUI>();
        publisher->display();
        kit.save("publisher");
        publisher->dispose();
    }
    using enum LoadingBackground;
    loading(kit, "download", SplashLoadingUI, LoadingBar::DOWNLOAD_MODE);
    // The enumerator GameRookieLoadingUI hides the class of the same name here, so the class needs
    // the leading `::`.
    loading(kit, "scope", GameRookieLoadingUI, LoadingBar::LOAD_MODE, ::GameRookieLoadingUI::SCOPE_MODE);
    loading(kit, "joystick", GameRookieLoadingUI, LoadingBar::LOAD_MODE,
            ::GameRookieLoadingUI::JOYSTICK_MODE);
    {
        const Battle season(BATTLE_TYPE::TANK_SEASON);
        loading(kit, "season", GamePlayLoadingUI, LoadingBar::LOAD_MODE);
    }
    {
        const Beginner beginner;
        const Battle battle(BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, 1);
        loading(kit, "battle", GamePlayLoadingUI, LoadingBar::LOAD_MODE);
    }
    // Stays up as the background for the dialogs, the waiting sign and the age notice, until
    // clear() at the end.
    views().createLoading(GamePlayLoadingUI, LoadingBar::LOAD_MODE);
    dialogs(kit);
    views().createWaiting();
    kit.save("waiting");
    views().destoryWaiting();
    const auto age = make<LoadingAgeUI>();
    views().createThisDialog(age);
    kit.save("age");
    views().clear();
}
