#pragma once
#include <optional>

#include "data/BattleInfo.h"
#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Battle_Activity_Data;
struct XMO_Battle_Activity_Ticket;

// The schedule of battles that are open at set times: the next few slots of each display group. Each rebuild
// creates new slots.
class BattleActivityManager : public Single<BattleActivityManager>, public Tracked {
public:
    using Slots = std::vector<Ref<BattleActivityInfo>>;

    const Slots& battleActivitys() const { return _battleActivitys; }
    const Ref<XMO_Battle_Activity_Data>& battleActivityData() const { return _battleActivityData; }
    Ref<BattleActivityInfo> getBattleActivityInfo(uint32_t activity_id) const;  // its first slot

    void setBattleActivityData(const Ref<XMO_Battle_Activity_Data>& record);
    void setBattleActivityTicket(const Ref<XMO_Battle_Activity_Ticket>& record);
    bool hasUsedItsTickets(uint32_t activity_id) const;  // those of the current slot
    static bool isOpen(const BattleActivityInfo& slot);
    // Call this when the legions' season or the player's legion changes: the schedule depends on both.
    void rebuild();
    void update();

    // Returns midnight UTC of the first listed weekday, from `date` on; nullopt if none is listed.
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
