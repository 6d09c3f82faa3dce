#pragma once
#include <cstdint>

enum class REWARD_TYPE : uint32_t;
struct XMO_BC_DynamicPlayerInfo;
namespace battle {
class Player;
}

// A tank's counters in this battle. Gains go through `add`, which shows them.
class PlayerStatisticObject {
public:
    explicit PlayerStatisticObject(battle::Player& player) : player(player) {}

    battle::Player& player;
    int32_t killedCnt = 0, deadCnt = 0;
    int32_t score = 0, pickedScore = 0;  // `score` includes `pickedScore`
    int32_t picked_diamond = 0, picked_fund = 0, picked_collection = 0, picked_global_clash_vote = 0;
    int32_t battle_score = 0, picked_battle_score = 0, domination_contribute = 0;
    int32_t serial = 0;

    void init(const XMO_BC_DynamicPlayerInfo& info);
    // The number that the scoreboard shows and ranks by: in the land war the points, otherwise the score.
    int64_t shownScore() const;
    bool add(REWARD_TYPE type, int32_t value);  // returns false for types that no battle gives
    void addScore(int32_t value);               // for score that was not picked up

    // Wraps around like the server's own numbers, so that no message can overflow a counter.
    static void raise(int32_t& counter, int32_t by) { counter = static_cast<uint32_t>(counter) + by; }

private:
    void popUp(int32_t value, const char* style) const;
};
