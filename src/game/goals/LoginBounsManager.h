#pragma once
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Login_Reward_Activity;

// The gifts for signing in that the player has not taken yet.
class LoginBounsManager : public Single<LoginBounsManager>, public Tracked {
public:
    void setActivity(const Ref<XMO_Login_Reward_Activity>& activity);  // in place of one with its id

    // The oldest first. Notifications can outnumber them: no window is opened when there is none.
    const std::vector<Ref<XMO_Login_Reward_Activity>>& activitys() const { return _activitys; }
    void pushLoginBouns();
    void getLoginBouns(uint32_t id, Callback<> callback = {});  // which comes after a refusal too

private:
    void forget(uint32_t id);

    std::vector<Ref<XMO_Login_Reward_Activity>> _activitys;
};
