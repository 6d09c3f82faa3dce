#pragma once
#include <optional>

#include "content/LT.h"
#include "data/BattleCodes.h"
#include "screens/matching/TeamPlaces.h"
#include "ui/core/UIViewContainer2D.h"

class BattleLegionTeamUI;
class BattleUI;
struct BattleEntryCheck;
class DownloadItem;
class UIButton2D;
class UIText;

// The base class of the battle page's cards. It handles joining the battle, the team that is shown instead of
// the card, and the wait in the queue.
class BattleListItem : public UIViewContainer2D {
public:
    static const ScreenLayout Layout;

    uint32_t activityID() const { return _activityID; }  // id of the event; 0 if the card shows no event
    UIButton2D& button() const { return *_button; }
    void initViews();  // shows the card without the team panel, and updates it
    void refresh() override;

    // Returns whether the player's team belongs on this card. `pushed` is true when the game server has sent
    // the team, and false when the list is being built.
    virtual bool isFor(const XMO_Team_Base_Info&, bool /*pushed*/) const { return false; }
    // Whether the team panel must be closed before the loadout can be changed.
    virtual bool locksLoadout() const { return false; }
    void setMembersView(const Ref<XMO_Team_Base_Info>& team);
    bool hasTeam() const { return _legionTeamInfo != nullptr; }
    void forgetTeam();
    void stopMatch();

    // Returns a text such as "TIER II·TIER III·TIER IV" or, if `all` is false, "TIER II - TIER IV".
    static std::string getTankTierText(const std::vector<std::string>& groupIds, bool all = true);

protected:
    BattleListItem(uint32_t battleType, uint32_t activityID, BattleUI& page);

    // --- For subclasses to override ---
    virtual void layOut() = 0;  // shows the parts that this card needs; all are hidden when it is called
    virtual void enterBattle();
    virtual bool waitsForMap() const { return false; }
    virtual std::optional<int64_t> timeLeft() const { return {}; }  // ms
    virtual void customizePanel(BattleLegionTeamUI&) {}
    virtual void previewClosed() {}
    virtual void onTipClicked() {}

    // --- For subclasses to use ---
    void show(std::initializer_list<std::string_view> parts, bool visible = true);
    Ref<UIText> text(std::string_view part) const;
    void showPicture(const std::string& path);
    void showFuel();
    void showLock(uint32_t level);
    void showTiers(const std::string& groupIds, bool all);
    void showToggle(bool visible, bool leaves = false);
    void showAsTeamCard();  // its button opens the team panel instead of joining a battle
    static LTPieces withTickets(const std::string& name, const char* style, uint32_t left, uint32_t total);

    BattleEntryCheck entryCheck(bool withTeam = false) const;
    void joinBattle();
    void setMatchingView();
    bool showsQueue() const { return _startMatching; }

    BattleUI& _battleUIView;
    const uint32_t _battleType, _activityID;
    uint32_t _map_id = 0, _land_id = 0;
    Ref<UIButton2D> _button;

private:
    void onJoinBattleButtonClicked();
    void onCreateTeamClicked();
    void showPreview();
    void onInviteButtonClicked();
    void onTeamPrepareBattleClicked();
    void onStopMatchingClicked();

    BattleLegionTeamUI* hostedPanel() const;
    BattleLegionTeamUI& takePanel();
    BattleLegionTeamUI& showPanel();
    void setButtonState(BattleLegionTeamUI& panel);
    void showQueue(BattleLegionTeamUI& panel);
    bool isTeamLeader() const;
    void initDownload();
    void showTime(int64_t ms);

    Ref<XMO_Team_Base_Info> _legionTeamInfo;
    TeamPlaces _places;
    bool _startMatching = false;
    Ref<DownloadItem> _downloadItem;
    Ref<UIView> _team_button;  // null on a card without teams
};
