#pragma once
#include "data/RewardCodes.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Memory.h"

namespace hall {

class Hall;
class Line;

using Change = Ref<XMO_Resources_Change>;

// Thrown by a handler: the request's refusal goes out with this text key.
struct Refusal {
    explicit Refusal(std::string key = "SERVER_ERROR_REFUSED", int32_t code = 1)
        : key(std::move(key)), code(code) {}
    std::string key;
    int32_t code;
};
inline void require(bool condition, const char* key = "SERVER_ERROR_REFUSED") {
    if (!condition) throw Refusal(key);
}

// A player, or one of the population, with all that he owns.
class Role : public Memory {
public:
    enum Kind { Newcomer, Veteran, Bot };

    Role(Hall& hall, Kind kind) : hall(hall), kind(kind) {}

    Hall& hall;
    const Kind kind;
    std::string mac_address;  // empty for a bot
    std::string new_status;   // the tutorial step that he has reported last
    XMO_Attribute_Info_200 profile;

    uint32_t id() const { return profile.role_id; }
    bool online() const { return _line != nullptr; }
    void send(const XMO_Interface& message) const;  // nothing while he is away
    const Ref<Line>& line() const { return _line; }

    // ---- The wallet. `id` tells which one of a type: a technology, an item, a piece.
    uint64_t total(REWARD_TYPE type, uint32_t id = 0) const;
    // Gives, or takes if `number` is negative, as far as there is any. Level and rank follow experience and
    // score. What is no plain number, like a tank or a look, is given by Hall::grants.
    Change change(REWARD_TYPE type, uint32_t id, int64_t number);
    Change give(const XMO_Reward& reward);
    void need(REWARD_TYPE type, uint32_t id, uint64_t number) const;  // else a Refusal
    Change pay(REWARD_TYPE type, uint32_t id, uint64_t number);       // likewise, and then nothing changes
    Change pay(REWARD_TYPE type, uint64_t number) { return pay(type, 0, number); }
    uint32_t serial() { return ++profile.role_message_id; }  // for the message that tells of changes
    // The rises in level and rank since the last call. Their rewards are given now: call it last.
    std::vector<Ref<XMO_Level_Up_Bonus_200>> takeLevelUps();
    void push(std::vector<Change> changes);  // tells the client of changes that it has not asked for

    // Sets experience and score so that he has just reached these, without rewards.
    void setLevelAndRank(uint32_t level, uint32_t rank);

private:
    friend class Hall;
    void setTotal(REWARD_TYPE type, uint32_t id, uint64_t total);
    void followTables();

    Ref<Line> _line;
};

}  // namespace hall
