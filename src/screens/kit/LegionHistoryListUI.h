#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
struct XMO_NewLegionTeamResultMsg;
struct XMO_NewLegionTeamResultMsgList_Response;

// A row for a battle of a legion's teams. A tap expands the row to show the players, and collapses the
// others.
class LegionHistoryListUI : public UIViewContainer2D {
public:
    using History = Ref<XMO_NewLegionTeamResultMsgList_Response>;
    // Narrow: rows of 488 layout units, for the chat and dialogs. Wide: rows of 934 layout units that also
    // show the tanks, for the legion's page.
    struct Form;
    static const Form Narrow, Wide;

    // Shows the battles of `history`, the newest on top. They must be sorted, the oldest first. To be called
    // in refresh().
    static void show(UIScrollBar2D& list, const History& history, const Form& form = Narrow);

    LegionHistoryListUI(UIScrollBar2D& list, const History& history, Ref<XMO_NewLegionTeamResultMsg> result,
                        const Form& form);
    const Ref<XMO_NewLegionTeamResultMsg> result;
    static const ScreenLayout Layout, WideLayout;

private:
    void refresh() override;  // updates the names, since a legion may be renamed
    void showSides();
    void showOutcome(UIView& face, const XMO_NewLegionTeamResultMsg& result);
    void onLegionHistoryButtonClicked() { open(_list, this); }
    void onDetailedClicked() { open(_list, nullptr); }
    static void open(UIScrollBar2D& list, const UIView* row);
    static void arrange(UIScrollBar2D& list, const std::vector<Ref<UIView>>& rows);

    UIScrollBar2D& _list;  // contains this row
    const History _history;
    const Form& _form;
    Ref<UIView> _normal, _detailed;
};
