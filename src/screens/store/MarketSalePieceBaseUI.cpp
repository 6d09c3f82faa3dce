/*
 * Implements the dialog that exchanges pieces for an item, with one subclass for tanks and one for
 * skins. The subclasses look up the table row and the number held, and termsOf() turns both into
 * the Terms that the base class works from. The base class counts in units: each change of the
 * selection goes through setSelectPieceCount(), which updates the texts and buttons together. A
 * sale converts the units to pieces and calls the subclass's sell(), which passes them to the
 * matching manager.
 */
#include "screens/store/MarketSalePieceBaseUI.h"

#include "data/rows/TankRows.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/goods/Good.h"
#include "screens/kit/Kit.h"

namespace {

// Serves both tables, since their rows name these columns alike. A missing row throws before the
// dialog is built.
template <class PieceRow>
MarketSalePieceBaseUI::Terms termsOf(REWARD_TYPE type, const Row<PieceRow>& row, uint32_t held) {
    if (!row) throw Error("[MarketSalePieceBaseUI] the tables have no row for this piece");
    // A negative unit size becomes 0, as the cast would otherwise turn it into a huge number. With
    // 0, maxUnits() is 0 and nothing can be sold.
    return {{type, static_cast<uint32_t>(row->id), held, Good::MINUTES},
            static_cast<uint32_t>(std::max(0, row->sell_unit_number)),
            static_cast<uint32_t>(row->income_reward_model),
            static_cast<uint32_t>(row->income_number)};
}

}  // namespace

const ScreenLayout MarketSalePieceBaseUI::Layout{LayoutName{"market_sale_piece"},
                                                 {{"tankIcon", &MarketSalePieceBaseUI::_icon},
                                                  {"name_text", &MarketSalePieceBaseUI::_name},
                                                  {"piece/num_text", &MarketSalePieceBaseUI::_held},
                                                  {"piece_count/num_text", &MarketSalePieceBaseUI::_count},
                                                  {"fund_text", &MarketSalePieceBaseUI::_income},
                                                  {"add", &MarketSalePieceBaseUI::_add},
                                                  {"add/text", &MarketSalePieceBaseUI::_addText},
                                                  {"sub", &MarketSalePieceBaseUI::_sub},
                                                  {"sub/text", &MarketSalePieceBaseUI::_subText},
                                                  {"sale", &MarketSalePieceBaseUI::_sale},
                                                  {"onAdd", &MarketSalePieceBaseUI::onAdd},
                                                  {"onSub", &MarketSalePieceBaseUI::onSub},
                                                  {"onSale", &MarketSalePieceBaseUI::onSale},
                                                  {"closeUI", &MarketSalePieceBaseUI::closeUI}}};

MarketSalePieceBaseUI::MarketSalePieceBaseUI(const Terms& terms) : _terms(terms) { Layout.load(*this); }

void MarketSalePieceBaseUI::onBuilt() {
    _icon->show(_terms.held);
    _name->show(_terms.held.name());
    _held->setText(pieces(_terms.held.amount, "ALIGN_LEFT"));
    _subText->show("-" + std::to_string(_terms.unit));
    _addText->show("+" + std::to_string(_terms.unit));
    // Starts with everything that can be sold, so the player reduces the number if needed.
    setSelectPieceCount(maxUnits());
}

// Rounds down to whole units: 25 pieces at 10 per unit give 2, and 5 pieces remain. The test for 0
// avoids a division by zero.
uint32_t MarketSalePieceBaseUI::maxUnits() const {
    return _terms.unit == 0 ? 0 : static_cast<uint32_t>(_terms.held.amount / _terms.unit);
}

LTPieces MarketSalePieceBaseUI::pieces(int64_t count, const char* align) const {
    const bool ofTank = _terms.held.type == REWARD_TYPE::TANK_ELEMENT;
    return LT(count, ofTank ? "number.tank_element" : "number.tank_skin_piece", {"NUMBER_ICON_LAST", align});
}

// Expects 0 to maxUnits(). The buttons keep to that range: "add" is disabled at the maximum, and
// "sub" at 1 or below, so onSub() can't take the unsigned number below zero. Zero occurs when
// fewer pieces than one unit are held, and then "sale" is disabled too.
void MarketSalePieceBaseUI::setSelectPieceCount(uint32_t units) {
    _units = units;
    const uint32_t count = units * _terms.unit;
    _count->setText(pieces(count, "ALIGN_CENTER"));
    _add->setEnabled(units < maxUnits());
    _sub->setEnabled(units > 1);
    _sale->setEnabled(units > 0);
    const bool tooMuch = uint64_t{_terms.income} * count >= UINT32_MAX;
    const Good income(REWARD_TYPE::ITEM, _terms.item, tooMuch ? 0 : units * _terms.income, Good::HOURS);
    _income->setText(income.text({"ALIGN_CENTER", "NUMBER_ICON_LAST"}));
}

// The manager is given pieces, not units, so 2 units of 10 are sent as 20. The dialog passes
// closeUI as the callback for the sale instead of closing at once.
void MarketSalePieceBaseUI::onSale() {
    sell(_terms.held.model, _units * _terms.unit, {this, &MarketSalePieceBaseUI::closeUI});
}

// The base class is built from these terms, so the lookups are static calls that need nothing from
// this object.
MarketSaleTankPieceUI::MarketSaleTankPieceUI(uint32_t element_id)
    : MarketSalePieceBaseUI(termsOf(REWARD_TYPE::TANK_ELEMENT,
                                    TankElementManager::getTankElementDB(element_id),
                                    TankElementManager::getTankElement(element_id))) {}

// `count` is already in pieces and a multiple of the unit size, so it is passed on unchanged.
void MarketSaleTankPieceUI::sell(uint32_t piece_id, uint32_t count, Callback<> sold) {
    TankElementManager::instance()->saleTankElement(piece_id, count, std::move(sold));
}

MarketSaleSkinPieceUI::MarketSaleSkinPieceUI(uint32_t piece_id)
    : MarketSalePieceBaseUI(termsOf(REWARD_TYPE::TANK_SKIN_PIECE,
                                    TankSkinPieceManager::getSkinPieceDB(piece_id),
                                    TankSkinPieceManager::getSkinPieceNumber(piece_id))) {}

// Differs from the tank version only in the manager that receives the sale.
void MarketSaleSkinPieceUI::sell(uint32_t piece_id, uint32_t count, Callback<> sold) {
    TankSkinPieceManager::instance()->saleTankSkinPiece(piece_id, count, std::move(sold));
}
