#pragma once
#include <string>

#include "content/LT.h"
#include "data/RewardCodes.h"

struct GoodKind;
struct XMO_Resources_Change;

// An amount of anything that can be won, bought or paid with. It knows its picture and its texts:
//
//     const Good good(row.reward_type, row.reward_model, row.reward_num, Good::HOURS);
//     _caption->show(good.caption());                            // "250", "3d", "Lynx"
//     _price->setText(good.text({"NUMBER_MODE_SMALL"}));         // its digits beside its icon
//
// If this client or its tables don't know the type or model, it is shown as a crate with a mystery prize.
struct Good {
    // The amount of a pattern or decal is its lifetime, and the unit depends on the table. Elite time is
    // always in hours.
    enum LifeUnit { MINUTES = 1, HOURS = 60 };

    Good(REWARD_TYPE type, uint32_t model, int64_t amount, LifeUnit unit);
    Good(uint32_t type, uint32_t model, int64_t amount, LifeUnit unit)
        : Good(REWARD_TYPE{type}, model, amount, unit) {}
    // From a row or message that has the fields of XMO_Reward.
    template <class Reward>
        requires requires(const Reward& reward) { reward.reward_model; }
    Good(const Reward& reward, LifeUnit unit)
        : Good(reward.reward_type, reward.reward_model, reward.reward_num, unit) {}
    explicit Good(const XMO_Resources_Change& change);

    std::string picture() const;  // a path for UIImage2D::setFileName
    double aspect() const;        // width / height of the picture
    std::string mark() const;     // a small picture that marks tank elements and skin pieces; else empty
    std::string frame() const;    // the coloured background: a nine-slice image with a 14-pixel border
    std::string stand() const;    // the pedestal on the store page, in the colour of frame()

    // These are in the player's language.
    std::string name() const;        // "Diamonds", "Lynx", "Copper plate"
    std::string amountText() const;  // "1,250", "3d"; empty for single things
    bool isCounted() const;          // the amount is a number of pieces, not a duration
    std::string caption() const;     // the amount, or else the name

    std::string numberStyle() const;  // the LT style for its amounts; empty if it has none
    // The amount beside its small icon, or the caption if it has no style for amounts.
    LTPieces text(const LTOptions& options = {}) const;
    LTPieces icon(LTOptions options = {}) const;  // the icon alone; empty if it has none
    LTValue value(LTOptions options = {}) const;  // the amount, for a placeholder in a text

    REWARD_TYPE type;
    uint32_t model;
    int64_t amount;
    LifeUnit unit;

private:
    const GoodKind& kind() const;
};
