#pragma once
#include "runtime/display/Shape.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/Scroller.h"

// The list that the player drags. Its layout has a child "content", which holds the rows:
//
//     _list->init(480, 400);                     // what is seen of it, in units
//     for (...) _list->addList(row);
class UIScrollBar2D : public UIViewContainer2D, public Scrollable {
public:
    UIScrollBar2D();

    void init(double width, double height);
    void addList(const Ref<UIView>& view);
    // Below the rows that there are, or behind them in a list that runs sideways. The gap is in units.
    void appendList(const Ref<UIView>& view, double gap = 4);
    void clearList();                          // disposes all rows, and goes back to the start
    void removeList(const Ref<UIView>& view);  // it is not disposed
    void initListRect();                       // the content has another size now

    const Ref<UIViewContainer2D>& content() const { return _content; }
    // What of the list is seen; its size may be changed.
    const Ref<Shape>& mask() const { return group2D()->mask(); }
    void addMask(double width, double height);
    void removeMask();

    bool lock_scroll_range = false;  // not even a little beyond its ends
    void disableHorizontal(bool disable);
    void disableVertical(bool disable);
    bool dragHappened() const { return _scroller.verticalDragHappened(); }  // so the touch was no tap

    void moveToHead();               // vertically
    void resetScrollerPosition();    // both ways
    void moveContent(double units);  // down, with a drag or a throw under way: rows were added above

    void dispose() override;
    void setFromXml(const XmlElement& element) override;
    void process() override;  // one whose layout gives it a size needs no init()
    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;

private:
    void onHorizontalScroll(UIEvent& event);
    void onVerticalScroll(UIEvent& event);
    glm::dvec2 beyondRange() const;  // of a locked range; 0 inside
    void hold();
    void hideFarRows();
    void fadeEnds();
    void showPlace();

    Ref<UIViewContainer2D> _content;
    const Ref<Shape> _place = make<Shape>();  // a thin line beside it that tells where one is
    double _placeInset = 0;           // so many units further in, for a list that is as wide as its frame
    glm::dvec3 _drawnPlace{0, 0, 0};  // the list's height, the line's top and its length
};
