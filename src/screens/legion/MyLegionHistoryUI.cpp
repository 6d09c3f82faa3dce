/*
 * Shows the battles of the legion's teams, or a picture with a tip if there are none or the player
 * has no legion. `onBuilt` requests the history unless it was fetched before, and `refresh` draws
 * it once `isGetLegionHistory` is set.
 */
#include "screens/legion/MyLegionHistoryUI.h"

#include "data/rows/PlayerRows.h"
#include "game/legion/Corps.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionHistoryListUI.h"
#include "screens/legion/LegionPageHelpers.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

const ScreenLayout MyLegionHistoryUI::Layout{
    LayoutName{"history"},
    {{"content_group", &MyLegionHistoryUI::_scrollbar}, {"Null_Bg", &MyLegionHistoryUI::_empty}}};

MyLegionHistoryUI::MyLegionHistoryUI() { Layout.load(*this); }

void MyLegionHistoryUI::onBuilt() {
    _scrollbar->init(LegionPageWidth, legionPageHeight());
    if (!Corps::id()) return showNoLegion();
    // The request gets an empty callback; the page learns of the result through the flag that
    // `refresh` checks.
    if (!corps().isGetLegionHistory) corps().getLegionTeamResult({});
}

void MyLegionHistoryUI::refresh() {
    // Must return before `_empty` is hidden, or the tip from `showNoLegion` would disappear.
    if (!Corps::id() || !corps().isGetLegionHistory) return;
    const auto& history = corps().legion_history_messages;
    _empty->setVisible(false);
    if (history->msg_list.empty()) showPoster().show(LTString("CHAT_LEGION_NO_LOG"));
    LegionHistoryListUI::show(*_scrollbar, history, LegionHistoryListUI::Wide);
}

UIText& MyLegionHistoryUI::showPoster() {
    _empty->setVisible(true);
    _empty->find<UIImage2D>("poster")->setFileName("matching/BattleTeam");
    return *_empty->find<UIText>("tips_text");
}

void MyLegionHistoryUI::showNoLegion() {
    UIText& tip = showPoster();
    const ServerSetting& setting = Configuration::serverSetting;
    // The bonus is advertised only if the player can still get it and it isn't zero. A founding
    // rank beyond the table, such as 31 with 30 ranks, can't be reached, so the plain tip is used
    // there too.
    if (me().xAttributeInfo()->has_join_army_bonus || !setting.first_army_diamond ||
        setting.create_army_rank_level > GameTables::ROLE_RANK_MAP().size())
        return tip.showIn("COLOR_APRICOT", LTString("CHAT_NO_LEGION_NO_BONUS"));
    tip.show(LTString("AVATAR_FIRST_ARMY_5"), firstLegionValues());
}
