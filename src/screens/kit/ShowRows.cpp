#include "screens/kit/ShowRows.h"

UIViews::List rowsOf(const UIScrollBar2D& list) {
    const UIViews views = list.content()->children();
    UIViews::List rows(views.begin(), views.end());
    std::ranges::sort(rows, {}, &UIView::serialNO);
    return rows;
}

void setRows(UIScrollBar2D& list, const UIViews::List& rows, const ArrangeRows& arrange) {
    // In layout units; a list that is scrolled by less is treated as being at its start.
    constexpr double Head = 36;
    UIViewContainer2D& content = *list.content();
    Scroller& scroller = list.scroller();
    const bool sideways = scroller.verticalScrollPolicy() == Scroller::SCROLL_POLICY_OFF;
    const auto along = [sideways](double x, double y) { return sideways ? x : y; };
    const double position = along(scroller.horizontalScrollPosition(), scroller.verticalScrollPosition()),
                 end = position + along(list.width(), list.height());
    const bool isScrolled = position > along(list.getAdaptX(Head), list.getAdaptY(Head));

    // How far a row has moved is measured at its lower edge, since the row may also have grown at its top.
    const auto edgeOf = [&](const UIView& row) {
        return along(row.x() + row.width(), row.y() + row.height());
    };
    std::vector<std::pair<const UIView*, double>> inSight;
    for (const auto& row : rowsOf(list)) {
        if (!std::ranges::count(rows, row))
            row->removeFromParent(true);
        else if (isScrolled && edgeOf(*row) > position && along(row->x(), row->y()) < end)
            inSight.emplace_back(row.get(), edgeOf(*row));
    }
    double y = 0;
    for (uint32_t place = 0; const auto& row : rows) {
        row->serialNO = place++;
        if (!row->parent()) content.addChild(row);
        if (arrange) continue;
        row->setAlignPointY(y);
        y += row->height() + row->getAdaptY(4);
    }
    arrange ? arrange(rows) : content.reCalcRect();
    list.initListRect();

    // Scrolls so that the visible rows seem to stay in place. Uses the smallest movement of a row, since one
    // row may have moved to a distant place.
    std::optional<double> moved;
    for (const auto& [row, edge] : inSight) {
        const double way = edgeOf(*row) - edge;
        if (!moved || std::abs(way) < std::abs(*moved)) moved = way;
    }
    const double foot =
        std::max(0.0, along(scroller.maxHorizontalScrollPosition(), scroller.maxVerticalScrollPosition()));
    const double way = std::min(position + moved.value_or(0), foot) - position;
    sideways ? scroller.changehorizontalScrollPosition(way) : scroller.changeVerticalScrollPosition(way);
}
