#pragma once
#include "screens/goals/BoxTrackUI.h"

class DailyQuestListUI;
struct XMO_Daily_Quest;

// The tab of the daily quests, with the activity points that they earn.
class DailyQuestUI : public BoxTrackUI {
public:
    explicit DailyQuestUI(PopUI& window);
    static const ScreenLayout Layout;

    void refresh() override;

private:
    static const std::vector<Ref<XMO_Daily_Quest>>& openQuests();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    int64_t endTime() const override;
    uint32_t points() const override;
    uint32_t& seenPoints() const override;
    double shareOfBar(uint32_t points) const override { return points / 100.0; }
    std::vector<Box> boxes() const override;
    void pressBox(size_t index) override;

    void onRewardClicked(DailyQuestListUI& row);
    void onJumpClicked(DailyQuestListUI& row);

    Ref<UIView> _tips;  // shown when all quests are done
};
