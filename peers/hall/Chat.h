#pragma once
#include "net/messages/ChatMessages.h"
#include "peers/hall/Hall.h"

namespace hall {

// The chat that all share: hall.part<Chat>().
class Chat {
public:
    explicit Chat(Hall& hall) : _hall(hall) {}

    void say(const Role& sender, const std::string& text);  // to everybody who is there
    void greet(Role& player);                               // with the last few lines
    void update();

    int64_t smallTalkMs = 25'000;    // between two lines of bots while a player is there; 0: they keep quiet
    Hook<Role&, Dice&> onSmallTalk;  // as often, for each player: what else bots do around him
    std::vector<XMO_Chat_Report> reports;

private:
    XMO_Chat_Message& write(const Role& sender, const std::string& text, uint32_t secondsAgo = 0);
    std::string freshLine();  // that nobody has said just now

    Hall& _hall;
    Dice _dice{26};
    std::deque<XMO_Chat_Message> _recent;
    std::optional<int64_t> _lastSmallTalk;  // none before the first player
};

}  // namespace hall
