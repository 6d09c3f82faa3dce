#include "screens/store/BoxStoreUI.h"

#include "analytics/AnalyticsManager.h"
#include "game/player/PlayerProfile.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/store/BoxStoreContentUI.h"
#include "screens/store/MarketDialogs.h"
#include "screens/store/MarketOpenBoxAnimation.h"

namespace {
constexpr double TurnSeconds = 0.5;
}  // namespace

const ScreenLayout BoxStoreUI::Layout{
    LayoutName{"equipment_store"},
    {{"left_button", &BoxStoreUI::_left},
     {"right_button", &BoxStoreUI::_right},
     {"ticket/text", &BoxStoreUI::_vouchers},
     {"onChangeLeftClicked", &BoxStoreUI::onChangeLeftClicked},
     {"onChangeRightClicked", &BoxStoreUI::onChangeRightClicked},
     {"onLibraryButtonClicked", [] { enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::TANK_PIECE, 0); }},
     {"onJumpBuyTicket", &BoxStoreUI::onJumpBuyTicket}}};

BoxStoreUI::BoxStoreUI(std::optional<uint32_t> active_id) : _pages(market().getMarketBoxList()) {
    Layout.build(*this);
    const UIViews controls = children();
    addChild(_content = make<BoxStoreContentUI>(*this, _pages));
    for (const auto& control : controls) addChild(control);  // again, so that they lie above the pages

    if (market().canShowMarketTutorial()) active_id = 0;
    const auto wanted = std::ranges::find(_pages, active_id);
    showPage(wanted == _pages.end() ? 0 : size_t(wanted - _pages.begin()), 0);
}

// Greets the player in the first update, when the store is on the screen.
void BoxStoreUI::update(double dt) {
    StoreContent::update(dt);
    if (std::exchange(_hasGreeted, true)) return;
    market().canShowMarketTutorial() ? openDialog<MarketUnLockUI>() : market().showConvertTips();
}

void BoxStoreUI::dispose() {
    if (_boxAnimation && !_boxAnimation->parent()) _boxAnimation->dispose();  // it is still loading
    StoreContent::dispose();
}

bool BoxStoreUI::isOutdated() const { return _pages != market().getMarketBoxList(); }

// Returns whether the tab must not be rebuilt now. That would skip the contents of a box, remove the button
// to which the tutorial points, or greet the player again.
bool BoxStoreUI::isBusy() const {
    return _boxAnimation || MarketManager::isOpening() || _content->isLocked() || MarketUnLockUI::instance();
}

void BoxStoreUI::refresh() {
    _vouchers->show(me().xAttributeInfo()->current_voucher);
    _left->setEnabled(_index > 0);
    _right->setEnabled(_index + 1 < _pages.size());
}

void BoxStoreUI::showPage(size_t index, double seconds) {
    _index = index;
    _content->throwToPage(_pages[index], index, seconds);
}

void BoxStoreUI::showReel(Row<DB_MARKET_BOX_MODEL> box,
                          const std::vector<Ref<XMO_Resources_Change>>& changes) {
    for (const auto& child : children()) child->setVisible(false);
    _boxAnimation = make<MarketOpenBoxAnimation>(*this, std::move(box), changes);
    // Begins even if pictures are missing, since a prize may be newer than the files on this device.
    views().createWaitingResource({_boxAnimation.get(), &MarketOpenBoxAnimation::begin});
}

void BoxStoreUI::lockExceptByBoxButton() { _content->lockExceptByBoxButton(); }

void BoxStoreUI::onChangeLeftClicked() { showPage(_index - 1, TurnSeconds); }
void BoxStoreUI::onChangeRightClicked() { showPage(_index + 1, TurnSeconds); }

void BoxStoreUI::onJumpBuyTicket() {
    AnalyticsManager::sendClick(ClientType::VOUCHER_PAY);
    enterMarketBuyVoucherUI();
}
