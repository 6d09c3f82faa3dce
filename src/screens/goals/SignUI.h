#pragma once
#include "screens/kit/PopUI.h"

class SignListUIBase;
class UIScrollBar2D;
class UIText;

// The calendar: a reward for each day of the period on which the player signs in.
class SignUI : public PopUI, public SingleView<SignUI> {
public:
    // With both it opens at the first day that has this reward, else at today.
    SignUI(std::optional<uint32_t> reward_id, std::optional<uint32_t> model_id);
    static const ScreenLayout Layout;

    void refresh() override;
    void update(double dt) override;
    void onHitOut() override;

private:
    // It stands in front of the grid for some seconds, and fades in the last of them.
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
