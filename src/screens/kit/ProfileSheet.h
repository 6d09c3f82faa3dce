#pragma once
#include "ui/core/UIViewContainer2D.h"

struct XMO_State_Data;

// Shows a player's public record in a list: <profilesheet name="sheet"/> of pieces/people.xml.
class ProfileSheet : public UIViewContainer2D {
public:
    // For `Own`, the elite level and the land-war cup's remaining time come from VipManager and CupManager,
    // which keep them up to date.
    enum Whose { AnyPlayer, Own };
    // Fills the sheet and starts the cups' countdowns. `since` is the frame clock's time when the record
    // arrived.
    void setNum(Ref<XMO_State_Data> data, Whose whose, int64_t since);
    // To be called after setNum().
    void showNameAndCountry(const std::string& nickname, const std::string& nationality);
    std::string signature() const;

    static std::string accuracy(uint32_t hits, uint32_t shots);  // "33.3%", "50%"
    static std::string distance(uint32_t thousandths);           // 12345 gives "12.3"

    void process() override;

private:
    void refresh() override;
    void setRankText(const XMO_State_Data& data);
    void setLegionName(const XMO_State_Data& data);
    void setVipIcon(uint32_t level, bool active);
    void setPersonalInfo(const XMO_State_Data& data);
    void setCups(const XMO_State_Data& data);
    void setTotals(const XMO_State_Data& data);

    Whose _whose = AnyPlayer;
    Ref<XMO_State_Data> _data;  // null until setNum() is called
    int64_t _since = 0;
};
