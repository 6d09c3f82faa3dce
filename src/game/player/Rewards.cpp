/*
 * Applies the resource changes that the game server reports, and shows the player what was gained.
 * Gains go through setbonus(): it changes the total by way of the matching GoodKind, shows a
 * highlight, runs the callback and raises signalBonusApplied. applyChanges() sets the total
 * directly where a change is no gain. Level-ups queue their screens, and their rewards then take
 * the same path without highlights. The functions at the end only translate reward codes and hours
 * into styles, garage types, looks and texts.
 */
#include "game/player/Rewards.h"

#include "analytics/Trackers.h"
#include "data/BattleInfo.h"
#include "data/PlayerCodes.h"
#include "data/TankCodes.h"
#include "data/TankData.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goods/Good.h"
#include "game/goods/GoodKind.h"
#include "game/player/GainHighlight.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlatformDataManager.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/Texts.h"
#include "ui/core/UIViewManager.h"

namespace {

// Applies a change. Returns false only for a SCORE that doesn't match the player's rank, since a newer one
// has already been applied.
bool apply(const XMO_Resources_Change& change, uint32_t serial, bool show) {
    // UINT32_MAX stands for "no serial number" and reaches the kind as nullopt.
    const GoodKind::Serial given = serial == UINT32_MAX ? std::nullopt : std::optional(serial);
    const GoodKind* kind = GoodKind::of(REWARD_TYPE(change.type));
    // If a kind has both functions, gain() wins. A type with neither changes nothing here, but
    // setbonus() still goes on to its highlight and signal.
    if (kind && kind->gain)
        kind->gain(change, given);
    else if (kind && kind->setTotal)
        kind->setTotal(change.id, change.cur_number, given, show);
    return change.type != REWARD_TYPE::SCORE || me().rankLevel() == rankAt(change.cur_number);
}

void noteRise(const XMO_Level_Up_Bonus_200& rise) {
    if (rise.level_up_type == RANK_LEVEL_UP_TYPE::RANK) {
        // Tests for equality, so a rise to a rank above the unlock rank doesn't request the
        // challenges again.
        if (rise.bonus_level == Configuration::serverSetting.challenge_quest_unlock_rank)
            challenges().getChallenge();
        PlatformDataManager::instance()->uploadUserInfo(NEMMERT_UPLOAD_USERINFO_TYPE::levelUp);
    }
    Trackers::logNewPlayerLevelRankUp(rise);
}

}  // namespace

// Returns false without running the callback if the gain has no style. The caller must then run
// it.
bool highlightGain(const XMO_Resources_Change& gain, Callback<> callback) {
    const GoodKind* kind = GoodKind::of(REWARD_TYPE(gain.type));
    // The kind's own name comes first. If it is empty, the number style of the good is used.
    const std::string highlightName =
        kind && *kind->highlightName ? kind->highlightName : Good(gain).numberStyle();
    if (highlightName.empty()) return false;
    views().createHighLight(highlightName, static_cast<uint32_t>(gain.number), gain.id, std::move(callback));
    return true;
}

void Rewards::setbonus(const XMO_Resources_Change& xmo, uint32_t role_message_id, bool needShowHeightLight,
                       Callback<> callback, bool needshow) {
    // Without a profile nothing is applied, and neither the callback nor the signal follows.
    if (!me().xAttributeInfo()) return;
    const REWARD_TYPE type{xmo.type};  // copied, since the callback may destroy the change
    const bool inTime = apply(xmo, role_message_id, needshow);
    // Hands over a copy of the callback, since the next line may still need it.
    const bool highlighted = needShowHeightLight && highlightGain(xmo, callback);
    // An outdated SCORE without a highlight drops the callback.
    if (!highlighted && inTime) callback();
    signalBonusApplied.execute(type);
}

void Rewards::applyChanges(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight) {
    for (const auto& change : changes) {
        if (change->number > 0) {
            // Only numbers above 0 are gains. A change of -50 with a cur_number of 150 just sets
            // the total to 150, without highlight or signal.
            setbonus(*change, role_message_id, needShowHeightLight);
        } else {
            me().setRoleNumberByRewardType(change->type, change->id, change->cur_number, role_message_id);
        }
    }
}

void Rewards::setbonuses(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight) {
    for (const auto& change : changes) setbonus(*change, role_message_id, needShowHeightLight);
}

void Rewards::setRankExpLevelUp(const LevelUps& bonus, uint32_t id) {
    std::vector<Ref<RankLevelUpInfo>> rises;
    for (const auto& rise : bonus) {
        rises.push_back(make<RankLevelUpInfo>(id, *rise));
        noteRise(*rise);
    }
    // Levels 7, 5, 5 become 5, 5, 7. The sort is stable, so a rank and a player level with the
    // same number keep their order from the list.
    std::ranges::stable_sort(rises, {}, &RankLevelUpInfo::bonus_level);
    for (const auto& rise : rises) {
        notifications().pushNotification({Notification::RANK_LEVEL_UP, Notification::PRIORITY_TOP, rise});
        const bool rank = rise->level_up_type == RANK_LEVEL_UP_TYPE::RANK;
        for (const auto& change : rise->bonus_list) {
            setbonus(*change, id, false);
            if (change->type == REWARD_TYPE::DIAMOND)
                Trackers::logDiamondEarned(change->number,
                                           rank ? DiamondEventType::RANK_UP : DiamondEventType::LEVEL_UP);
        }
    }
}

// Returns no style for trophies (COLLECTION), since they are not a currency.
std::string Rewards::getImageNumberTypeForRewardType(uint32_t type, uint32_t id) {
    return type == REWARD_TYPE::COLLECTION ? "" : Good(type, id, 0, Good::HOURS).numberStyle();
}

GARAGE_TYPE Rewards::rewardTypeToGarageType(uint32_t type) {
    if (type == REWARD_TYPE::TANK) return GARAGE_TYPE::TANK;
    if (type == REWARD_TYPE::PATTERN) return GARAGE_TYPE::PATTERN;
    if (type == REWARD_TYPE::DECAL) return GARAGE_TYPE::DECAL;
    return type == REWARD_TYPE::COMPOSED_PATTERN ? GARAGE_TYPE::COMPOSE_PATTERN : GARAGE_TYPE{};
}

Ref<PatternDecalBaseInfo> Rewards::getPatternDecalInfoByTypeAndID(uint32_t type, uint32_t id) const {
    const auto tank = OwnedTanks::defaultTank();
    // Compares with GARAGE_TYPE values only, so a SALE_TYPE works just where both enums use the
    // same number.
    if (tank && type == GARAGE_TYPE::PATTERN) return findBy(tank->patterns(), &LookInfo::modelID, id);
    return tank && type == GARAGE_TYPE::DECAL ? findBy(tank->decals(), &LookInfo::modelID, id) : nullptr;
}

std::string Rewards::getVipText(uint32_t hour, bool needLocalization) {
    // Widened before the multiplication: 50 days are 1,200 hours or 4,320,000,000 ms, which no
    // longer fits in 32 bits.
    const std::string text = QXUtility::getShowTimeString(int64_t{hour} * QXUtility::HOURS_TO_MILLISECONDS);
    // Only the first "d" is replaced, and exactly 24 hours takes the text for a single day.
    return localizeTimeUnits(
        needLocalization ? replaceFirst(text, "d", LTString(hour == 24 ? "ELITE_IAP_ONEDAY" : "VIP_DAY"))
                         : text);
}
