/*
 * Runs the technology page: a strip of cards selects a technology, refresh() redraws its details,
 * and the main button sends the request that fits its state. The records belong to techs(). The
 * page itself keeps the chosen type and, while an earlier level is viewed, a substitute record in
 * `_browsed`. The details and the main button read the selection through selectedInfo(), which
 * decides between the two, while the request for parts uses the chosen type directly. onBuilt()
 * has to create the cards before beforePlace() can choose one.
 */
#include "screens/garage/TechnologyUI.h"

#include "data/BattleCodes.h"
#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/player/GameStepManager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "screens/garage/TechLooks.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"
#include "ui/core/UIWindow.h"

using enum TECH_INFO_STATE;

namespace {

// TECH_STATE_CAN_ASSIST is a running development too: showButton() shows the time it has left.
bool isDeveloping(const TechInfo& info) {
    return info.techState() == TECH_STATE_DEVELOPING || info.techState() == TECH_STATE_CAN_ASSIST;
}
// Asks for the cost of the level that `info` describes, in the currency of that level.
bool canPay(const TechInfo& info) {
    return TechManager::canBuyTech(info.costType(), info.type(), info.costNumber());
}

// The technology that the player most likely wants to see: one in development, else an affordable one, else
// one that can be equipped.
uint32_t defaultType() {
    const auto& infos = techs().techInfos();
    // The outer loop goes through the wishes and the inner search through the technologies. A
    // technology that meets an earlier wish therefore wins over those that meet a later one,
    // wherever they stand in the list.
    for (const auto wanted : std::initializer_list<bool (*)(const TechInfo&)>{
             [](const TechInfo& info) {
                 return isDeveloping(info) || info.techState() == TECH_STATE_CAN_OBTAIN;
             },
             [](const TechInfo& info) { return !info.isMaxLevel() && canPay(info); },
             [](const TechInfo& info) { return info.canEquip(); }}) {
        const auto found = std::ranges::find_if(infos, [&](const auto& info) { return wanted(*info); });
        if (found != infos.end()) return (*found)->type();
    }
    // No wish was met, so the first equipped technology is taken, or 0 if there is none.
    const auto fitted = techs().getTechnologyEquippedList();
    return fitted.empty() ? 0 : fitted.front();
}

LTPieces describe(uint32_t type, const std::vector<SkillNumericalInfo>& numbers) {
    LTValues values;
    for (const auto& number : numbers) {
        const std::string_view place = number.inText;  // a placeholder, such as "#{SHOW_1}"
        // Cuts off "#{" and "}": "#{SHOW_1}" has 9 characters, so the 6 from index 2 are taken,
        // which are "SHOW_1". The placeholder needs at least two characters, because substr()
        // throws if it starts behind the end.
        values.emplace(place.substr(2, place.size() - 3),
                       LTValue{LTNumber(number.inTextValue), "T20", {{"ALIGN_LEFT", "COLOR_GREEN"}}});
    }
    return LT(LTString("SKILL_DES_VALUE_" + std::to_string(type)), "T20", {"ALIGN_LEFT", "COLOR_LIGHTKHAKI"},
              values);
}

LTPieces words(const std::string& key, const char* size, const char* color = "COLOR_LIGHTKHAKI") {
    return LT(LTString(key), size, {color, "ALIGN_CENTER"});
}

class TechCard : public StripCard {
public:
    // The type becomes the `id` of the card, by which showCards() finds the record again. `number`
    // is used only in the name.
    TechCard(const TechInfo& info, size_t number) : StripCard(info.type()) {
        Layout.build(*this);
        setName("tech_button_" + Labels::addZero(static_cast<int64_t>(number)));
        _icon->setFileName(techPicture(id));
        _name->show(skillName(info));
    }
    static const ScreenLayout Layout;

    // Only one technology can be developed at a time. Unlocking takes no time, so it is
    // possible even while another technology is being developed.
    void show(const TechInfo& info, bool anotherDevelops) {
        const TECH_INFO_STATE state = info.techState();
        const bool affordable = state != TECH_STATE_RANK_LOCK && info.level() > 1 &&
                                info.level() < info.maxLevel() && canPay(info) &&
                                (info.isLock() || !anotherDevelops);
        // READY takes precedence, so a development that can be collected is never hidden behind
        // the hint about money.
        showMark(state == TECH_STATE_CAN_OBTAIN ? Mark::READY : affordable ? Mark::AFFORDABLE : Mark::NONE);
        _equipped->setVisible(info.equipped);
    }

private:
    Ref<UIImage2D> _icon;
    Ref<UIText> _name;
    Ref<UIView> _equipped;
};

const ScreenLayout TechCard::Layout{
    LayoutName{"technology"}.row("sbutton"),
    {{"icon", &TechCard::_icon}, {"model_name_text", &TechCard::_name}, {"equipped", &TechCard::_equipped}}};

}  // namespace

const ScreenLayout TechnologyUI::Layout{LayoutName{"technology"},
                                        {{"scrollbar", &TechnologyUI::_scrollbar},
                                         {"purchase", &TechnologyUI::_purchase},
                                         {"assist_button", &TechnologyUI::_assist_button},
                                         {"assist_button/text", &TechnologyUI::_assistText},
                                         {"type_text", &TechnologyUI::_assistCaption},
                                         {"levelbutton_left", &TechnologyUI::_left},
                                         {"levelbutton_right", &TechnologyUI::_right},
                                         {"picture", &TechnologyUI::_icon},
                                         {"tank", &TechnologyUI::_tank},
                                         {"small_icon/background", &TechnologyUI::_skillBackground},
                                         {"small_icon/icon", &TechnologyUI::_skillIcon},
                                         {"level", &TechnologyUI::_level},
                                         {"name_title", &TechnologyUI::_name},
                                         {"content_text", &TechnologyUI::_description},
                                         {"plan", &TechnologyUI::_parts},
                                         {"show_1", &TechnologyUI::_show_1},
                                         {"show_2", &TechnologyUI::_show_2},
                                         {"onBuyButton_Clicked", &TechnologyUI::onBuyButton_Clicked},
                                         {"onRequestButton_Clicked", &TechnologyUI::onRequestButton_Clicked},
                                         {"onEquipButton_Clicked", &TechnologyUI::onEquipButton_Clicked},
                                         {"onLevelButton_Clicked", &TechnologyUI::onLevelButton_Clicked}}};

TechnologyUI::TechnologyUI() { Layout.load(*this); }

void TechnologyUI::onBuilt() {
    // The size is read before the card is added, so the numbers in the names start at 1.
    for (const auto& info : techs().getTechnologyList())
        _scrollbar->addCard(make<TechCard>(*info, _scrollbar->cards().size() + 1));
    _scrollbar->onChosen = {this, &TechnologyUI::onChosen};
    // Without technologies the content stays hidden, because refresh() then returns before it
    // fills in any details.
    UIView& content = *find("content");
    content.setVisible(!_scrollbar->cards().empty());
    liftOverHomeBar(*this);
    // Makes room for the cards, which liftOverHomeBar() has raised.
    if (uiWindow().isIPHONEX()) content.setAlignPointY(content.alignPointY() - content.getAdaptY(12));
    // The signal carries a type, and its technology becomes the selected one.
    techs().signalShowDeveloping.add(this, [this](uint32_t type) { _scrollbar->choose(type, true); });
}

void TechnologyUI::beforePlace() {
    // The technology viewed last is restored if there is one. defaultType() runs even then, since
    // it is an argument of value_or().
    if (!_scrollbar->cards().empty())
        _scrollbar->choose(lobby().prevSelected.technology.value_or(defaultType()));
}

// --- The selection ---

Ref<TechInfo> TechnologyUI::selectedInfo() const {
    // Once techs() has a different record for the technology, the comparison fails and the current
    // record is shown, although `_browsed` is still set. Nobody has to clear it after an upgrade.
    const auto present = techs().getThisTechnologyInfo(_scrollbar->chosen());
    return _browsed && _browsedFrom == present ? _browsed : present;
}

void TechnologyUI::onChosen() {
    // The browsed level belongs to the technology chosen before. The new choice is stored for the
    // next visit, where beforePlace() reads it.
    _browsed = nullptr;
    lobby().prevSelected.technology = _scrollbar->chosen();
}

void TechnologyUI::onLevelButton_Clicked(UIButton2D& arrow) {
    // techs() is asked only for the current record, so an earlier level is shown through a record
    // made up here, with the neighbouring level and the state of an obtained upgrade.
    const auto record = make<XMO_Tech_Info_techs_tech_info>();
    record->type = _scrollbar->chosen();
    record->level = &arrow == _left.get() ? selectedInfo()->level() - 1 : selectedInfo()->level() + 1;
    record->state = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
    // Arriving at the current level ends the browsing. With a current level of 5, the left arrow
    // makes a record of level 4, and the right arrow then reaches 5 and returns to the real
    // record.
    const bool present = record->level >= techs().getThisTechnologyInfo(record->type)->level();
    _browsed = present ? nullptr : make<TechInfo>(record, false);
    _browsedFrom = techs().getThisTechnologyInfo(record->type);
}

// --- Contents ---

void TechnologyUI::refresh() {
    // The cards are updated even if nothing is selected, so this comes before the early return.
    showCards();
    const auto selected = selectedInfo();
    if (!selected) return;
    TechInfo& info = *selected;
    _icon->setFileName(techPicture(info.type()));
    _tank->setFileName(tankBlueprint(info.type()));
    _skillBackground->setFileName(skillBackground(info));
    _skillIcon->setFileName(skillIcon(info, "middle"));
    _level->show(LTString("UPGRADE_STAGE") + std::to_string(info.level()));
    _name->show(skillName(info));
    showNumbers(info);
    // Keeps onLevelButton_Clicked() from going below level 1. The right arrow works only while an
    // earlier level is viewed, so it can't pass the current one.
    _left->setEnabled(info.level() > 1);
    _right->setEnabled(selected == _browsed);

    const std::string style =
        Rewards::getImageNumberTypeForRewardType(num(REWARD_TYPE::TECH_PART), info.type());
    // The first line holds only the icon of the part, the second the number owned, such as "X12".
    _parts->setText(
        joined({LT("", style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_ONLY"}), LT("\n", "T22"),
                LT("X" + std::to_string(me().getTechPart(info.type())), style,
                   {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_NONE", "NUMBER_MODE_SMALL"})}));

    showButton(info);
    showAssistButton(info);
}

void TechnologyUI::showCards() {
    // Determined once for all cards, since one running development affects the mark of the others.
    const bool developing =
        std::ranges::any_of(techs().techInfos(), [](const auto& info) { return isDeveloping(*info); });
    for (const auto& card : _scrollbar->cards()) {
        // The cast relies on onBuilt() adding nothing but TechCard objects to the strip.
        if (const auto info = techs().getThisTechnologyInfo(card->id))
            static_cast<TechCard&>(*card).show(*info, developing);
    }
}

void TechnologyUI::showNumbers(TechInfo& info) {
    SkillInfo& skill = info.skillInfo();
    // Has to run before the two lists are read.
    skill.updateNumerical();
    // `shown` holds the values on the left, `next` those behind the arrow. If one list is empty,
    // the other stands in for it. Both names then mean the same values, so no arrow appears.
    const auto& shown =
        skill.currentNumericals().empty() ? skill.targetNumericals() : skill.currentNumericals();
    const auto& next = skill.targetNumericals().empty() ? shown : skill.targetNumericals();
    for (size_t i = 0; UIView * line : {_show_1.get(), _show_2.get()}) {
        line->setVisible(i < shown.size());
        if (i < shown.size()) showSkillNumber(*line, shown[i]);
        // With 100 now and 120 next, the line shows 100, the arrow and 120. Equal values, or a
        // value without a counterpart, show no arrow.
        const bool changes = i < shown.size() && i < next.size() && next[i].value != shown[i].value;
        line->find("arrow")->setVisible(changes);
        line->find<UIText>("sub")->show(changes ? LTNumber(next[i].value) : "");
        ++i;
    }
    // A single line is moved by 20, as the second one is hidden. The description uses the next
    // values, not the current ones.
    _show_1->setAlignPointY(_show_1->getAdaptY(shown.size() > 1 ? 0 : 20));
    _description->setText(describe(info.type(), next));
}

// --- The two buttons ---

void TechnologyUI::showButton(const TechInfo& info) {
    using Button = PurchaseArea::Button;
    // For states in which the button carries a plain caption instead of a price.
    const auto say = [this](Button button, bool enabled, const LTPieces& caption) {
        _purchase->offer(button, enabled);
        _purchase->showCaption(caption, LTOption::GLOW_BROWNGREEN);
    };
    // The first three states share a case because each leads to a purchase, unless the highest
    // level is reached. That check exists only here, so the other states show their own caption at
    // any level.
    switch (info.techState()) {
        case TECH_STATE_NOT_HAVE:
        case TECH_STATE_CAN_UPGRADE:
        case TECH_STATE_CAN_UNLOCK:
            return info.isMaxLevel()
                       ? say(Button::BUY, false, words("UPGRADE_MAX", "T26", "COLOR_LIGHTYELLOW"))
                       : showCost(info);
        case TECH_STATE_DEVELOPING:
            // The full time is multiplied by 1000 and the time left is not, so the two getters
            // must differ in unit by that factor. The cast comes first so that the product is
            // computed in 64 bits.
            _purchase->offer(Button::BUY);
            _purchase->showDeveloping(LTString("UPGRADE_FINISH_NOW"), info.leftTime(),
                                      int64_t{info.fullTime()} * 1000);
            return _purchase->showPrice(info.diamonds(), "number.diamond");
        case TECH_STATE_CAN_OBTAIN:
            return say(Button::BUY, true, words("UPGRADE_DELIVER", "T30"));
        case TECH_STATE_RANK_LOCK:
            return _purchase->infoCompare({.rank_required = static_cast<uint32_t>(info.rankLockLevel())});
        case TECH_STATE_IS_UPGRADE:
            return say(Button::BUY, false, words("TECH_IS_UPGRADEDE", "T30"));
        case TECH_STATE_CAN_ASSIST:
            say(Button::HELP, true, words("UPGRADE_REQUEST_DONATE", "T30"));
            return _purchase->showTimeLeft(info.leftTime());
    }
}

// If money is missing, the button leads to the store, so only missing parts disable it.
void TechnologyUI::showCost(const TechInfo& info) {
    const bool inParts = info.costType() == REWARD_TYPE::TECH_PART;
    const std::string style = Rewards::getImageNumberTypeForRewardType(info.costType(), info.type());
    // Enabled for money even if the player has too little of it, but for parts only if there are
    // enough.
    _purchase->offer(PurchaseArea::Button::BUY, !inParts || canPay(info));
    _purchase->showHeading(info.isLock() ? "TECHNOLOGY_DEBLOCKING" : "GARAGE_UPGRADE");
    // A price in money ends here. A price in parts is put together below, as the number followed
    // by a small icon of the part.
    if (!inParts) return _purchase->showPrice(info.costNumber(), style);
    _purchase->showCaption(joined(
        {LT(info.costNumber(), style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_NONE"}),
         LT(" ", "T20"),
         LT("", style, {"ALIGN_CENTER", "NUMBER_COLOR_BLACK", "NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"})}));
}

void TechnologyUI::showAssistButton(const TechInfo& info) {
    const bool offered = info.techState() != TECH_STATE_RANK_LOCK;
    _assist_button->setVisible(offered);
    // With the assist button hidden, the purchase area is shifted by half its own width, and
    // otherwise it returns to 0.
    _purchase->setAlignPointX(offered ? 0 : _purchase->width() / 2);

    const AssistManager& assist = *AssistManager::instance();
    const bool inLegion = Corps::id(), mayAsk = assist.canRequestAssistTech();
    // Uses the technology's current record even while an earlier level is browsed, because the
    // request also goes out for the chosen type.
    const bool full =
        inLegion && mayAsk && TechManager::isFull(*techs().getThisTechnologyInfo(_scrollbar->chosen()));
    // Waiting means that the player may ask at other times but not now. The caption then appears
    // and the button shows the time until the next request.
    const bool waits = inLegion && !mayAsk && assist.maxCanRequestTechPart();
    // Stays enabled for a player without a legion, since the click then leads to
    // onRequestButton_Clicked()'s hint about joining in. In a legion it needs both permission and
    // room for more parts.
    _assist_button->setEnabled(!inLegion || (mayAsk && !full));
    _assistCaption->setVisible(waits);
    _assistText->show(waits ? Labels::getShowTimeString(assist.cd())
                            : LTString(full ? "TECH_PART_FULL" : "REQUSET_TECH_PART_SHORT"));
}

void TechnologyUI::onBuyButton_Clicked() {
    const auto selected = selectedInfo();
    const uint32_t type = selected->type(), level = selected->level();
    const TECH_INFO_STATE state = selected->techState();
    // Depends on the order of the enum: each state up to TECH_STATE_CAN_UNLOCK is sent as an
    // upgrade, so a new state must not be inserted before it carelessly.
    if (state <= TECH_STATE_CAN_UNLOCK) return techs().upgradeTech(type, level);
    if (state == TECH_STATE_DEVELOPING) return techs().deliverTech(type, level);
    if (state == TECH_STATE_CAN_OBTAIN) return techs().obtainTech(type, level);
    // In this state the main button asks the legion for help with the running development. That
    // differs from the assist button, which asks for parts.
    if (state == TECH_STATE_CAN_ASSIST) AssistManager::requestAssistTechPartUpgrade(type);
}

void TechnologyUI::onRequestButton_Clicked() {
    // `Corps::id()` is 0 for a player without a legion, who gets the popup instead of sending a
    // request.
    if (Corps::id()) return AssistManager::requestAssistTechPart(_scrollbar->chosen());
    GameStepManager::showAvatar("POPUP_EDA_TECH_SUPPORT_LEGION");
}

void TechnologyUI::onEquipButton_Clicked() {
    enterFightReady(num(FIGHTREADYUI_TYPE::PARTS), num(FIGHTREADYUI_TYPE::PATTERN), "", 0);
}
