#pragma once
#include "screens/kit/PopUI.h"

class UIScrollBar2D;
struct XMO_NewLegionTeamResultMsgList_Response;

// Shows the team battles of any legion, above the dialog that shows the legion.
class LegionHistoryUI : public PopUI {
public:
    static void open(uint32_t army_id);  // requests the battles first

    explicit LegionHistoryUI(Ref<XMO_NewLegionTeamResultMsgList_Response> history);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const Ref<XMO_NewLegionTeamResultMsgList_Response> _history;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIView> _none;
};
