#pragma once
#include <string>

#include "runtime/base/Callback.h"

// The social network as the screens see it. Without one nothing happens.
struct Social {
    // `repaint` is called whenever Implementor::buttons() has changed, for as long as its page lives.
    static void onEnterMainUI(Callback<> repaint);
    static void checkBonus(bool withCallback = true);

    static void login();
    static void logout();

    // While nobody is signed in, these four start the sign-in instead. `posted` comes after a completed post.
    static void inviteFriend();
    static void postMessage(Callback<> posted);  // of a battle
    static void postMessage_levelUp(Callback<> posted);
    static void postMessage_rankLevelUp(Callback<> posted);

    static void openPage();  // coming back from it counts as a like
    static std::string findFriendPicture(uint32_t role_id);

    // For a network that words its texts otherwise, lays a screen over the game or uses the back key. Ours
    // does none of it.
    static std::string replaceText(const std::string& text) { return text; }
    static bool isScreenLocked() { return false; }
    static bool onBack() { return false; }
};
