#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
class UIText;

// Shown by the battle page while there is no battle of the land war to join: the stage of the war, or the
// maps that are still being downloaded for it, and the rules.
class BattleLandWarTipUI : public UIViewContainer2D {
public:
    BattleLandWarTipUI();
    static const ScreenLayout Layout;

private:
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _tip;
};
