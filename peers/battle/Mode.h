#pragma once
#include "peers/battle/Props.h"

namespace arena {

using Team = XMO_BC_DynamicGameInfo_infos_team_info;

// The rules of a battle type. The base class implements the free-for-all and the team battle for score.
class Mode {
public:
    static std::unique_ptr<Mode> of(Battle& battle);
    // Number of winners in a battle without teams, indexed by the number of players.
    static constexpr uint32_t Winners[] = {1, 1, 1, 1, 2, 2, 3, 3, 3};

    explicit Mode(Battle& battle);                           // creates the teams that the battle's type needs
    Mode(Battle& battle, uint32_t teamCount, int teamSize);  // with `teamCount` 0 all players are in team 0
    virtual ~Mode() = default;

    std::vector<Team> teams;
    int teamSize;  // robots fill each team up to this size
    int32_t frames;
    std::vector<PropType> supplies, superDrops;  // types of new items; frequent ones are listed repeatedly
    bool sellsRebirth = true, paysForKills = true, paysPlayers = true, protectsNewcomers = true;

    Team& teamOf(const Fighter& fighter);
    bool hasTeams() const { return teams.size() > 1; }
    Point somewhereNear(Point point, double radius) const;

    virtual XMO_BC_StaticGameInfo_1_8_0 staticInfo() const;
    virtual XMO_BC_DynamicGameInfo dynamicInfo() const;
    virtual SpawnPoint spawnFor(const Fighter& fighter);
    virtual int32_t rebirthFrame() const;  // when a tank that dies now is reborn
    virtual double damageShare(const Fighter& victim, const Fighter& attacker) const;
    virtual std::optional<Point> objective(const Fighter&) const { return {}; }  // where a robot should go

    virtual void begin() {}  // called when the first player has logged in
    virtual void step() {}
    virtual void betweenFrames() {}  // called after each frame; unlike step(), may add tanks
    virtual void killed(Fighter& /*victim*/, Fighter& /*killer*/) {}
    virtual void reborn(Fighter&) {}
    virtual void leaves(Fighter&) {}
    virtual void targetRequested() {}

    uint32_t points(const Team& team) const;
    bool targetReached() const;
    TEAM_TYPE winner() const;
    virtual void judge(Outcome& outcome) const;  // decides whether the player has won

protected:
    Battle& _battle;
    uint32_t _target = 0;  // points that end the battle, 0 for no limit
};

std::unique_ptr<Mode> domination(Battle& battle);
std::unique_ptr<Mode> lesson(Battle& battle);

}  // namespace arena
