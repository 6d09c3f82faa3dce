/*
 * Maintains the legion's news in two lists: messages has the chat and notices, legion_messages
 * mixes them with team messages and requests for help. handleNews picks out the messages that
 * count as news, and armyMsgHandler also applies those that change members, mode or access.
 * Entries are found by kind and id, ordered by time, and cut to a limit from the old end. Both
 * lists refer to the same message objects, so a line edited in place changes in both.
 */
#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/legion/MessageCast.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/DateText.h"

namespace {

constexpr int CHAT = LegionNewsXMO::LEGION_NEWS_TYPE, TEAM = LegionNewsXMO::LEGION_ARENA_NEWS_TYPE,
              ASSIST = LegionNewsXMO::LEGION_ASSIST_TYPE;

// Drops entries from the front, so the list must be sorted oldest first: of 53 entries with a
// limit of 50, the first three go. Without the check of the size, a shorter list would give a
// position before its beginning.
template <class T>
void keepLast(std::vector<T>& list, size_t most) {
    if (list.size() > most) list.erase(list.begin(), list.end() - static_cast<ptrdiff_t>(most));
}

// The Korean edition has no chat.
bool isSilenced(const XMO_LegionMsg& message) {
    return message.msg_type == LEGION_MSG_TYPE::CHITCHAT && Configuration::isApplicationKoreaLaunch();
}

// Makes the player the sender. Until his profile is there, the name, nationality and rank keep
// their default values.
Ref<XMO_LegionMsg> fromThePlayer(LEGION_MSG_TYPE type) {
    auto message = make<XMO_LegionMsg>();
    message->msg_type = num(type);
    message->sender_id = RoleManager::currentRoleID();
    if (const auto& profile = me().xAttributeInfo()) {
        message->sender_nickname = profile->nickname;
        message->sender_nationality = profile->nationality;
        message->sender_rank_level = profile->rank_level;
    }
    return message;
}

// The player asked to join, so he is the sender, and the officer who refused is the oper.
Ref<XMO_LegionMsg> noticeOf(const XMO_Army_Join_Failed& refusal) {
    auto notice = fromThePlayer(LEGION_MSG_TYPE::REFUSE_JOIN);
    notice->oper_id = refusal.oper_id;
    notice->oper_nickname = refusal.oper_nickname;
    notice->oper_time = refusal.oper_time;
    // A date that can't be read becomes 0.
    notice->msg_time_stamp = static_cast<uint32_t>(parseDate(refusal.oper_time).value_or(0));
    return notice;
}

}  // namespace

void Corps::sendChatMessage(const std::string& text) {
    // Returns before an id is used up or anything is sent.
    if (text.empty()) return;
    const auto line = fromThePlayer(LEGION_MSG_TYPE::CHITCHAT);
    line->msg_id = --current_msg_id;
    line->msg_matter = text;
    // The clock runs in milliseconds, the time stamp of a message in seconds.
    line->msg_time_stamp = static_cast<uint32_t>(rt().clock.wallMs() / 1000);
    ops::post(*line);
}

// Adds the notices that the player missed while offline.
void Corps::takeOfflineMessages(const XMO_Offline_Message& notices) {
    // The first constant is compared with msg_type and the others with msg_sub_type, so the two
    // values of 1 don't clash.
    constexpr int32_t LEGION_TYPE = 1, REFUSE_JOIN_TYPE = 1, KICK_OUT_TYPE = 2, ACCESS_CHANGED_TYPE = 3;
    for (const auto& notice : notices.messages) {
        if (notice->msg_type != LEGION_TYPE) continue;
        const int32_t type = notice->msg_sub_type;
        if (type == ACCESS_CHANGED_TYPE && _id != 0) continue;  // members also get this in the legion's news
        // Starts as a refusal with the player as sender. The branch below turns it round for the
        // other types.
        auto message = fromThePlayer(LEGION_MSG_TYPE::REFUSE_JOIN);
        message->oper_id = static_cast<uint32_t>(notice->role_id);
        message->oper_nickname = notice->role_nickname;
        // For a refusal, `oper` is the officer who refused. For the other types, the officer is the sender.
        if (type != REFUSE_JOIN_TYPE) {
            // Any subtype other than 1 and 2 is treated as a change of access.
            message->msg_type =
                num(type == KICK_OUT_TYPE ? LEGION_MSG_TYPE::KICK_OUT : LEGION_MSG_TYPE::ACCESS_CHANGED);
            // With player 7 and officer 9, the message has sender 7 and oper 9 before the swap,
            // and sender 9 and oper 7 after it. Nationality and rank exist only for the sender, so
            // they are overwritten with the officer's.
            std::swap(message->sender_id, message->oper_id);
            std::swap(message->sender_nickname, message->oper_nickname);
            message->sender_nationality = notice->role_nationality;
            message->sender_rank_level = static_cast<uint32_t>(notice->role_rank);
        }
        message->msg_matter = notice->matter_string;
        message->oper_time = notice->msg_time;
        message->msg_time_stamp = static_cast<uint32_t>(parseDate(notice->msg_time).value_or(0));
        // This works without a legion too, which matters because a refused or removed player has
        // none.
        pushOwnNotice(message);
    }
}

bool Corps::handleNews(const Ref<XMO_Interface>& message) {
    if (const auto news = as<XMO_LegionMsg>(message)) {
        // The message counts as handled even if it is dropped here, because there is no legion
        // record yet or because chat is silenced.
        if (info && !isSilenced(*news)) armyMsgHandler(news);
    } else if (const auto list = as<XMO_LegionMsgList_Response>(message)) {
        messages = list->msg_list;
        // Silenced lines go before the list is cut, or they would use up some of the 50 places.
        // The sorting must also come before the cut, which removes from the front.
        std::erase_if(messages, [](const auto& each) { return isSilenced(*each); });
        std::ranges::stable_sort(messages, {}, &XMO_LegionMsg::msg_id);
        keepLast(messages, message_limit_count);
        std::vector<LegionNewsXMO> entries;
        for (const auto& each : messages) entries.push_back({.legionNews = each});
        replaceNews(CHAT, entries);
    } else if (const auto team = as<XMO_LegionTeamMsg>(message)) {
        if (_id != 0) legionArenaMsgHandler(team);
    } else if (const auto result = as<XMO_NewLegionTeamResultMsg>(message)) {
        ops::giveBadges(*result, "XMO_LegionTeamResultMsg");
        legion_history_messages->msg_list.push_back(result);
        // Pushed results are appended as they arrive, and the oldest falls out above 50.
        keepLast(legion_history_messages->msg_list, message_limit_count);
    } else if (const auto assists = as<XMO_Army_Assist_Chat_Msg_List>(message)) {
        std::vector<LegionNewsXMO> entries;
        for (const auto& each : assists->chat_list) entries.push_back({.legionAssistNews = each});
        replaceNews(ASSIST, entries);
    } else if (const auto assist = as<XMO_Army_Assist_Chat_Msg>(message)) {
        legionAssistHandler(assist);
    } else if (const auto removal = as<XMO_Army_Assist_Chat_Remove_Notice>(message)) {
        removeNews(ASSIST, static_cast<int32_t>(removal->msg_guid));
    } else if (const auto refusal = as<XMO_Army_Join_Failed>(message)) {
        // Only a refusal by an officer becomes a notice. Other reasons for a failed request add
        // nothing to the news.
        if (refusal->failed_description == "SERVER_ERROR_ARMY_REJECTED" && refusal->oper_id > 0)
            pushOwnNotice(noticeOf(*refusal));
    } else if (const auto paid = as<XMO_Trade_Merchandise_Buy_Succeed_200>(message)) {
        // Other purchases are accepted as well but change nothing, as onMessageArrival has no
        // handler for them.
        if (paid->merchandise_type_id == MERCHANDISE_TYPE::CHANGE_NAME_TYPE)
            renameOwnLines(paid->nickname, paid->nationality);
    } else if (const auto name = as<XMO_New_PlayerName>(message)) {
        renameOwnLines(name->new_name, name->new_nationality);
    } else {
        // Hands the message back to onMessageArrival, which goes on to its own handlers.
        return false;
    }
    return true;
}

// Updates the legion and its news. Ignores the player's own joining and leaving, which have separate
// messages.
void Corps::armyMsgHandler(const Ref<XMO_LegionMsg>& message) {
    const uint32_t self = RoleManager::currentRoleID();
    using enum LEGION_MSG_TYPE;
    switch (const LEGION_MSG_TYPE type{message->msg_type}) {
        // These types only add a line. The legion's new name itself is set by a separate message
        // in onMessageArrival.
        case CHITCHAT:
        case REQUEST_JOIN:
        case LEGION_NAME_CHANGED:
        case LEGION_ANC_CHANGED:
            return pushMessage(message);
        case JOIN:
            if (message->sender_id == self) return;
            pushMessage(message);
            addMember(*message, num(ONLINE_STATE::ONLINE));
            return;
        case PART:
        case KICK_OUT: {
            // A member who leaves is the sender of the message. When he is kicked out, the sender
            // is the officer and he is the oper.
            const uint32_t leaving = type == PART ? message->sender_id : message->oper_id;
            if (leaving == self) return;
            pushMessage(message);
            return removeMember(leaving);
        }
        case RESPONSED_JOIN:
            // The accepted applicant is the sender. No line is added, because the outcome takes
            // the place of his request, which has the same id.
            addMember(*message, message->online_state);
            settleRequest(*message);
            return;
        case REFUSE_JOIN:
            return settleRequest(*message);
        case MODE_CHANGED:
            // A text that can't be read changes nothing, so it isn't shown either.
            if (changeMode(message->msg_matter)) pushMessage(message);
            return;
        case ACCESS_CHANGED:
            if (changeAccess(*message)) pushMessage(message);
            return;
        case PLAYER_JOINED_ARMY:
            // The request is in both lists and has to leave both. Here the id of the message is
            // that of the request to remove.
            std::erase_if(messages, [&](const auto& each) { return each->msg_id == message->msg_id; });
            return removeNews(CHAT, message->msg_id);
        default:
            return;
    }
}

void Corps::legionArenaMsgHandler(const Ref<XMO_LegionTeamMsg>& message) {
    // The pointer leads into legion_messages and is valid only until that list changes, so it is
    // used at once.
    if (LegionNewsXMO* known = findNews(TEAM, message->msg_id)) {
        // Must come before the replacement, which would lose the land.
        message->land_id = known->legionTeamNews->land_id;  // only a team's first message contains the land
        known->legionTeamNews = message;
        return;
    }
    addNews({.legionTeamNews = message});
    // A team message with a new id can take the place of an earlier one, whose id is in
    // old_msg_id; 0 means that there is none.
    if (message->old_msg_id != 0) removeNews(TEAM, message->old_msg_id);
}

void Corps::legionAssistHandler(const Ref<XMO_Army_Assist_Chat_Msg>& message) {
    // The id is cast in the same way when handleNews removes a request, so both searches use the
    // same value.
    LegionNewsXMO* known = findNews(ASSIST, static_cast<int32_t>(message->msg_Guid));
    if (!known) return addNews({.legionAssistNews = message});
    known->legionAssistNews = message;
}

void Corps::pushMessage(const Ref<XMO_LegionMsg>& message) {
    messages.push_back(message);
    // Each list has its own limit, 50 here and 120 for the mixed one, so a line that drops out of
    // messages can still be in legion_messages.
    keepLast(messages, message_limit_count);
    addNews({.legionNews = message});
}

void Corps::pushOwnNotice(Ref<XMO_LegionMsg> notice) {
    // Replaces any id that the notice had by the next one of the descending count: -1, then -2.
    notice->msg_id = --current_msg_id;
    pushMessage(notice);
}

// Replaces a request to join by its outcome, in `messages` and in `legion_messages`.
void Corps::settleRequest(const XMO_LegionMsg& outcome) {
    LegionNewsXMO* known = findNews(CHAT, outcome.msg_id);
    // Without a known request there is nothing to replace, and the outcome adds no line of its
    // own.
    if (!known) return;
    const XMO_LegionMsg& request = *known->legionNews;
    // Works on a copy, so that the received message stays as it was. The accounts and the online
    // state are then taken from the request instead of the outcome.
    const auto settled = make<XMO_LegionMsg>(outcome);
    settled->sender_account = request.sender_account;
    settled->online_state = request.online_state;
    settled->oper_account = request.oper_account;
    // Has to come before the entry is changed, since the entry still holds the old message that is
    // searched for in messages.
    std::ranges::replace(messages, known->legionNews, settled);
    known->legionNews = settled;
}

void Corps::renameOwnLines(const std::string& nickname, const std::string& nationality) {
    for (const auto& message : messages) {
        const bool named =
            message->msg_type == LEGION_MSG_TYPE::CHITCHAT || message->msg_type == LEGION_MSG_TYPE::JOIN;
        // Notices in which the player appears as the oper keep the name they were made with.
        if (!named || message->sender_id != RoleManager::currentRoleID()) continue;
        // Edits the shared object, so the matching entry of legion_messages shows the new name
        // too.
        message->sender_nickname = nickname;
        message->sender_nationality = nationality;
    }
}

// --- The entries ---

LegionNewsXMO* Corps::findNews(int kind, int32_t id) {
    // Ids are compared only within one kind, so a chat message and a team message may have the
    // same number.
    const auto found = std::ranges::find_if(legion_messages, [&](const LegionNewsXMO& entry) {
        return entry.getNewType() == kind && entry.getNewMsgID() == id;
    });
    return found != legion_messages.end() ? &*found : nullptr;
}

void Corps::addNews(LegionNewsXMO entry) {
    const auto isNewer = [&](const LegionNewsXMO& other) {
        return other.getSendTime() > entry.getSendTime();
    };
    // In a full list, an entry older than all others would be sorted to the front and erased at
    // once. One with the same time as the oldest is accepted: the stable sort puts it behind, and
    // the oldest goes.
    if (legion_messages.size() >= legion_limit_count && std::ranges::all_of(legion_messages, isNewer)) return;
    legion_messages.push_back(entry);
    // Sorts the whole list, because changed entries have a later time but are still in their old place.
    std::ranges::stable_sort(legion_messages, {}, &LegionNewsXMO::getSendTime);
    // Removing one is enough, because each call adds one and replaceNews cuts the list to the
    // limit as well.
    if (legion_messages.size() > legion_limit_count) legion_messages.erase(legion_messages.begin());
}

void Corps::removeNews(int kind, int32_t id) {
    // The distance from the start of the data turns the pointer into an iterator. An unknown id is
    // ignored.
    if (const LegionNewsXMO* known = findNews(kind, id))
        legion_messages.erase(legion_messages.begin() + (known - legion_messages.data()));
}

// Replaces all entries of that kind, since the game server's list includes what it pushed before.
void Corps::replaceNews(int kind, const std::vector<LegionNewsXMO>& entries) {
    std::erase_if(legion_messages, [kind](const LegionNewsXMO& entry) { return entry.getNewType() == kind; });
    legion_messages.insert(legion_messages.end(), entries.begin(), entries.end());
    // The new entries were appended as a block, so they must be sorted in before the cut. The
    // limit covers all kinds together: a long list of one kind can push out old entries of
    // another.
    std::ranges::stable_sort(legion_messages, {}, &LegionNewsXMO::getSendTime);
    keepLast(legion_messages, legion_limit_count);
}

// --- The history ---

bool Corps::sortLegionArenaResultMessages(const Ref<XMO_NewLegionTeamResultMsg>& a,
                                          const Ref<XMO_NewLegionTeamResultMsg>& b) {
    // Puts the oldest first, as keepLast needs, unlike the comparators for members, which put the
    // best first.
    return a->msg_time_stamp < b->msg_time_stamp;
}

void Corps::getLegionTeamResult(Callback<> callback) {
    const auto keep = [this, callback](const Ref<XMO_NewLegionTeamResultMsgList_Response>& history) {
        // The reply becomes the history itself, not a copy, so the sorting and cutting below work
        // on the stored list. Results that were pushed earlier are replaced along with the former
        // object.
        legion_history_messages = history;
        isGetLegionHistory = true;
        std::ranges::stable_sort(history->msg_list, sortLegionArenaResultMessages);
        keepLast(history->msg_list, message_limit_count);
        // Runs last, so the caller finds the history sorted, cut to 50 and marked as fetched.
        callback();
    };
    GameDataManager::requestData<ops::LEGION_GET_HISTORY_TYPE>({}, {this, keep});
}
