#pragma once
#include "screens/kit/PopUI.h"

class EliteClock;
class SpeedUpListUI;
class UIMask2D;
class UIScrollBar2D;
class UIText;

// Offers to finish the upgrade of a part sooner, with diamonds or with speed-up items.
class SpeedUpView : public PopUI {
public:
    explicit SpeedUpView(uint32_t type_id);
    static const ScreenLayout Layout;

private:
    void refresh() override;
    void onBuyButtnClickedd();
    void onUseGetButtonClicked(SpeedUpListUI& row);

    const uint32_t _selectedTypeId;
    size_t _createdRows = 0;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<EliteClock> _clock;
    Ref<UIMask2D> _progress_light;
    Ref<UIText> _button_text;
};
