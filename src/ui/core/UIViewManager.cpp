/*
 * Opens and closes the views that cover the normal screens: a stack of dialogs, the loading bar
 * with its background, and one shared waiting indicator. Opening a dialog usually hides the one
 * below it, and closing it displays that one again. The highest layer among these views decides
 * which other layers are effective. Each kind remembers the call stack of its last change, which
 * is added to the message when calls don't match.
 */
#include "ui/core/UIViewManager.h"

#include "runtime/system/Runtime.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "ui/core/UIWindow.h"
#include "ui/core/WaitingUI.h"
#include "ui/input/InputController.h"

namespace {

// `last` is the call that last opened or closed this kind of view. It usually explains the conflict.
std::string conflict(const char* text, const CallStack& last) {
    return text + ("StackTrace:\n" + last.text()) + UIViewManager::SEPARATOR;
}

// Callers take the view out of their member or list first, so code that runs during dismiss() no
// longer finds it there. The reference passed in keeps the view alive until dispose() returns.
void end(const Ref<UIView>& view) {
    if (view->isDisplayed()) view->dismiss();
    view->dispose();
}

}  // namespace

uint32_t UIViewManager::layer() const {
    uint32_t layer = DEFAULT_LAYER;
    // Only the last dialog counts here, not the highest one in the list.
    if (!_dialogViews.empty()) layer = std::max(layer, _dialogViews.back()->layer());
    if (_waitingView || shownReward()) layer = std::max(layer, WAITING_LAYER);
    if (_loadingView) layer = std::max(layer, LOAD_LAYER);
    return layer;
}

bool UIViewManager::isEffectiveLayer(uint32_t layer) const {
    const uint32_t current = this->layer();
    // Below LOAD_LAYER nothing is blocked, so an ordinary dialog leaves lower layers effective.
    // From LOAD_LAYER upwards, only layers at or above the current one are.
    return current < LOAD_LAYER || layer >= current;
}

Ref<RewardDisplay> UIViewManager::shownReward() const {
    // Only the first reward in the queue is checked; the result is null while it is not on screen.
    return !hl_cache.empty() && hl_cache.front()->isOnScreen() ? hl_cache.front() : nullptr;
}

Ref<UIView> UIViewManager::topView() const {
    Ref<UIView> top = _waitingView;
    if (!top) top = shownReward();
    if (!top) top = _loadingView;
    for (const auto& dialog : _dialogViews) {
        // A dialog must be strictly higher than the view found so far, so on equal layers the
        // waiting, reward or loading view stays on top. If there is none of these, the first
        // dialog accepted needs at least POP_LAYER.
        if (top ? dialog->layer() > top->layer() : dialog->layer() >= POP_LAYER) top = dialog;
    }
    return top;
}

bool UIViewManager::haveDialog() const {
    const auto top = topView();
    return top && top->layer() >= DIALOG_LAYER;
}

// --- Dialogs ---

bool UIViewManager::haveThisDialog(const UIView* view) const {
    return std::ranges::find(_dialogViews, view, &Ref<UIView>::get) != _dialogViews.end();
}

void UIViewManager::createThisDialog(const Ref<UIView>& view) {
    // Runs before the null check, so input is cleared even if there is no dialog to open.
    InputController::instance()->clear();
    if (!view) return;
    _lastDialogStackTree = CallStack::here();
    // If a closing dialog has opened this one, the dialog below the closing one is still hidden.
    if (!_dialogViews.empty() && !_dialogViews.back()->staysBelowDialogs() &&
        _dialogViews.back()->isDisplayed())
        _dialogViews.back()->dismiss();
    // Added before display(), so that layer() and topView() already count the dialog while it
    // appears, and it can be found if it closes itself there.
    _dialogViews.push_back(view);
    view->display();
    uiWindow().updateState();
    // Calls giveUp() later, since it may open the same dialog again.
    if (view->_loadFailed && !view->_hasCompleted) rt().loop.post(Callback<>(view.get(), &UIView::giveUp));
}

void UIViewManager::destoryThisDialog(const Ref<UIView>& view) { destoryThisDialog(view.get()); }
void UIViewManager::destoryThisDialog(UIView* view) {
    if (!view) return;
    const auto place = std::ranges::find(_dialogViews, view, &Ref<UIView>::get);
    if (place == _dialogViews.end())
        return QXUtility::Assert(
            false,
            conflict("[UIViewManager] [destoryThisDialog] destoryThisDialog conflict, _lastDialogStackTree:",
                     _lastDialogStackTree));
    _lastDialogStackTree = CallStack::here();
    // This copy keeps the dialog alive after its entry is erased.
    const auto dialog = *place;
    _dialogViews.erase(place);
    if (dialog->layer() == DIALOG_LAYER) InputController::instance()->clear();
    end(dialog);
    // The test matters when the closing dialog opened another one from end(): that one is now last
    // and already displayed.
    if (!_dialogViews.empty() && !_dialogViews.back()->isDisplayed()) _dialogViews.back()->display();
    uiWindow().updateState();
}

Ref<UIView> UIViewManager::createDialog(const std::string& contentKey, uint32_t mode,
                                        const std::string& title, const std::string& message,
                                        DialogContent::More more, uint32_t layer) {
    constexpr uint32_t ALERT_MODE = 1;
    // An explicit sound name wins; otherwise mode 1 plays "attention" and other modes
    // "attention_not_alert". This must be worked out before `more` is moved from below.
    const std::string sound = !more.soundName.empty() ? more.soundName
                              : mode == ALERT_MODE    ? "attention"
                                                      : "attention_not_alert";
    const auto dialog = Screens::current().dialog({contentKey, mode, title, message, layer, std::move(more)});
    playSound(sound);
    createThisDialog(dialog);
    return dialog;
}

Ref<UIView> UIViewManager::createTopDialog(const std::string& contentKey, uint32_t mode,
                                           const std::string& title, const std::string& message,
                                           DialogContent::More more) {
    return createDialog(contentKey, mode, title, message, std::move(more), TOP_DIALOG_LAYER);
}

void alert(const std::string& key, Callback<> then) {
    // The key serves as both content key and message, and the title is empty.
    views().createDialog(key, DialogModes::ALERT_MODE, "", key,
                         {.style = DialogModes::STYLE_NONE, .callback1 = std::move(then)});
}

void alertByAdviser(const std::string& key, Callback<> then) {
    views().createDialog(key, DialogModes::ALERT_MODE, "", key, {.callback1 = std::move(then)});
}

void alertOnTop(const std::string& key, Callback<> then) {
    views().createTopDialog(key, DialogModes::ALERT_MODE, "", key,
                            {.style = DialogModes::STYLE_NONE, .callback1 = std::move(then)});
}

void confirm(const std::string& key, Callback<> yes, uint32_t mode) {
    confirmWhile({}, key, std::move(yes), mode);
}

void confirmWhile(std::function<bool()> holds, const std::string& key, Callback<> yes, uint32_t mode) {
    // confirm() passes an empty `holds`, so its dialogs carry no condition.
    views().createDialog(key, mode, "", key, {.callback1 = std::move(yes), .holds = std::move(holds)});
}

Ref<UIView> UIViewManager::createAvatar(const AvatarContent& content) {
    return Screens::current().avatar(content);
}

void UIViewManager::createHighLight(const std::string& bonusType, uint32_t number, uint32_t model_id,
                                    Callback<> callback) {
    const auto* states = StateController::instance();
    if (states && states->currentType() == StateType::ExhibitionState)
        return Screens::current().highLight(bonusType, number, model_id, std::move(callback));
    callback();  // no reward is shown here, so callers that wait for its end must continue
}

// --- Loading ---

void UIViewManager::createLoading(LoadingBackground background, uint32_t loadMode, uint32_t tutorialMode) {
    Screens::current().loadingBegins();
    if (_loadingView)
        QXUtility::ReleaseAssert(
            false, conflict("[UIViewManager] [createLoading] conflict, _lastLoadingStackTree:\n",
                            _lastLoadingStackTree));
    // Saved after the check, so that a conflict message shows the earlier call and not this one.
    _lastLoadingStackTree = CallStack::here();
    InputController::instance()->clear();
    _loadBackground = Screens::current().loadingBackground(background, tutorialMode);
    _loadBackground->display();
    // The bar's number is the background's value plus one, so value 0 gives bar 1.
    _loadingView = Screens::current().loadingBar(static_cast<uint32_t>(background) + 1, loadMode);
    _loadingView->display();
}

void UIViewManager::destoryLoading() {
    Screens::current().loadingEnds();
    if (!_loadingView)
        return QXUtility::Assert(
            false, conflict("[UIViewManager] [destoryLoading] conflict, _lastLoadingStackTree:\n",
                            _lastLoadingStackTree));
    _lastLoadingStackTree = CallStack::here();
    // The member becomes null before the view is ended, so layer() no longer reports LOAD_LAYER
    // for it while dismiss() runs.
    end(std::exchange(_loadingView, nullptr));
    end(std::exchange(_loadBackground, nullptr));
    uiWindow().updateState();  // lets pages that were added behind the loading view receive touches
}

LoadingBar& UIViewManager::loadingBar() {
    // The result is a reference, so a loading view must exist. Reset and play both go through this
    // check.
    if (!_loadingView)
        QXUtility::ReleaseAssert(
            false,
            conflict("[UIViewManager] [playLoadingBar] playLoadingBar conflict, _lastLoadingStackTree:\n",
                     _lastLoadingStackTree));
    return *_loadingView;
}
void UIViewManager::resetLoadingBar() { loadingBar().reset(); }
void UIViewManager::playLoadingBar(double percent) { loadingBar().play(percent); }

// --- Waiting ---

void UIViewManager::createWaiting(Callback<> callback) { wait(std::move(callback), false); }
void UIViewManager::createWaitingResource(Callback<> callback) { wait(std::move(callback), true); }

// All callers share one indicator: the first call creates it and later ones add their callbacks to
// it.
void UIViewManager::wait(Callback<> callback, bool resourcesOnly) {
    if (!_waitingView) {
        InputController::instance()->clear();
        _waitingView = make<WaitingUI>();
    }
    const auto waiting = _waitingView;  // keeps the indicator alive, since it may close below
    // The callback goes in before updatePrepared(), which may close the indicator.
    if (callback) waiting->pushCallback(resourcesOnly, std::move(callback));
    if (!waiting->isDisplayed()) waiting->display();
    // Waiting for resources adds nothing to the count and only checks whether all is ready.
    // Otherwise the count grows and has to be released through setWaitingPrepared(): two
    // createWaiting() calls need two releases.
    resourcesOnly ? waiting->updatePrepared() : waiting->addNeedPreparedCnt();
    uiWindow().updateState();
    _lastWaitingStackTree = CallStack::here();
}

void UIViewManager::setWaitingPrepared() {
    if (!_waitingView)
        return QXUtility::Assert(
            false, conflict("[UILayoutManager] [setWaitingPrepared] conflict, _lastWaitingStackTree:\n",
                            _lastWaitingStackTree));
    // updatePrepared() may close the indicator and reset the member, so a local reference keeps it
    // alive during the call.
    const auto waiting = _waitingView;
    waiting->releaseNeedPrepareCnt();
    waiting->updatePrepared();
}

void UIViewManager::destoryWaiting() {
    if (!_waitingView)
        return QXUtility::Assert(
            false, conflict("[UIViewManager] [destoryWaiting] conflict, _lastWaitingStackTree:\n",
                            _lastWaitingStackTree));
    _lastWaitingStackTree = CallStack::here();
    end(std::exchange(_waitingView, nullptr));
    uiWindow().updateState();
}

void UIViewManager::clear() {
    InputController::instance()->clear();
    // The checks avoid the conflict reports that the two functions give when there is nothing to
    // close.
    if (_waitingView) destoryWaiting();
    if (_loadingView) destoryLoading();
    // Works on a copy, since destoryThisDialog() erases from the list. Going from the oldest to
    // the newest keeps the last dialog in place until the end, so while it is displayed, closing
    // those below it doesn't bring hidden ones back.
    for (const auto& dialog : std::vector(_dialogViews)) {
        // Closing another dialog may have closed this one, too.
        if (haveThisDialog(dialog.get())) destoryThisDialog(dialog);
    }
    // The queue is emptied before the rewards are removed, so shownReward() finds none of them
    // during removeHL().
    for (const auto& sign : std::exchange(hl_cache, {})) sign->removeHL(true);
    Screens::current().unlockExcept();
}
