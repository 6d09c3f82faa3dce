#pragma once

class UIView;
struct AchievementInfo;

// Fills the layout piece <achievementmedal>: the metal depends on the achievement's level, and the symbol on
// it on the type.
void showMedal(UIView& medal, const AchievementInfo& level);
