#pragma once
#include "screens/kit/PopUI.h"
#include "screens/kit/QuestButton.h"

class PieceRow;
class UIButton2D;
class UIScrollBar2D;
class UIText;
enum class MARKET_LIBRARY_SHOW_TYPE : uint32_t;

// Lists the shards of tanks, or those of skins: how many the player has, and what can be done with them.
class MarketLibraryUI : public PopUI, public SingleView<MarketLibraryUI> {
public:
    // Scrolls to the row of the tank or skin `jump_model_id`, unless that is 0.
    MarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE show_type, uint32_t jump_model_id);
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    void onBuilt() override;
    void refresh() override;
    void setTabs();
    void onActionClicked(PieceRow& row);
    void onJumpClicked(PieceRow& row) { _showsSkins ? onJumpGetSkinPiece(row) : onGotoMarket(); }
    bool isMarketOpen();  // if not, it shows the required rank
    void onGotoMarket();
    void onJumpGetSkinPiece(PieceRow& row);
    void onDeleteButtonClicked(PieceRow& row);

    const bool _showsSkins;
    const uint32_t _jump_model_id;
    std::vector<uint32_t> _pieces;  // ids, in the order of the rows

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIButton2D> _tankTab, _skinTab;
    Ref<UIText> _tip, _skinCaption;
    RankTip _rankTip{*this};
};
