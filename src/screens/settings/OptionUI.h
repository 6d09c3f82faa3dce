#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class OptionViewItem;
class UIButton2D;
class UIText;

// The settings: five titles, and the tab of the one that was pressed.
class OptionUI : public UISprite, public Page, public SingleView<OptionUI> {
public:
    explicit OptionUI(uint32_t viewMode);

    uint32_t viewMode() const { return _viewMode; }
    void enterItemView(uint32_t viewMode);  // anew, if it is open; an unknown one changes nothing

    void afterPlace() override { enterItemView(_viewMode); }
    std::any asLeft() const override { return _viewMode; }
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void onTopButtonClicked(UIButton2D& title);
    void onAccountChanged();

    uint32_t _viewMode;
    Ref<OptionViewItem> _itemView;
    Ref<UIView> _area, _titles, _userInfoPrompt, _newsPrompt;
    Ref<UIText> _version, _userId, _accountId;
};
