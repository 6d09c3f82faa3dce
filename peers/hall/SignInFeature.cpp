// Signing in, the server's settings, the profile and what the player changes in it.
#include "net/messages/ChatMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/hall/FuelFeature.h"
#include "peers/hall/Hall.h"
#include "peers/hall/StoreFirms.h"
#include "runtime/base/Unicode.h"
#include "shell/DateText.h"

namespace hall {
namespace {

const char* const LastLogout = "last logout";
const char* const OnlineSince = "online since";
constexpr uint32_t FreeFuelGiven = 8, FreeRenameUsed = 64;
// The hall sets these flags itself, and keeps them when the client sends its own copy of all flags.
constexpr uint32_t FlagsOfTheHall = 16 | FreeRenameUsed | 32768;

// Settings that no feature sets.
constexpr const char* Settings = R"({
    "CLIENT_USER_CMD_BATCH_CNT": 1, "SERVER_USER_CMD_BATCH_CNT": 1,
    "find_and_keep_timer_hide_number": 20, "special_event_start_count": 2, "special_event_sound_enable": true,
    "show_gem_color_target": 10, "wait_gameresultinfo": 10,

    "daily_quest_unlock_rank_level": 1, "achievement_unlock_rank_level": 3, "create_army_rank_level": 3,
    "market_unlock_rank_level": 4, "challenge_quest_unlock_rank": 6,
    "unlock_scope_exp_level": 1, "unlock_N2O_exp_level": 2, "can_show_mainui_sale_level": 3, "fak_unlock_level": 5,

    "energy_vip_exp_change_rate": 1,

    "market_box_guide_voucher": 100, "market_box_use_max": 10, "show_box_rate": true,
    "pack_discount_original_price_show": true,

    "first_army_diamond": 50, "global_block_seconds": 10, "legion_block_seconds": 2, "chat_report_interval": 60,
    "legion_search_block_seconds": 3, "friend_page_num": 20, "friend_heart_interval": 30,
    "facebook_invite_energy": 2,
    "facebook": {"friend_list": {"allow_commit": true, "limit_per_commit": 50, "limit_total_commit": 200}},
    "fackbook_login_diamond": 30, "fackbook_like_diamond": 20,

    "max_toplist_rank": 999, "season_next_cup_max": 3, "tank_season_tank_tiers": [2, 3, 4]
})";

// While redirects remain, a login uses one up and only gets the hall's host and port, without a
// role being found or created.
void login(Hall& hall, const Ref<ClientConnection>& connection, const XMO_Login& request) {
    if (hall.redirects > 0) {
        --hall.redirects;
        XMO_Login_Info gate;
        gate.login_ip = hall.host;
        gate.login_port = hall.port;
        return connection->send(gate);
    }
    const std::string address = addressOf(hall, request);
    Role* known = hall.findByAddress(address);
    Role& role = known ? *known : hall.create(hall.newRoleKind, address);
    // The replies below go through Role::send, which sends nothing without a connection, so
    // signing in must come first.
    hall.signIn(connection, role);
    ++role.profile.login_times;
    // Starts the count afresh, so that the time spent offline is not added by countOnlineTime.
    role.savedNumber(OnlineSince) = hall.now();

    XMO_Login_Succeed reply;
    reply.role_id = reply.account_id = role.id();
    reply.account_name = role.profile.role_account;
    reply.account_nickname = role.savedRecord<XMO_Set_Gc_Nickname>().gc_nickname;
    reply.new_status = role.new_status;
    reply.is_first_login = !known;
    admitStoreAccount(role, request, reply);
    role.send(reply);

    // Parsed anew for each login, so that what the listeners add does not carry over to the next
    // client.
    Json settings = *Json::parse(Settings);
    hall.onConfigure.tell(settings);
    XMO_Client_Config config;
    config.client_config = settings.write();
    role.send(config);
    hall.onSignedIn.tell(role);
}

// Adds the time since the last count and moves the start to now, so no second is counted twice.
// After a login at 1000, a profile at 1060 adds 60 and signing out at 1100 adds 40. Nothing is
// added without a start, or if the clock has gone back, where the unsigned cast would give a huge
// number.
void countOnlineTime(Role& role) {
    const int64_t now = role.hall.now(), since = std::exchange(role.savedNumber(OnlineSince), now);
    if (since > 0 && since < now) role.profile.online_time += static_cast<uint32_t>(now - since);
}

void sendProfile(Role& role, const XMO_Attribute&) {
    Hall& hall = role.hall;
    // These listeners may still change the role, so they run before the level-ups are taken and
    // the profile is copied.
    hall.beforeProfile.tell(role);
    countOnlineTime(role);
    const auto rises = role.takeLevelUps();
    role.serial();
    // Works on a copy, so the bonuses and times meant for this one message don't end up in the
    // stored profile. The copy is made after serial, so it carries the new message number.
    XMO_Attribute_Info_200 profile = role.profile;
    profile.level_up_bonus_list = rises;
    profile.now_time = hall.now();
    profile.last_logout_time = dateText(role.savedNumber(LastLogout));
    role.send(profile);
    hall.afterProfile.tell(role);
}

constexpr size_t LongestName = 12;

// Returns whether `name` is the default name, which the client sends if the player doesn't choose one.
bool isProposed(Role& role, const std::string& name) { return role.text("NEW_NICKNAME") == name; }

// Tries the numbers from 2 upwards and shortens the name to make room for the digits. A name of 12
// units keeps 11 of them before "2" and 10 before "10".
std::string withFreeNumber(Hall& hall, const std::string& name) {
    for (int number = 2;; ++number) {
        const std::string end = std::to_string(number);
        const std::string variant = toUtf8(toUtf16(name).substr(0, LongestName - end.size())) + end;
        if (!hall.findByName(variant)) return variant;
    }
}

// The first name and one change are free. Further ones are only checked and stored, since they are sold as
// merchandise.
void rename(Role& role, XMO_UserInfo_Change request) {
    // The length is counted in UTF-16 units, not in bytes. The placeholder NEW_NICKNAME has
    // exactly 12 and would pass, so it is excluded by name; a role that bore it would count as
    // unnamed.
    const size_t length = toUtf16(request.role_nickname).size();
    require(length >= 2 && length <= LongestName && request.role_nickname != "NEW_NICKNAME");
    XMO_Attribute_Info_200& profile = role.profile;
    const Role* bearer = role.hall.findByName(request.role_nickname);
    // Only an unnamed role that accepts the proposed name gets a numbered variant. Any other name
    // in use is refused below, unless the role itself bears it.
    if (bearer && profile.nickname == "NEW_NICKNAME" && isProposed(role, request.role_nickname)) {
        request.role_nickname = withFreeNumber(role.hall, request.role_nickname);
        bearer = nullptr;
    }
    require(!bearer || bearer == &role, "SERVER_ERROR_NICKNAME_EXIST");
    if (profile.nickname == "NEW_NICKNAME" || !(profile.role_flags & FreeRenameUsed)) {
        // The first name leaves the flag unset, so one more change is free. That change sets the
        // flag, and later requests end up in the other branch without altering the nickname.
        if (profile.nickname != "NEW_NICKNAME") profile.role_flags |= FreeRenameUsed;
        profile.nickname = request.role_nickname;
        if (!request.nationality.empty()) profile.nationality = request.nationality;
    } else {
        role.savedRecord<XMO_UserInfo_Change>() = request;
    }
    // Sends back the name as it was used, which may now have a number at its end.
    role.send(request);
}

const Feature signIn(0, [](Hall& hall) {
    // A login arrives before its connection belongs to a role, so its handler gets the connection
    // instead.
    hall.onAnyConnection<XMO_Login, XMO_Login_Failed>(
        [&hall](const Ref<ClientConnection>& connection, const XMO_Login& request) {
            login(hall, connection, request);
        });
    // Adds the time since the last profile or login, which would otherwise be lost.
    hall.onSignedOut.add([](Role& role) {
        countOnlineTime(role);
        role.savedNumber(LastLogout) = role.hall.now();
    });
    // Role::text reads this record to choose the language of its texts.
    hall.on<XMO_Set_Language>(
        [](Role& role, const auto& word) { role.savedRecord<XMO_Set_Language>() = word; });

    hall.on<XMO_Attribute>(sendProfile);
    hall.on<XMO_UserInfo_Change, XMO_UserInfo_Change_Failed>(rename);
    hall.on<XMO_Sign_Info_Change, XMO_Sign_Info_Change_Failed>([](Role& role, const auto& request) {
        role.savedRecord<XMO_Sign_Info_Change>() = request;
        role.send(XMO_Sign_Info_Change_Succeed());
    });
    hall.on<XMO_Update_New_Status>([](Role& role, const auto& step) {
        role.new_status = step.new_status;
        role.send(step);
    });
    hall.on<XMO_Update_Flags>([](Role& role, XMO_Update_Flags word) {
        // The client fills up its own copy of the fuel when it sets this flag, so the hall does the same.
        if (word.flags & ~role.profile.role_flags & FreeFuelGiven) fillUpFuel(role);
        // Takes the client's flags but adds the hall's own ones that are already set: with 64
        // stored, a message with 8 results in 72. Other flags missing from the message are
        // cleared. This must follow the fuel check, which needs the former flags.
        role.profile.role_flags = word.flags |= role.profile.role_flags & FlagsOfTheHall;
        role.send(word);
    });
    // Leaves an empty record behind, so a notice is sent only once.
    hall.on<XMO_Offline_GetMessage>([](Role& role, const auto&) {
        role.send(
            // Other features add their notices to this record.
            std::exchange(role.savedRecord<XMO_Offline_Message>(), {}));
    });
});

}  // namespace

}  // namespace hall
