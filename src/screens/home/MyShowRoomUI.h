#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class ShowRoomTank;
class UIScrollBar2D;

// The player's own tanks, each with the state of its upgrades. A tap puts a tank in use.
class MyShowRoomUI : public UISprite, public Page, public SingleView<MyShowRoomUI> {
public:
    static constexpr uint32_t TANK_VIEW = 0;  // the only mode that has content

    explicit MyShowRoomUI(uint32_t mode);
    void becameCurrent() override;
    std::any saveState() const override { return _mode; }
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void onButtonClicked(ShowRoomTank& card);

    const uint32_t _mode;
    Ref<UIScrollBar2D> _scrollbar;
};
