// The parts of ChatUI that only the legion's tabs use.
#include "data/BackInfo.h"
#include "data/LegionCodes.h"
#include "game/garage/TechManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleManager.h"
#include "game/player/Labels.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/chat/ChatUI.h"
#include "screens/chat/LegionNews.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionHistoryListUI.h"
#include "screens/kit/ShowRows.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

// Opens a page and closes the chat. If the player is in a team or in the queue, asks first whether to leave
// it.
void leaveFor(void (*enterPage)()) {
    if (battles().checkInTeamAndOnMatch({&lobby(), [=] { leaveFor(enterPage); }})) return;
    enterPage();
    ChatUI::closeOverlay();
}

}  // namespace

void ChatUI::showLegionTips() {
    find("no_legion")->setVisible(true);
    const auto tip = find<UIText>("tips_text");
    const uint32_t bonus = Configuration::serverSetting.first_army_diamond;
    if (!bonus || me().xAttributeInfo()->has_join_army_bonus) return tip->show(LTString("CHAT_NO_LEGION"));
    tip->showIn("COLOR_LIGHTKHAKI", LTString("AVATAR_FIRST_ARMY_3"),
                {{"diamond", {bonus, "number.diamond"}}});
}

// Called for players without a legion, who see a card that offers to find one. If there are notices (removed
// from a legion, request refused), the card becomes smaller and loses its picture, so that they fit below it.
void ChatUI::makeRoomForNotices() {
    const bool hasNotices = !corps().legion_messages.empty();
    const double height = hasNotices ? 268 : 500;
    const auto card = find("no_legion");
    card->setHeight(getAdaptY(height));
    card->find<UIImage2D>("card")->setXmlHeight(height);
    card->find("picture")->setVisible(!hasNotices);
    card->find("offer")->setY(getAdaptY(hasNotices ? 8 : 240));
}

void ChatUI::showHistory() {
    const auto& history = corps().legion_history_messages;
    LegionHistoryListUI::show(*_list, history);
    find("no_history_text")->setVisible(history->msg_list.empty());
}

void ChatUI::enterLegionModeLater() {
    const uint32_t channel = isKorean()       ? KOREA_LEGION_EVENT_MODE
                             : showsHistory() ? LEGION_EVENT_MODE
                                              : LEGION_MODE;
    const auto reopen = [channel] { lobby().enterExclamationUI(ExclamationOverlay::CHAT_MODE, channel); };
    notifications().pushInstead(
        {Notification::REFRESH_ARMY, Notification::PRIORITY_VERY_HIGH, Callback<>(this, reopen)});
}

// --- The buttons ---

void ChatUI::showTechPartButton() {
    const AssistManager& assist = *AssistManager::instance();
    const bool unlocked = me().hasUnlockedTech(), possible = unlocked && assist.canRequestAssistTech();
    const bool full = possible && techs().isAllFull(), resting = unlocked && !possible;
    const int64_t left = std::max<int64_t>(0, assist.cd());
    _techPart->setEnabled(possible && !full);
    _techPartText->show(resting ? LTString("REQUSET_TECH_PART_CD") + " " + Labels::getShowTimeString(left)
                                : LTString(full ? "TECH_PART_FULL" : "REQUSET_TECH_PART"));
}

void ChatUI::onTechPartClicked() {
    leaveFor([] {
        lobby().prevSelected.technology.reset();
        lobby().enterTechnologyUI();
    });
}

void ChatUI::onSearchButtonClicked() {
    leaveFor(
        [] { lobby().enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_SEARCH_MODE)}); });
}

// --- The arrows to the members' requests that are out of sight ---

void ChatUI::showAssistArrows() {
    // Allows a difference of one pixel, since scrolling may end a fraction of a pixel off its target.
    const double top = _list->scroller().verticalScrollPosition() - 1, bottom = top + _list->height();
    uint32_t above = 0, below = 0;
    for (const auto& row : rowsOf(*_list)) {
        const auto* item = dynamic_cast<const LegionAssistNews*>(row.get());
        if (!item || item->isMy) continue;
        if (item->y() < top) {
            ++above;
            _assistAbove = item->y();
        }
        if (item->y() > bottom && below++ == 0) _assistBelow = item->y() + item->height() - _list->height();
    }
    _up->setVisible(above > 0);
    _down->setVisible(below > 0);
    _upCount->show(above);
    _downCount->show(below);
}

void ChatUI::onUpAssistClicked() { _list->scroller().throwTo({}, _assistAbove); }
void ChatUI::onDownAssistClicked() { _list->scroller().throwTo({}, _assistBelow); }
