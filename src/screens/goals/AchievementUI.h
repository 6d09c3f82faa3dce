#pragma once
#include "screens/kit/Scroll2DUI.h"

class AchievementListUI;
class UIText;

// The tab of the achievements: the player's points, and a row for each type.
class AchievementUI : public Scroll2DUI {
public:
    AchievementUI();
    static const ScreenLayout Layout;
    void refresh() override;

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onObtainButtonClicked(AchievementListUI& row);

    Ref<UIText> _points;
};
