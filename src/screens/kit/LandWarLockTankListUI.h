#pragma once
#include "screens/kit/Scroll2DUI.h"

class UIButton2D;
class UIText;

// The tile of a tank, for two grids in the land war: the player's locked tanks, and the tanks that he can
// choose for a land. `data_id` is the tank's model.
class LandWarLockTankListUI : public Scroll2DListUI {
public:
    static constexpr uint32_t CellWidth = 230, CellHeight = 165, Columns = 3;

    // Without `onChosen` it shows the tank's lock, and takes no touches.
    LandWarLockTankListUI(uint32_t model_id, uint32_t index, Callback<uint32_t> onChosen = {});
    static const ScreenLayout Layout;

    void setSelected(bool selected);

private:
    void refresh() override;
    void onButtonClicked() { _onChosen(data_id); }

    const Callback<uint32_t> _onChosen;
    Ref<UIButton2D> _select;
    Ref<UIText> _time;
};
