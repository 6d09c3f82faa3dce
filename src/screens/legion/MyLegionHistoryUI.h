#pragma once
#include "ui/core/UISprite.h"

class UIScrollBar2D;
class UIText;

// The legion page's tab with the battles of its teams.
class MyLegionHistoryUI : public UISprite {
public:
    MyLegionHistoryUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    UIText& showPoster();  // shows a picture instead of battles; returns the label below it
    void showNoLegion();

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIView> _empty;
};
