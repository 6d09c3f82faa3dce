// Two teams fight for one zone. A team that is alone in it captures it, and earns points until the other team
// takes it back.
#include <glm/geometric.hpp>

#include "net/messages/BattleEventMessages.h"
#include "peers/battle/Battle.h"

namespace arena {

namespace {

using enum DOMINATION_EVENT_TYPE;

constexpr int32_t Radius = 12, RoundSeconds = 10;
constexpr uint32_t CapturedValue = 100, ValuePerTank = 12, PointsPerSecond = 10;

class Domination : public Mode {
public:
    explicit Domination(Battle& battle) : Mode(battle) {
        _target = 800;
        sellsRebirth = false;
    }

    XMO_BC_StaticGameInfo_1_8_0 staticInfo() const override {
        auto info = Mode::staticInfo();
        info.domination_win_point_target = _target;
        info.domination_reborn_round_sec = RoundSeconds;
        info.domination_distance = Radius;
        return info;
    }

    XMO_BC_DynamicGameInfo dynamicInfo() const override {
        using enum DOMINATION_STATE;
        XMO_BC_DynamicGameInfo info = Mode::dynamicInfo();
        info.domination_state = num(_contested     ? DOMINATION_TEAM_STATE_FIGHT
                                    : _holder == 1 ? DOMINATION_TEAM_STATE_TEAM1
                                    : _holder == 2 ? DOMINATION_TEAM_STATE_TEAM2
                                                   : DOMINATION_TEAM_STATE_NOT_OCCUPIED);
        return info;
    }

    // Destroyed tanks are reborn together, once in each round. Clients count these rounds backwards from the
    // end of the battle.
    int32_t rebirthFrame() const override {
        constexpr int32_t Round = RoundSeconds * FRAMES_PER_SECOND;
        const int32_t earliest = _battle.frame() + 2 * FRAMES_PER_SECOND;
        return earliest + ((frames - earliest) % Round + Round) % Round;
    }

    // Each robot gets its own part of the zone, so that they don't push each other.
    std::optional<Point> objective(const Fighter& fighter) const override {
        return _battle.ground.centre + heading(fighter.id * 2.4) * (Radius * 0.6);
    }

    void step() override {
        if (_battle.frame() % FRAMES_PER_SECOND != 0) return;
        uint32_t inside[2] = {};
        for (const auto& fighter : _battle.fighters) {
            if (!fighter->fights() || glm::distance(fighter->position(), _battle.ground.centre) > Radius)
                continue;
            ++inside[fighter->team() - 1];
            contribute(*fighter);
        }
        const bool wasContested = std::exchange(_contested, inside[0] && inside[1]);
        const uint32_t alone = _contested ? 0 : inside[0] ? 1 : inside[1] ? 2 : 0;
        if (_contested && !wasContested) announce(1, SCRAMBLE, SCRAMBLE);
        if (alone) occupy(alone, ValuePerTank * std::min(inside[alone - 1], 3u));
        _occupier = alone;
        if (_holder && !_contested) earn(teams[_holder - 1]);
        _battle.standingsChanged();
    }

private:
    // Raises the team's domination_value, but first lowers the other team's to 0, twice as fast.
    void occupy(uint32_t team, uint32_t value) {
        uint32_t &own = teams[team - 1].domination_value, &other = teams[2 - team].domination_value;
        if (_holder != team && _occupier != team) {
            if (_holder)
                announce(team, OUR_SNATCH, OPPONENT_SNATCH);
            else
                announce(team, OUR_OCCUPYING, PPONENT_OCCUPYING);
        }
        if (other > 0) {
            other -= std::min(other, 2 * value);
            if (other == 0) _holder = 0;
            return;
        }
        own = std::min(own + value, CapturedValue);
        if (own == CapturedValue && std::exchange(_holder, team) != team)
            announce(team, OUR_OCCUPIED, OPPONENT_OCCUPIED);
    }

    void earn(Team& team) {
        team.domination_win_point += PointsPerSecond;
        if (team.domination_win_point == _target - 10 * PointsPerSecond)
            announce(team.team_id, OUR_WILL_WIN, OPPONENT_WILL_WIN);
    }

    void contribute(Fighter& fighter) {
        ++fighter.tally.contribution;
        auto message = _battle.stamped<XMO_BC_BattleResourceEvent>();
        message.playerID = fighter.id;
        message.resourceType = num(BATTLE_REWARD_TYPE::DOMINATION_CONTRIBUTE);
        message.value = 1;
        _battle.tell(message);
    }

    void announce(uint32_t team, DOMINATION_EVENT_TYPE toIt, DOMINATION_EVENT_TYPE toTheOther) const {
        auto event = _battle.stamped<XMO_BC_Event>();
        event.event_type = num(BATTLE_EVENT_TYPE::DOMINATION);
        for (const auto& fighter : _battle.fighters) {
            event.event_value = num(fighter->team() == team ? toIt : toTheOther);
            if (fighter->isPlayed()) fighter->human->send(event);
        }
    }

    // Team IDs, 0 for none: who has captured the zone, and who is alone in it now.
    uint32_t _holder = 0, _occupier = 0;
    bool _contested = false;
};

}  // namespace

std::unique_ptr<Mode> domination(Battle& battle) { return std::make_unique<Domination>(battle); }

}  // namespace arena
