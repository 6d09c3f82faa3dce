#pragma once
#include <optional>
#include <set>

#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"

class ComposedPatternInfo;
struct DB_COMPOSED_PATTERN_DATA;
struct DB_COMPOSED_PATTERN_MODEL;
struct DB_TANK_PIECE_MODEL;
struct XMO_Pattern_Composed_FBList;

// Composed patterns, the tank pieces that they are partly paid with, and the upgrade rates that unlock them.
class ComposedPatternManager : public Single<ComposedPatternManager>, public Tracked {
public:
    ComposedPatternManager();  // sorts the models in the order in which pages show them

    static const Rows<DB_COMPOSED_PATTERN_MODEL>& COMPOSED_PATTERN_MODEL();
    static const Rows<DB_COMPOSED_PATTERN_DATA>& COMPOSED_PATTERN_DATA();
    static const Rows<DB_TANK_PIECE_MODEL>& TANK_PIECE_MODEL();
    static Row<DB_COMPOSED_PATTERN_MODEL> getDB_COMPOSED_PATTERN_MODEL(uint32_t model_id);
    static Row<DB_COMPOSED_PATTERN_DATA> getDB_COMPOSED_PATTERN_DATA(uint32_t data_id);

    // These functions refer to the tank in use. A pattern has several purchase options with different prices;
    // `data_id` identifies one of them.
    static Ref<ComposedPatternInfo> getComposedPatternInfoById(uint32_t model_id);
    static Ref<ComposedPatternInfo> getComposedPatternInfoByDataId(uint32_t data_id);
    static Row<DB_COMPOSED_PATTERN_DATA> getDbComposedPatternDataId(uint32_t data_id);
    static bool hasComposedPattern(uint32_t model_id);  // the tank in use wears the pattern
    static bool onIsSupportTank(uint32_t data_id);
    static bool fitsTankInUse(const DB_COMPOSED_PATTERN_MODEL& model);
    // Returns the tiers whose tanks may wear the pattern, in ascending order.
    static std::vector<uint32_t> equipTankGroups(const DB_COMPOSED_PATTERN_MODEL& model);
    static uint32_t hasSale();  // how many running sales apply to the tank in use

    // The table's prices are multiplied by a factor that depends on the tier. The first function returns it
    // for the tank in use, the second for the lowest tier that may wear the pattern.
    static double getPatternClassId();
    static double getPromotionPatternClassId(uint32_t model_id);
    // The price of a purchase option for the tank in use, reduced if there is a sale.
    struct Price {
        uint32_t diamonds, pieces;
        std::string keyword;
    };
    static Price priceOf(const DB_COMPOSED_PATTERN_DATA& option);

    // The number of upgrades of a tank's parts, the highest possible number, and the percentage reached.
    static uint32_t getTankUpgradeCount(uint32_t tank_model_id);
    static uint32_t getTankUpgradeCountMax(uint32_t tank_model_id);
    static uint32_t getTankUpgradeRate(uint32_t tank_model_id);
    // The highest percentage among the player's tanks of this tier.
    static uint32_t getTankTireUpgradeRate(uint32_t group_id);
    static uint32_t getCurrentTankUpgradeRate() { return getTankUpgradeCount(OwnedTanks::defaultTankId()); }
    static uint32_t getCurrentTankUpgradeMaxRate() {
        return getTankUpgradeCountMax(OwnedTanks::defaultTankId());
    }

    static std::string getTankPieceNameByModelId(uint32_t type);
    static uint32_t getTankPiece(uint32_t type);
    static void setTankPiece(uint32_t type, std::optional<uint32_t> number,
                             std::optional<uint32_t> serialNumber = {});

    void setBuyInfo(const XMO_Pattern_Composed_FBList& xmo);
    bool isFirstBuy(uint32_t model_id) const { return _buyInfoArrived && !_buyInfo.contains(model_id); }

    // The success callbacks get the model's id. Using model 0 removes the tank's pattern.
    void buyComposePattern(uint32_t model_id, uint32_t data_id, Callback<uint32_t> callbackSucceed = {},
                           Refused callbackFailed = {}, const std::string& keyword = "");
    void useComposePattern(uint32_t model_id, Callback<uint32_t> callbackSucceed = {},
                           Refused callbackFailed = {});
    void addNewComposedPattern(uint32_t tank_model_id, uint32_t model_id, int32_t remnant_second);

    uint32_t preSelectComposedPatternID = 0;

private:
    bool _buyInfoArrived = false;
    std::set<uint32_t> _buyInfo;  // ids of the models that the player has bought before
};
