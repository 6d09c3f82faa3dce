#pragma once
#include <algorithm>
#include <concepts>
#include <functional>

#include "ui/widgets/native/UIScrollBar2D.h"

// Shows a row for each item, in the same order. To be called in refresh(): does nothing if the items are
// unchanged. Otherwise it keeps the rows whose items remain, in their current state, and the lines in sight
// stay where they are.
//
//     showRows(*_list, mails().all(), &MailInfo::id, &MailRow::id,
//              [](const Ref<MailInfo>& mail) { return make<MailRow>(*mail); });
//
// A row whose id is a number is kept for this number, and must look up its record in its own refresh(). A row
// whose id is its record (a Ref) is replaced when the record is: for lists whose numbers may repeat, and for
// rows that need not survive a reply.
//
// The list may contain only these rows, 4 units apart. For grids and horizontal lists, `arrange` places them
// and sets the size of the content. To list something else, call clearList() first; the list then starts at
// the top.
using ArrangeRows = std::function<void(const UIViews::List& rows)>;

UIViews::List rowsOf(const UIScrollBar2D& list);  // from the top down
void setRows(UIScrollBar2D& list, const UIViews::List& rows, const ArrangeRows& arrange);

template <class Row>
constexpr bool HasRefresh = !requires {
    requires std::same_as<decltype(&Row::refresh), void (UIView::*)()>;
};

template <class Items, class IdOf, class Row, class Id, class MakeRow>
void showRows(UIScrollBar2D& list, const Items& items, IdOf idOf, Id Row::*rowId, const MakeRow& makeRow,
              const ArrangeRows& arrange = {}) {
    static_assert(HasRefresh<Row> || std::same_as<IdOf, std::identity> || !std::integral<Id>,
                  "a row that is kept by a number shows its record in its refresh()");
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
