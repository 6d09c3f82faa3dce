#pragma once
#include "screens/kit/PopUI.h"

class FightReadyFacadeButtonList;
class FightReadyFacadeUI;
class FightReadyTankRoom;
class UIButton2D;
class UIText;
class UIViewContainer2D;

// The loadout dialog before a battle, with a tab each for the tank, its looks and its technologies. Every
// change is sent at once, so nothing is left to do when the dialog closes.
class FightReadyMainUI : public PopUI {
public:
    // `mode` is the tab that is shown first, and `facade_mode` the kind of look that is listed first
    // (FIGHTREADYUI_TYPE, 0 for none). `techName` is the name of a technology slot.
    FightReadyMainUI(uint32_t mode, uint32_t facade_mode, std::string techName, uint32_t techIndex);
    static const ScreenLayout Layout;

    void onCloseClicked() { closeUI(); }
    void setTankExteriorViewData(uint32_t kind);  // called when the button of a kind is pressed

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
    Ref<FightReadyTankRoom> _tankView;     // kept while another tab is shown, with its scroll position
    Ref<FightReadyFacadeUI> _patternView;  // kept while another tab is shown, with the selected duration
    Ref<FightReadyFacadeButtonList> _patternButtonView;
    Ref<UIView> _techView;
};
