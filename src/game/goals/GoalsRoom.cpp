/*
 * Connects the goal managers to a Rooms object: six functions are routed to receive message
 * records, and three start-up steps load the quests, the challenge and the collection event.
 */
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/Rooms.h"
#include "net/messages/QuestMessages.h"

void addGoalsRoom(Rooms& rooms) {
    rooms.route(&AchievementManager::setAchievementFinish);
    rooms.route(&AchievementManager::setAchievementLoginFinish);
    rooms.route(&QuestManager::setQuest);
    rooms.route(&QuestManager::setQuestPress);
    rooms.route(&ActiveChallengeManager::changeActiveChallengeData);
    rooms.route(&LoginBounsManager::setActivity);

    rooms.startUp(StartUp::DailyQuests, [](Callback<> done) { quests().getQuest(std::move(done)); });
    // This step and the next one finish when their reply arrives, so `done` is not called while
    // offline.
    rooms.startUp(StartUp::Challenges, [](Callback<> done) { challenges().getChallenge(done); });
    rooms.startUp(StartUp::CollectionEvent, [](Callback<> done) { pickUpEvent().getPickUpEventStage(done); });
}
