#pragma once
#include "screens/kit/StatBars.h"
#include "ui/core/UISprite.h"

// The tank's statistics, at the left of the garage, upgrade and exterior pages. Created by the lobby.
class InformationUI : public UISprite, public SingleView<InformationUI> {
public:
    InformationUI();
    static const ScreenLayout Layout;

    // Shows the difference between two sets of statistics. Does nothing while `page` has no parent, since
    // the panel then still belongs to the previous page.
    static void compare(const UIView& page, const TankStats& selectedInfos, const TankStats& defaultInfos);

private:
    Ref<StatBars> _bars;
};
