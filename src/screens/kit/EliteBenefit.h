#pragma once
#include <cstdint>
#include <string>
#include <vector>

class UIView;

// One thing that the elite gives, at two neighbouring levels.
struct EliteBenefit {
    enum Listed { Changed, Granted };  // those that differ from the level below, or all that the level has

    // In the order of their types, and then one for each level up to this one that opens exclusive looks.
    static std::vector<EliteBenefit> at(uint32_t level, Listed listed);

    bool isLooks() const;
    std::string title() const;                    // in the player's language
    std::string icon(bool lit = true) const;      // a path
    std::string numberText(int64_t value) const;  // "15%", "3"

    // Fills a row that is made of the piece <eliterow>.
    void showComparison(UIView& row) const;
    // The heads of such rows' two columns, "left_lv" and "right_lv": the level below this one, and this.
    static void showHeads(const UIView& screen, uint32_t level);

    uint32_t type;         // VipInfo::VIP_LIST_ITEM_TYPE_...
    uint32_t left, right;  // 0: not at that level. Of looks: the level that opens them
};
