#include "screens/kit/ShowRows.h"

UIViews::List rowsOf(const UIScrollBar2D& list) {
    const UIViews views = list.content()->children();
    UIViews::List rows(views.begin(), views.end());
    std::ranges::sort(rows, {}, &UIView::serialNO);
    return rows;
}

void setRows(UIScrollBar2D& list, const UIViews::List& rows, const ArrangeRows& arrange) {
    constexpr double Head = 36;  // units below the top that still count as there
    UIViewContainer2D& content = *list.content();
    Scroller& scroller = list.scroller();
    const double position = scroller.verticalScrollPosition();

    // A row may grow at its top, so its lower edge tells where its words are.
    const UIView* read = nullptr;
    double edge = 0;
    for (const auto& row : rowsOf(list)) {
        if (!std::ranges::count(rows, row)) {
            row->removeFromParent(true);
        } else if (!read && position > list.getAdaptY(Head) && row->y() + row->height() > position) {
            read = row.get();
            edge = row->y() + row->height();
        }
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

    const double moved = read ? read->y() + read->height() - edge : 0,
                 foot = std::max(0.0, scroller.maxVerticalScrollPosition());
    scroller.changeVerticalScrollPosition(std::min(position + moved, foot) - position);
}
