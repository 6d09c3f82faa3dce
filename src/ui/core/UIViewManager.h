#pragma once
#include <deque>

#include "runtime/base/Error.h"
#include "shell/Single.h"
#include "ui/core/Screens.h"

class WaitingUI;

// Decides which views take input. While a loading view, a dialog, a reward or the waiting indicator is up,
// only the views of its layer and above do.
class UIViewManager : public OnDemand<UIViewManager> {
public:
    static constexpr uint32_t LOWEST_LAYER = 0, BACK_LAYER = 1, DEFAULT_LAYER = 2, FRONT_LAYER = 3,
                              LOAD_LAYER = 4, POP_LAYER = 5, DIALOG_LAYER = 6, WAITING_LAYER = 7,
                              TOP_DIALOG_LAYER = 8;
    static constexpr const char* SEPARATOR = "\n<--------------------------->\n";

    static void createInstance() { instance(); }  // keeps the one that there is
    uint32_t requestID() { return _currID++; }

    uint32_t layer() const;  // the lowest that takes input, but below LOAD_LAYER all do
    bool isEffectiveLayer(uint32_t layer) const;
    Ref<UIView> topView() const;  // the uppermost modal one
    bool haveDialog() const;

    // Any view as the uppermost dialog. The one below hides, unless it is a pop-up panel.
    void createThisDialog(const Ref<UIView>& view);
    void destoryThisDialog(const Ref<UIView>& view);  // ends it; the one below comes back
    void destoryThisDialog(UIView* view);
    bool haveThisDialog(const UIView* view) const;
    const std::vector<Ref<UIView>>& dialogViews() const { return _dialogViews; }  // the lowest first

    // createDialog("EXIT", DialogModes::DIALOG_YES_MODE, "EXIT_TITLE", "EXIT_TEXT", {.callback1 = {this,
    // &X::exit}});
    Ref<UIView> createDialog(const std::string& contentKey, uint32_t mode, const std::string& title,
                             const std::string& message, DialogContent::More more = {},
                             uint32_t layer = DIALOG_LAYER);
    Ref<UIView> createTopDialog(const std::string& contentKey, uint32_t mode, const std::string& title,
                                const std::string& message, DialogContent::More more = {.style = 0});
    Ref<UIView> createAvatar(const AvatarContent& content);  // for createThisDialog
    void createHighLight(const std::string& bonusType, uint32_t number, uint32_t model_id,
                         Callback<> callback = {});  // in the lobby only; elsewhere nothing is called

    void createLoading(LoadingBackground background, uint32_t loadMode, uint32_t tutorialMode = 0);
    void destoryLoading();
    bool haveLoadingView() const { return _loadingView != nullptr; }
    void resetLoadingBar();
    void playLoadingBar(double percent);

    // Around a request: createWaiting() before it, setWaitingPrepared() when it has been answered. The
    // callback comes when all requests are answered and all files are there. A screen takes a WaitingHold.
    void createWaiting(Callback<> callback = {});
    void createWaitingResource(Callback<> callback = {});  // waits for the files alone
    void setWaitingPrepared();
    void destoryWaiting();  // at once; nobody is called
    bool haveWaitingView() const { return _waitingView != nullptr; }

    void playSound(const std::string& name) { Screens::current().playSound(name); }
    void clear();  // closes all of these

    std::deque<Ref<RewardSign>> hl_cache;  // the first is the one shown
    Ref<RewardSign> shownReward() const;   // null while it waits for its turn

    // Keeps what has left the tree until the next frame, so that its own functions can finish.
    void keepUntilNextFrame(Ref<UIView> view) { _left.push_back(std::move(view)); }
    void forgetLeftViews() { std::exchange(_left, {}); }

    // While a view is being built nobody who waits for files is called: he might show it half made.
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
    std::vector<Ref<UIView>> _dialogViews, _left;
    std::map<const UIView*, Ref<UIView>> _waitingForFiles;
    Ref<WaitingUI> _waitingView;
    Ref<LoadingBar> _loadingView;
    Ref<UIView> _loadBackground;
    CallStack _lastLoadingStackTree, _lastWaitingStackTree, _lastDialogStackTree;
};

inline UIViewManager& views() { return *UIViewManager::instance(); }

// A dialog that says a text, or asks it; what is given comes with its only button or with yes.
void alert(const std::string& key, Callback<> then = {});
void alertByAdviser(const std::string& key, Callback<> then = {});  // she stands beside the text
void alertOnTop(const std::string& key, Callback<> then = {});      // over the loading screen, too
void confirm(const std::string& key, Callback<> yes, uint32_t mode = DialogModes::DIALOG_NO_MODE);
// Only as long as that holds, which may use what `yes` is bound to.
void confirmWhile(std::function<bool()> holds, const std::string& key, Callback<> yes,
                  uint32_t mode = DialogModes::DIALOG_NO_MODE);
