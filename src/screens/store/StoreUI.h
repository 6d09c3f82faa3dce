#pragma once
#include <array>
#include <optional>

#include "data/StoreCodes.h"
#include "lobby/Page.h"
#include "screens/kit/QuestButton.h"
#include "ui/core/UISprite.h"

class BoxStoreUI;
class StoreContent;
class UIButton2D;

// The store's page: seven tabs, and the content of the selected one.
class StoreUI : public UISprite, public Page, public SingleView<StoreUI> {
public:
    StoreUI(STORE_UI_TYPE mode, std::optional<uint32_t> sub_model_id);
    static const ScreenLayout Layout;
    static STORE_UI_TYPE tabFor(STORE_UI_TYPE asked);  // SPECIAL instead of BOX while the market is locked

    STORE_UI_TYPE mode() const { return _mode; }
    MERCHANDISE_TYPE getMerchandiseType() const;
    BoxStoreUI* equipmentUI() const;  // the market, while it is the selected tab

    void afterPlace() override;
    bool handleBackButton() override;  // returns from an opened box to the market
    std::string modeForLog() const override;
    void refresh() override;
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void onTabButtonClicked(UIButton2D& button);
    void showRequiredRank();
    void setTabBttonHint(STORE_UI_TYPE tab);
    void setShowView();
    Ref<StoreContent> makeContent();

    STORE_UI_TYPE _mode;
    const bool _isMarketLocked;             // whether the market was requested although it is locked
    std::optional<uint32_t> _sub_model_id;  // the page on which the market opens
    std::array<Ref<UIButton2D>, 7> _tab_buttons;
    Ref<StoreContent> _content;
    RankTip _rankTip{*this};
};
