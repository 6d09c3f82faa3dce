#include "screens/chat/Feed.h"

#include <ranges>

#include "screens/chat/News.h"
#include "ui/widgets/native/UIScrollBar2D.h"

void Feed::show(const std::vector<Entry>& entries) {
    const auto idOf = [](const Ref<News>& item) -> const std::string& { return item->listID; };
    if (std::ranges::equal(_items, entries, {}, idOf, &Entry::listID)) return;
    constexpr double FrontHeight = 36;  // units below the head that still count as there
    const double position = _list.scroller().verticalScrollPosition();
    // A title comes and goes at an item's top, so its lower edge tells where its words are.
    std::vector<std::pair<std::string, double>> edges;
    if (position > _list.getAdaptY(FrontHeight)) {
        for (const auto& item : _items | std::views::reverse) {
            const double edge = item->y() + item->height();
            if (edge > position) edges.emplace_back(item->listID, edge);
        }
    }

    std::multimap<std::string, Ref<News>> former;
    for (auto& item : std::exchange(_items, {})) former.emplace(item->listID, std::move(item));
    for (const Entry& entry : entries) {
        const auto kept = former.find(entry.listID);
        if (kept != former.end())
            _items.push_back(std::move(former.extract(kept).mapped()));
        else
            _list.content()->addChild(_items.emplace_back(entry.make()));
    }
    for (const auto& [listID, item] : former) item->removeFromParent(true);
    arrange();

    for (const auto& [listID, edge] : edges) {
        const auto stayed = std::ranges::find(_items, listID, [](const auto& item) { return item->listID; });
        if (stayed == _items.end()) continue;
        const double moved = (*stayed)->y() + (*stayed)->height() - edge;
        _list.scroller().changeVerticalScrollPosition(position + moved -
                                                      _list.scroller().verticalScrollPosition());
        return;
    }
}

void Feed::arrange() {
    const auto close = [&](const News& a, const News& b) {
        return std::abs(int64_t{a.sender.time} - int64_t{b.sender.time}) < _mergerSeconds;
    };
    double y = 0;
    for (size_t i = _items.size(); i-- > 0;) {
        News& item = *_items[i];
        const News* newer = i + 1 < _items.size() ? _items[i + 1].get() : nullptr;
        const bool underItsTitle = newer && close(item, *newer) && newer->sender.id == item.sender.id &&
                                   item.sharesTitle() && newer->sharesTitle();
        item.shape(!underItsTitle, i == 0 || !close(item, *_items[i - 1]));
        item.setY(y);
        y += item.height();
    }
    _list.content()->setWidth(_list.width());
    _list.content()->setHeight(y);
    _list.initListRect();
}
