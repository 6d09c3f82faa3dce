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

// Applies what the player gains, and asks for its highlight.
class Rewards : public Single<Rewards> {
public:
    using Changes = std::vector<Ref<XMO_Resources_Change>>;
    using LevelUps = std::vector<Ref<XMO_Level_Up_Bonus_200>>;

    // `callback` comes when the highlight is taken down, or at once where there is none. `needshow`: whether
    // diamonds and fund change on the screen as well.
    void setbonus(const XMO_Resources_Change& xmo, uint32_t role_message_id, bool needShowHeightLight = true,
                  Callback<> callback = {}, bool needshow = true);
    // Queues their screens, lowest first, and applies their rewards at once.
    void setRankExpLevelUp(const LevelUps& bonus, uint32_t id);

    // In list order: a gain by setbonus, anything else as its bare total.
    void applyChanges(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight = true);
    // In list order, each by setbonus whatever its number.
    void setbonuses(const Changes& changes, uint32_t role_message_id, bool needShowHeightLight = true);
    // The changes of a reply, then its level-ups if it can have any.
    template <class Reply>
    void applyChanges(const Reply& reply) {
        applyChanges(reply.resources_change_list, reply.role_message_id);
        if constexpr (requires { reply.level_up_bonus_list; })
            setRankExpLevelUp(reply.level_up_bonus_list, reply.role_message_id);
    }

    // After each setbonus.
    Signal<REWARD_TYPE> signalBonusApplied{"Rewards.signalBonusApplied"};

    // The style in which LT writes a number of this resource; empty without one.
    static std::string getImageNumberTypeForRewardType(uint32_t type, uint32_t id = UINT32_MAX);
    static GARAGE_TYPE rewardTypeToGarageType(uint32_t type);  // 0 for what is not in the garage
    // The look of the tank in use; `type` is a GARAGE_TYPE or a SALE_TYPE. Null unless it is a pattern or a
    // decal.
    Ref<PatternDecalBaseInfo> getPatternDecalInfoByTypeAndID(uint32_t type, uint32_t id) const;
    static std::string getVipText(uint32_t hour, bool needLocalization = false);
};

inline Rewards& rewards() { return *Rewards::instance(); }
