#pragma once
#include <deque>

#include "data/LandWarInfo.h"
#include "game/landwar/LandTables.h"
#include "game/landwar/LandWarReports.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Army_Land_War_Battle_Info;
struct XMO_Land_Infos;
struct XMO_Land_War_Auction_Failed_Notice;
struct XMO_Land_War_Auction_Notice;
struct XMO_Land_War_Final_Ticket;
struct XMO_Land_War_Notice;
struct XMO_Land_War_Stages;
struct XMO_Land_War_Ticket;
struct XMO_Land_War_Vs_Info;
struct XMO_Land_War_Vs_Info_Change;

// The legions' war for the lands of the world map. Each zone goes through stages, which only the game server
// advances. The client counts down, and requests the new state when a time is over. LandWarJoining handles
// joining a team.
class LandWarManager : public Single<LandWarManager>,
                       public Tracked,
                       public LandTables,
                       public LandWarReports {
public:
    using Lands = std::vector<Ref<LandWarLandInfo>>;
    using Battle = XMO_Army_Land_War_Battle_Info;

    LandWarManager();
    void update();

    Signal<const Ref<XMO_Land_War_Vs_Info_Change>&> signalFinalChanged{"LandWarManager.signalFinalChanged"};

    uint32_t landWarButtonMode = 1;  // the LAND_WAR_UI_TYPE with which the page reopens

    // --- Stages and seasons (each new record invalidates these pointers) ---
    void getStage(Callback<> callback = {});
    void setStage(const Ref<XMO_Land_War_Stages>& record);
    const Ref<XMO_Land_War_Stages>& stage() const { return _stage; }  // null before the first record
    // Increases when a zone enters another stage. Lands may then have new owners.
    uint32_t stageChangeCount() const { return _stageChangeCount; }
    const LandWarStageInfo* getNowStage() const;  // the active zone whose next stage begins first
    const LandWarStageInfo* getZoneStage(uint32_t zone_id) const;
    const LandWarStageInfo* getZoneStagesByLandId(uint32_t land_id) const;
    bool isNextKnockoutZone(uint32_t zone_id) const;
    // These three return milliseconds; negative when the time is over, and 0 before the first record.
    int64_t seasonEndTime() const { return _stage ? int64_t{_seasonEnd} : 0; }
    int64_t nextSeasonTime() const { return _stage ? int64_t{_nextSeason} : 0; }
    int64_t seasonWarEndTime() const { return _stage ? int64_t{_seasonWarEnd} : 0; }
    std::string seasonName() const;
    bool isSeasonClose() const;

    // --- Lands (only those of this edition) ---
    void getLandInfo(Callback<const Lands&> callback);  // the lands with their owners
    void invalidateLands() { _needGetLandInfo = true; }
    const Ref<XMO_Land_Infos>& landInfoXmo() const { return _landInfoXmo; }
    Ref<LandWarLandInfo> getLandInfoByID(uint32_t land_id) const;
    uint32_t getZoneIDByLandID(uint32_t land_id) const;
    static bool isMyLgeionLand(uint32_t land_id);
    uint32_t getZoneOccupyLandCount(uint32_t zone_id) const;

    // --- Auctions and notices ---
    bool isAuctionLand(uint32_t land_id) const;  // the player's legion has bid on it
    uint32_t getZoneAuctionLandCount(uint32_t zone_id) const;
    // `price` is the whole bid, `activeGlory` the part of it that is paid with active glory.
    void landWarAuction(uint32_t land_id, uint32_t price, uint32_t activeGlory, Callback<> callback = {});
    void handlerAuctionNotice(const XMO_Land_War_Auction_Notice& notice);
    void handlerAuctionFailedNotice(const XMO_Land_War_Auction_Failed_Notice& notice);
    void handleLandWarNotice(const Ref<XMO_Land_War_Notice>& notice) { _notices.push_back(notice); }
    void showNotice();  // shows the oldest notice

    // --- Battles ---
    const std::vector<Ref<Battle>>& battleInfo() const;
    Ref<Battle> battleOn(uint32_t land_id) const;
    bool isBattleLand(uint32_t land_id) const { return battleOn(land_id) != nullptr; }
    void setBattleInfo(const Ref<Battle>& battle);
    std::vector<LandWarBattleInfo> getLandWarKnockoutBattleInfo() const;
    std::vector<LandWarBattleInfo> getLandWarFinalBattleInfo() const;
    static std::vector<LandWarBattleInfo> getLandWarArmyBattleInfo();  // battles for the legion's own lands
    void getBattleInfoDetail(uint32_t land_id,
                             Callback<const std::vector<LandWarBattleDetailInfo>&> callback);
    static bool inFinalTeam(const Battle& battle);
    static bool canPlayFinal(const Battle& battle);
    bool hasFianl() const;

    // --- Tickets and locked tanks ---
    uint32_t getLeftKnockoutTicketByLandID(uint32_t zone_id, uint32_t land_id) const;
    bool hasUsedItsTickets(uint32_t battle_type, uint32_t land_id) const;
    void setTicket(const Ref<XMO_Land_War_Ticket>& ticket);
    void setFinalTicket(const XMO_Land_War_Final_Ticket& used);
    const LandWarTankLockInfo* isLockTank(uint32_t model_id) const;
    // Returns the model of the tank that may only be used in battles for this land, or 0.
    uint32_t hasLockTankByLandID(uint32_t land_id) const;
    void addLockTank(uint32_t model_id, uint32_t land_id);
    void handleLandWarLockTank(const Ref<XMO_Land_War_Tank>& tank);

    // --- The ready room of a final (a request is ignored while another one is pending) ---
    void getLandWarVsInfo(uint32_t land_id, Callback<const Ref<XMO_Land_War_Vs_Info>&, uint32_t> callback,
                          Callback<> failed = {});
    static void setLeaveLandWarVsInfo(uint32_t land_id);
    void handleLandWarVsInfoChange(const Ref<XMO_Land_War_Vs_Info_Change>& change) {
        signalFinalChanged.execute(change);
    }

private:
    void setLocks(const std::vector<Ref<XMO_Land_War_Tank>>& tanks);
    bool nowIn(std::initializer_list<uint32_t> stages) const;
    bool isOutdated() const;
    void updateTankCD();
    void updateStageEnd();
    void onLegionChanged();

    Ref<XMO_Land_War_Stages> _stage;
    uint32_t _stageChangeCount = 0;
    Countdown _seasonEnd{0}, _nextSeason{0}, _seasonWarEnd{0};
    std::vector<LandWarStageInfo> _stageInfos;  // one per zone, sorted by the start of its next stage
    std::optional<uint32_t> _lastStage;
    Lands _landInfos;
    Ref<XMO_Land_Infos> _landInfoXmo;
    bool _needGetLandInfo = true;
    std::vector<LandWarTankLockInfo> _lockTanks;
    std::deque<Ref<XMO_Land_War_Notice>> _notices;
};

inline LandWarManager& landWar() { return *LandWarManager::instance(); }
