#pragma once
#include <optional>

#include "data/Rows.h"
#include "screens/store/StoreContent.h"

class BoxStoreContentUI;
class MarketOpenBoxAnimation;
class UIButton2D;
class UIText;
struct DB_MARKET_BOX_MODEL;
struct XMO_Resources_Change;

// The store's market tab: the vouchers, a link to the list of shards (MarketLibraryUI), and arrows that turn
// the pages of boxes. After a box was opened, a spinning reel of prizes replaces all of this until the store
// is entered again.
class BoxStoreUI : public StoreContent {
public:
    explicit BoxStoreUI(std::optional<uint32_t> active_id);
    static const ScreenLayout Layout;

    uint32_t page() const { return _pages[_index]; }
    MarketOpenBoxAnimation* boxAnimation() const { return _boxAnimation.get(); }
    void showReel(Row<DB_MARKET_BOX_MODEL> box, const std::vector<Ref<XMO_Resources_Change>>& changes);
    void lockExceptByBoxButton();

    bool isOutdated() const override;
    bool isBusy() const override;
    void refresh() override;
    void update(double dt) override;
    void dispose() override;

private:
    void showPage(size_t index, double seconds);
    void onChangeLeftClicked();
    void onChangeRightClicked();
    void onJumpBuyTicket();

    // Ids of the groups that are sold for a limited time, then 0 for the regular market.
    const std::vector<uint32_t> _pages;
    size_t _index = 0;
    bool _hasGreeted = false;
    Ref<BoxStoreContentUI> _content;
    Ref<MarketOpenBoxAnimation> _boxAnimation;

    Ref<UIButton2D> _left, _right;
    Ref<UIText> _vouchers;
};
