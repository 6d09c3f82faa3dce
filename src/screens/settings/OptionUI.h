#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class OptionViewItem;
class UIButton2D;
class UIText;

// The settings page with its five tabs.
class OptionUI : public UISprite, public Page, public SingleView<OptionUI> {
public:
    explicit OptionUI(uint32_t viewMode);

    uint32_t viewMode() const { return _viewMode; }
    void enterItemView(uint32_t viewMode);  // rebuilds the tab if it is open; ignores unknown modes

    void afterPlace() override { enterItemView(_viewMode); }
    std::any saveState() const override { return _viewMode; }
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
