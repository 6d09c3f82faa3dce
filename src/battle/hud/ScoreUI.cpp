/*
 * Fills the scoreboard that also serves as the death dialog and as the final result. While the
 * board is visible, update() runs showRanking() on each call: it takes the current ranking from
 * the world, moves every tank's row to its slot and works out one title. `setTo` stores or clears
 * the death first, since the countdown, the title and the buttons all depend on it, and then
 * refreshes the board at once. Rows are kept by tank id and have to be added before the ranking
 * can place them. Texts are compared with the values last shown, so an unchanged frame writes
 * almost nothing.
 */
#include "battle/hud/ScoreUI.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/hud/HUD.h"
#include "battle/hud/HudParts.h"
#include "data/BattleInfo.h"
#include "data/rows/PlayerRows.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/DropIn.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIHeadImage2D.h"

using enum BATTLE_TYPE;

namespace {

// Vertical positions of the rows, from the top down. The length of each table is also the number
// of rows that can be visible.
constexpr double Score_FFA_Y[] = {110, 145, 180, 215, 250, 285, 320, 355};
// Two blocks of four rows, with a step of 54 instead of 35 between them. With a team size of 4,
// the second team starts at index 4, which is at 269.
constexpr double Score_TEAM_Y[] = {110, 145, 180, 215, 269, 304, 339, 374};
// Three blocks of three rows. The step between blocks is 45.
constexpr double Score_3TEAM_Y[] = {110, 145, 180, 225, 260, 295, 340, 375, 410};

constexpr const char* Flags[] = {"#A3D119", "#E0301E", "#2D83CC"};  // indexed by hud::Colour

// Three teams are tested first, because hasTeams() alone would not tell them from two teams.
std::span<const double> slotsOf(const BattleParameters& battle) {
    if (battle.kind().teams == 3) return Score_3TEAM_Y;
    return battle.hasTeams() ? Score_TEAM_Y : Score_FFA_Y;
}

// Shows only the columns that this battle type has. `view` is the heading or a row, and `ending` is the end
// of its child views' names.
void showColumns(const UIView& view, const BattleParameters& battle, const std::string& ending) {
    // A battle either has the columns for finding things or those for kills and deaths. The score
    // column is missing in both the first kind and in stronghold battles.
    const bool finds = battle.isFindAndKeep();
    for (const auto& [column, shown] : {std::pair("tank", finds),
                                        {"found", finds},
                                        {"score", !finds && battle.kind().goal != BattleKind::STRONGHOLD},
                                        {"killed", !finds},
                                        {"died", !finds}})
        hud::child(view, column + ending)->setVisible(shown);
}

// Null until both the result and its package are there, so callers test it before they read a
// field.
const XMO_GameResult_200* result() {
    return battleResults().gameResultInfo ? battleResults().gameResultInfo->gameResultPackage.get() : nullptr;
}

// The number by which teams are compared and which the board shows. In stronghold battles it is a
// percentage of the target: a share of 0.25 becomes 25.
double valueOf(const GameplayWorld& world, const GameplayWorld::Team& team) {
    const auto points = double(world.kind().points(team));
    return world.kind().goal == BattleKind::STRONGHOLD ? 100 * hud::shareOf(points, world.target()) : points;
}

// `side` is "green" or "red".
void showValue(const UIView& board, const GameplayWorld& world, const std::string& side,
               const GameplayWorld::Team& team) {
    // Outside land war, a side has a single text. The cast to an integer drops any fraction of the
    // points.
    const double value = valueOf(world, team);
    if (!world.isLandWar()) {
        const bool inPercent = world.kind().goal == BattleKind::STRONGHOLD;
        return hud::child<UIText>(board, side + "_team_score")
            ->show(inPercent ? hud::percent(value) : LTNumber(int64_t(value)));
    }
    // Builds the path of a nested view: "green" and "/total" give "land_war/green/total".
    const auto text = [&](const char* name) { return hud::child<UIText>(board, "land_war/" + side + name); };
    text("/total")->show(int64_t(value));
    text("/battle_score")->show(team.battle_score);
    text("/picked")->show(team.picked_battle_score);
}

// How many of the first places count as winners. The server's table is indexed by the number of
// players; a zero entry, or a number of players beyond the end of the table, gives one winner.
size_t winners(const GameplayWorld& world) {
    const auto& byPlayers = Configuration::serverSetting.ffa_winner;
    const size_t players = world.players().size();
    return players < byPlayers.size() ? std::max(byPlayers[players], 1u) : 1;
}

}  // namespace

// One tank's row.
class PlayerScoreObject : public UIViewContainer2D {
public:
    explicit PlayerScoreObject(const battle::Player& tank);
    void setText(const battle::Player& tank, size_t rank);

    static const ScreenLayout Layout;
    // Public because ScoreUI switches both marks from outside: the crown in placeRow() and the
    // revenge mark in handleRevenge().
    Ref<UIView> winner, revenge;

private:
    // Everything in the row that can change during the battle, gathered so that one comparison
    // decides whether the texts need to be written again.
    struct PlayerState {
        int64_t rank, score, found, killedCnt, deadCnt;
        bool operator==(const PlayerState&) const = default;
    };
    // Chosen once in the constructor and then used for every text of the row that is shown through
    // showIn().
    const std::string _color;
    std::optional<PlayerState> _playerState;  // the values being shown
    Ref<UIText> _rank, _score, _found, _killed, _died;
};

const ScreenLayout PlayerScoreObject::Layout{LayoutName{"score"}.row("row"),
                                             {{"winner_icon", &PlayerScoreObject::winner},
                                              {"revenge", &PlayerScoreObject::revenge},
                                              {"rank_text", &PlayerScoreObject::_rank},
                                              {"score_text", &PlayerScoreObject::_score},
                                              {"found_text", &PlayerScoreObject::_found},
                                              {"killed_text", &PlayerScoreObject::_killed},
                                              {"died_text", &PlayerScoreObject::_died}}};

PlayerScoreObject::PlayerScoreObject(const battle::Player& tank)
    : _color(tank.isOwner ? "COLOR_GREEN" : "COLOR_LIGHTKHAKI") {
    // The views have to be built before the lines below can look them up by name.
    Layout.build(*this);
    const GameplayWorld& world = tank.world;
    showColumns(*this, world, "_text");
    if (tank.isOwner) hud::child<UIImage2D>(*this, "line")->setFileName("kit/Row_Own");
    // Without teams, `!tank.isOwner` is the index itself: 0 (green) for the player and 1 (red) for
    // everyone else.
    const size_t side = world.hasTeams() ? hud::teamColour(tank.team, world.blueFlagTeam) : !tank.isOwner;
    hud::child<UIImage2D>(*this, "flag")->setColor(Flags[side]);
    // The player's own row is already green, so it needs no coloured light.
    hud::child<UIImage2D>(*this, "light")->setColor(tank.isOwner ? "#000000" : Flags[side]);
    // Levels count from 1, so a level equal to the size of the map is still valid. Level 0 or one
    // beyond the map leaves the layout's picture as it is.
    if (!world.isFindAndKeep() && GameTables::ROLE_RANK_MAP().size() >= tank.rankLevel && tank.rankLevel > 0)
        hud::child<UIImage2D>(*this, "rank")->setFileName("/ui/rank/Rank_" + std::to_string(tank.rankLevel));
    hud::child<UIHeadImage2D>(*this, "country_flag")
        ->loadHeadIcon(tank.countryCode, tank.role_id, tank.role_id == 0);
    HOFManager::setPlayerNickName(0, *hud::child<UIText>(*this, "name_text"), tank.role_id,
                                  LTName(tank.nickname), "T22", {_color, "FONT_MIX", "ALIGN_LEFT"});
    hud::child<UIText>(*this, "tank_text")
        ->showIn(_color, LTString(Labels::getTankNameByModelId(tank.tankInfo.tankModelID)));
}

// `rank` counts from 1, within the team if there are teams. placeRow() calls this on every
// refresh, so the comparison below is what keeps it cheap.
void PlayerScoreObject::setText(const battle::Player& tank, size_t rank) {
    const PlayerStatisticObject& counters = tank.statisticObject;
    const bool findsDiamonds = tank.world.kind().goal == BattleKind::DIAMONDS;
    const int64_t found = findsDiamonds ? counters.picked_diamond : counters.picked_fund;
    const int64_t score = counters.shownScore();
    if (!hud::updateIfChanged(_playerState,
                              {int64_t(rank), score, found, counters.killedCnt, counters.deadCnt}))
        return;
    _rank->showIn(_color, rank);
    _score->showIn(_color, score);
    _killed->showIn(_color, counters.killedCnt);
    _died->showIn(_color, counters.deadCnt);
    // Overrides what showColumns() has set for this text: a tank that has found nothing yet gets
    // an empty cell instead of a zero.
    _found->setVisible(tank.world.isFindAndKeep() && found > 0);
    if (_found->visible())
        _found->setText(LT(found, findsDiamonds ? "number.diamond" : "number.fund",
                           {"ALIGN_CENTER", "NUMBER_MODE_SMALL"}));
}

// A name with a slash is a view inside another one. The last two entries tie the layout's click
// handlers to methods, so renaming a handler has to be done in both places.
const ScreenLayout ScoreUI::Layout{LayoutName{"score"},
                                   {{"group", &ScoreUI::_group},
                                    {"death", &ScoreUI::_deathViews},
                                    {"dead_tips", &ScoreUI::_deadTips},
                                    {"score_button", &ScoreUI::_scoreButton},
                                    {"team_title", &ScoreUI::_title},
                                    {"alert", &ScoreUI::_alert},
                                    {"emblem", &ScoreUI::_emblem},
                                    {"emblem/word", &ScoreUI::_word},
                                    {"countdown", &ScoreUI::_countdown},
                                    {"countdown/dead_text", &ScoreUI::_deadText},
                                    {"total_diamond", &ScoreUI::_totalDiamond},
                                    {"dead/text", &ScoreUI::_reviveText},
                                    {"result_icon", &ScoreUI::_resultIcon},
                                    {"continue", &ScoreUI::_continue},
                                    {"dead", &ScoreUI::_dead},
                                    {"onContinueClicked", &ScoreUI::onContinueClicked},
                                    {"onScoreButtonClicked", &ScoreUI::onScoreButtonClicked}}};

// The rows have a layout of their own, which has to be preloaded in addition to the board's.
void ScoreUI::preloadResource() {
    Layout.preload();
    PlayerScoreObject::Layout.preload();
}

ScoreUI::ScoreUI(HUD& hud) : _hud(hud), _world(hud.world()) {
    Layout.build(*this);
    showColumns(*this, _world, "_title");
    hud::child<UIText>(*this, "score_title")
        ->show(LTString(_world.isLandWar() ? "TW_BF_INFO_PURPLE" : "SCORE_EXPLOIT"));
    hud::child<UIText>(*this, "found_title")
        ->show(LTString(_world.kind().goal == BattleKind::DIAMONDS ? "HUD_STATS_DIAMONDS_GAINED"
                                                                   : "HUD_STATS_FUND_GAINED"));
    _deadText->setOutline(Glow{0xFFF0DC, 1, 6, 6, 16});
    hud::child(*this, "team")->setVisible(_world.hasTeams());
    hud::child(*this, "land_war")->setVisible(_world.isLandWar());
    // Nine rows reach down to 410 instead of 374, so the group and its background are made higher
    // and the whole group is moved down.
    if (_world.kind().teams == 3) {
        constexpr double Height = 513, BelowTheStrip = 14;
        _group->setHeight(Height);
        _group->setAlignPointY(_group->alignPointY() + BelowTheStrip);
        hud::child<UIImage2D>(*_group, "background")->setXmlHeight(Height);
        // Gives each child the value that it already has. What matters is the call to the setter
        // after the group's height has changed.
        for (const auto& child : _group->children()) child->setAlignPointY(child->alignPointY());
    }
    const UIWindow& window = uiWindow();
    hud::child(*_scoreButton, "key")->setVisible(Configuration::controllerType() != Configuration::TOUCH);
    if (window.isIPHONEX()) _scoreButton->setAlignPointY(_scoreButton->alignPointY() + 30);
    // On a large tablet, the button that closes the scoreboard is at the place of the one that opens it.
    if (window.isIPADPRO()) _scoreButton->setAlignPointPosition({10, 290});
    NotifyCenter::instance()->revengeEvent.add(this, &ScoreUI::handleRevenge);
}

// A second call for the same id finds the existing row and does nothing. The row gets its position
// and its numbers later, from placeRow().
void ScoreUI::addRow(battle::Player& tank) {
    Ref<PlayerScoreObject>& row = _rows[tank.id];
    if (!row) (row = make<PlayerScoreObject>(tank))->addToParent(_group.get());
}

// extract() takes the entry out of the map but keeps the row alive in `row` until it has left its
// parent. An unknown id gives an empty node, and nothing happens.
void ScoreUI::removeRow(const battle::Player& tank) {
    if (const auto row = _rows.extract(tank.id)) row.mapped()->removeFromParent(true);
}

// At most one row has the mark. An id without a row clears the mark everywhere.
void ScoreUI::handleRevenge(int32_t playerId) {
    for (const auto& [id, row] : _rows) row->revenge->setVisible(id == playerId);
}

void ScoreUI::setTo(std::optional<Death> death) {
    _death = std::move(death);
    // The starting point for the countdown without rebirth rounds, and for the delay in
    // onContinueClicked().
    _deadSinceMs = frameClock();
    // In some battles, all dead tanks return together at the end of a round. The time of the rebirth is
    // rounded to the end of a round, so that the countdown agrees with the panel below the clock.
    const uint32_t round = _world.dominationRebornRoundSec;
    _rebornAtSecond.reset();
    // For example, with rounds of 20 seconds, 125 seconds left and a rebirth in 7, 118 / 20 = 5.9
    // is rounded to 6. The tank returns when 120 seconds are left, so the countdown starts at 5.
    // The test of `round` also prevents a division by zero.
    if (_death && round)
        _rebornAtSecond = round * std::lround((_world.frameSync.gameLeftTime() - _death->seconds) / round);
    // A dead player can't simply close the board, so this button gives way to the one for the
    // rebirth.
    _continue->setVisible(!_death);
    for (UIView* view : std::initializer_list<UIView*>{_dead.get(), _countdown.get(), _deathViews.get()})
        view->setVisible(isdead());
    _scoreButton->setVisible(!_death && !_world.gameOver());
    if (_death) {
        _totalDiamond->show(std::max<int64_t>(_world.roleDiamond, 0));
        _dead->setEnabled(_death->canPay);
        _deadTips->setVisible(!_death->canPay);
        if (_world.rebornPayMoney > 0) {
            _reviveText->show(LTString("DIALOG_REVIVE_TANK") + "#{price}",
                              {{"price",
                                {_world.rebornPayMoney, "number.diamond",
                                 LTOptions{"NUMBER_MODE_SMALL", "NUMBER_COLOR_BLACK"}}}});
        } else {
            _reviveText->show(LTString("TUTORIAL_FREEREVIVE"));
        }
    }
    setVisible(true);
    // Refreshes at once, so that the board doesn't show the old ranking or title until the next
    // update().
    showRanking();
}

void ScoreUI::update(double dt) {
    if (visible()) showRanking();
    // A hidden board still updates its views as long as needUpdatePrimitive() asks for it.
    if (visible() || needUpdatePrimitive()) UISprite::update(dt);
}

void ScoreUI::showRanking() {
    if (_death) {
        // Rebirth rounds follow the clock of the battle, other deaths the frame clock. For
        // example, 10 seconds and 2500 ms since the death give 10 - 2 = 8.
        const int64_t left = _rebornAtSecond
                                 ? int64_t(_world.frameSync.gameLeftTime()) - *_rebornAtSecond
                                 : int64_t(_death->seconds) - (frameClock() - _deadSinceMs) / 1000;
        // The rebirth may come a little after the countdown ends, so the text stops at 0 and
        // doesn't turn negative.
        if (hud::updateIfChanged(_shownSeconds, std::max<int64_t>(left, 0))) _deadText->show(*_shownSeconds);
    }
    const auto& ranking = _world.updatePlayersRank();
    // Without teams, the place in the ranking is the slot. With teams, showTeams() places the
    // rows, as it needs a block for each team.
    if (!_world.hasTeams()) {
        for (size_t place = 0; place < ranking.size(); ++place) placeRow(*ranking[place], place, 0);
    }
    const Title title = _world.hasTeams() ? showTeams() : titleAlone();
    // The views below depend on the title alone, so they keep their state until it changes.
    if (!hud::updateIfChanged(_shownTitle, title)) return;
    // Only the titles for a win, a defeat or a draw at the end have an icon. They are written on
    // the emblem, all others on the plain title line.
    const bool isResult = !title.icon.empty();
    (isResult ? _word : _title)->showIn(std::string(title.colour), LTString(std::string(title.key)));
    _title->setVisible(!isResult);
    // Red stands for both a death and an offline result, and the alert goes with either.
    _alert->setVisible(title.colour == "COLOR_RED");
    if (isResult) _resultIcon->setFileName("hud/" + std::string(title.icon));
    // Has to come before the emblem is made visible below. Otherwise the test would fail and the
    // emblem would appear without its drop.
    if (isResult && !_emblem->visible()) dropDown(*_emblem, 1, 1.9);
    _emblem->setVisible(isResult);
}

// Moves a tank's row to the position `slot`, counted from 0, or hides the row if there is no such position.
// `teamStart` is the position of the first tank in its team.
void ScoreUI::placeRow(const battle::Player& tank, size_t slot, size_t teamStart) {
    const auto found = _rows.find(tank.id);
    // The ranking may contain a tank that has no row.
    if (found == _rows.end()) return;
    PlayerScoreObject& row = *found->second;
    const auto slots = slotsOf(_world);
    // A caller hides a row by passing SIZE_MAX, which is beyond every table.
    row.setVisible(slot < slots.size());
    if (!row.visible()) return;
    if (const double y = getAdaptY(slots[slot]); y != row.alignPointY()) row.setAlignPointY(y);
    // Slot 5 in a team that starts at slot 4 gets rank 2.
    row.setText(tank, slot - teamStart + 1);
    // Crowns appear only in these two battle types, and only when the battle has really ended
    // rather than been broken off.
    const bool crowns = (_world.battleType == FREE_MULTI_PLAY_TYPE || _world.battleType == ROOKIE_TYPE) &&
                        _world.gameOver() && !_hud.isBreakGame() && GameStepManager::isOutOfGamestep();
    row.winner->setVisible(crowns && slot < winners(_world));
}

// The order matters: an offline result comes before everything else, and the death is named only
// while the battle is still running.
ScoreUI::Title ScoreUI::titleAlone() const {
    if (result() && result()->is_offline) return {"SCORE_OFFLINE", "COLOR_RED"};
    if (_death && !_world.gameOver()) return {"DIALOG_YOU_ARE_DEAD", "COLOR_RED"};
    return {_world.isFindAndKeep() ? "BATTLE_FAK_GAME" : "BATTLE_FFA_GAME"};
}

// Places the rows of all teams, writes both sides' values and returns the title. Teams take blocks
// of slots in the order of their rank, so the leading team is at the top.
ScoreUI::Title ScoreUI::showTeams() {
    GameplayWorld::Team own, best;  // `best`: the best of the other teams
    const size_t size = _world.kind().teamSize;
    size_t start = 0;
    for (const auto& team : _world.updateTeamRank()) {
        if (team->team_id == _world.blueFlagTeam) {
            // The comparison below is strict, so of two equal teams the one ranked first stays in
            // `best`.
            own = *team;
        } else if (valueOf(_world, *team) > valueOf(_world, best)) {
            best = *team;
        }
        size_t place = 0;
        for (const battle::Player* tank : _world.updatePlayersRank()) {
            // With a team size of 4, the second team fills slots 4 to 7. A fifth tank would run
            // into the next block, so it is hidden.
            if (tank->team == team->team_id)
                placeRow(*tank, place < size ? start + place++ : SIZE_MAX, start);
        }
        // Advances by the full size even if the team has fewer tanks, so that the next block
        // starts at its fixed place.
        start += size;
    }

    const double ours = valueOf(_world, own), theirs = valueOf(_world, best);
    // The team's id is among the values because another team can become the best with the same
    // points, and the flag must then change its colour.
    if (hud::updateIfChanged(_shownValues, {ours, theirs, double(own.battle_score), double(best.battle_score),
                                            double(best.team_id)})) {
        hud::child<UIImage2D>(*this, "other_flag")
            ->setColor(Flags[hud::teamColour(best.team_id, _world.blueFlagTeam)]);
        showValue(*this, _world, "green", own);
        showValue(*this, _world, "red", best);
    }
    return titleOfTeams(ours, theirs);
}

// While the battle runs, the points give a title without an icon. After the end, titles with an
// icon make showRanking() use the emblem.
ScoreUI::Title ScoreUI::titleOfTeams(double ours, double theirs) const {
    constexpr Title Win{"SCORE_TEAM_WIN", "#FFD25A", "Score_Win"},
        Lost{"SCORE_TEAM_LOST", "COLOR_WHITE", "Score_Lose"},
        Draw{"SCORE_TEAM_DRAW", "#DCEBF5", "Score_Draw"};
    if (!_world.gameOver()) {
        if (_death) return {"DIALOG_YOU_ARE_DEAD", "COLOR_RED"};
        return {theirs > ours   ? "SCORE_TEAM_BEHIND"
                : theirs < ours ? "SCORE_TEAM_LEADING"
                                : "SCORE_TEAM_DRAW"};
    }
    // Until the server's result arrives, the points shown decide. Later the server's winner
    // replaces this, and the changed title is drawn again.
    if (!result()) return theirs > ours ? Lost : theirs < ours ? Win : Draw;
    if (result()->is_offline) return {"SCORE_OFFLINE", "COLOR_RED"};
    // In a battle of three teams, a win by either of the others is a defeat.
    return result()->winner == TEAM_TYPE::TEAM_NONE  ? Draw
           : result()->winner == _world.blueFlagTeam ? Win
                                                     : Lost;
}

// Handles both buttons: it leaves a finished battle, closes the board of a living player, or
// starts the rebirth of a dead one.
void ScoreUI::onContinueClicked() {
    if (_world.gameOver()) return NotifyCenter::instance()->notifyGameOver();
    if (!_death) return _hud.dismissScoreDialog();
    // Ignores taps right after the death: the player may have wanted to close the scoreboard, and not to pay
    // the price that has just appeared there.
    constexpr int64_t Unseen = 1000;
    if (_world.rebornPayMoney > 0 && frameClock() - _deadSinceMs < Unseen) return;
    _dead->setEnabled(false);  // prevents a second press, since the scoreboard stays open until the rebirth
    // Takes the callback out of `_death` before calling it, so it outlives a call to setTo() from
    // inside it and can't be started twice.
    std::exchange(_death->payToReborn, {})();
}

void ScoreUI::onScoreButtonClicked() {
    // After the end, the board is the result and can only be left through onContinueClicked().
    if (!_world.gameOver()) _hud.dismissScoreDialog();
}

void ScoreUI::closeUI() {
    // Without the test of `_death`, the back key would press the rebirth button and could spend
    // diamonds.
    if (visible() && !_death) onContinueClicked();
}
