#pragma once
#include <array>

#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIScrollBar2D;

// The rules of the land war, on six pages. A page is built when the player first opens it, and is not updated
// later.
class LandWarInfoUI : public UISprite, public Page, public SingleView<LandWarInfoUI> {
public:
    LandWarInfoUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onButtonClicked(UIButton2D& button);

    Ref<UISprite> _area;
    std::array<Ref<UIScrollBar2D>, 6> _pages;
};
