#pragma once
#include "ui/core/UIViewContainer2D.h"

class Shape;
class UITouchEvent;

// A ring of pages of which one is in view. It turns by itself, and under a finger; a drag presses no button.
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
    bool isPressed() const { return _grip.has_value(); }
    size_t pageInView() const;  // the nearest, while it moves
    void jumpTo(size_t page) { setPlace(static_cast<double>(page)); }

    std::optional<double> throwPageMillSec = 5000;  // until the next turn; none: it never turns by itself
    bool handRestartsCount = false;                 // a turn by hand postpones the next one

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
    double _place = 0;  // in pages; it counts on past the last one
    bool _vertical = false;
    bool _hasEnds = false;  // `ends`: a row of pages, which only a finger turns
    double _divisor = 1;    // the pages follow at this fraction of the finger's way
    struct Grip {
        glm::dvec2 at;
        double place;
        bool drags = false;
    };
    std::optional<Grip> _grip;
    Ref<Shape> _dots;
    std::optional<size_t> _dotted;
};
