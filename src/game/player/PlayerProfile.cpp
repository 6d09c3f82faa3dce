/*
 * Holds the player's profile and applies the changes that the server reports to it.
 * setXAttributeInfo() installs a whole profile and restarts the serial numbers; the setters of the
 * counters then go through accept(), which refuses changes while there is no profile. Counters
 * receive new totals, not differences. For diamonds, fund and fuel, `_shown` holds a second value
 * for display, which may lag behind the profile until a call with `isShow` catches up. Some
 * setters also update other objects, such as the fuel gauge or the upgrade hint.
 */
#include "game/player/PlayerProfile.h"

#include "data/rows/PlayerRows.h"
#include "game/goods/GoodKind.h"
#include "game/legion/Corps.h"
#include "game/offers/SaleManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "runtime/base/Find.h"
#include "shell/Configuration.h"
#include "shell/DateText.h"
#include "shell/ServerSetting.h"
#include "sound/SoundController.h"

namespace {

using Number = PlayerProfile::Number;

// Lives outside the profile, so the name is known before a profile arrives and survives its
// replacement.
struct LastNickName : OnDemand<LastNickName> {
    std::string name;
};

// UINT32_MAX stands for "no value" in messages. Turning it into an empty Number keeps it from
// being taken for a total.
Number given(Number number) { return number == UINT32_MAX ? Number() : number; }

// A counter of 50 stays 50 if the total is absent or UINT32_MAX, but becomes 0 if the total is 0.
void store(uint32_t& counter, Number total) { counter = given(total).value_or(counter); }

}  // namespace

// The profile must not be null, since it is read at once.
void PlayerProfile::setXAttributeInfo(Ref<XMO_Attribute_Info_200> profile) {
    _xAttributeInfo = std::move(profile);
    // Later changes are judged against the message number of this profile, so the serials have to
    // start anew with it.
    _serials.emplace(_xAttributeInfo->role_message_id);
    // Copies the fuel into `energyPrice`, which the game server updates only later. Otherwise, a larger fuel
    // tank would not fill up until then, and fuel would be sold to a player who still has some.
    if (const auto& gauge = fuel().energyPrice) {
        gauge->energy_max = _xAttributeInfo->energy_max;
        gauge->energy_current = _xAttributeInfo->energy;
    }
    // The display starts level with the profile, which drops any difference left from before.
    _shown = {_xAttributeInfo->money, _xAttributeInfo->energy, _xAttributeInfo->fund};
    const auto lastLogout = parseDate(_xAttributeInfo->last_logout_time);
    for (const auto& sale : sales().salesMessageOfPromotions()) {
        const auto began = parseDate(sale->info->start_time);
        // Set if a promotion had already begun when the player last logged out. A date that can't
        // be parsed doesn't count, and the flag is never cleared here.
        if (began && lastLogout && *began < *lastLogout) lobbyMemory().needShowMainUISale = true;
    }
    joinArmyTime = static_cast<uint32_t>(_xAttributeInfo->join_army_time);
}

const std::string& PlayerProfile::currentNickName() { return LastNickName::instance()->name; }

// Until the profile arrives, these getters answer 0 or an empty Amount, so callers needn't check
// for it.
uint32_t PlayerProfile::playerLevel() const { return _xAttributeInfo ? _xAttributeInfo->level : 0; }
uint32_t PlayerProfile::rankLevel() const { return _xAttributeInfo ? _xAttributeInfo->rank_level : 0; }
uint32_t PlayerProfile::diamonds() const { return _xAttributeInfo ? _xAttributeInfo->money : 0; }
Amount PlayerProfile::fund() const { return _xAttributeInfo ? _xAttributeInfo->fund : Amount(); }

uint32_t PlayerProfile::getTechPart(uint32_t type) const {
    const auto held =
        _xAttributeInfo ? findBy(_xAttributeInfo->tech_part_list, &XMO_Tech_Part::tech_type, type) : nullptr;
    return held ? held->cur_number : 0;
}

bool PlayerProfile::canShowMainUISale() const {
    // The profile is checked separately, because a missing one gives level 0, which would pass a
    // configured minimum of 0.
    return _xAttributeInfo && playerLevel() >= Configuration::serverSetting.can_show_mainui_sale_level;
}
bool PlayerProfile::hasUnlockedTech() const {
    return _xAttributeInfo && rankLevel() >= Configuration::serverSetting.min_tech_rank;
}

// --- Counters ---

bool PlayerProfile::accept(REWARD_TYPE type, Number serialNumber, uint32_t model) {
    // `_serials` is filled together with the profile, so the first test also protects the access
    // to it.
    return _xAttributeInfo && _serials->accept(type, model, given(serialNumber));
}

// With `isShow` false, the balance changes but the display doesn't: going from 100 to 150 leaves
// 100 on show. A later accepted call with `isShow` true brings up 150, even if it carries no
// number.
void PlayerProfile::setDiamond(Number diamond, Number serialNumber, bool playSound, bool isShow) {
    if (!accept(REWARD_TYPE::DIAMOND, serialNumber)) return;
    store(_xAttributeInfo->money, diamond);
    if (playSound) SoundController::play("diamond");
    if (isShow) _shown.diamonds = _xAttributeInfo->money;
}

void PlayerProfile::setFund(std::optional<Amount> fund, Number serialNumber, bool playSound, bool isShow) {
    if (!accept(REWARD_TYPE::FUND, serialNumber)) return;
    if (fund) {
        _xAttributeInfo->fund = *fund;
        // Must follow the assignment, since hasUpgrade() compares the prices with the fund in the
        // profile.
        ownedTanks().hasUpgrade();
    }
    if (playSound) SoundController::play("fund");
    if (isShow) _shown.fund = _xAttributeInfo->fund;
}

void PlayerProfile::setEnergy(Number energy, Number serialNumber, bool playSound, bool isShow) {
    if (!accept(REWARD_TYPE::FUEL, serialNumber)) return;
    store(_xAttributeInfo->energy, energy);
    // The gauge holds its own copy of the fuel and would otherwise show the old amount.
    if (fuel().energyPrice) fuel().energyPrice->energy_current = _xAttributeInfo->energy;
    if (playSound) SoundController::play("energy_fill");
    if (isShow) _shown.energy = _xAttributeInfo->energy;
}

void PlayerProfile::setCollection(Number collection, Number serialNumber) {
    if (accept(REWARD_TYPE::COLLECTION, serialNumber)) store(_xAttributeInfo->battle_collection, collection);
}

void PlayerProfile::setVoucher(Number voucher, Number serialNumber) {
    if (accept(REWARD_TYPE::VOUCHER, serialNumber)) store(_xAttributeInfo->current_voucher, voucher);
}

void PlayerProfile::setTechPart(uint32_t type, Number number, Number serialNumber) {
    if (!accept(REWARD_TYPE::TECH_PART, serialNumber, type)) return;
    // Only parts that the profile already lists can change; others are ignored.
    if (const auto held = findBy(_xAttributeInfo->tech_part_list, &XMO_Tech_Part::tech_type, type))
        store(held->cur_number, number);
}

// In the tables of levels and ranks, row n describes level or rank n + 1. So the player's level is also the
// index of the next level's row.
void PlayerProfile::setExp(Number killed, Number new_level, Number serialNumber) {
    if (!accept(REWARD_TYPE::EXP, serialNumber)) return;
    XMO_Attribute_Info_200& profile = *_xAttributeInfo;
    // Takes the old values before they are overwritten, as the listeners need both: the old ones
    // from `change` and the new ones from the profile.
    const ExpChange change{profile.killed, profile.level};
    store(profile.killed, killed);
    store(profile.level, new_level);
    const auto& levels = GameTables::ROLE_LEVEL_MAP();
    // With 60 rows, level 59 reads the last row, which describes level 60. At level 60 there is no
    // next row, and the requirement becomes 0.
    profile.requirement = profile.level < levels.size() ? levels[profile.level]->require_killed : 0;
    signalExpChanged.execute(change);
}

void PlayerProfile::setScore(Number current_exploit, Number rank_level, Number serialNumber) {
    if (!accept(REWARD_TYPE::SCORE, serialNumber)) return;
    XMO_Attribute_Info_200& profile = *_xAttributeInfo;
    store(profile.exploit, current_exploit);
    store(profile.rank_level, rank_level);
    const auto& ranks = GameTables::ROLE_RANK_MAP();
    const size_t rank = profile.rank_level;
    // Rank 3 takes its own name from row 2 and the next name from row 3. Rank 0 has no row of its
    // own, so the old name stays; at the highest rank, the next name is empty and the next
    // requirement 0.
    if (rank >= 1 && rank <= ranks.size()) profile.rank_name = ranks[rank - 1]->rank_name;
    profile.rank_name_next = rank < ranks.size() ? std::string(ranks[rank]->rank_name) : std::string();
    profile.exploit_next = rank < ranks.size() ? ranks[rank]->require_exploit : 0;
}

void PlayerProfile::setRoleNumberByRewardType(uint32_t rewardType, uint32_t id, Amount value,
                                              Number messageID) {
    const GoodKind* kind = GoodKind::of(REWARD_TYPE(rewardType));
    // Kinds of goods without a setter for totals are ignored, as are unknown reward types.
    if (kind && kind->setTotal) kind->setTotal(id, value, given(messageID), true);
}

void PlayerProfile::syncAttributeInfo(uint32_t battlePlayed, uint32_t winNumber) {
    if (!_xAttributeInfo) return;
    // These totals carry no serial number, so the latest call wins.
    _xAttributeInfo->total_war_count = battlePlayed;
    _xAttributeInfo->total_win_count = winNumber;
}

// --- Name and country ---

void PlayerProfile::setNickName(const std::string& name) {
    if (name.empty()) return;
    // The name is stored even without a profile, so that currentNickName() can return it.
    LastNickName::instance()->name = name;
    if (_xAttributeInfo) _xAttributeInfo->nickname = name;
}

void PlayerProfile::setNationality(const std::string& nationality) {
    if (_xAttributeInfo && !nationality.empty()) _xAttributeInfo->nationality = nationality;
}

void PlayerProfile::setUserInfo(const XMO_UserInfo_Change& xmo) {
    setNickName(xmo.role_nickname);
    setNationality(xmo.nationality);
    // The legion gets both values as they came, including empty ones, which the two setters above
    // skip.
    corps().userinfoChangeHandler(xmo.role_nickname, xmo.nationality);
}
