/*
 * Hosts the quest, challenge and achievement tabs in one window. setMode() is the single way to
 * change tabs: it updates the buttons and replaces the content. Challenges and achievements can be
 * locked by rank, in which case a click shows a tip, and they may have to be fetched before
 * setMode() runs in a callback. refresh() updates the marks and locks on the buttons and returns
 * to the quests when their record is replaced.
 */
#include "screens/goals/QuestUI.h"

#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/QuestManager.h"
#include "screens/goals/AchievementUI.h"
#include "screens/goals/ActiveChallengeUI.h"
#include "screens/goals/DailyQuestUI.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

using enum QUESTUI_TYPE;

const ScreenLayout QuestUI::Layout{LayoutName{"quest"},
                                   {{"QuestButton", &QuestUI::_questBtn},
                                    {"ChallengeButton", &QuestUI::_challengeBtn},
                                    {"AchievementButton", &QuestUI::_achievementBtn},
                                    {"QuestButton/update", &QuestUI::_questMark},
                                    {"ChallengeButton/update", &QuestUI::_challengeMark},
                                    {"AchievementButton/update", &QuestUI::_achievementMark},
                                    {"ChallengeButton/update_locked", &QuestUI::_challengeLock},
                                    {"AchievementButton/update_locked", &QuestUI::_achievementLock},
                                    {"onEnterQuestClicked", &QuestUI::onEnterQuestClicked},
                                    {"onEnterChallengeClicked", &QuestUI::onEnterChallengeClicked},
                                    {"onEnterAchievementClicked", &QuestUI::onEnterAchievementClicked},
                                    {"onCloseButtonClicked", &QuestUI::closeUI}}};

// Loads the pictures of the chests first, so that they don't appear one by one.
QuestUI::QuestUI(QUESTUI_TYPE mode) : _mode(mode) { Layout.load(*this, DailyQuestUI::Layout.allPictures()); }

void QuestUI::onBuilt() {
    // refresh() compares against this record. Without it, the first refresh could take the loaded
    // quests for a new day and leave the requested tab.
    _day = quests().quest();
    if (_mode != ACHIEVEMENT_MODE) return setMode(_mode);
    // Achievements are requested before their tab is created. The second callback falls back to
    // the quests, so that the window doesn't stay without content.
    achievements().getAchievementList({this, [this] { setMode(ACHIEVEMENT_MODE); }},
                                      {this, [this] { setMode(QUEST_MODE); }});
}

void QuestUI::update(double dt) {
    PopUI::update(dt);
    // The base update may dispose of the window, and the tip must not be updated after that.
    if (!disposed()) _tip.update(dt);
}

void QuestUI::refresh() {
    const ActiveChallengeManager& challenge = challenges();
    _questMark->setVisible(quests().canGetActive() || quests().getCanGetQuest());
    _challengeMark->setVisible(challenge.getCanGetBox());
    _achievementMark->setVisible(achievements().checkachievementNew());
    // Locks follow the same conditions that the click handlers test, so a locked button can still
    // be clicked and then explains the required rank.
    _challengeLock->setVisible(!challenge.hasUnlockedChallenge());
    _achievementLock->setVisible(!achievements().hasUnlockedAchievement());
    // On a new day, shows the new quests.
    if (std::exchange(_day, quests().quest()) != quests().quest()) setMode(QUEST_MODE);
}

void QuestUI::setMode(QUESTUI_TYPE mode) {
    _mode = mode;
    // The button of the current tab is disabled, which keeps a click from rebuilding the tab that
    // is already open.
    _questBtn->setEnabled(mode != QUEST_MODE);
    _challengeBtn->setEnabled(mode != CHALLENGE_MODE);
    _achievementBtn->setEnabled(mode != ACHIEVEMENT_MODE);
    // The old content is removed before the new one is created, and _content is null in between.
    removeChild(std::exchange(_content, nullptr), true);

    if (mode == QUEST_MODE) showContent(make<DailyQuestUI>(*this));
    if (mode == CHALLENGE_MODE) showContent(make<ActiveChallengeUI>(*this));
    if (mode == ACHIEVEMENT_MODE) showContent(make<AchievementUI>());
}

// _content is assigned before the view is added, so that the next setMode() can find and remove
// it.
void QuestUI::showContent(Ref<UIView> content) { addChild(_content = std::move(content)); }

void QuestUI::onEnterChallengeClicked() {
    if (challenges().hasUnlockedChallenge()) return enterChallenge();
    _tip.show(Configuration::serverSetting.challenge_quest_unlock_rank);
}

void QuestUI::enterChallenge() {
    ActiveChallengeManager& challenge = challenges();
    // If nothing has to be fetched, the tab opens at once. Otherwise the current tab stays until
    // the callback runs.
    if (!challenge.onGetChallenge()) return setMode(CHALLENGE_MODE);
    challenge.getChallenge({this, [this] { setMode(CHALLENGE_MODE); }});
}

void QuestUI::onEnterAchievementClicked() {
    if (achievements().hasUnlockedAchievement())
        return achievements().getAchievementList({this, [this] { setMode(ACHIEVEMENT_MODE); }});
    _tip.show(Configuration::serverSetting.achievement_unlock_rank_level);
}
