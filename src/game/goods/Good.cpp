/*
 * Turns a reward's type, model and amount into what a screen shows: picture paths, a name, an
 * amount and an LT style. The GoodKind row supplies the defaults of the type, and modelOf() looks
 * in the game tables for what differs between models. kind() needs both and otherwise falls back
 * to Mystery, so that picture, frame, name and amount text change together. The number styles
 * bypass that check and depend on the type's row and the model number alone.
 */
#include "game/goods/Good.h"

#include "data/LegionInfo.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LegionRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/goods/GoodKind.h"
#include "game/legion/LegionIconManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/rankings/CupManager.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"

namespace {

using enum REWARD_TYPE;

// Its picture has no "#", so it also suits a model that has no number to insert.
constexpr GoodKind Mystery{
    .type = BOX, .name = "REWARD_MYSTERY", .picture = "icon/Box_1", .frame = "Rare", .unit = GoodKind::ONCE};

// The name and picture of one model (such as one tank), as found in the tables.
struct Model {
    uint32_t pictured;         // the number in its picture's file name
    std::string name = {};     // a text key; if empty, GoodKind::name is used
    std::string picture = {};  // if empty, GoodKind::picture is used
};

// Returns nothing if a type has a table and the row is missing; kind() then shows the mystery
// crate. Types under `default` have no table to ask here, so they count as known with any id,
// including 0.
std::optional<Model> modelOf(REWARD_TYPE type, uint32_t id) {
    const auto known = [](const auto& row, const auto& read) {
        return row ? std::optional<Model>(read(*row)) : std::nullopt;
    };
    const auto byName = [&](const auto& row) {
        return known(row, [&](auto& r) { return Model{id, r.name}; });
    };
    const auto byModelName = [&](const auto& row) {
        return known(row, [&](auto& r) { return Model{id, r.model_name}; });
    };
    // Model 0 stands for a tank without a pattern or decal, so it is no reward.
    if (id == 0 && (type == PATTERN || type == DECAL || type == COMPOSED_PATTERN)) return {};
    switch (type) {
        // The row only proves that the tank exists; the name comes from Labels.
        case TANK:
            return known(GameTables::tankModel(id),
                         [&](auto&) { return Model{id, Labels::getTankNameByModelId(id)}; });
        case PATTERN:
            return byName(GameTables::PATTERN_MODEL().find(&DB_PATTERN_MODEL::model_id, id));
        case DECAL:
            return byName(GameTables::DECAL_MODEL().find(&DB_DECAL_MODEL::model_id, id));
        case COMPOSED_PATTERN:
            return byModelName(ComposedPatternManager::getDB_COMPOSED_PATTERN_MODEL(id));
        case TANK_PIECE:
            return byModelName(
                ComposedPatternManager::TANK_PIECE_MODEL().find(&DB_TANK_PIECE_MODEL::model_id, id));
        case TECH_PART:
            return byName(table<DB_TECH>()->find(&DB_TECH::id, id));
        case TANK_SKIN:
            return byName(TankSkinManager::getSkinDB(id));
        case ITEM:
            return byName(ItemManager::getItemDB(id));
        // The number is the tank's, not the element's: an element whose row has tank_model 12 is
        // pictured by TankPhoto_12.
        case TANK_ELEMENT:
            return known(TankElementManager::getTankElementDB(id),
                         [](auto& row) { return Model{uint32_t(row.tank_model), row.element_name}; });
        case TANK_SKIN_PIECE:
            return known(TankSkinPieceManager::getSkinPieceDB(id),
                         [](auto& row) { return Model{uint32_t(row.skin_id), row.name}; });
        // The path must come from here, because the GoodKind row of this type has an empty
        // picture.
        case LEGION_ICON:
            return known(LegionIconManager::instance()->getIconInfo(id), [&](auto& part) {
                return Model{id, part.info->name,
                             "/ui/icon/legion_icon/" + replaceFirst(part.info->reward_icon, ".png", "")};
            });
        case LAND_WAR_CUP: {
            const std::string file = CupManager::getCupImageName(5, id, CupManager::BIG_SIZE);
            // Model 1 leads to icon/LandWarCup_1_Big through the row's picture, whatever the id.
            if (!file.starts_with("LandWarCup")) return Model{1};  // no season is running
            return Model{id, "", "icon/" + replaceFirst(file, ".png", "")};
        }
        // box_type selects one of four pictures: 0 becomes 1, and 9 becomes 4.
        case MARKET_BOX:
            return known(table<DB_MARKET_BOX_MODEL>()->find(&DB_MARKET_BOX_MODEL::id, id),
                         [](auto& row) { return Model{std::clamp<uint32_t>(row.box_type, 1, 4)}; });
        case BOX:
        case CHEST:
            return Model{std::clamp(id, 1u, 4u)};
        default:
            return Model{id};
    }
}

// A missing model becomes one with an empty name and picture, so the callers fall back to kind(),
// which is Mystery in the same case.
Model modelOf(const Good& good) { return modelOf(good.type, good.model).value_or(Model{0}); }

// The first NUMBER_MODE_ option wins, and later ones are ignored.
std::string sizeIn(const LTOptions& options) {
    const auto found = std::ranges::find_if(
        options, [](const std::string& option) { return option.starts_with("NUMBER_MODE_"); });
    return found == options.end() ? "NUMBER_MODE_NORMAL" : *found;
}

}  // namespace

Good::Good(REWARD_TYPE type, uint32_t model, int64_t amount, LifeUnit unit)
    : type(type), model(model), amount(amount), unit(unit) {}
Good::Good(const XMO_Resources_Change& change) : Good(change.type, change.id, change.number, MINUTES) {}

const GoodKind& Good::kind() const {
    const GoodKind* known = GoodKind::of(type);
    return known && modelOf(type, model) ? *known : Mystery;
}

std::string Good::picture() const {
    const Model known = modelOf(*this);
    if (!known.picture.empty()) return known.picture;
    return replaceFirst(kind().picture, "#", std::to_string(known.pictured));
}
double Good::aspect() const { return kind().aspect; }
std::string Good::frame() const { return std::string("reward/Frame_") + kind().frame; }
std::string Good::stand() const { return std::string("store/Stand_") + kind().frame; }
std::string Good::mark() const {
    // Asks kind() instead of `type`, so an element that the tables lack is a crate without a mark.
    const REWARD_TYPE shown = kind().type;
    return shown == TANK_ELEMENT ? "reward/Item_Piece" : shown == TANK_SKIN_PIECE ? "reward/Skin_Piece" : "";
}

std::string Good::name() const {
    const std::string key = modelOf(*this).name;
    return LTString(key.empty() ? kind().name : key);
}

bool Good::isCounted() const { return kind().unit == GoodKind::PIECES; }
std::string Good::amountText() const {
    switch (kind().unit) {
        case GoodKind::PIECES:
            return LTNumber(amount);
        case GoodKind::HOURS:
            // Converted to minutes, as in the next case: 72 hours become 4320.
            return Labels::getColorUsefulLife(amount * HOURS);
        case GoodKind::LIFE:  // permanent if the amount is 0
            // The values of LifeUnit are minutes per unit, so 3 with HOURS and 180 with MINUTES
            // both give 180.
            return amount > 0 ? Labels::getColorUsefulLife(amount * unit) : "";
        default:
            return "";
    }
}
// A permanent pattern, for example, has an empty amountText() and is captioned with its name.
std::string Good::caption() const {
    const std::string text = amountText();
    return text.empty() ? name() : text;
}

std::string Good::numberStyle() const {
    // Unlike kind(), doesn't require that the tables contain the model.
    const GoodKind* known = GoodKind::of(type);
    // Inserts the model itself, not Model::pictured: TECH_PART with model 3 gives
    // number.tech_part_3.
    return known ? replaceFirst(known->numberStyle, "#", std::to_string(model)) : "";
}

LTValue Good::value(LTOptions options) const {
    // All items share the style "item", so the icon of this one has to travel with the options.
    if (type == ITEM) options.push_back(ItemManager::getItemIcon(model, sizeIn(options)));
    return {amount, numberStyle(), std::move(options)};
}

LTPieces Good::text(const LTOptions& options) const {
    if (const LTValue shown = value(options); !shown.style.empty())
        return LT(shown.value, shown.style, *shown.custom);
    const std::string size = sizeIn(options);
    LTOptions look = options;
    look.insert(look.begin(), "COLOR_WHITE");
    // The caption's size follows the number mode: NUMBER_MODE_SMALL gives T18, and options without
    // a mode give T24.
    return LT(caption(), size.ends_with("BIG") ? "T35" : size.ends_with("SMALL") ? "T18" : "T24", look);
}

LTPieces Good::icon(LTOptions options) const {
    // Without this return, text() would fall back to the caption and show words in place of an
    // icon.
    if (numberStyle().empty()) return {};
    options.push_back("NUMBER_ICON_ONLY");
    return text(options);
}
