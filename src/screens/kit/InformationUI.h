#pragma once
#include "screens/kit/StatBars.h"
#include "ui/core/UISprite.h"

// The bars at the left of the garage, the upgrades and the exterior. The lobby makes and places it.
class InformationUI : public UISprite, public SingleView<InformationUI> {
public:
    InformationUI();
    static const ScreenLayout Layout;

    void infoCompare(const TankStats& selectedInfos, const TankStats& defaultInfos) {
        _bars->infoCompare(selectedInfos, defaultInfos);
    }

private:
    Ref<StatBars> _bars;
};
