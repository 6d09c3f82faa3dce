#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
class UIText;

// What the battle page shows of the land war while there is no battle to join: how the war stands, or the
// maps that the player still lacks for it, and how it is won.
class BattleLandWarTipUI : public UIViewContainer2D {
public:
    BattleLandWarTipUI();
    static const ScreenLayout Layout;

private:
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _tip;
};
