#pragma once
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Army_Assist_Info_Notice;

// Members of a legion help each other with tech parts and with developments. Every request runs behind the
// waiting indicator; a refusal is shown, and then the callback does not come.
class AssistManager : public Single<AssistManager> {
public:
    AssistManager();

    // The game hall pushes the counts. All are 0 before that.
    void initInfo(const Ref<XMO_Army_Assist_Info_Notice>& info);
    // A period that is over counts as renewed, in case the hall tells of the new one only with its next
    // answer.
    bool canRequestAssistTech() const {
        return curryRequestTechPart() < maxCanRequestTechPart() || (maxCanRequestTechPart() && cd() <= 0);
    }
    uint32_t curryRequestTechPart() const;
    uint32_t maxCanRequestTechPart() const;
    int64_t cd() const;  // ms until the counts begin again; below 0 when that is overdue

    // Asking: for a part of a tank, for a technology's development, for a technology's parts.
    static void requestAssistUpgrade(uint32_t tank_model, uint32_t type);
    static void requestAssistTechPartUpgrade(uint32_t type);
    static void requestAssistTechPart(uint32_t type);

    // Helping, by the `msg_Guid` of a member's request: with parts, with either kind of development.
    static void AssistTechPart(uint32_t msg_id);
    static void AssistUpgrarde(uint32_t msg_id);

private:
    Ref<XMO_Army_Assist_Info_Notice> assistInfo;
    int64_t _cdTimeStamp = 0;
};
