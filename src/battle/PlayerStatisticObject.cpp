/*
 * Holds a tank's battle counters: init() sets them from the server's message, and later gains
 * raise them. add() chooses the counter and the number style for a reward, and popUp() shows the
 * number if the tank is the local one, so gains of other tanks are counted silently.
 */
#include "battle/PlayerStatisticObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "data/RewardCodes.h"

// Overwrites the counters instead of adding to them, so a repeated message doesn't count anything
// twice.
void PlayerStatisticObject::init(const XMO_BC_DynamicPlayerInfo& info) {
    killedCnt = info.killedCnt;
    deadCnt = info.deadCnt;
    score = info.score;
    picked_diamond = info.pickedDiamond;
    picked_fund = info.pickedFund;
    pickedScore = info.pickedScore;
    serial = info.serial;
    battle_score = info.battle_score;
    picked_battle_score = info.picked_battle_score;
    picked_collection = info.picked_collection;
    domination_contribute = info.domination_contribute;
}

// Adds in 64 bits, since two counters of 2,000,000,000 give 4,000,000,000, which doesn't fit into
// int32_t.
int64_t PlayerStatisticObject::shownScore() const {
    return player.world.isLandWar() ? int64_t{battle_score} + picked_battle_score : score;
}

void PlayerStatisticObject::popUp(int32_t value, const char* style) const {
    if (player.isOwner) player.world.hud().setScoreImageNumber(value, style);
}

void PlayerStatisticObject::addScore(int32_t value) {
    raise(score, value);
    popUp(value, "number.score");
}

bool PlayerStatisticObject::add(REWARD_TYPE type, int32_t value) {
    using enum REWARD_TYPE;
    switch (type) {
        case DIAMOND:
            raise(picked_diamond, value);
            popUp(value, "number.diamond");
            return true;
        case FUND:
            raise(picked_fund, value);
            popUp(value, "number.fund");
            return true;
        case SCORE:
            raise(pickedScore, value);
            // Raises the total as well and shows the number once: a pickup of 50 adds 50 to both
            // pickedScore and score.
            addScore(value);
            return true;
        // Fuel has no counter here; the gain is just shown.
        case FUEL:
            popUp(value, "number.fuel");
            return true;
        case GLOBAL_CLASH_VOTE:
            raise(picked_global_clash_vote, value);
            popUp(value, "number.global_clash_vote");
            return true;
        case BATTLE_SCORE:
            raise(battle_score, value);
            return true;
        case PICKED_BATTLE_SCORE:
            raise(picked_battle_score, value);
            // Outside the land war, the points are counted but not shown.
            if (player.world.isLandWar()) popUp(value, "number.picked_battle_point");
            return true;
        case COLLECTION:
            raise(picked_collection, value);
            popUp(value, "number.collection");
            return true;
        default:
            return false;
    }
}
