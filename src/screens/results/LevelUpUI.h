#pragma once
#include "screens/kit/PopUI.h"

class UIImage2D;
class UIScrollBar2D;
class UIText;
struct RankLevelUpInfo;

// Announces a new level or rank, with its rewards and what it unlocks. The rewards are applied already.
class LevelUpUI : public PopUI, public SingleView<LevelUpUI> {
public:
    explicit LevelUpUI(Ref<RankLevelUpInfo> levelUpInfo);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void showTitle();

    const Ref<RankLevelUpInfo> _levelUpInfo;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIImage2D> _rankIcon;
    Ref<UIText> _title, _rewardHeading, _unlockHeading;
};
