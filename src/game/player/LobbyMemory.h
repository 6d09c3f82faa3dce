#pragma once
#include <optional>
#include <string>
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Army_Info;
struct XMO_Army_List;
struct XMO_Group_Notice;
struct XMO_State_Data;
struct XMO_Thumbnail_List;

// What screens park while they are closed.
class LobbyMemory : public Single<LobbyMemory> {
public:
    static constexpr uint32_t PERSONAL_INFO_TYPE_NO_BACK_HAS_LEIGION = 0,
                              PERSONAL_INFO_TYPE_NO_BACK_NO_LEIGION = 1,
                              PERSONAL_INFO_TYPE_HAS_BACK_NO_LEIGION = 2;
    static constexpr uint32_t LEGION_INFO_TYPE_SCORE = 0, LEGION_INFO_TYPE_LEGION_VS_LEGION = 1,
                              LEGION_INFO_TYPE_GLOBAL_CLASH = 2;
    uint32_t PersonalInfoType = 0, LegionInfoType = 0;

    // The player whose statistics are looked at.
    uint32_t state_id = 0;
    const Ref<XMO_State_Data>& stateData() const { return _stateData; }
    int64_t stateDataTimeStamp() const { return _stateDataTimeStamp; }  // when it came, on the frame clock
    void setStateData(Ref<XMO_State_Data> data);

    // Legions that are looked at or searched.
    uint32_t army_detail_id = 0;
    Ref<XMO_Army_Info> army_details;
    Ref<XMO_Army_List> army_list, search_army_list;
    std::string search_key;
    bool search_first_army = false;
    bool is_season = false;  // the leaderboards show the season's lists

    // The season on the main page.
    Ref<XMO_Thumbnail_List> mainSeasonList;
    void setMainSeasonList(const Ref<XMO_Thumbnail_List>& list);  // and tells:
    Signal<> signalMainSeasonList{"LobbyMemory.signalMainSeasonList"};
    bool needSendMainSeasonList = false;  // it is out of date
    Ref<XMO_Group_Notice> groupNotice;
    bool needShowSeasonAvatar = false;

    bool needShowMainUISale = true, isShowSale = false;
    bool needShowOptionUserInfoPrompt = false, needShowOptionNewsPrompt = false;
    uint32_t last_select_battle_play_mode = 0;
    bool show_3g_download = false;                           // the tip about mobile data has been shown
    bool isMapDownloaded = false, isTankDownloaded = false;  // their downloads have been started

    // These two outlast a return to the splash screen.
    static bool& needUpdatePurchase();   // the store has not been asked for owned purchases yet
    static bool& bLumbrakeRandomName();  // the naming dialog has filled in a random name

    void updateServerSeasonlist();  // about once a second

private:
    Ref<XMO_State_Data> _stateData;
    int64_t _stateDataTimeStamp = 0;
};

inline LobbyMemory& lobbyMemory() { return *LobbyMemory::instance(); }
