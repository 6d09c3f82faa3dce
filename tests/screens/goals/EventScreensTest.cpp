/*
 * Plays the collection window through the stages of its event and the card window through a whole
 * deal. Time is moved with skip and finishStage, and balances are changed in the hall's role, so
 * that states which take days or many purchases come up at once. Opened dialogs are held by
 * views(), whose hl_cache is empty once the prizes have been shown. Counting the requests the hall
 * received shows that a press was neither sent twice nor sent in vain.
 */
#include <gtest/gtest.h>

#include "game/offers/SaleManager.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/EventMessages.h"
#include "net/messages/MailMessages.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/PopUps.h"
#include "tests/fixture/PushedOffers.h"
#include "tests/fixture/TimedEvents.h"

namespace {

using namespace events;

bool isEnabled(const std::string& sign) {
    return !dynamic_cast<UIButton2D&>(*Hands::view(sign)).isDisabled();
}

void pressAndCollect(Game& game, const std::string& sign) {
    game.press(sign);
    // The prizes come with the hall's answer. Without this settle, the cache could still be empty
    // from before, and the wait below would end at once.
    game.settle();
    game.until([] { return views().hl_cache.empty(); }, "the prizes have been shown");
    game.settle();
}

void spendAll(Game& game, REWARD_TYPE currency) {
    // The total is made signed before it is negated, so that the change is a negative number.
    game.role().change(currency, 0, -static_cast<int64_t>(game.role().total(currency)));
}

TEST(CollectionWindow, StaysOpenThroughTheFourStages) {
    Game game({.prepare = [](Game& game) { game.role().change(REWARD_TYPE::COLLECTION, 0, 10); }});
    openCollection(game);
    EXPECT_TRUE(game.text("fifth_task/time_text").starts_with("Ends in "));
    EXPECT_EQ(game.text("count_text"), "Crates left: 3 / 3");
    pressAndCollect(game, "quest_2/get_button");
    EXPECT_EQ(game.text("quest_2/get_button"), "CLAIMED");

    // Kept by reference across the purchase, so the window must update this button and not replace
    // it.
    const auto& third = *Hands::view("fifth_task")->find<UIButton2D>("quest_3/get_button");
    EXPECT_TRUE(third.isDisabled());
    pressAndCollect(game, "fifth_task/buy_button");
    EXPECT_FALSE(third.isDisabled());  // the crate's points have completed this quest
    // One crate was bought above, so these two use up the three of this period.
    for (int i = 0; i < 2; ++i) pressAndCollect(game, "fifth_task/buy_button");
    EXPECT_EQ(game.text("fifth_task/buy_button"), "SOLD OUT");
    // Goes 30 s past the end of the crates' period.
    game.skip(pickUpEvent().boxEndTime() + 30'000);
    EXPECT_EQ(game.text("fifth_task/buy_button"), "FREE");  // the tab must show the new period

    // Enough points for the first place in the ranking that the next stage shows.
    game.role().change(REWARD_TYPE::COLLECTION, 0, 5'000);
    game.press("button_tab_3");
    finishStage(game);
    game.see("Your place: 1");  // the page was entered again with the same tab
    EXPECT_FALSE(game.sees("my_list"));
    EXPECT_TRUE(std::ranges::count(game.role().savedRecord<XMO_MailSystem_Mailist>().mail_list,
                                   "EVENT_PICKUP_PRIZE_MAIL_TITLE", &XMO_MailSystem_MailDetails::text_title));
    game.press("button_tab_1");
    game.see("EVENT_PICKUP_TASK_BTN_NOT_GET");
    game.patienceMs = 90'000;  // sixteen prizes are shown, one after the other
    pressAndCollect(game, "fifth_task/buy_button");
    EXPECT_EQ(game.text("quest_3/get_button"), "CLAIMED");
    EXPECT_FALSE(isEnabled("fifth_task/buy_button"));
    // After that many prizes, the client's count of diamonds must still match the hall's.
    EXPECT_EQ(me().diamonds(), game.role().profile.money);

    // The window closes with this stage and its entrance goes too. The following stage brings the
    // entrance back to announce the next event, and the one after that opens it with a full set of
    // crates.
    finishStage(game);
    EXPECT_FALSE(game.sees("fifth_main"));
    game.waitUntilGone("bottom_event_entrance");
    finishStage(game);
    game.see("EVENT_ENTRANCE_COMING");
    game.press("bottom_event_entrance/go_button");
    game.see("EVENT_PICKUP_TASK_BTN_NOSTARTYET");
    game.press("button_tab_3");
    game.see("EVENT_PICKUP_RANK_NOTSTART");
    game.press("button_tab_1");
    finishStage(game);
    game.see("Crates left: 3 / 3");
    game.wait(600);
    // A touch at the left edge lies outside the window and closes it.
    game.pressAt({4, 320});
    game.waitUntilGone("fifth_main");
}

TEST(CollectionWindow, ASecondPressOnFreeBuysNothing) {
    Game game;
    openCollection(game);
    // Taken before the first press, so that all six touches hit the same place whatever the button
    // shows by then.
    const glm::dvec2 free = Hands::view("fifth_task/buy_button")->absCenterPos();
    for (int i = 0; i < 6; ++i) game.pressAt(free), game.wait(250);
    EXPECT_EQ(game.requestsOf<XMO_Get_Pickup_Active_Box_Buy>().size(), 1u);
    EXPECT_TRUE(game.sees("fifth_main"));
    game.until([] { return views().hl_cache.empty(); });
    game.press("fifth_task/buy_button");
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Get_Pickup_Active_Box_Buy>().size(), 2u);
}

TEST(CollectionWindow, JoinsAFetchUnderWayAndGivesWayToTheStore) {
    Game game({.delayMs = 400});
    // The request is still on its way when the window opens, as an answer takes 400 ms. The window
    // has to wait for that answer and not ask again.
    pickUpEvent().getPickUpEventQuest();
    enterFifthAnniversaryUI(0);
    game.see("quest_1");
    game.settle();  // waits until the waiting sign has gone
    EXPECT_EQ(game.requestsOf<XMO_Get_Pickup_Active_Quest>().size(), 1u);

    game.press("button_tab_3");
    game.press("place_4/select");
    game.see("Personal_info");
    views().clear();

    enterFifthAnniversaryUI(0);
    // Uses up the free crate, so that the next one costs diamonds.
    pressAndCollect(game, "fifth_task/buy_button");
    spendAll(game, REWARD_TYPE::DIAMOND);
    game.press("fifth_task/buy_button");
    game.waitUntilGone("fifth_main");
    game.settle();
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::STORE_MAIN_UI_STR);
}

TEST(CollectionWindow, TheGarageHubOpensItOnceADay) {
    Game game({.prepare = withPopUps});
    const auto opensInTheHub = [&] {
        lobby().enterMainUI();
        game.settle();
        lobby().enterBottomUI();
        bool opened = false;
        // Closes one dialog after another until none is left, and notes whether the collection
        // window was among them. The settle in the condition gives the next one time to open.
        while (game.settle(), views().topView()) {
            opened |= game.sees("fifth_main");
            views().destoryThisDialog(views().topView().get());
        }
        return opened;
    };
    EXPECT_TRUE(opensInTheHub());
    EXPECT_FALSE(opensInTheHub());
}

TEST(CardWindow, OutlastsAnAnswerWithFewerCardsThanWereDealt) {
    Game game;
    openCardGame(game);
    // Replaces the hall's handler with one whose answer names the game but holds no cards. The
    // window must survive this and offer the start again.
    game.hall().on<XMO_Card_Game_Remove_Card>([](hall::Role& role, const XMO_Card_Game_Remove_Card& request) {
        XMO_Card_Game_Remove_Card_Succeed reply;
        reply.card_game_id = request.card_game_id;
        role.send(reply);
    });
    for (int position = 1; position <= 3; ++position) game.press(card(position));
    game.press("btn_start_game");
    game.settle();
    game.see("btn_start_game");
}

TEST(CardWindow, ADealIsPlayedToItsEndAndTheVouchersRunOutOnce) {
    Game game;
    enterSaleUI(SaleMode::Sale_Mode, {}, {}, {});
    game.press("sale_button3/buy_button");
    game.see("card_activity");
    for (const int position : {1, 2, 5}) game.press(card(position));
    game.press(card(3));  // one card more than may be removed
    EXPECT_FALSE(game.sees(card(3) + "/btn_exclude_cancel"));
    // A second press on a chosen card takes it back, which makes room for card 3. Cards 1, 2 and 3
    // are then removed, so nine of the twelve remain.
    game.press(card(5));
    EXPECT_EQ(game.text("select_num_text"), "2/3");
    EXPECT_FALSE(isEnabled("btn_start_game"));
    game.press(card(3));
    game.press("btn_start_game");
    game.see("Still face down: 9/9");

    // A card that was removed, or one that is pressed while another is turning, must not be turned.
    Scroller& rewards = views().topView()->find<UIScrollBar2D>("reward/list")->scroller();
    // The list is moved away from its top, to show that turning a card does not reset it.
    rewards.setVerticalScrollPosition(300);
    game.press(card(1));
    game.press(card(4));
    game.press(card(5));
    game.wait(5'000);
    ASSERT_EQ(game.requestsOf<XMO_Card_Game_Open_Card>().size(), 1u);
    EXPECT_TRUE(game.sees(card(4) + "/FLIPCARD_STATUS_GOT"));
    EXPECT_NEAR(rewards.verticalScrollPosition(), 300, 99);  // a line above may have disappeared

    // Without vouchers, a press on a card has to offer them for sale and leave the card face down.
    spendAll(game, REWARD_TYPE::VOUCHER);
    game.press(card(5));
    game.see("voucher_item_1");
    game.wait(600);
    game.pressAt({4, 320});
    game.waitUntilGone("voucher_item_1");
    game.role().change(REWARD_TYPE::VOUCHER, 0, 132);  // the price of the eight other cards
    for (int position = 5; position <= 12; ++position) turn(game, position);
    EXPECT_EQ(game.text("now_text"), std::to_string(game.role().total(REWARD_TYPE::TANK_ELEMENT, 3)));
    // Client and hall must agree after the prizes of the whole deal.
    EXPECT_EQ(me().diamonds(), game.role().profile.money);

    // The first attempt at a new deal is refused. The window must stay usable, so that the second
    // press succeeds.
    game.hall().fault<XMO_Card_Game_Get_Activity>(hall::Hall::Fault::Refuse);
    game.press("btn_start_continue");
    game.see("SERVER_ERROR_REFUSED");
    game.press("dialog/yes");
    game.press("btn_start_continue");
    game.see("0/3");
    // An offer with 5 s left replaces the running one, so the window has to take over the new
    // countdown and close by itself at its end.
    const auto ending = pushed::sale(SALE_TYPE::CARD_ACTIVITY, 1, 100);
    ending->end_seconds = 5;
    pushed::sales(game, {ending});
    game.see("Ends in 3s");
    game.waitUntilGone("card_activity");
}

}  // namespace
