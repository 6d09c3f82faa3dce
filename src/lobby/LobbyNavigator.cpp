#include "lobby/LobbyNavigator.h"

#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"

Ref<UIView> LobbyNavigator::keep(std::string_view name, Ref<UIView> view) {
    forgetDisposed();
    if (view) _ui._made.emplace(name, view);
    return view;
}

void LobbyNavigator::forgetDisposed() {
    std::erase_if(_ui._made, [](const auto& made) {
        if (!made.second->disposed()) return false;
        views().keepUntilNextFrame(made.second);  // one of its handlers may be running
        return true;
    });
}

void LobbyNavigator::close(std::string_view name) {
    UIViewManager& manager = views();
    for (auto made = _ui._made.find(name); made != _ui._made.end(); made = _ui._made.find(name)) {
        const Ref<UIView> view = _ui._made.extract(made).mapped();
        if (manager.haveThisDialog(view.get()))
            manager.destoryThisDialog(view);
        else if (!view->disposed())
            view->removeFromParent(true);
    }
}

// --- Pages ---

bool LobbyNavigator::mustEnter(const PageKind& kind, const std::any& asked) {
    if (kind.canStepBack && !_ui._isBack && _ui.isBehind(kind.name) &&
        kind.canStepBack(_ui._backList.back().arguments, asked)) {
        _ui.backUI();
        return false;
    }
    const bool ignored = kind.ifCurrent == PageKind::Ignore && _ui._uiDictionary.contains(kind.name);
    if (!ignored) return true;
    _ui._isBack = false;
    return false;
}

void LobbyNavigator::placeWhenLoaded(const PageKind& kind, const Ref<UIView>& view) {
    if (kind.withInformation) {
        const auto information = makeIfAbsent(InformationPanel);
        if (information && kind.name == UpgradePage.name) information->setVisible(false);
    }
    views().createWaitingResource(
        {view.get(), [&ui = _ui, &kind, &view = *view] { LobbyNavigator(ui).place(kind, view); }});
}

void LobbyNavigator::place(const PageKind& kind, UIView& view) {
    const std::string name(kind.name);
    if (!view.isLoadResourcesCompleted()) {  // a picture failed to load: keep the previous page
        _ui._isBack = false;
        return view.dispose();
    }
    const auto before = _ui._uiDictionary.find(name);
    const Weak<UIView> replaced = before == _ui._uiDictionary.end() ? nullptr : before->second;
    // Null if a link has opened the new page directly. The link has already replaced the history, so there is
    // no state to save.
    const Page* leaving = _ui.prevUI == _ui._currentUIName ? _ui.currentPage() : nullptr;
    std::any saved = leaving && leaving->needSaveStatus ? leaving->saveState() : std::any();
    std::vector<std::string> staying{name};
    if (kind.withInformation) staying.emplace_back(InformationPanel.name);
    _ui.removeUIinDictionary(staying);
    forgetDisposed();  // otherwise the previous page would keep its pictures until the next page is created

    if (TopBar* bar = _ui.topBar()) bar->setUI(name);
    _ui.pushBackList(name, std::move(saved));
    _ui._uiDictionary[name] = &view;
    if (kind.withInformation)  // the panel may have been closed with the previous page
        _ui._uiDictionary[std::string(InformationPanel.name)] = makeIfAbsent(InformationPanel).get();
    _ui._currentUIName = name;
    if (kind.worldFirst) switchWorld(kind.world);
    if (!kind.keepsExclamation) _ui.showExclamationButton();
    InputController::instance()->touches().guard().pageOpened();

    // Each of these callbacks may enter another page, which closes this one.
    Page& page = dynamic_cast<Page&>(view);
    page.becameCurrent();
    if (UIView* bar = _ui.view(TopBarPanel.name); bar && !bar->parent() && bar->isLoadResourcesCompleted()) {
        _ui.topBar()->setDefault();
        bar->addToParent(&_ui);
    }
    if (!view.disposed() && !view.parent()) page.beforePlace();
    if (replaced && replaced.get() != &view) replaced->removeFromParent(true);
    if (view.disposed()) return;
    if (!view.parent()) view.addToParent(&_ui);
    if (kind.withInformation) placeInformation();
    raiseBar();
    if (!kind.worldFirst) switchWorld(kind.world);
    if (kind.name == StorePage.name) close(ExclamationPanel.name);
    page.afterPlace();
}

// Moves the bar and the chat to the end of the drawing order; otherwise the page's background would cover
// them.
void LobbyNavigator::raiseBar() {
    for (const auto name : {TopBarPanel.name, ExclamationPanel.name}) {
        const UIView* view = _ui.view(name);
        if (!view || view->parent() != &_ui) continue;
        view->group2D()->removeFromParent();
        _ui.group2D()->add(view->group2D());
    }
}

void LobbyNavigator::placeInformation() {
    UIView* information = _ui.view(InformationPanel.name);
    if (!information) return;
    if (!information->parent()) {
        information->addToParent(&_ui);
        if (uiWindow().isIPHONEX())
            information->setY(information->y() - _ui.getAdaptY(UIWindow::IPHONEX_SAFE_AREA + 10));
    }
    information->setVisible(true);
}

// --- The exterior's tabs ---

void LobbyNavigator::enterTab(ScreenKey<> key) {
    if (key.name == PatternTab.name) close(key.name);
    const auto tab = makeIfAbsent(key);
    if (!tab) return;
    if (const auto information = makeIfAbsent(InformationPanel)) information->setVisible(false);
    views().createWaitingResource(
        {tab.get(), [&ui = _ui, &tab = *tab] { LobbyNavigator(ui).placeTab(tab); }});
}

void LobbyNavigator::placeTab(UIView& tab) {
    if (!tab.isLoadResourcesCompleted()) return tab.dispose();  // a picture failed to load
    _ui.showExclamationButton();
    _ui.addWorldToScene();
    Page& steps = dynamic_cast<Page&>(tab);
    if (!tab.parent()) {
        steps.beforePlace();
        if (tab.disposed()) return;
        tab.addToParent(&_ui);
    }
    makeIfAbsent(InformationPanel);  // it may have been closed with the previous page
    placeInformation();
    raiseBar();
    steps.afterPlace();
}

// --- Dialogs ---

void LobbyNavigator::openDialog(std::string_view name, const std::function<Ref<UIView>()>& make) {
    close(name);
    const Ref<UIView> dialog = keep(name, make());
    if (dialog && !dialog->disposed()) views().createThisDialog(dialog);
}

void openDialog(std::string_view name, const std::function<Ref<UIView>()>& make) {
    if (auto* ui = ExhibitionUI::instance()) LobbyNavigator(*ui).openDialog(name, make);
}

const std::any* findOpener(std::string_view name) {
    return ExhibitionUI::instance() ? &Pages::instance()->registered(name) : nullptr;
}
