// The land war's rankings, by the points that the members of legions have won on each size of land.
#include "net/messages/LandWarMessages.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Standings.h"

namespace hall {

namespace {

using enum REWARD_TYPE;

// Limit passed for both the players' and the legions' lists.
constexpr size_t Rows = 100;
// Battles aren't counted anywhere here. Their number is estimated from the points: 100 points pass
// for 100 / 18 = 5 battles.
constexpr uint32_t PointsForABattle = 18, BattlesRequired = 3;
// First and last place of each prize group, both inclusive. Places after 30 win no season prize.
constexpr std::pair<uint32_t, uint32_t> Ranges[] = {{1, 1}, {2, 3}, {4, 10}, {11, 30}};

// Takes the types of landPointsOf(), so a type outside 1 to 3 gives the legion's sum over all
// sizes of land.
uint32_t pointsOf(const Legion& legion, uint32_t type) {
    uint32_t points = 0;
    for (const auto& member : legion.members) points += landPointsOf(*member, type);
    return points;
}

// Makes up battles and wins from the points. The dice are seeded with the legion and the size, so
// a legion shows the same win rate at every request. For example, 200 points make 11 battles, and
// a roll of 50 makes 11 * 50 / 100 = 5 wins.
std::vector<Ref<XMO_Army_Land_War_Info>> summaryOf(Hall& hall, const Legion& legion) {
    std::vector<Ref<XMO_Army_Land_War_Info>> sizes;
    for (uint32_t type = 1; type <= 3; ++type) {
        const uint32_t points = pointsOf(legion, type), battles = points / PointsForABattle;
        const uint32_t wins = battles * Dice(legion.army_id * 3 + type).between(35, 70) / 100;
        append(sizes, type, battles, wins, points, landsOwnedBy(hall, legion.army_id, type));
    }
    return sizes;
}

// Builds the players' ranking for one size of land as this role sees it. seasonLetter() pays out
// from the same message, so a change to the prizes here also changes what is paid.
XMO_Land_War_Person_Toplist playersFor(Role& role, uint32_t type) {
    const Standings<Role> all(role.hall.roles(), [&](Role& one) {
        const Legion* legion = one.hall.part<Legions>().of(one);
        // Roles without a legion score 0, since the points are stored in the legion's member
        // record.
        return legion ? landPointsOf(*Legions::memberOf(*legion, one.id()), type) : 0;
    });
    XMO_Land_War_Person_Toplist reply;
    reply.cur_serial = all.placeOf(&role);
    reply.cur_land_win_point = all.scoreOf(&role);
    reply.cur_battle_num = reply.cur_land_win_point / PointsForABattle;
    reply.require_battle_num = BattlesRequired;
    reply.require_land_win_point = PlayerPointsRequired;
    reply.cur_nickname = role.profile.nickname;
    reply.cur_nationality = role.profile.nationality;
    reply.cur_rank_level = role.profile.rank_level;
    all.list(reply.role_infos, &XMO_Land_War_Person_Toplist_role_infos_role_info::land_win_point, Rows);
    for (uint32_t size = 1; size <= 3; ++size) {  // the pop-up of the prizes shows all sizes
        // Halved after each group of places: size 3 gives 240, 120, 60 and 30 diamonds, and 100
        // times as much in funds.
        uint32_t diamonds = 80 * size;
        for (const auto& [first, last] : Ranges) {
            append(reply.season_rewards, first, last, DIAMOND, 0, diamonds, 1, size);
            append(reply.season_rewards, first, last, FUND, 0, 100 * diamonds, 2, size);
            diamonds /= 2;
        }
        // Eight marks at 100, 400, 900 and so on up to 6400 points. Step 3 on size 2 needs 900
        // points and gives 60 vouchers.
        for (uint32_t step = 1; step <= 8; ++step)
            append(append(reply.person_rewards, step, 100 * step * step, size).person_rewards, VOUCHER, 0,
                   10 * step * size);
    }
    return reply;
}

// Builds the legions' ranking for one size, or for all sizes together if `type` is outside 1 to 3.
// For a role without a legion, the `cur_` fields keep their defaults.
XMO_Land_War_Legion_Toplist legionsFor(Role& role, uint32_t type) {
    const Standings<Legion> all = landWarLegions(role.hall, type);
    XMO_Land_War_Legion_Toplist reply;
    if (const Legion* own = role.hall.part<Legions>().of(role)) {
        reply.cur_army_id = own->army_id;
        reply.cur_army_name = own->army_name;
        reply.cur_new_army_icon = own->new_army_icon;
        reply.cur_total_member = static_cast<uint32_t>(own->members.size());
        reply.cur_serial = all.placeOf(own);
        reply.cur_land_win_point = all.scoreOf(own);
        reply.cur_battle_num = reply.cur_land_win_point / PointsForABattle;
    }
    reply.require_battle_num = 10 * BattlesRequired;
    all.list(reply.legion_infos, &XMO_Land_War_Legion_Toplist_legion_infos_legion_info::land_win_point, Rows);
    auto& total = append(reply.total_season_rewards);
    // The groups get the ids 1 to 4. Their rates are 200, 175, 150 and 125 percent, which
    // seasonLetter() applies to the player's own points.
    for (uint32_t id = 1; const auto& [first, last] : Ranges) {
        for (uint32_t size = 1; size <= 3; ++size)
            append(reply.season_rewards, first, last, 225 - 25 * id, size);
        // The places and the prizes are separate lists that are joined by this id;
        // giveTotalPrizes() matches them again.
        append(total.total_season_reward_serials, first, last, id, id);
        auto& prizes = total.total_season_reward_contents;
        // Places 1 to 3 get the cup and both discounts, 4 to 10 both discounts, and 11 to 30 only
        // the discount on patterns.
        if (last <= 3) append(prizes, id, LAND_WAR_CUP, 0, 1, 1);
        if (last <= 10) append(prizes, id, TANK_SALE, WonTankSale.model, WonTankSale.percent, 2);
        append(prizes, id, COMPOSE_PATTERN_ALL_SALE, WonPatternSale.model, WonPatternSale.percent, 3);
        ++id;
    }
    return reply;
}

template <class Range>
bool holds(const Range& range, uint32_t place) {
    return place >= range.start && place <= range.end;
}

// The battles are derived from the points as well, so the 30 required battles amount to at least
// 540 points, whatever LegionPointsRequired is.
bool qualifies(const XMO_Land_War_Legion_Toplist& board) {
    return board.cur_battle_num >= board.require_battle_num &&
           board.cur_land_win_point >= LegionPointsRequired;
}

// A mail can't contain the cup and the discounts. So the player gets them at once, and the mail only mentions
// them.
void giveTotalPrizes(Role& role, const XMO_Land_War_Legion_Toplist& total, Letter& letter) {
    const auto& prizes = *total.total_season_rewards[0];
    std::vector<Change> given;
    for (const auto& range : prizes.total_season_reward_serials) {
        // The groups don't overlap, so at most one of them holds the place.
        if (!holds(*range, total.cur_serial)) continue;
        for (const auto& prize : prizes.total_season_reward_contents) {
            if (prize->reward_id == range->reward_id)
                given.push_back(
                    role.change(REWARD_TYPE(prize->reward_type), prize->reward_model, prize->reward_num));
        }
    }
    if (given.empty()) return;
    const Json::Object tank{{"val_string", std::to_string(WonTankSale.model)}, {"dst_value", "#{tank}"}};
    // The number of prizes selects the text: 3 for places 1 to 3, 2 for places 4 to 10, and 1 for
    // places 11 to 30.
    letter.text = Json(Json::Object{{"details", "LAND_WAR_MAIL_SEASON_TEXT_" + std::to_string(given.size())},
                                    {"sub_details", Json::Object{{"tank_name", tank}}}})
                      .write();
    role.push(std::move(given));
}

// Reads the rankings as the player sees them, so that the rewards are those shown there.
Letter seasonLetter(Role& role) {
    Letter letter{"LAND_WAR_MAIL_SEASON_TITLE", "LAND_WAR_MAIL_SEASON_TEXT"};
    const auto attach = [&](const auto& reward) {
        letter.attach(reward.reward_type, reward.reward_model, reward.reward_num);
    };
    uint32_t allPoints = 0;
    for (uint32_t type = 1; type <= 3; ++type) {
        const XMO_Land_War_Person_Toplist own = playersFor(role, type);
        const uint32_t points = own.cur_land_win_point;
        allPoints += points;
        for (const auto& mark : own.person_rewards) {
            // All marks that were reached pay, not only the highest: 500 points on size 1 pass the
            // marks at 100 and 400 and give 10 + 20 vouchers.
            if (mark->land_type != type || points < mark->target) continue;
            for (const auto& reward : mark->person_rewards) attach(*reward);
        }
        // Players below these limits keep the rewards for their marks, but get neither the prize
        // for their place nor the vouchers for their legion's place.
        if (points < own.require_land_win_point || own.cur_battle_num < own.require_battle_num) continue;
        for (const auto& reward : own.season_rewards) {
            if (reward->land_type == type && holds(*reward, own.cur_serial)) attach(*reward);
        }
        const XMO_Land_War_Legion_Toplist legions = legionsFor(role, type);
        for (const auto& rate : legions.season_rewards) {
            // For example, 200 points in a legion on place 2 give 200 * 175 / 100 = 350 vouchers.
            if (qualifies(legions) && rate->land_type == type && holds(*rate, legions.cur_serial))
                letter.attach(num(VOUCHER), 0, points * rate->reward_rate / 100);
        }
    }
    const XMO_Land_War_Legion_Toplist total = legionsFor(role, num(LAND_WAR_TOPLIST_TYPE::TOTAL));
    // The total prizes depend on the legion's place, but the player must also have enough points
    // over all sizes together.
    if (allPoints >= PlayerPointsRequired && qualifies(total)) giveTotalPrizes(role, total, letter);
    return letter;
}

const Feature landWarBoards(50, [](Hall& hall) {
    hall.part<Legions>().onRecord.add(
        [&hall](XMO_Army_Info& record) { record.land_war_infos = summaryOf(hall, record); });
    hall.on<XMO_Land_War_Person_Toplist_Get>(
        [](Role& role, const auto& request) { role.send(playersFor(role, request.land_type)); });
    hall.on<XMO_Land_War_Legion_Toplist_Get>(
        [](Role& role, const auto& request) { role.send(legionsFor(role, request.toplist_type)); });
    hall.on<XMO_Land_War_Get_Army_Detail, XMO_Land_War_Get_Army_Detail_Failed>(
        [](Role& role, const auto& request) {
            const Legion* legion = role.hall.part<Legions>().find(request.army_id);
            require(legion != nullptr, "SERVER_ERROR_ARMY_NOT_EXIST");
            XMO_Land_War_Army_Detail reply;
            describe(reply, *legion);
            reply.army_land_war_info = summaryOf(role.hall, *legion);
            role.send(reply);
        });
});

}  // namespace

// Must run while the members still have the season's points, since the letters are worked out from
// the current rankings.
void payLandWarSeason(Hall& hall) {
    for (Role* role : hall.roles()) {
        if (role->kind == Role::Bot || !hall.part<Legions>().of(*role)) continue;
        const Letter letter = seasonLetter(*role);
        // A text that starts with a brace was written by giveTotalPrizes(). Such a letter is sent
        // even if nothing is attached, because it explains the prizes already given.
        if (!letter.attached.empty() || letter.text.starts_with('{')) sendMail(*role, letter);
    }
}

// Types 1 to 3 select a size of land; any other type gives the sum. With 40, 0 and 18 points, type
// 1 gives 40 and type 4 gives 58. A negative result becomes 0 before the conversion to unsigned.
uint32_t landPointsOf(const Member& member, uint32_t type) {
    const int32_t points[] = {member.primary_land_win_point, member.middle_land_win_point,
                              member.high_land_win_point};
    return static_cast<uint32_t>(
        std::max(type >= 1 && type <= 3 ? points[type - 1] : points[0] + points[1] + points[2], 0));
}

Standings<Legion> landWarLegions(Hall& hall, uint32_t type) {
    return {hall.part<Legions>().all(), [&](const Legion& legion) { return pointsOf(legion, type); }};
}

}  // namespace hall
