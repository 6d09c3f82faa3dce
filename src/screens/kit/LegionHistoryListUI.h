#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
struct XMO_NewLegionTeamResultMsg;
struct XMO_NewLegionTeamResultMsgList_Response;

// A row for a battle of a legion's teams. A tap expands it to show the players, and folds up the others.
class LegionHistoryListUI : public UIViewContainer2D {
public:
    using History = Ref<XMO_NewLegionTeamResultMsgList_Response>;
    // Narrow: 488 units, for the chat and dialogs. Wide: 934 units, with the tanks, for the legion's page.
    struct Form;
    static const Form Narrow, Wide;

    // Shows a history, whose results must be sorted, with the newest on top. To be called in refresh().
    static void show(UIScrollBar2D& list, const History& history, const Form& form = Narrow);

    LegionHistoryListUI(UIScrollBar2D& list, const History& history, Ref<XMO_NewLegionTeamResultMsg> result,
                        const Form& form);
    const Ref<XMO_NewLegionTeamResultMsg> result;
    static const ScreenLayout Layout, WideLayout;

private:
    void refresh() override;  // the legion may be renamed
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
