#pragma once
#include "content/LT.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;
struct XMO_GameResult_200;

// The right column of the result page: the totals, and below them the reason for each reward. The rewards are
// applied by BattleResults.
class ResultRewards : public UIViewContainer2D {
public:
    explicit ResultRewards(const XMO_GameResult_200& result);
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    struct Total {
        UIText* text;
        int64_t number;
        const char* style;
        std::optional<int64_t> shown = {};
    };
    void showTotals(double part);
    void setBonus(const XMO_GameResult_200& result);
    void setBonusList(const XMO_GameResult_200& result);
    void addRowsOfTheKind(const XMO_GameResult_200& result);
    void addLeagueRow(const XMO_GameResult_200& result);
    void setDoubleBounsList(const XMO_GameResult_200& result);
    void setLandWarBouns(const XMO_GameResult_200& result);
    // Fills the next free row.
    void setBonusListStr(const char* key, const LTPieces& value, const std::string& detail = {},
                         const std::string& shorter = {});

    Ref<UIView> _battleInfo, _pickInfo, _landWarInfo;
    std::vector<Total> _totals;
    // Seconds since the totals began to count up; negative while the outcome is animated.
    double _counted = -.4;
    int _rows = 0;
};
