#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/CardGameManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/Rooms.h"
#include "net/messages/QuestMessages.h"

void addGoalsRoom(Rooms& rooms) {
    rooms.manager<AchievementManager>(9);
    rooms.manager<QuestManager>(13, 3);
    rooms.manager<ActiveChallengeManager>(14, 4);
    rooms.manager<CardGameManager>(37);
    rooms.manager<PickUpEventManager>(39, 17);
    rooms.manager<LoginBounsManager>(40);

    rooms.route(&AchievementManager::setAchievementFinish);
    rooms.route(&AchievementManager::setAchievementLoginFinish);
    rooms.route(&QuestManager::setQuest);
    rooms.route(&QuestManager::setQuestPress);
    rooms.route(&ActiveChallengeManager::changeActiveChallengeData);
    rooms.route(&LoginBounsManager::setActivity);

    rooms.startUp(11, [](Callback<> done) { QuestManager::instance()->getQuest(std::move(done)); });
    rooms.startUp(12, [](Callback<> done) { ActiveChallengeManager::instance()->getChallenge(done); });
    rooms.startUp(15, [](Callback<> done) { PickUpEventManager::instance()->getPickUpEventStage(done); });
}
