#pragma once
#include <deque>

#include "data/BattleCodes.h"
#include "lobby/Page.h"
#include "screens/kit/QuestButton.h"
#include "ui/core/UISprite.h"

class BattleLegionTeamUI;
class BattleListEquipItem;
class BattleListItem;
class UIButton2D;
class UIScrollBar2D;
class UIText;
struct BattleActivityInfo;
struct XMO_Land_War_Stages;
struct XMO_Team_Base_Info;

// The battle page, with a row of cards for the given play mode, or for the one shown last. It owns the only
// team panel, and adds it to the card whose team is shown.
class BattleUI : public UISprite, public Page, public SingleView<BattleUI> {
public:
    // The margin and the gaps of a row of cards, in layout units. Two cards fill a phone's screen.
    static constexpr double Margin = 24, Gap = 8;
    BattleUI(std::optional<BATTLE_PLAY_MODE> mode, std::optional<uint32_t> activity);
    static const ScreenLayout Layout;

    BATTLE_PLAY_MODE mode() const { return _mode; }
    bool is_back() const { return instance() != this; }  // whether a new page is replacing this one
    void setListView();
    static void appendCard(UIScrollBar2D& list, const Ref<UIView>& card);

    BattleLegionTeamUI& legion_team() const { return *_legion_team; }
    BattleListItem* teamHost() const;  // the card that holds the panel
    void addLegionTeamView(BattleListItem& entry);
    void clearLegionTeamView();
    void addMessage(const std::string& key, const std::string& playerName = {});

    void afterPlace() override;
    std::string modeForLog() const override;
    // Ignores `control`, and leaves only the first card's button unlocked.
    void lockExceptBy(std::string_view control) override;
    void showHand() override;
    void removeHand() override;

    void update(double dt) override;
    void dispose() override;

private:
    // The data that the cards show. When it changes, they are rebuilt.
    struct Content {
        BATTLE_PLAY_MODE mode{};
        uint32_t army_id = 0;  // only a legion's members can form teams
        uint32_t level = 0;    // the player's level; 0 in modes whose cards don't depend on it
        std::vector<Ref<BattleActivityInfo>> slots = {};
        Ref<XMO_Land_War_Stages> war = {};
        bool hasWarMaps = false;

        static Content current();
        bool operator==(const Content&) const = default;
    };

    void onBuilt() override;
    void refresh() override;
    void listen();
    void setdefault();
    void addEntry(const Ref<BattleListItem>& entry);
    void listLandWar();
    void showLandTip();
    void enterReadyView(uint32_t land_id);
    void bringIntoSight(const BattleListItem& entry);
    void showTeam(bool pushed);
    void followTeam();
    void stopMatch();
    void updateMessage(double dt);
    static bool hasJoinableEvent();

    void onTabButtonClicked(UIButton2D& tab);
    void onTaskButtonClicked();
    void onLogButtonClicked();
    void onGoLandButtonClicked();

    struct Message {
        double time;  // seconds left
        Ref<UIView> view;
    };

    const std::optional<uint32_t> _activity;  // the event whose card is scrolled into view
    BATTLE_PLAY_MODE _mode{};
    std::optional<Content> _content;  // empty before the first list
    Ref<XMO_Team_Base_Info> _team;    // the displayed team
    double _battleScrollButtonY = 0;  // the y of the cards in the list, in layout units
    std::vector<Ref<BattleListItem>> _entries;
    std::deque<Message> _messages;  // the oldest first
    RankTip _rankTip{*this};
    Ref<BattleLegionTeamUI> _legion_team;
    Ref<BattleListEquipItem> _equip_info;  // null if the player has no tank
    Ref<UIView> _battle_landtipView, _battle_readyView;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _help;
    Ref<UIView> _taskButton, _landWarButtons, _eventBadge;
};
