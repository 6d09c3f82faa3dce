/*
 * Tells what the player can do with a skin of the tank in use, and sends the requests to buy and
 * to wear one. `getSkinStateBySkinID` combines the tank's own list of skins with the piece count
 * from `TankSkinPieceManager`. A purchase is applied through `rewards()`, whereas wearing a skin
 * changes the tank in use directly.
 */
#include "game/garage/TankSkinManager.h"

#include "data/Tables.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "net/messages/LookMessages.h"
#include "runtime/base/Find.h"

namespace ops {
struct TankSkinBuy : PurchaseOp<XMO_Buy_Tank_Skin, XMO_Buy_Tank_Skin_Succeed, XMO_Buy_Tank_Skin_Failed> {};
struct TankSkinUse : Op<XMO_Use_Tank_Skin, XMO_Use_Tank_Skin_Succeed, XMO_Use_Tank_Skin_Failed> {};
}  // namespace ops

const Rows<DB_TANK_SKIN>& TankSkinManager::TANK_SKIN() { return *table<DB_TANK_SKIN>(); }
Row<DB_TANK_SKIN> TankSkinManager::getSkinDB(uint32_t skin_id) {
    return TANK_SKIN().find(&DB_TANK_SKIN::id, skin_id);
}

std::string TankSkinManager::getTankSkinUrl(uint32_t skin_id) {
    const auto skin = getSkinDB(skin_id);
    // No separator is added after `resource_path`, so it must end with its own slash: "a/" and
    // skin 12 give "assets/ui/icon/a/TankSkin_12.png".
    return skin ? "assets/ui/icon/" + skin->resource_path + "TankSkin_" + std::to_string(skin_id) + ".png"
                : "";
}

Ref<TankSkinInfo> TankSkinManager::getSkinInfoBySkinID(uint32_t skin_id) {
    const auto tank = OwnedTanks::defaultTank();
    // Searches only the tank in use, so a skin made for another tank gives null even if the player
    // owns it.
    return tank ? findBy(tank->tank_skins(), &TankSkinInfo::modelID, skin_id) : nullptr;
}

TANK_SKIN_INFO_STATE TankSkinManager::getSkinStateBySkinID(uint32_t skin_id) {
    using enum TANK_SKIN_INFO_STATE;
    const auto skin = getSkinInfoBySkinID(skin_id);
    if (!skin) return NOT_ENOUGH;
    if (skin->isUsing()) return EQUIPED;
    if (skin->is_usable()) return CAN_EQUIP;
    // A diamond price counts as CAN_BUY whatever the balance is; a shortage shows up only when the
    // server refuses the purchase. Other skins need enough pieces beforehand.
    const bool forDiamonds = skin->model_db->price_type == REWARD_TYPE::DIAMOND;
    return forDiamonds || TankSkinPieceManager::canBuySkin(skin_id) ? CAN_BUY : NOT_ENOUGH;
}

void TankSkinManager::buySkin(uint32_t skin_id, Callback<uint32_t> callbackSucceed, Refused callbackFailed) {
    const auto bought = [=, this](const XMO_Buy_Tank_Skin_Succeed& reply) {
        rewards().applyChanges(reply);
        callbackSucceed(reply.tank_skin_id);
    };
    const auto refused = [=](const std::string& key) {
        const auto skin = getSkinDB(skin_id);
        // The dialog can offer only diamonds, so for a skin with another price the refusal goes to
        // the caller alone.
        if (key == ops::NOT_ENOUGH_OF_MONEY && skin && skin->price_type == REWARD_TYPE::DIAMOND)
            purchases().showGarageNoMerchandiseDialog("number.diamond", skin->price_number);
        callbackFailed(key);
    };
    GameDataManager::requestData<ops::TankSkinBuy>({.tank_skin_id = skin_id}, {this, bought},
                                                   {this, refused});
}

void TankSkinManager::useSkin(uint32_t skin_id, uint32_t tank_model_id, Callback<uint32_t> callbackSucceed,
                              Refused callbackFailed) {
    const auto worn = [=](const XMO_Use_Tank_Skin_Succeed& reply) {
        if (const auto tank = OwnedTanks::defaultTank()) tank->setSkinUse(reply.tank_skin_id);
        callbackSucceed(skin_id);
    };
    GameDataManager::requestData<ops::TankSkinUse>({.tank_skin_id = skin_id, .tank_model_id = tank_model_id},
                                                   {this, worn}, std::move(callbackFailed));
}

void TankSkinManager::addNewSkin(uint32_t tank_model_id, uint32_t skin_id) {
    // An unknown model is ignored. The tank needn't be the one in use.
    if (TankData* tank = TankManager::getTankData(tank_model_id)) tank->addNewSkin(skin_id);
}
