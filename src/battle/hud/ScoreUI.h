#pragma once
#include <map>
#include <optional>

#include "ui/core/UISprite.h"

class GameplayWorld;
class HUD;
class PlayerScoreObject;
class ScreenLayout;
class UIButton2D;
class UIImage2D;
class UIText;
namespace battle {
class Player;
}

// The scoreboard, which is also the death dialog with the button for an immediate rebirth, and the final
// result of the battle.
class ScoreUI : public UISprite {
public:
    explicit ScoreUI(HUD& hud);

    struct Death {
        Callback<> payToReborn;
        double seconds;
        bool canPay;
    };
    void setTo(std::optional<Death> death);  // shows the scoreboard, with the death dialog if `death` is set
    bool isdead() const { return _death.has_value(); }
    void closeUI();  // called by the back key

    void addRow(battle::Player& tank);
    void removeRow(const battle::Player& tank);
    void update(double dt) override;

    static void preloadResource();
    static const ScreenLayout Layout;

private:
    struct Title {
        std::string_view key, colour = "COLOR_APRICOT", icon = {};
        bool operator==(const Title&) const = default;
    };
    void showRanking();
    Title showTeams();
    Title titleOfTeams(double ours, double theirs) const;
    Title titleAlone() const;
    void placeRow(const battle::Player& tank, size_t slot, size_t teamStart);
    void handleRevenge(int32_t playerId);
    void onContinueClicked();
    void onScoreButtonClicked();

    HUD& _hud;
    GameplayWorld& _world;
    std::map<int32_t, Ref<PlayerScoreObject>> _rows;
    std::optional<Death> _death;
    int64_t _deadSinceMs = 0;
    // The remaining seconds of the battle at the time of the rebirth. Only set in battles with rebirth
    // rounds.
    std::optional<int64_t> _rebornAtSecond;
    std::optional<int64_t> _shownSeconds;
    std::optional<Title> _shownTitle;
    std::optional<std::array<double, 5>> _shownValues;

    Ref<UIView> _group, _countdown, _deathViews, _deadTips, _alert, _emblem, _scoreButton;
    Ref<UIText> _title, _word, _deadText, _totalDiamond, _reviveText;
    Ref<UIImage2D> _resultIcon;
    Ref<UIButton2D> _continue, _dead;
};
