#pragma once
#include "content/LT.h"
#include "ui/core/UIViewContainer2D.h"

struct XMO_GameResult_200;

// The right column of the result page: the totals, and below them what each reward was for. It only shows;
// GameManager applies them.
class ResultSpoils : public UIViewContainer2D {
public:
    explicit ResultSpoils(const XMO_GameResult_200& result);
    static const ScreenLayout Layout;

private:
    void setBonus(const XMO_GameResult_200& result);
    void setBonusList(const XMO_GameResult_200& result);
    void addRowsOfTheKind(const XMO_GameResult_200& result);
    void addLeagueRow(const XMO_GameResult_200& result);
    void setDoubleBounsList(const XMO_GameResult_200& result);
    void setLandWarBouns(const XMO_GameResult_200& result);
    void setBonusListStr(const LTPieces& title, const LTPieces& value);  // into the next free row

    Ref<UIView> _battleInfo, _pickInfo, _landWarInfo;
    int _rows = 0;
};
