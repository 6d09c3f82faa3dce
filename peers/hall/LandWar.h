#pragma once
// The land war. Legions bid for a land, the three highest bidders fight a knockout for it, and the winner
// meets the owner in a final. Bots ignore free lands, and attack a players' legion only in every second
// round. All three zones are always in the same stage. Other features include LandWarFeature.h instead.
#include "data/rows/LegionRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Standings.h"
#include "peers/hall/WarClock.h"
#include "peers/hall/WarRecords.h"
#include "runtime/base/Find.h"

namespace hall::war {

using enum LAND_WAR_STAGE_TYPE;
using Report = LAND_WAR_LOG_MESSAGE_TYPE;

constexpr uint32_t KnockoutLegions = 3, KnockoutTickets = 5, FinalTickets = 3, LandsInAZone = 4, Leaders = 10;
constexpr uint32_t WinPoints = 20, KillPoints = 2, BotsPoints = 15, WarringLegions = 20;
constexpr uint32_t Guards = 4, CoolDown = 60, Day = 86'400, ReportsKept = 40;
constexpr uint32_t VeteransLand = 102, VeteransBids[] = {203, 301};
constexpr uint32_t OtherTab = num(LAND_WAR_LOG_TYPE::OTHER);
inline const std::string FinalsFought = "finals fought", CupUntil = "land cup until";

template <class Entry, class Field>
Entry* entryWith(const std::vector<Ref<Entry>>& list, Field field, uint32_t value) {
    return findBy(list, field, value).get();
}

inline const DB_LAND_INFO& rowOf(const WarLand& land) {
    return *table<DB_LAND_INFO>().find(&DB_LAND_INFO::id, land.land_id);
}
inline WarClaim* claimOf(const WarLand& land, uint32_t army_id) {
    return entryWith(land.claims, &WarClaim::army_id, army_id);
}

// Returns the record of a legion that fights for this land, as an attacker or as the defender, or null.
inline WarClaim* sideOf(const WarLand& land, uint32_t army_id) {
    WarClaim* claim = claimOf(land, army_id);
    return claim ? claim : entryWith(land.defence, &WarClaim::army_id, army_id);
}
inline bool isDecided(const WarLand& land) {
    return std::ranges::any_of(land.claims, &WarClaim::won) ||
           std::ranges::any_of(land.defence, &WarClaim::won);
}

inline uint32_t daysHeld(const WarLand& land, uint32_t now) { return (now - land.since) / Day + 1; }

inline std::vector<Row<DB_LAND_REWARD_CONTENT>> incomeOf(const WarLand& land) {
    return table<DB_LAND_REWARD_CONTENT>().where(&DB_LAND_REWARD_CONTENT::reward_id, land.land_id);
}

inline int32_t& pointsOn(Member& member, const WarLand& land) {
    const uint32_t size = rowOf(land).type_id;
    return size == LAND_TYPE::SMALL    ? member.primary_land_win_point
           : size == LAND_TYPE::MIDDLE ? member.middle_land_win_point
                                       : member.high_land_win_point;
}

inline std::string minutesText(uint32_t seconds) { return std::to_string((seconds + 59) / 60) + "m"; }

class LandWar {
public:
    explicit LandWar(Hall& hall)
        : _hall(hall), _clock(hall.part<WarClock>()), _legions(hall.part<Legions>()) {}

    void setUp();
    void start(LAND_WAR_STAGE_TYPE stage, int64_t pace);
    WarState& state() { return _hall.savedRecord<WarState>(); }

private:
    LAND_WAR_STAGE_TYPE stage() { return LAND_WAR_STAGE_TYPE(state().step % WarClock::Stages); }
    WarLand& landOf(uint32_t land_id) {
        WarLand* land = entryWith(state().lands, &WarLand::land_id, land_id);
        require(land != nullptr);
        return *land;
    }
    bool hasPlayers(uint32_t army_id);
    // Whether the legion owns or bids for fewer than LandsInAZone lands in the zone of `land`.
    bool hasRoom(const Legion& legion, const WarLand& land);

    void seed();
    void catchUp();
    void enterNextStage();
    void openAuction();
    void bidForBots(WarLand& land, Dice& dice);
    void bidAutomatically(Legion& legion);
    void fillGarrison(WarLand& land);
    void closeAuction(WarLand& land);
    void closeKnockout(WarLand& land);
    void closeFinals();
    void closeFinal(WarLand& land);
    bool closeDefence(WarLand& land, const WarClaim& challenger);
    void tellLands(uint32_t army_id);
    void notify(uint32_t army_id, const WarLand& land, const std::string& key);
    void sendNotices();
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
    void admit(const Team& team, Entry& entry, XMO_Legion_Arena_Fight_Info& meeting);
    void limitFinal(arena::Ticket& ticket);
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
    std::map<uint32_t, std::vector<XMO_Land_War_Notice>> _notices;  // legion -> not sent yet

    struct Fight {  // a player's battle in this round
        uint32_t land_id;
        int32_t team_id;
        bool isFinal;
    };
    std::map<uint32_t, Fight> _fighting;        // role -> its battle
    std::map<uint32_t, int32_t> _defendedBy;    // land -> team whose battle decided the land's final
    std::map<uint32_t, uint32_t> _inReadyRoom;  // role -> land
    uint32_t _incomeMinute = 0;                 // minute in which the lands' income was last checked
};

}  // namespace hall::war
