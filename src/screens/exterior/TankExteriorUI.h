#pragma once
#include "data/TankCodes.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;

// The page where the tank in use gets its looks. It only has the four tab buttons; the contents of a tab are
// a LookPage, which the lobby places beside it.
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
    uint32_t _tabTankId = 0;  // the tank model that the current tab was created for
    bool _hasTabs = false;
    Ref<UIView> _tabs, _lock;
};
