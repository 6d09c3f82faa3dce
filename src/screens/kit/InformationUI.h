#pragma once
#include "screens/kit/StatBars.h"
#include "ui/core/UISprite.h"

// The bars at the left of the garage, the upgrades and the exterior. The lobby makes and places it.
class InformationUI : public UISprite, public SingleView<InformationUI> {
public:
    InformationUI();
    static const ScreenLayout Layout;

    // Said by a page: until that is placed, the panel belongs to the one before it.
    static void compare(const UIView& page, const TankStats& selectedInfos, const TankStats& defaultInfos);

private:
    Ref<StatBars> _bars;
};
