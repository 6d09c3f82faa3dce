/*
 * Turns the state of a selected item into one of three buttons with a caption, a line above it and
 * marks for locks, sales or progress. process() looks up the parts, and the other methods show,
 * hide and fill them. infoCompare() picks a layout by the item's status; an unpurchased item goes
 * on to setButtonsUnpurchased() and, if locked, to showRequirement(). A layout has to begin with
 * offer(), which hides what the last one left behind, since the later calls mostly add parts.
 * update() is separate from this and drives the flashing.
 */
#include "screens/kit/PurchaseArea.h"

#include <numbers>

#include "game/garage/TankManager.h"
#include "game/offers/PackageManager.h"
#include "game/player/Labels.h"
#include "game/rankings/CupManager.h"
#include "runtime/base/Strings.h"
#include "screens/kit/EliteClock.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Needed.h"
#include "screens/kit/TutorialLock.h"
#include "ui/core/UIViewFactory.h"

namespace {

const ViewType<PurchaseArea> purchase2d{"purchase2d"};

using Lock = GarageManager::Lock;

constexpr Glow GLOW_LIGHTKHAKI{0xD0CABD, 1, 4, 4, 16};

// A missing duration and -1 both mean that the item doesn't expire.
bool isTimed(const SelectedInfos& selected) { return selected.useful_life.value_or(-1) != -1; }

}  // namespace

void PurchaseArea::process() {
    UIViewContainer2D::process();
    // The order must match the enum Button, because offer() uses the enum's value as an index into
    // this array.
    _buttons = {needed<UIButton2D>(*this, "buy_button"), needed<UIButton2D>(*this, "use_button"),
                needed<UIButton2D>(*this, "help_button")};
    for (const auto& button : _buttons) button->plate = needed(*this, "face").get();
    _caption = needed<UIText>(*this, "button_text");
    _line = needed<UIText>(*this, "upgrade_text");
    _rankText = needed<UIText>(*this, "rank_text");
    _seasonText = needed<UIText>(*this, "season_text");
    for (const auto& requirement : {_rankText, _seasonText})
        requirement->setOutline(LTOption::GLOW_BROWNGREEN);
    _rank = needed<UIImage2D>(*this, "rank");
    _season = needed<UIImage2D>(*this, "season");
    _vipLevel = needed<UIImage2D>(*this, "vip_lv");
    _vip = needed(*this, "vip");
    _light = needed(*this, "light");
    _equippedMark = needed(*this, "worn");
    _dark = needed(*this, "dark");
    // These two are looked up with find(), since they may be absent. setLarge() then does nothing.
    _background = find("background");
    _backgroundSmall = find("background_small");
    _sales = needed(*this, "sales");
    _hl = needed(*this, "button_hl");
    _timebar = needed(*this, "timebar");
    _timeLeft = needed<UIMask2D>(*this, "timebar/left/mask");
    _clock = needed<EliteClock>(*this, "clock");
}

// --- Parts ---

void PurchaseArea::offer(Button button, bool enabled) {
    // Works as a reset: a caption, line or mark has to be set after this call, or it is hidden
    // again. The highlight isn't in the list, because update() sets its visibility in each frame.
    for (size_t i = 0; i < _buttons.size(); ++i) _buttons[i]->setVisible(Button(i) == button);
    _buttons[static_cast<size_t>(button)]->setEnabled(enabled);
    for (UIView* part : std::initializer_list<UIView*>{
             _caption.get(), _line.get(), _rankText.get(), _seasonText.get(), _rank.get(), _season.get(),
             _vip.get(), _light.get(), _equippedMark.get(), _dark.get(), _sales.get(), _timebar.get(),
             _clock.get()})
        part->setVisible(false);
    setLarge(false);
}

void PurchaseArea::setLarge(bool large) {
    if (!_background) return;  // a <purchase> with panel="false" has no background
    _background->setVisible(large);
    _backgroundSmall->setVisible(!large);
}

// Clears both caption backgrounds, so callers that want one must turn it on afterwards, as
// showWarning() and showDarkCaption() do.
void PurchaseArea::showCaption(const LTPieces& caption, std::optional<Glow> outline) {
    _caption->setOutline(outline);
    _caption->setText(caption);
    _caption->setVisible(true);
    _light->setVisible(false);
    _dark->setVisible(false);
}

void PurchaseArea::showWarning(const LTPieces& caption) {
    showCaption(caption);
    _dark->setVisible(true);
}

void PurchaseArea::showDarkCaption(const LTPieces& caption, std::optional<Glow> outline) {
    showCaption(caption, outline);
    // Reads the state of the visible button, so offer() must have been called with the right
    // `enabled` before. A page that enables the button later has to set the caption again to lose
    // the light background.
    _light->setVisible(std::ranges::any_of(
        _buttons, [](const auto& button) { return button->visible() && button->isDisabled(); }));
}

void PurchaseArea::showEquippedMark() { _equippedMark->setVisible(true); }

void PurchaseArea::showPrice(uint32_t number, const std::string& style) {
    showDarkCaption(LT(number, style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK"}));
}

void PurchaseArea::showCup(uint32_t cup_required, uint32_t cup_sub_required) {
    const std::string file =
        CupManager::getCupImageName(cup_required, cup_sub_required, CupManager::SMALL_SIZE);
    // The file name comes with its extension, which is cut off here: "a.png" becomes "icon/a". An
    // empty name is passed on without the folder.
    _season->setFileName(file.empty() ? "" : "icon/" + replaceFirst(file, ".png", ""));
    _season->setVisible(true);
    arrangeInRow({_season.get()});
}

void PurchaseArea::showLine(const LTPieces& line) {
    _line->setText(line);
    switchToLine();
}

void PurchaseArea::showHeading(const std::string& key) {
    _line->show(LTString(key));
    switchToLine();
}

void PurchaseArea::showTimeLeft(int64_t ms) {
    _line->showIn("COLOR_GREEN", Labels::getShowTimeString(ms));
    switchToLine();
}

// The line and the clock exclude each other: this shows the line and hides the clock, and
// showDeveloping() does the reverse.
void PurchaseArea::switchToLine() {
    _line->setVisible(true);
    _clock->setVisible(false);
    setLarge(true);
}

void PurchaseArea::showDeveloping(const std::string& word, int64_t leftMs, int64_t fullMs,
                                  const char* readySize) {
    // With no time left, the clock and the large background go away, the bar is hidden by a
    // progress of 1, and the caption for delivery appears. The button itself isn't chosen here, so
    // offer() has to come first.
    _line->setVisible(false);
    _clock->setVisible(leftMs > 0);
    setLarge(leftMs > 0);
    if (leftMs <= 0) {
        showProgress(1);
        return showCaption(LT(LTString("UPGRADE_DELIVER"), readySize, {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}),
                           LTOption::GLOW_BROWNGREEN);
    }
    _clock->show(word, leftMs);
    // With 15000 of 60000 ms left, the progress is 0.75. Taking the larger of the two times keeps
    // the result from going below 0 if more time is left than the full duration, and the divisor
    // above 0 if that duration is 0.
    showProgress(1 - static_cast<double>(leftMs) / static_cast<double>(std::max(fullMs, leftMs)));
}

// The bar darkens the part of the button that stands for the remaining time.
void PurchaseArea::showProgress(double done) {
    _timebar->setVisible(done < 1);
    // The mask gets the remaining share, not the finished one: a progress of 0.75 sets it to 0.25.
    _timeLeft->setValue(std::clamp(1 - done, 0.0, 1.0));
}

void PurchaseArea::showSale(std::optional<uint32_t> discount) {
    _sales->setVisible(discount.has_value());
    if (!discount) return;
    UIText& text = *_sales->find<UIText>("saletext");
    // The text is put on one line before its width is measured for the badge below.
    text.show(replaceAll(GarageManager::getDiscountString(*discount), "\n", " "));
    // Makes the badge only as wide as its text, so that it doesn't cover the line above the button. That line
    // is long in some languages.
    _sales->find<UIImage2D>("sale")->setXmlWidth(text.textWidth() + 12);
}

void PurchaseArea::update(double dt) {
    UIViewContainer2D::update(dt);
    constexpr double Flash = 1.1, Period = 1.5;
    // Each period of 1.5 seconds has 1.1 seconds of light and 0.4 seconds of pause. Turning
    // `flashes` off resets the time, so the next flashing starts at the beginning of a period.
    _flashing = flashes ? std::fmod(_flashing + dt, Period) : 0;
    _hl->setVisible(flashes && _flashing < Flash);
    // Half a sine wave fades the light in and out, with its peak at 0.55 seconds. During the pause
    // the sine is negative, hence the lower limit of 0.
    _hl->setAlpha(std::max(0.0, std::sin(std::numbers::pi * _flashing / Flash)));
}

// The lock is given just the buy button. The use button lies at the same place and may be the
// visible one, so it is made touchable separately.
void PurchaseArea::lockExceptByButtons() {
    TutorialLock::lockExceptBy(buy_button(), {}, TutorialLock::EAST_SOUTH_MODE);
    use_button().setTouchable(true);
}

// --- Tanks, patterns and decals ---

void PurchaseArea::infoCompare(const SelectedInfos& selected, const char* equippedSize) {
    // Each case starts from a fresh offer(), directly or through a helper. An item under
    // development gets no caption or clock here: the page adds them afterwards.
    switch (selected.status) {
        case SelectedInfos::GARAGE_UNPURCHASED:
            return setButtonsUnpurchased(selected);
        case SelectedInfos::GARAGE_NOT_EQUIPPED:
            offer(Button::USE);
            setLarge(isTimed(selected));
            return showCaption(LT(LTString("GARAGE_EQUIP"), "T26", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}),
                               LTOption::GLOW_BROWNGREEN);
        case SelectedInfos::GARAGE_EQUIPPED:
            showUnavailable(selected, "GARAGE_EQUIPPED", equippedSize);
            return showEquippedMark();
        case SelectedInfos::GARAGE_DEVELOPING:
            offer(Button::BUY);
            return setLarge(true);
    }
}

// Shows a disabled button. For patterns and decals with a limited duration, this is the buy button, which the
// page may enable again for a renewal.
void PurchaseArea::showUnavailable(const SelectedInfos& selected, const std::string& key, const char* size) {
    // The choice of button decides what a renewal can use: an item with a duration of 30 gets the
    // buy button, one with -1 gets the use button. Both start disabled.
    offer(isTimed(selected) ? Button::BUY : Button::USE, false);
    setLarge(isTimed(selected));
    showDarkCaption(LT(LTString(key), size, {"COLOR_BLACK", "ALIGN_CENTER"}), GLOW_LIGHTKHAKI);
}

void PurchaseArea::setButtonsUnpurchased(const SelectedInfos& selected) {
    const Lock lock = GarageManager::unmetRequirement(selected);
    // These two locks are about time and no requirement can be shown for them, so they are handled
    // before the rest. The time left is added after showUnavailable(), whose offer() would hide it
    // again.
    if (lock == Lock::PACKAGE_TIME_LIMIT || lock == Lock::SALE_TIME) {
        const bool bySale = lock == Lock::SALE_TIME;
        showUnavailable(selected, bySale ? "TANK_BUYWAY_ENDTIME" : "MENU_TIME_LIMIT_BTN_BUYTANK");
        if (bySale) showTimeLeft(selected.sale_time);
        return;
    }
    offer(Button::BUY, lock == Lock::NONE);
    // A running package time takes the place of the heading, even if the item is locked. The
    // button still tells what is required.
    if (selected.package_time > 0)
        showTimeLeft(selected.package_time);
    else
        showHeading(lock == Lock::NONE ? "GARAGE_PURCHASE" : "UPGRADE_REQUIRED");
    if (lock != Lock::NONE) return showRequirement(selected, lock);
    if (selected.acquisition == GarageManager::Acquisition::BUY)
        return showPrice(selected.merchandise_new, selected.merchandise_new_type);
    // From here on the item is unlocked but not sold for a price. The caption depends on whether
    // its package is limited in time.
    const bool limited = selected.acquisition == GarageManager::Acquisition::PACKAGE &&
                         packages().hasTimeLimitPackage(selected.package_flag);
    showDarkCaption(LT(LTString(limited ? "MENU_TIME_LIMIT_BTN_BUYTANK" : "DIALOG_GET_FREE"), "T26_6",
                       {"COLOR_BROWNGREEN", "ALIGN_CENTER"}));
}

void PurchaseArea::showRequirement(const SelectedInfos& selected, Lock lock) {
    // Missing tank elements are shown as the price itself. As the button is disabled by now,
    // showPrice() gives it the light background.
    if (lock == Lock::TANK_ELEMENT) return showPrice(selected.merchandise_new, selected.merchandise_new_type);
    if (lock == Lock::LEVEL)
        return showCaption(
            LT("LVL." + std::to_string(selected.level_required), "T30", {"COLOR_LIGHTBLUE", "ALIGN_CENTER"}));
    const std::string rank = std::to_string(selected.rank_required);
    // Visibility is decided first, and the lines below fill just the parts that are visible. For a
    // lock by cup and rank, the rank appears as a picture without its name, which leaves room for
    // the cup.
    _rank->setVisible(lock == Lock::RANK || lock == Lock::CUP_AND_RANK);
    _rankText->setVisible(lock == Lock::RANK);
    _season->setVisible(lock == Lock::CUP || lock == Lock::CUP_AND_RANK);
    // Some items are unlocked by owning a certain tank or by reaching a cup. The tank's name and
    // the word for "or" then stand before the cup.
    _seasonText->setVisible(lock == Lock::CUP && selected.required_tank_model_id);
    _vip->setVisible(lock == Lock::VIP_LEVEL);
    if (_rank->visible()) _rank->setFileName("/ui/rank/Rank_" + rank);
    if (_rankText->visible()) _rankText->show(LTString("RANK_" + rank));
    if (_season->visible()) showCup(selected.cup_required, selected.cup_sub_required);
    if (_seasonText->visible())
        _seasonText->show(TankManager::getTankName(selected.required_tank_model_id) + " " +
                          LTString("GARAGE_BUTTON_OR"));
    if (_vip->visible())
        _vipLevel->setFileName("vip_level_num/Vip_Icon_num_" + std::to_string(selected.vip_level));
    // showCup() has arranged the cup on its own, so the whole row is arranged once more after all
    // parts are filled.
    arrangeInRow({_rank.get(), _rankText.get(), _seasonText.get(), _season.get(), _vip.get()},
                 lock == Lock::CUP_AND_RANK ? 30 : 0);
}

void showShards(const UIView& panel, uint32_t have, uint32_t need, const std::string& style) {
    // Having 3 of 12 pieces fills a quarter of the bar. The comparison caps the bar at full when
    // there are more pieces than needed, and avoids a division by zero when none are needed.
    panel.find<UIMask2D>("progress/mask")->setValue(have >= need ? 1 : static_cast<double>(have) / need);
    panel.find<UIText>("text")->show(
        "#{have}#{need}",
        {{"have", {have, style, LTOptions{"NUMBER_ICON_NONE", "NUMBER_MODE_SMALL"}}},
         {"need", {"/" + std::to_string(need), style, LTOptions{"NUMBER_ICON_LAST", "NUMBER_MODE_SMALL"}}}});
}
