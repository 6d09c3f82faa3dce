#pragma once
#include <cstdint>

#include "content/LT.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

namespace battle {
class Player;
}

// Shared by the sources of this folder.
namespace hud {

void setShare(UIImage2D& level, double share);  // for a <level> view; clamped to 0 to 1
double shareOf(double part, double whole);      // returns 0 if `whole` is 0

// Animates the lost part of a health bar after a hit: returns its end, which moves from `lost` down to
// `health`.
double shrinkLostHealth(double lost, double health, double dt);

// The own team is always green, and team 1 gets the colour that the own team would have had.
enum Colour : size_t { Green, Red, Blue };
Colour teamColour(uint32_t team, uint32_t ownTeam);
Colour colourOf(const battle::Player& tank);  // blue only in the land war

std::string percent(double value);  // "45.0%"

// Builds a template that has no class.
Ref<UIViewContainer2D> build(const ScreenLayout& layout, UIView& parent);

// Returns a child view; throws if the layout has none with this path.
template <class View = UIView>
Ref<View> child(const UIView& parent, std::string_view path) {
    auto found = parent.find<View>(path);
    if (!found) throw Error("[HUD] " + parent.name() + " has no " + std::string(path));
    return found;
}

// Returns whether `value` differs from the last one shown, and stores it. For read-outs, which are updated in
// every frame.
template <class T>
bool updateIfChanged(std::optional<T>& shown, const T& value) {
    return std::exchange(shown, value) != value;
}

// Adds a light rim to dark red or blue text, which would be hard to read on dark glass.
void setRim(UIText& text, bool isDark);

}  // namespace hud
