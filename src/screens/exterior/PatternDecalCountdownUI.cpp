/*
 * Counts down the time left of the worn pattern or decal and sells its renewal at a price that
 * follows that time. The record is not kept: worn() looks it up again for each update, refresh and
 * press, so a new profile or another tank in use is noticed. refresh() draws the look, the time
 * and the price, and update() closes the dialog as soon as worn() returns null.
 */
#include "screens/exterior/PatternDecalCountdownUI.h"

#include "data/TankData.h"
#include "game/garage/PatternDecalManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "screens/exterior/LookPage.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "screens/kit/TimeLeft.h"

const ScreenLayout PatternDecalCountdownUI::Layout{
    LayoutName{"pattern_decal_countdown"},
    {
        {"title", &PatternDecalCountdownUI::_title},
        {"look", &PatternDecalCountdownUI::_icon},
        {"value_info", &PatternDecalCountdownUI::_value},
        {"time_text", &PatternDecalCountdownUI::_time},
        {"original_price", &PatternDecalCountdownUI::_originalPrice},
        {"red_line", &PatternDecalCountdownUI::_redLine},
        {"badge", &PatternDecalCountdownUI::_sale},
        {"bottom_btn", &PatternDecalCountdownUI::_button},
        {"closeUI", &PatternDecalCountdownUI::closeUI},
        {"onBottomButtonClicked", &PatternDecalCountdownUI::onBottomButtonClicked},
    }};

// Any value other than PATTERN_MODE selects the decal.
PatternDecalCountdownUI::PatternDecalCountdownUI(uint32_t mode) : _isPattern(mode == PATTERN_MODE) {
    Layout.load(*this);
}

const PatternDecalBaseInfo* PatternDecalCountdownUI::worn() const {
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return nullptr;
    const PatternDecalBaseInfo* look = tank->defaultDecal().get();
    if (_isPattern) look = tank->defaultPattern().get();
    // A usefullLife of -1 stands for a look without a time limit. It counts as nothing worn, since
    // there is nothing to count down.
    return look && look->usefullLife != -1 ? look : nullptr;
}

bool PatternDecalCountdownUI::canRenew() const {
    return _isPattern ? SaleRules::canRenewCurrentPattern() : SaleRules::canRenewCurrentDecal();
}

void PatternDecalCountdownUI::onBuilt() {
    _title->setText(LT(LTString(_isPattern ? "PATTERN_COUNTDOWN_TITLE" : "DECAL_COUNTDOWN_TITLE"), "T28",
                       {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"}));
}

void PatternDecalCountdownUI::update(double dt) {
    PopUI::update(dt);
    // PopUI::update() may already have disposed of the dialog, which must then not be closed
    // again.
    if (!disposed() && !worn()) closeUI();
}

void PatternDecalCountdownUI::refresh() {
    const PatternDecalBaseInfo* worn = this->worn();
    if (!worn) return;  // the next update() closes the dialog
    const PatternDecalBaseInfo& look = *worn;
    _icon->loadImage(look.resourcePath(), look.resourcePath());
    showBonusAndLife(*_value, look);
    // The price depends on the time left, so it is calculated for the seconds that are shown.
    const int64_t left = std::max<int64_t>(look.remnantMillisecond(), 0) / 1000 * 1000;
    // `left` is never negative and is cut to whole seconds: 61,999 ms becomes 61,000, and -500
    // becomes 0. The prices and the progress below use the same value, so they match the time on
    // screen.
    showTimeLeft(*_time, LTString("SALE_END_TIME") + LTString("COLON"), left);

    const auto amount = [](const PriceInfo& price) { return LT(price.number, price.type, "ALIGN_CENTER"); };
    showSaleBadge(*_sale, look.sale().get());
    // The old price appears only next to a reduced one that the player can actually pay.
    _originalPrice->setVisible(look.sale() && canRenew());
    _redLine->setVisible(_originalPrice->visible());
    // If the look can't be renewed now, the button only states that it is worn, and the price code
    // below is skipped.
    if (!canRenew())
        return _button->infoCompare(
            {.status = SelectedInfos::GARAGE_EQUIPPED, .useful_life = look.usefullLife}, "T24");
    _originalPrice->setText(amount(look.getRenewalsPriceInfo(left)));
    // The line is as wide as the price it crosses out, so the text has to be set first.
    _redLine->setXmlWidth(_originalPrice->textWidth());
    _redLine->setCenterX(_originalPrice->centerX());
    _button->offer(PurchaseArea::Button::BUY);
    _button->showCaption(amount(look.getRenewalsNowPriceInfo(left)));
    _button->showProgress(look.getPercent(left));
}

void PatternDecalCountdownUI::onBottomButtonClicked() {
    const PatternDecalBaseInfo* look = worn();
    // Checked again on the press, since the look may have run out or stopped being renewable after
    // the last refresh.
    if (!look || !canRenew()) return;
    _isPattern ? PatternManager::instance()->buyPattern(look->modelID)
               : DecalManager::instance()->buyDecal(look->modelID);
}
