#pragma once
#include "content/LT.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// A tip with a small portrait of the adviser, the woman who guides the player. It adds itself at the lower
// left of its host when it is built, and closes when it is tapped. To tell the player at which rank a
// feature unlocks, use RankTip (QuestButton.h).
class AvatarSmallUI : public UIViewContainer2D {
public:
    static constexpr uint32_t FULL_MODE = 1;    // modal: darkens the screen, and appears without sliding in
    static constexpr uint32_t NORMAL_MODE = 2;  // slides in, and blocks no input

    // With `needUpdateSeasonEndTime`, the text ends with a countdown to the end of the season. `callback` is
    // called when this view is disposed.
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
