/*
 * Declares the exchange's purchase dialog and its rules dialog. In the purchase dialog the small
 * inline handlers just pick a new count, and setCount does the rest.
 */
#pragma once
#include "screens/kit/PopUI.h"

class RewardView;
class UIButton2D;
class UIText;
struct ExchangeMechandiseInfo;

// Asks how many units of a good the player wants. Stock and tokens are read when the dialog opens.
class ExchangeBuyUI : public PopUI, public SingleView<ExchangeBuyUI> {
public:
    ExchangeBuyUI(uint32_t label, Ref<ExchangeMechandiseInfo> info);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void setCount(uint32_t count);
    uint32_t maxCount() const;
    uint32_t totalPrice() const;
    void onAdd() { setCount(_saleCount + 1); }
    // Relies on _sub being disabled at a count of 1.
    void onSub() { setCount(_saleCount - 1); }
    void speedAdd() { setCount(maxCount()); }
    void speedSub() { setCount(1); }
    void onBuy();

    // Has to stay above the next two members: they are initialized from it, after the
    // constructor's argument has been moved into it.
    const Ref<ExchangeMechandiseInfo> mechandiseInfo;
    const uint32_t _limitCount;
    const double _have_money_num;
    uint32_t _saleCount = 1;

    Ref<RewardView> _icon;
    Ref<UIText> _have, _bundle, _nameAndCount, _count, _total;
    Ref<UIButton2D> _add, _sub, _speedAdd, _speedSub, _buy;
};

class ExchangeRuleUI : public PopUI, public SingleView<ExchangeRuleUI> {
public:
    ExchangeRuleUI();
    static const ScreenLayout Layout;
};
