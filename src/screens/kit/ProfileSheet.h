#pragma once
#include "ui/core/UIViewContainer2D.h"

struct XMO_State_Data;

// A player's public record: <profilesheet name="sheet"/> of pieces/people.xml, in a list.
class ProfileSheet : public UIViewContainer2D {
public:
    // The own sheet takes the elite level and the land-war cup's end from the managers, which keep them
    // current.
    enum Whose { Anybodys, Own };
    // Fills it, and starts the cups' countdowns. The record came at `since` on the frame clock.
    void setNum(Ref<XMO_State_Data> data, Whose whose, int64_t since);
    void showNameAndCountry(const std::string& nickname, const std::string& nationality);  // once filled
    std::string signature() const;

    static std::string accuracy(uint32_t hits, uint32_t shots);  // "33.3%", "50%"
    static std::string distance(uint32_t thousandths);           // "12.3"

    void process() override;

private:
    void refresh() override;
    void setRankText(const XMO_State_Data& data);
    void setLegionName(const XMO_State_Data& data);
    void setVipIcon(uint32_t level, bool active);
    void setPersonalInfo(const XMO_State_Data& data);
    void setCups(const XMO_State_Data& data);
    void setTotals(const XMO_State_Data& data);

    Whose _whose = Anybodys;
    Ref<XMO_State_Data> _data;  // null until it is filled
    int64_t _since = 0;
};
