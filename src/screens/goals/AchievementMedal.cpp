/*
 * Chooses a medal's two pictures from an achievement's level and type.
 */
#include "screens/goals/AchievementMedal.h"

#include "data/GoalInfo.h"
#include "ui/widgets/native/UIImage2D.h"

void showMedal(UIView& medal, const AchievementInfo& level) {
    constexpr int32_t Metals = 4;
    constexpr uint32_t LastSign = 15;
    // The level is clamped to the four metals: level 0 shows Medal_1, and level 6 shows Medal_4.
    medal.find<UIImage2D>("metal")->setFileName("quest/Medal_" +
                                                std::to_string(std::clamp(level.level, 1, Metals)));
    // A type above 15 falls back to Sign_0.
    medal.find<UIImage2D>("sign")->setFileName("quest/Sign_" +
                                               std::to_string(level.type <= LastSign ? level.type : 0));
}
