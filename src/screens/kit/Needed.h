#pragma once
#include "runtime/base/Error.h"
#include "ui/core/UIView.h"

// Returns a child that a widget requires, or throws: a layout from the server may not contain it.
template <class T = UIView>
Ref<T> needed(const UIView& widget, std::string_view path) {
    auto part = widget.find<T>(path);
    if (!part) throw Error("[" + widget.name() + "] has no such " + std::string(path));
    return part;
}
