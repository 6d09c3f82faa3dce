/*
 * Shows the values that the elite level manager holds, and registers itself there so that the
 * manager can reach the visible bar. The views exist only after the pictures have loaded, so
 * values that arrive earlier are stored and applied then. A change of progress runs as an
 * animation, whose end refreshes all texts and icons and then calls the waiting callback. Between
 * such changes, the frame update rewrites only the level line, as the time left runs down.
 */
#include "ui/widgets/native/UIVipBar.h"

#include "runtime/base/Xml.h"
#include "shell/QXUtility.h"
#include "shell/Texts.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

const ViewType<UIVipBar> vipbar2d{"vipbar2d"};

// Lists the number icons of levels 1 to 10 in two sets, such as Vip_Icon_num_3 and
// Vip_Icon_num_w_3. setVipBarUI() builds the same keys, so both places have to change together.
std::vector<UIViewResource> allPictures() {
    std::vector<UIViewResource> list = pictures("ui2d/vip/", {"Vip_Value_Bar_Bg", "Vip_Value_Bar"});
    list.push_back({"Vip_Icon_Disabled", "assets/ui2d/vip/Vip_Icon_Big_Disabled.png"});
    list.push_back({"Vip_Icon_Visibled", "assets/ui2d/vip/Vip_Icon_Big_Visibled.png"});
    for (const char* colour : {"", "w_"}) {
        for (int level = 1; level <= 10; ++level) {
            // The brackets make the first sum a std::string; two plain character pointers can't be
            // added.
            const std::string key = "Vip_Icon_num_" + (colour + std::to_string(level));
            list.push_back({key, UIVipBar::VIP_NUM_PATH + key + ".png"});
        }
    }
    return list;
}

LTPieces operator+(LTPieces first, const LTPieces& second) {
    std::ranges::copy(second, std::back_inserter(first));
    return first;
}

}  // namespace

// Ties the names in the layout to members. The view members stay null until build() has run, which
// other methods use as the sign that the bar isn't ready.
const ScreenLayout UIVipBar::Layout{LayoutName{"ui_vip_bar"},
                                    {
                                        {"vip_bar_button", &UIVipBar::_vip_info_button},
                                        {"exp_bar", &UIVipBar::_ui_bar},
                                        {"max_text", &UIVipBar::_ui_max},
                                        {"value_bar/mask", &UIVipBar::_progressBarMask},
                                        {"exp_bar/lv", &UIVipBar::_level},
                                        {"exp_bar/next_exp", &UIVipBar::_next_exp},
                                        {"max_text/lv", &UIVipBar::_max_level},
                                        {"max_text/exp", &UIVipBar::_max_exp},
                                        {"icon", &UIVipBar::_icon},
                                        {"icon_lv", &UIVipBar::_icon_lv},
                                        {"next_icon_lv", &UIVipBar::_next_icon_lv},
                                        {"onVipBarButtonClicked", &UIVipBar::onVipBarButtonClicked},
                                    },
                                    allPictures()};

std::string EliteLevel::getShowTimeString(int64_t ms) const {
    return localizeTimeUnits(QXUtility::getShowTimeString(ms));
}

// Copies the current values first, so that the bar has something to show as soon as its pictures
// arrive.
UIVipBar::UIVipBar(const XmlElement& element)
    : _mode(element.attribute("mode").value()),
      _vip_level(EliteLevel::current().show_level()),
      _vip_need_exp(EliteLevel::current().needExp()),
      _preProgressValue(EliteLevel::current().percentExp()) {
    setName(element.attribute("name").value());
    loadResources(Layout.pictures);
    views().createWaitingResource();
}

void UIVipBar::onloadResourcesCompleted() {
    Layout.build(*this);
    // The views are new, so they need the parent's scale if the bar was added before they were
    // built.
    if (const UIView* in = parent()) screenAdapt(in->screenAdaptRatio().x, in->screenAdaptRatio().y);
    if (_mode == VIP_BAR_TYPE_STORE)
        _vip_info_button->setDefault();
    else
        _vip_info_button->setDisabled();
    // showProgressBarAnimation() may have changed this value during loading; the mask then starts
    // at the final value.
    _progressBarMask->setValue(_preProgressValue);
    setVipBarUI(_vip_level);
    UIViewContainer2D::onloadResourcesCompleted();
    if (_callback) onAnimated();  // an animation that began before the pictures were loaded skips to its end
}

void UIVipBar::addToParent(UIView* parent) {
    UIViewContainer2D::addToParent(parent);
    EliteLevel::current().uiView = this;
}

void UIVipBar::dispose() {
    Weak<UIVipBar>& shown = EliteLevel::current().uiView;
    // Another bar may have registered since, and its entry must stay.
    if (shown.get() == this) shown = nullptr;
    stopAnimation();
    // Whoever waits for the animation gets the call even if the bar goes away first.
    std::exchange(_callback, {})();
    UIViewContainer2D::dispose();
}

void UIVipBar::setVipBarUI(uint32_t level) {
    _vip_level = level;
    const EliteLevel& elite = EliteLevel::current();
    const bool active = elite.leftTime() > 0;
    _icon->setFileName(active ? "Vip_Icon_Visibled" : "Vip_Icon_Disabled");
    _icon_lv->setFileName((active ? "Vip_Icon_num_" : "Vip_Icon_num_w_") + std::to_string(level));
    // The next level stays within 2 and the highest level: with a maximum of 10, level 9 and level
    // 10 both show 10.
    _next_icon_lv->setFileName("Vip_Icon_num_w_" + std::to_string(elite.checkLevel(level + 1)));

    const bool isMax = level == elite.max_level();
    _ui_max->setVisible(isMax);
    _ui_bar->setVisible(!isMax);
    // Has to follow the change of visibility, because writeLevel() chooses its text field by
    // whether `_ui_max` is visible.
    writeLevel();
    _max_exp->setText(LT(LTString("ELITE_MAX_EXP"), "T22", {"FONT_MIX", "COLOR_YELLOW_1", "ALIGN_LEFT"}) +
                      LT(elite.maxExp(), "T22", {"COLOR_WHITE", "ALIGN_LEFT"}));
    const LTValue need{_vip_need_exp, "number.vip_exp", LTOptions{"NUMBER_ICON_LAST", "NUMBER_MODE_NORMAL"}};
    _next_exp->setText(
        LT(LTString("ELITE_LU_POINT"), "T24", {"COLOR_WHITE", "ALIGN_RIGHT"}, {{"value", need}}));
}

void UIVipBar::writeLevel() {
    const EliteLevel& elite = EliteLevel::current();
    const int64_t left = elite.leftTime();
    const bool isMax = _ui_max->visible();
    LTOptions options{"COLOR_YELLOW_1", "ALIGN_LEFT"};
    if (left > 0) options.push_back("FONT_MIX");
    // Below one second the inactive title replaces the time.
    const std::string time = left >= 1000 ? elite.getShowTimeString(left) : LTString("ELITE_INACTIVE_TITLE");
    (isMax ? _max_level : _level)
        ->setText(LT(LTString(isMax ? "ELITE_LV_MAX" : "ELITE_LEVEL_TITLE"),
                     left > 0 && !isMax ? "T22" : "T24", options, {{"level", {_vip_level}}}) +
                  LT(time, "T24", {"COLOR_WHITE", "ALIGN_LEFT"}));
}

void UIVipBar::update(double dt) {
    UIViewContainer2D::update(dt);
    const int64_t left = EliteLevel::current().leftTime();
    if (left <= 0 || !_ui_bar) return;
    // Rewrites the text once a second, not in each frame: 65999 and 65000 ms both count as 65.
    // `recordTime` starts empty, so the first comparison always differs.
    if (std::exchange(recordTime, left / 1000) != left / 1000) writeLevel();
}

void UIVipBar::showProgressBarAnimation(double fraction, uint32_t exp, Callback<> callback) {
    // Nothing would move, so the call ends here and `callback` isn't called.
    if (fraction == _preProgressValue && exp == _vip_need_exp) return;
    stopAnimation();
    _vip_level = EliteLevel::current().show_level();
    _preProgressValue = fraction;
    _callback = std::move(callback);
    _vip_need_exp = exp;
    // The values are stored by now, and onloadResourcesCompleted() picks them up.
    if (!_ui_bar) return;  // its pictures are not loaded yet
    // The needed experience already belongs to the new state, so it is hidden while the bar moves.
    _next_exp->setVisible(false);
    _progressBarTween = juggler().tween(_progressBarMask.get(), 0.8, {{"value", fraction}});
    _progressBarTween->onComplete = {this, &UIVipBar::onAnimated};
}

void UIVipBar::onAnimated() {
    // Cleared first, so that an animation started by the callback doesn't try to remove the
    // finished one.
    _progressBarTween = nullptr;
    // A full bar moves on: at level 3 it is emptied and shows level 4. The needed experience stays
    // hidden until an animation ends below 1.
    if (_preProgressValue == 1) {
        _preProgressValue = 0;
        _progressBarMask->setValue(0);
        _vip_level = EliteLevel::current().checkLevel(_vip_level + 1);
    } else {
        _next_exp->setVisible(true);
    }
    setVipBarUI(_vip_level);
    // The callback is taken out before the call, since it may start the next animation and store a
    // new one.
    std::exchange(_callback, {})();
}

void UIVipBar::stopAnimation() {
    if (_progressBarTween) juggler().remove(std::exchange(_progressBarTween, nullptr));
}

void UIVipBar::onVipBarButtonClicked() {
    EliteLevel& elite = EliteLevel::current();
    // At the highest level there is no next one, so checkLevel() keeps the page at the highest.
    elite.enterVipInfoUI(elite.checkLevel(_vip_level + 1));
}
