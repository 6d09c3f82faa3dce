/*
 * Runs the services that work beside the battles: the queue of notifications, the rookie steps,
 * the sign-in calendar, bonuses for rating and social actions, reminders on the phone, and the
 * link between a role and a game account. Tests replace the hall's handlers or make it fail, and
 * RecordingPhone records what the client asks of the device. They then check what the player sees
 * and how many requests of a kind were made, since a claim sent twice or repeated each second is
 * the typical mistake here. The last test pushes messages that the hall doesn't send by itself.
 */
#include <gtest/gtest.h>

#include "content/LT.h"
#include "data/rows/TankRows.h"
#include "game/chat/MailManager.h"
#include "game/player/ChatLimits.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "net/SessionManager.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MailMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SocialMessages.h"
#include "net/messages/TankMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"
#include "social/SocialBonuses.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/RecordingPhone.h"
#include "ui/core/UIViewManager.h"

namespace {

using Fault = hall::Hall::Fault;
// The bundle name that the phone is set up with. The address of the store must contain the same
// name.
const std::string Android(GameCenterIOS::BUNDLE_ROW);

// The queue sorts by priority and, within one priority, by arrival. After the five calls the order
// is FACEBOOK_SHARE_SUCCEED, SHOW_SIGN, SALES_PROMOTION, FACEBOOK_SHARE_FAILED, because
// unshiftNotification() puts its entry ahead of its equals.
TEST(NotificationManager, KeepsTheOrderOfEqualsAndHoldsBackWhatIsTooLow) {
    Game game;
    using enum Notification::Type;
    using enum Notification::Priority;
    // The reference is taken after this call, so it refers to the new queue and not to the one
    // that the game started with.
    NotificationManager::createInstance();
    NotificationManager& queue = notifications();
    queue.pushNotification({FACEBOOK_SHARE_FAILED, PRIORITY_LOW});
    // An entry of this type is already waiting, so nothing is added, and the higher priority isn't
    // taken over either. Otherwise this one would be shown first.
    queue.pushUnlessQueued({FACEBOOK_SHARE_FAILED, PRIORITY_TOP});
    queue.pushNotification({SHOW_SIGN, PRIORITY_HIGH});
    queue.pushNotification({SALES_PROMOTION, PRIORITY_HIGH});
    queue.unshiftNotification({FACEBOOK_SHARE_SUCCEED, PRIORITY_HIGH});

    // The argument is the lowest priority that may be shown now. The first entry is taken and
    // opens a dialog.
    queue.update(PRIORITY_NORMAL);
    ASSERT_TRUE(views().haveDialog());
    queue.update(PRIORITY_NORMAL);  // this call does nothing while that dialog is open
    // SHOW_SIGN is still there, which proves that the second update() took nothing.
    EXPECT_EQ(queue.popNotification()->type, SHOW_SIGN);
    game.press("yes");
    // Once the dialog is closed, the game itself goes on with the queue. It takes the promotion
    // but leaves the entry of low priority, until update() allows that level.
    game.wait(1000);
    EXPECT_FALSE(queue.hasNotificationByType(SALES_PROMOTION));
    EXPECT_TRUE(queue.hasNotificationByType(FACEBOOK_SHARE_FAILED));
    queue.update(PRIORITY_LOW);
    game.see("FACEBOOK_SHARE_FAILED");
}

TEST(GameStepManager, ReportsEachStepAtOnceAndNeverALocalOne) {
    Game game;
    // Drops the requests from the start of the game, so that the count below covers these steps
    // alone.
    game.requests.clear();
    // The hall doesn't answer. The client must send the next step anyway.
    game.hall().fault<XMO_Update_New_Status>(hall::Hall::Fault::Silent);
    GameStepManager& steps = gameSteps();
    for (const auto step : {GAMESTEP::NEW_AVATA, GAMESTEP::NEW_GIVE_TANK, GAMESTEP::NEW_UPGRADE_BUY,
                            GAMESTEP::NEW_UPGRADE_DELIVER})
        steps.setCurrentRookieStepName(step);
    game.wait(500);
    // Four steps are set but three are reported. NEW_UPGRADE_DELIVER is known to the client alone,
    // so the hall stays at NEW_UPGRADE_BUY while isUpgradeDeliver() is already true.
    EXPECT_EQ(game.requestsOf<XMO_Update_New_Status>().size(), 3u);
    EXPECT_EQ(game.role().new_status, GAMESTEP::NEW_UPGRADE_BUY);
    EXPECT_TRUE(GameStepManager::isUpgradeDeliver() && GameStepManager::isGiveTankComplete());

    steps.setCurrentStepName("NEW_GAMESTEP_BATTLE");
    EXPECT_FALSE(GameStepManager::isWelcomeComplete() || GameStepManager::isWelcome());
    steps.setCurrentStepName("GAMESTEP_FINISHED_V5");
    EXPECT_TRUE(GameStepManager::isOutOfGamestep());
}

TEST(GameStepManager, OneReplyMayBringBothRookieGifts) {
    // Declared before the game, so it outlives the client that holds callbacks into it.
    struct : Tracked {
        uint32_t fund = 0, answers = 0;
    } got;
    Game game;
    // The request for the fund gets no answer of its own. The answer to the other request carries
    // both gifts, so one message must complete both waiting callbacks, each of them once.
    game.hall().on<XMO_Get_Rookie_Money>([](hall::Role& role, const auto& request) {
        if (request.type == REWARD_TYPE::FUND) return;
        XMO_Get_Rookie_Money_Succeed both;
        both.money_current = both.money = 5;
        both.fund_current = both.fund = 900;
        both.role_message_id = role.serial();
        role.send(both);
    });
    gameSteps().requestRookieFund({&got, [&](uint32_t fund) { got.fund = fund; }});
    gameSteps().requestRookieDiamond({&got, [&] { ++got.answers; }});
    game.settle();
    EXPECT_EQ(std::tuple(got.fund, got.answers, me().diamonds(), me().fund()),
              std::tuple(900u, 1u, 5u, 900u));
}

// The calendar names two ends, that of the period and that of the day, and the nearer one decides.
// Here the period lasts practically forever and the day 60 seconds. After 40 seconds nothing is
// asked, and after 60 the client asks again.
TEST(SignCalendar, AsksAgainWhenTheDayIsOverEvenInALongPeriod) {
    Game game({.prepare = [](Game& game) {
        game.hall().on<XMO_MonthSignIn_Check>([](hall::Role& role, const auto&) {
            XMO_MonthSignIn_Checkout calendar;
            calendar.isSigned = 2;
            calendar.expiredTime = UINT32_MAX;
            calendar.tommorrowTime = 60'000;
            role.send(calendar);
        });
    }});
    EXPECT_TRUE(signCalendar().isSignUp);
    game.skip(40'000);
    EXPECT_EQ(game.requestsOf<XMO_MonthSignIn_Check>().size(), 1u);
    game.skip(20'000);
    game.wait(5000);
    EXPECT_EQ(game.requestsOf<XMO_MonthSignIn_Check>().size(), 2u);
}

TEST(SignCalendar, ARefusedCheckHoldsNobodyUp) {
    // The handler reads this by reference, so the test can switch the hall between refusing and
    // answering while the game runs.
    bool refuses = true;
    Game game({.prepare = [&](Game& game) {
        game.hall().on<XMO_MonthSignIn_Check>([&](hall::Role& role, const auto&) {
            XMO_MonthSignIn_Failed refusal;
            refusal.failed_description = "SERVER_ERROR_REFUSED";
            if (refuses) return role.send(refusal);
            XMO_MonthSignIn_Checkout calendar;
            calendar.expiredTime = calendar.tommorrowTime = 60'000;
            role.send(calendar);
        });
    }});
    // The player asked for this check, so he is told about the refusal. A second press must then
    // work, which shows that the refused request doesn't block the button.
    game.press("sign_in");
    game.see("SERVER_ERROR_REFUSED");
    game.press("dialog/yes");
    refuses = false;
    game.press("sign_in");
    game.see("sign/confirm");

    refuses = true;
    const size_t asked = game.requestsOf<XMO_MonthSignIn_Check>().size();
    // The day of 60 seconds ends, and the check that the client makes by itself is refused. In the
    // ten seconds that follow, a client that tried again each second would add about ten requests.
    // The refusal isn't shown, since the player didn't ask for anything.
    game.skip(60'000);
    game.wait(10'000);
    // After a refusal, the client must not ask again every second.
    EXPECT_EQ(game.requestsOf<XMO_MonthSignIn_Check>().size(), asked + 1);
    EXPECT_FALSE(SignCalendar::onDayCheck());
    EXPECT_FALSE(game.sees("SERVER_ERROR_REFUSED"));
}

TEST(ServerNews, TheRatingBonusSurvivesALineThatWasCutMeanwhile) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android, {}));
    const uint32_t diamonds = me().diamonds();
    // The client must fill in both placeholders before it opens the address.
    Configuration::serverSetting.rate_address_googleplay = "https://store.example/$BUNDLE_ID?v=$VERSION";
    serverNews().showRateStarLater = true;
    ASSERT_TRUE(serverNews().showServerNotification());
    game.press("yes");
    EXPECT_EQ(game.runtime().app.opened, std::vector{"https://store.example/" + Android + "?v=2.8.0"});

    // The line is cut before the player comes back from the store, so the claim can't go out at
    // that moment. It must be remembered through the restart and sent by the next call.
    sessions().gamehallSession.closeConnection();
    game.runtime().app.activate.tell();
    game.restart();
    ServerNews::claimRateBonus();
    game.settle();
    // A repeated claim must stay without effect. The bonus has been given, and the number of
    // requests remains 1.
    ServerNews::claimRateBonus();
    game.settle();
    EXPECT_GT(me().diamonds(), diamonds);
    EXPECT_EQ(game.requestsOf<XMO_IOS_Appraise>().size(), 1u);
}

// Three bonuses are due at once, so three replies are under way together and must not be mixed up.
// The diamonds add up to 30 + 20, and the fuel starts one point below its maximum so that a refill
// can be seen.
TEST(SocialBonuses, EachClaimTakesItsOwnReplyAndIsGivenOnce) {
    Game game(
        {.prepare = [](Game& game) { game.role().profile.energy = game.role().profile.energy_max - 1; }});
    const uint32_t diamonds = me().diamonds();
    socialBonuses().checkFacebookBonus();
    socialBonuses().onFacebookLogined("77", "Friend");
    socialBonuses().onFacebookInvited();
    SocialBonuses::onFacebookPageOpened();
    SocialBonuses::claimBonuses();
    // Called again before a reply can arrive. A claim that is still under way must not be sent a
    // second time.
    SocialBonuses::claimBonuses();
    game.settle();
    EXPECT_EQ(me().diamonds(), diamonds + 30 + 20);
    EXPECT_EQ(me().xAttributeInfo()->energy, fuel().energyPrice->energy_max);

    // The amount belongs to the account that was signed in, so signing out has to clear it.
    socialBonuses().setNoRewardFund(3);
    socialBonuses().onFacebookLogout();
    EXPECT_EQ(socialBonuses().noRewardFund(), 0u);
}

// Earlier versions stored "1" in place of the last bonus's date if a bonus was due.
TEST(SocialBonuses, ABonusLeftDueByAnEarlierVersionIsGivenOnce) {
    Game game;
    const uint32_t diamonds = me().diamonds();
    LocalData::saveString(LocalData::LAST_FACEBOOK_LIKE_BONUS, "1");
    // The first visit claims the bonus and replaces the "1". On the second visit nothing may be
    // due, so the balance and the count stay as they are.
    for (int visit = 0; visit < 2; ++visit) {
        SocialBonuses::claimBonuses();
        game.settle();
        EXPECT_EQ(me().diamonds(), diamonds + 20);
        EXPECT_EQ(game.requestsOf<XMO_Facebook_Like>().size(), 1u);
    }

    const std::string date = LocalData::loadString(LocalData::LAST_FACEBOOK_LIKE_BONUS);
    // Opening the page makes a bonus due again without touching the stored date. The mark for
    // "due" is therefore kept apart from the date, unlike the old "1", and the next claim sends a
    // second request.
    SocialBonuses::onFacebookPageOpened();
    EXPECT_EQ(LocalData::loadString(LocalData::LAST_FACEBOOK_LIKE_BONUS), date);
    SocialBonuses::claimBonuses();
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Facebook_Like>().size(), 2u);
}

TEST(LocalNotificationManager, LeavesRemindersWhileTheGameIsAway) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android,
                          {.prepare = [](Game& game) { game.role().profile.energy = 7; }}));
    EXPECT_EQ(game.requestsOf<XMO_Dot_Log_Token>().size(), 1u);
    XMO_Notices_Left_time weekly;
    // The hall names the time left as 7200 seconds. A minute passes before the player leaves, so
    // the phone must be given 7140 and not the original number.
    weekly.nlts = {make<XMO_Notice_Left_Time>(2u, 7200u)};
    game.role().send(weekly);
    game.wait(100);
    game.skip(60'000);

    game.runtime().app.deactivate.tell();
    // Finds a reminder by its text. If there is none it returns -1, which fails the range checks
    // below.
    const auto dueOf = [&](const char* key) -> int64_t {
        for (const auto& [id, notice] : phone.notices->scheduled) {
            if (notice.text == LTString(key)) return notice.inSeconds;
        }
        return -1;
    };
    // The setting is in minutes and the phone counts in seconds.
    const int64_t perPoint = Configuration::serverSetting.energyResumeMin * 60;
    EXPECT_NEAR(dueOf("PN_WEEKEND_SALE_CONTENT"), 7140, 1);
    // The limits fit three missing points of fuel, the first of which has already been growing for
    // a while. The reminder must come later than two full points take, and no later than three.
    EXPECT_GT(dueOf("NOTIFICATION_ERERGY_FULL"), 2 * perPoint);
    EXPECT_LE(dueOf("NOTIFICATION_ERERGY_FULL"), 3 * perPoint + 10);
    // A "#{" that is left in a text would be a placeholder that nobody filled in.
    for (const auto& [id, notice] : phone.notices->scheduled)
        EXPECT_EQ(notice.text.find("#{"), std::string::npos) << notice.text;

    // Reminders are for a player who is away, so coming back withdraws them. A fresh start must do
    // the same, because then the signal of coming back never arrives.
    game.runtime().app.activate.tell();
    EXPECT_TRUE(phone.notices->scheduled.empty());

    game.runtime().app.deactivate.tell();
    game.restart();  // simulates that the system has ended the game in the background
    EXPECT_TRUE(phone.notices->scheduled.empty());
}

TEST(RoleManager, BindsThePlayersAccountWhenHeAsksForIt) {
    RecordingPhone phone;
    phone.services->account = {"G:1", "Alias"};
    Game game(phone.setup(DeviceKind::Android, Android, {}));
    roles().bindGC();
    game.see("DIALOG_GOOGLE_CONTENT");
    game.press("yes");
    game.see("~Alias");
    game.press("yes");
    game.settle();
    EXPECT_EQ(roles().currentGameCenterID, "G:1");
    // The set removes repeated reports of one achievement. There is one for each rank above the
    // first, which is why 1 is subtracted.
    EXPECT_EQ(std::set(phone.services->achievements.begin(), phone.services->achievements.end()).size(),
              me().rankLevel() - 1);

    // The account keeps its id and changes only its name. The client must recognise it, ask the
    // player nothing and send the new name to the hall once.
    phone.services->account->name = "Renamed";
    game.restart();
    game.settle();
    EXPECT_FALSE(views().haveDialog());
    EXPECT_EQ(game.requestsOf<XMO_Set_Gc_Nickname>().size(), 1u);
}

TEST(RoleManager, OffersNoLinkToAnAccountThatHasGone) {
    // The run with an account that stays is the counterpart: it proves that the question does
    // appear on this path, so its absence in the other run means something.
    for (const bool stays : {true, false}) {
        RecordingPhone phone;
        phone.services->account = {"G:1", "Alias"};
        phone.services->signedIn = true;
        Game game(phone.setup(DeviceKind::Android, Android, {}));
        game.settle();  // queues the question about the account, which is shown only in the garage hub
        phone.services->signedIn = stays;
        // Leaving and coming back makes the client look at the account again. The question from
        // before is still queued and has to be dropped if the account has gone.
        game.runtime().app.deactivate.tell();
        game.runtime().app.activate.tell();
        game.press("next_button");
        game.settle();
        EXPECT_EQ(game.sees("dialog/~to the account"), stays);
    }
}

TEST(RoleManager, SwitchesToTheAccountsRoleAndBackWithoutTheOthersBonus) {
    RecordingPhone phone;
    // Set while the game is being prepared. The role belongs to the hall, so the pointer is good
    // as long as the game exists.
    hall::Role* other = nullptr;
    const auto prepare = [&](Game& game) {
        other = &game.hall().create(hall::Role::Veteran);
        other->profile.role_account = "G:2";
        other->profile.money = 11;
    };
    phone.services->account = {"G:2", "Alias"};
    phone.services->signedIn = true;
    Game game(phone.setup(DeviceKind::Android, Android, {.prepare = prepare}));
    // A switch goes through the splash screen, so that state is awaited first. Otherwise the old
    // lobby could pass for the new one. The three seconds give a late message time to do its
    // damage before the balance is compared.
    const auto playsAs = [&](const hall::Role& role) {
        game.awaitState(StateType::SplashState);
        game.awaitState(StateType::ExhibitionState);
        game.wait(3000);
        EXPECT_EQ(me().xAttributeInfo()->role_id, role.id());
        EXPECT_EQ(me().diamonds(), role.profile.money);
    };

    game.see("~" + other->profile.nickname);
    game.wait(1000);
    // The position is read once, because the first tap closes this dialog. The second tap lands on
    // the same spot and must not answer the next question, which is about losing a role.
    const glm::dvec2 yes = Hands::view("yes")->absCenterPos();
    for (int tap = 0; tap < 2; ++tap) game.pressAt(yes), game.wait(400);
    game.see("dialog/~" + game.role().profile.nickname);  // the dialog must name the role that would be lost
    // Sends one more bonus to the old role while the switch is being served. Its serial is so high
    // that it can't be turned away as too late, so the client has to notice that it belongs to the
    // other role. The listener stays, so the way back is covered too.
    game.hall().onServed.add([&](hall::Role& role, const XMO_Interface& request) {
        if (typeid(request) != typeid(XMO_Switch_Role)) return;
        XMO_Server_Bonus_200 late;
        late.resources_change_list = {role.change(REWARD_TYPE::DIAMOND, 0, 1)};
        late.role_message_id = UINT32_MAX - 1;
        role.send(late);
    });
    game.press("yes");
    playsAs(*other);

    ASSERT_TRUE(roles().hasOriginalRoleInfo());
    // The first attempt to go back is refused. The original role must still be known then, or the
    // second attempt would have nothing to load.
    game.hall().fault<XMO_Switch_Role>(Fault::Refuse);
    roles().loadOriginalRole();
    game.press("yes");  // tries the refused switch again
    playsAs(game.role());
}

TEST(RoleManager, AsksAboutTheAccountInTheLobbyAndNotInABattle) {
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, Android, {.prepare = [](Game& game) {
                              game.hall().create(hall::Role::Veteran).profile.role_account = "G:2";
                          }}));
    game.settle();
    Fight fight(game, {.calm = true});
    // The account belongs to another role of the hall, which calls for a question. During a battle
    // it may only be queued, and it has to appear after the player has left.
    roles().onGameCenterLogined("G:2", "Alias");
    game.wait(3000);
    EXPECT_FALSE(views().haveDialog());
    fight.leave();
    game.see("GAMECENTER_LOAD_ROLE_TITLE");
}

// The stand-in hall never sends these messages by itself, but a real one does.
TEST(PushedMessages, ThoseOfARealHallReachThePlayerToo) {
    Game game;
    // The wait gives the client time to handle a message before the next line checks its effect.
    const auto push = [&](const XMO_Interface& message) { game.role().send(message), game.wait(500); };
    // Waits until the dialog has gone, so that the next sign isn't looked for while an old dialog
    // still covers it.
    const auto confirm = [&](const std::string& sign) {
        game.see(sign), game.press("yes"), game.waitUntilGone(sign);
    };

    XMO_Burstly_Reward reward;
    reward.total_money = 4321;
    reward.role_message_id = game.role().serial();
    push(reward);
    EXPECT_EQ(me().diamonds(), 4321u);
    XMO_New_PlayerName name;
    name.new_name = "Renamed";
    name.new_nationality = "fr";
    push(name);
    game.see("Renamed");
    EXPECT_EQ(me().xAttributeInfo()->nationality, "fr");
    XMO_Chat_Forbidden ban;
    // 90 days are 7'776'000 seconds. A ban of that length is treated as one without an end.
    ban.forbidden_left_sec = 90 * 86'400;
    push(ban);
    EXPECT_TRUE(chatLimits().isChatBanForever);
    XMO_Facebook_Friends_Has_Fund_S2c friends;
    friends.has_fund = 3;
    push(friends);
    // The number of friends has arrived before the client knows the player's social account. It
    // must be kept until then and not be lost.
    SocialBonuses::onFacebookGetUserInfo("1", "Alias");
    EXPECT_EQ(socialBonuses().noRewardFund(), 3u);

    // A copy of the list, so its size still tells how many mails there were after one has been
    // withdrawn.
    const auto mails = MailManager::instance()->sortMailList();
    ASSERT_FALSE(mails.empty());
    XMO_MailSystem_Filter_Mail_Info withdrawn;
    withdrawn.deleted_mail_list.emplace_back(make<XMO_MailID>())->mail_guid = mails.front()->xmo->guid;
    push(withdrawn);
    EXPECT_EQ(MailManager::instance()->sortMailList().size(), mails.size() - 1);

    XMO_Legion_Vs_Legion_Dispatch_Subserver_Failed failure;
    failure.err_str = "SERVER_ERROR_REFUSED";
    push(failure);
    confirm("SERVER_ERROR_REFUSED");
    push(XMO_Notify_Gc_Bind{});
    confirm("~Link your commander");
    EXPECT_TRUE(lobbyMemory().needShowOptionUserInfoPrompt);

    XMO_Notice notice;
    notice.description = "Back in an hour";
    push(notice);
    game.press("week_button");
    game.press("back_button");  // a notice is shown when the main page opens again
    confirm("Back in an hour");

    const auto gold = GameTables::TANK_MODEL().find(&DB_TANK_MODEL::is_super_tank, 1u);
    const uint32_t inUse = OwnedTanks::defaultTankId();
    // Without this the check for the new tank would prove nothing.
    ASSERT_FALSE(OwnedTanks::hasTank(gold->model_id));
    XMO_Got_Super_Tank gift;
    gift.model_id = gold->model_id;
    gift.haul_off = 1;
    push(gift);
    EXPECT_TRUE(OwnedTanks::hasTank(gold->model_id));
    // A gift must not take the place of the tank that the player is using.
    EXPECT_EQ(OwnedTanks::defaultTankId(), inUse);
    EXPECT_FALSE(views().hl_cache.empty());
}

}  // namespace
