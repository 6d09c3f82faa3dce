#pragma once
#include "ui/core/UIViewContainer2D.h"

class FightReadyMainUI;
class UIButton2D;

// The buttons for patterns, decals, composed patterns and skins in the loadout dialog. Each shows what the
// tank in use wears.
class FightReadyFacadeButtonList : public UIViewContainer2D {
public:
    explicit FightReadyFacadeButtonList(FightReadyMainUI& dialog);
    static const ScreenLayout Layout;

    uint32_t mode = 0;  // the selected kind; 0: none
    void refresh() override;

private:
    void setDefaultIcon(uint32_t kind, uint32_t id, const std::string& url);
    void onButtonClicked(UIButton2D& button);
    UIButton2D& button(uint32_t kind) const;

    FightReadyMainUI& _dialog;
};
