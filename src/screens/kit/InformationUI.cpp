/*
 * Builds the statistics panel and passes a comparison on to its bars, provided that the panel
 * exists and the page has a parent.
 */
#include "screens/kit/InformationUI.h"

#include "ui/core/ScreenLayout.h"

const ScreenLayout InformationUI::Layout{LayoutName{"information"}, {{"bars", &InformationUI::_bars}}};

InformationUI::InformationUI() { Layout.build(*this); }

void InformationUI::compare(const UIView& page, const TankStats& selectedInfos,
                            const TankStats& defaultInfos) {
    if (instance() && page.parent()) instance()->_bars->infoCompare(selectedInfos, defaultInfos);
}
