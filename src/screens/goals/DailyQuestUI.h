#pragma once
#include "screens/goals/BoxTrackUI.h"

class DailyQuestListUI;

// The tab of the day's quests, with the activeness that they earn.
class DailyQuestUI : public BoxTrackUI {
public:
    explicit DailyQuestUI(PopUI& window);
    static const ScreenLayout Layout;

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    int64_t endTime() const override;
    void pressBox(size_t index) override;

    void setMode();  // the list, or the word that all is done
    void setActive();
    void updateActivePoint();
    void onQuestProgress(uint32_t quest_id);
    void onQuestClaimed(uint32_t quest_id);
    void onRewardClicked(DailyQuestListUI& row);
    void onJumpClicked(DailyQuestListUI& row);

    Ref<UIView> _tips;
};
