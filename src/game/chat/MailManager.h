#pragma once
#include <optional>

#include "data/OfferInfo.h"
#include "runtime/base/Amount.h"
#include "shell/Single.h"

struct XMO_MailID;
struct XMO_MailSystem_Filter_Mail_Info;
struct XMO_MailSystem_Mailist;

// The mailbox. The game hall pushes what comes and goes; the client never asks for the list.
class MailManager : public Single<MailManager> {
public:
    static constexpr size_t MOST_SHOWN = 99;

    void initMailList(const XMO_MailSystem_Mailist& pushed);  // adds, or replaces by guid
    void delMail(const XMO_MailSystem_Filter_Mail_Info& pushed);
    void removeMails(const std::vector<Ref<XMO_MailID>>& deleted);
    bool holds(Amount guid) const;

    uint32_t noReadNum() const;
    // Of the earliest 99: unread before read, then those with attachments, then the newest first.
    std::vector<Ref<MailInfo>> sortMailList() const;

    void setMailIsRead(Amount guid);
    // Behind the waiting indicator.
    static void getMailReward(Amount guid);
    static void getAllMailReward() { getMailReward(0); }
    static void delAllReadMail();

    // The text of a body of the JSON kind. Nothing when it is damaged or names a tank that does not exist. It
    // holds players' names, so it is shown as literal().
    static std::optional<std::string> formatDetailJson(std::string_view text);

private:
    std::vector<Ref<MailInfo>> _mailLsit;  // with those that have run out: only the hall deletes a mail
};
