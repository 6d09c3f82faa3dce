/*
 * Connects the goal managers to a FeatureRegistry. The routed functions receive the message
 * records that their parameters name, and the three start-up steps request the daily quests, the
 * challenge and the collection event.
 */
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/QuestMessages.h"

void addGoalsFeature(FeatureRegistry& registry) {
    registry.route(&AchievementManager::setAchievementFinish);
    registry.route(&AchievementManager::setAchievementLoginFinish);
    registry.route(&QuestManager::setQuest);
    registry.route(&QuestManager::setQuestPress);
    registry.route(&ActiveChallengeManager::changeActiveChallengeData);
    registry.route(&LoginBounsManager::setActivity);

    registry.startUp(StartUp::DailyQuests, [](Callback<> done) { quests().getQuest(std::move(done)); });
    // `done` travels with the request as its callback. While offline, neither this step nor the
    // collection event's step calls it.
    registry.startUp(StartUp::Challenges, [](Callback<> done) { challenges().getChallenge(done); });
    registry.startUp(StartUp::CollectionEvent,
                     [](Callback<> done) { pickUpEvent().getPickUpEventStage(done); });
}
