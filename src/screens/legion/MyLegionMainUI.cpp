#include "screens/legion/MyLegionMainUI.h"

#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "lobby/LobbyNavigator.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/legion/LegionIconEditUI.h"
#include "screens/legion/LegionLandColorUI.h"
#include "screens/legion/LegionLandUI.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/LegionSearchUI.h"
#include "screens/legion/LegionSettingsUI.h"
#include "screens/legion/MyLegionHistoryUI.h"
#include "screens/legion/MyLegionUI.h"
#include "shell/Configuration.h"

using enum MY_LEGION_MAIN_UI_TYPE;

const ScreenLayout MyLegionMainUI::Layout{
    LayoutName{"my_legion_main"},
    {{"legion_bar", &MyLegionMainUI::_bar}, {"onButtonClicked", &MyLegionMainUI::onButtonClicked}}};

MyLegionMainUI::MyLegionMainUI(std::optional<PrevLegionStatus> status)
    : _mode(status ? Mode(status->mode) : LEGION_MYLEGION_MODE) {
    if (status) {
        currentCreateLegionName = status->name;
        currentCreateLegionIcon = status->badge;
        currentCreateLegionColor = status->color;
    }
    // Loads the pictures of MyLegionUI and LegionLandUI in advance. Otherwise these pages would be built a
    // few frames late, and the waiting sign of their first requests would cancel a press on a tab.
    std::vector<UIViewResource> pictures = MyLegionUI::Layout.allPictures();
    std::ranges::move(LegionLandUI::Layout.allPictures(), std::back_inserter(pictures));
    Layout.load(*this, std::move(pictures));
}

void MyLegionMainUI::onBuilt() {
    if (!Configuration::isAndroidCN()) return;
    find("land_button")->setVisible(false);
    for (const auto& [name, x] :
         {std::pair{"legion_button", 141}, {"search_button", 358}, {"history_button", 574}}) {
        const auto tab = find(name);
        tab->setAlignPointX(tab->getAdaptX(x));
        // These tabs are closer together than the usual four, so their pictures must be narrower.
        for (const char* face : {"default", "pressed", "disabled"})
            tab->find<UIImage2D>(face)->setXmlWidth(211);
        tab->find("text")->setAlignPointX(tab->getAdaptX(-9));
    }
}

void MyLegionMainUI::update(double dt) {
    UISprite::update(dt);
    if (!_page) return;
    const bool changed = _legion.hasChanged(), mayEdit = !Corps::id() || Corps::isLegionFounder();
    // Leaves the editors. Otherwise the player could buy a badge or a colour for a legion that he has left or
    // no longer leads.
    if (isEditing() && (changed || !mayEdit)) return enterCreatMode();
    if (!changed) return;
    if (_mode == LEGION_MYLEGION_MODE) enterCreatMode();  // the player has left or was removed
    if (_mode == LEGION_LAND_MODE || _mode == LEGION_HISTORY_MODE) setShowView();
}

void MyLegionMainUI::dispose() {
    if (!disposed() && isEditing()) offerToApplyChoices();
    removePage();
    UISprite::dispose();
}

std::string MyLegionMainUI::modeForLog() const {
    static const std::map<Mode, std::string> Words{
        {LEGION_SEARCH_MODE, "Legion_Search"},       {LEGION_HISTORY_MODE, "Legion_History"},
        {LEGION_CREATE_MODE, "Legion_Create"},       {LEGION_EDIT_MODE, "Legion_Edit"},
        {LEGION_ICON_EDIT_MODE, "Legion_Icon_Edit"}, {LEGION_LAND_MODE, "Legion_Land"},
        {LEGION_COLOR_EDIT_MODE, "Color_Edit"}};
    return " Legion_Type:" + (Words.contains(_mode) ? Words.at(_mode) : "");
}

std::any MyLegionMainUI::saveState() const {
    if (Corps::id()) return PrevLegionStatus{num(_mode)};
    return PrevLegionStatus{num(_mode), currentCreateLegionName, currentCreateLegionIcon,
                            currentCreateLegionColor};
}

void MyLegionMainUI::onButtonClicked(UIButton2D& tab) { enter(Mode(tab.serialNO)); }

void MyLegionMainUI::enter(Mode mode) {
    const bool wasEditing = isEditing();
    _mode = mode;
    if (wasEditing && !isEditing()) offerToApplyChoices();
    setShowView();
}

bool MyLegionMainUI::isEditing() const {
    return _mode == LEGION_EDIT_MODE || _mode == LEGION_ICON_EDIT_MODE || _mode == LEGION_COLOR_EDIT_MODE;
}

void MyLegionMainUI::offerToApplyChoices() {
    const auto& info = corps().info;
    // A player who is still founding a legion isn't asked, since this screen keeps his choices.
    if (!info || !Corps::isLegionFounder()) return;
    const Badge badge = std::exchange(currentCreateLegionIcon, nullptr);
    const uint32_t color = std::exchange(currentCreateLegionColor, {}).value_or(ownLandColor());
    const auto parts = [](const XMO_Army_Icon& icon) {
        return std::tuple(icon.shape, icon.background, icon.pattern);
    };
    const XMO_Army_Icon wanted = badge ? *badge : info->icon_info;
    if (parts(wanted) == parts(info->icon_info) && color == ownLandColor()) return;
    const Callback<> use(&lobby(), [=, type = info->army_mode] {
        GameDataManager::requestData<ops::SET_ARMY_MODE_TYPE>(
            ops::SET_ARMY_MODE_TYPE::of(type, wanted, color));
    });
    // Asks a little later, since the next page is about to open, and not at all if the lobby is closed.
    rt().loop.after(0, Callback<>(&lobby(), [use] {
                        confirmWhile(&Corps::isLegionFounder, "LEGION_CHOICES_UNUSED", use,
                                     DialogModes::DIALOG_YES_MODE);
                    }));
}

void MyLegionMainUI::enterCreatMode(Badge badge, Color color) {
    currentCreateLegionIcon = std::move(badge);
    currentCreateLegionColor = color;
    enter(LEGION_CREATE_MODE);
}

void MyLegionMainUI::enterEditLegionMode(Badge badge, Color color) {
    currentCreateLegionIcon = std::move(badge);
    currentCreateLegionColor = color;
    enter(LEGION_EDIT_MODE);
}

void MyLegionMainUI::enterLegionIconEditMode(Badge badge) {
    currentCreateLegionIcon = std::move(badge);
    enter(LEGION_ICON_EDIT_MODE);
}

void MyLegionMainUI::enterLegionLandColorEditMode(Color color) {
    _selectedColor = color;
    enter(LEGION_COLOR_EDIT_MODE);
}

void MyLegionMainUI::setShowView() {
    // The player may have joined a legion or lost his post since the mode was saved or chosen.
    if (_mode == LEGION_EDIT_MODE && !Corps::isLegionFounder()) _mode = LEGION_MYLEGION_MODE;
    if (_mode == LEGION_MYLEGION_MODE || _mode == LEGION_CREATE_MODE)
        _mode = Corps::id() ? LEGION_MYLEGION_MODE : LEGION_CREATE_MODE;
    showTabs();
    // In the Chinese Android edition, the page for founding a legion has two cards instead of three.
    const bool narrow = Configuration::isAndroidCN() && _mode == LEGION_CREATE_MODE;
    find("ground")->setVisible(!narrow);
    find("narrow_ground")->setVisible(narrow);
    removePage();
    _page = makePage();
    addChild(_page);
}

void MyLegionMainUI::removePage() {
    if (const auto page = std::exchange(_page, nullptr)) page->removeFromParent(true);
}

// The current tab is the disabled one, so that pressing it again does nothing.
void MyLegionMainUI::showTabs() {
    const bool hasOwnTab =
        _mode == LEGION_LAND_MODE || _mode == LEGION_SEARCH_MODE || _mode == LEGION_HISTORY_MODE;
    const uint32_t current = num(hasOwnTab ? _mode : LEGION_MYLEGION_MODE);
    for (const auto& tab : _bar->children())
        static_cast<UIButton2D&>(*tab).setEnabled(tab->serialNO != current);
}

Ref<UIView> MyLegionMainUI::makePage() {
    switch (_mode) {
        case LEGION_MYLEGION_MODE:
            return make<MyLegionUI>(*this);
        case LEGION_LAND_MODE:
            return make<LegionLandUI>();
        case LEGION_SEARCH_MODE:
            return make<LegionSearchUI>(*this);
        case LEGION_HISTORY_MODE:
            return make<MyLegionHistoryUI>();
        case LEGION_CREATE_MODE:
            return make<LegionCreateUI>(*this);
        case LEGION_EDIT_MODE:
            return make<LegionEditUI>(*this);
        case LEGION_ICON_EDIT_MODE:
            return make<LegionIconEditUI>(*this);
        case LEGION_COLOR_EDIT_MODE:
            return make<LegionLandColorUI>(*this, _selectedColor);
    }
    return nullptr;
}
