#pragma once
#include <deque>

#include "data/Rows.h"
#include "screens/kit/Reward.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIImage2D;
struct DB_MARKET_BOX_MODEL;
struct XMO_Market_Box_Use_Succeed;

// One tile of the ring in MarketOpenBoxAnimation. It shows a prize.
class BoxAnimationItem : public UIViewContainer2D {
public:
    static constexpr double Pitch = 216;
    BoxAnimationItem(double list_x, const Good& prize);
    static const ScreenLayout Layout;

    void show(const Good& prize);
    const Good& prize() const { return _prize; }
    void setUnderLine(bool under);
    void setWon();  // highlights the tile until the ring turns again

    const double list_x;  // distance along the ring, in layout units

private:
    Good _prize;
    Ref<RewardView> _icon;
    Ref<UIImage2D> _background, _won;
    Ref<UIView> _lit, _chosen, _dim;
    Ref<UIText> _text;
};

// A ring of the possible contents of a box, which spins and stops once for each gain. It only displays the
// gains, which MarketManager has already applied.
class MarketOpenBoxAnimation : public UISprite {
public:
    using Changes = std::vector<Ref<XMO_Resources_Change>>;

    MarketOpenBoxAnimation(UIView& tab, Row<DB_MARKET_BOX_MODEL> box, Changes changes);
    void begin();  // adds this to the tab; called when the pictures have loaded or failed
    static const ScreenLayout Layout;

    bool isSpinning() const { return bool(_spin); }
    BoxAnimationItem& tileUnderLine() const;

    void dispose() override;
    Number number(std::string_view name) override;

private:
    std::vector<Good> prizesOfBox() const;
    double ringLength() const { return BoxAnimationItem::Pitch * static_cast<double>(_tiles.size()); }
    void turnTo(double position);

    void take(Changes changes);
    const BoxAnimationItem& setRewardItem();
    void playNext();
    void playLoop(double seconds);
    void playComplete();
    void stopSpin();
    void showPlayFinishUI();
    void handleTouchEvent();

    void refresh() override;
    void open(uint32_t count, bool free);
    void onReQuestOpenBoxSuccessed(const Ref<XMO_Market_Box_Use_Succeed>& reply);
    void onOpenBoxFailed(const std::string& key);  // offers vouchers if there are too few
    void oneButtonClicked();
    void moreButtonClicked();
    void oneSuperButtonClicked() { open(1, false); }

    UIView& _tab;
    const Row<DB_MARKET_BOX_MODEL> _box;
    Changes _changes;  // all changes from the latest reply, including what was spent
    std::deque<Ref<XMO_Resources_Change>> _pending;  // gains that are still to be shown
    bool _wantsSummary = false;
    std::vector<Good> _prizes;  // initial contents of the tiles
    std::vector<Ref<BoxAnimationItem>> _tiles;
    double _position = 0, _target = 0;  // point of the ring under the line: now, and when the spin ends
    double _passed = 0;                 // number of tiles that have passed the line; each plays a click sound
    Ref<Tween> _spin;

    Ref<UIViewContainer2D> _content;
    Ref<UIButton2D> _oneButton, _moreButton, _superButton;
    Ref<UIView> _ticket, _tip;
    Ref<UIImage2D> _crate;
    Ref<UIText> _name, _vouchers, _onePrice, _moreText, _morePrice, _superText;
};
