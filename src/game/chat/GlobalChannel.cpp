/*
 * Keeps the latest lines of the public chat and sends the player's own. Arriving messages of the
 * connection pass through onMessageArrival, which stores chat lines and watches for a paid change
 * of name. Sending stores nothing locally: a line enters the list when it arrives like anyone
 * else's.
 */
#include "game/chat/GlobalChannel.h"

#include "data/StoreCodes.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "net/Connection.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/DateText.h"

void GlobalChannel::initiate(Connection& gamehall) {
    gamehall.signalMessageArrival.add(&create(), &GlobalChannel::onMessageArrival);
}

void GlobalChannel::onMessageArrival(Connection&, const Ref<XMO_Interface>& message) {
    if (const auto* line = dynamic_cast<const XMO_Chat_Message*>(message.get())) return addMessage(*line);
    const auto* paid = dynamic_cast<const XMO_Trade_Merchandise_Buy_Succeed_200*>(message.get());
    if (!paid || paid->merchandise_type_id != MERCHANDISE_TYPE::CHANGE_NAME_TYPE) return;
    // The stored lines hold copies of the sender's name and flag, so the player's own chat lines
    // are updated here to match the new profile.
    for (const auto& kept : _messages) {
        if (kept->msg_type != MSG_TYPE_CHITCHAT || kept->sender_id != RoleManager::currentRoleID()) continue;
        kept->sender_nickname = paid->nickname;
        kept->sender_nationality = paid->nationality;
    }
}

void GlobalChannel::addMessage(const XMO_Chat_Message& line) {
    // This check comes before the limit, so a banned player's line pushes out no older one. Lines
    // stored before the ban stay.
    if (ban_list.contains(line.sender_id)) return;
    // With 50 lines stored, the oldest goes first, so the list never grows beyond 50.
    if (_messages.size() >= message_limit_count) removeGlobleNewsByID(_messages.front()->msg_id);
    _messages.push_back(make<ChatMessage>(
        ChatMessage{static_cast<int32_t>(line.msg_id), line.msg_type, line.sender_id, line.sender_nickname,
                    line.sender_level, line.sender_rank, line.sender_nationality, line.sender_army_name,
                    line.msg_matter, line.msg_time_stamp, line.sender_army_id}));
}

void GlobalChannel::removeGlobleNewsByID(int32_t msg_id) {
    const auto found = std::ranges::find(_messages, msg_id, &ChatMessage::msg_id);
    if (found != _messages.end()) _messages.erase(found);
}

void GlobalChannel::sendChatMessage(const std::string& text) {
    if (text.empty()) return;
    XMO_Chat_Message line;
    line.msg_type = MSG_TYPE_CHITCHAT;
    line.sender_id = RoleManager::currentRoleID();
    // Without a profile the line is still sent, with these fields at their defaults.
    if (const auto& profile = me().xAttributeInfo()) {
        line.sender_nickname = profile->nickname;
        line.sender_level = profile->level;
        line.sender_rank = profile->rank_level;
        line.sender_nationality = profile->nationality;
    }
    line.sender_army_id = Corps::id();
    line.msg_matter = text;
    line.msg_time = dateText(rt().clock.wallMs() / 1000);
    ops::post(line);
}

bool GlobalChannel::sendReport(uint32_t role_id, uint32_t report_type, uint32_t msg_id) {
    ops::post(XMO_Chat_Report({.be_report_role_id = role_id, .report_type = report_type, .msg_id = msg_id}));
    // Tells whether the client is online, not whether the report was accepted.
    return ops::online();
}
