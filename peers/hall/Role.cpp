/*
 * Keeps the books of a role: it reads, changes and charges reward totals, and turns experience and
 * score into level and rank. Both total and setTotal reach the stored number through withTotal, so
 * one mapping decides where a reward type is kept. A payment passes through need and then change,
 * which stores the new total, builds the record for the client and informs the hall. Level and
 * rank follow as soon as EXP or SCORE is set, but their rewards wait until takeLevelUps compares
 * them with the saved rewarded values.
 */
#include "peers/hall/Role.h"

#include "data/rows/PlayerRows.h"
#include "data/rows/TextRows.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/hall/Hall.h"
#include "runtime/base/Strings.h"

namespace hall {

namespace {

using enum REWARD_TYPE;
using Profile = XMO_Attribute_Info_200;

// Names of the saved numbers that record up to which level and rank rewards have been given.
// takeLevelUps raises them, and setLevelAndRank overwrites them.
const char* const RewardedLevel = "rewarded level";
const char* const RewardedRank = "rewarded rank";

// Returns the count of the first entry with this id. If there is none, a new entry is appended, so
// the caller can write to the result in either case.
template <class Entry, class Count>
Count& countIn(std::vector<Ref<Entry>>& list, uint32_t Entry::* key, uint32_t id, Count Entry::* count) {
    for (const auto& entry : list) {
        if ((*entry).*key == id) return (*entry).*count;
    }
    Entry& entry = *list.emplace_back(make<Entry>());
    entry.*key = id;
    return entry.*count;
}

// Calls `use` with a reference to the role's stored total of this reward.
template <class Use>
void withTotal(Role& role, REWARD_TYPE type, uint32_t id, Use use) {
    // These types have a single number per role, so the id is ignored. The map can only hold
    // uint32_t members; other types go through the switch below.
    static const std::map<REWARD_TYPE, uint32_t Profile::*> plain{
        {DIAMOND, &Profile::money},
        {SCORE, &Profile::exploit},
        {FUEL, &Profile::energy},
        {EXP, &Profile::killed},
        {PERSON_CUP, &Profile::person_cup},
        {LEGION_CUP, &Profile::legion_cup},
        {DIAMOND_CUP, &Profile::diamond_cup},
        {VIP_EXP, &Profile::vip_exp},
        {GLOBAL_CLASH_VOTE, &Profile::global_clash_vote},
        {TANK_SEASON_CUP, &Profile::tank_toplist_cup},
        {VOUCHER, &Profile::current_voucher},
        {LAND_WAR_CUP, &Profile::land_toplist_cup},
        {COLLECTION, &Profile::battle_collection}};
    using Element = XMO_Attribute_Info_200_tank_elements_tank_element;
    using SkinPiece = XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece;
    using Piece = XMO_Tank_Piece_List;
    Profile& profile = role.profile;
    if (const auto found = plain.find(type); found != plain.end()) return use(profile.*found->second);
    switch (type) {
        case FUND:
            return use(profile.fund);
        case TECH_PART:
            return use(
                countIn(profile.tech_part_list, &XMO_Tech_Part::tech_type, id, &XMO_Tech_Part::cur_number));
        case TANK_PIECE:
            return use(countIn(profile.tank_piece_list, &Piece::model_id, id, &Piece::number));
        case TANK_ELEMENT:
            return use(countIn(profile.tank_elements, &Element::model_id, id, &Element::count));
        case TANK_SKIN_PIECE:
            return use(countIn(profile.tank_skin_pieces, &SkinPiece::piece_id, id, &SkinPiece::count));
        case ITEM:
            return use(countIn(profile.items, &XMO_Sub_Item::item_id, id, &XMO_Sub_Item::number));
        default:
            // A type without a place in the profile gets a saved number named after its type and
            // id, so type 40 with id 7 would be "owns 40 7".
            return use(role.savedNumber("owns " + std::to_string(num(type)) + " " + std::to_string(id)));
    }
}

const Rows<DB_ROLE_LEVEL_MAP>& levels() { return table<DB_ROLE_LEVEL_MAP>(); }
const Rows<DB_ROLE_RANK_MAP>& ranks() { return table<DB_ROLE_RANK_MAP>(); }

}  // namespace

void Role::send(const XMO_Interface& message) const {
    if (_connection) _connection->send(message);
}

uint64_t Role::total(REWARD_TYPE type, uint32_t id) const {
    uint64_t total = 0;
    // withTotal hands out a writable reference, hence the cast. Even this read adds an entry if
    // the id is not yet in its list.
    withTotal(const_cast<Role&>(*this), type, id, [&](auto& place) { total = Amount(place).value(); });
    return total;
}

void Role::setTotal(REWARD_TYPE type, uint32_t id, uint64_t total) {
    withTotal(*this, type, id, [&]<class Place>(Place& place) {
        // Without this cap, the cast below would wrap a large total round to a small one.
        if constexpr (std::is_same_v<Place, uint32_t>) total = std::min<uint64_t>(total, UINT32_MAX - 1);
        place = static_cast<Place>(total);
    });
    if (type == EXP || type == SCORE) followTables();
}

Change Role::change(REWARD_TYPE type, uint32_t id, int64_t number) {
    const uint64_t before = total(type, id);
    // A deduction is limited to what is there: 30 with a change of -50 becomes 0, as unsigned
    // subtraction would otherwise wrap.
    setTotal(type, id, number < 0 ? before - std::min<uint64_t>(before, -number) : before + number);
    const Change change = make<XMO_Resources_Change>();
    change->type = num(type);
    change->id = id;
    change->number = static_cast<int32_t>(std::clamp<int64_t>(number, INT32_MIN, INT32_MAX));
    // Read back rather than computed, because setTotal may have capped the value.
    change->cur_number = total(type, id);
    // The grant and the listeners run after the total is stored, so they already see the new
    // amount.
    if (const auto grant = hall.grants.find(type); grant != hall.grants.end()) grant->second(*this, *change);
    hall.onChanged.tell(*this, *change);
    hall.touch();
    return change;
}

Change Role::give(const XMO_Reward& reward) {
    return change(REWARD_TYPE(reward.reward_type), reward.reward_model, reward.reward_num);
}

void Role::need(REWARD_TYPE type, uint32_t id, uint64_t number) const {
    require(total(type, id) >= number, type == DIAMOND     ? "SERVER_ERROR_NOT_ENOUGH_OF_MONEY"
                                       : type == TECH_PART ? "SERVER_ERROR_TECH_UPGRADE_PART_NOT_ENOUGH"
                                       : type == FUND      ? "SERVER_ERROR_NOT_ENOUGH_OF_FUND"
                                                           : "SERVER_ERROR_NOT_ENOUGH");
}

Change Role::pay(REWARD_TYPE type, uint32_t id, uint64_t number) {
    need(type, id, number);
    return change(type, id, -static_cast<int64_t>(number));
}

std::string Role::text(const std::string& key) {
    std::string language = savedRecord<XMO_Set_Language>().lang;
    if (!table<DB_LANGUAGE_LIST>().find(&DB_LANGUAGE_LIST::code, language))
        language = "en";  // the client's value may be invalid
    // The language code becomes part of a table name, so "pt-BR" reads string_pt_BR. The key must
    // exist in that table.
    const auto& texts = table<DB_STRING>("string_" + replaceAll(language, "-", "_"));
    return texts.find(&DB_STRING::keyword, key)->text;
}

void Role::push(std::vector<Change> changes) {
    XMO_Resources_Changes message;
    message.changes = std::move(changes);
    message.role_message_id = serial();
    send(message);
}

void Role::setLevelAndRank(uint32_t level, uint32_t rank) {
    // Row 0 belongs to level 1, hence the subtraction. A level or rank outside the table is moved
    // to the nearest row.
    profile.killed = levels()[std::clamp<size_t>(level, 1, levels().size()) - 1]->require_killed;
    profile.exploit = ranks()[std::clamp<size_t>(rank, 1, ranks().size()) - 1]->require_exploit;
    followTables();
    // Marks the new level and rank as rewarded already, so that takeLevelUps gives nothing for
    // them.
    savedNumber(RewardedLevel) = profile.level;
    savedNumber(RewardedRank) = profile.rank_level;
}

// Updates the level and the rank, and the points needed for the next ones (0 if there is no higher one).
void Role::followTables() {
    profile.requirement = profile.exploit_next = 0;
    profile.rank_name_next.clear();
    // Rows must be sorted by rising requirement, as the loop stops at the first one out of reach.
    // With requirements 0, 100 and 300, 150 points give the second row's level and a next
    // requirement of 300.
    for (const auto& row : levels()) {
        if (row->require_killed > profile.killed) {
            profile.requirement = row->require_killed;
            break;
        }
        profile.level = row->level_value;
    }
    for (const auto& row : ranks()) {
        if (row->require_exploit > profile.exploit) {
            profile.exploit_next = row->require_exploit;
            profile.rank_name_next = row->rank_name;
            break;
        }
        profile.rank_level = row->rank_value;
        profile.rank_name = row->rank_name;
    }
}

std::vector<Ref<XMO_Level_Up_Bonus_200>> Role::takeLevelUps() {
    std::vector<Ref<XMO_Level_Up_Bonus_200>> rises;
    // Gives one bonus for each step missed, so a jump over several levels skips none. The
    // reference points at the saved number, so raising it also prevents a second reward. If the
    // level has fallen, nothing happens.
    const auto reward = [&](uint32_t kind, int64_t& rewarded, uint32_t reached, int diamonds, int fund) {
        while (rewarded < reached) {
            XMO_Level_Up_Bonus_200& rise = *rises.emplace_back(make<XMO_Level_Up_Bonus_200>());
            rise.level_up_type = kind;
            rise.bonus_level = static_cast<uint32_t>(++rewarded);
            // The increment above comes first, so the fund is multiplied by the level just
            // reached: rank 3 gives 20 diamonds and 1500 fund. Diamonds must stay at index 0 and
            // fund at index 1, as the loop below relies on it.
            rise.resources_change_list = {change(DIAMOND, 0, diamonds), change(FUND, 0, fund * rewarded)};
        }
    };
    reward(1, savedNumber(RewardedRank), profile.rank_level, 20, 500);
    reward(2, savedNumber(RewardedLevel), profile.level, 5, 200);
    // The client applies the level-ups from the lowest upwards, so the totals must increase in that order.
    std::ranges::stable_sort(rises, {}, [](const auto& rise) { return rise->bonus_level; });
    uint64_t totals[] = {total(DIAMOND), total(FUND)};
    // The sort has changed the order in which the rewards were booked, so the totals are rebuilt
    // backwards from the final ones. With 100 diamonds after rises of 20 and 5, the last rise
    // shows 100 and the one before it 95.
    for (auto rise = rises.rbegin(); rise != rises.rend(); ++rise) {
        for (size_t i = 0; i < 2; ++i) {
            XMO_Resources_Change& given = *(*rise)->resources_change_list[i];
            given.cur_number = totals[i];
            totals[i] -= given.number;
        }
    }
    return rises;
}

}  // namespace hall
