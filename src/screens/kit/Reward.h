#pragma once
#include "game/goods/Good.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// The picture of something that can be won, fitted into the view, with a shard's mark:
//
//     _icon->show(good);                           // <reward name="icon" size="72"/>, bound as a RewardView
//     _list->appendList(make<RewardCard>(good));
//
// The pieces <reward> and <rewardtile> make one; the tile adds the frame and the caption.
class RewardView : public UIViewContainer2D {
public:
    void show(const Good& good);
};

// A tile of 128 by 152 with its name, to append to a list or to add to a group.
class RewardCard : public UIViewContainer2D {
public:
    static constexpr double Width = 128, Height = 152;
    explicit RewardCard(const Good& good);
    static const ScreenLayout Layout;

private:
    Ref<RewardView> _tile;
    Ref<UIText> _name;
};
