/*
 * Draws one cell of the loadout's grid of looks. The kind is fixed at construction, and show then
 * picks the matching way to fill the cell: by skin, by pattern or decal, or by composed pattern.
 * It can be called repeatedly on the same cell, as the selection and the chosen duration change.
 */
#include "screens/exterior/FightReadyFacadeListUI.h"

#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "screens/exterior/LookPage.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PackKind.h"

using Kind = TANK_SHOW_TYPE;

const ScreenLayout FightReadyFacadeListUI::Layout{
    LayoutName{"fight_ready_facade_list"},
    {{"button", &FightReadyFacadeListUI::_button},
     {"icon", &FightReadyFacadeListUI::_icon},
     {"no_icon", &FightReadyFacadeListUI::_none},
     {"bonus_and_life", &FightReadyFacadeListUI::_bonusAndLife},
     {"desc", &FightReadyFacadeListUI::_desc},
     {"time", &FightReadyFacadeListUI::_time},
     {"sale", &FightReadyFacadeListUI::_sale},
     {"sale_text", &FightReadyFacadeListUI::_saleText},
     {"first_buy_bg", &FightReadyFacadeListUI::_firstBuy},
     {"first_buy_text", &FightReadyFacadeListUI::_firstBuyText}}};

FightReadyFacadeListUI::FightReadyFacadeListUI(Kind kind, uint32_t model_id, uint32_t index)
    : Scroll2DListUI(model_id, index), _kind(kind) {
    Layout.build(*this);
    setName("look_" + std::to_string(model_id));
}

void FightReadyFacadeListUI::show(bool selected, uint32_t timeMode) {
    // The selected cell can't be clicked again.
    _button->setEnabled(!selected);
    const auto tank = OwnedTanks::defaultTank();
    // The plain cell stands for wearing nothing special: ID 0 for most kinds, but the tank's own
    // default skin among skins. If the default skin is 5, the skin cell with ID 5 is plain.
    // Without a tank every cell is plain.
    const bool plain =
        !tank || std::cmp_equal(data_id, _kind == Kind::SKIN ? tank->model_db->default_skin_id : 0);
    _none->setVisible(plain);
    _icon->setVisible(!plain);
    if (plain) return;
    if (_kind == Kind::SKIN) return showSkin();
    // Composed patterns are reached only when no pattern or decal is found for this kind and ID.
    if (const auto* look = patternOrDecal(_kind, data_id)) return showPatternOrDecal(*look);
    if (const auto look = ComposedPatternManager::getComposedPatternInfoById(data_id))
        showComposedPattern(*look, timeMode);
}

void FightReadyFacadeListUI::showPatternOrDecal(const PatternDecalBaseInfo& look) {
    _icon->loadImage(look.resourcePath(), look.resourcePath());
    showBonusAndLife(*_bonusAndLife, look);
    showSale(look.sale().get());
}

void FightReadyFacadeListUI::showComposedPattern(const ComposedPatternInfo& look, uint32_t timeMode) {
    _icon->loadImage(look.resourcePath(), look.resourcePath());
    _desc->show(Labels::getComposedPatternStrByInfo(look));
    // The options differ by duration, so time and price labels depend on timeMode. Without an
    // option they stay as they were.
    const auto* option = purchaseOption(data_id, timeMode);
    if (!option) return;
    _time->show("(" + Labels::getComposedPatternUsefulLife(option->useful_life) + ")");
    // The extra time for a first purchase takes precedence over a sale, so the two labels are
    // never shown together.
    const bool first = ComposedPatternManager::instance()->isFirstBuy(data_id);
    _firstBuy->setVisible(first);
    _firstBuyText->show("+(" + Labels::getComposedPatternUsefulLife(look.model_db->extern_time) + ")" +
                        LTString("CP_PURCHASE_FIRST"));
    showSale(first ? nullptr : sales().getComposedPatternSalesMessage(option->data_id).get());
}

void FightReadyFacadeListUI::showSkin() {
    const std::string url = TankSkinManager::getTankSkinUrl(data_id);
    // Skins have a view of their own, since their photos are wider than the samples of patterns.
    find<UIImage2D>("skin")->loadImage(url, url);
    if (const auto skin = TankSkinManager::getSkinInfoBySkinID(data_id))
        _desc->show(Labels::getTankSkinStrByInfo(*skin));
}

// Null means that there is no sale, and hides the label.
void FightReadyFacadeListUI::showSale(const SaleInfo* sale) {
    _sale->setVisible(sale);
    if (sale) showSaleLabel(*_saleText, discountText(*sale), *sale);
}
