#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
struct LandWarBattleInfo;

// The headquarters' tab that lists the lands for which the legion fights and those that it holds. Only the
// line with the war's stage is updated while the tab is open.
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
