/*
 * Runs an overlay with two tabs, chat and friends, whose content is a separate page made on demand
 * and placed inside it. A change of mode passes through replaceMode(), which stores the request,
 * closes both panels and loads the wanted one through host(). The tab handlers don't call
 * replaceMode() themselves; they ask the lobby to enter the overlay in the other mode. The chat
 * takes one more step, because its channel may have to be chosen, or legion data fetched, before
 * the panel can be made.
 */
#include "screens/home/ExclamationUI.h"

#include "analytics/Trackers.h"
#include "data/ChatCodes.h"
#include "game/chat/NewMessages.h"
#include "game/legion/Corps.h"
#include "game/player/GameStepManager.h"
#include "lobby/LobbyNavigator.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TouchOutside.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "social/Implementor.h"
#include "social/SocialBonuses.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/input/UITouch.h"

const ScreenLayout ExclamationUI::Layout{LayoutName{"exclamation"},
                                         {
                                             {"chat_button", &ExclamationUI::_chat},
                                             {"friend_button", &ExclamationUI::_friends},
                                             {"chat_button/update", &ExclamationUI::_chatPrompt},
                                             {"friend_button/update", &ExclamationUI::_friendPrompt},
                                             {"onChatButtonClicked", &ExclamationUI::onChatButtonClicked},
                                             {"onFriendButtonClicked", &ExclamationUI::onFriendButtonClicked},
                                         }};

ExclamationUI::ExclamationUI(uint32_t mode, std::optional<uint32_t> sub_mode)
    : _mode(mode), _sub_mode(sub_mode) {
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &ExclamationUI::onBack);
    Layout.load(*this);
}

void ExclamationUI::addToParent(UIView* parent) {
    UISprite::addToParent(parent);
    // During the guided game steps the handler is not registered, so a touch outside doesn't close
    // the overlay then.
    if (GameStepManager::isOutOfGamestep())
        NotifyCenter::instance()->touchEvent.add(this, &ExclamationUI::handleTouchEvent);
}

void ExclamationUI::dispose() {
    UISprite::dispose();
    for (const auto name : {ChatPanel.name, FriendPanel.name})
        LobbyNavigator(lobby()).close(name);  // closes the panel even if it is still loading
    lobby().showExclamationButton();
}

// --- Panels ---

void ExclamationUI::replaceMode(uint32_t mode, std::optional<uint32_t> sub_mode) {
    // The request is stored before the isBuilt() check. If the layout is not ready yet, onBuilt()
    // calls this method again with the stored values, so the latest request wins.
    _mode = mode;
    _sub_mode = sub_mode;
    if (!isBuilt()) return;
    _friends->setVisible(!Configuration::isAndroidCN());
    // Both tabs are set each time, so the one that loses the focus is cleared as well.
    for (const auto& [tab, shown] : {std::pair{_chat, mode == CHAT_MODE}, {_friends, mode == FRIEND_MODE}})
        tab->setFocused(shown);
    // Both panels are closed even if the mode stays the same, so a repeated call loads the panel
    // afresh, for example for another chat channel.
    for (const auto name : {ChatPanel.name, FriendPanel.name}) LobbyNavigator(lobby()).close(name);
    if (mode == CHAT_MODE) loadChat();
    if (mode == FRIEND_MODE) host(LobbyNavigator(lobby()).make(FriendPanel));
}

void ExclamationUI::loadChat() {
    using enum ChatChannel::Mode;
    // The legion event channel needs the legion's history first. This call ends without a panel,
    // and the callback goes through replaceMode() again with the mode and channel stored by then,
    // which may have changed in the meantime.
    if (_sub_mode == LEGION_EVENT_MODE && Corps::id() && !corps().isGetLegionHistory)
        return corps().getLegionTeamResult({this, [this] { replaceMode(_mode, _sub_mode); }});
    // The legion channel is preferred only if it alone has unread messages. With 0 global and 3
    // legion messages this is true; with 2 global and 3 legion messages it is false, and the
    // global channel opens.
    const bool legionHasNews =
        Corps::id() && !NewMessages::getNewGlobeMessageCount() && NewMessages::getNewLegionMessageCount();
    // A requested channel takes precedence over the automatic choice. In the Korean edition the
    // result is then mapped to one of two channels: the legion event stays an event, and any other
    // value becomes the legion channel.
    uint32_t channel = _sub_mode.value_or(legionHasNews ? LEGION_MODE : GLOBLE_MODE);
    // The Korean edition has no global channel.
    if (Configuration::isApplicationKoreaLaunch())
        channel = channel == LEGION_EVENT_MODE ? KOREA_LEGION_EVENT_MODE : KOREA_LEGION_MODE;
    host(LobbyNavigator(lobby()).make(ChatPanel, channel));
}

void ExclamationUI::host(const Ref<UIView>& panel) {
    if (!panel) return;
    // The panel is attached only when its resources are ready. The steps keep a fixed order:
    // beforePlace() runs while the panel is not yet attached here, afterPlace() once it is a child
    // of the overlay.
    views().createWaitingResource({panel.get(), [this, &panel = *panel] {
                                       // The cast is to a reference, so a panel that is not a Page
                                       // throws std::bad_cast instead of giving null.
                                       Page& steps = dynamic_cast<Page&>(panel);
                                       steps.beforePlace();
                                       panel.rectContribute = false;
                                       panel.addToParent(this);
                                       steps.afterPlace();
                                   }});
}

void ExclamationUI::refresh() {
    _chatPrompt->setVisible(TopUIBase::hasNewMessage() != 0);
    // The friends' prompt is hidden while the friends are on show, but the chat's prompt depends
    // only on new messages, even in chat mode.
    _friendPrompt->setVisible(!isFriendMode() && socialBonuses().noRewardFund() != 0);
}

// --- Tabs and closing ---

void ExclamationUI::onChatButtonClicked() {
    if (_mode != CHAT_MODE) lobby().enterExclamationUI(CHAT_MODE);
}

void ExclamationUI::onFriendButtonClicked() {
    // With a local Facebook id, the click is ignored until the server is in sync. Without an id
    // there is nothing to wait for, and the friends open at once.
    if (isFriendMode() || (!SocialBonuses::localFacebookID().empty() && !Implementor::isServerInSync()))
        return;
    lobby().enterExclamationUI(FRIEND_MODE);
    Trackers::logClickFacebookTournaments();
}

void ExclamationUI::onBack(UIKeyBoardEvent& event) {
    if (event.isBack(this)) removeFromParent(true);
}

void ExclamationUI::handleTouchEvent(UITouch& touch) {
    // A touch that begins inside, or comes while this layer is not the effective one, is left
    // unspent for others to handle.
    if (!beginsOutside(*this, touch) || !isEffectiveLayer()) return;
    touch.spend();
    playAndLogClick(*this, "handleTouchEvent");
    removeFromParent(true);
}
