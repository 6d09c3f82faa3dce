#pragma once
#include "ui/core/UIViewContainer2D.h"

struct XMO_Legion_Arena_Fight_Info;

// Introduces two legions above the loading screen of their battle. It adds itself to the window, and the
// loading screen disposes it.
class ShowVSUI : public UIViewContainer2D {
public:
    explicit ShowVSUI(Ref<XMO_Legion_Arena_Fight_Info> fight_info);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const Ref<XMO_Legion_Arena_Fight_Info> _fight_info;
    Ref<UIView> _icon, _leftTeam, _rightTeam;
};
