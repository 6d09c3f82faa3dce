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

// Explains the super box. Opens when the player taps on the super box but hasn't earned one yet.
class MarketSuperBoxUI : public PopUI, public SingleView<MarketSuperBoxUI> {
public:
    MarketSuperBoxUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
};

// Welcomes the player to the market. Whichever way the dialog is closed, it claims the gift. Then the
// tutorial points to the first box.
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

// Explains the regular market's boxes or, if `box_db` isn't null, those that are sold for a limited time.
class MarketBoxConvertUI : public PopUI, public SingleView<MarketBoxConvertUI> {
public:
    explicit MarketBoxConvertUI(const Ref<XMO_Market_Box_Static_Info>& box_db);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const bool _isTimed;
    Ref<UIText> _tip;
};
