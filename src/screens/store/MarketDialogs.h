#pragma once
#include "screens/kit/PopUI.h"

class UIScrollBar2D;
class UIText;
struct XMO_Market_Box_Static_Info;
struct XMO_Resources_Change;

// Lists the contents of several boxes. The top bar shows the new diamonds and fund once the dialog closes.
class MarketMoreRewardUI : public PopUI, public SingleView<MarketMoreRewardUI> {
public:
    explicit MarketMoreRewardUI(std::vector<Ref<XMO_Resources_Change>> changes);
    static const ScreenLayout Layout;
    void closeUI() override;

private:
    void onBuilt() override;

    const std::vector<Ref<XMO_Resources_Change>> _changes;
    Ref<UIScrollBar2D> _list;
    Ref<UIText> _tip;
};

// Explains the super box. Opened while none is ready.
class MarketSuperBoxUI : public PopUI, public SingleView<MarketSuperBoxUI> {
public:
    MarketSuperBoxUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
};

// Welcomes the player to the market. However the dialog is closed, it claims the gift and leads to the first
// box.
class MarketUnLockUI : public PopUI, public SingleView<MarketUnLockUI> {
public:
    MarketUnLockUI();
    static const ScreenLayout Layout;
    void closeUI() override;

private:
    void onBuilt() override;
    void getReward();

    Ref<UIText> _gift, _ticket_num;
};

// Explains the value of vouchers, for a timed page or, if `box_db` is null, for the regular market.
class MarketBoxConvertUI : public PopUI, public SingleView<MarketBoxConvertUI> {
public:
    explicit MarketBoxConvertUI(const Ref<XMO_Market_Box_Static_Info>& box_db);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const bool _isTimed;
    Ref<UIText> _tip;
};
