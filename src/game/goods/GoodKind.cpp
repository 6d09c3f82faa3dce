/*
 * Holds one constant row per type of goods, and the small functions that the rows point to for
 * updating the player's state. A caller finds a row with GoodKind::of() and can then call
 * `setTotal` with a known total or `gain` with a change message; either pointer can be null. Where
 * a message carries the new total, that total is handed to the profile or a manager instead of
 * being added up here. Score and experience also pass through rankAt() or levelAt(), which compare
 * the total with the level tables. Checks at compile time keep the rows complete and unique.
 */
#include "game/goods/GoodKind.h"

#include "data/Named.h"
#include "data/rows/PlayerRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/garage/TechManager.h"
#include "game/goals/QuestManager.h"
#include "game/legion/Corps.h"
#include "game/offers/VipManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/rankings/CupManager.h"
#include "net/messages/SharedMessages.h"

namespace {

using Change = XMO_Resources_Change;
using Serial = GoodKind::Serial;

// Reads the total after the change, not the amount gained, which is in `number`. The setters below
// therefore receive an absolute value; adding it to the old one would count the old one twice.
uint32_t totalOf(const Change& change) { return change.cur_number.toU32(); }

// Returns the level reached with these points, but at least `present`. rows[n] describes level n + 1.
template <class Level>
uint32_t levelReached(const Rows<Level>& rows, uint32_t present, uint64_t points, uint32_t Level::* required,
                      uint32_t Level::* value) {
    // This is also the result if `present` is at or beyond the end of the table, because the loop
    // then doesn't run.
    uint32_t reached = present;
    // Begins with the row of level present + 1 and stops at the first requirement that isn't met,
    // so the rows must be in ascending order. With `present` 3, 500 points, and requirements of
    // 400 in rows[3] and 600 in rows[4], it passes one row and returns the value of rows[3], level
    // 4.
    for (size_t i = present; i < rows.size() && (*rows[i]).*required <= points; ++i)
        reached = (*rows[i]).*value;
    return reached;
}

// --- Totals ---

void setDiamondTotal(uint32_t, const Amount& total, Serial serial, bool show) {
    // Diamonds are narrowed to 32 bits, while the fund below keeps the whole Amount. Among the
    // setters of totals, these two are the ones that pass `show` on.
    me().setDiamond(total.toU32(), serial, false, show);
}
void setFundTotal(uint32_t, const Amount& total, Serial serial, bool show) {
    me().setFund(total, serial, false, show);
}
// Vouchers have no model, and `show` isn't used; the unnamed parameters are there to fit the type
// of GoodKind::setTotal.
void setVoucherTotal(uint32_t, const Amount& total, Serial serial, bool) {
    me().setVoucher(total.toU32(), serial);
}
// Tech parts, tank pieces, tank elements and skin pieces are counted separately for each model, so
// the model goes along with the total.
void setTechPartTotal(uint32_t model, const Amount& total, Serial serial, bool) {
    me().setTechPart(model, total.toU32(), serial);
}
void setTankPieceTotal(uint32_t model, const Amount& total, Serial serial, bool) {
    ComposedPatternManager::setTankPiece(model, total.toU32(), serial);
}
void setTankElementTotal(uint32_t model, const Amount& total, Serial serial, bool) {
    TankElementManager::setTankElement(model, total.toU32(), serial);
}
void setSkinPieceTotal(uint32_t model, const Amount& total, Serial serial, bool) {
    TankSkinPieceManager::setSkinPiece(model, total.toU32(), serial);
}
void setItemTotal(uint32_t model, const Amount& total, Serial serial, bool) {
    auto* serials = me().attributeSerialNumberInfo();
    // changeItem() is given no serial, so the serial is checked here first. If there is no record
    // of serials, or accept() refuses this one, the total is dropped and changeItem() isn't
    // called.
    if (serials && serials->accept(REWARD_TYPE::ITEM, model, serial))
        ItemManager::instance()->changeItem(model, total);
}

// --- Gains ---

void gainFuel(const Change& change, Serial serial) { me().setEnergy(totalOf(change), serial); }
void gainCollection(const Change& change, Serial serial) { me().setCollection(totalOf(change), serial); }
// The rank is worked out before setScore() runs, so rankAt() still starts from the player's old
// rank.
void gainScore(const Change& change, Serial serial) {
    me().setScore(totalOf(change), rankAt(change.cur_number), serial);
}
// The same order as for the score: levelAt() reads the old level, then setExp() gets the total and
// the new level in one call.
void gainExp(const Change& change, Serial serial) {
    me().setExp(totalOf(change), levelAt(change.cur_number), serial);
}
// Stores the count as setTechPartTotal() does and then makes a request as well, which is why the
// row of this type has both functions.
void gainTechPart(const Change& change, Serial serial) {
    me().setTechPart(change.id, totalOf(change), serial);
    techs().requestCanBuyTechPart();
}

// Adds a tank instead of setting a total, so the serial has no use here.
void gainTank(const Change& change, Serial) {
    TankManager::instance()->addNewTank(change.id, change.haul_seconds, change.haul_off, false);
}
// The manager is given minutes: a remnant_second of 7200 becomes 120. Decals are handled in the
// same way.
void gainPattern(const Change& change, Serial) {
    PatternManager::instance()->addNewPattern(change.tank_model, change.id, change.remnant_second / 60);
}
void gainDecal(const Change& change, Serial) {
    DecalManager::instance()->addNewDecal(change.tank_model, change.id, change.remnant_second / 60);
}
// Unlike for patterns and decals, the time is passed on in seconds, without the division by 60.
void gainComposedPattern(const Change& change, Serial) {
    ComposedPatternManager::instance()->addNewComposedPattern(change.tank_model, change.id,
                                                              change.remnant_second);
}
// No lifetime is passed, which fits the unit ONCE in this type's row.
void gainSkin(const Change& change, Serial) {
    TankSkinManager::instance()->addNewSkin(change.tank_model, change.id);
}

// `Cup` points to a counter in the player's attribute info, so each row can name its own counter
// and still get a plain function that fits GoodKind::gain. The counter goes up by one whatever
// number the change carries, so applying the same change twice counts two cups.
template <auto Cup>
void gainCup(const Change&, Serial) {
    ++((*me().xAttributeInfo()).*Cup);
}
// Besides its counter, this cup has an end time, which is taken from the same message.
void gainLandWarCup(const Change& change, Serial serial) {
    gainCup<&XMO_Attribute_Info_200::land_toplist_cup>(change, serial);
    CupManager::instance()->setLandWarCupEndTime(change.remnant_second);
}

// For elite time and the fuel tank, the new state is requested from the game server.
void gainVip(const Change&, Serial) { vip().requestVipInfo(); }
void gainFuelTank(const Change&, Serial) { GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>(); }

// This setter and the next two take no serial, so the message handled last decides the total.
void gainActivePoint(const Change& change, Serial) { quests().setActivePoint(totalOf(change)); }
void gainGlory(const Change& change, Serial) { corps().setMilitaryGlory(totalOf(change)); }
void gainActiveGlory(const Change& change, Serial) { corps().setActivityMilitaryGlory(totalOf(change)); }

// --- The goods ---

constexpr const char *Rare = "Rare", *Epic = "Epic", *Prize = "Prize";
// The literal 266.0 keeps the division in floating point; with integers the ratio would be 1
// instead of about 1.77. Rows that name neither ratio keep the default of 1, a square picture.
constexpr double Photo = 266.0 / 150, Swatch = 1.4;

using enum REWARD_TYPE;
using enum GoodKind::AmountUnit;
using Profile = XMO_Attribute_Info_200;

// clang-format off
constexpr GoodKind Kinds[] = {
    // Money and points
    {.type = DIAMOND, .name = "REWARD_DIAMOND", .picture = "icon/Diamond", .numberStyle = "number.diamond", .frame = Rare,
     .setTotal = setDiamondTotal},
    {.type = FUND, .name = "REWARD_FUND", .picture = "icon/Fund", .numberStyle = "number.fund", .setTotal = setFundTotal},
    {.type = SCORE, .name = "REWARD_SCORE", .picture = "icon/Score", .numberStyle = "number.score", .gain = gainScore},
    {.type = FUEL, .name = "REWARD_FUEL", .picture = "icon/Energy", .numberStyle = "number.fuel", .gain = gainFuel},
    {.type = EXP, .name = "REWARD_EXP", .picture = "icon/Exp", .numberStyle = "number.exp", .gain = gainExp},
    {.type = VOUCHER, .name = "ITEM_TICKETS", .picture = "icon/Voucher_Icon", .numberStyle = "number.voucher", .frame = Epic,
     .setTotal = setVoucherTotal},
    {.type = VIP_TIME, .name = "ITEM_ELITETIME", .picture = "icon/Vip_Time", .numberStyle = "number.vip_day", .frame = Prize,
     .unit = HOURS, .gain = gainVip},
    {.type = VIP_EXP, .name = "REWARD_VIP_EXP", .picture = "icon/Vip_Exp", .numberStyle = "number.vip_exp", .gain = gainVip},
    {.type = ACTIVE_POINT, .name = "REWARD_ACTIVE_POINT", .picture = "reward/Active_Point", .numberStyle = "number.active_point",
     .gain = gainActivePoint},
    {.type = MILITARY_GLORY, .name = "REWARD_MILITARY_GLORY", .picture = "reward/Military_Glory",
     .numberStyle = "number.military_glory", .gain = gainGlory},
    {.type = ACTIVE_MILITARY_GLORY, .name = "REWARD_ACTIVE_MILITARY_GLORY", .picture = "reward/Active_Military_Glory",
     .numberStyle = "number.active_military_glory", .gain = gainActiveGlory},
    {.type = LAND_WAR_POINT, .name = "REWARD_LAND_WAR_POINT", .picture = "icon/Win_Point_Icon", .numberStyle = "number.win_point"},
    {.type = COLLECTION, .name = "REWARD_COLLECTION", .picture = "icon/COLLECTION_ICON_LARGE",
     .numberStyle = "number.collection", .gain = gainCollection},
    {.type = BATTLE_SCORE, .name = "REWARD_BATTLE_SCORE", .picture = "reward/Battle_Score"},
    {.type = PICKED_BATTLE_SCORE, .name = "REWARD_BATTLE_SCORE", .picture = "reward/Battle_Score"},
    {.type = GLOBAL_CLASH_VOTE, .name = "REWARD_VOTE", .picture = "reward/Vote"},

    // Tanks, their patterns, decals and skins, and the parts that they are built from
    {.type = TANK, .name = "ITEM_TANK", .picture = "/ui/icon/tank/TankPhoto_#", .frame = Prize, .unit = ONCE,
     .aspect = Photo, .highlightName = "tank", .gain = gainTank},
    {.type = PATTERN, .name = "REWARD_PATTERN", .picture = "/ui/icon/pattern/Pattern_#", .frame = Rare, .unit = LIFE,
     .aspect = Swatch, .highlightName = "pattern", .gain = gainPattern},
    {.type = DECAL, .name = "REWARD_DECAL", .picture = "/ui/icon/decal/Decal_#", .frame = Rare, .unit = LIFE,
     .aspect = Swatch, .highlightName = "decal", .gain = gainDecal},
    {.type = COMPOSED_PATTERN, .name = "REWARD_COMPOSED_PATTERN", .picture = "/ui/icon/composed_pattern/Composed_Pattern_#",
     .frame = Epic, .unit = LIFE, .aspect = Swatch, .highlightName = "composed_pattern", .gain = gainComposedPattern},
    {.type = TANK_SKIN, .name = "REWARD_TANK_SKIN", .picture = "/ui/icon/tank_skin/TankSkin_#", .frame = Prize,
     .unit = ONCE, .aspect = Photo, .highlightName = "tank_skins", .gain = gainSkin},
    {.type = TANK_ELEMENT, .name = "ITEM_TANKSHARDS", .picture = "/ui/icon/tank/TankPhoto_#",
     .numberStyle = "number.tank_element", .frame = Epic, .aspect = Photo, .setTotal = setTankElementTotal},
    {.type = TANK_SKIN_PIECE, .name = "ITEM_TANK_SKIN_PIECE", .picture = "/ui/icon/tank_skin/TankSkin_#",
     .numberStyle = "number.tank_skin_piece", .frame = Epic, .aspect = Photo, .setTotal = setSkinPieceTotal},
    {.type = TANK_PIECE, .name = "ITEM_AGSHARDS", .picture = "icon/tank_piece/TANK_PIECE_#_ICON_LARGE",
     .numberStyle = "number.tank_piece_#", .setTotal = setTankPieceTotal},
    {.type = TECH_PART, .name = "ITEM_BLUEPRINT", .picture = "icon/technology/TECH_PART_#_ICON_LARGE",
     .numberStyle = "number.tech_part_#", .frame = Rare, .setTotal = setTechPartTotal, .gain = gainTechPart},
    {.type = ITEM, .name = "REWARD_ITEM", .picture = "icon/item/Item_#_Large", .numberStyle = "item", .setTotal = setItemTotal},

    // Cups and badges
    {.type = PERSON_CUP, .name = "REWARD_PERSON_CUP", .picture = "icon/PersonSeasonIcon", .frame = Prize, .unit = ONCE,
     .highlightName = "person", .gain = gainCup<&Profile::person_cup>},
    {.type = LEGION_CUP, .name = "REWARD_LEGION_CUP", .picture = "icon/LegionSeasonIcon", .frame = Prize, .unit = ONCE,
     .highlightName = "legion", .gain = gainCup<&Profile::legion_cup>},
    {.type = DIAMOND_CUP, .name = "REWARD_DIAMOND_CUP", .picture = "icon/DiamondCup_Big", .frame = Prize, .unit = ONCE,
     .highlightName = "diamondcup", .gain = gainCup<&Profile::diamond_cup>},
    {.type = TANK_SEASON_CUP, .name = "REWARD_TANK_SEASON_CUP", .picture = "icon/TankSeasonCup_Big", .frame = Prize,
     .unit = ONCE, .highlightName = "number.tank_season_cup", .gain = gainCup<&Profile::tank_toplist_cup>},
    {.type = LAND_WAR_CUP, .name = "REWARD_LAND_WAR_CUP", .picture = "icon/LandWarCup_#_Big", .frame = Prize,
     .unit = ONCE, .highlightName = "landwarcup", .gain = gainLandWarCup},
    {.type = LEGION_ICON, .name = "REWARD_LEGION_ICON", .picture = "", .frame = Rare, .unit = ONCE,
     .highlightName = "legion_icon"},

    // Boxes and benefits
    {.type = BOX, .name = "REWARD_MYSTERY", .picture = "icon/Box_#", .frame = Rare, .unit = ONCE},
    {.type = CHEST, .name = "REWARD_MYSTERY", .picture = "icon/Box_#", .frame = Rare, .unit = ONCE},
    {.type = GLOBAL_CLASH_BOX_TYPE, .name = "REWARD_GIFT_BOX", .picture = "icon/Box_1", .frame = Rare},
    {.type = MARKET_BOX, .name = "REWARD_MARKET_BOX", .picture = "icon/Market_Box_#", .frame = Epic},
    {.type = ENERGY_12, .name = "REWARD_ENERGY_12", .picture = "reward/Energy_12", .frame = Prize, .unit = ONCE, .gain = gainFuelTank},
    {.type = N2O, .name = "REWARD_N2O", .picture = "reward/N2o", .frame = Rare, .unit = ONCE},
    {.type = SCOPE, .name = "REWARD_SCOPE", .picture = "reward/Scope", .frame = Rare, .unit = ONCE},
    {.type = CARD, .name = "REWARD_CARD", .picture = "reward/Card", .frame = Prize, .unit = ONCE},
    {.type = COMPOSE_PATTERN_ALL_SALE, .name = "REWARD_PATTERN_DISCOUNT", .picture = "reward/Discount_Paint", .frame = Epic,
     .unit = ONCE},
    {.type = TANK_SALE, .name = "REWARD_TANK_DISCOUNT", .picture = "reward/Discount_Tank", .frame = Prize, .unit = ONCE},
};
// clang-format on

// Types that are counted in pieces need a number style, because lists of prizes leave out types without one.
// The following types never appear in such lists.
constexpr REWARD_TYPE WithoutNumberStyle[] = {BATTLE_SCORE, PICKED_BATTLE_SCORE, GLOBAL_CLASH_VOTE,
                                              GLOBAL_CLASH_BOX_TYPE, MARKET_BOX};
// Name and picture are only compared with null, so the empty picture of LEGION_ICON passes;
// modelOf() in Good.cpp supplies its path. The number style is tested by its first character,
// because its default is an empty string and not null. PIECES is the default unit, so a new row
// with neither a unit nor a style stops the build, unless its type is in WithoutNumberStyle.
constexpr bool hasAllFields(const GoodKind& kind) {
    const bool needsNumberStyle = kind.unit == PIECES && !std::ranges::count(WithoutNumberStyle, kind.type);
    return kind.name && kind.picture && (*kind.numberStyle || !needsNumberStyle);
}
static_assert(std::ranges::all_of(Kinds, hasAllFields),
              "a row lacks its name, its picture or its number style");

// Types without a row: each is shown by one page only, with texts of its own.
constexpr REWARD_TYPE WithoutRow[] = {
    SALES, GOLD, SILVER, MEDAL, COMPOSE_PATTERN_DIAMOND_SALE, COMPOSE_PATTERN_PICEC_SALE};
// The sum must be exactly 1: 0 means that a type was forgotten, and 2 that it has two rows or is
// in both lists. A second row would have no effect in of(), which returns the first match.
constexpr bool isListed(REWARD_TYPE type) {
    return std::ranges::count(Kinds, type, &GoodKind::type) + std::ranges::count(WithoutRow, type) == 1;
}
// This also fails for a duplicate, although the message speaks of a missing row. A new type
// belongs in either Kinds or WithoutRow.
static_assert(std::ranges::all_of(Named<REWARD_TYPE>, isListed), "a REWARD_TYPE lacks its row");

}  // namespace

// The current rank is the starting point, so a player of rank 5 whose score would only merit rank
// 4 keeps rank 5. The requirements are compared with value(), not with the 32-bit total that
// gainScore() stores.
uint32_t rankAt(const Amount& score) {
    return levelReached(GameTables::ROLE_RANK_MAP(), me().rankLevel(), score.value(),
                        &DB_ROLE_RANK_MAP::require_exploit, &DB_ROLE_RANK_MAP::rank_value);
}
// Works like rankAt(), with kills and the level table: at level 10, rows[10] is the first row
// tested, the one for level 11.
uint32_t levelAt(const Amount& kills) {
    return levelReached(GameTables::ROLE_LEVEL_MAP(), me().playerLevel(), kills.value(),
                        &DB_ROLE_LEVEL_MAP::require_killed, &DB_ROLE_LEVEL_MAP::level_value);
}

// Types in WithoutRow give null too, and so does a number from a message that matches no row. The
// result points into the constant table, so it stays valid and callers don't own it.
const GoodKind* GoodKind::of(REWARD_TYPE type) {
    const GoodKind* found = std::ranges::find(Kinds, type, &GoodKind::type);
    return found == std::end(Kinds) ? nullptr : found;
}

// A view of the constant table: no rows are copied, and the types in WithoutRow aren't among them.
std::span<const GoodKind> GoodKind::all() { return Kinds; }

// A type needs a row and must be in neither list. DIAMOND is shown if `leftOut` is empty and
// hidden if `leftOut` contains it, while TANK_SKIN is hidden whatever the window passes. A type
// without a row is hidden as well, though Good could draw it as a crate.
bool isShownAsGift(REWARD_TYPE type, std::span<const REWARD_TYPE> leftOut) {
    // These types appear only on pages of their own, never in gift windows.
    // clang-format off
    constexpr REWARD_TYPE Elsewhere[] = {
        BATTLE_SCORE, PICKED_BATTLE_SCORE, COLLECTION, GLOBAL_CLASH_VOTE, TANK_SKIN, TANK_SEASON_CUP,
        LAND_WAR_CUP, LEGION_ICON, BOX, CHEST, ENERGY_12, N2O, SCOPE, CARD, COMPOSE_PATTERN_ALL_SALE,
        TANK_SALE};
    // clang-format on
    return GoodKind::of(type) && !std::ranges::count(Elsewhere, type) && !std::ranges::count(leftOut, type);
}
