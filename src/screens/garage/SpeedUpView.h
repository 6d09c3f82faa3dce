#pragma once
#include "screens/kit/PopUI.h"

class EliteClock;
class SpeedUpListUI;
class UIMask2D;
class UIScrollBar2D;
class UIText;

// The ways to shorten a part's development: diamonds, or the items that the player holds.
class SpeedUpView : public PopUI {
public:
    explicit SpeedUpView(uint32_t type_id);
    static const ScreenLayout Layout;

private:
    void refresh() override;
    void onBuyButtnClickedd();
    void onUseGetButtonClicked(SpeedUpListUI& row);

    const uint32_t _selectedTypeId;
    size_t _createdRows = 0;  // rows created so far
    Ref<UIScrollBar2D> _scrollbar;
    Ref<EliteClock> _clock;
    Ref<UIMask2D> _progress_light;
    Ref<UIText> _button_text;
};
