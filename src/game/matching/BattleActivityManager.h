#pragma once
#include <optional>

#include "data/BattleInfo.h"
#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Battle_Activity_Data;
struct XMO_Battle_Activity_Ticket;

// The schedule of the battles that open at set times: for each display group its next few slots. Every
// rebuild makes new slots.
class BattleActivityManager : public Single<BattleActivityManager>, public Tracked {
public:
    using Slots = std::vector<Ref<BattleActivityInfo>>;

    const Slots& battleActivitys() const { return _battleActivitys; }
    const Ref<XMO_Battle_Activity_Data>& battleActivityData() const { return _battleActivityData; }
    Ref<BattleActivityInfo> getBattleActivityInfo(uint32_t activity_id) const;  // its first slot

    void setBattleActivityData(const Ref<XMO_Battle_Activity_Data>& record);
    void setBattleActivityTicket(const Ref<XMO_Battle_Activity_Ticket>& record);
    bool hasUsedItsTickets(uint32_t activity_id) const;  // those of the slot that runs
    static bool isOpen(const BattleActivityInfo& slot);
    // For whoever changes what the schedule depends on: the legions' season, the player's legion.
    void rebuild();
    void update();

    // Midnight UTC of the first listed weekday from this day on; nothing when none is listed.
    static std::optional<int64_t> getTimeAccordWithWeekNumber(int64_t date, const std::string& weekNumber);

private:
    using Activity = Ref<BattleActivityInfo::Activity>;
    Slots getBattleActivitys();
    std::optional<int64_t> nextStart(const Activity& activity, const Slots& listed, int64_t now) const;
    bool usedUp(uint32_t activity_id, int64_t slotEnd) const;
    void updateBattleActivityTicket();

    Ref<XMO_Battle_Activity_Data> _battleActivityData;
    Ref<XMO_Battle_Activity_Ticket> _tickets;
    Slots _battleActivitys;
    std::optional<int> _lastDay;  // the local day of the last build
};
