/*
 * Shows the player's achievement points against the total, and a scrolling list with one row per
 * entry of achievementViewInfos(). The page creates rows by index, and a row reads its entry from
 * the manager again at each refresh. The entry's state decides which parts of the row are visible.
 * A press on a row's button comes back to the page, which claims the reward by the id that the row
 * stored in its last refresh.
 */
#include "screens/goals/AchievementUI.h"

#include "data/GoalCodes.h"
#include "game/goals/AchievementManager.h"
#include "game/goods/Good.h"
#include "screens/goals/AchievementMedal.h"
#include "screens/kit/Kit.h"

// The names of achievements need a smaller font in some languages.
static const char* nameStyle() {
    const std::string& language = LTOption::getCurrentLanguageCode();
    if (language == "ja") return "T20";
    return language == "ru" || language == "ko" || language == "it" || language == "es" ? "T22" : "T24";
}

// Builds "value / all" in two pieces, so that only the value takes the given colour; the total
// stays white.
static LTPieces valueOfAll(uint32_t value, uint32_t all, const char* style, const char* color) {
    return joined({LT(LTNumber(value), style, color), LT(" / " + LTNumber(all), style, "COLOR_WHITE")});
}

class AchievementListUI : public Scroll2DListUI {
public:
    explicit AchievementListUI(uint32_t index) : Scroll2DListUI(0, index) {
        Layout.build(*this);
        setName("achievement_list_" + std::to_string(index));
        find<UIText>("obtain_button/text")->setText(LT(LTString("DAYSIGN_COLLECT"), "T24", "COLOR_BLACK"));
    }
    static const ScreenLayout Layout;

    void refresh() override {
        const AchievementInfo& level = *achievements().achievementViewInfos().at(index);
        // onObtainButtonClicked() claims by this id, so it must follow the level that the row
        // shows now.
        data_id = level.id;
        const bool claimed = level.state == ACHIEVEMENT_STATE::GETED;
        const double stars = std::max(5, level.maxlevel);  // more than five levels share the five stars
        // The mask takes a share of the star strip: with a maxlevel of 3, stars is 5 and the share
        // is 0.6.
        _totalStars->setValue(level.maxlevel / stars);
        // A level does not count until it is claimed: at level 2 of 3 the share is 0.2 before the
        // claim and 0.4 after it.
        _currentStars->setValue((claimed ? level.level : level.level - 1) / stars);
        _name->setText(LT(level.typeName, nameStyle(), {"COLOR_GREEN_2", "ALIGN_LEFT"}));
        _tips->show(LTNumber(level.typeContent));
        showMedal(*find("medal"), level);

        // A claimed level shows the finish text in place of the reward. Otherwise the reward
        // shows, with the button for CAN_GET or the progress for LOCK.
        _finished->setVisible(claimed);
        _reward->setVisible(!claimed);
        _obtain->setVisible(level.state == ACHIEVEMENT_STATE::CAN_GET);
        // Depends on the visibility set on the line before.
        _plate->setFileName(_obtain->visible() ? "kit/Row_Dark_Ready" : "kit/Row_Dark");
        _progress->setVisible(level.state == ACHIEVEMENT_STATE::LOCK);
        _money->setText(
            Good(uint32_t(level.rewardType), 0, level.rewardValue, Good::HOURS).text("ALIGN_LEFT"));
        _point->show(LTString("ACHIEVEMENT_POINT") + LTString("COLON") +
                     std::to_string(level.achievementPoint));
        // Measures both formatted numbers without the separator: a length of 18 still gets the
        // larger font, and 19 switches to T18.
        const bool isLong = (LTNumber(level.value) + LTNumber(level.targetValue)).size() > 18;
        _value->setText(valueOfAll(level.value, level.targetValue, isLong ? "T18" : "T24", "COLOR_GREEN_2"));
        _bar->setValue(shareOf(level));
    }

private:
    // The value may be a place in a ranking, where lower is better. Then it is above the target at first. So
    // the smaller number is always divided by the larger one.
    static double shareOf(const AchievementInfo& level) {
        // A value of 30 with a target of 120 gives 0.25, and so does place 400 with a target of
        // 100. If the larger number is 0, the bar stays empty and nothing is divided by zero.
        const auto [low, high] = std::minmax(level.value, level.targetValue);
        return high ? double(low) / high : 0;
    }

    Ref<UIMask2D> _totalStars, _currentStars, _bar;
    Ref<UIText> _name, _tips, _money, _point, _value;
    Ref<UIView> _finished, _reward, _obtain, _progress;
    Ref<UIImage2D> _plate;
};

const ScreenLayout AchievementListUI::Layout{LayoutName{"achievement_list"},
                                             {{"total_star/mask", &AchievementListUI::_totalStars},
                                              {"current_star/mask", &AchievementListUI::_currentStars},
                                              {"progress_frame/mask", &AchievementListUI::_bar},
                                              {"achievement_name", &AchievementListUI::_name},
                                              {"tips", &AchievementListUI::_tips},
                                              {"reward_money", &AchievementListUI::_money},
                                              {"reward_point", &AchievementListUI::_point},
                                              {"progress_value", &AchievementListUI::_value},
                                              {"finish_text", &AchievementListUI::_finished},
                                              {"reward", &AchievementListUI::_reward},
                                              {"obtain_button", &AchievementListUI::_obtain},
                                              {"progress", &AchievementListUI::_progress},
                                              {"plate", &AchievementListUI::_plate}}};

const ScreenLayout AchievementUI::Layout{LayoutName{"achievement"},
                                         {{"num_text", &AchievementUI::_points},
                                          {"onObtainButtonClicked", &AchievementUI::onObtainButtonClicked}}};

AchievementUI::AchievementUI() : Scroll2DUI(90, 0, 1, 938, 452) {
    Layout.build(*this);
    // The number of rows is taken here, at construction; refresh() below updates only the points.
    initList(0, achievements().achievementViewInfos().size());
}

Ref<Scroll2DListUI> AchievementUI::creatListItem(uint32_t index) { return make<AchievementListUI>(index); }

void AchievementUI::refresh() {
    // Held as a double so that the division below keeps its fraction: 150 of 600 points gives
    // 0.25. The share is capped at 1, and a total of 0 gives an empty bar.
    const double all = achievements().achievementTotalPoint;
    find<UIMask2D>("points_bar/mask")
        ->setValue(all > 0 ? std::min(1.0, achievements().achievementPoint / all) : 0);
    _points->setText(joined({LT(LTString("ACHIEVEMENT_TOTAL_POINT") + "：", "T20", "COLOR_WHITE"),
                             valueOfAll(achievements().achievementPoint, achievements().achievementTotalPoint,
                                        "T20", "COLOR_GREEN")}));
}

void AchievementUI::onObtainButtonClicked(AchievementListUI& row) {
    achievements().getAchievementReward(row.data_id);
}
