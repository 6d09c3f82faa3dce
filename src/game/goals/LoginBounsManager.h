#pragma once
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Login_Reward_Activity;

// The gifts for signing in that the player has not taken yet.
class LoginBounsManager : public Single<LoginBounsManager>, public Tracked {
public:
    // Adds an activity, or replaces the one with the same id.
    void setActivity(const Ref<XMO_Login_Reward_Activity>& activity);

    // The oldest gift first.
    const std::vector<Ref<XMO_Login_Reward_Activity>>& activitys() const { return _activitys; }
    // Queues a notification. It opens the window with the gifts, if any are still left by then.
    void pushLoginBouns();
    void getLoginBouns(uint32_t id, Callback<> callback = {});  // also calls back after a refusal

private:
    void forget(uint32_t id);

    std::vector<Ref<XMO_Login_Reward_Activity>> _activitys;
};
