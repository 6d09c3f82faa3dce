/*
 * Lets players sign in with accounts of app stores, tells minors when their play time is used up,
 * and simulates payments. A login becomes a text, "EDITION:OPEN_ID", by which addressOf() chooses
 * the role; admitStoreAccount() then saves the text in the role, and servePayments() finds the
 * payer by it. addressOf() has to run before the text is saved, since it judges by the saved name
 * whether the device's role already belongs to an account.
 */
#include "peers/hall/StoreFirms.h"

#include "data/PlayerCodes.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "peers/hall/Economy.h"
#include "runtime/base/Codecs.h"
#include "shell/DescribeRecords.h"

RECORD(StoreFirmAccount, (text, name));

namespace hall {
namespace {

constexpr uint32_t Adult = 2, MinorsSecondsADay = 90 * 60;

// Returns "EDITION:OPEN_ID", or an empty string in the game's own edition. The field with the player's id has
// a different name in each store's edition.
std::string accountOf(const XMO_Login& request) {
    if (request.account_type == 0) return {};
    const Json info = Json::parse(request.account_info).value_or(Json());
    // Joining the three fields gives the id as long as just one of them is filled. Anything but a
    // JSON object is itself the id: with account_type 7, both {"playerId":"ab"} and the plain text
    // ab give "7:ab".
    const std::string id = info.isObject()
                               ? info["open_id"].text() + info["cptoken"].text() + info["playerId"].text()
                               : request.account_info;
    return std::to_string(request.account_type) + ":" + id;
}

Role* holderOf(Hall& hall, const std::string& account) {
    const auto found = std::ranges::find_if(hall.roles(), [&](Role* role) {
        return role->kind != Role::Bot && role->savedRecord<StoreFirmAccount>().name == account;
    });
    // An empty account would match a player who has no store account, so it has to find nobody.
    return account.empty() || found == hall.roles().end() ? nullptr : *found;
}

// Minors may play for 90 minutes a day, counted from the first report of the day.
void checkPlayTime(Role& role, const XMO_Anti_Addiction& report) {
    if (report.player_status == Adult) return;
    int64_t& since = role.savedNumber("minor plays since");
    if (beginsAnew(Day, role, "minor's day")) since = role.hall.now();
    XMO_Anti_Addiction verdict;
    // Counts the time since the day's first report, not the time played: after a first report at
    // 10:00, reports from 11:30 on get a positive verdict until the next day begins.
    verdict.anti_status = role.hall.now() - since >= MinorsSecondsADay;
    role.send(verdict);
}

const Feature storeFirms(50, [](Hall& hall) {
    hall.on<XMO_Anti_Addiction>(checkPlayTime);
    hall.on<XMO_Get_Combat>([](Role& role, const auto&) {
        XMO_Get_Combat_Result reply;
        reply.combat_effectiveness = 100 * role.profile.level;
        role.send(reply);
    });
    hall.on<XMO_Pay_Get_Born_Sec_Request>([](Role& role, const auto&) {
        XMO_Pay_Get_Born_Sec_Response reply;
        reply.born_sec = role.hall.now() - role.profile.exist_day * Day;
        role.send(reply);
    });
});

}  // namespace

std::string addressOf(Hall& hall, const XMO_Login& request) {
    const std::string account = accountOf(request);
    if (account.empty()) return request.mac_address;
    if (const Role* holder = holderOf(hall, account)) return holder->mac_address;
    Role* own = hall.findByAddress(request.mac_address);
    // The first account on a device, A, gets the device's address. A second one, B, gets its own
    // text as its address, while A is found again by its saved name in the line above.
    return own && !own->savedRecord<StoreFirmAccount>().name.empty() ? account : request.mac_address;
}

void admitStoreAccount(Role& role, const XMO_Login& request, XMO_Login_Succeed& reply) {
    if (request.account_type == 0) return;
    role.savedRecord<StoreFirmAccount>().name = accountOf(request);
    if (request.account_type != PLATFORM_SDK_TYPE::PF_NEMMERT) return;
    reply.account_id_Nemmert = "nemmert-" + std::to_string(role.id());
    reply.account_name_Nemmert = "Player " + std::to_string(role.id());
    reply.access_token_Nemmert = "token of the hall";
}

std::optional<std::string> servePayments(Hall& hall, const std::string& path, const std::string& body) {
    if (path == "/receipt") {  // a simulated phone sends the expected answer as its receipt
        const auto verdict = fromBase64(body);
        return verdict ? std::string(view(*verdict)) : R"({"status":21002})";
    }
    Role* payer = path == "/paid" ? holderOf(hall, body) : nullptr;
    // There is no result for other paths, nor for an account that no role holds.
    if (!payer) return {};
    creditNewestOrder(*payer);
    return "ok";
}

void announcePayments(Hall& hall, const std::string& address) {
    hall.onConfigure.add([address](Json& settings) { settings.set("iOSIapUrl", address + "/receipt"); });
}

}  // namespace hall
