#pragma once
#include <algorithm>
#include <concepts>
#include <functional>

#include "ui/widgets/native/UIScrollBar2D.h"

// showRows() shows a row for each item, in the same order. To be called in refresh(): does nothing if the
// items are unchanged. Otherwise it keeps the rows whose items remain, in their current state, and the
// visible rows don't move.
//
//     showRows(*_list, mails().all(), &MailInfo::id, &MailRow::id,
//              [](const Ref<MailInfo>& mail) { return make<MailRow>(*mail); });
//
// If the id is a number, a row stays as long as its number is in the list, even if its record is replaced. So
// the row must look up its record in its own refresh(). If the id is the record itself (a Ref), the row is
// replaced together with the record. Use the record as the id if numbers may repeat, or if rows needn't
// survive a reply.
//
// The list may contain only these rows, 4 layout units apart. For grids and horizontal lists, `arrange`
// places the rows and sets the size of the content. To list something else, call clearList() first; the list
// then starts at the top.
using ArrangeRows = std::function<void(const UIViews::List& rows)>;

UIViews::List rowsOf(const UIScrollBar2D& list);  // sorted from top to bottom
void setRows(UIScrollBar2D& list, const UIViews::List& rows, const ArrangeRows& arrange);

template <class Row>
constexpr bool HasRefresh = !requires { requires std::same_as<decltype(&Row::refresh), void (UIView::*)()>; };

template <class Items, class IdOf, class Row, class Id, class MakeRow>
void showRows(UIScrollBar2D& list, const Items& items, IdOf idOf, Id Row::* rowId, const MakeRow& makeRow,
              const ArrangeRows& arrange = {}) {
    static_assert(HasRefresh<Row> || std::same_as<IdOf, std::identity> || !std::integral<Id>,
                  "a row whose id is a number must look up its record in refresh()");
    UIViews::List left = rowsOf(list), rows;
    const auto idOfRow = [rowId](const Ref<UIView>& row) -> const Id& {
        return dynamic_cast<const Row&>(*row).*rowId;
    };
    if (std::ranges::equal(left, items, {}, idOfRow, idOf)) return;
    for (const auto& item : items) {
        const auto kept = std::ranges::find(left, std::invoke(idOf, item), idOfRow);
        if (kept == left.end()) {
            rows.push_back(makeRow(item));
        } else {
            rows.push_back(std::move(*kept));
            left.erase(kept);
        }
    }
    setRows(list, rows, arrange);
}
