/*
 * Runs one chat channel of the lobby, chosen by `mode` at construction: the global channel, the
 * legion's feed or the legion's event history. onBuilt arranges the controls for that mode and for
 * whether the player has a legion, and creates a feed unless the history is shown. refresh turns
 * the channel's messages into feed entries and updates buttons and markers, while update records
 * how far the player has read and drives the writing guide. Sending resets a counter in
 * chatLimits(), which isBlocked reads to hold back the next message. Tabs leave `mode` alone and
 * ask the lobby to open the chat again.
 */
#include "screens/chat/ChatUI.h"

#include "game/chat/NewMessages.h"
#include "game/legion/Corps.h"
#include "game/player/ChatLimits.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/messages/LegionTeamMessages.h"
#include "runtime/base/Unicode.h"
#include "runtime/display/Stage.h"
#include "screens/chat/ChatDialogs.h"
#include "screens/chat/LegionNews.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouch.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

// Works on code points, since the blanks U+00A0 and U+3000 take several bytes in UTF-8 and a
// search by bytes could cut other characters apart. For "  hi " the first kept index is 2 and the
// last is 3, so 3 + 1 - 2 = 2 characters remain. Text made of blanks alone gives an empty string.
std::string trimmed(const std::string& text) {
    constexpr std::u32string_view Blanks = U" \t\n\v\f\r\u00A0\u3000";
    const std::u32string characters = fromUtf8(text);
    const size_t first = characters.find_first_not_of(Blanks);
    return first == characters.npos
               ? ""
               : toUtf8(characters.substr(first, characters.find_last_not_of(Blanks) + 1 - first));
}

}  // namespace

template <uint32_t Mode>
void ChatUI::onTabClicked() {
    // The Korean legion tabs share these handlers, and their modes lie two above the plain ones,
    // hence the offset in the comparison. A tap on the open tab does nothing. The lobby receives
    // the plain mode, without the offset.
    if (mode != Mode + (isKorean() ? 2 : 0)) lobby().enterExclamationUI(ExclamationOverlay::CHAT_MODE, Mode);
}

// Both news callbacks lead to onSendClicked, which picks the channel by `mode`. The Korean tab
// callbacks likewise reuse the handlers of the plain legion tabs.
const ScreenLayout ChatUI::Layout{
    LayoutName{"chat"},
    {{"content_text", &ChatUI::_list},
     {"writing", &ChatUI::_writing},
     {"news_text", &ChatUI::_entry},
     {"news_button", &ChatUI::_send},
     {"legion/update", &ChatUI::_legionMarker},
     {"legion_team/update", &ChatUI::_eventMarker},
     {"guide_hand", &ChatUI::_hand},
     {"send_light", &ChatUI::_glow},
     {"tech_part_button", &ChatUI::_techPart},
     {"tech_part_button/text", &ChatUI::_techPartText},
     {"up_assist_button", &ChatUI::_up},
     {"up_assist_button/text", &ChatUI::_upCount},
     {"dowm_assist_button", &ChatUI::_down},
     {"dowm_assist_button/text", &ChatUI::_downCount},
     {"onGlobleButtonClicked", &ChatUI::onTabClicked<GLOBLE_MODE>},
     {"onLegionButtonClicked", &ChatUI::onTabClicked<LEGION_MODE>},
     {"onLegionGageButtonClicked", &ChatUI::onTabClicked<LEGION_EVENT_MODE>},
     {"onKoreaLegionButtonClicked", &ChatUI::onTabClicked<LEGION_MODE>},
     {"onKoreaLegionGageButtonClicked", &ChatUI::onTabClicked<LEGION_EVENT_MODE>},
     {"onGlobleNewsClicked", &ChatUI::onSendClicked},
     {"onLegionNewsClicked", &ChatUI::onSendClicked},
     {"onTechPartClicked", &ChatUI::onTechPartClicked},
     {"onSearchButtonClicked", &ChatUI::onSearchButtonClicked},
     {"onUpAssistClicked", &ChatUI::onUpAssistClicked},
     {"onDownAssistClicked", &ChatUI::onDownAssistClicked}}};

ChatUI::ChatUI(uint32_t channel) : mode(channel) {
    setName("ChatUI");
    isMolecule = true;
    Layout.load(*this);
}

void ChatUI::onBuilt() {
    showTabs();
    const bool member = Corps::id() != 0, lacksLegion = mode != GLOBLE_MODE && !member;
    // Only the global channel and a member's plain legion channel can be written to. Elsewhere the
    // writing controls are removed, which is why refresh checks that `_writing` is not disposed
    // before it touches `_send`.
    if (mode == GLOBLE_MODE || (mode == LEGION_MODE && member))
        prepareEntry();
    else
        _writing->removeFromParent(true);
    if (lacksLegion) showLegionTips();
    // The history has no Feed, so `_feed` stays empty and refresh stops early. Without a legion
    // not even the list is initialised.
    if (showsHistory()) return member ? initList(80, 0) : void();

    const auto hint = find<UIText>("report_text");
    hint->show(LTString(mode == GLOBLE_MODE   ? "REPORT_ABUSE_TAP_TIPS"
                        : mode == LEGION_MODE ? "REPORT_ABUSE_TAP_TIPS_DISABLE"
                                              : "REPORT_ABUSE_TAP_TIPS_DISABLE_KOREA"));
    find("footer")->setVisible(true);
    find("title_line")->setVisible(!lacksLegion);
    find("korea_tips")->setVisible(mode == KOREA_LEGION_MODE && member);
    _techPart->setVisible(showsLegionFeed() && member);
    // Must follow the line that shows or hides `_techPart`, because the space below the list
    // depends on it: 94 with the button, 42 without. The larger top of 340 applies when the player
    // has no legion.
    initList(lacksLegion ? 340 : 128, _techPart->visible() ? 94 : 42);
    _feed.emplace(*_list, mode == GLOBLE_MODE ? GlobalChannel::MERGER_TIME : Corps::MERGER_TIME);
}

void ChatUI::showTabs() {
    static constexpr const char* Tabs[]{"globle", "legion", "legion_team", "kore_legion", "kore_legion_team"};
    find("tabs")->setVisible(!isKorean());
    find("korea_tabs")->setVisible(isKorean());
    // The names stand in the order of the mode values, so the offset from GLOBLE_MODE is the
    // index. Clamping keeps the index inside the array for a mode outside the range.
    find<UIButton2D>(Tabs[std::clamp<uint32_t>(mode, GLOBLE_MODE, KOREA_LEGION_EVENT_MODE) - GLOBLE_MODE])
        ->select();
    // Widens the touch area beyond the drawn face by 7 units on both sides, or 13 on the right for
    // "legion_team". Vertically it runs from 0 to the lower edge of the face: a face at y 10 with
    // height 40 reacts from 0 to 50.
    for (const auto& tab : find("tabs")->children()) {
        const double left = getAdaptX(7), right = getAdaptX(tab->name() == "legion_team" ? 13 : 7);
        const Box& face = tab->rect();
        tab->setTouchRect(Box{face.x - left, 0, face.width + left + right, face.y + face.height});
    }
}

void ChatUI::prepareEntry() {
    _entry->setDefaultTextFormat({.size = 30, .rgb = 0});
    _entry->textField()->setMaxChars(125);
    _entry->textField()->onKey.add({this, &ChatUI::onKey});
    _send->callbackFuncName = mode == GLOBLE_MODE ? "onGlobleNewsClicked" : "onLegionNewsClicked";
}

// `top` and `spaceBelow` are in layout units. With a window 960 units high, a top of 128 and 94
// below, the list is 960 - 128 - 94 = 738 high.
void ChatUI::initList(double top, double spaceBelow) {
    _list->setVisible(true);
    _list->setY(getAdaptY(top));
    _list->init(488, uiWindow().windowSize().y - top - spaceBelow);
}

void ChatUI::afterPlace() {
    // The exchange runs only while a ban is in force, so `isShowBan` is not used up beforehand.
    // Once it is set, opening the chat again does not repeat the warning.
    if (chatLimits().forbidden_left_sec() > 0 && !std::exchange(chatLimits().isShowBan, true)) {
        alertByAdviser(chatLimits().isChatBanForever ? "WARNING_BAN_GAME_CONTENT_YJ"
                                                     : "WARNING_BAN_CHAT_CONTENT_LS");
    }
    if (!ChatLimits::isShowChatTips() && !Configuration::isApplicationKoreaLaunch())
        openDialog<ChatWarningUI>();
}

void ChatUI::closeOverlay() {
    if (UIView* overlay = lobby().view(ExclamationPanel.name)) overlay->removeFromParent(true);
}

void ChatUI::update(double dt) {
    UIViewContainer2D::update(dt);
    const uint32_t newest = getLastViewMessageTime(mode);
    // Saves only when the newest time differs from the last one seen by this view, not on every
    // frame. As `_seenUntil` starts at 0, an empty channel saves nothing.
    if (std::exchange(_seenUntil, newest) != newest) ChatLimits::savelastViewMessages(mode, newest);
    if (mode == GLOBLE_MODE) return updateGuide(dt);
    // The controls differ for players with and without a legion, so the chat is opened again.
    if (_legion.hasChanged()) enterLegionModeLater();
}

void ChatUI::refresh() {
    if (!_writing->disposed()) _send->setEnabled(!isBlocked());
    _legionMarker->setVisible(!showsLegionFeed() && NewMessages::getNewLegionMessageCount());
    _eventMarker->setVisible(!showsHistory() && NewMessages::getNewLegionEventMessageCount());
    if (_techPart->visible()) showTechPartButton();
    // There is no list if the player had no legion when the chat opened.
    if (showsHistory() && _list->content()) showHistory();
    // The history ends here, since onBuilt creates no feed for it.
    if (!_feed) return;
    _feed->show(channel());
    if (!showsLegionFeed()) return;
    showAssistArrows();
    if (Corps::id() == 0) makeRoomForNotices();
}

// --- The feed ---

std::vector<Feed::Entry> ChatUI::channel() const {
    std::vector<Feed::Entry> entries;
    if (mode == GLOBLE_MODE) {
        // The closures refer to elements of the message lists instead of copying them, so the
        // entries must be used before those lists change. refresh hands them to the feed at once.
        for (const auto& line : GlobalChannel::instance()->messages())
            entries.push_back({GlobleNews::listIDOf(*line), [&line] { return make<GlobleNews>(line); }});
    } else {
        for (const auto& news : corps().legion_messages)
            entries.push_back({LegionNews::listIDOf(news), [&news] { return LegionNews::of(news); }});
    }
    return entries;
}

double ChatUI::getLineY(const News& item) const {
    // An item at 300 in a list scrolled by 100 is 200 below the top, before conversion to layout
    // units. An item scrolled out above the top gives 0 instead of a negative distance.
    return std::max(0.0, getAntiAdaptY(item.y() - _list->scroller().verticalScrollPosition()));
}

uint32_t ChatUI::getLastViewMessageTime(uint32_t mode) {
    uint32_t newest = 0;
    if (mode == GLOBLE_MODE) {
        const auto& lines = GlobalChannel::instance()->messages();
        // Relies on the global messages being stored oldest first. The legion's lists are searched
        // for their maximum instead, so their order doesn't matter here.
        if (!lines.empty()) newest = lines.back()->msg_time;
    } else if (mode == LEGION_MODE || mode == KOREA_LEGION_MODE) {
        for (const auto& news : corps().legion_messages) newest = std::max(newest, news.getSendTime());
    } else if ((mode == LEGION_EVENT_MODE || mode == KOREA_LEGION_EVENT_MODE) && Corps::id()) {
        for (const auto& result : corps().legion_history_messages->msg_list)
            newest = std::max(newest, result->msg_time_stamp);
    }
    return newest;
}

// --- Writing ---

bool ChatUI::isBlocked() const {
    // The limits are in seconds and the counters in milliseconds: a limit of 5 blocks while the
    // counter is below 5000. Widening to 64 bits before the multiplication prevents overflow.
    return mode == GLOBLE_MODE
               ? chatLimits().global_block_now < uint64_t{ChatLimits::global_block_seconds()} * 1000
               : chatLimits().legion_block_now < uint64_t{ChatLimits::legion_block_seconds()} * 1000;
}

// Doesn't check isBlocked itself: refresh disables the button and onKey asks first, and a new
// caller must do the same. The field is cleared even if it held only blanks, but then nothing is
// sent and no waiting time starts.
void ChatUI::onSendClicked() {
    const std::string line = trimmed(_entry->textField()->text());
    _entry->textField()->setText("");
    if (line.empty()) return;
    if (mode == GLOBLE_MODE) {
        GlobalChannel::sendChatMessage(line);
        chatLimits().global_block_now = 0;
    } else {
        corps().sendChatMessage(line);
        chatLimits().legion_block_now = 0;
    }
    // The newest message is on top, so the list goes there to show the player's own line.
    _list->moveToHead();
}

void ChatUI::onKey(KeyEvent& event) {
    if (!event.down || event.code != Key::Enter || Configuration::isMobileDevice()) return;
    event.preventDefault = true;
    // While sending is blocked, Enter is still consumed but the text stays in the field.
    if (!isBlocked()) onSendClicked();
}

// The tutorial's hand points at the input field. On phones the field is hidden while the explaining dialog is
// open, so a tap there is remembered, and focuses the field later.
void ChatUI::onTouchDuringGuide(UITouch& touch) {
    // Each new touch replaces the remembered wish, so a later tap outside the field cancels it.
    // Touches are ignored while the glow is visible, which is from the moment the adviser closes.
    if (touch.phase == UITouchPhase::BEGAN && !disposed() && !_glow->visible())
        _wantsToWrite = find("textbackground")->absRect().contains(touch.pos());
}

void ChatUI::updateGuide(double dt) {
    if (!RoleFlagsManager::hasFlag(RoleFlagsManager::IS_SHOW_CHAT_GUIDE) && !views().haveDialog() &&
        ChatLimits::isShowChatTips() && !_entry->textField()->focused()) {  // not while the player is writing
        const auto adviser =
            AvatarUI::create({.valueKey = "AVATAR_CHAT_TIPS",
                              .values = LT(LTString("AVATAR_CHAT_TIPS"), "T30_4", "COLOR_LIGHTKHAKI"),
                              .mode = AvatarUI::NORMAL_MODE,
                              .style = AvatarUI::NO_BACKGROUND_STYLE});
        adviser->closeCountDown = 5;
        adviser->closeCallback = {this, [this] { _glow->setVisible(true); }};
        views().createThisDialog(adviser);
        _hand->setVisible(true);
        // Marked when the guide appears rather than when it closes, so leaving the chat early
        // doesn't bring it back.
        RoleFlagsManager::setShowChatGuide();
        NotifyCenter::instance()->touchEvent.add(this, &ChatUI::onTouchDuringGuide);
    }
    if (_wantsToWrite && !views().haveDialog()) {
        _entry->textField()->focus();  // has no effect until the field is visible again
        // Stays set until the focus has really been taken, so the next update tries again.
        _wantsToWrite = !_entry->textField()->focused();
    }
    if (_entry->textField()->focused()) _hand->setVisible(false);
    // `wave` swings between 0 and 1, which moves the hand between 55 and 65 and the glow's alpha
    // between 0.3 and 1.
    const double wave = 0.5 + 0.5 * std::sin(5 * (_guideSeconds += dt));
    if (_hand->visible()) _hand->setY(getAdaptY(55 + 10 * wave));
    if (_glow->visible()) _glow->setAlpha(0.3 + 0.7 * wave);
}
