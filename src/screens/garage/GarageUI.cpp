#include "screens/garage/GarageUI.h"

#include <cmath>

#include "data/Discount.h"
#include "data/PlayerCodes.h"
#include "data/TankData.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/offers/Links.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "game/rankings/CupManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/OfferMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/InformationUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "screens/kit/TankPhoto.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "world/TankInfoManager.h"

namespace {

using enum SelectedInfos::Status;

using Acquisition = GarageManager::Acquisition;

int64_t saleTimeOf(const TankData& tank) { return TankManager::instance()->getTankSaleTime(tank.model_id); }

SelectedInfos selectedInfosOf(const TankData& tank) {
    const DB_TANK_MODEL& row = *tank.model_db;
    SelectedInfos selected{
        .status = !tank.is_usable()   ? GARAGE_UNPURCHASED
                  : !tank.haul_off()  ? GARAGE_DEVELOPING
                  : tank.is_default() ? GARAGE_EQUIPPED
                                      : GARAGE_NOT_EQUIPPED,
        .acquisition = GarageManager::acquisitionOf(row),
        .model_id = row.model_id,
        .sale_time = saleTimeOf(tank),
        .level_required = row.level_required,
        .rank_required = row.rank_required,
        .cup_required = row.cup_required,
        .cup_sub_required = static_cast<uint32_t>(row.cup_sub_required),
        .required_tank_model_id = row.required_tank_model_id,
        .package_flag = row.package_flag,
        .tank_element = row.only_tank_element != 0,
    };
    if (selected.acquisition == Acquisition::PACKAGE)
        selected.package_time = packages().getTimeLimitByPackage(row.package_flag);
    std::tie(selected.merchandise_new, selected.merchandise_new_type) =
        row.price_money         ? std::pair(row.price_money, "number.diamond")
        : row.only_tank_element ? std::pair(row.price_element, "number.tank_element")
                                : std::pair(row.price_fund, "number.fund");
    if (!row.only_tank_element)  // sales don't reduce prices in tank elements
        selected.merchandise_new =
            discounted(selected.merchandise_new, sales().getSalesMessage(SALE_TYPE::TANK, row.model_id));
    return selected;
}

std::optional<uint32_t> bestTankOnOffer() {
    Row<DB_TANK_MODEL> best;
    for (const auto& sale : sales().salesMessageOfPromotions()) {
        if (sale->info->sales_type != num(SALE_TYPE::TANK)) continue;
        const auto row = GameTables::tankModel(sale->info->sales_model_id);
        if (row && (!best || row->serial_number > best->serial_number)) best = row;
    }
    return best ? std::optional(best->model_id) : std::nullopt;
}

std::string titleOf(const DB_TANK_MODEL& row) {
    return SaleRules::islockedTank(row.sale_in) ? LTString("STORE_ROOM_COMING_SOON")
                                                : TankManager::getTankName(row.model_id);
}

class TankCard : public StripCard {
public:
    TankCard(const DB_TANK_MODEL& row, size_t place) : StripCard(row.model_id) {
        setName("garage_button_" + Labels::addZero(static_cast<int64_t>(place) + 1));
        Layout.build(*this);
        const bool comingSoon = SaleRules::islockedTank(row.sale_in);
        lightBay(*this, row.model_id);
        if (const auto tank = OwnedTanks::tankOfModel(row.model_id); tank && !comingSoon)
            showTank(*_photo, *tank);
        else
            _photo->setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(row.model_id) +
                                (comingSoon ? "_Lock" : ""));
        _title->show(titleOf(row));
        _tier->show(TankGroupManager::getTierText(row.group_id));
    }
    static const ScreenLayout Layout;

private:
    Ref<UIImage2D> _photo;
    Ref<UIText> _title, _tier;
};
const ScreenLayout TankCard::Layout{
    LayoutName{"garage"}.row("sbutton"),
    {{"photo", &TankCard::_photo}, {"model_name_text", &TankCard::_title}, {"tier_text", &TankCard::_tier}}};

}  // namespace

const ScreenLayout GarageUI::Layout{LayoutName{"garage"},
                                    {
                                        {"scrollbar", &GarageUI::_scrollbar},
                                        {"use_buy_button", &GarageUI::_use_buy_button},
                                        {"heading/text", &GarageUI::_heading},
                                        {"heading/note", &GarageUI::_note},
                                        {"battle_text", &GarageUI::_battleText},
                                        {"tech_text", &GarageUI::_techText},
                                        {"rapidfire_group", &GarageUI::_rapidfire},
                                        {"rapidfire_text", &GarageUI::_rapidfireText},
                                        {"element", &GarageUI::_element},
                                        {"sale_tip", &GarageUI::_saleTip},
                                        {"onBuyButton_Clicked", &GarageUI::onBuyButton_Clicked},
                                        {"onUseButton_Clicked", &GarageUI::onUseButton_Clicked},
                                        {"onSearchButtonClicked", &GarageUI::onSearchButtonClicked},
                                    }};

GarageUI::GarageUI() { Layout.load(*this); }

void GarageUI::onBuilt() {
    for (const auto& tank : ownedTanks().tanks) {
        const DB_TANK_MODEL& row = *tank->model_db;
        const bool listed =
            GameStepManager::isOutOfGamestep()
                ? GarageManager::acquisitionOf(row) != Acquisition::NONE
                : tank->is_usable() ||
                      std::ranges::count(Configuration::serverSetting.rookie_tanks, tank->model_id);
        if (listed) _scrollbar->addCard(make<TankCard>(row, _scrollbar->cards().size()));
    }
    _scrollbar->onChosen = {this, &GarageUI::onButton_Clicked};
    liftOverHomeBar(*this);
    placeBesideStatistics(*find("heading"), find("tech").get());
    for (const char* panel : {"heading", "tech", "use_buy_button"})
        find(panel)->setVisible(!_scrollbar->cards().empty());
}

void GarageUI::dispose() {
    if (ExhibitionUI::instance() && GarageManager::instance()) {
        const auto kept = GameTables::tankModel(garage().prevSelected.value_or(OwnedTanks::defaultTankId()));
        std::vector<uint32_t> family;
        for (const auto& row : GameTables::TANK_MODEL()) {
            if (kept && row->resource_name == kept->resource_name) family.push_back(row->model_id);
        }
        tankInfos().removeAllTankModelCache(family);
    }
    UISprite::dispose();
}

// --- Selection ---

TankData* GarageUI::lastSelectedTank() const { return TankManager::getTankData(_scrollbar->chosen()); }

void GarageUI::becameCurrent() { GameStepManager::setTipsForGameStep(); }

void GarageUI::beforePlace() {
    if (_scrollbar->cards().empty()) return;
    const auto listed = [this](std::optional<uint32_t> model) {
        return model && _scrollbar->has(*model) ? model : std::nullopt;
    };
    const auto remembered = listed(garage().prevSelected);
    if (!GameStepManager::isOutOfGamestep())
        return _scrollbar->choose(lobby().prevSelected.tank ? remembered.value_or(0) : 0);
    const auto offered = lobby().prevSelected.tank ? std::nullopt : listed(bestTankOnOffer());
    _scrollbar->choose(offered.value_or(remembered.value_or(OwnedTanks::defaultTankId())));
}

void GarageUI::onButton_Clicked() {
    lobby().prevSelected.tank = garage().prevSelected = _scrollbar->chosen();
    lobby().dressTank();
    views().createWaitingResource();
}

// --- Contents ---

void GarageUI::refresh() {
    showCards();
    const TankData* tank = lastSelectedTank();
    if (!tank) return;
    const DB_TANK_MODEL& row = *tank->model_db;
    const SelectedInfos selected = selectedInfosOf(*tank);
    _use_buy_button->infoCompare(selected);
    if (selected.status == GARAGE_DEVELOPING) updateDeveloping(*tank);
    const auto inUse = OwnedTanks::defaultTank();
    InformationUI::compare(*this, statsOf(row), statsOf(inUse ? *inUse->model_db : row));

    _heading->show(LTCapitals(replaceFirst(titleOf(row), "\n", " ")));
    const bool compares = inUse && inUse->model_id != tank->model_id;
    _note->show(LTString(compares ? "GARAGE_COMPARED_NOTE" : "GARAGE_STATS_NOTE"));
    _battleText->show(LTString("GAGRAGE_BATTLE_POWER") + LTNumber(row.combat_effectiveness));
    _techText->show(LTString("GAGRAGE_EQUIP_TIP") + "#{slots}",
                    {{"slots", {row.unactive_tech_num + row.active_tech_num, "T20", "COLOR_GREEN"}}});
    updateTankTips(row);
    setTankElement(*tank);
    setTankSaleTip(*tank);
    stackTips();
}

void GarageUI::showCards() {
    for (const auto& card : _scrollbar->cards()) {
        const bool owned = TankManager::hasTank(card->id);
        // The mask marks a locked tank. Once visible, it stays until the page is opened again.
        if (!owned && !GarageManager::isUnlock(GARAGE_TYPE::TANK, card->id))
            card->find("mask")->setVisible(true);
        card->find("owned")->setVisible(owned);
        card->showSale(owned ? nullptr : sales().getSalesMessage(SALE_TYPE::TANK, card->id).get());
    }
}

void GarageUI::updateTankTips(const DB_TANK_MODEL& row) {
    std::string tip;
    if (row.ammo >= 2)
        tip = replaceFirst(LTString("RAPID_FIRE_DESC"), "#{number}", std::to_string(row.ammo));
    else if (row.explosion_injury_ratio > 2)
        tip = replaceFirst(LTString("GCT2_DESC_SKILL_HIGHDAMAGE"), "#{value}",
                           numberText(std::round(row.explosion_injury_ratio * 100)));
    else if (!row.skill_desc.empty())
        tip = LTString(row.skill_desc);
    _rapidfire->setVisible(!tip.empty());
    _rapidfireText->show(tip);
}

void GarageUI::setTankElement(const TankData& tank) {
    const DB_TANK_MODEL& row = *tank.model_db;
    _element->setVisible(row.only_tank_element && !tank.is_usable() && saleTimeOf(tank) <= 0);
    if (!_element->visible()) return;
    const auto kind = TankElementManager::getTankElementByTankModelID(row.model_id);
    showShards(*_element, kind ? TankElementManager::getTankElement(kind->id) : 0, row.price_element,
               "number.tank_element");
}

void GarageUI::setTankSaleTip(const TankData& tank) {
    const DB_TANK_MODEL& row = *tank.model_db;
    std::string key;
    if (row.cup_required == num(CUP_TYPE::LAND_WAR)) {
        if (CupManager::getLandCupData(row.cup_sub_required)) key = row.cup_desc;
    } else if (saleTimeOf(tank) > 0) {
        key = "TANK_BUYWAY_DESC";
    }
    _saleTip->setVisible(!tank.is_usable() && !key.empty());
    if (_saleTip->visible()) _saleTip->find<UIText>("title")->show(LTString(key));
}

// Stacks the visible panels above the button.
void GarageUI::stackTips() {
    double foot = _use_buy_button->alignPointY() + _use_buy_button->height();
    for (UIView* tip : {_element.get(), _saleTip.get()}) {
        if (!tip->visible()) continue;
        tip->setAlignPointY(foot + getAdaptY(8));
        foot = tip->alignPointY() + tip->height();
    }
}

void GarageUI::updateDeveloping(const TankData& tank) {
    const int64_t left = tank.haul_millisecond();
    _use_buy_button->showDeveloping(LTString("UPGRADE_FINISH_NOW"), left,
                                    int64_t{tank.model_db->haul_seconds} * 1000, "T26");
    if (left > 0)
        _use_buy_button->showCaption(LT(SpeedUpManager::finishPrice(left), "number.diamond", "ALIGN_CENTER"));
}

// --- Buttons ---

void GarageUI::onBuyButton_Clicked() {
    const TankData& tank = *lastSelectedTank();
    const DB_TANK_MODEL& row = *tank.model_db;
    const Acquisition acquisition = GarageManager::acquisitionOf(row);
    if (tank.is_usable()) {
        TankManager::instance()->haulTank(row.model_id);
    } else if (acquisition == Acquisition::PACKAGE) {
        Links::showExtraPackageDialog(
            *packages().PACKAGE_SHOW_INFO_212->find(&DB_PACKAGE_SHOW_INFO_212::type_id, row.package_flag));
    } else if (acquisition == Acquisition::BUY) {
        if (!OwnedTanks::hasBetterTank(row.model_id)) return buyTank();
        // The confirmation dialog shows no price. So it closes if the price has risen, and the page shows the
        // new price.
        const auto holds = [this, price = selectedInfosOf(tank).merchandise_new] {
            return selectedInfosOf(*lastSelectedTank()).merchandise_new <= price;
        };
        confirmWhile(holds, "GARAGE_HAS_BETTER_TANK", {this, &GarageUI::buyTank},
                     DialogModes::DIALOG_YES_MODE);
    } else if (acquisition == Acquisition::SIGN_IN) {
        enterSignInUI(num(REWARD_TYPE::TANK), row.model_id);
    }
}

void GarageUI::buyTank() {
    const DB_TANK_MODEL& row = *lastSelectedTank()->model_db;
    if (!row.only_tank_element) {
        const auto bought = [](uint32_t model_id) { views().createHighLight("tank", 0, model_id); };
        TankManager::instance()->buyTank(row.model_id, {this, bought});
    } else if (const auto kind = TankElementManager::getTankElementByTankModelID(row.model_id)) {
        TankElementManager::instance()->useTankElement(kind->id);
    }
}

void GarageUI::onUseButton_Clicked() { TankManager::instance()->useTank(_scrollbar->chosen()); }

void GarageUI::onSearchButtonClicked() {
    enterMarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE::TANK_PIECE, _scrollbar->chosen());
}
