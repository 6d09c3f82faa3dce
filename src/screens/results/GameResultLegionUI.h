#pragma once
#include "ui/core/UIViewContainer2D.h"

class UILegionIcon;
class UIText;
struct XMO_Land_Final_Battle_Element;

// One half of GameResultTabUI: a legion with its points, and its members, the best first.
class GameResultLegionUI : public UIViewContainer2D {
public:
    GameResultLegionUI(const XMO_Land_Final_Battle_Element& legion, bool isLeft);
    static const ScreenLayout Layout;

private:
    Ref<UILegionIcon> _emblem;
    Ref<UIText> _legionName, _points;
};
