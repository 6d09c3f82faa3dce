#pragma once
#include <optional>

#include "data/BattleInfo.h"
#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Battle_Activity_Data;
struct XMO_Battle_Activity_Ticket;

// The schedule of battles that are open only at set times, called slots. It contains the next few slots of
// each `show_type`, a group of activities. rebuild() replaces all BattleActivityInfo objects.
class BattleActivityManager : public Single<BattleActivityManager>, public Tracked {
public:
    using Slots = std::vector<Ref<BattleActivityInfo>>;

    const Slots& battleActivitys() const { return _battleActivitys; }
    const Ref<XMO_Battle_Activity_Data>& battleActivityData() const { return _battleActivityData; }
    Ref<BattleActivityInfo> getBattleActivityInfo(uint32_t activity_id) const;  // the activity's first slot

    void setBattleActivityData(const Ref<XMO_Battle_Activity_Data>& record);
    void setBattleActivityTicket(const Ref<XMO_Battle_Activity_Ticket>& record);
    bool hasUsedItsTickets(uint32_t activity_id) const;  // no ticket is left for the current slot
    static bool isOpen(const BattleActivityInfo& slot);
    // Call this when the legions' season or the player's legion changes: the schedule depends on both.
    void rebuild();
    void update();

    // Returns midnight UTC of the first day, from `date` on, whose weekday is in `weekNumber`; nullopt if
    // `weekNumber` contains no weekday.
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
    std::optional<int> _lastDay;  // the local day of the last rebuild()
};
