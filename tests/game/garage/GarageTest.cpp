/*
 * Plays through the garage with a client and a simulated hall: tanks, upgrades, technologies,
 * patterns, decals, skins and shards. A test acts through a manager, lets the messages settle and
 * then compares the client's state with the hall's, which is the one that charges and stores.
 * Skipping time lets deliveries and research finish, and a restart shows what the hall has kept.
 * The last tests turn to failure: too little money leads to the store, other refusals to a single
 * dialog, and locks are tested in their order.
 */
#include <gtest/gtest.h>

#include "data/TankData.h"
#include "data/TechInfo.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/garage/TechManager.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/SaleRules.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "lobby/Pages.h"
#include "net/messages/LookMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "tests/Game.h"
#include "tests/fixture/ProfileDifferences.h"
#include "ui/core/UIViewManager.h"

namespace {

using enum REWARD_TYPE;
using enum TECH_INFO_STATE;

constexpr uint32_t Lepus = 1, Aquila = 2, Taurus = 4, Lupus = 6, Apus = 7, Lynx = 8;
constexpr uint32_t Tracks = 1, Turret = 3;
constexpr int64_t Minute = 60'000, Hour = 60 * Minute;

// The player is a veteran with elite time. Some goods are sold at a discount.
struct InTheGarage : testing::Test, Tracked {
    // Set before the game starts. Later checks count the open dialogs, which pop-ups would
    // disturb.
    Game game{{.prepare = [](Game& game) { game.hall().part<hall::Economy>().popUps = false; }}};
    std::string refusal;
    // Passed along with an action, this receives the key of a refusal, and no dialog opens.
    const Refused noteRefusal{this, [this](const std::string& key) { refusal = key; }};

    TankManager& tanks() { return *TankManager::instance(); }
    ComposedPatternManager& composed() { return *ComposedPatternManager::instance(); }
    TankData& tank() { return *OwnedTanks::defaultTank(); }

    // Returns what an action costs, and expects client and hall to agree on the remaining amounts.
    uint64_t costOf(REWARD_TYPE currency, const std::function<void()>& act) {
        // The price is measured at the hall, so it is what was really charged and not what the
        // client believes.
        const uint64_t before = game.role().total(currency);
        act();
        game.settle();
        EXPECT_EQ(me().diamonds(), game.role().total(DIAMOND));
        EXPECT_EQ(me().fund().value(), game.role().total(FUND));
        // The amounts are unsigned: if the action added money, the result would wrap to a huge
        // number and fail the comparison.
        return before - game.role().total(currency);
    }
    void setPurse(uint32_t diamonds, uint64_t fund) {
        // Sets the hall and the client to the same amount, as costOf expects them to agree.
        me().setDiamond(game.role().profile.money = diamonds);
        me().setFund(game.role().profile.fund = fund);
    }
    bool hasDialog() { return views().haveDialog(); }

    // The hall and the client calculate a tank's attributes separately. The tank in a battle must be the one
    // that the garage shows.
    void expectTheHallsTank() {
        const hall::Tank& kept = hall::tankInUse(game.role());
        // A failure here leaves this helper only; the calling test goes on.
        ASSERT_EQ(kept.model_id, tank().model_id);
        const hall::Attributes total = hall::attributesOf(game.role(), kept);
        // The order must match the indices 0 to 3 that getRoughTotalAttribute takes.
        const int32_t attributes[] = {total.armor, total.attack, total.movement, total.firespeed};
        for (int32_t i = 0; i < 4; ++i)
            EXPECT_EQ(OwnedTanks::getRoughTotalAttribute(i, -2), attributes[i]) << i;
    }
};

TEST_F(InTheGarage, ABoughtTankIsInUseOnceItIsDelivered) {
    EXPECT_EQ(costOf(DIAMOND, [&] { tanks().buyTank(Taurus); }), 320u);
    EXPECT_TRUE(TankManager::hasTank(Taurus));
    // The new tank is owned but still on its way, so the old one stays in use.
    EXPECT_EQ(tank().model_id, Lupus);

    game.skip(3 * Minute + 30'000);
    // Read just before the purchase, since the price is worked out from the seconds that are left.
    const int64_t left = TankManager::getTankData(Taurus)->haul_millisecond();
    const uint64_t shown = SaleRules::getUpgradeDiamonds(left / 1000);
    EXPECT_GT(shown, 0u);
    EXPECT_EQ(costOf(DIAMOND, [&] { tanks().haulTank(Taurus); }), shown);
    EXPECT_EQ(TankManager::getTankData(Taurus)->xmo()->haul_seconds, 0u);
    EXPECT_EQ(tank().model_id, Taurus);
    // Fitted technologies belong to a tank: the new one has none, and Lupus still has its own when
    // it is used again below.
    EXPECT_TRUE(techs().getTechnologyEquippedList().empty());
    expectTheHallsTank();

    game.restart();
    EXPECT_EQ(tank().model_id, Taurus);
    tanks().useTank(Lupus);
    game.settle();
    EXPECT_TRUE(techs().getThisTechnologyInfo(8)->equipped);
    expectTheHallsTank();
}

TEST_F(InTheGarage, TheFirstUpgradeOfANewTankTakesItsTime) {
    tanks().buyTank(Lepus);
    game.skip(2 * Minute);  // this time must not count for the later upgrade
    // The upgrade goes to the tank in use, so without the delivery the rest would test another
    // tank.
    ASSERT_EQ(tank().model_id, Lepus);
    tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_FUND, 0);
    game.settle();
    EXPECT_GT(SpeedUpManager::getPartFinishTime(Turret), 30'000);
}

TEST_F(InTheGarage, OnePartIsUpgradedAtATimeAndItemsShortenIt) {
    const uint32_t level = ownedTanks().getThisUpgradesLevel(Turret);
    // The table has a row for each part and level, and the row of the next level holds the price
    // and time of this upgrade.
    const auto next = TankManager::getUpgradeMap().find(&DB_UPGRADE_MAP::upgrade_type, Turret,
                                                        &DB_UPGRADE_MAP::upgrade_level, level + 1);
    const auto start = [&] {
        tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_FUND, 0);
        tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_FUND, 0);  // the player presses twice
    };
    const uint32_t shown = TankManager::getUpgradeFund(next->price_fund);
    // The price in the row is not final; getUpgradeFund turns it into the one to pay. The second
    // press must neither charge again nor send a second request.
    EXPECT_EQ(costOf(FUND, start), shown);
    EXPECT_EQ(game.requestsOf<XMO_Upgrade_Buy>().size(), 1u);
    EXPECT_EQ(SpeedUpManager::getPartFinishFullTime(Turret), 2 * next->building_time_seconds);

    // Another part is refused while the turret is being built. The handler takes the key, so
    // nothing is charged and no dialog opens.
    EXPECT_EQ(costOf(FUND, [&] { tanks().buyUpgrade(Tracks, UPGRADE::CURRENCY_FUND, 0, {}, noteRefusal); }),
              0u);
    EXPECT_EQ(refusal, "SERVER_ERROR_LESS_UPGRADE_THREAD");
    EXPECT_FALSE(hasDialog());

    constexpr uint32_t HourItem = 2;
    // The number of hour items that can still be of use. Using one fewer leaves work for exactly
    // one more, so the upgrade is shortened but not finished.
    const uint32_t needed = SpeedUpManager::usableCount(HourItem, Turret).toU32();
    ASSERT_GT(needed, 1u);
    SpeedUpManager::instance()->useSpeedUp(Lupus, Turret, HourItem, needed - 1);
    game.settle();
    EXPECT_EQ(ItemManager::instance()->getItemNumber(HourItem).value(), 6 - (needed - 1));
    EXPECT_EQ(SpeedUpManager::usableCount(HourItem, Turret).value(), 1u);
    EXPECT_EQ(profileDifferences(game), std::vector<std::string>());
    EXPECT_EQ(ownedTanks().getThisUpgradesLevel(Turret), level);

    game.skip(SpeedUpManager::getPartFinishTime(Turret));
    // Once the time is up, the same call collects the finished upgrade: it costs nothing, and the
    // level rises only now.
    EXPECT_EQ(costOf(DIAMOND, [&] { tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_MONEY, 0); }), 0u);
    EXPECT_EQ(ownedTanks().getThisUpgradesLevel(Turret), level + 1);
    expectTheHallsTank();
}

TEST_F(InTheGarage, AGiftOfAnOwnedTankChangesNothing) {
    const uint32_t rate = ComposedPatternManager::getTankUpgradeRate(Lupus),
                   pattern = tank().defaultPatternID();
    const size_t owned = me().xAttributeInfo()->tanks.size();
    tanks().addNewTank(Lupus, 600, 0, false);
    EXPECT_EQ(tank().model_id, Lupus);
    // An owned tank is not sent on its way again, so it can still be used.
    EXPECT_TRUE(tank().haul_off());
    EXPECT_EQ(ComposedPatternManager::getTankUpgradeRate(Lupus), rate);
    EXPECT_EQ(tank().defaultPatternID(), pattern);
    EXPECT_EQ(me().xAttributeInfo()->tanks.size(), owned);
}

TEST_F(InTheGarage, TheSaleListIsFetchedAgainOnceWhenASaleStarts) {
    auto& sale = *game.hall().savedRecord<XMO_Tank_Sale_List>().tank_sale_list.emplace_back(
        make<XMO_Tank_Sale_List_tank_sale_list_tank_sale_info>());
    sale.tank_model = Taurus;
    // The sale starts in 30 seconds, and the skip of a minute below passes that moment.
    sale.start_time = game.hall().now() + 30;
    tanks().getTankSaleList();
    game.settle();
    EXPECT_GT(tanks().getTankSaleTime(Taurus), 0);
    // Drops the request made above, so that only the one caused by the start of the sale is
    // counted.
    game.requests.clear();
    game.skip(Minute);
    EXPECT_EQ(tanks().getTankSaleTime(Taurus), 0);
    EXPECT_EQ(game.requestsOf<XMO_Get_Tank_Sale_List>().size(), 1u);
}

TEST_F(InTheGarage, ATechnologyIsUnlockedResearchedAndCollected) {
    constexpr uint32_t Tech = 12, Other = 3;
    const auto state = [&](uint32_t type) { return techs().getThisTechnologyInfo(type)->techState(); };
    EXPECT_EQ(state(Tech), TECH_STATE_NOT_HAVE);
    const uint32_t parts = me().getTechPart(Tech);
    // Unlocking takes 5 parts and no research time. The next step costs fund and has to be
    // developed, then collected.
    techs().upgradeTech(Tech, 1);
    game.settle();
    EXPECT_EQ(me().getTechPart(Tech), parts - 5);
    EXPECT_EQ(state(Tech), TECH_STATE_CAN_UPGRADE);
    EXPECT_EQ(costOf(FUND, [&] { techs().upgradeTech(Tech, 2); }), 8000u);
    EXPECT_EQ(state(Tech), TECH_STATE_DEVELOPING);

    uint32_t pointedAt = 0;
    techs().signalShowDeveloping.add(this, [&](uint32_t type) { pointedAt = type; });
    // A second research is refused while the first is running. Confirming the dialog points the
    // player to the one in progress.
    techs().upgradeTech(Other, 2);
    game.see("SERVER_ERROR_TECH_UPGRADE_CDING");
    game.press("yes");
    EXPECT_EQ(pointedAt, Tech);
    EXPECT_FALSE(hasDialog());

    // The state and the time left must come back from the hall.
    game.restart();
    EXPECT_EQ(state(Tech), TECH_STATE_DEVELOPING);
    game.skip(techs().getThisTechnologyInfo(Tech)->leftTime());
    EXPECT_EQ(state(Tech), TECH_STATE_CAN_OBTAIN);
    techs().obtainTech(Tech, 2);
    game.settle();
    // Collecting the step that was started with 2 brings the level to 3.
    EXPECT_EQ(techs().getThisTechnologyInfo(Tech)->level(), 3u);

    techs().upgradeTech(Other, 2);
    game.wait(5000);
    // Read after some time has passed and right before paying. A delivery that is paid for needs
    // no collecting, so the technology can be upgraded again at once.
    const uint64_t shown = techs().getThisTechnologyInfo(Other)->diamonds();
    EXPECT_EQ(costOf(DIAMOND, [&] { techs().deliverTech(Other, 2); }), shown);
    EXPECT_EQ(state(Other), TECH_STATE_CAN_UPGRADE);
}

TEST_F(InTheGarage, FittedTechnologiesKeepTheirOrderOverARestart) {
    using Types = std::vector<uint32_t>;
    EXPECT_EQ(techs().getTechnologyEquippedList(), (Types{8, 1, 9}));
    techs().changeTech(8, 13);
    game.settle();
    techs().unloadTech(1);
    game.settle();
    techs().equipTech(2);
    game.settle();
    // A replacement goes to the end, not into the old place: 8, 1, 9 becomes 1, 9, 13. Taking out
    // 1 and adding 2 then gives 9, 13, 2.
    EXPECT_EQ(techs().getTechnologyEquippedList(), (Types{9, 13, 2}));
    EXPECT_FALSE(techs().getThisTechnologyInfo(8)->equipped);

    // The technology reaches its last level. It is now complete, but must stay fitted.
    XMO_Tech_Update pushed;
    pushed.type = 13;
    pushed.level = 5;
    pushed.state = 1;
    // The hall sends this unasked, so the client has to take in the new level without a request of
    // its own.
    game.role().send(pushed);
    game.settle();
    const auto complete = techs().getThisTechnologyInfo(13);
    EXPECT_TRUE(complete->isMaxLevel() && complete->equipped);
    // The last level alone is not enough to be full: 4 parts are too few, and 5 are enough.
    me().setTechPart(13, 4);
    EXPECT_FALSE(TechManager::isFull(*complete));
    me().setTechPart(13, 5);
    EXPECT_TRUE(TechManager::isFull(*complete));

    game.restart();
    EXPECT_EQ(techs().getTechnologyEquippedList(), (Types{9, 13, 2}));
    tanks().useTank(Lynx);  // this tank has no technologies fitted
    game.settle();
    techs().equipTech(4);
    game.settle();
    EXPECT_EQ(techs().getTechnologyEquippedList(), Types{4});
}

TEST_F(InTheGarage, TheHintForTheDailyOfferStaysOffUntilTheNextOne) {
    // Fetches the offer again and returns whether the hint shows. Fetching the same offer must not
    // bring back a hint that was turned off.
    const auto ask = [&] {
        techs().requestCanBuyTechPart();
        game.settle();
        return techs().showTechPartHint();
    };
    EXPECT_TRUE(techs().showTechPartHint());
    techs().setTechPartHint(false);
    EXPECT_FALSE(ask());
    // The value of leftSec is used in milliseconds, as skip expects. Two more seconds carry the
    // clock past the change of offer.
    game.skip(techs().canBuyTechPartInfo()->leftSec + 2000);
    EXPECT_TRUE(ask());

    // A copy, because the purchase changes the stored offer while its numbers are still needed
    // below.
    const CanBuyTechPartInfo offer = *techs().canBuyTechPartInfo();
    const uint32_t parts = me().getTechPart(offer.techType);
    const auto buy = [&] {
        techs().buyTechPart(offer.techType, offer.techPartNumber, offer.payType, offer.payNumber);
    };
    EXPECT_EQ(costOf(DIAMOND, buy), offer.payNumber);
    EXPECT_EQ(me().getTechPart(offer.techType), parts + offer.techPartNumber);
    EXPECT_FALSE(techs().showTechPartHint());
}

// Finds the look of a model in a tank's list. The model must be in the list, since the result of
// the search is used unchecked. The reference leads to the look itself, so it shows later changes
// to that object.
template <class Info>
const Info& lookOf(const std::vector<Ref<Info>>& looks, uint32_t model) {
    return **std::ranges::find(looks, model, &Info::modelID);
}

TEST_F(InTheGarage, PatternsAndDecalsAreBoughtRenewedAndExpire) {
    PatternManager& patterns = *PatternManager::instance();
    // Taken before the purchase, so that it is the price the player saw.
    const uint64_t listed = lookOf(tank().decals(), 7).nowPriceInfo().number;
    EXPECT_EQ(costOf(DIAMOND, [&] { DecalManager::instance()->buyDecal(7); }), listed);
    EXPECT_EQ(tank().defaultDecalID(), 7u);
    // This decal is already owned, so it is put on without buying.
    DecalManager::instance()->useDecal(400);
    game.settle();
    EXPECT_EQ(tank().defaultDecalID(), 400u);

    const PatternInfo& due = lookOf(tank().patterns(), 3);
    ASSERT_TRUE(due.getCanRenewals(due.remnantMillisecond()));
    const double renewal = due.getRenewalsNowPriceInfo(due.remnantMillisecond()).number;
    const auto paid = static_cast<double>(costOf(FUND, [&] { patterns.buyPattern(3); }));
    // The price depends on the time left and is not a whole number, so the charge may be up to 1
    // lower.
    EXPECT_TRUE(paid <= renewal && paid >= renewal - 1) << paid << " for " << renewal;
    // The same object now shows an almost full term, so the renewal changed it in place.
    EXPECT_GT(due.getPercent(due.remnantMillisecond()), 0.99);
    expectTheHallsTank();

    patterns.usePattern(5);
    game.settle();
    EXPECT_EQ(tank().defaultPatternID(), 5u);
    game.hall().advance(6 * 24 * Hour);
    game.restart();
    // The worn pattern ran out within the six days, and 0 stands for wearing none. Pattern 3 is
    // still usable thanks to its renewal.
    EXPECT_EQ(tank().defaultPatternID(), 0u);
    EXPECT_FALSE(lookOf(tank().patterns(), 5).isUsable());
    EXPECT_TRUE(lookOf(tank().patterns(), 3).isUsable());
    EXPECT_TRUE(lookOf(tank().decals(), 400).isUsable());
}

TEST_F(InTheGarage, TheWornPatternStaysOnWhenAnotherRunsOut) {
    // After 25 hours pattern 3, which was not renewed here, is over, while the worn pattern 5
    // still runs.
    game.hall().advance(25 * Hour);
    game.restart();
    EXPECT_FALSE(lookOf(tank().patterns(), 3).isUsable());
    EXPECT_EQ(tank().defaultPatternID(), 5u);
}

TEST_F(InTheGarage, AComposedPatternBringsItsBonusTimeOnce) {
    const auto option = ComposedPatternManager::getDB_COMPOSED_PATTERN_DATA(12);
    const auto price = ComposedPatternManager::priceOf(*option);
    // A price has two parts, diamonds and pieces, and both are checked against what is taken.
    const uint32_t pieces = ComposedPatternManager::getTankPiece(1);
    EXPECT_TRUE(composed().isFirstBuy(1));
    EXPECT_EQ(costOf(DIAMOND, [&] { composed().buyComposePattern(1, 12); }), price.diamonds);
    EXPECT_EQ(ComposedPatternManager::getTankPiece(1), pieces - price.pieces);
    EXPECT_TRUE(ComposedPatternManager::hasComposedPattern(1));
    // The life is given in minutes. More than that is left, which is the bonus of the first
    // purchase.
    EXPECT_GT(ComposedPatternManager::getComposedPatternInfoById(1)->remnantMillisecond(),
              option->useful_life * Minute);
    EXPECT_FALSE(composed().isFirstBuy(1));
    expectTheHallsTank();

    composed().useComposePattern(0);
    game.settle();
    EXPECT_EQ(tank().defaultComposedPatternID(), 0u);
    game.restart();
    // The hall remembers the first purchase, so taking the pattern off and starting again does not
    // bring the bonus back.
    EXPECT_FALSE(composed().isFirstBuy(1));
    EXPECT_EQ(ComposedPatternManager::getComposedPatternInfoById(1)->state(),
              COMPOSED_PATTERN_INFO_STATE::CAN_EQUIP);

    // The tank in use is of tier 3. Only a list that contains the number 3 fits it.
    DB_COMPOSED_PATTERN_MODEL model;
    // Both numbers contain the digit 3, so a search in the text would wrongly accept this list.
    model.equip_tank_group = "13,30";
    EXPECT_FALSE(ComposedPatternManager::fitsTankInUse(model));
    model.equip_tank_group = "12,3";
    EXPECT_TRUE(ComposedPatternManager::fitsTankInUse(model));
}

template <class Row>
std::vector<uint32_t> idsOf(const std::vector<Row>& rows) {
    std::vector<uint32_t> ids;
    for (const auto& row : rows) ids.push_back(row->id);
    return ids;
}

TEST_F(InTheGarage, ASkinIsMadeFromPiecesAndCanBeHidden) {
    using enum TANK_SKIN_INFO_STATE;
    constexpr uint32_t Skin = 5, Piece = 3;
    // The expected order: skins that can be made, skins that need more pieces, skins for tanks that the
    // player lacks. In each group, those with the most pieces come first.
    EXPECT_EQ(idsOf(TankSkinPieceManager::sortVectorByState()), (std::vector<uint32_t>{3, 2, 1, 5, 4}));
    EXPECT_EQ(TankSkinManager::getSkinStateBySkinID(Skin), CAN_BUY);
    TankSkinManager::instance()->buySkin(Skin);
    game.settle();
    EXPECT_EQ(TankSkinManager::getSkinStateBySkinID(Skin), EQUIPED);
    EXPECT_EQ(TankSkinPieceManager::getSkinPieceNumber(Piece), 15u);
    // The skin made from these pieces is now owned, which moves its entry from the front of the
    // list to the end.
    EXPECT_EQ(idsOf(TankSkinPieceManager::sortVectorByState()).back(), Piece);
    expectTheHallsTank();

    TankSkinPieceManager::instance()->saleTankSkinPiece(Piece, 15);
    game.settle();
    EXPECT_EQ(TankSkinPieceManager::getSkinPieceNumber(Piece), 0u);
    // Selling the pieces pays in another item, number 12.
    EXPECT_EQ(ItemManager::instance()->getItemNumber(12).value(), 129u);

    tank().xmo()->tank_shows.clear();  // simulates a hall that has sent no flags for what the tank shows
    // Turning a flag off must work even though the list has no entry for it.
    tanks().setTankShow(TANK_SHOW_TYPE::SKIN, false, Lupus);
    TankSkinManager::instance()->useSkin(100 + Lupus, Lupus);
    game.settle();
    EXPECT_FALSE(tank().getTankShow(TANK_SHOW_TYPE::SKIN));
    // Another skin was put on, so this one is owned but no longer worn.
    EXPECT_EQ(TankSkinManager::getSkinStateBySkinID(Skin), CAN_EQUIP);
}

TEST_F(InTheGarage, ShardsBuildATank) {
    using enum MARKET_LIBRARY_LOCK_TYPE;
    const auto lock = [](uint32_t model) {
        return TankElementManager::getLockTypeByModelID(*GameTables::tankModel(model));
    };
    // The three answers differ by what the player has: enough shards, the tank itself, or too few
    // shards.
    EXPECT_EQ(lock(Apus), CAN_BUY);
    EXPECT_EQ(lock(Aquila), HAS_TANK);
    EXPECT_EQ(lock(9), NOT_ENOUGH);
    EXPECT_EQ(idsOf(TankElementManager::sortElementBySerial()), (std::vector<uint32_t>{3, 5, 2, 6, 4, 1}));

    TankElementManager::instance()->useTankElement(3);
    game.settle();
    // A tank built from shards is in use at once, without a delivery.
    EXPECT_EQ(tank().model_id, Apus);
    expectTheHallsTank();
    TankElementManager::instance()->saleTankElement(3, 10);
    game.settle();
    EXPECT_EQ(TankElementManager::getTankElement(3), 5u);

    const uint32_t serial = game.role().profile.role_message_id;
    // A count that comes with an older message number than the current one is ignored, so a late
    // message cannot undo a newer count. An equal number is accepted.
    TankElementManager::setTankElement(3, 99, serial - 1);
    EXPECT_EQ(TankElementManager::getTankElement(3), 5u);
    TankElementManager::setTankElement(3, 99, serial);
    EXPECT_EQ(TankElementManager::getTankElement(3), 99u);
}

TEST_F(InTheGarage, AShortfallOpensTheStoreForThePriceShown) {
    // Static because the local class below cannot use the ordinary local variables of this
    // function.
    static std::optional<std::pair<STORE_UI_TYPE, uint32_t>> opened;  // the tab and the product id
    struct Store : UIViewContainer2D, Page {
        Store(STORE_UI_TYPE tab, std::optional<uint32_t>) {
            setName("store");
            // The product must have been chosen before the page is made, as it is read here.
            opened = {tab, lobby().prevSelectedStore};
        }
    };
    Pages::instance()->add<Store>(StorePage);
    // Opens the store directly for a price and returns the tab and product it showed. The exchange
    // empties the record, so an old offer cannot pass for a new one.
    const auto offerFor = [](const char* currency, uint32_t price) {
        purchases().showGarageNoMerchandiseDialog(currency, price);
        return std::exchange(opened, {});
    };
    const auto option = ComposedPatternManager::getDB_COMPOSED_PATTERN_DATA(42);
    const uint32_t composedPrice = ComposedPatternManager::priceOf(*option).diamonds;
    // Exactly the price in the table and no fund. The player's final price is a different one, and
    // the check below makes sure that the two prices lead to different offers; otherwise the first
    // case could not tell which was used.
    setPurse(option->price_diamond, 0);
    ASSERT_NE(offerFor("number.diamond", composedPrice), offerFor("number.diamond", option->price_diamond));

    const struct {
        const char* currency;
        uint32_t price;
        std::function<void()> buy;
    } cases[] = {
        {"number.diamond", composedPrice, [&] { composed().buyComposePattern(4, 42); }},
        {"number.diamond", 3900 * 70 / 100, [&] { tanks().buyTank(9); }},
        {"number.fund", 14'000, [&] { tanks().buyTank(Lepus); }},
        {"number.fund", 90'000, [&] { tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_FUND, 90'000); }},
        {"number.fund", 3750, [&] { PatternManager::instance()->buyPattern(1); }},
        {"number.fund", 8000, [&] { techs().upgradeTech(3, 2); }},
    };
    for (const auto& [currency, price, buy] : cases) {
        // The expected offer depends on the purse, which no case changes, because each purchase
        // fails.
        const auto expected = offerFor(currency, price);
        // Without this, a case in which no store opens on either side would count as equal.
        ASSERT_TRUE(expected);
        buy();
        game.settle();
        EXPECT_EQ(std::exchange(opened, {}), expected) << price;
        EXPECT_FALSE(hasDialog()) << price;
    }
}

TEST_F(InTheGarage, AnyOtherRefusalIsShownOnceAndChangesNothing) {
    // The request type is taken from an empty message, and the hall is told to refuse the next
    // request of that type. The action must then cost no diamonds and open one dialog, which is
    // closed so that the next case starts with none.
    const auto refused = [&]<class Request>(const Request&, const std::function<void()>& ask) {
        SCOPED_TRACE(Request::describe().name);
        game.hall().fault<Request>(hall::Hall::Fault::Refuse);
        EXPECT_EQ(costOf(DIAMOND, ask), 0u);
        EXPECT_EQ(views().dialogViews().size(), 1u);
        game.press("yes");
    };
    refused(XMO_Tank_Buy(), [&] { tanks().buyTank(Taurus); });
    refused(XMO_Tank_SetDefault(), [&] { tanks().useTank(Lynx); });
    refused(XMO_Upgrade_Buy(), [&] { tanks().buyUpgrade(Turret, UPGRADE::CURRENCY_FUND, 0); });
    refused(XMO_Upgrade_Item_Use(), [&] { SpeedUpManager::instance()->useSpeedUp(Lupus, Turret, 1, 1); });
    refused(XMO_Decal_Buy(), [&] { DecalManager::instance()->buyDecal(7); });
    refused(XMO_Pattern_Composed_SetUse(), [&] { composed().useComposePattern(0); });
    refused(XMO_Buy_Tank_Skin(), [&] { TankSkinManager::instance()->buySkin(5); });
    refused(XMO_Tank_Element_Use(), [&] { TankElementManager::instance()->useTankElement(3); });
    refused(XMO_Tech_Upgrade(), [&] { techs().upgradeTech(12, 1); });
    refused(XMO_Tech_Unload(), [&] { techs().unloadTech(8); });
    refused(XMO_Buy_TechPart(), [&] { techs().buyTechPart(1, 5, 0, 15); });
    // After all the refusals, the tank in use and its three technologies are the same as at the
    // start.
    EXPECT_EQ(tank().model_id, Lupus);
    EXPECT_EQ(techs().getTechnologyEquippedList().size(), 3u);
}

TEST_F(InTheGarage, TheFirstLockThatAppliesDecides) {
    using enum GarageManager::Lock;
    // With no cup, each cup_required of 1 below is unmet until the cup is given at the end.
    me().xAttributeInfo()->person_cup = 0;
    // The player just meets level 32 and rank 12. Most cases break two rules to show which is
    // reported: sale time before level, level before rank, and rank or cup before VIP level. A
    // demand for both cup and rank is reported as one lock, even though rank 1 is met. Owning the
    // required tank lifts the cup and VIP demands.
    const std::pair<SelectedInfos, GarageManager::Lock> cases[] = {
        {{.level_required = 32, .rank_required = 12}, NONE},
        {{.sale_time = 1, .level_required = 99}, SALE_TIME},
        {{.level_required = 99, .rank_required = 1, .cup_required = 1}, CUP_AND_RANK},
        {{.level_required = 33, .rank_required = 13}, LEVEL},
        {{.rank_required = 13, .vip_level = 99}, RANK},
        {{.vip_level = 99, .cup_required = 1}, CUP},
        {{.vip_level = 99, .cup_required = 1, .required_tank_model_id = Lynx}, NONE},
        {{.vip_level = 99}, VIP_LEVEL},
        {{.model_id = 9, .tank_element = true}, TANK_ELEMENT},
        {{.model_id = Apus, .tank_element = true}, NONE},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(GarageManager::unmetRequirement(cases[i].first), cases[i].second) << i;

    // This pattern asks for a cup, so giving the player one is enough to unlock it.
    EXPECT_FALSE(GarageManager::isUnlock(GARAGE_TYPE::PATTERN, 12));
    me().xAttributeInfo()->person_cup = 1;
    EXPECT_TRUE(GarageManager::isUnlock(GARAGE_TYPE::PATTERN, 12));
    EXPECT_EQ(GarageManager::getDiscountString(75), "25% OFF");
    // The value 75 is the percentage still to pay. One placeholder shows the part taken off, 25,
    // and the other the price in tenths, 7.5. One placeholder is filled in, and the other stays as
    // text.
    EXPECT_EQ(GarageManager::getDiscountString(75, "#{discount_cn} #{discount_en}"), "7.5 #{discount_en}");
}

}  // namespace
