#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIScrollBar2D;
struct XMO_NewLegionTeamResultMsg;
struct XMO_NewLegionTeamResultMsgList_Response;

// One battle of a legion's teams. A tap opens it to show the players; of a list only one is open.
class LegionHistoryListUI : public UIViewContainer2D {
public:
    using History = Ref<XMO_NewLegionTeamResultMsgList_Response>;
    // A row of the chat or of a dialog, 488 wide; a row of the legion's page, 934 wide and with the tanks.
    struct Form;
    static const Form Narrow, Wide;

    // A history whose results are sorted, the newest on top; for refresh().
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

    UIScrollBar2D& _list;  // it holds the row
    const History _history;
    const Form& _form;
    Ref<UIView> _normal, _detailed;
};
