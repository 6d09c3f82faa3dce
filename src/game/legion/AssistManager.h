#pragma once
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Army_Assist_Info_Notice;

// Members of a legion help each other with tech parts and developments. All requests show the waiting
// indicator, and a dialog if they are refused.
class AssistManager : public Single<AssistManager> {
public:
    AssistManager();

    // Stores how many requests for parts the player has made and may make. The game server pushes these
    // counts; before that, they are 0.
    void initInfo(const Ref<XMO_Army_Assist_Info_Notice>& info);
    // Players may request parts only a few times in each period. When a period is over, the client assumes
    // that a new one has begun, since the game server may report it late.
    bool canRequestAssistTech() const {
        return curryRequestTechPart() < maxCanRequestTechPart() || (maxCanRequestTechPart() && cd() <= 0);
    }
    uint32_t curryRequestTechPart() const;
    uint32_t maxCanRequestTechPart() const;
    int64_t cd() const;  // ms until the counts are reset; negative when overdue

    // These ask the legion for help: to develop a part of a tank, to develop a technology, or to get parts
    // for a technology.
    static void requestAssistUpgrade(uint32_t tank_model, uint32_t type);
    static void requestAssistTechPartUpgrade(uint32_t type);
    static void requestAssistTechPart(uint32_t type);

    // Answer another member's request for parts, or for help with a development. `msg_id` is the `msg_Guid`
    // of that request.
    static void AssistTechPart(uint32_t msg_id);
    static void AssistUpgrarde(uint32_t msg_id);

private:
    Ref<XMO_Army_Assist_Info_Notice> assistInfo;
    int64_t _cdTimeStamp = 0;
};
