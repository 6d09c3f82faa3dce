#pragma once
#include "runtime/base/Ref.h"

class AvatarSmallUI;
class UIView;

// A tip that tells at which rank a feature is unlocked. It stays for three seconds, or until a touch.
class RankTip : public Tracked {
public:
    explicit RankTip(UIView& page);
    void show(uint32_t rank);  // ignored while the last tip is still shown
    void update(double dt);

private:
    void hide();

    UIView& _page;
    Weak<AvatarSmallUI> _tip;
    double _secondsLeft = 0;
};

// The <questbutton> of the garage hub and of the battle page.
struct QuestButton {
    static bool hasRewardWaiting();  // true if a quest, an achievement or the challenge has a reward to claim
    static void updateBadge(UIView& button);
    static void press(RankTip& tip);  // opens the quests, or shows the rank at which they open
};
