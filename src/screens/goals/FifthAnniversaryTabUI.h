#pragma once
#include "data/GoalCodes.h"
#include "screens/kit/PopUI.h"

class UIButton2D;

// The collection event's window. It contains one tab at a time, which is created again on each entry.
class FifthAnniversaryTabUI : public PopUI, public SingleView<FifthAnniversaryTabUI> {
public:
    explicit FifthAnniversaryTabUI(uint32_t mode);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onButtonClicked(UIButton2D& tab);
    void showTab();
    void onStageChanged(PICKUP_EVENT_STAGE stage);

    FIFTH_UI_TYPE _mode;
    Ref<UIView> _content;
};

// Explains how to earn the collection event's points.
class FifthTaskHelpUI : public PopUI, public SingleView<FifthTaskHelpUI> {
public:
    FifthTaskHelpUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
};
