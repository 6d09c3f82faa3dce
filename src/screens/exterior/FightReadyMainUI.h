#pragma once
#include "screens/kit/PopUI.h"

class FightReadyFacadeButtonList;
class FightReadyFacadeUI;
class FightReadyTankRoom;
class UIButton2D;
class UIText;
class UIViewContainer2D;

// The loadout before a battle: the tank in use, what it wears and its technologies, a tab each. Every change
// is sent as it is made, so closing does nothing more.
class FightReadyMainUI : public PopUI {
public:
    // The tab and the kind of look to begin with are FIGHTREADYUI_TYPE, 0 for none; `techName` is a slot's.
    FightReadyMainUI(uint32_t mode, uint32_t facade_mode, std::string techName, uint32_t techIndex);
    static const ScreenLayout Layout;

    void onCloseClicked() { closeUI(); }
    void setTankExteriorViewData(uint32_t kind);  // a kind's button was pressed

private:
    void onBuilt() override;
    void refresh() override;
    void onButtonClicked(UIButton2D& tab);
    void showTab();

    uint32_t _mode;
    const uint32_t _facade_mode;
    const std::string _techName;
    Ref<UIButton2D> _button_Tank, _button_Facade, _button_parts;
    Ref<UIText> _name;
    Ref<UIViewContainer2D> _content;
    Ref<FightReadyTankRoom> _tankView;     // kept while another tab shows, with its place in the list
    Ref<FightReadyFacadeUI> _patternView;  // likewise, with the duration that was chosen
    Ref<FightReadyFacadeButtonList> _patternButtonView;
    Ref<UIView> _techView;
};
