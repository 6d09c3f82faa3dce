/*
 * Counts the pieces from which skins are obtained, decides whether a skin can be had for them,
 * orders the market's list and sells pieces. Counts are read from the profile through `Pieces`.
 * `getTankSkinLockType` is the central rule: both `canBuySkin` and the sorting depend on it, and
 * it looks at the skin's own tank, not the one in use.
 */
#include "game/garage/TankSkinPieceManager.h"

#include "data/Tables.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/ProfileCounts.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "net/messages/LookMessages.h"

namespace ops {
struct TankSkinPieceSell
    : Op<XMO_Sell_Tank_Skin_Piece, XMO_Sell_Tank_Skin_Piece_Succeed, XMO_Sell_Tank_Skin_Piece_Failed> {};
}  // namespace ops

namespace {
using Entry = XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece;
constexpr ProfileCounts<Entry> Pieces{REWARD_TYPE::TANK_SKIN_PIECE, &XMO_Attribute_Info_200::tank_skin_pieces,
                                      &Entry::piece_id, &Entry::count};
}  // namespace

const Rows<DB_TANK_SKIN_PIECE>& TankSkinPieceManager::TANK_SKIN_PIECE() {
    return *table<DB_TANK_SKIN_PIECE>();
}
Row<DB_TANK_SKIN_PIECE> TankSkinPieceManager::getSkinPieceDB(uint32_t piece_id) {
    return TANK_SKIN_PIECE().find(&DB_TANK_SKIN_PIECE::id, piece_id);
}
Row<DB_TANK_SKIN_PIECE> TankSkinPieceManager::getSkinPieceDBBySkinID(uint32_t skin_id) {
    return TANK_SKIN_PIECE().find(&DB_TANK_SKIN_PIECE::skin_id, skin_id);
}

uint32_t TankSkinPieceManager::getSkinPieceNumber(uint32_t piece_id) { return Pieces.get(piece_id); }
void TankSkinPieceManager::setSkinPiece(uint32_t piece_id, std::optional<uint32_t> count,
                                        std::optional<uint32_t> serial) {
    Pieces.set(piece_id, count, serial);
}

bool TankSkinPieceManager::canBuySkin(uint32_t skin_id) {
    return getTankSkinLockType(skin_id) == MARKET_SKIN_PIECE_LOCK_TYPE::CAN_BUY;
}

MARKET_SKIN_PIECE_LOCK_TYPE TankSkinPieceManager::getTankSkinLockType(uint32_t skin_id) {
    using enum MARKET_SKIN_PIECE_LOCK_TYPE;
    const auto skin = TankSkinManager::getSkinDB(skin_id);
    // This test must come first: the loop below uses the result of `getTankData` without a null
    // check.
    if (!skin || !TankManager::hasTank(skin->tank_model_id)) return LOCK_TANK;
    for (const auto& held : TankManager::getTankData(skin->tank_model_id)->tank_skins()) {
        // The id alone isn't enough, since the list can also hold skins that aren't usable yet.
        if (held->modelID == skin_id && held->is_usable()) return HAVE;
    }
    const auto piece = getSkinPieceDBBySkinID(skin_id);
    // Exactly the price is enough: 30 pieces for a price of 30 give CAN_BUY. A skin without a
    // piece row is NOT_ENOUGH.
    return piece && int64_t{getSkinPieceNumber(piece->id)} >= skin->price_number ? CAN_BUY : NOT_ENOUGH;
}

std::vector<Row<DB_TANK_SKIN_PIECE>> TankSkinPieceManager::sortVectorByState() {
    using enum MARKET_SKIN_PIECE_LOCK_TYPE;
    auto rows = TANK_SKIN_PIECE().all();
    std::erase_if(rows, [](const auto& row) { return !SaleRules::onSale(row->sale_in); });
    // The state outranks the count here: a buyable skin with 40 pieces gets (0, -40, ...) and
    // precedes one with 90 pieces that needs 100, which gets (1, -90, ...). Then come skins whose
    // tank is missing, and owned skins last.
    std::ranges::stable_sort(rows, {}, [](const auto& row) {
        const auto lock = getTankSkinLockType(row->skin_id);
        const int group = lock == CAN_BUY ? 0 : lock == NOT_ENOUGH ? 1 : lock == LOCK_TANK ? 2 : 3;
        // Leftover pieces of an owned skin don't count, so those skins are ordered by descending
        // serial number alone.
        const int64_t held = lock == HAVE ? 0 : getSkinPieceNumber(row->id);
        return std::tuple(group, -held, -int64_t{row->serial_number});
    });
    return rows;
}

void TankSkinPieceManager::saleTankSkinPiece(uint32_t piece_id, uint32_t number, Callback<> callback) {
    const auto sold = [=](const XMO_Sell_Tank_Skin_Piece_Succeed& reply) {
        // Applied before the callback, so the caller already sees the reduced count.
        rewards().applyChanges(reply);
        callback();
    };
    GameDataManager::requestData<ops::TankSkinPieceSell>({.id = piece_id, .number = number}, {this, sold});
}
