#pragma once
#include <array>
#include <optional>

#include "runtime/display/Node.h"
#include "ui/animation/TweenTarget.h"
#include "ui/core/UIEventDispatcher.h"

class Tween;
class UITouchEvent;
class UIView;

// The scrolling of all lists and carousels: content follows the finger, glides on, and springs back from its
// ends or stops on a page. It has no view. Its owner passes touches to it, calls update() in each frame,
// and moves the content by the data of HORIZONTAL_SCROLL and VERTICAL_SCROLL:
//
//     _scroller.init(rect(), contentRect);
//     _scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &MailList::onScroll);
//
// Positions increase when the content moves left or up. They are in screen pixels, or in layout units before
// the first screenAdapt.
class Scroller : public UIEventDispatcher, public TweenTarget {
public:
    enum Policy {
        SCROLL_POLICY_AUTO,  // scrolls if the content is larger than the view
        SCROLL_POLICY_ON,
        SCROLL_POLICY_OFF
    };

    void init(std::optional<Box> actualRect = {}, std::optional<Box> contentRect = {}, int32_t hPageCnt = 0,
              int32_t vPageCnt = 0);
    void screenAdapt(double ws, double hs);
    void dispose() { stopScrolling(); }

    void onTouchBegan(double x, double y);
    void onTouchMoved(double x, double y);
    void onTouchEnd();
    void letGo();  // ends a drag while the finger is still down; the touch still counts as a drag
    // Call this for UIMouseWheelEvent::SCROLL. It scrolls some rows or one page for each step of the wheel,
    // vertically if possible, else horizontally. If it can't scroll, the event goes on to the parent view.
    void onWheel(UIEvent& event);
    bool isPressed() const { return _pressed; }
    void update();  // call in each frame

    // Positions and sizes of the content. A page is as large as the view that shows the content.
    double horizontalScrollPosition() const { return _x.position; }
    double verticalScrollPosition() const { return _y.position; }
    void setHorizontalScrollPosition(double position) { setPosition(_x, position); }
    void setVerticalScrollPosition(double position) { setPosition(_y, position); }
    double minHorizontalScrollPosition() const { return _x.min; }
    double minVerticalScrollPosition() const { return _y.min; }
    double maxHorizontalScrollPosition() const { return _x.max; }
    double maxVerticalScrollPosition() const { return _y.max; }
    double actualWidth() const { return _x.size; }
    double actualHeight() const { return _y.size; }
    double contentWidth() const { return _x.range() + _x.size; }
    double contentHeight() const { return _y.range() + _y.size; }
    void setContentWidth(double width) { _x.setContent(_x.min, width); }
    void setContentHeight(double height) { _y.setContent(_y.min, height); }

    // Call these when rows were added above: they move the content without interrupting a drag or a throw.
    void changehorizontalScrollPosition(double delta) { shift(_x, delta); }
    void changeVerticalScrollPosition(double delta) { shift(_y, delta); }
    // Return `delta`, limited so that the content doesn't move beyond its ends.
    double getHorizontalValidDelta(double delta) const { return _x.validDelta(delta); }
    double getVerticalValidDelta(double delta) const { return _y.validDelta(delta); }
    // Sets the position without sending events.
    void resetPosition(double x = 0, double y = 0);
    // Like resetPosition(), but a drag or a throw continues.
    void resetPositionAndRecordScroll(double x = 0, double y = 0);

    void throwTo(std::optional<double> horizontal, std::optional<double> vertical = {},
                 double duration = 0.5);
    // If a page is below 0, the content doesn't move in that direction.
    void throwToPage(double horizontalPage = -1, double verticalPage = -1, double duration = 0.5);
    void setToPage(int32_t horizontalPage = -1, int32_t verticalPage = -1);
    void stopScrolling();
    int32_t horizontalPageIndex() const { return _x.page; }
    int32_t verticalPageIndex() const { return _y.page; }
    int32_t horizontalPageCnt() const { return _x.pages; }
    int32_t verticalPageCnt() const { return _y.pages; }
    double horizontalPagePos() const { return _x.pagePos(); }

    bool isStopped() const { return _x.stopped() && _y.stopped(); }
    // These return whether the current or last touch was more than a tap. The first two return true after a
    // movement of 10 layout units, the others after one pixel.
    bool horizontalDragHappened() const { return _x.dragHappened; }
    bool verticalDragHappened() const { return _y.dragHappened; }
    bool horizontalHappened() const { return _x.happened; }
    bool verticalHappened() const { return _y.happened; }

    Policy verticalScrollPolicy() const { return _y.policy; }
    void setHorizontalScrollPolicy(Policy policy) { _x.policy = policy; }
    void setVerticalScrollPolicy(Policy policy) { _y.policy = policy; }
    bool horizontalLooped() const { return _x.looped; }  // if true, the first page follows the last one
    bool verticalLooped() const { return _y.looped; }
    void setHorizontalLooped(bool looped) { _x.looped = looped; }
    void setVerticalLooped(bool looped) { _y.looped = looped; }
    // With a divisor of 3, the content moves by a third of the finger's movement.
    void setVerticalScrollOffsetV(double divisor) { _y.divisor = divisor; }
    bool snapToPages = false;

    double getAdaptX(double units = 1) const { return units * _x.ratio; }
    double getAdaptY(double units = 1) const { return units * _y.ratio; }
    double getAntiAdaptX(double pixels = 1) const { return pixels / _x.ratio; }
    double getAntiAdaptY(double pixels = 1) const { return pixels / _y.ratio; }

    Number number(std::string_view name) override;

private:
    struct Axis {
        // The names of the property that a tween changes, and of the events that are sent.
        const std::string_view property, scrolled, wrapped;
        double position = 0, min = 0, max = 0;
        double size = 0;   // the size of the view that shows the content
        double ratio = 1;  // pixels per layout unit
        int32_t page = 0, pages = 0;
        Policy policy = SCROLL_POLICY_AUTO;
        bool looped = false;

        // The finger's position: now, at the start, at the last sample.
        double touch = 0, startTouch = 0, sampledTouch = 0;
        double startPosition = 0;
        double divisor = 1;
        double velocity = 0;            // pixels per millisecond
        std::array<double, 4> saved{};  // earlier velocities, newest first
        size_t savedCount = 0;
        bool dragging = false;  // also true while the content glides on after a drag
        bool dragHappened = false, happened = false;
        Ref<Tween> thrown;
        double thrownTo = 0;

        double range() const { return max - min; }
        double pagePos() const { return std::trunc(size * page); }
        bool stopped() const { return !dragging && !thrown; }
        double validDelta(double delta) const;
        double releaseVelocity() const;
        void setContent(double from, double length);
        void sample(double ms);
    };
    Axis& other(const Axis& axis) { return &axis == &_x ? _y : _x; }
    void setPosition(Axis& axis, double position);
    void shift(Axis& axis, double delta);
    static void begin(Axis& axis, double touch);
    void startDrag(Axis& axis);
    void follow(Axis& axis);
    double wrap(Axis& axis, double position, double end);
    void glide(Axis& axis, double velocity);
    void turnPage(Axis& axis, double velocity);
    void throwAxis(Axis& axis, double target, double duration);
    void cancelThrow(Axis& axis);
    void finish(Axis& axis);

    Axis _x{"horizontalScrollPosition", UIEvent::HORIZONTAL_SCROLL, UIEvent::HORIZONTAL_LOOPED};
    Axis _y{"verticalScrollPosition", UIEvent::VERTICAL_SCROLL, UIEvent::VERTICAL_LOOPED};
    int64_t _sampled = 0;  // the time of the last sample, in ms
    bool _pressed = false, _hasLetGo = false;
};

// Base of views that scroll their content. The tutorial uses it to stop all of them.
class Scrollable {
public:
    bool scrollable = true;  // if false, touches and the mouse wheel don't scroll
    Scroller& scroller() { return _scroller; }
    bool isStopped() const { return _scroller.isStopped(); }

protected:
    explicit Scrollable(UIView* self);  // `self` is the view that derives from this class
    virtual ~Scrollable() = default;
    virtual void onTouch(UITouchEvent& event);

    Scroller _scroller;

private:
    const UIView& _self;
};
