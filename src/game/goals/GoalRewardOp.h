#pragma once
#include "game/player/Rewards.h"
#include "game/requests/Request.h"

namespace ops {

// Claims the reward of a quest or a box. The request's callbacks run first, so that the record of the quest
// or box is up to date when the rewards are shown.
template <class Claim, class Granted, class Refused>
struct GoalRewardOp : Op<Claim, Granted, Refused> {
    void applyAfter(const Ref<Granted>& reply) override {
        rewards().setbonuses(reply->resources_change_list, reply->role_message_id);
        rewards().setRankExpLevelUp(reply->level_up_bonus_list, reply->role_message_id);
    }
};

}  // namespace ops
