#pragma once
#include <optional>
#include <string>

#include "data/AttributeSerialNumberInfo.h"
#include "runtime/base/Amount.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Attribute_Info_200;
struct XMO_UserInfo_Change;

// What a screen that shows the player has to show anew. The profile holds the new values already.
struct ProfileChange {
    enum Kind { DIAMOND, FUND, ENERGY, COLLECTION, VOUCHER, TECH_PART, EXP, SCORE, NICKNAME, NATIONALITY };
    Kind kind;
    // Where an EXP or SCORE bar stood before: its points, its level or rank, and the points of the next.
    uint32_t oldValue = 0, oldLevel = 0, oldRequirement = 0;
};

// The signed-in player and his counters.
class PlayerProfile : public Single<PlayerProfile>, public Tracked {
public:
    using Number = std::optional<uint32_t>;  // the wire's 4294967295 counts as none, too

    const Ref<XMO_Attribute_Info_200>& xAttributeInfo() const { return _xAttributeInfo; }  // null at first
    void setXAttributeInfo(Ref<XMO_Attribute_Info_200> profile);
    AttributeSerialNumberInfo* attributeSerialNumberInfo() { return _serials ? &*_serials : nullptr; }
    static const std::string& currentNickName();  // the last one, even signed out
    uint32_t joinArmyTime = 0;                    // the hall's seconds

    // 0 without a profile.
    uint32_t playerLevel() const;
    uint32_t rankLevel() const;
    uint32_t diamonds() const;
    Amount fund() const;
    uint32_t getTechPart(uint32_t type) const;
    bool canShowMainUISale() const;
    bool hasUnlockedTech() const;

    // Each takes the new total and the serial number of the message that brought it: a change older than the
    // last one is dropped. Without a total the screens only show the present one.
    void setDiamond(Number diamond = {}, Number serialNumber = {}, bool playSound = false,
                    bool isShow = true);
    void setFund(std::optional<Amount> fund = {}, Number serialNumber = {}, bool playSound = false,
                 bool isShow = true);
    void setEnergy(Number energy = {}, Number serialNumber = {}, bool playSound = false, bool isShow = true);
    void setCollection(Number collection = {}, Number serialNumber = {}, bool isShow = true);
    void setVoucher(Number voucher = {}, Number serialNumber = {});
    void setTechPart(uint32_t type, Number number = {}, Number serialNumber = {});
    void setExp(Number killed = {}, Number new_level = {}, Number serialNumber = {});
    void setScore(Number current_exploit = {}, Number rank_level = {}, Number serialNumber = {});
    void setRoleNumberByRewardType(uint32_t rewardType, uint32_t id, Amount value, Number messageID);
    void syncAttributeInfo(uint32_t battlePlayed, uint32_t winNumber);

    // An empty text changes nothing.
    void setNickName(const std::string& name = {}, bool isShow = true);
    void setNationality(const std::string& nationality = {}, bool isShow = true);
    void setUserInfo(const XMO_UserInfo_Change& xmo);

    Signal<const ProfileChange&> signalProfileChanged{"PlayerProfile.signalProfileChanged"};

private:
    bool accept(REWARD_TYPE type, Number serialNumber, uint32_t model = 0);

    Ref<XMO_Attribute_Info_200> _xAttributeInfo;
    std::optional<AttributeSerialNumberInfo> _serials;
};

inline PlayerProfile& me() { return *PlayerProfile::instance(); }
