#pragma once
#include "data/TankCodes.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class CardStrip;
class PurchaseArea;
class UIButton2D;
class UIImage2D;
class UIMask2D;
class UIText;
struct DB_UPGRADE_MAP;

// The page where the five parts of the tank in use are upgraded, one level at a time.
class UpgradeUI : public UISprite, public Page, public SingleView<UpgradeUI> {
public:
    UpgradeUI();
    static const ScreenLayout Layout;

    void onBuyUpgradeSucceed();
    uint32_t selectedTypeId() const;

    void becameCurrent() override;
    void beforePlace() override;
    void afterPlace() override;
    // Ignores `control`: the tutorial leaves only the buy and use buttons unlocked.
    void lockExceptBy(std::string_view control) override;
    void update(double dt) override;

private:
    void onBuilt() override;
    void refresh() override;
    void showCards();
    void showLevel(const DB_UPGRADE_MAP& upgrade);
    void setButtonsState(const DB_UPGRADE_MAP& upgrade);
    void setTankRate();
    void showDeveloping();

    void onButton_Clicked();
    void onLevelButton_Clicked(UIButton2D& button);
    void onUseButton_Clicked();
    void onBuyButton_Clicked();
    void onAssistButton_Clicked();
    void buy(UPGRADE payType, uint32_t number);
    void onBuyUpgradeFailed(const std::string& key);

    UPGRADE_STATUS checkState() const;
    uint32_t nextLevel() const;      // next level of the selected part, or its last one if it is complete
    uint32_t selectedLevel() const;  // the next level, or an earlier one that the player is viewing
    int64_t finishTime() const;      // ms until the part's upgrade is finished

    uint32_t _browsedLevel = 0;  // the earlier level that the player is viewing; 0: none

    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _use_buy_button;
    Ref<UIView> _level;
    Ref<UIText> _name, _introduction, _stage, _rateText;
    Ref<UIImage2D> _upgradeIcon;
    Ref<UIButton2D> _left, _right;
    Ref<UIMask2D> _rate;
};
