/*
 * Plays the legion pages, from founding a legion to leaving it, and compares the screen with the
 * client's Corps data, the hall's records and the requests sent. A test starts a Game, in most
 * cases without small talk from other members, opens the page and then acts in one of two ways:
 * through the screen as the player, or through legions(game) as somebody else at the hall. Many
 * tests are about the second kind, where a member leaves, a rank changes or the player is kicked
 * while a page or question is open. The page object behind host() holds the draft of a legion that
 * is being founded, which must survive a visit to another page.
 */
#include <gtest/gtest.h>

#include "data/rows/LegionRows.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/LegionIconManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/MedalBar.h"
#include "screens/store/StoreUI.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/PhoneStore.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

using enum ARMY_ACCESS;
using enum MY_LEGION_MAIN_UI_TYPE;
using Fault = hall::Hall::Fault;

// Valid only while the legion page exists, since the instance is dereferenced without a test.
MyLegionMainUI& host() { return *MyLegionMainUI::instance(); }
// Gives the hall's side of a player, through which a test can act for other members. The id must
// be known to the hall.
hall::Role& roleOf(Game& game, uint32_t role_id) { return *game.hall().find(role_id); }
// Prepares a player without a legion, for whom the legion page opens in the mode for founding one.
void alone(Game& game) { withoutSmallTalk(game), withoutLegion(game); }

void press(Game& game, std::initializer_list<std::string> signs) {
    for (const std::string& sign : signs) game.press(sign), game.settle();
}

// The press comes first to give the field the focus, without which the typed text would go
// elsewhere. The old text is then removed directly, and only the new one is typed.
void write(Game& game, const std::string& field, const std::string& text) {
    game.press(field);
    dynamic_cast<UIInputText&>(*Hands::view(field)).textField()->setText("");
    game.type(text);
}

// Opens the panel for one member from his row and presses a button in it. The row is looked up by
// the role's id, as its place in the list may have changed.
void act(Game& game, uint32_t role_id, const std::string& action) {
    press(game, {rowOf(game, role_id) + "/edit_button", action});
}

void backToMain(Game& game) {
    // A chat that was opened before lies over the pages, so it is closed first. There is nothing
    // to do if none is open.
    if (UIView* chat = lobby().view("ExclamationUI")) chat->removeFromParent(true);
    lobby().enterMainUI();
    game.settle();
}

// Expects each row of the list to show the member with the same index in Corps::members.
void expectRowsOfCorps() {
    for (const auto& row : memberList().list()) {
        // A row brings its own index, so the rows are checked by that and not by their order in
        // the list. If the index is out of range, ASSERT_LT leaves this helper before the index is
        // used.
        ASSERT_LT(row->index, corps().members.size());
        EXPECT_EQ(row->data_id, corps().members[row->index]->role_id);
        // Ranks start at 1, so the row with index 0 shows "1".
        EXPECT_EQ(row->find<UIText>("list_rank_text")->text(), std::to_string(row->index + 1));
    }
    // The slash is part of the comparison, so that 3 members don't match a text that starts with
    // "30/".
    EXPECT_TRUE(host()
                    .find<UIText>("members_text")
                    ->text()
                    .starts_with(std::to_string(corps().members.size()) + "/"));
}

// Follows the costs from the first purchase to the last. The amounts checked on the way are totals
// since the start of the test.
TEST(LegionScreens, FoundsALegionWithBoughtPartsAndEditsItsNoticeAndColour) {
    // At this size, a layout unit isn't a pixel, so the test detects code that confuses them.
    Game game({.width = 1280, .height = 800, .prepare = alone});
    // Taken before anything is bought, so that later checks can subtract the prices from them.
    const uint32_t diamonds = me().diamonds();
    const uint64_t fund = me().fund().value();
    openLegion(game);
    // One name is too short and one, with 13 characters, is too long. Both are refused by a
    // message, before a request to found the legion is made.
    for (const auto& [name, complaint] :
         {std::pair{"A b", "ARMY_CREAT_NAME_SHORT"}, {"Thirteenchars", "ARMY_CREAT_NAME_LONG"}}) {
        write(game, "name_text", name);
        game.press("comfirm");
        game.see(complaint);
        game.press("yes");
    }
    write(game, "name_text", "Moorhens");

    press(game, {"browse"});
    EXPECT_FALSE(game.sees("part_115")) << "this part can't be chosen while the legion is being founded";
    press(game, {"part_111", "edit_ok", "ok", "change_color"});
    // While a legion is being founded, the choice of colours is limited too: color_3 is offered
    // only later, to the existing legion.
    EXPECT_FALSE(game.sees("color_3"));
    EXPECT_TRUE(game.sees("LANDCOLOR_EQUIPPED"));
    press(game, {"color_2", "buybutton", "type_right"});
    game.see("ARMY_CREAT_MODE_CLOSE");
    // The first attempt is refused. The "yes" below closes the message, and the second "comfirm"
    // must succeed with the same name, badge and colour.
    game.hall().fault<XMO_Army_Create>(Fault::Refuse);
    press(game, {"comfirm", "yes", "comfirm"});

    game.see("information_board/Moorhens");
    game.see("information_board/ARMY_CREAT_MODE_CLOSE");
    EXPECT_FALSE(notifications().hasNotification());
    EXPECT_EQ(lobby().backList().size(), 1u) << "the back button must lead to the main page";
    EXPECT_EQ(std::tuple(corps().info->icon_info.shape, corps().info->army_color->id), std::tuple(111u, 2u));
    // The refused attempt must not cost anything, so the price of 5000 is taken once.
    EXPECT_EQ(me().fund().value(), fund - 5000);

    // A badge part for funds and one for diamonds are bought together, with separate prices.
    press(game, {"information_board/edit_button", "browse", "part_112", "background_button", "part_127"});
    game.press("edit_ok");
    game.see("~Unlock them for");
    press(game, {"ok", "change_color", "color_3", "buybutton", "edit_ok"});
    // Both parts must go out in a single request, which the hall can then accept or refuse as a
    // whole.
    EXPECT_EQ(game.requestsOf<XMO_Army_Icon_Buy>().back()->icons.size(), 2u);
    // Of these 15,000, the foundation took 5000, so the later purchases cost 10,000.
    EXPECT_EQ(me().fund().value(), fund - 15'000);
    EXPECT_EQ(me().diamonds(), diamonds - 90 - 60);
    EXPECT_EQ(host().mode(), LEGION_MYLEGION_MODE);
    EXPECT_EQ(std::tuple(corps().info->icon_info.background, corps().info->army_color->id),
              std::tuple(127u, 3u));
    EXPECT_FALSE(game.sees("edit_button/new_icon"))
        << "the mark for new parts must disappear once the player has seen them";

    game.see("AVATAR_EDIT_LEGION_TIPS");
    press(game, {"announcement_button"});
    game.type("Mind the mines.");
    press(game, {"ok"});
    game.see("information_board/Mind the mines.");

    press(game, {"information_board/edit_button", "change_color"});
    // A colour just bought has slightly less than 30 days left, which is shown as 29 days and 23
    // hours. The basic color_1 has no such limit, so the text goes away when it is chosen.
    EXPECT_EQ(game.text("time_text"), "29d 23h");
    press(game, {"color_1"});
    EXPECT_FALSE(game.sees("time_text"));
}

// Runs once for each currency, since the editor must lead to the page of the shop that sells what
// is missing.
TEST(LegionScreens, TheBadgeEditorOffersTheCurrencyThatIsShortAndRefusesALockedPart) {
    for (const bool lacksFund : {true, false}) {
        Game game({.prepare = [=](Game& game) {
            withoutSmallTalk(game);
            const auto type = lacksFund ? REWARD_TYPE::FUND : REWARD_TYPE::DIAMOND;
            // Leaves the player 10 of one currency and doesn't touch the other, so only one of the
            // two parts is out of reach.
            game.role().pay(type, game.role().total(type, 0) - 10);
            // Without medal levels, a part that depends on a medal is locked. part_118 must
            // therefore be refused before any question of price.
            for (const auto& medal : ownLegion(game).legion_medals) medal->medal_level = 0;
        }});
        openLegion(game, "information_board/edit_button");
        press(game, {"browse", "part_118", "edit_ok"});
        game.see("LEGION_BADGE_EDIT_WRONG_SHAPE_TIPS");
        // The two parts have prices in different currencies, so this choice needs both, and the
        // one that is short decides which page of the shop opens.
        press(game, {"yes", "part_112", "background_button", "part_127", "edit_ok", "ok"});
        ASSERT_TRUE(StoreUI::instance());
        EXPECT_EQ(StoreUI::instance()->modeForLog(), lacksFund ? " Store_Mode:Fund" : " Store_Mode:Diamond");
        lobby().backUI();
        game.settle();
        // Coming back from the shop must lead to the badge editor again, not to the legion's main
        // page.
        EXPECT_EQ(host().mode(), LEGION_ICON_EDIT_MODE);

        // The dialog for badges starts with the legion's own badge, and returns it unchanged.
        press(game, {"edit_ok"});
        // The parts that were chosen but not paid for must be gone. The draft is compared with the
        // badge that the legion really has.
        const XMO_Army_Icon &shown = *host().currentCreateLegionIcon, &own = corps().info->icon_info;
        EXPECT_EQ(std::tuple(shown.shape, shown.background, shown.pattern),
                  std::tuple(own.shape, own.background, own.pattern));
    }
}

// The badge parts and the colour were acquired before the player became founder, so he must be
// able to keep them without paying.
TEST(LegionScreens, ANewFounderPaysForNothingThatHisLegionAlreadyUses) {
    Game game({.prepare = [](Game& game) {
        withoutSmallTalk(game);
        hall::Legion& legion = ownLegion(game);
        // The order matters: the auctioneers become founders first, and the player is made
        // auctioneer after the loop. The other way round, the loop would turn him back into a
        // founder.
        for (const auto& member : legion.members) {
            if (member->access == num(AUCTIONEER)) member->access = num(FOUNDER);
        }
        hall::Legions::memberOf(legion, game.role().id())->access = num(AUCTIONEER);
        // Sets the legion's badge and colour directly, so the player's own account has no purchase
        // that could explain them.
        legion.new_army_icon[0]->shape = 112;
        legion.new_army_icon[0]->background = 127;
        legion.army_land_color[0]->id = 5;
    }});
    const uint32_t diamonds = me().diamonds();
    const uint64_t fund = me().fund().value();
    // The handover happens during the game, so the client has to take over the rights and the
    // legion's parts from a message, not at the start.
    legions(game).setAccess(roleOf(game, memberWith(FOUNDER)), game.role(), num(FOUNDER));
    game.settle();
    openLegion(game, "information_board/edit_button");
    press(game, {"browse"});
    // The plain "OK" shows that there is nothing to buy.
    EXPECT_EQ(game.text("edit_ok/text"), "OK");
    press(game, {"pattern_button", "part_103", "edit_ok", "change_color"});
    EXPECT_TRUE(game.sees("LANDCOLOR_EQUIPPED"));
    // Changes back and forth between two colours and confirms twice. The last choice is the
    // legion's own colour 5, which must still count as owned after color_1 was confirmed in
    // between.
    press(game, {"color_1", "color_5", "color_1", "buybutton", "change_color", "color_5", "buybutton"});
    press(game, {"edit_ok"});
    const XMO_Army_Icon& badge = corps().info->icon_info;
    EXPECT_EQ(std::tuple(badge.shape, badge.background, badge.pattern), std::tuple(112u, 127u, 103u));
    EXPECT_EQ(corps().info->army_color->id, 5u);
    // Neither currency may have changed, not even through the new pattern part_103.
    EXPECT_EQ(std::tuple(me().diamonds(), me().fund().value()), std::tuple(diamonds, fund));
}

// Follows a single recruit through the ranks until he takes over the legion, and then lets the
// player leave it.
TEST(LegionScreens, AcceptsARecruitPromotesHimHandsOverAndLeaves) {
    Game game({.width = 1280, .height = 720, .prepare = withoutSmallTalk});
    openChat(game, "legion");
    press(game, {"CHAT_ACCEPT"});
    // A member who has just been accepted is the last one in the list.
    const uint32_t recruit = corps().members.back()->role_id;
    lobby().enterMyLegionUI();
    game.settle();
    // Puts a name into the founding draft by hand. After the player has left, the name field must
    // be empty, so this draft must have been cleared by then.
    host().currentCreateLegionName = "Leftover";

    const uint32_t unwanted = memberWith(MEMBER);
    act(game, unwanted, "out_button");
    press(game, {"yes"});
    EXPECT_FALSE(corps().member(unwanted));
    act(game, memberWith(AUCTIONEER), "down_button");
    // One press raises the recruit by one rank, so he passes through these posts in this order,
    // and his row must show the new post each time.
    for (const ARMY_ACCESS post : {ADDONLY, KICKADD, MANAGER, AUCTIONEER}) {
        act(game, recruit, "elevate_button");
        EXPECT_EQ(game.text(rowOf(game, recruit) + "/list_duty_text"), Corps::getDutyString(num(post)));
    }
    // The step after auctioneer would make him founder. It needs a confirmation, and until then
    // the player must keep his own rank.
    act(game, recruit, "elevate_button");
    game.see("ARMY_TRANSFER_FOUNDER_CONFIRM");
    EXPECT_TRUE(Corps::isLegionFounder());
    press(game, {"yes"});
    // With the handover, the player drops to auctioneer and loses the right to edit the legion or
    // the man who now ranks above him.
    EXPECT_TRUE(Corps::isLegionAuctioneer());
    EXPECT_FALSE(game.sees("information_board/edit_button"));
    EXPECT_FALSE(game.sees(rowOf(game, recruit) + "/edit_button"));

    // A member one rank below the player can only be demoted. A touch outside the panel closes it.
    press(game, {rowOf(game, memberWith(MANAGER)) + "/edit_button"});
    EXPECT_TRUE(game.sees("edit_small/down_button"));
    EXPECT_FALSE(game.sees("elevate_button") || game.sees("out_button"));
    game.pressAt({10, 300});
    EXPECT_FALSE(game.sees("edit_small"));

    // Goes back to the top of the list before the button for leaving is used.
    scroll(game, "list", 0);
    game.hall().fault<XMO_Army_Part>(Fault::Refuse);
    // The first "yes" confirms the question, the second closes the message about the refusal. The
    // player is still a member then.
    press(game, {"legion_quit_button", "yes", "yes"});
    // Another member leaves after the failed attempt, which shows that the list still follows the
    // hall.
    legions(game).leave(roleOf(game, memberWith(MEMBER)));
    game.settle();
    expectRowsOfCorps();
    press(game, {"legion_quit_button", "yes"});
    EXPECT_EQ(host().mode(), LEGION_CREATE_MODE);
    EXPECT_EQ(host().find<UIInputText>("name_text")->textField()->text(), "");
    backToMain(game);
    EXPECT_FALSE(lobby().backList().back().arguments.has_value())
        << "the back button must not lead to a tab that no longer exists";
}

// The panel with the actions isn't part of the row, so it has to follow it whenever the list
// scrolls or changes.
TEST(LegionScreens, TheActionsStayBesideTheirMember) {
    Game game({.width = 1280, .height = 720, .prepare = withoutSmallTalk});
    openLegion(game);
    const auto& members = corps().members;
    // Searches from index 5 on, so that there are rows above this one. One of those is removed
    // below.
    const uint32_t member =
        (*std::ranges::find(members.begin() + 5, members.end(), num(MEMBER), &Corps::Member::access))
            ->role_id;
    const std::string control = rowOf(game, member) + "/edit_button";
    // Compares the vertical centres and allows a difference of 1. Both views are looked up again
    // each time, since rows may be rebuilt.
    const auto expectTogether = [&] {
        const UIView &panel = *Hands::view("elevate_button")->parent(), &gear = *Hands::view(control);
        EXPECT_NEAR(panel.absCenterPos().y, gear.absCenterPos().y, 1);
    };
    press(game, {control});
    const double before = Hands::view(control)->absCenterPos().y;
    game.wheel(control, 1);
    // Checks 20 times at intervals of 20 ms, because a panel that only catches up at the end would
    // still be seen to lag behind.
    for (int frame = 0; frame < 20; ++frame) game.wait(20), expectTogether();
    // Proves that the list really moved. If it had stood still, the loop above would have passed
    // without testing anything.
    EXPECT_GT(Hands::view(control)->absCenterPos().y, before + 10);
    // With the first member gone, the rows below move up by one, and the open panel must move
    // along with its row.
    legions(game).leave(roleOf(game, members.front()->role_id));
    game.settle();
    expectTogether();
    // Scrolls the row far out of view, where the panel has no place to stay and must close.
    game.wheel(control, -40), game.wait(500);
    EXPECT_FALSE(game.sees("elevate_button"));

    // A member's edit button that is only one third visible can be pressed, too.
    const auto place = std::ranges::find(members, member, &Corps::Member::role_id) - members.begin();
    // Scrolls down by the height of the rows above this one plus a fixed distance, so that the
    // upper edge of the list cuts through the button.
    scroll(game, "list", 122 + double(place) * memberList().heightTemp() + 35);
    game.wait(1000);
    const Box gear = Hands::view(control)->absRect(), list = memberList().scrollbar().absRect();
    // Makes sure that the centre of the button is hidden. Otherwise a press on its visible part
    // would be nothing special.
    ASSERT_LT(gear.y + gear.height / 2, list.y);
    // Aims at the middle of the visible strip, between the list's upper edge and the button's
    // lower edge. With the list at 100 and the button ending at 110, that is 105.
    game.pressAt({gear.x + gear.width / 2, (list.y + gear.y + gear.height) / 2});
    game.see("elevate_button");
    expectTogether();
}

// Two questions are open when the answer no longer matters: the member to be removed leaves by
// himself, and the player is kicked before he confirms that he wants to leave.
TEST(LegionScreens, AQuestionClosesWhenSomebodyElseHasSettledIt) {
    Game game({.width = 1280, .height = 720, .prepare = withoutSmallTalk});
    openLegion(game);
    const uint32_t member = memberWith(MEMBER);
    act(game, member, "out_button");
    game.see("ARMY_KICK_OUT_CONFIRM");
    legions(game).leave(roleOf(game, member));
    game.waitUntilGone("ARMY_KICK_OUT_CONFIRM");

    press(game, {"legion_quit_button"});
    game.see("ARMY_LEAVE_CONFIRM");
    hall::Role& heir = roleOf(game, memberWith(AUCTIONEER));
    // The heir has to be founder before he can kick the player, so the handover comes first.
    legions(game).setAccess(game.role(), heir, num(FOUNDER));
    legions(game).kick(heir, game.role());
    game.waitUntilGone("ARMY_LEAVE_CONFIRM");
}

TEST(LegionScreens, TheRowsFollowTheMembersAndStayWhereTheyWereScrolledTo) {
    Game game({.width = 1280, .height = 720, .prepare = [](Game& game) {
                   withoutSmallTalk(game);
                   // A score high enough to put the player in first place, which the checks of his
                   // own row rely on.
                   hall::Legions::memberOf(ownLegion(game), game.role().id())->exploit_score = 90'000'000;
               }});
    // The page must open without the legion's details and stay empty until a record arrives. The
    // "yes" in the next line closes the message about the refusal.
    game.hall().fault<XMO_Army_ViewInfo>(Fault::Refuse);
    openLegion(game, "yes");
    EXPECT_TRUE(memberList().list().empty());
    hall::Legion& legion = ownLegion(game);
    // Sends the legion's present state from the hall without any request, as after a change made
    // by somebody else.
    const auto sendRecord = [&] { game.role().send(legions(game).recordOf(legion)), game.settle(); };
    sendRecord();
    // The separate row for the player isn't needed while his own row, the first one, is in view.
    // It appears below, once the list is scrolled down.
    EXPECT_FALSE(game.sees("mylist"));

    const auto position = [] { return *memberList().getCurrentScrollStatus().scroller_position; };
    // Called for its effect on the list, not for its result: it brings this row into view, so the
    // position read next isn't the top.
    rowOf(game, corps().members[10]->role_id);
    const auto before = position();
    EXPECT_EQ(game.text("mylist/list_rank_text"), "1");

    // The hall sends a new record of the legion, with one member less and in a different order.
    const uint32_t gone = corps().members[11]->role_id, climber = corps().members.back()->role_id;
    // Edits the hall's list directly, so the number of members must be lowered by hand to match
    // it.
    std::erase_if(legion.members, [&](const auto& member) { return member->role_id == gone; });
    --legion.total_member;
    // More than the player's 90,000,000, so this member takes first place and the player falls to
    // second.
    hall::Legions::memberOf(legion, climber)->exploit_score = 99'000'000;
    sendRecord();
    expectRowsOfCorps();
    EXPECT_EQ(game.text("mylist/list_rank_text"), "2");

    // The panel for editing a member stays open when he leaves the legion, but its buttons then do nothing.
    const uint32_t leaver = corps().members[11]->role_id;
    press(game, {"member_" + std::to_string(leaver) + "/edit_button"});
    legions(game).leave(roleOf(game, leaver));
    // One member leaves and two join before the list settles, so the rows must cope with both
    // kinds of change together. The hall needs at least 300 roles for these indexes.
    legions(game).admit(legion, *game.hall().roles()[299]);
    legions(game).admit(legion, *game.hall().roles()[298]);
    game.settle();
    press(game, {"elevate_button"});
    EXPECT_TRUE(game.requestsOf<XMO_Army_SetAccess>().empty());
    expectRowsOfCorps();
    // Neither the new order nor the changed number of members may scroll the list away from where
    // the player left it.
    EXPECT_NEAR(position(), before, 1);
    game.see(rowOf(game, corps().members.back()->role_id));
    // After scrolling to the last member, the last row must carry the last index, so no row may be
    // left over behind it.
    EXPECT_EQ(memberList().list().back()->index + 1, corps().members.size());

    press(game, {"my_button"});
    EXPECT_TRUE(lobby().has("PersonalInfoUI"));
}

// Takes a player from the search through his application and his time as a plain member to the day
// he is kicked.
TEST(LegionScreens, SearchesAppliesHelpsSeesTheMedalMoveAndIsKicked) {
    Game game({.prepare = alone});
    // The hall removes the player after this time. The test skips the same 120,000 ms near its
    // end.
    legions(game).kickAfterMs = 120'000;
    openLegion(game, "search_button");
    write(game, "search_text/input", "Thirteenchars");
    game.press("search");
    game.see("ARMY_SEARCH_KEYWORD_LONG");
    game.press("yes");
    write(game, "search_text/input", "Zeppelin");
    press(game, {"search"});
    game.see("LEGION_SEARCH_NORESULT");
    write(game, "search_text/input", "iron");
    press(game, {"search", "Iron Wolves", "join_button", "yes"});
    // An application alone doesn't make him a member. The id stays 0 until the hall has accepted
    // him, which the next line waits for.
    EXPECT_EQ(Corps::id(), 0u);
    game.until([] { return Corps::id() != 0; });
    game.settle();
    press(game, {"legion_info/close"});
    game.see("legion2d/Iron Wolves");
    EXPECT_FALSE(game.sees("edit_button")) << "a member without a rank can edit nothing";

    legions(game).askForParts(roleOf(game, memberWith(MANAGER)), 1);
    // Later messages push the request for parts up and out of view, so that the button which leads
    // to it has something to do. A second passes between them.
    for (int line = 0; line < 12; ++line)
        legions(game).post(ownLegion(game), LEGION_MSG_TYPE::CHITCHAT, roleOf(game, memberWith(FOUNDER)),
                           "Hello"),
            game.skip(1000);
    openChat(game, "legion");
    press(game, {"dowm_assist_button"});
    game.wait(1000);
    press(game, {"AllowButton"});
    // One press must send one donation.
    EXPECT_EQ(game.requestsOf<XMO_Army_Assist_BluePrint_Donate_Req>().size(), 1u);
    backToMain(game);

    openLegion(game, "history_button");
    press(game, {"normal_mode"});
    game.see("detailed_mode");

    // Reads the filled part of the medal's bar as it is drawn at this moment, which may still be
    // moving.
    const auto bar = [] { return host().find<UIMask2D>("victory_dot/mask")->value(); };
    // A plain member may open the tab, but the hall refuses to let him change the automatic bids.
    press(game, {"land_button", "btn_autoAuction"});
    game.see("SERVER_ERROR_ARMY_LOW_ACCESS");
    const double before = bar();
    // Moves to another tab, so that the points arrive while the bar isn't in view. The bar must
    // then start from the old value when the player comes back.
    press(game, {"yes", "search_button"});
    legions(game).addMedalPoints(ownLegion(game), LEGION_MEDAL_TYPE::VICTORY, 6000);
    // Pressed without settling, because that would let the movement end before the first reading
    // at 200 ms.
    game.press("land_button");
    game.see("victory_dot");
    game.wait(200);
    const double underWay = bar();
    game.wait(1000);
    const double after = bar();
    EXPECT_TRUE(before < underWay && underWay < after) << before << " " << underWay << " " << after;
    // On the next visit, the bar must show its final value at once instead of moving a second
    // time.
    press(game, {"legion_bar/legion_button"});
    game.press("land_button");
    game.see("victory_dot");
    EXPECT_EQ(bar(), after);

    press(game, {"legion_bar/legion_button"});
    game.skip(120'000);
    game.see("legion_create");
    press(game, {"land_button"});
    // Without a legion the tab can't be opened, and a message explains why.
    game.see("CHAT_NO_LEGION_NO_BONUS");
}

// Enters the territory tab directly. Its data is refused at first, and the page must still work
// after the message has been closed.
TEST(LegionScreens, TheTerritoryTabSwitchesAuctionsAndExplainsItsMedals) {
    Game game({.prepare = withoutSmallTalk});
    game.hall().fault<XMO_Army_ViewInfo>(Fault::Refuse);
    lobby().enterMyLegionUI(PrevLegionStatus{num(LEGION_LAND_MODE)});
    game.settle();
    press(game, {"yes", "btn_autoAuction"});
    // The icon and the hall's record must agree after the change.
    EXPECT_TRUE(game.sees("btn_autoAuction/icon") && ownLegion(game).auto_auction);
    game.hall().fault<XMO_Set_Army_Auto_Auction>(Fault::Refuse);
    press(game, {"btn_autoAuction", "yes"});
    // The refused request must leave the icon as it was, since the hall still has the old setting.
    EXPECT_TRUE(game.sees("btn_autoAuction/icon"));
    press(game, {"victory_dot/query"});
    EXPECT_TRUE(game.text("barGroup2/append_text").starts_with("+20 "));
    game.see("~up to 5 times");

    // The levels of the territory medal start at 20, 60, 140, 280 and 500 points.
    const struct {
        uint32_t points;
        // The second value is for calls with the third argument set. It drops the small step of
        // 0.005, but keeps 0.5 for 100 points, so it isn't cut down to a full level.
        double exact, whole;
    } cases[]{{0, 0, 0}, {20, 0.2, 0.2}, {21, 0.205, 0.2}, {100, 0.5, 0.5}, {500, 1, 1}, {UINT32_MAX, 1, 1}};
    for (const auto& [points, exact, whole] : cases) {
        EXPECT_NEAR(medalFraction(LEGION_MEDAL_TYPE::TERRITORY, points), exact, 1e-9) << points;
        EXPECT_NEAR(medalFraction(LEGION_MEDAL_TYPE::TERRITORY, points, true), whole, 1e-9) << points;
    }
}

TEST(LegionScreens, TheEditPageCopesWithoutAColourAndWithoutALegion) {
    Game game({.prepare = withoutSmallTalk});
    openLegion(game);
    // Changes only the client's copy, to look like a legion with an old badge and no colour. The
    // edit page must open with that.
    corps().info->army_color = nullptr;
    corps().info->icon_info = {};
    corps().info->icon_info.army_icon = 1;
    press(game, {"information_board/edit_button", "browse"});
    game.see("WARNING_OLD_FLAG_DROP");
    // A press anywhere closes the warning. The first "edit_ok" then leaves the badge editor, and
    // the second asks to save the settings.
    press(game, {"anywhere", "edit_ok", "edit_ok"});
    game.see("WARNING_FLAG_CONFIRM");
    game.hall().fault<XMO_Army_SetMode>(Fault::Refuse);
    press(game, {"ok", "yes"});
    // Even without a colour, the request must name one, and that is the basic colour 1.
    EXPECT_EQ(game.requestsOf<XMO_Army_SetMode>().at(0)->army_land_color.at(0)->id, 1u);
    // A new name can arrive while the page is open after a failed save, and it must be shown at
    // once.
    XMO_New_LegionName name;
    name.legion_name = "Still Heard";
    game.role().send(name);
    game.see("Still Heard");

    lobby().enterStoreUI();
    game.settle();
    // The player loses his legion while the shop is in front, so the legion page finds out only
    // when it comes back. It must then be in the mode for founding.
    legions(game).leave(game.role());
    game.role().send(XMO_Army_Part_Succeed());
    game.settle();
    lobby().backUI();
    game.settle();
    EXPECT_EQ(host().mode(), LEGION_CREATE_MODE);
}

// Tests two losses for the settings page and both of its editors: first only the founder's rank,
// then the membership as well.
TEST(LegionScreens, SettingsPagesCloseWhenThePlayerLosesTheLegion) {
    for (const char* page : {"edit_ok", "browse", "change_color"}) {
        SCOPED_TRACE(page);
        Game game({.prepare = withoutSmallTalk});
        const auto open = [&] {
            press(game, {"information_board/edit_button"});
            // "edit_ok" stands for the settings page itself, so no further page is opened for it.
            // Comparing with a std::string compares the characters, not the pointers.
            if (page != std::string("edit_ok")) press(game, {page});
        };
        openLegion(game);
        open();
        hall::Role& heir = roleOf(game, memberWith(MEMBER));
        legions(game).setAccess(game.role(), heir, num(FOUNDER));
        game.settle();
        // Still a member, but without the right to edit, so he is taken to the legion's main page.
        EXPECT_EQ(host().mode(), LEGION_MYLEGION_MODE);

        // Returns the rank, so that the same page can be opened for the second case.
        legions(game).setAccess(heir, game.role(), num(FOUNDER));
        game.settle();
        open();
        legions(game).setAccess(game.role(), heir, num(FOUNDER));
        // Now he has no legion at all, and only the mode for founding one is left.
        legions(game).kick(heir, game.role());
        game.settle();
        EXPECT_EQ(host().mode(), LEGION_CREATE_MODE);
    }
}

// The draft of his own legion loses its purpose when another one takes him in, so an open editor
// must give way to that legion's page.
TEST(LegionScreens, APlayerAcceptedWhileHeFoundsALegionIsTakenToHisNewLegion) {
    for (const char* editor : {"browse", "change_color"}) {
        SCOPED_TRACE(editor);
        Game game({.prepare = alone});
        openLegion(game);
        press(game, {editor});
        legions(game).admit(*legions(game).find(3), game.role());
        game.settle();
        EXPECT_EQ(host().mode(), LEGION_MYLEGION_MODE);
    }
}

// The page is built anew after the visit, so the name, the badge and the colour must come from the
// stored draft.
TEST(LegionScreens, ALegionBeingFoundedIsUnchangedAfterAVisitToTheMail) {
    Game game({.prepare = alone});
    openLegion(game);
    write(game, "name_text", "Moorhens");
    press(game, {"browse", "part_111", "edit_ok", "ok", "change_color", "color_2", "buybutton"});
    // The first round leaves from the founding page, the second from the badge editor, which must
    // be open again after the return.
    for (const bool inAnEditor : {false, true}) {
        if (inAnEditor) press(game, {"browse"});
        press(game, {"mail_button", "back_button"});
        // Closes the editor, because the name field that is checked next belongs to the page
        // behind it.
        if (inAnEditor) press(game, {"edit_ok"});
        EXPECT_EQ(host().currentCreateLegionName, "Moorhens");
        EXPECT_EQ(dynamic_cast<UIInputText&>(*Hands::view("name_text")).textField()->text(), "Moorhens");
        // Stops the test here if there is no draft, since the next line reads through this
        // pointer.
        ASSERT_TRUE(host().currentCreateLegionIcon);
        EXPECT_EQ(host().currentCreateLegionIcon->shape, 111u);
        EXPECT_EQ(host().currentCreateLegionColor, 2u);
    }
}

TEST(LegionScreens, APlayerAcceptedDuringAVisitToTheMailComesBackToHisNewLegion) {
    Game game({.prepare = alone});
    openLegion(game);
    press(game, {"mail_button"});
    legions(game).admit(*legions(game).find(3), game.role());
    // Nobody presses the back button here. The notice about the new legion itself has to bring the
    // player from the mail to the legion page.
    notifications().pushNotification({Notification::JOIN_LEAVE_ARMY, Notification::PRIORITY_HIGH});
    game.until([] { return lobby().currentUIName() == ExhibitionUI::MY_LEGION_STR; });
    game.settle();
    EXPECT_EQ(host().mode(), LEGION_MYLEGION_MODE);
    EXPECT_EQ(lobby().backList().size(), 1u) << "the back button must lead to the main page";
}

// The editor for the notice must not remain in the list of pages to go back to, or a second step
// would be needed to reach the main page.
TEST(LegionScreens, OneStepLeadsBackFromASavedNotice) {
    Game game({.prepare = withoutSmallTalk});
    openLegion(game);
    press(game, {"announcement_button"});
    game.type("Hello");
    press(game, {"ok", "back_button"});
    game.see("main");
}

TEST(LegionScreens, ALegionsNewNameIsPaidForOnAPhone) {
    // Declared before the game that is built from its setup, so it is also destroyed after it.
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup(withoutSmallTalk));
    openLegion(game, "information_board/edit_button");
    press(game, {"edit_button"});
    write(game, "nametext/input", "Moorhens");
    press(game, {"ok"});
    game.see("legion_create/Moorhens");
    // One new name means one payment. The name is already shown in the settings before they are
    // saved with "edit_ok".
    EXPECT_EQ(store.payments, 1);
    press(game, {"edit_ok"});
    game.see("information_board/Moorhens");
}

// The second player has no screen. He is a role with a connection of his own, and his messages are
// handed to the server as if they had come over the network.
TEST(LegionScreens, ASecondPlayerOnTheSameHallTalksAsksToJoinAndIsTakenIn) {
    Game game({.prepare = withoutSmallTalk});
    hall::Hall& hall = game.hall();
    // The hall is used through its server interface here, which receives messages and manages
    // connections. The local name hall doesn't get in the way of the namespace, as a name before
    // :: is looked up only among namespaces and types.
    hall::Server& server = hall;
    hall::Role& guest = hall.create(hall::Role::Veteran);
    // Roles of this kind start in a legion, and he must be free to apply to another one.
    legions(game).leave(guest);
    const auto connection =
        make<hall::ClientConnection>(server, hall::ClientConnection::Carrier{[](Span) {}, [] {}});
    // The connection has to be opened before a role can sign in on it. What is sent to it goes
    // nowhere, since its carrier does nothing.
    server.opened(connection);
    hall.signIn(connection, guest);

    openChat(game, "globle");
    const auto greeting = make<XMO_Chat_Message>();
    greeting->msg_type = 1;
    greeting->msg_matter = "Room for one more?";
    server.received(connection, greeting);
    game.see("Room for one more?");
    int answers = 0;
    // Used only to count. It sees what the server sends, adds 1 for a chat message with this text,
    // and returns a null reference, so nothing is changed.
    server.distort = [&](const XMO_Interface& sent) {
        const auto* said = dynamic_cast<const XMO_Chat_Message*>(&sent);
        answers += said && said->msg_matter == "Just ask";
        return Ref<XMO_Interface>();
    };
    write(game, "news_text", "Just ask");
    press(game, {"news_button"});
    // Removed as soon as the message has gone out, so that later traffic isn't counted. The
    // function also refers to a local variable of this test.
    server.distort = {};
    EXPECT_EQ(answers, 2) << "both players must get the message";

    const auto application = make<XMO_Army_Join>();
    application->army_id = Corps::id();
    press(game, {"ChatUI/legion", "CHAT_REFUSE"});  // refuses an earlier request by a bot
    // Arrives after the older request has been refused, so the only one left to accept is the
    // guest's.
    server.received(connection, application);
    game.wait(1000);
    press(game, {"CHAT_ACCEPT"});
    // The hall must have entered the guest in the player's legion. The page is opened afterwards
    // to see whether the client shows him, and as online.
    EXPECT_EQ(guest.profile.army_id, Corps::id());
    lobby().enterMyLegionUI();
    game.settle();
    game.see(rowOf(game, guest.id()) + "/online");

    // The guest leaves by his own request, and his row must disappear while the player is looking
    // at the list.
    server.received(connection, make<XMO_Army_Part>());
    game.waitUntilGone("member_" + std::to_string(guest.id()));
    server.closed(connection);
}

}  // namespace
