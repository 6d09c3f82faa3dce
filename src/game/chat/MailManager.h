#pragma once
#include <optional>

#include "data/OfferInfo.h"
#include "runtime/base/Amount.h"
#include "shell/Single.h"

struct XMO_MailID;
struct XMO_MailSystem_Filter_Mail_Info;
struct XMO_MailSystem_Mailist;

// The mailbox. The game hall pushes new and deleted mails; the client never requests the list.
class MailManager : public Single<MailManager> {
public:
    static constexpr size_t MAX_SHOWN = 99;

    void initMailList(const XMO_MailSystem_Mailist& pushed);  // adds, or replaces by guid
    void delMail(const XMO_MailSystem_Filter_Mail_Info& pushed);
    void removeMails(const std::vector<Ref<XMO_MailID>>& deleted);
    bool holds(Amount guid) const;

    uint32_t noReadNum() const;
    // The earliest 99 mails, sorted: unread ones first, then those with attachments, then the newest.
    std::vector<Ref<MailInfo>> sortMailList() const;

    void setMailIsRead(Amount guid);
    // These show the waiting indicator.
    static void getMailReward(Amount guid);
    static void getAllMailReward() { getMailReward(0); }
    static void delAllReadMail();

    // Returns the text of a JSON body, or nullopt if it is damaged or names an unknown tank. The text
    // contains players' names, so it must be shown as literal().
    static std::optional<std::string> formatDetailJson(std::string_view text);

private:
    std::vector<Ref<MailInfo>> _mailLsit;  // includes expired ones: only the hall deletes mails
};
