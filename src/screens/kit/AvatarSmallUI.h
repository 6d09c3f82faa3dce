#pragma once
#include "content/LT.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// A small portrait with a word of advice, at the lower left of its host. It adds itself there once it is
// built, and a tap ends it. To tell at which rank something opens, take a RankTip (QuestButton.h).
class AvatarSmallUI : public UIViewContainer2D {
public:
    static constexpr uint32_t FULL_MODE = 1;    // over the shaded screen, at once
    static constexpr uint32_t NORMAL_MODE = 2;  // it slides in, and holds nothing back

    // With `needUpdateSeasonEndTime` the time left of the season follows the text. `callback` tells of its
    // end.
    AvatarSmallUI(uint32_t mode, LTPieces value, UIView& host, bool needUpdateSeasonEndTime = false,
                  Callback<> callback = {});
    static const ScreenLayout Layout;

    void playHideAnimation();
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void showText();

    const uint32_t _mode;
    const LTPieces _value;
    const Weak<UIView> _host;
    const bool _needUpdateSeasonEndTime;
    Callback<> _callback;
    std::string _lastTime;
    Ref<UIText> _content;
    Ref<UIView> _shade;
};
