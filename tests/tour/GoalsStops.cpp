/*
 * Leads to the pages for quests, challenges, achievements and the sign-in calendar, and to the
 * login gift. Plain stops press their way from the lobby, with openQuests as a shared start.
 * Others first write into the client's data through quests(), signCalendar() or LoginBounsManager
 * and then open the page, since it shows what it finds there.
 */
#include "data/GoalCodes.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/SignCalendar.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "tests/fixture/PopUps.h"
#include "tests/fixture/Tour.h"

using enum REWARD_TYPE;

static void openQuests(Game& game) {
    game.press("next_button");
    game.press("task_button");
}

STOP(quests) { openQuests(game); }

STOP(quests_box) {
    openQuests(game);
    game.press("box_5");
}

STOP(quests_rare_rewards, .toLobby = true) {
    const hall::Goods goods[] = {{TANK, 3, 1},      {PATTERN, 8, 48},   {VIP_TIME, 0, 48},
                                 {TECH_PART, 8, 2}, {TANK_PIECE, 2, 6}, {VIP_EXP, 0, 30}};
    XMO_Daily_Quest_Info& day = *quests().quest();
    // Row i gets goods i and i + 1: row 0 the tank and the pattern, row 4 the tank piece and the
    // VIP_EXP. Five overlapping pairs need at least six goods, and quest_list at least five
    // quests.
    for (size_t i = 0; i < 5; ++i)
        day.quest_list[i]->reward_list = hall::rewardsOf(std::span(goods).subspan(i, 2));
    day.active_list.back()->reward_list = hall::rewardsOf(goods);
    openQuests(game);
    game.settle();
    // Taken before box_5 is pressed, because its window would cover the rows.
    game.picture("quests-rare-rows");
    game.press("box_5");
}

STOP(challenge) {
    openQuests(game);
    game.press("ChallengeButton");
}

STOP(challenge_box) {
    openQuests(game);
    game.press("ChallengeButton");
    game.press("box_3");
}

STOP(achievements) {
    openQuests(game);
    game.press("AchievementButton");
}

STOP(achievements_end) {
    openQuests(game);
    game.press("AchievementButton");
    game.drag("achievement_list_4", {0, -400});
    game.wait(3000);
}

STOP(calendar) { game.press("sign_in"); }

STOP(calendar_day) {
    game.press("sign_in");
    game.press("day_20");
}

STOP(calendar_help) {
    game.press("sign_in");
    game.press("help_button");
}

STOP(calendar_signed_with_rare_days, .toLobby = true) {
    const hall::Goods days[] = {{COMPOSED_PATTERN, 5, 1}, {BOX, 2, 1}, {PATTERN, 8, 1}};
    // Fills entries 12, 13 and 14, counted from zero, so the calendar needs at least fifteen.
    for (size_t i = 12; const hall::Goods& goods : days) {
        auto& day = *signCalendar().monthSigns[i++];
        day.reward_type = num(goods.type);
        day.model_id = goods.model;
        // Three days in minutes, 4,320.
        day.useful_life = 3 * 24 * 60;
    }
    signCalendar().isSignUp = true;
    game.press("sign_in");
}

STOP(login_gift, .prepare = withPopUps) { closeOffers(game), game.see("login_bouns"); }

STOP(login_gift_of_four, .toLobby = true) {
    const hall::Goods gifts[] = {
        {TANK_ELEMENT, 1, 5}, {PATTERN, 3, 90}, {MARKET_BOX, 1, 2}, {VIP_TIME, 0, 24}};
    const auto activity = make<XMO_Login_Reward_Activity>();
    activity->activity_title = "LOGIN_GIFT_TITLE";
    activity->activity_desc = "LOGIN_GIFT_TEXT";
    activity->reward_list = hall::rewardsOf(gifts);
    // The gift goes straight to the manager and the window is opened by a call, so the hall
    // needn't offer the activity.
    LoginBounsManager::instance()->setActivity(activity);
    enterLoginBounsUI();
}

STOP(achievement_reached, .toLobby = true) {
    XMO_Achievement_Finish reached;
    reached.achievement_id = 53;
    game.role().send(reached);
    game.see("achievement_dialog");
    game.wait(1200);
}

STOP(quests_locked_tab, .prepare = [](Game& game) { game.role().setLevelAndRank(4, 3); }) {
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    game.press("ChallengeButton");
    game.see("avatar_small");
}
