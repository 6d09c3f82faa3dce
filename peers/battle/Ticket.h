#pragma once
#include <functional>

#include "data/BattleCodes.h"
#include "net/messages/BattleInfoMessages.h"

struct DB_TANK_MODEL;

// Data that the hall and the battle server exchange.
namespace arena {

struct Skill {
    uint32_t id = 0, level = 1;
    uint32_t slot = 0;  // number of the skill's button, 1 to 3; 0 if the skill is passive
};

// The four numbers of a tank as the garage shows them.
struct Stats {
    double armor = 0, attack = 0, movement = 0, firespeed = 0;
};

// A player or robot with a tank, ready for a battle.
struct Entrant {
    XMO_BC_StaticPlayerInfo info;  // the battle fills in id, team and owner
    std::vector<Skill> skills;

    // Sets the tank, its battle values and its skills: the model's own, then `fitted`. The first three active
    // skills get the buttons. Further active skills are ignored, and so are unknown ones.
    void equip(const DB_TANK_MODEL& model, Stats stats, std::vector<Skill> fitted = {});
};

enum class Lesson { None, First, Second, Easy };

// Describes the requested battle. Players with equal terms meet in the same battle, except in lessons.
struct Terms {
    BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE;
    uint32_t map = 1;
    Lesson lesson = Lesson::None;
    uint32_t activity_id = 0, bonus_type = 0, bonus_rate = 100, fall_rate = 100;
    int32_t frames = 2700;  // duration of the battle; ignored in lessons, which have their own
    int32_t batch = 1;      // number of frames whose commands are sent in one message

    bool operator==(const Terms&) const = default;
};

struct Legion {
    uint32_t id = 0;
    std::string name;
};

struct Ticket {
    uint32_t role = 0, session = 0, role_battle_id = 0;
    Terms terms;
    Entrant entrant;
    uint32_t party = 0;  // players of the same party fight in one team; 0 for none
    // The robots of a new battle play `mates` in the player's team, and `foes` in the other teams. `rivals`
    // are the legions of the other teams.
    std::vector<Entrant> mates;
    std::vector<Legion> rivals;
    std::vector<Entrant> foes;
};

// Counters of one tank. Clients also calculate the values of the first two lines, and must get the same
// results.
struct Tally {
    int32_t kills = 0, deaths = 0, score = 0, pickedScore = 0, diamonds = 0, fund = 0;
    int32_t battleScore = 0, gems = 0, collection = 0, contribution = 0;
    int32_t killFund = 0;  // the part of `fund` that was not picked up
    int32_t fuel = 0, assists = 0, oneShotKills = 0, mineKills = 0, longestStreak = 0;
    int32_t shots = 0, hits = 0, hitsTaken = 0, damage = 0, damageTaken = 0, revivals = 0;
    double distance = 0;
};

struct Standing {
    uint32_t id = 0, role = 0, team = 0;  // `role` is 0 for a robot that doesn't represent a player
    std::string nickname, country;
    Legion legion;
    Tally tally;
};

struct Outcome {
    int32_t frame = 0;
    bool left = false;  // the player quit or lost the connection; in a lesson, only if it wasn't completed
    bool won = false;
    TEAM_TYPE winner = TEAM_TYPE::TEAM_NONE;
    std::vector<uint32_t> points;     // of each team, as on the scoreboard
    std::vector<Standing> standings;  // best first
    size_t place = 0;                 // index of the player's own standing

    const Standing& own() const { return standings[place]; }
};

// The functions of the hall that a battle needs. They must not call back into the battle.
struct Host {
    std::function<bool(uint32_t role, uint32_t diamonds)> canPay = [](uint32_t, uint32_t) { return true; };
    std::function<void(uint32_t role, uint32_t diamonds)> pay = [](uint32_t, uint32_t) {};
    // Called with the player's result, once for each ticket that was used to join a battle.
    std::function<void(const Ticket&, const Outcome&)> finished = [](const Ticket&, const Outcome&) {};
};

}  // namespace arena
