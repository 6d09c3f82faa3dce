#pragma once
#include "game/player/GameManager.h"
#include "game/requests/Request.h"

namespace ops {

// The claim of a quest or a box. Its row changes first, and then the rewards are shown.
template <class Claim, class Granted, class Refused>
struct GoalRewardOp : Op<Claim, Granted, Refused> {
    void applyAfter(const Ref<Granted>& reply) override {
        hub().setbonuses(reply->resources_change_list, reply->role_message_id);
        hub().setRankExpLevelUp(reply->level_up_bonus_list, reply->role_message_id);
    }
};

}  // namespace ops
