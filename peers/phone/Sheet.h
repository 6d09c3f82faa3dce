#pragma once
#include <functional>
#include <string>

namespace phone {

// A dialog of the phone itself, over the game, which gets no input meanwhile. Its buttons are named
// "phone_yes" and "phone_no"; the back key means no. It consists of nodes of the stage, since a dialog of the
// game would stop the splash screen, and doesn't work behind a firm's payment screen.
struct Sheet {
    std::string title, text, yes, no;

    void ask(std::function<void(bool yes)> answer) const;  // queued behind sheets that are already open
};

}  // namespace phone
