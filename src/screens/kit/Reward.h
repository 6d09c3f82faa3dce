#pragma once
#include "game/goods/Good.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// Shows the picture of a reward, fitted into the view, with a mark if it is a shard:
//
//     _icon->show(good);                           // <reward name="icon" size="72"/>, bound as a RewardView
//     _list->appendList(make<RewardCard>(good));
//
// The pieces <reward> and <rewardtile> create a RewardView; the tile adds the frame and the caption.
class RewardView : public UIViewContainer2D {
public:
    void show(const Good& good);
};

// A tile of 128 x 152 layout units with the reward's name, for lists and groups.
class RewardCard : public UIViewContainer2D {
public:
    static constexpr double Width = 128, Height = 152;
    explicit RewardCard(const Good& good);
    static const ScreenLayout Layout;

private:
    Ref<RewardView> _tile;
    Ref<UIText> _name;
};
