#pragma once
#include "data/TankCodes.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;

// The page on which the tank in use is dressed. It is only the four tabs: what a tab shows is a LookPage,
// which the lobby places beside it.
class TankExteriorUI : public UISprite, public Page, public SingleView<TankExteriorUI> {
public:
    explicit TankExteriorUI(uint32_t show_type);  // a TANK_EXTERIOR_TYPE
    static const ScreenLayout Layout;

    void afterPlace() override;
    void dispose() override;

private:
    void setButtonStatus(TANK_EXTERIOR_TYPE type);
    void onExteriroButtonClicked(UIButton2D& tab);

    TANK_EXTERIOR_TYPE _showType;
    bool _hasTabs = false;
    Ref<UIView> _tabs, _lock;
};
