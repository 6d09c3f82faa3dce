#pragma once
#include <cstdint>

#include "content/LT.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

namespace battle {
class Player;
}

// What the sources of this room share.
namespace hud {

void setShare(UIImage2D& level, double share);  // of a <level>; kept within 0 to 1
double shareOf(double part, double whole);      // 0 of nothing

// What a hit has cost runs out of the bar: from where it reached before, down to the health that is left.
double runOut(double lost, double health, double dt);

// The own team is always green, and team 1 takes the colour that it leaves.
enum Colour : size_t { Green, Red, Blue };
Colour teamColour(uint32_t team, uint32_t ownTeam);
Colour colourOf(const battle::Player& tank);  // blue only in the land war

std::string percent(double value);  // "45.0%"

Ref<UIViewContainer2D> build(const ScreenLayout& layout, UIView& parent);  // a template without a class

// A child that the layout must have.
template <class View = UIView>
Ref<View> child(const UIView& parent, std::string_view path) {
    auto found = parent.find<View>(path);
    if (!found) throw Error("[HUD] " + parent.name() + " has no " + std::string(path));
    return found;
}

// Whether a value differs from the one shown last, which it then becomes. Read-outs are asked in every frame.
template <class T>
bool changed(std::optional<T>& shown, const T& value) {
    return std::exchange(shown, value) != value;
}

// Dark red or blue on dark glass is parted from it by a light rim.
void setRim(UIText& text, bool isDark);

}  // namespace hud
