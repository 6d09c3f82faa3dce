#pragma once
#include "ui/core/UIViewContainer2D.h"

class Clip;
class UIText;
struct XMO_GameResult_200_rank_rank_list;

// A row of GameResultRankUI. It shows its place before the battle until it is told to settle.
class GameResultRankListUI : public UIViewContainer2D {
public:
    GameResultRankListUI(const XMO_GameResult_200_rank_rank_list& value, uint32_t oldSerial, bool isPlayer);
    static const ScreenLayout Layout;

    // Runs the number down by so many places in half a second; `done` comes at its end.
    void countDown(int64_t places, Callback<> done);
    void settle();  // the new place, and on the player's row the highlight
    void update(double dt) override;

private:
    const uint32_t _oldSerial, _newSerial;
    int64_t _scrollNumber = 0, _scrollCount = 0;
    Callback<> _counted;  // set while the number runs
    Ref<UIText> _place, _nickname, _exploit;
    Ref<UIView> _background, _ownBackground;
    Ref<Clip> hl;
};
