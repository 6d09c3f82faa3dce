#pragma once
#include "ui/core/UIViewContainer2D.h"

class GameResultRankListUI;
class UIImage2D;
class UITouch;
struct XMO_GameResult_200;

// The season's ranking around the player, shown over the result page. It slides in with the order before the
// battle, moves the player's row to its new place, and closes by itself. A press beside it closes it at once.
class GameResultRankUI : public UIViewContainer2D {
public:
    // `newIndex` is the player's index in `result.rank`.
    GameResultRankUI(const XMO_GameResult_200& result, size_t newIndex);
    static const ScreenLayout Layout;
    static void preloadResource();  // loads the pictures of this view and of its rows in advance

    void update(double dt) override;

private:
    void onBuilt() override;
    void playXAnimation();
    void xInComplete();
    void playYAnimation();
    void yComplete();
    void delayDestory();
    void xOutComplete();
    void onTouch(UITouch& touch);
    void closeAndResendPress();

    struct Press {
        int32_t finger;
        glm::dvec2 place;
        bool lifted = false;
    };
    std::optional<Press> _pressBeside;
    const size_t _newIndex;
    size_t _oldIndex = 0;
    int64_t _scrollNumber = 0;
    bool _started = false;
    std::vector<Ref<GameResultRankListUI>> _rows;  // in the old order
    Ref<UIImage2D> _background;
};
