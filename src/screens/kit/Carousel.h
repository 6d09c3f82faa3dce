#pragma once
#include "ui/core/UIViewContainer2D.h"

class Shape;
class UITouchEvent;

// Shows one of several pages, and turns to the next one after some time or when dragged. The first page
// follows the last. Dragging doesn't press the buttons on a page.
//
//     <carousel name="scrollbar" width="256" height="96"/>
//     _carousel->addPage(make<SalePage>(sale));
class Carousel : public UIViewContainer2D {
public:
    static constexpr double THROW_PAGE_MILL_SEC = 10'000;

    Carousel();
    void addPage(const Ref<UIView>& page);
    void removePages();
    const std::vector<Ref<UIView>>& pages() const { return _pages; }
    bool isPressed() const { return _press.has_value(); }
    size_t pageInView() const;  // while turning: the nearest page
    void jumpTo(size_t page) { setPlace(static_cast<double>(page)); }

    std::optional<double> throwPageMillSec = 5000;  // milliseconds until it turns by itself; empty: never
    bool handRestartsCount = false;                 // a manual turn postpones the next automatic one

    void update(double dt) override;
    void setFromXml(const XmlElement& element) override;
    Number number(std::string_view name) override;

private:
    void onTouch(UITouchEvent& event);
    void glideTo(double page);
    void setPlace(double place);
    void drawDots();
    double along(glm::dvec2 way) const { return _vertical ? way.y : way.x; }

    std::vector<Ref<UIView>> _pages;
    double _place = 0;  // scroll position in pages; continues to grow after the last page
    bool _vertical = false;
    bool _hasEnds = false;  // attribute `ends`: stops at the first and last page, and turns only by dragging
    double _divisor = 1;    // the pages move by the finger's distance divided by this
    struct Press {
        glm::dvec2 at;
        double place;
        bool drags = false;
    };
    std::optional<Press> _press;
    Ref<Shape> _dots;
    std::optional<size_t> _litDot;
};
