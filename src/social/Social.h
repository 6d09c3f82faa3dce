#pragma once
#include "runtime/base/Callback.h"
#include "runtime/base/Error.h"
#include "runtime/base/Unbuilt.h"

class UIView;

struct Social {
    // The main page's buttons, which the layer shows and hides until Implementor::onLeaveMainUI.
    static void onEnterMainUI(UIView* /*fbLogin*/, UIView* /*fbLogin_diamond*/, UIView* /*fbInvite*/,
                              UIView* /*fbLike*/) {
        unbuilt("Social.onEnterMainUI");
    }
    static void postMessage(Callback<> /*posted*/) { unbuilt("Social.postMessage"); }
    static void openPage() { unbuilt("Social.openPage"); }
    static bool onBack() { return unbuilt("Social.onBack"), false; }  // it has used the back key
    static void inviteFriend() { unbuilt("Social.inviteFriend"); }
    static void login() { unbuilt("Social.login"); }
    static void logout() { unbuilt("Social.logout"); }
    static std::string replaceText(const std::string& text) { return unbuilt("Social.replaceText"), text; }
    static void checkBonus(bool) { unbuilt("Social.checkBonus"); }
    static bool isScreenLocked() { return unbuilt("Social.isScreenLocked"), false; }
    static std::string findFriendPicture(uint32_t /*role_id*/) {
        return unbuilt("Social.findFriendPicture"), "";
    }
};
