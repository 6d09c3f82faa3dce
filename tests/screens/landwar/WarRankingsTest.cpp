/*
 * Leads the player through the land war's rankings and checks which list is requested and what the
 * page makes of the reply. Some tests read the hall's own records, one replaces the hall's reply
 * with a board built by hand, and one asks the hall for prices without opening a page. The helpers
 * reduce a page to a short text: lastAsked names the latest ranking requested, and arrows tells
 * which of the two arrow buttons can be pressed.
 */
#include <gtest/gtest.h>

#include "game/legion/Corps.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/LandWarFeature.h"
#include "tests/fixture/Boards.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/WarWays.h"
#include "ui/widgets/native/UIButton2D.h"

namespace {

using enum REWARD_TYPE;
using hall::append;

// Returns "P2" if the last request was for the players on lands of level 2, and so on.
std::string lastAsked(const Game& game) {
    // Searches from the newest request backwards and passes over other kinds, because a page may
    // send more than its ranking request.
    for (auto request = game.requests.rbegin(); request != game.requests.rend(); ++request) {
        if (const auto* players = dynamic_cast<const XMO_Land_War_Person_Toplist_Get*>(request->get()))
            return "P" + std::to_string(players->land_type);
        if (const auto* legions = dynamic_cast<const XMO_Land_War_Legion_Toplist_Get*>(request->get()))
            return "L" + std::to_string(legions->toplist_type);
    }
    return "";
}

// Gives "<>" if both buttons can be pressed, and leaves out the sign of a disabled one.
std::string arrows() {
    const auto shown = [](const char* name, const char* sign) {
        return static_cast<UIButton2D*>(Hands::view(name))->isDisabled() ? "" : sign;
    };
    return std::string(shown("StageButton_1", "<")) + shown("StageButton_2", ">");
}

}  // namespace

TEST(WarRankings, ArrowsAndTabsLeadThroughTheSevenRankings) {
    Game game({.prepare = warAt<LAND_WAR_STAGE_TYPE::KNOCKOUT>});
    openWorldMap(game);
    // Legions have four rankings, 1000 for the total and one for each of the levels 3 to 1, while
    // players have just the three levels. Changing tabs keeps the level, except that the total,
    // which players lack, leads to P3.
    const std::pair<const char*, const char*> steps[]{
        {"button_rank", "L1000 <"}, {"persionButotn", "P3 <"}, {"legionButotn", "L1000 <"},
        {"StageButton_1", "L3 <>"}, {"persionButotn", "P3 <"}, {"StageButton_1", "P2 <>"},
        {"legionButotn", "L2 <>"},  {"StageButton_1", "L1 >"}, {"persionButotn", "P1 >"}};
    for (const auto& [button, shown] : steps) {
        game.press(button);
        game.settle();
        EXPECT_EQ(lastAsked(game) + " " + arrows(), shown) << button;
        EXPECT_FALSE(game.sees("help_button[1]")) << "the previous ranking must be closed";
    }
    const auto& own =
        *hall::Legions::memberOf(*game.hall().part<hall::Legions>().of(game.role()), game.role().id());
    // The limits make sure that there are points to find and that they have at most three digits,
    // so that plain digits can be expected on the page. The last step above has left P1 open,
    // which shows the points for small lands.
    ASSERT_GT(own.primary_land_win_point, 0);
    ASSERT_LT(own.primary_land_win_point, 1000);
    EXPECT_TRUE(game.sees("=" + std::to_string(own.primary_land_win_point)));
    game.press("button_map");
    EXPECT_FALSE(game.sees("land_war_rank"));
}

TEST(WarRankings, ThePlayerSeesHisNextTargetAndWhatHeLacksToBeRanked) {
    Game game;
    openWarRanking(game);
    XMO_Land_War_Person_Toplist board;
    board.cur_nickname = "Me";
    board.cur_rank_level = board.require_battle_num = 3;
    board.require_land_win_point = 50;
    // The targets are deliberately out of order, and 999 belongs to another level than the
    // player's.
    for (const auto& [target, level] : {std::pair(777, 3), {333, 3}, {999, 2}}) {
        auto& items = append(board.person_rewards, 0, target, level).person_rewards;
        for (int i = 1; i <= 4; ++i) append(items, DIAMOND, 0, target + i);
    }
    const auto show = [&](uint32_t points, uint32_t battles) {
        board.cur_land_win_point = points, board.cur_battle_num = battles;
        // The reply has to be in place before the page opens, because opening it sends the
        // request.
        answerWith<XMO_Land_War_Person_Toplist_Get>(game, board);
        lobby().enterLandWarRankUI(1, 3);
        game.settle();
    };

    show(333, 2);
    // Four rewards were given for this target, 334 to 337, and the page shows the first three.
    EXPECT_EQ(game.text("next_target"), "NEXT TARGET 333 REWARD 334 335 336");
    EXPECT_TRUE(game.sees("~2/3 battles and 333/50") && game.sees("TW_PERSON_NOT_IN"));
    show(49, 3);
    // Enough battles, but 49 points are one short of the 50 required.
    EXPECT_TRUE(game.sees("requirement"));
    show(778, 3);
    // With 778 points, both targets of level 3 are passed. The 999 must not appear, since it
    // counts for level 2.
    EXPECT_FALSE(game.sees("next_target") || game.sees("requirement") || game.sees("TW_PERSON_NOT_IN"));
    EXPECT_EQ(game.text("mylist/list_rank_text"), "10000+");

    // The hall may send the ranges of ranks in any order. One range has more prizes than fit in a row.
    for (const auto& [first, last, order] :
         {std::tuple(4, 10, 1), {1, 1, 1}, {2, 3, 4}, {2, 3, 2}, {2, 3, 1}, {2, 3, 3}})
        append(board.season_rewards, first, last, FUND, 0, 100 * first + order, order, 3);
    show(778, 3);
    game.press("help_button");
    // A prize's amount is 100 times the first rank of its range plus its order. The range 2-3 has
    // the orders 1 to 4: the row keeps the lowest three, written from 3 down to 1, and drops 204.
    EXPECT_EQ(game.text("land_war_rank_detail/list"), "1-1 101 2-3 203 202 201 4-10 401");
    game.press("TW_RANKING_PERSON_POP_BTN_2");
    EXPECT_EQ(game.text("upLevel"), "333 777");
    game.press("land_war_rank_detail/StageButton_1");
    EXPECT_EQ(game.text("upLevel"), "999");
}

TEST(WarRankings, ALegionsTwoTabsCloseEachOtherAndLetThePlayerJoin) {
    Game game({.device = DeviceKind::Android, .prepare = withoutLegion});
    hall::Legion& legion = *hall::landWarLegions(game.hall(), 2).places[0].who;
    legion.army_mode = hall::Legions::Open;
    // The notice looks like a placeholder and must reach the page unchanged.
    legion.army_notice = "Ask #{roleid}";
    // The last member leads by the points for middle lands, and the first by the total. The name
    // at the top of the list therefore tells which order is in use.
    legion.members.back()->middle_land_win_point = 9000;
    legion.members.front()->high_land_win_point = 20'000;
    const auto nameOf = [&](const auto& member) {
        return game.hall().find(member->role_id)->profile.nickname;
    };

    openWarRanking(game);
    EXPECT_TRUE(game.sees("requirement"));
    lobby().enterLandWarRankUI(2, 2);
    game.see("~up to 2 for each point");
    game.press("list/" + legion.army_name);
    EXPECT_EQ(game.text("announcement"), "Ask #{roleid}");
    // The ranking was opened for level 2, so the members are sorted by their points for middle
    // lands.
    EXPECT_EQ(game.text("user_name"), nameOf(legion.members.back()));

    game.press("land_war_army_info_pop/legion_button");
    game.see("legion_info");
    EXPECT_FALSE(game.sees("land_war_army_info_pop"));
    game.press("land_button");
    EXPECT_EQ(game.text("user_name"), nameOf(legion.members.front()))
        << "the members must now be sorted by their points from all lands";
    EXPECT_FALSE(game.sees("legion_info"));

    game.press("user_name");
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_State_Get_Data>().back()->role_id, legion.members.front()->role_id);
    game.hold(Key::Back);
    game.press("join_army");
    // The legion is open, so the player becomes a member without anyone's approval.
    game.see("ARMY_JOIN_LEGION_PASSED");
    game.press("yes");
    EXPECT_EQ(Corps::id(), legion.army_id);
    game.until([] { return lobby().currentUIName() == ExhibitionUI::MY_LEGION_STR; });
}

TEST(WarRankings, AWonDiscountHoldsForOnePurchase) {
    Game game;
    const auto price = [&] {
        return hall::discounted(game.role(), SALE_TYPE::TANK, hall::WonTankSale.model, 1000);
    };
    EXPECT_EQ(price(), 1000u);
    game.role().change(TANK_SALE, hall::WonTankSale.model, hall::WonTankSale.percent);
    // The won discount takes 40 % off: 1000 becomes 600.
    EXPECT_EQ(price(), 600u);
    // Reports a purchase to the hall without making one, which is enough to use up the discount.
    game.hall().part<hall::GarageTerms>().onBought.tell(game.role(), SALE_TYPE::TANK,
                                                        hall::WonTankSale.model);
    EXPECT_EQ(price(), 1000u);
}
