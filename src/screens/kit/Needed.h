#pragma once
#include "runtime/base/Error.h"
#include "ui/core/UIView.h"

// Returns the child at `path`. Throws if there is none, since a layout from the server may be incomplete.
template <class T = UIView>
Ref<T> needed(const UIView& widget, std::string_view path) {
    auto part = widget.find<T>(path);
    if (!part) throw Error("[" + widget.name() + "] has no child " + std::string(path));
    return part;
}
