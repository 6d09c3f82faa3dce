/*
 * Follows a battle's outcome from the results page over ranking, rank-up, chest and legion pages
 * to the lobby. A test prepares the role in the simulated hall, then lets winABattle produce a
 * result, often edited by a callback before the client gets it, or plays a Fight on the simulated
 * server. What the client shows is then compared with the hall's profile or the battle's own
 * counters, so that rewards which are lost, doubled or wrongly added up are noticed. The last
 * tests check single parts: the rank-up page, the loading screen of two legions and the gold leaf
 * animation.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/BattleInfo.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goods/Good.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Legions.h"
#include "screens/results/GoldLeaf.h"
#include "tests/fixture/ResultPage.h"
#include "tests/fixture/WarWays.h"
#include "ui/core/UIViewManager.h"
#include "ui/widgets/text/UIText.h"

using enum BATTLE_TYPE;

namespace {

bool isOn(const char* page) { return lobby().currentUIName() == page; }

// The highlight must appear by itself; this helper doesn't open the chest. It returns only when
// the highlight is gone, so callers can press the page behind it at once.
void takeHighlight(Game& game) {
    game.see("highlight");
    game.wait(3000);
    game.pressAt({20, 400});
    game.waitUntilGone("highlight");
}

// Compares the client's copy of the player with the hall's record. A reward that the client forgot
// or applied twice makes the two differ, which is why tests call this at the end of their way.
void expectTheHallsTotals(Game& game) {
    const XMO_Attribute_Info_200 &shown = *me().xAttributeInfo(), &kept = game.role().profile;
    EXPECT_EQ(std::tuple(shown.money, shown.fund, shown.exploit, shown.level, shown.rank_level),
              std::tuple(kept.money, kept.fund, kept.exploit, kept.level, kept.rank_level));
}

// Returns the ranks in the list from top to bottom, with the player's in brackets.
std::string places() {
    // Keying by y sorts the rows by their position on the screen, whatever their order among the
    // children. Rows at the same height would replace each other, so the list should be read while
    // it isn't moving.
    std::map<double, std::string> rows;
    for (const auto& row : Hands::view("game_result_rank")->children()) {
        // Children without a rank text are no rows and are skipped. The player's row is recognised
        // by its hidden background, which gives texts such as "7 8 9 [10]".
        if (const auto place = row->find<UIText>("rankingtext"))
            rows[row->y()] = row->find("background")->visible() ? place->text() : "[" + place->text() + "]";
    }
    std::string all;
    for (const auto& [y, place] : rows) all += (all.empty() ? "" : " ") + place;
    return all;
}

// Reads an amount that is drawn as pictures. Returns 0 if there is none.
int64_t amountIn(const Node& node) {
    // The amount is part of the node's name: "=1,250" loses its sign and its comma and gives 1250.
    if (node.name.starts_with('=')) {
        std::string digits = node.name.substr(1);
        std::erase(digits, ',');
        return std::stoll(digits);
    }
    // A group counts as the sum of everything below it, so "=40" beside "=1,200" gives 1240. Nodes
    // which are neither an amount nor a group add 0.
    int64_t sum = 0;
    if (const auto* group = dynamic_cast<const NodeGroup*>(&node)) {
        for (const auto& child : group->children()) sum += amountIn(*child);
    }
    return sum;
}
// A missing view and one that isn't a text both give 0, because dynamic_cast turns them into null.
// Callers may therefore add up rows that a battle type doesn't show.
int64_t amountIn(const std::string& sign) {
    const auto* text = dynamic_cast<const UIText*>(Hands::view(sign));
    return text ? amountIn(*text->container()) : 0;
}

}  // namespace

TEST(Results, LeadFromTheBattleOverClimbRankUpAndChestToTheLobby) {
    Game game({.prepare = [](Game& game) {
        oneWinFromTheChest(game);
        hall::Role& role = game.role();
        // Puts the player one point below the next rank, so any score from the battle raises him.
        // With 120 points and the next rank at 500, he gets 379 and stands at 499. The cast makes
        // the subtraction signed and 64 bits wide.
        role.change(REWARD_TYPE::SCORE, 0, int64_t{role.profile.exploit_next} - role.profile.exploit - 1);
    }});
    // Read before the battle, since the win changes the profile.
    const uint32_t rank = game.role().profile.rank_level;
    winABattle(game);
    EXPECT_EQ(game.text("kills_text"), "1");
    EXPECT_EQ(game.text("destroyavg_text"), "0%") << "no shot was fired";
    game.see("result_icon_win");
    game.see("ARMY_SEASON");
    game.see("RANK_" + std::to_string(rank + 1));
    game.press("bottom_btn");
    // The rank-up dialog has to be gone completely, or the next press could meet it instead of the
    // page.
    game.until([] { return views().dialogViews().empty(); });

    game.press("continue_button");
    EXPECT_TRUE(isOn(ExhibitionUI::GAMERESULTFRAME_UI_STR))
        << "the chest must be opened before the page is left";
    takeHighlight(game);
    game.until([] { return isOn(ExhibitionUI::BOTTOM_UI_STR); });
    expectTheHallsTotals(game);
}

TEST(Results, MoveThePlayerFromHisOldPlaceToHisNewOne) {
    struct Case {
        uint32_t from, to;
        const char *before, *after;
    };
    // Before the movement, the player's row carries his old number and the others stand as if he
    // had not passed them: from 10 to 7, the rows 8, 9 and 10 first read 7, 8 and 9. An old place
    // far outside the list, like 500, stands at its end. An old place of 0 means there was none,
    // so nothing moves.
    for (const Case& each : {Case{10, 7, "7 8 9 [10]", "[7] 8 9 10"},
                             {500, 7, "7 8 9 [500]", "[7] 8 9 10"},
                             {8, 10, "7 [8] 9 10", "7 8 9 [10]"},
                             {0, 8, "7 [8] 9 10", "7 [8] 9 10"}}) {
        Game game;
        winABattle(game, TEAM_MULTI_PLAY_TYPE, [&](XMO_GameResult_200& result) {
            result.role_old_serial = each.from, result.role_new_serial = each.to;
            // The result holds only the final places 7 to 10; the client must work out the earlier
            // order itself. The bonus list is emptied so that no rank-up comes between.
            result.rank.clear();
            result.level_up_bonus_list.clear();
            for (uint32_t place = 7; place <= 10; ++place) {
                auto& row = *result.rank.emplace_back(make<XMO_GameResult_200_rank_rank_list>());
                row.serial_number = place, row.role_id = place == each.to ? game.role().id() : 0;
            }
        });
        game.see("game_result_rank");
        EXPECT_EQ(places(), each.before);
        // Read only after the rows have finished changing places.
        game.wait(1700);
        EXPECT_EQ(places(), each.after);
        game.waitUntilGone("game_result_rank");
    }
}

TEST(Results, APressBesideTheRankingSendsItAwayAndCounts) {
    for (const int64_t heldMs : {0, 100}) {  // on a slow machine, a whole click may fall into one frame
        SCOPED_TRACE(heldMs);
        // With 0 here, the tip about the chest would come up first and hold back the ranking; see
        // ExplainTheChestAtTheFirstWin.
        Game game({.prepare = [](Game& game) { game.role().savedNumber("wins with a step") = 1; }});
        winABattle(game, TEAM_MULTI_PLAY_TYPE,
                   [](XMO_GameResult_200& result) { result.level_up_bonus_list.clear(); });
        game.see("game_result_rank");
        game.wait(500);
        // The click goes to the stage at the button's coordinates instead of to the button itself,
        // so the ranking that lies over the page has a chance to take it.
        const glm::dvec2 at = Hands::view("continue_button")->absCenterPos();
        for (const auto phase : {PointerEvent::Phase::Down, PointerEvent::Phase::Up}) {
            rt().stage->pointer({PointerEvent::Kind::Mouse, phase, 0, at.x, at.y});
            game.wait(heldMs);
        }
        game.wait(300);
        // One click must do both: send the ranking away and leave the results.
        EXPECT_FALSE(game.sees("game_result_rank") || isOn(ExhibitionUI::GAMERESULTFRAME_UI_STR));
    }
}

TEST(Results, ARiseComesBeforeThePlayerCanGoOn) {
    Game game({.prepare = [](Game& game) {
        hall::Role& role = game.role();
        role.change(REWARD_TYPE::SCORE, 0, int64_t{role.profile.exploit_next} - role.profile.exploit - 1);
    }});
    winABattle(game);
    game.see("game_result_rank");
    game.wait(500);
    // The same press as in the test above, but now a rank-up is due. It must show the rank-up and
    // leave the results page open; only the second press of the button, after the dialog, leads
    // on.
    game.pressAt(Hands::view("continue_button")->absCenterPos());
    game.see("level_up");
    EXPECT_TRUE(isOn(ExhibitionUI::GAMERESULTFRAME_UI_STR));
    game.press("bottom_btn");
    game.press("continue_button");
    game.until([] { return isOn(ExhibitionUI::BOTTOM_UI_STR); });
}

TEST(Results, ALongLeagueEndsBeforeItsReward) {
    Game game({.setUpDevice = [](TestRuntime& device) { device.app.languageCode = "ja"; }});
    winABattle(game, TEAM_MULTI_PLAY_TYPE, withoutRankList);
    const std::string row = "battle_info/bonus_2_";
    const auto league = Hands::view(row + "detail"), reward = Hands::view(row + "text");
    // The reward is aligned to the right, so its text begins at the right edge minus the text's
    // width. With x = 300, a width of 200 and a text of 80, it begins at 420, and the league's
    // name must end before that.
    const double begin =
        reward->x() + reward->width() - reward->getAdaptX(dynamic_cast<const UIText&>(*reward).textWidth());
    EXPECT_LT(league->x() + league->width(), begin) << game.text(row + "detail");
}

TEST(Results, AreAppliedOnceThoughThePlayerComesBackFromTheLegions) {
    Game game({.prepare = oneWinFromTheChest});
    // Without season groups there is no league to name. 4294967295 is what -1 becomes in an
    // unsigned 32-bit number, so seeing it would mean that a missing reward was printed as an
    // amount.
    winABattle(game, LAND_WAR_4V4, [](XMO_GameResult_200& result) { result.season_groups.clear(); });
    EXPECT_FALSE(game.sees("~4294967295") || game.sees("~LEAGUE"))
        << "a league without a reward must have no row";
    game.press("box_button");
    takeHighlight(game);
    game.press("legion_button");
    game.see("left_item_1/name_text");
    // Coming back builds the results page anew. It must neither play the ranking again nor offer
    // the chest a second time, and the final comparison shows whether the gains were added twice.
    game.press("reward_button");
    game.see("bonus_icon");
    game.wait(500);
    EXPECT_FALSE(game.sees("game_result_rank") || game.sees("box_button"));
    game.press("top/back_button");
    game.until([] { return !isOn(ExhibitionUI::GAMERESULTFRAME_UI_STR); });
    expectTheHallsTotals(game);
}

TEST(Results, TheChestIsNotLostWhenItsPagesAreLeftByTheArrow) {
    Game game({.prepare = oneWinFromTheChest});
    winABattle(game, LAND_WAR_4V4, withoutRankList);
    game.press("legion_button");
    game.see("left_item_1/name_text");
    // The chest is still closed here, unlike in the test above. Leaving by the arrow must open it
    // on the way out.
    game.press("top/back_button");
    takeHighlight(game);
    expectTheHallsTotals(game);
}

TEST(Results, ListAllFundThatTheyTotal) {
    struct Case {
        BATTLE_TYPE type;
        // The defaults cover all six rows, so a case names only what differs:
        // {FREE_FAK_DIAMOND_TYPE, 2} adds up the rows 2 to 6.
        int first = 1, last = 6;  // the first and the last row about fund
    };
    for (const auto& [type, first, last] : {Case{FREE_MULTI_PLAY_TYPE, 1, 3},
                                            {TEAM_MULTI_PLAY_TYPE, 1, 3},
                                            {FREE_FAK_DIAMOND_TYPE, 2},
                                            {FREE_FAK_FUND_TYPE},
                                            {LEGION_VS_LEGION_TYPE},
                                            {TANK_SEASON},
                                            {LEGION_ENCOUNTER_TYPE, 1, 3},
                                            {LAND_WAR_3V3V3},
                                            {LAND_WAR_4V4},
                                            {DOMINATION, 3}}) {
        SCOPED_TRACE(num(type));
        Game game;
        winABattle(game, type, withoutRankList);
        game.wait(1500);  // until the amounts have counted up
        // Added for every type, since it counts as 0 where the row doesn't exist.
        int64_t listed = amountIn("landwar_info/bonus_1_2_text");
        for (int row = first; row <= last; ++row)
            listed += amountIn("battle_info/bonus_" + std::to_string(row) + "_text");
        // Guards the comparison below, which two missing texts would also pass with 0 on both
        // sides.
        EXPECT_GT(listed, 0);
        EXPECT_EQ(listed, amountIn("money_text"));
    }
}

TEST(Results, RepeatTheScoreAndTheFundsOfTheBattleWhichPaysWinnersMore) {
    struct {
        BATTLE_TYPE type;
        const char* fundRow;
    } const cases[]{{FREE_MULTI_PLAY_TYPE, "battle_info/bonus_1_text"},
                    {LAND_WAR_4V4, "landwar_info/bonus_1_2_text"}};  // ends at once when a team has won
    for (const auto& [type, fundRow] : cases) {
        SCOPED_TRACE(num(type));
        // Indexed by `wins`: paid[0] is the defeat and paid[1] the victory. Each comes from a
        // fresh Game, so the first can't influence the second.
        int64_t paid[2];
        for (const bool wins : {false, true}) {
            Game game;
            Fight fight(game, {.type = type, .frames = 600, .calm = true});
            arena::Combat& combat = fight.server().combat;
            // The kill and the fund come first, because the scores below can end a land war at
            // once.
            fight.kill(*fight.foes().at(0), fight.fighter());
            combat.reward(fight.fighter(), REWARD_TYPE::FUND, 40);
            // The score goes to the player himself or to all his foes, which decides who wins. The
            // land war also needs battle points for that.
            for (arena::Fighter* winner : wins ? std::vector{&fight.fighter()} : fight.foes()) {
                combat.reward(*winner, REWARD_TYPE::SCORE, 100);
                if (type == LAND_WAR_4V4) combat.reward(*winner, REWARD_TYPE::BATTLE_SCORE, 100);
            }
            fight.playOut();
            game.wait(500);  // the client replays the last frames after the end
            const PlayerStatisticObject& gains = Fight::me().statisticObject;
            // The numbers are copied while the battle is still there; the next press moves on to
            // the results page.
            const int64_t score = gains.score, fund = gains.picked_fund;
            EXPECT_GT(fund, 40);
            game.press("SCORE_CONTINUE");
            game.see("GAMERESULT_TOTAL_SPOILS");
            game.wait(1500);  // until the amounts have counted up
            EXPECT_EQ(amountIn("spoils/rank_text"), score);
            EXPECT_EQ(amountIn(fundRow), fund);
            paid[wins] = amountIn("money_text");
        }
        EXPECT_GT(paid[true], paid[false]);
    }
}

TEST(Results, OfAnEventShowTheBattlePointsOfItsChallenge) {
    Game game({.prepare = [](Game& game) {
        // The hook marks each ticket as belonging to activity 1, so that the battle counts for the
        // challenge.
        game.hall().part<hall::Battles>().onTicket.add(
            [](hall::Role&, arena::Ticket& ticket) { ticket.terms.activity_id = 1; });
    }});
    challenges().getChallenge();
    game.settle();
    // Taken after the challenge has loaded and before the battle. The page must show the
    // difference: a total that goes from 300 to 345 means 45 points.
    const uint32_t before = challenges().quest()->total_score;
    winABattle(game, FREE_FAK_FUND_TYPE, withoutRankList);
    game.wait(1500);  // until the amounts have counted up
    EXPECT_GT(amountIn("point_text"), 0);
    EXPECT_EQ(amountIn("point_text"), challenges().quest()->total_score - before);
}

TEST(Results, AFinalsFoesBearTheSameNamesBeforeInAndAfterIt) {
    Game game({.prepare = shortenBattles});
    reachTheDefence(game);
    // A multiset ignores the order of the members but keeps equal names apart, so two foes with
    // the same name must both appear each time.
    const auto four = [&](const std::string& before, const std::string& after) {
        std::multiset<std::string> names;
        for (int i = 1; i <= 4; ++i) names.insert(game.text(before + std::to_string(i) + after));
        return names;
    };
    game.see("right/members_4/tank_icon");
    const auto announced = four("right/members_", "/name_text");
    game.press("left/members_1");
    game.press("confirm");
    game.see("left/members_4/tank_icon");
    game.press("ready_button");
    decideTheTeamsBattle(game, true);
    std::multiset<std::string> met;
    double points = 0;
    // Read before the scoreboard is left. The player's team adds up both of its counters for the
    // points: 120 + 30 and 50 + 0 make 200. The other team only supplies its names.
    for (const auto& tank : Fight::world().players()) {
        const PlayerStatisticObject& counters = tank->statisticObject;
        if (tank->isSameTeam(Fight::me()))
            points += counters.battle_score + counters.picked_battle_score;
        else
            met.insert(tank->nickname);
    }
    EXPECT_EQ(met, announced);
    game.press("SCORE_CONTINUE");
    game.press("legion_button");
    game.see("right_item_4/name_text");
    EXPECT_EQ(four("right_item_", "/name_text"), announced);
    EXPECT_EQ(std::stod(game.text("left_legion/score_num")), points)
        << "the result must show the same points as the scoreboard";
}

TEST(Results, ExplainTheChestAtTheFirstWin) {
    Game game({.prepare = [](Game& game) { game.role().savedNumber("wins with a step") = 0; }});
    winABattle(game);
    game.see("TECH_BATTLE_TIPS_2");
    EXPECT_FALSE(game.sees("game_result_rank")) << "the ranking must wait until the tip is closed";
    game.press("anywhere");
    game.see("game_result_rank");
}

TEST(LevelUpUI, NamesWhateverTheRiseBrings) {
    Game game;
    const auto rise = make<RankLevelUpInfo>(0, XMO_Level_Up_Bonus_200());
    rise->level_up_type = num(RANK_LEVEL_UP_TYPE::LEVEL);
    rise->bonus_level = 2;
    // The buttons are numbered from 1 in the order of this list, so the order here decides which
    // text belongs to which button below.
    for (const REWARD_TYPE type : {REWARD_TYPE::FUND, REWARD_TYPE::TANK_ELEMENT, REWARD_TYPE::TANK_SKIN}) {
        XMO_Resources_Change& reward = *rise->bonus_list.emplace_back(make<XMO_Resources_Change>());
        reward.type = num(type), reward.id = 3, reward.number = 7;
    }
    enterLevelUpUI(rise);
    game.see("LEVEL_UP_TIPS");
    EXPECT_EQ(game.text("reward_btn_1/text"), "x7");
    EXPECT_EQ(game.text("reward_btn_2/text"), "Apus shard x7");
    EXPECT_EQ(game.text("reward_btn_3/text"), Good(REWARD_TYPE::TANK_SKIN, 3, 1, Good::HOURS).name());
}

TEST(Results, TwoLegionsFaceEachOtherWhileTheirBattleLoads) {
    Game game;
    XMO_Legion_Arena_Fight_Info meeting;
    meeting.battle_type = num(LEGION_VS_LEGION_TYPE);
    meeting.match_army_name = "Moor Guard";
    meeting.new_army_icon = meeting.match_new_army_icon =
        game.hall().part<hall::Legions>().find(1)->new_army_icon;
    game.role().send(meeting);
    game.settle();
    // Fight's constructor goes through the loading, so the screen can be observed only from the
    // hall's update hook. The hook shares ownership of the flag, which therefore lives as long as
    // the hook, and `|=` keeps a single sighting.
    const auto seen = make<bool>(false);
    game.hall().onUpdate.add([seen] { *seen |= Hands::sees("vs_icon") && Hands::sees("Moor Guard"); });
    Fight fight(game, {.type = LEGION_VS_LEGION_TYPE, .calm = true});
    EXPECT_TRUE(*seen);
    game.waitUntilGone("vs_icon");
    fight.leave();

    // The hall announces a battle that never takes place. The next battle must not show its legions.
    meeting.battle_type = num(LEGION_ENCOUNTER_TYPE);
    game.role().send(meeting);
    game.settle();
    // An announcement that was kept after its battle failed to appear would show up while this one
    // loads.
    Fight other(game, {.calm = true});
    game.wait(700);
    EXPECT_FALSE(game.sees("Moor Guard"));
}

TEST(Results, FallingGoldLeafEndsLikeTheRestingOne) {
    TestRuntime runtime;
    const auto falls = make<GoldLeaf>(false), lies = make<GoldLeaf>(true);
    std::vector<Ref<Node>> steps;
    // The comma gathers the steps first and then tests them. The vector is emptied after each
    // frame, so it stays empty as soon as the leaf asks for no further step.
    for (int frame = 0; falls->gatherSteps(steps), !steps.empty(); ++frame) {
        ASSERT_LT(frame, 300) << "the animation never ends, so the page would be redrawn for ever";
        steps.front()->step();
        steps.clear();
    }
    // Both leaves are compared child by child, so they must build their children in the same
    // order. The falling pieces must all be visible in the end.
    for (size_t i = 0; i < lies->size(); ++i) {
        const Node &one = *falls->child(i), &other = *lies->child(i);
        EXPECT_EQ(std::tuple(one.x, one.y, one.rotation, one.scaleY, one.visible),
                  std::tuple(other.x, other.y, other.rotation, other.scaleY, true));
    }
}
