#pragma once
#include <string>

#include "runtime/base/Callback.h"

// The social network's interface for the screens. Does nothing if the social network isn't supported.
struct Social {
    // Calls `repaint` whenever Implementor::buttons() changes, while the page exists.
    static void onEnterMainUI(Callback<> repaint);
    static void checkBonus(bool withCallback = true);

    static void login();
    static void logout();

    // If the player isn't signed in, the next four functions start the sign-in instead. `posted` is called
    // after a completed post.
    static void inviteFriend();
    static void postMessage(Callback<> posted);  // posts a message about a battle
    static void postMessage_levelUp(Callback<> posted);
    static void postMessage_rankLevelUp(Callback<> posted);

    static void openPage();  // opens the game's page in the network; returning from it counts as a like
    static std::string findFriendPicture(uint32_t role_id);

    // Hooks for networks that use other texts, lay a screen over the game or handle the back key. The current
    // one needs none of them.
    static std::string replaceText(const std::string& text) { return text; }
    static bool isScreenLocked() { return false; }
    static bool onBack() { return false; }
};
