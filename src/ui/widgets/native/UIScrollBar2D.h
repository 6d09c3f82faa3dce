#pragma once
#include "runtime/display/Shape.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/Scroller.h"

// A scrollable list. Its layout has a child "content", which holds the rows:
//
//     _list->init(480, 400);                     // the visible size, in layout units
//     for (...) _list->addList(row);
class UIScrollBar2D : public UIViewContainer2D, public Scrollable {
public:
    UIScrollBar2D();

    void init(double width, double height);
    void addList(const Ref<UIView>& view);
    // Adds a row below the last one, or beside it in a horizontal list. The gap is in layout units.
    void appendList(const Ref<UIView>& view, double gap = 4);
    void clearList();                          // disposes all rows and returns to the start
    void removeList(const Ref<UIView>& view);  // removes a row without disposing it
    void initListRect();                       // call after the content's size has changed

    const Ref<UIViewContainer2D>& content() const { return _content; }
    // The visible part of the list. Its size may be changed.
    const Ref<Shape>& mask() const { return group2D()->mask(); }
    void addMask(double width, double height);
    void removeMask();

    bool lock_scroll_range = false;  // if true, the list can't be dragged beyond its ends
    void disableHorizontal(bool disable);
    void disableVertical(bool disable);
    bool dragHappened() const { return _scroller.verticalDragHappened(); }  // true if the touch was not a tap

    void moveToHead();             // scrolls up to the first row, but not to the left
    void resetScrollerPosition();  // scrolls to the upper left corner
    // Moves the content down without ending a drag, for example when rows were added above.
    void moveContent(double units);

    void dispose() override;
    void setFromXml(const XmlElement& element) override;
    void process() override;  // calls init() if the layout sets a size
    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;

private:
    void onHorizontalScroll(UIEvent& event);
    void onVerticalScroll(UIEvent& event);
    glm::dvec2 beyondRange() const;  // how far a locked list is scrolled beyond its ends
    void hold();
    void hideFarRows();
    void fadeEnds();
    void drawScrollIndicator();

    Ref<UIViewContainer2D> _content;
    const Ref<Shape> _scrollIndicator = make<Shape>();  // a thin line
    // Layout units between the scroll indicator and the list's right edge.
    double _indicatorInset = 0;
    glm::dvec3 _drawnIndicator{0, 0, 0};  // as last drawn: the list's height, the line's top and its length
};
