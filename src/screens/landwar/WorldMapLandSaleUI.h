#pragma once
#include "screens/kit/PopUI.h"
#include "ui/core/WaitingHold.h"

class UIButton2D;
class UIInputText;
class UIText;
struct LandWarLandInfo;

// The dialog in which a legion's founder or auctioneer bids military glory for a land.
class WorldMapLandSaleUI : public PopUI, public SingleView<WorldMapLandSaleUI> {
public:
    // `maxCount` is the initial bid; 0 selects the lowest one.
    WorldMapLandSaleUI(Ref<LandWarLandInfo> land, uint32_t maxCount);
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    void onBuilt() override;
    void onAdd();
    void onSub();
    void onConfirm();
    void setCount(uint32_t count);
    void raiseTo(uint32_t count);
    void lowerTo(uint32_t count);
    void refuse(const char* key);
    uint32_t minPrice() const;

    const Ref<LandWarLandInfo> _select_land;
    uint32_t _currentCount;
    Ref<UIInputText> _input;
    Ref<UIButton2D> _add, _sub, _confirm;
    Ref<UIText> _landName, _glory, _activeGlory, _lowest;
};

// Asks for confirmation before active military glory is used for a part of the bid.
class WorldMapLandConverUI : public PopUI, public SingleView<WorldMapLandConverUI> {
public:
    WorldMapLandConverUI(Ref<LandWarLandInfo> land, uint32_t maxCount);  // `maxCount` is the whole bid
    static const ScreenLayout Layout;

    void dispose() override;

private:
    void onBuilt() override;
    void onConfirm();
    void onClose();  // reopens the previous dialog with the same bid

    const Ref<LandWarLandInfo> _select;
    const uint32_t _max_count;
    uint32_t _use_activity_num = 0;
    WaitingHold _waiting;
    Ref<UIText> _tip, _activity;
};
