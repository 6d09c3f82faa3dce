/*
 * Plays the land war from the auction through the knockout and the final to the next season, with
 * the hall as the other side. Most steps go through the screens, while reachStage moves the war on
 * and the hall's records or replies are changed directly where a case would be slow to reach.
 * Results are then read from the screen, from the requests sent and from the hall's records. The
 * order of the stages matters, since a bid leads to the knockout, a battle there to the final, and
 * the final to owning the land. The ReadyRoom tests start in the final, where players gather
 * before the battle.
 */
#include <gtest/gtest.h>

#include "game/landwar/LandWarManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionColorManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/Fuel.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Standings.h"
#include "peers/hall/WarRecords.h"
#include "runtime/base/Strings.h"
#include "runtime/display/Shape.h"
#include "screens/kit/Reward.h"
#include "screens/landwar/WorldMapShapes.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/WarWays.h"

namespace {

using enum BATTLE_PLAY_MODE;
using enum LAND_WAR_STAGE_TYPE;
using Fault = hall::Hall::Fault;

constexpr uint32_t Gullstone = 102, FreeLand = 205, RedKiln = 203, NorthWatch = 301;
constexpr uint32_t Aquila = 2, Vela = 3, Lupus = 6;

// Returns the total of one type of goods in all mails with this title.
uint32_t mailed(Game& game, const std::string& title, REWARD_TYPE type) {
    // Reads the mails as the hall has saved them, so the mail page need not be open. The title is
    // compared as the key, not as translated text.
    uint32_t sum = 0;
    for (const auto& mail : game.role().savedRecord<XMO_MailSystem_Mailist>().mail_list) {
        for (const auto& reward : mail->reward_list)
            sum += mail->text_title == title && reward->reward_id == type ? reward->reward_number : 0;
    }
    return sum;
}

hall::Member& membership(Game& game) {
    // Refers to the hall's own record, so a test can change the points through it. The player must
    // be in a legion, since the result isn't checked for null.
    return *hall::Legions::memberOf(*game.hall().part<hall::Legions>().of(game.role()), game.role().id());
}

std::string amountText(int64_t amount) {
    // Expected amounts get the same form as Good gives them, which matters once an amount is no
    // longer written as plain digits.
    return Good(REWARD_TYPE::FUND, 0, amount, Good::MINUTES).amountText();
}

// Needs the team's battle to be under way, and ends on the battle page with the land war open
// again. The score must be closed and the main state reached first, because the page can't be
// opened from within the battle.
void decideAndReturn(Game& game, bool wins) {
    decideTheTeamsBattle(game, wins);
    game.press("SCORE_CONTINUE");
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    openBattlePage(game, LAND_WAR);
}

// Bids a little more than required. Starts and ends on the main page.
void bidOnTheMap(Game& game, uint32_t land_id) {
    openWorldMap(game);
    selectLand(game, land_id);
    game.press("auction");
    game.press("addButton");
    game.press("confirmButton");
    // Waits until the map confirms the bid before leaving it.
    game.see("TW_MAP_BTN_BTM_5");
    game.press("top/back_button");
}

// Expects the ranking tab to show the legion's and the player's points for lands of middle size. Starts and
// ends on the battle page.
void seePointsInTheRanking(Game& game) {
    hall::Legion& legion = *game.hall().part<hall::Legions>().of(game.role());
    game.press("BENTER_BTN_GOEW");
    game.press("button_rank");
    // The legions' tab opens with the total over all lands, which is ranking 1000.
    game.see("=" + amountText(hall::landWarLegions(game.hall(), 1000).scoreOf(&legion)));
    game.press("persionButotn");
    game.see("persionPannel");
    // The players' tab opens at level 3, so one step to the left leads to level 2, the middle
    // lands.
    game.press("StageButton_1");
    game.see("=" + amountText(membership(game).middle_land_win_point));
    game.press("button_map");
    game.press("button_battle");
}

// Follows one bid through all stages. Every part relies on the state the part before has left
// behind, such as the points, the locked tank and the number of requests, so steps can't be moved
// or removed on their own.
TEST(WarScreens, PlayAWholeRoundFromTheBidToTheNextSeason) {
    Game game({.prepare = shortenBattles});
    bidOnTheMap(game, RedKiln);
    game.see("LANDWAR_DESC_AUCTION");
    reachStage(game, AUCTION_CALCULATE);
    game.see("TW_BENTER_SIGN_COUNT");
    openBattlePage(game, LAND_WAR);
    game.see("~【Counting the bids】");
    game.see("TIER II·TIER III·TIER IV");
    game.press("top/back_button");

    // In the knockout stage, "battle_button" opens a dialog for choosing a tank. It lists the player's tanks
    // in reverse order, without the one of tier I, which isn't suitable.
    reachStage(game, KNOCKOUT);
    game.see("LANDWAR_DESC_KNOCKOUT");
    // Remembered because the member may already have points, and the battle below must add exactly
    // 22.
    const int32_t pointsBefore = membership(game).middle_land_win_point;
    openWorldMap(game);
    game.press("button_battle");
    game.see("~( 5 / 5 )");
    game.press("entry/tip");
    game.see("Iron Wolves");
    // The legion is listed from the start, but it gets the first rank only after the victory
    // below.
    EXPECT_FALSE(game.sees("rank_item_1/Iron Wolves"));
    game.press("close");
    game.press("battle_button");
    game.see("select[2]/Aquila");
    // The indices start at 0, so select[2] is the third and last tank on offer.
    EXPECT_FALSE(game.sees("select[3]"));
    game.press("Aquila");
    game.press("confirm");
    game.see("~has joined");
    EXPECT_EQ(OwnedTanks::defaultTankId(), Aquila);
    game.press("team_join_battle");
    decideAndReturn(game, true);
    // The battle has used up one of the five.
    game.see("~( 4 / 5 )");
    game.press("entry/tip");
    game.see("rank_item_1/Iron Wolves");
    game.press("close");
    openHeadquarters(game, "lock_button");
    game.see("select/Aquila");
    // The tank stays locked while the war for this land goes on, so no time is given for its
    // release.
    EXPECT_FALSE(game.sees("~Free in"));
    game.press("command_button");
    game.press("FIGHTERS (2/10)");
    game.see("item_member_1/player_name");
    EXPECT_EQ(game.text("item_member_1/player_name"), game.role().profile.nickname);
    game.see("=22");  // the points for a win and a kill
    // Two fighters fill the first two places, and the third is marked as empty.
    game.see("item_member_3/EW_HQ_PLAYER_NONE");
    game.press("land_war_match_member/close");
    game.press("close");
    EXPECT_EQ(membership(game).middle_land_win_point, pointsBefore + 22);
    seePointsInTheRanking(game);

    // When the final starts, the team that was left over from the knockout must have been closed.
    game.press("battle_button");
    game.see("~has joined");
    reachStage(game, FINAL);
    // A team for the knockout would be of no use in the final and would keep the player from
    // founding a new one.
    EXPECT_FALSE(teams().team);
    game.see("Tickets: 3/3");
    game.press("left/members_1");
    game.see("left/members_1/" + game.role().profile.nickname);
    game.press("ready_button");  // ignored while the player is alone
    // The one request dates from the knockout battle, so the press above has added none.
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Prepare>().size(), 1u);
    // The team must be complete before the next press of the button can count.
    game.see("left/members_4/tank_icon");
    game.press("ready_button");
    decideAndReturn(game, true);
    game.see("Tickets: 2/3");
    game.see("left/BETNER_FINAL_WAIT");

    // After the final, the legion owns the land, and the tank can't be locked to another land for a while.
    reachStage(game, FINAL_CALCULATE);
    EXPECT_TRUE(landWar().isMyLgeionLand(RedKiln));
    game.press("BENTER_BTN_GOEW");
    game.see("LAND_WAR_NOTICE_WON");
    EXPECT_TRUE(game.text("dialog").starts_with("Red Kiln")) << game.text("dialog");
    game.press("yes");
    selectLand(game, RedKiln);
    EXPECT_EQ(game.text("about_land/leader_value"), "Iron Wolves");
    // The hall stores the id of a colour, while the map's shape holds the colour itself. The id is
    // therefore translated before the two are compared.
    const uint32_t colour = game.hall().part<hall::Legions>().of(game.role())->army_land_color.at(0)->id;
    EXPECT_EQ(dynamic_cast<Land&>(*Hands::view("svg_RED_KILN")).map().parts().at(0).fill->rgb,
              LegionColorManager::instance()->getColorbyid(colour));
    game.press("button_battle");
    game.press("log_button");
    game.press("zone_2");
    game.see("~Red Kiln is ours");
    game.press("close");
    // The income includes a bonus of 4 % for the medal.
    EXPECT_EQ(mailed(game, "LAND_WAR_MAIL_INCOME_TITLE", REWARD_TYPE::FUND), 4160u);
    openHeadquarters(game, "lock_button");
    game.see("~Free in");
    // A minute later the tank is free again, and the list of locked tanks is empty.
    game.skip(60'000);
    game.see("TW_HQ_LOCK_TIPS_NONE");
    game.press("close");

    reachStage(game, FREEZE);
    game.see("~【The season is over】");
    EXPECT_GT(mailed(game, "LAND_WAR_MAIL_SEASON_TITLE", REWARD_TYPE::VOUCHER), 0u);
    reachStage(game, AUCTION);
    game.see("~【Auction】");
    EXPECT_EQ(landWar().seasonName(), "S2");
    // The new season starts without points, although the land was won in the old one.
    EXPECT_EQ(hall::landPointsOf(membership(game), num(LAND_WAR_TOPLIST_TYPE::TOTAL)), 0u);
}

// Runs the same defence three times in a fresh game, and the guard's conduct decides both the
// owner and the wording of the report. In two of the reports, # stands for the rival's name.
TEST(WarScreens, TheGuardHoldsItsLandOnlyByFightingAndNotLosing) {
    enum Guard { Wins, Loses, StaysAway };
    for (const auto& [guard, report] : {std::pair(Wins, "We have beaten # in"),
                                        {Loses, "# has taken Gullstone from us"},
                                        {StaysAway, "Nobody came to defend Gullstone"}}) {
        // Names the failing case in the test's output, since all three share the same lines.
        SCOPED_TRACE(report);
        Game game({.prepare = shortenBattles});
        reachTheDefence(game);
        game.see("left_button_1/Gullstone");
        game.see("right/members_4/tank_icon");
        EXPECT_EQ(game.text("left_name"), "Iron Wolves");
        // Read now, because the report at the end needs the name and the page will be left before
        // that.
        const std::string rival = game.text("right_name");
        game.press("BENTER_BTN_GOEW");
        game.see("LAND_WAR_NOTICE_ATTACKED");
        game.press("yes");
        game.press("button_battle");
        if (guard != StaysAway) {
            // The player has no fuel, and is offered some when he joins the team.
            fuel().energyPrice->energy_current = game.role().profile.energy = 0;
            game.press("left/members_1");
            // The player isn't warned that he guards a land, since he is about to defend that land.
            game.press("confirm");
            game.see("REFUEL");
            // The fuel is offered before a team is requested, so declining would leave no team
            // behind.
            EXPECT_TRUE(game.requestsOf<XMO_Team_Base_Create>().empty());
            game.press("yes");
            game.see("left/members_4/tank_icon");
            game.press("ready_button");
            decideAndReturn(game, guard == Wins);
            game.see("left/BETNER_FINAL_WAIT");
            // Joining the team has locked the tank to the land. After the final the lock on this
            // land is gone, whoever owns it.
            EXPECT_NE(landWar().hasLockTankByLandID(Gullstone), 0u);
        }
        reachStage(game, FINAL_CALCULATE);
        EXPECT_EQ(landWar().isMyLgeionLand(Gullstone), guard == Wins);
        EXPECT_EQ(landWar().hasLockTankByLandID(Gullstone), 0u);
        game.press("log_button");
        // The third report contains no #, so it is compared as it stands.
        game.see("~" + replaceFirst(report, "#", rival));
        game.press("close");
        game.press("BENTER_BTN_GOEW");
        game.see(guard == Wins ? "LAND_WAR_NOTICE_HELD" : "LAND_WAR_NOTICE_LOST");
    }
}

// Without a rival, taking part is what counts: the first round fights and even loses its battle,
// yet wins the land. The second round stays away and loses its claim when the final begins.
TEST(WarScreens, ALandThatNobodyElseWantsIsWonByOneBattleAndNotWithout) {
    for (const bool fights : {true, false}) {
        Game game({.prepare = shortenBattles});
        // Bids directly, without the map, because the bidding page isn't the subject here.
        landWar().landWarAuction(FreeLand, 3000, 0);
        reachStage(game, KNOCKOUT);
        if (fights) {
            openBattlePage(game, LAND_WAR);
            game.press("battle_button");
            // The player is warned that no other legion wants the land, and has to agree before he
            // can choose a tank.
            game.see("EW_TIPS_TB_NOENEMY");
            game.press("yes");
            game.press("confirm");
            game.see("~has joined");
            game.press("team_join_battle");
            decideAndReturn(game, false);
            openChat(game, "legion");
            game.see("~Defeated by ");
            // The opponents must have a legion with a name, even though no legion has made a rival
            // bid.
            EXPECT_FALSE(game.sees("~an unknown legion"));
        }
        reachStage(game, FINAL);
        openBattlePage(game, LAND_WAR);
        game.see(fights ? "~Nobody stands against us in the final for " : "LANDWAR_LOCKED_FINAL");
        reachStage(game, FINAL_CALCULATE);
        EXPECT_EQ(landWar().isMyLgeionLand(FreeLand), fights);
    }
}

TEST(WarScreens, ALegionWithoutABidSeesWhyItCannotFight) {
    Game game;
    openBattlePage(game, LAND_WAR);
    // The stages are listed in the order in which a season reaches them.
    for (const auto& [stage, reason] : {std::pair(AUCTION, "LANDWAR_LOCKED_STAGE"),
                                        {KNOCKOUT, "LANDWAR_LOCKED_KNOCKOUT"},
                                        {FINAL, "LANDWAR_LOCKED_FINAL"}}) {
        reachStage(game, stage);
        game.see(reason);
    }
}

TEST(WarScreens, OneVisitToTheMapTellsTheNewsAboutAllLands) {
    Game game({.prepare = [](Game& game) { hall::startLandWar(game.hall(), FINAL); }});
    for (const auto& land : game.hall().savedRecord<WarState>().lands) {
        // Marks both claims as won in the hall's record. This must happen before the final is
        // evaluated, because the news is drawn from its result.
        if (land->land_id == RedKiln || land->land_id == NorthWatch) land->claims.at(0)->won = 1;
    }
    reachStage(game, FINAL_CALCULATE);
    openWorldMap(game);
    game.see("~New lands: Red Kiln, North Watch");
    game.press("yes");
    game.press("top/back_button");
    openWorldMap(game);
    // The news has been read, so a second visit must not repeat it.
    EXPECT_FALSE(game.sees("dialog"));
}

// The first round checks the season's prizes, and the second that they haven't been paid again
// while the land's income has arrived.
TEST(WarScreens, TheHallPaysTheSeasonOnceAndALandEveryDay) {
    Game game({.prepare = [](Game& game) {
        // Points for small lands alone put the player first in that ranking and keep him out of
        // the prizes for the others.
        membership(game).primary_land_win_point = 5000;
        membership(game).middle_land_win_point = membership(game).high_land_win_point = 0;
    }});
    // After 13 hours, the hall has paid the season's prizes: the player is first in the ranking for small
    // lands, and his legion is the first of all. After 26 hours, it has also paid one day's income of
    // Gullstone.
    for (int hours = 0; hours < 2; ++hours) {
        game.hall().advance(13 * 3'600'000);
        game.settle();
        EXPECT_EQ(mailed(game, "LAND_WAR_MAIL_SEASON_TITLE", REWARD_TYPE::DIAMOND), 80u);
        EXPECT_EQ(me().xAttributeInfo()->land_toplist_cup, 1u)
            << "the cup must be in the profile, since no mail contains it";
        // The factor is 0 in the first round and 1 in the second. The income of 2080 is 2000 plus
        // the medal's 4 %.
        EXPECT_EQ(mailed(game, "LAND_WAR_MAIL_INCOME_TITLE", REWARD_TYPE::FUND), hours * 2080u);
    }
    game.press("mail_button");
    game.press("LAND_WAR_MAIL_SEASON_TITLE");
    game.see("~the war's cup, 40% off the Hydra and");
}

TEST(WarScreens, TheTankChoiceStaysAfterAFailedSwitchAndTheHallRefusesALockedTank) {
    Game game({.prepare = warAt<KNOCKOUT>});
    openBattlePage(game, LAND_WAR);
    dragToCard(game, 1);
    game.press("battle_button[1]");
    game.see("selectIcon");
    EXPECT_TRUE(game.sees("battle_select_tank/Vela"));
    EXPECT_FALSE(game.sees("battle_select_tank/Lupus"));
    // The hall will refuse to change the tank, which has to happen before a team can be created.
    game.hall().fault<XMO_Tank_SetDefault>(Fault::Refuse);
    game.press("confirm");
    game.press("yes");
    // The failed change must stop the process, or the player would join with the wrong tank. The
    // dialog is still open afterwards, which the next press relies on.
    EXPECT_TRUE(game.requestsOf<XMO_Team_Base_Create>().empty());
    game.press("close");

    // Locks the tanks that were on offer to land 999, another land than the chosen one, so that
    // none is left to choose.
    for (const uint32_t model : {Aquila, Vela}) landWar().addLockTank(model, 999);
    game.press("battle_button[1]");
    game.see("EW_SELECTTANK_TIPS_NONE");
    game.press("confirm");
    // Confirming still sends the player's current tank, and the hall's refusal must be shown to
    // him.
    game.see("SERVER_ERROR_LAND_WAR_TANK_LOCKED");
}

TEST(WarScreens, AnInvitationWarnsAndLeadsThroughTheTankChoiceIntoTheTeam) {
    for (const bool alone : {true, false}) {
        Game game({.prepare = [](Game& game) { warAt<KNOCKOUT>(game), withoutSmallTalk(game); }});
        // The player guards Gullstone, so he is warned before he joins a team for North Watch. If no other
        // legion fights for North Watch, he gets a message about that instead.
        hall::describe(hall::append(corps().info->army_lands.at(0)->leaders), game.role());
        openChat(game, "legion");
        game.press("CHAT_REFUSE");  // refuses a request to join the legion
        hall::Legions& legions = game.hall().part<hall::Legions>();
        XMO_Team_Base_Create team;
        team.battle_type = num(BATTLE_TYPE::LAND_WAR_3V3V3);
        team.land_id = NorthWatch;
        // Lets a comrade look for a team, which brings the invitation into the legion's chat.
        game.hall().part<hall::Matching>().found(*legions.rolesOf(*legions.of(game.role())).at(2), team);
        game.wait(1200);
        // A count of 1 means that the player's legion is the only one left. It is set after the
        // invitation has arrived and before it is accepted, when the warning is chosen.
        if (alone) landWar().battleOn(NorthWatch)->army_count = 1;
        game.press("CHAT_ACCEPT");
        game.see(alone ? "EW_TIPS_TB_NOENEMY" : "~You guard Gullstone");
        game.press("yes");
        game.press("confirm");
        game.see("LEGION_ARENA_PREPARE");
        // The chosen tank is now bound to the invitation's land, as if the player had founded the
        // team himself.
        EXPECT_EQ(landWar().hasLockTankByLandID(NorthWatch), Vela);
    }
}

TEST(ReadyRoom, KeepsPlayersInTheirSlotsAndListensOnlyToItsOwnLand) {
    Game game({.prepare = warAt<FINAL>});
    openBattlePage(game, LAND_WAR);
    // Sends a change for one land and returns who sits in the four slots on the right, with "-"
    // for an empty slot. A letter serves as both the player's id and his name. The name is written
    // as "#{a}", so the letter is its third character, and it also proves that names aren't taken
    // for placeholders.
    const auto tell = [&](uint32_t land, const std::string& players, uint32_t state = 0) {
        XMO_Land_War_Vs_Info_Change change;
        change.land_id = land;
        auto& rival = hall::append(change.army_infos, 77);
        rival.army_state = state;
        for (const char player : players)
            hall::append(rival.army_players, player).nickname = std::string("#{") + player + "}";
        game.role().send(change);
        game.settle();
        std::string seated;
        for (const char* slot : {"1", "2", "3", "4"}) {
            const std::string name = std::string("right/members_") + slot + "/name_text";
            seated += game.sees(name) ? game.text(name).at(2) : '-';
        }
        return seated;
    };
    // The fifth player finds no slot.
    EXPECT_EQ(tell(RedKiln, "abcde"), "abcd");
    // Players a, c and d keep their slots whatever the order of the message, and e takes the one
    // that b has left.
    EXPECT_EQ(tell(RedKiln, "edca"), "aecd");
    // A change for another land leaves the slots as they were.
    EXPECT_EQ(tell(NorthWatch, "z"), "aecd");
    // State 2 marks the rival as absent, and d still keeps the fourth slot when the others leave.
    EXPECT_EQ(tell(RedKiln, "d", 2), "---d");
    EXPECT_TRUE(game.sees("right/BETNER_FINAL_ABSENT") && game.sees("Iron Wolves"));

    // Opening the land war's page again replaces the open one. The new page requests the data again, but the
    // hall must not be told that the player has left.
    openBattlePage(game, LAND_WAR);
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Vs_Info_Get>().size(), 2u);
    EXPECT_TRUE(game.requestsOf<XMO_Land_War_Vs_Info_Out>().empty());
    game.press("top/back_button");
    game.settle();
    // Leaving for the main page is what tells the hall that the player has gone.
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Vs_Info_Out>().size(), 1u);
}

// When the countdown runs out, the room asks for new data. If the hall refuses, it must neither
// ask again and again nor bother the player with the error.
TEST(ReadyRoom, AsksOnceWhenItsCountdownHasPassedAndTheHallRefuses) {
    Game game({.prepare = warAt<FINAL>});
    game.hall().on<XMO_Land_War_Vs_Info_Get, XMO_Land_War_Vs_Info_Get_Failed>(
        [&](hall::Role& role, const auto&) {
            // The request being answered is already counted, so the first one passes and the
            // second is refused.
            hall::require(game.requestsOf<XMO_Land_War_Vs_Info_Get>().size() == 1, "ES_TW_TIPS_FINAL_END");
            XMO_Land_War_Vs_Info room;
            room.end_time = 3;
            role.send(room);
        });
    openBattlePage(game, LAND_WAR);
    // Twice as long as the countdown of 3 s, which leaves time for surplus requests to show up.
    game.wait(6000);
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Vs_Info_Get>().size(), 2u);
    // The clock stops at its last second, since no new end has been received.
    EXPECT_TRUE(game.text("time_text").ends_with("\n1s"));
    EXPECT_FALSE(game.sees("ES_TW_TIPS_FINAL_END"));
}

TEST(ReadyRoom, GoesOnWhenTheHallRefusesAnotherLand) {
    Game game({.prepare = warAt<FINAL>});
    const auto second = landWar().battleOn(NorthWatch);
    // Gives the second land a rival, and the next line puts the player among its leaders, so that
    // it can be chosen.
    second->army_count = 2;
    hall::describe(hall::append(second->leaders), game.role());
    openLandWar(game);
    // Must be set after the first room has opened, or that room's request would be refused
    // instead.
    game.hall().fault<XMO_Land_War_Vs_Info_Get>(Fault::Refuse);
    game.press("left_button_2");
    game.press("yes");
    game.press("left/members_1");  // creates the player's team, which his comrades join
    game.see("left/members_4/tank_icon");
    game.press("ready_button");
    // Reaching the battle shows that the room still works after the refusal.
    game.awaitState(StateType::GameplayState);
}

TEST(ReadyRoom, OpensEvenIfThePreviousRoomsRequestIsPending) {
    // Replies take 100 ms, so a tab can be replaced while its request is still on the way.
    Game game({.delayMs = 100, .prepare = warAt<FINAL>});
    openBattlePage(game, LAND_WAR);
    // Each new record of the land war's stage creates the page's tab again.
    for (int records = 0; records < 2; ++records) {
        const auto before = landWar().stage();
        landWar().getStage();
        // A new record replaces the old one, so a changed pointer shows that the reply has
        // arrived.
        game.until([&] { return landWar().stage() != before; }, "a record");
    }
    game.see("Tickets: 3/3");
    // One request comes from the first tab and one from each of the two that replaced it. A
    // pending request must not keep the new tab from sending its own.
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Vs_Info_Get>().size(), 3u);
}

TEST(ReadyRoom, JoinsWithTheLandsOwnTankOrLetsThePlayerChooseOne) {
    Game game({.prepare = warAt<FINAL>});
    // The player may also fight in the final for North Watch, but none of his tanks is locked to this land.
    hall::describe(hall::append(landWar().battleOn(NorthWatch)->leaders), game.role());
    openBattlePage(game, LAND_WAR);
    game.press("left_button_2");
    game.settle();
    // Changing to another land tells the hall which room the player has left.
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Vs_Info_Out>().at(0)->land_id, RedKiln);
    game.press("left/members_1");
    game.press("confirm");
    game.see("ready_button");
    // No tank was locked to North Watch, so the player had to choose one, and it has become his
    // current tank.
    EXPECT_EQ(OwnedTanks::defaultTankId(), Vela);

    game.press("left_button_1");
    game.waitUntilGone("ready_button");
    game.press("left/members_1");
    game.press("yes");  // agrees to leave the other team
    game.see("ready_button");
    // Lupus is locked to Red Kiln, so it is taken without asking, although Vela was the current
    // tank.
    EXPECT_EQ(OwnedTanks::defaultTankId(), Lupus);
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Create>().back()->land_id, RedKiln);
}

TEST(ReadyRoom, WhoLeavesAnotherTeamJoinsTheOneThatHasBeenFoundedMeanwhile) {
    Game game({.prepare = warAt<FINAL>});
    hall::describe(hall::append(landWar().battleOn(NorthWatch)->leaders), game.role());
    openBattlePage(game, LAND_WAR);
    game.press("left_button_2");
    game.press("left/members_1");
    game.press("confirm");
    game.see("ready_button");
    game.press("left_button_1");
    game.waitUntilGone("ready_button");
    game.press("left/members_1");
    // The question stays open while the news below arrives. The room must decide between founding
    // and joining after the answer, not before the question.
    game.see("BATTLE_OUT_TEAM");

    constexpr uint32_t Founded = 999;
    XMO_Land_War_Vs_Info_Change change;
    change.land_id = RedKiln;
    // The player's own legion now has a team for this land.
    hall::append(change.army_infos, Corps::id()).team_id = Founded;
    game.role().send(change);
    game.settle();
    game.press("yes");
    game.settle();
    // The one request is for the team at North Watch. Founding another would split the legion's
    // players.
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Create>().size(), 1u);
    // Stops here if there is no request, since back() needs a list that isn't empty.
    ASSERT_FALSE(game.requestsOf<XMO_Team_Base_Join>().empty());
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Join>().back()->team_id, int32_t(Founded));
}

TEST(WarReports, NameLandsAndLegionsLetterForLetterAndAreFetchedOnceAZone) {
    Game game;
    // Replaces the hall's reply: type 1 has three reports, and the other types are empty.
    game.hall().on<XMO_Land_War_Army_Log_Get>([](hall::Role& role, const auto& request) {
        using enum LAND_WAR_LOG_MESSAGE_TYPE;
        // Midnight in UTC at the start of 5 March 2024. A minute later belongs to that day and a
        // minute earlier to 4 March, so the reports need two dates.
        constexpr uint32_t FifthOfMarch = 1'709'596'800;
        XMO_Land_War_Army_Log reply;
        if (request.type_id != 1) return role.send(reply);
        auto& lost = hall::append(reply.logs, 3, FifthOfMarch + 60, FINAL_FAILED_NOT_OWNER);
        for (const uint32_t land : {RedKiln, NorthWatch}) hall::append(lost.log_lands, land);
        // A name that looks like a placeholder must not be filled in when the sentence is put
        // together.
        hall::append(lost.log_armys, 9).army_name = "#{landname}";
        hall::append(hall::append(reply.logs, 2, FifthOfMarch - 60, MEDAL_LAND).log_reward_list,
                     REWARD_TYPE::MEDAL, 0, 4);
        hall::append(reply.logs, 1, FifthOfMarch - 70, 19);  // a type of report that this client doesn't know
        role.send(reply);
    });
    openBattlePage(game, LAND_WAR);
    game.press("log_button");
    game.see("2024/3/5");
    game.see("We have lost the final for Red Kiln,North Watch to #{landname}.");
    game.see("Our territory medal has reached level 4.");
    game.see("2024/3/4");
    // Settles after every press, so that a reply has arrived before the next tab is opened.
    for (const char* tab : {"zone_3", "other", "zone_1", "other"}) game.press(tab), game.settle();
    game.see("EW_REPORT_LOG_NONE");
    // Opening the log and pressing four tabs would make five requests if every view asked anew.
    // Returning to "other" uses the reports already fetched.
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Army_Log_Get>().size(), 4u);
}

TEST(Headquarters, ShowsTheMedalsBonusAtBothEndsAndNothingWithoutALegion) {
    Game game;
    hall::Legions& legions = game.hall().part<hall::Legions>();
    auto& medal = *legions.of(game.role())->legion_medals.at(1);
    // Starts at the lowest level, where there is a next bonus but none in effect.
    medal.medal_level = medal.medal_target = 0;
    openHeadquarters(game);
    game.see("current/0");
    game.see("next/10");
    game.see("~5/5");

    legions.addMedalPoints(*legions.of(game.role()), LEGION_MEDAL_TYPE::VICTORY, 30'000);
    game.press("command_button");
    game.press("medal_button");
    game.see("current/50");
    // At the highest level there is nothing to advance to, so the next bonus and the arrow to it
    // must disappear.
    EXPECT_FALSE(game.sees("next") || game.sees("arrow_right"));

    legions.leave(game.role());
    game.restart();
    // Counted just before the page opens, because earlier visits have already requested medals.
    // Without a legion, the number must not grow.
    const size_t asked = game.requestsOf<XMO_Army_Medal_Get>().size();
    openHeadquarters(game);
    game.see("CHAT_NO_LEGION_NO_BONUS");
    game.press("command_button");
    game.see("LANDWAR_BATTLE_POPUP_NOLEGION");
    EXPECT_EQ(game.requestsOf<XMO_Army_Medal_Get>().size(), asked);
}

}  // namespace
