#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

class News;
class UIView;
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

    void show(const std::vector<Entry>& entries);  // the oldest first

private:
    void arrange(const std::vector<Ref<UIView>>& items);

    UIScrollBar2D& _list;
    const int64_t _mergerSeconds;
};
