#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "shell/Signal.h"

class UIImage2D;
class UILegionIcon;
class UIText;
struct XMO_Army_Icon;

// What every screen shows of other players and their legions. All of it comes from outside.

// In the label's own size, colour and alignment, cut to its width. `show_type` is HOFManager's: it chooses
// the colour of those in the hall of fame.
void showPlayerName(UIText& label, uint32_t role_id, const std::string& name, uint32_t show_type = 0);
void showLegionName(UIText& label, uint32_t army_id, const std::string& name, uint32_t show_type = 0);

// The first of the badges, or the plain flag. The size is "30", "50", "80" or "150".
void showBadge(UILegionIcon& icon, const std::vector<Ref<XMO_Army_Icon>>& badges, const char* size,
               uint32_t army_id);
bool showRank(UIImage2D& shield, uint32_t rank_level);  // false, and hidden, for a rank that does not exist
// The same for a tank, which may be a player's.
bool showTank(UIImage2D& photo, UIText& name, uint32_t model_id, uint32_t role_id = 0);

// Opens his dialog, once the player has agreed to leave his team or queue.
void jumpToStatistics(uint32_t role_id);

std::string ordinal(uint32_t number);  // "1st", "12th", "22nd", as the language has it
