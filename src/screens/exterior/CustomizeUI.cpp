#include "screens/exterior/CustomizeUI.h"

#include "data/TankData.h"
#include "data/rows/StoreRows.h"
#include "game/garage/PatternDecalManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameManager.h"
#include "lobby/Doors.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "world/TankInfoManager.h"

using Way = GarageManager::Way;

const ScreenLayout CustomizeUI::Layout{LookPage::Layout,
                                       LayoutName{"customize"},
                                       {{"onBuyButton_Clicked", &CustomizeUI::onBuyButton_Clicked},
                                        {"onUseButton_Clicked", &CustomizeUI::onUseButton_Clicked}}};

CustomizeUI::CustomizeUI(TANK_SHOW_TYPE kind) : LookPage(kind) { Layout.load(*this); }

PatternUI::PatternUI() : CustomizeUI(TANK_SHOW_TYPE::PATTERN) {
    hub().signalProfileRefetched.add(this,
                                     [] { lobby().enterTankExteriroUI(num(TANK_EXTERIOR_TYPE::PATTERN)); });
}

// Every pattern that was tried on has left its texture behind.
void PatternUI::dispose() {
    if (ExhibitionUI::instance() && !_models.empty()) {
        const TankInfoManager& infos = *TankInfoManager::instance();
        const TankPatternInfo* kept = infos.getTankPatternInfo(selected());
        infos.removeAllTankPatternCache(kept ? kept->patternMap.value_or("") : "");
    }
    CustomizeUI::dispose();
}

std::vector<const PatternDecalBaseInfo*> CustomizeUI::looks() const {
    std::vector<const PatternDecalBaseInfo*> all;
    const auto add = [&](const auto& looks) {
        for (const auto& look : looks) all.push_back(look.get());
    };
    if (const TankData* tank = TankManager::tankInUse())
        isPattern() ? add(tank->patterns()) : add(tank->decals());
    return all;
}

const PatternDecalBaseInfo* CustomizeUI::lookOf(uint32_t model_id) const {
    const auto all = looks();
    const auto found = std::ranges::find(all, model_id, &LookInfo::modelID);
    return found == all.end() ? nullptr : *found;
}

Ref<SaleInfo> CustomizeUI::saleOf(uint32_t model_id) const {
    return SaleManager::instance()->getSalesMessage(isPattern() ? SALE_TYPE::PATTERN : SALE_TYPE::DECAL,
                                                    model_id);
}

void CustomizeUI::onBuilt() {
    for (const PatternDecalBaseInfo* look : looks()) {
        if (!look->isUsable() && GarageManager::wayOf(*look) == Way::NONE) continue;
        addCard(look->modelID, "pattern_button_" + Labels::addZero(std::ssize(_models) + 2),
                isPattern() ? "pattern" : "decal")
            .showPatternOrDecal(*look);
    }
    GarageManager::instance()->signalSaleAndLock.add(this, &CustomizeUI::updateSaleAndLock);
    SaleManager::instance()->signalSalesChanged.add(this, [this] {
        if (parent()) infoCompare();
    });
    LookPage::onBuilt();
}

void CustomizeUI::beforePlace() {
    updateSaleAndLock();
    if (const TankData* tank = TankManager::tankInUse())
        setdefault(isPattern() ? tank->defaultPatternID() : tank->defaultDecalID(),
                   [this](uint32_t model_id) { return saleOf(model_id) != nullptr; });
}

void CustomizeUI::updateSaleAndLock() {
    for (size_t i = 0; i < _models.size(); ++i) {
        const PatternDecalBaseInfo* look = lookOf(_models[i]);
        if (look && !look->isUsing() && !GarageManager::isUnlock(getType(), _models[i]))
            card(i).find("mask")->setVisible(true);
        card(i).showSale(saleOf(_models[i]).get());
    }
}

void CustomizeUI::showButton() {
    const PatternDecalBaseInfo* look = lookOf(selected());
    if (!look) return;
    using enum SelectedInfos::Status;
    const PriceInfo price = look->nowPriceInfo();
    _use_buy_button->infoCompare({
        .status = look->isUsing()    ? GARAGE_EQUIPPED
                  : look->isUsable() ? GARAGE_NOT_EQUIPPED
                                     : GARAGE_UNPURCHASED,
        .way = GarageManager::wayOf(*look),
        .model_id = look->modelID,
        .level_required = look->levelRequired,
        .rank_required = look->rankRequired,
        .vip_level = look->vip_level,
        .cup_required = look->cupRequired,
        .cup_sub_required = look->cupSubRequired,
        .package_flag = look->packageFlag,
        .merchandise_new = price.number,
        .merchandise_new_type = price.type,
        .useful_life = look->usefullLife,
    });
    updateTime(*look);
}

void CustomizeUI::update(double dt) {
    LookPage::update(dt);
    if (disposed() || _models.empty()) return;
    if (const PatternDecalBaseInfo* look = lookOf(selected())) updateTime(*look);
}

void CustomizeUI::updateTime(const PatternDecalBaseInfo& look) {
    if (!look.isUsable() || look.usefullLife == -1) return;
    const int64_t left = std::max<int64_t>(look.remnantMillisecond(), 0);
    showTimeLeft("GARAGE_TIME_REMAIN", Labels::getShowTimeString(static_cast<double>(left)));
    _use_buy_button->showProgress(look.getPercent(left));
    if (!look.isUsing()) return;
    UIButton2D& renew = _use_buy_button->buy_button();
    if (isPattern() ? GameManager::canRenewCurrentPattern() : GameManager::canRenewCurrentDecal())
        renew.setEnabled(true);
    if (renew.isDisabled()) return;
    const PriceInfo price = look.getRenewalsNowPriceInfo(left);
    _use_buy_button->showCaption(LT(price.number, price.type, "ALIGN_CENTER"));
}

void CustomizeUI::onBuyButton_Clicked() {
    const PatternDecalBaseInfo* look = lookOf(selected());
    if (!look || !_scrollbar->isStopped()) return;
    const PackageManager& packages = *PackageManager::instance();
    const Way way = GarageManager::wayOf(*look);
    if (way == Way::BUY) {
        if (!(isPattern() ? GameManager::hasBetterPattern : GameManager::hasBetterDecal)(selected()))
            return buy();
        const std::string key = isPattern() ? "GARAGE_HAS_BETTER_PATTERN" : "GARAGE_HAS_BETTER_DECAL";
        UIViewManager::instance()->createDialog(key, DialogModes::DIALOG_YES_MODE, "", key,
                                                {.callback1 = {this, &CustomizeUI::buy}});
    } else if (way == Way::PACKAGE) {
        lobby().showExtraPackageDialog(
            *packages.PACKAGE_SHOW_INFO_212->find(&DB_PACKAGE_SHOW_INFO_212::type_id, look->packageFlag));
    } else if (way == Way::SIGN_IN) {
        enterSignInUI(num(look->type()), look->modelID);
    }
}

void CustomizeUI::buy() {
    const Callback<uint32_t> bought{this, [this](uint32_t) {
                                        UIViewManager::instance()->playSound("buy_succeed");
                                        updateSaleAndLock();
                                        infoCompare();
                                    }};
    isPattern() ? PatternManager::instance()->buyPattern(selected(), bought)
                : DecalManager::instance()->buyDecal(selected(), bought);
}

void CustomizeUI::onUseButton_Clicked() {
    if (!_scrollbar->isStopped()) return;
    const Callback<uint32_t> worn{this, [this](uint32_t) { infoCompare(); }};
    isPattern() ? PatternManager::instance()->usePattern(selected(), worn)
                : DecalManager::instance()->useDecal(selected(), worn);
}
