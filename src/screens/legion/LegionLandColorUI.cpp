/*
 * Shows the colours that a legion may use or buy and returns the chosen one to the host page.
 * onBuilt() fills the list and selects the initial colour; from then on select() keeps
 * `_selectInfo`, the marks in the list and the map picture in step. getState() derives from
 * `_selectInfo` what can be done with the colour, and both the look of the button and the effect
 * of a tap on it follow from that state. A purchase ends in setLegionColorOK(), just as a plain
 * choice does.
 */
#include "screens/legion/LegionLandColorUI.h"

#include "content/LTOption.h"
#include "data/rows/LegionRows.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/RoleFlags2Manager.h"
#include "game/player/Labels.h"
#include "game/player/Purchases.h"
#include "game/requests/Request.h"
#include "screens/kit/Kit.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/MyLegionMainUI.h"

using enum LEGION_COLOR_TYPE;

// The legion may keep its current colour, even if it has expired or another founder paid for it.
static bool isUsable(const LegionColorInfo& color) {
    // While a legion is being founded there is no current colour to keep, so the id is tested
    // before ownLandColor() is compared.
    return color.canUse() || (Corps::id() && color.color_db->id == ownLandColor());
}

class LegionLandColorItem : public UIViewContainer2D {
public:
    explicit LegionLandColorItem(Ref<LegionColorInfo> color) : color_info(std::move(color)) {
        Layout.build(*this);
        const DB_ARMY_LAND_COLOR& row = *color_info->color_db;
        setName("color_" + std::to_string(row.id));
        find<UIImage2D>("icon")->setFileName("legion/landicon/Icon_" + std::to_string(row.id));
        // A `useful_life` of 0 means that the colour has no term, so the default label replaces
        // the number of days.
        find<UIText>("day_text")
            ->show(row.useful_life ? Labels::getColorUsefulLife(row.useful_life)
                                   : LTString("LANDCOLOR_DEFAULT"));
    }
    const Ref<LegionColorInfo> color_info;
    static const ScreenLayout Layout;
};
const ScreenLayout LegionLandColorItem::Layout{LayoutName{"legion2d_land_color_item"}, {}};

const ScreenLayout LegionLandColorUI::Layout{LayoutName{"land_color"},
                                             {{"content_group", &LegionLandColorUI::_scrollbar},
                                              {"time_text", &LegionLandColorUI::_time},
                                              {"onColorClicked", &LegionLandColorUI::onColorClicked},
                                              {"onUseBuyClicked", &LegionLandColorUI::onUseBuyClicked}}};

// Without a colour from the caller, the page opens with the legion's own.
LegionLandColorUI::LegionLandColorUI(MyLegionMainUI& host, std::optional<uint32_t> color_id)
    : _host(host), _color_id(color_id.value_or(ownLandColor())) {
    Layout.load(*this);
}

void LegionLandColorUI::onBuilt() {
    constexpr size_t Columns = 3;
    constexpr double CellWidth = 186, CellHeight = 125;
    _scrollbar->init(550, legionPageHeight());
    size_t place = 0;
    for (const auto& color : LegionColorManager::instance()->color_infos()) {
        // Lists what is usable, plus what can be bought if there is a legion. A founder therefore
        // never gets a colour that has to be paid for.
        if (!isUsable(*color) && !(Corps::id() && color->canBuy())) continue;
        const auto item = make<LegionLandColorItem>(color);
        // With three columns, place 5 is in column 2 and row 1, thus at (372, 125).
        item->setAlignPointPosition(
            {double(place % Columns) * CellWidth, double(place / Columns) * CellHeight});
        _scrollbar->addList(item);
        ++place;
    }
    // Searches the list items, so it must follow the loop that adds them.
    select(_color_id);
    if (Corps::id() && LegionColorManager::hasTips()) RoleFlags2Manager::setLegionLandColorTipsTrue();
}

void LegionLandColorUI::select(uint32_t color_id) {
    for (const auto& child : _scrollbar->content()->children()) {
        const auto& color = static_cast<LegionLandColorItem&>(*child).color_info;
        child->find("select")->setVisible(color->color_db->id == color_id);
        // If no item matches, the former selection stays. That can happen only for the initial
        // colour, since a tap passes the id of a listed item.
        if (color->color_db->id == color_id) _selectInfo = color;
    }
    if (_selectInfo)
        find<UIImage2D>("land_map_bg")->setFileName("legion/landicon/Map_" + std::to_string(color_id));
    setButtonState();
}

std::optional<LEGION_COLOR_TYPE> LegionLandColorUI::getState() const {
    if (!_selectInfo) return {};
    // A colour that isn't usable leaves only buying, or no action at all.
    if (!isUsable(*_selectInfo)) return _selectInfo->canBuy() ? std::optional(CAN_BUY) : std::nullopt;
    const DB_ARMY_LAND_COLOR& row = *_selectInfo->color_db;
    // Renewal needs a term that is still running for this player. A colour that is usable only
    // because the legion has it fails canUse() and counts as simply equipped or equippable.
    const bool runsOut = !row.is_free && row.useful_life && _selectInfo->canUse();
    // Compares with the colour the page was opened with, which may be an unsaved choice from the
    // settings page rather than the legion's present colour.
    if (row.id == _color_id) return runsOut ? EQUIPED_CAN_RENEW : EQUIPED;
    return runsOut ? CAN_EQUIP_RENEW : CAN_EQUIP;
}

void LegionLandColorUI::setButtonState() {
    const auto state = getState();
    const auto button = find<UIButton2D>("land/buybutton");
    button->setVisible(state.has_value());
    // An empty state equals neither value, so the remaining time is hidden along with the button.
    find("time_left")->setVisible(state == CAN_EQUIP_RENEW || state == EQUIPED_CAN_RENEW);
    if (!state) return;

    // CAN_EQUIP_RENEW doesn't count as buying: the colour is still valid, so the button only
    // chooses it. Renewal is sold for the colour with which the page was opened.
    const bool buys = state == CAN_BUY || state == EQUIPED_CAN_RENEW;
    const std::string face = buys ? "kit/Button_Main" : "kit/Button_Quiet";
    button->find<UIImage2D>("default")->setFileName(face);
    button->find<UIImage2D>("pressed")->setFileName(face + "_Pressed");
    button->setEnabled(state != EQUIPED);
    UIText& caption = *button->find<UIText>("text");
    caption.setOutline(buys ? std::nullopt : std::optional(LTOption::GLOW_BLACK));
    caption.setText(buys ? LT(_selectInfo->color_db->price_diamond, "number.diamond",
                              {"ALIGN_CENTER", "NUMBER_MODE_SMALL", "NUMBER_COLOR_BLACK"})
                         : LT(LTString(state == EQUIPED ? "LANDCOLOR_EQUIPPED" : "LANDCOLOR_SAVE"), "T24",
                              {"#eae8d6", "ALIGN_CENTER"}));
}

// The state is derived again because a term can run out while the page is open, which changes the
// button too.
void LegionLandColorUI::refresh() {
    setButtonState();
    if (_selectInfo && _selectInfo->color_db->useful_life)
        _time->show(Labels::getShowTimeString(_selectInfo->leftSec()));
}

void LegionLandColorUI::onColorClicked(LegionLandColorItem& item) { select(item.color_info->color_db->id); }

void LegionLandColorUI::onUseBuyClicked() {
    const auto state = getState();
    // A state exists only if a colour is selected, so `_selectInfo` can be dereferenced below.
    if (!state) return;
    if (state != CAN_BUY && state != EQUIPED_CAN_RENEW) return setLegionColorOK();
    // The price is copied when the request is made, so a refusal names the right amount even if
    // another colour has been selected meanwhile.
    const auto refused = [price = _selectInfo->color_db->price_diamond](const std::string& key) {
        if (key == ops::NOT_ENOUGH_OF_MONEY)
            purchases().showGarageNoMerchandiseDialog("number.diamond", static_cast<uint32_t>(price));
    };
    LegionColorManager::buyLegionColor(_selectInfo->color_db->id,
                                       {this, &LegionLandColorUI::setLegionColorOK}, {this, refused});
}

void LegionLandColorUI::setLegionColorOK() {
    const uint32_t color = _selectInfo->color_db->id;
    // Hands back the host's badge unchanged, so that choosing a colour doesn't discard it.
    Corps::id() ? _host.enterEditLegionMode(_host.currentCreateLegionIcon, color)
                : _host.enterCreatMode(_host.currentCreateLegionIcon, color);
}
