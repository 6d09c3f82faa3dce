#pragma once
#include <cstdint>

#include "content/LT.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

namespace battle {
class Player;
}

// Functions that several views of the HUD use.
namespace hud {

void setShare(UIImage2D& level, double share);  // fills a <level> view up to `share`, from 0 to 1
double shareOf(double part, double whole);      // returns 0 if `whole` is 0

// Animates the lost part of a health bar after a hit. Returns where this part ends now: the end moves from
// `lost` down to `health`.
double shrinkLostHealth(double lost, double health, double dt);

// The player's own team is always green, team 2 red and team 3 blue. If the player is in team 2 or 3, team 1
// gets that team's colour.
enum Colour : size_t { Green, Red, Blue };
Colour teamColour(uint32_t team, uint32_t ownTeam);
Colour colourOf(const battle::Player& tank);  // returns blue only in the land war, which can have three teams

std::string percent(double value);  // "45.0%"

// Builds a layout whose view needs no class of its own.
Ref<UIViewContainer2D> build(const ScreenLayout& layout, UIView& parent);

// Returns a child view; throws if the layout has none with this path.
template <class View = UIView>
Ref<View> child(const UIView& parent, std::string_view path) {
    auto found = parent.find<View>(path);
    if (!found) throw Error("[HUD] " + parent.name() + " has no child view " + std::string(path));
    return found;
}

// Returns whether `value` differs from the last one shown, and stores it. With this, code that runs in every
// frame changes a view only when necessary.
template <class T>
bool updateIfChanged(std::optional<T>& shown, const T& value) {
    return std::exchange(shown, value) != value;
}

// Adds a light rim if the text is dark red or blue, since it would be hard to read on a dark plate.
void setRim(UIText& text, bool isDark);

}  // namespace hud
