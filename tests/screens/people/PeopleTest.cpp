/*
 * Follows a player through the screens about people: profiles, legion dialogs, the history of
 * battles, the introductions and his own page with name, signature and elite levels. Most tests
 * press the buttons a player would press and compare labels with the records of the hall that runs
 * beside the client. Some change those records or replace an answer of the hall first, to bring
 * about a rare state. Helpers at the top reach the last dialog opened and take the player out of
 * his legion, which has to happen before he can join another.
 */
#include <gtest/gtest.h>

#include "data/PlayerCodes.h"
#include "data/TankData.h"
#include "game/legion/Corps.h"
#include "game/offers/VipManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/rankings/TopListManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/NoticeMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/ProfileSheet.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/RecordingPhone.h"
#include "ui/widgets/native/UIImage2D.h"

namespace {

constexpr uint32_t OwnLegion = hall::Legions::VeteransLegion, OpenLegion = 2, ClosedLegion = 4,
                   ChoosyLegion = 5;
const std::vector<std::string> None;

// Returns the first role in the legion's list. The legion must exist and have a member, as neither
// is checked.
hall::Role& founderOf(Game& game, uint32_t legion) {
    return *legions(game).rolesOf(*legions(game).find(legion)).front();
}
UIView& dialog() { return *views().dialogViews().back(); }
size_t dialogs() { return views().dialogViews().size(); }

void leaveLegion(Game& game) {
    legions(game).leave(game.role());
    game.settle();
}

TEST(People, WritesNumbersAsPeopleRead) {
    // The last digit decides the ending, except after 11, 12 and 13: 21 is "21st", but 11 and 112
    // take "th".
    for (const auto& [number, text] : {std::pair{0u, "0th"},
                                       {1, "1st"},
                                       {2, "2nd"},
                                       {3, "3rd"},
                                       {4, "4th"},
                                       {11, "11th"},
                                       {13, "13th"},
                                       {21, "21st"},
                                       {22, "22nd"},
                                       {112, "112th"}})
        EXPECT_EQ(ordinal(number), text);
    // No shots give "0%" without a division by zero. A result without a fraction loses its ".0", 1
    // of 2,000 is 0.05 and is rounded up to 0.1, and the last pair would overflow 32 bits if it
    // were multiplied by 100 first.
    for (const auto& [hits, shots, text] : {std::tuple{5u, 0u, "0%"},
                                            {1, 3, "33.3%"},
                                            {2, 3, "66.7%"},
                                            {1, 2, "50%"},
                                            {1, 2000, "0.1%"},
                                            {4'000'000'000, 4'000'000'000, "100%"}})
        EXPECT_EQ(ProfileSheet::accuracy(hits, shots), text);
    // The way is divided by 1,000 and rounded to one decimal, so 12,345 gives 12.3 and 999 gives
    // 1.0. The largest value also checks the commas between thousands.
    for (const auto& [way, text] :
         {std::pair{0u, "0.0"}, {12'345, "12.3"}, {999, "1.0"}, {UINT32_MAX, "4,294,967.3"}})
        EXPECT_EQ(ProfileSheet::distance(way), text);
}

TEST(People, FromALineOfChatToItsWriterHisLegionAMemberAndBack) {
    Game game({.prepare = withoutSmallTalk});
    hall::Role& bot = founderOf(game, OpenLegion);
    const hall::Legion& legion = *legions(game).find(OpenLegion);
    openChat(game, "globle");
    game.hall().part<hall::Chat>().say(bot, "Anyone for a round?");
    game.wait(1500);
    const UIView* newest = Hands::view("body/statsButton");
    // The lines share one name, so they are visited by index until there is none left. The one
    // highest on the screen is the newest, whatever its index is.
    for (int i = 1; const UIView* line = Hands::view("body[" + std::to_string(i) + "]/statsButton"); ++i) {
        if (line->absY() < newest->absY()) newest = line;
    }
    game.pressAt(newest->absCenterPos());
    game.press("CHECK_INFO_PLAYER");
    EXPECT_EQ(game.text("Personal_info/name_text"), bot.profile.nickname);
    EXPECT_EQ(game.text("war_text"), LTNumber(bot.profile.total_war_count));
    EXPECT_EQ(game.text("legion_text"), legion.army_name);
    // The profile was opened from the chat, so there is no dialog to go back to.
    EXPECT_FALSE(game.sees("Personal_info/back_button"));

    game.press("legiondetail_button");
    EXPECT_EQ(game.text("legion_name_text"), legion.army_name);
    // The legion's dialog takes the place of the profile instead of lying on top of it.
    EXPECT_EQ(dialogs(), 1u);
    const auto best =
        std::ranges::max(legion.members, {}, [](const auto& one) { return one->exploit_score; });
    game.press("legion_list_button_0");
    EXPECT_EQ(game.text("Personal_info/name_text"), game.hall().find(best->role_id)->profile.nickname);
    game.see("CHECK_INFO_LEGION_POPUP");
    // A profile that was opened from the legion's dialog offers the way back but no button to the
    // legion, so the dialogs can't lead round in a circle.
    EXPECT_FALSE(game.sees("legiondetail_button"));
    game.press("Personal_info/back_button");
    game.see("join_button");
    game.press("legion_info/close");

    enterPersonalInfoUI(bot.id(), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
    game.see("legiondetail_button");
    game.settle();
    game.pressAt({20, 600});  // outside the dialog, which closes it
    EXPECT_EQ(dialogs(), 0u);
}

TEST(People, AClashListsTheMembersByCupsAndTheHistoryOpensOneBattleAtATime) {
    Game game;
    enterLegionInfoUI(OwnLegion, LEGION_INFO_TYPE::LEGION_VS_LEGION);
    // In this mode the list is sorted by cups and not by the score, so the first row must be the
    // member with the most cups.
    const auto best = std::ranges::max(legions(game).find(OwnLegion)->members, {},
                                       [](const auto& one) { return one->lvl_cup; });
    EXPECT_EQ(game.text("legion_list_button_0/list_name_text"),
              game.hall().find(best->role_id)->profile.nickname);
    EXPECT_FALSE(game.sees("join_button"));
    // A legion without a rank would be written as "0th".
    EXPECT_FALSE(game.text("legion_vs_legion_text").ends_with(" 0th"));
    game.drag("legion_list_button_3", {0, -100});
    game.settle();
    // A drag that starts on a member must scroll the list and not count as a press. Opening a
    // profile would have asked the hall for his record.
    EXPECT_TRUE(game.requestsOf<XMO_State_Get_Data>().empty());

    game.press("legion_history_button");
    game.press("normal_mode[0]");
    const UIViews rows = dialog().find("content")->children();
    const auto row = [&](size_t i) { return *std::next(rows.begin(), ptrdiff_t(i)); };
    // The height of the open row is kept, to show below that the row shrinks when another one
    // opens.
    const double open = row(0)->height();
    game.press("normal_mode[0]");  // opens the second battle, which closes the first
    EXPECT_LT(row(0)->height(), open);
    EXPECT_TRUE(row(1)->find("detailed_mode")->visible());
    // The third row must follow directly below the open second one. Four units are left for the
    // gap between them.
    EXPECT_NEAR(row(2)->y(), row(1)->y() + row(1)->height(), 4);
    game.press("legion_history/close");
    game.see("legion_history_button");
}

TEST(People, JoiningIsRefusedAwaitedOrGrantedAndEndsOnTheLegionsPage) {
    Game game;
    leaveLegion(game);
    enterLegionInfoUI(ClosedLegion, LEGION_INFO_TYPE::SCORE);
    // The closed legion refuses at once, and the player stays without one.
    game.press("join_button");
    game.see("SERVER_ERROR_ARMY_CLOSED");
    game.press("yes");

    enterLegionInfoUI(ChoosyLegion, LEGION_INFO_TYPE::SCORE);
    game.settle();
    game.press("join_button");
    game.see("ARMY_JOIN_WAITTINGRESPONSE");
    game.press("yes");
    // This legion first answers that the request is waiting, and the admission comes later, so the
    // test waits until the client knows its new legion.
    game.until([] { return Corps::id() == ChoosyLegion; });
    game.waitUntilGone("join_button");
    game.press("legion_info/close");
    // The legion's page opens only after the dialog is closed.
    game.until([] { return lobby().has(MyLegionPage.name); });

    lobby().enterMainUI();
    // The player belongs to a legion by now and has to leave it before he can join the next.
    leaveLegion(game);
    enterLegionInfoUI(OpenLegion, LEGION_INFO_TYPE::SCORE);
    game.press("join_button");
    game.see("ARMY_JOIN_LEGION_PASSED");
    game.press("yes");
    game.until([] { return lobby().has(MyLegionPage.name); });
    game.settle();
    EXPECT_EQ(Corps::id(), OpenLegion);
    EXPECT_FALSE(game.sees("legion_info"));
    game.press("back_button");  // there was only one notification, so the page must not open again
    game.wait(3000);
    EXPECT_FALSE(lobby().has(MyLegionPage.name));
}

TEST(People, ARecordOfUnknownThingsIsShownWithoutThem) {
    Game game;
    constexpr uint32_t Unknown = 4'000'000'000;
    // Takes the place of the hall's own answer. The id that was asked for is returned as the role
    // and also as the league, so the loop below chooses the league through the player it opens.
    game.hall().on<XMO_State_Get_Data>([&](hall::Role& role, const XMO_State_Get_Data& asked) {
        XMO_State_Data data;
        data.role_id = data.main_group = asked.role_id;
        data.army_id = OpenLegion;
        data.rank_level = data.tank_model = data.vip_level = data.secondary_group = Unknown;
        role.send(data);
    });
    for (const uint32_t league : {1u, Unknown}) {
        enterPersonalInfoUI(league, PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
        game.settle();
        // Parts that have no picture must be absent, and the rest of the sheet must still be
        // without flaws.
        EXPECT_FALSE(game.sees("Personal_info/rank_flag") || game.sees("tank_photo"));
        EXPECT_EQ(game.flaws(), None);
        game.press("Personal_info/close");
    }

    legions(game).post(ownLegion(game), XMO_NewLegionTeamResultMsg());  // a result without an opponent
    enterLegionInfoUI(OwnLegion, LEGION_INFO_TYPE::SCORE);
    game.press("legion_history_button");
    game.press("normal_mode");
    game.see("detailed_mode");
    EXPECT_FALSE(game.sees("detailed_mode/army_0"));
}

TEST(People, TheHistoryPageShowsTheTanksOrSaysWhyItIsEmpty) {
    Game game;
    openLegion(game, "history_button");
    const auto& newest = *corps().legion_history_messages->msg_list.back();
    const UIView& row = *Hands::view("normal_mode")->parent();
    // A closed row has a height of 42 plus 41 for each legion in the battle, so two legions make
    // 124.
    EXPECT_EQ(row.height(), 41 * double(newest.armys.size()) + 42);
    game.press("normal_mode");
    EXPECT_EQ(game.text("detailed_mode/own/member_0"), newest.member.front()->role_nickname);
    EXPECT_EQ(game.text("detailed_mode/own/tank_name_0"),
              LTString(Labels::getTankNameByModelId(newest.member.front()->tank_model)));
    game.press("detailed_mode");
    game.waitUntilGone("detailed_mode");

    leaveLegion(game);
    game.press("search_button");
    game.press("history_button");
    game.see("CHAT_NO_LEGION_NO_BONUS");
    // The reason for the empty page depends on whether the bonus for joining is still to be had.
    // The page is left and entered again to show the other text.
    me().xAttributeInfo()->has_join_army_bonus = 0;
    game.press("search_button");
    game.press("history_button");
    game.see("~" + LTString("RANK_3"));
}

TEST(People, TheIntroductionsShowTheSeasonsLeaguesAndTheOwnRank) {
    Game game;
    auto& season = topLists().legionVsLegionToplist = make<XMO_LegionVsLegionList_Response>();
    // The leagues are added out of order, so their places on the screen can't simply come from the
    // order of the list.
    for (const uint32_t group : {3, 1, 2})
        season->group_list.emplace_back(make<XMO_LegionVsLegionGroup_Ceil>())->group = group;
    enterLegionVsLegionIntroduceUI();
    game.see("~in 3 leagues");
    const auto column = [](int group) { return dialog().find("group_info_item_" + std::to_string(group)); };
    // The columns stand 216 apart, with the highest league on the left: 3, 2, 1. A league that the
    // season doesn't have stays hidden.
    EXPECT_EQ(column(1)->x() - column(2)->x(), 216);
    EXPECT_EQ(column(1)->x() - column(3)->x(), 432);
    EXPECT_FALSE(column(4)->visible());
    game.press("close");

    // Ranks 0 and 3 need no scrolling. For rank 8 the list moves by 8 - 4 = 4 rows of 66, which is
    // 264.
    for (const auto& [rank, scrolled] : {std::pair{0u, 0.0}, {3, 0}, {8, 4 * 66}}) {
        enterRankIntroduceUI(rank);
        game.settle();
        EXPECT_EQ(dialog().find("content")->y(), -scrolled) << rank;
    }
    enterRankIntroduceUI(999);
    game.settle();
    // An unknown, far too high rank scrolls no further than the end. The last row then meets the
    // lower edge of the visible 395, so a content of 1,000 would stand at -605.
    EXPECT_EQ(dialog().find("content")->y(), 395 - dialog().find("content")->height());
}

// --- The own profile ---

void rename(Game& game, const std::string& name, bool isFree) {
    game.press("edit_button");
    game.press("nametext");
    // The note about a free change must be shown exactly when the change costs nothing.
    EXPECT_EQ(game.sees("FREE_NAME"), isFree);
    game.type(name);
    game.press("ok");
    game.settle();
}

TEST(Profile, CupsCountDownTheSignatureChangesAndTheEliteLevelsAreSteppedThrough) {
    // The cup for land runs out in 600 seconds. Some of that time passes before the page is read,
    // so it starts with "9m", and with "8m" a minute later.
    Game game({.width = 1280, .height = 800, .prepare = [](Game& game) {
                   game.role().profile.person_cup = 2;
                   game.role().profile.land_toplist_cup = 1;
                   game.role().savedNumber("land cup until") = game.hall().now() + 600;
               }});
    game.press("top_user_button");
    game.settle();
    EXPECT_EQ(game.text("person_cup/time"), topLists().getSeasonEndTimeFormat());
    EXPECT_FALSE(game.sees("diamond_cup/time"));
    EXPECT_TRUE(game.text("land_war_cup/time").starts_with("9m"));
    game.skip(60'000);
    EXPECT_TRUE(game.text("land_war_cup/time").starts_with("8m"));

    // At this window size the sheet is enlarged by 1.25, from 934 to 1,167.5.
    EXPECT_EQ(Hands::view("sheet")->width(), 934 * 1.25);
    game.press("signature_button");
    game.press("nametext");
    game.type("Mind the mud");
    game.press("ok");
    game.settle();
    EXPECT_EQ(game.text("signature"), "Mind the mud");
    // Another player's record arrives while the player's own page is open.
    hall::Role& other = founderOf(game, OpenLegion);
    other.savedRecord<XMO_Sign_Info_Change>().sign_info = "His words";
    enterPersonalInfoUI(other.id(), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
    game.see("His words");
    game.press("Personal_info/close");
    // Confirming without typing must keep the player's own words. If the editor had been filled
    // from the record that arrived last, it would now save those of the other player.
    game.press("signature_button");
    game.press("ok");
    game.settle();
    EXPECT_EQ(game.text("signature"), "Mind the mud");
    game.press("rankdetail_button");
    game.press("rank_introduce/close");

    game.press("vip_button");
    const VipManager& elite = vip();
    // Two neighbouring levels are shown side by side, and higher is the one on the right. The left
    // button stops at the pair of 1 and 2, the right one when the highest level is reached, and
    // the mark of the own level moves with the pair.
    const auto expectPair = [&](uint32_t higher) {
        EXPECT_EQ(game.text("right_lv"), "ELITE LEVEL " + std::to_string(higher));
        EXPECT_EQ(game.sees("left_lv/own"), higher - 1 == elite.vip_level());
        EXPECT_EQ(game.sees("right_lv/own"), higher == elite.vip_level());
        EXPECT_EQ(lobby().find<UIButton2D>("vip_left_button")->isDisabled(), higher == 2);
        EXPECT_EQ(lobby().find<UIButton2D>("vip_right_button")->isDisabled(), higher == elite.max_level());
        EXPECT_EQ(game.flaws(), None);
    };
    // The page opens with the own level on the left. From level 4 the first pair is 4 and 5; the
    // loops then step down to 1 and 2 and up to the end, checking each pair on the way.
    uint32_t level = elite.vip_level() + 1;
    for (expectPair(level); level > 2; expectPair(--level)) game.press("vip_left_button");
    for (; level < elite.max_level(); expectPair(++level)) game.press("vip_right_button");

    EXPECT_FALSE(game.sees("vip_buy_time_button"));
    game.press("vip_add_time_button");
    game.see("ELITE_IAP_ACTIVATE");
    game.press("back_button");
    game.see("vip_left_button");  // the tab that was open before
    game.press("back_button");
    game.see("main");
}

TEST(Profile, OnlyThePlayersOwnTankWearsWhatHeHasBought) {
    Game game;
    hall::Role& other = founderOf(game, OpenLegion);
    // Returns the name of the image behind a view. The cast to a reference throws if the view is
    // of another kind, so a wrong path can't pass unnoticed.
    const auto photo = [](const char* sign) {
        return dynamic_cast<const UIImage2D&>(*Hands::view(sign)).imagename();
    };
    game.press("top_user_button");
    game.settle();
    const std::string own = photo("tank_photo");
    // The name of the picture ends with " in " and the number of the pattern that the tank wears.
    EXPECT_TRUE(own.ends_with(" in " + std::to_string(OwnedTanks::defaultTank()->defaultPatternID()))) << own;
    enterPersonalInfoUI(other.id(), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
    game.see("Personal_info/close");
    game.settle();
    const std::string others = photo("Personal_info/tank_photo");
    // The other player's tank is shown without a pattern, so that part of the name must be
    // missing.
    EXPECT_EQ(others.find(" in "), std::string::npos) << others;
}

TEST(Profile, ItsLegionButtonStepsBackToTheLegionsPageThatLiesBehind) {
    Game game;
    game.press("top_user_button");
    game.press("legiondetail_button");
    game.see("legion_bar");
    game.press("top_user_button");
    // The profile and the legion's page replace each other instead of piling up. One step back
    // therefore leads to the main page, whichever of the two was opened first.
    game.press("back_button");
    game.see("main");

    openLegion(game);
    game.press("top_user_button");
    game.press("legiondetail_button");
    game.see("legion_bar");
    game.press("back_button");
    game.see("main");
}

TEST(Profile, TheTipLeadsToAFreeNewNameAndTheNextIsPaidFor) {
    PhoneStore store(DeviceKind::Android);
    // Nine battles are already counted, so the next one is the tenth, which brings the tip.
    Game game(store.setup([](Game& game) { game.role().profile.total_war_count = 9; }));
    Fight(game, {.calm = true}).leave();  // the hall sends the tip after the tenth battle
    lobby().enterBottomUI();              // the tip is shown on this page only
    game.see("DIALOG_NEED_SHOW_STATISTICS");
    game.press("anywhere");
    game.press("top_user_button");
    game.see("TIPS_CHANGE_NAME");
    game.press("anywhere");
    game.settle();
    // At this step of the tutorial the signature button must do nothing. The tap goes to its place
    // on the screen, and no dialog may open.
    game.pressAt(Hands::view("signature_button")->absCenterPos());
    EXPECT_EQ(dialogs(), 0u);

    // The number of payments is the total so far: none after the first name, one after the second.
    // It also tells rename whether the change is free.
    for (const auto& [name, payments] : {std::pair{"Ferrule", 0}, {"Gudgeon", 1}}) {
        rename(game, name, payments == 0);
        game.wait(1000);
        EXPECT_EQ(game.text("sheet/name_text"), name);
        EXPECT_EQ(store.payments, payments);
    }
}

TEST(Profile, TheTipIsKeptFromWhoHasChangedHisNameMeanwhile) {
    Game game;
    // The hall's message arrives now, but the tip is shown only on the page entered below. In
    // between, the player changes his name on his own.
    game.role().send(XMO_Guide_Personal_Info{});
    game.press("top_user_button");
    rename(game, "Ferrule", true);
    game.press("back_button");
    lobby().enterBottomUI();
    game.wait(3000);
    EXPECT_FALSE(game.sees("DIALOG_NEED_SHOW_STATISTICS"));
}

TEST(Profile, TheGameServiceAsksForASignInOnAPhoneOnly) {
    {
        // The inner block ends this game before the next one is built.
        Game desktop;
        desktop.press("top_user_button");
        EXPECT_FALSE(desktop.sees("gamecenter_button"));
    }
    RecordingPhone phone;
    Game game(phone.setup(DeviceKind::Android, "com.pennaril.brakmoor.android.rovuruva"));
    game.press("top_user_button");
    // Nobody has signed in on this phone, so the button must lead to the request to do so.
    game.press("achievement_button");
    game.see("SERVER_ERROR_NOT_LOGIN_GOOGLE");
}

}  // namespace
