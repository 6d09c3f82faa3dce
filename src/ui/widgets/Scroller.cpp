/*
 * Moves content along two axes in answer to the finger, the wheel and calls from code. Moves of
 * the finger are merely stored; update(), which has to run in each frame, samples the velocity,
 * starts a drag after a minimum distance and lets the content follow. On release, onTouchEnd()
 * turns the velocity into a glide or a page turn, which runs as a tween on the axis and ends in
 * finish(). There, content beyond an end is sent back, and SCROLL_COMPLETE is reported once the
 * other axis has stopped too. Drags and tweens both move the content through setPosition(), which
 * sends the scroll events.
 */
#include "ui/widgets/Scroller.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/QXUtility.h"
#include "ui/animation/Juggler.h"
#include "ui/input/InputController.h"
#include "ui/input/UIMouseWheelEvent.h"
#include "ui/input/UITouchEvent.h"

namespace {

constexpr double MINIMUM_DRAG_DISTANCE = 10;                          // layout units
constexpr double MINIMUM_VELOCITY = 0.02, MAXIMUM_PIXELS_PER_MS = 1;  // layout units per millisecond
constexpr double MINIMUM_PAGE_VELOCITY = 5;  // pixels per second; slower throws go to the nearest page
constexpr double THROW_SLOW_FACTOR = 0.5;
// In each millisecond, the velocity is multiplied by FRICTION, or by EXTRA_FRICTION if the content is beyond
// its end.
constexpr double FRICTION = 0.998, EXTRA_FRICTION = 0.95;
// The weights of the saved velocities start with the newest. releaseVelocity() reads one for each
// saved velocity, so `saved` must not be longer than this array.
constexpr double CURRENT_VELOCITY_WEIGHT = 2.33, VELOCITY_WEIGHTS[]{2, 1.66, 1.33, 1};
constexpr double Elasticity = 0.33;  // beyond its end, content moves by this share of the finger's movement
constexpr double ElasticSnapDuration = 0.24, PageThrowDuration = 0.5;  // seconds

}  // namespace

// --- Axis ---

void Scroller::Axis::setContent(double from, double length) {
    min = from;
    // Content shorter than the view gets a range of zero. With a size of 300, a length of 1000
    // from 0 gives a max of 700.
    max = from + std::max(length - size, 0.0);
}

// Shortens a movement so that it doesn't pass the end it heads for: at position 650 with a max of
// 700, 100 becomes 50.
double Scroller::Axis::validDelta(double delta) const {
    return delta > 0 ? std::min(delta, max - position) : delta < 0 ? std::max(delta, min - position) : 0;
}

// `ms` must be above zero, since the finger's way since the last sample is divided by it.
void Scroller::Axis::sample(double ms) {
    std::shift_right(saved.begin(), saved.end(), 1);
    saved[0] = velocity;
    savedCount = std::min(savedCount + 1, saved.size());
    velocity = (touch - sampledTouch) / ms;
    sampledTouch = touch;
}

// Newer velocities weigh more, and THROW_SLOW_FACTOR halves the result. If update() has taken no
// sample since the press, nothing is saved and the result is 0.
double Scroller::Axis::releaseVelocity() const {
    double sum = CURRENT_VELOCITY_WEIGHT * velocity, weights = 0;
    for (size_t i = 0; i < savedCount; ++i) {
        sum += VELOCITY_WEIGHTS[i] * saved[i];
        weights += VELOCITY_WEIGHTS[i];
    }
    return weights > 0 ? sum / weights * THROW_SLOW_FACTOR : 0;
}

// --- Size ---

void Scroller::init(std::optional<Box> actualRect, std::optional<Box> contentRect, int32_t hPageCnt,
                    int32_t vPageCnt) {
    if (actualRect) {
        resetPositionAndRecordScroll(actualRect->x, actualRect->y);
        // The sizes must be set before the content, because setContent() computes max from them.
        _x.size = actualRect->width;
        _y.size = actualRect->height;
    }
    if (contentRect) {
        _x.setContent(contentRect->x, contentRect->width);
        _y.setContent(contentRect->y, contentRect->height);
    }
    _x.pages = hPageCnt;
    _y.pages = vPageCnt;
}

void Scroller::screenAdapt(double ws, double hs) {
    // A running throw would still head for a target in the old scale.
    stopScrolling();
    const auto adapt = [](Axis& axis, double ratio) {
        // Lengths grow by the change of the ratio, not by the ratio itself: from 1.5 to 3, a
        // position of 200 becomes 400.
        const double zoom = ratio / std::exchange(axis.ratio, ratio);
        for (double* length : {&axis.position, &axis.size, &axis.min, &axis.max}) *length *= zoom;
    };
    adapt(_x, ws);
    adapt(_y, hs);
}

// --- Position ---

void Scroller::setPosition(Axis& axis, double position) {
    // NaN equals nothing, so it would pass the comparison below and be stored as the position.
    if (std::isnan(position)) throw Error(std::string(axis.property) + " cannot be NaN.");
    if (position == axis.position) return;
    const double before = std::exchange(axis.position, position);
    // The event carries the old position minus the new one: a step from 100 to 130 sends -30.
    dispatchEventWith(axis.scrolled, false, before - position);
}

// Moves the content without breaking off a drag or a throw. follow() computes from startPosition,
// so if that stayed behind, the next frame of a drag would undo the shift.
void Scroller::shift(Axis& axis, double delta) {
    if (delta == 0) return;
    setPosition(axis, axis.position + delta);
    axis.startPosition += delta;
    if (axis.thrown) axis.thrown->changeAnimate(axis.property, delta);
}

void Scroller::resetPosition(double x, double y) {
    stopScrolling();
    resetPositionAndRecordScroll(x, y);
}

// Unlike setPosition(), this sends no scroll event.
void Scroller::resetPositionAndRecordScroll(double x, double y) {
    _x.position = x;
    _y.position = y;
}

// Lets a tween read and write an axis by its property name. Writing goes through setPosition(), so
// listeners hear of a glide just as of a drag.
TweenTarget::Number Scroller::number(std::string_view name) {
    for (Axis* axis : {&_x, &_y}) {
        if (axis->property == name)
            return {[axis] { return axis->position; },
                    [this, axis](double position) { setPosition(*axis, position); }};
    }
    return {};
}

// --- Touches and wheel ---

void Scroller::onTouchBegan(double x, double y) {
    const auto glides = [](const Axis& axis) { return axis.dragging && axis.thrown; };
    // Must be read before stopScrolling(), which ends both the throw and the drag.
    const bool caughtX = glides(_x), caughtY = glides(_y);
    stopScrolling();
    begin(_x, x);
    begin(_y, y);
    _x.dragging = caughtX;  // content that was gliding follows the finger at once
    _y.dragging = caughtY;
    _sampled = rt().clock.ms();
    _pressed = true;
    _hasLetGo = false;
}

void Scroller::begin(Axis& axis, double touch) {
    axis.touch = axis.startTouch = axis.sampledTouch = touch;
    axis.startPosition = axis.position;
    axis.dragHappened = axis.happened = false;
}

void Scroller::onTouchMoved(double x, double y) {
    if (!_pressed) return;
    _x.touch = x;
    _y.touch = y;
}

void Scroller::update() {
    // While the list glides on after a drag, new rows come into view. They count as caused by the player.
    if (_x.dragging || _y.dragging) InputController::instance()->touches().guard().actionContinues();
    if (!_pressed) return;
    const int64_t now = rt().clock.ms();
    // A second update within the same millisecond takes no sample, as it would divide by zero.
    if (const int64_t ms = now - std::exchange(_sampled, now); ms > 0) {
        _x.sample(static_cast<double>(ms));
        _y.sample(static_cast<double>(ms));
    }
    for (Axis* axis : {&_x, &_y}) {
        const double way = std::abs(axis->touch - axis->startTouch);
        // If a list scrolls in one direction, only movement in this direction is a drag. After any other
        // movement, the press on a row still counts.
        if (way > MINIMUM_DRAG_DISTANCE * axis->ratio && axis->policy != SCROLL_POLICY_OFF)
            axis->dragHappened = true;
        if (way > 1) axis->happened = true;
    }
    for (Axis* axis : {&_x, &_y}) startDrag(*axis);
    for (Axis* axis : {&_x, &_y}) {
        if (axis->dragging && !axis->thrown) follow(*axis);
    }
    if (!snapToPages) return;
    for (Axis* axis : {&_x, &_y}) {
        if (axis->stopped() && std::abs(axis->position - axis->pagePos()) > 1) turnPage(*axis, 0);
    }
}

void Scroller::startDrag(Axis& axis) {
    const bool scrolls =
        axis.policy == SCROLL_POLICY_ON || (axis.policy == SCROLL_POLICY_AUTO && axis.range() > 0);
    const double way = std::abs(axis.touch - axis.startTouch);
    if (!scrolls || axis.dragging || way < MINIMUM_DRAG_DISTANCE * axis.ratio) return;
    if (!other(axis).dragging) dispatchEventWith(UIEvent::BEGIN_INTERACTION);
    // The drag is measured from here, so that the content doesn't jump by the minimum distance. If
    // a press at 200 becomes a drag at 188, a finger at 180 has moved the content by 8 pixels with
    // a divisor of 1.
    axis.startTouch = axis.touch;
    axis.startPosition = axis.position;
    axis.dragging = true;
}

void Scroller::follow(Axis& axis) {
    // The position grows as the finger moves towards lower coordinates. Beyond an end, content
    // that isn't looped lags behind: with a max of 700, 730 becomes 700 + 0.33 * 30 = 709.9.
    double position = axis.startPosition + (axis.startTouch - axis.touch) / axis.divisor;
    const double end = std::clamp(position, axis.min, axis.max);
    if (position != end)
        position =
            axis.looped && axis.range() > 0 ? wrap(axis, position, end) : end + Elasticity * (position - end);
    setPosition(axis, position);
}

// Content that leaves at one end comes in again at the other.
double Scroller::wrap(Axis& axis, double position, double end) {
    // With a range from 0 to 700, position 730 is 30 beyond the end and becomes 30, with 1 round;
    // -30 becomes 670, with -1, since fmod keeps the sign. The range must not be zero.
    const double beyond = position - end;
    const auto rounds = static_cast<int32_t>(beyond / axis.range()) + (beyond > 0 ? 1 : -1);
    const double wrapped = (beyond > 0 ? axis.min : axis.max) + std::fmod(beyond, axis.range());
    // Moves the start of the drag along, so that follow() goes on from the new place in the next
    // frame.
    axis.startPosition += wrapped - position;
    if (wrapped != axis.position) dispatchEventWith(axis.wrapped, false, rounds);
    return wrapped;
}

void Scroller::onWheel(UIEvent& event) {
    constexpr double UnitsPerNotch = 90, Seconds = 0.2;
    const auto scrolls = [](const Axis& axis) {
        return axis.policy != SCROLL_POLICY_OFF && axis.range() > 0;
    };
    Axis& axis = scrolls(_y) ? _y : _x;
    if (_pressed || !scrolls(axis)) return;
    // Also stopped if the content is already at its end, so that the event doesn't go on to a list
    // around this one.
    event.stopsPropagation = true;
    const auto notches = std::any_cast<int32_t>(event.data);
    // Quick notches add up, because each one starts from the target of the running throw and not
    // from the place reached so far.
    const double from = axis.thrown ? axis.thrownTo : axis.position;
    const bool paged = snapToPages && axis.size > 0;
    const double wanted = paged ? (std::round(from / axis.size) - notches) * axis.size
                                : from - notches * UnitsPerNotch * axis.ratio;
    const double target = std::clamp(wanted, axis.min, axis.max);
    if (target == from) return;
    if (paged) axis.page = static_cast<int32_t>(std::round(target / axis.size));
    throwAxis(axis, target, Seconds);
}

// --- Gliding and throwing ---

void Scroller::onTouchEnd() {
    // Only the first call after a press has an effect, so this may be called whenever a press
    // might have to end.
    if (!std::exchange(_pressed, false)) return;
    dispatchEventWith(UIEvent::END_INTERACTION);
    for (Axis* axis : {&_x, &_y}) {
        if (axis->position < axis->min || axis->position > axis->max)
            finish(*axis);
        else if (axis->dragging)
            snapToPages ? turnPage(*axis, axis->releaseVelocity()) : glide(*axis, axis->releaseVelocity());
    }
}

void Scroller::letGo() {
    // Set before the touch is ended, because finish() then keeps dragHappened, which stays set
    // until the next press.
    _hasLetGo = true;
    onTouchEnd();
}

void Scroller::glide(Axis& axis, double velocity) {
    const double slowest = MINIMUM_VELOCITY * axis.ratio, fastest = MAXIMUM_PIXELS_PER_MS * axis.ratio;
    const double speed = std::abs(velocity);
    if (speed <= slowest) return finish(axis);
    velocity = std::clamp(velocity, -fastest, fastest);
    // Sums up a velocity that shrinks by FRICTION in each millisecond until it is down to
    // `slowest`. At a ratio of 1, a velocity of 0.5 moves the position back by about 240 pixels in
    // 1.6 seconds.
    double target = axis.position + (velocity - slowest) / std::log(FRICTION);
    double ms = std::log(slowest / speed) / std::log(FRICTION);
    const auto outside = [&] { return target < axis.min || target > axis.max; };
    if (outside()) {
        target = axis.position;
        // The formula doesn't know the ends, so a glide that would pass one is stepped through by
        // the millisecond, with more friction once it is outside. The target may still lie beyond
        // the end; finish() then brings the content back.
        for (ms = 0; std::abs(velocity) > slowest; ++ms) {
            target -= velocity;
            velocity *= outside() ? FRICTION * EXTRA_FRICTION : FRICTION;
        }
    }
    throwAxis(axis, target, ms / 1000);
}

void Scroller::turnPage(Axis& axis, double velocity) {
    const double speed = velocity * 1000;
    // A positive velocity means that the finger moves towards higher coordinates, which lowers the
    // position; so it rounds down.
    const auto round = speed > MINIMUM_PAGE_VELOCITY    ? &QXUtility::roundDownToNearest
                       : speed < -MINIMUM_PAGE_VELOCITY ? &QXUtility::roundUpToNearest
                                                        : &QXUtility::roundToNearest;
    const double target = std::clamp(round(axis.position, axis.size), axis.min, axis.max);
    if (axis.size > 0) axis.page = static_cast<int32_t>(target / axis.size);
    // A shorter way takes less time: with pages of 300, a way of 90 takes 0.3 * 0.5 = 0.15
    // seconds.
    const double part = axis.size > 0 ? std::min(std::abs(target - axis.position) / axis.size, 1.0) : 1;
    throwAxis(axis, target, part * PageThrowDuration);
}

// Replaces a running throw of the axis. `dragging` stays as it is until finish(), so that a glide
// after a drag can be told from other throws and be caught by a new press.
void Scroller::throwAxis(Axis& axis, double target, double duration) {
    cancelThrow(axis);
    if (axis.position == target) return finish(axis);
    axis.thrownTo = target;
    axis.thrown = juggler().tween(this, duration, {{axis.property, target}}, Transitions::EASE_OUT);
    axis.thrown->onComplete = {this, [this, &axis] {
                                   // Cleared before finish(), which may start the throw back to
                                   // the end and store it here.
                                   axis.thrown = nullptr;
                                   finish(axis);
                               }};
}

void Scroller::cancelThrow(Axis& axis) {
    const auto tween = std::exchange(axis.thrown, nullptr);
    if (!tween) return;
    tween->onComplete = {};  // otherwise, this would still be called if the tween is in its last step
    juggler().remove(tween);
}

void Scroller::finish(Axis& axis) {
    axis.dragging = axis.happened = false;
    axis.dragHappened &= _hasLetGo;
    if (axis.pages > 0) {
        // Rounds to the nearest page, and halves down: with pages of 300, 450 gives page 1 and 460
        // gives page 2.
        const double nearest = axis.size > 0 ? std::ceil(axis.position / axis.size - 0.5) : 0;
        axis.page = static_cast<int32_t>(std::clamp(nearest, 0.0, axis.pages - 1.0));
    }
    // Content beyond an end is thrown back, and that throw calls finish() again when it is done.
    // So completion isn't reported before the content is within its range.
    const double back = std::clamp(axis.position, axis.min, axis.max);
    if (back != axis.position)
        throwAxis(axis, back, ElasticSnapDuration);
    else if (other(axis).stopped())
        dispatchEventWith(UIEvent::SCROLL_COMPLETE);
}

// Leaves the content where it is, even beyond an end, and doesn't report SCROLL_COMPLETE. The
// saved velocities are dropped, so that they don't add to the next throw.
void Scroller::stopScrolling() {
    for (Axis* axis : {&_x, &_y}) {
        cancelThrow(*axis);
        axis->dragging = false;
        axis->velocity = 0;
        axis->savedCount = 0;
    }
}

// An axis without a value is left alone. Targets aren't clamped here; finish() corrects one that
// lies beyond an end.
void Scroller::throwTo(std::optional<double> horizontal, std::optional<double> vertical, double duration) {
    if (horizontal) throwAxis(_x, *horizontal, duration);
    if (vertical) throwAxis(_y, *vertical, duration);
}

void Scroller::throwToPage(double horizontalPage, double verticalPage, double duration) {
    const auto target = [](const Axis& axis, double page) {
        // A negative page stands for the present position, so with a duration, a glide on that
        // axis is stopped.
        return std::clamp(page < 0 ? axis.position : axis.size * page, axis.min, axis.max);
    };
    const double horizontal = target(_x, horizontalPage), vertical = target(_y, verticalPage);
    if (duration > 0) {
        throwTo(horizontal, vertical, duration);
    } else {
        setPosition(_x, horizontal);
        setPosition(_y, vertical);
    }
    // Set last, since throwAxis() may call finish() at once, which derives the page from the
    // position.
    if (horizontalPage >= 0) _x.page = static_cast<int32_t>(horizontalPage);
    if (verticalPage >= 0) _y.page = static_cast<int32_t>(verticalPage);
}

void Scroller::setToPage(int32_t horizontalPage, int32_t verticalPage) {
    const auto jump = [this](Axis& axis, int32_t page) {
        if (page < 0) return;
        axis.page = page;
        // This is the place that update() compares with when it snaps to pages, so the jump needs
        // no correction there.
        setPosition(axis, axis.pagePos());
    };
    jump(_x, horizontalPage);
    jump(_y, verticalPage);
}

// --- Scrollable ---

Scrollable::Scrollable(UIView* self) : _self(*self) {
    // The cast relies on events of this type being sent as UITouchEvent.
    self->addEventListener(UITouchEvent::TOUCH, self,
                           [this](UIEvent& event) { onTouch(static_cast<UITouchEvent&>(event)); });
    self->addEventListener(UIMouseWheelEvent::SCROLL, self, [this](UIEvent& event) {
        if (scrollable) _scroller.onWheel(event);
    });
}

void Scrollable::onTouch(UITouchEvent& event) {
    // Hiding or locking the list during a drag ends the drag at the next touch event, whichever
    // view that touch belongs to.
    if (!_self.visible() || !scrollable) return _scroller.onTouchEnd();
    const auto touch = event.getTouch(&_self);
    if (!touch) return;
    // Taken relative to the parent's origin, so that a movement of the view within its parent
    // doesn't look like one of the finger.
    const glm::dvec2 at = touch->pos() - (_self.absPosition() - _self.position());
    // Begins a new drag even if the end of the last touch was not reported.
    if (touch->phase == UITouchPhase::BEGAN) _scroller.onTouchBegan(at.x, at.y);
    if (touch->phase == UITouchPhase::MOVED) _scroller.onTouchMoved(at.x, at.y);
    if (touch->phase == UITouchPhase::ENDED || touch->phase == UITouchPhase::DEACTIVED)
        _scroller.onTouchEnd();
}
