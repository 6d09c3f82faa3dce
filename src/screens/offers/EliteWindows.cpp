/*
 * Fills two windows about elite levels, one that compares and one that announces. Both take the
 * level in the constructor and build their rows in onBuilt(), when the layout's parts can be used.
 * They ask EliteBenefit for the benefits that change at that level and add a row for each through
 * appendRow(), though the announcement leaves some out.
 */
#include "screens/offers/EliteWindows.h"

#include "game/offers/VipManager.h"
#include "screens/kit/DropIn.h"
#include "screens/kit/EliteBenefit.h"
#include "screens/kit/Kit.h"

namespace {

const ScreenLayout Comparison{LayoutName{"vip_info"}.row("vip_list_item"), {}};
const ScreenLayout Gain{LayoutName{"vip_level_up"}.row("scrollbar_button"), {}};

UIView& appendRow(UIScrollBar2D& list, const ScreenLayout& layout) {
    const auto row = layout.make();
    // The count is read before the row is added, so it is the row's index: 0 in an empty list.
    row->serialNO = static_cast<uint32_t>(list.content()->children().size());
    row->setName("reward_btn_" + std::to_string(row->serialNO));
    list.appendList(row);
    return *row;
}

}  // namespace

const ScreenLayout VipInfoUI::Layout{
    LayoutName{"vip_info"},
    {{"content_group", &VipInfoUI::_scrollbar}, {"onCloseButtonClicked", &VipInfoUI::closeUI}}};

VipInfoUI::VipInfoUI(uint32_t level) : _showlevel(level) { Layout.load(*this); }

void VipInfoUI::onBuilt() {
    setVipTitle();
    for (const EliteBenefit& benefit : EliteBenefit::at(_showlevel, EliteBenefit::Changed))
        benefit.showComparison(appendRow(*_scrollbar, Comparison));
}

void VipInfoUI::setVipTitle() { EliteBenefit::showHeads(*this, _showlevel); }

const ScreenLayout VipLevelUpUI::Layout{LayoutName{"vip_level_up"},
                                        {{"content_group", &VipLevelUpUI::_scrollbar},
                                         {"vip_lv", &VipLevelUpUI::_level},
                                         {"onBottomButtonClicked", &VipLevelUpUI::closeUI}}};

VipLevelUpUI::VipLevelUpUI(uint32_t level) : _showlevel(level) { Layout.load(*this); }

void VipLevelUpUI::onBuilt() {
    dropIn(*find("emblem"), .15, 1.7);
    _level->setFileName("vip_level_num/Vip_Icon_big_num_" + std::to_string(_showlevel));
    for (const EliteBenefit& benefit : EliteBenefit::at(_showlevel, EliteBenefit::Changed)) {
        // A benefit of looks is announced only if its `right` is this very level.
        if (benefit.isLooks() && benefit.right != _showlevel) continue;
        UIView& row = appendRow(*_scrollbar, Gain);
        row.find<UIImage2D>("icon")->setFileName(benefit.icon());
        row.find<UIText>("title")->show(benefit.title());
        row.find("new")->setVisible(benefit.left == 0);
        row.find("compare_icon")->setVisible(!benefit.isLooks());
        // Widening before the subtraction lets a decrease come out negative: from 5 to 3 gives -2.
        if (!benefit.isLooks())
            row.find<UIText>("compare_text")->show(benefit.numberText(int64_t{benefit.right} - benefit.left));
    }
    const auto frame = find<UIImage2D>("frame");
    // The frame ends 8 below the last row but never grows beyond its height in the layout: with
    // 300 there, a distance of 200 gives 208, and 400 gives 300.
    const double end = _scrollbar->y() + _scrollbar->content()->height();
    frame->setXmlHeight(std::min(frame->xmlHeight(), getAntiAdaptY(end - frame->y()) + 8));
}

void VipLevelUpUI::closeUI() {
    // Closing comes first, because updateUI() may announce the next level in a window of this same
    // class.
    PopUI::closeUI();
    vip().updateUI();
}
