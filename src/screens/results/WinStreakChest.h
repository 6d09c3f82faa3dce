#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIImage2D;
class UIMask2D;
class UIText;
struct XMO_GameResult_200;

// The three victories that it takes to earn a chest, and the chest itself, below the outcome on the result
// page.
class WinStreakChest : public UIViewContainer2D {
public:
    explicit WinStreakChest(Ref<XMO_GameResult_200> result);
    static const ScreenLayout Layout;
    void dispose() override;

private:
    enum Stage { LineGrows = 1, LightRises, LightFalls, LightStays, Done };

    void setDeathWinInfo(uint32_t count, bool won);
    void setDeathWinNum(uint32_t count);
    void setDeathWinStep(Stage stage);
    void offerBox();
    void pulseBoxLight();
    void showBoxBonus();
    void showReward();
    void onBonusBoxButtonClicked();

    const Ref<XMO_GameResult_200> _result;
    Ref<UIView> _box, _boxLight;
    Ref<UIButton2D> _box_button;
    Ref<UIImage2D> _rewardIcon;
    Ref<UIText> _rewardName, _rewardNumber;
    // The light and the icon of the latest victory, and the line that leads to it. The first victory has no
    // line.
    Ref<UIMask2D> _line;
    Ref<UIView> _light, _icon;
    Ref<Tween> _stepTween, _boxTween;
};
