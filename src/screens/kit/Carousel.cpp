/*
 * Lays out pages along one axis by a single number, _place, which is the scroll position counted
 * in pages. New pages, drags, jumps and the tween of glideTo() go through setPlace(), which moves
 * and hides the pages and keeps the dots up to date. update() counts down to the next automatic
 * turn. onTouch() makes a press into a drag and, on release, glides to a whole page. Without
 * `ends`, _place runs on past the last page and is wrapped where it is used.
 */
#include "screens/kit/Carousel.h"

#include "runtime/display/Shape.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/native/UIButton2D.h"

namespace {

const ViewType<Carousel> carousel2d{"carousel2d"};

constexpr double DragFrom = 10;     // a touch becomes a drag after moving this far, in layout units
constexpr double TurnFrom = 0.2;    // a drag over this fraction of a page turns the page
constexpr double Overshoot = 0.08;  // the fraction of a page by which a drag can pass the first or last page

}  // namespace

Carousel::Carousel() { addEventListener(UITouchEvent::TOUCH, this, &Carousel::onTouch); }

void Carousel::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    _vertical = element.attribute("vertical").as_bool();
    _hasEnds = element.attribute("ends").as_bool();
    // Without a countdown, update() doesn't turn the pages.
    if (_hasEnds) throwPageMillSec.reset();
    _divisor = element.attribute("divisor").as_double(1);
    if (element.attribute("dots").as_bool()) _dots = make<Shape>();
}

void Carousel::addPage(const Ref<UIView>& page) {
    page->rectContribute = false;
    addChild(page);
    _pages.push_back(page);
    // Makes setPlace() draw the dots again, since their number changes even if the page in view
    // doesn't.
    _litDot.reset();
    setPlace(_place);
}

void Carousel::removePages() {
    // A running tween would go on changing _place after it is set to 0.
    juggler().removeTweens(this);
    for (const auto& page : std::exchange(_pages, {})) page->removeFromParent(true);
    _place = 0;
}

size_t Carousel::pageInView() const {
    const auto count = static_cast<int64_t>(_pages.size());
    // The second % handles negative places: with 4 pages, place 5 gives 1, and place -1 gives (-1
    // + 4) % 4 = 3.
    return count ? static_cast<size_t>((std::llround(_place) % count + count) % count) : 0;
}

void Carousel::setPlace(double place) {
    const auto count = static_cast<double>(_pages.size());
    // This also works without pages, when the upper limit, -0.92, is below the lower one, which
    // std::clamp doesn't permit.
    if (_hasEnds) place = std::max(-Overshoot, std::min(place, count - 1 + Overshoot));
    _place = place;
    for (size_t i = 0; i < _pages.size(); ++i) {
        const double away = static_cast<double>(i) - place;
        // The remainder takes the shorter way round. With 4 pages at place 3.25, page 0 is -3.25
        // away, which becomes 0.75, so it comes in behind page 3.
        const double offset = _hasEnds ? away : std::remainder(away, count);
        _pages[i]->setVisible(std::abs(offset) < 0.999);
        _vertical ? _pages[i]->setY(offset * height()) : _pages[i]->setX(offset * width());
    }
    if (_dots && _pages.size() > 1 && std::exchange(_litDot, pageInView()) != pageInView()) drawDots();
}

// Draws a dot for each page in the upper right corner, which the pages leave free.
void Carousel::drawDots() {
    _dots->clear();
    for (size_t i = 0; i < _pages.size(); ++i) {
        _dots->beginFill(i == _litDot ? 0xC2B280 : 0x4B5A61);
        _dots->rect(getAntiAdaptX(width()) - 4 - 9 * static_cast<double>(_pages.size() - i), 5, 6, 3);
    }
    // Added again so that the dots lie above pages that were added since the last drawing.
    _dots->removeFromParent();
    group2D()->add(_dots);
}

// Lets the tween in glideTo() read and set the place by name, within the same limits as a drag.
TweenTarget::Number Carousel::number(std::string_view name) {
    if (name != "place") return UIViewContainer2D::number(name);
    return {[this] { return _place; }, [this](double place) { setPlace(place); }};
}

void Carousel::glideTo(double page) {
    juggler().removeTweens(this);
    if (_hasEnds) page = std::clamp(page, 0.0, static_cast<double>(_pages.size() - 1));
    juggler().tween(this, 0.5, {{"place", page}}, Transitions::EASE_OUT);
}

void Carousel::update(double dt) {
    if (throwPageMillSec && (*throwPageMillSec -= dt * 1000) <= 0) {
        // The count restarts even while a finger is down, so that turn is skipped rather than made
        // on release.
        throwPageMillSec = THROW_PAGE_MILL_SEC;
        if (!_press && _pages.size() > 1) glideTo(std::round(_place) + 1);
    }
    UIViewContainer2D::update(dt);
}

void Carousel::onTouch(UITouchEvent& event) {
    const auto touch = event.getTouch(this);
    if (!touch || _pages.size() < 2) return;
    if (touch->phase == UITouchPhase::BEGAN) _press = {touch->pos(), _place};
    if (!_press) return;
    const double way = along(touch->pos() - _press->at), page = along({width(), height()}) * _divisor;
    if (touch->phase == UITouchPhase::MOVED) {
        if (!_press->drags && std::abs(way) > DragFrom * along(screenAdaptRatio())) {
            _press->drags = true;
            juggler().removeTweens(this);
            // The button under the finger loses its press, so that releasing it after the drag
            // doesn't trigger it.
            if (auto* button = dynamic_cast<UIButton2D*>(touch->target.get()); button && button->isPressed())
                button->setDefault();
        }
        // Measured from the place at the press, so one drag moves by one page at most. With a page
        // of 256, 64 to the left gives -0.25, and the place grows by 0.25.
        if (_press->drags) setPlace(_press->place - std::clamp(way / page, -1.0, 1.0));
    } else if (touch->phase == UITouchPhase::ENDED || touch->phase == UITouchPhase::DEACTIVED) {
        const Press press = *std::exchange(_press, {});
        if (!press.drags) return;
        const bool turns = std::abs(way / page) >= TurnFrom;
        // A drag to the left has a negative `way`, so subtracting its sign adds a page. A drag
        // that is too short glides back.
        glideTo(std::round(press.place) - (turns ? std::copysign(1, way) : 0));
        if (turns && handRestartsCount && throwPageMillSec) throwPageMillSec = THROW_PAGE_MILL_SEC;
    }
}
