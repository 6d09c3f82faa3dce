#pragma once

class UIView;
struct AchievementInfo;

// Fills the piece <achievementmedal>: the metal of the level, and on it the sign of the type.
void showMedal(UIView& medal, const AchievementInfo& level);
