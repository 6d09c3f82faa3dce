#pragma once
#include <string>

#include "content/LT.h"
#include "data/RewardCodes.h"
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;
struct XMO_Resources_Change;

// How anything that can be won is shown and called, for all screens:
//
//     const Reward reward(row.reward_type, row.reward_model, row.reward_num, Reward::HOURS);
//     _icon->show(reward);                 // <reward name="icon" size="72"/>, bound as a RewardView
//     _text->show(reward.caption());       // "250", "3d", "Lynx"
//     _list->appendList(make<RewardCard>(reward));
//
// An unknown type or model is shown as a crate with a mystery prize.
struct Reward {
    // The amount of a pattern or decal is how long it lasts, and the tables disagree about the unit. Elite
    // time is always in hours.
    enum LifeUnit { MINUTES = 1, HOURS = 60 };

    Reward(REWARD_TYPE type, uint32_t model, int64_t amount, LifeUnit unit);
    Reward(uint32_t type, uint32_t model, int64_t amount, LifeUnit unit)
        : Reward(REWARD_TYPE{type}, model, amount, unit) {}
    explicit Reward(const XMO_Resources_Change& change);

    std::string picture() const;  // a path for UIImage2D::setFileName
    double aspect() const;        // of the picture: its width by its height
    std::string mark() const;     // the picture that tells a shard from the whole thing; else empty
    std::string frame() const;    // the plate behind it, coloured by its worth; sliced by 14

    // These are in the player's language.
    std::string name() const;        // "Diamonds", "Lynx", "Copper plate"
    std::string kindName() const;    // "Diamonds", "Tank", "Plates"
    std::string amountText() const;  // "1,250", "3d"; empty for what comes one at a time
    std::string caption() const;     // the amount, or else the name

    // The amount in digits behind its small icon; letters where it has none. `mode`: SMALL, NORMAL, BIG.
    LTPieces number(const std::string& mode = "NORMAL", const std::string& align = "ALIGN_CENTER") const;

    REWARD_TYPE type;
    uint32_t model;
    int64_t amount;
    LifeUnit unit;
};

// A reward's picture, fitted into the view, with a shard's mark. The pieces <reward> and <rewardtile> make
// one; the tile adds the frame and the caption.
class RewardView : public UIViewContainer2D {
public:
    void show(const Reward& reward);
};

// A tile of 128 by 152 with the reward's name, to append to a list or to add to a group.
class RewardCard : public UIViewContainer2D {
public:
    static constexpr double Width = 128, Height = 152;
    explicit RewardCard(const Reward& reward);
    static const ScreenLayout Layout;

private:
    Ref<RewardView> _tile;
    Ref<UIText> _name;
};
