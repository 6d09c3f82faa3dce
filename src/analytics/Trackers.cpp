/*
 * Turns what happens in the game into reports for three analytics services. Each method of
 * Trackers takes its figures from a server reply, its arguments or the current player and hands
 * them to the local helpers: `flurry` and its variants send a name with parameters, `fuse` sends
 * one parameter plus variables, and a few events go straight to KochavaImp. No state is kept here,
 * but sinceLastTankEvent() restarts a timer shared by the tank events. Since player data is read
 * during the call, the moment at which a method is called affects what it reports.
 */
#include "analytics/Trackers.h"

#include "analytics/AnalyticsTools.h"
#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "analytics/KochavaImp.h"
#include "data/LookInfo.h"
#include "data/OfferInfo.h"
#include "data/RewardCodes.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"
#include "runtime/base/Amount.h"
#include "shell/Player.h"

namespace {

using Tools = AnalyticsTools;
using Fields = Json::Object;

// Appends the second list to a copy of the first, so the fields keep their order and a repeated
// name is not merged.
Fields operator+(Fields first, const Fields& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

// --- Events about what players do, with parameters ---

void flurry(const std::string& name, Fields parameters = {}) {
    // Without parameters the service gets a null Json, not an empty object.
    FlurryImp::submitLog(name, parameters.empty() ? Json() : Json(std::move(parameters)));
}

void flurryRanked(const std::string& name, const Fields& parameters = {}) {
    // The rank goes in front of the caller's parameters and is the one held at the time of the
    // call.
    flurry(name, Fields{{"Current_rank", Tools::getRankLevel()}} + parameters);
}

void flurryClick(const std::string& name, const Fields& parameters = {}) {
    // With a role id of 0 the click is dropped; otherwise the id leads the parameters.
    if (const uint32_t role = Player::current().roleId()) flurry(name, Fields{{"UserID", role}} + parameters);
}

// `item` is a label of DiamondEventType or FundEventType.
void diamondSpent(uint32_t amount, const std::string& item) {
    flurry("Gems_spent", {{"Gems_spent", amount}, {"Item_ID_breakdown", item}});
}

void fundEarned(uint32_t amount, const std::string& item) {
    flurry("Cash_earned", {{"Cash_earned", amount}, {"Item_ID_breakdown", item}});
}

// Leaves out a currency that wasn't used: 50 diamonds and 0 cash give just `Gems_spent`, and a
// free item gives an empty list.
Fields costs(uint32_t diamonds, uint32_t fund) {
    Fields paid;
    if (diamonds > 0) paid.emplace_back("Gems_spent", diamonds);
    if (fund > 0) paid.emplace_back("Cash_spent", fund);
    return paid;
}

Json::Member tankInUse() { return {"Tank_name", Tools::defaultTankName()}; }

Json::Member played(std::string_view format) {
    return {"Cumulated_gameplay", Tools::getTimeMarkBySeconds(Tools::getCurrentGameplayTime(), format)};
}

// Reading the duration also restarts its timer, so use this once per purchase: a second call right
// after the first would report about 0.
Json::Member sinceLastTankEvent(std::string_view format) {
    return {"Event_duration", Tools::getTimeMarkBySeconds(Tools::refreshLastTankEventTime(), format)};
}

// A sale without a keyword counts as global, one with a keyword as personal. `sale.info` must not
// be null.
std::string saleEvent(const SaleInfo& sale) {
    return sale.info->keyword.empty() ? "Global_Sales_Promotion_Succeed" : "Personal_Sales_Promotion_Succeed";
}

std::string outcome(const std::string& event, bool cancelled) {
    return event + (cancelled ? "_Cancel" : "_Succeed");
}

// --- Events about what players buy: one parameter names the subject, and variables hold the numbers ---

void fuse(const std::string& name, Json::Member parameter, Fields variables = {}) {
    // The parameter is wrapped into an object with one field, and an empty list of variables is
    // sent as null, as in flurry().
    FuseboxxImp::logEvent(name, Fields{std::move(parameter)},
                          variables.empty() ? Json() : Json(std::move(variables)));
}

Json::Member days() { return {"Days Since Install", Tools::daysSinceInstall()}; }
Json::Member battles() { return {"Total Battles Played", Tools::totalBattlesPlayed()}; }
Json::Member paid(const char* name) { return {name, uint32_t{Tools::iapMade()}}; }
Json::Member diamondsPaid(uint32_t diamonds) { return {"Diamond Transaction Amount", diamonds}; }
Json::Member fundPaid(uint32_t fund) { return {"Cash Transaction Amount", fund}; }
Json::Member tankUsed() { return {"Tank name", Tools::defaultTankName()}; }
// Joins name and level into one id, so level 3 of `Gun` is reported as `Gun_3`, apart from
// `Gun_2`.
Json::Member component(std::string_view name, uint32_t level) {
    return {"Component ID", std::string(name) + "_" + std::to_string(level)};
}

Fields career() { return {days(), battles(), {"Total Sessions", Tools::totalSession()}}; }

Fields playTime() {
    return {{"Total Mins Play time", Tools::getTimeMarkBySeconds(Tools::getCurrentGameplayTime(), "m")},
            {"Total Session Count", Tools::totalSession()}};
}

// `record` is a level-up or a battle's result.
template <class Record>
Fields totals(const Record& record) {
    // Both record types must have these fields under the same names, since the template reads them
    // directly.
    Fields all{{"Total Funds spent on Tanks", record.fund_on_tank},
               {"Total Funds spent on Tank Components", record.fund_on_tank_component},
               {"Total Funds Spent on Technology", record.fund_on_tech},
               {"Total Funds Earned from Battle", record.fund_from_battle},
               {"Total Funds Purchased", record.fund_from_purchase}};
    // Only a level-up reports the box counters. `if constexpr` leaves these lines out for a
    // battle's result, so that type doesn't need the two fields; a plain `if` would require them.
    if constexpr (std::is_same_v<Record, XMO_Level_Up_Bonus_200>) {
        all.emplace_back("Total Blueprint Boxes Opened", record.box_open_count);
        all.emplace_back("Total Mystery Boxes opened", record.mystery_open_count);
    }
    return all + Fields{{"Total Diamonds Spent on Tanks", record.diamond_on_tank},
                        {"Total Diamonds Spent Delivering Tank Components", record.diamond_on_tank_component},
                        {"Total Diamonds Spent on Revive", record.diamond_on_revive},
                        {"Total Diamonds Spent on Fuel", record.diamond_on_fuel},
                        {"Total Diamonds Spent on Medals", record.diamond_on_vip},
                        {"Total Diamonds Spent on Technology", record.diamond_on_tech},
                        {"Total Diamonds Spent on Patterns", record.diamond_on_patterns},
                        {"Total Diamonds Spent on Decals", record.diamond_on_decals},
                        {"Total Diamonds Collected in Battle", record.diamond_from_battle},
                        {"Total Diamonds Earned from Daily Challenges", record.diamond_from_daily_challenge},
                        {"Total Diamonds Earned From Legion", record.diamond_from_legion},
                        {"Total Diamonds Purchased", record.diamond_from_purchase}};
}

}  // namespace

// --- Purchases in the game ---

void Trackers::logTankBuySucceed(const XMO_Tank_Buy_Succeed& reply, const SaleInfo* sale) {
    // A tank may cost diamonds, cash or both. Each currency that was used gets its own Fuseboxx
    // event, while the Flurry events carry both amounts together.
    const uint32_t diamonds = reply.money_cost, fund = reply.fund_cost;
    const std::string name = Tools::getTankNameByModelID(reply.model_id);
    flurryRanked("Tank_" + name, {{"Gems_spent", diamonds}, {"Cash_spent", fund}, sinceLastTankEvent("m")});
    flurryRanked("Tank_" + name + "_purchase",
                 Fields{{"Tank_name", name}, played("h")} + costs(diamonds, fund));
    // Shared by the two currency events below, so a tank paid for in both reports the same buyer
    // twice.
    const Fields buyer{days(), battles(), paid("Paying User")};
    if (diamonds) {
        diamondSpent(diamonds, DiamondEventType::getTankType(name));
        fuse("Buy Tank (Diamond)", {"Tank name", name}, Fields{diamondsPaid(diamonds)} + buyer);
    }
    if (fund) fuse("Buy Tank (Cash)", {"Tank name", name}, Fields{fundPaid(fund)} + buyer);
    // Has to stay above the return below, or a tank bought without a sale would miss its
    // milestone.
    if (Tools::isZadodTank(reply.model_id)) logFirstSession(FuseboxxMilestoneType::ZADOD_PURCHASED);
    if (!sale) return;
    const Fields offer{{"Type", "Tank"}, {"Model", name}, {"Discount", sale->info->discount}};
    flurryRanked(saleEvent(*sale), offer + costs(diamonds, fund));
}

void Trackers::logPatternDecalBuySucceed(const PatternDecalBaseInfo& look, uint32_t diamonds,
                                         const SaleInfo* sale) {
    const bool pattern = look.type() == REWARD_TYPE::PATTERN;
    // The event and field names are built from this word: `Pattern` gives `Pattern_name`, `Pattern
    // name` and `Buy Pattern (Diamond)`. Changing it renames them in the reports.
    const std::string kind = pattern ? "Pattern" : "Decal";
    const Json::Member name{kind + "_name", look.modelName}, spent{"Gems_spent", diamonds};
    const Json::Member first{"Trade_mode", "First purchase"}, renewal{"Trade_mode", "Renewal"};
    const int64_t left = look.remnantMillisecond();

    flurryRanked("Tank_" + Tools::defaultTankName(), {spent, name, sinceLastTankEvent("m")});
    // The state of `look` decides the trade mode, so it should still be the state before the
    // purchase: if the caller had already made the look usable, a first purchase would no longer
    // take this branch. A usable look without a sale or any time left sends none of these events,
    // just the ones before and after them.
    if (!look.isUsable()) {
        flurryRanked("Pattern", {tankInUse(), spent, first, name});
    } else if (sale) {
        const Json::Member discount{"Discount", sale->info->discount};
        flurryRanked(saleEvent(*sale), {tankInUse(), name, discount, spent, left > 0 ? renewal : first});
    } else if (left > 0) {
        // Milliseconds become seconds first: 5,400,000 ms is passed on as 5,400 s, to be written
        // in the hour format.
        const std::string hours = Tools::getTimeMarkBySeconds(double(left) / 1000, "h");
        flurryRanked("Pattern", {tankInUse(), spent, renewal, {"Remaining_Time", hours}, name});
    }
    // Both spending reports are sent whichever branch was taken above.
    diamondSpent(diamonds, pattern ? DiamondEventType::getPatternType(look.modelName)
                                   : DiamondEventType::getDecalType(look.modelName));
    fuse("Buy " + kind + " (Diamond)", {kind + " name", look.modelName}, {diamondsPaid(diamonds)});
}

void Trackers::logUpgradeSucceed(const XMO_Upgrade_Buy_Succeed& reply, uint32_t secondsLeft) {
    const uint32_t level = reply.target_level, diamonds = reply.money_cost, fund = reply.fund_cost;
    const std::string tank = Tools::defaultTankName(), part = Tools::upgradeTypeToName(reply.type_id);
    const std::string stage = "L" + std::to_string(level);
    // A reply with a cash cost is the purchase of an upgrade, and one without it is a delivery.
    // The two are reported by different events, so the order of these checks matters.
    if (fund) {
        Fields parameters{tankInUse(), {"Cash_spent", fund}, {"Gems_spent", diamonds}};
        // A type without a name adds no stage field, which would otherwise be called just
        // `_upgrade`.
        if (!part.empty()) parameters.emplace_back(part + "_upgrade", stage);
        flurryRanked("Tank_" + tank, parameters + Fields{sinceLastTankEvent("default")});
        flurry("Cash_spent", {{"Cash_spent", fund},
                              {"Upgrade_type_breakdown", part},
                              {"Upgrade_level_breakdown", level},
                              {"Item_ID_breakdown", tank}});
        fuse("Buy Upgrade Component (Cash)", tankUsed(), {fundPaid(fund)});
        fuse("Purchase Tank Component", component(tank + "_" + part, level), {fundPaid(fund)});
        // Ends the purchase here; going on would also report the upgrade as delivered.
        return;
    }
    // Diamonds were paid to skip the remaining time. A delivery without them skips this block and
    // sends just `Upgrade_delivered`.
    if (diamonds) {
        const std::string minutes = Tools::getTimeMarkBySeconds(secondsLeft, "m");
        flurryRanked("Deliver_Now", {tankInUse(),
                                     {"Gems_spent", diamonds},
                                     {"Upgrade_Type", part},
                                     {"Upgrade_Stage", stage},
                                     {"Remaining_Time", minutes}});
        diamondSpent(diamonds, DiamondEventType::DELIVER_NOW);
        fuse("Deliver Upgrade Component (Diamond)", tankUsed(), {diamondsPaid(diamonds)});
        fuse("Deliver Tank Component", component(tank + "_" + part, level),
             {diamondsPaid(diamonds), {"Time remaining", minutes}});
    }
    // A delivery counts as a tank event, so the time since the last tank event starts again from 0.
    Tools::refreshLastTankEventTime();
    // The level that the upgrade started from: a target of 3 gives 2. The check keeps a target of
    // 0 at 0, as the unsigned subtraction would wrap to 4,294,967,295.
    const uint32_t below = level > 0 ? level - 1 : 0;
    // The reply's cash cost is 0 on this path, so the price is looked up by the type and the level
    // below the target.
    flurry("Upgrade_delivered", {{"Cash_spent", Tools::getUpgradeOriginalPrice(reply.type_id, below)},
                                 {"Speedup_conversion", diamonds > 0 ? "Speed-up" : "no speed-up"},
                                 {"Upgrade_level", below},
                                 {"Upgrade_ID", part},
                                 {"Tank_ID", tank}});
}

void Trackers::logTechnologyUnlock(uint32_t parts, std::string_view name, uint32_t level) {
    fuse("Unlock Technology Stage", component(name, level), {{"Blueprint Amount", parts}});
}

void Trackers::logTechnologyUpgrade(uint32_t parts, std::string_view name, uint32_t level) {
    fuse("Purchase Technology Upgrade", component(name, level), {{"Blueprint Amount", parts}});
}

void Trackers::logTechnologyDeliver(uint32_t diamonds, std::string_view name, uint32_t level,
                                    uint32_t secondsLeft) {
    // The time is sent as a plain number of seconds, while logUpgradeSucceed() sends it as a text
    // in the minute format.
    fuse("Deliver Technology Upgrade", component(name, level),
         {diamondsPaid(diamonds), {"Time remaining", secondsLeft}});
}

// Sends the event under the name of another one, since the analytics reports depend on that name.
// logGameOver() and logRatingsPrompt() do the same.
void Trackers::logBuyTechPart(uint32_t diamonds) {
    // The parameter is a constant 0; the amount paid is found in the variables, together with
    // battles and play time.
    fuse("Purchase Technology Upgrade", {"Daily Blue Print Number", 0u},
         Fields{diamondsPaid(diamonds), battles()} + playTime());
}

void Trackers::logEnergyFull(const XMO_Energy_Buy_Succeed& refill) {
    const uint32_t diamonds = refill.money_cost;
    // The energy held before the refill: 10 now with an income of 7 gives 3. Taking the smaller
    // value stops the result at 0, so 5 now with an income of 7 gives 0 instead of wrapping.
    const uint32_t before = refill.energy_current - std::min(refill.energy_income, refill.energy_current);
    flurryRanked("FullCharge", {{"Current_Energy", before}, {"Gems_spent", diamonds}});
    fuse("Refill Lives", {"Tank Name (Best Tank)", Tools::bestTankName()}, {{"Diamond_Amount", diamonds}});
    // A refill that cost nothing is still reported above, but it doesn't count as spending.
    if (diamonds > 0) diamondSpent(diamonds, DiamondEventType::FUEL_REFILL);
}

void Trackers::logRevive(uint32_t diamonds) {
    flurryRanked("Revive", {tankInUse(), played("h"), {"Gems_spent", diamonds}});
    diamondSpent(diamonds, DiamondEventType::REVIVE);
    fuse("Revive Tank", tankUsed(), {{"Diamond_Amount", diamonds}});
}

// --- Payments ---

void Trackers::logInAppPurchase(const std::string& price, const std::string& currency,
                                const std::string& product_id, const std::string& transaction_id,
                                const std::string& receipt) {
    flurry("in_app_purchase", {{"price", price},
                               {"currency", currency},
                               {"product_id", product_id},
                               {"transaction_id", transaction_id},
                               {"receipt", receipt}});
    // The receipt comes before the transaction id here, the reverse of this method's own
    // parameters. All five are strings, so the compiler would accept them in the wrong order.
    FuseboxxImp::logInAppPurchase(price, currency, product_id, receipt, transaction_id);
    // The quantity is fixed at 1, which is why the revenue equals the unit price.
    KochavaImp::logEvent("purchase", Fields{{"item", product_id},
                                            {"unit_price", price},
                                            {"quantity", 1},
                                            {"revenue", price},
                                            {"currency", currency}});
}

void Trackers::logIapComplete(const DB_MERCHANDISE_INFO& merchandise, uint32_t number) {
    const std::string pack(merchandise.merchandise_analyse_name);
    flurryRanked("IapComplete_Any");
    fuse("Buy IAP", {"IAP Pack", pack}, career());
    fuse("IAP Bundle any", {"IAP Bundel name", pack});
    // A first purchase is recognised by iapMade() still being false. This must therefore run
    // before the current payment is counted there, or the event would never be sent.
    if (!Tools::iapMade()) fuse("First Time Purchase IAP", {"IAP Pack", pack}, career());

    // The pack's name completes the event name, so each pack is a separate event:
    // `IapComplete_Gems_` plus the name for diamonds. The name is repeated as the `Text`
    // parameter.
    const auto kind = [&](const char* event) { flurryRanked(event + pack, {{"Text", pack}}); };
    const MERCHANDISE_TYPE type{merchandise.merchandise_type};
    // The type adds events to the ones above. Cash and diamonds also report the amount received,
    // VIP time reports just the pack, and other types add nothing.
    if (type == MERCHANDISE_TYPE::FUND_TYPE) {
        kind("IapComplete_Cashes_");
        flurry("Cash_purchased", {{"Amount_received", number}});
    } else if (type == MERCHANDISE_TYPE::DIAMOND_TYPE) {
        kind("IapComplete_Gems_");
        flurry("Gems_purchased", {{"Amount_received", number}});
    } else if (type == MERCHANDISE_TYPE::VIP_TIME) {
        kind("IapComplete_Packs_");
    }
}

// --- Battles and progress ---

void Trackers::logBattleStart() { fuse("Battle Start", {"Tank Used", Tools::defaultTankName()}); }

void Trackers::logGameOver(const XMO_GameResult_200& result) {
    // Keep these in ascending order, because the binary search below depends on it.
    static constexpr uint32_t marks[] = {15,  20,  30,  40,  50,   100,  150,  200,  300,  400,  500,
                                         600, 700, 800, 900, 1000, 1500, 2000, 3000, 4000, 5000, 10000};
    const uint32_t count = result.total_battle_count;
    // Each of the first 10 battles is a milestone, then just the listed counts: 10 sends
    // `10_matches_played`, 11 sends nothing and 15 sends `15_matches_played`.
    if ((count >= 1 && count <= 10) || std::ranges::binary_search(marks, count))
        flurry(std::to_string(count) + "_matches_played");

    const auto map = Tools::getBattleMapNameByBattleID(result.role_battle_id);
    // For a battle without a known map the field stays in both events below, with null as its
    // value.
    const Json::Member mapName{"Map_name", map ? Json(*map) : Json()};
    flurryRanked("Game_Debrief", {{"Battle_Type", result.battle_type},
                                  {"Kills", result.killed},
                                  {"Deaths", result.dead},
                                  {"Hits_taken", result.be_hit_times},
                                  mapName});
    flurryRanked("Game_Earning", {{"Battle_Type", result.battle_type},
                                  {"Score_Earned", result.exploit},
                                  {"Gems_earned", result.money},
                                  {"Cash_earned", result.fund},
                                  {"XP_earned", result.EXP},
                                  {"Energy_Loot", result.energy},
                                  {"Gems_Loot", result.pick_money},
                                  {"Cash_Loot", result.pick_fund},
                                  mapName});
    if (result.pick_money > 0) logDiamondEarned(result.pick_money, DiamondEventType::GAME_LOOT);
    if (result.pick_fund > 0) fundEarned(result.pick_fund, FundEventType::GAME_LOOT);
    // `fund` includes the cash picked up in battle, so the rest is the reward: with 500 in total
    // and 120 picked up, 120 is reported as loot and 380 as the reward. The check avoids an event
    // for 0 and an amount that wraps below it.
    if (result.fund > result.pick_fund)
        fundEarned(result.fund - result.pick_fund, FundEventType::END_OF_GAME_REWARD);

    fuse("PvP Battle Finish", {"Player Level", Tools::getLevel()},
         {{"Experienced Gained", result.EXP},
          {"Kills in battle", result.killed},
          {"Deaths in battle", result.dead},
          {"Cash Earned", result.fund},
          {"Diamonds Earned", result.money}});
    // The battle number is capped, so the 2,300th battle is sent as 1500. The suffix on 1500u
    // matters, as std::min needs both arguments to have the same type.
    fuse("Player Rank Up", {"Play Battlle (Battle Number)", std::min(count, 1500u)},
         totals(result) + playTime());
}

void Trackers::logQuitBattle() { flurryRanked("Quit_Game"); }

void Trackers::logNewPlayerLevelRankUp(const XMO_Level_Up_Bonus_200& bonus) {
    // Used by both branches below, so a new rank and a new level carry the same totals. They
    // describe the whole career up to now, not the step just gained.
    const Fields measures = totals(bonus) + Fields{battles()} + playTime();
    // The same message serves ranks and levels, and the type decides which events are sent. Any
    // other type sends nothing.
    if (bonus.level_up_type == RANK_LEVEL_UP_TYPE::RANK) {
        const std::string rank = std::to_string(bonus.bonus_level);
        flurry("Rank_" + rank, {{"Cash_balance", std::to_string(Tools::getFund())},
                                {"Gem_balance", Tools::getDiamond()},
                                {"Games", Tools::totalBattlesPlayed()},
                                {"Event_duration", Tools::getTimeMarkBySeconds(bonus.rank_up_time, "d")}});
        // Kochava gets the rank as text, Fuseboxx below gets it as a number.
        KochavaImp::logEvent("level_achieved", rank);
        fuse("Player Rank Up", {"Rank Number", bonus.bonus_level}, measures);
    } else if (bonus.level_up_type == RANK_LEVEL_UP_TYPE::LEVEL) {
        // A new level sends two events under one name. This one is keyed by the player's current
        // level and holds balances and spending; the one after it is keyed by the level in the
        // message and holds the totals.
        fuse("Player Level Up", {"Player Level", Tools::getLevel()},
             {{"Total Diamonds Spent", bonus.expenses_diamond},
              {"Total Diamonds Earned", bonus.income_diamond},
              {"Total Cash Spent", Amount(bonus.expenses_fund).text()},
              {"Total Cash Earned", Amount(bonus.income_fund).text()},
              {"Current Cash Balance", std::to_string(Tools::getFund())},
              {"Current Diamond Balance", Tools::getDiamond()},
              {"Total Amount of  Sessions Played", Tools::totalSession()},
              paid("Total IAPs Made"),
              paid("Spender"),
              days(),
              battles()});
        fuse("Player Level Up", {"Level Number", bonus.bonus_level}, measures);
    }
}

void Trackers::logFirstSession(const char* milestone) {
    // Sends the milestone on each call, without checking for a first session or a repeat, so the
    // caller has to choose the moment.
    fuse("First Session", {"Milestone", milestone}, {paid("IAP Made")});
}

void Trackers::logGameStepFinish() { KochavaImp::logEvent("tutorial_complete", ""); }

void Trackers::logDayChallenge() {
    // The check covers both services, so a challenge that needs no log reaches neither.
    if (!Tools::needLogDayChallenge()) return;
    flurryRanked("Daily_Challenge");
    fuse("Collect Daily Award", {"Player Max Tank", Tools::bestTankName()}, career());
}

void Trackers::logComboDaily(const XMO_MonthSignIn_Succeed_200& reply) {
    // One sign-in can bring several rewards. Each change in diamonds or cash is reported
    // separately as earned, and other types are passed over.
    for (const auto& change : reply.resources_change_list) {
        if (change->type == REWARD_TYPE::DIAMOND)
            logDiamondEarned(change->number, DiamondEventType::DAILY_BONUS);
        if (change->type == REWARD_TYPE::FUND) fundEarned(change->number, FundEventType::DAILY_BONUS);
    }
    // The Flurry names count the days after the first: day 1 is `Combo_Daily_First`, day 2 is
    // `Combo_Daily_1` and day 6 is `Combo_Daily_5`. From day 7 on they share `Combo_Daily_n`, with
    // 6 as `Combo_Days` for day 7. A day of 0 also ends there, and the check keeps it from
    // wrapping.
    const uint32_t day = reply.current_day_count;
    if (day == 1)
        flurryRanked("Combo_Daily_First");
    else if (day >= 2 && day <= 6)
        flurryRanked("Combo_Daily_" + std::to_string(day - 1));
    else
        flurryRanked("Combo_Daily_n", {{"Combo_Days", day > 0 ? day - 1 : 0}});
    // Here the day is sent as it came, not reduced by 1 as in the names above.
    fuse("Collect Daily Bonus", {"Daily Reward Number", day}, career());
}

void Trackers::logDiamondEarned(uint32_t amount, const std::string& item) {
    flurry("Gems_earned", {{"Gems_earned", amount}, {"Item_ID_breakdown", item}});
}

// --- The account, notices and sales ---

void Trackers::logRoleCreated() {
    flurry("Role Created");
    // Both milestones are reached at once when the role is created, so they are sent together, in
    // this order.
    logFirstSession(FuseboxxMilestoneType::SESSION_START);
    logFirstSession(FuseboxxMilestoneType::PRIVACY_POLICY);
}

void Trackers::logNameCreated() {
    flurry("Name Created");
    // Records how much play time had passed when the player chose a name.
    flurry("Newbie_Guide", {played("m")});
    logFirstSession(FuseboxxMilestoneType::NAME_CREATE);
}

void Trackers::logLegionCreated() { flurryRanked("Legion_Created"); }
void Trackers::logLegionJoined() { flurryRanked("Legion_Joined"); }
void Trackers::logServerNotice() { flurry("Push_note_sent"); }

void Trackers::logAppRaise(uint32_t diamonds) {
    flurryRanked("Goto_Rate");
    flurry("Push_note_app_starts");
    // The diamonds are reported as earned under their own label, which keeps them apart from loot
    // and daily bonuses.
    logDiamondEarned(diamonds, DiamondEventType::GOTO_RATE_APP_STARTS);
}

void Trackers::logRatingsPrompt(bool answer) { logNewConnectToFacebook(answer); }

void Trackers::logSale(const SaleInfo& sale, uint32_t price) {
    // The caller must pass a sale whose `info` is set. This reports the offer itself; a purchase
    // made through it is reported under the name from saleEvent().
    const auto& offer = *sale.info;
    flurryRanked("Personal_Sales_Promotion", {{"Type", offer.sales_type},
                                              {"Model", offer.sales_model_id},
                                              {"Discount", offer.discount},
                                              {"Gems_Price", price}});
}

// --- The social network ---

void Trackers::logFacebookLogin() { flurryRanked("Facebook_Login"); }

void Trackers::logConnectToFacebook() {
    // Shares its event name with logNewConnectToFacebook(), but is keyed by the player's level,
    // while that one is keyed by the number of battles.
    fuse("Connect to Facebook", {"Player Level", Tools::getLevel()}, career());
}

void Trackers::logNewConnectToFacebook(bool linked) {
    // The flag is sent as 1 or 0. For a call from logRatingsPrompt() it holds the player's answer
    // instead of the state of a link.
    const Fields player{{"Rate <yes/no>", uint32_t{linked}},
                        {"Win Rate", Tools::getWinRate()},
                        {"Player Level", Tools::getLevel()},
                        {"Player Rank", Tools::getRankLevel()},
                        days()};
    fuse("Connect to Facebook", battles(), player + playTime());
}

void Trackers::logFacebookInvited(bool cancelled) { flurryRanked(outcome("Facebook_Invite", cancelled)); }
void Trackers::logFacebookPost(bool cancelled) { flurryRanked(outcome("Facebook_Post", cancelled)); }
void Trackers::logFacebookLikePage() { flurryRanked("Facebook_LikePage_Succeed"); }

// --- Clicks ---

void Trackers::logClickFacebookTournaments() { flurryClick("UI_Click_FacebookTournaments"); }
void Trackers::logClickDailyChallenges() { flurryClick("UI_Click_DailyChallenges"); }
void Trackers::logClickMainMenuTournaments() { flurryClick("UI_Click_MainMenuTournaments"); }
void Trackers::logClickMainMenuStats() { flurryClick("UI_Click_MainMenuStats"); }
void Trackers::logClickMainMenuShowroom() { flurryClick("UI_Click_MainMenuShowroom"); }
void Trackers::logClickActivityClose(uint32_t imagesNotLoaded) {
    // The argument counts the missing images, so 0 gives YES and a single missing image gives NO.
    flurryClick("UI_Click_Activity", {{"ImageAllShow", imagesNotLoaded == 0 ? "YES" : "NO"}});
}
