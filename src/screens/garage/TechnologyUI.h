#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class CardStrip;
class PurchaseArea;
class TechInfo;
class UIButton2D;
class UIImage2D;
class UIText;

// The page where technologies are unlocked and developed: a strip of all technologies, and the selected one
// with its values, its price and the request for the legion's help.
class TechnologyUI : public UISprite, public Page {
public:
    TechnologyUI();
    static const ScreenLayout Layout;

    void beforePlace() override;

private:
    void onBuilt() override;
    void refresh() override;
    void showCards();
    void showNumbers(TechInfo& info);
    void showButton(const TechInfo& info);
    void showCost(const TechInfo& info);
    void showAssistButton(const TechInfo& info);
    Ref<TechInfo> selectedInfo() const;  // null without technologies

    void onChosen();
    void onBuyButton_Clicked();
    void onRequestButton_Clicked();
    void onEquipButton_Clicked();
    void onLevelButton_Clicked(UIButton2D& arrow);

    // `_browsed` is an earlier level of the selected technology that the player is viewing. It is valid only
    // as long as `_browsedFrom` is still the technology's current record.
    Ref<TechInfo> _browsed, _browsedFrom;

    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _purchase;
    Ref<UIButton2D> _assist_button, _left, _right;
    Ref<UIImage2D> _icon, _tank, _skillBackground, _skillIcon;
    Ref<UIText> _level, _name, _description, _parts, _assistText, _assistCaption;
    Ref<UIView> _show_1, _show_2;
};
