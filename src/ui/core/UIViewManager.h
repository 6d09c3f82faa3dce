#pragma once
#include <deque>

#include "runtime/base/Error.h"
#include "shell/Single.h"
#include "ui/core/Screens.h"

class WaitingUI;

// Decides which views receive input. While a loading view, a dialog, a reward or the waiting indicator is
// shown, the views of lower layers receive no input.
class UIViewManager : public OnDemand<UIViewManager> {
public:
    static constexpr uint32_t LOWEST_LAYER = 0, BACK_LAYER = 1, DEFAULT_LAYER = 2, FRONT_LAYER = 3,
                              LOAD_LAYER = 4, POP_LAYER = 5, DIALOG_LAYER = 6, WAITING_LAYER = 7,
                              TOP_DIALOG_LAYER = 8;
    static constexpr const char* SEPARATOR = "\n<--------------------------->\n";

    static void createInstance() { instance(); }  // keeps an existing instance
    uint32_t requestID() { return _currID++; }

    // The layer of the topmost modal view, or DEFAULT_LAYER. If it is LOAD_LAYER or higher, the layers below
    // it receive no input.
    uint32_t layer() const;
    bool isEffectiveLayer(uint32_t layer) const;
    Ref<UIView> topView() const;  // the topmost modal view
    bool haveDialog() const;

    // Shows any view as the topmost dialog. Hides the dialog below, unless its staysBelowDialogs() is true.
    void createThisDialog(const Ref<UIView>& view);
    void destoryThisDialog(const Ref<UIView>& view);  // disposes it; the dialog below is shown again
    void destoryThisDialog(UIView* view);
    bool haveThisDialog(const UIView* view) const;
    // Sorted from the lowest to the topmost.
    const std::vector<Ref<UIView>>& dialogViews() const { return _dialogViews; }

    // Opens a message box. The title and the message are keys of texts:
    //
    //     createDialog("EXIT", DialogModes::DIALOG_YES_MODE, "EXIT_TITLE", "EXIT_TEXT",
    //                  {.callback1 = {this, &X::exit}});
    Ref<UIView> createDialog(const std::string& contentKey, uint32_t mode, const std::string& title,
                             const std::string& message, DialogContent::More more = {},
                             uint32_t layer = DIALOG_LAYER);
    Ref<UIView> createTopDialog(const std::string& contentKey, uint32_t mode, const std::string& title,
                                const std::string& message, DialogContent::More more = {.style = 0});
    // Creates a window with a portrait, but doesn't show it; call createThisDialog() for this.
    Ref<UIView> createAvatar(const AvatarContent& content);
    // Shows a reward, and calls `callback` when it is closed. Outside the lobby, shows nothing and calls
    // `callback` at once.
    void createHighLight(const std::string& bonusType, uint32_t number, uint32_t model_id,
                         Callback<> callback = {});

    void createLoading(LoadingBackground background, uint32_t loadMode, uint32_t tutorialMode = 0);
    void destoryLoading();
    bool haveLoadingView() const { return _loadingView != nullptr; }
    void resetLoadingBar();
    void playLoadingBar(double percent);

    // Call createWaiting() before a request, and setWaitingPrepared() when it is answered. The callback is
    // called when all requests are answered and all files are loaded. Screens use a WaitingHold instead.
    void createWaiting(Callback<> callback = {});
    void createWaitingResource(Callback<> callback = {});  // like createWaiting(), but waits only for files
    void setWaitingPrepared();
    void destoryWaiting();  // closes the waiting indicator at once, without calling the callbacks
    bool haveWaitingView() const { return _waitingView != nullptr; }

    void playSound(const std::string& name) { Screens::current().playSound(name); }
    void clear();  // closes all dialogs, rewards, loading views and waiting indicators

    std::deque<Ref<RewardDisplay>> hl_cache;  // rewards to show; the first may be on the screen already
    Ref<RewardDisplay> shownReward() const;   // null while the first one waits for its turn

    // Keeps a removed view alive until the next frame, so that its functions can finish.
    void keepUntilNextFrame(Ref<UIView> view) { _removedViews.push_back(std::move(view)); }
    void freeRemovedViews() { std::exchange(_removedViews, {}); }

    // While a view is being built, no callbacks that wait for files are called: they might show it half
    // built.
    class Building {
    public:
        Building() { ++_manager._buildings; }
        Building(const Building&) = delete;
        ~Building() { --_manager._buildings; }

    private:
        UIViewManager& _manager = *instance();
    };
    bool isBuilding() const { return _buildings > 0; }

private:
    friend class UIView;
    friend class WaitingHold;
    void wait(Callback<> callback, bool resourcesOnly);
    LoadingBar& loadingBar();

    uint32_t _currID = 0, _buildings = 0;
    std::vector<Ref<UIView>> _dialogViews, _removedViews;
    std::map<const UIView*, Ref<UIView>> _waitingForFiles;
    Ref<WaitingUI> _waitingView;
    Ref<LoadingBar> _loadingView;
    Ref<UIView> _loadBackground;
    CallStack _lastLoadingStackTree, _lastWaitingStackTree, _lastDialogStackTree;
};

inline UIViewManager& views() { return *UIViewManager::instance(); }

// Open a dialog with a message or a question. The callback belongs to its only button, or to "yes".
void alert(const std::string& key, Callback<> then = {});
// Like alert(), but with the portrait of the adviser, a woman who explains the game.
void alertByAdviser(const std::string& key, Callback<> then = {});
// Like alert(), but also above the loading screen.
void alertOnTop(const std::string& key, Callback<> then = {});
void confirm(const std::string& key, Callback<> yes, uint32_t mode = DialogModes::DIALOG_NO_MODE);
// Closes the question when `holds` returns false. `holds` may use the object that `yes` is bound to.
void confirmWhile(std::function<bool()> holds, const std::string& key, Callback<> yes,
                  uint32_t mode = DialogModes::DIALOG_NO_MODE);
