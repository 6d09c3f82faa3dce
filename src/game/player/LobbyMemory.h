#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Group_Notice;
struct XMO_Thumbnail_List;

// What the lobby's pages remember while they are closed.
class LobbyMemory : public Single<LobbyMemory> {
public:
    std::string search_key;          // keyword of a legion search that has no answer yet
    bool search_first_army = false;  // the search page has been opened
    bool is_season = false;          // the leaderboards show the season's lists

    // What the main page shows about the season.
    Ref<XMO_Thumbnail_List> mainSeasonList;
    bool needSendMainSeasonList = false;  // the list is out of date
    Ref<XMO_Group_Notice> groupNotice;
    bool needShowSeasonAvatar = false;

    bool needShowMainUISale = true, isShowSale = false;
    bool needShowOptionUserInfoPrompt = false, needShowOptionNewsPrompt = false;
    uint32_t last_select_battle_play_mode = 0;
    bool show_3g_download = false;                           // the tip about mobile data has been shown
    bool isMapDownloaded = false, isTankDownloaded = false;  // true once the download has started

    // These two keep their values when the game returns to the splash screen.
    static bool& needUpdatePurchase();   // the store has not been asked for owned purchases yet
    static bool& bLumbrakeRandomName();  // the naming dialog has filled in a random name

    void updateServerSeasonlist();  // called about once a second
};

inline LobbyMemory& lobbyMemory() { return *LobbyMemory::instance(); }
