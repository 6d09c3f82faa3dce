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

// The battle page: a row of cards for the play mode with which it is entered, or which it has shown last. It
// owns the one team panel, and lends it to a card.
class BattleUI : public UISprite, public Page, public SingleView<BattleUI> {
public:
    static constexpr double Margin = 24, Gap = 8;  // of a row of cards, in units: two fill a phone
    BattleUI(std::optional<BATTLE_PLAY_MODE> mode, std::optional<uint32_t> activity);
    static const ScreenLayout Layout;

    BATTLE_PLAY_MODE mode() const { return _mode; }
    bool is_back() const { return instance() != this; }  // a fresh page is taking its place
    void setListView();
    static void appendCard(UIScrollBar2D& list, const Ref<UIView>& card);

    BattleLegionTeamUI& legion_team() const { return *_legion_team; }
    BattleListItem* teamHost() const;  // the card that holds the panel
    void addLegionTeamView(BattleListItem& entry);
    void clearLegionTeamView();
    void addMessage(const std::string& key, const std::string& playerName = {});

    void afterPlace() override;
    std::string modeWord() const override;
    void lockExceptBy(std::string_view control) override;  // "battle_button": that of the first card
    void showHand() override;
    void removeHand() override;

    void update(double dt) override;
    void dispose() override;

private:
    // What the cards stand for. Once it is another, they are made anew.
    struct Content {
        BATTLE_PLAY_MODE mode{};
        uint32_t army_id = 0;  // only a legion's members can form teams
        uint32_t level = 0;    // where it opens cards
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
    static bool eventInvites();

    void onTabButtonClicked(UIButton2D& tab);
    void onTaskButtonClicked();
    void onLogButtonClicked();
    void onGoLandButtonClicked();

    struct Message {
        double time;  // seconds left
        Ref<UIView> view;
    };

    const std::optional<uint32_t> _activity;  // whose card he has come for
    BATTLE_PLAY_MODE _mode{};
    std::optional<Content> _content;  // nothing before the first list
    Ref<XMO_Team_Base_Info> _team;    // that is shown
    double _battleScrollButtonY = 0;  // of the cards in the list, in units
    std::vector<Ref<BattleListItem>> _entries;
    std::deque<Message> _messages;  // the oldest first
    RankTip _rankTip{*this};
    Ref<BattleLegionTeamUI> _legion_team;
    Ref<BattleListEquipItem> _equip_info;  // null without a tank
    Ref<UIView> _battle_landtipView, _battle_readyView;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _help;
    Ref<UIView> _taskButton, _landWarButtons, _eventBadge;
};
