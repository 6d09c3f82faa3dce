/*
 * Runs the garage page on which composed patterns are chosen, equipped and bought. onBuilt() adds
 * the cards, beforePlace() passes on the starting choice, and showLooks() redraws the cards, the
 * duration options and the purchase area. The selected look and the duration in
 * GarageManager::currentTimeMode together determine the purchase option. Display and purchase both
 * look it up from this pair through purchaseOption(), so they must keep using the same two values.
 * The duration outlives the page and is therefore reset in dispose().
 */
#include "screens/exterior/ComposedPatternUI.h"

#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"

namespace {

using enum COMPOSED_PATTERN_INFO_STATE;
using Lock = COMPOSED_PATTERN_INFO_LOCK_STATE;
using Manager = ComposedPatternManager;

// Returns the selected duration. If the page was opened from an offer, the offer's duration is selected at
// first.
uint32_t timeMode() {
    // Any value other than SECOND_TIME counts as FIRST_TIME, so callers get one of the two.
    constexpr uint32_t Second = ComposedPatternUI::SECOND_TIME;
    return garage().currentTimeMode == Second ? Second : ComposedPatternUI::FIRST_TIME;
}

// Both fields are needed: a piece model with an amount of 0 is no piece price.
bool hasPiecePrice(const DB_COMPOSED_PATTERN_DATA& option) {
    return option.price_piece_model_id && option.price_piece_num;
}

// One option with a sale message is enough, whichever duration it has. An unknown id gives false.
bool isOnOffer(uint32_t model_id) {
    const auto look = Manager::getComposedPatternInfoById(model_id);
    return look && std::ranges::any_of(look->data_db, [](const auto& option) {
               return sales().getComposedPatternSalesMessage(option->data_id) != nullptr;
           });
}

}  // namespace

const ScreenLayout ComposedPatternUI::Layout{
    LookPage::Layout,
    LayoutName{"composed_pattern"},
    {
        {"options", &ComposedPatternUI::_options},
        {"buy_Hour_button_1", &ComposedPatternUI::_firstTime},
        {"buy_Hour_button_2", &ComposedPatternUI::_secondTime},
        {"tank_piece", &ComposedPatternUI::_tankPiece},
        {"mode_text", &ComposedPatternUI::_modeText},
        {"onBuyHourButton_Clicked", &ComposedPatternUI::onBuyHourButton_Clicked},
        {"onBuyButton_Clicked", &ComposedPatternUI::onBuyButton_Clicked},
    }};

ComposedPatternUI::ComposedPatternUI() : LookPage(TANK_SHOW_TYPE::COMPOSED_PATTERN) { Layout.load(*this); }

void ComposedPatternUI::onBuilt() {
    if (const auto tank = OwnedTanks::defaultTank()) {
        for (const auto& look : tank->composepatterns()) {
            // A look must both fit the tank in use and be on sale to get a card. Skipped looks use
            // up no number in the button names.
            if (!Manager::fitsTankInUse(*look->model_db) || !SaleRules::onSale(look->model_db->sale_in))
                continue;
            // The number is the count of cards so far plus 2: with three cards present, the next
            // one gets 5.
            LookCard& card = addCard(look->modelID,
                                     "pattern_button_" + Labels::addZero(std::ssize(_scrollbar->cards()) + 2),
                                     "composedpattern");
            // A look with model id 0 gets a card but no livery, and showCards() passes over it
            // too.
            if (look->modelID)
                card.showLivery(look->resourcePath(), Labels::getComposedPatternStrByInfo(*look));
        }
    }
    LookPage::onBuilt();
}

void ComposedPatternUI::beforePlace() {
    if (const auto tank = OwnedTanks::defaultTank()) setdefault(tank->defaultComposedPatternID(), isOnOffer);
}

void ComposedPatternUI::dispose() {
    // Without the reset, the next visit would start with the duration chosen in this one. The
    // manager is checked for null, unlike elsewhere on this page, as it may be gone when the page
    // is disposed of.
    if (auto* garage = GarageManager::instance()) garage->currentTimeMode = FIRST_TIME;
    LookPage::dispose();
}

void ComposedPatternUI::showLooks() {
    showCards();
    const auto look = Manager::getComposedPatternInfoById(selected());
    // If the selected look is not found, only the cards are updated; options and purchase area
    // stay as they were.
    if (!look) return;
    showOptions(*look);
    PurchaseArea& area = *_use_buy_button;
    const auto state = look->state();
    const auto* option = purchaseOption(selected(), timeMode());
    const bool locked = look->lockstate() != Lock::NONE, runsOut = look->model_db->have_data;
    // An equipped look that runs out falls through to the purchase branch, so that its time can be
    // extended. An equipped permanent look has nothing left to buy and only shows its status.
    if (state == CAN_EQUIP || (state == EQUIPED && !runsOut)) {
        area.infoCompare({.status = state == EQUIPED ? SelectedInfos::GARAGE_EQUIPPED
                                                     : SelectedInfos::GARAGE_NOT_EQUIPPED});
    } else {
        area.offer(PurchaseArea::Button::BUY, option && !locked);
        // A lock takes precedence over the price. With neither a lock nor an option, no caption is
        // set here.
        if (locked)
            showLock(*look);
        else if (option)
            showPrice(*option);
    }
    // A usable look that runs out shows its remaining time and an unusable one shows a heading. A
    // usable permanent look gets neither.
    if (look->is_usable() && runsOut)
        showTimeLeft("SEASON_REMAINDR_TITLE", Labels::getShowTimeString(look->remnantMillisecond()));
    else if (!look->is_usable())
        area.showHeading(locked ? "UPGRADE_REQUIRED" : "GARAGE_PURCHASE");
}

// Each card shows the duration and the sale of the selected option.
void ComposedPatternUI::showCards() {
    for (const auto& one : _scrollbar->cards()) {
        if (one->id == 0) continue;
        auto& card = static_cast<LookCard&>(*one);
        const auto* option = purchaseOption(card.id, timeMode());
        const bool first = Manager::instance()->isFirstBuy(card.id);
        const uint32_t extraMinutes = Manager::getDB_COMPOSED_PATTERN_MODEL(card.id)->extern_time;
        // A look without an option for the current duration is labelled as permanent.
        card.showLife(option ? Labels::getComposedPatternUsefulLife(option->useful_life)
                             : LTString("TANK_SKIN_PERMANENT"));
        card.showFirstBuy(first ? "+(" + Labels::getComposedPatternUsefulLife(extraMinutes) + ")" +
                                      LTString("CP_PURCHASE_FIRST")
                                : "");
        // The first-purchase bonus suppresses the sale mark, so a card shows at most one of the
        // two.
        card.showSale(option && !first ? sales().getComposedPatternSalesMessage(option->data_id).get()
                                       : nullptr);
    }
}

void ComposedPatternUI::showOptions(const ComposedPatternInfo& look) {
    const auto* chosen = purchaseOption(look.modelID, timeMode());
    // The options are hidden for a look that is owned permanently, and when there is no option for
    // the current duration.
    _options->setVisible(chosen && (look.model_db->have_data || !look.is_usable()));
    // This return also covers a null `chosen`, which the code below dereferences.
    if (!_options->visible()) return;
    for (const auto& [button, mode] :
         {std::pair{_firstTime.get(), FIRST_TIME}, {_secondTime.get(), SECOND_TIME}}) {
        const auto* option = purchaseOption(look.modelID, mode);
        // A duration for which the look has no option loses its button.
        button->setVisible(option);
        button->setFocused(mode == timeMode());
        if (option)
            button->find<UIText>("text")->show(Labels::getComposedPatternUsefulLife(option->useful_life));
    }
    _modeText->setVisible(look.isUsing());
    _tankPiece->setVisible(hasPiecePrice(*chosen));
    if (const uint32_t piece = chosen->price_piece_model_id; hasPiecePrice(*chosen))
        _tankPiece->show(
            Manager::getTankPieceNameByModelId(piece) + " #{icon} #{held}",
            {{"icon",
              {0, LTOption::getNumberTankPiece(piece), LTOptions{"NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"}}},
             {"held", {Manager::getTankPiece(piece), "T24", "COLOR_WHITE"}}});
    // Fits the height of the plate to its contents.
    const double lines = _modeText->visible() + _tankPiece->visible();
    // The two flags count as 0 or 1: the plate is 68 high without extra lines, 100 with one and
    // 132 with both.
    _options->find<UIImage2D>("plate")->setXmlHeight(68 + 32 * lines);
    // The mode text moves up to 60, into the place of the piece line, when that line is hidden.
    _modeText->setAlignPointY(getAdaptY(_tankPiece->visible() ? 92 : 60));
    // The options sit relative to the bottom of the purchase area: the offset is 8 with two lines,
    // -24 with one and -56 with none, which is 32 for each missing line.
    _options->setAlignPointY(_use_buy_button->alignPointY() + _use_buy_button->height() +
                             getAdaptY(8 - 32 * (2 - lines)));
}

void ComposedPatternUI::showPrice(const DB_COMPOSED_PATTERN_DATA& option) {
    const auto price = Manager::priceOf(option);
    const LTOptions small{"NUMBER_MODE_SMALL", "ALIGN_CENTER"};
    LTValues amounts;
    // The option's own fields decide which currencies appear, while the amounts come from
    // priceOf(). The conditions here must match those that build `text`, so that each placeholder
    // has its value.
    if (option.price_diamond) amounts.emplace("diamonds", LTValue{price.diamonds, "number.diamond", small});
    if (hasPiecePrice(option))
        amounts.emplace("pieces", LTValue{price.pieces,
                                          LTOption::getNumberTankPiece(option.price_piece_model_id), small});
    const std::string text = std::string(option.price_diamond ? "#{diamonds}" : "") +
                             (hasPiecePrice(option) ? " + #{pieces}" : "");
    _use_buy_button->showCaption(LT(text, "T26", {"COLOR_BROWNGREEN", "ALIGN_CENTER"}, amounts));
}

// Expects a locked look. A cup lock shows the cups required; a tank rate lock names one tank, and
// the remaining kinds name a tier. The last two end in the required rate, such as "50%".
void ComposedPatternUI::showLock(const ComposedPatternInfo& look) {
    const DB_COMPOSED_PATTERN_MODEL& model = *look.model_db;
    if (look.lockstate() == Lock::LOCK_BY_CUP)
        return _use_buy_button->showCup(model.cup_required, model.cup_sub_required);
    const std::string whose = look.lockstate() == Lock::LOCK_BY_TANK_RATE
                                  ? TankManager::getTankName(model.tank_model_id_required)
                                  : TankGroupManager::getTierText(model.tank_group_id_required);
    _use_buy_button->showCaption(
        LT(whose + " " + LTString("CP_UPGRADERATE") + std::to_string(model.upgrade_rate_required) + "%",
           "T20", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}),
        LTOption::GLOW_BLACK);
}

void ComposedPatternUI::onBuyHourButton_Clicked(UIButton2D& button) {
    // Both buttons share this handler and are told apart by address. The choice is stored in the
    // garage manager, where timeMode() reads it.
    garage().currentTimeMode = &button == _firstTime.get() ? FIRST_TIME : SECOND_TIME;
}

void ComposedPatternUI::onBuyButton_Clicked() {
    const auto look = Manager::getComposedPatternInfoById(selected());
    const auto* option = purchaseOption(selected(), timeMode());
    // The state is looked up again at the click and not taken from the last drawing. A locked look
    // does nothing.
    if (!look || look->state() == LOCK) return;
    // Equipping comes before the option check, so a look the player can already equip needs no
    // purchase option. Other states go on to the purchase, which includes extending an equipped
    // look that runs out.
    if (look->state() == CAN_EQUIP) return Manager::instance()->useComposePattern(selected());
    if (!option) return;
    const auto bought = [](uint32_t) { views().playSound("buy_succeed"); };
    Manager::instance()->buyComposePattern(selected(), option->data_id, {this, bought}, {},
                                           Manager::priceOf(*option).keyword);
}
