/*
 * Answers questions about composed patterns and carries out buying and wearing them. Most
 * questions concern the tank in use: a data_id leads to a table row, the row's model_id to the
 * pattern on that tank, and the tank's group to the price factor. Prices start from the table, are
 * scaled by that factor and then reduced by a sale. Upgrade rates are worked out afresh from the
 * owned tanks. Purchases and changes of pattern take effect only in the handlers of successful
 * replies.
 */
#include "game/garage/ComposedPatternManager.h"

#include "content/LT.h"
#include "data/Discount.h"
#include "data/Tables.h"
#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ProfileCounts.h"
#include "game/garage/TankGroupManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "net/messages/LookMessages.h"
#include "net/messages/OfferMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace ops {
struct PatternComposedBuy : PurchaseOp<XMO_Pattern_Composed_Buy, XMO_Pattern_Composed_Buy_Succeed,
                                       XMO_Pattern_Composed_Buy_Failed> {};
struct PatternComposedSetUse : Op<XMO_Pattern_Composed_SetUse, XMO_Pattern_Composed_SetUse_Succeed,
                                  XMO_Pattern_Composed_SetUse_Failed> {};
}  // namespace ops

namespace {

constexpr ProfileCounts<XMO_Tank_Piece_List> Pieces{
    REWARD_TYPE::TANK_PIECE, &XMO_Attribute_Info_200::tank_piece_list, &XMO_Tank_Piece_List::model_id,
    &XMO_Tank_Piece_List::number};

double classOfGroup(uint32_t group_id) {
    // A linear rule set by the server: with a multiplier of 2, a group factor of 3 and an addend
    // of 1, prices are multiplied by 7.
    const ServerSetting& setting = Configuration::serverSetting;
    const int32_t factor = TankGroupManager::byGroupId(TankGroupManager::Factor::PATTERN_COMPOSED, group_id);
    return setting.compose_pattern_price_mul * factor + setting.compose_pattern_price_add;
}

}  // namespace

// --- Tables ---

ComposedPatternManager::ComposedPatternManager() {
    // Sorts the table itself, so code that walks COMPOSED_PATTERN_MODEL() afterwards gets the rows
    // by serial_number.
    table<DB_COMPOSED_PATTERN_MODEL>()->sort(&DB_COMPOSED_PATTERN_MODEL::serial_number);
}

const Rows<DB_COMPOSED_PATTERN_MODEL>& ComposedPatternManager::COMPOSED_PATTERN_MODEL() {
    return *table<DB_COMPOSED_PATTERN_MODEL>();
}
const Rows<DB_COMPOSED_PATTERN_DATA>& ComposedPatternManager::COMPOSED_PATTERN_DATA() {
    return *table<DB_COMPOSED_PATTERN_DATA>();
}
const Rows<DB_TANK_PIECE_MODEL>& ComposedPatternManager::TANK_PIECE_MODEL() {
    return *table<DB_TANK_PIECE_MODEL>();
}

Row<DB_COMPOSED_PATTERN_MODEL> ComposedPatternManager::getDB_COMPOSED_PATTERN_MODEL(uint32_t model_id) {
    return COMPOSED_PATTERN_MODEL().find(&DB_COMPOSED_PATTERN_MODEL::model_id, model_id);
}
Row<DB_COMPOSED_PATTERN_DATA> ComposedPatternManager::getDB_COMPOSED_PATTERN_DATA(uint32_t data_id) {
    return COMPOSED_PATTERN_DATA().find(&DB_COMPOSED_PATTERN_DATA::data_id, data_id);
}

// --- The tank in use ---

Ref<ComposedPatternInfo> ComposedPatternManager::getComposedPatternInfoById(uint32_t model_id) {
    // Null both when there is no tank in use and when that tank lacks the pattern, so callers must
    // check the result.
    const auto tank = OwnedTanks::defaultTank();
    return tank ? findBy(tank->composepatterns(), &ComposedPatternInfo::modelID, model_id) : nullptr;
}

Ref<ComposedPatternInfo> ComposedPatternManager::getComposedPatternInfoByDataId(uint32_t data_id) {
    const auto option = getDB_COMPOSED_PATTERN_DATA(data_id);
    return option ? getComposedPatternInfoById(option->model_id) : nullptr;
}

// Gives the row only if the tank in use has the pattern; getDB_COMPOSED_PATTERN_DATA finds it
// regardless of the tank.
Row<DB_COMPOSED_PATTERN_DATA> ComposedPatternManager::getDbComposedPatternDataId(uint32_t data_id) {
    return getComposedPatternInfoByDataId(data_id) ? getDB_COMPOSED_PATTERN_DATA(data_id) : nullptr;
}

bool ComposedPatternManager::hasComposedPattern(uint32_t model_id) {
    const auto pattern = getComposedPatternInfoById(model_id);
    // Having the pattern on the tank is not enough: it must also be in use.
    return pattern && pattern->isUsing();
}

// Takes a data_id, and is false if the tank in use lacks the pattern, even when its group would
// fit.
bool ComposedPatternManager::onIsSupportTank(uint32_t data_id) {
    const auto pattern = getComposedPatternInfoByDataId(data_id);
    return pattern && fitsTankInUse(*pattern->model_db);
}

bool ComposedPatternManager::fitsTankInUse(const DB_COMPOSED_PATTERN_MODEL& model) {
    // The binary search relies on equipTankGroups returning its groups in ascending order.
    return std::ranges::binary_search(equipTankGroups(model), TankGroupManager::getDefaultTankGroupID());
}

std::vector<uint32_t> ComposedPatternManager::equipTankGroups(const DB_COMPOSED_PATTERN_MODEL& model) {
    std::vector<uint32_t> groups;
    for (const std::string& id : split(model.equip_tank_group, ',')) groups.push_back(toU32(toNumber(id)));
    // Sorted as numbers, not as text: "30,4,12" gives 4, 12, 30. Besides the search in
    // fitsTankInUse, getPromotionPatternClassId depends on this order, since it takes the first
    // group.
    std::ranges::sort(groups);
    return groups;
}

// Returns how many sales apply to the tank in use, not just whether there is one.
uint32_t ComposedPatternManager::hasSale() {
    if (!TankGroupManager::allowsComposedPatterns()) return 0;
    const auto applies = [](const Ref<SaleInfo>& sale) {
        const uint32_t type = sale->info->sales_type;
        if (type != SALE_TYPE::COMPOSE_PATTERN_ALL && type != SALE_TYPE::COMPOSE_PATTERN_DIAMOND &&
            type != SALE_TYPE::COMPOSE_PATTERN_PICEC)
            return false;
        // For these sale types sales_model_id holds a data_id, so it must be resolved through the
        // option's row.
        const auto pattern = getComposedPatternInfoByDataId(sale->info->sales_model_id);
        return pattern && fitsTankInUse(*pattern->model_db) && SaleRules::onSale(pattern->model_db->sale_in);
    };
    return static_cast<uint32_t>(std::ranges::count_if(sales().salesMessageOfPromotions(), applies));
}

// --- Prices ---

double ComposedPatternManager::getPatternClassId() {
    return classOfGroup(TankGroupManager::getDefaultTankGroupID());
}

double ComposedPatternManager::getPromotionPatternClassId(uint32_t model_id) {
    const auto model = getDB_COMPOSED_PATTERN_MODEL(model_id);
    // Uses the lowest group the pattern fits rather than the group of the tank in use, so the
    // factor doesn't change with the chosen tank. An unknown model is treated as group 0.
    return classOfGroup(model ? equipTankGroups(*model).front() : 0);
}

ComposedPatternManager::Price ComposedPatternManager::priceOf(const DB_COMPOSED_PATTERN_DATA& option) {
    const double factor = getPatternClassId();
    // The scaled prices become whole numbers before any discount: 100 diamonds at a factor of 1.5
    // are 150, and the sale is applied to 150.
    Price price{toU32(option.price_diamond * factor), toU32(option.price_piece_num * factor), {}};
    const auto sale = sales().getComposedPatternSalesMessage(option.data_id);
    if (!sale) return price;
    // A sale of type COMPOSE_PATTERN_ALL passes both tests and lowers both prices; each of the
    // other two types excludes one price. The keyword stays empty without a sale.
    if (sale->info->sales_type != SALE_TYPE::COMPOSE_PATTERN_PICEC)
        price.diamonds = discounted(price.diamonds, sale);
    if (sale->info->sales_type != SALE_TYPE::COMPOSE_PATTERN_DIAMOND)
        price.pieces = discounted(price.pieces, sale);
    price.keyword = sale->info->keyword;
    return price;
}

// --- Upgrade rates ---

uint32_t ComposedPatternManager::getTankUpgradeCount(uint32_t tank_model_id) {
    const TankData* tank = TankManager::getTankData(tank_model_id);
    if (!tank) return 0;
    // Counts the steps above level 1, with levels capped at the limit: for a limit of 10, levels
    // 1, 5 and 12 add 0, 4 and 9, so 13. The lower bound of 1 keeps the unsigned subtraction from
    // wrapping when a level or the limit is 0.
    uint32_t count = 0;
    for (const auto& part : tank->upgrades())
        count += std::max(1u, std::min(part->level(), tank->model_db->upgrade_limit)) - 1;
    return count;
}

uint32_t ComposedPatternManager::getTankUpgradeCountMax(uint32_t tank_model_id) {
    const auto model = GameTables::tankModel(tank_model_id);
    // A limit of 0 must be caught here, because subtracting 1 from it would wrap to a huge number.
    // Five upgrade types with a limit of 10 give 45.
    if (!model || !model->upgrade_limit) return 0;
    return static_cast<uint32_t>(GameTables::UPGRADE_TYPE().size()) * (model->upgrade_limit - 1);
}

uint32_t ComposedPatternManager::getTankUpgradeRate(uint32_t tank_model_id) {
    const uint32_t most = getTankUpgradeCountMax(tank_model_id);
    // Multiplies before dividing to keep the precision, then rounds down: 13 of 45 steps are 28
    // percent. A maximum of 0 gives 0 instead of a division by zero.
    return most ? getTankUpgradeCount(tank_model_id) * 100 / most : 0;
}

uint32_t ComposedPatternManager::getTankTireUpgradeRate(uint32_t group_id) {
    // The group is rated by its best owned tank, not by an average; a group without owned tanks
    // rates 0.
    uint32_t best = 0;
    for (const auto& tank : ownedTanks().tanks) {
        if (tank->model_db->group_id == group_id) best = std::max(best, getTankUpgradeRate(tank->model_id));
    }
    return best;
}

// --- Tank pieces ---

std::string ComposedPatternManager::getTankPieceNameByModelId(uint32_t type) {
    const auto rows = TANK_PIECE_MODEL().where(&DB_TANK_PIECE_MODEL::model_id, type);
    // If several rows share the model_id, the last one gives the name.
    return rows.empty() ? "" : LTString(rows.back()->model_name);
}

uint32_t ComposedPatternManager::getTankPiece(uint32_t type) { return Pieces.get(type); }
void ComposedPatternManager::setTankPiece(uint32_t type, std::optional<uint32_t> number,
                                          std::optional<uint32_t> serialNumber) {
    Pieces.set(type, number, serialNumber);
}

// --- Buying and wearing ---

void ComposedPatternManager::setBuyInfo(const XMO_Pattern_Composed_FBList& xmo) {
    // Set even for an empty list, so that "nothing bought" differs from "not yet known". The ids
    // are added to those already recorded, and repeated ones have no effect.
    _buyInfoArrived = true;
    for (const auto& bought : xmo.pattern_composed_fb) _buyInfo.insert(bought->model_id);
}

void ComposedPatternManager::buyComposePattern(uint32_t model_id, uint32_t data_id,
                                               Callback<uint32_t> callbackSucceed, Refused callbackFailed,
                                               const std::string& keyword) {
    // The purchase is recorded and the resources are updated before the callback runs, so the
    // callback sees the new state. The lambda copies what it needs, since the reply comes after
    // this method has returned.
    const auto bought = [=, this](const XMO_Pattern_Composed_Buy_Succeed& reply) {
        _buyInfo.insert(reply.model_id);
        rewards().applyChanges(reply.resources_change_list, reply.role_message_id, false);
        callbackSucceed(reply.model_id);
    };
    // Being short of money also opens a dialog with the diamond price, worked out anew at this
    // moment. The caller's callback runs after any refusal, including this one.
    const auto refused = [=](const std::string& key) {
        if (const auto option = getDB_COMPOSED_PATTERN_DATA(data_id);
            option && key == ops::NOT_ENOUGH_OF_MONEY)
            purchases().showGarageNoMerchandiseDialog("number.diamond", priceOf(*option).diamonds);
        callbackFailed(key);
    };
    GameDataManager::requestData<ops::PatternComposedBuy>(
        {.model_id = model_id, .data_id = data_id, .keyword = keyword}, {this, bought}, {this, refused});
}

void ComposedPatternManager::useComposePattern(uint32_t model_id, Callback<uint32_t> callbackSucceed,
                                               Refused callbackFailed) {
    const auto worn = [=](const XMO_Pattern_Composed_SetUse_Succeed& reply) {
        // The pattern changes only on success and follows the id in the reply; after a refusal the
        // tank keeps what it had.
        if (const auto tank = OwnedTanks::defaultTank()) tank->useComposedPattern(reply.model_id);
        callbackSucceed(reply.model_id);
    };
    GameDataManager::requestData<ops::PatternComposedSetUse>({.model_id = model_id}, {this, worn},
                                                             std::move(callbackFailed));
}

void ComposedPatternManager::addNewComposedPattern(uint32_t tank_model_id, uint32_t model_id,
                                                   int32_t remnant_second) {
    // A tank that getTankData doesn't find is ignored without an error.
    if (TankData* tank = TankManager::getTankData(tank_model_id))
        tank->addNewComposePattern(model_id, remnant_second);
}
