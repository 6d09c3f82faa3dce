/*
 * Lets the player choose how many units of an exchange good to buy; a second dialog just shows the
 * rules. The constructor takes the stock limit and the balance once, and maxCount derives the
 * highest count from both. The four count buttons go through setCount, which stores the count,
 * rewrites the texts and the price, and disables the buttons that would leave the range. onBuy
 * then hands the good and the total price to ExchangeManager.
 */
#include "screens/store/ExchangeDialogs.h"

#include "game/store/ExchangeManager.h"
#include "screens/kit/Kit.h"
#include "screens/store/ExchangeGoods.h"

const ScreenLayout ExchangeBuyUI::Layout{LayoutName{"exchange_buy"},
                                         {{"icon", &ExchangeBuyUI::_icon},
                                          {"have_text", &ExchangeBuyUI::_have},
                                          {"group_count_text", &ExchangeBuyUI::_bundle},
                                          {"item_name_count_text", &ExchangeBuyUI::_nameAndCount},
                                          {"num_text", &ExchangeBuyUI::_count},
                                          {"money_text", &ExchangeBuyUI::_total},
                                          {"add", &ExchangeBuyUI::_add},
                                          {"sub", &ExchangeBuyUI::_sub},
                                          {"speed_add", &ExchangeBuyUI::_speedAdd},
                                          {"speed_sub", &ExchangeBuyUI::_speedSub},
                                          {"buy", &ExchangeBuyUI::_buy},
                                          {"onAdd", &ExchangeBuyUI::onAdd},
                                          {"onSub", &ExchangeBuyUI::onSub},
                                          {"speedAdd", &ExchangeBuyUI::speedAdd},
                                          {"speedSub", &ExchangeBuyUI::speedSub},
                                          {"onBuy", &ExchangeBuyUI::onBuy},
                                          {"closeUI", &ExchangeBuyUI::closeUI}}};

ExchangeBuyUI::ExchangeBuyUI(uint32_t, Ref<ExchangeMechandiseInfo> info)
    : mechandiseInfo(std::move(info)),
      _limitCount(mechandiseInfo->can_buy_count()),
      _have_money_num(ExchangeManager::getItemNumByType(*mechandiseInfo)) {
    Layout.load(*this);
}

void ExchangeBuyUI::onBuilt() {
    const ExchangeMechandiseInfo& good = *mechandiseInfo;
    // Lets PressGuard watch the total price beside the button: a press right after a change of the price is
    // ignored.
    _buy->plate = _buy->parent();
    _icon->show(rewardOf(good));
    _have->show(LTString("EXCHANGE_MERCHANDISE_OWN") +
                std::to_string(ExchangeManager::getItemHaveNumber(good)));
    _bundle->setVisible(good.to_number > 1);
    _bundle->show("x " + std::to_string(good.to_number));
    // Fills the remaining texts and sets the buttons. The count starts at 1 even if the player
    // can't pay for it; the price is then red and the buy button disabled.
    setCount(1);
}

// Returns 0 for free goods, which disables the buttons that raise the count. The request contains just the
// total price, which would be the same for any number of free goods.
uint32_t ExchangeBuyUI::maxCount() const {
    const uint32_t price = mechandiseInfo->from_number;
    if (price == 0) return 0;
    // Capping the balance keeps the quotient within uint32_t for the cast below, which drops the
    // fraction: a balance of 250 at a price of 100 gives 2.5, so 2 units, or fewer if the stock
    // limit is lower.
    const double affordable = std::min<double>(_have_money_num, UINT32_MAX) / price;
    return std::min(static_cast<uint32_t>(affordable), _limitCount);
}

// Fits in uint32_t, since a count above 1 doesn't exceed maxCount, where count times price is at
// most UINT32_MAX.
uint32_t ExchangeBuyUI::totalPrice() const { return _saleCount * mechandiseInfo->from_number; }

void ExchangeBuyUI::setCount(uint32_t count) {
    const ExchangeMechandiseInfo& good = *mechandiseInfo;
    _saleCount = count;
    _nameAndCount->show(nameOf(good) + " x " + LTNumber(uint64_t{count} * good.to_number));
    _count->show(std::to_string(count) + " / " + std::to_string(good.can_buy_count()));
    const bool affordable = _have_money_num >= totalPrice();
    _total->setText(joined({LT(LTString("EXCHANGE_MERCHANDISE_TOTAL_PAY") + LTNumber(totalPrice()), "T22",
                               {affordable ? "#4ae3ff" : "COLOR_RED", "ALIGN_CENTER"}),
                            priceIconOf(good)}));
    // At 1 both are disabled, so onSub can't bring the unsigned count to 0 or wrap it.
    for (const auto& less : {_sub, _speedSub}) less->setEnabled(count > 1);
    // Also keeps speedAdd from setting a count of 0 when maxCount is 0.
    for (const auto& more : {_add, _speedAdd}) more->setEnabled(count < maxCount());
    _buy->setEnabled(affordable);
}

void ExchangeBuyUI::onBuy() {
    // The dialog doesn't close itself here; closeUI goes along as the callback.
    ExchangeManager::instance()->buyItem(*mechandiseInfo, totalPrice(), {this, &ExchangeBuyUI::closeUI});
}

const ScreenLayout ExchangeRuleUI::Layout{LayoutName{"exchange_rule"},
                                          {{"closeUI", &ExchangeRuleUI::closeUI}}};

ExchangeRuleUI::ExchangeRuleUI() { Layout.load(*this); }
