#pragma once
#include "runtime/base/Error.h"

struct Social {
    static void login() { unbuilt("Social.login"); }
    static void logout() { unbuilt("Social.logout"); }
    static std::string replaceText(const std::string& text) { return unbuilt("Social.replaceText"), text; }
    static void checkBonus(bool) { unbuilt("Social.checkBonus"); }
    static bool isScreenLocked() { return unbuilt("Social.isScreenLocked"), false; }
    static std::string findFriendPicture(uint32_t /*role_id*/) {
        return unbuilt("Social.findFriendPicture"), "";
    }
};
