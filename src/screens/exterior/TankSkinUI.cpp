#include "screens/exterior/TankSkinUI.h"

#include "data/RewardCodes.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "lobby/DialogOpeners.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"

namespace {
using enum TANK_SKIN_INFO_STATE;
constexpr const char* PieceStyle = "number.tank_skin_piece";
}  // namespace

const ScreenLayout TankSkinUI::Layout{LookPage::Layout,
                                      LayoutName{"tank_skin"},
                                      {{"skin_piece", &TankSkinUI::_skinPiece},
                                       {"onBuyButton_Clicked", &TankSkinUI::onBuyButton_Clicked},
                                       {"onSearchButtonClicked", &TankSkinUI::onSearchButtonClicked}}};

TankSkinUI::TankSkinUI() : LookPage(TANK_SHOW_TYPE::SKIN) { Layout.load(*this); }

void TankSkinUI::onBuilt() {
    const auto tank = OwnedTanks::defaultTank();
    for (size_t i = 0; tank && i < tank->tank_skins().size(); ++i) {
        const TankSkinInfo& skin = *tank->tank_skins()[i];
        if (!SaleRules::onSale(skin.model_db->sale_in)) continue;
        LookCard& card = addCard(skin.modelID, "skin_button" + Labels::addZero(static_cast<int64_t>(i) + 2),
                                 "composedpattern");
        if (skin.modelID == 0 || std::cmp_equal(skin.modelID, tank->model_db->default_skin_id)) continue;
        card.showSkin(TankSkinManager::getTankSkinUrl(skin.modelID), Labels::getTankSkinStrByInfo(skin));
        card.showLife(LTString("TANK_SKIN_PERMANENT"));
    }
    LookPage::onBuilt();
}

void TankSkinUI::beforePlace() {
    if (const auto tank = OwnedTanks::defaultTank())
        setdefault(tank->defaultSkinID(), [](uint32_t) { return false; });
}

void TankSkinUI::showLooks() {
    PurchaseArea& area = *_use_buy_button;
    const DB_TANK_SKIN& skin = *TankSkinManager::getSkinDB(selected());
    const auto state = TankSkinManager::getSkinStateBySkinID(selected());
    const auto piece = TankSkinPieceManager::getSkinPieceDBBySkinID(selected());
    const auto price = static_cast<uint32_t>(std::max(skin.price_number, 0));
    _skinPiece->setVisible(piece && (state == CAN_BUY || state == NOT_ENOUGH));
    if (_skinPiece->visible())
        showShards(*_skinPiece, TankSkinPieceManager::getSkinPieceNumber(piece->id), price, PieceStyle);

    if (state == EQUIPED) {
        area.offer(PurchaseArea::Button::USE, false);
        area.showDarkCaption(LT(LTString("STATS_EQUIPPED"), "T26", {"COLOR_BLACK", "ALIGN_CENTER"}));
        return area.showEquippedMark();
    }
    if (state == CAN_EQUIP) {
        area.infoCompare({.status = SelectedInfos::GARAGE_NOT_EQUIPPED});
        return showTimeLeft("GARAGE_TIME_REMAIN", LTString("TANK_SKIN_PERMANENT"), "T26");
    }
    const bool forDiamonds = skin.price_type == REWARD_TYPE::DIAMOND,
               forPieces = skin.price_type == REWARD_TYPE::TANK_SKIN_PIECE;
    area.offer(PurchaseArea::Button::BUY, state == CAN_BUY && (forDiamonds || forPieces));
    if (forDiamonds) area.showCaption(LT(price, "number.diamond", {"NUMBER_MODE_SMALL", "ALIGN_CENTER"}));
    if (forPieces) area.showCaption(LT(price, PieceStyle, {"NUMBER_ICON_LAST", "ALIGN_CENTER"}));
    area.showLine(LT(LTString(state == CAN_BUY ? "GARAGE_PURCHASE" : "UPGRADE_REQUIRED"), "T26",
                     {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}));
}

void TankSkinUI::onBuyButton_Clicked() {
    const auto state = TankSkinManager::getSkinStateBySkinID(selected());
    const auto bought = [](uint32_t) { views().playSound("buy_succeed"); };
    if (state == CAN_BUY) TankSkinManager::instance()->buySkin(selected(), {this, bought});
    if (state == CAN_EQUIP) TankSkinManager::instance()->useSkin(selected(), OwnedTanks::defaultTankId());
}

void TankSkinUI::onSearchButtonClicked() {
    enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::SKIN_PIECE, selected());
}
