#pragma once
#include "data/BackInfo.h"
#include "lobby/Page.h"
#include "screens/kit/StandingsWatch.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIText;

// The leaderboards, with four tabs for the players and four for the legions. A mode is a constant of
// PrevLeaderBoardStatus.
class LeaderBoardUI : public UISprite, public Page {
public:
    static constexpr const char *LEGION_BUTTON = "legion_button", *PERSONAL_BUTTON = "personal_button",
                                *SEASON_MY_BUTTON = "Small_Button_1", *SEASON_SMALL_BUTTON = "Small_Button_2",
                                *GLOBLE_SMALL_BUTTON = "Small_Button_3", *HOF_SMALL_BUTTON = "Small_Button_4";

    explicit LeaderBoardUI(std::optional<PrevLeaderBoardStatus> status);

    // Called by the cards of the hall of fame. The back key returns to them.
    void enterHofLegionInfoMode(uint32_t army_id);
    void enterHofPersonInfoMode(uint32_t role_id);
    uint32_t mode() const { return _mode; }

    void afterPlace() override;
    std::string modeForLog() const override;
    std::any saveState() const override;
    void update(double dt) override;
    void dispose() override;
    static const ScreenLayout Layout;

private:
    void selectButton(const std::string& type, const std::string& tab);
    void enterTab(const std::string& type, const std::string& tab);
    void enterMode(uint32_t mode, std::optional<uint32_t> key = {},
                   std::optional<PrevScrollStatus> scrollStatus = {});
    void onTypeClicked(UIButton2D& button);
    void onTabClicked(UIButton2D& button);

    const std::optional<PrevLeaderBoardStatus> _status;
    std::string _select_button, _select_sub_button;
    std::map<std::string, std::string> _lastTab{{LEGION_BUTTON, SEASON_MY_BUTTON},
                                                {PERSONAL_BUTTON, SEASON_MY_BUTTON}};
    uint32_t _mode = 0;
    std::optional<uint32_t> _key;  // id of the legion or player whose hall of fame page is open
    StandingsWatch _standings;
    Ref<UIView> _content, _types, _tabs;
    Ref<UIText> _title, _firstTab;
};
