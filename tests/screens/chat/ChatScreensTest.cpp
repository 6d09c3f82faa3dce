/*
 * Plays whole visits to the chat and the mailbox against a hall that runs inside the test. A test
 * builds a Game, opens the screen through the views that a player would press, lets the hall or
 * another role send something, and then checks the views, the requests that went out or the hall's
 * records. The helpers look up the open ChatUI and its rows anew on each call, so they need an
 * open chat and follow the feed as it changes. Time passes through calls such as wait, settle and
 * until, so nearly every message is followed by one of them before its row is read.
 */
#include <gtest/gtest.h>

#include "data/LegionCodes.h"
#include "data/rows/BattleRows.h"
#include "game/legion/Corps.h"
#include "game/matching/TeamManager.h"
#include "game/player/ChatLimits.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Matching.h"
#include "screens/chat/ChatUI.h"
#include "screens/chat/News.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/Happenings.h"
#include "tests/fixture/RecordingPhone.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

using hall::Legions;

// Dereferences the open chat, so it must not be called after a step that closes the chat, such as
// joining a team.
UIScrollBar2D& feed() { return *ChatUI::instance()->find<UIScrollBar2D>("content_text"); }

// All messages, from top to bottom.
std::vector<Ref<News>> items() {
    std::vector<Ref<News>> found;
    for (const auto& child : feed().content()->children())
        found.push_back(std::dynamic_pointer_cast<News>(child));
    // The order of the children says nothing about their place, so they are sorted by y. The
    // newest message lies at the top, which makes front() the newest. A child that isn't a News
    // would be a null pointer here, so the content must hold nothing else.
    std::ranges::sort(found, {}, &News::y);
    return found;
}

std::string words(const Ref<News>& item) { return item->find<UIText>("words")->text(); }

Legions& legions(Game& game) { return game.hall().part<Legions>(); }
// The player must belong to a legion, since the result is dereferenced. Tests in which he leaves
// or is expelled use this and comrade() before that step.
hall::Legion& legion(Game& game) { return *legions(game).of(game.role()); }
// An index beyond the number of members throws, because at() checks it.
hall::Role& comrade(Game& game, size_t index) { return *legions(game).rolesOf(legion(game)).at(index); }

// The wait gives the message time to travel and to get its row, so that items() can be read right
// afterwards.
void say(Game& game, const hall::Role& sender, const std::string& text) {
    game.hall().part<hall::Chat>().say(sender, text);
    game.wait(700);
}

// Doesn't check that anything was sent, so it also serves for texts that the chat refuses. A
// refused text can stay in the field.
void write(Game& game, const std::string& text) {
    game.press("news_text");
    game.type(text);
    game.press("news_button");
    game.wait(700);
}

TEST(ChatScreens, ANewcomerSeesTheRulesAndTheGuideOnceAndTheSendButtonPausesAfterHisMessage) {
    Game game({.prepare = withoutSmallTalk});
    game.press("exclamation_button");
    game.press("ok_button");
    // The chat may open on another tab, so the tab is pressed only where the mode differs.
    if (ChatUI::instance()->mode != ChatUI::GLOBLE_MODE) game.press("globle");
    game.see("AVATAR_CHAT_TIPS");
    game.waitUntilGone("AVATAR_CHAT_TIPS");
    game.see("send_light");
    game.see("guide_hand");

    // A message of blanks ends the guide but isn't sent. It doesn't start the pause either, or
    // else the next message would be held back.
    write(game, "   ");
    EXPECT_FALSE(game.sees("guide_hand"));
    write(game, "  Hello all ");
    EXPECT_EQ(words(items().front()), "Hello all");
    write(game, "Too soon");
    game.press("news_text");
    game.hold(Key::Enter);
    // The single request is "Hello all". The blanks, the press on the button and the Enter key
    // have added none, so the key obeys the same pause as the button.
    EXPECT_EQ(game.requestsOf<XMO_Chat_Message>().size(), 1u);
    // Outlasts the pause. The refused text is still in the field, so Enter sends it without any
    // new typing.
    game.wait(11'000);
    game.hold(Key::Enter);
    game.wait(700);
    EXPECT_EQ(words(items().front()), "Too soon");

    // Coming back to the tab must not start the rules or the guide a second time, so no dialog may
    // be open.
    game.press("legion");
    game.press("globle");
    game.settle();
    EXPECT_TRUE(views().dialogViews().empty());
}

TEST(ChatScreens, ATapOnTheFieldDuringTheGuideBeginsToWriteOnAPhone) {
    Game game({.device = DeviceKind::Android, .prepare = withoutSmallTalk});
    game.press("exclamation_button");
    game.press("ok_button");
    if (ChatUI::instance()->mode != ChatUI::GLOBLE_MODE) game.press("globle");
    game.see("AVATAR_CHAT_TIPS");
    game.wait(1'000);
    // Taps the place of the field while the tips are still shown, one second after they have
    // appeared.
    game.pressAt(ChatUI::instance()->find("news_text")->absCenterPos());
    game.waitUntilGone("AVATAR_CHAT_TIPS");
    // Nothing presses the field again before this, so the text arrives only if the tap during the
    // guide has given it the focus.
    game.type("Hello all");
    game.press("news_button");
    game.wait(700);
    EXPECT_EQ(words(items().front()), "Hello all");
}

TEST(ChatScreens, ReportsAndBlocksASender) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "globle");
    const hall::Role& pest = comrade(game, 2);
    say(game, pest, "Buy gold");
    say(game, pest, "Buy more gold");
    // Reads the position after the wait, since a row moves when a message arrives above it.
    const auto tapNewest = [&] {
        game.wait(1000);  // the message has appeared without a press, so it ignores presses at first
        const auto tap = items().front()->find("body/statsButton");
        game.pressAt(tap->absCenterPos());
    };
    tapNewest();
    game.press("report_button");
    game.press("REPORT_REASON_3");
    const UIView& dialog = *views().topView();
    // The two buttons overlap. A double tap on the common area that is meant for the first can
    // therefore reach the second, which would send the report unasked. The confirm button is
    // pressed on purpose afterwards, and the hall must hold exactly one report in the end.
    const Box both =
        intersect(dialog.find("report_button")->absRect(), dialog.find("report_confirm_button")->absRect());
    for (int tap = 0; tap < 2; ++tap)
        game.pressAt({both.x + both.width / 2, both.y + both.height / 2}), game.wait(300);
    game.press("report_confirm_button");
    game.see("ABUSE_REPORT_COOLDOWN");
    game.press("anywhere");
    const auto& reports = game.hall().part<hall::Chat>().reports;
    // Has to stop the test on failure, because the next lines read the first element.
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].be_report_role_id, pest.id());
    EXPECT_EQ(reports[0].report_type, 3u);
    EXPECT_EQ(reports[0].msg_id, uint32_t(items().front()->newsMsgID));

    // During the cool-down the button answers with a different notice, and no second dialog for
    // the reasons is expected.
    tapNewest();
    game.press("report_button");
    game.see("ABUSE_REPORT_COOLDOWN2");
    game.press("anywhere");

    // Successive lines of one sender share a title, which stands on the newest of them. The older
    // line therefore shows none yet.
    EXPECT_FALSE(items()[1]->find("title")->visible());
    tapNewest();
    game.press("ban_info_button");
    // Blocking removes the line from which it was done and keeps later ones out, but the older
    // line stays. With no line of the same sender above it, that one must now show the title
    // itself.
    say(game, pest, "Still there?");
    EXPECT_EQ(words(items().front()), "Buy gold");
    EXPECT_TRUE(items().front()->find("title")->visible());
}

TEST(ChatScreens, GroupsTheLegionsLinesAndKeepsAReadersPlace) {
    Game game({.width = 1280, .height = 720, .prepare = withoutSmallTalk});
    openChat(game, "legion");
    // Lines from oldest to newest, with seconds added to the hall's clock. A time appears after a
    // gap of 480 seconds: 1479 - 1000 = 479 shows none, 1960 - 1480 = 480 shows one. A title
    // stands on the newest line of a group, so the first line has none. The third has one although
    // the same sender goes on, because the time splits the group.
    const struct {
        size_t sender;
        uint32_t second;
        bool title, time;
    } lines[]{{2, 1000, false, true}, {2, 1479, true, false}, {3, 1480, true, false}, {3, 1960, true, true}};
    XMO_LegionMsg line;
    line.msg_type = 1;
    line.msg_id = 9000;
    line.msg_matter = "Ready";
    // Reads the hall's clock for each line, so no time may pass between the four posts. One second
    // more would turn the gap of 479 into 480 and change the expected grouping.
    const auto post = [&](size_t sender, uint32_t second) {
        // Gives each line an id of its own, although the same message object is used again.
        ++line.msg_id;
        line.sender_id = comrade(game, sender).id();
        line.msg_time_stamp = game.hall().now() + second;
        game.role().send(line);
    };
    for (const auto& said : lines) post(said.sender, said.second);
    game.wait(1200);
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_EQ(items()[3 - i]->find("title")->visible(), lines[i].title) << i;
        EXPECT_EQ(items()[3 - i]->find("time")->visible(), lines[i].time) << i;
    }

    // Both requests for help are further down. The arrow leads to the nearer one.
    EXPECT_EQ(game.text("dowm_assist_button"), "2");
    game.press("dowm_assist_button");
    game.wait(1000);
    EXPECT_EQ(game.text("dowm_assist_button"), "1");
    // Keeps the row itself and not its index, since the next message shifts the indices by one.
    const auto read = items()[5];
    const double before = read->absY();
    // The feed has been scrolled away from its head by the arrow. A line that arrives above must
    // not move what is being read, so the row may shift by no more than half a unit.
    post(4, 3000);
    game.wait(1200);
    EXPECT_NEAR(read->absY(), before, 0.5);
}

TEST(ChatScreens, AnswersRequestsHelpsAndJoinsATeam) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "legion");
    const size_t members = corps().members.size();
    game.press("CHAT_ACCEPT");
    game.see("~Was accepted by");
    // Compares with the count taken before, so the test doesn't depend on the size of the legion.
    EXPECT_EQ(corps().members.size(), members + 1);
    EXPECT_FALSE(game.sees("CHAT_ACCEPT"));

    legions(game).askForParts(comrade(game, 7), 1);
    game.wait(1200);
    const uint32_t parts = me().getTechPart(1);
    // Taken once, so that both taps hit the same spot, even if the button has changed or gone
    // after the first.
    const glm::dvec2 donate = items().front()->find("AllowButton")->absCenterPos();
    // The second tap comes after four seconds, when the first donation has been answered. It must
    // not give away another part.
    for (int twice = 0; twice < 2; ++twice) {
        game.pressAt(donate);
        game.wait(4000);
    }
    EXPECT_EQ(game.requestsOf<XMO_Army_Assist_BluePrint_Donate_Req>().size(), 1u);
    EXPECT_EQ(me().getTechPart(1), parts - 1);
    // The line ends with the number of parts that are left. The space in front of the number keeps
    // a text that ends with "18." from passing for 8.
    EXPECT_TRUE(words(items().front()).ends_with(" " + std::to_string(parts - 1) + "."));

    XMO_Team_Base_Create team;
    team.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    game.hall().part<hall::Matching>().found(comrade(game, 2), team);
    // Accepting the invitation leads out of the chat into the battle page. ChatUI::instance() is
    // null from then on, so the feed can't be read any more.
    game.press("CHAT_ACCEPT");
    game.until([] { return lobby().has(ExhibitionUI::BATTLE_UI_STR); });
    EXPECT_TRUE(teams().team);
    EXPECT_FALSE(ChatUI::instance());
    EXPECT_EQ(lobbyMemory().last_select_battle_play_mode, num(BATTLE_PLAY_MODE::TEAM));
}

TEST(ChatScreens, APressIsIgnoredIfANewMessageHasJustMovedTheButtons) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "legion");
    legions(game).askForParts(comrade(game, 7), 1);
    game.wait(1200);
    const glm::dvec2 donate = items().front()->find("AllowButton")->absCenterPos();
    const size_t lines = items().size();
    legions(game).askForParts(comrade(game, 8), 2);
    // Waits for the new row and no longer, because presses are ignored just for a short time after
    // the rows have moved. A second later the same spot works again.
    game.until([&] { return items().size() > lines; });
    game.pressAt(donate);
    game.wait(1000);
    EXPECT_TRUE(game.requestsOf<XMO_Army_Assist_BluePrint_Donate_Req>().empty());
    game.pressAt(donate);
    EXPECT_EQ(game.requestsOf<XMO_Army_Assist_BluePrint_Donate_Req>().size(), 1u);
}

TEST(ChatScreens, OffersNoFuelForATeamThatThePlayerCannotJoin) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "legion");
    // Level and fuel would both stand in the way. The check of the map has to come first, so that
    // the player isn't asked to buy fuel for a battle that he can't enter.
    me().xAttributeInfo()->level = 1;
    fuel().energyPrice->energy_current = 0;
    XMO_LegionTeamMsg invitation;
    invitation.msg_type = Corps::MSG_TYPE_ELAMT_Invite;
    invitation.msg_time_stamp = game.hall().now();
    invitation.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    // The last map, which the player can't enter yet.
    for (const auto& map : GameTables::MAP_INFO()) invitation.map_id = map->map_id;
    legions(game).post(legion(game), invitation);
    game.wait(1200);
    game.pressAt(items().front()->find("AllowButton")->absCenterPos());
    game.see("SERVER_ERROR_TEAM_CAN_NOT_JOIN");
}

TEST(ChatScreens, TellsOfABanOnceAndFollowsThePlayerOutOfHisLegion) {
    Game game({.prepare = withoutSmallTalk});
    ChatLimits::setShowChatTips(true);
    // An hour, so the ban is still running when the page changes below. That the warning stays
    // away then shows that it is told once, and not that the ban has ended.
    chatLimits().setForbiddenLeftSec(3600);
    lobby().enterExclamationUI(1, ChatUI::LEGION_MODE);
    game.see("WARNING_BAN_CHAT_CONTENT_LS");
    game.press("DIALOG_OK");
    legions(game).leave(game.role());
    game.see("search_button");
    EXPECT_FALSE(game.sees("news_button"));
    EXPECT_FALSE(game.sees("WARNING_BAN_CHAT_CONTENT_LS"));
}

TEST(ChatScreens, AnExpelledPlayerSeesTheNoticeBelowTheOfferToFindALegion) {
    Game game({.prepare = withoutSmallTalk});
    hall::Role& heir = comrade(game, 1);
    // The player hands the lead to the heir, who then expels him. Both lookups need legion(game),
    // so they have to come before the kick.
    legions(game).memberOf(legion(game), game.role().id())->access = num(ARMY_ACCESS::MEMBER);
    legions(game).memberOf(legion(game), heir.id())->access = num(ARMY_ACCESS::FOUNDER);
    legions(game).kick(heir, game.role());
    game.settle();
    openChat(game, "legion");
    ASSERT_FALSE(items().empty());
    const Box card = Hands::view("no_legion")->absRect(), notice = items().front()->absRect();
    // y grows downwards, so the notice must begin at or below the lower edge of the card. The next
    // check makes sure that its upper left corner lies within the visible feed.
    EXPECT_GE(notice.y, card.y + card.height);
    EXPECT_TRUE(feed().absRect().contains({notice.x + 1, notice.y + 1}));
    game.press("search_button");
    game.see("legion_search");
}

TEST(ChatScreens, ANewNoticeIsShownWhenTheListIsFullAndTheTabsReachToTheEdge) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "globle");
    XMO_Chat_Message line;
    line.msg_type = 2;
    // Sends one notice more than the list can hold.
    for (size_t i = 0; i <= GlobalChannel::message_limit_count; ++i) {
        line.msg_matter = "Notice " + std::to_string(i);
        game.role().send(line);
        // The first notices arrive in one burst. With a limit of 50, for example, the waits would
        // come after notice 49, which fills the list, and after notice 50, which has to push out
        // an older one.
        if (i + 1 >= GlobalChannel::message_limit_count) game.wait(700);
    }
    EXPECT_EQ(words(items().front()), line.msg_matter);
    // Taps three units below the upper edge of the screen at the middle of the tab, to show that
    // the tab can be pressed up to there.
    game.pressAt({Hands::view("ChatUI/legion")->absCenterPos().x, 3});
    game.until([] { return ChatUI::instance() && ChatUI::instance()->mode == ChatUI::LEGION_MODE; });
}

TEST(ChatScreens, ShowsTheLegionsTabAnewUnlessItHasBeenClosedMeanwhile) {
    for (const bool closes : {false, true}) {
        SCOPED_TRACE(closes);
        Game game({.prepare = withoutSmallTalk});
        openChat(game, "legion");
        alert("CHAT_ABUSE");  // everything else waits until this is closed
        std::ranges::find(Happenings, std::string_view("thrown out"), &Happening::name)->happen(game);
        // The news of the expulsion must be waiting before the alert is closed. Otherwise the
        // panel would be removed too early to test what happens to a notification that comes too
        // late.
        game.until([] { return notifications().hasNotificationByType(Notification::REFRESH_ARMY); });
        if (closes) lobby().view(ExclamationPanel.name)->removeFromParent(true);
        game.press("dialog/yes");
        game.settle();
        // The waiting notification refreshes a chat that is still open, but must not open a closed
        // one again.
        EXPECT_EQ(game.sees("no_legion"), !closes);
    }
}

TEST(ChatScreens, AReportThatCannotBeSentStartsNoCoolDown) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "globle");
    for (const char* sign : {"body/statsButton", "report_button", "REPORT_REASON_1", "report_button"})
        game.press(sign);
    // Must be found while the report dialog is still on top, because topView() changes once the
    // connection is lost.
    const auto confirm = views().topView()->find<UIButton2D>("report_confirm_button");
    game.killServers();
    game.until([] { return !ops::online(); });
    // Calls the handler directly, since the dialog about the lost connection covers this button.
    confirm->callHandler(confirm->callbackFuncName);
    // UINT32_MAX means that no cool-down is running. The failed report must leave it so, and the
    // player may try again.
    EXPECT_EQ(chatLimits().report_block_now, UINT32_MAX);
    game.wait(500);
    EXPECT_FALSE(game.sees("ABUSE_REPORT_COOLDOWN"));
}

TEST(ChatScreens, OnlyTheKoreanEditionHasAFeedWithoutPlayersLines) {
    for (const bool korean : {false, true}) {
        // Declared before the game, so that it is destroyed after it.
        RecordingPhone phone;
        Game game(phone.setup(DeviceKind::IOS,
                              korean ? "com.pennaril.brakmoortanks" : "com.pennaril.brakmoor",
                              {.prepare = withoutSmallTalk}));
        game.press("exclamation_button");
        game.settle();
        EXPECT_EQ(game.sees("WELCOME_TIPS_BAN_TITLE"), !korean);
        EXPECT_EQ(game.sees("globle"), !korean);
        EXPECT_EQ(game.sees("news_button"), !korean);
        // The remaining steps concern tabs that exist in the Korean edition alone.
        if (!korean) continue;

        game.see("CHAT_LEGION_TIPS");
        // Compares with an empty list instead of checking empty(), so that a failure prints the
        // flaws.
        EXPECT_EQ(game.flaws(), std::vector<std::string>{});
        // The hall delivers the line as usual, but this edition must not show what players write.
        legions(game).post(legion(game), LEGION_MSG_TYPE::CHITCHAT, comrade(game, 2), "Unheard");
        game.wait(1200);
        EXPECT_FALSE(game.sees("Unheard"));
        game.press("kore_legion_team");
        game.see("normal_mode");
        EXPECT_EQ(ChatUI::instance()->mode, ChatUI::KOREA_LEGION_EVENT_MODE);
        game.press("kore_legion");
        game.settle();
        legions(game).leave(game.role());
        game.see("search_button");
        // Leaving the legion changes the content to the search, while the mode stays that of the
        // legion's tab.
        EXPECT_EQ(ChatUI::instance()->mode, ChatUI::KOREA_LEGION_MODE);
    }
}

TEST(ChatScreens, LeadsToTheOwnLegionToTheTechnologiesAndToTheSearch) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "globle");
    write(game, "That is us");
    game.pressAt(items().front()->find("title/statsButton")->absCenterPos());
    game.see("legion_info_button");
    // The menu on the player's own line leads to his legion but doesn't offer to block him.
    EXPECT_FALSE(game.sees("ban_info_button"));
    game.press("legion_info_button");
    EXPECT_EQ(game.text("legion_name_text"), legion(game).army_name);
    game.press("legion_info/close");

    game.press("ChatUI/legion");
    game.press("tech_part_button");
    game.see("equip_button");
    // The links to the technologies and to the search both close the chat behind them.
    EXPECT_FALSE(ChatUI::instance());

    legions(game).leave(game.role());
    openChat(game, "legion");
    game.press("search_button");
    game.see("search_text");
    EXPECT_FALSE(ChatUI::instance());
}

TEST(ChatScreens, HelpsWithAnUpgradeRefusesATeamAndBuysFuelForTheNext) {
    Game game({.prepare = [](Game& game) { withoutSmallTalk(game), game.role().profile.energy = 0; }});
    // Adds older messages below the requests for help, so that the requests can be scrolled out of view.
    for (int line = 0; line < 12; ++line) {
        // Moves each posted message two hours back, so that it sorts below the requests. The
        // speakers are members 0 to 11, so the legion needs at least twelve.
        legions(game)
            .post(legion(game), LEGION_MSG_TYPE::CHITCHAT, comrade(game, line), "Hello")
            ->msg_time_stamp -= 7200;
    }
    // The times were changed after posting, so the game starts again and loads the messages with
    // their new times.
    game.restart();
    openChat(game, "legion");
    feed().scroller().setVerticalScrollPosition(feed().scroller().maxVerticalScrollPosition());
    // The arrow counts the requests above the visible part. Each press scrolls to one of them, and
    // the wait lets the scrolling end before the number is read.
    for (const char* above : {"2", "1"}) {
        game.wait(1000);
        EXPECT_EQ(game.text("up_assist_button"), above);
        game.press("up_assist_button");
    }
    game.wait(1000);
    game.press("CHAT_ASSIST");
    game.see("1/5");
    game.wait(4000);  // the reward is being shown

    XMO_Team_Base_Create team;
    team.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    const auto answerTeamOf = [&](size_t leader, const char* button) {
        game.hall().part<hall::Matching>().found(comrade(game, leader), team);
        // The feed still stands at a request further down and keeps its place when a message
        // arrives. Without this the invitation at the top would be out of sight and the tap would
        // miss it.
        feed().moveToHead();
        game.wait(1200);
        game.pressAt(items().front()->find(button)->absCenterPos());
        game.settle();
    };
    answerTeamOf(2, "refuseButton");
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Refuse_Join>().size(), 1u);
    answerTeamOf(3, "AllowButton");
    // Without fuel, accepting leads to a question first and not into the team. Answering yes buys
    // the fuel and then joins without another press on the invitation.
    EXPECT_FALSE(teams().team);
    game.press("yes");
    game.until([] { return lobby().has(ExhibitionUI::BATTLE_UI_STR); });
    EXPECT_TRUE(teams().team);
}

TEST(MailScreens, ReadsCollectsAndEmptiesTheBox) {
    Game game({.device = DeviceKind::Android, .prepare = withoutSmallTalk});
    const uint32_t diamonds = me().diamonds();
    game.press("mail_button");
    game.see("MAIL (5)");
    game.press("MAIL_SEASON_TITLE");
    game.see("~You took place 14 with your");
    game.press("DAYSIGN_COLLECT");
    game.see("MAIL (4)");
    EXPECT_EQ(me().diamonds(), diamonds + 120);
    game.press("MAIL_GET_ALL");
    game.see("MAIL (2)");
    // Counts from the start: 120 from the first mail and 40 more from the rest.
    EXPECT_EQ(me().diamonds(), diamonds + 160);
    game.press("MAIL_DELETE_ALL");
    // The first deletion leaves the mail that hasn't been opened yet. Once that has been read, the
    // same button empties the box.
    game.see("MAIL (1)");
    game.press("MAIL_ADVICE_TITLE");
    game.see("mail_show/poster");  // its content comes from the content server
    EXPECT_FALSE(game.sees("DAYSIGN_COLLECT"));
    game.settle();
    game.hold(Key::Back);
    game.press("MAIL_DELETE_ALL");
    game.see("MAIL_NOMAIL");
}

TEST(MailScreens, AMailThatIsPushedAgainStaysInItsRow) {
    Game game({.prepare = [](Game& game) {
        withoutSmallTalk(game);
        game.role().savedRecord<XMO_MailSystem_Mailist>() = {};
        hall::sendMail(game.role(), {"Alpha", "text"});
    }});
    game.press("mail_button");
    game.settle();
    // Pushes the unchanged list once more. The box must be empty after one deletion, which shows
    // that the copy has left no second row.
    game.role().send(game.role().savedRecord<XMO_MailSystem_Mailist>());
    game.settle();
    game.press("Alpha");
    game.press("mail_show/close");
    game.press("MAIL_DELETE_ALL");
    game.see("MAIL_NOMAIL");
}

TEST(MailScreens, ShowsARemoteLayoutAndSurvivesOneThatFails) {
    Game game({.prepare = withoutSmallTalk});
    const std::string layout = R"(<view type="sprite2d" width="800" height="900">
        <view name="greeting" type="text" text="MAIL_THANKS" ltSize="T26" ltColor="COLOR_WHITE"/></view>)";
    auto& pages = game.runtime().http.pages;
    pages["https://news.example/good.xml"] = {.body = {layout.begin(), layout.end()}, .status = 200};
    pages["https://news.example/gone.xml"] = {.body = {}, .status = 404, .error = "not found"};
    hall::sendMail(game.role(), {"Good", "", {{0, 0, 1}}, 3600, "https://news.example/good.xml"});
    hall::sendMail(game.role(), {"Gone", "", {{0, 0, 1}}, 3600, "https://news.example/gone.xml"});
    game.settle();
    game.press("mail_button");
    // Opens both mails twice in turn, so that neither the layout nor the failure of one mail may
    // linger in the other. The attachment can be collected in either case.
    for (const std::string title : {"Good", "Gone", "Good", "Gone"}) {
        game.press(title);
        game.wait(5000);
        EXPECT_EQ(game.sees("greeting"), title == "Good");
        EXPECT_EQ(game.sees("download"), title == "Gone");
        EXPECT_TRUE(game.sees("DAYSIGN_COLLECT"));
        game.press("close");
    }
}

void withdrawMail(Game& game, const std::string& title) {
    const auto& box = game.role().savedRecord<XMO_MailSystem_Mailist>().mail_list;
    // Tells the player's game alone and leaves the hall's saved record as it is. A mail with this
    // title must exist, since the result of the search is dereferenced unchecked.
    XMO_MailSystem_Filter_Mail_Info removal;
    removal.deleted_mail_list = {
        make<XMO_MailID>((*std::ranges::find(box, title, &XMO_MailSystem_MailDetails::text_title))->guid)};
    game.role().send(removal);
    game.settle();
}

TEST(MailScreens, AMailThatHasRunOutKeepsItsRowUntilTheHallWithdrawsIt) {
    Game game({.prepare = withoutSmallTalk});
    hall::sendMail(game.role(), {"Brief", "Text", {}, 60});
    game.settle();
    game.press("mail_button");
    // Ten seconds more than the mail's 60. The row stays and shows that the time is over, until
    // the hall's message removes it.
    game.wait(70'000);
    EXPECT_TRUE(game.sees("Brief"));
    EXPECT_TRUE(game.sees("MAIL_REFRESH_TIME_OVER"));
    withdrawMail(game, "Brief");
    EXPECT_FALSE(game.sees("Brief"));
}

TEST(MailScreens, TheRowsInSightStayWhenOneAboveThemGoes) {
    const auto fillMailbox = [](Game& game) {
        // Each letter is one second older than the one before, which fixes the order: Letter 0 is
        // the newest and stands above the others.
        for (uint32_t age = 0; age < 20; ++age)
            hall::sendMail(game.role(), {"Letter " + std::to_string(age), "Text"}).create_time -= age;
    };
    Game game({.width = 1280, .height = 800, .prepare = fillMailbox});
    game.press("mail_button");
    game.settle();
    // Scrolls far enough that Letter 1 lies above the visible rows and Letter 9 among them.
    lobby().find<UIScrollBar2D>("mail_list")->scroller().setVerticalScrollPosition(900);
    game.wait(100);
    const double place = Hands::view("Letter 9")->absY();
    withdrawMail(game, "Letter 1");
    EXPECT_NEAR(Hands::view("Letter 9")->absY(), place, 0.5);
    // Now a visible row goes. The next one, Letter 10, has to move up into exactly its place.
    withdrawMail(game, "Letter 9");
    EXPECT_NEAR(Hands::view("Letter 10")->absY(), place, 0.5);
}

TEST(MailScreens, AListOfAttachmentsTellsTheTimeThatWasGranted) {
    Game game({.prepare = withoutSmallTalk});
    // The last attachment grants 150 minutes, which must be shown as 2 * 60 + 30, "2h 30m".
    hall::sendMail(game.role(), {"Five", "Gifts", {{0, 0, 1}, {1, 0, 2}, {3, 0, 3}, {4, 0, 4}, {6, 3, 150}}});
    game.settle();
    game.press("mail_button");
    game.press("Five");
    game.see("~2h 30m");
}

}  // namespace
