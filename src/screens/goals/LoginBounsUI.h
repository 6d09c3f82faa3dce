#pragma once
#include "screens/kit/PopUI.h"

class UIScrollBar2D;
class UIText;
struct XMO_Login_Reward_Activity;

// Shows the oldest unclaimed gift for signing in. Whichever way the window is closed, it claims the gift.
class LoginBounsUI : public PopUI, public SingleView<LoginBounsUI> {
public:
    LoginBounsUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onRewardButtonClicked();

    Ref<XMO_Login_Reward_Activity> _activity;
    Ref<UIText> _title, _tips;
    Ref<UIScrollBar2D> _gifts;
};
