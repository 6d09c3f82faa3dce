/*
 * Turns an offer into a jump to the lobby page where it can be bought. setSales() is the centre:
 * promotions and package dialogs end there, and it picks the page from the sale type. The `id` it
 * gets means something different in each case, such as a tank, a pattern, a product or a package.
 * showSale() opens the general sale page instead, and onBuyMerchandiseFailed() leads to the store
 * after a purchase failed for lack of money.
 */
#include "game/offers/Links.h"

#include "analytics/Log.h"
#include "data/LookInfo.h"
#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "data/rows/StoreRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/OfferMessages.h"
#include "platform/IAP.h"
#include "shell/Configuration.h"
#include "ui/core/UIViewManager.h"

namespace {

using UI = ExhibitionUI;

void jumpToExterior(ExhibitionUI& ui, const char* place, TANK_EXTERIOR_TYPE tab, uint32_t model,
                    std::optional<uint32_t> timeMode = {}) {
    // The place to go back to is recorded before the page changes.
    ui.pushBackListByJumpUI(place);
    ui.enterTankExteriroUI(tab, model, timeMode);
}

// Returns whether the player can buy the offer. Desktops have no store for purchases with real money.
bool canBeTaken(const Ref<SaleInfo>& sale) {
    const uint32_t type = sale->info->sales_type;
    // Merchandise and packages are the types that need in-app purchases. Any other type passes
    // even where these aren't supported.
    return IAP::isSupported() || (type != SALE_TYPE::MERCHANDISE && type != SALE_TYPE::PAKEAGE);
}

}  // namespace

void Links::onSalesPromotionGot(const SaleInfo& xMessage) {
    // The model id of the promotion becomes the `id` that setSales() interprets by type.
    setSales(xMessage.info->sales_type, xMessage.info->sales_model_id);
}

void Links::setSales(uint32_t sales_type, uint32_t id) {
    auto* const lobby = ExhibitionUI::instance();
    if (!lobby) return;
    switch (static_cast<SALE_TYPE>(sales_type)) {
        case SALE_TYPE::CARD_ACTIVITY:
            return enterCardActivityUI(id);
        case SALE_TYPE::TANK:
            lobby->pushBackListByJumpUI(UI::GARAGE_UI_STR);
            // The tank is stored in both the lobby and the garage before the page opens, so both
            // hold the same selection when enterGarageUI() runs.
            lobby->prevSelected.tank = garage().prevSelected = id;
            return lobby->enterGarageUI();
        case SALE_TYPE::PATTERN:
            return jumpToExterior(*lobby, UI::PATTERN_UI_STR, TANK_EXTERIOR_TYPE::PATTERN, id);
        case SALE_TYPE::DECAL:
            return jumpToExterior(*lobby, UI::DECAL_UI_STR, TANK_EXTERIOR_TYPE::DECAL, id);
        case SALE_TYPE::COMPOSE_PATTERN_ALL:
        case SALE_TYPE::COMPOSE_PATTERN_DIAMOND:
        case SALE_TYPE::COMPOSE_PATTERN_PICEC: {
            // The tank check comes before the lookup, because the pattern found below is used
            // without a null test. An unsupported tank gets an alert and the lobby page stays as
            // it is.
            if (!ComposedPatternManager::onIsSupportTank(id)) {
                views().createDialog("WARNING_BAN_GAME_CONTENT_YJ", DialogModes::ALERT_MODE, "",
                                     "ALART_AGSALES_CHANGETANK");
                return;
            }
            const auto pattern = ComposedPatternManager::getComposedPatternInfoByDataId(id);
            // Here `id` names a data row, not a model. The page needs the pattern's model and, as
            // its time mode, the value that the pattern derives from that row.
            return jumpToExterior(*lobby, UI::COMPOSE_PATTERN_UI_STR, TANK_EXTERIOR_TYPE::COMPOSED_PATTERN,
                                  pattern->modelID, pattern->getDbComposedPatternDataID(id));
        }
        case SALE_TYPE::UPGRADE:
            return lobby->enterUpgradeUI();
        case SALE_TYPE::MERCHANDISE: {
            // Here `id` is a product id. If the table has no such product, no page opens and no
            // store event is logged.
            const auto product = GameTables::PRODUCT_INFO().find(&DB_PRODUCT_INFO::product_id, id);
            if (!product) return;
            const bool fund = product->merchandise_type == MERCHANDISE_TYPE::FUND_TYPE;
            lobby->enterStoreUI(fund ? STORE_UI_TYPE::FUND : STORE_UI_TYPE::DIAMOND);
            return Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_SALE_BUTTON);
        }
        case SALE_TYPE::PAKEAGE:
            // The package id goes in the last argument as the model to select, and the subtype
            // stays empty.
            return enterSaleUI(SaleMode::Package_Mode, sales_type, {}, id);
        case SALE_TYPE::LIMIT_TIME_MARKET_BOX:
            return lobby->enterStoreUI(STORE_UI_TYPE::BOX, id);
        // Sale types without a page of their own are ignored, so a new type needs its own case to
        // have an effect.
        default:
            return;
    }
}

void Links::showSale(Id selectType, Id selectSubType, Id selectModelId) {
    const auto* lobby = ExhibitionUI::instance();
    // The sale page opens only over the main or bottom UI, and only if at least one promotion can
    // be taken on this platform. An empty promotion list therefore opens nothing.
    if (lobby && (lobby->has(UI::MAIN_UI_STR) || lobby->has(UI::BOTTOM_UI_STR)) &&
        std::ranges::any_of(sales().salesMessageOfPromotions(), canBeTaken))
        enterSaleUI(SaleMode::Sale_Mode, selectType, selectSubType, selectModelId);
}

void Links::showExtraPackageDialog(const DB_PACKAGE_SHOW_INFO_212& package_obj) {
    // The enum value is converted to a number because setSales() takes the raw type as it comes in
    // messages. With the culture setting on, nothing opens.
    if (!Configuration::IS_COMMIT_CULTURE) setSales(num(SALE_TYPE::PAKEAGE), package_obj.type_id);
}

void Links::showIAPTank() {
    // Runs only once the player is out of the game steps and where in-app purchases are supported.
    if (!GameStepManager::isOutOfGamestep() || !IAP::isSupported()) return;
    for (const auto& package : *packages().PACKAGE_SHOW_INFO_212) {
        if (static_cast<PACKAGE_TYPE>(package->model_type) == PACKAGE_TYPE::IAP_TANK_TYPE &&
            packages().canBuyPackage(*package))
            showExtraPackageDialog(*package);
    }
}

void Links::onBuyMerchandiseFailed(const std::string& errorDescription) {
    auto* const lobby = ExhibitionUI::instance();
    // Other errors are left alone, since going to the store helps only when money is short. The
    // text is compared with the constant that the request code uses for this case.
    if (!lobby || errorDescription != ops::NOT_ENOUGH_OF_MONEY) return;
    confirm(errorDescription, {lobby, [lobby] { lobby->enterStoreUI(); }}, DialogModes::DIALOG_YES_MODE);
}
