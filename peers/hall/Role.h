#pragma once
#include "data/RewardCodes.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Memory.h"

namespace hall {

class Hall;
class ClientConnection;

using Change = Ref<XMO_Resources_Change>;

// Thrown by a handler to refuse a request. The answer contains this text key.
struct Refusal {
    explicit Refusal(std::string key = "SERVER_ERROR_REFUSED", int32_t code = 1)
        : key(std::move(key)), code(code) {}
    std::string key;
    int32_t code;
};
inline void require(bool condition, const char* key = "SERVER_ERROR_REFUSED") {
    if (!condition) throw Refusal(key);
}

// The account of a player or bot, with everything that it owns.
class Role : public Memory {
public:
    enum Kind { Newcomer, Veteran, Bot };

    Role(Hall& hall, Kind kind) : hall(hall), kind(kind) {}

    Hall& hall;
    const Kind kind;
    std::string mac_address;  // empty for a bot
    std::string new_status;   // the last tutorial step that the client has reported
    XMO_Attribute_Info_200 profile;

    uint32_t id() const { return profile.role_id; }
    bool online() const { return _connection != nullptr; }
    void send(const XMO_Interface& message) const;  // does nothing while the player is offline
    const Ref<ClientConnection>& connection() const { return _connection; }
    std::string text(const std::string& key);  // the key's text in the player's language

    // --- The wallet: how much the role owns of each reward type ---
    // `id` says which item, technology or tank is meant. It is 0 for types that need no id, such as fund.
    uint64_t total(REWARD_TYPE type, uint32_t id = 0) const;
    // Adds `number`, which may be negative; the total stays at 0 or above. Experience and score also update
    // the level and the rank. Goods that are more than a number, like tanks and looks, are completed by
    // Hall::grants.
    Change change(REWARD_TYPE type, uint32_t id, int64_t number);
    Change give(const XMO_Reward& reward);
    // Throws a Refusal if the role owns less than `number`.
    void need(REWARD_TYPE type, uint32_t id, uint64_t number) const;
    // Takes `number` from the role. If the role owns less, throws a Refusal and takes nothing.
    Change pay(REWARD_TYPE type, uint32_t id, uint64_t number);
    Change pay(REWARD_TYPE type, uint64_t number) { return pay(type, 0, number); }
    // Number for the next message that reports changes.
    uint32_t serial() { return ++profile.role_message_id; }
    // Returns the rises in level and rank since the last call, and gives their rewards. Call it after all
    // other changes.
    std::vector<Ref<XMO_Level_Up_Bonus_200>> takeLevelUps();
    void push(std::vector<Change> changes);  // sends changes that the client has not requested

    // Sets experience and score to the minimum for this level and rank, without rewards.
    void setLevelAndRank(uint32_t level, uint32_t rank);

private:
    friend class Hall;
    void setTotal(REWARD_TYPE type, uint32_t id, uint64_t total);
    void followTables();

    Ref<ClientConnection> _connection;
};

}  // namespace hall
