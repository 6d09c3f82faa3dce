#include "game/player/Rewards.h"

#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "analytics/KochavaImp.h"
#include "data/BattleInfo.h"
#include "data/PlayerCodes.h"
#include "data/TankData.h"
#include "data/rows/PlayerRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TechManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/QuestManager.h"
#include "game/legion/Corps.h"
#include "game/offers/VipManager.h"
#include "game/player/GainHighlight.h"
#include "game/player/GameManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerRequests.h"
#include "game/rankings/CupManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/SharedMessages.h"
#include "platform/PlatformDataManager.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewManager.h"

namespace {

// How the gain of a type is shown. One that is not here gets no highlight.
struct Showing {
    enum Style { HIGHLIGHT_ONLY, NUMBER, NUMBER_BY_ID };  // numbers are written in the style of the same name
    REWARD_TYPE type;
    const char* kind;
    Style style = NUMBER;

    std::string kindOf(uint32_t id) const { return style == NUMBER_BY_ID ? kind + std::to_string(id) : kind; }
};

const Showing* showingOf(uint32_t type) {
    using enum REWARD_TYPE;
    static constexpr Showing all[] = {
        {DIAMOND, "number.diamond"},
        {FUND, "number.fund"},
        {SCORE, "number.score"},
        {FUEL, "number.fuel"},
        {EXP, "number.exp"},
        {TANK, "tank", Showing::HIGHLIGHT_ONLY},
        {PATTERN, "pattern", Showing::HIGHLIGHT_ONLY},
        {DECAL, "decal", Showing::HIGHLIGHT_ONLY},
        {PERSON_CUP, "person", Showing::HIGHLIGHT_ONLY},
        {LEGION_CUP, "legion", Showing::HIGHLIGHT_ONLY},
        {VIP_TIME, "number.vip_day"},
        {TECH_PART, "number.tech_part_", Showing::NUMBER_BY_ID},
        {DIAMOND_CUP, "diamondcup", Showing::HIGHLIGHT_ONLY},
        {VIP_EXP, "number.vip_exp"},
        {LEGION_ICON, "legion_icon", Showing::HIGHLIGHT_ONLY},
        {TANK_SEASON_CUP, "number.tank_season_cup", Showing::HIGHLIGHT_ONLY},
        {ACTIVE_POINT, "number.active_point"},
        {COMPOSED_PATTERN, "composed_pattern", Showing::HIGHLIGHT_ONLY},
        {TANK_PIECE, "number.tank_piece_", Showing::NUMBER_BY_ID},
        {MILITARY_GLORY, "number.military_glory"},
        {VOUCHER, "number.voucher"},
        {ACTIVE_MILITARY_GLORY, "number.active_military_glory"},
        {TANK_ELEMENT, "number.tank_element"},
        {LAND_WAR_POINT, "number.win_point"},
        {LAND_WAR_CUP, "landwarcup", Showing::HIGHLIGHT_ONLY},
        {COLLECTION, "number.collection", Showing::HIGHLIGHT_ONLY},
        {TANK_SKIN, "tank_skins", Showing::HIGHLIGHT_ONLY},
        {TANK_SKIN_PIECE, "number.tank_skin_piece"},
        {ITEM, "item"},
    };
    const auto* found = std::ranges::find(all, REWARD_TYPE(type), &Showing::type);
    return found != std::end(all) ? found : nullptr;
}

// The row at the index of the present level describes the next one.
template <class Level>
uint32_t levelReached(const Rows<Level>& rows, uint32_t present, uint64_t points, uint32_t Level::*required,
                      uint32_t Level::*value) {
    uint32_t reached = present;
    for (size_t i = present; i < rows.size() && (*rows[i]).*required <= points; ++i)
        reached = (*rows[i]).*value;
    return reached;
}

// False for a score that came too late to bring the rank that it stands for.
bool apply(const XMO_Resources_Change& change, uint32_t serial, bool show) {
    GameManager& game = hub();
    XMO_Attribute_Info_200& profile = *game.xAttributeInfo();
    const uint64_t wholeTotal = Amount(change.cur_number).value();
    const auto total = static_cast<uint32_t>(wholeTotal);
    using enum REWARD_TYPE;
    // clang-format off
    switch (REWARD_TYPE(change.type)) {
        case DIAMOND: game.setDiamond(total, serial, false, show); break;
        case FUND: game.setFund(wholeTotal, serial, false, show); break;
        case FUEL: game.setEnergy(total, serial); break;
        case COLLECTION: game.setCollection(total, serial); break;
        case SCORE: {
            const uint32_t rank = levelReached(GameManager::ROLE_RANK_MAP(), profile.rank_level, wholeTotal,
                                               &DB_ROLE_RANK_MAP::require_exploit, &DB_ROLE_RANK_MAP::rank_value);
            game.setScore(total, rank, serial);
            return game.rankLevel() == rank;
        }
        case EXP:
            game.setExp(total, levelReached(GameManager::ROLE_LEVEL_MAP(), profile.level, wholeTotal,
                                            &DB_ROLE_LEVEL_MAP::require_killed, &DB_ROLE_LEVEL_MAP::level_value), serial);
            break;

        case VOUCHER: case TANK_PIECE: case TANK_SKIN_PIECE: case ITEM:
            game.setRoleNumberByRewardType(change.type, change.id, wholeTotal, serial);
            break;
        case TANK_ELEMENT: game.setRoleNumberByRewardType(change.type, change.id, wholeTotal, {}); break;
        case TECH_PART:
            game.setTechPart(change.id, total, serial);
            TechManager::instance()->requestCanBuyTechPart();
            break;

        case TANK:
            TankManager::instance()->addNewTank(change.id, change.haul_seconds, change.haul_off, false);
            break;
        case PATTERN:
            PatternManager::instance()->addNewPattern(change.tank_model, change.id, change.remnant_second / 60);
            break;
        case DECAL:
            DecalManager::instance()->addNewDecal(change.tank_model, change.id, change.remnant_second / 60);
            break;
        case COMPOSED_PATTERN:
            ComposedPatternManager::instance()->addNewComposedPattern(change.tank_model, change.id, change.remnant_second);
            break;
        case TANK_SKIN: TankSkinManager::instance()->addNewSkin(change.tank_model, change.id); break;

        case PERSON_CUP: ++profile.person_cup; break;
        case LEGION_CUP: ++profile.legion_cup; break;
        case DIAMOND_CUP: ++profile.diamond_cup; break;
        case TANK_SEASON_CUP: ++profile.tank_toplist_cup; break;
        case LAND_WAR_CUP:
            ++profile.land_toplist_cup;
            CupManager::instance()->setLandWarCupEndTime(change.remnant_second);
            break;

        case VIP_TIME: case VIP_EXP: VipManager::instance()->requestVipInfo(); break;
        case ENERGY_12: GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>(); break;
        case ACTIVE_POINT: QuestManager::instance()->setActivePoint(total); break;
        case MILITARY_GLORY: Corps::instance()->setMilitaryGlory(total); break;
        case ACTIVE_MILITARY_GLORY: Corps::instance()->setActivityMilitaryGlory(total); break;
        default: break;
    }
    // clang-format on
    return true;
}

// A page that lists things of this type is entered again.
void onbonusAttributeSucceed(REWARD_TYPE type) {
    if (auto* lobby = ExhibitionUI::instance()) {
        if (type == REWARD_TYPE::TANK && lobby->has(ExhibitionUI::GARAGE_UI_STR)) lobby->enterGarageUI();
        if (type == REWARD_TYPE::PATTERN && lobby->has(ExhibitionUI::PATTERN_UI_STR))
            lobby->enterTankExteriroUI(1);
        if (type == REWARD_TYPE::DECAL && lobby->has(ExhibitionUI::DECAL_UI_STR))
            lobby->enterTankExteriroUI(2);
    }
    hub().signalBonusApplied.execute(type);
}

void noteRise(const XMO_Level_Up_Bonus_200& rise) {
    if (rise.level_up_type == RANK_LEVEL_UP_TYPE::RANK) {
        if (rise.bonus_level == Configuration::serverSetting.challenge_quest_unlock_rank)
            ActiveChallengeManager::instance()->getChallenge();
        if (rise.bonus_level == Configuration::serverSetting.min_tech_rank)
            hub().signalTechUnlocked.execute();
        FlurryImp::logRankUp(rise.bonus_level, rise.rank_up_time);
        KochavaImp::logRankUp(rise.bonus_level);
        PlatformDataManager::instance()->uploadUserInfo(NEMMERT_UPLOAD_USERINFO_TYPE::levelUp);
    } else if (rise.level_up_type == RANK_LEVEL_UP_TYPE::LEVEL) {
        FuseboxxImp::logPlayerLevelUp(rise);
    }
    FuseboxxImp::logNewPlayerLevelRankUp(rise);
}

}  // namespace

bool highlightGain(const XMO_Resources_Change& gain, Callback<> callback) {
    const Showing* showing = showingOf(gain.type);
    if (!showing) return false;
    UIViewManager::instance()->createHighLight(showing->kindOf(gain.id), static_cast<uint32_t>(gain.number),
                                               gain.id, std::move(callback));
    return true;
}

void Rewards::setbonus(const XMO_Resources_Change& xmo, uint32_t role_message_id, bool needShowHeightLight,
                       Callback<> callback, bool needshow) {
    if (!hub().xAttributeInfo()) return;
    const REWARD_TYPE type{xmo.type};  // the callback may end whoever holds the change
    const bool inTime = apply(xmo, role_message_id, needshow);
    const bool highlighted = needShowHeightLight && highlightGain(xmo, callback);
    if (!highlighted && inTime) callback();
    onbonusAttributeSucceed(type);
}

void Rewards::applyChanges(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight) {
    for (const auto& change : changes) {
        if (change->number > 0) {
            setbonus(*change, role_message_id, needShowHeightLight);
        } else {
            hub().setRoleNumberByRewardType(change->type, change->id, change->cur_number, role_message_id);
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
    std::ranges::stable_sort(rises, {}, &RankLevelUpInfo::bonus_level);
    for (const auto& rise : rises) {
        NotificationManager::instance()->pushNotification(
            {Notification::RANK_LEVEL_UP, Notification::PRIORITY_TOP, rise});
        const bool rank = rise->level_up_type == RANK_LEVEL_UP_TYPE::RANK;
        for (const auto& change : rise->bonus_list) {
            setbonus(*change, id, false);
            if (change->type == REWARD_TYPE::DIAMOND)
                FlurryImp::logDiamondEarned(change->number,
                                            rank ? DiamondEventType::RANK_UP : DiamondEventType::LEVEL_UP);
        }
    }
}

std::string Rewards::getImageNumberTypeForRewardType(uint32_t type, uint32_t id) {
    const Showing* showing = showingOf(type);
    return showing && showing->style != Showing::HIGHLIGHT_ONLY ? showing->kindOf(id) : "";
}

GARAGE_TYPE Rewards::rewardTypeToGarageType(uint32_t type) {
    if (type == REWARD_TYPE::TANK) return GARAGE_TYPE::TANK;
    if (type == REWARD_TYPE::PATTERN) return GARAGE_TYPE::PATTERN;
    if (type == REWARD_TYPE::DECAL) return GARAGE_TYPE::DECAL;
    return type == REWARD_TYPE::COMPOSED_PATTERN ? GARAGE_TYPE::COMPOSE_PATTERN : GARAGE_TYPE{};
}

Ref<PatternDecalBaseInfo> Rewards::getPatternDecalInfoByTypeAndID(uint32_t type, uint32_t id) const {
    const auto among = [id](const auto& looks) -> Ref<PatternDecalBaseInfo> {
        const auto found = std::ranges::find(looks, id, &LookInfo::modelID);
        return found != looks.end() ? *found : nullptr;
    };
    const auto tank = GameManager::defaultTank();
    if (tank && type == GARAGE_TYPE::PATTERN) return among(tank->patterns());
    return tank && type == GARAGE_TYPE::DECAL ? among(tank->decals()) : nullptr;
}

std::string Rewards::getVipText(uint32_t hour, bool needLocalization) {
    const std::string text = QXUtility::getShowTimeString(int64_t{hour} * QXUtility::HOURS_TO_MILLISECONDS);
    return needLocalization ? replaceFirst(text, "d", LTString(hour == 24 ? "ELITE_IAP_ONEDAY" : "VIP_DAY"))
                            : text;
}
