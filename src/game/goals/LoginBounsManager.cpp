/*
 * Keeps the login gifts that can still be claimed, in order of arrival. setActivity() fills the
 * list, and a granted claim pays out the rewards and removes the gift.
 */
#include "game/goals/LoginBounsManager.h"

#include "game/player/NotificationManager.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "net/messages/QuestMessages.h"

namespace ops {
struct LoginBounsGet : Op<XMO_Login_Reward_Activity_Get, XMO_Login_Reward_Activity_Get_Succeed,
                          XMO_Login_Reward_Activity_Get_Failed> {};
}  // namespace ops

void LoginBounsManager::setActivity(const Ref<XMO_Login_Reward_Activity>& activity) {
    // Removing the old entry first keeps the ids unique. A renewed activity thereby moves to the
    // end of the list.
    forget(activity->activity_id);
    _activitys.push_back(activity);
}

void LoginBounsManager::forget(uint32_t id) {
    std::erase_if(_activitys, [&](const auto& activity) { return activity->activity_id == id; });
}

void LoginBounsManager::pushLoginBouns() {
    if (_activitys.empty()) return;
    notifications().pushNotification({Notification::SHOW_LOGIN_BOUNS, Notification::PRIORITY_TOP});
}

void LoginBounsManager::getLoginBouns(uint32_t id, Callback<> callback) {
    const auto granted = [this, id, callback](const XMO_Login_Reward_Activity_Get_Succeed& reply) {
        rewards().setbonuses(reply.resources_change_list, reply.role_message_id);
        // The gift leaves the list before the callback, so a window that redraws itself there no
        // longer finds it. A refusal runs the callback alone and keeps the gift.
        forget(id);
        callback();
    };
    GameDataManager::requestData<ops::LoginBounsGet>({.activity_id = id}, {this, granted}, callback);
}
