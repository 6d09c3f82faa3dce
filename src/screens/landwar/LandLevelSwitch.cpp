/*
 * Maps ranking types to positions 0 to 3, so that the arrows can step through types that aren't
 * consecutive. An unknown type counts as the first.
 */
#include "screens/landwar/LandLevelSwitch.h"

#include "screens/kit/Kit.h"

namespace {

constexpr uint32_t Types[]{1, 2, 3, 1000};

int indexOf(uint32_t type) {
    const auto* found = std::ranges::find(Types, type);
    return found == std::end(Types) ? 0 : static_cast<int>(found - Types);
}

}  // namespace

void setLandName(UIView& levelSwitch, uint32_t type, bool ofLegions) {
    const int index = indexOf(type);
    levelSwitch.find<UIText>("name")->show(LTString("LANDWAR_LANDRANK_" + std::to_string(index + 1)));
    levelSwitch.find<UIButton2D>("StageButton_1")->setEnabled(index > 0);
    levelSwitch.find<UIButton2D>("StageButton_2")->setEnabled(index < (ofLegions ? 3 : 2));
}

uint32_t adjacentType(uint32_t type, const UIView& arrow) {
    // From type 3, the forward arrow leads to 1000. The clamp knows nothing of `ofLegions`, so
    // setLandName() must disable that arrow for other rankings.
    return Types[std::clamp(indexOf(type) + (arrow.name() == "StageButton_1" ? -1 : 1), 0, 3)];
}
