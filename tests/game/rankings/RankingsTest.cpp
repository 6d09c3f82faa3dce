/*
 * Plays the ranking lists, the cups, the change of tank seasons and the hall of fame against a
 * simulated hall, and checks what the client's managers hold afterwards. Apart from the grouping
 * of rewards, which needs no game, each test builds its own Game, triggers requests or moves the
 * time, and looks at the managers once game.settle() or a wait has let the replies in.
 */
#include <gtest/gtest.h>

#include "data/OfferInfo.h"
#include "data/PlayerCodes.h"
#include "game/chat/MailManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/RoleManager.h"
#include "game/rankings/CupManager.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/MailMessages.h"
#include "net/messages/RankingMessages.h"
#include "peers/hall/Standings.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"
#include "ui/widgets/text/UIText.h"

namespace {

using enum TopListManager::Board;

TEST(Rankings, ShowOnePopulationWithTheVeteranAtPlaceForty) {
    Game game;
    TopListManager& boards = topLists();
    for (const auto board :
         {PersonSeason, PersonGlobal, PersonGroup, LegionSeason, LegionGlobal, LegionVsLegion})
        boards.requestTopList(board);
    tankSeason().getSeasonTopList({});
    game.settle();
    ASSERT_EQ(boards.personSeasonToplist->role_serial, 40u);
    // Places count from one and rows from zero, so place 40 is row 39.
    EXPECT_EQ(boards.personSeasonToplist->top_list[39]->role_id, RoleManager::currentRoleID());
    for (const size_t rows :
         {boards.personGlobalToplist->top_list.size(), boards.personGroupToplist->top_list.size(),
          boards.legionSeasonToplist->top_list.size(), boards.legionGlobalToplist->top_list.size(),
          boards.legionVsLegionToplist->army_list.size(), tankSeason().top_list()->top_list.size()})
        EXPECT_GT(rows, 0u);
    EXPECT_TRUE(TopListManager::isLegionSeasonOpen());
    EXPECT_TRUE(TankSeasonManager::getTankSeasonBattleInfo());

    const XMO_Personal_TopList_Ceil& leader = *boards.personSeasonToplist->top_list[0];
    Ref<XMO_State_Data> record;
    GameDataManager::requestData<ops::STATE_REQUEST_TYPE>(
        {.role_id = leader.role_id}, {&me(), [&](const Ref<XMO_State_Data>& reply) { record = reply; }});
    game.settle();
    EXPECT_EQ(record->nickname, leader.role_nickname);
    EXPECT_EQ(record->season_exploit, leader.exploit);
}

TEST(Rankings, TakeCupsAwayAtEachEndOfTheirTime) {
    Game game;
    for (int time = 0; time < 2; ++time) {
        me().xAttributeInfo()->land_toplist_cup = 1;
        // The end time is in seconds but the waits are in milliseconds: after 4,000 the cups are
        // still there, and after 6,000, past the 5 seconds, they are gone.
        CupManager::instance()->setLandWarCupEndTime(5);
        game.wait(4000);
        EXPECT_TRUE(CupManager::hasCup(5, 0));
        EXPECT_TRUE(CupManager::hasCup(5, 1));
        EXPECT_FALSE(CupManager::hasCup(5, 2));
        game.wait(2000);
        EXPECT_FALSE(CupManager::hasCup(5, 0));
    }
    EXPECT_EQ(CupManager::getCupImageName(5, 0, CupManager::BIG_SIZE), "LandWarCup_1_Big.png");

    ASSERT_TRUE(CupManager::hasCup(4, 0));
    // Jumps past the end of the season. The wait then gives the client time to drop the cups and
    // fetch the new season, which makes two season requests in all.
    game.skip(tankSeason().seasonEndTime() + 5000);
    game.wait(1000);
    EXPECT_FALSE(CupManager::hasCup(1, 0));
    EXPECT_FALSE(CupManager::hasCup(4, 0));
    EXPECT_GT(tankSeason().seasonEndTime(), 0);
    EXPECT_EQ(game.requestsOf<XMO_Tank_Season_Info_Get>().size(), 2u);
}

// The client removes the old cups when its own countdown ends, which is not exactly when the hall's ends.
TEST(Rankings, TheCupsThatASeasonBringsAreThereAndTheRestComesByMail) {
    // The season ends once while the client runs and once while it is away, since both ways of
    // learning the result must lead to the same cups and a single mail.
    for (const bool away : {false, true}) {
        Game game({.prepare = [](Game& game) {
            for (const char* earned : {"season score", "season flags"})
                game.role().savedNumber(earned) = 1'000'000;
        }});
        const int64_t left = tankSeason().seasonEndTime();
        if (away) {
            game.hall().hangUpAll();
            // The time passes for the hall after the connections are cut, so the client hears of
            // the new season at its next start.
            game.hall().advance(left + 5000);
            game.restart();
        } else {
            // Stops 5,000 ms before the end, so that the client lives through it during the wait
            // of 15,000 ms.
            game.skip(left - 5000);
            game.wait(15'000);
        }
        game.settle();
        for (const CUP_TYPE cup : {CUP_TYPE::DIAMOND, CUP_TYPE::TANK_SEASON})
            EXPECT_TRUE(CupManager::hasCup(num(cup), 0)) << num(cup);
        EXPECT_GT(topLists().seasonEndTime(), 0);
        const auto mails = MailManager::instance()->sortMailList();
        EXPECT_EQ(std::ranges::count(mails, "SEASON_MAIL_TITLE",
                                     [](const auto& mail) { return mail->xmo->text_title; }),
                  1);
        EXPECT_TRUE(lobbyMemory().groupNotice) << "the player's new league must be announced";
    }
}

TEST(TankSeason, GroupsASaleWithThePlainRewardsOfItsRange) {
    std::vector<Ref<XMO_Tank_TopList_Reward>> rewards;
    for (const auto& [mode, last] : {std::pair{3, 1}, {2, 1}, {1, 1}, {1, 2}, {4, 1}})
        hall::append(rewards, mode, 1, last);
    // Modes 3 and 1 with the range 1 to 1 share a group, as do modes 2 and 4. The fourth reward
    // also has mode 1, but its range reaches to 2, so it stands alone.
    const TankSeasonManager::RewardGroups expected{
        {rewards[0], rewards[2]}, {rewards[1], rewards[4]}, {rewards[3]}};
    EXPECT_EQ(TankSeasonManager::groupRewards(rewards), expected);
}

TEST(HallOfFame, OrdersItsPlayersAndColoursTheirNamesLetterForLetter) {
    Game game;
    HOFManager& fame = *HOFManager::instance();
    game.hall().on<XMO_HoF_GetPersonList>([](hall::Role& role, const auto&) {
        XMO_MsgHoFPerson reply;
        // The rows are ordered by tickets first (1 has five), then by the higher score (2 has
        // 101), then by the earlier creation (12 has 40), and at last by the lower ID, which puts
        // 7 before 9.
        for (const auto& [id, tickets, score, created] : {std::tuple{9u, 3u, 100u, 50u},
                                                          {12, 3, 100, 40},
                                                          {1, 5, 0, 99},
                                                          {7, 3, 100, 50},
                                                          {2, 3, 101, 99}}) {
            XMO_SinglePersonInfo& one = hall::append(reply.person_list);
            std::tie(one.PlayerID, one.hof_ticket_person, one.ScoresCount, one.CreateTime) =
                std::tie(id, tickets, score, created);
        }
        role.send(reply);
    });
    fame.getPersonList({});
    game.settle();
    std::vector<uint32_t> order;
    for (const auto& one : fame.showPersonList()) order.push_back(one->PlayerID);
    EXPECT_EQ(order, (std::vector<uint32_t>{1, 2, 12, 7, 9}));

    ASSERT_TRUE(fame.isHOFPlayer(RoleManager::currentRoleID()));
    const auto text = make<UIText>();
    HOFManager::setPlayerNickName(0, *text, RoleManager::currentRoleID(), "#{nick}", "T20", {"COLOR_WHITE"});
    EXPECT_EQ(text->text(), "#{nick}");
    text->dispose();
}

TEST(HallOfFame, ChangesAMottoAndBearsARefusalAndAnEmptyAnswer) {
    Game game;
    HOFManager& fame = *HOFManager::instance();
    Ref<XMO_SinglePersonInfo> card;
    const Callback<const Ref<XMO_SinglePersonInfo>&> keep(&fame, [&](const auto& shown) { card = shown; });
    fame.changeAD(HOFManager::CHANGE_AD_PROSON, "Mind the mud");
    fame.getPersonDetail(RoleManager::currentRoleID(), keep);
    game.settle();
    // Empties the card, so that the last check isn't spoiled by this first answer.
    EXPECT_EQ(std::exchange(card, nullptr)->HoFAD, "Mind the mud");

    fame.changeAD(HOFManager::CHANGE_AD_PROSON, std::string(71, 'a'));
    game.see("SERVER_ERROR_REFUSED");
    // No player has this ID; the check passes whether the callback gets null or isn't called at
    // all.
    fame.getPersonDetail(999'999, keep);
    game.settle();
    EXPECT_FALSE(card);
}

}  // namespace
