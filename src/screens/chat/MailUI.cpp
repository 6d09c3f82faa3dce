/*
 * Fills the mailbox with a row per mail and keeps the rows, the heading and the bulk buttons in
 * step with MailManager. onBuilt() creates the rows in the manager's sort order. refresh() first
 * drops the rows whose mail the manager no longer holds, then derives the count, the empty notice
 * and the button states from what is left. A row reads the read flag and the rewards from its mail
 * record when asked and stores no copy of them. Opening a row marks the mail as read, redraws the
 * row and shows the mail in a dialog.
 */
#include "screens/chat/MailUI.h"

#include <chrono>
#include <span>

#include "game/chat/MailManager.h"
#include "game/player/Labels.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/MailMessages.h"
#include "screens/chat/MailShowUI.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr double ItemHeight = 70;

// "3/7" for the seventh of March, in UTC.
std::string dayOf(uint32_t secondsSince1970) {
    using namespace std::chrono;
    // The integer division drops the time of day: 5,400,000 / 86,400 is 62.5, so day 62, which
    // gives "3/4".
    const year_month_day date{sys_days{days{secondsSince1970 / 86'400}}};
    return std::to_string(unsigned{date.month()}) + "/" + std::to_string(unsigned{date.day()});
}

}  // namespace

class MailListItemUI : public UIViewContainer2D {
public:
    explicit MailListItemUI(Ref<MailInfo> info) : mail(std::move(info)) {
        Layout.build(*this);
        setMailListItem();
    }
    const Ref<MailInfo> mail;
    static const ScreenLayout Layout;

    bool isRead() const { return mail->xmo->read_flag != 0; }
    bool hasAttachments() const { return !mail->xmo->reward_list.empty(); }
    // The game server does not delete mails with attachments.
    bool canBeDeleted() const { return isRead() && !hasAttachments(); }

private:
    // Only the remaining time is redone here. Colours and icons change in setMailListItem().
    void refresh() override {
        const int64_t left = mail->leftSec;
        _remain->show(left > 0 ? Labels::getShowTimeString(left) : LTString("MAIL_REFRESH_TIME_OVER"));
    }

    void setMailListItem() {
        const char* color = isRead() ? "COLOR_GRAY" : "COLOR_LIGHTKHAKI";
        find("unread")->setVisible(!isRead());
        find("read")->setVisible(isRead());
        find("accessory")->setVisible(hasAttachments());
        // Attachments win over the read state, so a read mail that still has some gets "Row_Ready"
        // although its texts are gray.
        find<UIImage2D>("plate")->setFileName(hasAttachments() ? "kit/Row_Ready"
                                              : isRead()       ? "kit/Row_Dark"
                                                               : "kit/Row");
        find<UIText>("sender")->showIn(color, LTString("MAIL_HQ"));
        find<UIText>("date")->showIn(color, literal(dayOf(mail->xmo->create_time)));
        UIText& theme = *find<UIText>("theme");
        showFitted(theme, LTString(mail->xmo->text_title),
                   [&](const std::string& text) { theme.showIn(color, literal(text)); });
    }

    void onSelectButtonClicked() {
        // Marking comes before the redraw, because setMailListItem() takes the read flag from the
        // record.
        MailManager::instance()->setMailIsRead(mail->xmo->guid);
        setMailListItem();
        openDialog<MailShowUI>(mail);
    }

    Ref<UIText> _remain;
};

const ScreenLayout MailListItemUI::Layout{
    LayoutName{"mail_list_item"},
    {{"remain", &MailListItemUI::_remain},
     {"onSelectButtonClicked", &MailListItemUI::onSelectButtonClicked}}};

const ScreenLayout MailUI::Layout{LayoutName{"mail"},
                                  {{"mail_list", &MailUI::_scrollbar},
                                   {"get_button", &MailUI::_get_button},
                                   {"delete_button", &MailUI::_del_button},
                                   {"onDeleteReadButtonClicked", [] { MailManager::delAllReadMail(); }},
                                   {"onGetAllButtonClicked", [] { MailManager::getAllMailReward(); }}}};

MailUI::MailUI() { Layout.load(*this); }

void MailUI::onBuilt() {
    // The list grows with the window: a height of 1080 leaves 1080 - 215 - 125 = 740.
    _scrollbar->init(932, uiWindow().windowSize().y - 215 - 125);
    for (const auto& mail : MailManager::instance()->sortMailList())
        _scrollbar->appendList(_mailList.emplace_back(make<MailListItemUI>(mail)), 0);
}

// Removes the rows of deleted mails. Mails that expire while the page is open keep their row.
void MailUI::refresh() {
    // Runs backwards because removeRow() erases at i and shifts only later rows, so the indices
    // still to be visited stay valid. An empty list skips the loop.
    for (size_t i = _mailList.size(); i-- > 0;) {
        if (!MailManager::instance()->holds(_mailList[i]->mail->xmo->guid)) removeRow(i);
    }
    find<UIText>("heading/text")->show(LTString("MAIL_TITLE"), {{"number", {_mailList.size()}}});
    for (const char* name : {"mail_bar", "mail_list", "mail_delete_tips"})
        find(name)->setVisible(!_mailList.empty());
    find("empty")->setVisible(_mailList.empty());
    // With no rows any_of is false, so both buttons are disabled.
    _del_button->setEnabled(std::ranges::any_of(_mailList, &MailListItemUI::canBeDeleted));
    _get_button->setEnabled(std::ranges::any_of(_mailList, &MailListItemUI::hasAttachments));
}

void MailUI::removeRow(size_t index) {
    // This must be a copy of the Ref, not a reference into the vector: the row is still needed
    // after the erase.
    const Ref<MailListItemUI> row = _mailList[index];
    Scroller& scroller = _scrollbar->scroller();
    double position = scroller.verticalScrollPosition();
    // Example at scale 1: scrolled to 200 with the removed row at y 70, the position becomes 130
    // while the rows below also move up by 70.
    if (row->y() < position) position -= getAdaptY(ItemHeight);  // the rows in sight stay where they are
    _mailList.erase(_mailList.begin() + ptrdiff_t(index));
    // After the erase, `index` is the row that followed the removed one. If the last row was
    // removed, the span is empty.
    for (const auto& later : std::span(_mailList).subspan(index))
        later->setY(later->y() - getAdaptY(ItemHeight));
    _scrollbar->removeList(row);
    row->dispose();
    // Clamped only after removeList(), as the shorter list may have a smaller maximum. The outer
    // max keeps the result from going below 0.
    scroller.setVerticalScrollPosition(
        std::max(0.0, std::min(position, scroller.maxVerticalScrollPosition())));
}
