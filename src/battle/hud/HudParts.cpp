/*
 * Turns battle values into what the HUD's views show, such as bar scales, team colours, formatted
 * percentages and text rims.
 */
#include "battle/hud/HudParts.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"

namespace hud {

void setShare(UIImage2D& level, double share) {
    level.setAlpha(share > 0 ? 1 : 0);
    share = share > 0 ? std::min(share, 1.0) : 0.0001;  // the scale must not be 0
    // The flip flags choose the axis and the sign: a negative scale keeps a flipped picture
    // mirrored while it is filled.
    if (level.filpv()) {
        level.sprite()->scaleY = -share;
    } else {
        level.sprite()->scaleX = level.filpu() ? -share : share;
    }
}

double shareOf(double part, double whole) { return whole > 0 ? part / whole : 0; }

double shrinkLostHealth(double lost, double health, double dt) {
    // At 0.4 a second, the end takes one second to move from 0.9 to 0.5.
    constexpr double EachSecond = 0.4;
    return std::max(health, lost - EachSecond * dt);
}

Colour teamColour(uint32_t team, uint32_t ownTeam) {
    if (team == ownTeam) return Green;
    // Example: for a player in team 3, team 1 counts as 3 and becomes blue, while team 2 stays
    // red.
    return (team == 1 ? ownTeam : team) == 3 ? Blue : Red;
}

Colour colourOf(const battle::Player& tank) {
    if (tank.flag == FLAG_TYPE::BLUE_FLAG) return Green;
    return tank.world.isLandWar() ? teamColour(tank.team, tank.world.blueFlagTeam) : Red;
}

std::string percent(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.1f%%", value);
    return LTNumber(text);
}

void setRim(UIText& text, bool isDark) {
    text.setOutline(isDark ? std::optional(Glow{0xFFF0DC, 1, 1.4, 1.4, 6}) : std::nullopt);
}

Ref<UIViewContainer2D> build(const ScreenLayout& layout, UIView& parent) {
    const auto view = layout.make();
    view->addToParent(&parent);
    return view;
}

}  // namespace hud
