// The rounds of the land war: the stages, the lands' income and the legions' reports.
#include "peers/hall/LandWar.h"

namespace hall::war {

// An id without a legion gives false here, so an owner of 0 counts as no players. The veterans'
// legion passes even if all its members are bots.
bool LandWar::hasPlayers(uint32_t army_id) {
    const Legion* legion = _legions.find(army_id);
    return army_id == Legions::VeteransLegion ||
           (legion && std::ranges::any_of(_legions.rolesOf(*legion),
                                          [](Role* role) { return role->kind != Role::Bot; }));
}

// A land that the legion both owns and claims counts once. The given land counts too if the legion
// is already engaged there, so a legion at the limit gets no further land in that zone.
bool LandWar::hasRoom(const Legion& legion, const WarLand& land) {
    const auto engaged = [&](const Ref<WarLand>& other) {
        return (other->owner == legion.army_id || claimOf(*other, legion.army_id)) &&
               rowOf(*other).zone_id == rowOf(land).zone_id;
    };
    return std::ranges::count_if(state().lands, engaged) < LandsInAZone;
}

// --- Stages ---

void LandWar::seed() {
    Dice dice(29);
    for (const Row<DB_LAND_INFO>& row : table<DB_LAND_INFO>()) {
        // Ids that end in 5 stay free, and so do small lands whose last two digits exceed 10,
        // unless they end in 2. A small land 113 is free, 112 is held, and 206 is held whatever
        // its type, since 6 is not above 10.
        const bool unheld = row->id % 10 == 5 ||
                            (row->id % 100 > 10 && row->type_id == LAND_TYPE::SMALL && row->id % 10 != 2);
        const uint32_t owner = row->id == VeteransLand ? Legions::VeteransLegion
                               : unheld                ? 0
                                                       : dice.between(2, WarringLegions);
        WarLand& land = append(state().lands, row->id, owner, _hall.now() - dice.between(1, 9) * Day);
        // Counts the days before the seeding as paid. Otherwise the first payIncome() would pay
        // for up to nine days at once.
        land.days_paid = daysHeld(land, _hall.now());
        if (owner != Legions::VeteransLegion) continue;
        // The first three members become guards. start() relies on this when it skips three
        // members to find fighters for the other lands.
        for (Role* guard : _legions.rolesOf(*_legions.find(owner))) {
            if (land.garrison.size() < 3) append(land.garrison, guard->id(), tankInUse(*guard).model_id);
        }
    }
    // Files a report dated some hours back, or nothing if the land doesn't exist. The calls below
    // run from the oldest to the newest, because newReport() appends at the end and drops entries
    // from the front.
    const auto past = [&](Report type, uint32_t land_id, uint32_t hoursAgo, uint32_t rival = 0) {
        if (const WarLand* land = entryWith(state().lands, &WarLand::land_id, land_id))
            report(Legions::VeteransLegion, type, *land, rival, hoursAgo * 3600);
    };
    past(Report::AUCTION_FAILED, 110, 52);
    past(Report::AUCTION_SUCCEED, VeteransLand, 51);
    past(Report::AUCTION_SUCCEED, 206, 50);
    past(Report::KNOCK_SUCCEED, VeteransLand, 28);
    past(Report::KNOCK_FAILED_LEADER, 206, 27);
    past(Report::FINAL_FAILED_OWNER, 304, 26, 7);
    past(Report::FINAL_SUCCEED, VeteransLand, 2, 4);
    append(newReport(Legions::VeteransLegion, OtherTab, Report::MILITARY_CHANGE, 3600).log_reward_list,
           REWARD_TYPE::MILITARY_GLORY, 0, 250);
}

// Doesn't jump to the wanted stage but walks there through enterNextStage(), so that auctions,
// knockouts and finals on the way leave the same state as in a played round.
void LandWar::start(LAND_WAR_STAGE_TYPE wanted, int64_t pace) {
    _clock.set(wanted, pace);
    // Steps count stages across rounds, so this is the first step of the clock's current round.
    // The old round is then closed before the walk begins.
    state().step = static_cast<uint32_t>(_clock.round() * WarClock::Stages);
    closeRound();
    while (stage() != wanted) {
        // The veterans' bids go in just before the auction stage is left, so the next step ranks
        // them with those of the bots. If the auction itself is wanted, the loop ends first and no
        // bids are placed.
        if (stage() == AUCTION) {
            // Skips the members who guard the legion's own land.
            auto comrade = _legions.find(Legions::VeteransLegion)->members.begin() + 3;
            for (const uint32_t id : VeteransBids) {
                // Twice the price beats the bots of bidForBots(), who offer at most 140 percent of
                // it.
                WarClaim& claim =
                    append(landOf(id).claims, Legions::VeteransLegion, 2 * rowOf(landOf(id)).price);
                // Two fighters with one battle each. The claim gets the sum of their points,
                // WinPoints + 4 * KillPoints, because closeKnockout() ranks claims by their own
                // total. The iterator moves on across lands, so no member fights for two of them.
                for (const uint32_t points : {WinPoints + KillPoints, 3 * KillPoints}) {
                    Role& fighter = *_hall.find((*comrade++)->role_id);
                    append(claim.fighters, fighter.id(), tankInUse(fighter).model_id, points, 1);
                    claim.points += points;
                }
            }
            state().vacancy = VeteransBids[0];
        }
        enterNextStage();
    }
}

// If several rounds have passed while the hall was not running, plays only the last one.
void LandWar::catchUp() {
    // Plays each missed stage in turn, since each builds on the results of the one before.
    const int64_t now = _clock.step();
    for (; state().step < now; _hall.touch()) {
        // With 10 stages in a round, for example, step 9 and a clock at 34 are 25 apart. The step
        // becomes 34 / 10 * 10 - 1 = 29, and the next stage entered is step 30, the start of the
        // current round.
        if (stage() == FREEZE && now - state().step > WarClock::Stages)
            state().step = static_cast<uint32_t>(now / WarClock::Stages * WarClock::Stages - 1);
        enterNextStage();
    }
    // Finals may end between two stages, so this looks at them on each call and not just when a
    // stage begins.
    if (num(stage()) > num(FINAL)) closeFinals();
    const uint32_t minute = _hall.now() / 60;
    // Looks at the income at most once a minute. closeFinal() sets the minute to 0, so a land won
    // in the line above is looked at in this same call.
    if (std::exchange(_incomeMinute, minute) != minute) payIncome();
    sendNotices();
}

// The order matters here: the step goes up first, so every stage() below means the new stage.
void LandWar::enterNextStage() {
    ++state().step;
    _hall.part<Matching>().closeLandTeams();
    // Marks the season as due. closeFinals() pays it as soon as no land is in a final, which may
    // be later than this step.
    if (stage() == FREEZE) state().unpaid = true;
    // The round must close before the points are reset, because closing it can pay a season that
    // is still due, and the rewards depend on those points.
    if (stage() == WAIT) closeRound(), resetPoints();
    if (stage() == AUCTION) openAuction();
    // Automatic bids come before the loop over the lands, which ranks the bids and drops the
    // surplus in this same step.
    for (const Ref<Legion>& legion : _legions.all()) {
        if (stage() == AUCTION_CALCULATE && legion->auto_auction) bidAutomatically(*legion);
    }
    for (const Ref<WarLand>& land : state().lands) {
        if (stage() == AUCTION_CALCULATE) closeAuction(*land);
        if (stage() == KNOCKOUT_CALCULATE) closeKnockout(*land);
        // Only an owner with players gets an entry in the defence. closeFinal() takes an empty
        // defence to mean that the land has no owner or belongs to bots.
        if (stage() == FINAL && !land->claims.empty() && hasPlayers(land->owner))
            append(land->defence, land->owner);
        if (stage() == FINAL) land->in_final = !land->claims.empty();
    }
    if (num(stage()) > num(FINAL)) closeFinals();
}

void LandWar::openAuction() {
    Dice dice(state().step);
    std::map<uint32_t, std::vector<WarLand*>> ofPlayers;  // lands of players' legions, by the legion's id
    // Lands without an owner get no bids from bots, so they are left to the players.
    for (const Ref<WarLand>& land : state().lands) {
        if (hasPlayers(land->owner))
            ofPlayers[land->owner].push_back(land.get());
        else if (_legions.find(land->owner))
            bidForBots(*land, dice);
    }
    // Bots attack players' legions only in every second round: one land of each legion, and only while one of
    // its players is online.
    if (_clock.round() % 2 == 0 || state().step != _clock.step()) return;
    // Reached only if this step is the clock's current one. Stages that are replayed after a pause
    // bring no attacks on players' lands.
    for (const auto& [army_id, lands] : ofPlayers) {
        const Legion* legion = _legions.find(army_id);
        if (legion && std::ranges::any_of(_legions.rolesOf(*legion), &Role::online))
            bidForBots(*dice.pick(lands), dice);
    }
}

void LandWar::bidForBots(WarLand& land, Dice& dice) {
    const DB_LAND_INFO& row = rowOf(land);
    // The target includes claims that the land already has. A big land gets as many bidders as the
    // knockout admits.
    const size_t bids = row.type_id == LAND_TYPE::BIG ? KnockoutLegions : dice.between(1, 2);
    // Starts at a random legion and goes round the ids once, so no legion bids twice in this loop.
    // If too few legions qualify, the land ends up with fewer bids.
    for (uint32_t i = dice.below(WarringLegions), tries = 0;
         land.claims.size() < bids && tries < WarringLegions; ++tries) {
        const uint32_t army_id = 1 + (i + tries) % WarringLegions;
        if (army_id == land.owner || hasPlayers(army_id) || !_legions.find(army_id)) continue;
        // A price of 1,000 and a roll of 120 give a bid of 1,200. The points for the knockout are
        // set at once, so a bots' claim can win it without a battle.
        WarClaim& claim = append(land.claims, army_id, row.price * dice.between(105, 140) / 100);
        claim.points = dice.between(4, BotsPoints);
    }
}

// If the legion has not bid itself, bids the lowest price for the cheapest suitable land.
void LandWar::bidAutomatically(Legion& legion) {
    WarLand* cheapest = nullptr;
    for (const Ref<WarLand>& land : state().lands) {
        // Nothing has been spent at this point, so finding the legion's own bid anywhere in the
        // list ends the search without effect.
        if (claimOf(*land, legion.army_id)) return;
        // A land whose places are all taken is skipped, because a bid at the lowest price would
        // come last there and be dropped by closeAuction().
        if (hasPlayers(land->owner) || land->claims.size() >= KnockoutLegions || !hasRoom(legion, *land))
            continue;
        if (!cheapest || rowOf(*land).price < rowOf(*cheapest).price) cheapest = land.get();
    }
    if (!cheapest) return;
    const auto price = static_cast<uint32_t>(rowOf(*cheapest).price);
    // Ordinary glory is spent first and activity glory covers the rest. With a price of 1,000 and
    // 700 ordinary glory, plain is 700 and active is 300. If the legion has less than 300 activity
    // glory, it doesn't bid.
    const uint32_t plain = std::min(legion.military_glory, price), active = price - plain;
    if (legion.activity_military_glory < active) return;
    // The claim remembers the activity part, so that a refund can return each kind of glory to its
    // own balance.
    append(cheapest->claims, legion.army_id, price).active_part = active;
    XMO_Land_War_Auction_Notice notice;
    notice.land_id = cheapest->land_id;
    // Takes the cost from the legion and puts the new balance into the notice in one expression.
    notice.cur_army_military_glory = legion.military_glory -= plain;
    notice.cur_army_activity_military_glory = legion.activity_military_glory -= active;
    _legions.tell(legion, notice);
}

void LandWar::closeAuction(WarLand& land) {
    // The sort is stable, so of two equal bids the one placed earlier ranks higher.
    std::ranges::stable_sort(land.claims, std::greater{}, &WarClaim::price);
    for (size_t place = 0; place < land.claims.size(); ++place) {
        const WarClaim& claim = *land.claims[place];
        Legion* legion = _legions.find(claim.army_id);
        if (!legion || !hasPlayers(claim.army_id)) continue;
        report(claim.army_id, place < KnockoutLegions ? Report::AUCTION_SUCCEED : Report::AUCTION_FAILED,
               land);
        if (land.claims.size() == 1) report(claim.army_id, Report::KNOCK_ONLY_ARMY, land);
        if (place < KnockoutLegions) continue;
        XMO_Land_War_Auction_Failed_Notice refund;
        // Undoes the payment: a bid of 1,000 with an active part of 300 gives back 700 ordinary
        // and 300 activity glory. Legions that reach the knockout get nothing back here.
        refund.cur_army_military_glory = legion->military_glory += claim.price - claim.active_part;
        refund.cur_army_activity_military_glory = legion->activity_military_glory += claim.active_part;
        _legions.tell(*legion, refund);
    }
    // Must follow the loop, which still needs the surplus claims for their reports and refunds.
    if (land.claims.size() > KnockoutLegions) land.claims.resize(KnockoutLegions);
    if (!land.claims.empty() && hasPlayers(land.owner)) fillGarrison(land);
}

// Adds the players of the owner's legion to the land's garrison. If it is full, they replace bots, since bots
// can't defend the land alone.
void LandWar::fillGarrison(WarLand& land) {
    const Legion* legion = _legions.find(land.owner);
    if (!legion) return;
    // Guards who have left the legion go first, so they don't take places from members.
    std::erase_if(land.garrison,
                  [&](const auto& guard) { return !Legions::memberOf(*legion, guard->role_id); });
    for (Role* role : _legions.rolesOf(*legion)) {
        if (role->kind != Role::Bot && !entryWith(land.garrison, &WarFighter::role_id, role->id()))
            append(land.garrison, role->id(), tankInUse(*role).model_id);
    }
    // Moves players to the front and keeps the order within both groups, so the cut below removes
    // bots first. If there are more players than places, those added last drop out.
    std::ranges::stable_partition(
        land.garrison, [&](const auto& guard) { return _hall.find(guard->role_id)->kind != Role::Bot; });
    if (land.garrison.size() > Guards) land.garrison.resize(Guards);
    tellLands(land.owner);
    notify(land.owner, land, "LAND_WAR_NOTICE_ATTACKED");
}

// Does nothing for an id without a legion, so closeFinal() can pass 0 for a land that had no
// owner.
void LandWar::tellLands(uint32_t army_id) {
    XMO_Army_Land_War_Own_Land own;
    own.land_infos = landsOf(army_id);
    if (const Legion* legion = _legions.find(army_id)) _legions.tell(*legion, own);
}

// Only queues the notice. It holds text keys, and sendNotices() delivers it at the end of
// catchUp(), together with what else happened to the legion in that call.
void LandWar::notify(uint32_t army_id, const WarLand& land, const std::string& key) {
    XMO_Land_War_Notice& notice = _notices[army_id].emplace_back();
    notice.title = "LAND_NAME_" + rowOf(land).land_name;
    notice.description = key;
    notice.freeze_time = minutesText(CoolDown);
}

// Lists several lands by what has happened to them, in the player's language.
static XMO_Land_War_Notice listed(Role& role, const std::vector<XMO_Land_War_Notice>& notices) {
    // Groups the names by text key, so two lands won and one lost give two lines, the first with
    // both names separated by a comma.
    std::map<std::string, std::string> lands;  // text key -> names
    for (const XMO_Land_War_Notice& notice : notices) {
        std::string& names = lands[notice.description];
        names += (names.empty() ? "" : ", ") + role.text(notice.title);
    }
    XMO_Land_War_Notice all;
    all.title = "EW290_MODENAME";
    for (const auto& [key, names] : lands)
        all.description += (all.description.empty() ? "" : "\n") + role.text(key + "_LIST") + names;
    return all;
}

// Sends only one notice to each player, since clients show one at each visit to the map.
void LandWar::sendNotices() {
    // Empties the queue as it reads it. Players who are offline now don't get these notices later.
    for (const auto& [army_id, notices] : std::exchange(_notices, {})) {
        const Legion* legion = _legions.find(army_id);
        if (!legion) continue;
        for (Role* role : _legions.rolesOf(*legion)) {
            // A single notice goes out with its keys as they are. Several are merged for each
            // player separately, since the merged text is already translated.
            if (role->online()) role->send(notices.size() == 1 ? notices[0] : listed(*role, notices));
        }
    }
}

void LandWar::closeKnockout(WarLand& land) {
    // Claims with equal points keep their order from closeAuction(), so the higher bid wins a tie.
    std::ranges::stable_sort(land.claims, std::greater{}, &WarClaim::points);
    // Even a legion without rivals must have fought once to win.
    const bool anyWinner =
        !land.claims.empty() &&
        (land.claims[0]->points || std::ranges::any_of(land.claims[0]->fighters, &WarFighter::battles));
    for (const Ref<WarClaim>& claim : land.claims) {
        const bool won = anyWinner && claim == land.claims[0];
        report(claim->army_id, won ? Report::KNOCK_SUCCEED : Report::KNOCK_FAILED_LEADER, land);
        if (won && land.owner == 0) report(claim->army_id, Report::FINAL_ONLY_ARMY, land);
        // Losers are released while their claims still exist, before the list is cut below.
        if (!won) release(land, *claim);
    }
    // Keeps one claim or none. Without a winner the list is empty, and the land then has no final.
    land.claims.resize(anyWinner);
}

// Returns whether the challenger takes the land. Bots always come to the final, so defenders who stay away
// lose.
bool LandWar::closeDefence(WarLand& land, const WarClaim& challenger) {
    const WarClaim& guard = *land.defence[0];
    // An owner who fought no final loses if the challenger fought one or is a bots' legion. If two
    // players' legions both stay away, the owner keeps the land.
    const bool absent = !guard.finals && (challenger.finals || !hasPlayers(challenger.army_id));
    report(guard.army_id,
           challenger.won ? Report::FINAL_FAILED_OWNER
           : absent       ? Report::FINAL_FAILED_OWNER_NOT_START
                          : Report::FINAL_SUCCEED,
           land, challenger.army_id);
    release(land, guard);
    notify(guard.army_id, land, challenger.won || absent ? "LAND_WAR_NOTICE_LOST" : "LAND_WAR_NOTICE_HELD");
    return challenger.won || absent;
}

// Closes the finals that nobody is fighting any more. A final that lasts longer than its stage still counts.
void LandWar::closeFinals() {
    for (const Ref<WarLand>& land : state().lands) {
        const auto isForIt = [&](const auto& fight) {
            return fight.second.isFinal && fight.second.land_id == land->land_id;
        };
        // Leaves a final open while a battle for this land is still running. A later call closes
        // it.
        if (!land->in_final || std::ranges::any_of(_fighting, isForIt)) continue;
        land->in_final = false;
        closeFinal(*land);
    }
    // The rewards wait for the last final, since its result can still change the standings. The
    // flag is cleared first, so a season is paid once.
    if (state().unpaid && std::ranges::none_of(state().lands, &WarLand::in_final)) {
        state().unpaid = false;
        payLandWarSeason(_hall);
    }
}

// Needs a claim in the list. The in_final flag guarantees it, as enterNextStage() sets it only for
// lands with claims.
void LandWar::closeFinal(WarLand& land) {
    const WarClaim& claim = *land.claims[0];
    const uint32_t owner = _legions.find(land.owner) ? land.owner : 0;
    const bool ofPlayers = hasPlayers(claim.army_id);
    // Against an owner with players, closeDefence() decides. Otherwise a free land goes to the
    // challenger without a win. For a land held by bots, a players' legion must win its final,
    // while a bots' legion has a 25 percent chance.
    const bool takes = !land.defence.empty() ? closeDefence(land, claim)
                       : ofPlayers           ? claim.won || owner == 0
                                             : owner == 0 || Dice(state().step + land.land_id).chance(25);
    report(claim.army_id,
           owner == 0     ? Report::FINAL_SUCCEED_ONLY_ARMY
           : takes        ? Report::FINAL_SUCCEED
           : claim.finals ? Report::FINAL_FAILED_NOT_OWNER
                          : Report::FINAL_FAILED_NOT_OWNER_NOT_START,
           land, owner);
    release(land, claim);
    Legion* legion = _legions.find(claim.army_id);
    // If the challenger's legion no longer exists, the land stays with its owner.
    if (!takes || !legion) return;
    land.owner = claim.army_id;
    land.since = _hall.now();
    // The new owner's days count from zero, and clearing the minute lets payIncome() run without
    // waiting for the next one.
    land.days_paid = _incomeMinute = 0;
    land.garrison = claim.fighters;
    if (land.garrison.size() > Guards) land.garrison.resize(Guards);
    for (const uint32_t army_id : {owner, claim.army_id}) tellLands(army_id);
    if (!ofPlayers) return;
    const auto type = table<DB_LAND_TYPE>().find(&DB_LAND_TYPE::id, rowOf(land).type_id);
    addMedalPoints(*legion, LEGION_MEDAL_TYPE::TERRITORY, type->medal_score);
    notify(claim.army_id, land, "LAND_WAR_NOTICE_WON");
    // The winners of a big land hold the war's cup for one round.
    for (const Ref<WarFighter>& fighter : claim.fighters) {
        // Goes through all fighters of the claim, including those who found no place in the
        // garrison above.
        Role& role = *_hall.find(fighter->role_id);
        if (rowOf(land).type_id != LAND_TYPE::BIG || role.kind == Role::Bot) continue;
        role.push({role.change(REWARD_TYPE::LAND_WAR_CUP, 0, 1)});
    }
}

void LandWar::closeRound() {
    _defendedBy.clear();
    _fighting.clear();  // all battles have ended (see limitFinal()), so only players who never came are left
    // With no battles left in the list, this closes every open final. It must come before the
    // claims are emptied, because closeFinal() reads the first one.
    closeFinals();
    for (const Ref<WarLand>& land : state().lands) {
        // Whatever the round left over is released here, such as bids from an auction that was
        // never closed.
        for (const Ref<WarClaim>& claim : std::exchange(land->claims, {})) release(*land, *claim);
        for (const Ref<WarClaim>& guard : std::exchange(land->defence, {})) release(*land, *guard);
    }
    for (Role* role : _hall.roles()) {
        if (role->kind != Role::Bot) role->savedNumber(FinalsFought) = 0;
    }
    state().vacancy = 0;
}

// Players start a season with 0 points. Bots get theirs at once, so that the rankings are never empty.
void LandWar::resetPoints() {
    Dice dice(state().step);
    for (const Ref<Legion>& legion : _legions.all()) {
        // Saves the medals as they stand when the new season begins.
        legion->legion_medals_last_season = copyOf(*legion).legion_medals;
        for (const Ref<Member>& member : legion->members) {
            const bool bot = _hall.find(member->role_id)->kind == Role::Bot;
            // The range shrinks from 160 to 80 towards the high lands, so bots tend to have fewer
            // points there.
            member->primary_land_win_point = bot ? static_cast<int32_t>(dice.below(160)) : 0;
            member->middle_land_win_point = bot ? static_cast<int32_t>(dice.below(120)) : 0;
            member->high_land_win_point = bot ? static_cast<int32_t>(dice.below(80)) : 0;
        }
    }
}

// At the start of each day of ownership, a land pays each player of its legion: points at once, the rest by
// mail.
void LandWar::payIncome() {
    // Collects the income of all lands first, so a player whose legion holds several gets one
    // mail.
    std::map<uint32_t, Letter> letters;  // by role
    for (const Ref<WarLand>& land : state().lands) {
        const uint32_t held = daysHeld(*land, _hall.now());
        if (held <= land->days_paid) continue;
        // If the land has been held for 5 days and 3 are paid, this gives 2 and records 5. Days
        // missed while the hall was not running are thus paid together. The days of a land without
        // a legion are recorded too, but nobody gets them.
        const uint32_t days = held - std::exchange(land->days_paid, held);
        _hall.touch();
        const Legion* legion = _legions.find(land->owner);
        if (!legion) continue;
        for (const Ref<Member>& member : legion->members) {
            if (_hall.find(member->role_id)->kind == Role::Bot) continue;
            for (const auto& income : incomeOf(*land)) {
                uint32_t amount = days * income->reward_num;
                // Only funds get the legion's territory bonus. Two days at 100 with a bonus of 10
                // percent give 200 + 20 = 220, and fractions are dropped.
                if (income->reward_type == REWARD_TYPE::FUND)
                    amount += amount * Legions::territoryBonus(*legion) / 100;
                if (income->reward_type == REWARD_TYPE::LAND_WAR_POINT)
                    pointsOn(*member, *land) += static_cast<int32_t>(amount);
                else
                    letters[member->role_id].attach(income->reward_type, income->reward_model, amount);
            }
        }
    }
    for (auto& [role_id, letter] : letters) {
        letter.title = "LAND_WAR_MAIL_INCOME_TITLE";
        letter.text = "LAND_WAR_MAIL_INCOME_TEXT";
        sendMail(*_hall.find(role_id), letter);
    }
}

void LandWar::addMedalPoints(Legion& legion, LEGION_MEDAL_TYPE type, uint32_t points) {
    // Adding 0 points reads the current level, so the report below is written only if the new
    // points change it.
    const uint32_t before = _legions.addMedalPoints(legion, type, 0);
    const uint32_t level = _legions.addMedalPoints(legion, type, points);
    if (level == before) return;
    const Report kind = type == LEGION_MEDAL_TYPE::VICTORY ? Report::MEDAL_WIN_POINT : Report::MEDAL_LAND;
    append(newReport(legion.army_id, OtherTab, kind).log_reward_list, REWARD_TYPE::MEDAL, 0, level);
}

XMO_Land_War_Army_Log_logs_log_info& LandWar::newReport(uint32_t army_id, uint32_t tab, Report type,
                                                        uint32_t secondsAgo) {
    auto& diaries = state().diaries;
    // Each legion has a separate diary for each tab, created with its first report.
    const auto kept = std::ranges::find_if(
        diaries, [&](const auto& one) { return one->army_id == army_id && one->tab == tab; });
    auto& logs = (kept == diaries.end() ? append(diaries, army_id, tab) : **kept).logs;
    // Drops the oldest report to make room. As reports come one at a time, the list can't grow
    // past ReportsKept.
    if (logs.size() == ReportsKept) logs.erase(logs.begin());
    return append(logs, ++state().logs, _hall.now() - secondsAgo, type);
}

void LandWar::report(uint32_t army_id, Report type, const WarLand& land, uint32_t rival,
                     uint32_t secondsAgo) {
    // Bots' legions keep no diary, so callers can report for any legion without checking.
    if (!hasPlayers(army_id)) return;
    auto& log = newReport(army_id, rowOf(land).zone_id, type, secondsAgo);
    append(log.log_lands, land.land_id);
    // A rival of 0 finds no legion, and the report then names no opponent.
    if (const Legion* legion = _legions.find(rival))
        append(log.log_armys, rival).army_name = legion->army_name;
    const bool gained = type == Report::FINAL_SUCCEED || type == Report::FINAL_SUCCEED_ONLY_ARMY;
    if (!gained && type != Report::FINAL_FAILED_OWNER && type != Report::FINAL_FAILED_OWNER_NOT_START) return;
    // Lists one day's income of the land, as gained by the new or successful owner or as lost by
    // the former one. Other kinds of report have returned above without it.
    for (const auto& income : incomeOf(land))
        append(gained ? log.log_reward_list : log.log_lost_list, income->reward_type, income->reward_model,
               income->reward_num);
}

}  // namespace hall::war
