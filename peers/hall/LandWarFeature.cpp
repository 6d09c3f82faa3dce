// The players' requests in the land war, and the messages to their clients.
#include "peers/hall/LandWarFeature.h"

#include "data/BattleKind.h"
#include "net/messages/SeasonMessages.h"
#include "peers/battle/Battle.h"
#include "peers/hall/LandWar.h"
#include "runtime/base/Strings.h"

namespace hall::war {

// --- Requests ---

void LandWar::bid(Role& role, const XMO_Land_War_Auction& request) {
    // All checks come before the first change, so a refused bid leaves the legion and the land as
    // they were.
    Legion& legion = _legions.own(role, ARMY_ACCESS::AUCTIONEER);
    WarLand& land = landOf(request.land_id);
    require(stage() == AUCTION, "SERVER_ERROR_LAND_WAR_STAGE");
    require(land.owner != legion.army_id, "SERVER_ERROR_LAND_WAR_OWN_LAND");
    // A legion can bid only once for a land, so a bid can't be raised later.
    require(!claimOf(land, legion.army_id));
    // The part paid with activity glory can't exceed the price; otherwise the unsigned subtraction
    // for `plain` below would wrap around.
    require(int64_t{request.price} >= rowOf(land).price &&
            request.use_activity_military_glory <= request.price);
    require(hasRoom(legion, land), "SERVER_ERROR_LAND_WAR_ZONE_FULL");
    // A price of 500 with 200 from activity glory takes 300 from the plain glory. Each balance
    // must cover its own part.
    const uint32_t active = request.use_activity_military_glory, plain = request.price - active;
    require(legion.military_glory >= plain && legion.activity_military_glory >= active,
            "SERVER_ERROR_NOT_ENOUGH");
    // The claim records how much of the price was activity glory, since the two kinds have
    // separate balances.
    append(land.claims, legion.army_id, request.price).active_part = active;

    // The notice is sent before the reply, since only the notice marks the land on the map.
    XMO_Land_War_Auction_Notice notice;
    XMO_Land_War_Auction_Succeed reply;
    notice.land_id = land.land_id;
    // Takes the glory from the legion and writes the new balance into both messages in one step.
    reply.cur_army_military_glory = notice.cur_army_military_glory = legion.military_glory -= plain;
    reply.cur_army_activity_military_glory = notice.cur_army_activity_military_glory =
        legion.activity_military_glory -= active;
    _legions.tell(legion, notice);
    role.send(reply);
}

// Refuses players who have no ticket left. Players who have locked a tank to this land must use that tank.
// Others need a tank that is not locked to any land, and whose tier this land admits.
void LandWar::checkEntry(Role& role, BATTLE_TYPE type, uint32_t land_id) {
    const bool knockout = type == BATTLE_TYPE::LAND_WAR_3V3V3;
    const WarLand& land = landOf(land_id);
    // The legion may be an attacker or the defender. Without a record on either side it has no
    // part in this land's battles.
    const WarClaim* claim = sideOf(land, role.profile.army_id);
    require(claim && stage() == (knockout ? KNOCKOUT : FINAL), "SERVER_ERROR_LAND_WAR_STAGE");
    require(!isDecided(land), "SERVER_ERROR_LAND_WAR_DECIDED");
    const WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id());
    // Knockout tickets are counted for each land in the fighter's record, 5 per land. Final
    // tickets are counted for the role, so 3 finals are the limit over all lands together.
    require(knockout ? !fighter || fighter->battles < KnockoutTickets
                     : role.savedNumber(FinalsFought) < FinalTickets,
            "SERVER_ERROR_LAND_WAR_NO_TICKET");
    const uint32_t model = tankInUse(role).model_id;
    // An enlisted player already has a place and a locked tank, so the checks below are only for
    // newcomers.
    if (fighter) return require(fighter->tank == model, "SERVER_ERROR_LAND_WAR_OTHER_TANK");
    require(claim->fighters.size() < Leaders, "SERVER_ERROR_LAND_WAR_FULL");
    // locksOf() first drops the locks whose cool-down is over, so such a tank is accepted here
    // again.
    require(!entryWith(locksOf(role).tanks, &XMO_Land_War_Tank::model_id, model),
            "SERVER_ERROR_LAND_WAR_TANK_LOCKED");
    const auto tiers = table<DB_LAND_TYPE>().find(&DB_LAND_TYPE::id, rowOf(land).type_id);
    const auto tank = table<DB_TANK_MODEL>().find(&DB_TANK_MODEL::model_id, model);
    // The limit is a comma-separated list of tiers. Whole entries are compared, so tier 1 doesn't
    // match an entry of 10.
    require(std::ranges::count(split(tiers->tank_group_limit, ','), std::to_string(tank->group_id)),
            "SERVER_ERROR_LAND_WAR_TIER");
}

// Locks the role's tank in use to the land. The lock's `end_time` is 0 until release(), which sets it to the
// time from which the tank can be used for another land.
void LandWar::enlist(Role& role, WarLand& land, WarClaim& claim) {
    // Both onTeamNews() and admit() enlist the same players, so a repeated call must change
    // nothing.
    if (entryWith(claim.fighters, &WarFighter::role_id, role.id())) return;
    // With 10 places, a bot is taken only while fewer than 9 are filled.
    if (role.kind == Role::Bot && claim.fighters.size() + 1 >= Leaders)
        return;  // the last place is reserved for a player
    const uint32_t model = tankInUse(role).model_id;
    append(claim.fighters, role.id(), model);
    // Sent after the new fighter has been added, so that the legion's members see the updated list
    // of leaders.
    if (const Legion* legion = _legions.find(claim.army_id)) _legions.tell(*legion, *battleOf(land, claim));
    auto& locks = role.savedRecord<XMO_Land_War_Register_Tank>().tanks;
    // Bots get a place but no lock. A model that is already in the list doesn't get a second
    // entry.
    if (role.kind == Role::Bot || entryWith(locks, &XMO_Land_War_Tank::model_id, model)) return;
    XMO_Land_War_Tank& lock = *locks.emplace_back(make<XMO_Land_War_Tank>());
    lock.model_id = model;
    lock.land_id = land.land_id;
    role.send(lock);
}

// Turns the fighters' locks on this land into cool-downs: `land_id` becomes 0 and `end_time` the
// moment 60 seconds from now. Locks on other lands stay. Each fighter's role must still exist, as
// the result of find() isn't checked.
void LandWar::release(const WarLand& land, const WarClaim& claim) {
    for (const Ref<WarFighter>& fighter : claim.fighters) {
        for (const auto& lock :
             _hall.find(fighter->role_id)->savedRecord<XMO_Land_War_Register_Tank>().tanks) {
            if (lock->land_id != land.land_id) continue;
            lock->land_id = 0;
            lock->end_time = _hall.now() + CoolDown;
        }
    }
}

void LandWar::onTeamNews(Role& sender, const XMO_LegionTeamMsg& item) {
    WarLand* land = entryWith(state().lands, &WarLand::land_id, item.land_id);
    WarClaim* claim = land ? sideOf(*land, sender.profile.army_id) : nullptr;
    if (!claim) return;
    // Only teams for the knockout are enlisted when they form. In a final, players are enlisted by
    // admit() when the battle starts.
    if (is3TeamBattleType(item.battle_type) && stage() == KNOCKOUT) {
        for (const auto& member : item.members) enlist(*_hall.find(member->role_id), *land, *claim);
    }
    // Informs the ready room a moment later: if this news is about the closing of a team, the team still
    // exists now and would still be listed.
    _hall.after(0, [this, land_id = land->land_id] {
        for (const auto& [role_id, watched] : _inReadyRoom) {
            Role& role = *_hall.find(role_id);
            // This runs later than the news, so the stage is checked again: the final may have
            // ended in the meantime.
            if (watched != land_id || stage() != FINAL) continue;
            XMO_Land_War_Vs_Info_Change change;
            change.land_id = land_id;
            change.army_infos = sidesOf(landOf(land_id), role.profile.army_id);
            role.send(change);
        }
    });
}

// Takes a ticket from each player of a team that is about to fight, and names the team's opponents.
void LandWar::admit(const Team& team, Entry& entry, XMO_Legion_Arena_Fight_Info& meeting) {
    const bool knockout = entry.terms.type == BATTLE_TYPE::LAND_WAR_3V3V3;
    if (!knockout && entry.terms.type != BATTLE_TYPE::LAND_WAR_4V4) return;
    WarLand* land = entryWith(state().lands, &WarLand::land_id, team.land_id);
    WarClaim* claim = land ? sideOf(*land, team.members[0]->profile.army_id) : nullptr;
    // Checked before the loop, so that a refused team loses no tickets.
    require(claim && stage() == (knockout ? KNOCKOUT : FINAL), "SERVER_ERROR_LAND_WAR_STAGE");
    const auto fighterOf = [&](Role* role) {
        return entryWith(claim->fighters, &WarFighter::role_id, role->id());
    };
    for (Role* role : team.members) {
        // Bots need no ticket and aren't entered in `_fighting`, so countBattle() ignores their
        // results.
        if (role->kind == Role::Bot) continue;
        // Must come before the ticket is counted, because fighterOf() needs the player's record.
        enlist(*role, *land, *claim);
        // Tells countBattle() later which land and team the result belongs to. An entry left from
        // an earlier battle is replaced.
        _fighting.insert_or_assign(role->id(), Fight{land->land_id, team.id, !knockout});
        if (knockout) {
            XMO_Land_War_Ticket ticket;
            ticket.land_id = land->land_id;
            // The battle is counted first, so the first one leaves 5 - 1 = 4 tickets.
            ticket.left_ticket = KnockoutTickets - ++fighterOf(role)->battles;
            role->send(ticket);
        } else {
            XMO_Land_War_Final_Ticket used;
            // Unlike the knockout's message, this one carries the number of finals fought, not the
            // tickets left.
            used.final_tick = static_cast<uint32_t>(++role->savedNumber(FinalsFought));
            role->send(used);
        }
    }
    // Adds 1 for a final and 0 for a knockout.
    claim->finals += !knockout;
    // The opponents come from the land's claims, so whatever the caller has put into the entry is
    // discarded.
    entry.rivals.clear();
    meeting.match_army_name.clear();
    // Adds a legion as an opponent, unless it no longer exists, is the team's own or is already
    // listed. So the callers below may pass any id, including that of a land without an owner.
    const auto meet = [&](uint32_t army_id) {
        const Legion* legion = _legions.find(army_id);
        if (!legion || army_id == claim->army_id) return;
        if (std::ranges::count(entry.rivals, army_id, &arena::Legion::id)) return;
        entry.rivals.push_back({army_id, legion->army_name});
        meeting.match_army_name += (meeting.match_army_name.empty() ? "" : ", ") + legion->army_name;
    };
    for (const Ref<WarClaim>& rival : land->claims) meet(rival->army_id);
    if (!knockout) meet(land->owner);  // the owner defends the land in the final
    // If fewer than two other legions have bid, any others fill the teams. They can't win the land.
    if (knockout) {
        // Starts at a random legion and goes once around the list. The team's own legion counts as
        // one of the three, so the loop ends at two rivals; with one rival bidder, it adds one
        // more legion.
        const auto& legions = _legions.all();
        const size_t first = _hall.dice.below(legions.size());
        for (size_t i = 0; i < legions.size() && entry.rivals.size() + 1 < KnockoutLegions; ++i)
            meet(legions[(first + i) % legions.size()]->army_id);
    }
}

// Shortens a final that starts late, so that it ends before the next round begins.
void LandWar::limitFinal(arena::Ticket& ticket) {
    constexpr int64_t Loading = 20;  // seconds
    if (ticket.terms.type != BATTLE_TYPE::LAND_WAR_4V4) return;
    // The next round starts at step (round + 1) * Stages. If that is 200 seconds away, 180 remain
    // for the battle after loading, and these are converted to frames. A battle that is already
    // shorter keeps its length.
    const int64_t left = _clock.secondsUntil((_clock.round() + 1) * WarClock::Stages) - Loading;
    ticket.terms.frames =
        static_cast<int32_t>(std::min(int64_t{ticket.terms.frames}, left * 1000 / arena::Battle::FRAME_MS));
}

void LandWar::countBattle(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    if (!is3TeamBattleType(result.battle_type) && result.battle_type != BATTLE_TYPE::LAND_WAR_4V4) return;
    // Taking the entry out ensures that a battle counts once for each player. Without an entry,
    // the land isn't looked up at all.
    const auto fought = _fighting.extract(role.id());
    Legion* legion = _legions.of(role);
    WarClaim* claim = fought && legion ? sideOf(landOf(fought.mapped().land_id), legion->army_id) : nullptr;
    if (!claim) return;
    const int32_t team = fought.mapped().team_id;
    WarLand& land = landOf(fought.mapped().land_id);
    // Of the defenders' battles, only the first one decides the final. This is called for each of its
    // players, and the last call counts. After a draw, the defenders keep the land, unless this player has
    // left early.
    if (!claimOf(land, legion->army_id) && (!isDecided(land) || _defendedBy[land.land_id] == team)) {
        const bool drawn = outcome.winner == TEAM_TYPE::TEAM_NONE;
        const bool lost = drawn ? outcome.left : outcome.own().team != outcome.winner;
        _defendedBy[land.land_id] = team;
        // The first claim is the challenger in a final. Both flags are written each time, so that
        // a later call for the same team replaces the earlier result completely.
        land.claims.at(0)->won = lost;
        claim->won = !lost;
    }
    // Removes team mates who never came to this battle, since closeFinals() would wait for them.
    if (!outcome.left) {
        // Deferred, so that the team mates' own calls for this battle can still find their
        // entries.
        _hall.after(0, [this, team] {
            std::erase_if(_fighting, [&](const auto& fight) { return fight.second.team_id == team; });
        });
    }
    // A player who left early could affect the final above, but earns no points.
    if (outcome.left) return;
    // A win with 3 kills gives 20 + 2 * 3 = 26 points, and a defeat with 3 kills gives 6.
    const uint32_t points = (outcome.won ? WinPoints : 0) + KillPoints * outcome.own().tally.kills;
    result.land_win_point = static_cast<int32_t>(points);
    // Only knockout battles add to the claim's points, by which the legions that bid for the land
    // are ranked.
    if (is3TeamBattleType(result.battle_type)) claim->points += points;
    if (result.battle_type == BATTLE_TYPE::LAND_WAR_4V4 && outcome.won) claim->won = 1;
    if (WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id()))
        fighter->points += points;

    // Adds to the member's total for this size of land, which the season's rankings and rewards
    // are based on.
    pointsOn(*Legions::memberOf(*legion, role.id()), land) += result.land_win_point;
    addMedalPoints(*legion, LEGION_MEDAL_TYPE::VICTORY, points);
}

// --- Messages to clients ---

std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>> LandWar::leadersOf(
    const std::vector<Ref<WarFighter>>& fighters) {
    std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>> leaders;
    for (const Ref<WarFighter>& fighter : fighters) {
        describe(append(leaders), *_hall.find(fighter->role_id));
        // Shows the tank that the fighter enlisted with, even if another one is in use now.
        leaders.back()->tank_model_id = fighter->tank;
    }
    return leaders;
}

Ref<XMO_Army_Land_War_Battle_Info> LandWar::battleOf(const WarLand& land, const WarClaim& claim) {
    const auto battle = make<XMO_Army_Land_War_Battle_Info>();
    battle->land_id = land.land_id;
    const bool decided = num(stage()) >= num(KNOCKOUT_CALCULATE);
    // From this stage on, the owner is counted as one more army, if the land has one. This relies
    // on the numeric order of the stages.
    battle->army_count = static_cast<uint32_t>(land.claims.size()) + (decided && land.owner != 0);
    battle->leader_max = Leaders;
    // The owner is shown with the garrison that guards the land, an attacker with the fighters
    // enlisted for its claim.
    battle->leaders = leadersOf(claim.army_id == land.owner ? land.garrison : claim.fighters);
    return battle;
}

std::vector<Ref<XMO_Army_Land_Info>> LandWar::landsOf(uint32_t army_id) {
    std::vector<Ref<XMO_Army_Land_Info>> own;
    for (const Ref<WarLand>& land : state().lands) {
        // The days held start at 1 on the day when the land was won.
        if (land->owner == army_id)
            append(own, land->land_id, daysHeld(*land, _hall.now())).leaders = leadersOf(land->garrison);
    }
    return own;
}

// The saved locks hold the time at which a cool-down ends, while the client gets the seconds left:
// an end 45 seconds from now becomes 45. Locks that still belong to a land keep their 0.
XMO_Land_War_Register_Tank LandWar::locksOf(Role& role) {
    auto& kept = role.savedRecord<XMO_Land_War_Register_Tank>();
    // Expired cool-downs must go first, or the subtraction below could go below zero.
    std::erase_if(kept.tanks,
                  [&](const auto& lock) { return lock->land_id == 0 && lock->end_time <= _hall.now(); });
    // Works on a copy, since the saved record must keep the absolute times.
    XMO_Land_War_Register_Tank locks = copyOf(kept);
    for (const auto& lock : locks.tanks) {
        if (lock->land_id == 0) lock->end_time -= _hall.now();
    }
    return locks;
}

void LandWar::sendStages(Role& role) {
    // Brings the state up to the current step before anything is read from it.
    catchUp();
    // Steps are numbered through all rounds: round r begins at step r * Stages, and the remainder
    // of a step is its stage.
    const int64_t step = state().step, nextRound = (_clock.round() + 1) * WarClock::Stages;
    const bool closed = stage() == FREEZE;
    XMO_Land_War_Stages reply;
    reply.season_serial = static_cast<uint32_t>(_clock.round() + 1);
    reply.season_name = "S" + std::to_string(reply.season_serial);
    reply.next_season_name = "S" + std::to_string(reply.season_serial + 1);
    reply.season_end_time = _clock.secondsUntil(FREEZE);
    reply.season_cal_time = _clock.secondsUntil(FINAL_CALCULATE);
    reply.next_season_start_time = closed ? _clock.secondsUntil(nextRound) : 0;
    // The length of a round is the time between the starts of the next two rounds, so it doesn't
    // depend on how much of this round has passed.
    reply.season_duration =
        minutesText(_clock.secondsUntil(nextRound + WarClock::Stages) - _clock.secondsUntil(nextRound));
    reply.final_ticket = static_cast<uint32_t>(role.savedNumber(FinalsFought));
    reply.knock_leader_max = Leaders;
    reply.land_leader_max = Guards;
    reply.land_auction_max = LandsInAZone;
    reply.land_win_score = WinPoints;
    reply.land_kill_score = KillPoints;
    reply.total_land_army_win_point_request = LegionPointsRequired;
    reply.total_land_role_win_point_request = PlayerPointsRequired;
    // The states are numbered 1 to 3 by the size of the list before each is added.
    for (const LAND_WAR_STAGE_TYPE shown : {AUCTION, KNOCKOUT, FINAL})
        append(reply.season_states, reply.season_states.size() + 1).state_time =
            minutesText(_clock.secondsOf(shown));

    // Before the knockout, this is its step in the current round, whose start is `nextRound` minus
    // one round. Once it has begun, it is the step in the next round.
    const int64_t knockout =
        (num(stage()) < num(KNOCKOUT) ? nextRound - WarClock::Stages : nextRound) + num(KNOCKOUT);
    const uint32_t left = _clock.secondsUntil(step + 1);
    for (const Row<DB_LAND_ZONE>& row : table<DB_LAND_ZONE>()) {
        // The knockout times of the zones are one second apart: zone 1 gets the exact time, zone 2
        // one second more.
        auto& zone = append(reply.stages, row->zone_id, stage(), left, (step + 1) % WarClock::Stages, left,
                            stage() == FINAL ? left : 0, _clock.secondsUntil(knockout) + row->zone_id - 1);
        zone.knock_time = minutesText(_clock.secondsOf(KNOCKOUT));
        zone.final_time = minutesText(_clock.secondsOf(FINAL));
    }
    for (const Ref<WarLand>& land : state().lands) {
        const WarClaim* claim = sideOf(*land, role.profile.army_id);
        // In the closing stage, no land is listed.
        if (!claim || closed) continue;
        // During the auction, only the ids of the lands are sent. The armies and their leaders
        // follow in the later stages.
        if (stage() == AUCTION) {
            append(reply.auction_lands, land->land_id);
        } else {
            reply.battle_lands.push_back(battleOf(*land, *claim));
        }
        const WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id());
        // Only players who are enlisted on a land get a ticket entry for it, and only during the
        // knockout.
        if (!fighter || stage() != KNOCKOUT) continue;
        XMO_Land_War_Ticket& ticket = *reply.knock_tickets.emplace_back(make<XMO_Land_War_Ticket>());
        ticket.land_id = land->land_id;
        ticket.left_ticket = KnockoutTickets - fighter->battles;
    }
    reply.register_tank = {make<XMO_Land_War_Register_Tank>(locksOf(role))};
    role.send(reply);
}

static uint32_t attacksOn(const WarLand& land) { return static_cast<uint32_t>(land.claims.size()); }

void LandWar::sendLands(Role& role) {
    XMO_Land_Infos reply;
    for (const Ref<WarLand>& land : state().lands) {
        XMO_Land_Info& info = append(reply.lands, land->land_id);
        info.attack_number = attacksOn(*land);
        info.min_price = rowOf(*land).price;
        const Legion* owner = _legions.find(land->owner);
        // A free land is sent with just its id, number of attackers and minimum price.
        if (!owner) continue;
        describe(info, *owner);
        info.army_icon = owner->new_army_icon;
        for (const auto& color : owner->army_land_color) append(info.army_color, color->id);
    }
    for (const Row<DB_LAND_ZONE>& zone : table<DB_LAND_ZONE>()) {
        // Ranks the legions by the number of lands they own in this zone. Only the first is shown,
        // and a zone where nobody is placed gets no entry.
        const Standings<Legion> owners(_legions.all(), [&](const Legion& legion) {
            return std::ranges::count_if(state().lands, [&](const Ref<WarLand>& land) {
                return land->owner == legion.army_id && int64_t{rowOf(*land).zone_id} == zone->zone_id;
            });
        });
        if (!owners.places.empty())
            describe(append(reply.land_own_toplist, zone->zone_id), *owners.places[0].who);
    }
    role.send(reply);
}

// Returns both sides of a final: for the given legion its current team, for the rival its first four members.
std::vector<Ref<XMO_Land_War_Vs_Army_Info>> LandWar::sidesOf(const WarLand& land, uint32_t army_id) {
    std::vector<Ref<XMO_Land_War_Vs_Army_Info>> sides;
    // The owner meets the first claim, which is the challenger; every other legion meets the
    // owner.
    const uint32_t rival =
        army_id == land.owner && !land.claims.empty() ? land.claims[0]->army_id : land.owner;
    for (const uint32_t id : {army_id, rival}) {
        const Legion* legion = _legions.find(id);
        if (!legion) continue;
        XMO_Land_War_Vs_Army_Info& side = append(sides);
        describe(side, *legion);
        side.army_icon = legion->new_army_icon;
        // Set for both sides as soon as the final is decided, even if other battles are still
        // going on.
        if (isDecided(land)) side.army_state = num(BATTLE_LAND_WAR_FINAL_TYPE::FINAL_WAIT_RESULT);
        for (Role* member : _legions.rolesOf(*legion)) {
            const Team* team = _hall.part<Matching>().teamOf(*member);
            // Members of the player's own legion are shown only if their team was formed for this
            // land. The rival's members are shown whether or not they have a team.
            const bool there = id == rival || (team && team->land_id == land.land_id);
            if (!there || side.army_players.size() == 4) continue;
            if (id != rival) side.team_id = static_cast<uint32_t>(team->id);
            describe(append(side.army_players), *member);
            side.army_players.back()->tank_model_id = tankInUse(*member).model_id;
        }
    }
    return sides;
}

// Sends the client the same limits and points that the hall uses in its own checks and results, so
// that both must be changed together.
static void configure(Json& settings) {
    settings.set("show_land_war_entrance", true);
    settings.set("land_avai_map", Json::Array{"1"});
    settings.set("land_war_auction_max_number", LandsInAZone);
    settings.set("land_war_knockout_max_number", KnockoutLegions);
    settings.set("land_war_knockout_ticket_number", KnockoutTickets);
    settings.set("land_war_final_ticket_number", FinalTickets);
    settings.set("land_war_win_socre", WinPoints);
    settings.set("land_war_win_target", 1);
    settings.set("land_legion_win_point", LegionPointsRequired);
}

void LandWar::setUp() {
    Hall& hall = _hall;
    hall.onConfigure.add(configure);
    hall.grants[REWARD_TYPE::LAND_WAR_CUP] = [this](Role& role, XMO_Resources_Change& cup) {
        // The cup is kept for one whole round, until the start of the same stage in the next one.
        // The end is saved as a time, from which the seconds left are worked out again before each
        // profile.
        cup.remnant_second = _clock.secondsUntil(state().step + WarClock::Stages);
        role.savedNumber(CupUntil) = _hall.now() + cup.remnant_second;
    };
    hall.onPopulated.add([this] { seed(); });
    hall.onUpdate.add([this] { catchUp(); });
    // A player of the veterans' legion who signs in between the knockout and the final takes the
    // fighter's place that is waiting for one.
    hall.onSignedIn.add([this](Role& role) {
        const uint32_t army_id = role.profile.army_id;
        if (!state().vacancy || army_id != Legions::VeteransLegion || num(stage()) < num(KNOCKOUT) ||
            num(stage()) > num(FINAL))
            return;
        // Clears the vacancy while reading it, so that only the first player to sign in is
        // enlisted.
        WarLand& land = landOf(std::exchange(state().vacancy, 0));
        if (WarClaim* claim = claimOf(land, army_id)) enlist(role, land, *claim);
    });
    // Without this, onTeamNews() would go on preparing updates for a player who has left.
    hall.onSignedOut.add([this](Role& role) { _inReadyRoom.erase(role.id()); });
    hall.beforeProfile.add([](Role& role) {
        const int64_t left = std::max<int64_t>(role.savedNumber(CupUntil) - role.hall.now(), 0);
        role.profile.land_toplist_cup_left_sec = static_cast<uint32_t>(left);
        // Takes the cup away only if an end was once saved and has passed. A profile for which no
        // end was saved isn't touched.
        if (role.savedNumber(CupUntil) && left == 0) role.profile.land_toplist_cup = 0;
    });
    _legions.onRecord.add([this](XMO_Army_Info& record) { record.land_infos = landsOf(record.army_id); });
    hall.part<Matching>().onNews.add(std::bind_front(&LandWar::onTeamNews, this));
    hall.part<Matching>().onEnteringLand.add(std::bind_front(&LandWar::checkEntry, this));
    hall.part<Matching>().onMatched.add(std::bind_front(&LandWar::admit, this));
    hall.part<Battles>().onTicket.add([this](Role&, arena::Ticket& ticket) { limitFinal(ticket); });
    hall.part<Battles>().onResult.add(std::bind_front(&LandWar::countBattle, this));

    hall.on<XMO_Land_War_Stage_Request>([this](Role& role, const auto&) { sendStages(role); });
    hall.on<XMO_Land_Infos_Request>([this](Role& role, const auto&) { sendLands(role); });
    hall.on<XMO_Land_War_Attack_Info_Get>([this](Role& role, const auto&) {
        XMO_Land_War_Attack_Info reply;
        for (const Ref<WarLand>& land : state().lands) append(reply.infos, land->land_id, attacksOn(*land));
        role.send(reply);
    });
    hall.on<XMO_Land_War_Auction, XMO_Land_War_Auction_Failed>(std::bind_front(&LandWar::bid, this));
    hall.on<XMO_Land_War_Register_Tank_Get>([this](Role& role, const auto&) { role.send(locksOf(role)); });
    hall.on<XMO_Land_War_Army_Log_Get>([this](Role& role, const auto& request) {
        XMO_Land_War_Army_Log reply;
        // A legion has one diary for each tab. If none matches, the reply is an empty log.
        for (const Ref<WarDiary>& diary : state().diaries) {
            if (diary->army_id == role.profile.army_id && diary->tab == request.type_id)
                reply.logs = diary->logs;
        }
        role.send(reply);
    });
    hall.on<XMO_Land_War_Knockout_Near_List_Get>([this](Role& role, const auto& request) {
        XMO_Land_War_Knockout_Near_List reply;
        const WarLand* land = entryWith(state().lands, &WarLand::land_id, request.land_id);
        // Sorts a copy, because the order of the land's own claims matters: the first one is the
        // challenger in the final.
        auto claims = land ? land->claims : std::vector<Ref<WarClaim>>();
        std::ranges::stable_sort(claims, std::greater{}, &WarClaim::points);
        for (const Ref<WarClaim>& claim : claims) {
            const Legion* legion = _legions.find(claim->army_id);
            if (!legion) continue;
            auto& row = append(reply.near_list);
            describe(row, *legion);
            row.land_win_point = claim->points;
            // The row is already in the list, so its size is the rank. Claims of legions that no
            // longer exist were skipped and leave no gap.
            row.rank = static_cast<uint32_t>(reply.near_list.size());
        }
        role.send(reply);
    });
    hall.on<XMO_Land_War_Get_Leaders_Win_Point, XMO_Land_War_Get_Leaders_Win_Point_Failed>(
        [this](Role& role, const auto& request) {
            const WarClaim* claim = claimOf(landOf(request.land_id), role.profile.army_id);
            // Only legions that have bid can ask; the defender gets a refusal.
            require(claim != nullptr);
            XMO_Land_War_Get_Leaders_Win_Point_Succeed reply;
            for (const Ref<WarFighter>& fighter : claim->fighters) {
                auto& row = append(reply.leaders);
                describe(row, *_hall.find(fighter->role_id));
                row.tank_model_id = fighter->tank;
                row.land_win_point = fighter->points;
            }
            role.send(reply);
        });
    hall.on<XMO_Land_War_Vs_Info_Get, XMO_Land_War_Vs_Info_Get_Failed>(
        [this](Role& role, const auto& request) {
            // The stage may have ended since the last update, so it is brought up to date before
            // it is checked.
            catchUp();
            const WarLand& land = landOf(request.land_id);
            require(stage() == FINAL, "ES_TW_TIPS_FINAL_END");
            // A final needs an owner to defend the land, so there is no ready room for a free
            // land.
            require(sideOf(land, role.profile.army_id) && _legions.find(land.owner));
            // From now on, onTeamNews() sends this player the changes of both sides, until the
            // player leaves the room or signs out.
            _inReadyRoom[role.id()] = land.land_id;
            XMO_Land_War_Vs_Info reply;
            reply.end_time = _clock.secondsUntil(FINAL_CALCULATE);
            reply.army_infos = sidesOf(land, role.profile.army_id);
            role.send(reply);
        });
    hall.on<XMO_Land_War_Vs_Info_Out>([this](Role& role, const auto&) { _inReadyRoom.erase(role.id()); });
}

// The hall creates and keeps the single LandWar object, to which the listeners added in setUp()
// hold pointers.
const Feature landWar(50, [](Hall& hall) { hall.part<LandWar>().setUp(); });

}  // namespace hall::war

namespace hall {

using war::LandWar;

void startLandWar(Hall& hall, LAND_WAR_STAGE_TYPE stage, int64_t pace) {
    hall.part<LandWar>().start(stage, pace);
}

// Counts lands of exactly this size. Unlike landPointsOf(), it has no type that stands for all
// sizes together.
uint32_t landsOwnedBy(Hall& hall, uint32_t army_id, uint32_t land_type) {
    return static_cast<uint32_t>(
        std::ranges::count_if(hall.part<LandWar>().state().lands, [&](const Ref<WarLand>& land) {
            return land->owner == army_id && war::rowOf(*land).type_id == land_type;
        }));
}

}  // namespace hall
