/*
 * Compares what two neighbouring elite levels grant and writes the result into the views of a
 * screen. at() collects the entries from the level tables, and showComparison() then builds a
 * row's texts and pictures from an entry's type and its two values. The type is also the index
 * into Kinds, so the rows of that table must stay in the order of the type values.
 */
#include "screens/kit/EliteBenefit.h"

#include "game/offers/VipManager.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"

namespace {

constexpr uint32_t Looks = VipInfo::VIP_LIST_ITEM_TYPE_UNLOCK_DECAL_PATTERN;

// Indexed by benefit type.
constexpr struct {
    const char *title, *icon;
    const char* unit = "";
    const char* numberStyle = nullptr;
} Kinds[] = {
    {"ELITE_FUNCTION_MOREFUNDS", "Vip_List_Fund_Icon", "%"},
    {"ELITE_FUNCTION_BOOSTUPGRADE", "Vip_List_Update_Rate_Icon", "%"},
    {"ELITE_FUNCTION_FUND", "Vip_List_Sign_Fund_Icon", "", "number.fund"},
    {"ELITE_FUNCTION_DIAMOND", "Vip_List_Sign_Diamond_Icon", "", "number.diamond"},
    {"ELITE_FUNCTION_BLUEPRINT", "Vip_List_Techpart_Support_Icon"},
    {"ELITE_FUNCTION_CALLHELP", "Vip_List_Update_Support_Icon"},
    {"ELITE_FUNCTION_DECAL_PATTERN", "Vip_List_Exclusive_Pattern_Icon"},
};

}  // namespace

// The level must be at least 1, since level - 1 is unsigned and would wrap around at 0.
std::vector<EliteBenefit> EliteBenefit::at(uint32_t level, Listed listed) {
    const VipManager& elite = vip();
    const VipInfo &lower = elite.getVipLvInfo(level - 1), &shown = elite.getVipLvInfo(level);
    std::vector<EliteBenefit> benefits;
    for (uint32_t type = 0; type < Looks; ++type) {
        const uint32_t left = lower.info_list[type], right = shown.info_list[type];
        if (listed == Changed ? left != right : right != 0) benefits.push_back({type, left, right});
    }
    const auto& opensLooks = elite.vip_decal_pattern_unlock_info();
    // Levels count from 1, the table from 0. If looks open at levels 1 and 3, level 3 gets the
    // entries {Looks, 1, 1} and {Looks, 0, 3}; the 0 marks looks that are new. `listed` has no
    // effect on them.
    for (uint32_t opening = 1; opening <= level && opening <= opensLooks.size(); ++opening) {
        if (opensLooks[opening - 1]) benefits.push_back({Looks, opening < level ? opening : 0, opening});
    }
    return benefits;
}

bool EliteBenefit::isLooks() const { return type == Looks; }

std::string EliteBenefit::title() const {
    return replaceFirst(LTString(Kinds[type].title), "#{custom}", std::to_string(right));
}

std::string EliteBenefit::icon(bool lit) const {
    return std::string("vip_list_icon/") + Kinds[type].icon + (lit ? "" : "_Null");
}

std::string EliteBenefit::numberText(int64_t value) const { return std::to_string(value) + Kinds[type].unit; }

void EliteBenefit::showComparison(UIView& row) const {
    const auto showSide = [&](const std::string& side, uint32_t value) {
        // New looks have no left value, so the left side of their row stays untouched.
        if (isLooks() && !value) return;
        row.find<UIImage2D>(side + "_icon")->setFileName(icon(value));
        row.find<UIText>(side + "_title")->showIn(value ? "COLOR_WHITE" : "COLOR_GRAY", title());
        if (isLooks() || (side == "left" && !value)) return;
        const auto label = row.find<UIText>(side + "_value");
        if (const char* style = Kinds[type].numberStyle)
            label->setText(LT(value, style, {"NUMBER_MODE_SMALL", "ALIGN_RIGHT"}));
        else
            label->show(numberText(value));
    };
    showSide("left", left);
    showSide("right", right);

    // A number that starts from 0 gets neither the icon nor a difference.
    const bool grows = !isLooks() && left && left != right;
    row.find("compare_icon")->setVisible(grows || (isLooks() && !left));
    // Widened before the subtraction, so that a change from 15 to 10 gives -5 instead of wrapping
    // around.
    if (grows) row.find<UIText>("right_compare")->show(numberText(int64_t{right} - left));
}

void EliteBenefit::showHeads(const UIView& screen, uint32_t level) {
    for (const auto& [name, shown] : {std::pair{"left_lv", level - 1}, {"right_lv", level}}) {
        const auto head = screen.find(name);
        head->find<UIText>("text")->show(LTString("ELITE_LEVEL_TITLE_NO_TIME"), {{"level", {shown}}});
        head->find("own")->setVisible(shown == vip().vip_level());
    }
}
