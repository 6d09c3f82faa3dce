#include "screens/chat/MailUI.h"

#include <chrono>

#include "game/chat/MailManager.h"
#include "game/player/Labels.h"
#include "lobby/Doors.h"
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

    void update(double dt) override {
        UIViewContainer2D::update(dt);
        const int64_t left = mail->leftSec;
        if (callbackPerSecond("MAIL_REFRESH_TIME", left > 0 ? double(left / 1000) : -1))
            _remain->show(left > 0 ? Labels::getShowTimeString(double(left))
                                   : LTString("MAIL_REFRESH_TIME_OVER"));
    }

private:
    void setMailListItem() {
        const char* color = isRead() ? "COLOR_GRAY" : "COLOR_LIGHTKHAKI";
        find("unread")->setVisible(!isRead());
        find("read")->setVisible(isRead());
        find("accessory")->setVisible(hasAttachments());
        find<UIText>("sender")->showIn(color, LTString("MAIL_HQ"));
        find<UIText>("date")->showIn(color, literal(dayOf(mail->xmo->create_time)));
        UIText& theme = *find<UIText>("theme");
        showFitted(theme, LTString(mail->xmo->text_title),
                   [&](const std::string& text) { theme.showIn(color, literal(text)); });
    }

    void onSelectButtonClicked() {
        MailManager::instance()->setMailIsRead(mail->xmo->guid);
        setMailListItem();
        openDialog<MailShowUI>(mail);
    }

    Ref<UIText> _remain;
};

const ScreenLayout MailListItemUI::Layout{
    XMLResources::MAIL_LIST_ITEM,
    {{"remain", &MailListItemUI::_remain},
     {"onSelectButtonClicked", &MailListItemUI::onSelectButtonClicked}}};

const ScreenLayout MailUI::Layout{XMLResources::MAIL,
                                  {{"mail_list", &MailUI::_scrollbar},
                                   {"get_button", &MailUI::_get_button},
                                   {"delete_button", &MailUI::_del_button},
                                   {"onDeleteReadButtonClicked", &MailUI::onDeleteReadButtonClicked},
                                   {"onGetAllButtonClicked", &MailUI::onGetAllButtonClicked}}};

MailUI::MailUI() { Layout.load(*this); }

void MailUI::onBuilt() {
    _scrollbar->init(932, UIWindow::instance()->windowSize().y - 164 - 116);
    for (const auto& mail : MailManager::instance()->sortMailList())
        _scrollbar->appendList(_mailList.emplace_back(make<MailListItemUI>(mail)), 0);
    MailManager::instance()->signalMailRemoved.add(this, &MailUI::deleteMailItem);
    setMailListNum();
}

void MailUI::setMailListNum() {
    find<UIText>("heading/text")->show(LTString("MAIL_TITLE"), {{"number", {_mailList.size()}}});
    for (const char* name : {"mail_bar", "mail_list", "mail_delete_tips"})
        find(name)->setVisible(!_mailList.empty());
    find("empty")->setVisible(_mailList.empty());
    _del_button->setEnabled(std::ranges::any_of(_mailList, &MailListItemUI::isRead));
    _get_button->setEnabled(std::ranges::any_of(_mailList, &MailListItemUI::hasAttachments));
}

void MailUI::deleteMailItem(Amount guid) {
    const auto gone =
        std::ranges::find_if(_mailList, [&](const auto& row) { return row->mail->xmo->guid == guid; });
    if (gone == _mailList.end()) return;
    const Ref<MailListItemUI> row = *gone;
    Scroller& scroller = _scrollbar->scroller();
    double position = scroller.verticalScrollPosition();
    if (row->y() < position) position -= getAdaptY(ItemHeight);  // the rows in sight stay where they are
    for (auto later = _mailList.erase(gone); later != _mailList.end(); ++later)
        (*later)->setY((*later)->y() - getAdaptY(ItemHeight));
    _scrollbar->removeList(row);
    row->dispose();
    scroller.setVerticalScrollPosition(
        std::max(0.0, std::min(position, scroller.maxVerticalScrollPosition())));
    setMailListNum();
}

void MailUI::onDeleteReadButtonClicked() { MailManager::delAllReadMail(); }
void MailUI::onGetAllButtonClicked() { MailManager::getAllMailReward(); }
