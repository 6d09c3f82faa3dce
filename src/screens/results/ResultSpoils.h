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
    // Into the next free row.
    void setBonusListStr(const char* key, const LTPieces& value, const std::string& detail = {},
                         const std::string& shorter = {});

    Ref<UIView> _battleInfo, _pickInfo, _landWarInfo;
    int _rows = 0;
};
