#pragma once
#include "runtime/base/Error.h"
#include "ui/core/UIView.h"

// A part that a widget cannot do without. Our own layouts have it; a page that a server has laid out may not.
template <class T = UIView>
Ref<T> needed(const UIView& widget, std::string_view path) {
    auto part = widget.find<T>(path);
    if (!part) throw Error("[" + widget.name() + "] has no such " + std::string(path));
    return part;
}
