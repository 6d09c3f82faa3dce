#pragma once
#include "content/LT.h"
#include "shell/Provided.h"
#include "ui/core/UIViewContainer2D.h"

// What the views need from the rooms above: the common screens, the sounds and who has to know of them.
// `src/screens/kit/` answers; until then nothing is shown and nothing is heard.

// How a message box looks and answers.
struct DialogModes {
    // ALERT, NO_CLOSE and SERVER_BONUS have one button, the others two.
    static constexpr uint32_t ALERT_MODE = 1;
    static constexpr uint32_t DIALOG_YES_MODE = 2;
    static constexpr uint32_t DIALOG_NO_MODE = 3;  // refusing is the highlighted answer
    static constexpr uint32_t ENERGY_MODE = 9;
    static constexpr uint32_t NO_CLOSE_MODE = 10;        // it stays open
    static constexpr uint32_t CHANGE_ACCOUNT_MODE = 11;  // names the Account in `obj`
    static constexpr uint32_t SERVER_BONUS_MODE = 13;
    static constexpr uint32_t BIND_ACCOUNT_MODE = 14;  // names the player's own account
    static constexpr uint32_t RATESTAR_MODE = 17;
    static constexpr uint32_t STYLE_NONE = 0, STYLE_GRIL = 1;  // with the adviser's picture

    struct Account {
        std::string nickname;
        uint32_t level;
    };
};

struct DialogContent {
    std::string contentKey;  // by which the dialog is known
    uint32_t mode;           // of DialogModes
    std::string title, message;
    uint32_t layer;

    struct More {
        uint32_t style = 1;
        Callback<> callback1 = {}, callback2 = {};  // yes or the only button; no
        std::any obj = {};                          // what some modes need
        std::string yesText = {}, noText = {};
        std::string soundName = {};
        Callback<> ended = {};  // however it ends: a battle that begins closes it unanswered
        // A question goes by itself with whoever asks it, and as soon as this is no longer so.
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
    virtual void play(double /*percent*/) {}  // further
};

// The sign of a reward, which waits for its turn.
class RewardSign : public UIViewContainer2D {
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
    // Of the waiting indicator; it turns while it is on the stage.
    virtual Ref<Node> spinner(bool /*onWhite*/) { return nullptr; }
    virtual void highLight(const std::string& /*bonusType*/, uint32_t /*number*/, uint32_t /*model_id*/,
                           Callback<> /*removed*/) {}
    virtual void touchRipple(glm::dvec2 /*units*/) {}  // ShowTouchAnimation
    virtual void playSound(const std::string& /*name*/) {}
    virtual void loadingBegins() {}  // for the analytics
    virtual void loadingEnds() {}
    virtual void unlockExcept() {}  // the tutorial holds touches back no longer
};
