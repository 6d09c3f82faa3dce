#pragma once
#include "net/messages/MailMessages.h"
#include "peers/hall/Hall.h"

namespace hall {

struct Letter {
    std::string title, text;           // text keys; a `text` that begins with "{" is a JSON body
    std::vector<XMO_Reward> attached;  // reward_num: minutes for timed looks, hours for elite time
    uint32_t lastsSeconds = 14 * 86'400;
    std::string layout;  // address of a layout that replaces the body; "/..." is on the content server

    // Adds to an attached reward of the same kind, if there is one.
    void attach(uint32_t type, uint32_t model, uint32_t number) {
        for (XMO_Reward& same : attached) {
            if (same.reward_type == type && same.reward_model == model)
                return void(same.reward_num += number);
        }
        if (number) attached.push_back({type, model, number});
    }
};

// Adds the letter to the role's mailbox, and sends it if the player is online.
XMO_MailSystem_MailDetails& sendMail(Role& role, const Letter& letter);

}  // namespace hall
