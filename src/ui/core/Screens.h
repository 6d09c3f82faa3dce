#pragma once
#include "content/LT.h"
#include "shell/Provided.h"
#include "ui/core/UIViewContainer2D.h"

// The interface `Screens`, below, gives views access to common screens and sounds, since src/ui must not
// include src/screens. `src/screens/kit/` implements it; without an implementation, nothing is shown or
// played.

// The modes and styles of message boxes.
struct DialogModes {
    // ALERT, NO_CLOSE and SERVER_BONUS have one button, the others two.
    static constexpr uint32_t ALERT_MODE = 1;
    static constexpr uint32_t DIALOG_YES_MODE = 2;
    static constexpr uint32_t DIALOG_NO_MODE = 3;  // highlights "no" instead of "yes"
    static constexpr uint32_t ENERGY_MODE = 9;
    static constexpr uint32_t NO_CLOSE_MODE = 10;        // the button doesn't close the dialog
    static constexpr uint32_t CHANGE_ACCOUNT_MODE = 11;  // shows the Account in DialogContent::More::obj
    static constexpr uint32_t SERVER_BONUS_MODE = 13;
    static constexpr uint32_t BIND_ACCOUNT_MODE = 14;  // shows the player's own account
    static constexpr uint32_t RATESTAR_MODE = 17;
    static constexpr uint32_t STYLE_NONE = 0, STYLE_GRIL = 1;  // STYLE_GRIL: with a portrait

    struct Account {
        std::string nickname;
        uint32_t level;
    };
};

struct DialogContent {
    std::string contentKey;  // the id of the dialog
    uint32_t mode;           // one of DialogModes
    std::string title, message;
    uint32_t layer;

    struct More {
        uint32_t style = 1;
        // `callback1` is for "yes" or the only button, `callback2` for "no".
        Callback<> callback1 = {}, callback2 = {};
        std::any obj = {};  // data that some modes need
        std::string yesText = {}, noText = {};
        std::string soundName = {};
        Callback<> ended = {};  // called however the dialog ends, also when a battle begins and closes it
        // The dialog closes by itself when this returns false, or when the object of `callback1` is gone.
        std::function<bool()> holds = {};
    } more;
};

struct AvatarContent {
    std::string valueKey;
    LTPieces values;
    uint32_t mode;
    Callback<> callback = {};
    std::string nickname = {}, country = {};
    uint32_t style = 1;
};

// The background behind the loading bar.
enum class LoadingBackground { SplashLoadingUI, GamePlayLoadingUI, GameRookieLoadingUI };

class LoadingBar : public UIViewContainer2D {
public:
    static constexpr uint32_t SPLASH_MODE = 1, GAMEPLAY_MODE = 2, ROOKIE_MODE = 3;
    static constexpr uint32_t LOAD_MODE = 1, DOWNLOAD_MODE = 2;
    LoadingBar() {
        setName("loading");
        setLayer(4);  // UIViewManager::LOAD_LAYER
        isMolecule = true;
    }
    virtual void reset() {}
    virtual void play(double /*percent*/) {}  // advances the bar; a total of 100 fills it
};

// The display of a reward. It waits until the earlier rewards are closed.
class RewardDisplay : public UIViewContainer2D {
public:
    virtual bool isLoaded() const = 0;
    virtual bool isOnScreen() const = 0;
    virtual void showHL() = 0;
    virtual void removeHL(bool clear) = 0;
};

struct Screens : Provided<Screens> {
    virtual ~Screens() = default;
    virtual Ref<UIView> dialog(const DialogContent&) { return nullptr; }
    virtual Ref<UIView> avatar(const AvatarContent&) { return nullptr; }
    virtual Ref<UIView> loadingBackground(LoadingBackground, uint32_t /*tutorialMode*/) {
        auto nothing = make<UIViewContainer2D>();
        nothing->setName("background");
        return nothing;
    }
    virtual Ref<LoadingBar> loadingBar(uint32_t /*uiMode*/, uint32_t /*loadMode*/) {
        return make<LoadingBar>();
    }
    // The picture of the waiting indicator, which is animated while it is on the stage.
    virtual Ref<Node> spinner(bool /*onWhite*/) { return nullptr; }
    virtual void highLight(const std::string& /*bonusType*/, uint32_t /*number*/, uint32_t /*model_id*/,
                           Callback<> /*removed*/) {}
    virtual void touchRipple(glm::dvec2 /*units*/) {}  // shows where the player touched
    virtual void playSound(const std::string& /*name*/) {}
    virtual void loadingBegins() {}  // reported to the analytics
    virtual void loadingEnds() {}
    virtual void unlockExcept() {}  // ends the tutorial's blocking of touches
};
