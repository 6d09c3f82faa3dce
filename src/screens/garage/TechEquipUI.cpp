/*
 * Shows the slots of the tank in use, the technology in the selected slot and a list of
 * technologies, and turns a click on a list row into a request to equip, replace or unload. The
 * constructor creates the slots and rows once, and refresh() then only updates them. The equipped
 * technologies belong to techs(): the `type` of a slot is a copy that fillSlots() brings back in
 * line before the slots are drawn. A click changes only the selection here, so a slot gets its new
 * contents at a later refresh().
 */
#include "screens/garage/TechEquipUI.h"

#include "data/TankData.h"
#include "data/TechInfo.h"
#include "data/rows/TankRows.h"
#include "game/garage/TechManager.h"
#include "game/player/OwnedTanks.h"
#include "screens/garage/TechLooks.h"
#include "screens/kit/Kit.h"

namespace {

// A slot with its gap takes 91, so three slots need 3 * 91 - 10 = 263 of the 300. Four would need
// 354 and no longer fit.
constexpr int StripWidth = 300, SlotWidth = 81, SlotGap = 10, MaxSlots = 3;

}  // namespace

class TechSlot : public UIButton2D {
public:
    TechSlot(bool active, int number) : active(active) {
        (active ? Active : Passive).build(*this);
        setName((active ? "active_" : "unactive_") + std::to_string(number));
    }
    static const ScreenLayout Active, Passive;

    // A null `info` means an empty slot, in which `_add` takes the place of the icon.
    void show(const TechInfo* info) {
        _add->setVisible(!info);
        _icon->setVisible(info);
        if (info) _icon->setFileName(skillIcon(*info, "big"));
    }
    const bool active;
    uint32_t type = 0;  // the technology in the slot; 0: empty

private:
    Ref<UIImage2D> _add, _icon;
};

class TechEquipListUI : public UIViewContainer2D {
public:
    explicit TechEquipListUI(const TechInfo& info) : type(info.type()), _active(isActive(info)) {
        Layout.build(*this);
        setName("tech_list_" + std::to_string(type));
        _background->setFileName(skillBackground(info));
        _icon->setFileName(skillIcon(info, "middle"));
        // Below the highest level, `info` describes the next level, which the player does not have yet.
        const uint32_t levelInForce = info.isMaxLevel() ? info.level() : info.level() - 1;
        // An `info` of level 4 that is not the highest is therefore listed with level 3.
        const LTOptions look{_active ? "COLOR_GREEN" : "COLOR_BlUE", "ALIGN_LEFT"};
        _title->setText(joined({LT(skillName(info) + "  ", "T20", look), LT(levelInForce, "T20_2", look)}));
        _content->show(LTString("SKILL_DES_SMALL_" + std::to_string(type)));
    }
    static const ScreenLayout Layout;

    // Touches only the mark of the row's own kind and leaves the other as it is.
    void setSelected(bool selected) { (_active ? _activeMark : _passiveMark)->setVisible(selected); }
    const uint32_t type;

private:
    const bool _active;
    Ref<UIImage2D> _background, _icon;
    Ref<UIText> _title, _content;
    Ref<UIView> _activeMark, _passiveMark;
};

// The initializer of a static member is in the scope of its class, so it may take pointers to
// private fields. Both kinds of slot bind the same fields and differ only in the layout row they
// are built from.
const ScreenLayout TechSlot::Active{LayoutName{"tech_equip"}.row("active_button"),
                                    {{"add", &TechSlot::_add}, {"icon", &TechSlot::_icon}}};
const ScreenLayout TechSlot::Passive{LayoutName{"tech_equip"}.row("unactive_button"),
                                     {{"add", &TechSlot::_add}, {"icon", &TechSlot::_icon}}};
const ScreenLayout TechEquipListUI::Layout{LayoutName{"tech_equip_list"},
                                           {{"icon_background", &TechEquipListUI::_background},
                                            {"icon", &TechEquipListUI::_icon},
                                            {"title", &TechEquipListUI::_title},
                                            {"content", &TechEquipListUI::_content},
                                            {"active_selected", &TechEquipListUI::_activeMark},
                                            {"unactive_selected", &TechEquipListUI::_passiveMark}}};
const ScreenLayout TechEquipUI::Layout{LayoutName{"tech_equip"},
                                       {{"content_group", &TechEquipUI::_scrollbar},
                                        {"tech_title", &TechEquipUI::_title},
                                        {"tech_icon", &TechEquipUI::_icon},
                                        {"tech_add", &TechEquipUI::_add},
                                        {"show_1", &TechEquipUI::_show_1},
                                        {"show_2", &TechEquipUI::_show_2},
                                        {"onTechButtonClicked", &TechEquipUI::select},
                                        {"onTechEquipClicked", &TechEquipUI::onTechEquipClicked}}};

TechEquipUI::TechEquipUI(const std::string& slotName) {
    Layout.build(*this);
    const auto tank = OwnedTanks::defaultTank();
    // Active slots are counted first, and passive ones get what is left of MaxSlots: 2 active and
    // 3 passive in the tank's row become 2 and 1. Without a tank there are no slots.
    const int active = tank ? std::clamp(tank->model_db->active_tech_num, 0, MaxSlots) : 0;
    const int passive = tank ? std::clamp(tank->model_db->unactive_tech_num, 0, MaxSlots - active) : 0;
    // Centres the slots. Each is counted with a gap, so the one after the last slot is added back:
    // two slots start at (300 - 182 + 10) / 2 = 64.
    const int x0 = (StripWidth - (active + passive) * (SlotWidth + SlotGap) + SlotGap) / 2;
    addSlots(true, active, x0);
    addSlots(false, passive, x0 + active * (SlotWidth + SlotGap));
    // Active technologies are left out if the tank has no active slot. Passive ones are listed in
    // either case.
    if (active) addRows(true);
    addRows(false);
    // Must come before the search below, which recognizes an empty slot by its type 0.
    fillSlots();

    auto first = std::ranges::find(_slots, slotName, &TechSlot::name);
    if (first == _slots.end()) first = std::ranges::find(_slots, 0u, &TechSlot::type);
    if (first == _slots.end()) first = _slots.begin();
    if (!_slots.empty()) _lastSelectButton = *first;
}

void TechEquipUI::addSlots(bool active, int count, double x) {
    for (int i = 0; i < count; ++i) {
        // The numbers start at 1 for each kind, which gives the names "active_1" and "unactive_1"
        // that the constructor searches for.
        _slots.push_back(make<TechSlot>(active, i + 1));
        _slots.back()->setAlignPointX(x + i * (SlotWidth + SlotGap));
        addChild(_slots.back());
    }
}

// Equipped technologies come first, then the others by their levels.
void TechEquipUI::addRows(bool active) {
    std::vector<Ref<TechInfo>> listed;
    for (const uint32_t type : techs().getTechnologyEquippedList()) {
        const auto info = techs().getThisTechnologyInfo(type);
        if (info && isActive(*info) == active) listed.push_back(info);
    }
    // The first `fitted` entries keep the order of techs(), and only the rest is sorted, from low
    // to high. The sort is stable, so equal levels stay in the order of techInfos().
    const auto fitted = std::ssize(listed);
    std::ranges::copy_if(techs().techInfos(), std::back_inserter(listed), [&](const auto& info) {
        return isActive(*info) == active && info->canEquip() && !info->equipped;
    });
    std::ranges::stable_sort(listed.begin() + fitted, listed.end(), {}, &TechInfo::level);
    for (const auto& info : listed) {
        _viewList.push_back(make<TechEquipListUI>(*info));
        _scrollbar->appendList(_viewList.back(), 6);
    }
}

TechSlot* TechEquipUI::getTechButton(bool active, std::optional<uint32_t> type) const {
    const auto found = std::ranges::find_if(
        _slots, [&](const auto& slot) { return slot->active == active && (!type || slot->type == *type); });
    return found == _slots.end() ? nullptr : found->get();
}

// Returns the slot that contains this technology, else an empty slot of its kind (active or passive), else
// the selected slot, whose technology will be replaced.
TechSlot* TechEquipUI::slotFor(const TechInfo& info) const {
    // The slot that already holds the technology is tried first, so that unloading selects the
    // slot that becomes empty.
    const bool active = isActive(info);
    if (TechSlot* holding = getTechButton(active, info.type())) return holding;
    if (TechSlot* empty = getTechButton(active, 0)) return empty;
    // If the selected slot is of the other kind, the first slot of the right kind is taken. The
    // result is null if the tank has none.
    return _lastSelectButton && _lastSelectButton->active == active ? _lastSelectButton.get()
                                                                    : getTechButton(active);
}

void TechEquipUI::select(TechSlot& chosen) {
    // `chosen` must be one of `_slots`, because the result of the search is dereferenced without a
    // check.
    _lastSelectButton = *std::ranges::find(_slots, &chosen, &Ref<TechSlot>::get);
}

// Technologies keep their slots, and new ones take the first free slot of their kind.
void TechEquipUI::fillSlots() {
    const auto fitted = techs().getTechnologyEquippedList();
    // Slots are freed before any is filled, so that a new technology can move into the slot of the
    // one it replaced. If its kind was full before, that is the only free slot.
    for (const auto& slot : _slots) {
        if (!std::ranges::count(fitted, slot->type)) slot->type = 0;
    }
    for (const uint32_t type : fitted) {
        const auto info = techs().getThisTechnologyInfo(type);
        if (!info || getTechButton(isActive(*info), type)) continue;
        if (TechSlot* slot = getTechButton(isActive(*info), 0)) slot->type = type;
    }
}

void TechEquipUI::refresh() {
    fillSlots();
    for (const auto& slot : _slots) {
        slot->show(techs().getThisTechnologyInfo(slot->type).get());
        slot->setEnabled(slot != _lastSelectButton);
    }
    for (const auto& row : _viewList) {
        const auto info = techs().getThisTechnologyInfo(row->type);
        row->setSelected(info && info->equipped);
    }
    showDetails();
}

void TechEquipUI::showDetails() {
    const auto info = _lastSelectButton ? techs().getThisTechnologyInfo(_lastSelectButton->type) : nullptr;
    _title->show(info ? skillName(*info) : LTString("TECH_EQUIP_ADD_NEW"));
    _add->setVisible(!info);
    _icon->setVisible(bool(info));
    // showSkillNumber() makes its line visible, so both lines are hidden first and come back only
    // if there is a value for them.
    _show_1->setVisible(false);
    _show_2->setVisible(false);
    if (!info) return;

    info->skillInfo().updateNumerical();
    const auto& lines = info->skillInfo().currentNumericals();
    // Only the first two values have a line. A single value puts the picture at 141.5 and the line
    // at 305, instead of 126.5 and 269.
    const bool two = lines.size() > 1;
    _icon->setFileName(techPicture(info->type()));
    _icon->setAlignPointY(getAdaptY(two ? 126.5 : 141.5));
    _show_1->setAlignPointY(getAdaptY(two ? 269 : 305));
    if (!lines.empty()) showSkillNumber(*_show_1, lines[0]);
    if (two) showSkillNumber(*_show_2, lines[1]);
}

void TechEquipUI::onTechEquipClicked(TechEquipListUI& row) {
    const auto info = techs().getThisTechnologyInfo(row.type);
    TechSlot* slot = info ? slotFor(*info) : nullptr;
    // Selecting comes before the early return below, so that unloading selects the slot too.
    if (slot) select(*slot);
    if (info && info->equipped) return techs().unloadTech(row.type);
    // slotFor() returns an occupied slot for a new technology only if its kind has no empty one,
    // so here the old technology is exchanged. Without a slot no request is sent.
    if (slot) slot->type ? techs().changeTech(slot->type, row.type) : techs().equipTech(row.type);
}
