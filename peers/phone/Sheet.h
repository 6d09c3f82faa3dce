#pragma once
#include <functional>
#include <string>

namespace phone {

// A dialog of the phone itself, in front of the game. It consists of nodes of the stage, since the game's own
// views get no input while it is open. Its buttons are "phone_yes" and "phone_no"; the back key means no.
struct Sheet {
    std::string title, text, yes, no;

    void ask(std::function<void(bool yes)> answer) const;  // queued behind sheets that are already open
};

}  // namespace phone
