#pragma once
#include "net/messages/MailMessages.h"
#include "peers/hall/Hall.h"

namespace hall {

struct Letter {
    std::string title, text;           // keys; a text that begins with "{" is a body of the JSON kind
    std::vector<XMO_Reward> attached;  // timed looks in minutes, elite time in hours
    uint32_t lastsSeconds = 14 * 86'400;
    std::string layout;  // the address of one that stands in for the body; "/..." is on the content server

    // Adds to what is attached of that kind already.
    void attach(uint32_t type, uint32_t model, uint32_t number) {
        for (XMO_Reward& same : attached) {
            if (same.reward_type == type && same.reward_model == model)
                return void(same.reward_num += number);
        }
        if (number) attached.push_back({type, model, number});
    }
};

// Puts it into the role's box, and tells him if he is there.
XMO_MailSystem_MailDetails& sendMail(Role& role, const Letter& letter);

}  // namespace hall
