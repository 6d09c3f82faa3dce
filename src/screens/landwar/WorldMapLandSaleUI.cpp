/*
 * Takes a legion's bid for a land in two dialogs. The first keeps the bid in _currentCount, which
 * the buttons change in steps and update takes over from the typed text; onConfirm then checks it
 * against the lowest price and the legion's funds. A bid that ordinary glory covers is sent
 * directly. For a higher one the second dialog opens, shows how much active glory is needed and
 * sends the bid with that share, or leads back to the first dialog with the same bid.
 */
#include "screens/landwar/WorldMapLandSaleUI.h"

#include "game/landwar/LandWarManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarHelpers.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

// Step is what one press of a button adds or takes away. HighestBid also bounds typed bids, and
// HighestBid + 1 serves update as the mark for "too high".
constexpr uint32_t Step = 10, HighestBid = 999'999;

// The two kinds of military glory with which the legion can pay; 0 without a legion.
struct Funds {
    uint32_t glory = 0, active = 0;
    // Copies the amounts as they are now, so each handler creates its own Funds instead of keeping
    // one.
    Funds() {
        if (const auto& legion = corps().info)
            glory = legion->military_glory, active = legion->activity_military_glory;
    }
    // Adds in 64 bits, since two large 32-bit amounts would wrap: 4,000,000,000 + 500,000,000
    // would come out as 205,032,704.
    bool cover(uint32_t bid) const { return bid <= uint64_t{glory} + active; }
};

}  // namespace

const ScreenLayout WorldMapLandSaleUI::Layout{LayoutName{"world_map_land_sale"},
                                              {{"sale_num/input", &WorldMapLandSaleUI::_input},
                                               {"addButton", &WorldMapLandSaleUI::_add},
                                               {"subButton", &WorldMapLandSaleUI::_sub},
                                               {"confirmButton", &WorldMapLandSaleUI::_confirm},
                                               {"land_name_value", &WorldMapLandSaleUI::_landName},
                                               {"my_military_num", &WorldMapLandSaleUI::_glory},
                                               {"activity_num", &WorldMapLandSaleUI::_activeGlory},
                                               {"sale_last_num", &WorldMapLandSaleUI::_lowest},
                                               {"onAdd", &WorldMapLandSaleUI::onAdd},
                                               {"onSub", &WorldMapLandSaleUI::onSub},
                                               {"onConfirm", &WorldMapLandSaleUI::onConfirm},
                                               {"closeUI", &WorldMapLandSaleUI::closeUI}}};

// minPrice reads _select_land, which therefore has to be declared before _currentCount. The bid is
// settled before the layout is loaded because onBuilt displays it.
WorldMapLandSaleUI::WorldMapLandSaleUI(Ref<LandWarLandInfo> land, uint32_t maxCount)
    : _select_land(std::move(land)), _currentCount(maxCount ? maxCount : minPrice()) {
    Layout.load(*this);
}

// Returns 0 if the game server has sent nothing about the land. Then only the game server checks the bid.
uint32_t WorldMapLandSaleUI::minPrice() const {
    return _select_land->land_xmo ? _select_land->land_xmo->min_price : 0;
}

void WorldMapLandSaleUI::onBuilt() {
    const Funds funds;
    _landName->show(landName(*_select_land));
    _glory->show(funds.glory);
    _activeGlory->show(funds.active);
    _lowest->show(minPrice());
    _input->setDefaultTextFormat({.size = 28, .rgb = 0xEAE8D6}, TextInput::Align::Center);
    _input->textField()->setRestrict("0-9");
    _confirm->plate = _input.get();  // lets PressGuard ignore presses right after a change of the bid
    setCount(_currentCount);
    _sub->setEnabled(false);
    _add->setEnabled(funds.cover(_currentCount));
    _confirm->setEnabled(funds.cover(_currentCount));
}

// Changes number and text together, so that the next update finds them equal and leaves both
// alone.
void WorldMapLandSaleUI::setCount(uint32_t count) {
    _input->textField()->setText(std::to_string(_currentCount = count));
}

// Leaves the text to the caller, because update has to preserve what the player typed. `count`
// must not exceed HighestBid, or the plus button would stay enabled.
void WorldMapLandSaleUI::raiseTo(uint32_t count) {
    _currentCount = count;
    if (count == HighestBid) _add->setEnabled(false);
    _sub->setEnabled(true);
}

// May go below the lowest price, down to 0; the price is checked on confirmation.
void WorldMapLandSaleUI::lowerTo(uint32_t count) {
    _currentCount = count;
    if (count == 0) _sub->setEnabled(false);
    if (count < HighestBid) _add->setEnabled(true);
}

void WorldMapLandSaleUI::onAdd() {
    // Limits before adding, so that the sum ends at HighestBid: 999,995 is first cut to 999,989
    // and becomes 999,999.
    raiseTo(std::min(_currentCount, HighestBid - Step) + Step);
    setCount(_currentCount);
}

void WorldMapLandSaleUI::onSub() {
    // Raises to Step before subtracting, as an unsigned 7 - 10 would wrap; this way 7 becomes 0.
    lowerTo(std::max(_currentCount, Step) - Step);
    setCount(_currentCount);
}

// Reads what the player types. The text may be empty, and keeps its leading zeros.
void WorldMapLandSaleUI::update(double dt) {
    PopUI::update(dt);
    // The base class may have disposed the dialog during its update.
    if (disposed()) return;
    std::string digits = _input->textField()->text();
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    uint32_t typed = 0;
    // Limiting after each digit keeps long input from overflowing: "12345678" reaches 123,456,
    // then 1,000,000, and stays there.
    for (const char digit : digits) typed = std::min(typed * 10 + uint32_t(digit - '0'), HighestBid + 1);
    // Compares values, not texts, so "007" for a bid of 7 and an empty field for a bid of 0 are
    // left as typed.
    if (typed == _currentCount) return;
    if (typed > HighestBid) digits = std::to_string(typed = HighestBid);
    if (typed < _currentCount) lowerTo(typed);
    if (typed > _currentCount) raiseTo(typed);
    // Needed even if the bid is unchanged: with 999,999 already set, a further digit must still be
    // removed from the field. Otherwise the digits are written back as typed, with their leading
    // zeros.
    _input->textField()->setText(digits);
}

// Falls back to the lowest price and leaves the dialog open for another try.
void WorldMapLandSaleUI::refuse(const char* key) {
    setCount(minPrice());
    _add->setEnabled(true);
    _sub->setEnabled(false);
    alertByAdviser(key);
}

void WorldMapLandSaleUI::onConfirm() {
    // The player may have lost the legion while the dialog was open, and then there is nothing to
    // pay with.
    if (!corps().info) {
        closeUI();
        return alertByAdviser("TW_AUCTION_NO_ARMY");
    }
    const Funds funds;
    if (_currentCount < minPrice()) return refuse("TW_TIPS_AUCTION_4");
    if (!funds.cover(_currentCount)) return refuse("TW_MAP_SUFFICIENT_LF");
    if (_currentCount <= funds.glory)
        return landWar().landWarAuction(_select_land->id(), _currentCount, 0,
                                        {this, &WorldMapLandSaleUI::closeUI});
    closeUI();
    openDialog<WorldMapLandConverUI>(_select_land, _currentCount);
}

// --- The conversion ---

const ScreenLayout WorldMapLandConverUI::Layout{LayoutName{"world_map_land_conver"},
                                                {{"tip_text", &WorldMapLandConverUI::_tip},
                                                 {"activity", &WorldMapLandConverUI::_activity},
                                                 {"onConfirm", &WorldMapLandConverUI::onConfirm},
                                                 {"onClose", &WorldMapLandConverUI::onClose}}};

WorldMapLandConverUI::WorldMapLandConverUI(Ref<LandWarLandInfo> land, uint32_t maxCount)
    : _select(std::move(land)), _max_count(maxCount) {
    _waiting.hold();
    Layout.load(*this);
}

void WorldMapLandConverUI::dispose() {
    // Ends the hold if the dialog goes away before it was built. After onBuilt this is a second
    // release.
    _waiting.release();
    PopUI::dispose();
}

void WorldMapLandConverUI::onBuilt() {
    // Ordinary glory is spent first and active glory fills the gap: a bid of 500 with 300 glory
    // needs 200. Limiting the glory to the bid keeps the subtraction from wrapping if there is
    // more than enough.
    const Funds funds;
    // The glory may have risen above the bid while this dialog was loading.
    _use_activity_num = _max_count - std::min(funds.glory, _max_count);
    const LTOptions amount{"#1dc431", "ALIGN_CENTER"}, icon{"NUMBER_ICON_ONLY", "ALIGN_CENTER"};
    _tip->show(LTString("TW_MAP_AUCTION_TIPS_EF"), {{"num1", {LTNumber(_max_count), "T22", amount}},
                                                    {"LF", {"0", "number.military_glory", icon}},
                                                    {"EF", {LTNumber(_use_activity_num), "T22", amount}},
                                                    {"num2", {"0", "number.active_military_glory", icon}}});
    _activity->setText(
        joined({LT(LTString("TW_AUCTION_EF_CURRENT"), "T22", {"#b7b5a8", "ALIGN_CENTER"}),
                LT(funds.active, "number.active_military_glory", {"NUMBER_ICON_LAST", "ALIGN_CENTER"})}));
    _waiting.release();
}

// Passes the whole bid and the active share within it, not two amounts to be added: 500 and 200 in
// the example of onBuilt.
void WorldMapLandConverUI::onConfirm() {
    landWar().landWarAuction(_select->id(), _max_count, _use_activity_num,
                             {this, &WorldMapLandConverUI::closeUI});
}

// The bid is above 0, since onConfirm of the first dialog gets here only with more than the
// ordinary glory. The constructor thus keeps it instead of choosing the lowest price.
void WorldMapLandConverUI::onClose() {
    closeUI();
    openDialog<WorldMapLandSaleUI>(_select, _max_count);
}
