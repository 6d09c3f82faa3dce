#pragma once
#include "peers/battle/Props.h"

namespace arena {

using Team = XMO_BC_DynamicGameInfo_infos_team_info;

// The rules of a battle type. As it stands it is the free-for-all, or with teams the battle for score.
class Mode {
public:
    static std::unique_ptr<Mode> of(Battle& battle);
    // How many win a battle without teams, by the number of players.
    static constexpr uint32_t Winners[] = {1, 1, 1, 1, 2, 2, 3, 3, 3};

    explicit Mode(Battle& battle);                           // with the teams of its type
    Mode(Battle& battle, uint32_t teamCount, int teamSize);  // no teams: all are of team 0
    virtual ~Mode() = default;

    std::vector<Team> teams;
    int teamSize;  // robots fill every team up to it
    int32_t frames;
    std::vector<PropType> supplies, superDrops;  // drawn from at random, so the common ones stand there often
    bool sellsRebirth = true, paysForKills = true, protectsNewcomers = true;

    Team& teamOf(const Fighter& fighter);
    bool hasTeams() const { return teams.size() > 1; }
    Point somewhereNear(Point point, double radius) const;

    virtual XMO_BC_StaticGameInfo_1_8_0 staticInfo() const;
    virtual XMO_BC_DynamicGameInfo dynamicInfo() const;
    virtual SpawnPoint spawnFor(const Fighter& fighter);
    virtual int32_t rebirthFrame() const;  // of one who dies now
    virtual double damageShare(const Fighter& victim, const Fighter& attacker) const;
    virtual std::optional<Point> objective(const Fighter&) const { return {}; }  // where a robot should be

    virtual void begin() {}  // the first player has logged in
    virtual void step() {}
    virtual void betweenFrames() {}  // the only time at which it may add tanks
    virtual void killed(Fighter& /*victim*/, Fighter& /*killer*/) {}
    virtual void reborn(Fighter&) {}
    virtual void leaves(Fighter&) {}
    virtual void targetRequested() {}

    uint32_t points(const Team& team) const;
    bool targetReached() const;
    TEAM_TYPE winner() const;
    virtual void judge(Outcome& outcome) const;  // says whether he has won

protected:
    Battle& _battle;
    uint32_t _target = 0;  // points that end the battle; 0: only the clock does
};

std::unique_ptr<Mode> domination(Battle& battle);
std::unique_ptr<Mode> lesson(Battle& battle);

}  // namespace arena
