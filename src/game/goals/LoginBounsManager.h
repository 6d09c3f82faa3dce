#pragma once
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Login_Reward_Activity;

// The gifts for signing in that the player has not taken yet.
class LoginBounsManager : public Single<LoginBounsManager>, public Tracked {
public:
    void setActivity(const Ref<XMO_Login_Reward_Activity>& activity);  // replaces one with the same id

    // Oldest first. There may be more notifications than gifts: if there is no gift, no window opens.
    const std::vector<Ref<XMO_Login_Reward_Activity>>& activitys() const { return _activitys; }
    void pushLoginBouns();
    void getLoginBouns(uint32_t id, Callback<> callback = {});  // also calls back after a refusal

private:
    void forget(uint32_t id);

    std::vector<Ref<XMO_Login_Reward_Activity>> _activitys;
};
