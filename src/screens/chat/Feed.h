#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

class News;
class UIView;
class UIScrollBar2D;

// Shows the messages of a channel in a list, the newest on top. Messages that follow each other within
// `mergerSeconds` form a group. Only the oldest message of a group shows the time. Of successive messages by
// the same sender, only the newest shows the title with the sender's name.
class Feed {
public:
    struct Entry {
        std::string listID;  // must change whenever the item would look different
        std::function<Ref<News>()> make;
    };

    Feed(UIScrollBar2D& list, int64_t mergerSeconds) : _list(list), _mergerSeconds(mergerSeconds) {}

    void show(const std::vector<Entry>& entries);  // the oldest first

private:
    void arrange(const std::vector<Ref<UIView>>& items);

    UIScrollBar2D& _list;
    const int64_t _mergerSeconds;
};
