#pragma once
#include "data/TankCodes.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;

// The page on which the tank in use is dressed. It is only the four tabs: what a tab shows is a LookPage,
// which the lobby places beside it.
class TankExteriorUI : public UISprite, public Page, public SingleView<TankExteriorUI> {
public:
    TankExteriorUI(TANK_EXTERIOR_TYPE show_type, std::optional<uint32_t> look,
                   std::optional<uint32_t> timeMode);
    static const ScreenLayout Layout;

    void afterPlace() override;
    void update(double dt) override;
    void dispose() override;

private:
    void setButtonStatus(TANK_EXTERIOR_TYPE type);
    void onExteriroButtonClicked(UIButton2D& tab);

    TANK_EXTERIOR_TYPE _showType;
    const std::optional<uint32_t> _look, _timeMode;
    uint32_t _dressed = 0;  // the model that the tab is about
    bool _hasTabs = false;
    Ref<UIView> _tabs, _lock;
};
