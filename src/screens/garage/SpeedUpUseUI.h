#pragma once
#include "data/Rows.h"
#include "screens/kit/PopUI.h"

class EliteClock;
class UIButton2D;
class UIImage2D;
class UIInputText;
class UIText;
struct DB_ITEM;
struct DB_ITEM_TANK_UPGRADE;

// Asks how many speed-up items of one kind to use for the upgrade of a part. Closes when no items or no time
// are left.
class SpeedUpUseUI : public PopUI {
public:
    SpeedUpUseUI(uint32_t model_id, uint32_t type_id);  // the kind of item, and the part
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    void onBuilt() override;
    void refresh() override;
    void initView();
    void setSelectPieceCount(uint32_t count);
    void updateInputTextState();
    void onAdd() { setSelectPieceCount(_saleCount + 1); }
    void onSub() { setSelectPieceCount(std::max(_saleCount, 2u) - 1); }
    void onUse();
    uint32_t usableCount() const;
    Amount held() const;

    const uint32_t _model_id, _type_id;
    const Row<DB_ITEM_TANK_UPGRADE> db_upgrade;
    const Row<DB_ITEM> db_item;
    uint32_t _saleCount = 0;     // the chosen number of items
    uint32_t pre_use_count = 0;  // the last value that the dialog preset for `_saleCount`

    Ref<EliteClock> _clock;
    Ref<UIImage2D> _icon;
    Ref<UIText> _tip, _elite, _count;
    Ref<UIInputText> _input;
    Ref<UIButton2D> _add, _sub, _use;
};
