#pragma once
#include "data/SkillCodes.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class CardStrip;
class PurchaseArea;
class TechCard;
class TechInfo;
class UIButton2D;
class UIImage2D;
class UIText;

// The page on which technologies are unlocked and developed: a strip of them all, and the selected one with
// its numbers, its price and the legion's help.
class TechnologyUI : public UISprite, public Page {
public:
    TechnologyUI();
    static const ScreenLayout Layout;

    void beforePlace() override;
    void update(double dt) override;

private:
    void onBuilt() override;
    TechInfo& selectedInfo() const;
    size_t getInfosIndexByTypeID(uint32_t type) const;
    void updateTechnologyUI(uint32_t type);
    void showSelected() { updateTechnologyUI(_selectedType); }
    void throwButtonToCenter(uint32_t type);

    void infoCompare();
    void showNumbers(TechInfo& info);
    void setBuyButtonsState();
    void setBuyButtonsUndeveloped(const TechInfo& info);
    void updateBuyButtonState();
    void setAssistButton();
    void updateAssistButton();
    void updateButtonsUpdateSprite();

    void onButton_Clicked(TechCard& card);
    void onBuyButton_Clicked();
    void onRequestButton_Clicked();
    void onEquipButton_Clicked();
    void onLevelButton_Clicked(UIButton2D& arrow);

    uint32_t _selectedType = 0;  // 0 until the page is placed
    Ref<TechInfo> _browsed;      // an earlier level of it, which only this page knows
    TECH_INFO_STATE _shownState{};

    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _purchase;
    Ref<UIButton2D> _assist_button, _left, _right;
    Ref<UIImage2D> _icon, _kind, _sign;
    Ref<UIText> _level, _name, _description, _parts, _assistText, _assistCaption;
    Ref<UIView> _show_1, _show_2;
};
