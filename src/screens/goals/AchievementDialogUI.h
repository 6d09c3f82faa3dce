#pragma once
#include "screens/kit/PopUI.h"

struct AchievementInfo;
class UIText;

// Announces an achievement level that has just been reached. Whichever way it is closed, it claims the
// reward.
class AchievementDialogUI : public PopUI, public SingleView<AchievementDialogUI> {
public:
    explicit AchievementDialogUI(Ref<AchievementInfo> level);
    static const ScreenLayout Layout;

    void closeUI() override;

private:
    void onBuilt() override;
    void addStars();
    void newStarAnimation();

    const Ref<AchievementInfo> _level;
    Ref<UIText> _title, _content, _point, _money, _collect;
    Ref<UIContainer> _stars;
    Ref<UIView> _newStar;
    int _blinks = 0;
};
