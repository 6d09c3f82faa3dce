#pragma once
#include "content/LT.h"
#include "ui/core/UIViewManager.h"

// The commander says the text of that key, until the player taps it away.
inline void tellByCommander(const std::string& key) {
    constexpr uint32_t NORMAL_MODE = 1;
    UIViewManager& views = *UIViewManager::instance();
    if (const auto tip =
            views.createAvatar({key, LT(LTString(key), "Avatar", "COLOR_LIGHTKHAKI"), NORMAL_MODE}))
        views.createThisDialog(tip);
}
