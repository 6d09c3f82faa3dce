#pragma once
#include "data/Rows.h"
#include "screens/kit/PopUI.h"

class CardPosition;
class Clip;
class UIScrollBar2D;
class UIText;
class UIViewContainer2D;
struct DB_CARD_GAME_ACTIVITY;
struct SaleInfo;
struct XMO_Card_Game_Card_Info;
struct XMO_Card_Game_Get_Activity_Succeed;

// A round of the card game: the player removes some cards, and pays to turn over the others.
class CardGameActivityUI : public PopUI, public SingleView<CardGameActivityUI> {
public:
    static constexpr double FlipSeconds = 0.8;

    explicit CardGameActivityUI(Ref<XMO_Card_Game_Get_Activity_Succeed> game);
    static const ScreenLayout Layout;
    void refresh() override;
    void update(double dt) override;

private:
    void onBuilt() override;
    void dealCards();
    void listRemainingRewards();
    void updateActivityCentontPress();
    void updateExcludeState();
    Ref<SaleInfo> running() const;  // the sale that the game belongs to; null if it has ended
    const XMO_Card_Game_Card_Info* cardAt(uint32_t position) const;  // null if it is face down

    void onClickCard(CardPosition& card);
    void play(CardPosition& card);
    void onClickBtnStart();
    void onClickBtnContinue();

    // The record of CardGameManager. Replies of the game server change it.
    const Ref<XMO_Card_Game_Get_Activity_Succeed> _game;
    Row<DB_CARD_GAME_ACTIVITY> _rules;
    Ref<SaleInfo> _offer;  // the last sale that running() returned; kept after the sale has ended
    std::vector<Ref<CardPosition>> _positions;
    std::vector<uint32_t> _selection;  // `item_id`s of the cards that the player wants to remove

    Ref<Clip> _flip;
    Ref<UIViewContainer2D> _table;
    Ref<UIScrollBar2D> _list;
    Ref<UIText> _time;
};
