#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

class News;
class UIScrollBar2D;

// The items of a channel in a list, the newest on top. Of a run of close messages only the oldest shows its
// time, and of one sender's run only the newest his title.
class Feed {
public:
    struct Entry {
        std::string listID;  // another one for whatever its item shows otherwise
        std::function<Ref<News>()> make;
    };

    Feed(UIScrollBar2D& list, int64_t mergerSeconds) : _list(list), _mergerSeconds(mergerSeconds) {}

    // The oldest first. Items that it has stay, and so do the lines of a reader who has left the head.
    void show(const std::vector<Entry>& entries);
    const std::vector<Ref<News>>& items() const { return _items; }  // the oldest first

private:
    void arrange();

    UIScrollBar2D& _list;
    const int64_t _mergerSeconds;
    std::vector<Ref<News>> _items;
};
