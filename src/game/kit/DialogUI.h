#pragma once
#include "game/kit/TouchOutside.h"
#include "ui/core/Screens.h"

class ScreenLayout;
class UIButton2D;
class UIImage2D;
class UIKeyBoardEvent;
class UIText;

// The message box. Callers ask UIViewManager::createDialog for one.
class DialogUI : public UIViewContainer2D {
public:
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

    explicit DialogUI(DialogContent content);

    static std::vector<std::string> resourcesURL();
    static void preloadResource();  // so that later dialogs open at once

    uint32_t mode() const { return _content.mode; }
    const std::string& contentKey() const { return _content.contentKey; }
    const std::string& cententtext() const { return _content.message; }
    bool haveGirl() const { return _content.more.style & STYLE_GRIL; }

    void onYesClicked();
    void onNoClicked();
    void onBack(UIKeyBoardEvent& event);

    void onloadResourcesCompleted() override;
    void addToParent(UIView* parent) override;
    void update(double dt) override;
    void dispose() override;
    std::string logDetail() const override { return ",DialogCentent:" + contentKey(); }

    static const ScreenLayout Layout;

private:
    bool hasOneButton() const;
    void highlight(UIButton2D& button, bool highlighted, const std::string& text);
    void showButtons();
    void showTitle();
    void showContent();
    LTValues values() const;
    void setBack();
    void onHitOut();
    void answer(Callback<> callback, bool closes);

    DialogContent _content;
    TouchOutside _outside;
    Ref<UIText> _title, _text;
    Ref<UIImage2D> _gril, _mini, _small, _big;
    Ref<UIButton2D> _yes, _no;
};
