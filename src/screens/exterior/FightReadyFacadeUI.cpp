/*
 * Runs the exterior tab of the loadout dialog: a grid of looks of one kind, with the statistics,
 * price, time left and button for the selected one. setViewData picks the kind and starts from the
 * worn look, clicks change only the selection or the duration, and refresh derives everything
 * visible from these. The button serves both buying and using, and its click handler reads from
 * the visible button which of the two is meant. Within a refresh the list comes first, because it
 * may change the selection, and the time left comes last, because the button code decides whether
 * it is shown.
 */
#include "screens/exterior/FightReadyFacadeUI.h"

#include "data/RewardCodes.h"
#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "screens/exterior/FightReadyFacadeListUI.h"
#include "screens/exterior/FightReadyMainUI.h"
#include "screens/exterior/LookPage.h"
#include "screens/kit/Kit.h"
#include "screens/kit/StatBars.h"

namespace {

using Kind = TANK_SHOW_TYPE;
using ComposedState = COMPOSED_PATTERN_INFO_STATE;
using SkinState = TANK_SKIN_INFO_STATE;

// With the row of durations above it, the grid keeps 420 - 80 = 340 of its height.
constexpr uint32_t LinePitch = 160, ColumnPitch = 210, GridWidth = 415, GridHeight = 420,
                   DurationsHeight = 80;

// This covers every way of acquiring a look, not just paying for it. The page therefore also lists
// looks for which the button shows words instead of a price.
bool canBuy(const PatternDecalBaseInfo& look) {
    const auto type = look.type() == REWARD_TYPE::PATTERN ? GARAGE_TYPE::PATTERN : GARAGE_TYPE::DECAL;
    return GarageManager::isUnlock(type, look.modelID) &&
           GarageManager::acquisitionOf(look) != GarageManager::Acquisition::NONE;
}

std::vector<uint32_t> listed(const TankData& tank, Kind kind) {
    std::vector<uint32_t> models;
    const auto add = [&](const auto& looks, const auto& isListed) {
        for (const auto& look : looks) {
            if (isListed(*look)) models.push_back(look->modelID);
        }
    };
    // An owned look stays listed even if it is locked or no longer offered.
    const auto available = [](const PatternDecalBaseInfo& look) { return look.isUsable() || canBuy(look); };
    if (kind == Kind::PATTERN) add(tank.patterns(), available);
    if (kind == Kind::DECAL) add(tank.decals(), available);
    if (kind == Kind::COMPOSED_PATTERN) {
        add(tank.composepatterns(), [](const ComposedPatternInfo& look) {
            return ComposedPatternManager::fitsTankInUse(*look.model_db) &&
                   look.state() != ComposedState::LOCK;
        });
    }
    // Skins are listed by their sale setting alone, whatever their state for the player.
    if (kind == Kind::SKIN)
        add(tank.tank_skins(),
            [](const TankSkinInfo& skin) { return SaleRules::onSale(skin.model_db->sale_in); });
    return models;
}

// Composed patterns are the last case, so any kind that isn't tested by name ends up there.
uint32_t worn(const TankData& tank, Kind kind) {
    if (kind == Kind::PATTERN) return tank.defaultPatternID();
    if (kind == Kind::DECAL) return tank.defaultDecalID();
    return kind == Kind::SKIN ? tank.defaultSkinID() : tank.defaultComposedPatternID();
}

// Whether the skin can be bought for diamonds. All other skins are built from pieces.
bool sellsSkin(uint32_t id) {
    // The state counts as well as the currency: a diamond skin that is already owned isn't for
    // sale.
    const auto skin = TankSkinManager::getSkinDB(id);
    return skin && skin->price_type == REWARD_TYPE::DIAMOND &&
           TankSkinManager::getSkinStateBySkinID(id) == SkinState::CAN_BUY;
}

constexpr const char *OnButton = "NUMBER_COLOR_BLACK", *OnPanel = "NUMBER_COLOR_WHITE";

LTPieces amount(const PriceInfo& price, const char* color) {
    return LT(price.number, price.type, {"NUMBER_MODE_SMALL", "ALIGN_CENTER", color});
}

LTPieces inWords(const char* key) { return LT(LTString(key), "T26", {"COLOR_BROWNGREEN", "ALIGN_CENTER"}); }

LTPieces composedPrice(const DB_COMPOSED_PATTERN_DATA& option, uint32_t diamonds, uint32_t pieces,
                       const char* color) {
    // Whether a part is shown depends on the option's listed price, not on the amount passed in. A
    // listed diamond price that is currently reduced to 0 is still shown, as 0.
    const LTPieces price = option.price_diamond ? amount({diamonds, "number.diamond"}, color) : LTPieces();
    if (!option.price_piece_model_id || !option.price_piece_num) return price;
    return joined({price,
                   LT("+", "T26", std::string_view(color) == OnButton ? "COLOR_BROWNGREEN" : "COLOR_WHITE"),
                   amount({pieces, LTOption::getNumberTankPiece(option.price_piece_model_id)}, color)});
}

}  // namespace

const ScreenLayout FightReadyFacadeUI::Layout{
    LayoutName{"fight_ready_facade"},
    {{"composedDayButton", &FightReadyFacadeUI::_durations},
     {"buy_Hour_button_1", &FightReadyFacadeUI::_firstTime},
     {"buy_Hour_button_2", &FightReadyFacadeUI::_secondTime},
     {"buy_button", &FightReadyFacadeUI::_buy},
     {"use_button", &FightReadyFacadeUI::_use},
     {"show_button", &FightReadyFacadeUI::_show},
     {"state", &FightReadyFacadeUI::_state},
     {"remaining", &FightReadyFacadeUI::_remaining},
     {"remaining/desc", &FightReadyFacadeUI::_remainingText},
     {"remaining/time", &FightReadyFacadeUI::_time},
     {"information", &FightReadyFacadeUI::_information},
     {"skin_preview", &FightReadyFacadeUI::_skinPreview},
     {"sale", &FightReadyFacadeUI::_sale},
     {"old_price", &FightReadyFacadeUI::_oldPrice},
     {"strike", &FightReadyFacadeUI::_strike},
     {"onButtonClicked", &FightReadyFacadeUI::onButtonClicked},
     {"onBuyHourButton_Clicked", &FightReadyFacadeUI::onBuyHourButton_Clicked},
     {"onUseBuyButtonClicked", &FightReadyFacadeUI::onUseBuyButtonClicked},
     {"onShowButtonClicked", &FightReadyFacadeUI::onShowButtonClicked}}};

FightReadyFacadeUI::FightReadyFacadeUI(FightReadyMainUI& dialog)
    : Scroll2DUI(LinePitch, ColumnPitch, 2, GridWidth, GridHeight), _dialog(dialog) {
    _openingMargin = 11;
    Layout.build(*this);
}

// --- The grid ---

void FightReadyFacadeUI::setViewData(Kind kind) {
    // Without a tank in use nothing changes, not even the kind.
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return;
    _mode = kind;
    // Each change of kind starts from the worn look, because an ID selected in one kind means
    // nothing in another.
    _selected = worn(*tank, kind);
    const uint32_t above = _mode == Kind::COMPOSED_PATTERN ? DurationsHeight : 0;
    _durations->setVisible(above);
    // The grid moves down by the height of the durations row and loses the same height below, so
    // 80 + 340 ends where 0 + 420 does.
    scrollbar().setAlignPointY(getAdaptY(above));
    reSetScroll(LinePitch, ColumnPitch, 2, GridWidth, GridHeight - above);
    // Each row keeps its kind for life, so rows of the former kind can't be reused.
    removeAllList();
    listLooks(*tank);
    // This comes after the listing, which may have replaced the selection.
    tryOn();
}

// Lists the looks that the tank can wear. Keeps the player's selection if it is still in the list.
void FightReadyFacadeUI::listLooks(const TankData& tank) {
    _models = listed(tank, _mode);
    auto place = std::ranges::find(_models, _selected);
    // If the selection has left the list, the worn look is selected within the search itself. If
    // that isn't listed either, it stays selected although no row is marked.
    if (place == _models.end()) place = std::ranges::find(_models, _selected = worn(tank, _mode));
    // Skins open at the top in any case. For other kinds, selecting 7 in a list of 3, 5 and 7
    // gives index 2.
    const bool fromTop = _mode == Kind::SKIN || place == _models.end();
    showList(_models, fromTop ? 0 : static_cast<uint32_t>(place - _models.begin()));
}

Ref<Scroll2DListUI> FightReadyFacadeUI::creatListItem(uint32_t index) {
    const auto row = make<FightReadyFacadeListUI>(_mode, idAt(index), index);
    // A new row is filled at once, so it doesn't need a refresh to show its mark and duration.
    row->show(row->data_id == _selected, _currentTimeMode);
    return row;
}

void FightReadyFacadeUI::onButtonClicked(FightReadyFacadeListUI& row) {
    // Only the selection changes here. The marks, statistics and button follow from it in refresh.
    _selected = row.data_id;
    tryOn();
}

// Shows the selected skin on the tank in the hangar. The other kinds of looks have no preview here.
void FightReadyFacadeUI::tryOn() {
    if (_mode != Kind::SKIN) return;
    // The preview must be stored before the tank is dressed, or the tank would get the previous
    // choice.
    lobby().previewedLooks.skin = _selected;
    lobby().dressTank();
}

void FightReadyFacadeUI::dispose() {
    // The preview is dropped with the page, so that a skin that was only tried on doesn't stay
    // chosen in the lobby.
    if (ExhibitionUI::instance()) lobby().previewedLooks.skin.reset();
    Scroll2DUI::dispose();
}

// --- Contents ---

void FightReadyFacadeUI::refresh() {
    const auto tank = OwnedTanks::defaultTank();
    if (!visible() || !tank) return;
    // Looks may have been gained or lost since the last pass, so the list and the selection are
    // settled before anything reads them.
    listLooks(*tank);
    for (const auto& row : list())
        static_cast<FightReadyFacadeListUI&>(*row).show(row->data_id == _selected, _currentTimeMode);
    // This sets the statistics with the selected look against the current total.
    _information->infoCompare(statsWith(_mode, _selected), totalStats());
    _show->setFocused(tank->getTankShow(_mode));

    // Everything is hidden first, and the branches below turn on only what they need. Without
    // this, the buy button of the last selection could remain beside the use button of the new
    // one.
    for (UIView* view :
         std::initializer_list<UIView*>{_buy.get(), _use.get(), _state.get(), _remaining.get(), _sale.get()})
        view->setVisible(false);
    _remainingText->show(LTString(_mode == Kind::SKIN ? "GARAGE_TIME_REMAIN" : "SEASON_REMAINDR_TITLE"));
    // Skins have a state and a price of their own. For the rest, the lookup of a pattern or decal
    // fails for composed patterns, which leads to the last branch.
    if (_mode == Kind::SKIN) {
        showSkinButton();
    } else if (const auto* look = patternOrDecal(_mode, _selected)) {
        showPatternDecalButton(*look);
    } else if (const auto composed = ComposedPatternManager::getComposedPatternInfoById(_selected)) {
        showComposedButton(*composed);
        showDurations();
    }
    showSkinPreview(*tank);
    showTimeLeft();
}

// Most tanks have at most two skins. The free space below them then shows a large picture of the selected
// skin.
void FightReadyFacadeUI::showSkinPreview(const TankData& tank) {
    _skinPreview->setVisible(_mode == Kind::SKIN && _models.size() <= 2);
    if (!_skinPreview->visible()) return;
    // The default skin is shown by the photo of the tank itself, found by the tank's model ID.
    const bool plain = std::cmp_equal(_selected, tank.model_db->default_skin_id);
    const std::string url = plain ? pictureUrl("/ui/icon/tank/TankPhoto_" + std::to_string(tank.model_id))
                                  : TankSkinManager::getTankSkinUrl(_selected);
    _skinPreview->find<UIImage2D>("photo")->loadImage(url, url);
}

void FightReadyFacadeUI::showDurations() {
    // The fixed texts appear only when the selected look has no option for that duration.
    for (const auto& [button, timeMode, usual] :
         {std::tuple{_firstTime.get(), FIRST_TIME, "7d"}, {_secondTime.get(), SECOND_TIME, "30d"}}) {
        const auto* option = purchaseOption(_selected, timeMode);
        button->find<UIText>("text")->show(option ? Labels::getComposedPatternUsefulLife(option->useful_life)
                                                  : usual);
        button->setFocused(timeMode == _currentTimeMode);
    }
}

void FightReadyFacadeUI::onBuyHourButton_Clicked(UIButton2D& button) {
    // This stores the choice only. refresh marks the button, and the price and the rows' durations
    // follow the same field.
    _currentTimeMode = &button == _firstTime.get() ? FIRST_TIME : SECOND_TIME;
}

// --- The button ---

void FightReadyFacadeUI::offer(const LTPieces& price, const LTPieces& oldPrice) {
    _buy->setVisible(true);
    _buy->find<UIText>("text")->setText(price);
    // The state label is shown only when no time left is, so callers must set the visibility of
    // _remaining before they call this.
    _state->setVisible(!_remaining->visible());
    _sale->setVisible(!oldPrice.empty());
    if (oldPrice.empty()) return;
    _oldPrice->setText(oldPrice);
    // The line can be sized only after the text is set. A text of width 60 gets a line of 68,
    // which the centring spreads to 4 on each side.
    _strike->setXmlWidth(_oldPrice->textWidth() + 8);
    _strike->setCenterX(_oldPrice->centerX());
}

void FightReadyFacadeUI::offerUse(bool worn, const char* wornKey) {
    _use->setVisible(true);
    // A worn look keeps its button, but disabled and with the text for worn looks.
    _use->setEnabled(!worn);
    _use->find<UIText>("text")->show(LTString(worn ? wornKey : "GARAGE_EQUIP"));
}

void FightReadyFacadeUI::showPatternDecalButton(const PatternDecalBaseInfo& look) {
    if (look.isUsing() || look.isUsable()) {
        // ID 0 is the entry for wearing nothing, which has no time to show.
        _remaining->setVisible(look.modelID != 0);
        return offerUse(look.isUsing());
    }
    // A look that isn't bought gets words in place of a price, and the click then leads to the way
    // of getting it.
    if (GarageManager::acquisitionOf(look) != GarageManager::Acquisition::BUY)
        return offer(inWords("DIALOG_GET_FREE"));
    // The button carries the current price. The regular price is added, to be struck through, only
    // during a sale.
    offer(amount(look.nowPriceInfo(), OnButton),
          look.sale() ? amount(look.priceInfo(), OnPanel) : LTPieces());
}

void FightReadyFacadeUI::showComposedButton(const ComposedPatternInfo& look) {
    const ComposedState state = look.state();
    const auto* option = purchaseOption(look.modelID, _currentTimeMode);
    _remaining->setVisible(state != ComposedState::CAN_BUY && look.model_db->have_data);
    // An equipped composed pattern can be bought again to prolong it, but only while it has no
    // lock state. One that is owned but not equipped has to be equipped first.
    const bool canProlong =
        state == ComposedState::EQUIPED && look.lockstate() == COMPOSED_PATTERN_INFO_LOCK_STATE::NONE;
    // The use button is enabled only for a look that can be equipped, and disabled in every other
    // state that gets here.
    if (!option || (state != ComposedState::CAN_BUY && !canProlong))
        return offerUse(state != ComposedState::CAN_EQUIP);

    const auto price = ComposedPatternManager::priceOf(*option);
    const double factor = ComposedPatternManager::getPatternClassId();
    // Prolonging never shows a struck price, even if the option has a sale.
    const bool showsSale = !canProlong && sales().getComposedPatternSalesMessage(option->data_id);
    // The struck price is the listed one times the factor: 50 diamonds at a factor of 2 give 100.
    // Diamonds and pieces are scaled alike.
    offer(composedPrice(*option, price.diamonds, price.pieces, OnButton),
          showsSale ? composedPrice(*option, toU32(option->price_diamond * factor),
                                    toU32(option->price_piece_num * factor), OnPanel)
                    : LTPieces());
}

void FightReadyFacadeUI::showSkinButton() {
    const auto skin = TankSkinManager::getSkinDB(_selected);
    // An unknown skin leaves the button, state and time hidden, as refresh has set them.
    if (!skin) return;
    const SkinState state = TankSkinManager::getSkinStateBySkinID(_selected);
    _remaining->setVisible(state == SkinState::CAN_EQUIP);
    if (state == SkinState::EQUIPED || state == SkinState::CAN_EQUIP)
        return offerUse(state == SkinState::EQUIPED, "STATS_EQUIPPED");
    if (sellsSkin(_selected))
        return offer(amount({static_cast<uint32_t>(skin->price_number), "number.diamond"}, OnButton));
    // A skin built from pieces shows words instead of a price, and its click opens the market
    // library.
    offer(skin->price_type == REWARD_TYPE::TANK_SKIN_PIECE ? inWords("MARKET_STORAGE_GOAD") : LTPieces());
}

void FightReadyFacadeUI::showTimeLeft() {
    if (!_remaining->visible()) return;
    const PatternDecalBaseInfo* timed = patternOrDecal(_mode, _selected);
    // Skins and looks with a negative life never run out, so they get a fixed text instead of a
    // countdown.
    if (_mode == Kind::SKIN || (timed && timed->usefullLife < 0))
        return _time->show(LTString("TANK_SKIN_PERMANENT"));
    const LookInfo* look = timed;
    if (!look) look = ComposedPatternManager::getComposedPatternInfoById(_selected).get();
    // An expired look shows 0 instead of a negative time.
    const int64_t left = look ? std::max<int64_t>(0, look->remnantMillisecond()) : 0;
    _time->show(Labels::getShowTimeString(left));
}

void FightReadyFacadeUI::onUseBuyButtonClicked() {
    // The visible button decides what the click means, so it does what the player saw at the last
    // refresh.
    const bool buys = _buy->visible();
    const PatternDecalBaseInfo* look = patternOrDecal(_mode, _selected);
    // This repeats the test by which the button got its words, and must stay in step with
    // showPatternDecalButton.
    if (buys && look && GarageManager::acquisitionOf(*look) != GarageManager::Acquisition::BUY) {
        showWayTo(*look);
    } else if (_mode == Kind::PATTERN) {
        PatternManager& patterns = *PatternManager::instance();
        buys ? patterns.buyPattern(_selected) : patterns.usePattern(_selected);
    } else if (_mode == Kind::DECAL) {
        DecalManager& decals = *DecalManager::instance();
        buys ? decals.buyDecal(_selected) : decals.useDecal(_selected);
    } else if (_mode == Kind::COMPOSED_PATTERN) {
        ComposedPatternManager& composed = *ComposedPatternManager::instance();
        const auto* option = purchaseOption(_selected, _currentTimeMode);
        // Without an option there is nothing to buy, which matches the use button that
        // showComposedButton offers then.
        if (!buys || !option) return composed.useComposePattern(_selected);
        const auto bought = [](uint32_t) { views().playSound("buy_succeed"); };
        composed.buyComposePattern(_selected, option->data_id, {this, bought}, {},
                                   ComposedPatternManager::priceOf(*option).keyword);
    } else if (buys && sellsSkin(_selected)) {
        // Only a skin sold for diamonds is bought here. Any other skin with a buy button leads to
        // its pieces in the market, and the dialog closes to make way.
        TankSkinManager::instance()->buySkin(_selected);
    } else if (buys) {
        enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::SKIN_PIECE, _selected);
        _dialog.onCloseClicked();
    } else {
        TankSkinManager::instance()->useSkin(_selected, OwnedTanks::defaultTankId());
    }
}

void FightReadyFacadeUI::onShowButtonClicked() {
    // The button's focus holds the current setting as of the last refresh, so its opposite is
    // sent. The setting belongs to this kind of look on the tank in use, not to the selected look.
    TankManager::instance()->setTankShow(_mode, !_show->isFocused(), OwnedTanks::defaultTankId());
}
