#pragma once
#include <cstdint>
#include <string>
#include <vector>

class UIView;

// A benefit of elite membership, with its values at two neighbouring levels.
struct EliteBenefit {
    // The benefits that differ from the level below, or all that the level has.
    enum Listed { Changed, Granted };

    // Sorted by type. The exclusive looks come last, with an entry for each level up to this one that has
    // any.
    static std::vector<EliteBenefit> at(uint32_t level, Listed listed);

    bool isLooks() const;
    std::string title() const;                    // in the player's language
    std::string icon(bool lit = true) const;      // a path
    std::string numberText(int64_t value) const;  // "15%", "3"

    // Fills a row that is made of the piece <eliterow>.
    void showComparison(UIView& row) const;
    // Fills the headings of the two columns, "left_lv" and "right_lv", with the level below and this level.
    static void showHeads(const UIView& screen, uint32_t level);

    uint32_t type;         // VipInfo::VIP_LIST_ITEM_TYPE_...
    uint32_t left, right;  // 0: not at that level. For looks: the level that unlocks them
};
