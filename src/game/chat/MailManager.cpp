/*
 * Holds the mails pushed by the server, chooses and orders those to show, and builds the text of
 * mails with a JSON body. Pushes and replies to requests change the same list: initMailList merges
 * records by guid, while delMail and the replies both remove mails through removeMails. Expired
 * mails stay in the list but are neither counted as unread nor shown. Asking for a reward or a
 * deletion removes nothing by itself; the mails go when the reply names them.
 */
#include "game/chat/MailManager.h"

#include <map>
#include <set>

#include "content/LT.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/MailMessages.h"
#include "runtime/base/Json.h"
#include "runtime/base/Strings.h"

namespace ops {

// Shared by the reward and delete requests, whose replies have the same fields: each may bring
// resources and names the mails to drop.
template <class Sent, class Reply>
struct Mail : CodedOp<Sent, Reply> {
    void apply(const Ref<Reply>& reply) override {
        // The contents of boxes are shown in one summary, not one by one.
        if (reply->market_box_use) enterMarketMoreRewardUI(reply->resource_change);
        rewards().setbonuses(reply->resource_change, static_cast<uint32_t>(reply->role_msg_id),
                             !reply->market_box_use);
        MailManager::instance()->removeMails(reply->deleted_mail_list);
    }
};

using MAIL_GET_REWARD = Mail<XMO_MailSystem_ReceiveRewardReq, XMO_MailSystem_ReceiveRewardRsp>;
using MAIL_DEL_ALL_READ = Mail<XMO_MailSystem_DelteMailReq, XMO_MailSystem_DelteMailRsp>;

}  // namespace ops

namespace {

// Temporarily replaces "#" in names, so that a name is not mistaken for a placeholder. UTF-8 texts never
// contain this byte.
constexpr const char* HIDDEN_HASH = "\xff";

// A mail with 0 seconds left is still current; only a negative value means expired.
bool isCurrent(const Ref<MailInfo>& mail) { return mail->leftSec >= 0; }
bool isUnread(const Ref<MailInfo>& mail) { return isCurrent(mail) && !mail->xmo->read_flag; }

// Lets a value be given as a number or as a string, since both end up as text.
std::string textOf(const Json& value) { return value.isNumber() ? value.write() : value.text(); }

std::string playerNames(const std::string& names) {
    std::string joined;
    // Each name gets a comma before it, so two names give ",A,B", and the first comma is cut off
    // at the end.
    for (const std::string& name : split(names, ',')) joined += "," + LTName(name);
    return joined.substr(1);
}

}  // namespace

void MailManager::initMailList(const XMO_MailSystem_Mailist& pushed) {
    std::map<Amount, Ref<MailInfo>> known;  // a map, since there may be thousands of mails
    for (const auto& mail : _mailLsit) known.emplace(mail->xmo->guid, mail);
    for (const auto& record : pushed.mail_list) {
        const auto mail = make<MailInfo>(record);
        // For a known guid this is the object already in the list, for a new one the mail just
        // made. A guid repeated within one push also meets its first object again.
        const Ref<MailInfo>& shown = known.try_emplace(record->guid, mail).first->second;
        *shown = *mail;  // updated in place, since the mailbox shows this object
        _mailLsit.push_back(shown);
    }
    // Removes the earlier entry of mails that were received again.
    std::set<Amount> later;
    // erase_if keeps the first entry of each guid, so the list is reversed to keep the last. With
    // A, B stored and B, C pushed, A B B C becomes C B B A, then C B A, and finally A B C.
    std::ranges::reverse(_mailLsit);
    std::erase_if(_mailLsit, [&](const auto& mail) { return !later.insert(mail->xmo->guid).second; });
    std::ranges::reverse(_mailLsit);
}

void MailManager::delMail(const XMO_MailSystem_Filter_Mail_Info& pushed) {
    removeMails(pushed.deleted_mail_list);
}

void MailManager::removeMails(const std::vector<Ref<XMO_MailID>>& deleted) {
    // Collecting the guids first means one pass over the mails, however many are deleted. Guids
    // not in the list have no effect.
    std::set<Amount> gone;
    for (const auto& id : deleted) gone.insert(id->mail_guid);
    std::erase_if(_mailLsit, [&](const auto& mail) { return gone.contains(mail->xmo->guid); });
}

bool MailManager::holds(Amount guid) const {
    return std::ranges::any_of(_mailLsit, [&](const auto& mail) { return mail->xmo->guid == guid; });
}

uint32_t MailManager::noReadNum() const {
    return static_cast<uint32_t>(std::ranges::count_if(_mailLsit, isUnread));
}

std::vector<Ref<MailInfo>> MailManager::sortMailList() const {
    std::vector<Ref<MailInfo>> shown;
    // Expired mails are dropped before the cut, so they take up none of the 99 places.
    std::ranges::copy_if(_mailLsit, std::back_inserter(shown), isCurrent);
    // Oldest first, so that the cut below drops the newest: of 120 current mails, the 21 latest
    // are left out.
    std::ranges::stable_sort(shown, {}, [](const auto& mail) { return mail->xmo->create_time; });
    shown.resize(std::min(shown.size(), MAX_SHOWN));
    std::ranges::stable_sort(shown, {}, [](const auto& mail) {
        // False sorts before true, so mails with rewards precede those without. The time is
        // widened to a signed type before it is negated, which puts newer mails first.
        return std::tuple(mail->xmo->read_flag, mail->xmo->reward_list.empty(),
                          -int64_t{mail->xmo->create_time});
    });
    return shown;
}

void MailManager::setMailIsRead(Amount guid) {
    for (const auto& mail : _mailLsit) {
        if (mail->xmo->guid != guid || !isUnread(mail)) continue;
        // The flag is set without waiting for a reply, so noReadNum drops at once and a second
        // call for the same mail sends nothing.
        mail->xmo->read_flag = 1;
        return ops::post(XMO_MailSystem_SetMailReadFlagReq({.mail_id = guid}));
    }
}

void MailManager::getMailReward(Amount guid) {
    GameDataManager::requestData<ops::MAIL_GET_REWARD>({.guid = guid});
}

void MailManager::delAllReadMail() { GameDataManager::requestData<ops::MAIL_DEL_ALL_READ>(); }

std::optional<std::string> MailManager::formatDetailJson(std::string_view text) {
    const auto body = Json::parse(text);
    if (!body || !(*body)["sub_details"].isObject()) return {};
    std::string result = LTString((*body)["details"].text());
    for (const std::string_view name : {"player_name", "tank_name", "tech_name", "upgrade", "vip_level",
                                        "landname", "number", "armyname", "serial", "title"}) {
        const Json& entry = (*body)["sub_details"][name];
        const std::string& placeholder = entry["dst_value"].text();
        if (placeholder.empty()) continue;
        std::string value = textOf(entry["val_string"]);
        if (name == "tank_name") {
            value = Labels::getTankNameByModelId(toU32(toNumber(value)));
            if (value.empty()) return {};
        }
        // Builds a text key, such as "SKILL_NAME_12" for 12, which is translated below.
        if (name == "tech_name") value = "SKILL_NAME_" + value;
        if (name == "upgrade") value = Labels::getUpgradeNameByTypeId(toU32(toNumber(value)));
        if (name == "player_name") value = playerNames(value);
        // With "#a" standing for a player called "x#b", the inserted name would otherwise offer a
        // false match when "#b" is replaced later.
        if (name == "player_name" || name == "armyname") value = replaceAll(value, "#", HIDDEN_HASH);
        // A land's placeholder is replaced wherever it occurs, the others only at their first
        // occurrence.
        if (name == "tank_name" || name == "tech_name" || name == "upgrade" || name == "landname" ||
            name == "title")
            value = LTString(value);
        // The game server may escape the placeholder of a land for a regular expression, as in "\{". It is
        // searched as plain text, so the backslashes are removed.
        result = name == "landname" ? replaceAll(result, replaceAll(placeholder, "\\", ""), value)
                                    : replaceFirst(result, placeholder, value);
    }
    return replaceAll(result, HIDDEN_HASH, "#");
}
