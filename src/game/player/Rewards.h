#pragma once
#include <string>
#include <vector>

#include "data/RewardCodes.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class PatternDecalBaseInfo;
enum class GARAGE_TYPE : uint32_t;
struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;

// Applies the player's gains and shows their highlights.
class Rewards : public Single<Rewards> {
public:
    using Changes = std::vector<Ref<XMO_Resources_Change>>;
    using LevelUps = std::vector<Ref<XMO_Level_Up_Bonus_200>>;

    // Calls `callback` when the highlight closes, or at once if there is none. With `needshow` false,
    // diamonds and fund don't change in the top bar yet.
    void setbonus(const XMO_Resources_Change& xmo, uint32_t role_message_id, bool needShowHeightLight = true,
                  Callback<> callback = {}, bool needshow = true);
    // Queues the level-up screens, lowest level first, and applies the rewards at once.
    void setRankExpLevelUp(const LevelUps& bonus, uint32_t id);

    // Applies the changes in list order: gains by setbonus, others by setting the total.
    void applyChanges(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight = true);
    // Applies all changes by setbonus, in list order.
    void setbonuses(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight = true);
    // Applies the changes in a reply, and then its level-ups if this type of reply has any.
    template <class Reply>
    void applyChanges(const Reply& reply) {
        applyChanges(reply.resources_change_list, reply.role_message_id);
        if constexpr (requires { reply.level_up_bonus_list; })
            setRankExpLevelUp(reply.level_up_bonus_list, reply.role_message_id);
    }

    // Raised after each setbonus.
    Signal<REWARD_TYPE> signalBonusApplied{"Rewards.signalBonusApplied"};

    // The text style for amounts of this resource; empty if there is none.
    static std::string getImageNumberTypeForRewardType(uint32_t type, uint32_t id = UINT32_MAX);
    static GARAGE_TYPE rewardTypeToGarageType(uint32_t type);  // 0 if the garage has no such type
    // Returns the pattern or decal of the tank in use. `type` is a GARAGE_TYPE or a SALE_TYPE; for other
    // types the result is null.
    Ref<PatternDecalBaseInfo> getPatternDecalInfoByTypeAndID(uint32_t type, uint32_t id) const;
    static std::string getVipText(uint32_t hour, bool needLocalization = false);
};

inline Rewards& rewards() { return *Rewards::instance(); }
