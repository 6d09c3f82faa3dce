#pragma once
#include <functional>

#include "data/BattleCodes.h"
#include "net/messages/BattleInfoMessages.h"

struct DB_TANK_MODEL;

// What the hall and the battle server tell each other.
namespace arena {

struct Skill {
    uint32_t id = 0, level = 1;
    uint32_t slot = 0;  // its button, 1 to 3; 0 for a passive one
};

// The four numbers of a tank as the garage shows them.
struct Stats {
    double armor = 0, attack = 0, movement = 0, firespeed = 0;
};

// Somebody with his tank, ready for a battle.
struct Entrant {
    XMO_BC_StaticPlayerInfo info;  // the battle fills in id, team and owner
    std::vector<Skill> skills;

    // Sets the tank, and its numbers in battle. Skills get their buttons in order, the model's own first;
    // unknown ones, and active ones beyond the third, stay at home.
    void equip(const DB_TANK_MODEL& model, Stats stats, std::vector<Skill> fitted = {});
};

enum class Lesson { None, First, Second, Easy };

// Which battle is wanted. Those who want the same one meet in it, unless it is a lesson.
struct Terms {
    BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE;
    uint32_t map = 1;
    Lesson lesson = Lesson::None;
    uint32_t activity_id = 0, bonus_type = 0, bonus_rate = 100, fall_rate = 100;
    int32_t frames = 2700;  // a lesson has its own length
    int32_t batch = 1;      // frames of commands in one message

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
    uint32_t party = 0;  // those of one party fight in one team; 0: alone
    // For the robots of a battle that he opens: who those of his team are, the other teams' legions, and the
    // members of these, whom the robots play in order.
    std::vector<Entrant> mates;
    std::vector<Legion> rivals;
    std::vector<Entrant> foes;
};

// What one tank has done. The client counts the first two lines along, and must arrive at the same.
struct Tally {
    int32_t kills = 0, deaths = 0, score = 0, pickedScore = 0, diamonds = 0, fund = 0;
    int32_t battleScore = 0, gems = 0, collection = 0, contribution = 0;
    int32_t killFund = 0;  // the part of `fund` that was not picked up
    int32_t fuel = 0, assists = 0, oneShotKills = 0, mineKills = 0, longestStreak = 0;
    int32_t shots = 0, hits = 0, hitsTaken = 0, damage = 0, damageTaken = 0, revivals = 0;
    double distance = 0;
};

struct Standing {
    uint32_t id = 0, role = 0, team = 0;  // the role is 0 for a robot that plays nobody
    std::string nickname, country;
    Legion legion;
    Tally tally;
};

struct Outcome {
    int32_t frame = 0;
    bool left = false;  // he quit or lost his line; in a lesson, before he had learnt all
    bool won = false;
    TEAM_TYPE winner = TEAM_TYPE::TEAM_NONE;
    std::vector<uint32_t> points;     // of the teams, as the scoreboard has them
    std::vector<Standing> standings;  // the best first
    size_t place = 0;                 // his own among them

    const Standing& own() const { return standings[place]; }
};

// The hall, as a battle needs it. None of these may call back into the battle.
struct Host {
    std::function<bool(uint32_t role, uint32_t diamonds)> canPay = [](uint32_t, uint32_t) { return true; };
    std::function<void(uint32_t role, uint32_t diamonds)> pay = [](uint32_t, uint32_t) {};
    // Once for each ticket that has been used.
    std::function<void(const Ticket&, const Outcome&)> finished = [](const Ticket&, const Outcome&) {};
};

}  // namespace arena
