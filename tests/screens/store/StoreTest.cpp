/*
 * Plays the store page, the voucher dialog and the exchange tab through their visible buttons,
 * then compares what the screen shows with the money and requests that the hall has. Tests with a
 * client build their own Game. Where a phone's shop is needed, a PhoneStore comes first, since its
 * setup() is handed to the Game at the start; with its sheet set to Waits, a payment stays open
 * until pay(). Screens change with a delay, so the tests settle, or wait for a view to appear or
 * go, before they compare.
 */
#include <gtest/gtest.h>

#include "data/TechInfo.h"
#include "data/rows/StoreRows.h"
#include "game/garage/TechManager.h"
#include "game/offers/Links.h"
#include "game/player/Purchases.h"
#include "game/store/ExchangeManager.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/TechMessages.h"
#include "screens/kit/PackKind.h"
#include "screens/store/ExchangeDialogs.h"
#include "screens/store/PackCard.h"
#include "screens/store/StoreUI.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PushedOffers.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"

namespace {

// Opens the given tab directly, without the lobby's button, and lets the page come to rest so that
// the next lines can look up its views at once.
void enterStore(Game& game, STORE_UI_TYPE tab) {
    lobby().enterStoreUI(tab);
    game.settle();
}
// The sign must name a button that is on the screen: the view is dereferenced, and the cast to a
// reference throws std::bad_cast for another kind of widget.
bool isLive(const std::string& sign) { return !dynamic_cast<UIButton2D&>(*Hands::view(sign)).isDisabled(); }

TEST(StorePage, BlocksEveryPackWhileOneIsPaidForAndCreditsItsBonus) {
    PhoneStore store(DeviceKind::Android);
    // Keeps the payment sheet open until pay(), which gives the test time to look at the page and
    // change the tab in the middle of a purchase.
    store.sheet = PhoneStore::Sheet::Waits;
    Game game(store.setup());
    const auto before = game.role().profile.money;
    game.press("store_button");
    game.press("tab_button_03");
    game.see("merchandise_button_03/sale");
    EXPECT_NE(game.text("merchandise_button_03/buy_button"), "BUY");
    EXPECT_EQ(game.text("merchandise_button_02/free"), "+10% FREE");
    EXPECT_FALSE(game.sees("merchandise_button_01/free"));

    game.press("merchandise_button_03/buy_button");
    game.until([&] { return store.sheetIsOpen(); }, "the payment sheet");
    EXPECT_TRUE(game.sees("mark"));
    enterStore(game, STORE_UI_TYPE::FUND);  // the new tab must show the running purchase, too
    EXPECT_TRUE(game.sees("mark"));
    // This is another pack on another tab than the one being paid for, so the block has to cover
    // the whole store and not just the pressed card.
    EXPECT_FALSE(isLive("merchandise_button_01/buy_button"));

    store.pay();
    game.waitUntilGone("mark");
    game.settle();
    // The pack brings 1150 and the sale adds 575, which is half of it, as bonusOf gives for a
    // discount of 150. Comparing with the amount before also shows that nothing was credited
    // twice.
    EXPECT_EQ(game.role().profile.money, before + 1150 + 575);
    EXPECT_EQ(store.payments, 1);
    enterStore(game, STORE_UI_TYPE::DIAMOND);
    EXPECT_FALSE(game.sees("merchandise_button_03/sale"));  // the sale was valid for one purchase
}

TEST(StorePage, DiamondsRaiseTheEliteLevelAndOutliveTheClientsEnd) {
    PhoneStore store(DeviceKind::Android);
    store.sheet = PhoneStore::Sheet::Waits;
    Game game(store.setup([](Game& game) {
        const auto& levels = hall::table<DB_VIP_LEVEL>();
        game.role().profile.money = 1000;
        // One point below the threshold in the row of the role's present level, so that the first
        // purchase is enough to raise it.
        game.role().profile.vip_exp = levels[game.role().profile.vip_level]->exp - 1;
    }));
    const auto openSheet = [&] {
        game.press("merchandise_button_03/buy_button");
        game.until([&] { return store.sheetIsOpen(); }, "the payment sheet");
    };
    enterStore(game, STORE_UI_TYPE::DIAMOND);
    openSheet();
    store.pay();
    game.press("vip_level_up/bottom_btn");
    // 1000 at the start + 1150 for the pack + 575 from the sale = 2725. The sale is used up by
    // this purchase, so the next one brings 1150 alone: 2725 + 1150 = 3875.
    game.see("=2,725");
    game.settle();

    openSheet();
    store.pay(false);
    // The first start has to finish the transaction that was left open. The second shows that it
    // stays finished: crediting it again would give 5025 instead of 3875.
    for (int start = 0; start < 2; ++start) {
        game.restart();
        game.until([&] { return store.unfinished.empty(); }, "the end of the transaction");
        game.see("=3,875");
        EXPECT_EQ(game.role().profile.money, 3875u);
    }
}

TEST(StorePage, ADesktopCannotPay) {
    // Without a PhoneStore the game runs with its default setup. The pack's button then carries
    // STORE_BUY, and pressing it leads to an alert.
    Game game;
    enterStore(game, STORE_UI_TYPE::DIAMOND);
    game.press("merchandise_button_01/STORE_BUY");
    game.see("STORE_MERCHANDISE_ALERT");
    // A purchase that can't begin must not leave this flag set, or the client would go on as if a
    // payment were running.
    EXPECT_FALSE(purchases().onIAPing);
}

// The bonus is the part of the discount above 100 percent: 10 at 133 gives 3.3, rounded up to 4,
// while 100 at 80 gives 0 rather than an unsigned underflow. The last case multiplies 50,000,000
// by 100, and 5,000,000,000 doesn't fit into 32 bits.
TEST(StorePage, ABonusIsRoundedUpAndNeverNegative) {
    const struct {
        uint64_t amount;
        uint32_t discount;
        uint64_t bonus;
    } cases[]{{1000, 150, 500}, {10, 133, 4}, {100, 100, 0}, {100, 80, 0}, {50'000'000, 200, 50'000'000}};
    for (const auto& each : cases) EXPECT_EQ(PackKind::bonusOf(each.amount, each.discount), each.bonus);
}

TEST(StorePage, TheLockedMarketOnlyTellsItsRank) {
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }});
    game.press("store_button");
    game.see("tab_button_01/update_lock");
    game.press("tab_button_01");
    game.see("~This opens");
    // A mere move without a press, at a place that has nothing to do with the message.
    game.runtime().stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Move, 0, 300, 300});
    game.wait(2'000);
    EXPECT_TRUE(game.sees("~This opens"));  // moving the mouse doesn't close the message
    // Pressing the locked tab must leave the page on the tab with which it opened.
    EXPECT_EQ(StoreUI::instance()->mode(), STORE_UI_TYPE::SPECIAL);
    // The message has to be gone before the second half, or the next look for the same text could
    // find this old one and prove nothing.
    game.waitUntilGone("~This opens");

    lobby().enterMainUI();
    game.settle();
    // Even a player whose market is still locked can press the card of this sale.
    Links::setSales(num(SALE_TYPE::LIMIT_TIME_MARKET_BOX), 1);
    game.see("~This opens");
    EXPECT_EQ(StoreUI::instance()->mode(), STORE_UI_TYPE::SPECIAL);
}

TEST(StorePage, ADoubleClickBuysTheDaysPartsOnce) {
    Game game;
    game.press("store_button");
    game.press("tab_button_02");
    game.settle();
    // The place is taken once, before the first click, because the clicks must land there whatever
    // the page shows in the meantime.
    const glm::dvec2 place = Hands::view("merchandise_button_01/buy_button")->absCenterPos();
    // Four clicks, 200 ms apart, have to end in a single request.
    for (int click = 0; click < 4; ++click) game.pressAt(place), game.wait(200);
    EXPECT_EQ(game.requestsOf<XMO_Buy_TechPart>().size(), 1u);
    // The window with the bought parts must close before the button can be pressed again. The
    // second request then shows that the block against double clicks is lifted after a purchase.
    game.waitUntilGone("highlight");
    game.settle();
    game.press("merchandise_button_01/buy_button");
    EXPECT_EQ(game.requestsOf<XMO_Buy_TechPart>().size(), 2u);
}

TEST(StorePage, TheDaysTechPartsSellOutAndOneStepLeadsBack) {
    Game game;
    game.press("store_button");
    game.see("tab_button_02/update");
    game.press("tab_button_02");
    // The mark for new goods goes away as soon as the tab has been opened, before anything is
    // bought.
    EXPECT_FALSE(game.sees("tab_button_02/update"));
    for (int bought = 0; !game.sees("sold_out"); ++bought) {
        // Ends the test with a failure if the parts don't sell out within ten purchases; without
        // this limit the loop could run forever.
        ASSERT_LT(bought, 10);
        game.press("merchandise_button_01/buy_button");
        game.settle();
    }
    EXPECT_EQ(StoreUI::instance()->mode(), STORE_UI_TYPE::SPECIAL);
    game.press("top/back_button");
    // One press has to leave the store altogether, not just go back to another tab.
    game.until([] { return !StoreUI::instance(); });
    EXPECT_TRUE(lobby().has(ExhibitionUI::MAIN_UI_STR));
}

TEST(StorePage, VouchersAreBoughtInTheirDialogWhichFollowsTheirSale) {
    PhoneStore store(DeviceKind::IOS);
    store.sheet = PhoneStore::Sheet::Waits;
    Game game(store.setup());
    enterMarketBuyVoucherUI();
    game.see("voucher_item_2");
    const auto pack = dynamic_cast<PackCard&>(*Hands::view("voucher_item_2")).merchandise;
    // The sale is made for the id of the pack that the card shows, so the test doesn't depend on
    // the order of the vouchers.
    const auto personal = pushed::sale(SALE_TYPE::MERCHANDISE, pack->merchandise_id, 150);
    personal->keyword = "for him alone";
    pushed::sales(game, {personal});
    game.see("voucher_item_2/ONE_MONEY_TIPS");
    EXPECT_EQ(game.text("voucher_item_2/time_text"), "Time left: 2h 59m");
    game.settle();
    // Both fingers go down before either goes up: finger 0 on the second voucher, finger 1 on the
    // first. The first finger's press counts, and the other has to be dropped without even the
    // notice that a purchase is running.
    for (const auto phase : {PointerEvent::Phase::Down, PointerEvent::Phase::Up}) {
        for (const int finger : {0, 1}) {
            const std::string item = finger == 0 ? "voucher_item_2" : "voucher_item_1";
            const auto at = Hands::view(item + "/buy_button")->absCenterPos();
            rt().stage->pointer({PointerEvent::Kind::Touch, phase, finger, at.x, at.y});
        }
        game.wait(60);
    }
    // The other voucher is greyed out while the payment runs and has to be usable again
    // afterwards.
    game.see("voucher_item_1/bg_gray");
    game.until([&] { return store.sheetIsOpen(); }, "the payment sheet");
    EXPECT_FALSE(game.sees("IAP_BUSYING")) << "a press by a second finger must be ignored";
    store.pay();
    game.waitUntilGone("voucher_item_1/bg_gray");
    game.waitUntilGone("ONE_MONEY_TIPS");  // the offer is used up
    game.settle();
    EXPECT_TRUE(isLive("voucher_item_1/buy_button"));
    EXPECT_EQ(store.payments, 1);
}

TEST(StorePage, TheDaysPartsAreFollowedByNewOnes) {
    Game game;
    enterStore(game, STORE_UI_TYPE::SPECIAL);
    const std::string full = game.text("number_text");
    game.press("merchandise_button_01/buy_button");
    game.settle();
    EXPECT_NE(game.text("number_text"), full);

    const size_t asked = game.requestsOf<XMO_Get_CanBuyTechPart>().size();
    // leftSec is in milliseconds in spite of its name, as the check against 3'600'000, an hour,
    // shows below. The 2000 on top carries the clock safely past the end of the offer.
    game.skip(techs().canBuyTechPartInfo()->leftSec + 2000);
    game.settle();
    // Exactly one request: none would leave the old parts on the page, and more would mean that
    // the page keeps asking.
    EXPECT_EQ(game.requestsOf<XMO_Get_CanBuyTechPart>().size(), asked + 1);
    EXPECT_EQ(game.text("number_text"), full);
    EXPECT_GT(techs().canBuyTechPartInfo()->leftSec, 3'600'000);
    // The new parts must not just be shown but also be for sale.
    game.press("merchandise_button_01/buy_button");
    game.settle();
    EXPECT_NE(game.text("number_text"), full);
}

TEST(StorePage, ASaleThatBeginsLeavesThePacksWhereThePlayerHasDraggedThem) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    enterStore(game, STORE_UI_TYPE::DIAMOND);
    game.drag("merchandise_button_04", {-500, 0});
    // Lets the list run out after the drag, since a place taken while it still moves would differ
    // later on for that reason alone.
    game.wait(1500);
    const double place = Hands::view("merchandise_button_04")->absX();
    // Makes sure that the drag has moved the list. If it hadn't, an unchanged place at the end
    // would say nothing.
    ASSERT_LT(place, 500);
    pushed::sales(
        game, {pushed::sale(SALE_TYPE::MERCHANDISE, Purchases::getMerchandiseBundle() * 10'000 + 204, 150)});
    game.wait(1000);
    EXPECT_EQ(Hands::view("merchandise_button_04")->absX(), place);
}

TEST(ExchangeTab, TokensBuyARowUntilItIsSoldOutAndANewDayFillsItUp) {
    Game game;
    enterStore(game, STORE_UI_TYPE::EXCHANGEMODE);
    const int tokens = std::stoi(game.text("show_count/text"));
    const std::string name = game.text("item_1/text_name");
    // A drag that begins on a card has to scroll the list and must not open the card's dialog.
    game.drag("item_3", {-120, 0});
    EXPECT_FALSE(game.sees("exchange_buy"));
    game.drag("item_5", {300, 0});

    // The dialog begins with 1, speed_add jumps to the most that can be had, here 4, and sub takes
    // one off, which leaves 3.
    for (const char* sign : {"item_1", "speed_add", "sub"}) game.press(sign);
    EXPECT_EQ(game.text("num_text"), "3 / 4");
    game.press("buy");
    game.waitUntilGone("exchange_buy");
    // The request carries the tokens to be paid, not the count of goods: 3 goods at 40 tokens are
    // 120.
    EXPECT_EQ(game.requestsOf<XMO_Exchange_Merchandise_Buy>().at(0)->number, 120u);
    EXPECT_EQ(game.text("show_count/text"), std::to_string(tokens - 120));

    game.press("item_1");
    // One of the four is left, and the dialog begins with 1, so buying without touching the count
    // empties the row.
    game.press("buy");
    game.waitUntilGone("exchange_buy");
    EXPECT_NE(game.text("item_1/text_name"), name);  // sold out goods come last

    const size_t asked = game.requestsOf<XMO_Exchange_Merchandise_Get>().size();
    // Moves the clock beyond the end of the present goods. One further request has to bring the
    // full list, in which the first row has its old place again.
    game.skip(ExchangeManager::instance()->storeEndTime() + 5000);
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_Exchange_Merchandise_Get>().size(), asked + 1);
    EXPECT_EQ(game.text("item_1/text_name"), name);
}

TEST(ExchangeTab, APurchaseLeavesTheListWhereThePlayerHasDraggedIt) {
    Game game;
    enterStore(game, STORE_UI_TYPE::EXCHANGEMODE);
    Scroller& list = lobby().find<UIScrollBar2D>("exchange_store/list")->scroller();
    // At the far end a list that is rebuilt from its start would be noticed, as its position would
    // fall back to 0.
    list.setHorizontalScrollPosition(list.maxHorizontalScrollPosition());
    const double place = list.horizontalScrollPosition();
    ASSERT_GT(place, 100);
    const std::string name = game.text("item_11/text_name");
    game.press("item_11");
    game.press("buy");  // the good is now sold out, so it moves to the end of the list
    game.waitUntilGone("exchange_buy");
    EXPECT_EQ(game.text("item_12/text_name"), name);
    EXPECT_EQ(list.horizontalScrollPosition(), place);
}

TEST(ExchangeTab, CanBeUsedWhileTheHallHasNoNewGoods) {
    Game game({.delayMs = 30});
    game.hall().on<XMO_Exchange_Merchandise_Get>([](hall::Role& role, const XMO_Exchange_Merchandise_Get&) {
        XMO_Exchange_Merchandise_Get_Succeed due;  // `refresh_sec` is 0, which means that new goods are due
        auto& good = due.exchange_merchandise_info.emplace_back(make<XMO_Exchange_Merchandise_Info>());
        good->id = good->serial = good->from_number = good->to_number = 1;
        good->from_reward_type = num(REWARD_TYPE::FUND);
        good->to_reward_type = num(REWARD_TYPE::DIAMOND);
        good->label = num(EXCHANGE_TYPE::TANK_TYPE);
        good->upper_limit = 5;
        role.send(due);
    });
    // The answer above was put in place after the game had started, so the goods have to be
    // fetched again to get it.
    ExchangeManager::instance()->getExchangeAllData();
    enterStore(game, STORE_UI_TYPE::EXCHANGEMODE);
    const size_t asked = game.requestsOf<XMO_Exchange_Merchandise_Get>().size();
    game.wait(5000);
    // The goods in the answer count as due at once. A client that asked again after every answer
    // would, with a delay of 30 ms, send scores of requests in these 5000 ms.
    EXPECT_LE(game.requestsOf<XMO_Exchange_Merchandise_Get>().size(), asked + 1);
    game.press("item_1");
    game.see("exchange_buy");
}

// The count goes up to the lower of the stock and tokens / price, but not below 1. A good that
// costs more than the player has shows 1 with a dead buy button. A price of 0 must not lead to a
// division by zero: the count stays at 1 and the good can be bought.
TEST(ExchangeTab, TheCountStopsAtTheStockOrAtWhatTheTokensPay) {
    Game game;
    const auto shards = ExchangeManager::instance()->getMerchandiseInfoByLabel().at(0);
    const auto tokens = static_cast<uint32_t>(ExchangeManager::getItemNumByType(*shards));
    const struct {
        uint32_t price, stock;
        const char* most;
        bool canBuy;
    } cases[]{{tokens / 3, 5, "3 / 5", true},
              {1, 2, "2 / 2", true},
              {tokens + 1, 5, "1 / 5", false},
              {0, 5, "1 / 5", true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.price);
        // Price and stock are set on an info made for this case, so the goods that the manager
        // holds keep their values.
        const auto good = make<ExchangeMechandiseInfo>(*shards);
        good->from_number = each.price;
        good->upper_limit = each.stock;
        openDialog<ExchangeBuyUI>(good->label, good);
        game.settle();
        EXPECT_FALSE(isLive("sub"));
        // Four presses lead from 1 to the largest stock of 5. Six are allowed, so a count that
        // doesn't stop would be seen, and the loop still ends.
        for (int i = 0; i < 6 && isLive("add"); ++i) game.press("add");
        EXPECT_EQ(game.text("num_text"), each.most);
        EXPECT_FALSE(isLive("speed_add"));
        EXPECT_EQ(isLive("buy"), each.canBuy);
    }
}

}  // namespace
