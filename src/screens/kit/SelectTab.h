#pragma once
#include "ui/widgets/native/UIButton2D.h"

// Selects a tab of a group: it looks selected and ignores touches, and the other tabs accept them.
inline void selectTab(UIView& group, std::string_view name) {
    for (const auto& child : group.children()) {
        if (auto* tab = dynamic_cast<UIButton2D*>(child.get())) {
            tab->setFocused(tab->name() == name);
            tab->setTouchable(tab->name() != name);
        }
    }
}
