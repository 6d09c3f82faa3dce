// Tanks, teams and their ranking.
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "content/LT.h"
#include "game/player/GameStepManager.h"
#include "shell/QXUtility.h"

namespace {

// The key is compared with std::greater in updatePlayersRank(), so a larger key means a better
// place.
auto rankingKey(const BattleParameters& battle, const PlayerStatisticObject& tank) {
    return battle.kind().rankingKey(
        {tank.picked_diamond, tank.picked_fund, tank.shownScore(), tank.killedCnt, tank.deadCnt});
}

}  // namespace

battle::Player* GameplayWorld::getPlayer(int32_t id) const {
    const auto found = std::ranges::find(_players, id, &Player::id);
    return found == _players.end() ? nullptr : found->get();
}

bool GameplayWorld::isLocalPlayer(int32_t id) const { return _localPlayer && _localPlayer->id == id; }

battle::Player& GameplayWorld::createPlayer(int32_t id, uint32_t team, battle::PlayerIdentity identity) {
    // Ids have to be unique, because getPlayer() and removePlayer() take the first tank that
    // matches.
    QXUtility::ReleaseAssert(!getPlayer(id), "[GameplayWorld] [createPlayer] playerId conflict.");
    // With teams, a tank is blue if it is in blueFlagTeam, and everyone is blue while blueFlagTeam
    // is 0. For example, if blueFlagTeam is 2, team 1 gets the red flag. Without teams, only the
    // player's own tank can be blue.
    const bool isFriend =
        hasTeams() ? team == blueFlagTeam || blueFlagTeam == 0 : kind().isKnown() && identity.isOwner;
    identity.flag = isFriend ? FLAG_TYPE::BLUE_FLAG : FLAG_TYPE::RED_FLAG;
    if (identity.isOwner) {
        identity.nickname = GameStepManager::getTutorialPlayerName(identity.nickname);
    } else if (identity.role_id == 0) {
        identity.nickname = LTString(identity.nickname);
    }
    // The tank lives on the heap, so its address stays the same when _players grows. _localPlayer,
    // _ranking and _fieldTanks rely on this, since they hold plain pointers. `identity` is moved
    // from here on, so the code below reads the tank instead.
    Player& tank = *_players.emplace_back(std::make_unique<Player>(*this, id, team, std::move(identity)));
    if (tank.isOwner) _localPlayer = &tank;
    if (tank.isOwner && _lesson) _lesson->setController();
    listFieldTanks();
    return tank;
}

void GameplayWorld::removePlayer(Player& tank) {
    if (tank.isOwner) {  // the local tank stays, since camera, HUD and input use it
        _isDropped = true;
        return;
    }
    const uint32_t team = tank.team;
    // _ranking and _aim must forget the tank before it is destroyed, or they would keep a dangling
    // pointer.
    std::erase(_ranking, &tank);
    if (_aim && _aim->hitPlayer == &tank) _aim.reset();
    const auto place = std::ranges::find(_players, tank.id, &Player::id);
    // Keeps the tank alive until the function returns, when _fieldTanks no longer lists it.
    const std::unique_ptr<Player> leaving = std::move(*place);
    _players.erase(place);
    listFieldTanks();
    // Counted after the erasure, so that the last member's departure gives 0.
    if (getTeamPlayerCount(team) == 0) removeTeam(team);
}

const battle::Player* GameplayWorld::aimedPlayer() const {
    const auto* tank = _aim ? static_cast<const Player*>(_aim->hitPlayer) : nullptr;
    return tank && tank->inBrushwoods().empty() ? tank : nullptr;
}

// Must run after each change to _players, since the list holds plain pointers to its tanks.
void GameplayWorld::listFieldTanks() {
    _fieldTanks.clear();
    for (const auto& tank : _players) _fieldTanks.push_back(tank.get());
}

// Includes a local tank that has dropped out, because removePlayer() keeps it.
uint32_t GameplayWorld::getTeamPlayerCount(uint32_t team) const {
    return std::ranges::count(_players, team, &Player::team);
}

GameplayWorld::Team* GameplayWorld::getTeam(uint32_t team) const {
    const auto found = std::ranges::find(statisticObject.team, team, &Team::team_id);
    return found == statisticObject.team.end() ? nullptr : found->get();
}

void GameplayWorld::createTeam(uint32_t team) {
    // A new team starts in last place: with two teams present, it gets serial 3.
    const uint32_t serial = statisticObject.team.size() + 1;
    statisticObject.team.push_back(make<Team>(Team{.serial = serial, .team_id = team}));
}

void GameplayWorld::removeTeam(uint32_t team) {
    bool behind = false;
    for (const Ref<Team>& record : statisticObject.team) {
        // `behind` counts as 0 up to and including the removed team and as 1 after it, so later
        // teams move up one place. Serials 1, 2, 3 without the second team become 1, 2.
        record->serial -= behind;
        behind |= record->team_id == team;
    }
    std::erase_if(statisticObject.team, [&](const Ref<Team>& record) { return record->team_id == team; });
}

// A tank joins the ranking once it is active and stays until removePlayer(). Tanks with equal keys
// keep their previous order, so they don't swap places between calls. The result refers to a
// member, which the next call may reorder.
const std::vector<battle::Player*>& GameplayWorld::updatePlayersRank() {
    for (const auto& tank : _players) {
        if (tank->isActive() && !std::ranges::count(_ranking, tank.get())) _ranking.push_back(tank.get());
    }
    const auto worth = [&](const Player* tank) { return rankingKey(*this, tank->statisticObject); };
    // Avoids stable_sort if possible, since it allocates memory.
    if (!std::ranges::is_sorted(_ranking, std::greater(), worth))
        std::ranges::stable_sort(_ranking, std::greater(), worth);
    return _ranking;
}

const std::vector<Ref<GameplayWorld::Team>>& GameplayWorld::updateTeamRank() {
    // Sorts the shared list itself, so the order also changes for other readers of
    // statisticObject.
    std::vector<Ref<Team>>& teams = statisticObject.team;
    if (!std::ranges::is_sorted(teams, {}, &Team::serial)) std::ranges::stable_sort(teams, {}, &Team::serial);
    return teams;
}
