#include "screens/store/ExchangeStoreUI.h"

#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/player/GameManager.h"
#include "game/store/ExchangeManager.h"
#include "lobby/Doors.h"
#include "screens/kit/Joined.h"
#include "screens/kit/Kit.h"
#include "screens/store/ExchangeDialogs.h"
#include "screens/store/ExchangeGoods.h"
#include "ui/core/UIWindow.h"

class ExchangeListItem : public UIViewContainer2D {
public:
    explicit ExchangeListItem(Ref<ExchangeMechandiseInfo> data) : good(std::move(data)) {
        Layout.build(*this);
        _icon->show(rewardOf(*good));
        showName();
        _stock->show(LTString("EXCHANGE_MERCHANDISE_STOCK") + std::to_string(good->can_buy_count()));
        _bundle->setVisible(good->to_number > 1);
        _bundle->show("x" + std::to_string(good->to_number));
        _price->setText(
            joined({LT(good->from_number, "T18", {"#eae8d6", "ALIGN_CENTER"}), priceIconOf(*good)}));
        _soldOut->setVisible(good->can_buy_count() == 0);
    }
    static const ScreenLayout Layout;

    const Ref<ExchangeMechandiseInfo> good;

private:
    void showName() {
        const auto piece = good->to_reward_type == REWARD_TYPE::TANK_SKIN_PIECE
                               ? TankSkinPieceManager::getSkinPieceDB(good->to_reward_model)
                               : nullptr;
        if (const auto skin = piece ? TankSkinManager::getSkinDB(piece->skin_id) : nullptr)
            _name->show(LTString("EXCHANGE_MERCHANDISE_SKIN_NAME"),
                        {{"tank", {TankManager::getTankName(skin->tank_model_id)}}});
        else
            _name->show(nameOf(*good));
    }

    Ref<RewardView> _icon;
    Ref<UIText> _name, _stock, _bundle, _price;
    Ref<UIView> _soldOut;
};
const ScreenLayout ExchangeListItem::Layout{XMLResources::EXCHANGE_LIST_ITEM,
                                            {{"icon", &ExchangeListItem::_icon},
                                             {"text_name", &ExchangeListItem::_name},
                                             {"text_stock", &ExchangeListItem::_stock},
                                             {"text_group_count", &ExchangeListItem::_bundle},
                                             {"text_money", &ExchangeListItem::_price},
                                             {"sell_null", &ExchangeListItem::_soldOut}}};

const ScreenLayout ExchangeStoreUI::Layout{XMLResources::EXCHANGE_STORE,
                                           {{"list", &ExchangeStoreUI::_list},
                                            {"tank_button", &ExchangeStoreUI::_tank_button},
                                            {"skin_button", &ExchangeStoreUI::_skin_button},
                                            {"show_count", &ExchangeStoreUI::_counter},
                                            {"show_count/Icon", &ExchangeStoreUI::_tokenIcon},
                                            {"show_count/text", &ExchangeStoreUI::_tokens},
                                            {"refresh_time", &ExchangeStoreUI::_time_text},
                                            {"onLeftButtonClicked", &ExchangeStoreUI::onLeftButtonClicked},
                                            {"onRuleButtonClicked", &ExchangeStoreUI::onRuleButtonClicked},
                                            {"onMoneyButtonClicked", &ExchangeStoreUI::onMoneyButtonClicked},
                                            {"onButtonClicked", &ExchangeStoreUI::onButtonClicked}}};

ExchangeStoreUI::ExchangeStoreUI() {
    constexpr double ListLeft = 172, ListHeight = 380;
    Layout.build(*this);
    _list->init(UIWindow::instance()->windowSize().x - ListLeft, ListHeight);
    ExchangeManager& exchange = *ExchangeManager::instance();
    _skin_button->setVisible(!exchange.getMerchandiseInfoByLabel(EXCHANGE_TYPE::SKIN_TYPE).empty());
    exchange.signalListReplaced.add(this, &ExchangeStoreUI::changeShowList);
    exchange.signalStockChanged.add(this, &ExchangeStoreUI::changeShowList);
    changeShowList();
}

void ExchangeStoreUI::changeShowList() {
    _tank_button->setEnabled(_leftMode != EXCHANGE_TYPE::TANK_TYPE);
    _skin_button->setEnabled(_leftMode != EXCHANGE_TYPE::SKIN_TYPE);
    const auto goods = ExchangeManager::instance()->getMerchandiseInfoByLabel(_leftMode);
    _list->clearList();
    for (int i = 0; const auto& good : goods) {
        const auto row = make<ExchangeListItem>(good);
        row->setName("item_" + std::to_string(i + 1));
        row->setAlignPointPosition({row->getAdaptX(1 + 168 * (i / 2)), row->getAdaptY(5 + 190 * (i % 2))});
        _list->addList(row);
        ++i;
    }

    _first = goods.empty() ? nullptr : goods.front();
    _counter->setVisible(bool(_first));
    if (_first) _tokenIcon->setText(priceIconOf(*_first));
    refreshMoneyCount();
}

// In each frame, since selling pieces in the library earns tokens while this tab stays open.
void ExchangeStoreUI::refreshMoneyCount() {
    if (!_first) return;
    const double tokens = ExchangeManager::getItemNumByType(*_first);
    if (callbackPerSecond("tokens", tokens)) _tokens->show(tokens);
}

void ExchangeStoreUI::update(double dt) {
    UISprite::update(dt);
    refreshMoneyCount();
    updateTime();
}

void ExchangeStoreUI::updateTime() {
    const int64_t left = ExchangeManager::instance()->storeEndTime();
    if (left <= 0) {
        ExchangeManager::instance()->renew();
    } else if (callbackPerSecond("refresh", static_cast<double>(left / 1000))) {
        _time_text->setText(
            joined({LT(LTString("EXCHANGE_MERCHANDISE_REFRESH_TIME"), "T22", {"#817e79", "ALIGN_RIGHT"}),
                    LT(GameManager::getShowTimeString(static_cast<double>(left)), "T22",
                       {"#cac4b7", "ALIGN_RIGHT"})}));
    }
}

void ExchangeStoreUI::onLeftButtonClicked(UIButton2D& button) {
    _leftMode = &button == _skin_button.get() ? EXCHANGE_TYPE::SKIN_TYPE : EXCHANGE_TYPE::TANK_TYPE;
    changeShowList();
}

void ExchangeStoreUI::onRuleButtonClicked() { openDialog<ExchangeRuleUI>(); }

void ExchangeStoreUI::onMoneyButtonClicked() {
    using enum MARKET_LIBRARY_SHOW_TYPE;
    enterMarketLibraryUI(num(_leftMode == EXCHANGE_TYPE::SKIN_TYPE ? SKIN_PIECE : TANK_PIECE), 0);
}

void ExchangeStoreUI::onButtonClicked(ExchangeListItem& row) {
    if (row.good->can_buy_count() > 0) openDialog<ExchangeBuyUI>(row.good->label, row.good);
}
