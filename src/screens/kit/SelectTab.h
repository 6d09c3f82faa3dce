#pragma once
#include "ui/widgets/native/UIButton2D.h"

// Of the tabs in a group, that one looks selected and takes no more touches.
inline void selectTab(UIView& group, std::string_view name) {
    for (const auto& child : group.children()) {
        if (auto* tab = dynamic_cast<UIButton2D*>(child.get())) {
            tab->setFocused(tab->name() == name);
            tab->setTouchable(tab->name() != name);
        }
    }
}
