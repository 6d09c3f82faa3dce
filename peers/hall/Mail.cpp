// The mailbox. `expiration_seconds` is a mail's whole life when stored, and its remaining time when sent.
#include "peers/hall/Mail.h"

#include "data/GoalCodes.h"
#include "peers/hall/Economy.h"

namespace hall {

namespace {

using Mail = XMO_MailSystem_MailDetails;

constexpr uint32_t Hour = 3600;

// Expired mails are dropped here, at each access, so no timer is needed. A mail is gone in the
// very second in which its life ends. Since a call can erase entries, don't call this again while
// iterating over the result.
std::vector<Ref<Mail>>& boxOf(Role& role) {
    auto& box = role.savedRecord<XMO_MailSystem_Mailist>().mail_list;
    std::erase_if(box, [&](const auto& mail) {
        return mail->create_time + mail->expiration_seconds <= role.hall.now();
    });
    return box;
}

void push(Role& role, const std::vector<Ref<Mail>>& mails) {
    XMO_MailSystem_Mailist list;
    const std::string& server = role.hall.part<Economy>().contentServer;
    for (const auto& mail : mails) {
        // The message gets a copy, because the changes below must not reach the stored mail, which
        // keeps its whole life and its bare path.
        Mail& told = *list.mail_list.emplace_back(make<Mail>(*mail));
        // A mail with a life of 7200 seconds that was created 3000 seconds ago goes out with 4200.
        told.expiration_seconds -= role.hall.now() - mail->create_time;
        if (told.text_xml.starts_with('/')) told.text_xml = server.empty() ? "" : server + told.text_xml;
    }
    role.send(list);
}

// Removes the chosen mails and gives the player their rewards.
template <class Reply>
Reply emptied(Role& role, const std::function<bool(const Mail&)>& chosen) {
    Reply reply;
    // Iterates over a copy of the list, as the loop erases from the box itself. The copy also
    // keeps each erased mail alive until its rewards are given.
    for (const auto& mail : std::vector(boxOf(role))) {
        if (!chosen(*mail)) continue;
        std::erase(boxOf(role), mail);
        reply.deleted_mail_list.push_back(make<XMO_MailID>(mail->guid));
        for (const auto& gift : mail->reward_list)
            reply.resource_change.push_back(
                role.change(REWARD_TYPE(gift->reward_id), gift->reward_sub_type, gift->reward_number));
    }
    reply.role_msg_id = static_cast<int32_t>(role.serial());
    return reply;
}

// A guid of 0 collects from all mails that have rewards. A collected mail is deleted; mails
// without rewards stay.
void collect(Role& role, const XMO_MailSystem_ReceiveRewardReq& request) {
    const auto reply = emptied<XMO_MailSystem_ReceiveRewardRsp>(role, [&](const Mail& mail) {
        return !mail.reward_list.empty() && (request.guid == 0 || mail.guid == request.guid);
    });
    // Collecting everything from a box without rewards is fine and gives an empty reply. Asking
    // for one particular mail that has expired, or was already collected, is refused.
    require(request.guid == 0 || !reply.deleted_mail_list.empty(), "SERVER_ERROR_MAIL_GONE");
    role.send(reply);
}

XMO_Reward gift(REWARD_TYPE type, uint32_t number, uint32_t model = 0) { return {num(type), model, number}; }

void seed(Role& role) {
    using enum REWARD_TYPE;
    if (role.kind == Role::Bot) return;
    const auto sent = [&](uint32_t hoursAgo, const Letter& letter) -> Mail& {
        Mail& mail = sendMail(role, letter);
        // Moves the creation back and lengthens the life by as much, so the moment of expiry stays
        // the same. The letter about repairs, 50 hours old with 2 hours to go, gets a life of 52
        // hours.
        mail.create_time -= hoursAgo * Hour;
        mail.expiration_seconds += hoursAgo * Hour;
        return mail;
    };
    const bool veteran = role.kind == Role::Veteran;
    sent(veteran ? 96 : 0, {"MAIL_WELCOME_TITLE", "MAIL_WELCOME_TEXT"}).read_flag = veteran;
    if (!veteran) return;
    sent(50, {"MAIL_REPAIRS_TITLE", "MAIL_REPAIRS_TEXT", {gift(FUND, 5000), gift(FUEL, 3)}, 2 * Hour});
    sent(
        26,
        {"MAIL_SEASON_TITLE",
         R"({"details": "MAIL_SEASON_TEXT", "sub_details": {"serial": {"val_string": "14", "dst_value": "#{serial}"},
                  "tank_name": {"val_string": "8", "dst_value": "#{tank}"}}})",
         {gift(DIAMOND, 120)}});
    sent(7, {"MAIL_SUPPLIES_TITLE",
             "MAIL_SUPPLIES_TEXT",
             {gift(DIAMOND, 40), gift(FUND, 20'000), gift(VOUCHER, 60), gift(TECH_PART, 5, 1),
              gift(TECH_PART, 5, 8)}});
    sent(1, {"MAIL_ADVICE_TITLE", "MAIL_ADVICE_TEXT", {}, 14 * 24 * Hour, "/promotions/letter.xml"});
}

const Feature mail(30, [](Hall& hall) {
    hall.onCreated.add(seed);
    hall.afterProfile.add([](Role& role) { push(role, boxOf(role)); });
    hall.on<XMO_MailSystem_SetMailReadFlagReq>([](Role& role, const auto& read) {
        // An id that matches no mail changes nothing, and a mail once read stays read.
        for (const auto& mail : boxOf(role)) mail->read_flag |= mail->guid == read.mail_id;
    });
    hall.on<XMO_MailSystem_ReceiveRewardReq, XMO_MailSystem_ReceiveRewardRsp>(collect);
    hall.on<XMO_MailSystem_DelteMailReq, XMO_MailSystem_DelteMailRsp>([](Role& role, const auto&) {
        // Deletes all mails that are read and have no rewards, whatever the request contains. A
        // mail with rewards leaves the box by collect() or by expiring.
        role.send(emptied<XMO_MailSystem_DelteMailRsp>(
            role, [](const Mail& mail) { return mail.read_flag && mail.reward_list.empty(); }));
    });
});

}  // namespace

Mail& sendMail(Role& role, const Letter& letter) {
    const auto mail = boxOf(role).emplace_back(make<Mail>());
    // The counter is shared by all roles of the hall. It is raised before use, so no mail gets 0,
    // which collect() takes to mean all mails.
    mail->guid = static_cast<uint64_t>(++role.hall.savedNumber("mails"));
    mail->create_time = role.hall.now();
    mail->expiration_seconds = letter.lastsSeconds;
    mail->text_title = letter.title;
    mail->text_detail = letter.text;
    mail->text_xml = letter.layout;
    if (letter.text.starts_with('{')) mail->pattern = num(MAIL_TYPE::JSON);
    // The mail's reward takes the number before the model, the reverse of XMO_Reward.
    for (const XMO_Reward& reward : letter.attached)
        mail->reward_list.push_back(
            make<XMO_MailReward>(reward.reward_type, reward.reward_num, reward.reward_model));
    push(role, {mail});
    role.hall.touch();
    return *mail;
}

}  // namespace hall
