#pragma once
#include "data/LegionCodes.h"
#include "screens/kit/LegionWatch.h"
#include "screens/kit/PopUI.h"

class UIButton2D;

// The legion's headquarters, with tabs for its victory medal, the player's locked tanks, and the lands of the
// legion with their players. Opening a tab rebuilds its view.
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
