#pragma once
#include "screens/kit/Scroll2DUI.h"

class LeaderBoardUI;

// The hall of fame of the players or of the legions: a grid of cards.
class HOFContentUI : public Scroll2DUI {
public:
    HOFContentUI(LeaderBoardUI& host, bool ofLegions, std::optional<PrevScrollStatus> prevScrollStatus);
    void getTopListData();
    static const ScreenLayout Layout;

private:
    class Card;
    void showCards();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onListClicked(Card& card);

    LeaderBoardUI& _host;
    const bool _ofLegions;
    Ref<UIView> _empty, _filled;
};
