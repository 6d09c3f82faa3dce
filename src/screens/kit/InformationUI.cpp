#include "screens/kit/InformationUI.h"

#include "ui/core/ScreenLayout.h"

const ScreenLayout InformationUI::Layout{XMLResources::INFORMATION, {{"bars", &InformationUI::_bars}}};

InformationUI::InformationUI() { Layout.build(*this); }
