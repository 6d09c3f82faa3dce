/*
 * Fills three carousels with offers and opens the matching sale page on a tap. Each widget follows
 * one cycle: the static hasContent() tells whether there is something to show, onBuilt() copies
 * the current offers and adds a page for each, and isOutdated() compares that copy with the live
 * data. The copies matter twice, since the billboard also uses its own to find the offer of the
 * page in view. The condition for a widget and the filling of its pages must therefore read the
 * same source.
 */
#include "screens/home/OfferWidgets.h"

#include <ranges>

#include "analytics/AnalyticsManager.h"
#include "data/OfferInfo.h"
#include "data/rows/StoreRows.h"
#include "game/garage/GarageManager.h"
#include "game/goals/CardGameManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/SmallItemSales.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/OfferMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Carousel.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"

// --- Sales ---

class SaleItem : public UIViewContainer2D {
public:
    // The texts depend on the sale alone and are set once, while refresh() only renews the time
    // left.
    explicit SaleItem(Ref<SaleInfo> offer) : sale(std::move(offer)) {
        Layout.build(*this);
        const auto [title, topic] = words(*sale->info);
        const std::string& language = LTOption::getCurrentLanguageCode();
        // Russian and Japanese get a font one step smaller: T24 for T26 in the title, T18 for T20
        // in the text.
        const bool small = language == LTOption::CODE_RU || language == LTOption::CODE_JA;
        _discount->setText(LT(LTString(title), small ? "T24" : "T26", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"}));
        _content->setText(LT(literal(LTString(topic)), small ? "T18" : "T20",
                             {"COLOR_LIGHTKHAKI", "FONT_MIX", "ALIGN_LEFT"}));
    }
    void refresh() override { showTimeLeft(*_time, "", sale->endTime); }

    static const ScreenLayout Layout;
    const Ref<SaleInfo> sale;

private:
    // Returns the title and the text of a sale. An event or a box without a record of its own is described by
    // the sale's topic.
    static std::pair<std::string, std::string> words(
        const XMO_Sales_Promotion_List_sales_map_sales_info& info) {
        // Both kinds below look up their own record by sales_model_id. The lookup may find
        // nothing, so the result is tested before its title is read.
        if (info.sales_type == SALE_TYPE::CARD_ACTIVITY) {
            const auto game = cardGames().getCardDB(info.sales_model_id);
            return {"DISCOUNT_TITLE_EVENT", game ? game->internal_title : info.topic_title};
        }
        if (info.sales_type == SALE_TYPE::LIMIT_TIME_MARKET_BOX) {
            const auto box = market().getMarketBoxActiveInfo(info.sales_model_id);
            return {"TIME_LIMITED_MARKET_BOX_TITLE", box ? box->activity_title : info.topic_title};
        }
        // A discount of 100 or more has a fixed title, and a smaller one gets its title from the
        // number.
        return {info.discount >= 100 ? "DISCOUNT_TITLE_2" : GarageManager::getDiscountString(info.discount),
                info.topic_title};
    }

    Ref<UIText> _discount, _content, _time;
};

const ScreenLayout SaleItem::Layout{
    LayoutName{"main_sale_button"}.row("sbutton"),
    {{"discount", &SaleItem::_discount}, {"content", &SaleItem::_content}, {"time", &SaleItem::_time}}};
const ScreenLayout MainSaleButtonUI::Layout{
    LayoutName{"main_sale_button"},
    {{"scrollbar", &MainSaleButtonUI::_scrollbar},
     {"onSaleButtonClicked", &MainSaleButtonUI::onSaleButtonClicked}}};

MainSaleButtonUI::MainSaleButtonUI(UIView* page) : MainSpecialUI(page) { Layout.load(*this); }

bool MainSaleButtonUI::hasContent() {
    // One sale of a small-item type, or one with an xml_conf, is enough for the widget to exist.
    // onBuilt() then adds a page for each sale in the list, not just for those that pass this
    // test.
    return std::ranges::any_of(sales().salesMessageOfPromotions(), [](const auto& sale) {
        return isSmallItemSalesType(sale->info->sales_type) || !sale->info->xml_conf.empty();
    });
}

// The vectors differ if a sale was added, removed or moved, so a mere change of order also makes
// the widget outdated.
bool MainSaleButtonUI::isOutdated() const { return _sales != sales().salesMessageOfPromotions(); }

void MainSaleButtonUI::onBuilt() {
    // Kept as a copy: isOutdated() could not notice a change if it compared the live list with
    // itself.
    _sales = sales().salesMessageOfPromotions();
    for (const auto& sale : _sales) _scrollbar->addPage(make<SaleItem>(sale));
}

void MainSaleButtonUI::onSaleButtonClicked(SaleItem& item) {
    const auto& info = *item.sale->info;
    // Only taps on merchandise sales are reported as clicks, but each tap opens the sale page.
    if (info.sales_type == SALE_TYPE::MERCHANDISE) AnalyticsManager::sendClick(ClientType::HOME_IAP_DISCOUNT);
    enterSaleUI(SaleMode::Sale_Mode, info.sales_type, info.sales_sub_type, info.sales_model_id);
}

// --- The billboard ---

const ScreenLayout BillboardUI::Layout{
    LayoutName{"billboard"},
    {{"scrollbar", &BillboardUI::_scrollbar}, {"onGoButtonClicked", &BillboardUI::onGoButtonClicked}}};

BillboardUI::BillboardUI(UIView* page) : MainSpecialUI(page) { Layout.load(*this); }

bool BillboardUI::hasContent() { return !sales().activeMessageOfPromotions().empty(); }

bool BillboardUI::isOutdated() const { return _activities != sales().activeMessageOfPromotions(); }

void BillboardUI::onBuilt() {
    // The row layout is static, so it is set up on the first call and then shared by all later
    // billboards.
    static const ScreenLayout item{LayoutName{"billboard"}.row("sbutton"), {}};
    _activities = sales().activeMessageOfPromotions();
    for (const auto& activity : _activities) {
        const auto& info = *activity->info;
        const auto page = item.make();
        page->find<UIText>("title")->show(literal(LTString(info.topic_title)));
        // The introduction may contain the placeholder #{name}. It is replaced by the translated
        // name of the sale type, so type 7 would use the key SALE_TYPE_7.
        page->find<UIText>("content")->show(
            literal(replaceFirst(LTString(info.introduction), "#{name}",
                                 LTString("SALE_TYPE_" + std::to_string(info.sales_type)))));
        _scrollbar->addPage(page);
    }
}

void BillboardUI::onGoButtonClicked() {
    if (_activities.empty()) return;
    // The page number serves as an index into _activities. This holds because onBuilt() adds
    // exactly one page for each activity, in the same order; a page of another kind would break
    // it.
    const auto& info = *_activities[_scrollbar->pageInView()]->info;
    AnalyticsManager::sendClick(ClientType::HOME_AD, info.xml_conf);
    enterSaleUI(SaleMode::Active_Mode, info.sales_type, info.sales_sub_type, info.sales_model_id);
}

// --- Packages ---

namespace {

// Returns the advertised packages as a lazy view, since a list would have to be allocated in each frame.
auto tankPackagesOnShow() {
    // Finds the package row by the model id of the promotion. A promotion without a row gives
    // null, which the filter below removes.
    const auto row = [](const auto& promotion) {
        return packages().PACKAGE_SHOW_INFO_212->find(&DB_PACKAGE_SHOW_INFO_212::type_id,
                                                      promotion->info->sales_model_id);
    };
    // The filter asks canBuyTankPackage() without naming a package, so at a given moment either
    // all the rows found pass or none do. Being lazy, the view looks a row up again when a passing
    // element is read.
    return sales().showTankActiveMessageOfPromotions() | std::views::transform(row) |
           std::views::filter(
               [](const auto& package) { return package != nullptr && packages().canBuyTankPackage(); });
}

bool hasDiscounts() { return !sales().packageSaleInfos().empty() && !sales().forbidden_target_marketing; }

}  // namespace

// The link to the discounts needs nothing from the widget, so its handler is a plain lambda
// instead of a method.
const ScreenLayout MainSpecialButtonUI::Layout{
    LayoutName{"main_special_button"},
    {{"scrollbar", &MainSpecialButtonUI::_scrollbar},
     {"onSpecialButtonClicked", &MainSpecialButtonUI::onSpecialButtonClicked},
     {"onDiscountsClicked", [] { enterPackageSale({}); }}}};

MainSpecialButtonUI::MainSpecialButtonUI(UIView* page) : MainSpecialUI(page) { Layout.load(*this); }

bool MainSpecialButtonUI::hasContent() { return hasDiscounts() || !tankPackagesOnShow().empty(); }

bool MainSpecialButtonUI::isOutdated() const {
    // Both kinds of page are checked, because either can change without the other. The comparison
    // of packages covers their number and their order.
    return _hasDiscounts != hasDiscounts() || !std::ranges::equal(_packages, tankPackagesOnShow());
}

void MainSpecialButtonUI::onBuilt() {
    static const ScreenLayout item{LayoutName{"main_special_button"}.row("sbutton"), {}};
    _scrollbar->throwPageMillSec.reset();
    // Appends to _packages, so the vector must be empty here. Calling onBuilt() twice on one
    // widget would double the pages.
    std::ranges::copy(tankPackagesOnShow(), std::back_inserter(_packages));
    for (const auto& package : _packages) {
        const auto page = item.make();
        page->find<UIImage2D>("picture")->setFileName("package/" + package->resource_conf);
        page->find<UIText>("text")->show(LTString(package->str),
                                         {{"TankName", {packages().getPackageTankName(package->type_id)}}});
        _scrollbar->addPage(page);
    }
    // Lets players reopen the window of the discounted packages, which they may have closed to buy diamonds.
    static const ScreenLayout discounts{LayoutName{"main_special_button"}.row("discounts"), {}};
    // The flag is stored with the pages it describes, for isOutdated() to compare later. The link
    // is added after the packages, which keeps the index of each package equal to the number of
    // its page.
    _hasDiscounts = hasDiscounts();
    if (_hasDiscounts) _scrollbar->addPage(discounts.make());
}

void MainSpecialButtonUI::onSpecialButtonClicked() {
    const auto& promotions = sales().showTankActiveMessageOfPromotions();
    if (!promotions.empty()) enterSaleUI(SaleMode::Package_Mode, {}, {}, promotions[0]->info->sales_model_id);
}
