#pragma once
#include <optional>
#include <string>

#include "data/AttributeSerialNumberInfo.h"
#include "runtime/base/Amount.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Attribute_Info_200;
struct XMO_UserInfo_Change;

// The player's experience (`killed`) and level before a change.
struct ExpChange {
    uint32_t killed, level;
};

// The profile and the counters of the signed-in player.
class PlayerProfile : public Single<PlayerProfile>, public Tracked {
public:
    using Number = std::optional<uint32_t>;  // UINT32_MAX in a message also means that there is no value

    // The profile, or null until it is received.
    const Ref<XMO_Attribute_Info_200>& xAttributeInfo() const { return _xAttributeInfo; }
    void setXAttributeInfo(Ref<XMO_Attribute_Info_200> profile);
    AttributeSerialNumberInfo* attributeSerialNumberInfo() { return _serials ? &*_serials : nullptr; }
    static const std::string& currentNickName();  // the last name, even after signing out
    uint32_t joinArmyTime = 0;                    // server time in seconds

    // These return 0 or false without a profile.
    uint32_t playerLevel() const;
    uint32_t rankLevel() const;
    uint32_t diamonds() const;
    Amount fund() const;
    uint32_t getTechPart(uint32_t type) const;
    bool canShowMainUISale() const;
    bool hasUnlockedTech() const;

    // What the top bar shows. A gain counts at once, but is shown only after the player has been told.
    struct Shown {
        uint32_t diamonds = 0, energy = 0;
        Amount fund;
    };
    const Shown& shown() const { return _shown; }

    // These functions take the new total and the serial number of its message. Changes older than the last
    // one are ignored. Without a total, only the number in the top bar is updated.
    void setDiamond(Number diamond = {}, Number serialNumber = {}, bool playSound = false,
                    bool isShow = true);
    void setFund(std::optional<Amount> fund = {}, Number serialNumber = {}, bool playSound = false,
                 bool isShow = true);
    void setEnergy(Number energy = {}, Number serialNumber = {}, bool playSound = false, bool isShow = true);
    void setCollection(Number collection, Number serialNumber);
    void setVoucher(Number voucher, Number serialNumber);
    void setTechPart(uint32_t type, Number number, Number serialNumber = {});
    void setExp(Number killed, Number new_level, Number serialNumber = {});
    void setScore(Number current_exploit, Number rank_level, Number serialNumber = {});
    void setRoleNumberByRewardType(uint32_t rewardType, uint32_t id, Amount value, Number messageID);
    void syncAttributeInfo(uint32_t battlePlayed, uint32_t winNumber);

    // An empty text changes nothing.
    void setNickName(const std::string& name);
    void setNationality(const std::string& nationality);
    void setUserInfo(const XMO_UserInfo_Change& xmo);

    Signal<const ExpChange&> signalExpChanged{"PlayerProfile.signalExpChanged"};

private:
    bool accept(REWARD_TYPE type, Number serialNumber, uint32_t model = 0);

    Ref<XMO_Attribute_Info_200> _xAttributeInfo;
    std::optional<AttributeSerialNumberInfo> _serials;
    Shown _shown;
};

inline PlayerProfile& me() { return *PlayerProfile::instance(); }
