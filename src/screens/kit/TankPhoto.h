#pragma once
#include <cstdint>

class TankData;
class UIImage2D;
class UIView;

// On its card, a tank stands in the light of its tier and wears the pattern or the skin that one sees on it
// in the hangar.
void showTank(UIImage2D& photo, const TankData& tank);
void lightBay(UIView& card, uint32_t tankModel);
