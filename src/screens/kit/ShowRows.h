#pragma once
#include <algorithm>
#include <concepts>
#include <functional>

#include "ui/widgets/native/UIScrollBar2D.h"

// A row for each item, in their order; for refresh(). While the items are the same it only compares. Else
// rows stay for what is still there, as the player has left them, and he goes on reading the same lines.
//
//     showRows(*_list, mails().all(), &MailInfo::id, &MailRow::id,
//              [](const Ref<MailInfo>& mail) { return make<MailRow>(*mail); });
//
// A row with a number stays for it, and reads the record by that in its own refresh(). A row whose id is its
// record (a Ref) is made anew for a new one: for lists whose numbers may repeat, and for rows that need not
// outlast a reply. The list holds nothing but these rows, each 4 units below the one before it, or as
// `arrange` places them, which then sets the content's size, too: in a grid, or in a list that runs sideways.
// Whoever lists something else calls clearList() first, and it begins at the top.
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
