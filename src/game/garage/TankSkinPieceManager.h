#pragma once
#include <optional>

#include "data/Rows.h"
#include "data/StoreCodes.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct DB_TANK_SKIN_PIECE;

// The pieces that skins are made from.
class TankSkinPieceManager : public Single<TankSkinPieceManager>, public Tracked {
public:
    static const Rows<DB_TANK_SKIN_PIECE>& TANK_SKIN_PIECE();
    static Row<DB_TANK_SKIN_PIECE> getSkinPieceDB(uint32_t piece_id);
    static Row<DB_TANK_SKIN_PIECE> getSkinPieceDBBySkinID(uint32_t skin_id);

    static uint32_t getSkinPieceNumber(uint32_t piece_id);
    static void setSkinPiece(uint32_t piece_id, std::optional<uint32_t> count,
                             std::optional<uint32_t> serial = {});
    static bool canBuySkin(uint32_t skin_id);
    static MARKET_SKIN_PIECE_LOCK_TYPE getTankSkinLockType(uint32_t skin_id);
    // Returns the pieces on sale, in the order in which MarketLibraryUI shows them.
    static std::vector<Row<DB_TANK_SKIN_PIECE>> sortVectorByState();

    void saleTankSkinPiece(uint32_t piece_id, uint32_t number, Callback<> callback = {});
};
