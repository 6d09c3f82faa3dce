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
    UIText& showPoster();  // returns the label below the picture
    void showNoLegion();

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIView> _empty;
};
