/*
 * Looks up the bonus text in one of two places: composed patterns by their model alone, and other
 * looks by their garage type and model.
 */
#include "screens/kit/LookBonus.h"

#include "data/LookInfo.h"
#include "data/rows/LookRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "screens/kit/Reward.h"

std::string bonusOf(const Good& look) {
    if (look.type == REWARD_TYPE::COMPOSED_PATTERN) {
        const auto info = ComposedPatternManager::getComposedPatternInfoById(look.model);
        return info ? Labels::getComposedPatternStrByInfo(*info) : "";
    }
    // The decal table is keyed by garage types, so the reward type must be translated first.
    const auto kind = Rewards::rewardTypeToGarageType(num(look.type));
    const auto info = rewards().getPatternDecalInfoByTypeAndID(num(kind), look.model);
    return info ? Labels::getPatternDecalStrByInfo(*info) : "";
}

std::string bonusOrName(const Good& look) {
    const std::string bonus = bonusOf(look);
    return bonus.empty() ? look.name() : bonus;
}
