#pragma once
#include "ui/core/Screens.h"

class UIButton2D;
class UIImage2D;
class UIKeyBoardEvent;
class UIText;

// The adviser, the woman who guides the player. She appears at the bottom of the screen with a tip, a
// question, or a field for a line of text.
//
//     GameStepManager::showAvatar("AVATAR_FIRST_CUSTOM");
//     views.createThisDialog(views.createAvatar({key, LT(LTString(key), "T28"),
//     AvatarUI::CHANGE_PLAYER_MODE}));
class AvatarUI : public UIViewContainer2D {
public:
    // In the input modes (2 to 8), the content's `nickname` is the initial text of the field, even if the
    // field is not for a name.
    static constexpr uint32_t NORMAL_MODE = 1, NAMED_MODE = 2, CHANGE_PLAYER_MODE = 3, CHANGE_LEGION_MODE = 4,
                              CHANGE_LEGION_ANNOUNCEMENT_MODE = 5, CHANGE_PLAYER_SIGNATURE_MODE = 6,
                              CHANGE_HOF_PERSONAL_ANNOUNCEMENT_MODE = 7,
                              CHANGE_HOF_LEGION_ANNOUNCEMENT_MODE = 8, MAINMISSION_MODE = 9, CHECK_MODE = 10;
    static constexpr uint32_t NORMAL_STYLE = 1, NO_BACKGROUND_STYLE = 2;

    static Ref<AvatarUI> create(const AvatarContent& content);
    // Loads the pictures in advance, so that this dialog opens without a delay.
    static void preloadResource();

    double closeCountDown = 0;  // seconds until the dialog closes by itself; 0: never
    Callback<> closeCallback;   // called when the dialog closes, for whatever reason

    void update(double dt) override;
    void dispose() override;
    std::string logDetail() const override;

    static const ScreenLayout Layout;

protected:
    explicit AvatarUI(AvatarContent content);
    void onBuilt() override;
    virtual void onOkClicked() = 0;
    virtual void onCancelClicked() { close(); }
    virtual void setBack() { close(); }
    void close();

    AvatarContent _content;
    Ref<UIText> _words;
    Ref<UIButton2D> _ok, _cancel;

private:
    void onBack(UIKeyBoardEvent& event);

    Ref<UIView> _background;
    Ref<UIImage2D> _portrait;
};
