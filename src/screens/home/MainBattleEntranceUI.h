#pragma once
#include "screens/kit/MainSpecialUI.h"

class Carousel;

// The widget at the right of the main page, which shows the tank championship and the land war in turn.
class MainBattleEntranceUI : public MainSpecialUI {
public:
    explicit MainBattleEntranceUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuilt() override;
    const uint32_t _warStage;  // the land war's stage when the widget was created
    Ref<Carousel> _scrollbar;
};
