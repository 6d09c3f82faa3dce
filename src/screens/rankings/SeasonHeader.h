/*
 * Declares a list header with one constructor for each kind of ranking message; all of them fill
 * the same layout, and prizes by place pass through SeasonBonusInfo.
 */
#pragma once
#include <vector>

#include "game/goods/Good.h"
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;
struct XMO_Legion_Season_TopList;
struct XMO_LegionVsLegionList_Response;
struct XMO_Personal_Group_TopList;
struct XMO_Personal_Season_TopList;

// The header of a season's ranking: its badge, its countdown and its prizes. It scrolls with the rows.
class SeasonHeader : public UIViewContainer2D {
public:
    static constexpr double Height = 122;

    explicit SeasonHeader(const XMO_Personal_Group_TopList& league);
    explicit SeasonHeader(const XMO_Personal_Season_TopList& season);
    explicit SeasonHeader(const XMO_Legion_Season_TopList& season);
    SeasonHeader(const XMO_LegionVsLegionList_Response& clash, uint32_t place);

    static const ScreenLayout Layout;

private:
    struct SeasonBonusInfo {
        // Places, both ends included. A start of 0 stands for no range, an end of 0 for an open
        // one.
        uint32_t start_index, end_index;
        Good prize;
    };
    template <class Bonus>
    void showSeason(const char* icon, const char* tips, const std::vector<Ref<Bonus>>& bonuses);
    void showBrackets(const std::vector<SeasonBonusInfo>& brackets);
    void setSeasonNexts(const SeasonBonusInfo& bracket, UIView& box);
    void refresh() override;
    void onIntroduceButtonClicked();

    // Set by the clash constructor alone. It selects both the countdown's end time and the
    // introduction that the button opens.
    const bool _ofClash = false;
    Ref<UIImage2D> _icon;
    Ref<UIText> _tips, _countdown;
    Ref<UIView> _introduce;
};
