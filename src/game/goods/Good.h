#pragma once
#include <string>

#include "content/LT.h"
#include "data/RewardCodes.h"

struct GoodKind;
struct XMO_Resources_Change;

// Anything that can be won, bought or paid. It knows its picture, its words and its amount:
//
//     const Good good(row.reward_type, row.reward_model, row.reward_num, Good::HOURS);
//     _caption->show(good.caption());                            // "250", "3d", "Lynx"
//     _price->setText(good.text({"NUMBER_MODE_SMALL"}));         // its digits beside its icon
//
// One newer than this client or its tables is a crate with a mystery prize.
struct Good {
    // The amount of a pattern or decal is how long it lasts, and the tables disagree about the unit. Elite
    // time is always in hours.
    enum LifeUnit { MINUTES = 1, HOURS = 60 };

    Good(REWARD_TYPE type, uint32_t model, int64_t amount, LifeUnit unit);
    Good(uint32_t type, uint32_t model, int64_t amount, LifeUnit unit)
        : Good(REWARD_TYPE{type}, model, amount, unit) {}
    // Of a row or a message that names it like XMO_Reward.
    template <class Reward>
    requires requires(const Reward& reward) { reward.reward_model; }
    Good(const Reward& reward, LifeUnit unit)
        : Good(reward.reward_type, reward.reward_model, reward.reward_num, unit) {}
    explicit Good(const XMO_Resources_Change& change);

    std::string picture() const;  // a path for UIImage2D::setFileName
    double aspect() const;        // of the picture: its width by its height
    std::string mark() const;     // the picture that tells a shard from the whole thing; else empty
    std::string frame() const;    // the plate behind it, coloured by its worth; sliced by 14
    std::string stand() const;    // the lit floor on which it is for sale, in the same colour

    // These are in the player's language.
    std::string name() const;        // "Diamonds", "Lynx", "Copper plate"
    std::string amountText() const;  // "1,250", "3d"; empty for what comes one at a time
    bool isCounted() const;          // its amount is a number of pieces, and no time
    std::string caption() const;     // the amount, or else the name

    std::string digits() const;  // the style in which LT writes its amounts; empty without one
    // The amount in digits beside its small icon, or the caption where it has no digits.
    LTPieces text(const LTOptions& options = {}) const;
    LTPieces icon(LTOptions options = {}) const;  // alone; nothing for what has none
    LTValue value(LTOptions options = {}) const;  // the amount, for a placeholder

    REWARD_TYPE type;
    uint32_t model;
    int64_t amount;
    LifeUnit unit;

private:
    const GoodKind& kind() const;
};
