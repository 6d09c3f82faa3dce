#pragma once
#include "runtime/base/Callback.h"
#include "runtime/base/Error.h"
#include "runtime/base/Ref.h"
#include "runtime/base/Unbuilt.h"

struct XMO_Facebook_CommitFriends_S2c;
struct XMO_Facebook_Friends_Err_S2c;
struct XMO_Facebook_Friends_Fund_Add_S2c;
struct XMO_Facebook_Friends_S2c;

struct Implementor {
    static void onLeaveMainUI() { unbuilt("Implementor.onLeaveMainUI"); }
    static bool isServerInSync() {
        return unbuilt("Implementor.isServerInSync"), true;
    }  // it knows the friends
    static bool isSupported() { return unbuilt("Implementor.isSupported"), false; }
    // `refresh` is called after each check of the bonuses, while the fuel dialog is open.
    static void onOpenEngryDialog(Callback<> /*refresh*/) { unbuilt("Implementor.onOpenEngryDialog"); }
    static void onCloseEngryDialog() { unbuilt("Implementor.onCloseEngryDialog"); }
    static void checkBonus() { unbuilt("Implementor.checkBonus"); }
    static std::string findFriendUid(uint32_t /*role_id*/) {
        return unbuilt("Implementor.findFriendUid"), "";
    }
    static void addFriendList(const XMO_Facebook_CommitFriends_S2c&) { unbuilt("Implementor.addFriendList"); }
    // These two get the answer or the refusal, and null for the other.
    static void addFriendPageList(const Ref<XMO_Facebook_Friends_S2c>&,
                                  const Ref<XMO_Facebook_Friends_Err_S2c>&) {
        unbuilt("Implementor.addFriendPageList");
    }
    static void handleObtainFinish(const Ref<XMO_Facebook_Friends_Fund_Add_S2c>&,
                                   const Ref<XMO_Facebook_Friends_Err_S2c>&) {
        unbuilt("Implementor.handleObtainFinish");
    }
    static void syncServerFinish() { unbuilt("Implementor.syncServerFinish"); }
    static void updateObtainFriendList(int32_t /*ms*/) { unbuilt("Implementor.updateObtainFriendList"); }
};
