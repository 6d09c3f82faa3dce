/*
 * Lets a player assemble a badge from one part of each kind, has the missing parts bought, and
 * hands the result to the host page. onBuilt() fills `_kinds` through listParts(); then showTab()
 * draws the list for `_tab`, and showSelection() redraws the preview and the price. Taps change
 * only `_tab` or a kind's `selected` before redrawing, so badge() and price() can be worked out
 * from `_kinds` at any moment. OK checks the parts, then either returns the badge at once or goes
 * through a confirmation and buyLegionIcon() to setLegionIconOK().
 */
#include "screens/legion/LegionIconEditUI.h"

#include "data/RewardCodes.h"
#include "data/rows/LegionRows.h"
#include "game/goods/Good.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionMedalManager.h"
#include "game/legion/LegionRequests.h"
#include "game/legion/RoleFlags2Manager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/MyLegionMainUI.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

// Indexed from 0, whereas part types count from 1: a part of type 3 uses Layers[2], the pattern.
// `_kinds` follows the same order, so the two must change together.
constexpr struct {
    uint32_t XMO_Army_Icon::* part;
    // Shown when OK is refused because of this kind, either for a locked part or because none is
    // selected.
    const char* lockedTip;
} Layers[]{{&XMO_Army_Icon::shape, "LEGION_BADGE_EDIT_WRONG_SHAPE_TIPS"},
           {&XMO_Army_Icon::background, "LEGION_BADGE_EDIT_WRONG_BACKGROUND_TIPS"},
           {&XMO_Army_Icon::pattern, "LEGION_BADGE_EDIT_WRONG_PATTERN_TIPS"}};

constexpr size_t Columns = 3;
constexpr double CellWidth = 200, CellHeight = 124;

// A part is locked by its own flag or by a medal that the legion lacks. A medal id of 0 means that
// no medal is required, so it is never looked up.
bool isLocked(const LegionIconInfo& part) {
    const auto medal = static_cast<uint32_t>(part.info->medal_required);
    return part.info->is_lock || (medal && !LegionMedalManager::hasLegionMedalByMedalId(medal));
}

// The legion may keep the parts of its current badge, even if they have expired or another founder paid for
// them.
bool isUsable(const LegionIconInfo& part) {
    // There is no legion record to compare with while a legion is being founded, so `can_use`
    // alone decides then.
    const auto& legion = corps().info;
    return part.can_use || (legion && legion->icon_info.*Layers[part.info->type - 1].part == part.info->id);
}

}  // namespace

class LegionIconItemUI : public UIViewContainer2D {
public:
    LegionIconItemUI(Ref<LegionIconInfo> part, bool isNew) : icon_info(std::move(part)) {
        Layout.build(*this);
        const DB_NEW_ARMY_ICON& row = *icon_info->info;
        setName("part_" + std::to_string(row.id));
        // Patterns fill only the middle of their pictures, so they are shown in a larger size.
        const char* size = row.type == LegionIconManager::LEGION_ICON_TYPE_PATTERN ? "150" : "80";
        // The picture depends on the id, the type and the size, while the name given to it depends
        // on the id alone.
        find<UIImage2D>("icon")->loadImage("icon_" + std::to_string(row.id),
                                           UILegionIcon::getIconRes(row.id, row.type, size));
        find("new_icon")->setVisible(isNew);
        if (isLocked(*icon_info)) {
            const auto lock = find<UIImage2D>("lock_icon");
            // Drops the file extension: "a.b.png" becomes "legion/a.b". A name without a dot is
            // kept whole, and an empty one leaves the layout's own picture in place.
            if (!row.look_icon.empty())
                lock->setFileName("legion/" + row.look_icon.substr(0, row.look_icon.rfind('.')));
            lock->setVisible(true);
        }
    }

    // The selected item can't be tapped again. showSelection() calls this for each listed item,
    // which also enables the one selected before.
    void setButtonDisabled(bool selected) { _button->setEnabled(!selected); }

    const Ref<LegionIconInfo> icon_info;
    static const ScreenLayout Layout;

private:
    void refresh() override {
        const LegionIconInfo& part = *icon_info;
        const DB_NEW_ARMY_ICON& row = *part.info;
        // True if the part is usable merely because the current badge contains it. Its time is
        // then hidden, since the player has no running term of their own for it.
        const bool usable = isUsable(part), isOnlyWorn = usable && !part.can_use;
        find("time_image")->setVisible(row.useful_life && !isOnlyWorn);
        if (row.useful_life) {
            // Shows the part's own `endTime` if it is usable and has one, otherwise the full term
            // on offer. The product is calculated in 64 bits because a `useful_life` of 1194
            // already gives 4,298,400,000, more than 32 bits can hold.
            _time->show(Labels::getShowTimeString(part.can_use && part.endTime
                                                      ? int64_t{*part.endTime}
                                                      : int64_t{row.useful_life} * 3'600'000));
        }
        find("owned")->setVisible(usable && !row.is_default);
        if (usable) {
            // The empty text clears a price or lock message left from before the part became
            // usable.
            _value->show(row.is_default ? LTString("EW_LEGION_ICON_DEFAULT") : "");
        } else if (isLocked(part) || (row.medal_required && !part.price_value)) {
            // Also reached when the required medal is held but the part has no price, so that no
            // price of 0 is displayed.
            _value->show(LTString(row.lock_string));
        } else {
            _value->setText(Good(part.price_type, 0, part.price_value, Good::HOURS).text("ALIGN_CENTER"));
        }
    }

    Ref<UIButton2D> _button;
    Ref<UIText> _time, _value;
};
const ScreenLayout LegionIconItemUI::Layout{LayoutName{"legion_icon_list_item"},
                                            {{"select_button", &LegionIconItemUI::_button},
                                             {"time_text", &LegionIconItemUI::_time},
                                             {"value_text", &LegionIconItemUI::_value}}};

const ScreenLayout LegionIconEditUI::Layout{
    LayoutName{"legion_icon_edit"},
    {{"list", &LegionIconEditUI::_list},
     {"onButtonClicked", &LegionIconEditUI::onButtonClicked},
     {"onSeleteButtonClicked", &LegionIconEditUI::onSeleteButtonClicked},
     {"onHelpClicked", [] { alert("EW_LEGION_ICON_RESET_TIPS"); }},
     {"onLegionIconOKClicked", &LegionIconEditUI::onLegionIconOKClicked}}};

// `_seenVersion` has to be read here, before listParts() records the newest version. Read later,
// it would leave no part to be marked as new.
LegionIconEditUI::LegionIconEditUI(MyLegionMainUI& host)
    : _host(host), _army_id(Corps::id()), _seenVersion(LegionIconManager::new_ver()) {
    Layout.load(*this);
}

void LegionIconEditUI::onBuilt() {
    // The list takes up what remains of the page's height below its own top edge.
    _list->init(592, legionPageHeight() - _list->y());
    listParts();
    if (_army_id && LegionIconManager::hasTips()) RoleFlags2Manager::setLegionIconTipsTrue();
    // A legion whose badge has no shape gets a warning on opening the editor.
    if (const auto& info = corps().info; info && info->icon_info.shape == 0)
        advise("LEGION_ICON_OLD_WARNING", advice("WARNING_OLD_FLAG_DROP"), AvatarUI::NORMAL_MODE);
    showTab();
}

void LegionIconEditUI::listParts() {
    const auto& legion = corps().info;
    const auto& chosen = _host.currentCreateLegionIcon;  // may be null if Back has reopened this editor
    // Starts from the badge being edited on the settings page, then from the legion's badge, and
    // finally from an empty one, whose parts are replaced by the first listed ones below.
    const XMO_Army_Icon given = chosen ? *chosen : legion ? legion->icon_info : XMO_Army_Icon();
    uint32_t newest = 0;
    for (uint32_t i = 0; i < _kinds.size(); ++i) {
        Kind& kind = _kinds[i];
        for (const auto& part : LegionIconManager::instance()->partsOfType(i + 1)) {
            // A founder is offered only the parts meant for creating a legion. Skipping the others
            // here also keeps them out of `newest`.
            if (!_army_id && !part->isCreate()) continue;
            kind.shown.push_back(part);
            newest = std::max(newest, LegionIconManager::versionOf(*part));
        }
        kind.selected = LegionIconManager::getIconInfo(given.*Layers[i].part, kind.shown);
        // If the given part isn't listed, the first one takes its place, so `selected` stays null
        // only when there is nothing to choose from.
        if (!kind.selected && !kind.shown.empty()) kind.selected = kind.shown.front();
    }
    LegionIconManager::setLegionIconVer(newest);
}

void LegionIconEditUI::showTab() {
    // The open tab is disabled, which requires the buttons' serialNO to match the indices of
    // `_kinds`.
    for (const auto& tab : find("tabs")->children())
        static_cast<UIButton2D&>(*tab).setEnabled(tab->serialNO != _tab);
    _list->clearList();
    size_t place = 0;
    for (const auto& part : _kinds[_tab].shown) {
        const auto item = make<LegionIconItemUI>(part, LegionIconManager::versionOf(*part) > _seenVersion);
        // Fills the grid row by row: place 4 is in column 4 % 3 = 1 and row 4 / 3 = 1, thus at
        // (200, 124).
        item->setAlignPointPosition(
            {double(place % Columns) * CellWidth, double(place / Columns) * CellHeight});
        _list->addList(item);
        ++place;
    }
    // Has to come after the items are added, since it marks the selected one among them.
    showSelection();
}

void LegionIconEditUI::showSelection() {
    // The cast relies on showTab() putting nothing but LegionIconItemUI into the list.
    for (const auto& child : _list->content()->children()) {
        auto& item = static_cast<LegionIconItemUI&>(*child);
        item.setButtonDisabled(item.icon_info == _kinds[_tab].selected);
    }
    find<UILegionIcon>("icon_show/icon")->loadLegionIcon(badge().get(), "150", _army_id);

    const auto [diamonds, fund] = price();
    // Gives no pieces for 0, so a badge that costs only one currency shows only that amount,
    // without the gap between the two.
    const auto amount = [](uint32_t number, const char* style) {
        return number ? LT(number, style, {"NUMBER_MODE_NORMAL", "NUMBER_COLOR_BLACK", "ALIGN_CENTER"})
                      : LTPieces();
    };
    UIText& caption = *find<UIText>("edit_ok/text");
    if (!diamonds && !fund) return caption.show(LTString("DIALOG_OK"));
    caption.setText(joined({amount(diamonds, "number.diamond"),
                            diamonds && fund ? LT("   ", "T22", "ALIGN_CENTER") : LTPieces(),
                            amount(fund, "number.fund")}));
}

Ref<XMO_Army_Icon> LegionIconEditUI::badge() const {
    const auto badge = make<XMO_Army_Icon>();
    badge->army_icon = 1;
    // A kind without a selection leaves its part at the value that a new XMO_Army_Icon has.
    for (size_t i = 0; i < _kinds.size(); ++i) {
        if (_kinds[i].selected) (*badge).*Layers[i].part = _kinds[i].selected->info->id;
    }
    return badge;
}

// Adds up the selected parts of all kinds, not just the open tab. With a shape for 30 diamonds, a
// background for 200 fund and a usable pattern, the result is 30 diamonds and 200 fund.
LegionIconEditUI::Price LegionIconEditUI::price() const {
    Price total;
    for (const Kind& kind : _kinds) {
        const auto& part = kind.selected;
        // Locked parts add nothing because they can't be bought; OK refuses them before it asks
        // for the price.
        if (!part || isUsable(*part) || isLocked(*part)) continue;
        (part->price_type == REWARD_TYPE::FUND ? total.fund : total.diamonds) += part->price_value;
    }
    return total;
}

// --- Buttons ---

void LegionIconEditUI::onButtonClicked(UIButton2D& tab) {
    _tab = tab.serialNO;
    showTab();
}

void LegionIconEditUI::onSeleteButtonClicked(LegionIconItemUI& item) {
    // The tapped item belongs to the open tab, so `_tab` is also the kind of its part.
    _kinds[_tab].selected = item.icon_info;
    showSelection();
}

void LegionIconEditUI::onLegionIconOKClicked() {
    // Checks the kinds that are out of sight too, and stops at the first obstacle. A locked part
    // passes if the legion's badge already contains it.
    for (size_t i = 0; i < _kinds.size(); ++i) {
        const auto& part = _kinds[i].selected;
        if (!part || (isLocked(*part) && !isUsable(*part))) return alert(Layers[i].lockedTip);
    }
    const auto [diamonds, fund] = price();
    if (!diamonds && !fund) return setLegionIconOK();

    const LTOptions iconLast{"ALIGN_RIGHT", "NUMBER_ICON_LAST"};
    const LTValue inDiamonds{diamonds, "number.diamond", iconLast}, inFund{fund, "number.fund", iconLast};
    const std::string name = "WARNING_UNLOCKFLAG_CONFIRM";
    // Nothing is bought until the dialog calls buyLegionIcon(). The text has one placeholder for a
    // single currency and two for both.
    advise(name,
           diamonds && fund
               ? advice("WARNING_UNLOCKFLAG_CONFIRM_BOTH", {{"value", inDiamonds}, {"fund", inFund}})
               : advice(name, {{"value", diamonds ? inDiamonds : inFund}}),
           AvatarUI::CHECK_MODE, {this, &LegionIconEditUI::buyLegionIcon});
}

void LegionIconEditUI::buyLegionIcon() {
    LegionIconManager::Parts wanted;
    for (const Kind& kind : _kinds) {
        // `selected` can be dereferenced here because onLegionIconOKClicked() has already turned
        // back if one was null.
        if (!isUsable(*kind.selected)) wanted.push_back(kind.selected);
    }
    // The error doesn't tell which currency is lacking, so this is worked out from the price.
    const auto refused = [total = price()](const std::string& key) {
        if (key != ops::NOT_ENOUGH_OF_MONEY) return;
        // Fund is named if no diamonds were needed or if the player has enough of them. For 50
        // diamonds and 200 fund, a player with 60 diamonds is told about 200 fund, one with 40
        // about 50 diamonds.
        const bool lacksFund = !total.diamonds || (total.diamonds <= me().diamonds() && total.fund);
        purchases().showGarageNoMerchandiseDialog(lacksFund ? "number.fund" : "number.diamond",
                                                  lacksFund ? total.fund : total.diamonds);
    };
    GameDataManager::requestData<ops::LEGION_ICON_BUY>(
        ops::LEGION_ICON_BUY::of(wanted), {this, &LegionIconEditUI::setLegionIconOK}, {this, refused});
}

// Passes the host's colour back as it was, so that editing the badge doesn't lose a colour chosen
// earlier.
void LegionIconEditUI::setLegionIconOK() {
    _army_id ? _host.enterEditLegionMode(badge(), _host.currentCreateLegionColor)
             : _host.enterCreatMode(badge(), _host.currentCreateLegionColor);
}
