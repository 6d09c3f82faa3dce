#pragma once
#include "net/messages/ChatMessages.h"
#include "peers/hall/Hall.h"

namespace hall {

// The public chat: hall.part<Chat>().
class Chat {
public:
    explicit Chat(Hall& hall) : _hall(hall) {}

    void say(const Role& sender, const std::string& text);  // to all online players
    void greet(Role& player);                               // sends the most recent lines
    void update();

    int64_t smallTalkMs = 25'000;  // interval between lines of bots while a player is online, 0 for none
    // Called every `smallTalkMs` for each player, for other activities of bots.
    Hook<Role&, Dice&> onSmallTalk;
    std::vector<XMO_Chat_Report> reports;

private:
    XMO_Chat_Message& write(const Role& sender, const std::string& text, uint32_t secondsAgo = 0);
    std::string freshLine();  // returns a line that was not said recently

    Hall& _hall;
    Dice _dice{26};
    std::deque<XMO_Chat_Message> _recent;
    std::optional<int64_t> _lastSmallTalk;  // empty until a player has been online
};

}  // namespace hall
