// Ways that lead through the pages of several features and back to the main page.
#include <gtest/gtest.h>

#include "data/BattleInfo.h"
#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/TeamManager.h"
#include "game/offers/Links.h"
#include "game/offers/SaleManager.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/OfferMessages.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Schedule.h"
#include "shell/NotifyCenter.h"
#include "tests/fixture/BattlePage.h"
#include "tests/fixture/ResultPage.h"
#include "ui/core/UIViewManager.h"

namespace {

// Takes one step with the top bar's button and checks where it leads. The name is read only after
// the game has settled, when the change of page is complete.
void stepBackTo(Game& game, const char* page) {
    game.press("top/back_button");
    game.settle();
    EXPECT_EQ(lobby().currentUIName(), page);
}

// Expects the hub directly behind the current page and the main page behind the hub. The
// information panel must be gone at the hub already, and the main page shows no back button.
void goHomeOverTheHub(Game& game) {
    stepBackTo(game, ExhibitionUI::BOTTOM_UI_STR);
    EXPECT_FALSE(lobby().has(InformationPanel.name));
    stepBackTo(game, ExhibitionUI::MAIN_UI_STR);
    EXPECT_FALSE(game.sees("top/back_button"));
}

}  // namespace

TEST(WaysThrough, TheGarageIsTwoStepsFromHome) {
    Game game;
    for (int visit = 0; visit < 2; ++visit) {  // the second time everything is already loaded
        game.press("next_button");
        game.press("full_button");
        game.press("bottom/back_button");
        game.press("garage_button");
        game.settle();
        EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::GARAGE_UI_STR);
        EXPECT_TRUE(lobby().has(InformationPanel.name));
        goHomeOverTheHub(game);
    }
}

TEST(WaysThrough, BackFromAResultLeadsToTheHubAndNotToTheBattlePage) {
    Game game;
    openBattlePage(game, BATTLE_PLAY_MODE::TEAM);
    winABattle(game, BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, withoutRankList);
    game.wait(3000);
    // Would fail at its first step if the battle page were still among the earlier pages.
    goHomeOverTheHub(game);
}

TEST(WaysThrough, TheStoreOpensOnceTheTeamIsLeftAndLeadsBackToTheBattles) {
    // 600'000 ms are ten minutes, so the search for opponents is still running when the test
    // presses LEGION_ARENA_STOP.
    Game game({.prepare = [](Game& game) { game.hall().part<hall::Matching>().matchMs = 600'000; }});
    openLegionTeam(game);
    game.press("invite_button");
    game.see("~has joined");
    game.press("team_join_battle");
    game.press("LEGION_ARENA_STOP");
    game.see("team_join_battle");
    game.press("store_button");
    game.see("BATTLE_OUT_TEAM");
    // The store may not open before the question is answered, as the player is still in the team.
    EXPECT_FALSE(lobby().has(StorePage.name));
    game.press("yes");
    game.settle();
    EXPECT_FALSE(teams().team);
    EXPECT_FALSE(game.sees("BATTLE_OUT_TEAM"));
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::STORE_MAIN_UI_STR);
    views().clear();  // closes the market's greeting for new visitors
    stepBackTo(game, ExhibitionUI::BATTLE_UI_STR);
    EXPECT_FALSE(game.sees("legion_team"));
}

TEST(WaysThrough, AfterTheLastTicketsBattleThePageOffersTheNextSlot) {
    constexpr int64_t Minute = 60'000, Day = 24 * 60 * Minute;
    Game game;
    // Moves the hall's clock to the next midnight and 31 minutes further, so the test starts at
    // the same time of day whenever it runs. At 10:00, 36'000'000 ms into the day, the step is
    // 50'400'000 + 1'860'000 ms and ends at 00:31.
    game.hall().advance(Day - game.hall().nowMs() % Day + 31 * Minute);
    game.restart();
    BattleActivityManager& schedule = *BattleActivityManager::instance();
    // Opens the battle page, drags the treasure hunt's card into reach and returns the card's
    // name. It searches anew at each call because the list changes later in the test.
    const auto openHunt = [&] {
        openBattlePage(game, BATTLE_PLAY_MODE::EVENT);
        const auto& slots = schedule.battleActivitys();
        const auto place =
            std::ranges::find(slots, hall::DiamondHunt, &BattleActivityInfo::activityID) - slots.begin();
        // The first card is called "entry" and the later ones have their place added, such as
        // "entry2" for the third.
        const std::string card = place ? "entry" + std::to_string(place) : "entry";
        // Stops after 30 drags, so a card that never comes within x = 900 can't hold up the test
        // forever.
        for (int drags = 0; drags < 30 && Hands::view(card)->absCenterX() > 900; ++drags) dragToCard(game, 1);
        return card;
    };
    game.press(openHunt() + "/battle_button");
    game.awaitState(StateType::GameplayState);
    NotifyCenter::instance()->notifyGameOver();
    game.awaitState(StateType::ExhibitionState);
    game.settle();
    views().clear();

    // Puts many other cards before that of the treasure hunt.
    schedule.battleActivityData()->show_infos.back()->show_count = 16;
    schedule.rebuild();
    const std::string card = openHunt();
    // The text is compared up to the tens of the minutes, so 1h 50 and 1h 59 both pass.
    EXPECT_TRUE(game.text(card + "/event_text").starts_with("Opens in 1h 5"));
    EXPECT_EQ(game.text(card + "/type_text"), "TREASURE HUNT ( 1 / 1 )");
}

TEST(WaysThrough, TheSaleOfALookOpensTheExteriorOnItWithTheHubBehind) {
    struct Case {
        SALE_TYPE type;
        std::string_view tab;
    };
    Game game;
    for (const Case& each :
         {Case{SALE_TYPE::PATTERN, PatternTab.name}, Case{SALE_TYPE::DECAL, DecalTab.name}}) {
        SCOPED_TRACE(each.tab);
        const auto& promotions = sales().salesMessageOfPromotions();
        const auto sale = std::ranges::find(promotions, num(each.type),
                                            [](const auto& sale) { return sale->info->sales_type; });
        // Leaves the test here if there is no such sale, since the iterator is dereferenced below.
        ASSERT_NE(sale, promotions.end());
        Links::onSalesPromotionGot(**sale);
        game.settle();
        if (game.sees("anywhere")) game.press("anywhere");  // closes the explanation for new visitors
        game.settle();
        EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::TANK_EXTERIRO_UI_STR);
        EXPECT_TRUE(lobby().has(each.tab));
        EXPECT_EQ(
            each.type == SALE_TYPE::PATTERN ? lobby().previewedLooks.pattern : lobby().previewedLooks.decal,
            (*sale)->info->sales_model_id);
        goHomeOverTheHub(game);
        EXPECT_FALSE(lobby().has(each.tab) || lobby().previewedLooks.pattern || lobby().previewedLooks.decal);
    }
}

TEST(WaysThrough, ATabWhosePictureIsGoneLeavesTheExteriorUsable) {
    Game game;
    game.expectsErrors = true;
    // Opened directly from the main page, so there is no hub behind it and one step back leads
    // home.
    lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::PATTERN);
    game.settle();
    if (game.sees("anywhere")) game.press("anywhere");  // closes the explanation for new visitors
    auto& shipped = game.runtime().files.shipped;
    // The lambda owns a copy of the former function. If it referred to shipped instead, it would
    // call itself without end for other names.
    shipped = [all = shipped](const std::string& name) {
        return name.ends_with(".png") ? std::optional<Bytes>() : all(name);
    };
    for (const char* tab : {"compose_pattern", "skin", "decal"}) {
        game.press(tab);
        game.wait(1000);
    }
    EXPECT_FALSE(lobby().has(ComposedPatternTab.name));
    stepBackTo(game, ExhibitionUI::MAIN_UI_STR);
}
