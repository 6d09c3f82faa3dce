#pragma once
#include "lobby/Pages.h"

class UIKeyBoardEvent;
class UITouch;

// The overlay at the right edge that contains the chat or the friends. A touch outside closes it.
class ExclamationUI : public UISprite, public ExclamationOverlay, public SingleView<ExclamationUI> {
public:
    // `sub_mode` is the chat channel. If it is empty, a channel is chosen automatically.
    ExclamationUI(uint32_t mode, std::optional<uint32_t> sub_mode);
    static const ScreenLayout Layout;

    uint32_t mode() const { return _mode; }
    bool isFriendMode() const { return _mode == FRIEND_MODE; }
    void replaceMode(uint32_t mode, std::optional<uint32_t> sub_mode) override;

    void addToParent(UIView* parent) override;
    void refresh() override;
    void dispose() override;

private:
    void onBuilt() override { replaceMode(_mode, _sub_mode); }
    void loadChat();
    void host(const Ref<UIView>& panel);
    void onChatButtonClicked();
    void onFriendButtonClicked();
    void onBack(UIKeyBoardEvent& event);
    void handleTouchEvent(UITouch& touch);

    uint32_t _mode;
    std::optional<uint32_t> _sub_mode;
    Ref<class UIButton2D> _chat, _friends;
    Ref<UIView> _chatPrompt, _friendPrompt;
};
