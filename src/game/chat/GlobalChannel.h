#pragma once
#include <deque>
#include <set>
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class Connection;
struct XMO_Chat_Message;
struct XMO_Interface;

struct ChatMessage {
    int32_t msg_id = 0;
    uint32_t msg_type = 0;
    uint32_t sender_id = 0;
    std::string sender_nickname;
    uint32_t sender_level = 0, sender_rank = 0;
    std::string sender_nationality;
    std::string sender_army_name;  // empty if the sender is in no legion
    std::string msg_matter;
    uint32_t msg_time = 0;  // server time in seconds since 1970
    uint32_t sender_army_id = 0;
};

// The chat channel of all players. Recreated whenever the game starts again from the splash screen.
class GlobalChannel : public OnDemand<GlobalChannel>, public Tracked {
public:
    static constexpr uint32_t MSG_TYPE_CHITCHAT = 1;
    static constexpr size_t message_limit_count = 50;
    // In seconds: 5.5 days. Messages with less time between them are shown as one group.
    static constexpr int64_t MERGER_TIME = 480'000;

    static void initiate(Connection& gamehall);

    const std::deque<Ref<ChatMessage>>& messages() const { return _messages; }  // the oldest first

    // The text appears in the chat when the game server sends it back.
    static void sendChatMessage(const std::string& text);
    static bool sendReport(uint32_t role_id, uint32_t report_type, uint32_t msg_id);  // false while offline

    void addBan(uint32_t role_id) { ban_list.insert(role_id); }  // ignores the player's next messages
    void removeGlobleNewsByID(int32_t msg_id);

private:
    void onMessageArrival(Connection& connection, const Ref<XMO_Interface>& message);
    void addMessage(const XMO_Chat_Message& line);

    std::deque<Ref<ChatMessage>> _messages;
    std::set<uint32_t> ban_list;
};
