/*
 * Fills the medal widgets of the player's legion. showMedalBar() marks the levels reached and
 * moves the bar from the points seen last to the current ones; medalFraction() converts both
 * values to positions on the bar. The seen value is then stored in LegionMedalManager, so the next
 * call starts from there.
 */
#include "screens/kit/MedalBar.h"

#include "data/rows/LegionRows.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionMedalManager.h"
#include "net/messages/LegionMessages.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/text/UIText.h"

LTPieces winPointIcon() {
    return LT("0", "number.win_point", {"ALIGN_CENTER", "NUMBER_MODE_SMALL", "NUMBER_ICON_ONLY"});
}

uint32_t medalPoints(LEGION_MEDAL_TYPE type) {
    const auto medal = Corps::getLegionMedals(num(type));
    return medal ? medal->medal_target : 0;
}

// Adds up the shares of the levels. With targets 100 and 300 and 200 points, the first level gives
// its full 50%, the second (200 - 100) / (300 - 100) of its 50%, so the result is 0.75. The
// targets must rise from level to level. Without levels, the loop does not run and the result is
// 0.
double medalFraction(LEGION_MEDAL_TYPE type, uint32_t points, bool inWholePercents) {
    const auto levels = LegionMedalManager::getLegionMedal(num(type));
    double percent = 0, previous = 0;
    for (const auto& level : levels) {
        const double target = level->medal_level_target;
        const double part = points >= target ? 1 : (points - previous) / (target - previous);
        percent += part * 100 / double(levels.size());
        // Rounds the running sum, not each share: the first of three full levels gives 33.
        if (inWholePercents) percent = std::floor(percent);
        // The first level that is not reached ends the sum, so `points - previous` never becomes
        // negative.
        if (points < target) break;
        previous = target;
    }
    return percent / 100;
}

void showMedalBar(UIView& bar, LEGION_MEDAL_TYPE type, bool inWholePercents) {
    const auto medal = Corps::getLegionMedals(num(type));
    for (const auto& level : LegionMedalManager::getLegionMedal(num(type))) {
        const auto mark = bar.find("medal" + std::to_string(level->medal_level));
        // A layout may have fewer marks than there are levels.
        if (!mark) continue;
        const bool reached = medal && medal->medal_level >= level->medal_level;
        mark->find("icon_bg")->setVisible(!reached);
        mark->find("icon")->setVisible(reached);
        mark->find<UIText>("text_value")
            ->setText(joined({LT(LTNumber(level->medal_level_target), "T22", {"#eae8d6", "ALIGN_CENTER"}),
                              type == LEGION_MEDAL_TYPE::VICTORY ? winPointIcon() : LTPieces()}));
    }

    LegionMedalManager& medals = *LegionMedalManager::instance();
    const uint32_t seen = medals.getReadMedalValue(num(type)), points = medalPoints(type);
    const auto mask = bar.find<UIMask2D>("progress/mask");
    mask->setValue(medalFraction(type, seen, inWholePercents));
    // Without new points there is nothing to animate or to store.
    if (seen == points) return;
    juggler().tween(mask.get(), 0.8, {{"value", medalFraction(type, points, inWholePercents)}});
    medals.setReadMedalValue(num(type), points);
}

void showMedal(UIView& medal, uint32_t level) {
    constexpr uint32_t HighestMark = 5;
    if (level == 0) return;
    medal.find("icon_bg")->setVisible(false);
    medal.find("icon")->setVisible(true);
    const auto mark = medal.find<UIImage2D>("icon_value");
    mark->setVisible(level <= HighestMark);
    // The file name is only built for levels up to HighestMark; above that, the mark stays hidden.
    if (mark->visible()) mark->setFileName("legion/land/Value" + std::to_string(level));
}
