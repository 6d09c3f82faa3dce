/*
 * Describes the packs of the store in one constant table and builds the texts for their sales.
 * PackKind::of() finds the row of a type, withBonus() sets the normal amount and the extra amount
 * of a sale side by side, and showSaleLabel() adds the purchases left to a badge.
 */
#include "screens/kit/PackKind.h"

#include "analytics/AnalyticsManager.h"
#include "content/UIImageNumber2D.h"
#include "data/Discount.h"
#include "data/OfferInfo.h"
#include "ui/widgets/text/UIText.h"

const PackKind* PackKind::of(MERCHANDISE_TYPE type) {
    using enum MERCHANDISE_TYPE;
    namespace Label = ClientStoreCurrencyType;
    static constexpr PackKind Kinds[]{
        {DIAMOND_TYPE, "/ui/icon/diamond/", "number.diamond", true, "ELITE_IAP_MONEY_GIFT", Label::DIAMOND},
        {FUND_TYPE, "/ui/icon/fund/", "number.fund", true, "ELITE_IAP_MONEY_GIFT", Label::FUND},
        {VIP_EXP, "icon/", "number.vip_exp", false, "ELITE_IAP_ELITE_POINT", Label::ELITESCORE},
        {VIP_TIME, "/ui/icon/vip_time/", nullptr, false, "ELITE_IAP_ACTIVATE", Label::ELITEACTIVE},
        {VOUCHER_TYPE, "market/buy_voucher/", "number.voucher", false, "MARKET_BUY_TIPS", Label::VOUCHER},
    };
    // The result points into the static table, so it stays valid and must not be deleted.
    const auto found = std::ranges::find(Kinds, type, &PackKind::type);
    return found == std::end(Kinds) ? nullptr : found;
}

// `discounted` returns the whole amount of the sale, so the normal amount is subtracted: 1000 at
// 150 gives 1500 - 1000 = 500.
uint64_t PackKind::bonusOf(uint64_t amount, uint32_t discount) {
    return discount > 100 ? discounted(double(amount), discount) - amount : 0;
}

LTPieces PackKind::withBonus(uint64_t amount, uint32_t discount, const char* style, const char* mode) {
    const LTOptions withIcon{"NUMBER_ICON_LAST", mode, "ALIGN_CENTER"};
    const uint64_t bonus = bonusOf(amount, discount);
    if (!bonus) return LT(amount, style, withIcon);
    LTPieces first = LT(amount, style, {"NUMBER_ICON_NONE", mode, "ALIGN_CENTER"});
    const LTPieces second = LT("+" + std::to_string(bonus), style, withIcon);
    // The digits in `second` are centred on the icon and not on the baseline. Moves `first` to the same
    // height.
    const TextInline& beside = std::get<TextInline>(second.front());
    // The added height is the space below the last glyph of `second`: with a height of 30 and a
    // glyph at y 5 that is 20 high, it is 5. The cast throws std::bad_cast if the text is not
    // drawn by a UIImageNumber2D, so `style` must be a style that uses one.
    if (const auto& glyphs = dynamic_cast<UIImageNumber2D&>(*beside.node).children(); !glyphs.empty()) {
        const Node& digit = *glyphs.back();
        std::get<TextInline>(first.front()).height += beside.height - digit.y - digit.height();
    }
    return joined({first, second});
}

void showSaleLabel(UIText& text, const std::string& label, const SaleInfo& sale, bool tight) {
    if (!sale.hasTimeLimit()) return text.show(label);
    const std::string limit = sale.timeToal();
    // The total is part of the text already; only #{left} is filled in by show(), so that it can
    // have its own colour.
    text.show(label + (tight ? "(#{left}/" + limit + ")" : " ( #{left} / " + limit + " )"),
              {{"left", {sale.timeNum(), "", "COLOR_GREEN"}}});
}
