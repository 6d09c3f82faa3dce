/*
 * Compares the benefits of two neighbouring elite levels and leads to the store. The arrow buttons
 * and onBuilt() all go through setVipList(), which keeps _level, the arrows, the heads and the
 * rows in step.
 */
#include "analytics/Log.h"
#include "data/StoreCodes.h"
#include "game/offers/VipManager.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/EliteBenefit.h"
#include "screens/kit/Kit.h"
#include "screens/rankings/UserStatisticsUI.h"

namespace {

const ScreenLayout BenefitRow{LayoutName{"user_vip"}.row("benefit"), {}};

void enterStore(STORE_UI_TYPE tab) {
    const bool isCamera = lobby().topBar() && lobby().topBar()->isCamera;
    // Skips entering the store if the top bar has isCamera set or the lobby already has the store
    // page. The event below is sent in either case.
    if (!isCamera && !lobby().has(ExhibitionUI::STORE_MAIN_UI_STR)) lobby().enterStoreUI(tab);
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_DIAMOND_FUND_VIP_BUTTON);
}

}  // namespace

const ScreenLayout UserVipUI::Layout{
    LayoutName{"user_vip"},
    {{"vip_left_button", &UserVipUI::_left},
     {"vip_right_button", &UserVipUI::_right},
     {"scrollbar", &UserVipUI::_list},
     {"onVipLeftButtonClicked", &UserVipUI::onVipLeftButtonClicked},
     {"onVipRightButtonClicked", &UserVipUI::onVipRightButtonClicked},
     {"onVipBuyExpButtonClicked", [] { enterStore(STORE_UI_TYPE::VIPEXPMODE); }},
     {"onVipBuyTimeButtonClicked", [] { enterStore(STORE_UI_TYPE::VIPTIMEMODE); }},
     {"onVipAddTimeButtonClicked", [] { enterStore(STORE_UI_TYPE::VIPTIMEMODE); }}}};

UserVipUI::UserVipUI() { Layout.load(*this); }

void UserVipUI::onBuilt() {
    constexpr double Width = 850, Margins = 366;
    const VipManager& elite = vip();
    _list->init(Width, getAntiAdaptY(height()) - Margins);
    // The two conditions are opposites, so exactly one of the two buttons shows.
    find("vip_add_time_button")->setVisible(elite.leftTime() > 0);
    find("vip_buy_time_button")->setVisible(elite.leftTime() <= 0);
    // As _level is the higher of the pair, a player of level 3 starts with levels 3 and 4.
    setVipList(elite.vip_level() + 1);
}

void UserVipUI::setVipList(uint32_t level) {
    const VipManager& elite = vip();
    _level = elite.checkLevel(level);
    // The lowest pair is 1 and 2: at _level 3 the left arrow leads to 2, and there it is disabled.
    _left->setEnabled(_level > 2);
    _right->setEnabled(_level < elite.max_level());
    EliteBenefit::showHeads(*this, _level);
    _list->clearList();
    for (const EliteBenefit& benefit : EliteBenefit::at(_level, EliteBenefit::Granted)) {
        const auto row = BenefitRow.make();
        benefit.showComparison(*row);
        _list->appendList(row);
    }
}
