#pragma once
#include "screens/goals/BoxTrackUI.h"

class ActiveChallengeListUI;
struct XMO_Challenge_Quest_List;

// The tab of the event challenge: the player earns points in battles at scheduled times, and the points open
// reward boxes.
class ActiveChallengeUI : public BoxTrackUI {
public:
    explicit ActiveChallengeUI(PopUI& window);
    static const ScreenLayout Layout;
    void refresh() override;

    // Returns the position of the progress bar, from 0 to 100. Each box has an equal part of the bar,
    // whatever its target.
    static uint32_t getProcessBarNum(const XMO_Challenge_Quest_List& list, uint32_t points);

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    int64_t endTime() const override;
    uint32_t points() const override;
    uint32_t& seenPoints() const override;
    double shareOfBar(uint32_t points) const override;
    std::vector<Box> boxes() const override;
    void pressBox(size_t index) override;
    void onJumpClicked(ActiveChallengeListUI& row);
};
