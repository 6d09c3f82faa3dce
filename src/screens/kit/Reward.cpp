#include "screens/kit/Reward.h"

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
#include "game/legion/LegionIconManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "game/rankings/CupManager.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "ui/core/UIViewFactory.h"

namespace {

using enum REWARD_TYPE;

enum class Counted { Pieces, Hours, Life, Once };
constexpr double Photo = 266.0 / 150, Swatch = 1.4;

struct Kind {
    REWARD_TYPE type;
    const char* name;     // a key
    const char* picture;  // "#" stands for the model
    const char* frame = "Plain";
    Counted counted = Counted::Pieces;
    double aspect = 1;
};
constexpr Kind Mystery{BOX, "REWARD_MYSTERY", "icon/Box_1", "Rare", Counted::Once};
constexpr Kind Kinds[] = {
    {DIAMOND, "REWARD_DIAMOND", "icon/Diamond", "Rare"},
    {FUND, "REWARD_FUND", "icon/Fund"},
    {SCORE, "REWARD_SCORE", "icon/Score"},
    {FUEL, "REWARD_FUEL", "icon/Energy"},
    {EXP, "REWARD_EXP", "icon/Exp"},
    {TANK, "ITEM_TANK", "/ui/icon/tank/TankPhoto_#", "Prize", Counted::Once, Photo},
    {PATTERN, "REWARD_PATTERN", "/ui/icon/pattern/Pattern_#", "Rare", Counted::Life, Swatch},
    {DECAL, "REWARD_DECAL", "/ui/icon/decal/Decal_#", "Rare", Counted::Life, Swatch},
    {PERSON_CUP, "REWARD_PERSON_CUP", "icon/PersonSeasonIcon", "Prize", Counted::Once},
    {LEGION_CUP, "REWARD_LEGION_CUP", "icon/LegionSeasonIcon", "Prize", Counted::Once},
    {BOX, "REWARD_MYSTERY", "icon/Box_#", "Rare", Counted::Once},
    {VIP_TIME, "ITEM_ELITETIME", "icon/Vip_Time", "Prize", Counted::Hours},
    {ENERGY_12, "REWARD_ENERGY_12", "reward/Energy_12", "Prize", Counted::Once},
    {N2O, "REWARD_N2O", "reward/N2o", "Rare", Counted::Once},
    {SCOPE, "REWARD_SCOPE", "reward/Scope", "Rare", Counted::Once},
    {TECH_PART, "ITEM_BLUEPRINT", "icon/technology/TECH_PART_#_ICON_LARGE"},
    {CHEST, "REWARD_MYSTERY", "icon/Box_#", "Rare", Counted::Once},
    {DIAMOND_CUP, "REWARD_DIAMOND_CUP", "icon/DiamondCup_Big", "Prize", Counted::Once},
    {VIP_EXP, "REWARD_VIP_EXP", "icon/Vip_Exp"},
    {CARD, "REWARD_CARD", "reward/Card", "Prize", Counted::Once},
    {GLOBAL_CLASH_VOTE, "REWARD_VOTE", "reward/Vote"},
    {LEGION_ICON, "REWARD_LEGION_ICON", "", "Rare", Counted::Once},
    {TANK_SEASON_CUP, "REWARD_TANK_SEASON_CUP", "icon/TankSeasonCup_Big", "Prize", Counted::Once},
    {ACTIVE_POINT, "REWARD_ACTIVE_POINT", "reward/Active_Point"},
    {COMPOSED_PATTERN, "REWARD_COMPOSED_PATTERN", "/ui/icon/composed_pattern/Composed_Pattern_#", "Epic",
     Counted::Life, Swatch},
    {TANK_PIECE, "ITEM_AGSHARDS", "icon/tank_piece/TANK_PIECE_#_ICON_LARGE"},
    {BATTLE_SCORE, "REWARD_BATTLE_SCORE", "reward/Battle_Score"},
    {MILITARY_GLORY, "REWARD_MILITARY_GLORY", "reward/Military_Glory"},
    {VOUCHER, "ITEM_TICKETS", "icon/Voucher_Icon", "Epic"},
    {PICKED_BATTLE_SCORE, "REWARD_BATTLE_SCORE", "reward/Battle_Score"},
    {ACTIVE_MILITARY_GLORY, "REWARD_ACTIVE_MILITARY_GLORY", "reward/Active_Military_Glory"},
    {MARKET_BOX, "REWARD_MARKET_BOX", "icon/Market_Box_#", "Epic"},
    {TANK_ELEMENT, "ITEM_TANKSHARDS", "/ui/icon/tank/TankPhoto_#", "Epic", Counted::Pieces, Photo},
    {LAND_WAR_POINT, "REWARD_LAND_WAR_POINT", "icon/Win_Point_Icon"},
    {LAND_WAR_CUP, "REWARD_LAND_WAR_CUP", "icon/LandWarCup_#_Big", "Prize", Counted::Once},
    {COMPOSE_PATTERN_ALL_SALE, "REWARD_PATTERN_DISCOUNT", "reward/Discount_Paint", "Epic", Counted::Once},
    {TANK_SALE, "REWARD_TANK_DISCOUNT", "reward/Discount_Tank", "Prize", Counted::Once},
    {COLLECTION, "REWARD_COLLECTION", "icon/COLLECTION_ICON_LARGE"},
    {TANK_SKIN, "REWARD_TANK_SKIN", "/ui/icon/tank_skin/TankSkin_#", "Prize", Counted::Once, Photo},
    {TANK_SKIN_PIECE, "ITEM_TANK_SKIN_PIECE", "/ui/icon/tank_skin/TankSkin_#", "Epic", Counted::Pieces,
     Photo},
    {ITEM, "REWARD_ITEM", "icon/item/Item_#_Large"},
};

// What the tables know of a model.
struct Model {
    uint32_t pictured;         // the number in its picture's name
    std::string name = {};     // a key; empty: it is called like its kind
    std::string picture = {};  // where the row names it
};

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
    if (id == 0 && (type == PATTERN || type == DECAL || type == COMPOSED_PATTERN)) return {};  // bare paint
    switch (type) {
        case TANK:
            return known(GameTables::tankModel(id), [&](auto&) {
                return Model{id, Labels::getTankNameByModelId(id)};
            });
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
            return byName(table<DB_TECH>("tech")->find(&DB_TECH::id, id));
        case TANK_SKIN:
            return byName(TankSkinManager::getSkinDB(id));
        case ITEM:
            return byName(ItemManager::getItemDB(id));
        case TANK_ELEMENT:
            return known(TankElementManager::getTankElementDB(id), [](auto& row) {
                return Model{uint32_t(row.tank_model), row.element_name};
            });
        case TANK_SKIN_PIECE:
            return known(TankSkinPieceManager::getSkinPieceDB(id), [](auto& row) {
                return Model{uint32_t(row.skin_id), row.name};
            });
        case LEGION_ICON:
            return known(LegionIconManager::instance()->getIconInfo(id), [&](auto& part) {
                return Model{id, part.info->name,
                             "/ui/icon/legion_icon/" + replaceFirst(part.info->reward_icon, ".png", "")};
            });
        case LAND_WAR_CUP: {
            const std::string file = CupManager::getCupImageName(5, id, CupManager::BIG_SIZE);
            if (!file.starts_with("LandWarCup")) return Model{1};  // no season is running
            return Model{id, "", "icon/" + replaceFirst(file, ".png", "")};
        }
        case MARKET_BOX:
            return known(table<DB_MARKET_BOX_MODEL>("market_box_model")->find(&DB_MARKET_BOX_MODEL::id, id),
                         [](auto& row) { return Model{std::clamp<uint32_t>(row.box_type, 1, 4)}; });
        case BOX:
        case CHEST:
            return Model{std::clamp(id, 1u, 4u)};
        default:
            return Model{id};
    }
}

const Kind& kindOf(const Reward& reward) {
    const Kind* kind = std::ranges::find(Kinds, reward.type, &Kind::type);
    return kind != std::end(Kinds) && modelOf(reward.type, reward.model) ? *kind : Mystery;
}
Model modelOf(const Reward& reward) { return modelOf(reward.type, reward.model).value_or(Model{0}); }

std::string grouped(int64_t amount) {
    std::string digits = std::to_string(amount);
    for (auto at = std::ssize(digits) - 3; at > (amount < 0); at -= 3) digits.insert(size_t(at), ",");
    return digits;
}

const ViewType<RewardView> rewardView{"reward"};

}  // namespace

Reward::Reward(REWARD_TYPE type, uint32_t model, int64_t amount, LifeUnit unit)
    : type(type), model(model), amount(amount), unit(unit) {}
Reward::Reward(const XMO_Resources_Change& change) : Reward(change.type, change.id, change.number, MINUTES) {}

std::string Reward::picture() const {
    const Model known = modelOf(*this);
    if (!known.picture.empty()) return known.picture;
    return replaceFirst(kindOf(*this).picture, "#", std::to_string(known.pictured));
}
double Reward::aspect() const { return kindOf(*this).aspect; }
std::string Reward::frame() const { return std::string("reward/Frame_") + kindOf(*this).frame; }
std::string Reward::mark() const {
    const REWARD_TYPE shown = kindOf(*this).type;
    return shown == TANK_ELEMENT ? "reward/Item_Piece" : shown == TANK_SKIN_PIECE ? "reward/Skin_Piece" : "";
}

std::string Reward::kindName() const { return LTString(kindOf(*this).name); }
std::string Reward::name() const {
    const std::string key = modelOf(*this).name;
    return key.empty() ? kindName() : LTString(key);
}

std::string Reward::amountText() const {
    switch (kindOf(*this).counted) {
        case Counted::Pieces:
            return grouped(amount);
        case Counted::Hours:
            return Labels::getColorUsefulLife(amount * HOURS);
        case Counted::Life:  // for good, unless it says how long
            return amount > 0 ? Labels::getColorUsefulLife(amount * unit) : "";
        default:
            return "";
    }
}
std::string Reward::caption() const {
    const std::string text = amountText();
    return text.empty() ? name() : text;
}

LTPieces Reward::number(const std::string& mode, const std::string& align) const {
    const std::string size = "NUMBER_MODE_" + mode;
    if (kindOf(*this).counted == Counted::Pieces) {
        if (type == ITEM)
            return ItemManager::getItemText(model, uint32_t(amount), "NUMBER_ICON_NORMAL", size, align);
        const std::string style = type == COLLECTION
                                      ? "number.collection"
                                      : Rewards::getImageNumberTypeForRewardType(uint32_t(type), model);
        if (!style.empty()) return LT(amount, style, {size, align});
    }
    return LT(caption(), mode == "BIG" ? "T35" : mode == "SMALL" ? "T18" : "T24", {"COLOR_WHITE", align});
}

// --- Its views ---

void RewardView::show(const Reward& reward) {
    const auto field = find("field");
    const auto picture = find<UIImage2D>("picture"), mark = find<UIImage2D>("mark");
    const double height =
        std::min(getAntiAdaptY(field->height()), getAntiAdaptX(field->width()) / reward.aspect());
    picture->setXmlWidth(height * reward.aspect());
    picture->setXmlHeight(height);
    picture->setWidth(getAdaptX(height * reward.aspect()));  // before its file has come, too
    picture->setHeight(getAdaptY(height));
    picture->setFileName(reward.picture());
    picture->setCenterPos({field->width() / 2, field->height() / 2});

    mark->setVisible(!reward.mark().empty());
    if (mark->visible()) mark->setFileName(reward.mark());
    if (const auto frame = find<UIImage2D>("frame")) frame->setFileName(reward.frame());
    if (const auto caption = find<UIText>("caption")) {
        // A long name has no room here, and the picture tells what it is.
        caption->show(reward.caption());
        if (caption->textWidth() > caption->composeWidth()) caption->show(reward.amountText());
    }
}

const ScreenLayout RewardCard::Layout{LayoutName{"reward_card"},
                                      {{"tile", &RewardCard::_tile}, {"name", &RewardCard::_name}}};

RewardCard::RewardCard(const Reward& reward) {
    Layout.build(*this);
    _tile->show(reward);
    _tile->find<UIText>("caption")->show(reward.amountText());
    // The name stands below the tile, so what has no amount needs no band and moves to the middle.
    if (reward.amountText().empty()) {
        _tile->find("band")->setVisible(false);
        _tile->find("field")->setCenterY(_tile->height() / 2);
    }
    _name->show(reward.name());
}
