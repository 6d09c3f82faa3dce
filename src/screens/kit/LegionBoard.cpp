/*
 * Fills the views that describe a legion and its members, and handles requests to join one.
 * showLegionBoard() and showMember() write message fields into views found by name, and share
 * scoreOf() so that both show the same kind of score. joinLegion() sends the request and attaches
 * a listener to the dialog, through which a later acceptance still leads to the legion's page.
 */
#include "screens/kit/LegionBoard.h"

#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/player/NotificationManager.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/PopUI.h"
#include "shell/NotifyCenter.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

using enum LEGION_INFO_TYPE;

// A template because legion and member messages are separate types that share the names `lvl_cup`
// and `global_clash_flag`. Their exploit fields are named differently, so the caller passes that
// value itself.
template <class Scorer>
LTPieces scoreOf(const Scorer& scorer, const LTInput& exploit, LEGION_INFO_TYPE type, const LTOptions& look) {
    if (type == LEGION_VS_LEGION) return LT(scorer.lvl_cup, "number.legion_vs_legion", look);
    if (type == GLOBAL_CLASH) return LT(scorer.global_clash_flag, "number.global_clash_score", look);
    return LT(exploit, "number.score", look);
}

// Shows the league beside the legion's name. Only group types 1 to 5 have a league; 0 or 6, for
// instance, hides the view and leaves its contents untouched.
void showLeague(UIView& board, const XMO_Army_Info& legion) {
    constexpr uint32_t Leagues = 5;
    UIView& league = *board.find("league");
    league.setVisible(legion.group_type >= 1 && legion.group_type <= Leagues);
    if (!league.visible()) return;
    const UIText& name = *board.find<UIText>("legion_name_text");
    UIText& line = *league.find<UIText>("legion_vs_legion_text");
    line.setOutline(LTOption::GLOW_BROWNGREEN);
    line.show(LTString("ARMY_LEAGUE_" + std::to_string(legion.group_type)) + "  " +
              ordinal(legion.lvl_serial));
    league.find<UIImage2D>("plate")->setXmlWidth(line.textWidth() + 12);
    // Measured from the end of the name's text, so the name must already have been filled in.
    league.setAlignPointX(name.x() + name.getAdaptX(name.textWidth() + 5));
}

// The edit button is optional: a board without one still shows the text. An empty notice is
// replaced by a hint that depends on `mayEdit`.
void showAnnouncement(UIView& board, const std::string& notice, bool mayEdit) {
    if (const auto button = board.find<UIButton2D>("announcement_button")) button->setEnabled(mayEdit);
    showWrapped(
        *board.find<UIText>("announcement"),
        notice.empty() ? LTString(mayEdit ? "AVATAR_EDIT_LEGION_TIPS" : "AVATAR_EDIT_NO_TIPS") : notice);
}

}  // namespace

// A mode that is neither closed nor by request counts as public, so unknown values also get that
// text.
const char* getLegionTypeString(uint32_t army_mode) {
    return army_mode == Army::MODE_CLOSE          ? "ARMY_CREAT_MODE_CLOSE"
           : army_mode == Army::MODE_NEED_REQUEST ? "ARMY_CREAT_MODE_NEED_REQUEST"
                                                  : "ARMY_CREAT_MODE_PUBLIC";
}

void showLegionBoard(UIView& board, const XMO_Army_Info& legion, LEGION_INFO_TYPE type, bool mayEdit) {
    showBadge(*board.find<UILegionIcon>("legion_flag"), legion.new_army_icon, "80", legion.army_id);
    // Has to precede showLeague(), which places the league by the width of this text.
    showLegionName(*board.find<UIText>("legion_name_text"), legion.army_id, legion.army_name,
                   HOFManager::ARMY_NAME_TYPE_PURPLE_1);
    showLeague(board, legion);
    board.find<UIText>("exp_text")
        ->setText(scoreOf(legion, legion.total_exploit, type, {"NUMBER_COLOR_BLACK", "NUMBER_MODE_SMALL"}));
    board.find<UIText>("members_text")
        ->show(std::to_string(legion.total_member) + "/" + std::to_string(legion.limit_member));
    board.find<UIText>("type_text")->show(LTString(getLegionTypeString(legion.army_mode)));
    // `has_legion_cup` is both flag and count: 3 shows the cups with "X3", and 0 hides them.
    board.find("cups")->setVisible(legion.has_legion_cup > 0);
    board.find<UIText>("seasonicon_text")
        ->setText(LT("X" + std::to_string(legion.has_legion_cup), "number.fund",
                     {"NUMBER_COLOR_BLACK", "NUMBER_ICON_NONE", "ALIGN_CENTER"}));
    showAnnouncement(board, legion.army_notice, mayEdit);
}

// Each call sets the plate and both state signs anew, whether they apply or not, so a row can be
// filled again for another member.
void showMember(UIView& row, const XMO_Army_Info_members_info& member, size_t place, LEGION_INFO_TYPE type) {
    constexpr uint32_t Online = 1, InBattle = 2;
    row.param1 = member.role_id;
    const bool own = member.role_id == RoleManager::currentRoleID();
    row.find<UIImage2D>("plate")->setFileName(own ? "kit/Row_Own" : "kit/Row");
    showPodium(row, std::to_string(place), own);
    row.find<UIText>("list_rank_text")->show(place);
    row.find<UIHeadImage2D>("list_flag")->loadHeadIcon(member.role_nationality, member.role_id);
    showRank(*row.find<UIImage2D>("list_ranking_flag"), member.role_rank_level);
    showPlayerName(*row.find<UIText>("list_name_text"), member.role_id, member.role_nickname);
    const UIText& name = *row.find<UIText>("list_name_text");
    // Both signs compare the same state, so at most one shows, and they can share the place just
    // after the name. This needs the name's text width, so the name is set first.
    for (const auto& [sign, state] : {std::pair("online", Online), std::pair("onbattle", InBattle)}) {
        row.find(sign)->setVisible(member.online_state == state);
        row.find(sign)->setAlignPointX(name.x() + name.getAdaptX(name.textWidth() + 6));
    }
    row.find<UIText>("list_duty_text")->show(Corps::getDutyString(member.access));
    row.find<UIText>("list_assist_text")
        ->show(LTString("CHAT_DONATE_TIME") + "\n" + std::to_string(member.bp_donate_count));

    UIText& score = *row.find<UIText>("list_ranking_text");
    // The second option comes from the view's own `ltMode` attribute, which lets each layout
    // choose the look of the number.
    score.setText(
        scoreOf(member, member.exploit_score, type,
                {type == LEGION_VS_LEGION ? "NUMBER_COLOR_BLACK" : "ALIGN_RIGHT", score.xml("ltMode")}));
}

// Several listeners may exist at the same time, for example those of a page and of a dialog.
// pushUnlessQueued() keeps them from queueing the same notification twice.
void enterOwnLegionOnJoining(UIView& listener) {
    NotifyCenter::instance()->joinArmy.add(&listener, [] {
        notifications().pushUnlessQueued({Notification::JOIN_LEAVE_ARMY, Notification::PRIORITY_HIGH});
    });
}

void joinLegion(PopUI& dialog, uint32_t army_id) {
    // An officer may accept the player much later. A child view of the dialog waits for that, unless the
    // request fails.
    const auto stopListening = [&dialog] {
        if (const auto listener = dialog.find("join_listener")) listener->removeFromParent(true);
    };
    // A repeated request first removes the listener of the previous one, so the dialog has at most
    // one.
    stopListening();
    const auto listener = make<UIViewContainer2D>();
    listener->setName("join_listener");
    listener->rectContribute = false;
    dialog.addChild(listener);
    // Listening starts before the request is sent, so that a join reported early is not missed.
    enterOwnLegionOnJoining(*listener);

    const auto tell = [&dialog](const XMO_Interface& reply) {
        // While approval is pending, the dialog stays open and its listener with it. If the player
        // was let in at once, the alert is given closeUI() to close the dialog.
        const bool waits = ops::JOIN_ARMY_TYPE::waitsForApproval(reply);
        waits ? alert("ARMY_JOIN_WAITTINGRESPONSE")
              : alert("ARMY_JOIN_LEGION_PASSED", {&dialog, &PopUI::closeUI});
    };
    GameDataManager::requestData<ops::JOIN_ARMY_TYPE>({.army_id = army_id}, {&dialog, tell},
                                                      {&dialog, stopListening});
}
