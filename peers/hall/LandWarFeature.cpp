// The land war. Legions bid for a land, the three highest fight a knockout for it, and the winner meets its
// owner in a final. Bots leave free lands alone, and attack a players' legion only in every second round. All
// three zones are in the same stage.
#include "peers/hall/LandWarFeature.h"

#include "data/rows/LegionRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Standings.h"
#include "peers/hall/WarClock.h"
#include "runtime/base/Strings.h"
// clang-format off
#include "shell/DescribeRecords.h"

RECORD(WarFighter, (u32, role_id), (u32, tank), (u32, points), (u32, battles));
// A legion's bid for a land and what has come of it, or the defence of the land by a players' legion.
RECORD(WarClaim, (u32, army_id), (u32, price), (u32, points), (u32, finals), (u32, won), (list<WarFighter>, fighters));
RECORD(WarLand, (u32, land_id), (u32, owner), (u32, since), (list<WarFighter>, garrison), (list<WarClaim>, claims), (u32, days_paid), (list<WarClaim>, defence));
RECORD(WarDiary, (u32, army_id), (u32, tab), (list<XMO_Land_War_Army_Log_logs_log_info>, logs));
RECORD(WarState, (u32, step), (u32, logs), (u32, vacancy), (list<WarLand>, lands), (list<WarDiary>, diaries));
// clang-format on

namespace hall {

namespace {

using enum LAND_WAR_STAGE_TYPE;
using Report = LAND_WAR_LOG_MESSAGE_TYPE;

constexpr uint32_t KnockoutLegions = 3, KnockoutTickets = 5, FinalTickets = 3, LandsInAZone = 4, Leaders = 10;
constexpr uint32_t WinPoints = 20, KillPoints = 2, BotsPoints = 15, WarringLegions = 20;
constexpr uint32_t Guards = 4, CoolDown = 60, Day = 86'400, ReportsKept = 40;
constexpr uint32_t VeteransLand = 102, VeteransBids[] = {203, 301};
constexpr uint32_t OtherTab = num(LAND_WAR_LOG_TYPE::OTHER);
const std::string FinalsFought = "finals fought", CupUntil = "land cup until";

template <class Entry, class Key>
Entry* entryWith(const std::vector<Ref<Entry>>& list, Key Entry::*field, uint32_t value) {
    const auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : found->get();
}

const DB_LAND_INFO& rowOf(const WarLand& land) {
    return *table<DB_LAND_INFO>("land_info").find(&DB_LAND_INFO::id, land.land_id);
}
WarClaim* claimOf(const WarLand& land, uint32_t army_id) {
    return entryWith(land.claims, &WarClaim::army_id, army_id);
}

// What that legion fights with on the land: its claim or its defence.
WarClaim* sideOf(const WarLand& land, uint32_t army_id) {
    WarClaim* claim = claimOf(land, army_id);
    return claim ? claim : entryWith(land.defence, &WarClaim::army_id, army_id);
}
bool isDecided(const WarLand& land) {
    return std::ranges::any_of(land.claims, &WarClaim::won) ||
           std::ranges::any_of(land.defence, &WarClaim::won);
}

uint32_t daysHeld(const WarLand& land, uint32_t now) { return (now - land.since) / Day + 1; }

std::vector<Row<DB_LAND_REWARD_CONTENT>> incomeOf(const WarLand& land) {
    return table<DB_LAND_REWARD_CONTENT>("land_reward_content")
        .where(&DB_LAND_REWARD_CONTENT::reward_id, land.land_id);
}

int32_t& pointsOn(Member& member, const WarLand& land) {
    const uint32_t size = rowOf(land).type_id;
    return size == LAND_TYPE::SMALL    ? member.primary_land_win_point
           : size == LAND_TYPE::MIDDLE ? member.middle_land_win_point
                                       : member.high_land_win_point;
}

std::string minutesText(uint32_t seconds) { return std::to_string((seconds + 59) / 60) + " min"; }

class LandWar {
public:
    explicit LandWar(Hall& hall)
        : _hall(hall), _clock(hall.part<WarClock>()), _legions(hall.part<Legions>()) {}

    void setUp();
    void start(LAND_WAR_STAGE_TYPE stage, int64_t pace);
    WarState& state() { return _hall.kept<WarState>(); }

private:
    LAND_WAR_STAGE_TYPE stage() { return LAND_WAR_STAGE_TYPE(state().step % WarClock::Stages); }
    WarLand& landOf(uint32_t land_id) {
        WarLand* land = entryWith(state().lands, &WarLand::land_id, land_id);
        require(land != nullptr);
        return *land;
    }
    bool hasPlayers(uint32_t army_id);
    bool hasRoom(const Legion& legion, const WarLand& land);  // for one more in that land's zone

    void seed();
    void catchUp();
    void enterNextStage();
    void openAuction();
    void bidForBots(WarLand& land, Dice& dice);
    void bidAutomatically(Legion& legion);
    void callTheGuard(WarLand& land);
    void closeAuction(WarLand& land);
    void closeKnockout(WarLand& land);
    void closeFinal(WarLand& land);
    bool closeDefence(WarLand& land, const WarClaim& challenger);
    void tellLands(uint32_t army_id);
    void notify(const Legion& legion, const std::string& key);
    void closeRound();
    void resetPoints();
    void payIncome();
    void addMedalPoints(Legion& legion, LEGION_MEDAL_TYPE type, uint32_t points);
    void report(uint32_t army_id, Report type, const WarLand& land, uint32_t rival = 0,
                uint32_t secondsAgo = 0);
    XMO_Land_War_Army_Log_logs_log_info& newReport(uint32_t army_id, uint32_t tab, Report type,
                                                   uint32_t secondsAgo = 0);

    void bid(Role& role, const XMO_Land_War_Auction& request);
    void checkEntry(Role& role, BATTLE_TYPE type, uint32_t land_id);
    void enlist(Role& role, WarLand& land, WarClaim& claim);
    void release(const WarLand& land, const WarClaim& claim);
    void onTeamNews(Role& sender, const XMO_LegionTeamMsg& item);
    void admit(const Team& team, Entry& entry);
    void countBattle(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result);

    void sendStages(Role& role);
    void sendLands(Role& role);
    std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>> leadersOf(
        const std::vector<Ref<WarFighter>>& fighters);
    Ref<XMO_Army_Land_War_Battle_Info> battleOf(const WarLand& land, const WarClaim& claim);
    std::vector<Ref<XMO_Army_Land_Info>> landsOf(uint32_t army_id);
    XMO_Land_War_Register_Tank locksOf(Role& role);
    std::vector<Ref<XMO_Land_War_Vs_Army_Info>> sidesOf(const WarLand& land, uint32_t army_id);

    Hall& _hall;
    WarClock& _clock;
    Legions& _legions;
    std::map<uint32_t, uint32_t> _fighting, _inReadyRoom;  // a land by role
    uint32_t _incomeMinute = 0;                            // when the lands' income was looked at last
};

bool LandWar::hasPlayers(uint32_t army_id) {
    const Legion* legion = _legions.find(army_id);
    return army_id == Legions::VeteransLegion ||
           (legion && std::ranges::any_of(_legions.rolesOf(*legion),
                                          [](Role* role) { return role->kind != Role::Bot; }));
}

bool LandWar::hasRoom(const Legion& legion, const WarLand& land) {
    const auto engaged = [&](const Ref<WarLand>& other) {
        return (other->owner == legion.army_id || claimOf(*other, legion.army_id)) &&
               rowOf(*other).zone_id == rowOf(land).zone_id;
    };
    return std::ranges::count_if(state().lands, engaged) < LandsInAZone;
}

// ---- The stages

void LandWar::seed() {
    Dice dice(29);
    for (const Row<DB_LAND_INFO>& row : table<DB_LAND_INFO>("land_info")) {
        const bool unheld = row->id % 10 == 5 ||
                            (row->id % 100 > 10 && row->type_id == LAND_TYPE::SMALL && row->id % 10 != 2);
        const uint32_t owner = row->id == VeteransLand ? Legions::VeteransLegion
                               : unheld                ? 0
                                                       : dice.between(2, WarringLegions);
        WarLand& land = append(state().lands, row->id, owner, _hall.now() - dice.between(1, 9) * Day);
        land.days_paid = daysHeld(land, _hall.now());
        if (owner != Legions::VeteransLegion) continue;
        for (Role* guard : _legions.rolesOf(*_legions.find(owner))) {
            if (land.garrison.size() < 3) append(land.garrison, guard->id(), tankInUse(*guard).model_id);
        }
    }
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

void LandWar::start(LAND_WAR_STAGE_TYPE wanted, int64_t pace) {
    _clock.set(wanted, pace);
    state().step = static_cast<uint32_t>(_clock.round() * WarClock::Stages);
    closeRound();
    while (stage() != wanted) {
        if (stage() == AUCTION) {
            auto comrade = _legions.find(Legions::VeteransLegion)->members.begin() + 3;  // not the garrison
            for (const uint32_t id : VeteransBids) {
                WarClaim& claim =
                    append(landOf(id).claims, Legions::VeteransLegion, 2 * rowOf(landOf(id)).price);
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

// Of rounds that have passed while the hall was off, only the last is played.
void LandWar::catchUp() {
    const int64_t now = _clock.step();
    for (; state().step < now; _hall.touch()) {
        if (stage() == FREEZE && now - state().step > WarClock::Stages)
            state().step = static_cast<uint32_t>(now / WarClock::Stages * WarClock::Stages - 1);
        enterNextStage();
    }
    const uint32_t minute = _hall.now() / 60;
    if (std::exchange(_incomeMinute, minute) != minute) payIncome();
}

void LandWar::enterNextStage() {
    ++state().step;
    _hall.part<Matching>().closeLandTeams();
    if (stage() == FREEZE) payLandWarSeason(_hall);
    if (stage() == WAIT) closeRound(), resetPoints();
    if (stage() == AUCTION) openAuction();
    for (const Ref<Legion>& legion : _legions.all()) {
        if (stage() == AUCTION_CALCULATE && legion->auto_auction) bidAutomatically(*legion);
    }
    for (const Ref<WarLand>& land : state().lands) {
        if (stage() == AUCTION_CALCULATE) closeAuction(*land);
        if (stage() == KNOCKOUT_CALCULATE) closeKnockout(*land);
        if (stage() == FINAL && !land->claims.empty() && hasPlayers(land->owner))
            append(land->defence, land->owner);
        if (stage() == FINAL_CALCULATE) closeFinal(*land);
    }
}

void LandWar::openAuction() {
    Dice dice(state().step);
    std::map<uint32_t, std::vector<WarLand*>> ofPlayers;  // by legion
    for (const Ref<WarLand>& land : state().lands) {
        if (hasPlayers(land->owner))
            ofPlayers[land->owner].push_back(land.get());
        else if (_legions.find(land->owner))
            bidForBots(*land, dice);
    }
    // One land of a legion at most, and only while one of its players is there to hear of it.
    if (_clock.round() % 2 == 0 || state().step != _clock.step()) return;
    for (const auto& [army_id, lands] : ofPlayers) {
        const Legion* legion = _legions.find(army_id);
        if (legion && std::ranges::any_of(_legions.rolesOf(*legion), &Role::online))
            bidForBots(*dice.pick(lands), dice);
    }
}

void LandWar::bidForBots(WarLand& land, Dice& dice) {
    const DB_LAND_INFO& row = rowOf(land);
    const size_t bids = row.type_id == LAND_TYPE::BIG ? KnockoutLegions : dice.between(1, 2);
    for (uint32_t i = dice.below(WarringLegions), tries = 0;
         land.claims.size() < bids && tries < WarringLegions; ++tries) {
        const uint32_t army_id = 1 + (i + tries) % WarringLegions;
        if (army_id == land.owner || hasPlayers(army_id) || !_legions.find(army_id)) continue;
        WarClaim& claim = append(land.claims, army_id, row.price * dice.between(105, 140) / 100);
        claim.points = dice.between(4, BotsPoints);
    }
}

// For a legion that has let the auction pass: the lowest price of the cheapest land with a free place.
void LandWar::bidAutomatically(Legion& legion) {
    WarLand* cheapest = nullptr;
    for (const Ref<WarLand>& land : state().lands) {
        if (claimOf(*land, legion.army_id)) return;
        if (hasPlayers(land->owner) || land->claims.size() >= KnockoutLegions || !hasRoom(legion, *land))
            continue;
        if (!cheapest || rowOf(*land).price < rowOf(*cheapest).price) cheapest = land.get();
    }
    if (!cheapest || int64_t{legion.military_glory} < rowOf(*cheapest).price) return;
    XMO_Land_War_Auction_Notice notice;
    notice.land_id = cheapest->land_id;
    notice.cur_army_military_glory = legion.military_glory -=
        append(cheapest->claims, legion.army_id, rowOf(*cheapest).price).price;
    notice.cur_army_activity_military_glory = legion.activity_military_glory;
    _legions.tell(legion, notice);
}

void LandWar::closeAuction(WarLand& land) {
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
        refund.cur_army_military_glory = legion->military_glory += claim.price;
        refund.cur_army_activity_military_glory = legion->activity_military_glory;
        _legions.tell(*legion, refund);
    }
    if (land.claims.size() > KnockoutLegions) land.claims.resize(KnockoutLegions);
    if (!land.claims.empty() && hasPlayers(land.owner)) callTheGuard(land);
}

// Bots cannot hold a land by themselves, so players take the guard's free places, and then those of bots.
void LandWar::callTheGuard(WarLand& land) {
    const Legion* legion = _legions.find(land.owner);
    if (!legion) return;
    std::erase_if(land.garrison,
                  [&](const auto& guard) { return !Legions::memberOf(*legion, guard->role_id); });
    for (Role* role : _legions.rolesOf(*legion)) {
        if (role->kind != Role::Bot && !entryWith(land.garrison, &WarFighter::role_id, role->id()))
            append(land.garrison, role->id(), tankInUse(*role).model_id);
    }
    std::ranges::stable_partition(
        land.garrison, [&](const auto& guard) { return _hall.find(guard->role_id)->kind != Role::Bot; });
    if (land.garrison.size() > Guards) land.garrison.resize(Guards);
    tellLands(land.owner);
    notify(*legion, "LAND_WAR_NOTICE_ATTACKED");
}

void LandWar::tellLands(uint32_t army_id) {
    XMO_Army_Land_War_Own_Land own;
    own.land_infos = landsOf(army_id);
    if (const Legion* legion = _legions.find(army_id)) _legions.tell(*legion, own);
}

void LandWar::notify(const Legion& legion, const std::string& key) {
    XMO_Land_War_Notice notice;
    notice.title = key + "_TITLE";
    notice.description = key;
    notice.freeze_time = minutesText(CoolDown);
    _legions.tell(legion, notice);
}

void LandWar::closeKnockout(WarLand& land) {
    std::ranges::stable_sort(land.claims, std::greater{}, &WarClaim::points);
    // Even a legion without a rival must have fought once.
    const bool anyWinner =
        !land.claims.empty() &&
        (land.claims[0]->points || std::ranges::any_of(land.claims[0]->fighters, &WarFighter::battles));
    for (const Ref<WarClaim>& claim : land.claims) {
        const bool won = anyWinner && claim == land.claims[0];
        report(claim->army_id, won ? Report::KNOCK_SUCCEED : Report::KNOCK_FAILED_LEADER, land);
        if (won && land.owner == 0) report(claim->army_id, Report::FINAL_ONLY_ARMY, land);
        if (!won) release(land, *claim);
    }
    land.claims.resize(anyWinner);
}

// Whether the challenger takes the land. Bots always come to the final, so a guard that stays away loses.
bool LandWar::closeDefence(WarLand& land, const WarClaim& challenger) {
    const WarClaim& guard = *land.defence[0];
    const bool absent = !guard.finals && (challenger.finals || !hasPlayers(challenger.army_id));
    report(guard.army_id,
           challenger.won ? Report::FINAL_FAILED_OWNER
           : absent       ? Report::FINAL_FAILED_OWNER_NOT_START
                          : Report::FINAL_SUCCEED,
           land, challenger.army_id);
    release(land, guard);
    if (const Legion* legion = _legions.find(guard.army_id))
        notify(*legion, challenger.won || absent ? "LAND_WAR_NOTICE_LOST" : "LAND_WAR_NOTICE_HELD");
    return challenger.won || absent;
}

void LandWar::closeFinal(WarLand& land) {
    if (land.claims.empty()) return;
    const WarClaim& claim = *land.claims[0];
    const uint32_t owner = _legions.find(land.owner) ? land.owner : 0;
    const bool ofPlayers = hasPlayers(claim.army_id);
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
    if (!takes || !legion) return;
    land.owner = claim.army_id;
    land.since = _hall.now();
    land.days_paid = _incomeMinute = 0;
    land.garrison = claim.fighters;
    if (land.garrison.size() > Guards) land.garrison.resize(Guards);
    for (const uint32_t army_id : {owner, claim.army_id}) tellLands(army_id);
    if (!ofPlayers) return;
    const auto type = table<DB_LAND_TYPE>("land_type").find(&DB_LAND_TYPE::id, rowOf(land).type_id);
    addMedalPoints(*legion, LEGION_MEDAL_TYPE::TERRITORY, type->medal_score);
    notify(*legion, "LAND_WAR_NOTICE_WON");
    // Who has won a great land holds the war's cup for one round.
    for (const Ref<WarFighter>& fighter : claim.fighters) {
        Role& role = *_hall.find(fighter->role_id);
        if (rowOf(land).type_id != LAND_TYPE::BIG || role.kind == Role::Bot) continue;
        role.push({role.change(REWARD_TYPE::LAND_WAR_CUP, 0, 1)});
    }
}

void LandWar::closeRound() {
    for (const Ref<WarLand>& land : state().lands) {
        for (const Ref<WarClaim>& claim : std::exchange(land->claims, {})) release(*land, *claim);
        for (const Ref<WarClaim>& guard : std::exchange(land->defence, {})) release(*land, *guard);
    }
    for (Role* role : _hall.roles()) {
        if (role->kind != Role::Bot) role->count(FinalsFought) = 0;
    }
    state().vacancy = 0;
}

// Players begin a season with nothing. Bots get their points at once, so that the rankings are never empty.
void LandWar::resetPoints() {
    Dice dice(state().step);
    for (const Ref<Legion>& legion : _legions.all()) {
        for (const Ref<Member>& member : legion->members) {
            const bool bot = _hall.find(member->role_id)->kind == Role::Bot;
            member->primary_land_win_point = bot ? static_cast<int32_t>(dice.below(160)) : 0;
            member->middle_land_win_point = bot ? static_cast<int32_t>(dice.below(120)) : 0;
            member->high_land_win_point = bot ? static_cast<int32_t>(dice.below(80)) : 0;
        }
    }
}

// A land pays each player of its legion as every day of holding it begins: points at once, the rest by mail.
void LandWar::payIncome() {
    std::map<uint32_t, Letter> letters;  // by role
    for (const Ref<WarLand>& land : state().lands) {
        const uint32_t held = daysHeld(*land, _hall.now());
        if (held <= land->days_paid) continue;
        const uint32_t days = held - std::exchange(land->days_paid, held);
        _hall.touch();
        const Legion* legion = _legions.find(land->owner);
        if (!legion) continue;
        for (const Ref<Member>& member : legion->members) {
            if (_hall.find(member->role_id)->kind == Role::Bot) continue;
            for (const auto& income : incomeOf(*land)) {
                uint32_t amount = days * income->reward_num;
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
    const uint32_t before = _legions.addMedalPoints(legion, type, 0);
    const uint32_t level = _legions.addMedalPoints(legion, type, points);
    if (level == before) return;
    const Report kind = type == LEGION_MEDAL_TYPE::VICTORY ? Report::MEDAL_WIN_POINT : Report::MEDAL_LAND;
    append(newReport(legion.army_id, OtherTab, kind).log_reward_list, REWARD_TYPE::MEDAL, 0, level);
}

XMO_Land_War_Army_Log_logs_log_info& LandWar::newReport(uint32_t army_id, uint32_t tab, Report type,
                                                        uint32_t secondsAgo) {
    auto& diaries = state().diaries;
    const auto kept = std::ranges::find_if(
        diaries, [&](const auto& one) { return one->army_id == army_id && one->tab == tab; });
    auto& logs = (kept == diaries.end() ? append(diaries, army_id, tab) : **kept).logs;
    if (logs.size() == ReportsKept) logs.erase(logs.begin());
    return append(logs, ++state().logs, _hall.now() - secondsAgo, type);
}

void LandWar::report(uint32_t army_id, Report type, const WarLand& land, uint32_t rival,
                     uint32_t secondsAgo) {
    if (!hasPlayers(army_id)) return;
    auto& log = newReport(army_id, rowOf(land).zone_id, type, secondsAgo);
    append(log.log_lands, land.land_id);
    if (const Legion* legion = _legions.find(rival))
        append(log.log_armys, rival).army_name = legion->army_name;
    const bool gained = type == Report::FINAL_SUCCEED || type == Report::FINAL_SUCCEED_ONLY_ARMY;
    if (!gained && type != Report::FINAL_FAILED_OWNER && type != Report::FINAL_FAILED_OWNER_NOT_START) return;
    for (const auto& income : incomeOf(land))
        append(gained ? log.log_reward_list : log.log_lost_list, income->reward_type, income->reward_model,
               income->reward_num);
}

// ---- What players do

void LandWar::bid(Role& role, const XMO_Land_War_Auction& request) {
    Legion& legion = _legions.own(role, ARMY_ACCESS::AUCTIONEER);
    WarLand& land = landOf(request.land_id);
    require(stage() == AUCTION, "SERVER_ERROR_LAND_WAR_STAGE");
    require(land.owner != legion.army_id && !claimOf(land, legion.army_id));
    require(int64_t{request.price} >= rowOf(land).price &&
            request.use_activity_military_glory <= request.price);
    require(hasRoom(legion, land));
    const uint32_t active = request.use_activity_military_glory, plain = request.price - active;
    require(legion.military_glory >= plain && legion.activity_military_glory >= active,
            "SERVER_ERROR_NOT_ENOUGH");
    append(land.claims, legion.army_id, request.price);

    // The notice comes first: only it marks the land on the map.
    XMO_Land_War_Auction_Notice notice;
    XMO_Land_War_Auction_Succeed reply;
    notice.land_id = land.land_id;
    reply.cur_army_military_glory = notice.cur_army_military_glory = legion.military_glory -= plain;
    reply.cur_army_activity_military_glory = notice.cur_army_activity_military_glory =
        legion.activity_military_glory -= active;
    _legions.tell(legion, notice);
    role.send(reply);
}

// A player needs a ticket, and the tank that is locked to the land or else a free one of a tier that it
// admits.
void LandWar::checkEntry(Role& role, BATTLE_TYPE type, uint32_t land_id) {
    const bool knockout = type == BATTLE_TYPE::LAND_WAR_3V3V3;
    const WarLand& land = landOf(land_id);
    const WarClaim* claim = sideOf(land, role.profile.army_id);
    require(claim && stage() == (knockout ? KNOCKOUT : FINAL), "SERVER_ERROR_LAND_WAR_STAGE");
    require(!isDecided(land), "SERVER_ERROR_LAND_WAR_DECIDED");
    const WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id());
    require(
        knockout ? !fighter || fighter->battles < KnockoutTickets : role.count(FinalsFought) < FinalTickets,
        "SERVER_ERROR_LAND_WAR_NO_TICKET");
    const uint32_t model = tankInUse(role).model_id;
    if (fighter) return require(fighter->tank == model, "SERVER_ERROR_LAND_WAR_OTHER_TANK");
    require(claim->fighters.size() < Leaders, "SERVER_ERROR_LAND_WAR_FULL");
    require(!entryWith(locksOf(role).tanks, &XMO_Land_War_Tank::model_id, model),
            "SERVER_ERROR_LAND_WAR_TANK_LOCKED");
    const auto tiers = table<DB_LAND_TYPE>("land_type").find(&DB_LAND_TYPE::id, rowOf(land).type_id);
    const auto tank = table<DB_TANK_MODEL>("tank_model").find(&DB_TANK_MODEL::model_id, model);
    require(std::ranges::count(split(tiers->tank_group_limit, ','), std::to_string(tank->group_id)),
            "SERVER_ERROR_LAND_WAR_TIER");
}

// Locks his tank in use to the land. In kept locks `end_time` is a moment, and 0 while a land holds the tank.
void LandWar::enlist(Role& role, WarLand& land, WarClaim& claim) {
    if (entryWith(claim.fighters, &WarFighter::role_id, role.id())) return;
    if (role.kind == Role::Bot && claim.fighters.size() + 1 >= Leaders)
        return;  // the last place is a player's
    const uint32_t model = tankInUse(role).model_id;
    append(claim.fighters, role.id(), model);
    if (const Legion* legion = _legions.find(claim.army_id)) _legions.tell(*legion, *battleOf(land, claim));
    auto& locks = role.kept<XMO_Land_War_Register_Tank>().tanks;
    if (role.kind == Role::Bot || entryWith(locks, &XMO_Land_War_Tank::model_id, model)) return;
    XMO_Land_War_Tank& lock = *locks.emplace_back(make<XMO_Land_War_Tank>());
    lock.model_id = model;
    lock.land_id = land.land_id;
    role.send(lock);
}

void LandWar::release(const WarLand& land, const WarClaim& claim) {
    for (const Ref<WarFighter>& fighter : claim.fighters) {
        for (const auto& lock : _hall.find(fighter->role_id)->kept<XMO_Land_War_Register_Tank>().tanks) {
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
    if (is3TeamBattleType(item.battle_type) && stage() == KNOCKOUT) {
        for (const auto& member : item.members) enlist(*_hall.find(member->role_id), *land, *claim);
    }
    // Later, because a team that closes is told of before it has gone.
    _hall.after(0, [this, land_id = land->land_id] {
        for (const auto& [role_id, watched] : _inReadyRoom) {
            Role& role = *_hall.find(role_id);
            if (watched != land_id || stage() != FINAL) continue;
            XMO_Land_War_Vs_Info_Change change;
            change.land_id = land_id;
            change.army_infos = sidesOf(landOf(land_id), role.profile.army_id);
            role.send(change);
        }
    });
}

// Takes a ticket from each player of a team that is about to fight.
void LandWar::admit(const Team& team, Entry& entry) {
    const bool knockout = entry.terms.type == BATTLE_TYPE::LAND_WAR_3V3V3;
    if (!knockout && entry.terms.type != BATTLE_TYPE::LAND_WAR_4V4) return;
    WarLand* land = entryWith(state().lands, &WarLand::land_id, team.land_id);
    WarClaim* claim = land ? sideOf(*land, team.members[0]->profile.army_id) : nullptr;
    require(claim && stage() == (knockout ? KNOCKOUT : FINAL), "SERVER_ERROR_LAND_WAR_STAGE");
    const auto fighterOf = [&](Role* role) {
        return entryWith(claim->fighters, &WarFighter::role_id, role->id());
    };
    for (Role* role : team.members) {
        if (role->kind == Role::Bot) continue;
        enlist(*role, *land, *claim);
        _fighting[role->id()] = land->land_id;
        if (knockout) {
            XMO_Land_War_Ticket ticket;
            ticket.land_id = land->land_id;
            ticket.left_ticket = KnockoutTickets - ++fighterOf(role)->battles;
            role->send(ticket);
        } else {
            XMO_Land_War_Final_Ticket used;
            used.final_tick = static_cast<uint32_t>(++role->count(FinalsFought));
            role->send(used);
        }
    }
    claim->finals += !knockout;
    entry.rivals.clear();
    const auto meet = [&](uint32_t army_id) {
        const Legion* legion = _legions.find(army_id);
        if (legion && army_id != claim->army_id) entry.rivals.push_back({army_id, legion->army_name});
    };
    for (const Ref<WarClaim>& rival : land->claims) meet(rival->army_id);
    if (entry.rivals.size() < 2) meet(land->owner);
}

void LandWar::countBattle(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    const auto fought = _fighting.extract(role.id());
    Legion* legion = _legions.of(role);
    WarClaim* claim = fought && legion ? sideOf(landOf(fought.mapped()), legion->army_id) : nullptr;
    if (!claim) return;
    WarLand& land = landOf(fought.mapped());
    // The guard's one battle decides the final, and a draw holds the land.
    if (!claimOf(land, legion->army_id) && !isDecided(land)) {
        const bool lost = outcome.left || (!outcome.won && outcome.winner != TEAM_TYPE::TEAM_NONE);
        (lost ? *land.claims.at(0) : *claim).won = 1;
    }
    if (outcome.left) return;
    const uint32_t points = (outcome.won ? WinPoints : 0) + KillPoints * outcome.own().tally.kills;
    result.land_win_point = static_cast<int32_t>(points);
    if (is3TeamBattleType(result.battle_type)) claim->points += points;
    if (result.battle_type == BATTLE_TYPE::LAND_WAR_4V4 && outcome.won) claim->won = 1;
    if (WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id()))
        fighter->points += points;

    pointsOn(*Legions::memberOf(*legion, role.id()), land) += result.land_win_point;
    addMedalPoints(*legion, LEGION_MEDAL_TYPE::VICTORY, points);
}

// ---- What clients are told

std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>> LandWar::leadersOf(
    const std::vector<Ref<WarFighter>>& fighters) {
    std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>> leaders;
    for (const Ref<WarFighter>& fighter : fighters) {
        describe(append(leaders), *_hall.find(fighter->role_id));
        leaders.back()->tank_model_id = fighter->tank;
    }
    return leaders;
}

Ref<XMO_Army_Land_War_Battle_Info> LandWar::battleOf(const WarLand& land, const WarClaim& claim) {
    const auto battle = make<XMO_Army_Land_War_Battle_Info>();
    battle->land_id = land.land_id;
    const bool decided = num(stage()) >= num(KNOCKOUT_CALCULATE);
    battle->army_count = static_cast<uint32_t>(land.claims.size()) + (decided && land.owner != 0);
    battle->leader_max = Leaders;
    battle->leaders = leadersOf(claim.army_id == land.owner ? land.garrison : claim.fighters);
    return battle;
}

std::vector<Ref<XMO_Army_Land_Info>> LandWar::landsOf(uint32_t army_id) {
    std::vector<Ref<XMO_Army_Land_Info>> own;
    for (const Ref<WarLand>& land : state().lands) {
        if (land->owner == army_id)
            append(own, land->land_id, daysHeld(*land, _hall.now())).leaders = leadersOf(land->garrison);
    }
    return own;
}

XMO_Land_War_Register_Tank LandWar::locksOf(Role& role) {
    auto& kept = role.kept<XMO_Land_War_Register_Tank>();
    std::erase_if(kept.tanks,
                  [&](const auto& lock) { return lock->land_id == 0 && lock->end_time <= _hall.now(); });
    XMO_Land_War_Register_Tank locks = copyOf(kept);
    for (const auto& lock : locks.tanks) {
        if (lock->land_id == 0) lock->end_time -= _hall.now();
    }
    return locks;
}

void LandWar::sendStages(Role& role) {
    catchUp();
    const int64_t step = state().step, nextRound = (_clock.round() + 1) * WarClock::Stages;
    const bool closed = stage() == FREEZE;
    XMO_Land_War_Stages reply;
    reply.season_serial = static_cast<uint32_t>(_clock.round() + 1);
    reply.season_name = "S" + std::to_string(reply.season_serial);
    reply.next_season_name = "S" + std::to_string(reply.season_serial + 1);
    reply.season_end_time = _clock.secondsUntil(FREEZE);
    reply.season_cal_time = _clock.secondsUntil(FINAL_CALCULATE);
    reply.next_season_start_time = closed ? _clock.secondsUntil(nextRound) : 0;
    reply.season_duration =
        minutesText(_clock.secondsUntil(nextRound + WarClock::Stages) - _clock.secondsUntil(nextRound));
    reply.final_ticket = static_cast<uint32_t>(role.count(FinalsFought));
    reply.knock_leader_max = Leaders;
    reply.land_leader_max = Guards;
    reply.land_auction_max = LandsInAZone;
    reply.land_win_score = WinPoints;
    reply.land_kill_score = KillPoints;
    reply.total_land_army_win_point_request = LegionPointsRequired;
    reply.total_land_role_win_point_request = PlayerPointsRequired;
    for (const LAND_WAR_STAGE_TYPE shown : {AUCTION, KNOCKOUT, FINAL})
        append(reply.season_states, reply.season_states.size() + 1).state_time =
            minutesText(_clock.secondsOf(shown));

    const int64_t knockout =
        (num(stage()) < num(KNOCKOUT) ? nextRound - WarClock::Stages : nextRound) + num(KNOCKOUT);
    const uint32_t left = _clock.secondsUntil(step + 1);
    for (const Row<DB_LAND_ZONE>& row : table<DB_LAND_ZONE>("land_zone")) {
        auto& zone = append(reply.stages, row->zone_id, stage(), left, (step + 1) % WarClock::Stages, left,
                            stage() == FINAL ? left : 0, _clock.secondsUntil(knockout) + row->zone_id - 1);
        zone.knock_time = minutesText(_clock.secondsOf(KNOCKOUT));
        zone.final_time = minutesText(_clock.secondsOf(FINAL));
    }
    for (const Ref<WarLand>& land : state().lands) {
        const WarClaim* claim = sideOf(*land, role.profile.army_id);
        if (!claim || closed) continue;
        if (stage() == AUCTION) {
            append(reply.auction_lands, land->land_id);
        } else {
            reply.battle_lands.push_back(battleOf(*land, *claim));
        }
        const WarFighter* fighter = entryWith(claim->fighters, &WarFighter::role_id, role.id());
        if (!fighter || stage() != KNOCKOUT) continue;
        XMO_Land_War_Ticket& ticket = *reply.knock_tickets.emplace_back(make<XMO_Land_War_Ticket>());
        ticket.land_id = land->land_id;
        ticket.left_ticket = KnockoutTickets - fighter->battles;
    }
    reply.register_tank = {make<XMO_Land_War_Register_Tank>(locksOf(role))};
    role.send(reply);
}

uint32_t attacksOn(const WarLand& land) {
    return std::min(static_cast<uint32_t>(land.claims.size()), KnockoutLegions);
}

void LandWar::sendLands(Role& role) {
    XMO_Land_Infos reply;
    for (const Ref<WarLand>& land : state().lands) {
        XMO_Land_Info& info = append(reply.lands, land->land_id);
        info.attack_number = attacksOn(*land);
        info.min_price = rowOf(*land).price;
        const Legion* owner = _legions.find(land->owner);
        if (!owner) continue;
        describe(info, *owner);
        info.army_icon = owner->new_army_icon;
        for (const auto& color : owner->army_land_color) append(info.army_color, color->id);
    }
    for (const Row<DB_LAND_ZONE>& zone : table<DB_LAND_ZONE>("land_zone")) {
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

// The side of that legion is its team of the moment; its rival's is its first members.
std::vector<Ref<XMO_Land_War_Vs_Army_Info>> LandWar::sidesOf(const WarLand& land, uint32_t army_id) {
    std::vector<Ref<XMO_Land_War_Vs_Army_Info>> sides;
    const uint32_t rival =
        army_id == land.owner && !land.claims.empty() ? land.claims[0]->army_id : land.owner;
    for (const uint32_t id : {army_id, rival}) {
        const Legion* legion = _legions.find(id);
        if (!legion) continue;
        XMO_Land_War_Vs_Army_Info& side = append(sides);
        describe(side, *legion);
        side.army_icon = legion->new_army_icon;
        if (isDecided(land)) side.army_state = num(BATTLE_LAND_WAR_FINAL_TYPE::FINAL_WAIT_RESULT);
        for (Role* member : _legions.rolesOf(*legion)) {
            const Team* team = _hall.part<Matching>().teamOf(*member);
            const bool there = id == rival || (team && team->land_id == land.land_id);
            if (!there || side.army_players.size() == 4) continue;
            if (id != rival) side.team_id = static_cast<uint32_t>(team->id);
            describe(append(side.army_players), *member);
            side.army_players.back()->tank_model_id = tankInUse(*member).model_id;
        }
    }
    return sides;
}

void configure(Json& settings) {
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
        cup.remnant_second = _clock.secondsUntil(state().step + WarClock::Stages);
        role.count(CupUntil) = _hall.now() + cup.remnant_second;
    };
    hall.onPopulated.add([this] { seed(); });
    hall.onUpdate.add([this] { catchUp(); });
    hall.onSignedIn.add([this](Role& role) {
        const uint32_t army_id = role.profile.army_id;
        if (!state().vacancy || army_id != Legions::VeteransLegion || num(stage()) < num(KNOCKOUT) ||
            num(stage()) > num(FINAL))
            return;
        WarLand& land = landOf(std::exchange(state().vacancy, 0));
        if (WarClaim* claim = claimOf(land, army_id)) enlist(role, land, *claim);
    });
    hall.onSignedOut.add([this](Role& role) { _inReadyRoom.erase(role.id()); });
    hall.beforeProfile.add([](Role& role) {
        const int64_t left = std::max<int64_t>(role.count(CupUntil) - role.hall.now(), 0);
        role.profile.land_toplist_cup_left_sec = static_cast<uint32_t>(left);
        if (role.count(CupUntil) && left == 0) role.profile.land_toplist_cup = 0;
    });
    _legions.onRecord.add([this](XMO_Army_Info& record) { record.land_infos = landsOf(record.army_id); });
    hall.part<Matching>().onNews.add(std::bind_front(&LandWar::onTeamNews, this));
    hall.part<Matching>().onEnteringLand.add(std::bind_front(&LandWar::checkEntry, this));
    hall.part<Matching>().onMatched.add(
        [this](const Team& team, Entry& entry, auto&) { admit(team, entry); });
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
        for (const Ref<WarDiary>& diary : state().diaries) {
            if (diary->army_id == role.profile.army_id && diary->tab == request.type_id)
                reply.logs = diary->logs;
        }
        role.send(reply);
    });
    hall.on<XMO_Land_War_Knockout_Near_List_Get>([this](Role& role, const auto& request) {
        XMO_Land_War_Knockout_Near_List reply;
        const WarLand* land = entryWith(state().lands, &WarLand::land_id, request.land_id);
        auto claims = land ? land->claims : std::vector<Ref<WarClaim>>();
        std::ranges::stable_sort(claims, std::greater{}, &WarClaim::points);
        for (const Ref<WarClaim>& claim : claims) {
            const Legion* legion = _legions.find(claim->army_id);
            if (!legion) continue;
            auto& row = append(reply.near_list);
            describe(row, *legion);
            row.land_win_point = claim->points;
            row.rank = static_cast<uint32_t>(reply.near_list.size());
        }
        role.send(reply);
    });
    hall.on<XMO_Land_War_Get_Leaders_Win_Point, XMO_Land_War_Get_Leaders_Win_Point_Failed>(
        [this](Role& role, const auto& request) {
            const WarClaim* claim = claimOf(landOf(request.land_id), role.profile.army_id);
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
            catchUp();
            const WarLand& land = landOf(request.land_id);
            require(stage() == FINAL, "ES_TW_TIPS_FINAL_END");
            require(sideOf(land, role.profile.army_id) && _legions.find(land.owner));
            _inReadyRoom[role.id()] = land.land_id;
            XMO_Land_War_Vs_Info reply;
            reply.end_time = _clock.secondsUntil(FINAL_CALCULATE);
            reply.army_infos = sidesOf(land, role.profile.army_id);
            role.send(reply);
        });
    hall.on<XMO_Land_War_Vs_Info_Out>([this](Role& role, const auto&) { _inReadyRoom.erase(role.id()); });
}

const Feature landWar(50, [](Hall& hall) { hall.part<LandWar>().setUp(); });

}  // namespace

void startLandWar(Hall& hall, LAND_WAR_STAGE_TYPE stage, int64_t pace) {
    hall.part<LandWar>().start(stage, pace);
}

uint32_t landsOwnedBy(Hall& hall, uint32_t army_id, uint32_t land_type) {
    return static_cast<uint32_t>(
        std::ranges::count_if(hall.part<LandWar>().state().lands, [&](const Ref<WarLand>& land) {
            return land->owner == army_id && rowOf(*land).type_id == land_type;
        }));
}

}  // namespace hall
