/*
 * Shows what a market box can contain: a few paragraphs on amounts and values, then a table with
 * the rates of each reward type. The constructor collects the boxes of the given box's group and
 * the index of that box; setTexts rebuilds the whole list from the box at this index. The arrows
 * move the index around the group and call setTexts again.
 */
#include "screens/store/MarketBoxDetailUI.h"

#include "data/RewardCodes.h"
#include "data/rows/StoreRows.h"
#include "game/store/MarketManager.h"
#include "screens/kit/Kit.h"

namespace {

constexpr const char *LabelColor = "#a4a291", *ValueColor = "#c5c6b8";

LTPieces label(const std::string& key, const LTValues& values = {}) {
    return LT(LTString(key), "T20", {LabelColor, "ALIGN_LEFT"}, values);
}

// Templates for the list's rows: a paragraph, the table's headings and one line of rates.
const ScreenLayout TextLayout{LayoutName{"market_box_detail"}.row("text"), {}};
const ScreenLayout HeadingsLayout{LayoutName{"market_box_detail"}.row("title"), {}};
const ScreenLayout RatesLayout{LayoutName{"market_box_detail"}.row("detailItem"), {}};

}  // namespace

const ScreenLayout MarketBoxDetailUI::Layout{
    LayoutName{"market_box_detail"},
    {{"list", &MarketBoxDetailUI::_scrollbar},
     {"switch/name", &MarketBoxDetailUI::_name},
     {"onSwitchButtonClicked", &MarketBoxDetailUI::onSwitchButtonClicked},
     {"onCloseButtonClicked", &MarketBoxDetailUI::closeUI}}};

MarketBoxDetailUI::MarketBoxDetailUI(uint32_t market_box_id) {
    const auto box = market().getMarketBoxModel(market_box_id);
    if (!box) throw Error("[MarketBoxDetailUI] there is no box " + std::to_string(market_box_id));
    _box_arry = market().MARKET_BOX_MODEL->where(&DB_MARKET_BOX_MODEL::box_group, box->box_group);
    // The box is a member of its own group, so the search is expected to find it and the list not
    // to be empty. setTexts indexes with the result, and onSwitchButtonClicked divides by the
    // size.
    _cut_box_array_index = static_cast<size_t>(std::ranges::find(_box_arry, box) - _box_arry.begin());
    Layout.load(*this);
}

// Writes two decimals unless both are zero: 1234 gives 12.34%, 1205 gives 12.05% and 1200 gives
// 12%. Zero and below give a dash.
std::string MarketBoxDetailUI::rateText(int32_t rate) {
    if (rate <= 0) return "-";
    // Adding 100 keeps the leading zero: 5 becomes 105, and without its first digit 05.
    const std::string hundredths = std::to_string(100 + rate % 100).substr(1);
    return LTNumber(std::to_string(rate / 100) + (rate % 100 ? "." + hundredths : "")) + "%";
}

std::string MarketBoxDetailUI::amountsText(const std::vector<Row<DB_MARKET_BOX_MODEL_SHOW_NUMBER>>& ranges) {
    constexpr int32_t RegularSuperBox = 4;
    std::string text;
    for (const auto& range : ranges) {
        const std::string most = std::to_string(range->reward_num_max);
        const std::string span = std::to_string(range->reward_num_min) + "-" + most;
        text += MarketManager::getRewardNameByType(range->reward_type) + ":";
        // The last range is shown as a span whatever its type, with no separator. Comparing
        // addresses works because range is a reference into the vector.
        if (&range == &ranges.back())
            text += span;
        else if (range->reward_num_max > 1)
            text += span + "; ";
        else if (range->reward_type == REWARD_TYPE::TANK && range->box_id != RegularSuperBox)
            text += LTString("MARKET_BOX" + std::to_string(range->box_id) + "_TANK") + ";";
        else
            text += most + "; ";
    }
    return text;
}

void MarketBoxDetailUI::setTexts() {
    const DB_MARKET_BOX_MODEL& box = *_box_arry[_cut_box_array_index];
    const LTOptions value{ValueColor, "ALIGN_LEFT"};
    _name->show(MarketManager::getBoxNameByType(box.box_type));
    // setTexts also runs on each switch, so the previous box's rows have to go first.
    _scrollbar->clearList();

    const std::string amounts = amountsText(
        market().MARKET_BOX_MODEL_SHOW_NUMBER->where(&DB_MARKET_BOX_MODEL_SHOW_NUMBER::box_id, box.id));
    addAboutText("tip_text1", label("MARKET_DROPARTE_TIPS" + std::to_string(box.id) + "_RATE"), 0);
    addAboutText("tip_text2",
                 label("MARKET_DROPRATE_TIPS_RANGE", {{"text", {LTNumber(amounts), "T20", value}}}), 5);
    addAboutText("tip_text3",
                 joined({label("MARKET_DROPRATE_TIPS_VALUE"),
                         LT(LTString("MARKET_DROPRATE_TIPS_VALUE_CONTENT"), "T20", value)}),
                 5);
    _scrollbar->appendList(HeadingsLayout.make("title"), 6);

    std::map<int32_t, std::vector<int32_t>> rates;  // the rates of each reward type, from common to epic
    for (const auto& row : market().MARKET_BOX_MODEL_SHOW->where(&DB_MARKET_BOX_MODEL_SHOW::box_id, box.id))
        rates[row->reward_type].push_back(row->reward_rate);
    for (int number = 1; const auto& [type, ofType] : rates) {
        const auto row = RatesLayout.make("detail" + std::to_string(number));
        row->find("light")->setVisible(number++ % 2 == 1);
        row->find<UIText>("item_name")->show(MarketManager::getRewardNameByType(type));
        // Fills at most item_rate1 to item_rate4; further rates are left out.
        for (size_t i = 0; i < std::min<size_t>(ofType.size(), 4); ++i)
            row->find<UIText>("item_rate" + std::to_string(i + 1))->show(rateText(ofType[i]));
        _scrollbar->appendList(row, 0);
    }
    addAboutText("tips", label("MARKET_DROPRATE_NOTE"), 7);
}

void MarketBoxDetailUI::addAboutText(const std::string& name, const LTPieces& text, double gap) {
    const auto row = TextLayout.make(name);
    const auto words = row->find<UIText>("text");
    words->setText(text);
    // The height depends on the text, so it is taken over after setText and before the row joins
    // the list.
    row->setHeight(words->height());
    _scrollbar->appendList(row, gap);
}

void MarketBoxDetailUI::onSwitchButtonClicked(UIButton2D& arrow) {
    // A step of size - 1 goes back by one without an unsigned value below zero: with 3 boxes,
    // index 0 becomes (0 + 2) % 3 = 2.
    const size_t step = arrow.name() == "switch_1" ? _box_arry.size() - 1 : 1;
    _cut_box_array_index = (_cut_box_array_index + step) % _box_arry.size();
    setTexts();
}
