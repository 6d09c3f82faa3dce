/*
 * Decides what a press on the quest button does and which badge it carries, and runs the short tip
 * shown while quests are locked. press() either opens the quests or hands the required rank to the
 * page's RankTip. The tip counts down only if its owner calls update() each frame.
 */
#include "screens/kit/QuestButton.h"

#include "analytics/Trackers.h"
#include "data/GoalCodes.h"
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/QuestManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/QuestMessages.h"
#include "screens/kit/AvatarSmallUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "ui/input/UITouch.h"

RankTip::RankTip(UIView& page) : _page(page) {
    NotifyCenter::instance()->touchEvent.add(this, [this](UITouch& touch) {
        if (touch.phase != UITouchPhase::HOVER) hide();  // moving the mouse is no touch
    });
}

void RankTip::show(uint32_t rank) {
    // The weak reference empties itself once the tip is gone. Until then, further presses neither
    // add a second tip nor extend the time.
    if (_tip) return;
    const LTPieces text =
        LT(LTString("AVATAR_RANK_UNLOCK"), "T24", "COLOR_LIGHTKHAKI",
           {{"rank", {LTString("RANK_" + std::to_string(rank)), "T24", LTOptions("COLOR_LIGHTYELLOW")}}});
    _tip = make<AvatarSmallUI>(AvatarSmallUI::NORMAL_MODE, text, _page);
    _secondsLeft = 3;
}

void RankTip::update(double dt) {
    if (_secondsLeft > dt)
        _secondsLeft -= dt;
    else
        hide();
}

void RankTip::hide() {
    // Zeroing the time first makes the animation play once, although update() calls this in each
    // frame after the time is up.
    if (std::exchange(_secondsLeft, 0) > 0 && _tip) _tip->playHideAnimation();
}

bool QuestButton::hasRewardWaiting() {
    return quests().canGetActive() || quests().getCanGetQuest() || achievements().checkachievementNew() ||
           challenges().getCanGetBox();
}

void QuestButton::updateBadge(UIView& button) {
    const auto& list = quests().quest();
    const bool reward = hasRewardWaiting(), open = list && !list->quest_list.empty();
    // A waiting reward wins over open quests: the badge is red with a reward and blue with open
    // quests alone. With neither, the whole badge is hidden, so the blue part's own state doesn't
    // matter.
    const auto badge = button.children()["update"];
    badge->setVisible(reward || open);
    badge->children()["update_prompt_red"]->setVisible(reward);
    badge->children()["update_prompt_blue"]->setVisible(!reward);
}

void QuestButton::press(RankTip& tip) {
    // A locked press ends here and isn't counted in the analytics.
    if (!quests().hasUnlockedQuest())
        return tip.show(Configuration::serverSetting.daily_quest_unlock_rank_level);
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    Trackers::logClickDailyChallenges();
    TutorialLock::removeIdleHand();
}
