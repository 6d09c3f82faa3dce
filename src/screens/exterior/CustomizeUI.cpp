/*
 * Fills a tab with a card for each pattern or decal that the player owns or can still get, and
 * shows the price, time left and button of the selected one. The kind given to the constructor
 * picks the pattern or the decal side of each call. Cards are listed once when the page is built
 * and again in refresh, while showLooks only brings existing cards and the button area up to date.
 * A click on the buy button leads to another way of getting the look, to a confirmation or
 * straight to the purchase.
 */
#include "screens/exterior/CustomizeUI.h"

#include "data/TankData.h"
#include "game/garage/PatternDecalManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "world/TankInfoManager.h"

using Acquisition = GarageManager::Acquisition;

const ScreenLayout CustomizeUI::Layout{LookPage::Layout,
                                       LayoutName{"customize"},
                                       {{"onBuyButton_Clicked", &CustomizeUI::onBuyButton_Clicked},
                                        {"onUseButton_Clicked", &CustomizeUI::onUseButton_Clicked}}};

CustomizeUI::CustomizeUI(TANK_SHOW_TYPE kind) : LookPage(kind) { Layout.load(*this); }

// Frees the textures of all patterns that were previewed, except for the selected one.
void PatternUI::dispose() {
    // selected() is only asked when there are cards, and the caches are left alone if the page was
    // never built.
    if (ExhibitionUI::instance() && isBuilt() && !_scrollbar->cards().empty()) {
        const TankInfoManager& infos = tankInfos();
        const TankPatternInfo* kept = infos.getTankPatternInfo(selected());
        infos.removeAllTankPatternCache(kept ? kept->patternMap.value_or("") : "");
    }
    CustomizeUI::dispose();
}

// The pointers are borrowed from the tank's data, so use them at once and don't keep them. Without
// a tank in use the result is empty.
std::vector<const PatternDecalBaseInfo*> CustomizeUI::looks() const {
    std::vector<const PatternDecalBaseInfo*> all;
    const auto add = [&](const auto& looks) {
        for (const auto& look : looks) all.push_back(look.get());
    };
    if (const auto tank = OwnedTanks::defaultTank())
        isPattern() ? add(tank->patterns()) : add(tank->decals());
    return all;
}

void CustomizeUI::onBuilt() {
    // The cards are added first, so that the base class's step finds the list already filled.
    listLooks();
    LookPage::onBuilt();
}

void CustomizeUI::listLooks() {
    for (const PatternDecalBaseInfo* look : looks()) {
        // An owned look keeps its card even when it can no longer be acquired.
        if (!look->isUsable() && GarageManager::acquisitionOf(*look) == Acquisition::NONE) continue;
        // The number comes from the cards already added, not from the looks, so skipped looks
        // leave no gap. The first card gets 2, the second 3.
        addCard(look->modelID, "pattern_button_" + Labels::addZero(std::ssize(_scrollbar->cards()) + 2),
                isPattern() ? "pattern" : "decal")
            .showPatternOrDecal(*look);
    }
}

void CustomizeUI::beforePlace() {
    const auto isOnOffer = [this](uint32_t model_id) {
        const PatternDecalBaseInfo* look = patternOrDecal(_kind, model_id);
        return look && look->sale();
    };
    if (const auto tank = OwnedTanks::defaultTank())
        setdefault(isPattern() ? tank->defaultPatternID() : tank->defaultDecalID(), isOnOffer);
}

// Builds the list again only when the player has gained a pattern or decal, so offers that have ended stay
// listed until then.
void CustomizeUI::refresh() {
    const auto isNew = [this](const PatternDecalBaseInfo* look) {
        return look->isUsable() && !_scrollbar->has(look->modelID);
    };
    // Rebuilding waits until the strip is at rest. The condition is tested at each refresh, so a
    // look gained during a scroll is picked up later.
    if (_scrollbar->isAtRest() && std::ranges::any_of(looks(), isNew)) {
        // The selection must be read before the cards are removed, and can be restored only once
        // they are listed again.
        const uint32_t chosen = selected();
        _scrollbar->removeCards();
        listLooks();
        _scrollbar->setTo(chosen);
    }
    LookPage::refresh();
}

void CustomizeUI::showLooks() {
    for (const auto& card : _scrollbar->cards()) {
        const PatternDecalBaseInfo* look = patternOrDecal(_kind, card->id);
        // The mask marks a locked look. Once visible, it stays until the page is opened again.
        if (look && !look->isUsing() && !GarageManager::isUnlock(getType(), card->id))
            card->find("mask")->setVisible(true);
        card->showSale(look ? look->sale().get() : nullptr);
    }
    if (const PatternDecalBaseInfo* look = patternOrDecal(_kind, selected())) showButton(*look);
}

void CustomizeUI::showButton(const PatternDecalBaseInfo& look) {
    using enum SelectedInfos::Status;
    PurchaseArea& area = *_use_buy_button;
    // A life of -1 means that the look never expires. A look that isn't owned has no running time
    // either.
    const bool runsOut = look.isUsable() && look.usefullLife != -1;
    // A look that has just expired would give a negative time, so it counts as 0.
    const int64_t left = std::max<int64_t>(look.remnantMillisecond(), 0);
    if (runsOut && look.isUsing() &&
        (isPattern() ? SaleRules::canRenewCurrentPattern() : SaleRules::canRenewCurrentDecal())) {
        // The renewal price depends on the time that is still left.
        const PriceInfo price = look.getRenewalsNowPriceInfo(left);
        area.offer(PurchaseArea::Button::BUY);
        area.showCaption(LT(price.number, price.type, "ALIGN_CENTER"));
    } else {
        const PriceInfo price = look.nowPriceInfo();
        // Equipped is tested before usable, because a look in use would otherwise be reported as
        // merely owned.
        area.infoCompare({
            .status = look.isUsing()    ? GARAGE_EQUIPPED
                      : look.isUsable() ? GARAGE_NOT_EQUIPPED
                                        : GARAGE_UNPURCHASED,
            .acquisition = GarageManager::acquisitionOf(look),
            .model_id = look.modelID,
            .level_required = look.levelRequired,
            .rank_required = look.rankRequired,
            .vip_level = look.vip_level,
            .cup_required = look.cupRequired,
            .cup_sub_required = look.cupSubRequired,
            .package_flag = look.packageFlag,
            .merchandise_new = price.number,
            .merchandise_new_type = price.type,
            .useful_life = look.usefullLife,
        });
    }
    // The time and the bar follow both branches above, so they also appear while a renewal is
    // offered.
    if (!runsOut) return;
    showTimeLeft("GARAGE_TIME_REMAIN", Labels::getShowTimeString(left));
    area.showProgress(look.getPercent(left));
}

void CustomizeUI::onBuyButton_Clicked() {
    const PatternDecalBaseInfo* look = patternOrDecal(_kind, selected());
    if (!look) return;
    if (GarageManager::acquisitionOf(*look) != Acquisition::BUY) return showWayTo(*look);
    if (!(isPattern() ? OwnedTanks::hasBetterPattern : OwnedTanks::hasBetterDecal)(selected())) return buy();
    // The confirmation dialog shows no price. So it closes if the price has risen, and the page shows the new
    // price.
    const auto holds = [this, price = look->nowPriceInfo().number] {
        // The look is fetched again at each check instead of keeping the pointer from the click.
        // With a price of 100 at the click, 90 or 100 keeps the dialog open, while 120 or a
        // vanished look ends it.
        const PatternDecalBaseInfo* const now = patternOrDecal(_kind, selected());
        return now && now->nowPriceInfo().number <= price;
    };
    confirmWhile(holds, isPattern() ? "GARAGE_HAS_BETTER_PATTERN" : "GARAGE_HAS_BETTER_DECAL",
                 {this, &CustomizeUI::buy}, DialogModes::DIALOG_YES_MODE);
}

void CustomizeUI::buy() {
    // The sound hangs on the manager's callback, not on the click.
    const Callback<uint32_t> bought{this, [](uint32_t) { views().playSound("buy_succeed"); }};
    isPattern() ? PatternManager::instance()->buyPattern(selected(), bought)
                : DecalManager::instance()->buyDecal(selected(), bought);
}

void CustomizeUI::onUseButton_Clicked() {
    isPattern() ? PatternManager::instance()->usePattern(selected())
                : DecalManager::instance()->useDecal(selected());
}
