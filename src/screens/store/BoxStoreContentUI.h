#pragma once
#include "data/Rows.h"
#include "ui/core/UISprite.h"

class BoxSlot;
class BoxStoreUI;
class UIMask2D;
class UIText;
class UIViewContainer2D;
struct DB_MARKET_BOX_MODEL;
struct XMO_Market_Box_Static_Info;

// The market's pages of three boxes each. For the current page it shows the title, the remaining time and the
// progress towards the super box.
class BoxStoreContentUI : public UISprite {
public:
    BoxStoreContentUI(BoxStoreUI& tab, const std::vector<uint32_t>& pages);
    static const ScreenLayout Layout;

    void throwToPage(uint32_t entry, size_t index, double seconds);

    void lockExceptByBoxButton();
    bool isLocked() const { return _lockedTo; }

    void refresh() override;
    void update(double dt) override;
    void dispose() override;
    Number number(std::string_view name) override;

private:
    Ref<XMO_Market_Box_Static_Info> info() const;  // null for the regular market
    uint32_t group() const;
    void slideTo(double page);
    double shareOfSuperBox(double points) const;
    void setSuperBoxProgress();
    void unLockExceptByBoxButton();

    void open(const Row<DB_MARKET_BOX_MODEL>& box, bool free);
    void onOpenBoxByFree(BoxSlot& slot);
    void onOpenBoxByTicket(BoxSlot& slot);
    void onOpenDetailInfo(BoxSlot& slot);
    void onSuperBoxClicked();
    void onConvertClicked();

    BoxStoreUI& _tab;
    uint32_t _entry = 0;  // id of the current page
    std::vector<Ref<UIView>> _pages;
    std::vector<Ref<BoxSlot>> _slots;
    BoxSlot* _lockedTo = nullptr;
    double _page = 0;  // the page in the middle; fractional while pages slide

    Ref<UIViewContainer2D> _box_content;
    Ref<UIText> _title, _time;
    Ref<UIView> _timeIcon, _closeIcon, _superBoxLight;
    Ref<UIMask2D> _process;
};
