#pragma once
#include "screens/kit/PopUI.h"
#include "screens/kit/Reward.h"

class UIButton2D;

// Exchanges pieces of a tank or a skin for an item. Only multiples of `Terms::unit` pieces can be sold. The
// number of pieces is read when the dialog opens.
class MarketSalePieceBaseUI : public PopUI {
public:
    static const ScreenLayout Layout;

    struct Terms {
        Good held;
        uint32_t unit;
        uint32_t item, income;  // the item that the player gets, and its amount for one unit
    };

protected:
    explicit MarketSalePieceBaseUI(const Terms& terms);
    virtual void sell(uint32_t piece_id, uint32_t count, Callback<> sold) = 0;

private:
    void onBuilt() override;
    uint32_t maxUnits() const;
    LTPieces pieces(int64_t count, const char* align) const;
    void setSelectPieceCount(uint32_t units);
    void onAdd() { setSelectPieceCount(_units + 1); }
    void onSub() { setSelectPieceCount(_units - 1); }
    void onSale();

    const Terms _terms;
    uint32_t _units = 0;  // selected units

    Ref<RewardView> _icon;
    Ref<UIText> _name, _held, _count, _income, _addText, _subText;
    Ref<UIButton2D> _add, _sub, _sale;
};

class MarketSaleTankPieceUI : public MarketSalePieceBaseUI, public SingleView<MarketSaleTankPieceUI> {
public:
    explicit MarketSaleTankPieceUI(uint32_t element_id);

private:
    void sell(uint32_t piece_id, uint32_t count, Callback<> sold) override;
};

class MarketSaleSkinPieceUI : public MarketSalePieceBaseUI, public SingleView<MarketSaleSkinPieceUI> {
public:
    explicit MarketSaleSkinPieceUI(uint32_t piece_id);

private:
    void sell(uint32_t piece_id, uint32_t count, Callback<> sold) override;
};
