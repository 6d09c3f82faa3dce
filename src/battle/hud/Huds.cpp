// Four battle types have a panel of their own below the clock.
#include "battle/hud/Huds.h"

#include "battle/GameplayWorld.h"
#include "battle/PlayerStatisticObject.h"
#include "battle/hud/HUD.h"
#include "battle/hud/HudParts.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"

namespace {

const ScreenLayout FindAndKeep{LayoutName{"hud"}.row("findandkeep"), {}},
    DeathMatch{LayoutName{"hud"}.row("death_match"), {}}, LandWar{LayoutName{"hud"}.row("land_war"), {}},
    Domination{LayoutName{"hud"}.row("domination"), {}};

// Base of the HUDs with a panel. It builds the panel and gives the derived classes access to its
// children by name. Their showStanding methods compare the new figures with the last ones shown
// before they touch a view.
class HUDWithPanel : public HUD {
protected:
    HUDWithPanel(GameplayWorld& world, const ScreenLayout& panel)
        : HUD(world), _group(hud::build(panel, *_ui)) {
        _linesY = 96;
        _ui->group2D()->insert(_group->group2D(), 1);  // drawn behind the clock, which overlaps it
    }
    // The reference stays valid because the panel owns the child. A name that the layout lacks
    // throws in hud::child.
    UIText& text(std::string_view name) const { return *hud::child<UIText>(*_group, name); }
    // A target of 0 gives an empty bar rather than a division by zero, thanks to shareOf.
    void fill(std::string_view name, double part, double whole) const {
        hud::setShare(*hud::child<UIImage2D>(*_group, name), hud::shareOf(part, whole));
    }
    // The player's own team is the one whose id equals `blueFlagTeam`; the panels decide by this
    // which side a team's figures belong to.
    bool isOwn(const GameplayWorld::Team& team) const { return team.team_id == world().blueFlagTeam; }

    const Ref<UIView> _group;
};

// The battle type "find and keep". Shows how many of the diamonds, or how much of the fund, the player holds,
// and the total. The top bar doesn't show this number again. The clock is hidden near the end.
class HUDFAK : public HUDWithPanel {
public:
    explicit HUDFAK(GameplayWorld& world) : HUDWithPanel(world, FindAndKeep) {
        (findsDiamonds() ? _diamond : _fund).text->setVisible(false);
    }

private:
    void showGains(const PlayerStatisticObject& gains) override {
        // The base class still has to show the other gains; only the number in the panel is added
        // here.
        HUD::showGains(gains);
        const int32_t kept = std::max(findsDiamonds() ? gains.picked_diamond : gains.picked_fund, 0);
        if (hud::updateIfChanged(_fundNumber, kept))
            text("findandkeep_text").setText(LT(kept, style(), {"ALIGN_RIGHT", "NUMBER_ICON_NORMAL"}));
    }
    bool findsDiamonds() const { return world().kind().goal == BattleKind::DIAMONDS; }
    const char* style() const { return findsDiamonds() ? "number.diamond" : "number.fund"; }
    void showStanding(const GameplayWorldStatisticObject& standing) override {
        if (hud::updateIfChanged(_total, std::max(standing.FAKTotalCnt, 0)))
            text("findandkeep_totle_text").setText(LT(*_total, style(), {"NUMBER_ICON_NONE", "ALIGN_LEFT"}));
    }
    void updateTimeText() override {
        if (_countdownSinceMs ||
            secondsLeft() >= Configuration::serverSetting.find_and_keep_timer_hide_number)
            return HUD::updateTimeText();
        if (!std::exchange(_isTimeHidden, true)) _timeText->show("??");
    }

    // Empty until the first update, so that even a first value of 0 counts as changed and is
    // shown.
    std::optional<int32_t> _fundNumber, _total;
    bool _isTimeHidden = false;
};

// Shows the race to the kill target between the player's own team and the best of the others.
class HUDDM : public HUDWithPanel {
public:
    explicit HUDDM(GameplayWorld& world) : HUDWithPanel(world, DeathMatch) {
        text("total_value").show(world.killTarget);
    }

private:
    void showStanding(const GameplayWorldStatisticObject& standing) override {
        uint32_t own = 0, other = 0;
        for (const auto& team : standing.team) {
            uint32_t& side = isOwn(*team) ? own : other;
            // Keeps the highest count on each side: if the other teams have 3 and 7 kills, the red
            // side shows 7.
            side = std::max(side, team->killed_cnt);
        }
        if (!hud::updateIfChanged(_kills, std::array{own, other})) return;
        text("green_value").show(own), fill("progress_green", own, world().killTarget);
        text("red_value").show(other), fill("progress_red", other, world().killTarget);
    }

    std::optional<std::array<uint32_t, 2>> _kills;
};

class HUDLanWar : public HUDWithPanel {
public:
    // The fund and the diamonds give way to the battle score picked up, which is what counts
    // towards the target here.
    explicit HUDLanWar(GameplayWorld& world) : HUDWithPanel(world, LandWar) {
        text("total_value").show(world.battleScoreTarget);
        _fund.text->setVisible(false), _diamond.text->setVisible(false);
        _pickedBattleScore.text->setVisible(true);
    }

private:
    void showStanding(const GameplayWorldStatisticObject& standing) override {
        std::array<uint64_t, 6> points{};  // battle score and total points of each team
        // Three teams at most, since each takes two of the six places. Places without a team stay
        // 0.
        for (size_t i = 0; i < std::min<size_t>(standing.team.size(), 3); ++i)
            points[2 * i] = standing.team[i]->battle_score,
                       points[2 * i + 1] = world().kind().points(*standing.team[i]);
        // `_points` only detects a change. The figures drawn come from the world's ranking, which
        // showTeams fetches itself.
        if (hud::updateIfChanged(_points, points)) showTeams();
    }
    void showTeams() {
        static constexpr const char* TEAM_SCORE_COLOR[] = {"#96be5d", "#b42930", "#2d83cc"};
        LTPieces line;
        // Each part of the line has its own colour, so the parts are laid out separately and
        // joined into one text.
        const auto append = [&](const std::string& words, const char* colour) {
            std::ranges::move(LT(words, "T28", {colour, "ALIGN_CENTER", "FONT_MIX"}),
                              std::back_inserter(line));
        };
        // Teams appear in the order of the ranking, with the separator before each one except the
        // first.
        for (const auto& team : world().updateTeamRank()) {
            const uint64_t total = world().kind().points(*team);
            if (!line.empty()) append(LTString("HUD_VS"), "#d8dacd");
            append(" " + std::to_string(total) + " ",
                   TEAM_SCORE_COLOR[hud::teamColour(team->team_id, world().blueFlagTeam)]);
            // The other teams appear only in the line of totals; the number and the two bars below
            // belong to the player's own team.
            if (!isOwn(*team)) continue;
            text("green_value").show(total);
            // Both bars are measured against the same target, so the one for the total can be
            // compared with the one for the battle score alone.
            fill("progress", team->battle_score, world().battleScoreTarget);
            fill("progress_purple", total, world().battleScoreTarget);
        }
        text("vs_value").setText(line);
    }

    std::optional<std::array<uint64_t, 6>> _points;
};

class HUDDomination : public HUDWithPanel {
public:
    explicit HUDDomination(GameplayWorld& world) : HUDWithPanel(world, Domination) {
        _group->addToParent(_top.get());  // the scope hides everything in `_top`
        // The new parent has views of its own, so the panel is put behind them again.
        _top->group2D()->insert(_group->group2D(), 0);
        _linesY = 121;
        // Fills both sides from an empty team, so the panel doesn't show the layout's own texts
        // until the first standing arrives.
        for (const bool own : {true, false}) showTeam(own, {});
    }

private:
    void showTeam(bool own, const GameplayWorld::Team& team) {
        // With a target of 1000, 450 points read "45.0%". Points beyond the target still read
        // "100.0%".
        const double won = hud::shareOf(team.domination_win_point, world().dominationWinPointTarget);
        text(own ? "my_team_text" : "enemy_team_text").show(hud::percent(100 * std::min(won, 1.0)));
        fill(own ? "blue" : "red", team.domination_value, 100);
    }
    void showStanding(const GameplayWorldStatisticObject& standing) override {
        // Place 0 holds the state, 1 and 2 the own team's points and value, 3 and 4 those of the
        // opponent. This expects two teams, since any further one would overwrite places 3 and 4.
        std::array<uint32_t, 5> shown{standing.domination_state};
        for (const auto& team : standing.team) {
            const size_t side = isOwn(*team) ? 1 : 3;
            shown[side] = team->domination_win_point, shown[side + 1] = team->domination_value;
        }
        if (!hud::updateIfChanged(_shown, shown)) return;
        for (const auto& team : standing.team) showTeam(isOwn(*team), *team);
        setDominationIcon(standing.domination_state);
    }
    // Shows who holds the point, both in the panel and on the battlefield. Blue stands for the
    // player's own team, whatever its number.
    void setDominationIcon(uint32_t state) {
        using enum DOMINATION_STATE;
        const auto show = [&](const std::string& icon, std::optional<DOMINATION_COLOR> colour) {
            hud::child<UIImage2D>(*_group, "icon")->setFileName("hud/Domination_" + icon);
            // Without a colour, as during a fight, the point on the battlefield keeps the one it
            // had.
            if (colour && world().map()) world().map()->displayObject().showDominationPoint(num(*colour));
        };
        if (state == DOMINATION_TEAM_STATE_NOT_OCCUPIED) return show("Null", DOMINATION_COLOR::WHITE);
        if (state == DOMINATION_TEAM_STATE_FIGHT) return show("Battle", {});
        // Every state not handled above, apart from TEAM1, counts as held by team 2.
        const uint32_t holder = state == DOMINATION_TEAM_STATE_TEAM1 ? 1 : 2;
        holder == world().blueFlagTeam ? show("Blue", DOMINATION_COLOR::BLUE)
                                       : show("Red", DOMINATION_COLOR::RED);
    }
    void updateTimeText() override {
        HUD::updateTimeText();
        const uint32_t round = world().dominationRebornRoundSec;
        // Counts down to the next round of rebirths: with rounds of 30 seconds, 125 seconds left
        // give 5, and 119 give 29. A round length of 0 shows 0, since the remainder would be
        // undefined.
        if (hud::updateIfChanged(_shownRound, round ? secondsLeft() % round : 0))
            text("time_text")
                .show(replaceFirst(LTString("DOMINATION_REBORN_ROUND_TIME"), "#{time}",
                                   std::to_string(*_shownRound)));
    }

    std::optional<uint32_t> _shownRound;
    std::optional<std::array<uint32_t, 5>> _shown;
};

}  // namespace

void Huds::preloadResource() { HUD::preloadResource(); }

// A kind without a panel of its own gets the plain HUD.
Ref<BattleHud> Huds::hud(GameplayWorld& world, Kind kind) {
    switch (kind) {
        case Kind::HUDFAK:
            return make<HUDFAK>(world);
        case Kind::HUDDM:
            return make<HUDDM>(world);
        case Kind::HUDLanWar:
            return make<HUDLanWar>(world);
        case Kind::HUDDomination:
            return make<HUDDomination>(world);
        default:
            return make<HUD>(world);
    }
}
