#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
struct LandWarBattleInfo;

// The headquarters' tab that lists where the legion fights and what it holds, as it was when the tab was
// chosen. Only the stage line moves on.
class LandWarCommandUI : public UIViewContainer2D {
public:
    LandWarCommandUI();
    static const ScreenLayout Layout;

private:
    enum Kind { KNOCKOUT, FINAL, ARMY };
    class StageLine;
    class LandRow;

    void setStageLand(Kind kind, const std::vector<LandWarBattleInfo>& lands);

    Ref<UIScrollBar2D> _list;
};
