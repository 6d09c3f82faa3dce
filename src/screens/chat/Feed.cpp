/*
 * Lists a channel's messages with the newest on top, matching rows to entries by list ID, then
 * derives titles, times and positions from neighbouring rows.
 */
#include "screens/chat/Feed.h"

#include <ranges>

#include "screens/chat/News.h"
#include "screens/kit/ShowRows.h"

void Feed::show(const std::vector<Entry>& entries) {
    showRows(
        _list, entries | std::views::reverse, &Entry::listID, &News::listID,
        [](const Entry& entry) { return entry.make(); }, [this](const auto& items) { arrange(items); });
}

void Feed::arrange(const std::vector<Ref<UIView>>& items) {
    const auto close = [&](const News& a, const News& b) {
        // Signed 64-bit values keep the difference correct whichever message is older.
        return std::abs(int64_t{a.sender.time} - int64_t{b.sender.time}) < _mergerSeconds;
    };
    const auto news = [&](size_t i) {
        return i < items.size() ? dynamic_cast<News*>(items[i].get()) : nullptr;
    };
    double y = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        News& item = *news(i);
        // For the first item, `i - 1` wraps to the largest size_t, which fails the bounds check in
        // `news` and so yields null.
        const News *newer = news(i - 1), *older = news(i + 1);
        const bool underItsTitle = newer && close(item, *newer) && newer->sender.id == item.sender.id &&
                                   item.sharesTitle() && newer->sharesTitle();
        item.shape(!underItsTitle, !older || !close(item, *older));
        item.setY(y);
        y += item.height();
    }
    _list.content()->setWidth(_list.width());
    _list.content()->setHeight(y);
}
