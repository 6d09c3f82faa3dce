#pragma once
#include <optional>

#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIText;
struct XMO_Team_Base_Member;

// Covers a card of the battle page with the player's team, or shows the bar for the wait in the queue. The
// card supplies the contents, and handles the buttons.
class BattleLegionTeamUI : public UIViewContainer2D {
public:
    static constexpr uint32_t FOUR_PLAYER_MODE = 1, THREE_PLAYER_MODE = 3;
    BattleLegionTeamUI();
    static const ScreenLayout Layout;

    // Resets the panel to four free places. The functions below add to that.
    void reSetLegionTeamView();
    void setMode(uint32_t mode);
    size_t places() const { return _mode == THREE_PLAYER_MODE ? 3 : 4; }
    void showLandName(uint32_t land_id);
    void showCountdown(const std::string& time);
    void setTeamMember(size_t place, const XMO_Team_Base_Member& member);  // `place` counts from 0
    void setVirtualTeamMember();  // shows the player alone, before the game server knows of a team
    void showInviteButton(size_t place);
    void showStartButton(const std::string& key, bool enabled);
    void showFuel(uint32_t cost);  // shows the fuel cost beside the start button
    void showWaitingForLeader();
    void showMatching(std::optional<int32_t> expectedSeconds, bool mayStop);
    void showMatchingTime(int64_t seconds);
    void hideTeam();  // shows the card behind the panel

private:
    Ref<UIView> place(size_t index) const;
    void forwardToCard(UIButton2D& pressed);

    uint32_t _mode = FOUR_PLAYER_MODE;
    Ref<UIView> _team, _matching, _countdown, _ready, _invite, _invite3;
    Ref<UIText> _landName, _countdownText, _hint, _startText, _fuel, _expected, _time, _stopText;
    Ref<UIButton2D> _start;
};
