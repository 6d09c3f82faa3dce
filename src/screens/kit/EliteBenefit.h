#pragma once
#include <cstdint>
#include <string>
#include <vector>

class UIView;

// A benefit of elite membership, with its values at two neighbouring levels.
struct EliteBenefit {
    // Changed: only benefits that differ from the level below. Granted: all benefits of the level.
    enum Listed { Changed, Granted };

    // Returns the benefits of a level, sorted by type. The last entries stand for exclusive patterns and
    // decals ("looks"): one for each level, up to `level`, that unlocks some.
    static std::vector<EliteBenefit> at(uint32_t level, Listed listed);

    bool isLooks() const;
    std::string title() const;                    // in the player's language
    std::string icon(bool lit = true) const;      // the path of its picture
    std::string numberText(int64_t value) const;  // "15%", "3"

    // Fills a row that is made of the piece <eliterow>.
    void showComparison(UIView& row) const;
    // Fills the headings of the two columns, "left_lv" and "right_lv", with the level below and this level.
    static void showHeads(const UIView& screen, uint32_t level);

    uint32_t type;  // VipInfo::VIP_LIST_ITEM_TYPE_...
    // The values at the level below and at this level; 0: none. The value of looks is their unlock level.
    uint32_t left, right;
};
