#pragma once
#include <string_view>
#include <vector>

#include "runtime/base/Ref.h"

class UIView;

// A snapshot of a view's children. Views may be added, removed and closed while iterating over it.
//
//     for (const auto& row : list->children()) ...
//     list->children()["title"]
class UIViews {
public:
    using List = std::vector<Ref<UIView>>;

    auto begin() const { return list().begin(); }
    auto end() const { return list().end(); }
    size_t size() const { return list().size(); }
    bool empty() const { return list().empty(); }
    Ref<UIView> operator[](std::string_view name) const;  // null if there is none

private:
    friend class UIContainer;
    const List& list() const {
        static const List none;
        return _list ? *_list : none;
    }
    List& edit() {
        if (!_list || _list.use_count() > 1) _list = make<List>(list());
        return *_list;
    }
    Ref<List> _list;
};
