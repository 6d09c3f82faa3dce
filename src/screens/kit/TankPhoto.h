#pragma once
#include <cstdint>

class TankData;
class UIImage2D;
class UIView;

// On its card, a tank stands in the light of its tier and wears the pattern or the skin that one sees on it
// in the hangar.
void showTank(UIImage2D& photo, const TankData& tank);
// In lists of players, whose tanks wear their type's own paint: only the player's own looks as in the hangar.
void showTankOf(UIImage2D& photo, uint32_t model_id, uint32_t role_id);
void lightBay(UIView& card, uint32_t tankModel);
