/*
 * Shows the goods that are sold for tokens in a list two lines high, with the matching balance and
 * the time left until the store's end time. _leftMode decides which goods are shown: a tab button
 * changes it and clears the list, and refresh reads it to build the rows, the balance and the
 * state of the tabs. A tap on a good that is in stock opens ExchangeBuyUI.
 */
#include "screens/store/ExchangeStoreUI.h"

#include "game/store/ExchangeManager.h"
#include "lobby/DialogOpeners.h"
#include "screens/kit/CardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/ShowRows.h"
#include "screens/kit/TimeLeft.h"
#include "screens/store/ExchangeDialogs.h"
#include "screens/store/ExchangeGoods.h"
#include "ui/core/UIWindow.h"

// One good in the list. The constructor fills in the name, icon and price once, while refresh
// rewrites the stock and the sold-out mark, which can change while the row exists.
class ExchangeListItem : public UIViewContainer2D {
public:
    explicit ExchangeListItem(Ref<ExchangeMechandiseInfo> data) : good(std::move(data)) {
        Layout.build(*this);
        _icon->show(rewardOf(*good));
        _stand->setFileName(rewardOf(*good).stand());
        _name->show(nameOf(*good));
        _bundle->setVisible(good->to_number > 1);
        _bundle->show("x" + std::to_string(good->to_number));
        _price->setText(
            joined({LT(good->from_number, "T18", {"#eae8d6", "ALIGN_CENTER"}), priceIconOf(*good)}));
    }
    static const ScreenLayout Layout;

    const Ref<ExchangeMechandiseInfo> good;

private:
    void refresh() override {
        _stock->show(LTString("EXCHANGE_MERCHANDISE_STOCK") + std::to_string(good->can_buy_count()));
        _soldOut->setVisible(good->can_buy_count() == 0);
    }

    Ref<RewardView> _icon;
    Ref<UIImage2D> _stand;
    Ref<UIText> _name, _stock, _bundle, _price;
    Ref<UIView> _soldOut;
};
const ScreenLayout ExchangeListItem::Layout{LayoutName{"exchange_list_item"},
                                            {{"icon", &ExchangeListItem::_icon},
                                             {"stand", &ExchangeListItem::_stand},
                                             {"text_name", &ExchangeListItem::_name},
                                             {"text_stock", &ExchangeListItem::_stock},
                                             {"text_group_count", &ExchangeListItem::_bundle},
                                             {"text_money", &ExchangeListItem::_price},
                                             {"sell_null", &ExchangeListItem::_soldOut}}};

const ScreenLayout ExchangeStoreUI::Layout{LayoutName{"exchange_store"},
                                           {{"list", &ExchangeStoreUI::_list},
                                            {"tank_button", &ExchangeStoreUI::_tank_button},
                                            {"skin_button", &ExchangeStoreUI::_skin_button},
                                            {"show_count", &ExchangeStoreUI::_counter},
                                            {"show_count/Icon", &ExchangeStoreUI::_tokenIcon},
                                            {"show_count/text", &ExchangeStoreUI::_tokens},
                                            {"refresh_time", &ExchangeStoreUI::_time_text},
                                            {"onLeftButtonClicked", &ExchangeStoreUI::onLeftButtonClicked},
                                            {"onRuleButtonClicked", [] { openDialog<ExchangeRuleUI>(); }},
                                            {"onMoneyButtonClicked", &ExchangeStoreUI::onMoneyButtonClicked},
                                            {"onButtonClicked", &ExchangeStoreUI::onButtonClicked}}};

ExchangeStoreUI::ExchangeStoreUI() {
    constexpr double ListLeft = 172, ListHeight = 380;
    Layout.build(*this);
    _list->init(uiWindow().windowSize().x - ListLeft, ListHeight);
    showBesideNotch(*_list, false);
}

void ExchangeStoreUI::refresh() {
    const ExchangeManager& exchange = *ExchangeManager::instance();
    _skin_button->setVisible(!exchange.getMerchandiseInfoByLabel(EXCHANGE_TYPE::SKIN_TYPE).empty());
    // The tab that is shown is the disabled one, so it can't be pressed again.
    _tank_button->setEnabled(_leftMode != EXCHANGE_TYPE::TANK_TYPE);
    _skin_button->setEnabled(_leftMode != EXCHANGE_TYPE::SKIN_TYPE);

    const auto goods = exchange.getMerchandiseInfoByLabel(_leftMode);
    // The good's reference is itself the key: showRows gets identity for the entries and the good
    // member for the rows, so an entry and its row match when both hold the same good.
    showRows(
        *_list, goods, std::identity(), &ExchangeListItem::good,
        [](const auto& good) { return make<ExchangeListItem>(good); },
        [this](const auto& rows) { arrange(rows); });
    // Icon and balance come from the first good, so the counter stands for one currency per tab.
    // An empty list has no first good, hence the check.
    _counter->setVisible(!goods.empty());
    if (!goods.empty()) {
        _tokenIcon->setText(priceIconOf(*goods.front()));
        _tokens->show(ExchangeManager::getItemNumByType(*goods.front()));
    }
    showTimeLeft(*_time_text, LTString("EXCHANGE_MERCHANDISE_REFRESH_TIME"), exchange.storeEndTime());
}

// Places the goods in columns of two.
void ExchangeStoreUI::arrange(const UIViews::List& rows) {
    for (size_t place = 0; const auto& row : rows) {
        const auto column = double(place / 2), line = double(place % 2);
        row->setAlignPointPosition({getAdaptX(1 + 168 * column), getAdaptY(5 + 190 * line)});
        // Raises the loop's counter too, so it has to follow the position. Names start at item_1.
        row->setName("item_" + std::to_string(++place));
    }
    _list->content()->reCalcRect();
}

void ExchangeStoreUI::update(double dt) {
    UISprite::update(dt);
    // Runs with each update, so the renewal doesn't wait for a click or a refresh.
    ExchangeManager::instance()->renew();
}

void ExchangeStoreUI::onLeftButtonClicked(UIButton2D& button) {
    // Both tabs share this handler; the address of the button tells them apart.
    _leftMode = &button == _skin_button.get() ? EXCHANGE_TYPE::SKIN_TYPE : EXCHANGE_TYPE::TANK_TYPE;
    // Removes the other tab's rows; refresh builds the new ones from _leftMode.
    _list->clearList();
}

void ExchangeStoreUI::onMoneyButtonClicked() {
    using enum MARKET_LIBRARY_SHOW_TYPE;
    enterMarketLibraryUI(_leftMode == EXCHANGE_TYPE::SKIN_TYPE ? SKIN_PIECE : TANK_PIECE, 0);
}

void ExchangeStoreUI::onButtonClicked(ExchangeListItem& row) {
    // ExchangeBuyUI starts at a count of 1 and enables its buy button by price alone, so sold-out
    // goods have to be stopped here.
    if (row.good->can_buy_count() > 0) openDialog<ExchangeBuyUI>(row.good->label, row.good);
}
