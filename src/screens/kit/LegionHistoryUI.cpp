/*
 * Fetches a legion's battles and lists them in a dialog. open() creates the dialog only when the
 * reply has arrived, the constructor sorts the messages before loading the layout, and onBuilt()
 * fills the list or shows the tip for an empty history.
 */
#include "screens/kit/LegionHistoryUI.h"

#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionHistoryListUI.h"

const ScreenLayout LegionHistoryUI::Layout{LayoutName{"legion_history"},
                                           {{"content_group", &LegionHistoryUI::_scrollbar},
                                            {"none_message_tips", &LegionHistoryUI::_none},
                                            {"onCloseButtonClicked", &LegionHistoryUI::closeUI}}};

void LegionHistoryUI::open(uint32_t army_id) {
    const auto show = [](const Ref<XMO_NewLegionTeamResultMsgList_Response>& history) {
        views().createThisDialog(make<LegionHistoryUI>(history));
    };
    // Bound to the lobby, because the dialog does not exist until the reply comes.
    GameDataManager::requestData<ops::LEGION_GET_HISTORY_TYPE>({.army_id = army_id}, {&lobby(), show});
}

LegionHistoryUI::LegionHistoryUI(Ref<XMO_NewLegionTeamResultMsgList_Response> history)
    : _history(std::move(history)) {
    // LegionHistoryListUI::show() expects sorted messages. The stable sort keeps the received
    // order of messages that compare equal.
    std::ranges::stable_sort(_history->msg_list, Corps::sortLegionArenaResultMessages);
    Layout.load(*this);
}

void LegionHistoryUI::onBuilt() {
    _none->setVisible(_history->msg_list.empty());
    LegionHistoryListUI::show(*_scrollbar, _history);
}
