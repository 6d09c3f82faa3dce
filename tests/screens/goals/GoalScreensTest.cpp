/*
 * Plays the quest window with its challenge and achievement tabs, the login gift and the sign-in
 * calendar as a player would, pressing views by name and reading what they then show. Results are
 * compared on several sides: the texts and bars on screen, the client's own data such as me(), and
 * the role and the requests that the hall has recorded. The helpers report battles, collect
 * rewards and let days pass, so a test body reads as a sequence of the player's steps. The order
 * of these steps matters: a fault has to be set before the request that it is to hit, and a view
 * has to be waited for before its bar is read.
 */
#include <gtest/gtest.h>

#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/SignCalendar.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Legions.h"
#include "screens/goals/ActiveChallengeUI.h"
#include "screens/goals/QuestUI.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/fixture/PopUps.h"
#include "ui/core/UIWindow.h"

namespace {

using Fault = hall::Hall::Fault;

// Tells the hall's economy directly that a battle has ended, so none has to be played. The short
// wait lets the news reach the client before the caller looks at the screen.
void fight(Game& game, const hall::FinishedBattle& battle) {
    game.hall().part<hall::Economy>().onBattleFinished.tell(game.role(), battle);
    game.wait(100);
}

// Presses the button, and waits until the rewards have been shown.
void claim(Game& game, const std::string& sign) {
    game.press(sign);
    // The cache can still be empty just after the press. Without waiting for the highlight first,
    // the next step could succeed before the reward has even arrived.
    game.see("highlight");
    game.until([] { return views().hl_cache.empty(); });
    game.settle();
}

// Gives the filled part of a bar, where 1 is full. The view and its mask must exist already,
// because neither is checked here.
double barOf(const std::string& sign) { return Hands::view(sign)->find<UIMask2D>("mask")->value(); }

void letADayPass(Game& game) {
    // A whole day in milliseconds crosses midnight once, whatever time the game's clock shows at
    // the start.
    game.skip(24 * 3600 * 1000);
    game.settle();
}

TEST(QuestWindow, ABattleFinishesAQuestWhoseActivenessOpensABoxAndMidnightBringsNewOnes) {
    Game game;
    game.press("next_button");
    game.press("task_button");
    game.see("daily_quest_list_1/jump");
    fight(game, {.kills = 1});
    EXPECT_EQ(game.text("daily_quest_list_1/progress_text"), "3/3");
    EXPECT_LT(barOf("daily_quest_list_1/progress"), 0.9);  // the bar grows from two thirds
    game.wait(900);
    EXPECT_EQ(barOf("daily_quest_list_1/progress"), 1);

    game.press("box_3");  // the player has 45 of 60 points, so the box only shows its contents
    game.press("active_dialog/close");
    // Looking into a box that can't be opened yet must not ask the hall for its contents.
    EXPECT_TRUE(game.requestsOf<XMO_Daily_Quest_Active_Get_Reward>().empty());

    // This quest is worth 20 points: 45 before and 65 after, which also passes the 60 that box_3
    // needs.
    claim(game, "daily_quest_list_1/reward");
    EXPECT_FALSE(game.sees("QUEST_FIGHT"));
    EXPECT_EQ(game.text("active/points"), "65");
    EXPECT_DOUBLE_EQ(barOf("active/progress"), 0.65);
    for (const std::string box : {"box_2", "box_3"}) {
        game.see(box + "_HL");
        claim(game, box);
        EXPECT_FALSE(game.sees(box + "_HL"));
    }
    // Both boxes are empty now, but the quest in row 0 still has a reward to collect, so the mark
    // on the tab must stay until that is taken too.
    EXPECT_TRUE(game.sees("QuestButton/update"));
    claim(game, "daily_quest_list_0/reward");
    EXPECT_FALSE(game.sees("QuestButton/update"));
    EXPECT_EQ(me().fund(), game.role().profile.fund);

    // The day ends after another tab's button was pressed. Even so, the quest that vanished with
    // its claim must be in view again, and the points must start from 0.
    game.press("ChallengeButton");
    letADayPass(game);
    game.see("QUEST_FIGHT");
    EXPECT_EQ(game.text("active/points"), "0");
}

TEST(QuestWindow, WhileOneRewardStillShowsTheNextCanBeTaken) {
    Game game;
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    game.see("daily_quest_list_1/jump");
    fight(game, {.kills = 1});
    game.press("daily_quest_list_1/reward");
    game.see("highlight");
    // Pressed while the first reward's highlight is still up. Both claims must reach the hall, and
    // the funds must agree once both rewards have been shown.
    game.press("daily_quest_list_0/reward");
    game.until([] { return views().hl_cache.empty(); });
    game.settle();
    EXPECT_TRUE(QuestUI::instance());
    EXPECT_EQ(game.requestsOf<XMO_Daily_Quest_Get_Reward>().size(), 2u);
    EXPECT_EQ(me().fund(), game.role().profile.fund);
}

TEST(QuestWindow, ADoubleClickOnCollectDoesNotPressTheGoThatMovesUp) {
    Game game;
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    game.see("daily_quest_list_1/jump");
    game.wait(1000);  // the window has opened without a press, so it ignores presses at first
    // The place is kept as coordinates because the rows move up after the claim. Pressing by name
    // would follow the button instead of staying on the spot.
    const glm::dvec2 place = Hands::view("daily_quest_list_0/reward")->absCenterPos();
    for (int click = 0; click < 2; ++click) game.pressAt(place);
    game.waitUntilGone("daily_quest_list_0");
    game.until([] { return views().hl_cache.empty(); });
    game.wait(1000);
    EXPECT_TRUE(QuestUI::instance());
    // Makes sure that a Go button really lies under the spot now. Otherwise the window could have
    // stayed open merely because the second click met nothing.
    EXPECT_EQ(uiWindow().hitTest(place)->name(), "jump");
    game.pressAt(place);  // a moment later, the press counts
    EXPECT_FALSE(QuestUI::instance());
}

TEST(QuestWindow, TheTimeOnlineRunsByItselfAndTheLastClaimLeavesTheEndText) {
    Game game({.prepare = [](Game& game) {
        // Leaves just the quest for time online, so the short names below, such as "progress_text"
        // and "jump", can mean one row only.
        std::erase_if(game.role().savedRecord<XMO_Daily_Quest_Info>().quest_list, [](const auto& quest) {
            return quest->type != MISSION_JUMP_TYPE::ONLINE_THIRTY_MINUTES;
        });
    }});
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    EXPECT_EQ(game.text("progress_text"), "7/30");
    EXPECT_TRUE(game.sees("todo"));
    EXPECT_FALSE(game.sees("jump"));
    // 7 minutes and 25 more make 32, but the text must stop at the target of 30.
    game.skip(25 * 60'000);
    EXPECT_EQ(game.text("progress_text"), "30/30");
    // This was the sole quest in the list, so claiming it leaves the list empty and the closing
    // text takes its place.
    claim(game, "daily_quest_list_0/reward");
    EXPECT_TRUE(game.sees("CHALLENGE_END_TIPS"));
}

TEST(QuestWindow, GoLeadsToWhereTheQuestIsDoneButADragOverItDoesNot) {
    Game game;
    // This is the client's own entry, not a copy: the type that go() writes into it decides where
    // the button of the next window leads.
    const auto quest = quests().quest()->quest_list[1];
    const auto go = [&](uint32_t type) {
        // Every round starts from the main page without dialogs. Otherwise a page left open by the
        // round before could satisfy the check for the next one.
        views().clear();
        lobby().enterMainUI();
        game.settle();
        quest->type = type;
        enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
        game.press("daily_quest_list_1/jump");
        game.settle();
    };
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    // The drag begins on the Go button, yet letting go must not count as a press on it.
    game.drag("daily_quest_list_2/jump", {0, -30}, 300);
    game.settle();
    ASSERT_TRUE(QuestUI::instance());
    // Read while the list is at rest, since the second drag sets it in motion.
    const glm::dvec2 place = Hands::view("daily_quest_list_2/jump")->absCenterPos();
    game.drag("daily_quest_list_2/jump", {0, -60});
    game.pressAt(place);  // the list is still gliding, so the press only stops it
    ASSERT_TRUE(QuestUI::instance());

    // Pairs a quest's type with the page it leads to. The mode is left empty where the page
    // doesn't depend on one, and the check of the remembered battle mode is then skipped. Type 99
    // is expected to end on the main page.
    const struct {
        uint32_t type;
        const char* page;
        std::optional<BATTLE_PLAY_MODE> mode = {};
    } ways[] = {{23, ExhibitionUI::BATTLE_UI_STR, BATTLE_PLAY_MODE::TEAM},
                {11, ExhibitionUI::BATTLE_UI_STR, BATTLE_PLAY_MODE::EVENT},
                {4, ExhibitionUI::BATTLE_UI_STR, BATTLE_PLAY_MODE::FFA},
                {2, ExhibitionUI::MY_LEGION_STR},
                {15, ExhibitionUI::UPGRADE_UI_STR},
                {16, ExhibitionUI::TECHNOLOGY_UI_STR},
                {19, ExhibitionUI::PATTERN_UI_STR},
                {20, ExhibitionUI::DECAL_UI_STR},
                {26, ExhibitionUI::COMPOSE_PATTERN_UI_STR},
                {99, ExhibitionUI::MAIN_UI_STR}};
    for (const auto& [type, page, mode] : ways) {
        SCOPED_TRACE(type);
        go(type);
        EXPECT_FALSE(QuestUI::instance());
        EXPECT_TRUE(lobby().has(page));
        if (mode) EXPECT_EQ(lobbyMemory().last_select_battle_play_mode, num(*mode));
    }
    // This type opens a dialog instead of changing the page.
    go(18);
    EXPECT_TRUE(game.sees("DIALOG_ENERGY_PACKAGE"));
    // With the required tier raised to 99, type 26 no longer reaches the page it opened in the
    // loop above. The player gets a tip, and the quest window stays open.
    Configuration::serverSetting.min_use_composed_pattern_tier = 99;
    go(26);
    EXPECT_TRUE(game.sees("CP_POPUP_LOCKEDTIPS"));
    EXPECT_TRUE(QuestUI::instance());
}

TEST(QuestWindow, ALockedTabTellsItsRankAndALateListIsWaitedFor) {
    // Rank 3 is too low for the challenge tab. Further down, rank 6 opens it.
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(4, 3); }});
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    game.see("ChallengeButton/update_locked");
    game.press("ChallengeButton");
    // The tip has to appear and then go away without a press.
    game.see("avatar_small");
    game.waitUntilGone("avatar_small");
    EXPECT_EQ(QuestUI::instance()->mode(), QUESTUI_TYPE::QUEST_MODE);

    me().xAttributeInfo()->rank_level = 6;
    // The answer is held back, so the press on the tab comes before its list. The window must stay
    // in quest mode for the moment and switch by itself when the list arrives.
    game.hall().fault<XMO_Challenge_Quest_List_Get>(Fault::Late);
    challenges().getChallenge();
    game.press("ChallengeButton");
    EXPECT_EQ(QuestUI::instance()->mode(), QUESTUI_TYPE::QUEST_MODE);
    game.see("active_challenge");

    // The refusal hits a single request. The tab in view stays after the error is confirmed, and
    // pressing again asks the hall anew, this time with success.
    game.hall().fault<XMO_Achievement_Get_Data>(Fault::Refuse);
    game.press("AchievementButton");
    game.see("SERVER_ERROR_REFUSED");
    game.press("yes");
    EXPECT_TRUE(game.sees("active_challenge"));
    game.press("AchievementButton");
    game.see("achievement_list_0");
}

TEST(ChallengeTab, FollowsThePointsOpensABoxAndLeadsToTheEvents) {
    Game game;
    challenges().quest()->quest_list[1]->activity_id = 999;  // an event that the schedule doesn't contain
    enterQuestUI(QUESTUI_TYPE::CHALLENGE_MODE);
    game.see("daily_quest_list_1/EVENT_NO_OPEN");
    // Taking this box also removes the mark from the tab, so nothing else may be waiting to be
    // collected at this point.
    claim(game, "box_2");
    EXPECT_FALSE(game.sees("ChallengeButton/update"));
    fight(game, {.type = BATTLE_TYPE::FREE_FAK_FUND_TYPE, .won = true, .kills = 5});
    // The bar grows for a while after the points change, so its final value can be read only after
    // this wait.
    game.wait(900);
    EXPECT_EQ(game.text("active/points"), "160");
    EXPECT_DOUBLE_EQ(barOf("active/progress"), 0.5);
    game.press("daily_quest_list_0/jump");
    game.settle();
    EXPECT_TRUE(lobby().has(ExhibitionUI::BATTLE_UI_STR));
    EXPECT_EQ(lobbyMemory().last_select_battle_play_mode, num(BATTLE_PLAY_MODE::EVENT));
}

TEST(ChallengeTab, LeadsToTheCardOfItsEvent) {
    Game game;
    for (const auto& [row, title] :
         {std::pair("daily_quest_list_0", "BATTLE_FAK"), {"daily_quest_list_1", "GCT2_TITLE"}}) {
        enterQuestUI(QUESTUI_TYPE::CHALLENGE_MODE);
        game.press(std::string(row) + "/jump");
        game.wait(1500);
        const UIView* heading = Hands::view("~" + LTString(title));
        ASSERT_TRUE(heading) << title;
        // Finding the heading isn't enough, because a card that is scrolled out of view has one
        // too. Both of its edges must lie within the window.
        EXPECT_GE(heading->absX(), 0) << title;
        EXPECT_LE(heading->absX() + heading->width(), uiWindow().width()) << title;
    }
}

// The position is a percentage. With targets 100 to 500, a box owns 20: 250 points fill two shares
// and half of the third, which gives 50. With 10 and 1000, 505 lies halfway between them, so 50 +
// 25 = 75. Three boxes own 33 after rounding down, so a full bar ends at 99. Targets of 0 count as
// reached, and equal neighbours must not cause a division by zero: 25 + 25 + 12 = 62. No boxes
// give 0.
TEST(ChallengeTab, EachBoxOwnsAnEqualShareOfTheBar) {
    const struct {
        std::vector<uint32_t> targets;
        uint32_t points, position;
    } cases[] = {{{100, 200, 300, 400, 500}, 250, 50},
                 {{10, 1000}, 505, 75},
                 {{1, 2, 3}, 9, 99},
                 {{0, 0, 40, 40}, 20, 62},
                 {{100}, 0, 0},
                 {{}, 7, 0}};
    for (const auto& [targets, points, position] : cases) {
        XMO_Challenge_Quest_List list;
        for (const uint32_t target : targets)
            list.box_list.emplace_back(make<XMO_Challenge_Quest_Box>())->target = target;
        EXPECT_EQ(ActiveChallengeUI::getProcessBarNum(list, points), position) << points;
    }
}

TEST(AchievementScreens, AClaimedRowKeepsItsPlaceAndTheNoticeClaimsHoweverItIsClosed) {
    Game game({.device = DeviceKind::Android});  // this device has a back key
    // The first request for the achievements fails, so the tab has no points to show. Going to
    // another tab and back must ask again.
    game.hall().fault<XMO_Achievement_Get_Data>(Fault::Refuse);
    enterQuestUI(QUESTUI_TYPE::ACHIEVEMENT_MODE);
    game.press("yes");
    EXPECT_FALSE(game.sees("num_text"));
    game.press("QuestButton");
    game.press("AchievementButton");

    // The exact number doesn't matter here. It is kept just to see that the claim changes it.
    const std::string points = game.text("num_text");
    claim(game, "achievement_list_0/obtain_button");
    // The row must still be the first one after its claim, now with the progress towards what
    // comes next.
    game.see("achievement_list_0/ACHIEVEMENT_ASSIST");
    EXPECT_TRUE(game.sees("achievement_list_0/progress"));
    EXPECT_DOUBLE_EQ(barOf("achievement_list_0/current_star"), 0.6);
    EXPECT_NE(game.text("num_text"), points);
    game.press("quest/close");

    withPopUps(game);
    // This battle completes two achievements at once, for kills and for a streak. Their notices
    // come one after the other; the first is closed by key and the second by its button.
    fight(game, {.kills = 400, .longestStreak = 8});
    game.see("achievement_dialog/ACHIEVEMENT_KILLS");
    game.hold(Key::Escape);
    game.see("achievement_dialog/ACHIEVEMENT_STREAK");
    game.press("bottom_btn");
    game.settle();
    // One request comes from the row in the tab and two come from the notices.
    EXPECT_EQ(game.requestsOf<XMO_Achievement_Get_Reward>().size(), 3u);
    EXPECT_EQ(game.role().profile.achievement_reward_num, 1u);
}

TEST(AchievementScreens, ANoticeDoesNotClaimAgainWhatTheTabHasClaimedMeanwhile) {
    Game game;
    enterQuestUI(QUESTUI_TYPE::ACHIEVEMENT_MODE);
    // Collects the achievements that were complete before the battle below.
    claim(game, "achievement_list_0/obtain_button");
    game.press("QuestButton");
    withPopUps(game);
    fight(game, {.kills = 400});
    // The notice for the kills is still pending while the same achievement is collected in the
    // tab.
    game.press("AchievementButton");
    game.see("achievement_list_0/ACHIEVEMENT_KILLS");
    claim(game, "achievement_list_0/obtain_button");
    game.press("quest/close");
    game.press("achievement_dialog/bottom_btn");
    game.settle();
    // Both requests come from the tab. Closing the notice afterwards must not add a third.
    EXPECT_EQ(game.requestsOf<XMO_Achievement_Get_Reward>().size(), 2u);
}

TEST(AchievementScreens, TheAchievementForJoiningALegionIsAnnouncedAtOnce) {
    constexpr uint32_t NotAlone = 111;
    Game game({.prepare = [](Game& game) {
        // The player has to be without a legion, and the achievement locked again, or joining
        // would complete nothing new.
        game.hall().part<hall::Legions>().leave(game.role());
        for (const auto& level : game.role().savedRecord<XMO_Achievement_Data>().achievement_list) {
            if (level->achievement_id == NotAlone) level->state = num(ACHIEVEMENT_STATE::LOCK);
        }
    }});
    withPopUps(game);
    auto& legions = game.hall().part<hall::Legions>();
    // The hall admits the player without a press on his side, so the notice must follow from the
    // hall's message alone. Legion 3 has to exist, as the result of find is dereferenced.
    legions.admit(*legions.find(3), game.role());
    game.see("achievement_dialog/ACHIEVEMENT_LEGION");
}

TEST(AchievementScreens, TheirUnlockIsToldOnce) {
    Game game({.prepare = [](Game& game) {
        // Clears this one flag and leaves the others as they are, so the player counts as not yet
        // told.
        game.role().profile.role_flags &= ~RoleFlagsManager::SHOW_UNLOCK_ACHIEVEMENT;
    }});
    EXPECT_TRUE(achievements().showUnlockAchievement());
    game.see("AVATAR_UNLOCK_ACHIEVEMENT");
    game.settle();
    // After a new start the answer must come from what was saved, not from the memory of the
    // running client.
    game.restart();
    EXPECT_FALSE(achievements().showUnlockAchievement());
}

TEST(LoginGift, EveryWayOutClaimsItAndARefusedOneComesAgain) {
    Game game({.device = DeviceKind::Android});
    const auto fund = game.role().profile.fund;
    const auto gift = make<XMO_Login_Reward_Activity>();
    gift->activity_id = hall::numberOf(hall::Week, game.role());
    game.role().send(*gift);
    game.hall().fault<XMO_Login_Reward_Activity_Get>(Fault::Refuse);
    // The gift appears when the player returns to the main page, so each attempt leaves it and
    // comes back.
    const auto comeHome = [&] {
        game.press("next_button");
        game.press("top/back_button");
        game.see("login_bouns");
        game.wait(600);
    };
    comeHome();
    // Closing by key sends the claim, which the hall refuses this once. The next visit must offer
    // the gift again.
    game.hold(Key::Escape);
    game.press("yes");
    EXPECT_FALSE(game.sees("login_bouns"));

    comeHome();
    LoginBounsManager::instance()->pushLoginBouns();  // one more notification than there are gifts
    // A press beside the dialog is another way out, and it must claim as well.
    game.pressAt({20, 320});
    game.waitUntilGone("login_bouns");
    // Leaves time for the surplus notification to come up. It has to be used up without showing a
    // gift that is gone.
    game.wait(8'000);
    EXPECT_FALSE(notifications().hasNotification() || game.sees("login_bouns"));
    // The gift is paid once: the refused claim has added nothing.
    EXPECT_EQ(me().fund(), fund + 10'000);
    EXPECT_TRUE(LoginBounsManager::instance()->activitys().empty());
}

TEST(LoginGift, WithPopUpsItGreetsTheVeteranAndTheGarageRemindsHimOfHisQuests) {
    Game game({.prepare = withPopUps});
    closeOffers(game);
    game.see("LOGIN_GIFT_TITLE");
    claim(game, "login_bouns/bottom_btn");
    // Presses beside whatever dialogs are left. The limit of five ends the loop even if one of
    // them stays open.
    for (int left = 5; left > 0 && views().haveDialog(); --left) game.pressAt({4, 320}), game.wait(1500);
    game.press("next_button");
    game.see("daily_quest");
}

TEST(Calendar, GivesADayAtATimeAndIsBuiltAnewAtMidnight) {
    Game game;
    const auto diamonds = me().diamonds();
    game.press("sign_in");
    game.see("day_12/today");
    EXPECT_TRUE(game.sees("~level 2 of \"Roll call\": 4"));
    // The refused attempt must leave the button usable, since the same day is collected right
    // afterwards.
    game.hall().fault<XMO_MonthSignIn>(Fault::Refuse);
    game.press("confirm");
    game.press("yes");
    claim(game, "confirm");
    EXPECT_FALSE(game.sees("sign"));
    EXPECT_EQ(me().diamonds(), diamonds + 20);

    // Without an answer to the check, the failure message that follows is the last word the client
    // gets from the hall.
    game.hall().fault<XMO_MonthSignIn_Check>(Fault::Silent);
    SignCalendar::checkSignIn();
    game.role().send(XMO_MonthSignIn_Failed());  // day 12 must stay marked as collected
    game.settle();
    game.press("sign_in");
    game.see("day_12/sign_icon");
    // One day has been collected, so the distance to level 2 has gone from 4 to 3.
    EXPECT_TRUE(game.sees("~level 2 of \"Roll call\": 3"));
    EXPECT_FALSE(game.sees("today") || game.sees("confirm"));
    EXPECT_TRUE(game.sees("time_text"));
    letADayPass(game);
    game.see("day_13/today");
    game.see("confirm");
}

TEST(Calendar, OpensAtTheRewardAskedForAndExplainsADayForAWhile) {
    Game game;
    // Opens the calendar for a reward and returns how far its content has moved up. The sign is
    // turned because the content's y falls as the list scrolls. Empty arguments ask for no
    // particular reward.
    const auto scrolled = [](std::optional<uint32_t> type, std::optional<uint32_t> model, Game& game) {
        enterSignInUI(type, model);
        game.settle();
        return -Hands::view("sign/content")->y();
    };
    EXPECT_EQ(scrolled(6, 3, game), 157);
    EXPECT_EQ(scrolled(0, 0, game), 0);
    signCalendar().dayCount = 29;
    EXPECT_EQ(scrolled({}, {}, game), 945 + 36 - 341);  // the end of the list, including the achievement line
    signCalendar().dayCount = 11;
    // With nothing to find, the calendar falls back to the current day, here two rows of 157 down.
    EXPECT_EQ(scrolled(5, 99, game), 2 * 157);  // no day has this reward

    game.press("day_15");
    // The explanation is still fully opaque after 1500 ms. Another 600 ms later it must be fading.
    game.wait(1500);
    EXPECT_EQ(Hands::view("sign/dialog")->alpha(), 1);
    EXPECT_TRUE(game.sees("~stronger for 3d"));
    game.wait(600);
    EXPECT_LT(Hands::view("sign/dialog")->alpha(), 0.8);
    // The help takes the place of the fading explanation at once, and later disappears by itself.
    game.press("help_button");
    EXPECT_FALSE(game.sees("sign/dialog"));
    EXPECT_TRUE(game.sees("help_board"));
    game.waitUntilGone("help_board");
}

}  // namespace
