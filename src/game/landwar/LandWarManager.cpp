/*
 * Holds the client's state of the land war and answers most questions from it without a request.
 * The centre is the stage record: setStage replaces it as a whole and derives the zone list, the
 * countdowns and the tank locks from it, while later messages from the server change single
 * entries. Messages that would change the record are not applied to it before the first one has
 * arrived. update() watches the countdowns and requests new data when one has run out. Owners of
 * lands are loaded separately, on demand, when a flag marks them as outdated.
 */
#include "game/landwar/LandWarManager.h"

#include "content/LT.h"
#include "data/BattleCodes.h"
#include "data/LegionCodes.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/player/RoleManager.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "shell/NotifyCenter.h"
#include "shell/Texts.h"
#include "ui/core/UIViewManager.h"

namespace ops {
// getStage passes on just the caller's callback; the record itself reaches the manager through
// apply().
struct LandWarStage : BackgroundOp<XMO_Land_War_Stage_Request, XMO_Land_War_Stages> {
    void apply(const Ref<Reply>& record) override { landWar().setStage(record); }
};
struct LandInfo : Op<XMO_Land_Infos_Request, XMO_Land_Infos> {};
struct LandAttackInfo : Op<XMO_Land_War_Attack_Info_Get, XMO_Land_War_Attack_Info> {};
struct LandWarAuction : Op<XMO_Land_War_Auction, XMO_Land_War_Auction_Succeed, XMO_Land_War_Auction_Failed> {
};
struct LandWarGetVsInfo
    : Op<XMO_Land_War_Vs_Info_Get, XMO_Land_War_Vs_Info, XMO_Land_War_Vs_Info_Get_Failed> {
    bool hidesRefusal(const std::string& key) const override { return key == "ES_TW_TIPS_FINAL_END"; }
};
struct LandWarGetRegisterTank : BackgroundOp<XMO_Land_War_Register_Tank_Get, XMO_Land_War_Register_Tank> {};
struct LandWarGetLeadersWinPoint
    : Op<XMO_Land_War_Get_Leaders_Win_Point, XMO_Land_War_Get_Leaders_Win_Point_Succeed,
         XMO_Land_War_Get_Leaders_Win_Point_Failed> {};
}  // namespace ops

namespace {

using enum LAND_WAR_STAGE_TYPE;
using Leaders = std::vector<Ref<XMO_Army_Land_War_Team_Leader_Info>>;

// The `leader_max` reported for finals and for the legion's own lands. Knockout battles bring
// their own limit in the record.
constexpr uint32_t FinalTeamSize = 4;

// Returns the first entry for a land, or null.
template <class Entry>
Ref<Entry> entryOf(const std::vector<Ref<Entry>>& entries, uint32_t land_id) {
    return findBy(entries, &Entry::land_id, land_id);
}

// Returns a reference in every case, so a player without a legion, or whose legion data isn't
// loaded, gets a shared empty list instead of a null check at each caller.
const std::vector<Ref<XMO_Army_Land_Info>>& ownLands() {
    static const std::vector<Ref<XMO_Army_Land_Info>> none;
    return Corps::id() && corps().info ? corps().info->army_lands : none;
}

bool playerIsAmong(const Leaders& leaders) {
    return std::ranges::any_of(
        leaders, [](const auto& leader) { return leader->role_id == RoleManager::currentRoleID(); });
}

// Serves both battles and the legion's own lands, which share the fields `land_id` and `leaders`.
// The last value tells whether the player is one of the leaders.
template <class Land>
LandWarBattleInfo toBattleInfo(const Land& land, uint32_t leader_max) {
    return {land.land_id, static_cast<uint32_t>(land.leaders.size()), leader_max,
            playerIsAmong(land.leaders)};
}

template <class Leader>
std::vector<LandWarBattleDetailInfo> details(const std::vector<Ref<Leader>>& leaders) {
    std::vector<LandWarBattleDetailInfo> all;
    for (const Ref<Leader>& leader : leaders) {
        all.push_back({leader->role_id, leader->nickname, leader->tank_model_id});
        // Decided at compile time: leader types without win points skip this block, so their rows
        // don't get the flag that shows the points.
        if constexpr (requires { leader->land_win_point; }) {
            all.back().land_win_point = leader->land_win_point;
            all.back().need_show_land_win_point = true;
        }
    }
    return all;
}

// The message carries the new totals, not differences, so both values are overwritten and a
// repeated message does no harm.
template <class Message>
void storeGlory(const Message& message) {
    corps().setMilitaryGlory(message.cur_army_military_glory);
    corps().setActivityMilitaryGlory(message.cur_army_activity_military_glory);
}

}  // namespace

LandWarManager::LandWarManager() {
    // Sorts the shared table itself; the display order of the zones rests on this.
    table<DB_LAND_ZONE>()->sort(&DB_LAND_ZONE::serial_number);
    for (const Row<DB_LAND_INFO>& row : LAND_INFO()) {
        // Lands that are not on sale never enter `_landInfos`. For them getLandInfoByID returns
        // null and getZoneIDByLandID returns 0, which callers have to expect even for ids that the
        // server sends.
        if (SaleRules::onSale(static_cast<uint32_t>(row->sale_in)))
            _landInfos.push_back(make<LandWarLandInfo>(row));
    }
    // Joining a legion or being kicked out clears the logs and requests a new stage record,
    // because the record holds data of the legion, such as its bids. Leaving by choice clears the
    // logs only.
    NotifyCenter::instance()->joinArmy.add(this, &LandWarManager::onLegionChanged);
    NotifyCenter::instance()->quiteArmy.add(this, [this] { _logs.clear(); });
    corps().signalKickedOut.add(this, &LandWarManager::onLegionChanged);
}

void LandWarManager::onLegionChanged() {
    _logs.clear();
    getStage();
}

// --- Stages and seasons ---

void LandWarManager::getStage(Callback<> callback) {
    // Marks the owners as outdated when this call starts a new request. If one is already pending,
    // the flag is left alone, so owners loaded in the meantime aren't requested once more;
    // setStage sets the flag anyway when the record arrives.
    _needGetLandInfo |= !ops::pending<ops::LandWarStage>();
    GameDataManager::requestData<ops::LandWarStage>({}, std::move(callback));
}

void LandWarManager::setStage(const Ref<XMO_Land_War_Stages>& record) {
    // The previous record is kept until the end of this function, to find out below whether a zone
    // has changed its stage.
    const auto before = std::exchange(_stage, record);
    _seasonEnd = Countdown(record->season_end_time);
    _nextSeason = Countdown(record->next_season_start_time);
    _seasonWarEnd = Countdown(record->season_cal_time);
    _stageInfos.clear();
    for (const auto& zone : record->stages) _stageInfos.emplace_back(zone);
    // Zones without a next start (0) go to the end, since false sorts before true. Start times of
    // 0, 500 and 300 become 300, 500, 0. getNowStage relies on this order.
    std::ranges::stable_sort(_stageInfos, {}, [](const LandWarStageInfo& zone) {
        return std::pair(zone.xmo->next_stage_start_time == 0, zone.xmo->next_stage_start_time);
    });
    std::ranges::stable_sort(record->battle_lands, {}, [](const auto& battle) { return battle->land_id; });
    // Both records must be in zone order for the comparison below, which goes position by
    // position. Without this, the same zones sent in another order would count as a change.
    // `_stageInfos` was filled before and keeps its own order by time.
    std::ranges::stable_sort(record->stages, {}, [](const auto& zone) { return zone->zone_id; });
    const auto stageOf = [](const auto& zone) { return std::pair(zone->zone_id, zone->stage); };
    // The first record counts as a change, and so does a different number of zones. A record in
    // which just the times differ does not.
    if (!before || !std::ranges::equal(before->stages, record->stages, {}, stageOf, stageOf))
        ++_stageChangeCount;
    _needGetLandInfo = true;  // the owners received before this record may be outdated
    // The new record replaces the locks completely. If it brings no tank list, no tank stays
    // locked.
    _lockTanks.clear();
    if (!record->register_tank.empty()) setLocks(record->register_tank[0]->tanks);
    // Must come after `_stageInfos` has been rebuilt, because getNowStage reads it. updateStageEnd
    // compares against this value.
    if (const LandWarStageInfo* now = getNowStage()) _lastStage = now->xmo->stage;
}

// Since the zones are sorted by their next start, the first one that is neither waiting nor frozen
// is the answer. If there is none, the first zone of the list stands in, so the result can be in
// WAIT or FREEZE. It is null only while there are no zones.
const LandWarStageInfo* LandWarManager::getNowStage() const {
    for (const LandWarStageInfo& zone : _stageInfos) {
        if (zone.xmo->stage != WAIT && zone.xmo->stage != FREEZE) return &zone;
    }
    return _stageInfos.empty() ? nullptr : &_stageInfos.front();
}

// False for every stage as long as no zone is known, so callers need no check of their own.
bool LandWarManager::nowIn(std::initializer_list<uint32_t> stages) const {
    const LandWarStageInfo* now = getNowStage();
    return now && std::ranges::find(stages, now->xmo->stage) != stages.end();
}

const LandWarStageInfo* LandWarManager::getZoneStage(uint32_t zone_id) const {
    return findBy(_stageInfos, [](const auto& zone) { return zone.xmo->zone_id; }, zone_id);
}

const LandWarStageInfo* LandWarManager::getZoneStagesByLandId(uint32_t land_id) const {
    return getZoneStage(getZoneIDByLandID(land_id));
}

// On a tie the zone that comes first in `_stageInfos` wins, because an equal time is skipped. With
// times of 900, 600 and 600 for zones 1, 2 and 3 in this order, the result is true for zone 2
// alone.
bool LandWarManager::isNextKnockoutZone(uint32_t zone_id) const {
    uint32_t soonest = UINT32_MAX, next = 0;
    for (const LandWarStageInfo& zone : _stageInfos) {
        if (zone.xmo->next_knock_time >= soonest) continue;
        soonest = zone.xmo->next_knock_time;
        next = zone.xmo->zone_id;
    }
    return next == zone_id;
}

std::string LandWarManager::seasonName() const { return _stage ? _stage->season_name : "S1"; }
bool LandWarManager::isSeasonClose() const { return _stage && _stage->season_end_time == 0; }

void LandWarManager::update() {
    // Only the global edition requests the stage at sign-in. All others request it here, in the lobby.
    const bool isMissing = !_stage && ExhibitionUI::instance();
    // A missing record is requested only in the lobby, an outdated one anywhere. canRequestAgain
    // is needed because the condition stays true until a new record arrives, and each update would
    // otherwise send another request.
    if ((isMissing || isOutdated()) && ops::canRequestAgain<ops::LandWarStage>()) getStage();
    updateTankCD();
    updateStageEnd();
}

bool LandWarManager::isOutdated() const {
    const LandWarStageInfo* now = getNowStage();
    if (!now) return false;
    // A known zone implies that `_stage` is set. During FREEZE the season is already over, so the
    // start of the next one counts instead; a start of 0 means that it isn't known, and the
    // countdown is then ignored. In the other stages the end of the season makes the record
    // outdated.
    if (now->xmo->stage == FREEZE ? _stage->next_season_start_time != 0 && _nextSeason <= 0 : _seasonEnd <= 0)
        return true;
    // Even within a season, a single zone that has passed the start of its next stage is enough.
    // At exactly 0 the record still counts as current.
    return std::ranges::any_of(_stageInfos, [](const LandWarStageInfo& zone) {
        return zone.xmo->stage != FREEZE && zone.nextStartTime < 0;
    });
}

// Clears the logs once when the current stage runs out, without waiting for the new record. If
// KNOCKOUT ends and KNOCKOUT_CALCULATE is next, the first call stores KNOCKOUT_CALCULATE in
// `_lastStage` and clears; the following calls find the two equal and return.
void LandWarManager::updateStageEnd() {
    const LandWarStageInfo* now = getNowStage();
    if (!now || now->xmo->stage == FREEZE || now->endTime > 0 || _lastStage == now->xmo->next_stage) return;
    _lastStage = now->xmo->next_stage;
    _logs.clear();
}

// --- Lands ---

void LandWarManager::getLandInfo(Callback<const Lands&> callback) {
    // The flag is reset here and not when the request is sent, so after a failed request the next
    // getLandInfo asks again. Owners of lands that this edition doesn't have are skipped.
    const auto takeOwners = [this, callback](const Ref<XMO_Land_Infos>& reply) {
        _needGetLandInfo = false;
        _landInfoXmo = reply;
        for (const auto& owner : reply->lands) {
            if (const auto land = getLandInfoByID(owner->land_id)) land->land_xmo = owner;
        }
        callback(_landInfos);
    };
    // Updates just the number of attacks in the owner data already held. Lands without such data
    // are passed over, since there is nothing to store the number in.
    const auto takeAttacks = [this, callback](const XMO_Land_War_Attack_Info& reply) {
        for (const auto& attacks : reply.infos) {
            const auto land = getLandInfoByID(attacks->land_id);
            if (land && land->land_xmo) land->land_xmo->attack_number = attacks->attack_number;
        }
        callback(_landInfos);
    };
    // Outdated owners come first, as the attack numbers are written into them. During an auction
    // those numbers keep changing, so they are requested at each call. Otherwise the callback runs
    // at once, before this function returns.
    if (_needGetLandInfo) {
        GameDataManager::requestData<ops::LandInfo>({}, {this, takeOwners});
    } else if (nowIn({num(AUCTION)})) {
        GameDataManager::requestData<ops::LandAttackInfo>({}, {this, takeAttacks});
    } else {
        callback(_landInfos);
    }
}

Ref<LandWarLandInfo> LandWarManager::getLandInfoByID(uint32_t land_id) const {
    return findBy(_landInfos, &LandWarLandInfo::id, land_id);
}

uint32_t LandWarManager::getZoneIDByLandID(uint32_t land_id) const {
    const auto land = getLandInfoByID(land_id);
    return land ? static_cast<uint32_t>(land->land_db->zone_id) : 0;
}

bool LandWarManager::isMyLgeionLand(uint32_t land_id) { return entryOf(ownLands(), land_id) != nullptr; }

// Counts by looking up the zone of each land the legion owns. A land that this edition lacks has
// zone 0 and so doesn't add to a real zone.
uint32_t LandWarManager::getZoneOccupyLandCount(uint32_t zone_id) const {
    return std::ranges::count(ownLands(), zone_id,
                              [this](const auto& land) { return getZoneIDByLandID(land->land_id); });
}

// --- Auctions and notices ---

bool LandWarManager::isAuctionLand(uint32_t land_id) const {
    return _stage && entryOf(_stage->auction_lands, land_id);
}

uint32_t LandWarManager::getZoneAuctionLandCount(uint32_t zone_id) const {
    if (!_stage) return 0;
    return std::ranges::count(_stage->auction_lands, zone_id,
                              [this](const auto& land) { return getZoneIDByLandID(land->land_id); });
}

// The callback runs after a successful bid, when the legion's glory is already up to date. The
// land isn't added to the auction list here; handlerAuctionNotice does that.
void LandWarManager::landWarAuction(uint32_t land_id, uint32_t price, uint32_t activeGlory,
                                    Callback<> callback) {
    const auto taken = [callback](const XMO_Land_War_Auction_Succeed& reply) {
        storeGlory(reply);
        callback();
    };
    GameDataManager::requestData<ops::LandWarAuction>(
        {.land_id = land_id, .price = price, .use_activity_military_glory = activeGlory}, {this, taken});
}

void LandWarManager::handlerAuctionNotice(const XMO_Land_War_Auction_Notice& notice) {
    // Glory belongs to the legion and not to the stage record, so it is stored even if there is no
    // record yet.
    storeGlory(notice);
    if (!_stage) return;
    if (const auto land = getLandInfoByID(notice.land_id); land && land->land_xmo)
        ++land->land_xmo->attack_number;
    // A land is listed once, however many notices arrive for it; a second entry would be counted
    // twice by getZoneAuctionLandCount.
    if (isAuctionLand(notice.land_id)) return;
    _stage->auction_lands.push_back(
        make<XMO_Land_War_Stages_auction_lands_auction_land>({.land_id = notice.land_id}));
}

void LandWarManager::handlerAuctionFailedNotice(const XMO_Land_War_Auction_Failed_Notice& notice) {
    storeGlory(notice);
}

void LandWarManager::showNotice() {
    if (_notices.empty()) return;
    // The notice is taken out of the queue before its dialog opens, so each call shows one notice
    // and the next call the one after it. The finished text also serves as the key of the dialog.
    const Ref<XMO_Land_War_Notice> notice = std::move(_notices.front());
    _notices.pop_front();
    const std::string text =
        replaceFirst(LTString(notice->description), "#{freeze_time}", localizeTimeUnits(notice->freeze_time));
    views().createDialog(text, DialogModes::ALERT_MODE, notice->title, text);
}

// --- Battles ---

const std::vector<Ref<LandWarManager::Battle>>& LandWarManager::battleInfo() const {
    static const std::vector<Ref<Battle>> none;
    return _stage ? _stage->battle_lands : none;
}

Ref<LandWarManager::Battle> LandWarManager::battleOn(uint32_t land_id) const {
    return entryOf(battleInfo(), land_id);
}

// Replaces the battle of the same land in its place, or appends it if the land has none. In the
// second case battleOn returns null, which isn't found in the list, so `known` is the end and a
// new slot is filled.
void LandWarManager::setBattleInfo(const Ref<Battle>& battle) {
    if (!_stage) return;
    auto& battles = _stage->battle_lands;
    const auto known = std::ranges::find(battles, battleOn(battle->land_id));
    (known == battles.end() ? battles.emplace_back() : *known) = battle;
}

std::vector<LandWarBattleInfo> LandWarManager::getLandWarKnockoutBattleInfo() const {
    std::vector<LandWarBattleInfo> rows;
    // The same battle list serves knockouts and finals. The stage decides which of the two getters
    // returns rows; the other one returns an empty list.
    if (!nowIn({num(KNOCKOUT), num(KNOCKOUT_CALCULATE)})) return rows;
    for (const Ref<Battle>& battle : battleInfo()) rows.push_back(toBattleInfo(*battle, battle->leader_max));
    return rows;
}

std::vector<LandWarBattleInfo> LandWarManager::getLandWarFinalBattleInfo() const {
    std::vector<LandWarBattleInfo> rows;
    if (!nowIn({num(FINAL), num(FINAL_CALCULATE)})) return rows;
    for (const Ref<Battle>& battle : battleInfo()) rows.push_back(toBattleInfo(*battle, FinalTeamSize));
    return rows;
}

// Depends on the legion's data alone, so it works in any stage and before the first stage record.
std::vector<LandWarBattleInfo> LandWarManager::getLandWarArmyBattleInfo() {
    std::vector<LandWarBattleInfo> rows;
    for (const auto& land : ownLands()) rows.push_back(toBattleInfo(*land, FinalTeamSize));
    return rows;
}

// Lands of the player's own legion are answered from the legion's data, whatever the stage. A
// final is answered from the battle list, and a knockout needs a request because the win points
// come from the server. In other stages, or if a final has no battle on this land, the callback
// doesn't run, so callers must not wait for it.
void LandWarManager::getBattleInfoDetail(uint32_t land_id,
                                         Callback<const std::vector<LandWarBattleDetailInfo>&> callback) {
    if (const auto own = entryOf(ownLands(), land_id)) return callback(details(own->leaders));
    if (nowIn({num(FINAL), num(FINAL_CALCULATE)})) {
        if (const Ref<Battle> battle = battleOn(land_id)) callback(details(battle->leaders));
    } else if (nowIn({num(KNOCKOUT), num(KNOCKOUT_CALCULATE)})) {
        const auto take = [callback](const XMO_Land_War_Get_Leaders_Win_Point_Succeed& reply) {
            callback(details(reply.leaders));
        };
        GameDataManager::requestData<ops::LandWarGetLeadersWinPoint>({.land_id = land_id}, {this, take});
    }
}

bool LandWarManager::inFinalTeam(const Battle& battle) { return playerIsAmong(battle.leaders); }
// A single legion has no opponent: with an `army_count` of 1 the result is false even for a player
// in the team, and with 2 it is true.
bool LandWarManager::canPlayFinal(const Battle& battle) {
    return battle.army_count > 1 && inFinalTeam(battle);
}

bool LandWarManager::hasFianl() const {
    return std::ranges::any_of(battleInfo(), [](const Ref<Battle>& battle) { return canPlayFinal(*battle); });
}

// --- Tickets and locked tanks ---

uint32_t LandWarManager::getLeftKnockoutTicketByLandID(uint32_t zone_id, uint32_t land_id) const {
    if (!_stage) return 0;
    // An entry exists once the server has sent one for the land. Without it, the full default
    // applies, but only while the zone is in KNOCKOUT; otherwise there is nothing left to use.
    if (const auto ticket = entryOf(_stage->knock_tickets, land_id)) return ticket->left_ticket;
    const LandWarStageInfo* zone = getZoneStage(zone_id);
    return zone && zone->xmo->stage == KNOCKOUT ? getLandWarKnockoutDefaultTicket() : 0;
}

bool LandWarManager::hasUsedItsTickets(uint32_t battle_type, uint32_t land_id) const {
    if (!_stage) return false;
    // The two kinds count in opposite directions: `final_ticket` is the number used, `left_ticket`
    // the number that remains. With a default of 3, a final is used up at 3 and not at 2. The
    // first condition keeps an unused final from counting as used up if the default is 0. A
    // knockout land without an entry isn't used up either.
    if (battle_type == BATTLE_TYPE::LAND_WAR_4V4)
        return _stage->final_ticket && _stage->final_ticket >= getLandWarFinalDefaultTicket();
    const auto ticket = entryOf(_stage->knock_tickets, land_id);
    return ticket && !ticket->left_ticket;
}

// Changes the known entry, or else keeps the message itself as the new entry. Land id 0 names no
// land and is ignored.
void LandWarManager::setTicket(const Ref<XMO_Land_War_Ticket>& ticket) {
    if (!_stage || ticket->land_id == 0) return;
    if (const auto known = entryOf(_stage->knock_tickets, ticket->land_id)) {
        known->left_ticket = ticket->left_ticket;
    } else {
        _stage->knock_tickets.push_back(ticket);
    }
}

void LandWarManager::setFinalTicket(const XMO_Land_War_Final_Ticket& used) {
    if (_stage) _stage->final_ticket = used.final_tick;
}

void LandWarManager::setLocks(const std::vector<Ref<XMO_Land_War_Tank>>& tanks) {
    _lockTanks = std::vector<LandWarTankLockInfo>(tanks.begin(), tanks.end());
}

// The pointer leads into `_lockTanks` and is valid until that list changes, so it shouldn't be
// stored.
const LandWarTankLockInfo* LandWarManager::isLockTank(uint32_t model_id) const {
    return findBy(_lockTanks, [](const auto& lock) { return lock.xmo->model_id; }, model_id);
}

// Pass a real land id: 0 would match a tank whose lock isn't bound to a land.
uint32_t LandWarManager::hasLockTankByLandID(uint32_t land_id) const {
    const auto* lock = findBy(_lockTanks, [](const auto& held) { return held.xmo->land_id; }, land_id);
    return lock ? lock->xmo->model_id : 0;
}

// Locks a tank without waiting for the server. An existing lock is kept, since the one made here
// holds no more than the model and the land.
void LandWarManager::addLockTank(uint32_t model_id, uint32_t land_id) {
    if (!isLockTank(model_id))
        handleLandWarLockTank(make<XMO_Land_War_Tank>({.model_id = model_id, .land_id = land_id}));
}

void LandWarManager::handleLandWarLockTank(const Ref<XMO_Land_War_Tank>& tank) {
    // Removing the old lock first keeps one lock per model, so that the lookups, which return the
    // first match, never find an outdated one.
    std::erase_if(_lockTanks, [&](const auto& lock) { return lock.xmo->model_id == tank->model_id; });
    _lockTanks.emplace_back(tank);
}

// Requests the list of locked tanks again when the lock of a tank has expired. Tanks that are bound to a land
// are not checked, since only a new stage record unlocks them.
void LandWarManager::updateTankCD() {
    const auto cooledDown = [](const LandWarTankLockInfo& lock) {
        return lock.xmo->land_id == 0 && lock.endTime <= 0;
    };
    // An expired lock stays in the list until the reply replaces it, so without canRequestAgain
    // each update would send a request.
    if (std::ranges::none_of(_lockTanks, cooledDown) || !ops::canRequestAgain<ops::LandWarGetRegisterTank>())
        return;
    GameDataManager::requestData<ops::LandWarGetRegisterTank>(
        {}, {this, [this](const XMO_Land_War_Register_Tank& reply) { setLocks(reply.tanks); }});
}

// --- The final ---

void LandWarManager::getLandWarVsInfo(uint32_t land_id,
                                      Callback<const Ref<XMO_Land_War_Vs_Info>&, uint32_t> callback,
                                      Callback<> failed) {
    // If the request is ignored, neither `callback` nor `failed` runs.
    if (!ops::canRequest<ops::LandWarGetVsInfo>()) return;
    // Passes the land id along with the reply, so the receiver can tell which land the answer
    // belongs to.
    const auto take = [callback, land_id](const Ref<XMO_Land_War_Vs_Info>& room) { callback(room, land_id); };
    GameDataManager::requestData<ops::LandWarGetVsInfo>({.land_id = land_id}, {this, take},
                                                        std::move(failed));
}

void LandWarManager::setLeaveLandWarVsInfo(uint32_t land_id) {
    ops::post(XMO_Land_War_Vs_Info_Out({.land_id = land_id}));
}
