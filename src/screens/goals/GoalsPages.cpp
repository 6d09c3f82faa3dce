#include "lobby/Pages.h"
#include "screens/goals/AchievementDialogUI.h"
#include "screens/goals/ActiveDialogUI.h"
#include "screens/goals/BottomEntranceUI.h"
#include "screens/goals/CardGameActivityUI.h"
#include "screens/goals/FifthAnniversaryTabUI.h"
#include "screens/goals/LoginBounsUI.h"
#include "screens/goals/QuestUI.h"
#include "screens/goals/SignUI.h"
#include "screens/kit/RoomPages.h"

void addGoalsPages(Pages& pages) {
    pages.add<QuestUI>(QuestDialog);
    pages.add<ActiveDialogUI>(ActiveDialog);
    pages.add<ActiveChallengeDialogUI>(ActiveChallengeDialog);
    pages.add<AchievementDialogUI>(AchievementDialog);
    pages.add<LoginBounsUI>(LoginBounsDialog);
    pages.add<SignUI>(SignDialog);
    pages.add<FifthAnniversaryTabUI>(FifthAnniversaryTabDialog);
    pages.add<FifthTaskHelpUI>(FifthTaskHelpDialog);
    pages.add<BottomEntranceUI>(BottomEntrancePanel);
    pages.add<CardGameActivityUI>(CardGameActivityDialog);
}
