#pragma once
#include "data/GoalCodes.h"
#include "screens/kit/PopUI.h"
#include "screens/kit/QuestButton.h"

class UIButton2D;
struct XMO_Daily_Quest_Info;

// The window of the daily quests, the challenge and the achievements. The content of a tab is created again
// each time the tab is entered.
class QuestUI : public PopUI, public SingleView<QuestUI> {
public:
    explicit QuestUI(QUESTUI_TYPE mode);
    static const ScreenLayout Layout;

    QUESTUI_TYPE mode() const { return _mode; }
    void refresh() override;
    void update(double dt) override;

private:
    void onBuilt() override;
    void setMode(QUESTUI_TYPE mode);
    void showContent(Ref<UIView> content);
    void enterChallenge();

    void onEnterQuestClicked() { setMode(QUESTUI_TYPE::QUEST_MODE); }
    void onEnterChallengeClicked();
    void onEnterAchievementClicked();

    QUESTUI_TYPE _mode;
    Ref<XMO_Daily_Quest_Info> _day;  // today's quests; the next day has another record
    Ref<UIView> _content;
    Ref<UIButton2D> _questBtn, _challengeBtn, _achievementBtn;
    Ref<UIView> _questMark, _challengeMark, _achievementMark, _challengeLock, _achievementLock;
    RankTip _tip{*this};
};
