/*
 * Plays through the market, its reel, its library and its dialogs as a player would, against a
 * simulated hall that answers the requests. An opening changes the role in the hall while the reel
 * still spins, so the top bar must hold the gain back until the reel or its summary has shown it;
 * topBarAgrees tells the two phases apart. boxesHold fixes the prizes where a test depends on
 * them, and awaitSpin comes before checks of a moving reel. Other tests use faults, delays or
 * clock skips to see that screens survive refusals, late news and the end of a season.
 */
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/MailMessages.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Economy.h"
#include "runtime/gpu/Gpu.h"
#include "screens/store/MarketBoxDetailUI.h"
#include "screens/store/MarketSalePieceBaseUI.h"
#include "screens/store/StoreUI.h"
#include "tests/fixture/Hangar.h"
#include "tests/fixture/Loadout.h"
#include "tests/fixture/Market.h"
#include "tests/fixture/PopUps.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

using enum REWARD_TYPE;
using shopping::reel;

// The view must exist and be a UIButton2D; the cast to a reference throws std::bad_cast for
// another kind of view.
bool isLive(const std::string& sign) { return !dynamic_cast<UIButton2D&>(*Hands::view(sign)).isDisabled(); }
double progress() { return Hands::view("processBar")->find<UIMask2D>("mask")->value(); }
const XMO_Market_Box_Use& lastOpening(Game& game) { return *game.requestsOf<XMO_Market_Box_Use>().back(); }

// Joins the names depth first, a parent before its children and siblings in their order, which
// keeps the digits of a number in sequence.
std::string namesBelow(const Node& node) {
    std::string names = node.name;
    if (const auto* group = dynamic_cast<const NodeGroup*>(&node)) {
        for (const auto& child : group->children()) names += namesBelow(*child);
    }
    return names;
}
// Returns the amount that a label shows as pictures of digits.
uint64_t shown(Game& game, const std::string& sign) {
    game.see(sign);
    std::string digits = namesBelow(*dynamic_cast<UIText&>(*Hands::view(sign)).container());
    // Separators and names without digits drop out. A label without a single digit makes
    // std::stoull throw instead of counting as 0.
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    return std::stoull(digits);
}
// Compares the bar with the role in the hall, which already owns a prize while the reel spins.
// During a spin, false therefore means that the bar still holds the gain back.
bool topBarAgrees(Game& game) {
    game.wait(300);  // the top bar is updated four times a second
    const auto& profile = game.role().profile;
    return shown(game, "diamond_num") == profile.money && Amount(shown(game, "fund_num")) == profile.fund;
}

// From now on, each opening costs one voucher and gives these prizes.
void boxesHold(Game& game, std::vector<hall::Goods> prizes) {
    // The handler keeps its own copy of the prizes and ignores the requested count, so one voucher
    // is paid even when several boxes are opened. A further call sets new prizes for the next
    // opening.
    game.hall().on<XMO_Market_Box_Use>([prizes](hall::Role& role, const XMO_Market_Box_Use&) {
        std::vector<hall::Change> changes{role.pay(VOUCHER, 0, 1)};
        for (const hall::Goods& prize : prizes) changes.push_back(hall::give(role, prize));
        XMO_Market_Box_Use_Succeed reply;
        reply.super_market_box_id = 4;
        hall::sendWith(role, reply, changes);
    });
}

// Brackets the length of a spin: for 6000 ms the reel must still turn after 5800 ms and stand
// still after 6100 ms.
void expectSpin(Game& game, int64_t ms) {
    shopping::awaitSpin(game);
    game.wait(ms - 200);
    EXPECT_TRUE(reel()->isSpinning());
    game.wait(300);
    EXPECT_FALSE(reel()->isSpinning());
}

TEST(MarketTab, LeadsFromTheGiftThroughManyBoxesToTheSuperBox) {
    Game game({.device = DeviceKind::Android, .prepare = [](Game& game) {
                   shopping::firstVisit(game);
                   game.role().profile.current_voucher = 10;
               }});
    shopping::enter(game);
    game.see("MARKET_UNLOCK_TITLE");
    game.hold(Key::Back);  // the back key also claims the gift
    game.see("hand");
    game.waitUntilGone("highlight");
    EXPECT_EQ(game.text("ticket/text"), "30");
    // While the hand points at the first box, touches elsewhere must lead nowhere. They are aimed
    // at positions, and the checks below prove that neither the library nor a box has opened.
    for (const char* locked : {"library_button", "box_2/button_open", "tab_button_03"})
        game.pressAt(Hands::view(locked)->absCenterPos());
    EXPECT_FALSE(game.sees("market_library"));
    EXPECT_TRUE(game.requestsOf<XMO_Market_Box_Use>().empty());

    game.press("market_0/box_1/button_open");
    expectSpin(game, 6000);
    EXPECT_TRUE(lastOpening(game).is_free);
    EXPECT_GT(std::ranges::count(game.runtime().audio.voices, "assets/sound/Bottom_Button.mp3",
                                 [](const auto& voice) { return voice->path; }),
              10);
    EXPECT_FALSE(game.sees("hand"));
    game.see("oneButton");
    EXPECT_TRUE(topBarAgrees(game));

    game.press("top/back_button");
    game.settle();
    EXPECT_FALSE(game.sees("market_unlock"));
    game.press("right_button");
    game.press("market_0/box_2/button_open");
    game.press("OPEN 5 MORE");
    expectSpin(game, 4000);
    EXPECT_EQ(lastOpening(game).count, 5u);
    EXPECT_TRUE(game.sees("MARKET_ANIME_TIPS"));
    // The touch comes during a later spin and cuts the remaining ones short, so the summary with
    // its five rewards appears.
    shopping::awaitSpin(game);
    shopping::touchAnywhere(game);
    game.see("rewardItem5");
    EXPECT_FALSE(game.sees("rewardItem6"));
    game.press("confirm");
    EXPECT_TRUE(topBarAgrees(game));
    EXPECT_EQ(game.text("ticket/text"), "0");

    game.press("oneButton");
    game.see("MARKET_BUY_TITLE");
    game.press("close");
    game.press("top/back_button");
    game.settle();
    game.press("right_button");
    game.wait(1000);
    // The points add up to 64 + 6 + 60 = 130, but the bar stops at 1. Opening the super box takes
    // 100 of them, and the 30 left give the 0.3 checked further down.
    EXPECT_EQ(progress(), 1);
    EXPECT_TRUE(game.sees("super_box_HL"));
    game.press("super_box");
    game.see("super_oneButton");
    EXPECT_FALSE(isLive("super_oneButton"));
    EXPECT_FALSE(game.sees("moreButton"));

    game.press("top/back_button");
    game.settle();
    game.press("right_button");
    game.wait(1000);
    // The bar began at 64 of 100 points. One `box_1` has added 6 points, and six `box_2` have added 10 each.
    EXPECT_DOUBLE_EQ(progress(), 0.3);
    const size_t opened = game.requestsOf<XMO_Market_Box_Use>().size();
    game.press("super_box");
    game.see("MARKET_SUPERCHEST_TIPS");
    EXPECT_EQ(game.requestsOf<XMO_Market_Box_Use>().size(), opened);
}

TEST(MarketTab, AFirstBoxThatIsRefusedIsNotTheOnlyWayOn) {
    Game game({.prepare = shopping::firstVisit});
    shopping::enter(game);
    game.press("market_unlock/confirm");
    game.see("hand");
    // One refused opening must end the guidance. If the hand stayed, touches on other boxes would
    // keep being swallowed and the player would be stuck.
    game.hall().fault<XMO_Market_Box_Use>(hall::Hall::Fault::Refuse);
    game.press("market_0/box_1/button_open");
    game.press("dialog/yes");
    EXPECT_FALSE(game.sees("hand"));
    game.press("market_0/box_2/button_open");
    game.see("market_open_box_animation");
    EXPECT_FALSE(lastOpening(game).is_free);
}

TEST(MarketLibrary, LeadsToNoMarketThatIsStillLocked) {
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }});
    // Opens the library directly, past the market's lock for this level, so the button inside has
    // to check the lock itself.
    enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::TANK_PIECE, 0);
    game.press("MARKET_STORAGE_GOAD");
    game.see("~This opens");
    EXPECT_FALSE(game.sees("box_1"));
}

TEST(MarketTab, TheFreeButtonAndTheClockFollowTheMarket) {
    Game game;
    lobby().enterStoreUI(STORE_UI_TYPE::BOX, 77);  // 77 is a group of boxes that has ended
    game.see("MARKET_DRACO_TITLE");
    // The request for the ended group falls back to the first page, which has nothing to its left.
    EXPECT_FALSE(isLive("left_button"));
    EXPECT_FALSE(game.sees("button_free"));
    EXPECT_TRUE(game.sees("box_2/img_rate_up"));
    game.press("right_button");
    game.waitUntilGone("market_1");
    EXPECT_FALSE(isLive("right_button"));
    EXPECT_TRUE(isLive("button_free"));

    using enum MARKET_BOX_TARTKET_TYPE;
    const struct {
        MARKET_BOX_TARTKET_TYPE quest;
        const char* says;
    } cases[]{{TIMER, "~FREE IN 1m"}, {BATTLE_COUNT, "FREE AFTER BATTLES: 3/100"}, {PLAY_AD, nullptr}};
    // The same 3 of 100 reads as remaining time for one quest and as progress for another; a null
    // text means that the quest shows no free button. Leaving the tab and coming back builds the
    // page from the new quest.
    for (const auto& each : cases) {
        XMO_Market_Box_Quest push;
        push.market_box_quest_type = num(each.quest);
        push.market_box_quest_current = 3;
        push.market_box_quest_target = 100;
        game.role().send(push);
        game.wait(200);
        game.press("tab_button_03");
        game.press("tab_button_01");
        game.press("right_button");
        game.waitUntilGone("market_1");
        EXPECT_EQ(game.sees("button_free"), bool(each.says));
        EXPECT_TRUE(!each.says || (game.sees(each.says) && !isLive("button_free")));
    }

    // A page with a time limit disappears with its sale. The regular page closes until a new season is
    // announced.
    sales().getSalesMessage(SALE_TYPE::LIMIT_TIME_MARKET_BOX, 1)->endTime = Countdown(3);
    // Outwaits the three seconds just given to the sale. One page is left, so neither arrow has
    // anywhere to go.
    game.wait(4000);
    game.see("TIME_LIMITED_MARKET_BOX_0");
    EXPECT_FALSE(isLive("left_button") || isLive("right_button"));
    EXPECT_TRUE(isLive("box_1/button_open"));
    // The hall stays silent about the next stage, otherwise the new season could be announced and
    // the market would reopen before the closed state is seen.
    game.hall().fault<XMO_Land_War_Stage_Request>(hall::Hall::Fault::Silent, 1000);
    game.skip(market().getEndTime(0) + 2000);
    game.see("MARKET_TIPS_CLOSED");
    EXPECT_FALSE(isLive("box_1/button_open"));
}

TEST(MarketTab, TellsOnceThatItsSeasonIsEnding) {
    Game game;
    MarketManager& manager = market();
    ASSERT_LT(manager.getEndTime(0), MarketManager::MARKET_SHOW_TIP_TIME);
    withPopUps(game);
    // The flag belongs to the class, not to this Game, so an earlier test may have set it.
    MarketManager::firstLoginShow() = false;
    shopping::enter(game);
    game.press("market_convert/confirm");
    game.press("tab_button_03");
    game.press("tab_button_01");
    game.settle();
    EXPECT_FALSE(game.sees("market_convert"));
}

TEST(MarketReel, StopsAtEachGainInTurnAndAppliesNoneAgain) {
    Game game;
    const std::vector<hall::Goods> prizes{{FUND, 0, 1234}, {PATTERN, 5, 72}, {TANK, 5, 1}, {DIAMOND, 0, 7}};
    boxesHold(game, prizes);  // the reel of this box has no tile for the tank
    int applied = 0;
    rewards().signalBonusApplied.add(&me(), [&](REWARD_TYPE) { ++applied; });
    shopping::enterRegular(game);
    game.press("box_2/button_open");
    for (const hall::Goods& prize : prizes) {
        shopping::awaitSpin(game);
        EXPECT_FALSE(topBarAgrees(game));
        game.see("highlight");
        const BoxAnimationItem& tile = reel()->tileUnderLine();
        EXPECT_EQ(tile.prize().type, prize.type);
        // The tile holds 60 times the number given for a pattern, 4320 for 72, and the other
        // amounts unchanged.
        EXPECT_EQ(tile.prize().amount, prize.type == PATTERN ? 72 * 60 : prize.number);
        // The reel may stop at different points of a tile. The line must lie between 20 and 160
        // from the tile's left edge, with 0.1 allowed for rounding, so that the winning tile is
        // clear.
        const double into = Hands::view("line")->absCenterX() - tile.absX();
        EXPECT_TRUE(into > 19.9 && into < 160.1) << into;
    }
    game.see("oneButton");
    EXPECT_EQ(applied, 4);
    EXPECT_TRUE(topBarAgrees(game));

    // If the player opens several boxes with the buttons beside the reel, a summary of the gains is shown at
    // the end, unless there is only one gain.
    boxesHold(game, {{DIAMOND, 0, 5}, {DIAMOND, 0, 6}});
    game.press("moreButton");
    shopping::awaitSpin(game);
    game.runtime().stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Move, 0, 300, 300});
    game.wait(200);
    EXPECT_TRUE(reel()->isSpinning());
    game.see("rewardItem2");
    EXPECT_FALSE(topBarAgrees(game));
    game.press("close");
    EXPECT_TRUE(topBarAgrees(game));
    boxesHold(game, {{DIAMOND, 0, 5}});
    game.press("oneButton");
    shopping::awaitSpin(game);
    // Unlike in a multiple opening, a touch does not end the spin of a single box.
    shopping::touchAnywhere(game);
    EXPECT_TRUE(reel()->isSpinning());
    game.see("oneButton");
    game.settle();
    EXPECT_FALSE(game.sees("market_more_reward"));
}

TEST(MarketReel, DoesNotGiveItsGainAwayWhenAnotherAmountChanges) {
    Game game;
    boxesHold(game, {{FUND, 0, 1234}});
    shopping::enterRegular(game);
    game.press("box_2/button_open");
    shopping::awaitSpin(game);
    const uint64_t fund = shown(game, "fund_num");
    // A change of diamonds refreshes the top bar. It must show the new diamonds without revealing
    // the 1234 of fund that the reel has not shown yet.
    me().setDiamond(me().diamonds() + 5);
    game.wait(300);
    EXPECT_EQ(shown(game, "diamond_num"), me().diamonds());
    EXPECT_EQ(shown(game, "fund_num"), fund);
}

TEST(MarketReel, TurnsWithoutAPictureThatCannotBeRead) {
    Game game;
    game.expectsErrors = true;
    shopping::enterRegular(game);
    auto& files = game.runtime().files;
    // The old reader is captured by value before the assignment, so the new one calls it and not
    // itself. The dot in the name keeps Decal_60 and the like readable.
    files.shipped = [shipped = files.shipped](const std::string& name) {
        return name.find("Decal_6.") == name.npos ? shipped(name) : std::nullopt;
    };
    game.press("box_2/button_open");
    expectSpin(game, 6000);
    game.see("oneButton");
    game.press("top/back_button");
    game.see("box_2/button_open");
}

TEST(MarketReel, OutlastsNewsOfTheMarketAndLeavesTheTopBarRight) {
    Game game({.device = DeviceKind::Android, .delayMs = 300});
    boxesHold(game, {{DIAMOND, 0, 33}});
    shopping::enter(game);
    // News of the market must not rebuild the store under a spinning reel; the weak reference
    // would then be empty.
    const Weak<UIView> store = StoreUI::instance();
    market().requestMarketBox();  // the reply arrives while the box is being opened
    game.press("box_1/button_open");
    shopping::awaitSpin(game);
    market().requestMarketBox();
    game.see("highlight");
    game.see("oneButton");
    EXPECT_TRUE(store);

    game.press("oneButton");
    shopping::awaitSpin(game);
    EXPECT_FALSE(topBarAgrees(game));
    // Back during the spin destroys this store. The gain that the reel has not shown yet must then
    // reach the top bar, and the boxes must be on screen again.
    game.hold(Key::Back);
    game.see("box_1");
    EXPECT_FALSE(store);
    EXPECT_TRUE(topBarAgrees(game));
    game.press("library_button");  // the lobby accepts touches again
    game.see("market_library");
}

TEST(MarketReel, OpensAgainInTheNextSeason) {
    Game game;
    shopping::enterRegular(game);
    game.press("box_1/button_open");
    game.see("oneButton");
    const auto isOpen = [] { return !static_cast<UIButton2D*>(Hands::view("oneButton"))->isDisabled(); };
    // The reel stays on screen between the seasons: its button goes dead at the end and must come
    // alive by itself when the next season is there.
    game.skip(market().getEndTime(0) + 500);
    game.until([&] { return !isOpen(); }, "the season's end");
    game.skip(150'000);
    game.until(isOpen, "the next season");
}

TEST(MarketReel, TenSpinsRunToTheirEndThroughAResizeAndALostContext) {
    Game game;
    game.patienceMs = 90'000;  // ten spins take more than a minute
    shopping::enterRegular(game);
    game.press("box_1/button_open");
    game.press("moreButton");
    shopping::awaitSpin(game);
    ASSERT_EQ(lastOpening(game).count, 10u);
    // The size changes during the first spin and the graphics context is lost five seconds later.
    // The summary's button can be pressed only if the run still reaches its end.
    rt().stage->resize(1280, 720);
    game.wait(5'000);
    rt().stage3D->loseContext();
    game.press("market_more_reward/confirm");
    game.see("oneButton");
    EXPECT_TRUE(topBarAgrees(game));
}

TEST(MarketSummary, StandsInForTheHighlightsWhenAMailHoldsBoxes) {
    Game game;
    game.hall().on<XMO_MailSystem_ReceiveRewardReq>([](hall::Role& role, const auto&) {
        XMO_MailSystem_ReceiveRewardRsp reply;
        // This count of opened boxes marks the mail's gains as coming from boxes, which selects
        // the summary.
        reply.market_box_use = 1;
        reply.resource_change = {role.change(DIAMOND, 0, 12), role.change(FUND, 0, 3400)};
        reply.role_msg_id = static_cast<int32_t>(role.serial());
        role.send(reply);
    });
    game.press("mail_button");
    game.press("MAIL_GET_ALL");
    EXPECT_EQ(shown(game, "rewardItem2/num"), 3400u);
    game.press("market_more_reward/confirm");
    EXPECT_TRUE(views().hl_cache.empty());
    EXPECT_TRUE(topBarAgrees(game));
}

TEST(MarketDetail, WritesRatesAndAmountsAndStepsRoundItsGroup) {
    // Rates count hundredths of a percent: 1250 gives 12.50%, while whole percents lose their
    // decimals and 0 becomes a dash.
    for (const auto& [rate, text] :
         {std::pair{0, "-"}, {5, "0.05%"}, {500, "5%"}, {1250, "12.50%"}, {10'000, "100%"}})
        EXPECT_EQ(MarketBoxDetailUI::rateText(rate), text);

    Game game;
    const auto amounts = [](int32_t box, std::vector<std::array<uint32_t, 3>> ranges) {
        std::vector<Row<DB_MARKET_BOX_MODEL_SHOW_NUMBER>> rows;
        for (const auto [type, least, most] : ranges)
            rows.push_back(make<DB_MARKET_BOX_MODEL_SHOW_NUMBER>(0u, box, int32_t(type), least, most));
        return MarketBoxDetailUI::amountsText(rows);
    };
    EXPECT_EQ(amounts(8, {{37, 1, 5}, {5, 1, 1}, {42, 2, 2}}), "Vouchers:1-5; Tank:Draco;Tank shards:2-2");
    // Equal bounds shrink to one number in the first row, while the last row keeps its range.
    EXPECT_EQ(amounts(4, {{5, 1, 1}, {5, 1, 1}}), "Tank:1; Tank:1-1");

    shopping::enterRegular(game);
    game.press("box_1/boxButton");
    game.see("detail1");
    EXPECT_EQ(game.text("detail1/item_rate2"), "3.75%");
    // Going back from the first box wraps round to the last, number 4, and going forward from
    // there returns to the first.
    game.press("switch_1");
    game.see("MARKET_DROPARTE_TIPS4_RATE");
    game.press("switch_2");
    game.see("MARKET_DROPARTE_TIPS1_RATE");
}

TEST(MarketLibrary, AssemblesATankWhoseSpareShardsPayForTheExchange) {
    constexpr uint32_t Apus = 7, ApusShard = 3;
    Game game({.prepare = [](Game& game) {
        game.role().change(TANK_ELEMENT, ApusShard, 90);  // the player now has 225 shards; the tank costs 120
        game.role().pay(ITEM, 11, 260);                   // 80 of these items are left
    }});
    game.press("store_button");
    game.press("tab_button_07");
    game.press("money_button");
    game.see("market_library/item_1");
    EXPECT_FALSE(isLive("item_1/delete"));
    game.press("item_1/MARKET_STORAGE_BTN_ACQUIRE");
    game.see("item_1/MARKET_STORAGE_BTN_TANK_GOT");  // the tank's row keeps its place in the list
    game.waitUntilGone("highlight");
    EXPECT_TRUE(TankManager::hasTank(Apus));

    game.press("item_1/delete");
    game.see("market_sale_piece");
    // Assembling took 120 of the 225 shards. Of the 105 left, 100 can be sold, since the dialog
    // counts in tens; nine steps down reach the least amount, 10.
    EXPECT_EQ(shown(game, "piece_count/num_text"), 100u);
    EXPECT_FALSE(isLive("add"));
    for (int step = 0; step < 9; ++step) game.press("sub");
    EXPECT_FALSE(isLive("sub"));
    // After a refusal the dialog must stay open with the chosen amount, so that nine steps up lead
    // back to 100.
    game.hall().fault<XMO_Tank_Element_Sale>(hall::Hall::Fault::Refuse);
    game.press("sale");
    game.press("DIALOG_OK");
    EXPECT_EQ(shown(game, "piece_count/num_text"), 10u);
    for (int step = 0; step < 9; ++step) game.press("add");
    EXPECT_EQ(shown(game, "fund_text"), 80u);
    game.press("sale");
    game.waitUntilGone("market_sale_piece");
    EXPECT_EQ(shown(game, "market_library/item_1/piece_num"), 5u);

    game.press("item_1/delete");  // the shards that are left are too few to be sold
    game.see("market_sale_piece");
    for (const char* button : {"sale", "add", "sub"}) EXPECT_FALSE(isLive(button)) << button;
    game.press("market_sale_piece/close");
    game.press("market_library/close");
    // The 80 items left and the 80 paid for 100 shards make 160, which the purchase then spends
    // completely.
    EXPECT_EQ(game.text("show_count/text"), "160");

    const std::string good = game.text("item_1/text_name");
    for (const char* sign : {"item_1", "speed_add", "buy"}) game.press(sign);
    game.waitUntilGone("exchange_buy");
    EXPECT_EQ(game.text("show_count/text"), "0");
    EXPECT_NE(game.text("item_1/text_name"), good);  // sold out goods come last
}

TEST(MarketLibrary, CountsWhatIsGainedWhileItIsOpen) {
    Game game;
    enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::TANK_PIECE, 0);
    game.see("market_library/item_1");
    game.settle();
    const uint64_t held = game.role().total(TANK_ELEMENT, 3);
    game.role().push({game.role().change(TANK_ELEMENT, 3, 2)});
    game.see("highlight");
    game.hold(Key::Escape);
    game.waitUntilGone("highlight");
    EXPECT_TRUE(game.sees("=" + std::to_string(held + 2) + "/120")) << game.screen();
}

TEST(MarketLibrary, TellsWhereEachSkinsPiecesAreWon) {
    Game game({.prepare = [](Game& game) {
        hall::Role& role = game.role();
        // Gives the player each tank that has skin pieces and removes the pieces, so no row
        // depends on what the fixture owns. The totals are made signed before the minus, because
        // negating an unsigned number would wrap round.
        for (const auto& piece : hall::table<DB_TANK_SKIN_PIECE>()) {
            const auto skin = hall::table<DB_TANK_SKIN>().find(&DB_TANK_SKIN::id, piece->skin_id);
            if (!hall::tankOf(role, skin->tank_model_id)) role.change(TANK, skin->tank_model_id, 1);
            role.change(TANK_SKIN_PIECE, piece->id,
                        -static_cast<int64_t>(role.total(TANK_SKIN_PIECE, piece->id)));
        }
    }});
    const auto rowOf = [&](uint32_t skin) {
        enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::SKIN_PIECE, skin);
        game.settle();
        const auto pieces = TankSkinPieceManager::sortVectorByState();
        // Rows are numbered from 1, so place 0 is item_1. A skin that is not found would name a
        // row past the end.
        const auto place =
            std::ranges::find(pieces, int32_t(skin), &DB_TANK_SKIN_PIECE::skin_id) - pieces.begin();
        return "item_" + std::to_string(place + 1);
    };
    const std::string fromEvents = rowOf(6);
    EXPECT_TRUE(game.sees(fromEvents + "/GETWAY_EVENT_REWARD"));
    EXPECT_FALSE(game.sees(fromEvents + "/MARKET_STORAGE_GOAD"));
    for (const auto& [skin, page] :
         {std::pair{8u, ExhibitionUI::TC_LB_UI_STR}, {5u, ExhibitionUI::STORE_MAIN_UI_STR}}) {
        game.press(rowOf(skin) + "/MARKET_STORAGE_GOAD");
        game.settle();
        EXPECT_TRUE(lobby().has(page)) << page;
        EXPECT_FALSE(game.sees("market_library"));
    }
}

// The list has no button that opens the dialog for selling skin pieces, but the lobby can open it.
TEST(MarketLibrary, SkinPiecesSellInWholeUnits) {
    Game game({.prepare = [](Game& game) {
        // Adds the difference to 12, whatever the player holds, so that ten pieces are sold for 6
        // of ITEM 12 and two are left over.
        game.role().change(TANK_SKIN_PIECE, 1,
                           12 - static_cast<int64_t>(game.role().total(TANK_SKIN_PIECE, 1)));
    }});
    const auto tokens = game.role().total(ITEM, 12);
    openDialog<MarketSaleSkinPieceUI>(1);
    EXPECT_EQ(shown(game, "fund_text"), 6u);
    game.press("sale");
    game.waitUntilGone("market_sale_piece");
    EXPECT_EQ(TankSkinPieceManager::getSkinPieceNumber(1), 2u);
    EXPECT_EQ(game.role().total(ITEM, 12), tokens + 6);
}

TEST(MarketLibrary, OpensFromLoadoutSkinsAndGarageAndLeadsToTheMarket) {
    Game game;
    openLoadout(game, "skin");
    game.press("fight_ready_facade/button[1]");
    game.press("MARKET_STORAGE_GOAD");
    game.see("MARKET_STORAGE_SKIN_TIPS");
    game.press("market_library/close");

    lobby().enterMainUI();
    hangar::enterExterior(game, "skin");
    hangar::choose(game, "skin_button03");
    game.press("search_button");
    const std::string skin = game.text("item_1/piece_name");
    game.press("item_1/MARKET_STORAGE_SKIN_ACQUIRE");
    game.see("highlight");
    game.waitUntilGone("highlight");
    EXPECT_NE(game.text("item_1/piece_name"), skin);  // owned skins come last
    EXPECT_FALSE(game.sees("delete"));
    game.press("market_library/close");

    lobby().enterMainUI();
    hangar::enterGarage(game);
    hangar::choose(game, "garage_button_08");
    game.press("search_button");
    game.press("item_1/MARKET_STORAGE_BTN_ACQUIRE");
    game.see("item_1/MARKET_STORAGE_BTN_TANK_GOT");
    game.waitUntilGone("highlight");

    enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::TANK_PIECE, 2);  // scrolls to the last row
    game.settle();
    const UIView &list = *Hands::view("market_library/list"), &last = *Hands::view("item_6");
    EXPECT_DOUBLE_EQ(last.absY() + last.height(), list.absY() + list.height());

    game.press("skin_piece");
    game.press("tank_piece");
    game.press("MARKET_STORAGE_GOAD");
    game.see("box_1");
    EXPECT_FALSE(game.sees("market_library"));
    // Opened from the store, the library must return to that same store; a rebuilt one would leave
    // the reference empty.
    const Weak<UIView> store = StoreUI::instance();
    game.press("library_button");
    game.press("MARKET_STORAGE_GOAD");
    game.settle();
    EXPECT_TRUE(store);
}

}  // namespace
