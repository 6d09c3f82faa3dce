#pragma once
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Army_Assist_Info_Notice;

// Members of a legion help each other with tech parts and developments. All requests show the waiting
// indicator, and a dialog if they are refused.
class AssistManager : public Single<AssistManager> {
public:
    AssistManager();

    // Called when the game hall pushes the counts. They are 0 before that.
    void initInfo(const Ref<XMO_Army_Assist_Info_Notice>& info);
    // When a period is over, the next one is assumed to have begun, since the hall may report it late.
    bool canRequestAssistTech() const {
        return curryRequestTechPart() < maxCanRequestTechPart() || (maxCanRequestTechPart() && cd() <= 0);
    }
    uint32_t curryRequestTechPart() const;
    uint32_t maxCanRequestTechPart() const;
    int64_t cd() const;  // ms until the counts are reset; negative when overdue

    // Ask for help with a part of a tank or with a technology's development, or for a technology's parts.
    static void requestAssistUpgrade(uint32_t tank_model, uint32_t type);
    static void requestAssistTechPartUpgrade(uint32_t type);
    static void requestAssistTechPart(uint32_t type);

    // Help with parts, or with either kind of development. `msg_id` is the request's `msg_Guid`.
    static void AssistTechPart(uint32_t msg_id);
    static void AssistUpgrarde(uint32_t msg_id);

private:
    Ref<XMO_Army_Assist_Info_Notice> assistInfo;
    int64_t _cdTimeStamp = 0;
};
