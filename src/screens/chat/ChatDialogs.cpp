/*
 * Implements three dialogs of the chat: the rules of conduct, the menu beside a message and the
 * report of a message. Each Layout ties names in a screen layout to methods and fields, each
 * constructor loads it, and onBuilt() fills in the parts that depend on the message. The menu
 * leads to the report dialog, where the player picks a reason, confirms and sends. The two share
 * report_block_now: a report that was sent resets it, and the menu refuses another one until it
 * has grown large enough.
 */
#include "screens/chat/ChatDialogs.h"

#include "data/rows/PlayerRows.h"
#include "game/legion/Corps.h"
#include "game/player/ChatLimits.h"
#include "game/player/GameTables.h"
#include "lobby/DialogOpeners.h"
#include "screens/chat/ChatUI.h"
#include "screens/chat/News.h"
#include "screens/kit/Adviser.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIHeadImage2D.h"

// --- The rules ---

const ScreenLayout ChatWarningUI::Layout{LayoutName{"chat_warning"},
                                         {{"onOkButtonClicked", &ChatWarningUI::closeUI}}};

ChatWarningUI::ChatWarningUI() { Layout.load(*this); }

void ChatWarningUI::closeUI() {
    PopUI::closeUI();
    // True records that the rules have been seen. It is set in closeUI() itself, so it doesn't
    // matter which caller closes the dialog.
    ChatLimits::setShowChatTips(true);
}

// --- The menu ---

const ScreenLayout ChatInfoUI::Layout{LayoutName{"chat_info_legion"},
                                      {{"group", &ChatInfoUI::_group},
                                       {"onPersonInfoButtonClicked", &ChatInfoUI::onPersonInfoButtonClicked},
                                       {"onLegionInfoButtonClicked", &ChatInfoUI::onLegionInfoButtonClicked},
                                       {"onBanButtonClicked", &ChatInfoUI::onBanButtonClicked},
                                       {"onReportButtonClicked", &ChatInfoUI::onReportButtonClicked}}};

// The view must be a News. For any other type the cast gives null, and the methods use _message
// without a check.
ChatInfoUI::ChatInfoUI(const Ref<UIView>& message) : _message(std::dynamic_pointer_cast<News>(message)) {
    Layout.load(*this);
}

void ChatInfoUI::onBuilt() {
    // Only lines of the global chat offer more than the player's details. The legion button
    // appears on the player's own lines and the ban button on those of others, so one of the two
    // is visible at a time. The report button appears on both but is disabled on the player's own.
    const bool global = dynamic_cast<GlobleNews*>(_message.get());
    showFitted(*find<UIText>("name_text"), shortened(LTName(_message->sender.nickname), 10));
    find("legion_info_button")->setVisible(global && _message->isMy);
    find("ban_info_button")->setVisible(global && !_message->isMy);
    find("report_button")->setVisible(global);
    // An id of 0 means that the player has no legion to open.
    find<UIButton2D>("legion_info_button")->setEnabled(Corps::id() != 0);
    find<UIButton2D>("report_button")->setEnabled(!_message->isMy);

    const double height = global ? 200 : 96, window = uiWindow().windowSize().y;
    find<UIImage2D>("background")->setXmlHeight(height);
    _group->setHeight(getAdaptY(height));
    const double y = (ChatUI::instance() ? ChatUI::instance()->getLineY(*_message) : 0) + 160;
    // Moves the menu up if it would reach below the window. With a window height of 768, a menu of
    // 200 and a line at 500, y is 660 and the bottom would be at 860, so the menu goes to 558, 10
    // above the window's edge.
    _group->setY(getAdaptY(y + height > window ? window - height - 10 : y));
}

void ChatInfoUI::onPersonInfoButtonClicked() {
    closeUI();
    jumpToStatistics(_message->sender.id);
}

void ChatInfoUI::onLegionInfoButtonClicked() {
    closeUI();
    // Opens the player's current legion, even if the message was written in an earlier one.
    News::jumpToArmy(Corps::id());
}

void ChatInfoUI::onBanButtonClicked() {
    closeUI();
    GlobalChannel::instance()->addBan(_message->sender.id);
    // Removes only the tapped message, by its own ID; the ban above is for the sender.
    GlobalChannel::instance()->removeGlobleNewsByID(_message->newsMsgID);
}

void ChatInfoUI::onReportButtonClicked() {
    closeUI();
    // report_block_now counts in milliseconds and the limit in seconds. With a limit of 60, values
    // below 60000 are refused. The conversion comes before the multiplication, so the product is
    // computed in 64 bits.
    if (chatLimits().report_block_now < uint64_t{ChatLimits::report_block_seconds()} * 1000)
        return adviseByKey("ABUSE_REPORT_COOLDOWN2", "T22", AvatarUI::NORMAL_MODE);
    openDialog<ChatReportUI>(_message);
}

// --- The report ---

class ChatReportUI::Reason : public UIButton2D {
public:
    // One row of the list of reasons. It keeps the id of its table row, which
    // onSelectButtonClicked() stores and the report finally sends.
    explicit Reason(const DB_REPORT& row) : type(row.id) {
        Layout.build(*this);
        _text->show(LTString(row.report_string));
    }
    const uint32_t type;
    static const ScreenLayout Layout;

private:
    Ref<UIText> _text;
};

const ScreenLayout ChatReportUI::Reason::Layout{LayoutName{"chat_report"}.row("report_list_button"),
                                                {{"report_list_text", &Reason::_text}}};

const ScreenLayout ChatReportUI::Layout{LayoutName{"chat_report"},
                                        {{"content_group", &ChatReportUI::_list},
                                         {"report_button", &ChatReportUI::_ok},
                                         {"report_confirm_group", &ChatReportUI::_confirm},
                                         {"onCloseButtonClicked", &ChatReportUI::closeUI},
                                         {"onSelectButtonClicked", &ChatReportUI::onSelectButtonClicked},
                                         {"onReoprtButtonClicked", &ChatReportUI::onReoprtButtonClicked},
                                         {"onCancelButtonClicked", &ChatReportUI::onCancelButtonClicked},
                                         {"onConfirmButtonClicked", &ChatReportUI::onConfirmButtonClicked}}};

// The message must be a line of the global chat, or _item is null. The menu meets this condition
// by showing its report button only for such lines.
ChatReportUI::ChatReportUI(const Ref<UIView>& message)
    : _item(std::dynamic_pointer_cast<GlobleNews>(message)) {
    Layout.load(*this);
}

void ChatReportUI::onBuilt() {
    const ChatMessage& line = *_item->message;
    find<UIHeadImage2D>("flag")->loadHeadIcon(line.sender_nationality, line.sender_id);
    UIText& name = *find<UIText>("name");
    // The callback receives the name from showFitted() and decides how it is displayed: alone, or
    // after the legion's name in brackets, which is shortened separately.
    showFitted(name, LTName(line.sender_nickname), [&](const std::string& text) {
        if (line.sender_army_name.empty()) return name.show(literal(text));
        name.show("#{legion} #{name}",
                  {{"legion",
                    {literal("[" + shortened(line.sender_army_name, 18) + "]"), "T26",
                     LTOptions{"COLOR_LIGHTYELLOW", "FONT_MIX"}}},
                   {"name", {literal(text), "T26", LTOptions{"COLOR_LIGHTKHAKI", "FONT_MIX"}}}});
    });
    showFitted(*find<UIText>("chat_message"), shortened(line.msg_matter, 35));
    for (const auto& row : GameTables::REPORT()) _list->appendList(make<Reason>(*row), 3);
    // Stays disabled until a reason is selected, so the confirmation can't be reached with
    // _reportType still at its initial 0.
    _ok->setEnabled(false);
    // The second OK button sends the report. Because of this line, it ignores presses until `_confirm` has
    // been visible for a moment.
    find<UIButton2D>("report_confirm_button")->plate = _confirm.get();
}

void ChatReportUI::onSelectButtonClicked(Reason& reason) {
    reason.select();
    _reportType = reason.type;
    _ok->setEnabled(true);
}

// Switches between the list of reasons and the confirmation. Only the visibility changes, so after
// Cancel the chosen reason is still selected and _reportType still holds it.
void ChatReportUI::setReportConfirm(bool confirming) {
    _confirm->setVisible(confirming);
    for (const char* part : {"content_group", "warning", "report_button"})
        find(part)->setVisible(!confirming);
}

void ChatReportUI::onConfirmButtonClicked() {
    closeUI();
    // If the report could not be sent, the player gets no thanks and may try again at once.
    if (!GlobalChannel::sendReport(_item->sender.id, _reportType, static_cast<uint32_t>(_item->newsMsgID)))
        return;
    // Starts the waiting time that onReportButtonClicked() checks. This comes after the early
    // return, so a failed attempt leaves the old value in place.
    chatLimits().report_block_now = 0;
    adviseByKey("ABUSE_REPORT_COOLDOWN", "T26", AvatarUI::NORMAL_MODE);
}
