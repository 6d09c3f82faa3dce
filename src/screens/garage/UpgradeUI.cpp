/*
 * Runs the page on which the parts of the tank in use are upgraded. A card selects the part, and
 * `_browsedLevel` and nextLevel() together give the level on view. From these checkState() derives
 * what the purchase area offers. refresh() redraws everything, and a press on the button leads to
 * buy(), to a request to the legion or to the speed-up dialog. A purchase reports back through
 * onBuyUpgradeSucceed() or onBuyUpgradeFailed(). Type ids must lie between 1 and 5, since the id
 * less 1 serves as an index.
 */
#include "screens/garage/UpgradeUI.h"

#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionCasement.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Strings.h"
#include "screens/garage/SpeedUpView.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/InformationUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "world/TankInfoManager.h"

namespace {

using enum UPGRADE_STATUS;
using Button = PurchaseArea::Button;

constexpr LayoutName Document{"upgrade"};
constexpr uint32_t Parts = 5, Stars = 5;
// Compared with the full time of a development, not with the time left: only parts that take an
// hour or more qualify for help.
constexpr uint32_t AssistFromSeconds = 3600;
// The error key that onBuyUpgradeFailed() reacts to. It also serves as the text key of the alert.
constexpr const char* AnotherIsRunning = "SERVER_ERROR_LESS_UPGRADE_THREAD";
// Indexed by type id less 1, so type 3 uses "TURRET_". The order must not change.
constexpr const char* TextPrefixes[Parts]{"TRACKS_", "ENGINE_", "TURRET_", "BARREL_", "ARMOR_"};

// Returns null if the table has no such level, which callers have to expect.
Row<DB_UPGRADE_MAP> rowOf(uint32_t type, uint32_t level) {
    return TankManager::getUpgradeMap().find(&DB_UPGRADE_MAP::upgrade_type, type,
                                             &DB_UPGRADE_MAP::upgrade_level, level);
}
// Without a tank the result is 1, which also limits nextLevel() to 1.
uint32_t maxLevelOf(uint32_t type) {
    const auto tank = OwnedTanks::defaultTank();
    return tank ? tank->getUpgradesCount(type) : 1;
}
bool isStarted(uint32_t type) {
    const auto part = ownedTanks().getThisUpgrades(type);
    return part && part->is_started();
}
// Returns the discount of the first active sale of this type, even if others follow. No value
// means that there is no sale.
std::optional<uint32_t> discountOn(SALE_TYPE type) {
    for (const auto& sale : sales().activeMessageOfPromotions()) {
        if (sale->info->sales_type == num(type)) return sale->info->discount;
    }
    return {};
}

class PartCard : public StripCard {
public:
    PartCard(uint32_t type, size_t place) : StripCard(type) {
        setName("upgrade_button_" + Labels::addZero(static_cast<int64_t>(place) + 1));
        Layout.build(*this);
        _icon->setFileName("/ui/upgradeicon/Upgrade_" + std::to_string(type));
        // Line breaks are taken out of the name so that they don't split it on the card.
        _title->show(replaceAll(LTString(Labels::getUpgradeNameByTypeId(type)), "\n", ""));
    }
    static const ScreenLayout Layout;

private:
    Ref<UIImage2D> _icon;
    Ref<UIText> _title;
};
const ScreenLayout PartCard::Layout{Document.row("sbutton"),
                                    {{"photo", &PartCard::_icon}, {"model_name_text", &PartCard::_title}}};

// Returns the index of the part that is selected at first: one in development, else an affordable one, else
// one that is not complete.
uint32_t upgradeButtonNumber() {
    using Id = std::optional<uint32_t>;
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return 0;
    // The result is an index into this list, but beforePlace() uses it for the cards. Both
    // therefore have to be in the same order.
    const auto& parts = tank->upgrades();
    // Returns the index of the first part that meets the condition, or no value.
    const auto first = [&](const auto& holds) -> Id {
        const auto found = std::ranges::find_if(parts, [&](const auto& part) { return holds(*part); });
        return found == parts.end() ? Id() : static_cast<uint32_t>(found - parts.begin());
    };
    if (const Id running = first([](const UpgradeInfo& part) { return part.is_started(); })) return *running;
    if (ownedTanks().canShowFundsEnough && ownedTanks().fundsEnoughUpgradeID)
        return *ownedTanks().fundsEnoughUpgradeID;
    const auto& types = GameTables::UPGRADE_TYPE();
    // Goes through the types in the order of the table, so that order, not the order of the tank's
    // parts, decides which incomplete part comes first.
    for (const auto& type : types) {
        const Id open = first([&](const UpgradeInfo& part) {
            return part.type == type->type_id && part.level() != tank->getUpgradesCount(part.type);
        });
        if (open) return *open;
    }
    // Everything is complete, so the part of the table's first type is chosen. The check for an
    // empty table protects `types[0]`.
    return first([&](const UpgradeInfo& part) { return !types.empty() && part.type == types[0]->type_id; })
        .value_or(0);
}

}  // namespace

const ScreenLayout UpgradeUI::Layout{Document,
                                     {
                                         {"scrollbar", &UpgradeUI::_scrollbar},
                                         {"use_buy_button", &UpgradeUI::_use_buy_button},
                                         {"level", &UpgradeUI::_level},
                                         {"name_text", &UpgradeUI::_name},
                                         {"introduction_text", &UpgradeUI::_introduction},
                                         {"level_text", &UpgradeUI::_stage},
                                         {"level_icon", &UpgradeUI::_upgradeIcon},
                                         {"levelbutton_left", &UpgradeUI::_left},
                                         {"levelbutton_right", &UpgradeUI::_right},
                                         {"Streng/info_text", &UpgradeUI::_rateText},
                                         {"Streng/mask", &UpgradeUI::_rate},
                                         {"onLevelButton_Clicked", &UpgradeUI::onLevelButton_Clicked},
                                         {"onUseButton_Clicked", &UpgradeUI::onUseButton_Clicked},
                                         {"onBuyButton_Clicked", &UpgradeUI::onBuyButton_Clicked},
                                         {"onAssistButton_Clicked", &UpgradeUI::onAssistButton_Clicked},
                                     }};

UpgradeUI::UpgradeUI() { Layout.load(*this); }

// The positions are passed in the order of the type ids, from tracks to armor. onButton_Clicked()
// relies on this when it gives the camera the id less 1.
void UpgradeUI::onBuilt() {
    if (const TankModelInfo* tank = tankInfos().getTankModelInfo(OwnedTanks::defaultTankId()))
        lobby().exhibitionCasement()->setLookAt(tank->trackPosition, tank->enginePosition,
                                                tank->turretPosition, tank->gunBarrelPosition,
                                                tank->armorPosition);
    for (const auto& part : GameTables::UPGRADE_TYPE()) {
        const size_t place = _scrollbar->cards().size();
        // Keeps out type ids for which there is no entry in TextPrefixes, and stops after five
        // cards.
        if (part->type_id >= 1 && part->type_id <= Parts && place < Parts)
            _scrollbar->addCard(make<PartCard>(part->type_id, place));
    }
    _scrollbar->onChosen = {this, &UpgradeUI::onButton_Clicked};
    liftOverHomeBar(*this);
    placeBesideStatistics(*find("heading"), find("Streng").get());
}

void UpgradeUI::becameCurrent() { GameStepManager::setTipsForGameStep(); }

void UpgradeUI::afterPlace() {
    // On the way to the second battle of the tutorial, the back button is the only way out through
    // the top bar.
    if (GameStepManager::isToSecondBattle() && lobby().topBar()) lobby().topBar()->lockExceptByBackButton();
}

// --- Selection ---

void UpgradeUI::beforePlace() {
    // These tutorial steps are about the turret, so they override both the part viewed last and
    // the default.
    if (GameStepManager::isUpgradeBuy() || GameStepManager::isUpgradeDeliver())
        return _scrollbar->choose(num(UPGRADE::TURRET));
    if (const auto part = lobby().prevSelected.part) return _scrollbar->choose(*part);
    const uint32_t place = upgradeButtonNumber();
    const auto& cards = _scrollbar->cards();
    _scrollbar->choose(place < cards.size() ? cards[place]->id : 0);
}

uint32_t UpgradeUI::selectedTypeId() const { return _scrollbar->chosen(); }

void UpgradeUI::onButton_Clicked() {
    // 0 means that no earlier level is viewed. A level browsed for the previous part must not
    // carry over to this one.
    _browsedLevel = 0;
    lobby().prevSelected.part = selectedTypeId();
    lobby().exhibitionCasement()->setCameraPosition(ExhibitionCasement::UPGRADE, selectedTypeId() - 1);
}

void UpgradeUI::onLevelButton_Clicked(UIButton2D& button) {
    // The left arrow stops at 2, the lowest level that showLevel() presents, as stage 1.
    const uint32_t level = &button == _left.get() ? std::max(selectedLevel() - 1, 2u) : selectedLevel() + 1;
    // Reaching the next level stores 0 instead of its number, so the page moves on by itself when
    // the part's level rises. With a part at level 6, the left arrow stores 6, and the right arrow
    // then reaches 7 and stores 0.
    _browsedLevel = level < nextLevel() ? level : 0;
}

uint32_t UpgradeUI::nextLevel() const {
    // A part at its highest level has no next one, so the highest level itself is returned: level
    // 10 of 10 gives 10, not 11.
    return std::min(ownedTanks().getThisUpgradesLevel(selectedTypeId()) + 1, maxLevelOf(selectedTypeId()));
}

uint32_t UpgradeUI::selectedLevel() const { return _browsedLevel ? _browsedLevel : nextLevel(); }

int64_t UpgradeUI::finishTime() const { return SpeedUpManager::getPartFinishTime(selectedTypeId()); }

UPGRADE_STATUS UpgradeUI::checkState() const {
    // Only the level right above the part's own can be developed. Earlier levels and a complete
    // part, where nextLevel() equals the own level, both count as equipped.
    if (selectedLevel() != ownedTanks().getThisUpgradesLevel(selectedTypeId()) + 1) return EQUIPPED;
    if (!isStarted(selectedTypeId())) return UNDEVELOPED;
    // The part can be dereferenced here because isStarted() has just found it. Help is offered
    // once per development, only in a legion, and only while time is left.
    const bool canAssist = !ownedTanks().getThisUpgrades(selectedTypeId())->xmo->is_assisted && Corps::id() &&
                           SpeedUpManager::getPartFinishFullTime(selectedTypeId()) >= AssistFromSeconds &&
                           finishTime() > 0;
    return canAssist ? CAN_ASSIST : DEVELOPING;
}

// --- Contents ---

void UpgradeUI::refresh() {
    _use_buy_button->flashes = !GameStepManager::isUpgradeDeliverComplete();
    showCards();
    setTankRate();
    // Without a row for the level there is nothing to describe, so the whole level view is hidden
    // and the old contents stay unused.
    const auto upgrade = rowOf(selectedTypeId(), selectedLevel());
    _level->setVisible(upgrade != nullptr);
    if (!upgrade) return;
    showLevel(*upgrade);
    setButtonsState(*upgrade);
    // Compares the statistics at the selected level with the present ones.
    InformationUI::compare(
        *this, totalStats(static_cast<int32_t>(selectedLevel()), static_cast<int32_t>(selectedTypeId()) + 1),
        totalStats());
}

void UpgradeUI::showLevel(const DB_UPGRADE_MAP& upgrade) {
    _level->find("next_stage")->setVisible(checkState() != EQUIPPED);
    _left->setEnabled(selectedLevel() > 2);
    _right->setEnabled(selectedLevel() < nextLevel());
    // Counts from 0. Each tier has five steps, which are shown as stars.
    const uint32_t step = std::max(selectedLevel(), 2u) - 2;
    // Level 9 is step 7, and 7 % 5 = 2 lights the first three stars. Level 2 is step 0 and lights
    // one.
    for (uint32_t star = 0; star < Stars; ++star)
        _level->find("star_" + std::to_string(star + 1))->setVisible(star <= step % Stars);
    _upgradeIcon->setFileName("/ui/upgradeicon/" + replaceFirst(upgrade.resource_conf, ".png", ""));
    // Five steps make a tier, so step 7 belongs to tier 7 / 5 + 1 = 2 and uses the texts that end
    // in "L2".
    const std::string prefix = TextPrefixes[selectedTypeId() - 1], tier = std::to_string(step / Stars + 1);
    _name->show(LTString(prefix + "UPGRADE_L" + tier));
    _introduction->show(LTString(prefix + "DES_L" + tier));
    // The stage is one less than the level, since level 2 is the first upgrade. Red tells that the
    // player's own level is too low for it.
    _stage->showIn(me().playerLevel() >= upgrade.role_level_required ? "COLOR_GREEN" : "COLOR_RED",
                   LTString("UPGRADE_STAGE") + std::to_string(selectedLevel() - 1));
}

void UpgradeUI::setButtonsState(const DB_UPGRADE_MAP& upgrade) {
    PurchaseArea& area = *_use_buy_button;
    const auto caption = [](const std::string& text, const char* color = "COLOR_LIGHTKHAKI") {
        return LT(text, "T26", {color, "ALIGN_CENTER"});
    };
    switch (checkState()) {
        case UNDEVELOPED:
            // The button's disabled state is read again in the next line, where it decides between
            // the warning and the price.
            area.offer(Button::USE, me().playerLevel() >= upgrade.role_level_required);
            if (area.use_button().isDisabled())
                area.showWarning(caption(LTString("UPGRADE_REQUIRED") + LTString("TOP_LVL") +
                                             std::to_string(upgrade.role_level_required),
                                         "COLOR_RED"));
            else  // the game server charges funds, even if the row has a price in diamonds
                area.showPrice(TankManager::getUpgradeFund(upgrade.price_fund), "number.fund");
            area.showLine(caption(LTString("GARAGE_UPGRADE")));
            return area.showSale(discountOn(SALE_TYPE::UPGRADE));
        case DEVELOPING:
            return showDeveloping();
        case EQUIPPED:
            area.offer(Button::BUY, false);
            // A browsed earlier level is below the maximum, so reaching it in this state means
            // that the part is complete.
            if (selectedLevel() == maxLevelOf(selectedTypeId()))
                return area.showCaption(caption(LTString("UPGRADE_MAX")), LTOption::GLOW_BROWNGREEN);
            return area.showCaption(caption(LTString("UPGRADE_EQUIPED")));
        case CAN_ASSIST:
            area.offer(Button::HELP);
            area.showDarkCaption(caption(LTString("UPGRADE_REQUEST_DONATE"), "COLOR_BROWNGREEN"));
            return area.showTimeLeft(finishTime());
    }
}

void UpgradeUI::setTankRate() {
    using Rates = ComposedPatternManager;
    // The cap keeps the bar's value between 0 and 1 and applies to the printed percentage too. The
    // two counts in brackets are printed as they are.
    const uint32_t percent = std::min(Rates::getTankUpgradeRate(OwnedTanks::defaultTankId()), 100u);
    // The divisor is a floating-point number because 45 / 100 would be 0 in integers.
    _rate->setValue(percent / 100.0);
    _rateText->show(LTString("CP_UPGRADERATE") + std::to_string(percent) + "%  (" +
                    std::to_string(Rates::getCurrentTankUpgradeRate()) + " / " +
                    std::to_string(Rates::getCurrentTankUpgradeMaxRate()) + ")");
}

void UpgradeUI::showCards() {
    using enum StripCard::Mark;
    // A development that has used up its time is started but no longer runs. Its card is marked
    // READY, and it doesn't keep other parts from being marked AFFORDABLE.
    const auto runs = [](uint32_t type) {
        return isStarted(type) && SpeedUpManager::getPartFinishTime(type) > 0;
    };
    const auto& cards = _scrollbar->cards();
    const bool busy = std::ranges::any_of(cards, runs, &StripCard::id);
    const auto markOf = [&](uint32_t type) {
        if (isStarted(type)) return runs(type) ? NONE : READY;
        const uint32_t level = ownedTanks().getThisUpgradesLevel(type);
        // No price is looked up while a part is running, because a second one can't be developed
        // beside it, nor for a complete part, which has no next level.
        const auto next = busy || level >= maxLevelOf(type) ? nullptr : rowOf(type, level + 1);
        return next && me().fund() >= Amount(TankManager::getUpgradeFund(next->price_fund)) ? AFFORDABLE
                                                                                            : NONE;
    };
    for (const auto& card : cards) card->showMark(markOf(card->id));
}

void UpgradeUI::showDeveloping() {
    PurchaseArea& area = *_use_buy_button;
    const int64_t left = finishTime();
    area.offer(Button::BUY);
    // The time left is already in thousandths of a second, while the full time is in seconds: 3600
    // becomes 3600000. The cast comes first so that the product is computed in 64 bits.
    area.showDeveloping("", left, int64_t{SpeedUpManager::getPartFinishFullTime(selectedTypeId())} * 1000);
    // With the time used up there is nothing to speed up, so neither sale nor price is shown, and
    // the button delivers the part.
    if (left <= 0) return;
    area.showSale(discountOn(SALE_TYPE::DELIVERNOW));
    if (GameStepManager::isUpgradeDeliver())  // the tutorial skips the dialog with the other ways to speed up
        area.showPrice(SpeedUpManager::finishPrice(left), "number.diamond");
    else
        area.showCaption(LT(LTString("HUD_SPEED_UP"), "T26", {"COLOR_WHITE", "ALIGN_CENTER"}),
                         LTOption::GLOW_BLACK);
}

void UpgradeUI::update(double dt) {
    UISprite::update(dt);
    // disposed() is checked after the base class has been updated, so that the selection is not
    // read if the page was closed during that call. The step is logged only when the part is ready
    // to be received.
    if (!disposed() && GameStepManager::isUpgradeDeliver() && isStarted(selectedTypeId()) &&
        finishTime() <= 0)
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::LEAD_TO_CLICK_RECEIVE);
}

// --- Buttons ---

void UpgradeUI::lockExceptBy(std::string_view) { _use_buy_button->lockExceptByButtons(); }

void UpgradeUI::onUseButton_Clicked() {
    // Relies on refresh() having found the row of this level before it offered the button, so the
    // lookup is not checked again.
    buy(UPGRADE::CURRENCY_FUND,
        TankManager::getUpgradeFund(rowOf(selectedTypeId(), selectedLevel())->price_fund));
}

void UpgradeUI::onBuyButton_Clicked() {
    // A finished part is delivered with an amount of 0. The tutorial takes the same path while
    // time is still left, where the page already shows the price. Otherwise the dialog offers the
    // ways to speed up.
    if (GameStepManager::isUpgradeDeliver() || finishTime() <= 0) return buy(UPGRADE::CURRENCY_MONEY, 0);
    openDialog<SpeedUpView>(selectedTypeId());
}

void UpgradeUI::onAssistButton_Clicked() {
    if (Corps::id()) AssistManager::requestAssistUpgrade(OwnedTanks::defaultTankId(), selectedTypeId());
}

// Both ways to pay end here, so the handlers below serve starting an upgrade as well as finishing
// one.
void UpgradeUI::buy(UPGRADE payType, uint32_t number) {
    TankManager::instance()->buyUpgrade(selectedTypeId(), payType, number,
                                        {this, &UpgradeUI::onBuyUpgradeSucceed},
                                        {this, &UpgradeUI::onBuyUpgradeFailed});
}

void UpgradeUI::onBuyUpgradeSucceed() {
    views().playSound("buy_succeed");
    // Lets the tutorial move on, which is tied to success and not to the press of the button.
    gameSteps().enterGameStepByBuyUpgradeSucceed();
}

void UpgradeUI::onBuyUpgradeFailed(const std::string& key) {
    // Other errors are not handled on this page.
    if (key != AnotherIsRunning) return;
    const auto& cards = _scrollbar->cards();
    // Finds the part that blocks the purchase. If none is marked as started, the alert leads back
    // to the selected part.
    const auto running = std::ranges::find_if(cards, isStarted, &StripCard::id);
    const uint32_t type = running == cards.end() ? selectedTypeId() : (*running)->id;
    // `type` is captured by value because the callback runs after this method has returned.
    alert(key, {this, [this, type] { _scrollbar->choose(type); }});
}
