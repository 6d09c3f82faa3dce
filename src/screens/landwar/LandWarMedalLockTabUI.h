#pragma once
#include "data/LegionCodes.h"
#include "screens/kit/LegionWatch.h"
#include "screens/kit/PopUI.h"

class UIButton2D;

// The legion's headquarters: its victory medal, the player's locked tanks, and who fights where. Each choice
// of a tab makes its view anew.
class LandWarMedalLockTabUI : public PopUI, public SingleView<LandWarMedalLockTabUI> {
public:
    explicit LandWarMedalLockTabUI(uint32_t mode);
    static const ScreenLayout Layout;

    LAND_WAR_MEDAL_LOCK_TYPE mode() const { return _mode; }
    void update(double dt) override;

private:
    void onBuilt() override;
    void showContent();
    void onButtonClicked(UIButton2D& tab);

    LAND_WAR_MEDAL_LOCK_TYPE _mode;
    LegionWatch _legion;
    Ref<UIView> _content;
};
