/*
 * Counts unseen messages by comparing each one's time with the last view time that chatLimits()
 * holds for its channel. Nothing is cached, so a count follows both the stored messages and that
 * time. A message from exactly the time of the last view counts as seen.
 */
#include "game/chat/NewMessages.h"

#include "game/chat/GlobalChannel.h"
#include "game/legion/Corps.h"
#include "game/player/ChatLimits.h"
#include "game/player/RoleManager.h"
#include "net/messages/LegionTeamMessages.h"

namespace {

template <class List, class Holds>
uint32_t count(const List& list, Holds holds) {
    return static_cast<uint32_t>(std::ranges::count_if(list, holds));
}

}  // namespace

uint32_t NewMessages::getNewGlobeMessageCount() {
    return count(GlobalChannel::instance()->messages(),
                 [](const auto& line) { return line->msg_time > chatLimits().lastViewGlobeMessages; });
}

uint32_t NewMessages::getNewLegionMessageCount() {
    return count(corps().legion_messages, [](const LegionNewsXMO& news) {
        if (news.getSendTime() <= chatLimits().lastViewLegionMessages) return false;
        // The player's own messages count only if they are assist news or team news about joining;
        // plain chat lines don't.
        return news.getSendID() != RoleManager::currentRoleID() || news.legionAssistNews ||
               (news.legionTeamNews && news.legionTeamNews->msg_type == Corps::MSG_TYPE_ELAMT_Join);
    });
}

uint32_t NewMessages::getNewLegionEventMessageCount() {
    return count(corps().legion_history_messages->msg_list, [](const auto& event) {
        return event->msg_time_stamp > chatLimits().lastViewLegionEventMessages;
    });
}
