#pragma once
#include <functional>
#include <string>

namespace phone {

// What the phone itself lays over the game, which gets no touch and no key meanwhile. Its buttons are named
// "phone_yes" and "phone_no", and the back key says no. It is made of the stage's own nodes: a dialog of the
// game would halt the splash screen, and stands still behind a firm's payment screen.
struct Sheet {
    std::string title, text, yes, no;

    void ask(std::function<void(bool yes)> answer) const;  // after those that are open already
};

}  // namespace phone
