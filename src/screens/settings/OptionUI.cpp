/*
 * Shows the settings page and swaps the tab inside it. A title click, a change of account and the
 * page's placement all go through enterItemView(), which selects the title, clears the tab's
 * prompt flag and replaces the old item with a new one. The open tab's index is kept in _viewMode,
 * which is also the state that the page saves.
 */
#include "screens/settings/OptionUI.h"

#include "game/player/LobbyMemory.h"
#include "game/player/RoleManager.h"
#include "platform/GameCenterIOS.h"
#include "screens/kit/Kit.h"
#include "screens/settings/OptionViewItem.h"
#include "screens/settings/OptionViewItemNews.h"
#include "screens/settings/OptionViewItemUserInfo.h"
#include "shell/Configuration.h"

namespace {

// Gives the makers of all tabs the same return type, so that their pointers fit into one table.
template <class Item>
Ref<OptionViewItem> item() {
    return make<Item>();
}

struct Tab {
    const char* name;
    Ref<OptionViewItem> (*make)();
};
// The order must follow the view constants of OptionViewItem, which serve as indexes here. The
// names must equal those of the title buttons, which are searched by them.
constexpr Tab Tabs[] = {{"music", item<OptionViewItemMusic>},
                        {"language", item<OptionViewItemLanguage>},
                        {"userinfo", item<OptionViewItemUserInfo>},
                        {"news", item<OptionViewItemNews>},
                        {"others", item<OptionViewItemOthers>}};

}  // namespace

const ScreenLayout OptionUI::Layout{LayoutName{"option"},
                                    {{"area", &OptionUI::_area},
                                     {"tab_buttons", &OptionUI::_titles},
                                     {"userinfo_prompt", &OptionUI::_userInfoPrompt},
                                     {"news_prompt", &OptionUI::_newsPrompt},
                                     {"version", &OptionUI::_version},
                                     {"userid", &OptionUI::_userId},
                                     {"accountid", &OptionUI::_accountId},
                                     {"onTopButtonClicked", &OptionUI::onTopButtonClicked}}};

// Only stores the mode; the tab is opened in afterPlace().
OptionUI::OptionUI(uint32_t viewMode) : _viewMode(viewMode) { Layout.load(*this); }

void OptionUI::onBuilt() {
    _version->show("v" + Configuration::clientVersion());
    _userId->show(LTString("ABOUT_USER_ID") + std::to_string(RoleManager::currentRoleID()));
    _accountId->show(LTString("ABOUT_ACCOUNT_ID") + std::to_string(roles().accountID));
    roles().signalAccountChanged.add(this, &OptionUI::onAccountChanged);
    GameCenterIOS::instance()->signalLoginChanged.add(this, &OptionUI::onAccountChanged);
}

// Opens the user tab even if the player is on another one, and rebuilds it if it is already open.
void OptionUI::onAccountChanged() { enterItemView(OptionViewItem::USERINFO_VIEW); }

void OptionUI::onTopButtonClicked(UIButton2D& title) {
    // An unknown name gives the index past the last tab, which enterItemView() ignores.
    enterItemView(uint32_t(std::ranges::find(Tabs, title.name(), &Tab::name) - Tabs));
}

void OptionUI::enterItemView(uint32_t viewMode) {
    if (viewMode >= std::size(Tabs)) return;
    const Tab& opened = Tabs[viewMode];
    _titles->find<UIButton2D>(opened.name)->select();
    // Only the flag changes here; the prompt itself follows at the next refresh().
    if (viewMode == OptionViewItem::USERINFO_VIEW) lobbyMemory().needShowOptionUserInfoPrompt = false;
    if (viewMode == OptionViewItem::NEWS_VIEW) lobbyMemory().needShowOptionNewsPrompt = false;
    _viewMode = viewMode;

    if (_itemView) _itemView->removeFromParent(true);
    _itemView = opened.make();
    _itemView->addToParent(_area.get());
    _itemView->setDefault();
}

void OptionUI::refresh() {
    _userInfoPrompt->setVisible(lobbyMemory().needShowOptionUserInfoPrompt);
    _newsPrompt->setVisible(lobbyMemory().needShowOptionNewsPrompt);
}
