#include "screens/goals/GoalTexts.h"

#include "data/LookInfo.h"
#include "data/rows/LookRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/player/GameManager.h"

std::pair<std::string, std::string> aroundNumber(const std::string& key) {
    constexpr std::string_view Mark = "#{number}";
    const std::string text = LTString(key);
    const size_t at = text.find(Mark);
    if (at == std::string::npos) return {text, ""};
    const std::string rest = text.substr(at + Mark.size());
    return {text.substr(0, at), rest.substr(0, rest.find(Mark))};
}

std::string bonusOf(uint32_t reward_type, uint32_t model_id) {
    if (reward_type == REWARD_TYPE::COMPOSED_PATTERN) {
        const auto look = ComposedPatternManager::getComposedPatternInfoById(model_id);
        return look ? Labels::getComposedPatternStrByInfo(*look) : "";
    }
    const auto look =
        hub().getPatternDecalInfoByTypeAndID(num(Rewards::rewardTypeToGarageType(reward_type)), model_id);
    return look ? Labels::getPatternDecalStrByInfo(*look) : "";
}
