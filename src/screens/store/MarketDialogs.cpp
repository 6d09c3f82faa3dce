/*
 * Holds four separate market dialogs: the summary of prizes, the explanation of the super box, the
 * welcome with its gift of vouchers, and the explanation of what vouchers buy. Each loads its
 * layout in the constructor and fills in its texts in onBuilt. Two do more when they close: the
 * summary updates the diamonds and the fund, and the welcome calls lockExceptByBoxButton on the
 * store's market tab.
 */
#include "screens/store/MarketDialogs.h"

#include "data/rows/StoreRows.h"
#include "game/player/PlayerProfile.h"
#include "game/store/MarketManager.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "screens/store/BoxStoreUI.h"
#include "screens/store/PrizeCaption.h"
#include "screens/store/StoreUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

// With NUMBER_ICON_ONLY just the voucher icon is wanted; the 0 is a filler.
LTValue voucherIcon(const char* align) {
    return {"0", "number.voucher", LTOptions{"NUMBER_ICON_ONLY", align}};
}

const ScreenLayout PrizeCell{LayoutName{"market_more_reward"}.row("reward"), {}};

Ref<UIView> cellOf(int index, const Good& prize) {
    constexpr int LINE_COUNT = 2;
    const auto cell = PrizeCell.make("rewardItem" + std::to_string(index + 1));
    // Integer division and remainder give two cells per line: index 3 lands in the second column
    // of the second line, at x 445 and y 136.
    cell->setAlignPointPosition({index % LINE_COUNT * 430 + 15, index / LINE_COUNT * 136});
    cell->find<UIImage2D>("frame")->setFileName(prize.frame());
    cell->find<RewardView>("reward_Icon")->show(prize);
    cell->find<UIText>("num")->setText(prizeCaption(prize, "T22", "#cac4b7"));
    return cell;
}

}  // namespace

// --- The summary ---

const ScreenLayout MarketMoreRewardUI::Layout{LayoutName{"market_more_reward"},
                                              {{"list", &MarketMoreRewardUI::_list},
                                               {"tip_text", &MarketMoreRewardUI::_tip},
                                               {"onButtonClicked", &MarketMoreRewardUI::closeUI}}};

MarketMoreRewardUI::MarketMoreRewardUI(std::vector<Ref<XMO_Resources_Change>> changes)
    : _changes(std::move(changes)) {
    Layout.load(*this);
}

void MarketMoreRewardUI::onBuilt() {
    _tip->show(LTString("MARKET_MAXDRAW_TIPS"),
               {{"tickets", voucherIcon("ALIGN_CENTER")}, {"num", {me().xAttributeInfo()->current_voucher}}});
    for (int cells = 0; const auto& change : _changes) {
        // Skips changes that aren't gains. The index grows just for cells that are made, so
        // skipped changes leave no gaps in the grid.
        if (change->number > 0) _list->addList(cellOf(cells++, Good(*change)));
    }
}

void MarketMoreRewardUI::closeUI() {
    PopUI::closeUI();
    me().setDiamond();
    me().setFund();
}

// --- The super box ---

const ScreenLayout MarketSuperBoxUI::Layout{LayoutName{"market_super_box"},
                                            {{"onButtonClicked", &MarketSuperBoxUI::closeUI}}};

MarketSuperBoxUI::MarketSuperBoxUI() { Layout.load(*this); }

void MarketSuperBoxUI::onBuilt() {
    constexpr int Items = 5, WholeTank = 2;
    for (int i = 1; i <= Items; ++i) {
        const LTPieces shard = LT("0", "number.tank_element", {"NUMBER_ICON_ONLY", "ALIGN_CENTER"});
        const std::string number = std::to_string(i);
        const LTPieces name =
            LT(LTString("SUPERCHEST_ITEM_" + number) + " ", "T18", {"#d0cabd", "ALIGN_CENTER"});
        // Item 2 is a whole tank, so it gets no shard icon. The space behind each name keeps the
        // icon apart from it.
        find<UIText>("name_text_" + number)->setText(i == WholeTank ? name : joined({name, shard}));
    }
}

// --- The welcome ---

const ScreenLayout MarketUnLockUI::Layout{LayoutName{"market_unlock"},
                                          {{"content_text_1", &MarketUnLockUI::_gift},
                                           {"ticket_num", &MarketUnLockUI::_ticket_num},
                                           {"getReward", &MarketUnLockUI::getReward}}};

// Both answers that PopUI takes lead to getReward. A pointer to a derived class's method needs the
// cast to become an Answer.
MarketUnLockUI::MarketUnLockUI()
    : PopUI(static_cast<Answer>(&MarketUnLockUI::getReward),
            static_cast<Answer>(&MarketUnLockUI::getReward)) {
    Layout.load(*this);
}

void MarketUnLockUI::onBuilt() {
    const auto count = Configuration::serverSetting.market_box_guide_voucher;
    _gift->show(LTString("MARKET_UNLOCK_GIFT"), {{"num", {count}}});
    _ticket_num->setText(
        LT(count, "number.voucher", {"NUMBER_ICON_NONE", "NUMBER_MODE_NORMAL", "ALIGN_CENTER"}));
}

// Doesn't close the dialog itself: closeUI is passed along as the request's callback.
void MarketUnLockUI::getReward() { market().requestMarketBoxGuide({this, &MarketUnLockUI::closeUI}); }

void MarketUnLockUI::closeUI() {
    PopUI::closeUI();
    const StoreUI* store = StoreUI::instance();
    // The store or its market tab may not exist; then there is nothing to lock.
    if (BoxStoreUI* market = store ? store->equipmentUI() : nullptr) market->lockExceptByBoxButton();
}

// --- The value of vouchers ---

const ScreenLayout MarketBoxConvertUI::Layout{
    LayoutName{"market_convert"},
    {{"tip_text", &MarketBoxConvertUI::_tip}, {"onButtonClicked", &MarketBoxConvertUI::closeUI}}};

// Keeps just whether box_db is null; the text needs nothing else from it.
MarketBoxConvertUI::MarketBoxConvertUI(const Ref<XMO_Market_Box_Static_Info>& box_db) : _isTimed(box_db) {
    Layout.load(*this);
}

void MarketBoxConvertUI::onBuilt() {
    const LTValue icon = voucherIcon("ALIGN_LEFT");
    if (_isTimed) return _tip->show(LTString("TIME_LIMITED_MARKET_BOX_TIPS"), {{"icon", icon}});
    // Group 0 is the regular market. Its left box serves as the example of what vouchers buy;
    // without such a row the tip isn't set.
    const auto basic = market().getMarketBoxModelByGroupAndType(0, MARKET_BOX_TYPE::LEFT_BOX);
    if (!basic) return;
    const auto green = [](LTInput value) {
        return LTValue{value, "T22", LTOptions{"#b7dc1d", "ALIGN_LEFT"}};
    };
    _tip->show(LTString("MARKET_RATE_TIPS"),
               {{"num1", green(basic->price_coin)},
                {"icon", icon},
                {"num2", green("1")},
                {"chestname", green(MarketManager::getBoxNameByType(basic->box_type))}});
}
