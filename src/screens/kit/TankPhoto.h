#pragma once
#include <cstdint>

class TankData;
class UIImage2D;
class UIView;

// Shows a tank with the pattern or the skin that it has in the hangar. lightBay() sets the picture behind it,
// whose colour depends on the tank's tier.
void showTank(UIImage2D& photo, const TankData& tank);
// For lists of players: only the player's own tank looks as in the hangar, others have their default paint.
void showTankOf(UIImage2D& photo, uint32_t model_id, uint32_t role_id);
void lightBay(UIView& card, uint32_t tankModel);
