/*
 * Switches between the store's tabs and keeps one content view, for the selected tab. After a tab
 * press, or when refresh() finds the content outdated, setShowView() drops the old view and
 * makeContent() builds the next one from _mode. onBuilt() must run before refresh(), because it
 * finds the tab buttons and makes the first content. Requests for a locked market are caught by
 * tabFor(), and the required rank is shown as a tip.
 */
#include "screens/store/StoreUI.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/Log.h"
#include "game/garage/TechManager.h"
#include "game/offers/VipManager.h"
#include "game/store/MarketManager.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "screens/store/BoxStoreUI.h"
#include "screens/store/ExchangeStoreUI.h"
#include "screens/store/SpecialUI.h"
#include "screens/store/StoreIAP.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"

namespace {

using enum STORE_UI_TYPE;

struct Tab {
    MERCHANDISE_TYPE sells;
    std::string_view clickLabel;  // empty if clicks aren't reported
};
// Indexed by num() of a STORE_UI_TYPE, so the entries must keep the order of that enum.
constexpr Tab Tabs[]{
    {MERCHANDISE_TYPE::VOUCHER_TYPE, ClientStoreCurrencyType::VOUCHER},
    {MERCHANDISE_TYPE::PACKAGE_TYPE, {}},
    {MERCHANDISE_TYPE::DIAMOND_TYPE, ClientStoreCurrencyType::DIAMOND},
    {MERCHANDISE_TYPE::FUND_TYPE, ClientStoreCurrencyType::FUND},
    {MERCHANDISE_TYPE::VIP_EXP, ClientStoreCurrencyType::ELITESCORE},
    {MERCHANDISE_TYPE::VIP_TIME, ClientStoreCurrencyType::ELITEACTIVE},
    {MERCHANDISE_TYPE::VOUCHER_TYPE, ClientStoreCurrencyType::EXCHANGE},
};

}  // namespace

const ScreenLayout StoreUI::Layout{LayoutName{"store_tab"},
                                   {{"onTabButtonClicked", &StoreUI::onTabButtonClicked}}};

STORE_UI_TYPE StoreUI::tabFor(STORE_UI_TYPE asked) {
    return asked == BOX && !market().hasUnlockedMarket() ? SPECIAL : asked;
}

// _isMarketLocked is computed from _mode, so _mode must stay declared before it. The two modes
// differ only when tabFor() has replaced a locked market.
StoreUI::StoreUI(STORE_UI_TYPE mode, std::optional<uint32_t> sub_model_id)
    : _mode(tabFor(mode)), _isMarketLocked(_mode != mode), _sub_model_id(sub_model_id) {
    QXUtility::ReleaseAssert(
        num(mode) < std::size(Tabs),
        "[StoreUIBase][getMerchandiseType]store mode is error!, mode:" + std::to_string(num(mode)));
    Layout.load(*this);
}

MERCHANDISE_TYPE StoreUI::getMerchandiseType() const { return Tabs[num(_mode)].sells; }

std::string StoreUI::modeForLog() const {
    return std::string(" Store_Mode:") + (_mode == DIAMOND ? "Diamond" : _mode == FUND ? "Fund" : "");
}

void StoreUI::onBuilt() {
    // A button's index is the number of its tab, which setTabBttonHint() relies on, while the
    // names count from 1: index 0 is tab_button_01.
    for (uint32_t tab = 0; tab < _tab_buttons.size(); ++tab)
        _tab_buttons[tab] = find<UIButton2D>("tab_button_0" + std::to_string(tab + 1));
    setShowView();
}

void StoreUI::afterPlace() {
    if (_isMarketLocked) showRequiredRank();
}

void StoreUI::refresh() {
    for (const auto& button : _tab_buttons) {
        // The selected tab is the disabled one, so that pressing it again does nothing.
        button->setEnabled(button->serialNO != num(_mode));
        setTabBttonHint(STORE_UI_TYPE(button->serialNO));
    }
    // While the content is busy, outdated cards stay, and the next refresh() asks again.
    if (!_content->isOutdated() || _content->isBusy()) return;
    if (const BoxStoreUI* market = equipmentUI()) _sub_model_id = market->page();  // stays on the same page
    // The position has to be read before setShowView() removes the old content. scrollTo() limits
    // it, since the new row of cards may be shorter.
    const double scrolled = _content->scrolled();
    setShowView();
    _content->scrollTo(scrolled);
}

BoxStoreUI* StoreUI::equipmentUI() const { return dynamic_cast<BoxStoreUI*>(_content.get()); }

bool StoreUI::handleBackButton() {
    if (!equipmentUI() || !equipmentUI()->boxAnimation()) return false;
    lobby().enterStoreUI(BOX);
    return true;
}

void StoreUI::update(double dt) {
    UISprite::update(dt);
    _rankTip.update(dt);
}

void StoreUI::dispose() {
    UISprite::dispose();
    if (instance()) return;  // a newer StoreUI has replaced this one, and has set `isBarHidden`
    if (auto* elite = VipManager::instance()) elite->isBarHidden = false;
}

// --- Tabs ---

void StoreUI::onTabButtonClicked(UIButton2D& button) {
    const auto tab = STORE_UI_TYPE(button.serialNO);
    // A press on the locked market leaves the current tab and its content as they are.
    if (tabFor(tab) != tab) return showRequiredRank();
    _mode = tab;
    if (tab == SPECIAL) techs().setTechPartHint(false);
    if (const auto label = Tabs[num(tab)].clickLabel; !label.empty())
        AnalyticsManager::sendClick(ClientType::SUBHOME_MERCHANDISE, label);
    Log::dispatchOnStoreTabClickEvent(num(tab));
    setShowView();
}

void StoreUI::showRequiredRank() { _rankTip.show(Configuration::serverSetting.market_unlock_rank_level); }

void StoreUI::setTabBttonHint(STORE_UI_TYPE tab) {
    // The lock and the market's prompt show only while another tab is selected, and the lock rules
    // out the prompt. The special tab's prompt doesn't depend on the selection.
    const bool idleMarket = tab == BOX && _mode != BOX;
    const bool locked = idleMarket && !market().hasUnlockedMarket();
    const bool prompt =
        tab == SPECIAL ? techs().showTechPartHint() : idleMarket && !locked && market().canShowMarketTips();
    const UIButton2D& button = *_tab_buttons[num(tab)];
    button.find("update_lock")->setVisible(locked);
    button.find("update")->setVisible(prompt);
}

void StoreUI::setShowView() {
    // _content is already null when the old view is removed, so code that runs during the removal
    // can't reach that view through equipmentUI().
    if (_content) std::exchange(_content, nullptr)->removeFromParent(true);
    vip().isBarHidden = _mode == SPECIAL;
    _content = makeContent();
    addChild(_content);
}

Ref<StoreContent> StoreUI::makeContent() {
    switch (_mode) {
        case BOX:
            return make<BoxStoreUI>(_sub_model_id);
        case SPECIAL:
            return make<SpecialUI>();
        case EXCHANGEMODE:
            return make<ExchangeStoreUI>();
        // The remaining tabs share one class and differ only in the merchandise type that Tabs
        // gives for _mode.
        default:
            return make<StoreIAP>(getMerchandiseType());
    }
}
