/*
 * Plays through the sale window, the window of package offers and the elite screens with presses,
 * drags and waits, then compares what is shown with the player's account. A test builds a Game,
 * with a PhoneStore where a payment has to succeed and with pop-ups where a window has to greet
 * the player. It then opens a window directly or through the buttons that lead there. Offers with
 * short lives are pushed into the running game, so a test can let one end while its page is open.
 * Steps depend on the page reached before them, since button names are shared between pages.
 */
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/offers/CouponManager.h"
#include "game/offers/Links.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/offers/PackageSaleUI.h"
#include "screens/offers/SaleUI.h"
#include "tests/fixture/Hangar.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PopUps.h"
#include "tests/fixture/PushedOffers.h"

namespace {

// Makes one drag per page, to the left for a positive count and to the right for a negative one,
// so turn(game, -4) drags right four times. The pause after each drag lets the list come to rest
// before the next one starts.
void turn(Game& game, int pages) {
    for (int i = 0; i < std::abs(pages); ++i) {
        game.drag("sale/scrollbar", {pages > 0 ? -300 : 300, 0});
        game.wait(600);
    }
}

// Tells the current page by position: the marker of the current page must have exactly the same x
// as the dot of the given page. It is therefore true only once the marker has arrived, and the dot
// asked for must exist.
bool marks(int page) {
    const UIView& dots = *Hands::view("page_icons");
    return dots.find("current_page")->absX() == dots.find("default_page_" + std::to_string(page))->absX();
}

TEST(SaleWindow, IsPagedToItsEndAndLeadsToTheUpgradesAndToTheGarage) {
    Game game({.width = 1280, .height = 720});
    game.press("sale_button/scrollbar");
    game.see("BATTLE_EVENT_GAME");
    turn(game, -1);
    // The window opens with its first page, so turning back must have no effect.
    EXPECT_TRUE(game.sees("sale_list_item_1") && marks(1));
    // Five turns from page 1 would lead to page 6 if there were one. Ending on page 5 also shows
    // that the list stops at its last page.
    turn(game, 5);
    EXPECT_TRUE(marks(5));
    EXPECT_FALSE(game.sees("download"));
    EXPECT_TRUE(game.text("sale/time_text").starts_with("Time left: "));
    // Other downloads may have been asked for too, so one matching address among them is enough.
    EXPECT_TRUE(std::ranges::any_of(game.runtime().http.asked,
                                    [](auto& url) { return url.find("workshop.png") != url.npos; }));
    game.press("show_button");
    game.settle();
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::UPGRADE_UI_STR);
    EXPECT_FALSE(SaleUI::instance());

    lobby().enterMainUI();
    // Naming the type of an offer opens the window on the page of that offer, here the fifth,
    // without any turning.
    enterSaleUI(SaleUI::Sale_Mode, num(SALE_TYPE::UPGRADE), 0, 0);
    game.settle();
    EXPECT_TRUE(marks(5));
    // Four turns back from page 5 end on page 1, whose first card leads to the garage.
    turn(game, -4);
    game.press("sale_button1/buy_button");
    game.settle();
    EXPECT_FALSE(SaleUI::instance());
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::GARAGE_UI_STR);
    EXPECT_TRUE(game.sees("TANK_NAME_DRACO"));
}

TEST(SaleWindow, EachCardLeadsToWhereItsGoodIsHad) {
    using enum SALE_TYPE;
    // Pairs a type of offer with the screen its card has to open. The last name comes from the
    // opener itself.
    const std::pair<SALE_TYPE, const char*> ways[] = {
        {PATTERN, ExhibitionUI::PATTERN_UI_STR},
        {DECAL, ExhibitionUI::DECAL_UI_STR},
        {COMPOSE_PATTERN_DIAMOND, ExhibitionUI::COMPOSE_PATTERN_UI_STR},
        {LIMIT_TIME_MARKET_BOX, ExhibitionUI::STORE_MAIN_UI_STR},
        {CARD_ACTIVITY, enterCardActivityUI.name.data()}};
    Game game;
    // This has to be pushed before the list is taken in the next line, because follow looks up
    // places in that copy.
    pushed::sales(game, {pushed::sale(COMPOSE_PATTERN_DIAMOND, 22, 80)});
    auto offers = sales().salesMessageOfPromotions();
    // The window has no card for offers of upgrades.
    std::erase_if(offers, [](const auto& offer) { return offer->info->sales_type == UPGRADE; });
    // Opens the window at the offer and presses the button of its card. A page holds three cards,
    // so the place in the list gives the number of the button: place 4 is on the second page, and
    // 4 % 3 + 1 makes it the second card there.
    const auto follow = [&](SALE_TYPE type) {
        const auto offer = sales().getSalesMessage(type);
        const auto place = std::ranges::find(offers, offer) - offers.begin();
        enterSaleUI(SaleUI::Sale_Mode, num(type), offer->info->sales_sub_type, offer->info->sales_model_id);
        game.settle();
        game.press("sale_button" + std::to_string(place % 3 + 1) + "/buy_button");
        game.settle();
    };
    follow(COMPOSE_PATTERN_ALL);  // this offer is for another tank, so the client asks first
    game.see("ALART_AGSALES_CHANGETANK");
    game.press("yes");
    for (const auto& [type, screen] : ways) {
        follow(type);
        EXPECT_TRUE(lobby().has(screen)) << screen;
        EXPECT_FALSE(SaleUI::instance());
        // Dialogs and the opened screen are left behind, so that the next round starts from the
        // main page and can't pass on the screen of this one.
        views().clear();
        lobby().enterMainUI();
        game.settle();
    }
}

TEST(SaleWindow, TheFuelPackageIsReachedFromTheStoreTheFuelDialogItsPatternAndTheEvents) {
    Game game;
    // Waits for the fuel page and closes it again, so that the next way starts without an open
    // window.
    const auto arrives = [&] {
        game.see("FREE_OIL");
        game.press("sale/close");
        game.settle();
    };
    game.press("energybutton");
    game.press("DIALOG_ENERGY_PACKAGE");
    arrives();

    // This sale is also listed among the events, since it has a linked product but no `keyword`. Its button
    // there must open the same page.
    const auto event = pushed::sale(SALE_TYPE::PAKEAGE, 1, 90, "https://ops.example/fuel.xml");
    // The link to this product is what makes the button of the event open the fuel page.
    event->linked_type = num(SALE_TYPE::MERCHANDISE);
    event->linked_model_id = 204;
    pushed::sales(game, {event});
    enterSaleUI(SaleUI::Active_Mode, {}, {}, {});
    // Two turns from page 1 show page 3. The path then names that page, since a sale_button1 may
    // exist on others as well.
    turn(game, 2);
    game.press("sale_list_item_3/sale_button1/buy_button");
    arrives();

    game.press("store_button");
    game.press("tab_button_02");
    game.press("LEADERBOARD_CHECK_LEVEL");
    arrives();

    lobby().enterMainUI();
    hangar::enterExterior(game);
    hangar::choose(game, "pattern_button_16");
    game.press("buy_button");
    arrives();
}

TEST(SaleWindow, FollowsItsOffersAndNeverShowsANegativeBonus) {
    Game game;
    enterSaleUI(SaleUI::Sale_Mode, {}, {}, {});
    game.settle();
    game.press("sale_button2/buy_button");
    game.see("STORE_MERCHANDISE_ALERT");  // payments are impossible on a desktop
    EXPECT_TRUE(SaleUI::instance());
    views().clear();

    enterSaleUI(SaleUI::Sale_Mode, {}, {}, {});
    // The pushed offer brings no gain over the usual product. Its card must leave the detail text
    // empty instead of printing a number below zero.
    const auto less = pushed::sale(SALE_TYPE::MERCHANDISE, 803, 80);
    less->end_seconds = 20;
    pushed::sales(game, {less});
    turn(game, 4);
    EXPECT_EQ(game.text("sale_button1/name_text"), "Elite for 15 days");
    EXPECT_EQ(lobby().view("SaleUI")->find<UIText>("sale_list_item_5/sale_button1/detail_text")->text(), "");
    // The offer lives for 20 seconds and the four turns have already used 2.4 of them, so it has
    // surely ended after this wait.
    game.wait(20'000);
    EXPECT_FALSE(marks(1));  // one offer has ended, but the window doesn't return to its first page
    // A week is 604,800,000 ms. By then the offers have run out, and the window must have closed
    // by itself.
    game.skip(7 * 24 * 3'600'000LL);
    EXPECT_FALSE(SaleUI::instance());
}

TEST(SaleWindow, ARemotePageReachesOnlyItsThreeHandlersAndABrokenOneKeepsItsSpinner) {
    Game game;
    // A page as it would be downloaded. It brings its own text for the time label and three
    // buttons: one opens a link, one names the handler that closes the window, and one names the
    // handler for buying.
    const std::string page = R"(<view name="remote" width="814" height="357">
        <ltstring name="REMOTE_OVER" en="Over in"/>
        <view name="time_text" type="text" text="REMOTE_OVER" width="400" height="30" ltSize="T22" ltSubSize="T20"/>
        <view name="link" type="button2d" y="40" width="99" height="50" callback="onHtmlButtonClick" param1="https://brakmoor.example/a"/>
        <view name="sly" type="button2d" y="140" width="99" height="50" callback="onCloseButtonClicked"/>
        <view name="pay" type="button2d" y="240" width="99" height="50" callback="onBuyButtonClicked"/></view>)";
    // The mark in the first address is replaced before the download: "#^country^#page.xml" is
    // asked for as "en/page.xml", so the replacement includes the slash. The third offer has no
    // address at all.
    pushed::sales(game, {pushed::sale(SALE_TYPE::BATTLE, 201, 100, "https://ops.example/#^country^#page.xml"),
                         pushed::sale(SALE_TYPE::BATTLE, 2, 100, "https://ops.example/broken.xml"),
                         pushed::sale(SALE_TYPE::BATTLE, 3, 100)});
    // Only the first 60 bytes are served, but with status 200. The download succeeds, and the
    // failure comes from reading a page that breaks off.
    game.runtime().http.pages["https://ops.example/broken.xml"] = {Bytes(page.begin(), page.begin() + 60),
                                                                   200};
    for (int opened = 0; opened < 2; ++opened) {  // the second window waits for the download of the first
        enterSaleUI(SaleUI::Sale_Mode, num(SALE_TYPE::BATTLE), 0, 201);
        game.settle();
    }
    // The first address has no answer yet, so its page still shows the spinner.
    EXPECT_TRUE(game.sees("download"));
    EXPECT_FALSE(game.sees("default_page_8"));  // an offer without a layout has no page
    game.runtime().http.answer("https://ops.example/en/page.xml", {Bytes(page.begin(), page.end()), 200});
    game.see("~Over in: 2h 59m");
    game.press("link");
    // Comparing the whole list shows that the link was opened exactly once.
    EXPECT_EQ(game.runtime().app.opened, std::vector<std::string>{"https://brakmoor.example/a"});
    // The handler named by this button must not be reached from a remote page. If the window
    // closed here, the turn that follows would have nothing to move.
    game.press("sly");
    turn(game, 1);
    EXPECT_TRUE(game.sees("download"));
    turn(game, -1);
    // Buying is allowed from a remote page. On a desktop it ends in the notice that payments are
    // impossible.
    game.press("pay");
    game.see("STORE_MERCHANDISE_ALERT");
}

TEST(SaleWindow, TheFuelPageNamesAllThatItBringsAndChargesThePriceThatItShows) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    enterSaleUI(SaleUI::Sale_Mode, num(SALE_TYPE::PAKEAGE), 0, 1);
    game.press("sale_button1/buy_button");
    game.see("FREE_OIL");
    EXPECT_EQ(game.text("old_text"), "$29.99");
    EXPECT_EQ(game.text("sale/buy_button"), "$19.99");
    // The page must name what it brings before the player pays; the checks after the payment
    // compare the same gains with the account.
    for (const char* gain : {"=+2,400", "=+200", "~+6% Hit points", "~+5% Fire rate", "~(3d)"})
        EXPECT_TRUE(game.sees(gain)) << gain;
    // Both values are read before the payment, because the expected ones are counted from them.
    const uint32_t diamonds = me().diamonds(), eliteExp = vip().exp();
    game.press("sale/buy_button");
    game.until([] { return !SaleUI::instance(); }, "the window closes");
    game.settle();
    EXPECT_EQ(me().diamonds(), diamonds + 2400);  // the diamonds of the product, plus those of the package
    EXPECT_EQ(vip().exp(), eliteExp + 200);
    EXPECT_EQ(game.role().profile.energy_max, 12u);
    // The looks are read from the hall's record of the tank in use, so the pattern and the decal
    // must have been put on and not merely added to what the player owns.
    const hall::Looks worn = hall::looksOf(hall::tankInUse(game.role()));
    EXPECT_EQ(worn.pattern, 14u);
    EXPECT_EQ(worn.decal, 12u);
    EXPECT_EQ(store.payments, 1);
}

TEST(SaleWindow, TheFuelPageSellsThePackageItselfOnceItsSaleIsOver) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    // Copies the running offer and shortens only its life, so that type, product and price stay
    // those of the real one.
    const auto brief = make<pushed::Sale>(*sales().getSalesMessage(SALE_TYPE::PAKEAGE, 1)->info);
    brief->end_seconds = 10;
    pushed::sales(game, {brief});
    enterSaleUI(SaleUI::Package_Mode, {}, {}, 1);
    game.see("FREE_OIL");
    EXPECT_EQ(game.text("sale/buy_button"), "$19.99");
    // Eleven seconds outlast the ten of the sale. The page must stay open, change from $19.99 to
    // $29.99 and drop the old price.
    game.wait(11'000);
    EXPECT_EQ(game.text("sale/buy_button"), "$29.99");
    EXPECT_FALSE(game.sees("old_text"));
    const uint32_t diamonds = me().diamonds();
    game.press("sale/buy_button");
    game.until([] { return !SaleUI::instance(); }, "the window closes");
    EXPECT_EQ(game.role().profile.energy_max, 12u);
    // At full price the fuel limit still rises to 12, but no diamonds are added, whereas the sale
    // brings 2,400.
    EXPECT_EQ(me().diamonds(), diamonds);
}

TEST(SaleWindow, AFingerThatLiesOnAPriceGetsWhatItHasPressedThoughItsSaleEnds) {
    // Each row tells how to reach a price, which button shows it and what the purchase must bring.
    // The openers capture nothing, so they can be held as plain function pointers. A fuel value of
    // 10 belongs to the two diamond purchases, 12 to the fuel package.
    struct {
        SALE_TYPE type;
        void (*open)(const pushed::Sale&);
        const char* price;
        uint32_t diamonds, fuel;
    } const offers[] = {
        {SALE_TYPE::MERCHANDISE,
         [](const pushed::Sale& sale) {
             enterSaleUI(SaleUI::Sale_Mode, sale.sales_type, sale.sales_sub_type, sale.sales_model_id);
         },
         "sale_button2/buy_button", 1'725, 10},
        {SALE_TYPE::MERCHANDISE, [](const pushed::Sale&) { lobby().enterStoreUI(STORE_UI_TYPE::DIAMOND); },
         "merchandise_button_03/buy_button", 1'725, 10},
        {SALE_TYPE::PAKEAGE,
         [](const pushed::Sale& sale) { enterSaleUI(SaleUI::Package_Mode, {}, {}, sale.sales_model_id); },
         "sale/buy_button", 2'400, 12}};
    for (const auto& [type, open, price, diamonds, fuel] : offers) {
        SCOPED_TRACE(price);
        PhoneStore store(DeviceKind::Android);
        Game game(store.setup());
        const auto brief = make<pushed::Sale>(*sales().getSalesMessage(type)->info);
        brief->end_seconds = 8;
        pushed::sales(game, {brief});
        open(*brief);
        game.settle();
        // Looks the offer up anew at each call, and finds nothing once it has ended. Naming type
        // in the capture gives the lambda a copy of its own, as not every compiler captures a
        // structured binding through the ampersand alone.
        const auto inForce = [&, type = type] {
            return sales().getSalesMessage(type, brief->sales_model_id);
        };
        // The press must begin while the offer is still in force, but with less than a second
        // left.
        game.until([&] { return inForce()->endTime < 1'000; });
        const uint32_t before = me().diamonds();
        // A drag by nothing is a finger that rests on the button. It lies there for 2,500 ms,
        // longer than the offer lasts, so the offer ends between touch and release.
        game.drag(price, {0, 0}, 2'500);
        EXPECT_FALSE(inForce());
        // Waiting until no purchase is unfinished makes sure that the goods have been granted
        // before the balance is read.
        game.until([&] { return store.payments == 1 && store.unfinished.empty(); });
        game.settle();
        EXPECT_EQ(me().diamonds(), before + diamonds);
        EXPECT_EQ(game.role().profile.energy_max, fuel);
    }
}

TEST(SaleWindow, TheGarageLeadsToATankPackageWhichIsBoughtThere) {
    constexpr uint32_t Corvus = 5;
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup([](Game& game) {
        withPopUps(game);
        game.role().setLevelAndRank(12, 4);
        // The player owns the package that comes before the Corvus pack, so that pack is offered next.
        game.role().profile.package_flag = 4;
    }));
    ASSERT_FALSE(OwnedTanks::hasTank(Corvus));
    // Other pop-ups may come first. They are cleared at each check as long as no sale window is
    // open, so that the next one can appear.
    game.until(
        [&] {
            if (!SaleUI::instance()) views().clear();
            return game.sees("CORVUS PACK") && SaleUI::instance();
        },
        "the package greets him");
    while (game.settle(), views().topView()) views().clear();

    Links::setSales(num(SALE_TYPE::TANK), Corvus);
    game.settle();
    game.press("garage/buy_button");
    // The key of this text names another tank, but it belongs to the page that sells the Corvus
    // here.
    game.see("STARTER_PACK_TAURUS_DETAIL");
    EXPECT_TRUE(game.text("end_time").starts_with("Ends in "));
    game.press("sale/buy_button");
    // The window and the tank are awaited together, so their order doesn't matter.
    game.until([] { return !SaleUI::instance() && OwnedTanks::hasTank(Corvus); }, "the tank is his");
}

TEST(PackageWindow, ACardTellsAllThatItPaysADay) {
    Game game;
    const CouponManager& coupons = *CouponManager::instance();
    const auto& card = *(*coupons.COUPON_INFO_MAP)[0];
    // Changes the game's own table in place: rows 0, 1 and 2 are given to the card and the others
    // are taken away, so the card pays exactly three things.
    for (size_t i = 0; i < coupons.COUPON_CONTENT_INFO->size(); ++i) {
        auto& pays = const_cast<DB_COUPON_CONTENT_INFO&>(*(*coupons.COUPON_CONTENT_INFO)[i]);
        pays.belong_coupon_id = i < 3 ? card.coupon_id : 0;
    }
    pushed::show(game, pushed::pack(PACKAGE_SALE_SHOW_TYPE::ONLY_CARD,
                                    {{{REWARD_TYPE::CARD, uint32_t(card.id), 1}}}, "Card.png"));
    const UIView *tile = Hands::view("tile_1"), *last = Hands::view("tile_1/text_5");
    EXPECT_NE(game.text("tile_1/text_5"), "");
    // The lower edge of a view is its center plus half its height. The last line has to end above
    // the lower edge of its tile, or it would stick out.
    EXPECT_LT(last->absCenterY() + last->height() / 2, tile->absCenterY() + tile->height() / 2);
}

TEST(PackageWindow, KeepsItsPageWhenTheOffersAreToldAnewAndIsFoundAgainOnTheMainPage) {
    Game game({.prepare = withPopUps});
    game.see("POP_UP_SPECIAL_OFFER_TITLE");
    game.settle();
    turn(game, 1);
    EXPECT_TRUE(marks(2));
    XMO_Pack_Discount_List list;
    // Index 1 is the offer on page 2, the one now shown. The new list contains a copy of it and
    // nothing else.
    list.discount_list = {make<XMO_Pack_Discount>(*sales().packageSaleInfos()[1]->info)};
    game.role().send(list);
    game.wait(1000);
    EXPECT_FALSE(marks(1));  // the window still shows the same offer, though its page may have moved

    game.press("sale/close");
    while (game.settle(), views().topView()) views().clear();
    // The window was closed without buying, so the button on the main page must bring the offers
    // back.
    game.press("discounts_button");
    game.see("POP_UP_SPECIAL_OFFER_TITLE");
}

TEST(PackageWindow, OneIsBoughtAndAnotherEndsWhileItIsOpen) {
    Game game({.prepare = withPopUps});
    game.see("POP_UP_SPECIAL_OFFER_TITLE");
    EXPECT_TRUE(game.sees("default_page_3"));
    const uint32_t diamonds = me().diamonds(), parts = me().getTechPart(8);
    game.press("sale/buy_button");
    // The bought offer leaves the window, so the third page disappears with its dot.
    game.waitUntilGone("default_page_3");
    EXPECT_EQ(me().diamonds(), diamonds - 240);
    EXPECT_EQ(me().getTechPart(8), parts + 20);
    game.wait(15'000);  // until the prizes have been shown
    game.press("sale/close");
    while (game.settle(), views().topView()) views().clear();

    const auto brief =
        pushed::pack(PACKAGE_SALE_SHOW_TYPE::TECH,
                     {{{REWARD_TYPE::FUND, 0, 9}}, {{REWARD_TYPE::TECH_PART, 3, 7}}}, "../icon/Fund");
    // The offer adds a third page again for ten seconds, and its end has to remove that page
    // without a purchase.
    brief->expire_left_sec = 10;
    pushed::show(game, brief);
    game.see("default_page_3");
    EXPECT_EQ(game.text("tile_2/text_2"), "x7");
    game.waitUntilGone("default_page_3");
    EXPECT_TRUE(marks(1));

    // Takes away all vouchers, so that the offer can't be paid. The total is converted to a signed
    // number before it is negated, since the negative of an unsigned value would wrap round to a
    // huge one.
    game.role().change(REWARD_TYPE::VOUCHER, 0, -int32_t(game.role().total(REWARD_TYPE::VOUCHER)));
    game.press("sale/buy_button");
    // Without enough vouchers the press leads to where they are sold, and the offer window closes.
    game.see("voucher_item_1");
    EXPECT_FALSE(PackageSaleUI::instance());
}

TEST(PackageWindow, WhoTapsHisGainsAwayBuysNoOtherOffer) {
    Game game({.prepare = withPopUps});
    game.see("POP_UP_SPECIAL_OFFER_TITLE");
    // The window ignores a tap on an offer that has only just appeared, so the first purchase has
    // to wait too.
    game.wait(3000);
    // The place is remembered because rewards cover the button later. A tap there reaches whatever
    // lies on top, as a real finger would.
    const glm::dvec2 place = Hands::view("sale/buy_button")->absCenterPos();
    const auto orders = [&] { return game.requestsOf<XMO_Pack_Discount_Buy>().size(); };
    const auto tap = [&] { game.pressAt(place), game.wait(400); };
    tap();
    game.see("highlight");
    while (views().shownReward()) tap();
    tap();  // one tap more than there are rewards; it must not buy another offer
    EXPECT_EQ(orders(), 1u);
    // Together with the 400 ms at the end of the last tap, a full second has passed since the one
    // that was ignored.
    game.wait(600);
    tap();  // by now, the player has had time to read the next offer
    EXPECT_EQ(orders(), 2u);
}

TEST(PackageWindow, OneForMoneyIsPaidFromItsPageAndLeavesTheWindow) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup(withPopUps));
    game.see("default_page_4");
    const uint32_t vouchers = me().xAttributeInfo()->current_voucher;
    // Three turns from page 1 reach page 4, the offer that is sold for money.
    turn(game, 3);
    EXPECT_EQ(game.text("original_price"), "$9.99");
    game.press("sale/buy_button");
    game.waitUntilGone("default_page_4");
    game.settle();
    EXPECT_EQ(store.payments, 1);
    EXPECT_EQ(me().xAttributeInfo()->current_voucher, vouchers + 10);
    // Only the page of the bought offer goes; the window stays open for the others.
    EXPECT_TRUE(PackageSaleUI::instance());
}

TEST(EliteTip, LeadsToTheEliteIconOnceInAPlayersLife) {
    Game game({.prepare = [](Game& game) {
        // Clearing the flag makes the player one who has never seen the tip.
        game.role().profile.role_flags &= ~RoleFlagsManager::IS_SHOW_VIP_TIPS;
    }});
    game.see("ELITE_TUTORIAL_INTRO");
    game.press("anywhere");
    game.settle();
    game.pressAt(Hands::view("store_button")->absCenterPos());  // locked by the tutorial, so nothing happens
    game.settle();
    EXPECT_FALSE(lobby().has(ExhibitionUI::STORE_MAIN_UI_STR));
    game.press("vip_icon_button");
    game.see("ELITE_TUTORIAL_INTRO02");
    game.settle();
    game.press("anywhere");
    game.press("top/back_button");
    game.settle();
    // The flag is set in the hall's record, so the tip won't come again at a later start.
    EXPECT_TRUE(game.role().profile.role_flags & RoleFlagsManager::IS_SHOW_VIP_TIPS);
    EXPECT_FALSE(game.sees("ELITE_TUTORIAL_INTRO"));
    game.press("store_button");
    game.see("tab_button_01");
}

TEST(EliteWindows, EachLevelGainedGetsItsWindowAndTheBarOpensTheComparison) {
    Game game;
    const uint32_t level = vip().vip_level();
    ASSERT_EQ(level, 4u);
    XMO_New_Vip_Info risen;
    // One message raises the player from level 4 to 6. Level 5 must not be skipped, so two windows
    // have to follow each other.
    risen.vip_level = level + 2;
    risen.exp = 2'500;
    risen.vip_left_sec = 3'600;
    game.role().send(risen);
    for (const size_t rows : {5, 4}) {  // lowest number of rows in the window for level 5, then for level 6
        game.see("LEVELUP");
        game.settle();
        EXPECT_GE(Hands::view("content_group/content")->children().size(), rows);
        EXPECT_EQ(game.text("reward_btn_0/compare_text"), "5%");
        // The first window is closed with its button and the second with a tap beside it, which
        // covers both ways.
        rows == 5 ? game.press("bottom_btn") : game.pressAt({20, 320});
    }
    game.wait(2000);
    EXPECT_FALSE(game.sees("LEVELUP"));

    game.press("store_button");
    game.press("tab_button_05");
    game.press("vip_bar");
    game.see("ELITE_SERVICE");
    // After the rise, the comparison starts with the player's own level on the left and the next
    // one on the right. The joined text therefore reads 35% for level 6 and 40% for level 7.
    EXPECT_EQ(game.text("left_lv"), "ELITE LEVEL 6");
    EXPECT_TRUE(game.sees("left_lv/own") && !game.sees("right_lv/own"));
    EXPECT_EQ(game.text("reward_btn_0/left_value") + game.text("reward_btn_0/right_value"), "35%40%");
}

}  // namespace
