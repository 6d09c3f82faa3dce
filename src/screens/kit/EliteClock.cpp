/*
 * Lays out a caption, a blinking icon and a time as one row, and keeps them fitted to the width of
 * the view. show() and showWord() set the texts and choose which parts are visible, then arrange
 * the row again, because hidden parts take no space. process() must have run before, as it looks
 * up the three children.
 */
#include "screens/kit/EliteClock.h"

#include "game/offers/VipManager.h"
#include "game/player/Labels.h"
#include "runtime/base/Xml.h"
#include "screens/kit/Needed.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/text/UIText.h"

namespace {

const ViewType<EliteClock> eliteclock2d{"eliteclock2d"};

constexpr double BlinkSeconds = 0.7, Faintest = 0.1;

double contentWidthOf(const UIView& view) {
    const auto* text = dynamic_cast<const UIText*>(&view);
    return text ? view.getAdaptX(text->textWidth()) * view.scaleX() : view.width();
}

}  // namespace

// The list must not be empty, and the views must share one parent, whose width is used for
// centring.
void arrangeInRow(std::initializer_list<UIView*> views, double gap, bool centred) {
    const UIView& host = *(*views.begin())->parent();
    gap = host.getAdaptX(gap);
    // Starting at -gap cancels the surplus gap of the last view: widths of 100 and 50 with a gap
    // of 10 give 160.
    double whole = -gap;
    for (const UIView* view : views) {
        if (view->visible()) whole += contentWidthOf(*view) + gap;
    }
    double x = centred ? std::round((host.width() - whole) / 2) : 0;
    for (UIView* view : views) {
        if (!view->visible()) continue;
        if (view->x() != x) view->setX(x);
        x += contentWidthOf(*view) + gap;
    }
}

void EliteClock::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    _centred = element.attribute("centred").as_bool(true);
}

void EliteClock::process() {
    UIViewContainer2D::process();
    _word = needed<UIText>(*this, "word");
    _time = needed<UIText>(*this, "time");
    _icon = needed(*this, "speed_icon");
}

void EliteClock::show(const std::string& word, int64_t ms) {
    _word->show(word);
    _word->setVisible(!word.empty());
    _time->show(Labels::getShowTimeString(ms));
    _time->setVisible(true);
    _icon->setVisible(vip().leftTime() > 0);
    arrangeInRow();
}

void EliteClock::showWord(const std::string& word) {
    _word->show(word);
    _word->setVisible(true);
    _time->setVisible(false);
    _icon->setVisible(false);
    arrangeInRow();
}

// Scales both texts down if they don't fit side by side, like "今すぐ完了" and "3時間59分".
void EliteClock::arrangeInRow() {
    double words = 0;
    for (const auto& text : {_word, _time}) {
        if (text->visible()) words += getAdaptX(text->textWidth());
    }
    const double room = width() - (_icon->visible() ? _icon->width() : 0);
    // The widths are measured unscaled, so the scale returns to 1 once the texts fit again. Texts
    // of 300 in a room of 210 get 0.7. Both texts share one scale, so checking one is enough.
    if (const double scale = words > room ? room / words : 1; scale != _word->scaleX()) {
        for (const auto& text : {_word, _time}) {
            text->setScaleX(scale);
            text->setScaleY(scale);
            text->setY(height() * (1 - scale) / 2);
        }
    }
    ::arrangeInRow({_word.get(), _icon.get(), _time.get()}, 0, _centred);
}

void EliteClock::update(double dt) {
    _blinking = _icon->computedVisible() ? _blinking + dt : 0;
    // A triangle wave from 0 to 1 and back in 1.4 seconds: the alpha is 1 at the start, 0.55 after
    // 0.35 seconds and 0.1 after 0.7.
    const double faded = std::abs(std::remainder(_blinking / BlinkSeconds, 2));
    _icon->setAlpha(1 - (1 - Faintest) * faded);
    UIViewContainer2D::update(dt);
}
