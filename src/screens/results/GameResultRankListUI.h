#pragma once
#include "ui/core/UIViewContainer2D.h"

class Clip;
class UIText;
struct XMO_GameResult_200_rank_rank_list;

// A row of GameResultRankUI. At first, it shows the place before the battle.
class GameResultRankListUI : public UIViewContainer2D {
public:
    GameResultRankListUI(const XMO_GameResult_200_rank_rank_list& value, uint32_t oldSerial, bool isPlayer);
    static const ScreenLayout Layout;

    // Counts the place down by `places` within half a second, then calls `done`.
    void countDown(int64_t places, Callback<> done);
    void settle();  // shows the new place, and highlights the player's row
    void update(double dt) override;

private:
    const uint32_t _oldSerial, _newSerial;
    int64_t _scrollNumber = 0, _scrollCount = 0;
    Callback<> _counted;  // set while it counts down
    Ref<UIText> _place, _nickname, _exploit;
    Ref<UIView> _background, _ownBackground;
    Ref<Clip> hl;
};
