#include "screens/garage/UpgradeUI.h"

#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "lobby/Doors.h"
#include "lobby/ExhibitionCasement.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Strings.h"
#include "screens/garage/SpeedUpView.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/InformationUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "shell/NotifyCenter.h"
#include "world/TankInfoManager.h"

namespace {

using enum UPGRADE_STATUS;
using Button = PurchaseArea::Button;

constexpr LayoutName Document{"upgrade"};
constexpr uint32_t Parts = 5, Stars = 5;
constexpr uint32_t AssistFromSeconds = 3600;
constexpr const char* AnotherIsRunning = "SERVER_ERROR_LESS_UPGRADE_THREAD";
constexpr const char* TextPrefixes[Parts]{"TRACKS_", "ENGINE_", "TURRET_", "BARREL_", "ARMOR_"};

Row<DB_UPGRADE_MAP> rowOf(uint32_t type, uint32_t level) {
    return TankManager::getUpgradeMap().find(&DB_UPGRADE_MAP::upgrade_type, type,
                                             &DB_UPGRADE_MAP::upgrade_level, level);
}
uint32_t maxLevelOf(uint32_t type) {
    const TankData* tank = TankManager::tankInUse();
    return tank ? tank->getUpgradesCount(type) : 1;
}
bool isStarted(uint32_t type) {
    const auto part = hub().getThisUpgrades(type);
    return part && part->is_started();
}
std::optional<uint32_t> discountOn(SALE_TYPE type) {
    for (const auto& sale : SaleManager::instance()->activeMessageOfPromotions()) {
        if (sale->info->sales_type == num(type)) return sale->info->discount;
    }
    return {};
}

class PartCard : public StripCard {
public:
    PartCard(uint32_t type, size_t place) {
        setName("upgrade_button_" + Labels::addZero(static_cast<int64_t>(place) + 1));
        Layout.build(*this);
        _icon->setFileName("/ui/upgradeicon/Upgrade_" + std::to_string(type));
        _title->show(replaceAll(LTString(Labels::getUpgradeNameByTypeId(type)), "\n", ""));
    }
    static const ScreenLayout Layout;

private:
    Ref<UIImage2D> _icon;
    Ref<UIText> _title;
};
const ScreenLayout PartCard::Layout{Document.row("sbutton"),
                                    {{"photo", &PartCard::_icon}, {"model_name_text", &PartCard::_title}}};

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

void UpgradeUI::onBuilt() {
    if (const TankModelInfo* tank = TankInfoManager::instance()->getTankModelInfo(TankManager::modelInUse()))
        lobby().exhibitionCasement()->setLookAt(tank->trackPosition, tank->enginePosition,
                                                tank->turretPosition, tank->gunBarrelPosition,
                                                tank->armorPosition);
    for (const auto& part : GameManager::UPGRADE_TYPE()) {
        if (part->type_id < 1 || part->type_id > Parts || _types.size() == Parts) continue;
        _scrollbar->addCard(make<PartCard>(part->type_id, _types.size()));
        _types.push_back(part->type_id);
    }
    _scrollbar->onChosen = {this, &UpgradeUI::onButton_Clicked};
    liftOverHomeBar(*this);
    placeBesideStatistics(*find("heading"));

    TankManager::instance()->signalUpgradePrice.add(this, &UpgradeUI::onNoticePrice);
    SpeedUpManager::instance()->signalSpedUp.add(this, &UpgradeUI::setdefault);
    SaleManager::instance()->signalActivitiesChanged.add(this, [this] {
        if (parent()) showSelected();
    });
    hub().signalTankTimesChanged.add(this, &UpgradeUI::showSelected);
    NotifyCenter::instance()->quiteArmy.add(this, &UpgradeUI::showSelected);
    NotifyCenter::instance()->joinArmy.add(this, &UpgradeUI::showSelected);
}

// --- What is selected ---

void UpgradeUI::setdefault() {
    if (GameStepManager::isUpgradeBuy() || GameStepManager::isUpgradeDeliver())
        return setButtonToCenter(num(UPGRADE::TURRET));
    // Other pages use `prevSelected` too, so it may hold a number that is no part's.
    if (lobby().prevSelected.value_or(Parts) >= Parts) lobby().prevSelected.reset();
    if (lobby().prevSelected) return setButtonToCenter(*lobby().prevSelected + 1);
    const uint32_t place = lobby().upgradeButtonNumber();
    setButtonToCenter(place < _types.size() ? _types[place] : num(UPGRADE::TRACKS));
}

void UpgradeUI::setButtonToCenter(uint32_t type) {
    const auto card = std::ranges::find(_types, type);
    if (card == _types.end()) return;
    _selectedTypeId = type;
    onNoticePrice();
    _scrollbar->setToPage(static_cast<size_t>(card - _types.begin()));
}

void UpgradeUI::onNoticePrice() {
    _selectedLevel = nextLevel();
    showSelected();
}

void UpgradeUI::onButton_Clicked(size_t index) { setButtonToCenter(_types[index]); }

void UpgradeUI::onLevelButton_Clicked(UIButton2D& button) {
    _selectedLevel = &button == _left.get() ? std::max(_selectedLevel - 1, 2u) : _selectedLevel + 1;
    showSelected();
}

uint32_t UpgradeUI::nextLevel() const {
    return std::min(hub().getThisUpgradesLevel(_selectedTypeId) + 1, maxLevelOf(_selectedTypeId));
}

int64_t UpgradeUI::finishTime() const { return SpeedUpManager::getPartFinishTime(_selectedTypeId); }

UPGRADE_STATUS UpgradeUI::checkState() const {
    if (_selectedLevel != hub().getThisUpgradesLevel(_selectedTypeId) + 1) return EQUIPPED;
    if (!isStarted(_selectedTypeId)) return UNDEVELOPED;
    const bool canAssist = !hub().getThisUpgrades(_selectedTypeId)->xmo->is_assisted && Corps::id() &&
                           SpeedUpManager::getPartFinishFullTime(_selectedTypeId) >= AssistFromSeconds &&
                           finishTime() > 0;
    return canAssist ? CAN_ASSIST : DEVELOPING;
}

// --- What it shows ---

void UpgradeUI::showSelected() {
    _selectedLevel = std::min(_selectedLevel, nextLevel());
    const auto upgrade = rowOf(_selectedTypeId, _selectedLevel);
    _level->setVisible(upgrade != nullptr);
    if (!upgrade) return;
    lobby().exhibitionCasement()->setCameraPosition(ExhibitionCasement::UPGRADE, _selectedTypeId - 1);
    lobby().prevSelected = _selectedTypeId - 1;
    showLevel(*upgrade);
    setButtonsState(*upgrade);
    if (auto* information = InformationUI::instance())
        information->infoCompare(
            totalStats(static_cast<int32_t>(_selectedLevel), static_cast<int32_t>(_selectedTypeId) + 1),
            totalStats());
    setTankRate();
}

void UpgradeUI::showLevel(const DB_UPGRADE_MAP& upgrade) {
    _left->setEnabled(_selectedLevel > 2);
    _right->setEnabled(_selectedLevel < nextLevel());
    const uint32_t step = std::max(_selectedLevel, 2u) - 2;  // five of them make a tier
    for (uint32_t star = 0; star < Stars; ++star)
        _level->find("star_" + std::to_string(star + 1))->setVisible(star <= step % Stars);
    _upgradeIcon->setFileName("/ui/upgradeicon/" + replaceFirst(upgrade.resource_conf, ".png", ""));
    const std::string prefix = TextPrefixes[_selectedTypeId - 1], tier = std::to_string(step / Stars + 1);
    _name->show(LTString(prefix + "UPGRADE_L" + tier));
    _introduction->show(LTString(prefix + "DES_L" + tier));
    _stage->showIn(hub().playerLevel() >= upgrade.role_level_required ? "COLOR_GREEN" : "COLOR_RED",
                   LTString("UPGRADE_STAGE") + std::to_string(_selectedLevel - 1));
}

void UpgradeUI::setButtonsState(const DB_UPGRADE_MAP& upgrade) {
    PurchaseArea& area = *_use_buy_button;
    const auto caption = [](const std::string& text, const char* color = "COLOR_LIGHTKHAKI") {
        return LT(text, "T26", {color, "ALIGN_CENTER"});
    };
    switch (_status = checkState()) {
        case UNDEVELOPED:
            area.offer(Button::USE, hub().playerLevel() >= upgrade.role_level_required);
            if (area.use_button().isDisabled())
                area.showWarning(caption(LTString("UPGRADE_REQUIRED") + LTString("TOP_LVL") +
                                             std::to_string(upgrade.role_level_required),
                                         "COLOR_RED"));
            else  // the hall charges fund, whatever the row says of diamonds
                area.showPrice(TankManager::getUpgradeFund(upgrade.price_fund), "number.fund");
            area.showLine(caption(LTString("GARAGE_UPGRADE")));
            return area.showSale(discountOn(SALE_TYPE::UPGRADE));
        case DEVELOPING:
            area.offer(Button::BUY);
            area.showCaption(caption(LTString("HUD_SPEED_UP"), "COLOR_WHITE"), LTOption::GLOW_BLACK);
            area.showSale(discountOn(SALE_TYPE::DELIVERNOW));
            return updateDevelopingState();
        case EQUIPPED:
            area.offer(Button::BUY, false);
            if (_selectedLevel == maxLevelOf(_selectedTypeId))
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
    const uint32_t percent = std::min(Rates::getTankUpgradeRate(TankManager::modelInUse()), 100u);
    _rate->setValue(percent / 100.0);
    _rateText->show(LTString("CP_UPGRADERATE") + std::to_string(percent) + "%  (" +
                    std::to_string(Rates::getCurrentTankUpgradeRate()) + " / " +
                    std::to_string(Rates::getCurrentTankUpgradeMaxRate()) + ")");
}

// --- Each frame ---

void UpgradeUI::update(double dt) {
    UISprite::update(dt);
    if (disposed()) return;
    _use_buy_button->updateButtonHL(!GameStepManager::isUpgradeDeliverComplete(), dt);
    updateButtonsUpdateSprite();
    if (_status == DEVELOPING) updateDevelopingState();
    if (_status == CAN_ASSIST)
        finishTime() > 0 ? _use_buy_button->showTimeLeft(finishTime()) : showSelected();
}

void UpgradeUI::updateButtonsUpdateSprite() {
    using enum StripCard::Mark;
    const auto runs = [](uint32_t type) {
        return isStarted(type) && SpeedUpManager::getPartFinishTime(type) > 0;
    };
    const bool busy = std::ranges::any_of(_types, runs);
    const auto markOf = [&](uint32_t type) {
        if (isStarted(type)) return runs(type) ? NONE : READY;
        const uint32_t level = hub().getThisUpgradesLevel(type);
        const auto next = busy || level >= maxLevelOf(type) ? nullptr : rowOf(type, level + 1);
        return next && hub().fund() >= Amount(TankManager::getUpgradeFund(next->price_fund)) ? AFFORDABLE
                                                                                             : NONE;
    };
    for (size_t i = 0; i < _types.size(); ++i) _scrollbar->cards()[i]->showMark(markOf(_types[i]));
}

void UpgradeUI::updateDevelopingState() {
    const int64_t left = finishTime();
    _use_buy_button->showDeveloping("", left,
                                    int64_t{SpeedUpManager::getPartFinishFullTime(_selectedTypeId)} * 1000);
    if (!GameStepManager::isUpgradeDeliver()) return;
    if (left <= 0) return GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::LEAD_TO_CLICK_RECEIVE);
    if (const int32_t price = GameManager::getUpgradeDiamonds(left / 1000); price > 0)
        _use_buy_button->showPrice(static_cast<uint32_t>(price), "number.diamond");
}

// --- Its buttons ---

void UpgradeUI::lockExceptBy(std::string_view) { _use_buy_button->lockExceptByButtons(); }

void UpgradeUI::onUseButton_Clicked() {
    if (_scrollbar->isStopped())
        buy(UPGRADE::CURRENCY_FUND,
            TankManager::getUpgradeFund(rowOf(_selectedTypeId, _selectedLevel)->price_fund));
}

void UpgradeUI::onBuyButton_Clicked() {
    if (!_scrollbar->isStopped()) return;
    if (GameStepManager::isUpgradeDeliver() || finishTime() <= 0) return buy(UPGRADE::CURRENCY_MONEY, 0);
    openDialog<SpeedUpView>(_selectedTypeId);
}

void UpgradeUI::onAssistButton_Clicked() {
    if (Corps::id())
        AssistManager::requestAssistUpgrade(TankManager::modelInUse(), _selectedTypeId,
                                            {this, &UpgradeUI::showSelected});
}

void UpgradeUI::buy(UPGRADE payType, uint32_t number) {
    TankManager::instance()->buyUpgrade(_selectedTypeId, payType, number,
                                        {this, &UpgradeUI::onBuyUpgradeSucceed},
                                        {this, &UpgradeUI::onBuyUpgradeFailed});
}

void UpgradeUI::onBuyUpgradeSucceed() {
    UIViewManager::instance()->playSound("buy_succeed");
    GameStepManager::instance()->enterGameStepByBuyUpgradeSucceed();
}

void UpgradeUI::onBuyUpgradeFailed(const std::string& key) {
    if (key != AnotherIsRunning) return;
    const auto running = std::ranges::find_if(_types, isStarted);
    const uint32_t type = running == _types.end() ? _selectedTypeId : *running;
    UIViewManager::instance()->createDialog(
        key, DialogModes::ALERT_MODE, "", key,
        {.style = DialogModes::STYLE_NONE, .callback1 = {this, [this, type] { setButtonToCenter(type); }}});
}
