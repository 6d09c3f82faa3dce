#pragma once
#include <optional>

#include "data/OfferInfo.h"
#include "runtime/base/Amount.h"
#include "shell/Single.h"

struct XMO_MailID;
struct XMO_MailSystem_Filter_Mail_Info;
struct XMO_MailSystem_Mailist;

// The mailbox. The game server pushes new and deleted mails; the client never requests the list.
class MailManager : public Single<MailManager> {
public:
    static constexpr size_t MAX_SHOWN = 99;

    // Adds new mails, and replaces those with a known guid.
    void initMailList(const XMO_MailSystem_Mailist& pushed);
    void delMail(const XMO_MailSystem_Filter_Mail_Info& pushed);
    void removeMails(const std::vector<Ref<XMO_MailID>>& deleted);
    bool holds(Amount guid) const;

    uint32_t noReadNum() const;
    // Returns the mails to show. If there are more than 99, leaves out the newest. Unread mails come first,
    // then mails with attachments; otherwise newer mails come before older ones.
    std::vector<Ref<MailInfo>> sortMailList() const;

    void setMailIsRead(Amount guid);
    // These requests show the waiting indicator.
    static void getMailReward(Amount guid);
    static void getAllMailReward() { getMailReward(0); }
    static void delAllReadMail();

    // Returns the text of a mail whose body is JSON, or nullopt if the JSON is damaged or names an unknown
    // tank. The text contains players' names, so pass it to literal() before showing it.
    static std::optional<std::string> formatDetailJson(std::string_view text);

private:
    std::vector<Ref<MailInfo>> _mailLsit;  // includes expired ones: only the server deletes mails
};
