#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "shell/Signal.h"

class UIImage2D;
class UILegionIcon;
class UIText;
struct XMO_Army_Icon;

// Functions that show other players and their legions.

// Show a name in the label's size, colour and alignment, cut to its width. `show_type` is one of HOFManager's
// constants and selects the colour for members of the hall of fame.
void showPlayerName(UIText& label, uint32_t role_id, const std::string& name, uint32_t show_type = 0);
void showLegionName(UIText& label, uint32_t army_id, const std::string& name, uint32_t show_type = 0);

// Shows the first badge, or the plain flag if there is none. `size` is "30", "50", "80" or "150".
void showBadge(UILegionIcon& icon, const std::vector<Ref<XMO_Army_Icon>>& badges, const char* size,
               uint32_t army_id);
bool showRank(UIImage2D& shield, uint32_t rank_level);  // hides it and returns false if there is no such rank
// Shows a tank's picture and name. If there is no such tank, hides the picture and returns false. `role_id`
// is the tank's owner, if any.
bool showTank(UIImage2D& photo, UIText& name, uint32_t model_id, uint32_t role_id = 0);

// Opens the profile of another player. If the user is in a team or a queue, asks first whether to leave it.
void jumpToStatistics(uint32_t role_id);

std::string ordinal(uint32_t number);  // "1st", "12th", "22nd", in the current language
