#include "battle/PlayerStatisticObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"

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

    BattleHud& hud = player.world.hud();
    if (player.isOwner) {
        hud.addExploit(score);
        hud.addFund(picked_fund);
        hud.addDiamond(picked_diamond);
    }
}

void PlayerStatisticObject::popUp(int32_t value, const char* style) const {
    if (player.isOwner) player.world.hud().setScoreImageNumber(value, style);
}

void PlayerStatisticObject::addScore(int32_t value) {
    raise(score, value);
    if (player.isOwner) player.world.hud().addExploit(value);
    popUp(value, "number.score");
}

bool PlayerStatisticObject::add(REWARD_TYPE type, int32_t value) {
    BattleHud& hud = player.world.hud();
    TankShow& show = player.displayObject();
    // In the battle that is fought for a currency, the tank carries it for all to see.
    const auto pick = [&](int32_t& counter, BATTLE_TYPE foughtFor, HEAD_ICON_TYPE mark,
                          void (BattleHud::*addToPurse)(int32_t), const char* style) {
        raise(counter, value);
        const bool isKept = player.world.battleType == foughtFor;
        if (player.isOwner) (hud.*(isKept ? &BattleHud::updateFindAndKeepText : addToPurse))(value);
        popUp(value, style);
        if (isKept) show.handle3DHeadIconChanged(counter, mark);
    };

    using enum REWARD_TYPE;
    switch (type) {
        case DIAMOND:
            pick(picked_diamond, BATTLE_TYPE::FREE_FAK_DIAMOND_TYPE, HEAD_ICON_TYPE::DIAMOND,
                 &BattleHud::addDiamond, "number.diamond");
            return true;
        case FUND:
            pick(picked_fund, BATTLE_TYPE::FREE_FAK_FUND_TYPE, HEAD_ICON_TYPE::FUND, &BattleHud::addFund,
                 "number.fund");
            return true;
        case SCORE:
            raise(pickedScore, value);
            addScore(value);
            return true;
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
            if (!player.world.isLandWar()) return true;
            if (player.isOwner) hud.addPickedBattleScore(value);
            popUp(value, "number.picked_battle_point");
            show.handle3DHeadIconChanged(picked_battle_score, HEAD_ICON_TYPE::GEM);
            if (NamePlate* plate = show.playerIconDisplayObject(); plate && !player.isOwner)
                plate->setGemNumber(picked_battle_score);
            return true;
        case COLLECTION:
            raise(picked_collection, value);
            popUp(value, "number.collection");
            return true;
        default:
            return false;
    }
}
