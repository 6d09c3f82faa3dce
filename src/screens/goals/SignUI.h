#pragma once
#include "screens/kit/PopUI.h"

class SignListUIBase;
class UIScrollBar2D;
class UIText;

// The sign-in calendar, with a reward for each day on which the player signs in.
class SignUI : public PopUI, public SingleView<SignUI> {
public:
    // Scrolls to the first day with this reward if both ids are given, else to today.
    SignUI(std::optional<uint32_t> reward_id, std::optional<uint32_t> model_id);
    static const ScreenLayout Layout;

    void refresh() override;
    void update(double dt) override;
    void onHitOut() override;

private:
    // A note in front of the grid. It disappears after some seconds, fading out at the end.
    struct Note {
        void show(double seconds) { secondsLeft = seconds, update(0); }
        void update(double dt);
        Ref<UIView> view;
        double secondsLeft = 0;
    };

    void onBuilt() override;
    bool showAchievementLine();
    void initScrollbarPosition(size_t day);
    void showSignDialog(SignListUIBase& day);
    void showHelpBoard();
    void onConfirmClicked();

    const std::optional<uint32_t> _RewardId, _ModelId;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _tips, _time;
    Ref<UIView> _confirm, _achievement;
    Note _dialog, _helpBoard;
};
