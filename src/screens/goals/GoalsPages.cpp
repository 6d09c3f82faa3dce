/*
 * Registers how the goal pages are opened. Pages that need data or a check first get an opener
 * function, which requests it and creates the dialog in a callback; the others are built directly
 * from their arguments. The openers for quests and the calendar share a waiting indicator that
 * covers the time until the answer.
 */
#include "game/goals/AchievementManager.h"
#include "game/goals/CardGameManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/SignCalendar.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "screens/goals/AchievementDialogUI.h"
#include "screens/goals/BottomEntranceUI.h"
#include "screens/goals/CardGameActivityUI.h"
#include "screens/goals/FifthAnniversaryTabUI.h"
#include "screens/goals/LoginBounsUI.h"
#include "screens/goals/QuestUI.h"
#include "screens/goals/SignUI.h"
#include "screens/kit/RoomPages.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/WaitingHold.h"

namespace {

// Shows the waiting indicator, and returns a callback that hides it and then calls `step`. The indicator also
// disappears if the callback is destroyed.
Callback<> withWaitingIndicator(std::function<void()> step) {
    // The callback holds a reference to this object, which keeps the indicator alive after the
    // function returns. It is released before the step runs, so the dialog opens without it.
    const auto waiting = make<WaitingHold>();
    waiting->hold();
    return {ExhibitionUI::instance(), [waiting, step = std::move(step)] { waiting->release(), step(); }};
}

void openQuests(QUESTUI_TYPE mode) {
    const auto open = [mode] { openDialog<QuestUI>(mode); };
    // If the manager reports that the quests have to be fetched, the dialog waits for the answer.
    // Otherwise it opens at once, without an indicator.
    quests().isSendGetQuest() ? quests().getQuest(withWaitingIndicator(open)) : open();
}

void openCalendar(std::optional<uint32_t> reward_id, std::optional<uint32_t> model_id) {
    const auto open = [=] {
        // signIn is read when the callback runs and not when the page is requested, because the
        // check may have filled it in the meantime. If it is still missing, an error is shown
        // instead of the calendar.
        signCalendar().signIn ? openDialog<SignUI>(reward_id, model_id)
                              : GameDataManager::errorHandling("SERVER_ERROR_REFUSED");
    };
    if (!signCalendar().signIn && !SignCalendar::onDayCheck())
        SignCalendar::checkSignIn();  // asks again, because the game server refused the last request
    SignCalendar::whenChecked(withWaitingIndicator(open));
}

void openCardGame(uint32_t id) {
    const auto open = [](const Ref<CardGameManager::Game>& game) {
        openDialog<CardGameActivityUI>(game);
        views().createWaitingResource();
    };
    cardGames().getCardInfo(id, {ExhibitionUI::instance(), open});
}

void openAchievement(Ref<AchievementInfo> achievement) {
    // The dialog takes over the reference, so the parameter must not be used after this line.
    openDialog<AchievementDialogUI>(std::move(achievement));
    achievements().showNextAchievement();
}

}  // namespace

void addGoalsPages(Pages& pages) {
    pages.addOpener(enterQuestUI, openQuests);
    pages.addOpener(enterAchievementDialogUI, openAchievement);
    pages.add<LoginBounsUI>(enterLoginBounsUI);
    pages.addOpener(enterSignInUI, openCalendar);
    pages.add<FifthAnniversaryTabUI>(enterFifthAnniversaryUI);
    pages.add<BottomEntranceUI>(BottomEntrancePanel);
    pages.addOpener(enterCardActivityUI, openCardGame);
}
