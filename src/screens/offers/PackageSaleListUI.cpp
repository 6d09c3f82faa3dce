/*
 * Builds the page of one package sale: its texts, prices and reward tiles. The constructor sorts
 * the sale's groups and contents, on which the choice of rewards depends. The sale's `show_mode`
 * then selects a left and a right block; tilesOf() turns each block into tiles, and viewOf() draws
 * them once their total is known. Afterwards refresh() keeps the time left up to date and, for
 * sales through the store, also the deal that the buy button uses.
 */
#include "screens/offers/PackageSaleListUI.h"

#include "data/OfferInfo.h"
#include "data/rows/StoreRows.h"
#include "game/garage/GarageManager.h"
#include "game/offers/CouponManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/Labels.h"
#include "game/store/IAPManager.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Files.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"
#include "screens/kit/Struck.h"
#include "screens/kit/TimeLeft.h"
#include "screens/offers/OfferParts.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

using enum REWARD_TYPE;

// --- Which rewards a kind of page shows ---

struct Block {
    enum Form {
        None,
        Group,       // one tile with the group's picture and its amounts
        Card,        // a card that pays every day: the number of days, and the amount for each
        CardOfADay,  // a card that pays every day: only the amount for each day
        Each,        // a tile for each reward
    } form = None;
    enum From { First, Second, All } from = First;  // the package's first, second or all groups of rewards
    std::vector<REWARD_TYPE> types = {};            // empty: any type
    size_t most = 1;                                // the maximum number of tiles
};
struct Kind {
    PACKAGE_SALE_SHOW_TYPE show_mode;
    Block left, right = {};
};

// Finds the blocks for a `show_mode`, or returns null for an unknown one, which leaves the page
// without tiles. A row without a right block gets the form None, which yields nothing. The two
// blocks of a row may add up to three tiles at most, because TileLayouts has no layout for more:
// BIG_TANK, for example, has one tank and up to two tech parts.
const Kind* kindOf(uint32_t show_mode) {
    using Page = PACKAGE_SALE_SHOW_TYPE;
    using enum Block::Form;
    using enum Block::From;
    // clang-format off
    static const Kind Kinds[] = {
        {Page::TECH,                   {Group},                          {Each, Second, {TECH_PART}}},
        {Page::TANK,                   {Group},                          {Each, Second, {TANK}}},
        {Page::TANK_TECH,              {Group},                          {Each, Second, {TANK, TECH_PART}, 2}},
        {Page::PATTERN_DECAL,          {Group},                          {Each, Second, {PATTERN, DECAL}}},
        {Page::TECH_DOUBLE,            {Group},                          {Each, Second, {TECH_PART}, 2}},
        {Page::PATTERN_DECAL_DOUBLE,   {Group},                          {Each, Second, {PATTERN, DECAL}, 2}},
        {Page::BIG_TANK,               {Each, All, {TANK}},              {Each, All, {TECH_PART}, 2}},
        {Page::THREE_TECH,             {Each, All, {TECH_PART}, 3}},
        {Page::PATTERN_DECAL_BIG,      {Each, All, {PATTERN, DECAL}, 3}},
        {Page::NORMAL,                 {Group}},
        {Page::IAP_TANK,               {CardOfADay, First, {CARD}},      {Each, Second, {TANK}}},
        {Page::TANK_ELEMENT_BLUEPRINT, {Each, All, {TANK_ELEMENT}},      {Each, All, {TECH_PART}, 2}},
        {Page::TANK_ELEMENT_DOUBLE,    {Each, First, {TANK_ELEMENT}},    {Each, Second, {TANK_ELEMENT}}},
        {Page::CARD_FUND_DIAMOND,      {Card, First, {CARD}},            {Each, Second}},
        {Page::ONLY_CARD,              {Card, First, {CARD}}},
    };
    // clang-format on
    const auto found = std::ranges::find(Kinds, Page{show_mode}, &Kind::show_mode);
    return found == std::end(Kinds) ? nullptr : found;
}

// --- What a tile shows ---

struct Tile {
    Good reward;
    std::string picture;  // if this is empty, the reward's own picture is shown
    std::vector<LTPieces> lines;
};

LTPieces heading(const std::string& text) { return LT(text, "T24", {"COLOR_WHITE", "ALIGN_CENTER"}); }
LTPieces remark(const std::string& text) { return LT(text, "T20", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}); }
// An hour has 3'600'000 milliseconds. The 64-bit parameter keeps long times from overflowing: 720
// hours are 2'592'000'000, too many for a signed 32-bit number.
std::string hoursText(int64_t hours) { return Labels::getShowTimeString(hours * 3'600'000); }

LTPieces amountOf(const Good& reward) {
    // The amount of VIP_TIME is in hours, so it is shown as a length of time with an icon after
    // it.
    if (reward.type != VIP_TIME) return reward.text("ALIGN_CENTER");
    return joined({LT(hoursText(reward.amount), "T24", {"COLOR_WHITE", "FONT_EN", "ALIGN_CENTER"}),
                   LT(0, "number.vip_day", {"NUMBER_ICON_ONLY", "ALIGN_CENTER"})});
}

// The name comes from the game server. Names that lead out of `folder` are ignored.
std::string groupPicture(const char* folder, const std::string& name) {
    // A name is used only if safeName() leaves it unchanged. Otherwise the empty result makes
    // viewOf() fall back to the reward's own picture.
    return safeName(name) == name ? folder + name : "";
}

// Makes the tile of a single reward, for blocks of the form Each. Most types leave `picture`
// empty, so that viewOf() draws the reward itself; diamonds and funds have a fixed picture
// instead.
Tile tileOf(const Good& reward) {
    switch (reward.type) {
        case TANK: {
            // A tank without a pack label still gets a second line, so its heading keeps the size
            // and place it has among two lines. The empty label is not looked up as a text key.
            const std::string pack = Labels::getTankPackSaleByModelId(reward.model);
            return {reward,
                    "",
                    {heading(LTString("FREE_SPECIAL_OFFER_TIPS") + " - " + reward.name()),
                     remark(pack.empty() ? pack : LTString(pack))}};
        }
        case TECH_PART:
            return {reward,
                    "",
                    {remark(reward.name()),
                     LT("x" + LTNumber(reward.amount), "T30", {"COLOR_WHITE", "FONT_MIX", "ALIGN_CENTER"})}};
        case PATTERN:
        case DECAL:
            return {reward, "", {remark(bonusOrName(reward)), heading(hoursText(reward.amount))}};
        default:
            return {reward,
                    reward.type == DIAMOND ? "/ui/icon/diamond/Diamond_4"
                    : reward.type == FUND  ? "/ui/icon/fund/Fund_4"
                                           : "",
                    {heading(reward.name()), amountOf(reward)}};
    }
}

// Describes a card by what it pays. `overItsDays` is true for the form Card, which puts the number
// of days before each amount, and false for CardOfADay. If the card is not in the coupon table,
// the tile has just its heading and the group's picture.
Tile cardTile(const Good& reward, const std::string& groupName, bool overItsDays) {
    const CouponManager& coupons = *CouponManager::instance();
    Tile tile{reward, groupPicture("sale/tank/", groupName), {heading(LTString("STARTER_PACK_ROOKIECARD"))}};
    const auto card = coupons.COUPON_INFO_MAP->find(&DB_COUPON_INFO_MAP::id, reward.model);
    if (!card) return tile;
    const auto withDays = [&](const char* key) {
        return replaceFirst(LTString(key), "#{day}", std::to_string(card->reward_times));
    };
    tile.lines.push_back(remark(withDays("STARTER_PACK_ROOKIECOLLECT")));

    const auto rows =
        coupons.COUPON_CONTENT_INFO->where(&DB_COUPON_CONTENT_INFO::belong_coupon_id, card->coupon_id);
    // The common picture replaces the group's for a card with exactly two daily rewards, and for
    // any card of the form CardOfADay. Other cards keep the group's picture unless the loop below
    // clears it.
    if (rows.size() == 2 || !overItsDays) tile.picture = "sale/tank/Diamond_Fund";
    for (const auto& row : rows) {
        const Good daily(row->reward_type, row->reward_model, row->reward_num, Good::HOURS);
        // A tank element takes the card's place as the tile's reward. Clearing the picture is what
        // makes viewOf() draw it, and its name goes in just before its amount.
        if (overItsDays && rows.size() != 2 && daily.type == TANK_ELEMENT) {
            tile.reward = daily;
            tile.picture.clear();
            tile.lines.push_back(heading(daily.name()));
        }
        const LTPieces days = overItsDays ? heading(withDays("DAYSIGN_DAY_NUMBER") + " X ") : LTPieces();
        tile.lines.push_back(joined({days, amountOf(daily)}));
    }
    return tile;
}

// Picks the rewards of the block's group and types, in the order of the contents, and arranges
// them by the block's form. Returns no tiles if the group is missing or nothing matches.
std::vector<Tile> tilesOf(const Block& block, const XMO_Pack_Discount& offer) {
    const size_t place = block.from == Block::Second ? 1 : 0;
    // `group` is null if the package has too few groups, and only blocks that take from All may go
    // on without it. The forms Group, Card and CardOfADay read its name below, so a row of the
    // table must not combine them with All.
    const auto group = place < offer.group_list.size() ? offer.group_list[place] : nullptr;
    if (block.form == Block::None || (!group && block.from != Block::All)) return {};

    std::vector<Good> rewards;
    for (const auto& content : offer.content) {
        const Good reward(content->reward_type, content->reward_model, content->reward_num, Good::HOURS);
        if ((block.from == Block::All || content->group_id == group->group_id) &&
            (block.types.empty() || std::ranges::count(block.types, reward.type)))
            rewards.push_back(reward);
    }
    // The forms below rely on this check when they use `rewards[0]`.
    if (rewards.empty()) return {};

    std::vector<Tile> tiles;
    if (block.form == Block::Group) {
        Tile& tile = tiles.emplace_back(rewards[0], groupPicture("sale/icon/", group->group_name));
        // Each reward adds a line to the one tile, so three rewards make one tile with three
        // amounts. The first reward supplies the picture if the group has none.
        std::ranges::transform(rewards, std::back_inserter(tile.lines), amountOf);
    } else if (block.form == Block::Each) {
        // `most` cuts the list, so the rewards with the lowest serial numbers are kept.
        for (size_t i = 0; i < std::min(block.most, rewards.size()); ++i) tiles.push_back(tileOf(rewards[i]));
    } else {
        tiles.push_back(cardTile(rewards[0], group->group_name, block.form == Block::Card));
    }
    return tiles;
}

// The layouts of a tile, for one, two and three tiles side by side.
const ScreenLayout TileLayouts[] = {{LayoutName{"package_sale_list_item"}.row("tile_of_1"), {}},
                                    {LayoutName{"package_sale_list_item"}.row("tile_of_2"), {}},
                                    {LayoutName{"package_sale_list_item"}.row("tile_of_3"), {}}};
constexpr double TileGap = 8;

// `sideBySide` is the number of tiles on the whole page and must be from 1 to 3, since it selects
// the layout.
Ref<UIView> viewOf(const Tile& tile, size_t sideBySide) {
    const auto view = TileLayouts[sideBySide - 1].make();
    view->find<UIImage2D>("stand")->setFileName(tile.picture.empty() ? tile.reward.stand()
                                                                     : "store/Stand_Prize");
    if (tile.picture.empty()) {
        const auto icon = view->find<RewardView>("icon");
        icon->show(tile.reward);
        // A wide picture in the middle of a narrow tile would seem to float, so it is moved down. The mark of
        // a shard stays in the corner.
        const auto picture = icon->find("picture");
        // Moves the picture by 0.4 of the free height: one that is 60 high in an icon of 100 moves
        // by 16, and one that fills the icon stays.
        picture->setY(picture->y() + .4 * (icon->height() - picture->height()));
        icon->find("mark")->setY(icon->getAdaptY(8) - icon->alignPointY());
    } else {
        view->find<UIImage2D>("item_icon")->setFileName(tile.picture);
    }
    // There is room for three lines. Fewer lines are centred, a single one is larger, and more are smaller
    // and closer together.
    constexpr size_t Room = 3, MaxLines = 8;
    // Lines may move together to 0.8 of their height before the text has to shrink. Four lines
    // have a pitch of 3/4 = 0.75 and thus a scale of 0.75/0.8, about 0.94; eight have 0.375 and
    // about 0.47.
    constexpr double Tightest = 0.8, Alone = 1.45;
    // Lines after the eighth are dropped. The count is at least 1, because every tile is made with
    // a line.
    const size_t count = std::min(tile.lines.size(), MaxLines);
    const double pitch = std::min(1.0, double(Room) / double(count)),
                 scale = count == 1 ? Alone : std::min(1.0, pitch / Tightest);
    const auto lines = view->find("lines");
    const double line = view->find("text_1")->height();
    for (size_t i = 0; i < count; ++i) {
        const auto text = view->find<UIText>("text_" + std::to_string(i + 1));
        text->setText(tile.lines[i]);
        text->setScaleX(scale);
        text->setScaleY(scale);
        text->setCenterPos({lines->width() / 2, line * (double(i) + 0.5) * pitch});
    }
    if (count < Room) lines->setAlignPointY(lines->alignPointY() + line * double(Room - count) / 2);
    return view;
}

}  // namespace

const ScreenLayout PackageSaleListUI::Layout{LayoutName{"package_sale_list_item"},
                                             {{"tiles", &PackageSaleListUI::_tiles},
                                              {"line", &PackageSaleListUI::_line},
                                              {"content", &PackageSaleListUI::_content},
                                              {"free_text", &PackageSaleListUI::_badge},
                                              {"sale_time", &PackageSaleListUI::_time},
                                              {"original_price_title", &PackageSaleListUI::_fullPriceTitle},
                                              {"original_price", &PackageSaleListUI::_fullPrice},
                                              {"buy_button/text", &PackageSaleListUI::_price},
                                              {"onBuyButtonClick", &PackageSaleListUI::onBuyButtonClick}}};

PackageSaleListUI::PackageSaleListUI(Ref<PackageSaleInfo> sale) : _sale(std::move(sale)) {
    // Sorts the lists of the shared sale itself, and must do so before the tiles are made: First
    // and Second mean places in the sorted groups, and the contents' order decides which rewards
    // come first.
    std::ranges::stable_sort(_sale->info->group_list, {}, &XMO_Pack_Discount_Group::group_id);
    std::ranges::stable_sort(_sale->info->content, {}, &XMO_Reward_With_Show::serial_num);
    Layout.build(*this);
    setSaleDefault();
}

void PackageSaleListUI::setSaleDefault() {
    const XMO_Pack_Discount& offer = *_sale->info;
    const bool hasCard = std::ranges::count(offer.content, num(CARD), &XMO_Reward_With_Show::reward_type);
    _content->show(LTString("POP_UP_SPECIAL_OFFER_CONTENT") +
                   (hasCard ? LTString("DAILY_SPECIAL_OFFER_TIPS") : ""));
    // A discount of 0 marks a gift. Line breaks in the discount's text become spaces, to keep the
    // badge on one line.
    _badge->show(offer.discount ? replaceAll(GarageManager::getDiscountString(offer.discount), "\n", " ")
                                : LTString("CHALLENGE_FREE_GIFT"));
    showPrices();
    showTiles();
}

// In a sale through the store, `price` and `original_price` are ids of merchandise, and refresh()
// shows the current price. In other sales they are amounts of vouchers or diamonds and can be
// shown at once.
void PackageSaleListUI::showPrices() {
    const XMO_Pack_Discount& offer = *_sale->info;
    const bool showsFull = Configuration::serverSetting.pack_discount_original_price_show;
    if (offer.type == PACK_DISCOUNT_TYPE::EPackDiscountTypeIap) {
        if (showsFull && offer.original_price)
            offers::showFormerPrice(*_fullPrice, *_line,
                                    offers::storePrice(offers::merchandise(offer.original_price)));
    } else {
        const char* style =
            offer.type == PACK_DISCOUNT_TYPE::EPackDiscountTypeVoucher ? "number.voucher" : "number.diamond";
        _price->setText(LT(offer.price, style, {"NUMBER_COLOR_BLACK", "ALIGN_CENTER"}));
        if (showsFull) {
            _fullPrice->setText(LT(offer.original_price, style, {"ALIGN_CENTER"}));
            strikeThrough(*_fullPrice, *_line);
        }
    }
    // The title follows the line and not the setting, because showFormerPrice() shows nothing if
    // the store has no price.
    _fullPriceTitle->setVisible(_line->visible());
}

void PackageSaleListUI::showTiles() {
    const Kind* kind = kindOf(_sale->info->show_mode);
    if (!kind) return;
    std::vector<Tile> tiles = tilesOf(kind->left, *_sale->info);
    // The right block's tiles go after the left one's. Views are made only now, as the total
    // selects their layout.
    std::ranges::move(tilesOf(kind->right, *_sale->info), std::back_inserter(tiles));

    for (size_t i = 0; i < tiles.size(); ++i) {
        const auto view = viewOf(tiles[i], tiles.size());
        view->setName("tile_" + std::to_string(i + 1));
        _tiles->addChild(view);
        // Tiles 100 wide would start at 0, 108 and 216.
        view->setAlignPointX((view->width() + TileGap) * double(i));
        view->find("add")->setVisible(i > 0);
    }
}

void PackageSaleListUI::refresh() {
    showTimeLeft(*_time, "", _sale->endTime);
    if (_sale->info->type != PACK_DISCOUNT_TYPE::EPackDiscountTypeIap) return;
    // The deal is looked up again at each refresh and kept, so that the button buys the very deal
    // whose price was shown last.
    _deal = offers::dealOn(offers::merchandise(_sale->info->price));
    _price->show(_deal.price);
}

void PackageSaleListUI::onBuyButtonClick() {
    // The store needs the whole deal, while other sales are bought by their id.
    if (_sale->info->type == PACK_DISCOUNT_TYPE::EPackDiscountTypeIap)
        IAPManager::instance()->buyMerchandise(_deal);
    else
        sales().buySalePackage(_sale->info->id);
}
