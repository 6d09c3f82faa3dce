/*
 * Fills a pop-up from one AchievementInfo, marks the level just reached with a blinking star, and
 * claims the reward on closing. The constructor only stores the level and loads the layout;
 * onBuilt() then writes the texts, the medal and the row of stars. addStars() leaves the newest
 * star in _newStar, and newStarAnimation() repeats itself through the tween's onComplete until
 * _blinks ends the chain.
 */
#include "screens/goals/AchievementDialogUI.h"

#include "game/goals/AchievementManager.h"
#include "game/goods/Good.h"
#include "screens/goals/AchievementMedal.h"
#include "screens/kit/Kit.h"
#include "ui/animation/Juggler.h"

static const ScreenLayout Star{LayoutName{"achievement_dialog"}.row("star"), {}};

const ScreenLayout AchievementDialogUI::Layout{LayoutName{"achievement_dialog"},
                                               {{"title", &AchievementDialogUI::_title},
                                                {"content", &AchievementDialogUI::_content},
                                                {"achievement_point", &AchievementDialogUI::_point},
                                                {"achievement_money", &AchievementDialogUI::_money},
                                                {"bottom_btn/text", &AchievementDialogUI::_collect},
                                                {"star_group", &AchievementDialogUI::_stars},
                                                {"onBottomButtonClicked", &AchievementDialogUI::closeUI}}};

AchievementDialogUI::AchievementDialogUI(Ref<AchievementInfo> level) : _level(std::move(level)) {
    Layout.load(*this);
}

void AchievementDialogUI::onBuilt() {
    _title->show(_level->typeName);
    _content->show(LTNumber(_level->typeContent));
    showMedal(*find("medal"), *_level);
    _point->show(LTString("ACHIEVEMENT_POINT") + LTString("COLON") +
                 std::to_string(_level->achievementPoint));
    _money->setText(
        Good(uint32_t(_level->rewardType), 0, _level->rewardValue, Good::HOURS).text("ALIGN_LEFT"));
    _collect->showIn("COLOR_BLACK", LTString("DAYSIGN_COLLECT"));
    addStars();
}

void AchievementDialogUI::addStars() {
    for (int level = 1; level <= _level->maxlevel; ++level) {
        const auto star = Star.make("star_" + std::to_string(level));
        // Centres the row around 0 with 60 between neighbours: for a maxlevel of 3 the stars get
        // -60, 0 and 60.
        star->setAlignPointX(60 * (level - 1) - 30 * (_level->maxlevel - 1));
        _stars->addChild(star);
        const auto lit = star->find("lit");
        lit->setVisible(level <= _level->level);
        if (level == _level->level) _newStar = lit;
    }
    // No star matches if the level is 0 or above maxlevel; then nothing blinks.
    if (!_newStar) return;
    // Starts invisible, because the first step fades the star in to alpha 1.
    _newStar->setAlpha(0);
    newStarAnimation();
}

// The star blinks in eleven steps. This number is odd, so the star is lit at the end.
void AchievementDialogUI::newStarAnimation() {
    const auto step = juggler().tween(_newStar.get(), 0.1, {{"alpha", _blinks % 2 ? 0.1 : 1}});
    // The counter is compared before it grows, so the calls that see 0 to 9 queue another step and
    // the one that sees 10 is the last.
    if (_blinks++ < 10) step->onComplete = {this, &AchievementDialogUI::newStarAnimation};
}

void AchievementDialogUI::closeUI() {
    // The reward may have been claimed in the achievements' tab before this dialog was shown.
    if (!achievements().isClaimed(_level->id)) achievements().getAchievementReward(_level->id);
    PopUI::closeUI();
}
