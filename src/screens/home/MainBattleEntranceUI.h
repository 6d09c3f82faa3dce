#pragma once
#include "screens/kit/MainSpecialUI.h"

class Carousel;

// The tank championship and the land war in turn, at the right of the main page.
class MainBattleEntranceUI : public MainSpecialUI {
public:
    explicit MainBattleEntranceUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuilt() override;
    const uint32_t _warStage;  // in which it was made
    Ref<Carousel> _scrollbar;
};
