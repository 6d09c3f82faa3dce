#include "screens/garage/TechnologyUI.h"

#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "lobby/Doors.h"
#include "screens/garage/TechLooks.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/Joined.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "shell/NotifyCenter.h"

using enum TECH_INFO_STATE;

namespace {

TechManager& techs() { return *TechManager::instance(); }

bool isDeveloping(const TechInfo& info) {
    return info.techState() == TECH_STATE_DEVELOPING || info.techState() == TECH_STATE_CAN_ASSIST;
}
bool canPay(const TechInfo& info) {
    return TechManager::canBuyTech(info.costType(), info.type(), info.costNumber());
}

// What most likely brings the player here: work under way, then what he can pay for, then what he has.
uint32_t defaultType() {
    const auto& infos = techs().techInfos();
    for (const auto wanted : std::initializer_list<bool (*)(const TechInfo&)>{
             [](const TechInfo& info) {
                 return isDeveloping(info) || info.techState() == TECH_STATE_CAN_OBTAIN;
             },
             [](const TechInfo& info) { return !info.isMaxLevel() && canPay(info); },
             [](const TechInfo& info) { return info.canEquip(); }}) {
        const auto found = std::ranges::find_if(infos, [&](const auto& info) { return wanted(*info); });
        if (found != infos.end()) return (*found)->type();
    }
    const auto fitted = techs().getTechnologyEquippedList();
    return fitted.empty() ? 0 : fitted.front();
}

LTPieces describe(uint32_t type, const std::vector<SkillNumericalInfo>& numbers) {
    LTValues values;
    for (const auto& number : numbers) {
        const std::string_view place = number.inText;  // "#{SHOW_1}"
        values.emplace(place.substr(2, place.size() - 3),
                       LTValue{number.inTextValue, "T20", {{"ALIGN_LEFT", "COLOR_GREEN"}}});
    }
    return LT(LTString("SKILL_DES_VALUE_" + std::to_string(type)), "T20", {"ALIGN_LEFT", "COLOR_LIGHTKHAKI"},
              values);
}

LTPieces words(const std::string& key, const char* size, const char* color = "COLOR_LIGHTKHAKI") {
    return LT(LTString(key), size, {color, "ALIGN_CENTER"});
}

}  // namespace

class TechCard : public StripCard {
public:
    explicit TechCard(const TechInfo& info, size_t number) : type(info.type()) {
        Layout.build(*this);
        setName("tech_button_" + Labels::addZero(static_cast<int64_t>(number)));
        _icon->setFileName(techPicture(type));
        _name->show(skillName(info));
    }
    static const ScreenLayout Layout;

    // While one level develops no other can begin, but unlocking takes no time.
    void show(const TechInfo& info, bool anotherDevelops) {
        const TECH_INFO_STATE state = info.techState();
        const bool affordable = state != TECH_STATE_RANK_LOCK && info.level() > 1 &&
                                info.level() < info.maxLevel() && canPay(info) &&
                                (info.isLock() || !anotherDevelops);
        const Mark mark = state == TECH_STATE_CAN_OBTAIN ? Mark::READY
                          : affordable                   ? Mark::AFFORDABLE
                                                         : Mark::NONE;
        if (std::exchange(_mark, mark) != mark) showMark(mark);
        _equipped->setVisible(info.equipped);
    }
    const uint32_t type;

private:
    void touchEnded() override {
        StripCard::touchEnded();
        callHandler("onButton_Clicked");
    }

    Mark _mark = Mark::NONE;
    Ref<UIImage2D> _icon;
    Ref<UIText> _name;
    Ref<UIView> _equipped;
};

const ScreenLayout TechCard::Layout{
    XMLResources::TECHNOLOGY.row("sbutton"),
    {{"icon", &TechCard::_icon}, {"model_name_text", &TechCard::_name}, {"equipped", &TechCard::_equipped}}};
const ScreenLayout TechnologyUI::Layout{XMLResources::TECHNOLOGY,
                                        {{"scrollbar", &TechnologyUI::_scrollbar},
                                         {"purchase", &TechnologyUI::_purchase},
                                         {"assist_button", &TechnologyUI::_assist_button},
                                         {"assist_button/text", &TechnologyUI::_assistText},
                                         {"type_text", &TechnologyUI::_assistCaption},
                                         {"levelbutton_left", &TechnologyUI::_left},
                                         {"levelbutton_right", &TechnologyUI::_right},
                                         {"picture", &TechnologyUI::_icon},
                                         {"small_icon/background", &TechnologyUI::_kind},
                                         {"small_icon/icon", &TechnologyUI::_sign},
                                         {"level", &TechnologyUI::_level},
                                         {"name_title", &TechnologyUI::_name},
                                         {"content_text", &TechnologyUI::_description},
                                         {"plan", &TechnologyUI::_parts},
                                         {"show_1", &TechnologyUI::_show_1},
                                         {"show_2", &TechnologyUI::_show_2},
                                         {"onButton_Clicked", &TechnologyUI::onButton_Clicked},
                                         {"onBuyButton_Clicked", &TechnologyUI::onBuyButton_Clicked},
                                         {"onRequestButton_Clicked", &TechnologyUI::onRequestButton_Clicked},
                                         {"onEquipButton_Clicked", &TechnologyUI::onEquipButton_Clicked},
                                         {"onLevelButton_Clicked", &TechnologyUI::onLevelButton_Clicked}}};

TechnologyUI::TechnologyUI() { Layout.load(*this); }

void TechnologyUI::onBuilt() {
    for (const auto& info : techs().getTechnologyList())
        _scrollbar->addCard(make<TechCard>(*info, _scrollbar->cards().size() + 1));
    _scrollbar->onChosen = {this, [this](size_t index) {
                                updateTechnologyUI(static_cast<TechCard&>(*_scrollbar->cards()[index]).type);
                            }};
    liftOverHomeBar(*this);

    techs().signalTechChanged.add(this, &TechnologyUI::updateTechnologyUI);
    techs().signalShowDeveloping.add(this, &TechnologyUI::throwButtonToCenter);
    techs().signalTechPushed.add(this, [this](uint32_t) { showSelected(); });
    techs().signalFitted.add(this, [this](uint32_t off, uint32_t on) {
        if ((on ? on : off) == _selectedType) showSelected();
    });
    hub().signalProfileChanged.add(this, [this](const ProfileChange& change) {
        if (change.kind == ProfileChange::TECH_PART && _selectedType) infoCompare();
    });
    AssistManager::instance()->signalInfoChanged.add(this, &TechnologyUI::showSelected);
    NotifyCenter::instance()->quiteArmy.add(this, &TechnologyUI::showSelected);
    NotifyCenter::instance()->joinArmy.add(this, &TechnologyUI::showSelected);
}

void TechnologyUI::beforePlace() {
    find("content")->setVisible(!_scrollbar->cards().empty());
    if (_scrollbar->cards().empty()) return;
    const size_t index = getInfosIndexByTypeID(lobby().prevSelected.value_or(defaultType()));
    _scrollbar->setToPage(index);
    _scrollbar->onChosen(index);
    updateButtonsUpdateSprite();
}

// --- The selection ---

TechInfo& TechnologyUI::selectedInfo() const {
    return _browsed ? *_browsed : *techs().getThisTechnologyInfo(_selectedType);
}

size_t TechnologyUI::getInfosIndexByTypeID(uint32_t type) const {
    for (const auto& card : _scrollbar->cards()) {
        if (static_cast<TechCard&>(*card).type == type) return card->serialNO;
    }
    return 0;
}

void TechnologyUI::updateTechnologyUI(uint32_t type) {
    if (!techs().getThisTechnologyInfo(type)) return;
    _selectedType = type;
    _browsed = nullptr;
    infoCompare();
}

void TechnologyUI::throwButtonToCenter(uint32_t type) {
    updateTechnologyUI(type);
    _scrollbar->throwToPage(getInfosIndexByTypeID(type));
}

// The strip reports only a change of card. A tap on the selected card returns from browsing its earlier
// levels.
void TechnologyUI::onButton_Clicked(TechCard& card) {
    if (card.type == _selectedType) showSelected();
}

void TechnologyUI::onLevelButton_Clicked(UIButton2D& arrow) {
    const auto record = make<XMO_Tech_Info_techs_tech_info>();
    record->type = _selectedType;
    record->level = &arrow == _left.get() ? selectedInfo().level() - 1 : selectedInfo().level() + 1;
    record->state = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
    const bool present = record->level >= techs().getThisTechnologyInfo(_selectedType)->level();
    _browsed = present ? nullptr : make<TechInfo>(record, false);
    infoCompare();
}

// --- What it shows ---

void TechnologyUI::infoCompare() {
    TechInfo& info = selectedInfo();
    _icon->setFileName(techPicture(info.type()));
    _kind->setFileName(kindPlate(info));
    _sign->setFileName(skillSign(info, "middle"));
    _level->show(LTString("UPGRADE_STAGE") + std::to_string(info.level()));
    _name->show(skillName(info));
    showNumbers(info);
    _left->setEnabled(info.level() > 1);
    _right->setEnabled(bool(_browsed));

    const std::string style =
        GameManager::getImageNumberTypeForRewardType(num(REWARD_TYPE::TECH_PART), info.type());
    _parts->setText(
        joined({LT("", style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_ONLY"}), LT("\n", "T22"),
                LT("X" + std::to_string(hub().getTechPart(info.type())), style,
                   {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_NONE", "NUMBER_MODE_SMALL"})}));

    setBuyButtonsState();
    lobby().prevSelected = info.type();
}

void TechnologyUI::showNumbers(TechInfo& info) {
    SkillInfo& skill = info.skillInfo();
    skill.updateNumerical();
    const auto& shown =
        skill.currentNumericals().empty() ? skill.targetNumericals() : skill.currentNumericals();
    const auto& next = skill.targetNumericals().empty() ? shown : skill.targetNumericals();
    for (size_t i = 0; UIView * line : {_show_1.get(), _show_2.get()}) {
        line->setVisible(i < shown.size());
        if (i < shown.size()) showSkillNumber(*line, shown[i]);
        const bool changes = i < shown.size() && i < next.size() && next[i].value != shown[i].value;
        line->find("arrow")->setVisible(changes);
        line->find<UIText>("sub")->show(changes ? next[i].value : "");
        ++i;
    }
    _show_1->setAlignPointY(_show_1->getAdaptY(shown.size() > 1 ? 0 : 20));
    _description->setText(describe(info.type(), next));
}

// --- The two buttons ---

void TechnologyUI::setBuyButtonsState() {
    using Button = PurchaseArea::Button;
    const TechInfo& info = selectedInfo();
    const auto say = [this](Button button, bool enabled, const LTPieces& caption) {
        _purchase->offer(button, enabled);
        _purchase->showCaption(caption, LTOption::GLOW_BROWNGREEN);
    };
    switch (_shownState = info.techState()) {
        case TECH_STATE_NOT_HAVE:
        case TECH_STATE_CAN_UPGRADE:
        case TECH_STATE_CAN_UNLOCK:
            info.isMaxLevel() ? say(Button::BUY, false, words("UPGRADE_MAX", "T26", "COLOR_LIGHTYELLOW"))
                              : setBuyButtonsUndeveloped(info);
            break;
        case TECH_STATE_DEVELOPING:
            _purchase->offer(Button::BUY);
            break;
        case TECH_STATE_CAN_OBTAIN:
            say(Button::BUY, true, words("UPGRADE_DELIVER", "T30"));
            break;
        case TECH_STATE_RANK_LOCK:
            _purchase->infoCompare({.rank_required = static_cast<uint32_t>(info.rankLockLevel())});
            break;
        case TECH_STATE_IS_UPGRADE:
            say(Button::BUY, false, words("TECH_IS_UPGRADEDE", "T30"));
            break;
        case TECH_STATE_CAN_ASSIST:
            say(Button::HELP, true, words("UPGRADE_REQUEST_DONATE", "T30"));
            break;
    }
    updateBuyButtonState();
    setAssistButton();
}

// Missing money leads into the store, so only missing parts disable the button.
void TechnologyUI::setBuyButtonsUndeveloped(const TechInfo& info) {
    const bool inParts = info.costType() == REWARD_TYPE::TECH_PART;
    const std::string style = GameManager::getImageNumberTypeForRewardType(info.costType(), info.type());
    _purchase->offer(PurchaseArea::Button::BUY, !inParts || canPay(info));
    _purchase->showLine(words(info.isLock() ? "TECHNOLOGY_DEBLOCKING" : "GARAGE_UPGRADE", "T22"));
    if (!inParts) return _purchase->showPrice(info.costNumber(), style);
    _purchase->showCaption(joined(
        {LT(info.costNumber(), style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_NONE"}),
         LT(" ", "T20"),
         LT("", style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"})}));
}

void TechnologyUI::updateBuyButtonState() {
    const TechInfo& info = selectedInfo();
    if (_shownState == TECH_STATE_CAN_ASSIST) _purchase->showTimeLeft(info.leftTime());
    if (_shownState != TECH_STATE_DEVELOPING) return;
    _purchase->showDeveloping(LTString("UPGRADE_FINISH_NOW"), info.leftTime(),
                              int64_t{info.fullTime()} * 1000);
    // In the last second the rule says 0, but finishing is not free yet.
    if (const uint32_t price = info.diamonds()) _purchase->showPrice(price, "number.diamond");
}

void TechnologyUI::setAssistButton() {
    const bool offered = _shownState != TECH_STATE_RANK_LOCK;
    _assist_button->setVisible(offered);
    _purchase->setAlignPointX(offered ? 0 : _purchase->width() / 2);

    const bool mayAsk = AssistManager::instance()->canRequestAssistTech();
    const bool full =
        Corps::id() && mayAsk && TechManager::isFull(*techs().getThisTechnologyInfo(_selectedType));
    _assist_button->setEnabled(!Corps::id() || (mayAsk && !full));
    _assistText->show(LTString(full ? "TECH_PART_FULL" : "REQUSET_TECH_PART_SHORT"));
    updateAssistButton();
}

void TechnologyUI::updateAssistButton() {
    const AssistManager& assist = *AssistManager::instance();
    const bool waits = Corps::id() && assist.maxCanRequestTechPart() && !assist.canRequestAssistTech();
    _assistCaption->setVisible(waits);
    if (waits)
        _assistText->show(Labels::getShowTimeString(static_cast<double>(std::max<int64_t>(0, assist.cd()))));
}

void TechnologyUI::onBuyButton_Clicked() {
    if (!_scrollbar->isStopped()) return;
    const TechInfo& info = selectedInfo();
    const TECH_INFO_STATE state = info.techState();
    if (state <= TECH_STATE_CAN_UNLOCK) return techs().upgradeTech(info.type(), info.level());
    if (state == TECH_STATE_DEVELOPING) return techs().deliverTech(info.type(), info.level());
    if (state == TECH_STATE_CAN_OBTAIN) return techs().obtainTech(info.type(), info.level());
    if (state == TECH_STATE_CAN_ASSIST)
        AssistManager::requestAssistTechPartUpgrade(info.type(), {this, &TechnologyUI::showSelected});
}

void TechnologyUI::onRequestButton_Clicked() {
    if (Corps::id())
        return AssistManager::requestAssistTechPart(_selectedType, {this, &TechnologyUI::showSelected});
    UIViewManager::instance()->createThisDialog(GameStepManager::getAvatar("POPUP_EDA_TECH_SUPPORT_LEGION"));
}

void TechnologyUI::onEquipButton_Clicked() {
    enterFightReady(num(FIGHTREADYUI_TYPE::PARTS), num(FIGHTREADYUI_TYPE::PATTERN), "", 0);
}

// --- Each frame ---

void TechnologyUI::update(double dt) {
    UISprite::update(dt);
    if (disposed() || !techs().getThisTechnologyInfo(_selectedType)) return;
    selectedInfo().techState() == _shownState ? updateBuyButtonState() : setBuyButtonsState();
    updateButtonsUpdateSprite();
    updateAssistButton();
}

void TechnologyUI::updateButtonsUpdateSprite() {
    const bool developing =
        std::ranges::any_of(techs().techInfos(), [](const auto& info) { return isDeveloping(*info); });
    for (const auto& view : _scrollbar->cards()) {
        auto& card = static_cast<TechCard&>(*view);
        if (const auto info = techs().getThisTechnologyInfo(card.type)) card.show(*info, developing);
    }
}
