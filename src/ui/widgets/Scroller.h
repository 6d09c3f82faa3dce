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
// ends or stops on a page. It has no view. Its owner passes touches and frames to it, and moves the content
// by the data of HORIZONTAL_SCROLL and VERTICAL_SCROLL:
//
//     _scroller.init(rect(), contentRect);
//     _scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &MailList::onScroll);
//
// Positions increase when the content moves left or up. They are in screen pixels, or in layout units before
// the first screenAdapt.
class Scroller : public UIEventDispatcher, public TweenTarget {
public:
    enum Policy {
        SCROLL_POLICY_AUTO,  // if there is something to scroll to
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
    // For UIMouseWheelEvent::SCROLL. Scrolls some rows or one page per notch, vertically if possible, else
    // horizontally. If it can't scroll, the event goes on to the parent view.
    void onWheel(UIEvent& event);
    bool isPressed() const { return _pressed; }
    void update();  // each frame

    // A page is as large as the view.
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

    // Also shifts a drag or a throw in progress, for rows that were added above.
    void changehorizontalScrollPosition(double delta) { shift(_x, delta); }
    void changeVerticalScrollPosition(double delta) { shift(_y, delta); }
    // Return `delta`, limited by the ends.
    double getHorizontalValidDelta(double delta) const { return _x.validDelta(delta); }
    double getVerticalValidDelta(double delta) const { return _y.validDelta(delta); }
    // Sets the position without sending events.
    void resetPosition(double x = 0, double y = 0);
    void resetPositionAndRecordScroll(double x = 0, double y = 0);  // movements continue

    void throwTo(std::optional<double> horizontal, std::optional<double> vertical = {},
                 double duration = 0.5);
    // A page below 0 keeps the position of its axis.
    void throwToPage(double horizontalPage = -1, double verticalPage = -1, double duration = 0.5);
    void setToPage(int32_t horizontalPage = -1, int32_t verticalPage = -1);
    void stopScrolling();
    int32_t horizontalPageIndex() const { return _x.page; }
    int32_t verticalPageIndex() const { return _y.page; }
    int32_t horizontalPageCnt() const { return _x.pages; }
    int32_t verticalPageCnt() const { return _y.pages; }
    double horizontalPagePos() const { return _x.pagePos(); }

    bool isStopped() const { return _x.stopped() && _y.stopped(); }
    // Whether the present or last touch was more than a tap: ...DragHappened after 10 units, ...Happened
    // after a pixel.
    bool horizontalDragHappened() const { return _x.dragHappened; }
    bool verticalDragHappened() const { return _y.dragHappened; }
    bool horizontalHappened() const { return _x.happened; }
    bool verticalHappened() const { return _y.happened; }

    Policy verticalScrollPolicy() const { return _y.policy; }
    void setHorizontalScrollPolicy(Policy policy) { _x.policy = policy; }
    void setVerticalScrollPolicy(Policy policy) { _y.policy = policy; }
    bool horizontalLooped() const { return _x.looped; }  // the first page follows the last
    bool verticalLooped() const { return _y.looped; }
    void setHorizontalLooped(bool looped) { _x.looped = looped; }
    void setVerticalLooped(bool looped) { _y.looped = looped; }
    // With 3, the content moves by a third of the finger's movement.
    void setVerticalScrollOffsetV(double divisor) { _y.divisor = divisor; }
    bool snapToPages = false;

    double getAdaptX(double units = 1) const { return units * _x.ratio; }
    double getAdaptY(double units = 1) const { return units * _y.ratio; }
    double getAntiAdaptX(double pixels = 1) const { return pixels / _x.ratio; }
    double getAntiAdaptY(double pixels = 1) const { return pixels / _y.ratio; }

    Number number(std::string_view name) override;

private:
    struct Axis {
        const std::string_view property, scrolled, wrapped;  // the tween's and the events' names
        double position = 0, min = 0, max = 0;
        double size = 0;   // of the view
        double ratio = 1;  // pixels per unit
        int32_t page = 0, pages = 0;
        Policy policy = SCROLL_POLICY_AUTO;
        bool looped = false;

        double touch = 0, startTouch = 0, sampledTouch = 0;  // where the finger is and was
        double startPosition = 0;
        double divisor = 1;
        double velocity = 0;            // pixels per millisecond
        std::array<double, 4> saved{};  // earlier velocities, newest first
        size_t savedCount = 0;
        bool dragging = false;  // also while it glides on after a drag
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
    int64_t _sampled = 0;  // ms
    bool _pressed = false, _hasLetGo = false;
};

// Base of views that scroll their content. The tutorial uses it to stop all of them.
class Scrollable {
public:
    bool scrollable = true;  // by touches and the wheel
    Scroller& scroller() { return _scroller; }
    bool isStopped() const { return _scroller.isStopped(); }

protected:
    explicit Scrollable(UIView* self);  // the view that derives from this class
    virtual ~Scrollable() = default;
    virtual void onTouch(UITouchEvent& event);

    Scroller _scroller;

private:
    const UIView& _self;
};
